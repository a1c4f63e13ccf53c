/*
 * Checks the store behind the map: updates go in as the server would send them, and the tests read
 * back gSLGData, the lookup functions and the events posted. The tests share that global store,
 * DataPlayer and the server clock, so the fixture clears the store before it sets the own player
 * and the current map. Many cases feed several updates in a row, and each expectation builds on
 * what the earlier ones left behind.
 */
#include "game/slg/data_slg.h"

#include <limits>

#include "game/common/enums.h"
#include "game/player/data_player.h"
#include "game/slg/enums.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kOwn = 7, kOther = 8;

class SLGStoreTest : public GameTest {
 protected:
  SLGStoreTest() {
    ClearSLGData();
    DataPlayer.id = kOwn;
    gSLGData.mapId = 1;
    // The coordinates match the own city's first place in the tests, so that its first arrival
    // doesn't count as a move.
    gSLGData.mapDesc = {{1, {.type = "union", .coord = TilePoint{5, 5}}}};
  }

  // Each call makes a new record, even for the same id, so a test can tell the old record of a
  // unit from its new one.
  static Ref<SLGUnitData> City(std::int64_t id, std::int64_t owner, TilePoint point) {
    SLGUnitData unit;
    unit.id = id;
    unit.type = SLGObjectType::city;
    unit.point = point;
    unit.city = MakeRef(SLGCity{.pid = owner});
    return MakeRef<SLGUnitData>(unit);
  }
  // A target of 0 leaves the march without a city to attack; otherwise the target is the player
  // whose city it is.
  static Ref<SLGMarchData> March(std::int64_t id, std::int64_t sender, std::string_view action = SLGAtkType::attack,
                                 std::int64_t target = 0) {
    SLGMarchData march;
    march.id = id;
    march.senderId = sender;
    march.action = action;
    march.state = SLGTroopState::marching;
    march.player = MakeRef(PlayerSimpleRecord{.playerId = sender});
    if (target != 0) march.city = SLGTarget{.pid = target};
    return MakeRef<SLGMarchData>(march);
  }
  // A duration above 0 makes the march gather from now on. This is written into the march passed
  // in, which the military record shares with the caller.
  static Ref<SLGMilitaryData> Military(const Ref<SLGMarchData>& march, int joiners = 0, std::int64_t duration = 0) {
    SLGMilitaryData military;
    military.march = march;
    military.joiner.resize(joiners);
    if (duration > 0) march->assembling = SLGStay{.timing = {host::clocks.serverTime, duration}};
    return MakeRef<SLGMilitaryData>(military);
  }
};

// Entries for a boss or a building have no military record and show up as 0.
std::vector<std::int64_t> MarchIds(const std::vector<SLGMilitaryEntry>& entries) {
  std::vector<std::int64_t> ids;
  for (const SLGMilitaryEntry& entry : entries) ids.push_back(entry.military ? entry.military->march->id : 0);
  return ids;
}

}  // namespace

TEST_F(SLGStoreTest, UnitsThatMoveLeaveTheirOldRecordBehind) {
  const auto before = City(1, kOther, {10, 10});
  UpdatePartSLGUnit({before, City(2, kOther, {20, 20})});
  EXPECT_TRUE(gSLGData.deletePosUnits.empty());

  // City 1 moves and city 2 is sent again at the same place, so just the record of city 1 is kept
  // for deletion. It is the old object itself, while the lookup already gives the new one.
  UpdatePartSLGUnit({City(1, kOther, {12, 10}), City(2, kOther, {20, 20})});
  ASSERT_EQ(gSLGData.deletePosUnits.size(), 1u);
  EXPECT_EQ(gSLGData.deletePosUnits[0], before);
  EXPECT_EQ(GetSLGUnitById(1)->point, (TilePoint{12, 10}));

  constexpr int kFar = std::numeric_limits<int>::max();
  // Both places are dropped, one beyond the far edge and one below zero, so the id stays unknown.
  UpdatePartSLGUnit({City(9, kOther, {kFar, 5}), City(9, kOther, {5, -kFar})});
  EXPECT_FALSE(GetSLGUnitById(9));  // on no map

  SLGUnitData flag;
  flag.id = 3;
  flag.type = SLGObjectType::kvkFlag;
  UpdatePartSLGUnit({MakeRef<SLGUnitData>(flag)}, true);
  EXPECT_TRUE(IsForceUpdateSLGUnit(3));
  // The mark lasts until the unit comes again without the force argument.
  UpdatePartSLGUnit({MakeRef<SLGUnitData>(flag)});
  EXPECT_FALSE(IsForceUpdateSLGUnit(3));
}

TEST_F(SLGStoreTest, TheOwnCityMovesTheMapsDescription) {
  UpdatePartSLGUnit({City(1, kOwn, {5, 5})});
  EXPECT_FALSE(gSLGData.isSelfMoveCity);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_self_city_pos_update), 1);
  // One tile away from the described (5, 5): the move is noted and the description follows the
  // city.
  UpdatePartSLGUnit({City(1, kOwn, {6, 5})});
  EXPECT_TRUE(gSLGData.isSelfMoveCity);
  EXPECT_EQ(GetCurrentSLGMapDesc()->coord, (TilePoint{6, 5}));
  EXPECT_EQ(gSLGData.selfUnitId, 1);

  gSLGData.mapDesc.clear();
  // With no map description left the own city must still be recognised, here under a new id. The
  // event has now been posted twice over three updates.
  UpdatePartSLGUnit({City(4, kOwn, {7, 5})});
  EXPECT_EQ(gSLGData.selfUnitId, 4);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_self_city_pos_update), 2);
}

TEST_F(SLGStoreTest, AMarchThatComesBackStaysOnTheMap) {
  UpdateSLGMarch({March(1, kOwn), March(2, kOther), March(3, kOther)});
  UpdateSLGMarchRemoved({1, 2}, true);
  EXPECT_TRUE(GetSLGMarchById(1));  // the player's own is still known
  EXPECT_FALSE(GetSLGMarchById(2));
  // The list names what is still in view. March 3 is missing from it and joins the removed ones,
  // while 1 stays there from the explicit removal although it is listed.
  UpdateSLGMarchCompare({1});
  EXPECT_EQ(gSLGData.marchRemoved, (std::vector<std::int64_t>{1, 2, 3}));

  // A march that is sent again leaves the removed list. Without the second argument the pending
  // updates are replaced, so the three from the start are gone.
  UpdateSLGMarch({March(2, kOther)});
  EXPECT_EQ(gSLGData.marchRemoved, (std::vector<std::int64_t>{1, 3}));
  EXPECT_EQ(gSLGData.updateMarchMap.size(), 1u);
  // With true the pending updates are added to, which is why march 2 is still among them.
  UpdateSLGMarch({March(3, kOther)}, true);
  EXPECT_EQ(gSLGData.marchRemoved, (std::vector<std::int64_t>{1}));
  EXPECT_TRUE(gSLGData.updateMarchMap.contains(2));

  UpdateSLGMarchCompare({1, 3});
  EXPECT_EQ(gSLGData.marchRemoved, (std::vector<std::int64_t>{1, 2}));
  // March 2 was reported in the previous comparison and is dropped now; 3 has just gone missing
  // and takes its place.
  UpdateSLGMarchCompare({1});  // the list doesn't grow from view to view
  EXPECT_EQ(gSLGData.marchRemoved, (std::vector<std::int64_t>{1, 3}));
}

TEST_F(SLGStoreTest, TheRallyPointStaysUntilItIsRemoved) {
  const auto flag = MakeRef<SLGFlag>();
  // The key -1 stands for the rally point, which is kept apart from the flags on units.
  UpdateSLGKVKFlag({{-1, flag}});
  EXPECT_EQ(gSLGData.rallyPoint, flag);
  EXPECT_TRUE(gSLGData.addUnitFlag.empty());
  // An update without -1 says nothing about the rally point and must leave it alone.
  UpdateSLGKVKFlag({{5, flag}});
  EXPECT_TRUE(gSLGData.rallyPoint);
  UpdateSLGKVKFlag({}, {5, -1});
  EXPECT_FALSE(gSLGData.rallyPoint);
  EXPECT_TRUE(gSLGData.unitFlag.empty());
  EXPECT_EQ(gSLGData.removeUnitFlag.size(), 2u);
}

TEST_F(SLGStoreTest, TheOwnPlayerIsKnownAndWearsWhatIsInUse) {
  gPlayerData.playerInfo.playerId = kOwn;
  gPlayerData.playerInfo.name = "Anna";
  gPlayerData.playerInfo.zoneId = 3;
  gPlayerData.useMarchSkin.cfgId = 44;
  EXPECT_FALSE(GetSLGPlayerById(kOther));
  // The own record is put together from gPlayerData when asked for and isn't stored, so the player
  // map stays empty.
  const auto own = GetSLGPlayerById(kOwn);
  EXPECT_EQ(own->name, "Anna");
  EXPECT_EQ(own->serverId, 3);
  EXPECT_EQ(own->curSkins.Get(SKIN_TYPE::MARCH).cfgId, 44);
  EXPECT_TRUE(gSLGData.player.empty());
}

TEST_F(SLGStoreTest, WarsAreListedByKindAndThoseThatGatherByJoiners) {
  Config("ct_slg_map_building", "id,name\n2101,fort");
  const auto boss = MakeRef<BossRallyData>();
  boss->bossId = 900;
  const auto left = March(13, kOther, SLGAtkType::rally);
  left->walking = SLGWalking();
  UpdateSLGMilitary(
      {{Military(March(10, kOther, SLGAtkType::rally), 3, 60), Military(March(11, kOther, SLGAtkType::rally), 5, 90),
        Military(March(12, kOther, SLGAtkType::rally), 3, 30), Military(left, 1),
        Military(March(14, kOther, SLGAtkType::attack, 99)), Military(March(15, kOther, SLGAtkType::attack, kOwn)),
        Military(March(16, kOther, "join"))},
       {boss},
       {{.bid = 77, .cfgId = 2101}}},
      true);
  const auto wars = GetSLGMilitary();
  // Building and boss come first, both without a march. Of those that gather, 11 leads with 5
  // joiners; 12 and 10 have 3 each, and 12 goes first because it ends after 30 seconds, not 60.
  // March 13 has already set out and follows them, then the plain attack 14.
  EXPECT_EQ(MarchIds(wars), (std::vector<std::int64_t>{0, 0, 11, 12, 10, 13, 14}));
  EXPECT_EQ(wars[0].buildingCfg->strValue("name"), "fort");
  EXPECT_EQ(wars[1].boss, boss);
  EXPECT_EQ(wars[2].militaryState, 5);
  EXPECT_EQ(wars[2].military->endTime, 90);
  EXPECT_EQ(wars[5].militaryState, 2);
  // The attack on the own city is listed here instead of among the wars above; the "join" march 16
  // is in neither list.
  EXPECT_EQ(MarchIds(GetSLGMilitary2()), (std::vector<std::int64_t>{15}));

  // One list of ids serves all three kinds: a march id, a building's bid and a bossId.
  UpdateSLGMilitaryRemoved({11, 77, 900});
  EXPECT_EQ(MarchIds(GetSLGMilitary()), (std::vector<std::int64_t>{12, 10, 13, 14}));
}

TEST_F(SLGStoreTest, AnAttackOnTheOwnCityAlertsInRed) {
  UpdateSLGMilitary({{Military(March(1, kOther, SLGAtkType::attack, kOwn)),
                      Military(March(2, kOther, SLGAtkType::reinforce, kOwn))}});
  UpdateSLGWarningTips();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_warning_red), 1);
  // With the attack gone, the reinforcement that remains still alerts, but in blue.
  UpdateSLGMilitaryRemoved({1});
  UpdateSLGWarningTips();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_warning_blue), 1);
  // The reinforcement is still on its way, yet with isWarning off the alert is taken down instead
  // of posted again.
  gSLGData.isWarning = false;
  UpdateSLGWarningTips();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_warning_blue), 1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_warning_remove), 1);
}

TEST_F(SLGStoreTest, EachTaskGroupShowsTheNextTask) {
  Config("ct_slg_kvk_task", "id,group,order,para2,para3\n2,1,2,10,0\n1,1,1,5,0\n3,2,1,0,0\n4,3,1,0,100");
  // Scores are kept by group and claims by task id. Group 1 has 7 of the 5 that task 1 needs, so
  // it can be claimed (1); group 3 has 99 of 100 and is under way (2); task 3 is claimed (3) but
  // stays, as its group has no further task. The list runs in order of these states.
  UpdateSLGKVKTask({.selfScore = {{1, 7}}, .alliScore = {{3, 99}}, .claimed = {3}});
  const auto shown = [] {
    std::vector<std::pair<std::int64_t, int>> tasks;
    for (const auto& entry : gSLGData.kvkTaskData) {
      tasks.emplace_back(entry.kvkTaskCfg->intValue("id"), entry.taskState);
    }
    return tasks;
  };
  EXPECT_EQ(shown(), (std::vector<std::pair<std::int64_t, int>>{{1, 1}, {4, 2}, {3, 3}}));
  EXPECT_TRUE(IsShowSLGKVKTaskRedPoint());
  // Claiming task 1 brings up task 2 by its order column, and 7 of 10 isn't enough. Nothing is
  // claimable any more, so the red point goes.
  UpdateSLGKVKTask({.selfScore = {{1, 7}}, .claimed = {1, 3}});
  EXPECT_EQ(shown(), (std::vector<std::pair<std::int64_t, int>>{{2, 2}, {4, 2}, {3, 3}}));
  EXPECT_FALSE(IsShowSLGKVKTaskRedPoint());
}

TEST_F(SLGStoreTest, TroopsKnowTheirHeroesAndTheirWounds) {
  const auto makeTroop = [](int id, std::int64_t hero) {
    SLGTroopData troop{.troopId = id, .state = std::string(SLGTroopState::idling)};
    // The flag tells a hero from an elite: 500 sits in each troop but must not be found as a hero.
    troop.form = SLGTroopForm{.heroOrElite = {{1, {hero, true}}, {2, {500, false}}}};
    return MakeRef<SLGTroopData>(troop);
  };
  // Troop 0 is dropped and the others are sorted by id. The single update below adds troop 1 at
  // the end without sorting again.
  UpdateSLGTroop({makeTroop(3, 103), makeTroop(2, 102), makeTroop(0, 100)});
  UpdateOneSLGTroop(makeTroop(1, 101));
  ASSERT_EQ(gSLGData.troopList.size(), 3u);
  EXPECT_EQ(gSLGData.troopList[0]->troopId, 2);
  EXPECT_EQ(gSLGData.troopList[2]->troopId, 1);
  EXPECT_TRUE(HeroIsInSLGTroop(101));
  EXPECT_FALSE(HeroIsInSLGTroop(100));
  EXPECT_FALSE(HeroIsInSLGTroop(500));

  const auto troop = GetSLGTroopById(2);
  troop->state = SLGTroopState::treating;
  // Slot 1 is wounded for as long as its time runs, slot 2 through what remains although it has no
  // duration.
  troop->treating = SLGTreating{{{1, {.startAt = host::clocks.serverTime, .duration = 60, .isBadly = true}},
                                 {2, {.startAt = 0, .duration = 0, .remain = 0.5}}}};
  EXPECT_TRUE(CheckSLGIsWoundHero(2, 1));
  EXPECT_TRUE(CheckSLGIsWoundHero(2, 2));
  EXPECT_TRUE(CheckSLGFormIsWoundHero(2)->isBadly);
  EXPECT_FALSE(CheckSLGIsWoundHero(2, 3));
  EXPECT_TRUE(GetSLGTroopState(*troop).isBadly);
  // The clock counts milliseconds and the treatment seconds, so this is one second past the 60.
  // The record still says treating; the state is worked out from the time.
  host::clocks.serverTime += 61'000;
  EXPECT_FALSE(CheckSLGIsWoundHero(2, 1));
  EXPECT_FALSE(CheckSLGIsWoundHeroForForm());
  EXPECT_EQ(GetSLGTroopState(*troop).state, SLGTroopState::idling);
}

TEST_F(SLGStoreTest, DamageOfOthersIsLeftOutOfTheSimpleDisplay) {
  UpdatePartSLGUnit({City(1, kOther, {1, 1})});
  UpdateSLGMarch({March(2, kOwn), March(3, kOther)});
  gSLGData.easyMode = true;
  // Object 99 is unknown and leaves no entry. Of the damage, just that of the own march 2 survives
  // in easy mode; city 1 and march 3 belong to another player.
  UpdateSLGBattleEvent({{{.objId = 1}, {.objId = 99}}, {{.objId = 1}, {.objId = 2}, {.objId = 3}}, 1});
  ASSERT_EQ(gSLGData.battleObj.size(), 1u);
  EXPECT_EQ(gSLGData.battleObj[0].tgtUnitId, 1);
  ASSERT_EQ(gSLGData.battleHurt.size(), 1u);
  EXPECT_EQ(gSLGData.battleHurt[0].objId, 2);
}
