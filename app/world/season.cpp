// The sample world's season: the player's stars, trophies and shield, and the log of the attacks on cities.
#include <algorithm>
#include <vector>

#include "app/world.h"
#include "app/world/battles.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "app/world/tasks.h"
#include "game/battle/battle_messages.h"
#include "game/common/stringutils.h"
#include "game/corps/alliance_records.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "game/player/profile.h"
#include "game/season/season_messages.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

constexpr std::int64_t kHour = 3'600'000;  // ms
constexpr int kTrophies = 21;

struct SampleSeason {
  Ref<PvpSeasonRecord> season;
  std::vector<Ref<PvpBattleRecord>> log;  // the latest first
  std::int64_t recordId = 0;
  Ref<PlayerSimpleRecord> enemy;  // whose city the player attacks
};
SampleSeason sample;

Ref<PlayerSimpleRecord> Describe(std::int64_t id) { return MakeRef<PlayerSimpleRecord>(DescribeSamplePerson(id)); }

PvpBattleRecord& AddRecord(const Ref<PlayerSimpleRecord>& attacker, const Ref<PlayerSimpleRecord>& defender,
                           bool isAttackerWinner, std::int64_t age) {
  const std::int64_t id = ++sample.recordId;
  PvpBattleRecord record{.recordId = id,
                         .battleId = id,
                         .attackerId = attacker->playerId,
                         .winnerId = (isAttackerWinner ? attacker : defender)->playerId,
                         .recordAt = host::clocks.serverTime - age,
                         .attacker = attacker,
                         .defender = defender,
                         .resource = {{1, 2400}, {2, 1300}, {kTrophies, isAttackerWinner ? 50 : 9}}};
  for (const auto& [model, level] : {std::pair(3010, 20), {3006, 18}}) {
    record.heroes.push_back({.heroId = model, .modelId = model, .level = level, .star = 2, .stage = 1});
  }
  record.armies = {{.ctArmyId = 1101, .nation = attacker->nation, .count = 40}};
  sample.log.insert(sample.log.begin(), MakeRef<PvpBattleRecord>(record));
  return *sample.log.front();
}

void SetUp(const TRBGamePlayer& player) {
  if (isSamplePlayerNew) {
    sample = {.season = MakeRef<PvpSeasonRecord>(PvpSeasonRecord{.seasonId = 1})};
    return;
  }
  sample = {.season = MakeRef<PvpSeasonRecord>(PvpSeasonRecord{.seasonId = 1,
                                                               .active = 7,
                                                               .attacked = 1,
                                                               .claimed = {101},
                                                               .protectEndTime = host::clocks.serverTime + 5 * kHour,
                                                               .protectReduceTime = 2 * kHour})};
  const auto own = Describe(player.id.value_or(0));
  const auto ben = Describe(2001), cleo = Describe(2002);
  AddRecord(cleo, own, true, 30 * kHour).beatBack = true;
  AddRecord(own, ben, true, 28 * kHour).battleId = 0;
  AddRecord(own, cleo, false, 8 * kHour);
  AddRecord(ben, own, false, 6 * kHour);
  PvpBattleRecord& latest = AddRecord(cleo, own, true, 3 * kHour);
  latest.message = LeaveMessageRecord{"Thank you for the gold!"};
  latest.alliance = MakeRef<AllianceSimpleRecord>(AllianceSimpleRecord{.alliId = 7, .name = "Night Watch"});
}

BattleStartReply Start(std::int64_t fightBackId) {
  PvpSeasonRecord& season = *sample.season;
  ++season.attacked;
  season.protectEndTime = std::max<std::int64_t>(0, season.protectEndTime - season.protectReduceTime);
  BattleStartReply reply = MakeSampleBattle();
  for (const auto& record : sample.log) {
    if (record->recordId != fightBackId) continue;
    record->beatBack = true;
    reply.enemyPlayer = record->attacker;
  }
  sample.enemy = reply.enemyPlayer;
  return reply;
}

// The host loads the player's trophies again after a battle; a new rank is pushed.
BattleResultReply Finish(LocalServer& server, const BattleOutcome& outcome) {
  const bool isWon = outcome.starNum > 0;
  if (sample.enemy) AddRecord(Describe(server.player.id.value_or(0)), sample.enemy, isWon, 0);
  const double before = server.player.badge.value_or(0), after = std::max(0.0, before + (isWon ? 50 : -9));
  sample.season->active += outcome.starNum;
  server.player.badge = after;
  const int from = GetPlayerRankData(before).rank, to = GetPlayerRankData(after).rank;
  if (from != to) server.Push(PvpTierPush{.fromTier = from, .toTier = to});
  BattleResultReply reply = GetSampleSpoils(server, outcome);
  if (!isWon) return reply;
  const std::int64_t wood = 300 * outcome.starNum;
  GrantSampleAward(server, {.resources = {{TRBResourceType::WOOD, wood}}});
  reply.award->resources.push_back({TRBResourceType::WOOD, wood});
  for (const AwardResource& plunder : reply.award->resources) {
    NoteSampleDeed(server, SampleDeed::plunder, plunder.count, plunder.type + 1);
  }
  NoteSampleDeed(server, SampleDeed::destroy, 1, ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Gold_Storage);
  return reply;
}

void Read(const BattleCommentReadRequest& request) {
  if (request.pvpType != BattlePvpType::Match) return;
  for (const auto& record : sample.log) {
    if (record->battleId == request.reportId && record->message) record->message->read = true;
  }
}

// The one who has won tells the loser something.
void Comment(const BattleCommentRequest& request) {
  if (request.pvpType != BattlePvpType::Match) return;
  for (const auto& record : sample.log) {
    if (record->battleId == request.reportId) record->message = LeaveMessageRecord{request.content};
  }
}

PvpRewardReply Claim(LocalServer& server, std::int64_t id) {
  const auto reward = TD.getTable("ct_seasons_active_reward").row(id);
  PvpSeasonRecord& season = *sample.season;
  const bool isClaimed = std::ranges::find(season.claimed, id) != season.claimed.end();
  if (!reward || isClaimed || season.active < reward->intValue("star")) return {};
  season.claimed.push_back(id);
  const auto award = MakeRef<Award>();
  const std::int64_t thing = reward->intValue("item_id");
  if (reward->intValue("type") == 1) {
    AddSampleRewards({{thing, reward->intValue("item_num")}}, *award);
  } else if (const auto hero = GetHeroCfgById(thing)) {
    award->heroes.push_back(AddSampleHero(thing, static_cast<int>(hero->intValue("init_star"))));
  }
  GrantSampleAward(server, *award);
  return {award};
}

const SampleWorldPart kSeason([](LocalServer& server) {
  SetUp(server.player);
  server.On<PvpSeasonRequest>([](const PvpSeasonRequest&) { return PvpSeasonReply{sample.season}; });
  server.On<PvpReportsRequest>([](const PvpReportsRequest&) { return PvpReportsReply{sample.log}; });
  server.On<BattleCommentReadRequest>([](const BattleCommentReadRequest& request) {
    Read(request);
    return EmptyReply();
  });
  server.On<BattleCommentRequest>([](const BattleCommentRequest& request) {
    Comment(request);
    return EmptyReply();
  });
  server.On<PvpRewardRequest>([&server](const PvpRewardRequest& request) { return Claim(server, request.cfgId); });
  server.On<PvpShieldRequest>([](const PvpShieldRequest&) {
    sample.season->protectEndTime = 0;
    return EmptyReply();
  });
  server.On<PvpStartRequest>([](const PvpStartRequest& request) { return Start(request.fightBackId); });
  OnSampleBattleEnd<PvpFinishRequest>(server,
                                      [&server](const PvpFinishRequest& request) { return Finish(server, request); });
});

}  // namespace
