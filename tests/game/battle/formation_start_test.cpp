/*
 * Covers the line-up window that comes before a fight. The caller hands over a check for heroes
 * and the action that starts the fight; the check is asked again at each tap on the start button,
 * so the answer may change while the window is open. Wounds heal by the server's clock, and the
 * camps shown follow the state of their buildings.
 */
#include "game/battle/formation_start.h"

#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/maze/data_ore.h"
#include "game/player/data_player.h"
#include "host/data/center.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

class FormationStartTest : public GameTest {
 protected:
  FormationStartTest() {
    EnterScene();
    gPlayerData.campDataList = {
        {1, BUILDING_STATE::kBuildingState_Normal, 71},
        {2, BUILDING_STATE::kBuildingState_Build, 72},
        {3, BUILDING_STATE::kBuildingState_Normal, 73}};
  }
};

TEST_F(FormationStartTest, AFightNeedsAHeroOrTroops) {
  bool hasHero = false;
  int fights = 0;
  OpenFormationToFight({}, [&] { return hasHero; }, [&] { ++fights; });
  Tap("kaishi");
  EXPECT_EQ(fights, 0);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_no_army"});
  hasHero = true;
  Tap("kaishi");
  EXPECT_EQ(fights, 1);

  hasHero = false;
  TRBBuilding barracks;
  barracks.id = 81;
  barracks.modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;
  // The hero check still says no here, so it is the five soldiers that let the fight begin.
  barracks.armyCount = 5;
  GameScriptDataCenter.buildings = {barracks};
  Tap("kaishi");
  EXPECT_EQ(fights, 2);
}

TEST_F(FormationStartTest, AHeroWhoHealsMeanwhileCanFight) {
  // The wound starts now and lasts 60 seconds. The clock counts milliseconds and the record
  // seconds, hence the division; after 61 seconds the hero is fit.
  UpdateWoundHeroList({MakeRef(WoundedHeroRecord{5, host::clocks.serverTime / 1000, 60, 0.5})});
  int fights = 0;
  OpenFormationToFight({}, [] { return CheckHeroHaveAttackHero2(true, {{71, 5}}); }, [&] { ++fights; });
  Tap("kaishi");
  EXPECT_EQ(fights, 0);
  Run(61);
  Tap("kaishi");
  EXPECT_EQ(fights, 1);
}

TEST_F(FormationStartTest, AHeroHealsInTheOpenLineUp) {
  gHeroData.heroesCache[5] = MakeRef(HeroRecord{.heroId = 5, .modelId = 1001});
  gOreData.attackList[71] = 5;
  UpdateWoundHeroList({MakeRef(WoundedHeroRecord{5, host::clocks.serverTime / 1000, 60, 0.5})});
  // The node is fetched once and checked twice, so the open window has to update it in place.
  const auto camp = Open(EmbattleWindowParam{.emBattleType = 3})->root->At("camp1");
  EXPECT_EQ(camp->getSkin(), "healing");
  Run(61);
  EXPECT_EQ(camp->getSkin(), "ordinary");
}

TEST_F(FormationStartTest, TheLineUpOfAWarShowsItsOwnHeroes) {
  Text("loc_hero_name_1001", "Anna");
  gHeroData.heroesCache[5] = MakeRef(HeroRecord{.heroId = 5, .modelId = 1001, .level = 3});
  gOreData.attackList[73] = 5;
  const auto window = Open(EmbattleWindowParam{.emBattleType = 3});
  EXPECT_EQ(LabelOf(window, "camp1/name_label"), "loc_embattle_empty");
  EXPECT_EQ(LabelOf(window, "camp2/name_label"), "Anna");  // the camp that is being built has no place
  // Camps 71 and 73 take the first two places, so hero 5 of camp 73 stands in camp2 and the third
  // place has nothing to show.
  EXPECT_FALSE(window->root->At("camp3")->isVisible());
  EXPECT_FALSE(window->root->At("start_btn")->isVisible());
  Tap("camp", "2");
  EXPECT_TRUE(IsOpen("hero_garrison_list"));
}

}  // namespace
