/*
 * Checks which skin a hero wears, what owned skins add, when fragments can activate or raise one,
 * and how the result is shown. The fixture defines four skins for two models, and the tests feed
 * owned skins and fragments into the global data. Attribute kinds and their numbers sit in
 * separate tables and are paired by position, so the rows of both have to be read together.
 */
#include "game/heroes/hero_skins.h"

#include "game/icons/hero_icons.h"
#include "game/items/items.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

std::string Read(const std::vector<AttrDisplayEntry>& lines) {
  std::string text;
  for (const auto& line : lines) {
    text += std::to_string(line.attrId) + ":" + line.title + ":" + line.valueStr + ":" + line.param + " ";
  }
  return text;
}

struct HeroSkinsTest : GameTest {
  HeroSkinsTest() {
    // Model 1001 has three skins. Number 32 is the default by its order of 1, not by its place in
    // the table, and it has no fragments to collect.
    Config("ct_hero_skin",
           "id,hero_id,order,shard_id,model_name,attribute_list,soldier_attribute\n"
           "31,1001,2,501,tank_b.ani,\"1093,0|1094,0\",\"1008,1,201\"\n"
           "32,1001,1,-1,tank.ani,\"1093,0|1094,1|1095,7\",\n"
           "33,1002,1,502,jeep.ani,\"1093,0\",\n"
           "34,1001,3,503,tank_c.ani,\"1093,0\",");
    // Levels are listed out of order, and skin 34 has no row at all, which later tests rely on.
    Config("ct_hero_skin_level",
           "id,level,shard_num,attribute_num,soldier_attribute_num\n"
           "31,2,20,1500|7,5\n31,1,10,50|3,4\n32,1,0,100|2.5|9,\n33,1,10,70,");
    Text("bufftype_desc_1093", "Health");
    // The leading space separates the text from the name of the troops put before it.
    Text("bufftype_desc_1094", "Attack");
    Text("bufftype_desc_1008", " attack");
  }
  static Ref<HeroSkinRecord> Own(std::int64_t id, int level) { return MakeRef(HeroSkinRecord{id, level}); }
  static std::int64_t Wearing(std::int64_t skinId, std::int64_t modelId) {
    return GetHeroCurSkinId(MakeRef(HeroRecord{.modelId = modelId, .skinId = skinId}));
  }
};

TEST_F(HeroSkinsTest, AHeroWithoutASkinWearsTheFirstOfItsModel) {
  EXPECT_EQ(Wearing(0, 1001), 32);
  EXPECT_EQ(Wearing(31, 1001), 31);
  EXPECT_EQ(Wearing(0, 1003), 0);  // a model without skins
  EXPECT_EQ(GetHeroCurSkinId(nullptr), 0);
  EXPECT_TRUE(IsHeroHaveSKin(1001));
  // Model 1002 has a single skin, and that doesn't count as having skins.
  EXPECT_FALSE(IsHeroHaveSKin(1002));
  EXPECT_EQ(GetHeroSkinCfgsById().size(), 4u);
}

TEST_F(HeroSkinsTest, OwnedSkinsAddToAllHeroesOfTheirModel) {
  EXPECT_EQ(GetHeroSkinTotalAttr(1001, 1093), 0);
  UpdateHeroesData({});
  EXPECT_EQ(GetHeroSkinTotalAttr(1001, 1093), 100);  // everybody has the default skin
  UpdateHeroSkinList({Own(31, 1)});
  EXPECT_EQ(GetHeroSkinTotalAttr(1001, 1093), 150);
  // Kinds 0 and 1 are added alike: 2.5 from the default skin and 3 from skin 31. Kind 7 is left
  // out.
  EXPECT_EQ(GetHeroSkinTotalAttr(1001, 1094), 5.5);
  EXPECT_EQ(GetHeroSkinTotalAttr(1001, 1095), 0);  // of an unknown kind
  EXPECT_EQ(GetHeroSkinTotalAttr(1002, 1093), 0);
  UpdateHeroSkinList({Own(31, 2), Own(34, 1), Own(99, 1)});  // one without levels, one that nobody knows
  // Level 2 replaces level 1 instead of adding to it: 1500 + 100 of the default skin.
  EXPECT_EQ(GetHeroSkinTotalAttr(1001, 1093), 1600);
}

TEST_F(HeroSkinsTest, FragmentsActivateAndRaise) {
  UpdateHeroSkinList({});
  const auto read = [] {
    std::string text;
    for (const auto& entry : GetHeroSkinList(1001)) {
      text += std::to_string(entry.cfg->intValue("id")) + (entry.unlock ? "owned " : "") + (entry.isUp ? "up " : "") +
              (entry.isActive ? "active " : "") + " ";
    }
    return text;
  };
  // The list follows the order column: 32, 31, 34.
  EXPECT_EQ(read(), "32owned  31 34active  ");  // without levels it costs nothing
  ModifyItemNum(501, 10);
  EXPECT_EQ(read(), "32owned  31active  34active  ");
  EXPECT_FALSE(IsShowHeroSkinRed(1002));
  UpdateHeroSkinList({Own(31, 1), Own(34, 1)});
  // Owning the skins took no fragments, so 10 are still held, but level 2 of skin 31 costs 20.
  EXPECT_FALSE(IsShowHeroSkinRed(1001));
  ModifyItemNum(501, 10);
  EXPECT_TRUE(GetHeroSkinById(31)->isUp);
  UpdateHeroSkinList({Own(31, 2)});
  // There is no level 3, so fragments no longer matter.
  EXPECT_FALSE(GetHeroSkinById(31)->isUp);
  EXPECT_FALSE(GetHeroSkinById(99));

  for (const int state : {1, 2, 3}) {
    OpenHeroSkinActOrUpView({.skinSelectId = 31, .state = state, .skinLevel = 2});
    // Nothing closes the first view between passes, so it is still open when state 3 brings up the
    // second.
    EXPECT_EQ(IsOpen("hero_skin_active"), state >= 1);
    EXPECT_EQ(IsOpen("hero_skin_up"), state == 3);
  }
}

TEST_F(HeroSkinsTest, AttributesReadAsLines) {
  const std::vector<std::string> entries = {"1093,0", "1094,1", "1094,2,x"}, values = {"1500", "5", "9"};
  // Kind 0 gets a sign and thousands separators, kind 1 a percent sign. An entry with a third part
  // shows that part and no value.
  EXPECT_EQ(Read(GetCommonAttrStr(entries, values)), "1093:Health:+1,500: 1094:Attack:+5%: 1094:Attack::x ");
  EXPECT_EQ(Read(GetCommonAttrStr(entries, values, true)), "1093:Health:1500: 1094:Attack:5: 1094:Attack::x ");

  Config("ct_country_model", "id,usa_army_country_id\n201,9");
  // The troop name is found in steps: model 201, its country 9 for nation 1, then the text
  // "Tanks".
  Config("ct_new_army_country", "id,namekey\n9,loc_tanks");
  Text("loc_tanks", "Tanks");
  DataPlayer.nation = 1;
  const auto skin = GetHeroSkinCfgById(31);
  EXPECT_EQ(Read(GetHeroCurSkinAttr(skin, 2)), "1093:Health:+1,500: 1094:Attack:+7: 1008:Tanks attack:+5%:201 ");
  EXPECT_EQ(Read(GetHeroCurSkinAttr(GetHeroSkinCfgById(33), 1)), "1093:Health:+70: ");
  // Levels 0 and 3 have no row and give no lines; a sum of 0 proves it for both.
  EXPECT_EQ(GetHeroCurSkinAttr(skin, 0).size() + GetHeroCurSkinAttr(skin, 3).size(), 0u);
}

TEST_F(HeroSkinsTest, OnlyTheDefaultLookChangesWithTheWeapon) {
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n20,1,1,1");
  Config("ct_hero", "id,exclusive_star\n1001,5");
  Config("ct_hero_exclusive_weapon", "id,hero_id,level,skin_model\n1,1001,1,tank_gold.ani");
  const auto look = [](std::int64_t skinId, int star, int weaponLvl) {
    return GetHeroSkinAni(MakeRef(HeroRecord{.modelId = 1001, .star = star, .skinId = skinId, .weaponLvl = weaponLvl}));
  };
  // The golden look needs the default skin, worn or implied, plus star 5 and a weapon level. The
  // last three checks each take one of these away.
  EXPECT_EQ(look(0, 5, 1), "tank_gold.ani");
  EXPECT_EQ(look(32, 5, 1), "tank_gold.ani");
  EXPECT_EQ(look(32, 5, 0), "tank.ani");
  EXPECT_EQ(look(32, 4, 1), "tank.ani");
  EXPECT_EQ(look(31, 5, 1), "tank_b.ani");
}

TEST_F(HeroSkinsTest, TheFrameTellsAwakenedHeroesApart) {
  Config("ct_hero_color", "id,quality,star,awake,skin\n1,5,3,0,red\n2,5,3,1,red_awake");
  EXPECT_EQ(GetHeroCardFrameSkinName(5, 3), "red");
  EXPECT_EQ(GetHeroCardFrameSkinName(5, 3, true), "red_awake");
  // No row fits star 4, so the name is empty rather than that of a lower star.
  EXPECT_EQ(GetHeroCardFrameSkinName(5, 4), "");
}

}  // namespace
