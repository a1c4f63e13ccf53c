// What the activities' pages show and do, in words.
#include <algorithm>
#include <array>

#include "app/command.h"
#include "app/commands/activities.h"
#include "app/commands/war_pages.h"
#include "app/world/activities.h"
#include "game/activity/activity_details.h"
#include "game/activity/activity_requests.h"
#include "game/activity/activity_shops.h"
#include "game/activity/config/config_events.h"
#include "game/activity/config/config_recharge.h"
#include "game/activity/data_activity_loop.h"
#include "game/activity/data_activity_server.h"
#include "game/activity/event_tasks.h"
#include "game/activity/progress_rewards.h"
#include "game/activity/recharge_offers.h"
#include "game/activity/seven_tasks.h"
#include "game/activity/sign_in.h"
#include "game/activity/turntables.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/corps/data_corps.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "game/task/data_task.h"
#include "game/task/task_text.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/ui/text.h"

namespace {

using Rewards = std::vector<ActivityRewardRow>;
// The numbers are also the ends of the column names reward_1 to reward_3.
constexpr std::array kFirstDays{1, 2, 3};  // of a first recharge

// For rewards that come at a threshold: `column` names the config column with the threshold, and
// `reached` is how far the player is, the same for all rows. With 5 reached and 7 needed, the
// reward counts as not reached and shows 5 of 7. `isTaken` is a plain function pointer, so a
// lambda passed here can't capture anything.
Rewards List(const ConfigRows& rows, const char* column, double reached,
             bool (*isTaken)(std::int64_t actId, std::int64_t cfgId), std::int64_t actId) {
  Rewards rewards;
  for (const auto& row : rows) {
    const double needed = row->doubleValue(column);
    rewards.push_back(
        {.cfg = row,
         .state = GetReachedState(reached >= needed, isTaken(actId, row->intValue("id"))),
         .progress = reached,
         .progressMax = needed});
  }
  return rewards;
}

// Adds how far it is to the first of these goals that a reward still waits for.
Rewards Measure(Rewards rewards, const std::vector<std::pair<const char*, double>>& goals) {
  // Take goals of 100 for the alliance, which has 60, and of 50 for the player, who has 20. The
  // first gives 60 of 100; the second is skipped because progressMax is set by then. If the
  // alliance had 100, the player's 20 of 50 would show. With both reached, progressMax stays 0 and
  // Describe leaves the count out. The state is kept as it came.
  for (ActivityRewardRow& reward : rewards) {
    for (const auto& [column, reached] : goals) {
      const double needed = reward.cfg->doubleValue(column);
      if (reward.progressMax > 0 || reached >= needed) continue;
      reward.progress = reached;
      reward.progressMax = needed;
    }
  }
  return rewards;
}

// The rewards of group 1 wait for the alliance's progress and then for the player's own, those of
// group 2 for his own alone. They are joined into one list, in which RequireClaimable looks for
// the entered number.
Rewards ListAllianceTargets(std::int64_t actId) {
  const AllianceTreasureRecord& treasure = GetDetails(actId, &ActivityRecord::allianceTreasure);
  Rewards rewards =
      Measure(GetAllianceRewardCfg(actId, 1),
              {{"recharge_score", treasure.allianceProgress}, {"self_recharge_score", treasure.mineProgress}});
  for (const auto& own : Measure(GetAllianceRewardCfg(actId, 2), {{"recharge_score", treasure.mineProgress}})) {
    rewards.push_back(own);
  }
  return rewards;
}

Rewards ListFrontTasks(std::int64_t actId) {
  const FrontScrambleRecord& war = GetDetails(actId, &ActivityRecord::frontScramble);
  return Measure(GetKingWarTaskList(actId), {{"para2", static_cast<double>(war.score)}});
}

Rewards ListInvasionRewards(std::int64_t actId) {
  const InvasionRecord& invasion = GetDetails(actId, &ActivityRecord::slgInvasion);
  // Braces don't allow an integer to become a double by itself, hence the casts.
  return Measure(UpdateActivityInvadeTask(actId), {{"person_score", static_cast<double>(invasion.personalScore)},
                                                   {"corp_score", static_cast<double>(invasion.alliScore)}});
}

Rewards ListSevenTasks(std::int64_t actId) {
  Rewards rewards;
  for (const auto& [day, tabs] : GetSevenTaskCfg(actId)) {
    // Relies on the days coming in ascending order: the first one still to come ends the list.
    if (day > GetSevenTaskCurrentDay(actId)) break;
    for (const auto& [tab, rows] : tabs) {
      for (const auto& [cfg, data] : GetSevenTaskData(actId, day, tab)) {
        // progressMax is left out, as Describe takes a task's goal from its config row.
        rewards.push_back(
            {.cfg = cfg, .state = GetTaskRewardState(data->state), .progress = static_cast<double>(data->progress)});
      }
    }
  }
  return rewards;
}

Rewards ListLoginDays(std::int64_t actId) {
  // Kept in a variable because both iterators must come from the same container; two calls could
  // give two.
  const auto days = GetSevenDayLogin(actId);
  return {days.begin(), days.end()};
}

Rewards ListPackRewards(std::int64_t actId) {
  // Turns the pack's reward state into the yes or no that List asks for.
  const auto isClaimed = [](std::int64_t id, std::int64_t reward) {
    return GetPackRewardState(id, reward) == RechargeRewardState::Claimed;
  };
  const auto points = static_cast<double>(GetDetails(actId, &ActivityRecord::superGift).score);
  return List(GetValuePackScoreCfg(), "score", points, isClaimed, actId);
}

Rewards ListGoods(std::int64_t actId) {
  // The column param2 holds several values with commas between them.
  return UpdateConvertGoods(actId, split(GetActivityCfgById(actId)->strValue("param2"), ","));
}

Rewards ListCards(std::int64_t actId) {
  Rewards rewards;
  for (const MonthCardEntry& card : GetMonthCardAll(actId)) {
    // Both times are in milliseconds. A card that has run out is shown as not bought, even if it
    // was claimed before.
    const bool isRunning = card.expireTime > ServerMilliseconds();
    rewards.push_back(
        {.cfg = TD.getTable("ct_recharge_card").row(card.cardId), .state = GetReachedState(isRunning, card.claimed)});
  }
  return rewards;
}

// Each brings something on three days. Whatever has come by then is claimed together.
Rewards ListFirstRecharges(std::int64_t actId) {
  Rewards rewards;
  for (const auto& row : GetRechargeFirstCfg(actId)) {
    // A state that no day has is missing from the map, and reading it gives 0. If day 1 is
    // claimed, day 2 can be claimed and day 3 can't yet, then `claimed` and `waiting` are 1 and
    // the entry is to claim. Once day 2 is claimed too, nothing waits and it isn't over: the entry
    // counts as not reached, and its progress of 2 makes DescribeState promise the rest for
    // tomorrow.
    std::map<FirstRewardState, int> days;
    for (const int day : kFirstDays) ++days[GetFirstRewardState(actId, row->intValue("id"), day)];
    const int claimed = days[FirstRewardState::Claimed], waiting = days[FirstRewardState::Claimable];
    const bool isOver = claimed == std::ssize(kFirstDays);
    rewards.push_back({.cfg = row, .state = GetReachedState(waiting > 0 || isOver, isOver), .progress = 1.0 * claimed});
  }
  return rewards;
}

// What a page lists, and how it marks a reward as claimed. Without `mark` it asks for the activity's details again.
struct Page {
  // Compared with the module_id of the activity's config row, so several activities can share a
  // page.
  int activityType;
  Rewards (*list)(std::int64_t actId);
  // Called once a claim has been granted, with the number from GetNumber: a day for the login
  // days, a row's ID for the others.
  void (*mark)(std::int64_t actId, std::int64_t id) = nullptr;
};
// FindPage takes the first entry of a kind. A new page needs an entry here to have its rewards
// listed and checked before a claim. Lambdas adapt functions that need more than the activity's ID
// or take other types.
const Page kPages[] = {
    {ActivityType::accLogin,
     [](std::int64_t id) { return List(GetAccLoginfg(id), "days", GetAccLoginDay(id), GetAccLoginReward, id); },
     SetAccLoginReward},
    {ActivityType::cityUp,
     [](std::int64_t id) {
       return List(GetCityUpfg(id), "level", DataBuilding.GetPlayerHQLevel(), GetCityUpActReward, id);
     },
     SetCityUpActReward},
    {ActivityType::growth,
     [](std::int64_t id) {
       // The level alone decides what is reached here, whether or not the fund has been bought.
       // Claim and DescribePage check the purchase themselves.
       return List(GetGrowthCfg(), "player_lv", DataPlayer.GetPlayerLevel(), IsReceiveGrowthReward, id);
     }},
    {ActivityType::recruitLimit,
     [](std::int64_t id) {
       return List(GetRecruitCfg(id), "accumulate_times", static_cast<double>(GetRecruitLimitActPro(id)),
                   GetRecruitLimitActReward, id);
     }},
    {ActivityType::sevenSign, ListLoginDays,
     [](std::int64_t id, std::int64_t day) { UpdateRewardOverData(id, static_cast<int>(day)); }},
    {ActivityType::sevenHapply, ListSevenTasks},
    {ActivityType::dailyLoop, GetActivityLoopTask,
     [](std::int64_t id, std::int64_t task) { UpdataActivityLoopTaskState(id, task); }},
    {ActivityType::turnTable, GetTurntableRewardCfg},
    {ActivityType::festivalTurnTable, GetHolidayTurntableRewardCfg},
    {ActivityType::doubleSurprise, GetDoubleGift},
    {ActivityType::alliancescout, ListAllianceTargets},
    {ActivityType::kingWar, ListFrontTasks},
    {ActivityType::millionaire, GetMonopolyRewardCfg},
    {ActivityType::invade, ListInvasionRewards},
    {ActivityType::packGift, ListPackRewards},
    {ActivityType::convertShop, ListGoods},
    {ActivityType::monthCard, ListCards},
    {ActivityType::firstpay, ListFirstRecharges},
};

// Reads the config row without a check, so the activity has to be known to the config;
// FetchActivity sees to that.
int GetKind(std::int64_t actId) { return GetActivityCfgById(actId)->int32Value("module_id"); }

// The text begins with a blank so that it can follow a number or a colon directly: " 100 Wood, 5
// Oil", if these are the names. No rewards give an empty text.
std::string Print(const std::vector<RewardEntry>& rewards) {
  std::string text;
  for (const RewardEntry& reward : rewards) {
    // IDs below 100 are resources: 2 is looked up among them, 215 among the items.
    const bool isResource = reward.rewardId < 100;
    text += (text.empty() ? " " : ", ") + ToText(reward.rewardCount.value_or(0)) + " " +
            (isResource ? Local::GetResourceTypeName(static_cast<int>(reward.rewardId))
                        : Local::GetItemName(reward.rewardId));
  }
  return text;
}

std::vector<RewardEntry> GetRewards(int kind, const Ref<ConfigRow>& row) {
  if (kind == ActivityType::sevenSign) return GetSampleLoginReward(row);
  if (kind != ActivityType::firstpay) return GetRewardListByCfg(row);
  // The rewards of the three days stand in three columns. Joined by "|" they read as one list, so
  // the page shows what the recharge brings in total.
  std::string days;
  for (const int day : kFirstDays) days += (days.empty() ? "" : "|") + row->strValue("reward_" + std::to_string(day));
  return GetRewardListByCfg2(days);
}

// A login day is claimed by its number, everything else by its row.
std::int64_t GetNumber(int kind, const ConfigRow& row) {
  return row.intValue(kind == ActivityType::sevenSign ? "days" : "id");
}

// The number of the reward's state is the index into one of five arrays, so their order must
// follow ClaimState: 1 is claimable, 2 not reached, 3 claimed. A new state needs an entry in each
// of them. The kind of activity picks the array, because the same state means something else for
// goods or a card than for a goal.
const char* DescribeState(int kind, const ActivityRewardRow& reward) {
  constexpr const char* kStates[] = {"", "to claim", "not reached", "claimed"};
  // Not a constant, since the third text depends on the reward: after one completed round the gift
  // is on sale again.
  const char* const kGiftStates[] = {
      "", "to claim", reward.completedTimes > 0 ? "claimed, and on sale again" : "not bought", "claimed"};
  constexpr const char* kGoodsStates[] = {"", "to trade", "too expensive, or none left", ""};
  constexpr const char* kCardStates[] = {"", "to claim today", "not bought", "claimed today"};
  const char* const kFirstStates[] = {
      "", "to claim", reward.progress > 0 ? "the rest comes tomorrow" : "not bought", "claimed"};
  const int state = static_cast<int>(reward.state);
  if (kind == ActivityType::doubleSurprise) return kGiftStates[state];
  if (kind == ActivityType::convertShop) return kGoodsStates[state];
  if (kind == ActivityType::monthCard) return kCardStates[state];
  if (kind == ActivityType::firstpay) return kFirstStates[state];
  return kStates[state];
}

std::vector<ItemCount> GetCost(const ConfigRow& goods) {
  // The column `cost` holds the ID of what is paid with, and origin_price how much of it. The
  // page's text and the payment after a trade both use this.
  return {{goods.intValue("cost"), goods.intValue("origin_price")}};
}

// A reward with the number 3 that needs 7 and stands at 5 reads "3 100 Wood: not reached (5 of
// 7)". RequireClaimable uses the same text as its refusal, so the player learns there what is
// lacking.
std::string Describe(const Page& page, const ActivityRewardRow& reward) {
  const bool isTask = reward.cfg->HasColumn("task_type");
  // A task's goal comes from its config row, because ListSevenTasks leaves progressMax at 0.
  const double needed = isTask ? static_cast<double>(GetTaskMaxProgressById(reward.cfg)) : reward.progressMax;
  // Without a known goal there is no count to show, so "0 of 0" doesn't appear.
  const bool isOnTheWay = reward.state == ClaimState::Unreached && needed > 0;
  const bool isSold = page.activityType == ActivityType::convertShop;
  return ToText(GetNumber(page.activityType, *reward.cfg)) + Print(GetRewards(page.activityType, reward.cfg)) +
         (isSold ? " for " + DescribeCost(GetCost(*reward.cfg)) : "") + ": " +
         DescribeState(page.activityType, reward) + (isOnTheWay && isTask ? ", " + GetTaskDescById(reward.cfg) : "") +
         (isOnTheWay ? " (" + ToText(reward.progress) + " of " + ToText(needed) + ")" : "");
}

// What a card is good for, and for how long it still runs.
std::string DescribeCard(const ConfigRow& row) {
  const BoughtCard card = IsCardIsBuy(row.intValue("id"));
  // The end is in milliseconds and the server's clock in seconds, hence the division. A card
  // without an end shows its note alone.
  return " (" + row.strValue("note") +
         (card.expireTime ? "; " + Local::FormatRestTime(*card.expireTime / 1000 - ServerSeconds()) + " left" : "") +
         ")";
}

std::string PrintRewards(std::int64_t actId, const Page& page) {
  std::string text;
  for (const ActivityRewardRow& reward : page.list(actId)) {
    text += "  " + Describe(page, reward) +
            (page.activityType == ActivityType::monthCard ? DescribeCard(*reward.cfg) : "") + "\n";
  }
  return text;
}

std::string PrintSignIn(std::int64_t actId) {
  // The number of the day's state is the index. An open day is handled apart below and reads
  // "today", so its entry is empty.
  constexpr const char* kStates[] = {"", "", "signed", "missed"};
  std::string text;
  for (const SignDayEntry& day : GetDialySignReward(actId)) {
    // Later days are cut off, which relies on the days coming in ascending order.
    if (day.id > GetDialySignCurrentDay(actId)) break;
    text += "  " + ToText(day.id) + Print({day.rewardData}) + ": " +
            (day.state == SignDayState::Open ? "today" : kStates[static_cast<int>(day.state)]) + "\n";
  }
  text += "  " + ToText(GetHaveRevertCount(actId)) + " more can be made up\n";
  const AccSignReward next = GetDialySignCurAccReward(actId);
  // Without a next reward for the number of signed days, or with all of them claimed, the text
  // ends here.
  if (!next.cfg || next.isAllClaimed) return text;
  return text + "  reward " + next.cfg->strValue("id") + " for " + next.cfg->strValue("day") +
         " days:" + Print(GetRewardListByCfg(next.cfg)) + "\n";
}

std::string PrintGifts(std::int64_t actId) {
  std::string text;
  for (const auto& gift : GetRechargeOptional(actId)) {
    // The gift's number here and the choice's number below are the two that "choose" takes, in
    // this order.
    text += "  gift " + gift->strValue("id") + " with " + gift->strValue("select_num") + " to choose of:\n";
    for (const OptionalChoice& choice : getOptionalRewardCfg(gift)) {
      text += "    " + ToText(choice.groupId) + Print({choice.reward}) + "\n";
    }
    for (const auto& [slot, reward] : getOptionalReward(gift, actId)) {
      text += "    chosen for slot " + ToText(slot) + ":" + Print({reward}) + "\n";
    }
  }
  return text;
}

std::string PrintPacks(std::int64_t actId) {
  std::string text;
  for (const auto& [pack, bought] : GetGiftTotalByActivityId(actId)) {
    // With 5 allowed and 2 bought, 3 are left.
    const std::int64_t left = pack->intValue("buy_nums") - bought.buyCount;
    text += "  pack " + pack->strValue("id") + Print(GetRewardListByCfg(pack)) + ", " + pack->strValue("score") +
            " points: " + (left > 0 ? ToText(left) + " left\n" : "sold out\n");
  }
  // Leads over to the rewards for points, which DescribePage adds after this through PrintRewards.
  return text + "  The points bring rewards:\n";
}

// Of a slot; the first has the number 0.
std::vector<RewardEntry> GetWheelChoices(const Ref<ConfigRow>& slot) {
  return GetRewardListByCfg2(slot->strValue("optional_reward"));
}

std::string PrintWheel(std::int64_t actId) {
  std::string text = IsTurntableStart(actId) ? "" : "  Some slots wait for your choice.\n";
  const ConfigRows slots = TD.getTable("ct_activity_turntable").rowsInt("activity_id", actId);
  // Read by position below, so it must have an entry for each slot in the order of `slots`.
  const auto odds = GetTurntableRewardRule(actId);
  const auto& chosen = GetDetails(actId, &ActivityRecord::turntable).optionalSelect;
  for (std::size_t i = 0; i < slots.size(); ++i) {
    text += "  slot " + slots[i]->strValue("id") + " " + host::PlainText(odds[i]) + "\n";
    // A slot that has been chosen for shows just its own line, without the choices.
    if (chosen.contains(slots[i]->intValue("id"))) continue;
    // Counted from 0, as Choose compares the entered number with the positions in this same list.
    for (int choice = 0; const RewardEntry& reward : GetWheelChoices(slots[i])) {
      text += "    " + ToText(choice++) + Print({reward}) + "\n";
    }
  }
  return text;
}

// The pointer leads into a constant array that lives as long as the program, so Claim may keep it
// for a reply that comes later.
const Page* FindPage(int kind) {
  for (const Page& page : kPages) {
    if (page.activityType == kind) return &page;
  }
  return nullptr;
}

// The state is looked at before the times, so a war that is on or finished isn't announced by its
// start. Without either state, a start of 0 means that none has been called.
std::string DescribeStage(const ResourceWarRecord& war) {
  constexpr const char* kOn =
      R"(  The war is on: "place" lists the Alliance outpost, "place rally NUMBER" attacks it. It ends)";
  // Takes seconds and shows just the time of day, as the remainder drops whole days. That is why
  // the start, which is in milliseconds, is divided by 1000 below while EndSecond isn't.
  const auto at = [](std::int64_t time) { return " at " + timeutils::FormatTimePeriod(time % kDay).text + " UTC\n"; };
  if (war.state == "FIGHTING") return kOn + at(war.timing.EndSecond());
  if (war.state == "FINISHED") return "  The war is over; \"order 5301 book\" books the next one\n";
  if (war.timing.startTime == 0) return "  The war hasn't been called yet\n";
  return "  The war begins" + at(war.timing.startTime / 1'000);
}

// How the alliance's war stands, and which members have said that they will take part.
std::string PrintBookings(const ResourceWarRecord& war) {
  if (!IsHasCorps()) return "  You have no alliance.\n";
  const auto& bookings = war.appoints;
  // A booking can also say no: being in the map isn't enough, its value has to be true. With three
  // entries of which two are true, the text says "2 of 3 members".
  const auto own = bookings.find(DataPlayer.GetPlayerID().value_or(0));
  return DescribeStage(war) + "  " +
         ToText(std::ranges::count(bookings, true, [](const auto& booking) { return booking.second; })) + " of " +
         ToText(bookings.size()) + " members take part, " +
         (own != bookings.end() && own->second ? "you among them\n" : "but not you yet: \"order 5301 book\"\n") +
         "  \"resource-war rewards\" shows what taking part brings\n";
}

// Any state other than "fight" and "match" reads as over.
std::string DescribeFronts(const FrontScrambleRecord& war) {
  const char* const state =
      war.state == "fight"   ? "The fronts are being fought for"
      : war.state == "match" ? "The fight for the fronts is about to begin"
                             : "The fight for the fronts is over, and the next one follows";
  const std::int64_t left = war.stateTiming.EndSecond() - ServerSeconds();  // it goes on when he is on the map
  return std::string("  ") + state +
         (left > 0 ? "; " + Local::FormatRestTime(left) + " left\n" : "; the alliance map shows how they stand now\n");
}

// What other commands do for an activity.
constexpr std::pair<int, const char*> kOtherCommands[] = {
    {801, R"("raid event" fights its boss; "popup boss-rank" ranks those who did)"},
    {901, R"("scene capital map" leads there; "popup capital-tasks" shows the rewards)"},
    {1701, R"("order 1701 round" ends the round)"},
    {1901, R"("buy 1901 1" to "buy 1901 6" buy diamonds)"},
    {2001, R"("buy 2001 2" buys the second)"},
    {2101, R"(on the alliance map, "boss 102", "drag 140 130" and "tap Call it" place its boss)"},
    {2301, R"("buy 2301 1" buys the first)"},
    {2601, R"("popup invasion" sets the difficulty and the hour)"},
    {2701, R"(on the alliance map, "place" lists the fronts: outposts and a stronghold)"},
    {2801, R"("scene cross-server map" leads there)"},
    {3101, R"("popup dice" rolls the dice; "shop 2 215" buys more)"},
    {3201, R"("buy 3201 2" buys the second card)"},
    {3301, R"("popup north" shows the rewards)"},
    {3501, R"("buy 3501 1" takes the free pack, "buy 3501 2" buys the second)"},
    {3901, R"("order 3901 buy 2" buys the second task for 20 diamonds)"},
    {4101, R"("event 4101" is its page)"},
    {4201, R"("event 4201" is its page)"},
    {4801, R"("buy 4801 1" and "buy 4801 2" buy the offers)"},
    {4901, R"("page 4901 choose 1 2" fills the first gift, then "buy 4901 1" buys it)"},
    {5101, R"("popup daily-hero" chooses the hero)"},
    {5201, R"("order 5201 wish 1" makes a wish for 10 diamonds; up to 10 can be made at once)"},
};

}  // namespace

// Some sections depend on the activity's kind, others on which details its record holds, so one
// activity can have several. An empty text has a meaning: PrintActivities then says that there is
// no page, and Run that none is drawn. A section should therefore add nothing when it has nothing
// to show. Both the record and the config row must exist, as they are read without a check.
std::string DescribePage(std::int64_t actId) {
  const int kind = GetKind(actId);
  const ActivityRecord& activity = *GetActivityByActId(actId);
  std::string text = DescribeWarPage(activity);
  if (const auto& pool = activity.wishPool) {
    text += "  " + CountThings(pool->wishTimes, "wish", "wishes") + " made, " + ToText(pool->diamond) +
            " diamonds in the pool\n";
  }
  if (activity.mapResWar) text += PrintBookings(*activity.mapResWar);
  if (activity.frontScramble) text += DescribeFronts(*activity.frontScramble);
  if (kind == ActivityType::dailySign) text += PrintSignIn(actId);
  if (kind == ActivityType::turnTable || kind == ActivityType::festivalTurnTable) {
    text += "  The wheel itself can't be turned here.\n";
  }
  if (kind == ActivityType::turnTable) text += PrintWheel(actId);
  // The list further down marks rewards by level alone, so it may say "to claim" before the fund
  // is bought; this line explains why a claim is refused.
  if (kind == ActivityType::growth && !GetGrowthIsPay(actId))
    text += "  Nothing can be claimed before it is bought: \"buy 2401 1\"\n";
  if (activity.optionalGift) text += PrintGifts(actId);
  if (activity.superGift) text += PrintPacks(actId);
  if (kind == ActivityType::sevenHapply) {
    text += "  " + ToText(GetSevenTaskTotalScore(actId)) + " points\n";
    for (const auto& row : GetSevenTaskProgressCfg(actId)) {
      // These states have an order of their own: 1 is not reached and 2 is to claim, the other way
      // round than in DescribeState.
      constexpr const char* kStates[] = {"", "not reached", "to claim", "claimed"};
      text += "  reward " + row->strValue("id") + " for " + row->strValue("score") + " points" +
              Print(GetRewardListByCfg(row)) + ": " +
              kStates[static_cast<int>(GetSevenTaskProgressRewardState(actId, row))] + "\n";
    }
  }
  if (activity.topArena) {
    // For this kind the column `type` holds the row of the function that opens it, whose name is
    // the text on the button.
    const auto function = TD.getTable("ct_function_unlock").row(GetActivityCfgById(actId)->intValue("type"));
    text += "  It opens from its button: tap \"" + tr(function->strValue("func_name")) + "\"\n";
  }
  const Page* page = FindPage(kind);
  if (page) text += PrintRewards(actId, *page);
  // Looked up by the activity's ID and not by its kind, and without stopping at a match, so an ID
  // could have several lines.
  for (const auto& [id, command] : kOtherCommands) {
    if (id == actId) text += std::string("  ") + command + "\n";
  }
  return text;
}

namespace {

// ---- What the player does ----

// Refuses what the page lists as out of reach.
void RequireClaimable(const Page& page, std::int64_t actId, std::int64_t number) {
  // The page is listed anew, so the check goes by the current details. The list has to stay in a
  // variable, as `reward` points into it.
  const auto rewards = page.list(actId);
  const auto reward = std::ranges::find(rewards, number, [&](const ActivityRewardRow& row) {
    return GetNumber(page.activityType, *row.cfg);
  });
  if (reward == rewards.end()) throw Refusal("there is no " + ToText(number) + " there; see: page " + ToText(actId));
  if (reward->state != ClaimState::Claimable) throw Refusal(Describe(page, *reward));
}

void Claim(std::int64_t actId, std::int64_t number) {
  // Has to come before the check against the page, which would let a reward through as soon as the
  // level is reached.
  if (GetKind(actId) == ActivityType::growth && !GetGrowthIsPay(actId)) throw Refusal("it has to be bought first");
  const Page* page = FindPage(GetKind(actId));
  // A kind without a page isn't checked here; what comes of the claim is then up to the reply.
  if (page) RequireClaimable(*page, actId, number);
  // The reply can come after this function has returned, so the lambda takes copies of the numbers
  // and of the pointer.
  RequestGetReward({.actId = actId, .id = number}, [=](const ActivityAwardReply& reply) {
    if (!reply.award || !reply.award->HasGoods()) return;  // nothing was granted
    // Without `mark` the details are fetched again, and the claim shows with them. With it, the
    // claim is entered on the spot and no request is needed.
    if (!page || !page->mark) return RequestActivityById(actId);
    page->mark(actId, number);
    SetActivityShowRed(actId);
  });
}

// If today is day 5, then 5 is signed as usual, 3 is made up if that is still possible, and 6 is
// refused. Missed days go by a request of their own.
void Sign(std::int64_t actId, int day) {
  const auto days = GetDialySignReward(actId);
  const auto entry = std::ranges::find(days, day, &SignDayEntry::id);
  if (entry != days.end() && entry->state == SignDayState::Signed) throw Refusal("you have signed that day");
  const bool isLate = day < GetDialySignCurrentDay(actId);
  if (day > GetDialySignCurrentDay(actId)) throw Refusal("that day is yet to come");
  if (isLate && GetHaveRevertCount(actId) <= 0) throw Refusal("no more days can be made up");
  // Both requests share this handler. Without an award nothing is entered, so the day remains open
  // for another try.
  const auto signedDay = [=](const ActivityAwardReply& reply) {
    if (!reply.award) return;
    UpdateDialySignReceiveDays(actId, day);
    UpdateDialySignIsSureModelId(actId, day);
    // Counts against the days that can still be made up, so it must not happen for today's.
    if (isLate) AddDialySignRevertCount(actId);
    SetActivityShowRed(actId);
  };
  if (isLate) return RequestSupplySign({.activityId = actId, .day = day}, signedDay);
  RequestGetReward({.actId = actId, .id = day}, signedDay);
}

void ClaimTotal(std::int64_t actId, std::int64_t id) {
  const auto done = [=] { SetActivityShowRed(actId); };
  if (GetKind(actId) == ActivityType::sevenHapply) {
    const Ref<ConfigRow> row = TD.getTable("ct_activity_seven_days_score").row(id);
    // This state is checked before the request, while the sign-in's reward below is sent as
    // entered and left to the reply.
    if (!row || GetSevenTaskProgressRewardState(actId, row) != SevenProgressState::Claimable) {
      throw Refusal("this reward can't be claimed now");
    }
    return RequestSevenTaskProgressRrward({.actId = actId, .id = id}, [=](const auto&) { done(); });
  }
  RequestAccSignRewrad({{.activityId = actId, .id = id}}, [=](const ActivityAwardReply& reply) {
    // The reward is entered as claimed if there is an award, but the red mark is updated either
    // way.
    if (reply.award) UpdateDialySignAccId(actId, id);
    done();
  });
}

void Choose(const CommandLine& line, std::int64_t actId) {
  // Both numbers are read before anything else, so an incomplete line is refused with nothing
  // changed.
  const int first = line.Whole(3, "which slot or gift?"), second = line.Whole(4, "which choice?");
  const Ref<ActivityRecord> activity = GetActivityByActId(actId);
  const auto refresh = [actId] { RequestActivityById(actId); };
  if (activity->turntable) {
    const Ref<ConfigRow> slot = TD.getTable("ct_activity_turntable").row(first);
    if (!slot || second < 0 || second >= std::ssize(GetWheelChoices(slot))) throw Refusal("there is no such choice");
    // A copy: the request carries the choices for all slots, the new one among them, while the
    // record waits for the refresh after the reply.
    auto choices = activity->turntable->optionalSelect;
    choices[first] = second;
    return RequestTurnTableChangeReward({.activityId = actId, .optionalSelect = choices}, refresh);
  }
  const Ref<ConfigRow> gift = TD.getTable("ct_recharge_optional").row(first);
  if (!activity->optionalGift || !gift) throw Refusal("there is nothing to choose");
  // Finds the first slot of the gift without a choice. With three slots and two filled, it stops
  // at 3. The loop doesn't go beyond the last slot, so once all are filled a further choice
  // replaces the one in slot 3.
  int slot = 1;
  while (slot < gift->intValue("select_num") && getOptionalRewardByIndex(gift, actId, slot)) ++slot;
  // Comes before the request because that sends the choices as the record holds them. In the other
  // order the new choice would be missing.
  UpdateOptionalReward(gift, actId, slot, second);
  RequestActivityOptionalGift(
      {{.activityId = actId, .id = first}, activity->optionalGift->details.at(first).optionalIds}, refresh);
}

void Act(const CommandLine& line, std::int64_t actId) {
  // Run comes here only with at least three words, so the third exists.
  const std::string& what = line.words[2];
  // "choose" takes two numbers and "apply" none. Both are handled before LastWhole, which asks for
  // exactly one and refuses anything after it.
  if (what == "choose") return Choose(line, actId);
  if (what == "apply") {
    SignUpForWar(*GetActivityByActId(actId));
    return RequestActivityById(actId);
  }
  const int number = line.LastWhole(3, "which one? See: page " + ToText(actId));
  const bool isSignIn = GetKind(actId) == ActivityType::dailySign;
  if (what == "claim") {
    // The number is a day for a sign-in, and elsewhere the one in front of the reward.
    isSignIn ? Sign(actId, number) : Claim(actId, number);
  } else if (what == "total" && (isSignIn || GetKind(actId) == ActivityType::sevenHapply)) {
    ClaimTotal(actId, number);
  } else if (what == "hero" && isSignIn) {
    // A hero that has been settled can't be exchanged, so this is checked before the number is
    // looked up.
    if (GetDialySignIsSureModelId(actId)) throw Refusal("the hero is settled");
    if (!GetHeroCfgById(number)) throw Refusal("there is no hero " + ToText(number));
    RequestDailySignChangeHero({.activityId = actId, .modelId = number}, [=] { UpdateDailySignHero(actId, number); });
  } else if (what == "trade" && GetKind(actId) == ActivityType::convertShop) {
    // The shop has an entry in kPages, so FindPage isn't null here. The check also refuses goods
    // that are too expensive or gone.
    RequireClaimable(*FindPage(ActivityType::convertShop), actId, number);
    RequestActivityShopBuy({{.activityId = actId, .id = number}}, [=](const ActivityAwardReply& reply) {
      // The price is booked only when the goods have been granted, and it is the one the page
      // shows. The details are fetched again in any case.
      if (reply.award) Pay(Price().Add(GetCost(*TD.getTable("ct_exchange_shop").row(number))));
      RequestActivityById(actId);
    });
  } else if (what == "rank") {
    OpenActivityLoopRankView(actId, number, GetKind(actId));
  } else {
    throw Refusal("\"" + what + "\" isn't something you can do there; see: help page");
  }
}

std::string Run(const CommandLine& line) {
  const int actId = line.Whole(1, "which activity? \"activities\" lists them");
  // Refuses an activity that isn't running and brings its details up to date before they are
  // listed.
  FetchActivity(actId);
  const auto list = [actId]() -> std::string {
    // The list is made a second time after the act, which may have ended the activity;
    // DescribePage would then read a record that isn't there.
    if (!GetActivityByActId(actId)) return "It is over.\n";
    const std::string page = DescribePage(actId);
    return page.empty() ? "This page isn't drawn, and no command plays it.\n" : page;
  };
  // The ID alone just shows the page. With an action, DoAndList compares the page before and after
  // and refuses if nothing has changed.
  if (line.words.size() < 3) return list();
  return DoAndList([&] { Act(line, actId); }, list, "it is yours or chosen already, or can't be had yet");
}

const RegisterCommand kPage({
    .usage = "page ID [claim N | total N | hero MODEL | choose SLOT N | trade N | rank 1|2 | apply]",
    .purpose =
        "the page of an activity: what can be claimed, chosen and traded in it; N is the number in front of a\n"
        "thing there, SLOT that of a wheel's slot or a gift, and MODEL a hero's, whom a sign-in shall bring; see:\n"
        "heroes book. total claims a reward for days or points, rank 1 lists the best of your server and rank 2\n"
        "of all, and apply signs up for a war",
    .run = Run,
    .any =
        [](Dice& dice) {
          const std::string page =
              std::string("page ") + dice.Pick({"101", "301", "1001", "1201", "1701", "1801", "2001", "2401", "3101",
                                                "3501", "3901", "4001", "4501", "4901"});
          const auto number = [&dice] { return " " + std::to_string(1 + dice.Roll(12)); };
          if (dice.OneIn(3)) return page;
          if (dice.OneIn(9)) return std::string(dice.Pick({"page 1801 hero 4007", "page 3801 apply"}));
          if (dice.OneIn(4)) return page + " choose" + number() + number();
          return page + " " + dice.Pick({"claim", "claim", "total", "trade", "rank"}) + number();
        },
    .often = 2,
});

}  // namespace
