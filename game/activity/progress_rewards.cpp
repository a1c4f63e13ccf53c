/*
 * Answers for several activities how far the player has come, which rewards are taken and whether
 * a red point is due. Progress and claims come from the activity's details, except for the level
 * of the headquarters, which is the building's own. The red rules at the top use the same getters
 * and lists as the pages, so a change to one of those moves the red point with it. The setters
 * note a granted claim in the held record, after which the getters and red rules count it as
 * taken.
 */
#include "game/activity/progress_rewards.h"

#include <algorithm>

#include "game/activity/activity_details.h"
#include "game/activity/config/config_events.h"
#include "game/activity/red_rules.h"
#include "game/common/enums.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "host/config_table.h"
#include "host/data/building.h"

namespace {

// These numbers are compared with the column "type" and are also what callers pass to
// GetAllianceRewardCfg, so they can't be renumbered here alone.
enum AllianceTarget { kCorps = 1, kSelf = 2 };

// A type that no row has gives an empty list, not an error.
ConfigRows GetAllianceTargets(std::int64_t actId, int type) {
  ConfigRows rows = GetActivityCommonCfg("ct_activity_alliance_treasure", actId, "id");
  std::erase_if(rows, [type](const auto& row) { return row->intValue("type") != type; });
  return rows;
}

// A row whose column has been reached and whose reward hasn't been claimed.
bool HasReward(const ConfigRows& rows, const char* column, std::int64_t reached, std::int64_t actId,
               bool (*isTaken)(std::int64_t actId, std::int64_t cfgId)) {
  // Reaching the number exactly is enough: at 10 draws, a row asking for 10 counts and one asking
  // for 20 doesn't. One open reward settles the answer.
  return std::ranges::any_of(rows, [=](const auto& row) {
    return row->intValue(column) <= reached && !isTaken(actId, row->intValue("id"));
  });
}

// ---- Red points ----

const RegisterActivityRed kRecruitRed(ActivityType::recruitLimit, [](const ActivityRecord& activity) {
  const std::int64_t id = activity.activityId;
  return HasReward(GetRecruitCfg(id), "accumulate_times", GetRecruitLimitActPro(id), id, GetRecruitLimitActReward);
});
const RegisterActivityRed kCityRed(ActivityType::cityUp, [](const ActivityRecord& activity) {
  const std::int64_t id = activity.activityId;
  // The record of this activity only tells what was claimed; the progress is the current level of
  // the building.
  return HasReward(GetCityUpfg(id), "level", DataBuilding.GetPlayerHQLevel(), id, GetCityUpActReward);
});
const RegisterActivityRed kLoginRed(ActivityType::accLogin, [](const ActivityRecord& activity) {
  const std::int64_t id = activity.activityId;
  return HasReward(GetAccLoginfg(id), "days", GetAccLoginDay(id), id, GetAccLoginReward);
});
const RegisterActivityRed kDoubleRed(ActivityType::doubleSurprise, [](const ActivityRecord& activity) {
  return HasClaimable(GetDoubleGift(activity.activityId));
});
const RegisterActivityRed kAllianceRed(ActivityType::alliancescout, [](const ActivityRecord& activity) {
  // Either list is enough for the point. The alliance's rows already take into account whether the
  // player has paid his own share.
  return HasClaimable(GetAllianceRewardCfg(activity.activityId, kCorps)) ||
         HasClaimable(GetAllianceRewardCfg(activity.activityId, kSelf));
});

}  // namespace

// ---- The limited recruitment ----

std::int64_t GetRecruitLimitActPro(std::int64_t actId) {
  return GetDetails(actId, &ActivityRecord::limitRecruit).progress;
}

// Passed to HasReward as a function pointer, as are the getters of the headquarters and the login
// days, so their signatures must stay alike.
bool GetRecruitLimitActReward(std::int64_t actId, std::int64_t cfgId) {
  return Holds(GetDetails(actId, &ActivityRecord::limitRecruit).claimed, cfgId);
}

// ---- The race of the headquarters ----

bool GetCityUpActReward(std::int64_t actId, std::int64_t cfgId) {
  return Holds(GetDetails(actId, &ActivityRecord::mainCityLv).claimed, cfgId);
}

void SetCityUpActReward(std::int64_t actId, std::int64_t cfgId) {
  const Ref<ActivityRecord> activity = GetActivityByActId(actId);
  if (!activity) return;
  if (!activity->mainCityLv) activity->mainCityLv = MakeRef<ClaimedRecord>();  // absent as long as nothing is taken
  // The id is appended without a look at what is there. A second entry for the same id would not
  // change the answer of GetCityUpActReward.
  activity->mainCityLv->claimed.push_back(cfgId);
}

// ---- Days logged in ----

bool GetAccLoginReward(std::int64_t actId, std::int64_t cfgId) {
  const auto& taken = GetDetails(actId, &ActivityRecord::accLogin).claimMap;
  const auto found = taken.find(cfgId);
  // An entry alone is no claim: its value must be true as well.
  return found != taken.end() && found->second;
}

void SetAccLoginReward(std::int64_t actId, std::int64_t cfgId) {
  // Without login details nothing is recorded, and none are created, since they also carry the day
  // count that only the server knows.
  if (const auto login = FindDetails(actId, &ActivityRecord::accLogin)) login->claimMap[cfgId] = true;
}

int GetAccLoginDay(std::int64_t actId) { return GetDetails(actId, &ActivityRecord::accLogin).loginDay; }

// Adds up the amounts, not the kinds: a taken row with 5 of one item and 1 of another adds 6. Rows
// no longer in the table are skipped, and a reward without a count adds nothing.
std::int64_t GetAccLoginRewardNum(std::int64_t actId) {
  std::int64_t count = 0;
  for (const auto& [cfgId, isTaken] : GetDetails(actId, &ActivityRecord::accLogin).claimMap) {
    const Ref<ConfigRow> row = TD.getTable("ct_activity_accumulated_login").row(cfgId);
    if (!isTaken || !row) continue;
    for (const ItemCount& reward : row->Parsed("item_reward", SplitItemRewards)) count += reward.count.value_or(0);
  }
  return count;
}

// ---- The double gift ----

std::vector<ActivityRewardRow> GetDoubleGift(std::int64_t actId) {
  const auto& tasks = GetDetails(actId, &ActivityRecord::doubleSurprise).tasks;
  std::vector<ActivityRewardRow> gifts;
  for (const auto& row : TD.getTable("ct_activity_recharge_task").rowsInt("activity_id", actId)) {
    const SurpriseTask task = FindRecord(tasks, row->intValue("id"));
    // Finished means that all permitted purchases have been claimed, not merely made. With
    // buy_nums 3, three purchases and two claims leave the gift claimable; the third claim
    // finishes it.
    const bool isFinished = task.claimedTimes >= row->intValue("buy_nums");
    gifts.push_back(
        {.cfg = row,
         .state = isFinished ? ClaimState::Claimed : GetReachedState(task.completedTimes > task.claimedTimes, false),
         .completedTimes = task.completedTimes});
  }
  SortByState(gifts);
  return gifts;
}

// ---- The alliance's treasure ----

ConfigRows GetAllianceCorpsReward(std::int64_t actId) { return GetAllianceTargets(actId, kCorps); }
ConfigRows GetAllianceSelfReward(std::int64_t actId) { return GetAllianceTargets(actId, kSelf); }

std::vector<ActivityRewardRow> GetAllianceRewardCfg(std::int64_t actId, int type) {
  const AllianceTreasureRecord& treasure = GetDetails(actId, &ActivityRecord::allianceTreasure);
  // Both kinds share one list of claimed ids but have separate progress. Any other type gets 0.
  const double progress = type == kCorps ? treasure.allianceProgress : type == kSelf ? treasure.mineProgress : 0;
  std::vector<ActivityRewardRow> targets;
  for (const auto& row : GetAllianceTargets(actId, type)) {
    // The alliance's rewards are only for those who have paid something themselves.
    const bool isClosed = type == kCorps && treasure.mineProgress < row->doubleValue("self_recharge_score");
    // With the alliance at 500 of 300, a player who has paid 5 of the required 10 still sees the
    // target as unreached.
    const bool isReached = !isClosed && progress >= row->doubleValue("recharge_score");
    targets.push_back({.cfg = row,
                       .state = GetReachedState(isReached, Holds(treasure.claimed, row->intValue("id"))),
                       .progress = progress});
  }
  // The alliance's targets keep the order of their rows, so claiming one doesn't move it.
  if (type != kCorps) SortByState(targets);
  return targets;
}
