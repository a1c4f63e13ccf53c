/*
 * Lists the player's stakes in a scrolling list, one row for each cheer record. Opening the window
 * copies the parameter into param_, sorts the records there, picks the skin and refreshes the list
 * last, because the list's callbacks count and read that same copy by index. ShowCheer fills a row
 * from its record alone, apart from the date, which also needs the activity's ID from param_.
 */
#include "game/top_pvp/windows/window_1227_top_pvp_cheer_list.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <tuple>

#include "game/common/controls/list.h"
#include "game/common/descending.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/timeutils.h"
#include "game/top_pvp/windows/top_pvp_views.h"

namespace {

// In these stages a row names a subgroup after the group's number.
bool IsOfGroup(int stage) { return stage >= 3 && stage <= 5; }

class WindowTopPvpCheerList : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_chiefcommander_battle_cheer_reward.ani", Size{533, 336});
    root->At("title/title_label")->setString(tr("loc_toparena_button_2"));
    root->At("empty_label")->setString(tr("loc_expedition_record_null"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(param_.encourage); },
         .file = "popup_chiefcommander_battle_cheer_reward_res.ani",
         .heights = {100},
         .show = [this](int index, const Ref<Node>& row) { ShowCheer(param_.encourage[index], row); }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<TopPvpCheerListParam>(param);
    // Later stages come first, then lower group numbers, then lower subgroups. Stage/group pairs
    // 2/1, 4/2 and 4/1 end up as 4/1, 4/2, 2/1. The sort is stable, so records equal in all three
    // keep the order in which they arrived.
    std::ranges::stable_sort(param_.encourage, {}, [](const TopPvpCheerRecord& cheer) {
      return std::tuple(Descending(GetTopPvpStageNumber(cheer.stage)), cheer.groupIndex, cheer.subGrpId);
    });
    root->setSkin(param_.encourage.empty() ? "empty" : "ordinary");
    list_->refresh(true);
  }

 private:
  void ShowCheer(const TopPvpCheerRecord& cheer, const Ref<Node>& row) const {
    const int stage = GetTopPvpStageNumber(cheer.stage);
    std::string group = ToText(cheer.groupIndex);
    // subGrpId indexes TopGroup, so it is checked against both ends first; 0 counts as no
    // subgroup. Outside these bounds or stages the label is the group's number alone.
    if (IsOfGroup(stage) && cheer.subGrpId >= 1 && cheer.subGrpId < std::ssize(TopGroup)) {
      group += "-" + std::string(TopGroup[cheer.subGrpId]);
    }
    row->At("group_label")->setString(group);
    const std::int64_t total = cheer.leftSupportAmount + cheer.rightSupportAmount;
    const bool isDecided = cheer.winner != 0;
    // With no player on the left this is false, even while winner is still 0.
    const bool leftWon = cheer.left.player && cheer.left.player->playerId == cheer.winner;
    const auto show = [&](const Ref<Node>& side, const PlayerCardRecord& card, std::int64_t amount, double power,
                          double otherPower, std::int64_t own, bool hasWon) {
      ShowEntrantAndAlliance(side, card);
      side->At("odds_label")
          ->setString(tr("loc_toparena_cheer16", {TopPvpCheerOdds(total, amount, power, otherPower)}));
      // The right side is passed !leftWon, which is also true before the match is decided, so
      // isDecided has to be tested here as well.
      side->At("win_anim")->setVisible(isDecided && hasWon);
      side->At("win_anim/win_label")->setString(tr("loc_toparena_info_title9"));
      side->At("thumbs_anim")->setVisible(own > 0);
    };
    show(row->At("player1"), cheer.left, cheer.leftSupportAmount, cheer.leftHisMaxPower, cheer.rightHisMaxPower,
         cheer.selfLeftSupport, leftWon);
    // The powers swap places with the sides: a side's own comes first, its opponent's second.
    show(row->At("player2"), cheer.right, cheer.rightSupportAmount, cheer.rightHisMaxPower, cheer.leftHisMaxPower,
         cheer.selfRightSupport, !leftWon);

    const std::int64_t stake = cheer.selfLeftSupport + cheer.selfRightSupport;
    row->At("vs_anim")->setSkin("unlocked");
    row->At("vs_anim/vs_label")->setString(tr(isDecided ? "loc_toparena_cheer13" : "loc_toparena_cheer14"));
    const Ref<Node> coins = row->At("coin_anim");
    coins->At("stake_label")->setString(tr("loc_toparena_cheer17") + ToText(stake));
    coins->At("reward_label")->setString(isDecided ? tr("loc_toparena_cheer15") + ToText(cheer.reward) : "");
    // Getting back exactly the stake still counts as a win: a stake of 100 shows "win" for a
    // reward of 100 and "fail" for 99. Before the decision the reward is not looked at.
    coins->setSkin(!isDecided ? "ordinary" : cheer.reward >= stake ? "win" : "fail");
    // A stage without a known time is dated from timestamp 0.
    const CalendarDate date = timeutils::TimeStampToDate(GetTopPvpStageToTime(param_.actId, stage).value_or(0));
    std::array<char, 16> text;
    std::snprintf(text.data(), text.size(), "%02d/%02d", date.month, date.day);
    row->At("time_label")->setString(text.data());
  }

  TopPvpCheerListParam param_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowTopPvpCheerList> kCheerList(TopPvpCheerListParam::kWindow);

}  // namespace
