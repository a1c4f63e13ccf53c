// The rewards for places in an activity's ranking: for one range (1103), or for one range and kind (1122).
#include "game/activity/windows/window_1103_boss_rank_reward.h"

#include <utility>

#include "game/activity/config/config_activity_model.h"
#include "game/activity/config/config_ranks.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/register_window.h"
#include "game/panels/rank_rewards.h"
#include "game/rank/data_rank.h"
#include "host/config_table.h"

namespace {

// Holds what both reward windows share: the pop-up that draws the tiers, and the event on going
// back. The derived classes differ in how they find and describe the tiers, and end by handing the
// result to rewards_.
class RankRewardWindow : public WindowBase {
 public:
  void InitUI() override { rewards_.Install(*this); }

  void GoBack() override {
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
  }

 protected:
  RankRewardPopup rewards_;
};

// No row becomes place 0, which is also what the lookups receive.
int GetPlace(const Ref<RankRow>& own) { return own ? own->rank : 0; }

class WindowBossRankReward : public RankRewardWindow {
 public:
  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<BossRankRewardParam>(param);
    const int place = GetPlace(opened->ownRank);
    // The player's own rewards are looked up with the same activity and range as the tiers, so the
    // two parts of the pop-up agree.
    RankRewards rewards{
        .ownRank = place, .ownRewards = GetRewardListByCfg(GetActRankCfg(opened->actId, opened->rankType, place))};
    for (const auto& tier : GetActCommonRankReward(opened->actId, opened->rankType)) {
      rewards.tiers.push_back(DescribeRankTier(tier));
    }
    rewards_.Show(std::move(rewards));
  }
};

// In the capital war each place has a row of its own.
RankTier DescribePlace(const Ref<ConfigRow>& row) {
  // One column serves twice: a rank of 7 gives the text "7" and the number 7.
  return {.places = row->strValue("rank"),
          .first = row->intValue("rank"),
          .rewards = GetRewardListByCfg2(row->strValue("rank_reward"))};
}

// Works on two table formats, chosen once per opening; the rest of the method is the same for
// both.
class WindowBossRankReward2 : public RankRewardWindow {
 public:
  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<BossRankReward2Param>(param);
    const Ref<ConfigRow> activity = GetActivityCfgById(opened->actId);
    // An activity without a configuration is treated like the ordinary ones.
    const bool isCapitalWar = activity && activity->intValue("module_id") == ActivityType::capitalWar;
    // Both choices hang on the same flag, because describe reads the columns of the row that find
    // returns. Changing one without the other would mix the formats.
    const auto describe = isCapitalWar ? DescribePlace : DescribeRankTier;
    const auto find = isCapitalWar ? GetActRankCfg3 : GetActRankCfg2;

    RankRewards rewards{.ownRank = GetPlace(opened->ownRank)};
    const auto own = find(opened->actId, opened->rankRange, opened->rankType, rewards.ownRank);
    // A place outside the tiers finds no row, and the own rewards stay empty.
    if (own) rewards.ownRewards = describe(own).rewards;
    for (const auto& tier : GetActCommonRankReward2(opened->actId, opened->rankRange, opened->rankType)) {
      rewards.tiers.push_back(describe(tier));
    }
    rewards_.Show(std::move(rewards));
  }
};

const RegisterWindow<WindowBossRankReward> kBossRankReward(BossRankRewardParam::kWindow);
const RegisterWindow<WindowBossRankReward2> kBossRankReward2(BossRankReward2Param::kWindow);

}  // namespace
