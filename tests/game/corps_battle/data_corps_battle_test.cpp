#include "game/corps_battle/data_corps_battle.h"

#include "tests/fixture.h"

TEST_F(GameTest, LegionWarBonusStopsAtTheFirstLevelOutOfReach) {
  Config("ct_corps_war_addition", "id,pos_need,addition\n1,3,5\n2,8,10\n3,6,15");
  const auto levelFor = [](int stage, bool isCombatant, int points) {
    ClearCorpsBattleData();
    gCorpsBattleData.stage = stage;
    gCorpsBattleData.isCombatant = isCombatant;
    gCorpsBattleData.occupyPointNum = points;
    return GetBenefitsLevel();
  };
  EXPECT_EQ(levelFor(4, true, 2), 0);
  EXPECT_EQ(levelFor(4, true, 3), 1);
  EXPECT_EQ(levelFor(5, true, 7), 1);  // level 3 would be in reach
  EXPECT_EQ(levelFor(6, true, 8), 3);
  EXPECT_EQ(levelFor(3, true, 8), 0);
  EXPECT_EQ(levelFor(7, true, 8), 0);
  EXPECT_EQ(levelFor(5, false, 8), 0);
}
