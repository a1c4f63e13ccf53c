/*
 * Keeps the player's box of map reports, four lists of battles and one of gathered loads, and
 * answers requests to list, read, remove and claim them. News from the map enters through the
 * three functions at the end: each makes a report with MakeNews, stores it, and pushes it with
 * Tell. The sample history is written late, by Write, at the first login, request or news, and
 * Write clears the box, so it has to run before anything is added. A login trims the box and
 * pushes again what is unread or unclaimed.
 */
#include "app/world/slg_reports.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>
#include <utility>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/maps.h"
#include "app/world/people.h"
#include "app/world/wars.h"
#include "game/corps/alliance_records.h"
#include "game/equip/data_equip.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "game/slg/unit_kinds.h"
#include "game/slg/windows/fronts/window_641_slg_king_war_report.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/resources.h"

namespace {

SLGReportsReply reports;
// The last id given out. Zero also means that no report has been made yet, and makes the next user
// of the box call Write.
std::int64_t lastReport = 0;

// Each call uses up an id, so ids follow the order of the calls and not the age given here. The
// map is a default that MakeNews replaces.
SLGReportRecord MakeReport(int minutesAgo, std::int64_t cfgId, const TilePoint& point) {
  return {.reportId = ++lastReport,
          .time = host::clocks.serverTime - minutesAgo * kMinute * kMs,
          .mapId = 1,
          .cfgId = cfgId,
          .point = point};
}

// ---- Battles ----

constexpr double kHp = 3'000;  // of each hero

SLGReportMarch MakeMarch(const SampleFighter& fighter) {
  SLGReportMarch march{.playerId = fighter.player.playerId, .buildingPower = 4'000};
  int slot = 0;
  for (const BattleHeroRecord& hero : fighter.heroes) {
    // Slots count from 1, as the hero ids in MakeSide do, so that a round's figures find their
    // hero.
    march.hero[++slot] = {
        .modelId = hero.modelId, .level = hero.level, .star = hero.star, .maxHp = kHp, .equips = hero.equips};
  }
  // A fighter without soldiers gets no army entry at all. With 120 soldiers and 40 lost, 80 of 120
  // are shown.
  if (fighter.soldiers > 0) {
    march.army[1] = {
        .ctArmyId = 110101,
        .nation = fighter.player.nation,
        .techLevel = 3,
        .count = static_cast<double>(fighter.soldiers - fighter.lost),
        .maxCount = static_cast<double>(fighter.soldiers)};
  }
  return march;
}

// One side in a round. The weaker side loses all its heroes, the other one none of their hit points.
SLGBattleSide MakeSide(std::int64_t marchId, const SampleFighter& fighter, bool wins) {
  SLGBattleSide side{.marchId = marchId, .heroHpUp = 0.25, .heroAtkUp = wins ? 0.4 : 0.15};
  for (int slot = 1; slot <= std::ssize(fighter.heroes); ++slot) {
    // Health is a share of the full hit points by hero id, and a hero without an entry is unhurt.
    // A share of 0.5 gives 1,500 of 3,000.
    const auto wound = fighter.health.find(fighter.heroes[slot - 1].heroId);
    const double hp = kHp * (wound == fighter.health.end() ? 1 : wound->second);
    // The winner keeps the hit points he came with and the loser ends at 0, hurt by exactly what
    // he had. Power is split evenly: 4,200 over two heroes is 2,100 each.
    side.heroes.push_back(
        {.bid = slot,
         .power = fighter.power / static_cast<double>(fighter.heroes.size()),
         .damage = wins ? kHp : 1'000.0 * slot,
         .hurt = wins ? 0 : hp,
         .curHp = wins ? hp : 0});
  }
  if (fighter.soldiers > 0) {
    side.armies.push_back(
        {.bid = 1,
         .count = static_cast<double>(fighter.soldiers - fighter.lost),
         .lose = static_cast<double>(fighter.lost),
         .power = 2'500});
  }
  return side;
}

// In a rally each attacker fights a round against his share of the defence.
Ref<SLGBattleReport> MakeBattle(const std::vector<SampleFighter>& attackers, const SampleFighter& defender,
                                bool attackerWins) {
  // Attackers are numbered from 1 upwards in the loop below, so a rally must stay under 100 for
  // their ids not to meet the defender's.
  constexpr std::int64_t kCaptain = 1, kDefence = 100;
  SLGBattleReport battle{
      .attackerCaptainId = kCaptain, .defenderCaptainId = kDefence, .winnerId = attackerWins ? kCaptain : kDefence};
  // Enters a fighter in the tables of players, marches and alliances, to which the rounds refer by
  // id. A player without a power of his own is shown with the fighter's, and one without an
  // alliance adds none.
  const auto introduce = [&battle](std::int64_t marchId, const SampleFighter& fighter) {
    PlayerSimpleRecord player = fighter.player;
    if (player.power == 0) player.power = std::llround(fighter.power);
    battle.player[player.playerId] = MakeRef<PlayerSimpleRecord>(player);
    battle.march[marchId] = MakeRef<SLGReportMarch>(MakeMarch(fighter));
    if (player.alliId == 0) return;
    battle.alliance[player.alliId] = MakeRef<AllianceSimpleRecord>(NameSampleAlliance(player.alliId));
  };
  introduce(kDefence, defender);
  double power = 0;
  for (const SampleFighter& attacker : attackers) power += attacker.power;
  std::int64_t marchId = kCaptain;
  for (const SampleFighter& attacker : attackers) {
    introduce(marchId, attacker);
    SampleFighter share = defender;
    // Against attackers of 1,000 and 2,000, a defence of 6,000 puts up 2,000 and 4,000. A single
    // attacker meets all of it, and the test for power avoids a division by zero.
    if (attackers.size() > 1 && power > 0) share.power = std::round(defender.power * attacker.power / power);
    battle.round.push_back(
        {.attacker = MakeSide(marchId, attacker, attackerWins),
         .defender = MakeSide(kDefence, share, !attackerWins),
         .winner = attackerWins ? marchId : kDefence,
         .reportId = 1});
    ++marchId;
  }
  return MakeRef<SLGBattleReport>(std::move(battle));
}

using Reports = std::vector<Ref<SLGReportRecord>>;
// Pointers to members, so that the same loop can serve the box and a push. Loads are left out
// because they are kept by whether they were claimed, not read.
constexpr Reports SLGReportLists::* kBattles[] = {
    &SLGReportLists::monsterReport, &SLGReportLists::assembleMonsterReport, &SLGReportLists::pvpReport,
    &SLGReportLists::invasionReport};

// The box has a hundred rows, one of them for all that was gathered. When it is too full, the oldest battles go; a load
// stays until the player has fetched it. The game forgets them at a login, and not before.
void MakeRoom() {
  constexpr std::size_t kMost = 99;
  std::vector<std::int64_t> battles;
  for (const auto list : kBattles) {
    for (const auto& report : reports.*list) battles.push_back(report->reportId);
  }
  // Sorted from the newest id down, index 99 holds the hundredth battle. It and all with lower ids
  // go, which leaves exactly 99 over the four lists together.
  if (battles.size() > kMost) {
    std::ranges::sort(battles, std::greater());
    for (const auto list : kBattles) {
      std::erase_if(reports.*list, [&](const auto& report) { return report->reportId <= battles[kMost]; });
    }
  }
  Reports& loads = reports.resourceReport;
  std::ptrdiff_t tooMany = std::ssize(loads) - static_cast<std::ptrdiff_t>(kMost);
  // The count is captured by reference and falls only for claimed loads. With 101 loads, the first
  // two claimed ones go; if none is claimed, all stay. At 99 or fewer it starts at zero or below
  // and nothing goes.
  std::erase_if(loads, [&](const auto& load) { return load->claimed && tooMany-- > 0; });
}

// Appends at the end, which Tell relies on to find the latest report.
void Keep(Reports& list, SLGReportRecord report) { list.push_back(MakeRef<SLGReportRecord>(std::move(report))); }

void KeepBattle(std::vector<Ref<SLGReportRecord>>& list, SLGReportRecord report, Ref<SLGBattleReport> battle,
                int costEnergy, Award award = {}) {
  report.report = std::move(battle);
  // Energy and award stay unset when there is none, instead of being sent as zero or empty.
  if (costEnergy > 0) report.costEnergy = costEnergy;
  if (award.HasGoods()) {
    report.awardOrNot = "award";
    report.award = MakeRef<Award>(std::move(award));
  }
  Keep(list, std::move(report));
}

// ---- A battle for a front, in a file of its own ----

constexpr auto kFiles = "https://files.example/slg";

void WriteFrontLog() {
  constexpr std::int64_t kOwn = 1, kRival = 2;
  const std::int64_t own = GetSampleAllianceId();
  TRBMapPvpReportDetail log;
  log.profile.player = {MakeRef<PlayerSimpleRecord>(DescribeSamplePlayer()),
                        MakeRef<PlayerSimpleRecord>(DescribeSamplePerson(kMarshalReed))};
  log.profile.alliance = {MakeRef<AllianceSimpleRecord>(NameSampleAlliance(own)),
                          MakeRef<AllianceSimpleRecord>(NameSampleAlliance(kNorthernGuard))};
  log.profile.troop = {{kOwn, server.player.id.value_or(0), true, {{.modelId = 3006}}, 9'000, 1'200, 800},
                       {kRival, kMarshalReed, false, {{.modelId = 4007}}, 8'000, 8'000, 8'000}};
  // The figures have to agree with each other. The first side starts with 9,000, loses 500 and
  // enters the second round with 8,500; the second falls from 8,000 by 3,000 to 5,000 and loses
  // those too. The last figure of each troop above is the sum of these losses, 800 and 8,000.
  log.round = {{1,
                {{kOwn, 9'000, 500, 300, 100}, {kRival, 8'000, 3'000, 200, 200}},
                {{kOwn, false, {{kRival, -3'000, -200}}}, {kRival, true, {{kOwn, -500, -100}}}}},
               {2, {{kOwn, 8'500, 300, 200, 0}, {kRival, 5'000, 5'000, 0, 0}}, {{kOwn, false, {{kRival, -5'000, 0}}}}}};
  // The address begins with the same prefix that Write puts into the reply.
  ResourceManager.web[std::string(kFiles) + "/fronts/1.bin"] = MessageCodec::Encode(log);
}

// ---- What has happened before the player first looks ----

void Write() {
  reports = {};
  reports.pvpReportDetailUrlPrefix = kFiles;
  lastReport = 0;
  WriteFrontLog();
  // No id is used up here, so Write can run again for a new player until the first news arrives.
  // Nothing is lost by that, as the box is still empty.
  if (isSamplePlayerNew) return;  // he has fought nobody
  const auto fighter = [](PlayerSimpleRecord record, const std::vector<std::int64_t>& models, double power) {
    SampleFighter described{.player = std::move(record), .power = power, .soldiers = 120, .lost = 40};
    for (const std::int64_t model : models) described.heroes.push_back({.modelId = model, .level = 20, .star = 2});
    return described;
  };
  // Made without heroes, because the next line takes them from the player's own.
  SampleFighter own = fighter(DescribeSamplePlayer(), {}, 4'200);
  own.heroes = ListSampleHeroes(own.player, {{1, 3006}, {2, 70001}});
  const auto monster = [&](const char* name, double power = 700) {
    return fighter({.playerId = -1, .name = name, .isRobot = true}, {3001}, power);
  };
  SampleFighter rival = fighter(DescribeSamplePerson(kMarshalReed), {4007}, 6'900);
  rival.heroes.front().equips = {MakeRef(HeroEquipRecord{.cfgId = 1004, .lvl = 12, .hpGear = 7, .atkGear = 9})};
  const SampleFighter loner = fighter(DescribeSamplePerson(10'011), {3008}, 900);

  KeepBattle(reports.monsterReport, MakeReport(50, 4, {44, 60}),
             MakeBattle({own}, monster("loc_slg_monster_wolves"), true), 10,
             {.resources = {{TRBResourceType::GOLD, 2'000}}});
  // Who wins is decided by the flag alone, as MakeBattle does not compare the powers. Here 9,000
  // against the player's 4,200 fits the defeat.
  KeepBattle(reports.monsterReport, MakeReport(30, 9, {40, 41}),
             MakeBattle({own}, monster("loc_slg_monster_raiders", 9'000), false), 10);
  KeepBattle(reports.assembleMonsterReport, MakeReport(90, 2, {51, 70}),
             MakeBattle({own}, monster("loc_slg_fortress"), true), 15, {.items = {{180140009, 1}}});
  KeepBattle(reports.pvpReport, MakeReport(20, 0, {47, 52}), MakeBattle({rival}, own, true), 0);
  KeepBattle(reports.pvpReport, MakeReport(200, 0, {33, 48}), MakeBattle({own}, loner, true), 0);
  KeepBattle(reports.invasionReport, MakeReport(300, 1, {47, 52}),
             MakeBattle({monster("loc_slg_fortress")}, own, false), 0);

  // Both loads start unclaimed, so they are pushed at login and can be fetched through Claim.
  SLGReportRecord gold = MakeReport(10, 103, {49, 58}), box = MakeReport(120, 1, {42, 55});
  gold.award = MakeRef(Award{.resources = {{TRBResourceType::GOLD, 8'000}}});
  box.award = MakeRef(Award{.items = {{110120001, 2}}});
  Keep(reports.resourceReport, std::move(gold));
  Keep(reports.resourceReport, std::move(box));
}

// ---- What the player does with them ----

Reports* FindList(int type) {
  switch (type) {
    case 0: return &reports.monsterReport;
    case 1: return &reports.assembleMonsterReport;
    case 3: return &reports.pvpReport;
    case 4: return &reports.invasionReport;
    // An unknown type gives null, and the handlers then do nothing. Loads have no type here, so
    // they cannot be removed or marked as read this way.
    default: return nullptr;
  }
}

void DropRead() {
  for (const auto list : kBattles) {
    std::erase_if(reports.*list, [](const auto& report) { return report->read; });
  }
  std::erase_if(reports.resourceReport, [](const auto& report) { return report->claimed; });
}

SLGReportRewardReply Claim(std::int64_t reportId) {
  for (const auto& report : reports.resourceReport) {
    // The exchange marks the load and returns its former state in one step. It is reached only for
    // the matching id, so no other load is marked, and a second request for the same one falls
    // through to the empty reply.
    if (report->reportId != reportId || std::exchange(report->claimed, true)) continue;
    return {GiveSampleAward(*report->award)};
  }
  return {};
}

SLGReportRecord MakeNews(std::int64_t cfgId, const TilePoint& point) {
  // Writing the history later would clear the box and with it this report.
  if (lastReport == 0) Write();
  SLGReportRecord report = MakeReport(0, cfgId, point);
  report.mapId = GetSampleMap().GetId();
  return report;
}

// A login forgets what the player has been told.
void TellUnread() {
  if (lastReport == 0) Write();
  // Trimming comes before the push, so the player is not told of reports that are about to go.
  MakeRoom();
  SLGReportsPush push;
  for (const auto list : kBattles) {
    std::ranges::copy_if(reports.*list, std::back_inserter(push.*list), [](const auto& report) {
      return !report->read;
    });
  }
  std::ranges::copy_if(reports.resourceReport, std::back_inserter(push.resourceReport), [](const auto& load) {
    return !load->claimed;
  });
  server.Push(push);
}

// Tells the player of the list's latest report.
void Tell(Reports SLGReportLists::* list) {
  SLGReportsPush push;
  // The list must not be empty, so a report has to be stored before this is called.
  push.*list = {(reports.*list).back()};
  server.Push(push);
}

const SampleWorldPart kReports([] {
  reports = {};
  lastReport = 0;
  AtSampleLogin(TellUnread);
  server.On<SLGReportsRequest>([](const SLGReportsRequest& request) {
    if (lastReport == 0) Write();
    // Read battles and claimed loads are dropped first, so the reply already comes without them.
    if (request.delete_) DropRead();
    return reports;
  });
  server.On<SLGReportRewardRequest>([](const SLGReportRewardRequest& request) { return Claim(request.reportId); });
  server.On<SLGRemoveReportRequest>([](const SLGRemoveReportRequest& request) {
    if (auto* list = FindList(request.type)) {
      std::erase_if(*list, [&](const auto& report) { return report->reportId == request.reportId; });
    }
  });
  server.On<SLGReadReportRequest>([](const SLGReadReportRequest& request) {
    if (const auto* list = FindList(request.type)) {
      // Sets the mark on the matching report and leaves the marks of the others as they were.
      for (const auto& report : *list) report->read |= report->reportId == request.reportId;
    }
  });
});

}  // namespace

void ReportSampleBattle(const SLGUnitData& unit, const std::vector<SampleFighter>& attackers,
                        const SampleFighter& defender, bool attackerWins, int costEnergy, const Award& loot) {
  const auto monster = GetSLGUnitKind(unit).monster;
  const auto list =
      GetRallyBoss(unit) ? &SLGReportLists::assembleMonsterReport
      : monster          ? &SLGReportLists::monsterReport
                         : &SLGReportLists::pvpReport;
  KeepBattle(reports.*list, MakeNews(monster ? monster->cfgId : 0, unit.point),
             MakeBattle(attackers, defender, attackerWins), costEnergy, loot);
  Tell(list);
}

void ReportSampleInvasion(const SLGMarchData& march, const SLGUnitData& city) {
  // May be missing; the rebels then have a power of 0 and the report a config id of 0.
  const auto invader = GetSLGMarchNpcCfg(march);
  const SampleFighter rebels{
      .player = {.playerId = -1, .isRobot = true},
      .heroes = {{.modelId = 3001, .level = 10, .star = 1}},
      .power = invader ? invader->doubleValue("power") : 0,
      .soldiers = 40,
      .lost = 40};
  SampleFighter own{.player = DescribeSamplePerson(city.city->pid)};
  own.power = static_cast<double>(own.player.power);
  own.heroes = ListSampleHeroes(own.player, GetSampleDefenders());
  for (const BattleTroopRecord& troop : ListSampleSoldiers(own.player)) {
    // Adds up all troops of the city, since a fighter has a single number of soldiers.
    own.soldiers += static_cast<int>(troop.count);
  }
  KeepBattle(reports.invasionReport, MakeNews(invader ? invader->intValue("id") : 0, city.point),
             MakeBattle({rebels}, own, false), 0);
  Tell(&SLGReportLists::invasionReport);
}

void ReportSampleLoad(std::int64_t cfgId, const TilePoint& point, const Award& award) {
  SLGReportRecord report = MakeNews(cfgId, point);
  // Only attaches the award. The player receives it when he claims the report.
  report.award = MakeRef<Award>(award);
  Keep(reports.resourceReport, std::move(report));
  Tell(&SLGReportLists::resourceReport);
}
