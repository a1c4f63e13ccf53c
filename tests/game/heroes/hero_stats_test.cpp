/*
 * Checks the numbers behind a hero's health, attack, damage and power. HeroStatsTest builds them
 * from level, star, stage, skill, book, skin and VIP tables, and HeroAttributesTest adds
 * equipment, awakening, friendship and weapon tables on top of the same fixture. The tables hold
 * small round numbers, so a total can be traced back to its parts. Much of it is about rounding,
 * since health and damage are cut off while power is rounded up.
 */
#include "game/heroes/hero_stats.h"

#include "game/equip/data_equip.h"
#include "game/heroes/hero_attributes.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "tests/fixture.h"

namespace {

struct HeroStatsTest : GameTest {
  HeroStatsTest() {
    // Models 7 and 8 have the same basic values and skills. Model 8 has no cooldown, but can
    // awaken and carry a weapon.
    Config("ct_hero",
           "id,hero_id,quality,hp,atk,hp_para,atk_para,skill1_id,skill2_id,skill3_id,skill1_unlock_level,"
           "skill2_unlock_level,skill3_unlock_star,atk_count,true_cd,is_awake,awake_star,exclusive_star\n"
           "7,7,3,400,100,0.25,1.0,11,12,13,1,20,3,2,1.5,0,0,-1\n"
           "8,8,3,400,100,0.25,1.0,11,12,13,1,20,3,2,0,1,5,4");
    // The id of the level, star and stage tables is the quality, 3 for both models.
    Config("ct_hero_level",
           "id,level,hp_addition,atk_addition,skill1_level,skill2_level\n"
           "3,19,40,40,2,1\n3,25,48,48,3,1");
    Config("ct_hero_star", "id,star,hp_addition,atk_addition,skill3_level\n3,2,20,20,1\n3,3,30,30,2");
    Config("ct_hero_stage", "id,stage,hp_addition,atk_addition\n3,2,12.5,12.5");
    Config("ct_hero_skill_level",
           "id,level,hp_addition,atk_addition,power\n11,1,0,0,20\n11,2,0,0,40\n11,3,5,0,60\n12,1,0,3,30\n"
           "13,1,90,90,0\n13,2,4.1,6,1000\n21,1,10,0,1000");
    Config("ct_skin_buff", "id,hero_hp,hero_atk\n1,1,1");
    Config("ct_vip_level", "id,vip,order,buff\n1,2,1,\"1003,5\"");
    gHeroData.booksAddHpPro = gHeroData.booksAddAtkPro = 2;
    gPlayerData.vipLv = 2;
  }
  static Ref<ConfigRow> Model(std::int64_t id) { return GetHeroCfgById(id); }
};

TEST_F(HeroStatsTest, AHeroAtLevel25) {
  const auto model = Model(7);
  const HeroGrowth growth = HeroGrowth{}.AtLevel(25).AtStar(3).AtStage(2);
  const HeroStat hp = GetHeroHpValue(model, growth);
  EXPECT_EQ(hp.value, 790);
  // Additions are divided by hp_para, 0.25. Level 25 brings 48 and the first skill 5, so 400 + 53
  // / 0.25 = 612. Star and stage give 30 / 0.25 and 12.5 / 0.25, and the books 2% of 400.
  EXPECT_EQ(hp.level, 612);
  EXPECT_EQ(hp.star, 120);
  EXPECT_EQ(hp.stage, 50);
  EXPECT_EQ(hp.book, 8);
  EXPECT_EQ(hp.friendship + hp.awake + hp.skin + hp.equip + hp.weapon, 0);
  EXPECT_EQ(GetHeroSkillAddHp(790, model, growth), 32);
  // The parts are cut off one by one: 4.1% of 790 is 32, the skin's 1% is 7. The exact variant
  // gives 32.39 + 7.9.
  EXPECT_EQ(GetHeroExtraHpValue(790, model, growth), 39);
  EXPECT_NEAR(GetHeroExtraHpValue(790, model, growth, 0, true), 40.29, 1e-9);
  EXPECT_EQ(GetHeroTotalHpValue(model, growth), 829);

  const HeroStat attack = GetHeroBaseAttack(model, growth);
  EXPECT_NEAR(attack.value, 195.5, 1e-9);
  // 100 + 48 from the level + 3 from the second skill, which is open from level 20 on. Unlike
  // health, attack keeps its fractions.
  EXPECT_NEAR(attack.level, 151, 1e-9);
  EXPECT_EQ(attack.stage, 12.5);
  EXPECT_EQ(attack.book, 2);
  const HeroExtraAttack extra = GetHeroExtraAttackValue(attack.value, model, growth);
  EXPECT_NEAR(extra.value, 22.73, 1e-9);
  EXPECT_NEAR(extra.skinPart, 1.955, 1e-9);
  EXPECT_NEAR(GetHeroTotalAttackValue(model, growth), 218.23, 1e-9);

  const HeroStat damage = GetHeroSecondAtkValue(model, growth);
  const HeroExtraAttack extraDamage = GetHeroExtraSecondAtkValue(attack.value, model, growth);
  // Damage is attack * atk_count / true_cd: 195.5 * 2 / 1.5 = 260.67, cut to 260. The parts are
  // cut separately as well and add up to 259, so they can't be used to rebuild the value.
  EXPECT_EQ(damage.value, 260);
  EXPECT_EQ(damage.level, 201);
  EXPECT_EQ(damage.star, 40);
  EXPECT_EQ(damage.stage, 16);
  EXPECT_EQ(damage.book, 2);
  EXPECT_EQ(extraDamage.value, 30);
  EXPECT_EQ(extraDamage.skinPart, 2);
  EXPECT_EQ(GetHeroTotalSecondAtk(model, growth), 290);
  // 50 * 2 / 1.5 = 66.67, cut to 66.
  EXPECT_EQ(GetHeroSecondAtkValueByPro(model, 50), 66);

  // Health counts a quarter, 829 * 0.25 = 207.25, and attack in full, 218.23. The first skill adds
  // the power of its levels 1 to 3, 120, and the second 30. The sum 575.48 is rounded up.
  EXPECT_EQ(GetHeroFightValue(model, growth), 576);
  EXPECT_EQ(GetHeroFight(MakeRef(HeroRecord{.modelId = 7, .level = 25, .star = 3, .stage = 2})), 576);
  EXPECT_EQ(GetEnemyHeroFightValue(model, {.hp = 400, .attack = 10.5, .level = 25}), 261);
}

TEST_F(HeroStatsTest, SkillsCountFromTheirLevelOrStarOn) {
  EXPECT_EQ(GetEnemyHeroFightValue(Model(7), {.level = 19}), 60);  // the second skill is locked
  // The third skill opens at star 3, so star 2 adds nothing.
  EXPECT_EQ(GetHeroSkillAddHp(100, Model(7), {25, 2, 2}), 0);
  EXPECT_NEAR(GetHeroSkillAddHp(100, Model(7), {25, 3, 2}, true), 4.1, 1e-9);
  EXPECT_EQ(GetHeroHpValue(Model(7), {25, 0, 0}).star, 0);
  // Anything missing from config adds nothing, and an attack without a cooldown does no damage.
  EXPECT_EQ(GetHeroHpValue(Model(7), {99, 0, 0}).value, 408);
  EXPECT_EQ(GetEnemyHeroFightValue(Model(7), {.hp = 4, .level = 99}), 1);
  EXPECT_EQ(GetHeroTotalSecondAtk(Model(8), {25, 3, 2}), 0);
}

TEST_F(HeroStatsTest, AWholePowerStaysWhole) {
  // 100 * 1.1 lies a hair above 110 in floating point, and plain rounding up would turn that into
  // 111.
  EXPECT_EQ(GetEnemyHeroFightValue(Model(7), {.attack = 100 * 1.1, .level = 99}), 110);
}

struct HeroAttributesTest : HeroStatsTest {
  HeroAttributesTest() {
    Config("ct_hero_equipment", "id,hp_init,atk_init\n1,3,0.5");
    // A buff of kind 0 is given in hundredths, so 250 means 2.5, while kind 1 is taken as it
    // stands.
    Config("ct_hero_equipment_addition",
           "id,buff_type,buff_para,power\n1,\"1093,0\",250,100\n2,\"1094,1\",3,7\n3,\"1008,1\",50,1000");
    Config("ct_hero_equipment_resonance",
           "id,buff_id,buff_para,power\n1,\"1093,1\",2,1\n2,\"1094,0\",400,2\n3,\"1093,1\",6,4\n4,\"1094,1\",8,8\n"
           "5,\"1093,1\",99,16");
    Config("ct_hero_awake",
           "id,hero_id,type,level,power,attribute_type,attribute_value\n"
           "1,8,1,1,10,1093|1094|1093,20|3|1\n2,8,1,2,-50,1093,40\n3,8,2,7,5,1094,6\n4,8,4,1,500,1093,1000\n"
           "5,9,1,1,10,1093,20");
  }
  static Ref<HeroRecord> Hero() { return MakeRef(HeroRecord{.heroId = 8, .modelId = 8, .star = 5}); }
  // Numbers slots and pieces alike from 1, so tests can reach a piece in the cache by its slot.
  static void Wear(HeroRecord& hero, const std::vector<int>& qualities) {
    for (std::size_t i = 0; i < qualities.size(); ++i) {
      const int id = static_cast<int>(i) + 1;
      gEquipData.equipsCache[id] = MakeRef(HeroEquipRecord{.id = id, .cfgId = 1, .quality = qualities[i]});
      hero.equips[id] = id;
    }
  }
};

TEST_F(HeroAttributesTest, SixPiecesResonateAsHighAsTheLowest) {
  const auto hero = Hero();
  Wear(*hero, {5, 5, 5, 4, 6, 5});
  // The lowest quality is 4, so resonances 1 to 4 count and the fifth doesn't. They bring 2 + 6
  // for health, 400 hundredths + 8 for attack, and 1 + 2 + 4 + 8 power.
  EXPECT_EQ(GetHeroEquipAddAttr(hero, kHeroHpAttr).percent, 6 * 3 + 2 + 6);
  EXPECT_EQ(GetHeroEquipAddAttr(hero, kHeroAtkAttr).percent, 6 * 0.5 + 4 + 8);
  EXPECT_EQ(GetHeroEquipAddPower(hero), 15);
  // The hero still refers to piece 3, but it can't be found any more. Five pieces give their own
  // values and no resonance.
  gEquipData.equipsCache.erase(3);
  EXPECT_EQ(GetHeroEquipAddAttr(hero, kHeroHpAttr).percent, 5 * 3);
  EXPECT_EQ(GetHeroEquipAddPower(hero), 0);
  EXPECT_EQ(GetHeroEquipAddPower({}), 0);
}

TEST_F(HeroAttributesTest, AdditionsAreCountedWhateverTheyAddTo) {
  const auto hero = Hero();
  Wear(*hero, {1, 1});
  gEquipData.equipsCache[1]->addition = {1, 0, 3};
  // A 0 is an empty place and 99 has no row; both are skipped.
  gEquipData.equipsCache[2]->addition = {1, 2, 99};
  const HeroEquipAttr hp = GetHeroEquipAddAttr(hero, kHeroHpAttr);
  EXPECT_EQ(hp.percent, 2 * 3 + 2 * 2.5);
  ASSERT_EQ(hp.additions.size(), 3u);
  EXPECT_EQ(hp.additions.at(1).buffNum, 2);
  EXPECT_EQ(hp.additions.at(3).additionCfg->intValue("power"), 1000);
  EXPECT_EQ(GetHeroEquipAddAttr(hero, kHeroAtkAttr).percent, 2 * 0.5 + 3);
  // Addition 1 is worn twice, so 2 * 100 + 7 + 1000. The last one raises neither health nor
  // attack, yet its power counts.
  EXPECT_EQ(GetHeroEquipAddPower(hero), 1207);
  const HeroEquipSum sum = GetHeroEquipSum(hero);
  EXPECT_EQ(sum.hp, hp.percent);
  EXPECT_EQ(sum.atk, 4);
  EXPECT_EQ(sum.power, 1207);
}

TEST_F(HeroAttributesTest, AwakeningCountsFromItsStarOn) {
  const auto hero = Hero();
  hero->awakes = {{1, 2}, {4, 1}};
  EXPECT_EQ(GetHeroAwakeAddFight(Model(8), hero), 0);  // he isn't owned
  UpdateOneHeroData(hero);
  // Both levels of talent 1 add up, and an attribute named twice in a row counts twice: 20 + 1 +
  // 40. The 1000 of type 4 isn't part of it.
  EXPECT_EQ(GetHeroAwakeAddAttr(Model(8), hero, kHeroHpAttr), 61);
  // 10 + 500; the negative power of level 2 is left out.
  EXPECT_EQ(GetHeroAwakeAddFight(Model(8), hero), 510);
  hero->star = 4;
  EXPECT_EQ(GetHeroAwakeAddAttr(Model(8), hero, kHeroHpAttr), 0);
  EXPECT_EQ(GetHeroAwakeAddFight(Model(8), hero), 0);
  // Without a record all nodes count.
  EXPECT_EQ(GetHeroAwakeAddAttr(Model(8), {}, kHeroAtkAttr), 9);
  EXPECT_EQ(GetHeroAwakeAddFight(Model(8), {}), 515);
  EXPECT_EQ(GetHeroAwakeAddFight(Model(7), {}), 0);
}

TEST_F(HeroAttributesTest, FriendshipsOfAHeroOrAllTheirLevels) {
  Config("ct_hero_friendship", "id,level,addition\n5,1,\"1,10\"\n5,2,\"1,25\"\n5,4,\"1,99\"\n6,1,\"2,3\"");
  // The fixture's ct_hero has no friendship columns, so it is dropped and defined anew.
  TD.unloadTable("ct_hero");
  TD.Define("ct_hero", "id,friendship1_id,friendship2_id,friendship3_id\n9,5,6,0");
  const auto hero = Hero();
  // Without a record the highest level in an unbroken row counts: 25 of level 2. Level 4 lies
  // behind a gap, and levels replace one another.
  EXPECT_EQ(GetHeroFriendshipAddAttr(Model(9), {}, 1), 25);
  EXPECT_EQ(GetHeroFriendshipAddAttr(Model(9), {}, 2), 3);
  EXPECT_EQ(GetHeroFriendshipAddAttr(Model(9), hero, 1), 0);
  hero->friendships[5] = 1;
  EXPECT_EQ(GetHeroFriendshipAddAttr(Model(9), hero, 1), 10);
}

TEST_F(HeroAttributesTest, AWeaponsSkillsCountOnlyWhereItsLevelIsGiven) {
  Config("ct_hero_exclusive_weapon", "id,hero_id,level,attribute_type,attribute_value,skill\n1,8,1,\"1093,0\",100,21");
  const auto hero = Hero();
  hero->weaponLvl = 1;
  const auto fight = [&](const Ref<HeroRecord>& heroData, int weaponLvl) {
    return GetHeroFightValue(Model(8), {25, 2, 2}, heroData, weaponLvl);
  };
  const HeroStat hp = GetHeroHpValue(Model(8), {25, 2, 2}, hero);
  EXPECT_EQ(hp.weapon, 100);
  // 612 from the level, 80 from star 2, 50 from the stage, 8 from the books and 100 from the
  // weapon.
  EXPECT_EQ(hp.value, 850);
  EXPECT_EQ(fight(hero, 1) - fight(hero, 0), 21);  // a tenth of 850, cut off to 85, at a quarter
  hero->weaponLvl = 0;
  // Without a weapon or talents the two models are equally strong, so the missing cooldown has no
  // effect on power.
  EXPECT_EQ(fight(hero, 0), GetHeroFightValue(Model(7), {25, 2, 2}));
}

}  // namespace
