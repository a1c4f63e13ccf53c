// The hero arena of the sample world: a group of two servers, in which the sample player has a rank to gain.
#include <algorithm>

#include "app/world.h"
#include "app/world/battles.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "app/world/tasks.h"
#include "game/arena/hero_arena_messages.h"
#include "game/common/stringutils.h"
#include "game/corps/alliance_records.h"
#include "game/items/award.h"
#include "game/player/player_pushes.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

struct SampleArena {
  HeroArenaSelf self;
  std::vector<Ref<HeroArenaEntry>> others;  // the best first
  std::vector<Ref<HeroArenaReportRecord>> reports;
  std::size_t nextRival = 0;
  Ref<HeroArenaEntry> rival;  // whom the player challenged last
  int rivalKind = 0;
  std::int64_t battleId = 0;
};
SampleArena arena;

constexpr std::int64_t kOwnServer = 1, kOtherServer = 2;

Ref<HeroArenaEntry> MakeEntry(std::int64_t id, std::int64_t score) {
  return MakeRef<HeroArenaEntry>(HeroArenaEntry{DescribeSampleCard(id), score});
}

HeroArenaLineUp LineUp(int level) {
  HeroArenaLineUp heroes;
  for (const auto& [slot, model] : {std::pair(1, 3010), {2, 3006}, {4, 3011}}) {
    heroes[slot] = {.heroId = model, .modelId = model, .level = level, .star = 2, .stage = 1};
  }
  return heroes;
}

HeroArenaReply Describe() {
  constexpr std::int64_t kDay = 86'400, kPeriod = 7 * kDay;
  const std::int64_t now = host::clocks.serverTime / 1000;
  HeroArenaReply reply{.player = arena.self};
  reply.group.startAt = now - now % kPeriod;
  reply.group.endAt = reply.group.startAt + kPeriod;
  reply.group.groupType = "group";
  reply.group.rank = arena.others;
  if (arena.self.score > 0) {
    reply.group.rank.push_back(MakeEntry(arena.self.player->playerId, arena.self.score));
  }
  std::ranges::stable_sort(reply.group.rank, std::greater(), [](const auto& entry) { return entry->score; });
  HeroArenaZone zones[] = {{kOwnServer}, {kOtherServer}};
  for (std::size_t i = 0; i < reply.group.rank.size(); ++i) {
    const auto& entry = reply.group.rank[i];
    if (entry->player->playerId == arena.self.player->playerId) reply.selfRank = static_cast<int>(i) + 1;
    HeroArenaZone& zone = zones[entry->player->serverId == kOwnServer ? 0 : 1];
    zone.score += entry->score;
    zone.contrib.push_back(entry);
  }
  reply.group.server.assign(std::begin(zones), std::end(zones));
  std::ranges::stable_sort(reply.group.server, std::greater(), &HeroArenaZone::score);
  reply.hasLast = true;
  return reply;
}

HeroArenaRivalsReply OfferRivals() {
  HeroArenaRivalsReply reply;
  for (int i = 0; i < 3; ++i) reply.opponent.push_back(arena.others[arena.nextRival++ % arena.others.size()]);
  return reply;
}

// A free challenge, or a ticket. The rival stands at the place of his kind: 3, 2, 1.
HeroArenaChallengeReply Challenge(LocalServer& server, int kind) {
  const std::size_t offered = arena.nextRival + arena.others.size() - static_cast<std::size_t>(std::clamp(kind, 1, 3));
  arena.rival = arena.others[offered % arena.others.size()];
  arena.rivalKind = kind;
  if (arena.self.challengeFree > 0) {
    --arena.self.challengeFree;
  } else if (TakeSampleItems({{Hero_Arena_ItemId, 1}})) {
    server.Push(ItemsPush{{MakeRef<ItemRecord>(ItemRecord{Hero_Arena_ItemId, sampleItems[Hero_Arena_ItemId]})}});
  }
  return {{arena.rival->player->power, LineUp(arena.rival->player->level)}};
}

HeroArenaAwardReply Finish(LocalServer& server, bool win) {
  const auto kind = TD.getTable("ct_wrestle").row(arena.rivalKind);
  const std::int64_t score = win && kind ? kind->intValue("attack_win_attacker_score") : 0;
  arena.self.score += score;
  arena.self.rewardScore += score;
  HeroArenaReportRecord report{.defeated = win, .attackScore = score, .defendScore = -score / 2};
  report.attacker.player = arena.self.player;
  report.attacker.heroes = DescribeSampleLineUp(sampleArenaFormations.attack);
  report.defender.player = arena.rival ? arena.rival->player : Ref<PlayerSimpleRecord>();
  report.defender.heroes = LineUp(arena.rival ? arena.rival->player->level : 1);
  report.createdAt = host::clocks.serverTime;
  report.battleId = arena.battleId;
  arena.reports.insert(arena.reports.begin(), MakeRef<HeroArenaReportRecord>(report));
  if (!win) return {};
  const auto award = MakeRef<Award>(Award{.items = {{110120001, 2}}, .exp = score});
  GrantSampleAward(server, *award);
  return {award};
}

HeroArenaAwardReply ClaimScore(LocalServer& server, std::int64_t id) {
  const auto reward = TD.getTable("ct_wrestle_score_reward").row(id);
  auto& claimed = arena.self.rewardClaimed;
  const bool isClaimed = std::ranges::find(claimed, id) != claimed.end();
  if (!reward || isClaimed || arena.self.rewardScore < reward->intValue("score")) return {};
  claimed.push_back(id);
  const auto award = MakeRef<Award>();
  AddSampleRewards(SplitItemRewards(reward->strValue("item_reward")), *award);
  GrantSampleAward(server, *award);
  return {award};
}

void Buy(LocalServer& server, int count) {
  const auto prices = split(TD.getTable("ct_wrestle_config").row(3)->strValue("value"), ",");
  for (int i = 0; i < count && arena.self.challengeBought < std::ssize(prices); ++i) {
    const auto price = ToNumber(prices[static_cast<std::size_t>(arena.self.challengeBought)]).value_or(0);
    if (!TakeSampleResource(server, 11, price)) return;
    ++arena.self.challengeBought;
    ++sampleItems[Hero_Arena_ItemId];
  }
}

void HaveFought() {
  arena.self.score = arena.self.rewardScore = 70;
  arena.self.rewardClaimed = {1};
  HeroArenaReportRecord defence{.attackScore = -5, .defendScore = 5, .createdAt = host::clocks.serverTime - 3'600'000};
  defence.attacker.player = arena.others[4]->player;
  defence.attacker.heroes = LineUp(11);
  defence.defender.player = arena.self.player;
  defence.defender.heroes = LineUp(28);
  defence.leaveMsg = {.content = "Nice heroes. See you next week!"};
  arena.reports = {MakeRef<HeroArenaReportRecord>(defence)};
}

const SampleWorldPart kArena([](LocalServer& server) {
  arena = {};
  arena.others = {MakeEntry(2001, 310), MakeEntry(2002, 240), MakeEntry(2003, 205),
                  MakeEntry(2004, 120), MakeEntry(2005, 90),  MakeEntry(2006, 35)};
  arena.self = {.player = MakeRef<PlayerSimpleRecord>(), .challengeFree = 5};
  if (!isSamplePlayerNew) HaveFought();

  server.On<HeroArenaRequest>([](const HeroArenaRequest&) { return Describe(); });
  server.On<HeroArenaRivalsRequest>([](const HeroArenaRivalsRequest&) { return OfferRivals(); });
  server.On<HeroArenaLastRankRequest>([](const HeroArenaLastRankRequest&) {
    return HeroArenaLastRankReply{{{kOtherServer, 900}, {kOwnServer, 720}}, arena.others};
  });
  server.On<HeroArenaBuyRequest>([&server](const HeroArenaBuyRequest& request) {
    Buy(server, request.count);
    return EmptyReply();
  });
  server.On<HeroArenaScoreRewardRequest>(
      [&server](const HeroArenaScoreRewardRequest& request) { return ClaimScore(server, request.rewardId); });
  server.On<HeroArenaChallengeRequest>(
      [&server](const HeroArenaChallengeRequest& request) { return Challenge(server, request.id); });
  server.On<HeroArenaStartRequest>([](const HeroArenaStartRequest&) {
    HeroArenaStartReply reply;
    static_cast<BattleStartReply&>(reply) = MakeSampleHeroBattle(BattlePvpType::Arena, sampleArenaFormations.attack,
                                                                 LineUp(arena.rival ? arena.rival->player->level : 1));
    reply.battleId = ++arena.battleId;
    return reply;
  });
  OnSampleBattleEnd<HeroArenaFinishRequest>(server, [&server](const HeroArenaFinishRequest& request) {
    NoteSampleDeed(server, SampleDeed::fight, 1, FUNC_UNLOCK_TYPE::heroArena);
    return Finish(server, request.star > 0);
  });
  server.On<HeroArenaReportsRequest>(
      [](const HeroArenaReportsRequest&) { return HeroArenaReportsReply{arena.reports}; });
  AtSampleLogin([](LocalServer& asked) {
    *arena.self.player = DescribeSamplePlayer(asked);
    asked.Push(HeroArenaStatePush{arena.self.challengeFree, true, 1});
    asked.Push(HeroArenaNewGroupPush{});
  });
});

}  // namespace
