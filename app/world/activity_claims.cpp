// The rewards waiting in the sample player's activities, and what he chooses and trades in there.
#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/capital.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "app/world/people.h"
#include "game/activity/activity_requests.h"
#include "game/activity/config/config_activity_model.h"
#include "game/activity/config/config_events.h"
#include "game/activity/event_tasks.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/items/reward_filter.h"
#include "game/player/config_models.h"
#include "game/task/task_messages.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// Rewards for reaching a value that stands in a column of their rows.
struct Ladder {
  const char *table, *column;
  double reached = 0;
  // Points into the activity's own record, so a claim is noted there at once; null means that the
  // activity has no ladder.
  std::vector<std::int64_t>* claimed = nullptr;
};
// The first record found decides, so the order of the checks matters if an activity holds several.
// Without a match the ladder is empty, which Claim sees by its null list.
Ladder FindLadder(ActivityRecord& activity) {
  // Serves the records whose list of claims is called claimed; two others fill the Ladder by hand,
  // since their lists have other names.
  const auto make = [](const char* table, const char* column, auto reached, auto& record) {
    return Ladder{table, column, static_cast<double>(reached), &record->claimed};
  };
  if (const auto& draws = activity.limitRecruit) {
    return make("ct_activity_recruit_deadline", "accumulate_times", draws->progress, draws);
  }
  if (activity.mainCityLv) {
    return make("ct_activity_main_city_level", "level", DescribeSamplePlayer().baseLevel, activity.mainCityLv);
  }
  if (activity.growth && activity.growth->recharge) {
    return make("ct_recharge_growth", "player_lv", DescribeSamplePlayer().level, activity.growth);
  }
  if (const auto& wheel = activity.turntable) {
    return make("ct_activity_turntable_task", "draw_times", wheel->totalTimes, wheel);
  }
  if (const auto& wheels = activity.holidayTurntable) {
    return make("ct_holiday_turntable_task", "score", wheels->score, wheels);
  }
  if (const auto& war = activity.frontScramble) {
    return {"ct_activity_kingwar_score", "para2", static_cast<double>(war->score), &war->claimedTask};
  }
  if (const auto& packs = activity.superGift) {
    return {"ct_recharge_super_score", "score", static_cast<double>(packs->score), &packs->scoreId};
  }
  if (activity.rich) return make("ct_activity_rich_task", "score", activity.rich->score, activity.rich);
  return {};
}

// Gives the rewards of one step. ClaimOnce comes last, so that an unknown id or a value too low
// leaves no mark. The list of claims must not be null here.
std::vector<RewardEntry> Climb(const Ladder& ladder, std::int64_t id) {
  const Ref<ConfigRow> row = TD.getTable(ladder.table).row(id);
  if (!row || ladder.reached < row->doubleValue(ladder.column) || !ClaimOnce(*ladder.claimed, id)) return {};
  return GetRewardListByCfg(row);
}

// The same value can stand in the rows of several activities, so the column narrows the rows down
// and activity_id picks the first that fits. Null when there is none.
Ref<ConfigRow> FindRow(const char* table, const char* column, std::int64_t value, std::int64_t activityId) {
  const ConfigRows& rows = TD.getTable(table).rowsInt(column, value);
  const auto found = std::ranges::find(rows, activityId, [](const auto& row) { return row->intValue("activity_id"); });
  return found == rows.end() ? Ref<ConfigRow>() : *found;
}

// One task, or all finished ones.
std::vector<RewardEntry> ClaimTasks(std::vector<Ref<TaskRecord>>& tasks, const char* table,
                                    const ActivityTaskRewardRequest& request, std::vector<Ref<TaskRecord>>& claimed) {
  std::vector<RewardEntry> rewards;
  for (const auto& task : tasks) {
    // Without an id every claimable task passes. With one, say 7, only task 7 does, and only while
    // it is still claimable, so a second request brings nothing.
    if (task->state != TaskRecord::kClaimable || (request.id && task->taskId != *request.id)) continue;
    task->state = TaskRecord::kClaimed;
    claimed.push_back(task);
    const auto more = GetRewardListByCfg(FindRow(table, "id", task->taskId, request.actId));
    rewards.insert(rewards.end(), more.begin(), more.end());
  }
  return rewards;
}

std::vector<RewardEntry> ClaimLogin(SevenLoginRecord& login, std::int64_t activityId, int day) {
  const auto row = FindRow("ct_activity_login", "days", day, activityId);
  // Days count on over the weeks: in stage 2 on day 3 the limit is (2 - 1) * 7 + 3 = 10. Missed
  // days can still be claimed later.
  if (!row || day > (login.stage - 1) * 7 + login.currentDay || !ClaimOnce(login.days, day)) return {};
  return GetSampleLoginReward(row);
}

// The rewards of all the days since the purchase.
std::vector<RewardEntry> ClaimFirstRecharge(FirstRechargeRecord& record, std::int64_t goodsId) {
  constexpr int kDays = 3;
  const auto goods = std::ranges::find(record.detail, goodsId, &FirstRechargeGoods::id);
  if (goods == record.detail.end()) return {};
  const auto row = TD.getTable("ct_recharge_first").row(goodsId);
  // The purchase time is in milliseconds and the day count works in seconds. Adding 1 makes the
  // day of the purchase day 1.
  const std::int64_t today = timeutils::diffDayNum(goods->time / 1000, ServerSeconds()) + 1;
  std::vector<RewardEntry> rewards;
  // Two days after the purchase today is 3 and all three days are open; later the limit stays at
  // 3, so that no reward_4 is looked up.
  for (int day = 1; day <= std::min<std::int64_t>(today, kDays); ++day) {
    // Days taken earlier are skipped and do not end the claim, so one request makes up for the
    // rest.
    if (!ClaimOnce(goods->claimedDay, day)) continue;
    std::ranges::copy(GetRewardListByCfg2(row->strValue("reward_" + std::to_string(day))), std::back_inserter(rewards));
  }
  return rewards;
}

// One task of the northern battlefield, or all finished ones.
std::vector<RewardEntry> ClaimNorth(MapBoss2Record& boss, const ActivityTaskRewardRequest& request) {
  std::vector<RewardEntry> rewards;
  for (const auto& task : GetSLGNorthBattleTask(request.actId)) {
    const std::int64_t id = task->intValue("id");
    // Without allClaim the id must match; a request with neither picks no task, as an empty id
    // equals no number.
    if (!request.allClaim && request.id != id) continue;
    // Both levels must be reached, and this is settled before ClaimOnce is asked, or a task
    // claimed too early would be lost.
    const bool isReached = boss.lvl >= task->intValue("condition_1") && boss.totalLvl >= task->intValue("condition_2");
    if (isReached && ClaimOnce(boss.claimed, id))
      std::ranges::copy(GetRewardListByCfg(task), std::back_inserter(rewards));
  }
  return rewards;
}

// Picks the rule by the record that the activity holds; the first match answers and the rest are
// not looked at. An empty list means that nothing was due.
std::vector<RewardEntry> Claim(const ActivityTaskRewardRequest& request) {
  const auto activity = FindSampleActivity(request.actId);
  if (!activity) return {};
  // For the rules that need one id. ClaimTasks and ClaimNorth read the request itself, where they
  // can tell a missing id from 0.
  const std::int64_t id = request.id.value_or(0);
  std::vector<Ref<TaskRecord>> claimed;
  if (activity->sevenDays) {
    const auto rewards = ClaimTasks(activity->sevenDays->tasks, "ct_activity_seven_days", request, claimed);
    // Adds the score of each claimed task, also when one request claims several. Every task must
    // have a row for this activity, as its score is read from there.
    for (const auto& task : claimed) {
      activity->sevenDays->totalScore +=
          FindRow("ct_activity_seven_days", "id", task->taskId, request.actId)->intValue("score");
    }
    if (!claimed.empty()) server.Push(TaskPush{SERVER_TASK_TYPE::sevenDays, claimed, request.actId});
    return rewards;
  }
  if (activity->dailyCycle) {
    return ClaimTasks(activity->dailyCycle->tasks, "ct_activity_daily_cycle", request, claimed);
  }
  if (activity->mapBoss2) return ClaimNorth(*activity->mapBoss2, request);
  if (activity->firstRecharge) return ClaimFirstRecharge(*activity->firstRecharge, id);
  if (activity->login) return ClaimLogin(*activity->login, request.actId, static_cast<int>(id));
  if (activity->circleSign) {
    DailySignDetail& sign = activity->circleSign->detail;
    // Only the current day can be signed, so unlike the logins above a missed day cannot be made
    // up.
    if (id != sign.currentDay || !ClaimOnce(sign.days, static_cast<int>(id))) return {};
    return GetSampleSignReward(sign, id);
  }
  if (const auto& login = activity->accLogin) {
    const auto row = TD.getTable("ct_activity_accumulated_login").row(id);
    if (!row || row->intValue("days") > login->loginDay || login->claimMap[id]) return {};
    login->claimMap[id] = true;
    return GetRewardListByCfg(row);
  }
  if (activity->doubleSurprise) {
    SurpriseTask& task = activity->doubleSurprise->tasks[id];
    const auto row = TD.getTable("ct_activity_recharge_task").row(id);
    // Can be claimed once for each completion, up to buy_nums: with 5 completions and a buy_nums
    // of 3, the fourth claim brings nothing.
    if (!row || task.claimedTimes >= std::min(task.completedTimes, row->intValue("buy_nums"))) return {};
    ++task.claimedTimes;
    return GetRewardListByCfg(row);
  }
  if (activity->monthCard) {  // once a day, for as long as the card lasts
    auto& cards = activity->monthCard->detail;
    const auto card = std::ranges::find(cards, id, &MonthCardEntry::cardId);
    // The exchange marks the card and tells whether it was marked before. It stands last, so that
    // an expired card is not marked.
    if (card == cards.end() || card->expireTime <= host::clocks.serverTime || std::exchange(card->claimed, true)) {
      return {};
    }
    return GetRewardListByCfg(TD.getTable("ct_recharge_card").row(id));
  }
  if (const auto& treasure = activity->allianceTreasure) {
    constexpr int kOwn = 2;
    const auto row = TD.getTable("ct_activity_alliance_treasure").row(id);
    // The player's own share is required for both types of row, even when the alliance has reached
    // its goal.
    if (!row || treasure->mineProgress < row->doubleValue("self_recharge_score")) return {};
    const double paid = row->intValue("type") == kOwn ? treasure->mineProgress : treasure->allianceProgress;
    return Climb({"ct_activity_alliance_treasure", "recharge_score", paid, &treasure->claimed}, id);
  }
  if (const auto& invasion = activity->slgInvasion) {
    const auto row = TD.getTable("ct_slg_invasion_reward").row(id);
    // The alliance's score is checked here, the player's own by Climb, which also notes the claim.
    if (!row || invasion->alliScore < row->intValue("corp_score")) return {};
    const auto own = static_cast<double>(invasion->personalScore);
    return Climb({"ct_slg_invasion_reward", "person_score", own, &invasion->claimed}, id);
  }
  if (activity->ssGift || activity->sssGift) return ClaimSampleDraws(request.actId, id);
  const Ladder ladder = FindLadder(*activity);
  return ladder.claimed ? Climb(ladder, id) : std::vector<RewardEntry>();
}

std::vector<RewardEntry> Trade(const ActivityShopBuyRequest& request) {
  enum CostType { kResource = 1, kItem = 2 };
  const auto activity = FindSampleActivity(request.activityId);
  const auto row = TD.getTable("ct_exchange_shop").row(request.id);
  // These checks come before anything is taken. A count of 0 or less must not pass, since it would
  // make the price zero or negative.
  if (!activity || !activity->exchangeShop || !row || !FilterRewardBox(row) || request.count < 1) return {};
  std::int64_t& times = activity->exchangeShop->exchangeGoods[request.id];
  const std::int64_t limit = row->intValue("limit");
  // A limit of -1 means none. With a limit of 5 and 3 traded before, a count of 2 passes, while 3
  // is refused as a whole.
  if (limit != -1 && request.count > limit - times) return {};
  const std::int64_t cost = row->intValue("cost"), price = row->intValue("origin_price") * request.count;
  const bool isPaid =
      row->intValue("cost_type") == kItem
          ? TakeSampleItems({{cost, price}})
          : TakeSampleResource(cost, static_cast<double>(price));
  // The counter moves only after the payment, so a failed one uses up nothing of the limit.
  if (!isPaid) return {};
  times += request.count;
  std::vector<RewardEntry> rewards = GetRewardListByCfg(row);
  // The row describes one trade, so its amounts are multiplied: 50 pieces with a count of 3 become
  // 150. A reward without an amount ends up with 0.
  for (RewardEntry& reward : rewards) reward.rewardCount = reward.rewardCount.value_or(0) * request.count;
  return rewards;
}

const SampleWorldPart kClaims([] {
  server.On<ActivityTaskRewardRequest>([](const ActivityTaskRewardRequest& request) {
    // Claim only marks and lists the rewards; the goods are handed over by GiveSampleRewards,
    // which is skipped for an empty list.
    const std::vector<RewardEntry> rewards = Claim(request);
    return rewards.empty() ? ActivityAwardReply{} : ActivityAwardReply{GiveSampleRewards(rewards)};
  });
  server.On<ActivityShopBuyRequest>([](const ActivityShopBuyRequest& request) {
    const std::vector<RewardEntry> rewards = Trade(request);
    return rewards.empty() ? ActivityAwardReply{} : ActivityAwardReply{GiveSampleRewards(rewards)};
  });
  server.On<TurnTableRewardRequest>([](const TurnTableRewardRequest& request) {
    const auto activity = FindSampleActivity(request.activityId);
    if (activity && activity->turntable) activity->turntable->optionalSelect = request.optionalSelect;
  });
  server.On<OptionalGiftRequest>([](const OptionalGiftRequest& request) {
    const auto activity = FindSampleActivity(request.activityId);
    if (activity && activity->optionalGift) {
      activity->optionalGift->details[request.id].optionalIds = request.optionalIds;
    }
  });
});

}  // namespace

void MailSampleLeftovers(std::int64_t activityId) {
  // The tables only supply ids to try; Claim decides by the activity's record what an id brings.
  constexpr const char* kTables[] = {
      "ct_activity_recharge_task",     "ct_activity_alliance_treasure",  "ct_activity_recruit_deadline",
      "ct_recharge_ss_progress",       "ct_activity_universal_progress", "ct_recharge_super_score",
      "ct_activity_accumulated_login", "ct_activity_main_city_level",    "ct_activity_seven_days",
      "ct_activity_turntable_task",    "ct_holiday_turntable_task",      "ct_activity_rich_task",
      "ct_activity_kingwar_score",     "ct_slg_invasion_reward",         "ct_slg_upgrade_monster_task"};
  MailSampleLeftovers(kEventOver, activityId, [&] {
    if (FindSampleActivity(activityId, &ActivityRecord::capitalWar)) EndSampleScoreTasks();
    for (const char* table : kTables) {
      // Claims one row and tells whether it brought goods. The loop below starts again from the
      // first row after each success and ends when a whole pass brings nothing, so every row has
      // to run dry at some point.
      const auto claim = [&](const Ref<ConfigRow>& row) {
        return GiveSampleRewards(Claim({.actId = activityId, .id = row->intValue("id")}))->HasGoods();
      };
      // Some can be claimed several times, and the last one of a round begins the next round.
      while (std::ranges::any_of(TD.getTable(table).rowsInt("activity_id", activityId), claim)) {
      }
    }
  });
}

// Gives fragments in place of a hero: a row that names a known one brings 10 of his fragments, any
// other row its own rewards.
std::vector<RewardEntry> GetSampleLoginReward(const Ref<ConfigRow>& row) {
  constexpr std::int64_t kFragments = 10;
  // Only the first part of the list counts, and text that is no number becomes 0.
  const std::int64_t model = ToWholeNumber(split(row->strValue("hero_reward"), ",").front()).value_or(0);
  const auto hero = TD.getTable("ct_hero").row(model);
  if (!hero) return GetRewardListByCfg(row);
  return {{.rewardId = hero->intValue("shard_exchange_1"), .rewardCount = kFragments}};
}

std::vector<RewardEntry> GetSampleSignReward(const DailySignDetail& sign, std::int64_t day) {
  constexpr int kFirstHero = 2;
  // A modelId of 0 falls back on the hero from the common numbers, which has to be rounded to a
  // whole id.
  const std::int64_t model = sign.modelId != 0 ? sign.modelId : std::llround(GetCommonActivityNumber(kFirstHero));
  const std::int64_t fragments = GetHeroCfgById(model)->intValue("shard_exchange_1");
  return {GetDailySignReward(TD.getTable("ct_activity_register").row(day), fragments).rewardData};
}
