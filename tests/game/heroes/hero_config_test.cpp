/*
 * Checks three lookups in the config tables: the skin a hero wears, the skill level his weapon
 * allows and the name of his card frame. Each test defines small tables and asks for values with
 * and without a matching row.
 */
#include <gtest/gtest.h>

#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_weapon.h"
#include "game/icons/hero_icons.h"
#include "host/config_table.h"

namespace {

class HeroConfigTest : public testing::Test {
 protected:
  HeroConfigTest() {
    TD.Reset(false);
    ClearHeroData();
  }
};

TEST_F(HeroConfigTest, AHeroWithoutASkinWearsTheFirstOfItsModel) {
  TD.Define("ct_hero_skin", "id,hero_id,order\n31,1001,2\n32,1001,1\n33,1002,1");
  const auto wearing = [](std::int64_t skinId, std::int64_t modelId) {
    return GetHeroCurSkinId(MakeRef<HeroRecord>(HeroRecord{.modelId = modelId, .skinId = skinId}));
  };
  // Skin 32 has order 1 and wins over 31, although its row comes later.
  EXPECT_EQ(wearing(0, 1001), 32);
  EXPECT_EQ(wearing(31, 1001), 31);
  EXPECT_EQ(wearing(0, 1003), 0);  // a model without skins
  EXPECT_EQ(GetHeroCurSkinId(nullptr), 0);
  EXPECT_TRUE(IsHeroHaveSKin(1001));
  // A single skin leaves no choice and doesn't count; model 1001 has two.
  EXPECT_FALSE(IsHeroHaveSKin(1002));
  EXPECT_EQ(GetHeroSkinCfgsById().size(), 3u);
}

TEST_F(HeroConfigTest, TheWeaponRaisesOnlyTheFirstSkill) {
  TD.Define("ct_hero", "id,skill1_id\n1001,71");
  TD.Define("ct_hero_exclusive_weapon", "id,hero_id,level,skill1_max_lv\n1,1001,1,2\n2,1001,2,5");
  EXPECT_EQ(GetHeroWeaponUpSkill(71, 1001, 2), 5);
  // Skill 72 isn't the skill1_id of the hero, and weapon level 0 has no row, so both give 0.
  EXPECT_EQ(GetHeroWeaponUpSkill(72, 1001, 2), 0);
  EXPECT_EQ(GetHeroWeaponUpSkill(71, 1001, 0), 0);
}

TEST_F(HeroConfigTest, TheFrameTellsAwakenedHeroesApart) {
  TD.Define("ct_hero_color", "id,quality,star,awake,skin\n1,5,3,0,red\n2,5,3,1,red_awake");
  EXPECT_EQ(GetHeroCardFrameSkinName(5, 3), "red");
  EXPECT_EQ(GetHeroCardFrameSkinName(5, 3, true), "red_awake");
  // Without a row for the star the name is empty.
  EXPECT_EQ(GetHeroCardFrameSkinName(5, 4), "");
}

}  // namespace
