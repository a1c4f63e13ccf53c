// The sample world's season: the player's stars, trophies and shield, and the log of the attacks on cities.
#include "app/world/season.h"

#include <algorithm>
#include <vector>

#include "app/world.h"
#include "app/world/battles.h"
#include "app/world/calendar.h"
#include "app/world/chat.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "app/world/people.h"
#include "app/world/tasks.h"
#include "app/world/wars.h"
#include "game/battle/battle_messages.h"
#include "game/common/enums.h"
#include "game/common/stringutils.h"
#include "game/items/award.h"
#include "game/mail/data_mail.h"
#include "game/player/config_models.h"
#include "game/player/profile.h"
#include "game/player/resources.h"
#include "game/season/season_messages.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

// Keeps one shared state, the season record with the battle log and the enemy under attack, and
// answers the game's season requests from it. SetUp fills that state before the handlers are
// registered. An attack runs from Start, which picks the enemy and remembers him, to Finish, which
// counts stars and trophies, pays the plunder and logs the battle against that enemy. At a change
// of season Settle mails what is still owed and Begin resets the record; Settle must come first,
// because it reads the old season's id, stars and claims.
constexpr int kWonTrophies = 50, kLostTrophies = 9;

struct SampleSeason {
  Ref<PvpSeasonRecord> season;
  std::vector<Ref<PvpBattleRecord>> log;  // the latest first
  // The last id given out. AddRecord raises it before use, so the first record gets 1 and a
  // request with id 0 matches no record id.
  std::int64_t recordId = 0;
  Ref<PlayerSimpleRecord> enemy;  // whose city the player attacks
};
SampleSeason sample;

Ref<PlayerSimpleRecord> Describe(std::int64_t id) { return MakeRef<PlayerSimpleRecord>(DescribeSamplePerson(id)); }

// What a victory over a city brings, in the codes of the log.
using Spoils = std::vector<ResourceValue>;
// Works on its own copy of the list, so the caller's spoils stay without the trophy entry. Lost
// trophies are entered as a positive 9.
Spoils CountTrophies(Spoils spoils, bool isWon) {
  spoils.push_back({RESOURCE_CODE::TROPHY, isWon ? kWonTrophies : kLostTrophies});
  return spoils;
}

// Puts the record at the front, so callers must add the oldest battle first to keep the log in
// order. The age is in milliseconds before now. The returned reference points to the logged record
// itself, which lets SetUp change it afterwards.
PvpBattleRecord& AddRecord(const Ref<PlayerSimpleRecord>& attacker, const Ref<PlayerSimpleRecord>& defender,
                           bool isAttackerWinner, const Spoils& spoils, std::int64_t age = 0) {
  const std::int64_t id = ++sample.recordId;
  // The log shows the alliance of the other side: the defender's when the player attacked,
  // otherwise the attacker's.
  const bool isOwnAttack = attacker->playerId == server.player.id;
  PvpBattleRecord record{
      .recordId = id,
      .battleId = id,
      .attackerId = attacker->playerId,
      .winnerId = (isAttackerWinner ? attacker : defender)->playerId,
      .recordAt = host::clocks.serverTime - age,
      .attacker = attacker,
      .defender = defender,
      .alliance = MakeSampleCard(isOwnAttack ? *defender : *attacker).alliance,
      .resource = CountTrophies(spoils, isAttackerWinner),
      .heroes = ListSampleHeroes(*attacker, GetSampleAttackers()),
      .armies = ListSampleSoldiers(*attacker)};
  sample.log.insert(sample.log.begin(), MakeRef<PvpBattleRecord>(record));
  return *sample.log.front();
}

void SetUp() {
  const int season = GetSampleSeason();
  if (isSamplePlayerNew) {
    // Assigning a whole new value also empties the log, sets the record ids back to 0 and forgets
    // the enemy.
    sample = {.season = MakeRef(PvpSeasonRecord{.seasonId = season})};
    return;
  }
  sample = {.season = MakeRef(PvpSeasonRecord{
                .seasonId = season,
                .active = 7,
                .attacked = 1,
                .claimed = {101},
                .protectEndTime = host::clocks.serverTime + 5 * kHour * kMs,
                .protectReduceTime = 2 * kHour * kMs})};
  const auto own = Describe(server.player.id.value_or(0));
  // The codes are one above the resource types, as in the list that Finish builds.
  const Spoils spoils{{1, 2400}, {2, 1300}};
  const auto ben = Describe(2001), cleo = Describe(2002);
  AddRecord(cleo, own, true, spoils, 30 * kHour * kMs).beatBack = true;
  // Comments are looked up by battle id, so with 0 here this record no longer answers to its own
  // id, 2.
  AddRecord(own, ben, true, spoils, 28 * kHour * kMs).battleId = 0;
  AddRecord(own, cleo, false, {}, 8 * kHour * kMs);
  AddRecord(ben, own, false, {}, 6 * kHour * kMs);
  PvpBattleRecord& latest = AddRecord(Describe(kMarshalReed), own, true, spoils, 3 * kHour * kMs);
  latest.message = LeaveMessageRecord{"Thank you for the gold!"};
}

BattleStartReply Start(std::int64_t fightBackId) {
  PvpSeasonRecord& season = *sample.season;
  ++season.attacked;
  // Each attack shortens the shield. With the sample values it ends 5 hours from now, after one
  // attack 3 hours, after two 1 hour, and a third puts the end in the past. The lower bound keeps
  // an end time of 0 from turning negative.
  season.protectEndTime = std::max<std::int64_t>(0, season.protectEndTime - season.protectReduceTime);
  BattleStartReply reply = MakeSampleBattle();
  for (const auto& record : sample.log) {
    // An id that matches no record leaves the enemy whom MakeSampleBattle chose. A match replaces
    // him with the attacker of that record and marks it as answered.
    if (record->recordId != fightBackId) continue;
    record->beatBack = true;
    reply.enemyPlayer = record->attacker;
  }
  sample.enemy = reply.enemyPlayer;
  return reply;
}

// The host reloads the player's trophies after a battle; a new rank is pushed.
BattleResultReply Finish(const BattleOutcome& outcome) {
  const bool isWon = outcome.starNum > 0;
  const double before = server.player.badge.value_or(0);
  // Trophies stop at zero: a defeat takes 120 to 111, but 5 only to 0.
  const double after = std::max(0.0, before + (isWon ? kWonTrophies : -kLostTrophies));
  sample.season->active += outcome.starNum;
  server.player.badge = after;
  server.player.maxBadge = std::max(server.player.maxBadge.value_or(0), after);
  const int from = GetPlayerRankData(before).rank, to = GetPlayerRankData(after).rank;
  if (from != to) server.Push(PvpTierPush{.fromTier = from, .toTier = to});
  BattleResultReply reply = GetSampleSpoils(outcome);
  Spoils spoils;
  if (isWon) {
    const std::int64_t wood = 300 * outcome.starNum;
    // The result of this grant is dropped, so the next line enters the same wood in the reply.
    // Three stars bring 900. On a victory the reply must already hold an award, as it is used
    // unchecked.
    GiveSampleAward({.resources = {{TRBResourceType::WOOD, wood}}});
    reply.award->resources.push_back({TRBResourceType::WOOD, wood});
    // Runs after the wood was added, so wood too is logged and counted for the tasks.
    for (const AwardResource& plunder : reply.award->resources) {
      spoils.push_back({plunder.type + 1, plunder.count});
      NoteSampleDeed(SampleDeed::plunder, plunder.count, plunder.type + 1);
    }
    NoteSampleDeed(SampleDeed::destroy, 1, ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Gold_Storage);
  }
  if (sample.enemy) AddRecord(Describe(server.player.id.value_or(0)), sample.enemy, isWon, spoils);
  return reply;
}

void Read(const BattleCommentReadRequest& request) {
  if (request.pvpType != BattlePvpType::Match) return;
  for (const auto& record : sample.log) {
    if (record->battleId == request.reportId && record->message) record->message->read = true;
  }
}

// The winner leaves the loser a message.
void Comment(const BattleCommentRequest& request) {
  if (request.pvpType != BattlePvpType::Match) return;
  for (const auto& record : sample.log) {
    if (record->battleId == request.reportId) record->message = LeaveMessageRecord{request.content};
  }
}

// A hero as he waits in a reward.
Ref<HeroRecord> MakeHero(const ConfigRow& model) {
  const int star = model.int32Value("init_star");
  return MakeRef(HeroRecord{.modelId = model.intValue("hero_id"), .star = star, .initStar = star});
}

// Adds what the season's stars have earned, once.
void TakeStarReward(const Ref<ConfigRow>& reward, Award& award) {
  PvpSeasonRecord& season = *sample.season;
  // ClaimOnce stands last so that the list of claims is only touched for a reward that exists and
  // whose stars are reached. With 7 stars, a reward for 10 stops at the second test and can still
  // be claimed later.
  if (!reward || season.active < reward->intValue("star") || !ClaimOnce(season.claimed, reward->intValue("id"))) return;
  const std::int64_t thing = reward->intValue("item_id");
  if (reward->intValue("type") == 1) {
    AddSampleRewards({{thing, reward->intValue("item_num")}}, award);
  } else if (const auto hero = GetHeroCfgById(thing)) {
    award.heroes.push_back(MakeHero(*hero));
  }
}

PvpRewardReply Claim(std::int64_t id) {
  Award award;
  TakeStarReward(TD.getTable("ct_seasons_active_reward").row(id), award);
  // An unknown id, too few stars and a second claim all end here, with an empty reply.
  if (!award.HasGoods()) return {};
  // TakeStarReward only describes the heroes. Here each becomes the one AddSampleHero returns,
  // before the award is handed out.
  for (auto& hero : award.heroes) hero = AddSampleHero(hero->modelId, hero->star);
  return {GiveSampleAward(std::move(award))};
}

// ---- The end of a season and the next one ----

// The reward for the military rank, the season's hero for enough trophies, and what the stars have earned and nobody
// has claimed. A reward for a range of top places is listed under the first of them.
void Settle() {
  constexpr std::int64_t kSettled = 18;
  const double trophies = server.player.badge.value_or(0);
  const int rank = GetPlayerRankData(trophies).rank;
  const auto rewards = TD.getTable("ct_seasons_rank_reward").rowsInt("season_id", sample.season->seasonId);
  const auto reward = std::ranges::find_if(rewards, [=](const auto& row) { return row->intValue("badge") == rank; });
  // Without a row for this rank no mail goes out, and the star rewards stay unclaimed.
  if (reward == rewards.end()) return;
  MailRecord mail{.templateId = kSettled, .awardStatus = MailAwardStatus::waiting, .param = {std::to_string(rank)}};
  for (const char* column : {"item_reward", "res_reward"}) {
    AddSampleRewards(SplitItemRewards((*reward)->strValue(column)), mail.award);
  }
  const auto season = TD.getTable("ct_seasons_config").row(sample.season->seasonId);
  // The season must have a row in the table, as it is read unchecked. BeginNextSampleSeason tests
  // this before it moves on.
  if (const auto hero = GetHeroCfgById(season->intValue("hero")); hero && trophies >= season->doubleValue("badge")) {
    mail.award.heroes.push_back(MakeHero(*hero));
  }
  // TakeStarReward passes over what is already claimed or not reached, so the whole season's list
  // can be handed to it.
  for (const auto& stars : TD.getTable("ct_seasons_active_reward").rowsInt("season_id", sample.season->seasonId)) {
    TakeStarReward(stars, mail.award);
  }
  SendSampleMail(MailType::system, std::move(mail));
}

// Stars and their rewards start over; trophies, and with them the rank, stay.
void Begin(int seasonId) {
  PvpSeasonRecord& season = *sample.season;
  const int rank = GetPlayerRankData(server.player.badge.value_or(0)).rank;
  // Must be built before the next line overwrites the old season's id.
  server.Push(PvpTierPush{.fromSeasonId = season.seasonId, .toSeasonId = seasonId, .fromTier = rank, .toTier = rank});
  season.seasonId = seasonId;
  season.active = season.attacked = 0;
  season.claimed.clear();
}

const SampleWorldPart kSeason([] {
  SetUp();
  EachSampleDay([] { sample.season->attacked = 0; });
  // A season that was begun early goes on.
  AfterSampleSeason([] {
    // If the player went from season 5 to 6 early, the record says 6 while the calendar still says
    // 5, so 5 is not settled twice. When the calendar reaches 6, the test below finds nothing
    // smaller and Begin does not run again.
    if (sample.season->seasonId == GetSampleSeason()) Settle();
  });
  EachSampleSeason([] {
    if (sample.season->seasonId < GetSampleSeason()) Begin(GetSampleSeason());
  });
  server.On<PvpSeasonRequest>([](const PvpSeasonRequest&) { return PvpSeasonReply{sample.season}; });
  server.On<PvpReportsRequest>([](const PvpReportsRequest&) { return PvpReportsReply{sample.log}; });
  server.On<BattleCommentReadRequest>(Read);
  server.On<BattleCommentRequest>(Comment);
  server.On<PvpRewardRequest>([](const PvpRewardRequest& request) { return Claim(request.cfgId); });
  server.On<PvpShieldRequest>([](const PvpShieldRequest&) { sample.season->protectEndTime = 0; });
  server.On<PvpStartRequest>([](const PvpStartRequest& request) { return Start(request.fightBackId); });
  OnSampleBattleEnd<PvpFinishRequest>([](const PvpFinishRequest& request) { return Finish(request); });
});

}  // namespace

std::string FindSampleSeasonComment(std::int64_t reportId) {
  const auto record = std::ranges::find(sample.log, reportId, [](const auto& each) { return each->battleId; });
  return record != sample.log.end() && (*record)->message ? std::string((*record)->message->content) : "";
}

bool BeginNextSampleSeason() {
  const int next = sample.season->seasonId + 1;
  // Tested before anything changes, so without a next season the current one is neither settled
  // nor reset.
  if (!TD.getTable("ct_seasons_config").row(next)) return false;
  Settle();
  Begin(next);
  return true;
}
