// The sweep: the reward of the last cleared level again, without a fight.
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/expedition/data_expedition.h"
#include "game/expedition/windows/window_481_expedition_chapter.h"
#include "game/panels/reward_strip.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// The level and its reward are fixed when the window opens. After a sweep the window stays, and
// only the number of sweeps left is shown anew.
class WindowExpeditionWipe : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("confirm_window_reward_fast_pass.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_button_swap"));
    root->At("desc_label")->setString(tr("loc_expedition_sweep_desc"));
    root->At("confirm_btn/btn_label")->setString(tr("loc_button_swap"));
    root->OnClick(GoBackOn("guanbi"));
    root->At("confirm_btn")->OnClick([this](const Ref<Node>&) { Sweep(); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    type_ = ReadParam<ExpeditionTrialParam>(param)->expeditionType;
    ShowLevel();
    ShowSweeps();
    root->playAnimation("Push");
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_expedition_wipe_success) ShowSweeps();
    return true;
  }

 private:
  void ShowLevel() {
    const auto levels = GetExpeditionLevels(type_);
    const int cleared = GetExpeditiontPassNumByType(type_);
    // The number of cleared levels is also the place of the last one, counted from 1: with 7
    // cleared it is levels[6]. With none cleared, or more than the table holds, there is no level.
    const bool isFound = cleared >= 1 && cleared <= std::ssize(levels);
    const auto level = isFound ? levels[cleared - 1] : Ref<ConfigRow>();
    root->At("storey_label")->setString(level ? tr("loc_expedition_current_storey", {level->intValue("order")}) : "");
    RewardStripParam strip{.file = "btn_package_prop_single.ani", .icon = "", .width = 50, .isCentred = true};
    if (level) {
      for (const ItemCount& reward : level->Parsed("sweep_item_reward", SplitItemRewards)) {
        if (reward.id) strip.rewards.push_back({.rewardId = *reward.id, .rewardCount = reward.count.value_or(0)});
      }
    }
    // Called without a level too, with an empty list, so that the strip doesn't keep the rewards
    // of an earlier opening.
    ShowRewardStrip(root->At("slider"), std::move(strip));
  }

  void ShowSweeps() {
    root->At("number_label")->setString(tr("loc_expedition_swap_times", {GetExpeditiontPassDataByType(type_)->sweep}));
  }

  void Sweep() {
    // Read anew with each tap, because the window stays open after a sweep and the last one may
    // just have been used.
    if (GetExpeditiontPassDataByType(type_)->sweep <= 0) {
      return WarnKey("loc_expedition_sweep_not_enough");
    }
    // The callback uses nothing of the window and may run after it has closed. An award without
    // goods opens no reward window; the count follows through the event.
    RequestExpeditionSweep(type_, [](const Ref<Award>& award) {
      if (award->HasGoods()) ShowReward(award);
    });
  }

  int type_ = 0;  // of ExpeditionType
};

const RegisterWindow<WindowExpeditionWipe> kExpeditionWipe(kExpeditionSweepWindow);

}  // namespace
