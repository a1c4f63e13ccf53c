/*
 * Shows what the first win of a level brings and leads on to the choice of the troops. The level
 * comes with the parameter and is kept, because the attack button hands it to the next window.
 * Closing also ends the request for a next level that the trial's window acts on, so both windows
 * depend on the same two fields of gExpeditionData.
 */
#include "game/expedition/windows/window_485_expedition_attack.h"

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/expedition/data_expedition.h"
#include "game/panels/reward_strip.h"
#include "host/config_table.h"

namespace {

class WindowExpeditionAttack : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("expedition_confirm_window_barrier_reward.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_expedition_reward_title"));
    SetButtonText(ButtonAt(root, "confirm"), tr("loc_button_challenge"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "confirm") OnAttack();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    level_ = *ReadParam<ExpeditionLevelParam>(param);
    // Without a level the texts and rewards can't be filled in, so they are left untouched.
    if (!level_.chapterCfg) return;
    const ConfigRow& level = *level_.chapterCfg;
    // One star is enough to count as won. The same rewards are then listed, but captioned as
    // obtained and drawn with the skin for completed ones.
    const bool isWon = GetExpeditiontLevelStarNum(level_.expeditionType, level.intValue("id")) > 0;
    root->At("desc_label")->setString(tr(isWon ? "loc_expedition_reward_obtained" : "loc_expedition_victory_get"));
    root->At("storey_label")->setString(tr("loc_expedition_current_storey", {level.intValue("order")}));
    RewardStripParam strip{
        .file = "btn_package_prop_single.ani",
        .icon = "",
        .skin = isWon ? "reward_complete" : "reward",
        .width = 50,
        .isCentred = true};
    for (const ItemCount& reward : level.Parsed("first_item_reward", SplitItemRewards)) {
      if (reward.id) strip.rewards.push_back({.rewardId = *reward.id, .rewardCount = reward.count.value_or(0)});
    }
    ShowRewardStrip(root->At("slider"), std::move(strip));
  }

  void OnClose() override {  // however it closes: the next level is offered only once
    // OfferNextLevel in the trial's window reads both fields.
    gExpeditionData.isOpenNextArraying = false;
    gExpeditionData.nextAttackLevelId = 0;
  }

 private:
  // The line-up window gets its own copy of the level before this one closes.
  void OnAttack() {
    OpenWindow(kExpeditionArrayingWindow, level_);
    GoBack();
  }

  ExpeditionLevelParam level_;
};

const RegisterWindow<WindowExpeditionAttack> kExpeditionAttack(kExpeditionAttackWindow);

}  // namespace
