// What a player does on the shared maps, from the order to its end: every way gives what it promises, and leads back.
#include <gtest/gtest.h>

#include <cmath>
#include <tuple>

#include "app/world/maps.h"
#include "app/world/marches.h"
#include "app/world/wars.h"
#include "game/common/localization.h"
#include "game/corps/corps_messages.h"
#include "game/heroes/hero_camp.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_requests.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/network.h"
#include "host/scene.h"
#include "tests/app/sample_game.h"

namespace {

// Follows orders on the shared maps from the command to what the player finally holds: loot,
// losses, reports and a troop that is home again. Most tests pick a target with Find, give the
// order with Order or Send, let time pass and then compare the layer's data with the sample map.
// Waiting happens either on the map or in the city, and a login in between shows that the server
// remembers the outcome too. The first troop does all the marching, so it has to be back before it
// can be sent again.
constexpr int kGold = 1;
constexpr std::int64_t kBarracks = 5;  // of the first troop's soldiers

// Each test starts on the map of scene 15, with its places already listed once.
struct MapRoadsTest : SampleGameTest {
  MapRoadsTest() {
    Do("scene 15");
    Do("place");
  }

  // The nearest of a kind.
  static std::int64_t Find(const std::function<bool(const SLGUnitData&)>& isWanted) {
    const auto unit = GetSampleMap().FindNearest(GetSampleCityPoint(), isWanted);
    // Gives 0 when nothing on the map fits.
    return unit ? unit->id : 0;
  }
  void Order(const std::string& order, std::int64_t unitId) {
    // The unit has to be on the map, since the lookup is dereferenced. Its tile is read at the
    // moment of the order.
    const TilePoint tile = GetSampleMap().FindUnit(unitId)->point;
    Do("go " + ToText(tile.x) + "," + ToText(tile.y));
    // Gives the map time to arrive at the tile before the order is given there.
    Do("wait 2");
    Do("place " + order + " " + ToText(unitId));
    Do("tap go");
  }
  static std::int64_t FindWolves() {
    // Only some units are monsters, so the pointer is tested before its cfgId is read.
    return Find([](const SLGUnitData& unit) { return unit.monster && unit.monster->cfgId == 1; });
  }
  // The first troop goes there, and the player waits until it is home again.
  std::string Send(const std::string& order, std::int64_t unitId) {
    Order(order, unitId);
    // A march id of 0 means that the troop is at home, so anything else proves that the order was
    // accepted.
    EXPECT_NE(ListTroop().marchId, 0) << order;
    Do("scene 2");
    // Ends as soon as the troop is home. The limit of twenty minutes keeps a troop that never
    // returns from blocking the test.
    for (int minutes = 0; minutes < 20 && ListTroop().marchId != 0; ++minutes) Do("wait 60");
    Do("scene 15");
    // The newest report stands first, so callers can compare how the text starts.
    return Do("reports");
  }
  // Time goes on while the player is at home.
  void WaitInCity(int seconds) {
    Do("scene 2");
    Do("wait " + ToText(seconds));
    Do("scene 15");
  }
  // A copy of the current state; call it again after time has passed instead of keeping the
  // result.
  static SLGTroopData ListTroop() { return *gSLGData.troop.at(1); }
  static double GetGold() { return DataPlayer.GetResourceByType(kGold); }
};

TEST_F(MapRoadsTest, ThePlayerHearsWhatChanges) {
  const std::int64_t wolves = FindWolves();
  const auto countEnergy = [] { return gSLGData.energyData->value; };
  Order("attack", wolves);
  // Counted after the order, so the price of the attack is already off and what follows can only
  // be gain.
  const std::int64_t left = countEnergy();
  Do("wait 120");
  EXPECT_TRUE(IsRefused("place attack " + ToText(wolves), "you can't see such a place")) << "they are beaten";
  EXPECT_EQ(countEnergy(), left + 2);
  for (const char* line : {"home", "radar open", "wait 60"}) Do(line);
  EXPECT_GT(countEnergy(), left + 2);
  // The value before the hero's new stage, which has to raise the strength of the whole line-up.
  const double power = GetSLGFormTotalFight(1);
  for (const char* line : {"heroes stage 3007", "scene 15"}) Do(line);
  EXPECT_GT(GetSLGFormTotalFight(1), power) << "its hero has grown";
}

TEST_F(MapRoadsTest, AFightEndsWithLootOrLosses) {
  // A wave that reached the city would add a report of its own, while the checks below expect the
  // fight to be the first entry.
  RecallSampleWave();
  const std::int64_t wolves = FindWolves();
  const double gold = GetGold();
  EXPECT_TRUE(Send("attack", wolves).starts_with("1 monster, attack won (new)"));
  EXPECT_EQ(GetGold(), gold + 500);
  const auto& round = GetSLGAllReport().front()->serverData->report->round.at(0);
  // He has 0.4 of 3,000 health, about 1,200, and the margin of 100 allows for what he has
  // recovered by then.
  EXPECT_NEAR(round.attacker.heroes.at(0).curHp, 0.4 * 3'000, 100) << "he came wounded, and a victory wounds nobody";
  EXPECT_EQ(Do("place").find(ToText(wolves)), std::string::npos) << "the beaten are gone";

  // Unshielded, so it can be attacked; stronger than 50,000, so the first troop loses; and not the
  // player's own city.
  const std::int64_t city = Find([](const SLGUnitData& unit) {
    return unit.city && !unit.city->protecting && unit.city->power > 50'000 && unit.id != gSLGData.selfUnitId;
  });
  EXPECT_TRUE(Send("attack", city).starts_with("1 battle, attack lost against"));
  // Still the 500 from the wolves: the defeat has neither brought nor cost gold.
  EXPECT_EQ(GetGold(), gold + 500);
  EXPECT_TRUE(GetSLGTroopState(ListTroop()).isBadly);
  EXPECT_EQ(GetArmyNumByAttackBarracksId(kBarracks), 6) << "the fallen have left the line-up";
  Do("login");
  EXPECT_EQ(GetGold(), gold + 500) << "what is won stays won";
}

TEST_F(MapRoadsTest, TheRebelWarMachineIsWornDownUntilTheNextOneComes) {
  const std::int64_t id = Find([](const SLGUnitData& unit) { return unit.rebelsBoss != nullptr; });
  // Power, health and first attacker in one value, to be compared together. If the machine is
  // gone, an empty one takes its place, so the comparison fails instead of the test crashing.
  const auto look = [id] {
    const auto unit = GetSampleMap().FindUnit(id);
    const SLGMonster machine = unit ? *unit->rebelsBoss : SLGMonster();
    return std::tuple(machine.power, std::round(machine.curHp), machine.firstAtkPid);
  };
  Order("attack", id);
  Pass(100);
  Do("wait 10");
  // The health is a percentage: 267,560 of 400,000 is 66.9, rounded to 67.
  EXPECT_EQ(look(), std::tuple(267'560, 67, DataPlayer.GetPlayerID()));
  // A day and one hour more. By then a new machine stands there with full power, and nobody has
  // attacked it yet.
  for (const int seconds : {86'400, 3'600}) Pass(seconds);
  EXPECT_EQ(look(), std::tuple(400'000, 100, 0));
}

TEST_F(MapRoadsTest, GatheredGoodsWaitAtHome) {
  // A free gold mine. The division drops the last two digits of the id, so any from 100 to 199
  // gives 1, which is kGold.
  const std::int64_t mine = Find([](const SLGUnitData& unit) {
    return unit.resource && !unit.resource->occupier && unit.resource->cfgId / 100 == kGold;
  });
  const double gold = GetGold();
  EXPECT_TRUE(Send("gather", mine).starts_with("1 resource, 3 loads, 3 to fetch (new)"));
  EXPECT_EQ(GetGold(), gold) << "nobody has fetched them yet";
  Do("reports fetch 1");
  // The mine has given 240, the same number that it counts as claimed below. The other 8,000 are
  // the older load.
  EXPECT_EQ(GetGold(), gold + 8'000 + 240) << "with an older load";
  EXPECT_EQ(GetSampleMap().FindUnit(mine)->resource->claimed, 240);
  EXPECT_FALSE(GetSampleMap().FindUnit(mine)->resource->occupier);
}

TEST_F(MapRoadsTest, ATroopHelpsAnAllyUntilItIsCalledBack) {
  const std::int64_t ally = FindSampleAllies().front()->id;
  const auto countDefenders = [&] { return GetSampleMap().FindUnit(ally)->city->defendCount; };
  Order("reinforce", ally);
  // Six soldiers have marched and six are left. Once the troop is back, the line-up below shows
  // all twelve.
  EXPECT_EQ(GetSampleTeam({}).soldier.at(kBarracks).count, 6) << "the others are out";
  EXPECT_TRUE(Tells(Do("place support " + ToText(ally)), "From Alex")) << "it is on its way";
  Do("tap guanbi");
  EXPECT_TRUE(Tells(Do("open 899"), "[army 1] 6/42")) << "the line-up shows who is at home to fight";
  RequestSLGRetreat(ListTroop().marchId, 0, true);  // the ally's city offers that for free
  EXPECT_TRUE(Tells(Do("wait 30"), "[army 1] 12/42"));
  Do("close 899");
  EXPECT_EQ(ListTroop().marchId, 0);
  Order("reinforce", ally);
  Do("wait 120");
  // It has arrived and stays, so from now on the ally's city counts it as a defender.
  EXPECT_EQ(ListTroop().state, SLGTroopState::garrisoning);
  EXPECT_EQ(countDefenders(), 1);
  // The login fetches the state afresh, and the map has to be entered again before the troop can
  // be looked up.
  Do("login");
  Do("scene 15");
  EXPECT_EQ(ListTroop().state, SLGTroopState::garrisoning) << "the server keeps it there";
  RequestSLGRetreat(ListTroop().marchId, 0, true);
  Do("wait 120");
  EXPECT_EQ(ListTroop().marchId, 0);
  EXPECT_EQ(countDefenders(), 0);
}

TEST_F(MapRoadsTest, WhoLeavesHisAllianceLeavesItsTroopsAndMarks) {
  const auto countDefenders = [](std::int64_t city) { return GetSampleMap().FindUnit(city)->city->defendCount; };
  const std::int64_t ally = FindSampleAllies().front()->id, own = *gSLGData.selfUnitId;
  Order("reinforce", ally);
  Do("wait 120");
  EXPECT_EQ(countDefenders(ally), 1);
  // An ally's troop stands in the player's own city as well, so leaving has to clear both
  // directions.
  EXPECT_EQ(countDefenders(own), 1);
  EXPECT_FALSE(GetSampleMarks(GetSampleCityPoint()).empty());
  Do("alliance expel");
  // No time passes after the expulsion: the troop is still on its way home, but both cities have
  // stopped counting their guests.
  EXPECT_EQ(ListTroop().state, SLGTroopState::backing);
  EXPECT_EQ(countDefenders(ally), 0);
  EXPECT_EQ(countDefenders(own), 0);
  EXPECT_TRUE(GetSampleMarks(GetSampleCityPoint()).empty());
}

TEST_F(MapRoadsTest, TheCityMovesWithoutItsGuestsAndTheRebelsFollow) {
  for (const char* line : {"go 54,58", "tap 54,58", "tap qiancheng", "tap btn 2"}) Do(line);
  EXPECT_EQ(GetSampleCityPoint(), (TilePoint{54, 58}));
  // The ally's troop that guarded the old place hasn't moved along.
  EXPECT_EQ(GetSampleMap().FindUnit(*gSLGData.selfUnitId)->city->defendCount, 0);
  // Long enough for the wave to reach the city at its new place.
  WaitInCity(650);
  EXPECT_TRUE(Do("reports").starts_with("1 invasion, defence won (new)"));
}

TEST_F(MapRoadsTest, RebelsMarchOnlyWhileAnInvasionIsOn) {
  // Marches without a player are the rebels'. Those already going home don't count.
  const auto countWaves = [] {
    return std::ranges::count_if(GetSampleMap().GetMarches(), [](const auto& march) {
      return !march->player && march->state != SLGTroopState::backing;
    });
  };
  EXPECT_EQ(countWaves(), 1);
  for (const char* line : {"popup invasion", "tap \"Start now\"", "home", "scene 15"}) Do(line);
  // One and not two: the old wave is turning back and drops out of the count as the new one sets
  // out.
  EXPECT_EQ(countWaves(), 1) << "the old invasion's wave goes home";
  WaitInCity(600);
  EXPECT_TRUE(Tells(Do("reports"), "\n5 invasion, defence won"));
  EXPECT_EQ(countWaves(), 0);
}

TEST_F(MapRoadsTest, ABossStandsWhereItsFootprintIsFree) {
  for (const char* line : {"boss 101", "drag 140 130", "tap btn 2"}) Do(line);
  EXPECT_NE(Do("place").find("46,41  Iron colossus 5"), std::string::npos);
}

TEST_F(MapRoadsTest, ABossBelongsToTheAllianceOfItsOwner) {
  for (const char* map : {"scene 15", "scene 16", "scene 18"}) {
    SCOPED_TRACE(map);
    Do(map);
    const auto bosses = GetSampleMap().FindUnits([](const auto& unit) { return bool{unit.placementBoss}; });
    // The exact count also makes sure that the loop below has something to check.
    EXPECT_EQ(bosses.size(), 3u);
    for (const auto& boss : bosses) {
      const SLGMonster& monster = *boss->placementBoss;
      // The owner is looked up on the map that is shown, so each of the three maps has to know its
      // own players.
      EXPECT_EQ(monster.alliId, GetSampleMap().FindPlayer(monster.pid)->alliId);
    }
  }
}

TEST_F(MapRoadsTest, AlliesInOtherRalliesJoinThePlayersToo) {
  Do("tap junqing");  // all of them set out
  Do("close 635");
  Order("rally", Find([](const SLGUnitData& unit) { return static_cast<bool>(unit.assembleMonster); }));
  Do("wait 60");
  // A minute is enough for at least two allies to join, although the other rallies have taken
  // troops along.
  EXPECT_GE(GetSLGMilitaryByMarchId(ListTroop().marchId)->joiner.size(), 2u);
}

TEST_F(MapRoadsTest, ARallyWaitsForTheAlliesAndSetsOut) {
  // At most 100,000 strong, so that the rally can win in the end.
  const std::int64_t fortress =
      Find([](const SLGUnitData& unit) { return unit.assembleMonster && unit.assembleMonster->power <= 100'000; });
  // Used twice on the same fortress, first for a rally that is called off and then for one that
  // sets out.
  const auto call = [&] {
    Order("rally", fortress);
    Do("wait 60");
  };
  call();
  // The rally goes by the march id of its leader's troop.
  const std::int64_t rallyId = ListTroop().marchId;
  ASSERT_TRUE(GetSLGMilitaryByMarchId(rallyId));
  EXPECT_GE(GetSLGMilitaryByMarchId(rallyId)->joiner.size(), 2u);
  RequestSLGRetreat(rallyId, 0, true);  // the leader calls it off
  Do("wait 1");
  // While the rally gathers, the troop hasn't left yet, so a second is enough to have it back.
  EXPECT_EQ(ListTroop().marchId, 0);
  EXPECT_FALSE(GetSLGMilitaryByMarchId(rallyId));
  WaitInCity(600);  // the allies are at home again

  call();
  EXPECT_EQ(ListTroop().state, SLGTroopState::assembling);
  // With the minute inside call, 310 seconds have passed since the order, and the time for
  // gathering is over.
  Do("wait 250");
  EXPECT_EQ(ListTroop().state, SLGTroopState::marching);
  WaitInCity(900);
  EXPECT_EQ(ListTroop().marchId, 0);
  EXPECT_NE(Do("reports").find("rally, attack won (new)"), std::string::npos);
  EXPECT_FALSE(GetSampleMap().FindUnit(fortress));
}

TEST_F(MapRoadsTest, WhoJoinsARallyOnItsWayFightsWithIt) {
  for (const char* line : {"tap junqing", "tap initiate @2", "tap res @2", "tap go", "wait 250"}) Do(line);
  EXPECT_TRUE(Do("reports").starts_with("1 rally, attack won (new)"));
}

TEST_F(MapRoadsTest, WhoComesTooLateReadsWhy) {
  for (const char* line : {"tap junqing", "back", "go 15,49", "tap 15,49", "tap Rally", "tap go"}) Do(line);
  WaitInCity(700);  // by then an ally's rally has destroyed it
  EXPECT_EQ(ListTroop().marchId, 0);
  EXPECT_NE(Do("mail").find("Nothing left to fight for (new)"), std::string::npos);
}

TEST_F(MapRoadsTest, ASecondShieldIsUsedOnRequestAlone) {
  Do("home");
  // The first shield has to go through without a question. The second finds the city still
  // protected and has to ask.
  const auto use = [this] {
    for (const char* line : {"open 300", "tap tab 5", "tap item4 @2"}) Do(line);
    return Do("tap confirm");
  };
  EXPECT_EQ(use().find("still protected"), std::string::npos);
  EXPECT_NE(use().find("still protected"), std::string::npos);
}

TEST_F(MapRoadsTest, RalliesFollowEachOtherUntilThePlayerHasEnough) {
  const std::int64_t boss =
      Find([](const SLGUnitData& unit) { return unit.placementBoss && unit.placementBoss->cfgId == 103; });
  Do("place tip " + ToText(boss));
  for (const char* line : {"tap jijie", "tap confirm", "wait 1", "tap go"}) Do(line);
  WaitInCity(450);
  // Nobody has ordered this one. The first rally is over, and the next has begun by itself.
  EXPECT_EQ(ListTroop().state, SLGTroopState::assembling) << "the second one gathers";
  EXPECT_NE(Do("place tip " + ToText(boss)).find("Left: 3"), std::string::npos);
  // Tapped before the troop is called back, so that no third rally takes it out again.
  Do("tap jijie");
  RequestSLGRetreat(ListTroop().marchId, 0, true);
  Do("wait 3");
  EXPECT_EQ(ListTroop().marchId, 0);
}

TEST_F(MapRoadsTest, AChosenTroopJoinsRalliesOnItsOwn) {
  for (const char* line :
       {"tap junqing", "tap jijie", "tap card 1", "tap duigou", "tap confirm", "tap guanbi", "wait 3"})
    Do(line);
  const auto march = GetSLGMarchById(ListTroop().marchId);
  ASSERT_TRUE(march);
  // The troop has gone out without an order, and as somebody's guest, not as the leader of a
  // rally.
  EXPECT_EQ(march->action, SLGAtkType::join);
  const double gold = GetGold();
  WaitInCity(1'200);
  EXPECT_GT(GetGold(), gold);
  // The window is opened again before the number of rewards left is read.
  Do("tap junqing");
  EXPECT_EQ(gSLGData.remainJoinReward, 9);
}

TEST_F(MapRoadsTest, RadarTasksEndWhenTheyAreDone) {
  Do("radar");
  // The task has to be in the list still, as the result of the lookup is dereferenced.
  const auto isDone = [](int task) { return ArdarGetTaskDataByTaskId(task)->isCompleted; };
  const auto caller = ArdarGetTaskDataByTaskId(1);
  // The call for help has to point at the city of the very friend who sends it.
  EXPECT_EQ(GetSampleMap().FindUnitAt(*caller->point)->city->pid, caller->friend_->playerId);
  const auto goal = [](int task) { return GetSampleMap().FindUnitAt(*ArdarGetTaskDataByTaskId(task)->point)->id; };
  for (const auto& [task, order] : {std::pair(2, "gather"), {5, "attack"}}) {
    EXPECT_FALSE(isDone(task));
    Send(order, goal(task));
    EXPECT_TRUE(isDone(task)) << order;
    Do("radar claim " + std::to_string(task));  // makes room for the next one
  }
  // The nearest pack, whether or not it stands at the point of the task.
  Send("attack", Find([](const SLGUnitData& unit) { return unit.monster && unit.monster->cfgId == 1; }));
  EXPECT_TRUE(isDone(4)) << "any pack of that level will do";
}

TEST_F(MapRoadsTest, AFoundedAllianceBeginsAnew) {
  // Opens the list of rallies first, so the count is taken from what the server has just sent, and
  // goes home afterwards.
  const auto countRallies = [this] {
    Do("tap junqing");
    Do("home");
    return std::ranges::count_if(gSLGData.slgMilitary, [](const auto& entry) {
      return entry.second->march->action == SLGAtkType::rally;
    });
  };
  // There have to be rallies now, or the 0 at the end would prove nothing.
  EXPECT_GT(countRallies(), 0);
  SendRequest(CorpsQuitRequest(), [](const EmptyReply*) {});
  // Quitting has to be answered before the new alliance is founded.
  Do("wait 1");
  SendRequest(CorpsFoundRequest{.name = "Grey Foxes"}, [](const CorpsFoundReply*) {});
  Do("wait 1");
  // The handlers above ignore the replies, so the login tells the layer about the new alliance.
  Do("login");
  EXPECT_NE(Do("alliance").find("Grey Foxes, 1 of 30 members"), std::string::npos);
  EXPECT_NE(Do("alliance").find("asking for help: 0, techs: 2, gifts to claim: 0"), std::string::npos);
  Do("scene 15");
  EXPECT_EQ(countRallies(), 0);
  EXPECT_NE(Do("place tip " + ToText(*gSLGData.selfUnitId)).find("Grey Foxes"), std::string::npos);
}

TEST_F(MapRoadsTest, TheReminderLeadsFromTheCityToAStronghold) {
  Do("login");
  Do("remind opened");
  Do("tap queren");
  Do("tap go @1");
  // The button has to change the map as well, from the city to the one with the strongholds.
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_SLG_CAPITAL);
  EXPECT_TRUE(GetSampleMap().FindUnitAt({155, 155})->capitalBuilding);
}

}  // namespace
