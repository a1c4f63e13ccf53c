// The player's military rank, what it will bring at the end of the season, and the ladder of all ranks.
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/player/profile.h"
#include "game/season/data_season.h"
#include "game/season/windows/rank_parts.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

// The window shows the player's own rank with its rewards above a ladder of all tiers. On opening,
// PrepareData reads the badges, derives the rank and finds the matching reward row; UpdateUI then
// draws these and moves the ladder to the player's step. The order matters, because the search for
// the row uses both the badges and the rank. Afterwards the update callback keeps the countdown to
// the settlement current.
class WindowPvpMilitaryRanking : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("ui_military_ranking_competition_season.ani", Size{520, 330});
    // The ladder has a fixed number of steps, and a step's tier is its index plus 1.
    ladder_ = CreateList(
        root->At("slider"),
        {.count = [] { return kPvpTiers; },
         .file = "military_ranking_competition_season_res.ani",
         .heights = {80},
         .show = [this](int index, const Ref<Node>& node) { ShowStep(index + 1, node); },
         .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    ladder_->callbackSliderUpdatePosition = [](const auto&, int, const Ref<Node>& node, double share) {
      // A share of 0 puts the icon at -15, 0.5 at 26 and 1 at 67, so the height follows the step's
      // position while the ladder scrolls.
      node->At("icon")->setPositionY(-15 + 82 * share);  // the ladder rises
    };
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "tanchuang") OpenWindow(kPvpRankRewardWindow);
      if (button->buttonType() == "daoju") ShowRankRewardTip(rankRewards_, button);
    });
    root->OnAnimationEnd("idle", [] { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_pvp_rank_ui); });
    callbackOnUpdate = [this](double) { UpdateEndTime(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    PrepareData();
    UpdateUI();
    root->playAnimation("idle");
  }

  // The close button calls this override, so the event is posted after the base class has handled
  // the closing.
  void GoBack() override {
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_trigger_event_close_pvp_rank_ui);
  }

 private:
  void PrepareData() {
    playerBadge_ = DataPlayer.GetBadge();
    playerTier_ = GetPlayerRankData(playerBadge_).rank;
    // If no row fits, the list stays empty instead of keeping the rewards from an earlier opening.
    rankRewards_.clear();
    if (const auto row = FindOwnReward()) rankRewards_ = GetRankRewards(*row);
    const auto season = TD.getTable("ct_seasons_config").row(GetCurrentSeason());
    // Without a season's row the end is 0. The time left is then negative, and UpdateEndTime
    // leaves the label alone.
    endTime_ = season ? timeutils::ToUnixTimeStamp(season->strValue("balance_start")) : 0;
    shownLeft_ = -1;
  }

  // The highest rank has several rows, for its places: the first one stands for them all.
  Ref<ConfigRow> FindOwnReward() const {
    const bool isHighest = playerTier_ >= kPvpTiers;
    Ref<ConfigRow> reached;
    for (const auto& row : TD.getTable("ct_seasons_rank_reward").rowsInt("season_id", GetCurrentSeason())) {
      // A rank of "-1" marks a row for a whole rank; other values name places.
      const bool isForPlaces = row->strValue("rank") != "-1";
      // The highest rank looks only at rows with places, the others only at rows without.
      if (isForPlaces != isHighest) continue;
      if (isHighest) return row;
      const auto rank = TD.getTable("ct_new_rank").row(row->intValue("badge"));
      // Climbs until a rank asks for more badges than the player has, and keeps the last one
      // passed. With ranks at 0, 100 and 300, a player with 150 gets the second row. This needs
      // rows in ascending order of badges. If even the first asks too much, the result is null.
      if (!rank || playerBadge_ < rank->doubleValue("badge")) break;
      reached = row;
    }
    return reached;
  }

  void UpdateUI() {
    root->At("title/title_label")->setString(tr("loc_season_title", {GetCurrentSeason()}));
    ShowRankIcon(root->At("own_anim/icon"), playerTier_);
    root->At("own_anim/rank_title_label")->setString(tr("loc_seasons_my_military_rank"));
    root->At("own_anim/rank_label")->setString(Local::GetRankName(playerTier_));
    root->At("own_anim/badge_title_label")->setString(tr("loc_seasons_my_badge"));
    root->At("own_anim/badge_label")->setString(GlobleFunc.FormatThousand(playerBadge_));
    root->At("own_anim/place_label")->setVisible(false);
    root->At("reward_label")->setString(tr("loc_seasons_rank_rewards"));
    ShowRankRewards(root, rankRewards_, "military");
    UpdateEndTime();
    ladder_->refresh(true);
    constexpr int kFourth = 4;  // the place of the player's rank among those that show
    // For rank 7 the ladder jumps to row 3, so that ranks 4 to 7 come first and the player's own
    // is the fourth. Up to rank 4 no jump is needed.
    if (playerTier_ > kFourth) ladder_->jumpToRow(playerTier_ - kFourth);
  }

  void UpdateEndTime() {
    const auto left = ToWholeSeconds(static_cast<double>(endTime_) - ExactServerSeconds());
    // Skips a time that has passed, which leaves the last text standing, and a second that is
    // already shown.
    if (left < 0 || left == shownLeft_) return;
    shownLeft_ = left;
    root->At("time_label")->setString(tr("loc_seasons_countdown_no_para") + timeutils::FormatTimePeriod2(left));
  }

  void ShowStep(int tier, const Ref<Node>& node) const {
    // Marks the player's own step; the others get the plain look, set explicitly so that a node
    // used before for the own step loses its mark.
    node->playAnimation(tier == playerTier_ ? "yellow" : "blue");
    if (tier == playerTier_) YXParticleManager.setDefaultNodeSpaceTarget(node);
    ShowMilitaryRank(node, tier);
  }

  double playerBadge_ = 0;
  int playerTier_ = 1;
  std::vector<RewardEntry> rankRewards_;
  std::int64_t endTime_ = 0, shownLeft_ = -1;  // seconds
  Ref<GUIScrollSlider> ladder_;
};

const RegisterWindow<WindowPvpMilitaryRanking> kPvpMilitaryRanking(602);

}  // namespace
