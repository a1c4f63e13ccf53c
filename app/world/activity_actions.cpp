// What the sample player does in the activities.
#include <algorithm>
#include <numeric>
#include <random>
#include <utility>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/battles.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/maps.h"
#include "app/world/marches.h"
#include "app/world/people.h"
#include "game/activity/activity_messages.h"
#include "game/activity/activity_requests.h"
#include "game/activity/config/config_recharge.h"
#include "game/common/enums.h"
#include "game/common/stringutils.h"
#include "game/corps/alliance_records.h"
#include "game/rank/data_rank.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// Hands the rewards out at once, so callers check and note the claim before they come here. An
// empty ActivityAwardReply stands for a claim that brought nothing.
ActivityAwardReply Reward(const std::vector<RewardEntry>& rewards) { return {GiveSampleRewards(rewards)}; }
ActivityAwardReply Reward(const char* table, std::int64_t id) {
  return Reward(GetRewardListByCfg(TD.getTable(table).row(id)));
}

void AnswerSignIns() {
  server.On<SupplySignRequest>([](const SupplySignRequest& request) {
    const auto sign = FindSampleActivity(request.activityId, &ActivityRecord::circleSign);
    // ClaimOnce stands last because it notes the day: a refused request must leave no trace. In
    // the sample record on day 11, day 4 can be made up for once, while 3 is signed already and 12
    // is yet to come.
    if (!sign || request.day < 1 || request.day > sign->detail.currentDay ||
        !ClaimOnce(sign->detail.days, request.day)) {
      return ActivityAwardReply{};
    }
    ++sign->detail.revertCount;
    return Reward(GetSampleSignReward(sign->detail, request.day));
  });
  server.On<AccSignRewardRequest>([](const AccSignRewardRequest& request) {
    const auto sign = FindSampleActivity(request.activityId, &ActivityRecord::circleSign);
    const auto row = TD.getTable("ct_activity_register_days").row(request.id);
    // What counts is how many days are signed, not which day it is. With 8 signed days on day 11,
    // a row that asks for 8 can be claimed and one that asks for 9 can't.
    if (!sign || !row || std::ssize(sign->detail.days) < row->intValue("day") ||
        !ClaimOnce(sign->detail.accId, request.id)) {
      return ActivityAwardReply{};
    }
    return Reward("ct_activity_register_days", request.id);
  });
  server.On<SignHeroRequest>([](const SignHeroRequest& request) {
    const auto sign = FindSampleActivity(request.activityId, &ActivityRecord::circleSign);
    // The choice is kept when the sign-in starts over, and GetSampleSignReward receives it with
    // the other details.
    if (sign) sign->detail.modelId = request.modelId;
  });
}

void AnswerClaims() {
  server.On<SevenTaskProgressRequest>([](const SevenTaskProgressRequest& request) {
    const auto days = FindSampleActivity(request.actId, &ActivityRecord::sevenDays);
    const auto row = TD.getTable("ct_activity_seven_days_score").row(request.id);
    if (!days || !row || days->totalScore < row->intValue("score") || !ClaimOnce(days->claimed, request.id)) {
      return ActivityAwardReply{};
    }
    return Reward("ct_activity_seven_days_score", request.id);
  });
  server.On<ValuePackFreeRequest>([](const ValuePackFreeRequest& request) {
    const auto packs = FindSampleActivity(request.activityId, &ActivityRecord::superGift);
    const Ref<ConfigRow> row = GetValuePackCfgById(request.id);
    // A pack with a recharge ID has to be paid for, so it isn't given out here.
    if (!packs || !row || row->intValue("recharge_id") != 0) return ActivityAwardReply{};
    const auto pack = std::ranges::find(packs->detail, request.id, &BoughtGift::id);
    // The pack must be listed in the record, and each free one can be taken buy_nums times while
    // the event lasts.
    if (pack == packs->detail.end() || pack->buyCount >= row->intValue("buy_nums")) return ActivityAwardReply{};
    ++pack->buyCount;
    return Reward("ct_recharge_super", request.id);
  });
  server.On<ActivityChangeHeroRequest>([](const ActivityChangeHeroRequest& request) {
    const auto hero = FindSampleActivity(request.activityId, &ActivityRecord::dailyOptionHero);
    if (hero) hero->selectId = request.id;
  });
  // A roll takes one item. Each step brings a point, and after the board's last place comes the first.
  server.On<MonopolyUsingItemRequest>([random = std::minstd_rand()](const MonopolyUsingItemRequest& request) mutable {
    // The generator lives in the handler and starts from its default seed, so each setup of the
    // world brings the same series of rolls.
    const auto board = FindSampleActivity(request.activityId, &ActivityRecord::rich);
    const std::int64_t places = std::ssize(TD.getTable("ct_activity_rich").rowsInt("activity_id", request.activityId));
    // Checked in this order so that an item is taken only when the roll will happen. A board
    // without places would also make the remainder below divide by zero.
    if (!board || places == 0 || request.itemId != ITEM_TYPES::item_dice ||
        !TakeSampleItems({{ITEM_TYPES::item_dice, 1}})) {
      throw LocalServer::Refused();
    }
    std::vector<int> dice(3);
    for (int& die : dice) die = 1 + static_cast<int>(random() % 6);
    // The sum starts from the old score, so the points of all rolls add up. On a board of 20
    // places, 17 points and a roll of 2, 3 and 4 make 26, which is place 6.
    board->score = std::accumulate(dice.begin(), dice.end(), board->score);
    return MonopolyReply{.dice = dice, .slot = static_cast<int>(board->score % places)};
  });
  server.On<OrderExchangeRequest>([isUsed = false](const OrderExchangeRequest& request) mutable {
    // A wrong code doesn't use up the exchange, as the flag is set only after the code has
    // matched. It lives in the handler, so a new setup of the world resets it.
    if (request.orderId != "NOODLES" || std::exchange(isUsed, true)) return ActivityAwardReply{};
    return Reward(GetRewardListByCfg2("161340001,1"));
  });
}

// The player's four best fights against the event's boss count.
void NoteChallenge(int stars) {
  constexpr std::int64_t kStar = 1'200, kChallenges = 4;
  const auto boss = FindSampleActivity(SampleActivity::kBossChallenge, &ActivityRecord::bossChallenge);
  if (!boss) return;
  const std::int64_t score = kStar * stars;
  // Until there are four scores each one is added, even that of a lost fight.
  if (std::ssize(boss->score) < kChallenges) return boss->score.push_back(score);
  // With 3,200, 1,800, 2,400 and 3,600 noted, a three-star fight worth 3,600 replaces the 1,800;
  // one star, worth 1,200, changes nothing.
  const auto least = std::ranges::min_element(boss->score);
  *least = std::max(*least, score);
}

// Nine players; the tenth place is free. Unless his score is known, the sample player is second. Each alliance is
// ranked once, with its leader.
RankReply Rank(const ActivityRankRequest& request) {
  constexpr int kOwnRank = 2, kAlliances = 2;
  const bool isOfAlliances = request.actId == SampleActivity::kWarOfServers || request.rankType == kAlliances;
  const std::int64_t own = GetSampleAllianceId();
  // At least one other alliance with members is needed, since their number is a divisor below.
  std::vector<const SampleAlliance*> others;
  for (const auto& [id, alliance] : sampleCorps.alliances) {
    if (id != own && !alliance.members.empty()) others.push_back(&alliance);
  }
  DescribeSampleActivity(request.actId);  // counts what the player's alliance has reached
  const auto north = FindSampleActivity(request.actId, &ActivityRecord::mapBoss2);  // there, levels count
  // The score at a rank is this divided by the rank: 10,000, 5,000, 3,333 and so on, or for levels
  // 10, 5, 3.
  const std::int64_t best = !north ? 10'000 : isOfAlliances ? 40 : 10;
  RankReply reply;
  for (int rank = 1; rank <= (isOfAlliances ? 5 : 9); ++rank) {
    const auto row = MakeRef<RankRow>();
    // Goes round the alliances and takes the next member on each new round. With four of them,
    // rank 5 gets the second alliance (5 % 4 = 1) and its second member (5 / 4 = 1).
    const auto& members = others[rank % others.size()]->members;
    static_cast<PlayerCardRecord&>(*row) = DescribeSampleCard(
        rank == kOwnRank ? server.player.id.value_or(0) : members[rank / others.size() % members.size()]->memberId);
    row->rank = rank;
    row->score = best / rank;
    reply.rank.push_back(row);
    // self and the list share one row, so the real score set below changes the list as well. Both
    // lengths of the list reach rank 2, so self is always set.
    if (rank == kOwnRank) reply.self = row;
  }
  if (request.actId == SampleActivity::kWarOfServers) reply.self->score = GetSampleServerScore();
  if (north) reply.self->score = isOfAlliances ? north->totalLvl : north->lvl;
  if (const auto boss = FindSampleActivity(request.actId, &ActivityRecord::bossChallenge)) {
    reply.self->score = std::accumulate(boss->score.begin(), boss->score.end(), std::int64_t{0});
  }
  if (reply.self->score == 0) {  // he isn't ranked yet
    // Taken out before sorting, so the others close the gap and number from 1.
    std::erase(reply.rank, reply.self);
    reply.self->rank = 0;
  }
  // Among equal scores the order stays, so the player keeps his place before those listed after
  // him. At level 2 he stands behind 10 and 3, but before the others with 2: rank 3.
  std::ranges::stable_sort(reply.rank, std::ranges::greater(), [](const auto& row) { return row->score; });
  for (int rank = 1; const auto& row : reply.rank) row->rank = rank++;
  return reply;
}

const SampleWorldPart kActions([] {
  AnswerSignIns();
  AnswerClaims();
  AfterSamplePve(BattlePveType::BossBattle, [](const PveStartParam&, int stars) { NoteChallenge(stars); });
  server.On<ActivityRankRequest>(Rank);
  server.On<ActivityCalendarRequest>([](const ActivityCalendarRequest&) {
    ActivityCalendarReply reply;
    for (const auto& [id, activity] : sampleActivities) {
      // The counterpart of the activity list, which shows those that have begun.
      if (activity->startAt > host::clocks.serverTime) reply.actCalendar.push_back({id, activity->startAt});
    }
    return reply;
  });
  // Hour 0 means at once; any other is an hour of the current day, so at 10:30 a request for 14
  // sets the start to 14:00. Wave 0 with waveTime at the start makes Invade count the first wave's
  // wait from there.
  server.On<InvadeStartRequest>([](const InvadeStartRequest& request) {
    const auto invasion = FindSampleActivity(request.actId, &ActivityRecord::slgInvasion);
    if (invasion) {
      const std::int64_t now = host::clocks.serverTime;
      invasion->state = request.time == 0 ? "INVADING" : "TIMED";
      invasion->difficulty = request.difficulty;
      invasion->wave = 0;
      invasion->waveTime = request.time == 0 ? now : now - now % (kDay * kMs) + request.time * kHour * kMs;
      invasion->timing.startTime = invasion->waveTime;
      // The troops of the former wave go before goOn sends new ones.
      RecallSampleWave();
      // Takes the ID along and not the record, which Renew may have replaced by the time the
      // delayed call comes.
      const auto goOn = [id = request.actId] {
        SendSampleWave();
        server.Push(ActivityRedPush{id, false});  // on this news the game asks how long to count down to a wave
      };
      goOn();
      // The second call is for a timed invasion: until its start GetSampleNextWave knows no wave.
      // The delay is in seconds.
      server.After(static_cast<double>(invasion->waveTime - now) / kMs, goOn);
    }
  });
});

}  // namespace

// Builds the whole ranking, which also brings the activity up to date. The result is 0 while the
// player has no score.
std::int64_t GetSampleRank(std::int64_t activityId) { return Rank({.actId = activityId}).self->rank; }
