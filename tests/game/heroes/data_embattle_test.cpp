/*
 * Checks how attack and defence formations are requested, saved and summarised, and when the
 * line-up screens should warn the player. The first fixture stores three heroes of two models, and
 * formation answers from the fake server are then read back through the query functions. The
 * second adds a city whose headquarters level limits how many buildings can exist, and changes
 * buildings, line-ups and wounds step by step. Both work on global stores, so later expectations
 * in a test depend on the steps before them.
 */
#include "game/heroes/data_embattle.h"

#include "game/common/enums.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/embattle_messages.h"
#include "game/heroes/hero_camp.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

struct EmbattleTest : GameTest {
  EmbattleTest() {
    Config("ct_hero", "id,hero_id,quality,hp,hp_para\n10,10,1,100,1\n20,20,1,7,1");
    for (const std::int64_t id : {1, 2, 3}) {
      // Heroes 1 and 2 share model 10 with 100 hp, while hero 3 has model 20 with 7 hp, so a
      // summed power shows which heroes were counted.
      UpdateOneHeroData(MakeRef(HeroRecord{.heroId = id, .modelId = id < 3 ? 10 : 20}));
    }
    // Storing heroes posts events of its own; dropping them here lets the tests count from zero.
    Forget();
  }
  int CountChanges() const { return CountPosted(EVENT_TYPE::e_event_type_hero_arena_formation_change); }
};

TEST_F(EmbattleTest, FormationsAreLoadedAndSavedWhole) {
  // The unreadable answer must still run the callback but leave the loaded flag false, so that a
  // later request can succeed.
  server.Garble<ArenaFormationsRequest>();
  int answers = 0;
  const auto back = [&] { ++answers; };
  RequestArenaList(back);
  Settle();
  EXPECT_FALSE(gEmbattleData.isRequestHeroArenaFormation);
  // Keys are slots and values hero ids. Hero 99 is not owned and adds nothing, so the attack power
  // is 100 + 7 = 107.
  server.Reply<ArenaFormationsRequest>({.attack = {{1, 1}, {4, 3}, {5, 99}}, .defend = {{2, 1}}});
  RequestArenaList(back);
  Settle();
  EXPECT_EQ(answers, 2);
  EXPECT_TRUE(gEmbattleData.isRequestHeroArenaFormation);
  EXPECT_EQ(gEmbattleData.heroArenaAttackFight, 107);
  EXPECT_TRUE(HeroIsOnHeroArenaDefend(1));
  const auto list = GetEmBattleHeroList();
  ASSERT_EQ(list.size(), 3u);
  // Hero 1 attacks from slot 1 and defends in slot 2, hence 1 * 10 + 2 = 12.
  EXPECT_EQ(list[0].atkPos * 10 + list[0].defPos, 12);
  EXPECT_EQ(list[1].atkState + list[1].defState, 0);
  EXPECT_EQ(list[1].atkPos, -1);
  EXPECT_EQ(list[2].fightPower, 7);
  EXPECT_EQ(CheckHeroIsFormationAttack(3).slot, 4);
  EXPECT_FALSE(CheckHeroIsFormationDefend(3).isIn);
  EXPECT_TRUE(CheckIsFormationSameHero(true, 20));
  EXPECT_FALSE(CheckIsFormationSameHero(false, 20));

  // Two requests but one change event: the unreadable answer announced nothing.
  EXPECT_EQ(CountChanges(), 1);
  // Saving replaces the whole defence, so hero 1 drops out although his old slot 2 isn't
  // mentioned.
  RequestSaveFormation({{1, 3}}, false, back);
  Settle();
  EXPECT_FALSE(HeroIsOnHeroArenaDefend(1));
  EXPECT_TRUE(HeroIsOnHeroArenaDefend(3));
  EXPECT_EQ(gEmbattleData.heroArenaAttackFight, 107);
  EXPECT_EQ(CountChanges(), 2);
  RequestSaveFormation({}, true, back);
  Settle();
  EXPECT_EQ(gEmbattleData.heroArenaAttackFight, 0);
  EXPECT_EQ(answers, 4);
}

// A city with headquarters and some camps, of which three are unlocked.
struct LineUpTest : EmbattleTest {
  LineUpTest() {
    Config("ct_country_model",
           "id,type,usa_data_id\n101,2,501\n" + std::to_string(kCamp) + ",2,601\n" + std::to_string(kArea) + ",2,701");
    // With headquarters at level 3, the camp thresholds 1 and 1 are reached but 4 is not, so two
    // camps can exist. The area's list 1, 9, 9, 9 allows one.
    Config("ct_new_buildings", "id,unlock_level,population\n501,,0\n601,1|1|4|9|9,0\n701,1|9|9|9,20");
    DataPlayer.nation = 1;
    Build(1, ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base, BUILDING_STATE::kBuildingState_Normal, 3);
  }
  static TRBBuilding& Build(std::int64_t id, std::int64_t group, int state, int level = 1) {
    TRBBuilding building;
    building.id = id;
    building.modelId = group;
    building.level = level;
    building.state = state;
    GameScriptDataCenter.buildings.push_back(building);
    return GameScriptDataCenter.buildings.back();
  }
  static constexpr std::int64_t kCamp = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_MarshalCenter;
  static constexpr std::int64_t kArea = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;
};

TEST_F(LineUpTest, EachUnlockedCampNeedsAHealthyAttacker) {
  constexpr int kLegionWar = 2;
  EXPECT_TRUE(CheckEmbattleHeroRedState(kLegionWar));  // two could be built
  Build(12, kCamp, BUILDING_STATE::kBuildingState_Normal);
  Build(11, kCamp, BUILDING_STATE::kBuildingState_Normal);
  // The list maps a building id to its attacker, so camp 12 still lacks one.
  gCorpsBattleData.attackList = {{11, 1}};
  EXPECT_TRUE(CheckEmbattleHeroRedState(kLegionWar));
  gCorpsBattleData.attackList[12] = 2;
  EXPECT_FALSE(CheckEmbattleHeroRedState(kLegionWar));
  EXPECT_TRUE(CheckEmbattleHeroRedState(1));  // the camps themselves are empty
  const std::int64_t now = host::clocks.serverTime / 1000;
  // The wound starts now and lasts 60 seconds, so hero 2 doesn't count as an attacker for camp 12.
  UpdateWoundHeroData(MakeRef(WoundedHeroRecord{2, now, 60}));
  EXPECT_TRUE(CheckEmbattleHeroRedState(kLegionWar));
  DeleteWoundHero(2);
  gCorpsBattleData.attackList.erase(12);
  // Index 0 is the headquarters, so index 1 is camp 12, which was built first and has just lost
  // its attacker.
  GameScriptDataCenter.buildings[1].state = BUILDING_STATE::kBuildingState_Build;
  EXPECT_FALSE(CheckEmbattleHeroRedState(kLegionWar));  // one that is being built needs nobody
}

TEST_F(LineUpTest, AssemblyAreasNeedTroops) {
  // Without a finished area there is nothing to fill, so this check stays false while the wider
  // one already reports the free building place.
  EXPECT_FALSE(IsShowBarrackRedState());
  EXPECT_TRUE(CheckEmbattleBarrackRedState());  // one could be built
  Build(21, kArea, BUILDING_STATE::kBuildingState_Normal);
  EXPECT_TRUE(IsShowBarrackRedState());
  EXPECT_TRUE(CheckEmbattleBarrackRedState());
}

}  // namespace
