#include "game/guide/windows/window_232_guide_arrow.h"

#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/logger.h"
#include "game/common/register_window.h"
#include "game/guide/guide.h"
#include "game/guide/scenes.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/windows/window_899_embattle.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "host/scene.h"

namespace {

int MirrorDirection(int direction) {
  switch (direction) {
    case 1: return 2;
    case 2: return 1;
    case 3: return 7;
    case 7: return 3;
    case 5: return 6;
    case 6: return 5;
    default: return direction;
  }
}

// The middle of the target on the screen. Empty when it can't be found.
std::optional<Point> FindTarget(const GuideArrowParam& param) {
  if (param.focusNode && param.focusNode->getParent()) {
    const Node& node = *param.focusNode;
    const Point place = node.getPosition(), anchor = node.getAnchorPoint();
    const Size size = node.getContentSize();
    return node.getParent()->convertToWorldSpace(
        {place.x + size.width * (0.5 - anchor.x), place.y + size.height * (0.5 - anchor.y)});
  }
  const auto game = GetCurGame();
  if (!param.focusObjId || !game) return {};
  const auto object = game->GetObjectByObjID(*param.focusObjId);
  if (!object) return {};
  return object->GetObjectShow()->convertToWorldSpace({0, 0});
}

class WindowGuideArrow : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(2);
    AlignCenter();
    LoadLayout("ui_ftuechengquan.ani");
    root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string&) {
      if (node == root) AdaptText();
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<GuideArrowParam>(param);
    // Nothing would end a forced ring that has no target.
    if (!param_.focusNode && !param_.focusObjId) param_.isForce = false;
    SetCloseableMask(!param_.isForce);

    int direction = param_.arrowDirection;
    if (param_.isCheckFlipX && Is_FlipX) direction = MirrorDirection(direction);
    root->playAnimation(direction == 0 ? "chuxian" : "chuxian" + std::to_string(direction));

    const auto target = FindTarget(param_);
    const Point place = target ? convertToNodeSpace(*target) : Point();
    root->setPosition(target ? Point{place.x + param_.focusOffset.x, place.y + param_.focusOffset.y} : place);
    DrawBubble();
  }

  // A touch that is let through reaches what lies under the ring.
  bool OnTouchBegan(const Touch& touch) override {
    if (IsOnTarget(touch.startLocation)) {
      const auto callback = param_.callback;
      WindowBase::GoBack();
      if (callback) callback();
      return false;
    }
    GoBack();
    return param_.isForce;
  }

  // A touch outside the target or the back key ends the guide, unless it is forced.
  void GoBack() override {
    if (param_.isForce) return;
    ClearTriggerGuideData();
    WindowBase::GoBack();
  }

 private:
  bool IsOnTarget(const Point& point) const {
    if (const Ref<Node> parent = param_.focusNode ? param_.focusNode->getParent() : Ref<Node>()) {
      return RectUtils::containsPoint(param_.focusNode->getBoundingBox(), parent->convertToNodeSpace(point));
    }
    // An object of the scene, or a node that has gone: the ring itself stands for it, or a forced one would never end.
    return param_.isForce && RectUtils::containsPoint(root->GetWorldBoundingBox(), point);
  }

  void DrawBubble() {
    root->At("facilitator")->setVisible(!param_.arrowText.empty());
    if (param_.arrowText.empty()) return;
    const std::string nation = GetNationName(DataPlayer.GetNationType());
    root->At("facilitator/guide_pic")->changeTextureName("jiantou/facilitator_novice_guide_" + nation + ".png");
    const Ref<Node> text = root->At("facilitator/desc_label");
    text->SetRightToLeft(Is_FlipX);
    text->setString(param_.arrowText);
    AdaptText();
  }

  void AdaptText() { LabelFlipXAdaptation(root->At("facilitator/desc_label"), false, true); }

  GuideArrowParam param_;
};

const RegisterWindow<WindowGuideArrow> kGuideArrow(GuideArrowParam::kWindow);

// Points at the node that a feature has named in gPlayerData.
void FocusNamedNode() {
  const auto window = WindowManager.GetCurrentWindowManager().GetWindowByID(gPlayerData.focusWindowId);
  const Ref<Node> node = window && window->root ? FindPart(window->root, gPlayerData.focusNodePath) : Ref<Node>();
  if (!node) {
    logger.info("no node %s in window %d to point at", gPlayerData.focusNodePath.c_str(), gPlayerData.focusWindowId);
    return;
  }
  OpenWindow(GuideArrowParam{
      .focusNode = node,
      .arrowDirection = gPlayerData.focusArrowDirection,
      .arrowText = gPlayerData.focusArrowText,
      .isForce = gPlayerData.isForceArrow,
      .isCheckFlipX = gPlayerData.focusArrowCheckFlipX});
}

}  // namespace

void InstallGuideFocus() {
  EventManager.Listen(EVENT_TYPE::e_event_focus_ui_node, [](const Event&) { FocusNamedNode(); });
  // The window itself points at the camp that waits for a hero.
  EventManager.Listen(EVENT_TYPE::e_event_type_task_focus_arraying_button, [](const Event&) {
    OpenEmbattleWindow({});
  });
}
