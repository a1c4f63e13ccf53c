// The hero arena of the sample world: a group of two servers, in which the sample player has a rank to gain.
#include <algorithm>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/battles.h"
#include "app/world/calendar.h"
#include "app/world/chat.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "app/world/people.h"
#include "app/world/tasks.h"
#include "game/activity/data_activity.h"
#include "game/arena/hero_arena_messages.h"
#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/heroes/hero_stats.h"
#include "game/items/award.h"
#include "game/player/player_pushes.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

struct SampleArena {
  // The player in here is an empty record until the first login, and his playerId of 0 marks that.
  HeroArenaSelf self;
  std::vector<Ref<HeroArenaEntry>> others;  // the best first
  std::vector<Ref<HeroArenaReportRecord>> reports;
  // The number of rivals offered so far; it keeps growing and is used modulo the size of others.
  std::size_t nextRival = 0;
  Ref<HeroArenaEntry> rival;  // the rival whom the player challenged last
  int rivalKind = 0;
  // Raised at each start; the report of the fight takes the same number, by which its message is
  // looked up.
  std::int64_t battleId = 0;
  int unread = 0;  // reports of attacks on him
  HeroArenaLastRankReply last;
};
SampleArena arena;

constexpr std::int64_t kOwnServer = 1, kOtherServer = 2;

// Only the level varies, so the power shown for a rival and the heroes met in the battle agree.
HeroArenaLineUp LineUp(int level) {
  HeroArenaLineUp heroes;
  for (const auto& [slot, model] : {std::pair(1, 3010), {2, 3006}, {4, 3011}}) {
    heroes[slot] = {.heroId = model, .modelId = model, .level = level, .star = 2, .stage = 1};
  }
  return heroes;
}

std::int64_t GetPower(const HeroArenaLineUp& heroes) {
  std::int64_t power = 0;
  for (const auto& [slot, hero] : heroes) {
    power += GetHeroFight(
        MakeRef(HeroRecord{.modelId = hero.modelId, .level = hero.level, .star = hero.star, .stage = hero.stage}));
  }
  return power;
}

std::int64_t GetOwnPower() {
  std::int64_t power = 0;
  // Heroes that are not found are left out of the sum.
  for (const auto& [slot, heroId] : sampleArenaFormations.attack) {
    if (const auto hero = FindSampleHero(heroId)) power += GetHeroFight(hero);
  }
  return power;
}

// Here everybody has the power of his line-up, not that of his city.
Ref<HeroArenaEntry> MakeEntry(std::int64_t id, std::int64_t score) {
  const auto entry = MakeRef(HeroArenaEntry{DescribeSampleCard(id), score});
  entry->player->power = id == server.player.id ? GetOwnPower() : GetPower(LineUp(entry->player->level));
  return entry;
}

// Makes new entries and not only a new list, because the scores of the originals go on changing.
std::vector<Ref<HeroArenaEntry>> Copy(const std::vector<Ref<HeroArenaEntry>>& entries) {
  std::vector<Ref<HeroArenaEntry>> copies;
  for (const auto& entry : entries) copies.push_back(MakeRef<HeroArenaEntry>(*entry));
  return copies;
}

PlayerCardRecord DescribeOwn() { return {arena.self.player, MakeSampleCard(*arena.self.player).alliance}; }

HeroArenaReply Describe() {
  const std::int64_t now = host::clocks.serverTime / 1000;
  HeroArenaReply reply{.player = arena.self};
  // The result of the call is added to now, so it counts as the seconds left until Monday and not
  // as a date.
  reply.group.endAt = now + timeutils::GetNextMondayTimeStamp(now);
  reply.group.startAt = reply.group.endAt - kWeek;
  reply.group.groupType = "group";
  reply.group.rank = arena.others;
  // Without points the player is not in the ranking, and selfRank is not set; BeginPeriod tests
  // for that.
  if (arena.self.score > 0) {
    reply.group.rank.push_back(MakeEntry(arena.self.player->playerId, arena.self.score));
  }
  // The sort is stable and the player was added last, so at equal points he stands behind the
  // others. With 70 points against 310, 240, 205, 120, 90 and 35 he has rank 6.
  std::ranges::stable_sort(reply.group.rank, std::greater(), [](const auto& entry) { return entry->score; });
  HeroArenaZone zones[] = {{kOwnServer}, {kOtherServer}};
  for (std::size_t i = 0; i < reply.group.rank.size(); ++i) {
    const auto& entry = reply.group.rank[i];
    if (entry->player->playerId == arena.self.player->playerId) reply.selfRank = static_cast<int>(i) + 1;
    HeroArenaZone& zone = zones[entry->player->serverId == kOwnServer ? 0 : 1];
    zone.score += entry->score;
    // The loop runs over the sorted ranking, so each server's contributors also stand with the
    // best first.
    zone.contrib.push_back(entry);
  }
  reply.group.server.assign(std::begin(zones), std::end(zones));
  std::ranges::stable_sort(reply.group.server, std::greater(), &HeroArenaZone::score);
  reply.hasLast = true;
  return reply;
}

// ---- Days and periods ----

int CountFreeChallenges() {
  const int perDay = TD.getTable("ct_wrestle_config").row(HeroArenaCfg::kFreeChallenges)->int32Value("value");
  return perDay + static_cast<int>(GetVipBuffValue(0, ENUM_BUFFER_TYPE::BUFFER_TYPE_ARENA_TIMES, GetSampleVipLevel()));
}

// Shared by the push and the claim, so that both agree on what is waiting.
bool IsClaimable(const ConfigRow& reward) {
  return arena.self.rewardScore >= reward.intValue("score") && !Holds(arena.self.rewardClaimed, reward.intValue("id"));
}

void TellState() {
  const auto& rewards = TD.getTable("ct_wrestle_score_reward").m_rows;
  const bool isWaiting = std::ranges::any_of(rewards, [](const auto& reward) { return IsClaimable(*reward); });
  server.Push(HeroArenaStatePush{arena.self.challengeFree, isWaiting, arena.unread});
}

void RewardPlace(int rankType, const char* ranking, std::int64_t place) {
  MailSamplePlace(
      "loc_commander_battle", ranking, place, TD.getTable("ct_wrestle_rank_reward").rowsInt("rank_type", rankType));
}

// The others gain some points each day, too.
void BeginDay() {
  // The place is taken before the others gain their points below, where a rival of level 10 gets
  // 30.
  RewardPlace(1, "loc_commander_battle_daily_reward", Describe().selfRank);
  for (const auto& other : arena.others) other->score += 3 * other->player->level;
  // Set and not added to, so unused challenges do not pile up. With the count of bought ones the
  // prices start anew, too.
  arena.self.challengeFree = CountFreeChallenges();
  arena.self.challengeBought = 0;
  TellState();
}

void BeginPeriod() {
  // Taken before the scores are cleared. Its ranking shares the entries of arena.others, so Copy
  // below must also run before those are set to 0.
  const HeroArenaReply ended = Describe();
  RewardPlace(2, "loc_commander_battle_weekly_reward", ended.selfRank);
  arena.last = {};
  for (const HeroArenaZone& zone : ended.group.server) {
    arena.last.server.push_back({zone.serverId, zone.score});
    if (zone.serverId == kOwnServer && ended.selfRank > 0) {
      // The servers come sorted by score, so the length of the list so far is the place: 2 when
      // the player's server comes second.
      RewardPlace(3, "loc_commander_battle_server_ranking", std::ssize(arena.last.server));
    }
  }
  arena.last.player = Copy(ended.group.rank);
  for (const auto& other : arena.others) other->score = 0;
  arena.self.score = arena.self.rewardScore = 0;
  arena.self.rewardClaimed.clear();
  TellState();
  server.Push(HeroArenaNewGroupPush{});
}

// ---- Challenges ----

HeroArenaRivalsReply OfferRivals() {
  HeroArenaRivalsReply reply;
  // Goes round the list: of six rivals, the first call offers 0, 1 and 2, the second 3, 4 and 5,
  // and the third begins again at 0.
  for (int i = 0; i < 3; ++i) reply.opponent.push_back(arena.others[arena.nextRival++ % arena.others.size()]);
  return reply;
}

// Takes a free challenge or a ticket. Of the three rivals offered, the first has the kind 3 and the last the kind 1.
HeroArenaChallengeReply Challenge(int kind) {
  // nextRival stands behind the last rival offered. When it is 3 with six rivals, kind 3 gives 3 +
  // 6 - 3 = 6, which is rival 0, and kind 1 gives 8, which is rival 2. Adding the size first keeps
  // the unsigned number from wrapping before any offer was made.
  const std::size_t offered = arena.nextRival + arena.others.size() - static_cast<std::size_t>(std::clamp(kind, 1, 3));
  arena.rival = arena.others[offered % arena.others.size()];
  // Kept as sent and not clamped; Finish looks up the points by it, and a kind without a row
  // brings none.
  arena.rivalKind = kind;
  if (arena.self.challengeFree > 0) {
    --arena.self.challengeFree;
  } else if (TakeSampleItems({{Hero_Arena_ItemId, 1}})) {
    server.Push(ItemsPush{{MakeRef(ItemRecord{Hero_Arena_ItemId, sampleItems[Hero_Arena_ItemId]})}});
  } else {
    throw LocalServer::Refused();
  }
  return {{arena.rival->player->power, LineUp(arena.rival->player->level)}};
}

HeroArenaAwardReply Finish(bool win) {
  const auto kind = TD.getTable("ct_wrestle").row(arena.rivalKind);
  const std::int64_t score = win && kind ? kind->intValue("attack_win_attacker_score") : 0;
  arena.self.score += score;
  arena.self.rewardScore += score;
  // The report shows the rival losing half of the points, rounded toward zero: 25 points give -12.
  HeroArenaReportRecord report{.defeated = win, .attackScore = score, .defendScore = -score / 2};
  // Assigns only the card part of the attacker; the heroes are filled in separately below.
  static_cast<PlayerCardRecord&>(report.attacker) = DescribeOwn();
  const auto own = DescribeSampleLineUp(sampleArenaFormations.attack);
  report.attacker.heroes = {own.begin(), own.end()};
  if (arena.rival) static_cast<PlayerCardRecord&>(report.defender) = *arena.rival;
  report.defender.heroes = LineUp(arena.rival ? arena.rival->player->level : 1);
  report.createdAt = host::clocks.serverTime;
  report.battleId = arena.battleId;
  arena.reports.insert(arena.reports.begin(), MakeRef<HeroArenaReportRecord>(report));
  // A defeat still leaves its report, but brings no award.
  if (!win) return {};
  return {GiveSampleAward({.items = {{110120001, 2}}, .exp = score})};
}

HeroArenaAwardReply ClaimScore(std::int64_t id) {
  const auto reward = TD.getTable("ct_wrestle_score_reward").row(id);
  if (!reward || !IsClaimable(*reward)) return {};
  arena.self.rewardClaimed.push_back(id);
  return {GiveSampleRewards(SplitItemRewards(reward->strValue("item_reward")))};
}

void Buy(int count) {
  const auto prices =
      split(TD.getTable("ct_wrestle_config").row(HeroArenaCfg::kChallengePrices)->strValue("value"), ",");
  int& bought = arena.self.challengeBought;
  // There is one price for each purchase of the day, so the length of the list is the daily limit:
  // with 5 prices and 3 bought, 2 more can be had, at the fourth and fifth price.
  if (count <= 0 || count > std::ssize(prices) - bought) throw LocalServer::Refused();
  double price = 0;
  for (int i = 0; i < count; ++i) price += ToNumber(prices[bought + i]).value_or(0);
  if (!TakeSampleDiamonds(price)) throw LocalServer::Refused();
  bought += count;
  GiveSampleAward({.items = {{Hero_Arena_ItemId, count}}});
}

// Before the first login.
void HaveFought() {
  arena.self.score = arena.self.rewardScore = 70;
  arena.self.rewardClaimed = {1};
  // Dated one hour back, in milliseconds.
  HeroArenaReportRecord defence{.attackScore = -5, .defendScore = 5, .createdAt = host::clocks.serverTime - 3'600'000};
  static_cast<PlayerCardRecord&>(defence.attacker) = *arena.others[4];
  defence.attacker.heroes = LineUp(11);
  static_cast<PlayerCardRecord&>(defence.defender) = DescribeOwn();
  const auto own = DescribeSampleLineUp(sampleArenaFormations.defend);
  defence.defender.heroes = {own.begin(), own.end()};
  defence.leaveMsg = {.content = "Nice heroes. See you next week!"};
  arena.reports = {MakeRef<HeroArenaReportRecord>(defence)};
  arena.unread = 1;
}

const SampleWorldPart kArena([] {
  arena = {};
  arena.others = {MakeEntry(2001, 310), MakeEntry(2002, 240), MakeEntry(2003, 205),
                  MakeEntry(2004, 120), MakeEntry(2005, 90),  MakeEntry(2006, 35)};
  arena.self = {.player = MakeRef<PlayerSimpleRecord>(), .challengeFree = CountFreeChallenges()};
  arena.last = {{{kOtherServer, 900}, {kOwnServer, 720}}, Copy(arena.others)};
  EachSampleDay(BeginDay);
  EachSampleWeek(BeginPeriod);

  server.On<HeroArenaRequest>([](const HeroArenaRequest&) { return Describe(); });
  server.On<HeroArenaRivalsRequest>([](const HeroArenaRivalsRequest&) { return OfferRivals(); });
  server.On<HeroArenaLastRankRequest>([](const HeroArenaLastRankRequest&) { return arena.last; });
  server.On<HeroArenaBuyRequest>([](const HeroArenaBuyRequest& request) { Buy(request.count); });
  server.On<HeroArenaScoreRewardRequest>([](const HeroArenaScoreRewardRequest& request) {
    return ClaimScore(request.rewardId);
  });
  server.On<HeroArenaChallengeRequest>([](const HeroArenaChallengeRequest& request) { return Challenge(request.id); });
  server.On<HeroArenaStartRequest>([](const HeroArenaStartRequest&) {
    HeroArenaStartReply reply;
    // The rival's level gives the same line-up that Challenge has shown; without a rival it is one
    // of level 1.
    static_cast<BattleStartReply&>(reply) = MakeSampleHeroBattle(
        BattlePvpType::Arena, sampleArenaFormations.attack, LineUp(arena.rival ? arena.rival->player->level : 1));
    reply.battleId = ++arena.battleId;
    return reply;
  });
  OnSampleBattleEnd<HeroArenaFinishRequest>([](const HeroArenaFinishRequest& request) {
    NoteSampleDeed(SampleDeed::fight, 1, FUNC_UNLOCK_TYPE::heroArena);
    // A single star is enough for a win.
    return Finish(request.star > 0);
  });
  server.On<HeroArenaReportsRequest>([](const HeroArenaReportsRequest&) {
    // Asking for the reports counts as reading them.
    arena.unread = 0;
    return HeroArenaReportsReply{arena.reports};
  });
  AtSampleLogin([] {
    // Must be read before the next line fills the player in. HaveFought comes after that line,
    // since its report shows the player, and before TellState, which sends the unread count.
    const bool isFirst = arena.self.player->playerId == 0;
    *arena.self.player = DescribeSamplePlayer();
    if (isFirst && !isSamplePlayerNew) HaveFought();
    TellState();
    server.Push(HeroArenaNewGroupPush{});
  });
});

}  // namespace

// An unknown report and one without a message both give an empty text.
std::string FindSampleArenaComment(std::int64_t reportId) {
  const auto report = std::ranges::find(arena.reports, reportId, [](const auto& each) { return each->battleId; });
  return report != arena.reports.end() && (*report)->leaveMsg ? std::string((*report)->leaveMsg->content) : "";
}
