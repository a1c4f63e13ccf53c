/*
 * Adapts the shared ranking window to one activity: the name of the first tab, the window with the
 * rewards, the places listed and the texts in a row. SortRankData builds the list of places;
 * ShowPlace passes an occupied one to ShowOwn and describes an empty one by its tier's condition.
 * The skin named in the parameter selects both the look of a row and the texts gathered for it.
 */
#include "game/activity/windows/window_1102_boss_rank.h"

#include <algorithm>

#include "game/activity/config/config_activity_model.h"
#include "game/activity/config/config_ranks.h"
#include "game/activity/windows/activity_rank_window.h"
#include "game/activity/windows/window_1103_boss_rank_reward.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps/alliance_records.h"
#include "game/panels/rank_rows.h"
#include "host/config_table.h"

namespace {

class WindowBossRank : public ActivityRankWindow {
 public:
  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<BossRankParam>(param);
    // The overrides below read param_, so it is set before the base class takes over.
    Begin(param_.actId, 1, param_.topTabIndex, param_.isOpenSecond, {param_.rank, param_.ownRank});
  }

 private:
  const char* GetFirstTab() const override {
    return GetActivityKind() == ActivityType::kvkSLG ? "loc_corps_scrum_ranking" : ActivityRankWindow::GetFirstTab();
  }

  void OpenRewards() override {
    constexpr int kBySettings = 1, kCrossServer = 2;
    constexpr int kCrossServerRewardsWindow = 645;
    if (param_.rewardViewType == kBySettings) {
      // The range and the own row come from the base class, since the ranking in param_ covers the
      // first tab alone.
      OpenWindow(BossRankRewardParam{param_.actId, GetRange(), GetFetched().self});
    } else if (param_.rewardViewType == kCrossServer) {
      // This window is opened by its number, without a parameter. Other view types open nothing.
      OpenWindow(kCrossServerRewardsWindow);
    }
  }

  // Including the unoccupied places, in the tiers that list them.
  std::vector<Place> SortRankData() const override {
    if (!param_.isShowBaseLine) return ActivityRankWindow::SortRankData();
    // The map sorts by rank and holds one place per rank. Rows go in first, and try_emplace leaves
    // them alone: rows at 1 and 3 with a listed tier of 1 to 4 give row, tier, row, tier.
    std::map<std::int64_t, Place> places;
    for (const auto& row : GetFetched().rank) places[row->rank] = {row->rank, row, {}};
    for (const auto& tier : GetActCommonRankReward(param_.actId, GetRange())) {
      if (tier->intValue("show_type") != 1) continue;
      const Bounds& span = GetBounds(*tier, "rank");
      constexpr std::int64_t kLowest = 10'000;  // a tier may be open at its end
      // A tier that begins at 0 is counted from 1, and an open end stops at 10,000, which bounds
      // the loop and fits an int. Rows ranked lower than that are kept, as they are already in the
      // map.
      for (std::int64_t rank = std::max<std::int64_t>(span.first, 1); rank <= std::min(span.last, kLowest); ++rank) {
        places.try_emplace(rank, Place{static_cast<int>(rank), {}, tier});
      }
    }
    std::vector<Place> board;
    for (const auto& [rank, place] : places) board.push_back(place);
    return board;
  }

  static std::string DescribeBaseline(const ConfigRow& tier) {
    return tr("loc_activity_loop_rank_request", {tier.intValue("rank_baseline")});
  }

  void ShowPlace(const Place& place, const Ref<Node>& row) const override {
    // SortRankData above gives a place either a row or a tier. The tier is used unchecked below,
    // so a place with neither must not arrive here.
    if (place.data) return ShowOwn(place.data, row);
    PaintRow(row, param_.rankTypeSkin, {}, {.name = DescribeBaseline(*place.tier)});
    const Ref<Node> badge = row->At("rank_anim");
    // PaintRow gets no row to take a rank from, so the badge is filled from the place. The label
    // is set after ShowRankBadge so that these settings are the last to apply.
    ShowRankBadge(badge, place.rank);
    badge->At("rank_label")->setVisible(true);  // next to the medals, too
    badge->At("rank_label")->setString(ToText(place.rank));
  }

  // Also draws the occupied places of the list. Without data, the row is painted with empty texts.
  void ShowOwn(const Ref<RankRow>& data, const Ref<Node>& row) const override {
    Texts texts;
    if (data) texts = param_.rankTypeSkin == "corps" ? DescribeAlliance(*data) : DescribePlayer(*data);
    PaintRow(row, param_.rankTypeSkin, data, texts);
  }

  static Texts DescribeAlliance(const RankRow& data) {
    // An alliance with an empty name counts as none: the player's name stands in, and the members
    // stay blank.
    const bool hasAlliance = data.alliance && !data.alliance->name.empty();
    Texts texts{.score = ToText(data.score)};
    if (hasAlliance) {
      texts.name = data.alliance->name;
      texts.members = ToText(data.alliance->allyCount) + "/" + ToText(data.alliance->allyCapacity);
    } else if (data.player) {
      texts.name = data.player->name;
    }
    return texts;
  }

  Texts DescribePlayer(const RankRow& data) const {
    Texts texts{.name = data.player ? data.player->name : "",
                .score = tr("loc_activity_boss_rank_score", {data.score})};
    // The other skins get the name and the score alone.
    if (param_.rankTypeSkin != "condition_integral") return texts;
    if (data.player) texts.server = tr("loc_commander_battle_server2", {data.player->serverId});
    const ConfigRows tiers = GetActCommonRankReward(param_.actId, GetRange());
    // Rank 0 means no place yet, so the row tells what the last tier asks for. Without tiers the
    // text stays empty.
    if (data.rank == 0 && !tiers.empty()) texts.desc = DescribeBaseline(*tiers.back());
    return texts;
  }

  BossRankParam param_;
};

const RegisterWindow<WindowBossRank> kBossRank(BossRankParam::kWindow);

}  // namespace
