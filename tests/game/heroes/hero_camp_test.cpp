/*
 * Checks which heroes stand in the camps as attackers and defenders, and who is told when that
 * changes. Camp records live in gPlayerData, as a list and as a cache by building id, while the
 * line-ups of the other battles are maps from camp to hero in their own global tables. The tests
 * fill these tables, call one operation, then compare the tables and the posted events. One event
 * is for the host and another for the windows, and several tests check that just the right one is
 * posted.
 */
#include "game/heroes/hero_camp.h"

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/heroes/camp_messages.h"
#include "game/heroes/data_hero.h"
#include "game/maze/data_ore.h"
#include "game/player/data_player.h"
#include "host/commands.h"
#include "host/data/center.h"
#include "tests/fixture.h"

namespace {

constexpr int kToHost = EVENT_TYPE::e_event_ctype_garrison_herodata_to_player;
constexpr int kToWindows = EVENT_TYPE::e_event_type_player_garrison_update;

struct HeroCampTest : GameTest {
  HeroCampTest() {
    ClearTables();
    for (const std::int64_t id : {1, 2, 3}) {
      gHeroData.heroesCache[id] =
          MakeRef(HeroRecord{.heroId = id, .modelId = 300 + id, .level = 10, .star = 2, .stage = 3});
    }
    Forget();
  }
  // The tables are global and outlive the fixture, so they are emptied before and after each test.
  ~HeroCampTest() override { ClearTables(); }

  static void ClearTables() {
    ClearHeroData();
    gCorpsBattleData.attackList.clear();
    gCorpsBattle4Data.attackList.clear();
    gOreData.attackList.clear();
  }
  // Writes to the cache directly, so the camp slots keep their old values until an update function
  // is called.
  static void Wound(std::int64_t heroId) {
    gHeroData.woundHeroesCache[heroId] = MakeRef(WoundedHeroRecord{heroId, 500, 60, 0.4});
  }
  static void Heal(std::int64_t heroId) { gHeroData.woundHeroesCache.erase(heroId); }
  static Ref<HeroCampRecord> Camp(std::int64_t bid, std::int64_t attacker, std::int64_t defender) {
    return MakeRef(HeroCampRecord{bid, attacker, defender});
  }
  // A camp in the normal state; the tests for free and empty camps rely on it being finished.
  static void Build(std::int64_t id) {
    TRBBuilding camp;
    camp.id = id;
    camp.modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_MarshalCenter;
    camp.state = BUILDING_STATE::kBuildingState_Normal;
    GameScriptDataCenter.buildings.push_back(camp);
  }
};

TEST_F(HeroCampTest, TheHostGetsEveryHeroAsHeIs) {
  // The list is given out of order on purpose: garrisonList keeps 12, 11, 13, whereas the
  // attackers come back sorted by building id. Hero 1 attacks in camp 12 and defends in 11, and
  // hero 9 isn't owned.
  GetPlayerGarrisonHeroList({Camp(12, 1, 0), Camp(11, 2, 1), Camp(13, 9, 0)});
  EXPECT_EQ(CountPosted(kToHost), 0);
  const auto attackers = GetAttackHeroList();
  ASSERT_EQ(attackers.size(), 3u);
  EXPECT_EQ(attackers[0].buildId, 11);
  EXPECT_EQ(attackers[1].attackHeroData.heroDataId, 301);
  EXPECT_EQ(attackers[1].attackHeroData.heroStage, 3);
  EXPECT_EQ(attackers[1].attackHeroData.hpPercent, 1);
  // The slot stays in the list with an empty hero, so the host still gets an entry for camp 13.
  // Defenders differ: the camps without one are left out, which leaves a single entry.
  EXPECT_EQ(attackers[2].attackHeroData.heroId, 0);  // no longer held
  ASSERT_EQ(GetGarrisonDefenseList().size(), 1u);

  // A hero in two slots is recreated in both, and the host is told once.
  const auto held = gPlayerData.garrisonList[0];
  Wound(1);
  gHeroData.heroesCache[1]->level = 11;
  UpdateGarrisonHeroDataByHeroId(1);
  // The record held since before the update shows the new values, so the hero data is replaced
  // inside the same record.
  EXPECT_EQ(held->attackHeroData.heroLv, 11);
  EXPECT_EQ(held->attackHeroData.hpPercent, 0.4);
  EXPECT_EQ(held->attackHeroData.startAt, 500);
  EXPECT_EQ(held->attackHeroData.duration, 60);
  EXPECT_EQ(GetGarrisonDefenseList()[0].defenseHeroData.heroLv, 11);
  EXPECT_EQ(CountPosted(kToHost), 1);
  UpdateGarrisonHeroDataByHeroId(3);  // in no slot
  // The host is told even when the hero stands nowhere.
  EXPECT_EQ(CountPosted(kToHost), 2);

  Heal(1);
  // Refreshes all slots at once but posts nothing to the host, unlike the update of a single hero.
  UpdateGarrisonHeroListData();
  EXPECT_EQ(held->attackHeroData.hpPercent, 1);
  EXPECT_EQ(CountPosted(kToHost), 2);
}

TEST_F(HeroCampTest, WhereAHeroStands) {
  GetPlayerGarrisonHeroList({Camp(11, 1, 2), Camp(12, 3, 1), Camp(13, 0, 0), Camp(14, 0, 2)});
  EXPECT_EQ(CheckHeroIsGarrisonInCamp(1), CAMP_GARRISON::BOTH);
  EXPECT_EQ(CheckHeroIsGarrisonInCamp(2), CAMP_GARRISON::DEFENSE);
  EXPECT_EQ(CheckHeroIsGarrisonInCamp(3), CAMP_GARRISON::ATTACK);
  EXPECT_EQ(CheckHeroIsGarrisonInCamp(4), CAMP_GARRISON::NONE);
  // Empty slots hold 0, so id 0 must not be looked up as if it were a hero.
  EXPECT_EQ(CheckHeroIsGarrisonInCamp(0), CAMP_GARRISON::NONE);
  // 2 stands for a camp with neither attacker nor defender. A camp with just a defender gives 0,
  // and so does an unknown one.
  EXPECT_EQ(CheckHeroCampGarrisonState(13), 2);
  EXPECT_EQ(CheckHeroCampGarrisonState(14), 0);
  EXPECT_EQ(CheckHeroCampGarrisonState(99), 0);
}

TEST_F(HeroCampTest, WhoCanAttack) {
  EXPECT_FALSE(CheckHeroCampHaveAttackHero());
  GetPlayerGarrisonHeroList({Camp(11, 1, 3), Camp(12, 2, 0), Camp(13, 0, 3)});
  gCorpsBattleData.attackList = {{11, 0}, {12, 2}};
  gOreData.attackList = {{11, 1}};
  gCorpsBattle4Data.attackList = {{11, 3}};
  // One attacker without a wound is enough: with hero 1 wounded, hero 2 can still go. Type 1
  // follows the attackers of the camps, 2 gCorpsBattleData, 3 gOreData and 8 gCorpsBattle4Data.
  // Hero 1 is in the first and third of these, which gives "13". Hero 3 defends two camps, but his
  // wound shows for type 8 alone, where he attacks.
  const struct {
    std::vector<std::int64_t> wounded;
    bool canAttack;
    std::string woundedLineUps;  // by battle type
  } cases[] = {{{}, true, ""}, {{1}, true, "13"}, {{1, 2}, false, "123"}, {{3}, true, "8"}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.woundedLineUps);
    for (const auto id : test.wounded) Wound(id);
    EXPECT_EQ(CheckHeroCampHaveAttackHero(true), test.canAttack);
    // With false, wounds are ignored, so this holds in all the cases.
    EXPECT_TRUE(CheckHeroCampHaveAttackHero(false));
    std::string woundedLineUps;
    for (int type = 0; type < 10; ++type) {
      if (CheckCampHeroIsWound(type)) woundedLineUps += std::to_string(type);
    }
    EXPECT_EQ(woundedLineUps, test.woundedLineUps);
    // The wounds would otherwise add up from case to case.
    for (const auto id : test.wounded) Heal(id);
  }
  EXPECT_FALSE(CheckHeroHaveAttackHero2(true, {}));
  // A camp entry with hero 0 counts as empty, just like a line-up without entries.
  EXPECT_FALSE(CheckHeroHaveAttackHero2(false, {{11, 0}}));
}

TEST_F(HeroCampTest, AHeroWhoIsGoneLeavesEverySlot) {
  GetPlayerGarrisonHeroList({Camp(11, 1, 2), Camp(12, 2, 1)});
  gCorpsBattleData.attackList = {{11, 1}, {12, 2}};
  gOreData.attackList = {{11, 2}, {12, 1}};
  gCorpsBattle4Data.attackList = {{11, 1}};
  gHeroData.heroesCache.erase(1);
  // The host reads the camps again in the middle of it.
  std::size_t defenders = 0;
  // The listener runs while the hero is being removed and builds the defence list anew. By then he
  // must be out of both camps: one defender is left, hero 2 in camp 11.
  EventManager.Listen(kToHost, [&](const Event&) { defenders = GetGarrisonDefenseList().size(); });
  RemoveGarrisonHero(1);
  EXPECT_EQ(defenders, 1u);
  EXPECT_EQ(CheckHeroIsGarrisonInCamp(1), CAMP_GARRISON::NONE);
  EXPECT_EQ(gPlayerData.garrisonListCache[11]->attackHeroData.heroId, 0);
  EXPECT_EQ(gCorpsBattleData.attackList, (std::map<std::int64_t, std::int64_t>{{12, 2}}));
  EXPECT_EQ(gOreData.attackList, (std::map<std::int64_t, std::int64_t>{{11, 2}}));
  // The removal takes entries out of the two lists above; the size of this one stays the same.
  EXPECT_EQ(gCorpsBattle4Data.attackList.size(), 1u);
  ASSERT_EQ(EventManager.posted.size(), 2u);
  EXPECT_EQ(EventManager.posted[0].GetEvent(), kToHost);
  // Sent for camp 11, where he attacked, and not for camp 12, where he defended. m_heroModelId
  // carries the hero id 1 here, not the model 301.
  const auto* removed = EventManager.posted[1].As<event_remove_hero>();
  ASSERT_TRUE(removed);
  EXPECT_EQ(removed->buildId, 11);
  EXPECT_EQ(removed->m_heroModelId, 1);
  // Removing hero 0 does nothing, though empty slots hold that number.
  RemoveGarrisonHero(0);
  EXPECT_EQ(EventManager.posted.size(), 2u);
}

TEST_F(HeroCampTest, CampsOfTheCityThatNobodyKnewStartEmpty) {
  GetPlayerGarrisonHeroList({Camp(30, 1, 0)});
  // Camp 30 has a record already, 12 has none, and 0 is a building without a usable id.
  for (const std::int64_t id : {0, 30, 12}) Build(id);
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  EXPECT_FALSE(CheckGarrisonAttackIsFree().free);
  Forget();
  UpdateAllHeroCampList();
  EXPECT_EQ(CountPosted(kToHost), 1);
  EXPECT_EQ(CountPosted(kToWindows), 0);
  std::string camps;
  for (const auto& camp : gPlayerData.campDataList) {
    camps += std::to_string(camp.baseIndex) + ":" + std::to_string(camp.buildId) + " ";
  }
  // Numbered from 1 in the order of the building ids, with id 0 put last.
  EXPECT_EQ(camps, "1:12 2:30 3:0 ");
  gPlayerData.campDataList.clear();
  event_trigger_event_building_up_to_level finished;
  finished.m_buildingGroupId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_MarshalCenter;
  // A finished building of this group makes the camp list be built again, with no direct call.
  PostEvent(finished.Make());
  EXPECT_EQ(gPlayerData.campDataList.size(), 3u);
  // Building 0 gets no record. The list and the cache share one object per camp, so a change
  // through either is seen in both, and camp 30 keeps its attacker.
  ASSERT_EQ(gPlayerData.garrisonList.size(), 2u);
  EXPECT_EQ(gPlayerData.garrisonList[1], gPlayerData.garrisonListCache.at(12));
  EXPECT_EQ(gPlayerData.garrisonListCache.at(30)->attackHeroData.heroId, 1);

  EXPECT_FALSE(CheckGarrisonAttackIsFree().free);  // the world map is shown
  EnterScene();
  const auto game = SceneManager.GetCurScene()->GetGame();
  EXPECT_TRUE(CheckGarrisonAttackIsFree().free);
  // Back in the city, camp 12 is the one without an attacker. Once it has one, nothing is free and
  // the object id is -1.
  EXPECT_EQ(CheckGarrisonAttackIsFree().objId, game->GetBuildingByGid(1, 12)->GetObjID());
  UpdateGarrisonHeroData(12, 1, 2);
  EXPECT_FALSE(CheckGarrisonAttackIsFree().free);
  EXPECT_EQ(CheckGarrisonAttackIsFree().objId, -1);
}

TEST_F(HeroCampTest, ASlotIsSavedWithTheReply) {
  // The 2 chooses the defence slot, which goes to the server as type 1. Nothing is stored before
  // the reply, and the reply creates the record if the camp had none.
  RequestSaveCampFormation(11, 2, 3);
  EXPECT_TRUE(gPlayerData.garrisonList.empty());
  Settle();
  ASSERT_EQ(gPlayerData.garrisonList.size(), 1u);
  EXPECT_EQ(gPlayerData.garrisonList[0]->defenseHeroData.heroId, 3);
  EXPECT_EQ(gPlayerData.garrisonList[0]->attackHeroId, 0);
  EXPECT_EQ(server.Sent<SaveCampHeroRequest>()[0].type, 1);
  EXPECT_EQ(CountPosted(kToWindows), 1);
  EXPECT_EQ(CountPosted(kToHost), 1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_hero_garrison_success), 1);

  server.Refuse<SaveCampHeroRequest>();
  RequestSaveCampFormation(11, 2, 1);
  Settle();
  // A refused save leaves the former defender, 3, in place.
  EXPECT_EQ(gPlayerData.garrisonList[0]->defenseHeroId, 3);
}

TEST_F(HeroCampTest, TheTroopsOfTheAttackBarracks) {
  int called = 0;
  const auto set = [&] {
    RequestSetAttackBarracksArmyNum(21, 40, [&] { ++called; });
    Settle();
  };
  // The table is taken from the reply, not from the number asked for. Barracks 22 count as having
  // an army because they have an entry, even with 0 troops; 23 have no entry.
  server.Reply<AttackBarracksRequest>({{{21, 40}, {22, 0}}});
  set();
  EXPECT_EQ(GetArmyNumByAttackBarracksId(21), 40);
  EXPECT_TRUE(GetHasArmyByAttackBarracksId(22));
  EXPECT_FALSE(GetHasArmyByAttackBarracksId(23));
  server.Refuse<AttackBarracksRequest>();
  set();
  server.Garble<AttackBarracksRequest>();
  set();
  EXPECT_EQ(GetArmyNumByAttackBarracksId(21), 40);
  // An empty reply is still a valid one: it empties the table, though 40 was asked for. The
  // refused and the garbled reply changed nothing, called nobody and posted nothing, hence 2 calls
  // and 2 events out of four requests.
  server.Reply<AttackBarracksRequest>({});
  set();
  EXPECT_EQ(GetArmyNumByAttackBarracksId(21), 0);
  EXPECT_EQ(called, 2);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_attack_barracks_formation_update), 2);
}

}  // namespace
