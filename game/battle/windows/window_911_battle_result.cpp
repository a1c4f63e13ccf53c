/*
 * Shows how a battle ended and sees that its award is booked. ShowBattleResult asks for the
 * window, which copies its parameter, derives the won or lost look from the star count, lists the
 * rewards and passes the award to HandleRewardData. If the window doesn't open, ShowBattleResult
 * passes the award on itself, so it takes one path or the other.
 */
#include "game/battle/windows/window_911_battle_result.h"

#include <utility>

#include "game/battle/way_back.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "host/platform.h"

namespace {

class WindowBattleResult : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("ui_battle_result.ani");
    SetNeedMask(true);
    SetButtonText(ButtonAt(root, "queren"), tr("loc_battle_leave"));
    // The callbacks read entries_ when the list asks for rows, so a change of entries_ needs a
    // refresh() afterwards.
    rewards_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(entries_); },
         .file = "ui_battle_result_reward.ani",
         .heights = {70},
         .show =
             [this](int index, const Ref<Node>& row) {
               row->At("name_label")->setString(UpdateRewardIcon(row->At("icon"), entries_[index]));
             },
         .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    root->OnClick(GoBackOn("queren"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    result_ = *ReadParam<BattleResultParam>(param);
    const bool isWon = result_.starNum > 0;
    SoundManager.PlayEffect(isWon ? ENUM_SOUND_INDEX::MUSIC_WIN_BATTLE : ENUM_SOUND_INDEX::MUSIC_LOSE_BATTLE);
    root->setSkin(isWon ? "win" : "lose");
    root->At("title_label")->setString(tr(isWon ? "loc_battle_won" : "loc_battle_lost"));
    // With starNum 2, stars 1 and 2 are light and star 3 is dark; 0 leaves all three dark.
    for (int star = 1; star <= 3; ++star) {
      root->At("star" + ToText(star))->setSkin(star <= result_.starNum ? "light" : "dark");
    }
    entries_ = result_.award ? convertRewardData(result_.award) : std::vector<RewardEntry>();
    rewards_->refresh();
    // This comes after entries_ is filled, because the exchange leaves result_.award null and the
    // window can't hand over the same award twice.
    HandleRewardData(std::exchange(result_.award, nullptr));
  }

  // The back key and the button lead out of the battle. The window goes with its scene.
  void GoBack() override { LeaveBattle(); }

 private:
  BattleResultParam result_;
  std::vector<RewardEntry> entries_;
  Ref<GUIScrollSlider> rewards_;
};

const RegisterWindow<WindowBattleResult> kBattleResult(BattleResultParam::kWindow, 821);

}  // namespace

void ShowBattleResult(const BattleResultParam& result) {
  if (!OpenWindow(result)) HandleRewardData(result.award);
}
