/*
 * Checks the arithmetic behind a piece's attributes without a window: the current values, the
 * ranges a forging can reach and the looks that go with a quality. In the tables gear i adds i
 * tenths to a starting value and one half to the raise per level, so each expected number can be
 * worked out by hand.
 */
#include "game/equip/equip_attributes.h"

#include "game/equip/data_equip.h"
#include "game/equip/equip_quality.h"
#include "tests/fixture.h"

namespace {

struct EquipAttributesTest : GameTest {
  EquipAttributesTest() {
    Config("ct_hero_equipment", "id,hp_init,atk_init,hp_raise,atk_raise\n1,100,10,20,2");
    std::string gears = "id,quality,hp_init_addition,atk_init_addition,hp_raise_addition,atk_raise_addition\n";
    for (int i = 1; i <= 29; ++i) {
      const std::string tenth = std::to_string(i / 10.0);
      // 1 + i / 5 divides integers: gears 1 to 4 have quality 1, gears 5 to 9 quality 2, and so
      // on.
      gears += std::to_string(i) + "," + std::to_string(1 + i / 5) + "," + tenth + "," + tenth + ",0.5,0.5\n";
    }
    Config("ct_hero_equipment_gear_addition", gears);
    // The total of 8 gears reads gear_weight_8, where gains of 2 and 9 weigh nothing.
    Config("ct_hero_equipment_forge", "id,gear_add,gear_weight_8\n1,2,0\n2,4,5\n3,6,5\n4,9,0");
  }

  const HeroEquipRecord piece{.cfgId = 1, .lvl = 3, .hpGear = 5, .atkGear = 3, .totalGear = 8};
};

TEST_F(EquipAttributesTest, APieceGrowsWithItsLevelAndGears) {
  const EquipBaseAttrInfo info = GetEquipBaseAttrValue(piece);
  // 100 * 1.5 at the start and 20 * 1.5 for each of the two levels after the first.
  EXPECT_DOUBLE_EQ(info.curHp, 150 + 2 * 30);
  EXPECT_DOUBLE_EQ(info.curAtk, 13 + 2 * 3);
  EXPECT_DOUBLE_EQ(info.minHp, 110);
  // The range holds starting values, from gear 1 (100 * 1.1) to gear 15 (100 * 2.5). With the last
  // argument true it reaches to gear 29: 100 * 3.9 = 390.
  EXPECT_DOUBLE_EQ(info.maxHp, 250);
  EXPECT_DOUBLE_EQ(info.atkRaise, 3);
  EXPECT_EQ(info.curHpGearCfg->intValue("id"), 5);
  EXPECT_DOUBLE_EQ(GetEquipBaseAttrValue(piece, 1).curHp, 150);
  EXPECT_DOUBLE_EQ(GetEquipBaseAttrValue(piece, 1, true).maxHp, 390);
  EXPECT_EQ(GetEquipBaseAttrValue({.cfgId = 9}).maxHp, 0);
}

TEST_F(EquipAttributesTest, ForgingIsPreviewed) {
  const EquipAttrRange range = GetEquipAfterForgeAttrValue(piece);  // 4 to 6 gears more
  // The whole gain may go to one attribute: from gear 5 to 9 or 11, which is 190 or 210.
  EXPECT_DOUBLE_EQ(range.minHp, 190);
  EXPECT_DOUBLE_EQ(range.maxHp, 210);
  EXPECT_DOUBLE_EQ(GetEquipAfterForgeAttrValue(piece, 2).maxAtk, 19 + 3);
  const EquipAttrRange second = GetEquipForgeBaseAttrValue(piece, 2);  // gears 5 to 9
  EXPECT_DOUBLE_EQ(second.minHp, 150);
  EXPECT_DOUBLE_EQ(second.maxHp, 190);
  const EquipAttrRange first = GetEquipForgeBaseAttrValue(piece, 1);  // 3 and 4, which the first gear is beyond
  EXPECT_EQ(first.maxHp, 0);
  EXPECT_DOUBLE_EQ(first.minAtk, 13);
  HeroEquipRecord heavy = piece;
  heavy.totalGear = 30;  // nothing can come of it
  // The table has no column for 30 gears, so the range stays at zero.
  EXPECT_EQ(GetEquipAfterForgeAttrValue(heavy).maxHp, 0);
}

TEST_F(EquipAttributesTest, UnknownQualitiesLookLikeTheFirst) {
  EXPECT_EQ(GetEquipNameQualityColor(4), 0xf88c2cffu);
  EXPECT_EQ(GetEquipNameQualityRichColor(6), "{C=#ffda2b}");
  EXPECT_EQ(GetEquipGearQualityBigIconPath(5), "rich/level_label_hero_ss_11.png");
  EXPECT_EQ(GetEquipNameQualitySkin(0) + GetEquipQualitySkin(7), "greenc");
  EXPECT_EQ(GetEquipAdditionAttrColor(4), GetEquipAdditionAttrColor(1));
}

}  // namespace
