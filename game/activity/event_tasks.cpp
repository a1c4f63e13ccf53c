/*
 * Builds the reward lists for the played events by joining configuration rows with what the
 * player's records say about progress and claims. Nothing is cached: a list shows the moment it
 * was built, so a page has to ask again once a record has changed. Two functions write into held
 * records instead, one after a task's reward was taken and one when the dice board has a new
 * state. The rest sums up the gifts of the contested buildings and decides whether a link is shown
 * on iOS.
 */
#include "game/activity/event_tasks.h"

#include <algorithm>

#include "game/activity/activity_details.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/player/config_models.h"
#include "game/slg/slg_config.h"
#include "game/task/data_task.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// Here a claimed reward stays claimed, whatever the score is now.
ClaimState GetState(bool isReached, bool isClaimed) {
  return isClaimed ? ClaimState::Claimed : GetReachedState(isReached, false);
}

}  // namespace

// ---- Tasks ----

std::vector<ActivityRewardRow> GetActivityTask(std::int64_t actId, const std::vector<Ref<TaskRecord>>& tasks) {
  std::vector<ActivityRewardRow> rewards;
  for (const auto& row : TD.getTable("ct_activity_universal_task").rowsInt("activity_id", actId)) {
    // The player's tasks decide what is listed: a row without a matching task is left out, not
    // shown as unreached.
    const auto task = std::ranges::find(tasks, row->intValue("id"), [](const auto& one) { return one->taskId; });
    if (task != tasks.end()) rewards.push_back({.cfg = row, .state = GetTaskRewardState((*task)->state)});
  }
  SortByState(rewards, "order");
  return rewards;
}

// Writes through the shared references, so whoever holds the same TaskRecord sees it claimed too.
// An unknown id changes nothing.
void UpdateActivityTask(const std::vector<Ref<TaskRecord>>& tasks, std::int64_t taskId) {
  for (const auto& task : tasks) {
    if (task->taskId == taskId) task->state = TaskRecord::kClaimed;
  }
}

// ---- The war for the fronts ----

ConfigRows GetSLGKingWarTask(std::int64_t actId) {
  return GetActivityCommonCfg("ct_activity_kingwar_score", actId, "id");
}

std::vector<ActivityRewardRow> GetKingWarTaskList(std::int64_t actId) {
  const FrontScrambleRecord& war = GetDetails(actId, &ActivityRecord::frontScramble);
  std::vector<ActivityRewardRow> tasks;
  for (const auto& row : GetSLGKingWarTask(actId)) {
    const auto needed = ToNumber(row->strValue("para2"));
    // The target is kept as text. If it gives no number, the row stays unreached at any score;
    // with "500", a score of 500 is enough.
    const bool isReached = needed && static_cast<double>(war.score) >= *needed;
    tasks.push_back({.cfg = row, .state = GetState(isReached, Holds(war.claimedTask, row->intValue("id")))});
  }
  SortByState(tasks);
  return tasks;
}

std::vector<FrontGift> GetAllGiftByBuild(const FrontScrambleRecord& frontScramble) {
  std::vector<FrontGift> gifts;
  // Searches the list as it stands at the call, so a gift added for one building is found again
  // for the next.
  const auto find = [&](std::int64_t id) { return std::ranges::find(gifts, id, &FrontGift::rewardId); };
  for (const ContestedFront& front : frontScramble.front) {
    const Ref<ConfigRow> building = GetSLGBuildingCfgById(front.cfgId);
    if (!building) continue;
    for (const RewardEntry& reward : GetRewardListByCfg2(building->strValue("reward"))) {
      const auto held = find(reward.rewardId);
      if (held == gifts.end()) {
        gifts.push_back({reward, 0, 0, TD.getTable("ct_item").row(reward.rewardId)});
      } else {
        // Two buildings that yield 2 and 3 of the same reward become one entry of 5.
        held->rewardCount = held->rewardCount.value_or(0) + reward.rewardCount.value_or(0);
      }
    }
  }
  for (const RewardPackage& package : frontScramble.package) {
    const auto gift = find(package.pkgId);
    if (gift == gifts.end()) continue;  // no building yields it any more
    // With a cap of 10 and 4 assigned, 6 are left. A gift without a package keeps 0 of 0.
    gift->haveCount = package.cap - package.assigned;
    gift->cap = package.cap;
  }
  // Gifts without an item row count as quality 0. The sort is stable, so equal qualities keep the
  // order in which the buildings brought them.
  std::ranges::stable_sort(gifts, std::ranges::greater(), [](const FrontGift& gift) {
    return gift.itemCfg ? gift.itemCfg->intValue("item_quality") : 0;
  });
  return gifts;
}

// ---- The northern battlefield ----

ConfigRows GetSLGNorthBattleTask(std::int64_t actId) {
  return GetActivityCommonCfg("ct_slg_upgrade_monster_task", actId, "id");
}

// ---- The dice board ----

std::vector<ActivityRewardRow> GetMonopolyRewardCfg(std::int64_t actId) {
  const ScoreRecord& board = GetDetails(actId, &ActivityRecord::rich);
  return ListScoreRewards(
      TD.getTable("ct_activity_rich_task").rowsInt("activity_id", actId), "score", board.score, board.claimed, "order");
}

void UpdateActivityMonopoly(std::int64_t actId, const Ref<ScoreRecord>& rich) {
  // The whole record is replaced, so `rich` must carry the claims as well as the score.
  if (const Ref<ActivityRecord> activity = GetActivityByActId(actId)) activity->rich = rich;
}

// ---- The invasion ----

std::vector<ActivityRewardRow> UpdateActivityInvadeTask(std::int64_t actId) {
  const InvasionRecord& invasion = GetDetails(actId, &ActivityRecord::slgInvasion);
  std::vector<ActivityRewardRow> rewards;
  for (const auto& row : GetActivityCommonCfg("ct_slg_invasion_reward", actId)) {
    // Both scores must suffice: with targets of 100 and 1000, a player with 150 still waits while
    // his alliance has 900.
    const bool isReached =
        invasion.personalScore >= row->intValue("person_score") && invasion.alliScore >= row->intValue("corp_score");
    rewards.push_back({.cfg = row, .state = GetState(isReached, Holds(invasion.claimed, row->intValue("id")))});
  }
  SortByState(rewards, "order");
  return rewards;
}

// ---- The link ----

bool IsShowIosLink(std::int64_t activityId) {
  constexpr int kBuild = 292;  // of ct_battle_config: "publisher,channel"
  if (PlatformHelper.getPlatform() != "ios" || (activityId != 316101 && activityId != 316151)) return false;
  const auto build = split(GetBattelCfgValueById(kBuild), ",");
  // The size is checked before the second part is read, so a setting without a comma hides the
  // link. Parts after the second are ignored.
  return build.size() > 1 && build[0] == ClientVersion.getPublisherName() && build[1] == ClientVersion.getChannelName();
}
