// The rewards for each military rank at the end of the season, and for the best places in the highest one.
#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/season/data_season.h"
#include "game/season/windows/rank_parts.h"
#include "host/config_table.h"

namespace {

// The window lists what each rank earns in the current season, one row for each entry of the
// reward table. On opening, PrepareData turns the table into a sorted list with the highest rank
// on top and counts the entries of that rank; the refresh that follows lets the list's callbacks
// draw from it. Only the highest rank is divided by places, and the order of its entries decides
// which of them is shown as open-ended.
struct RankReward {
  std::int64_t id = 0;
  int tier = 0;
  std::vector<double> range;  // the first and the last place; empty for all of a rank
  std::vector<RewardEntry> rewards;
};

class WindowPvpRankReward : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("rank_rewards_competition_season.ani", Size{520, 330});
    for (const auto& [label, text] :
         {std::pair("title/title_label", "loc_seasons_rank_rewards"),
          {"rank_label", "loc_military_rank"},
          {"badge_label", "loc_medal"},
          {"reward_label", "loc_achievement_reward"},
          {"time_label", "loc_pvp_reward_time"}}) {
      root->At(label)->setString(tr(text));
    }
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(sliderdata_); },
         .file = "rank_rewards_competition_season_res_btn.ani",
         .heights = {70},
         .show = [this](int index, const Ref<Node>& row) { ShowRank(index, row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               // The tip needs the rewards of the tapped row, and the button tells which of its
               // icons was meant.
               if (button->buttonType() == "daoju") {
                 ShowRankRewardTip(sliderdata_[index].rewards, button);
               }
             }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    PrepareData();
    list_->refresh(true);
  }

 private:
  void PrepareData() {
    sliderdata_.clear();
    for (const auto& row : TD.getTable("ct_seasons_rank_reward").rowsInt("season_id", GetCurrentSeason())) {
      RankReward reward{.id = row->intValue("id"), .tier = row->int32Value("badge")};
      // Lower ranks keep an empty range, which GetBand takes as a sign to show no places.
      if (reward.tier >= kPvpTiers) reward.range = row->Parsed("rank", SplitNumberArray);
      reward.rewards = GetRankRewards(*row);
      sliderdata_.push_back(std::move(reward));
    }
    // Descending IDs bring the highest rank to the top, provided that its rows have the highest
    // IDs. GetBand depends on this: its test for the last band compares positions.
    std::ranges::sort(sliderdata_, std::greater(), &RankReward::id);
    generalNum_ = static_cast<int>(
        std::ranges::count_if(sliderdata_, [](const RankReward& reward) { return reward.tier >= kPvpTiers; }));
  }

  // Say the highest rank has three entries. A range of 1 to 1 gives "1", 11 to 50 in the second
  // gives "11-50", and 51 to 100 in the third, the last of the rank, gives "51+" and drops the
  // upper end.
  std::string GetBand(int index) const {
    const std::vector<double>& range = sliderdata_[index].range;
    if (range.empty()) return "";
    const double from = range.front(), to = range.back();
    std::string band = ToText(from);
    if (index == generalNum_ - 1 && from != to) {
      band += "+";
    } else if (from != to) {
      band += "-" + ToText(to);
    }
    // The brackets are full-width characters and belong to the text that is shown.
    return "（" + tr("loc_rank_hero_ce_ranking") + band + "）";
  }

  void ShowRank(int index, const Ref<Node>& row) {
    const RankReward& reward = sliderdata_[index];
    ShowMilitaryRank(row, reward.tier);
    row->At("range_label")->setString(GetBand(index));
    ShowRankRewards(row, reward.rewards);
  }

  std::vector<RankReward> sliderdata_;
  int generalNum_ = 0;  // entries of the highest rank; they come first
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowPvpRankReward> kPvpRankReward(kPvpRankRewardWindow);

}  // namespace
