#include "game/common/windows/window_202_floating_window.h"

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/corps_battle/data_corps_battle.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// What the three windows have in common: they hold a node, and close when the player touches elsewhere.
class FloatingLayer : public WindowBase {
 public:
  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    SetCloseableMask(true);
    if (param_.node) removeChild(param_.node);
    param_ = *ReadParam<FloatingWindowParam>(param);
    SetClickBoundBox({});
    if (!param_.node) return;
    root = param_.node;
    addChild(root);
    setPosition(0, 0);
    if (param_.position) {
      root->setPosition(*param_.position);
    } else {
      AlignCenter();
    }
    isReady_ = false;
    root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string&) {
      if (node == root) isReady_ = true;
    };
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_close_floating_window) GoBack();
    return true;
  }

  bool OnTouchBegan(const Touch& touch) override {
    // Once the tip has opened, a touch on it leaves it open. It may have grown in the meantime.
    if (isReady_ && param_.tipsBg) SetClickBoundBox(param_.tipsBg->GetWorldBoundingBox());
    if (param_.isTouchEndClose || !CloseableMask || RectUtils::containsPoint(ClickBoundBox, touch.startLocation)) {
      return true;
    }
    GoBack();
    return false;  // the same touch goes on to what lies below
  }

 protected:
  FloatingWindowParam param_;

 private:
  bool isReady_ = false;  // its animation has ended
};

// The first tip. It counts down to the next action point of the legion war.
class WindowFloatingLayer : public FloatingLayer {
 public:
  void InitUI() override { SetZOrderLayer(2); }

  void OnOpenWindow(const WindowParam& param) override {
    FloatingLayer::OnOpenWindow(param);
    const bool isCounting =
        param_.tipType == RecoverTimeType::corps_battle_march && gCorpsBattleData.player.actRecoverAt > 0;
    callbackOnUpdate = {};
    if (isCounting) callbackOnUpdate = [this](double) { CountDown(); };
  }

  bool OnDoEvent(const Event& event) override {
    FloatingLayer::OnDoEvent(event);
    WindowBase::OnDoEvent(event);
    return true;
  }

  void GoBack() override {
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_type_close_tip_window);
  }

 private:
  void CountDown() {
    constexpr std::int64_t kTipOfActionPoints = 11007;
    if (gCorpsBattleData.stage <= CorpsBattleStage::Stage_Battle_PrePare) return;
    const auto stage = TD.getTable("ct_corps_war_stage").row(gCorpsBattleData.stage);
    const std::int64_t end =
        ToMilliseconds(gCorpsBattleData.player.actRecoverAt) + (stage ? stage->intValue("recovery_act") : 0) * 1000;
    const std::int64_t left = (end - ServerMilliseconds() + 999) / 1000;
    if (left <= 0) return GoBack();
    const auto tip = TD.getTable("ct_tips").row(kTipOfActionPoints);
    if (const auto label = FindPart(root, "tips_label"); label && tip) {
      label->setString(tr(tip->strValue("tips_key"),
                          {timeutils::FormatTimePeriod2(left), stage ? stage->intValue("recovery_num") : 0}));
    }
  }
};

// A tip that was opened from a tip, and one from that.
class WindowSecondFloatingLayer : public FloatingLayer {
 public:
  void InitUI() override { SetZOrderLayer(10); }

  void OnOpenWindow(const WindowParam& param) override {
    FloatingLayer::OnOpenWindow(param);
    callbackOnUpdate = {};
    if (param_.onUpdate) callbackOnUpdate = [onUpdate = param_.onUpdate](double) { onUpdate(); };
  }
};

const RegisterWindow<WindowFloatingLayer> kFirst(FloatingWindowParam::kWindow);
const RegisterWindow<WindowSecondFloatingLayer> kSecond(kSecondFloatingWindow, kThirdFloatingWindow);

}  // namespace
