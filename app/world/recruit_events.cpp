// What the sample player claims, buys and draws in the SS and SSS recruitment events, and claims as a task elsewhere.
#include "game/activity/recruit_events.h"

#include <algorithm>
#include <utility>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/capital.h"
#include "app/world/items.h"
#include "game/activity/activity_requests.h"
#include "game/common/stringutils.h"
#include "game/task/task_text.h"
#include "host/config_table.h"

namespace {

// The part that both events share. Empty for other activities.
struct Event {
  // These pointers lead into the activity's own record and own nothing. Changes through them
  // change the event itself, and they are good only as long as that record lives.
  SSTaskRecord* task = nullptr;
  std::vector<BoughtGift>* gifts = nullptr;
  SRecruitRecord* recruit = nullptr;
  const char *taskTable, *taskColumn, *giftTable;
  explicit operator bool() const { return task != nullptr; }
};
Event FindEvent(std::int64_t activityId) {
  const auto activity = FindSampleActivity(activityId);
  if (activity && activity->ssGift) {
    SSGiftRecord& ss = *activity->ssGift;
    // The names tell the shared code where to look: the amount that a task requires is in the
    // column activation for this event, but in para2 for the other.
    return {&ss.task, &ss.gifts, ss.recruit.get(), "ct_recharge_ss_task", "activation", "ct_recharge_ss_gift"};
  }
  if (activity && activity->sssGift) {
    SSSGiftRecord& sss = *activity->sssGift;
    return {
        &sss.task, &sss.gifts, sss.recruit.get(), "ct_activity_universal_task", "para2", "ct_activity_universal_gift"};
  }
  return {};
}

ActivityAwardReply Reward(const Ref<ConfigRow>& row) {
  return {GiveSampleRewards(GetRewardListByCfg2(row->strValue("item_reward")))};
}

// A reward for reaching the amount in a column of its row.
ActivityAwardReply Claim(std::vector<std::int64_t>& claimed, std::int64_t reached, const Ref<ConfigRow>& row,
                         const char* column) {
  // ClaimOnce comes last because it notes the claim: asked earlier, it would use up a reward that
  // hasn't been reached. An amount that can't be read as a number counts as 0.
  if (!row || reached < ToWholeNumber(row->strValue(column)).value_or(0) || !ClaimOnce(claimed, row->intValue("id"))) {
    return {};
  }
  return Reward(row);
}

ActivityAwardReply ClaimWarReward(ResourceWarRecord& war, std::int64_t id) {
  const auto row = TD.getTable("ct_activity_res_war_reward").row(id);
  // Progress here is the number of members in the war, measured against the goal of the task's
  // row. Again the claim is noted only after that test.
  if (!row || war.memberCount < GetTaskMaxProgressById(row) || !ClaimOnce(war.claimed, id)) return {};
  return {GiveSampleRewards(GetCommonRewardByCfg(row->strValue("reward")))};
}

ActivityAwardReply BuyGift(const SSGiftRewardRequest& request) {
  const Event event = FindEvent(request.activityId);
  const auto row = event ? TD.getTable(event.giftTable).row(request.id) : nullptr;
  // A gift with a recharge_id isn't sold for resources, so it is refused here, as is an unknown
  // gift or activity.
  if (!row || row->intValue("recharge_id") != 0) return {};
  auto bought = std::ranges::find(*event.gifts, request.id, &BoughtGift::id);
  // Inserting may move the whole vector, so the iterator must be the one that insert returns. The
  // new entry starts at 0 and stays at 0 if the payment below fails.
  if (bought == event.gifts->end()) bought = event.gifts->insert(bought, {request.id, 0});
  // The limit holds only when buy_type isn't 0. With buy_nums 2, counts 0 and 1 may buy and count
  // 2 is refused.
  if (row->intValue("buy_type") != 0 && bought->buyCount >= row->intValue("buy_nums")) return {};
  // Only the first entry of the price is charged, and the column must contain at least one.
  const auto price = SplitItemRewards(row->strValue("price")).front();
  // Payment follows the limit and precedes the count, so a refused purchase costs nothing and an
  // unpaid one isn't counted.
  if (!TakeSampleResource(price.id.value_or(0), static_cast<double>(price.count.value_or(0)))) return {};
  ++bought->buyCount;
  return Reward(row);
}

ActivityAwardReply Draw(const SSRecruitRequest& request) {
  const Event event = FindEvent(request.activityId);
  const bool isSS = event && FindSampleActivity(request.activityId)->ssGift;
  const auto draws = isSS ? GetActivitySSRecruit(request.activityId) : GetActivitySSSRecruit(request.activityId);
  // A negative type becomes a huge number in this cast, so the single comparison below refuses it
  // as well.
  const auto draw = static_cast<std::size_t>(request.recruitType);
  if (!event || draw >= draws.size()) return {};
  // The exchange runs only for draw 0, so the other draws leave the free one unspent. When it does
  // run, the free draw is gone at once.
  const bool isFree = draw == 0 && std::exchange(event.recruit->isFree, false);
  if (!isFree && !TakeSampleItems(SplitItemRewards(draws[draw]->strValue("cost")))) return {};
  // One request may stand for several draws: with times 10, progress rises by 10 and the player
  // gets 10 of the event's item.
  const std::int64_t times = draws[draw]->intValue("times");
  event.recruit->progress += times;
  return {GiveSampleAward({.items = {{isSS ? 171400701 : 171500101, times}}})};
}

const SampleWorldPart kRecruitEvents([] {
  server.On<SSLoginRewardRequest>([](const SSLoginRewardRequest& request) {
    const auto activity = FindSampleActivity(request.activityId);
    const auto& rows = TD.getTable("ct_recharge_ss_login").rowsInt("days", request.days);
    if (!activity || !activity->ssGift || rows.empty()) return ActivityAwardReply{};
    auto& login = activity->ssGift->login;
    // Days that the player hasn't logged in for yet are refused before ClaimOnce sees them: with 3
    // days reached, a request for day 4 leaves no trace.
    const bool isClaimed = request.days <= login.days && ClaimOnce(login.claimed, request.days);
    return isClaimed ? Reward(rows.front()) : ActivityAwardReply{};
  });
  server.On<SSTaskRewardRequest>([](const SSTaskRewardRequest& request) {
    const Event event = FindEvent(request.activityId);
    const auto activity = FindSampleActivity(request.activityId);
    // Other activities claim their tasks with this request too. FindEvent is empty for them, so
    // they have to be served before the test of event.
    if (activity && activity->capitalWar) return ActivityAwardReply{ClaimSampleScoreTask(request.id)};
    if (activity && activity->mapResWar) return ClaimWarReward(*activity->mapResWar, request.id);
    if (!event) return ActivityAwardReply{};
    return Claim(event.task->claimed, event.task->value, TD.getTable(event.taskTable).row(request.id),
                 event.taskColumn);
  });
  server.On<SSGiftRewardRequest>(BuyGift);
  server.On<SSProgressRewardRequest>([](const SSProgressRewardRequest& request) {
    const std::vector<RewardEntry> rewards = ClaimSampleDraws(request.activityId, request.id);
    return rewards.empty() ? ActivityAwardReply{} : ActivityAwardReply{GiveSampleRewards(rewards)};
  });
  server.On<SSRecruitRequest>(Draw);
});

}  // namespace

std::vector<RewardEntry> ClaimSampleDraws(std::int64_t activityId, std::int64_t stepId) {
  const auto event = FindEvent(activityId);
  if (!event) return {};
  const auto getSteps = FindSampleActivity(activityId)->ssGift ? GetActivitySSProgress : GetActivitySSSProgress;
  // Only the steps of the current round are searched, so a step that belongs just to another round
  // isn't found.
  const ConfigRows steps = getSteps(activityId, event.recruit->round);
  const auto step = std::ranges::find(steps, stepId, [](const auto& row) { return row->intValue("id"); });
  // The test against the end must come first, since the step is dereferenced right after it.
  const bool isReached = step != steps.end() && event.recruit->progress >= (*step)->intValue("times");
  if (!isReached || !ClaimOnce(event.recruit->claimed, stepId)) return {};
  return GetRewardListByCfg2((*step)->strValue("item_reward"));
}
