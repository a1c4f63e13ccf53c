// Events of the sample world that the player or his alliance starts, and what is bought and drawn on their pages.
#include <algorithm>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/items.h"
#include "app/world/maps.h"
#include "game/activity/activity_requests.h"
#include "game/activity/config/config_activity_model.h"
#include "game/common/stringutils.h"
#include "game/items/award.h"
#include "game/task/data_task.h"
#include "host/config_table.h"

namespace {

// A task of the seven days that the player pays for instead of doing it.
ActivityAwardReply BuyTask(const SevenTaskBuyRequest& request) {
  constexpr double kPrice = 20;
  const auto days = FindSampleActivity(request.activityId, &ActivityRecord::sevenDays);
  const auto row = TD.getTable("ct_activity_seven_days").row(request.id);
  if (!days || !row || row->intValue("begin_day") > days->currentDay) return {};
  const auto task = std::ranges::find(days->tasks, request.id, [](const auto& held) { return held->taskId; });
  if (task == days->tasks.end() || (*task)->state != TaskRecord::kUnfinished || !ChargeSampleDiamonds(kPrice))
    return {};
  (*task)->state = TaskRecord::kClaimed;
  days->totalScore += row->intValue("score");
  return {GiveSampleRewards(GetRewardListByCfg(row))};
}

// Rewards a round once all its tasks have been claimed.
ActivityAwardReply EndRound(const LoopRoundRewardRequest& request) {
  const auto cycle = FindSampleActivity(request.activityId, &ActivityRecord::dailyCycle);
  const auto isClaimed = [](const auto& task) { return task->state == TaskRecord::kClaimed; };
  if (!cycle || cycle->tasks.empty() || !std::ranges::all_of(cycle->tasks, isClaimed)) return {};
  for (const auto& task : cycle->tasks) *task = {.taskId = task->taskId};  // the next round
  return {GiveSampleDiamonds(30)};
}

// Each wish costs diamonds and brings the next thing of the pool.
WishReply Wish(const WishRequest& request) {
  constexpr std::int64_t kPrice = 10, kMost = 10;
  const auto pool = FindSampleActivity(request.actId, &ActivityRecord::wishPool);
  const auto& things = TD.getTable("ct_activity_wishing_pool").rowsInt("activity_id", request.actId);
  const std::int64_t count = request.count;
  if (!pool || things.empty() || count <= 0 || count > kMost ||
      !ChargeSampleDiamonds(static_cast<double>(kPrice * count)))
    return {.wishPool = pool};
  Award award;
  for (std::int64_t i = 0; i < count; ++i) {
    const auto& thing = things[pool->wishTimes++ % things.size()];
    AddSampleRewards(SplitItemRewards(thing->strValue("item_reward")), award);
  }
  pool->diamond += count;  // every wish adds one to the pool
  return {GiveSampleAward(std::move(award)), MakeRef<WishPoolRecord>(*pool)};
}

const SampleWorldPart kEvents([] {
  server.On<SevenTaskBuyRequest>(BuyTask);
  server.On<LoopRoundRewardRequest>(EndRound);
  server.On<WishRequest>(Wish);
  server.On<WishDiamondRequest>([](const WishDiamondRequest& request) {
    return WishDiamondReply{FindSampleActivity(request.activityId, &ActivityRecord::wishPool)};
  });
  server.On<ConvertRedRequest>([](const ConvertRedRequest& request) {
    const auto shop = FindSampleActivity(request.activityId, &ActivityRecord::exchangeShop);
    if (shop) shop->redPoint = request.redPoint;
  });
  // What is left over when an event ends comes by mail, also unasked.
  server.On<ActivityOverRequest>([](const auto&) {});
});

}  // namespace
