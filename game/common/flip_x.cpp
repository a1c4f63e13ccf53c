#include "game/common/flip_x.h"

#include "game/common/localization.h"
#include "host/config_table.h"
#include "host/platform.h"

bool Is_FlipX = false;

namespace {

bool IsMirrored(std::optional<bool> isForceNotFlipX) { return Is_FlipX && !isForceNotFlipX.value_or(false); }

// The value that the node had when it was first adapted.
template <class T> T Remember(const Ref<Node>& node, const char* key, T now) {
  if (const T* remembered = node->GetField<T>(key)) return *remembered;
  node->SetField(key, now);
  return now;
}

void AdaptAlignment(const Ref<Node>& label, bool mirrored, bool skip) {
  const int code = Remember(label, "originHorizontalAlignment", label->getHAlignment());
  if (skip) return;
  label->setHAlignment(mirrored && code != 1 ? 2 - code : code);
}

}  // namespace

void UpdateIsFlipX() {
  const std::string code = GetLanguageCode();
  if (!TD.getTable("ct_local_title").rowsStr("type", code).empty()) Is_FlipX = code == "ar";
}

void NodeFlipXAdaptation(const Ref<Node>& node, std::optional<bool> isForceNotFlipX) {
  if (!node) return;
  const double scale = Remember(node, "originScaleX", node->getScaleX());
  node->setScaleX(IsMirrored(isForceNotFlipX) ? -scale : scale);
}

void LabelFlipXAdaptation(const Ref<Node>& label, std::optional<bool> isForceNotFlipX, bool isNotHAlignment) {
  if (!label) return;
  const bool mirrored = IsMirrored(isForceNotFlipX);
  const Point anchor = Remember(label, "originAnchorPoint", label->getAnchorPoint());
  if (anchor.x == 0 || anchor.x == 1) label->setAnchorPoint({mirrored ? 1 - anchor.x : anchor.x, anchor.y});
  AdaptAlignment(label, mirrored, isNotHAlignment && (label->IsRichLabel() || PlatformHelper.IsPhone()));
  NodeFlipXAdaptation(label, isForceNotFlipX);
}

void LabelFliptHAlignmentAdaptation(const Ref<Node>& label, std::optional<bool> isForceNotFlipX, bool isNotHAlignment) {
  if (label) AdaptAlignment(label, IsMirrored(isForceNotFlipX), isNotHAlignment && PlatformHelper.IsPhone());
}

void ButtonFlipXAdaptation(const Ref<Node>& button, std::optional<bool> isForceNotFlipX) {
  if (!button) return;
  if (Remember(button, "originControlParent", button->isControlParent())) {
    button->setControlParent(!IsMirrored(isForceNotFlipX));
  }
}
