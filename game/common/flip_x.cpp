/*
 * Mirrors nodes for right-to-left languages by negating their horizontal scale, and turns back
 * what would then be drawn the wrong way round. The adaptation functions keep a node's first value
 * in a field on the node and compute from that, so repeating a call doesn't flip it back.
 * TurnUpright works from the current scales instead, carrying the mirrored state down from each
 * window. Both share the remembered fields, so whichever reaches a node first fixes what counts as
 * its original.
 */
#include "game/common/flip_x.h"

#include "game/common/localization.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/window.h"

bool Is_FlipX = false;

namespace {

bool IsMirrored(std::optional<bool> isForceNotFlipX) { return Is_FlipX && !isForceNotFlipX.value_or(false); }

// The value that the node had when it was first adapted.
template <class T> T Remember(const Ref<Node>& node, const char* key, T now) {
  // The remembered value wins over the current one, so what is set on a node after its first
  // adaptation isn't taken up here.
  if (const T* remembered = node->GetField<T>(key)) return *remembered;
  node->SetField(key, now);
  return now;
}

constexpr char kScale[] = "originScaleX";

void AdaptAnchor(const Ref<Node>& label, bool mirrored) {
  const Point anchor = Remember(label, "originAnchorPoint", label->getAnchorPoint());
  // Only an edge anchor swaps, 0 with 1; one such as 0.5 is left alone.
  if (anchor.x == 0 || anchor.x == 1) label->setAnchorPoint({mirrored ? 1 - anchor.x : anchor.x, anchor.y});
}

void AdaptAlignment(const Ref<Node>& label, bool mirrored, bool skip) {
  const int code = Remember(label, "originHorizontalAlignment", label->getHAlignment());
  // Skipping comes after remembering, so a later call that does align still knows the original.
  if (skip) return;
  // 2 - code swaps 0 and 2, while 1 is its own mirror image.
  label->setHAlignment(mirrored && code != 1 ? 2 - code : code);
}

bool StandsMirrored(const Node& node, bool isMirrored) {
  // A label that reads from right to left is in order only when mirrored, any other only when not.
  if (node.IsLabel() && !node.getString().empty()) return isMirrored != node.IsRightToLeft();
  // A painter may mirror a picture deliberately, such as a ring that runs the other way.
  const bool isPaintedSo = node.getScaleX() < 0 && !node.GetField<double>(kScale);
  return isMirrored && !node.getTextureName().empty() && !isPaintedSo;
}

// From the window down, each negative scale mirrors once, and so does right-to-left writing.
void TurnUpright(const Ref<Node>& node, bool isMirrored) {
  if (!node->isVisible()) return;
  bool isMirroredHere = isMirrored != (node->getScaleX() < 0);
  if (StandsMirrored(*node, isMirroredHere)) {
    const double first = Remember(node, kScale, node->getScaleX());
    node->setScaleX(-node->getScaleX());
    // Compared with the first scale: one that went from 1 to -1 and is now back at 1 gets its
    // original anchor again.
    const bool isTurned = (first < 0) != (node->getScaleX() < 0);
    AdaptAnchor(node, isTurned);  // so that it stays in its place
    if (node->IsLabel()) AdaptAlignment(node, isTurned, false);
    isMirroredHere = !isMirroredHere;
  }
  for (const Ref<Node>& child : node->getChildren()) TurnUpright(child, isMirroredHere);
}

}  // namespace

void TurnUpright() {
  if (!Is_FlipX) return;
  for (const auto& window : WindowManager.GetCurrentWindowManager().InOpeningOrder()) TurnUpright(window, false);
}

void UpdateIsFlipX() {
  const std::string code = GetLanguageCode();
  if (!TD.getTable("ct_local_title").rowsStr("type", code).empty()) Is_FlipX = code == "ar";
}

void NodeFlipXAdaptation(const Ref<Node>& node, std::optional<bool> isForceNotFlipX) {
  if (!node) return;
  const double scale = Remember(node, kScale, node->getScaleX());
  node->setScaleX(IsMirrored(isForceNotFlipX) ? -scale : scale);
}

void LabelFlipXAdaptation(const Ref<Node>& label, std::optional<bool> isForceNotFlipX, bool isNotHAlignment) {
  if (!label) return;
  const bool mirrored = IsMirrored(isForceNotFlipX);
  AdaptAnchor(label, mirrored);
  AdaptAlignment(label, mirrored, isNotHAlignment && (label->IsRichLabel() || PlatformHelper.IsPhone()));
  NodeFlipXAdaptation(label, isForceNotFlipX);
}

void LabelFliptHAlignmentAdaptation(const Ref<Node>& label, std::optional<bool> isForceNotFlipX, bool isNotHAlignment) {
  if (label) AdaptAlignment(label, IsMirrored(isForceNotFlipX), isNotHAlignment && PlatformHelper.IsPhone());
}

void ButtonFlipXAdaptation(const Ref<Node>& button, std::optional<bool> isForceNotFlipX) {
  if (!button) return;
  if (Remember(button, "originControlParent", button->isControlParent())) {
    // Reached only by buttons that had the setting at first; without mirroring it is switched on
    // again.
    button->setControlParent(!IsMirrored(isForceNotFlipX));
  }
}
