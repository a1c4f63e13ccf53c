/*
 * Checks when the hero screens show a red dot. The fixture puts one hero just short of several
 * dots, and a test then changes a single condition at a time and watches the answer flip. The hero
 * field is the very record held in the global hero data, so writing to it is enough to change what
 * the functions see. Steps inside a test build on one another: items, stages and stars set earlier
 * still count later.
 */
#include "game/heroes/hero_red_points.h"

#include "game/equip/data_equip.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/hero_weapon.h"
#include "game/items/items.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

// The same ids stand as plain numbers in the ct_item rows below and have to be kept in step with
// them.
constexpr std::int64_t kExp = 130110001, kStageItem = 140410001, kShard = 501;

struct HeroRedPointTest : GameTest {
  HeroRedPointTest() {
    Config("ct_hero",
           "id,hero_id,quality,up_star,shard_exchange_1,is_awake,awake_star\n10,10,1,1,501,1,3\n20,20,2,0,502,0,0\n"
           "30,30,2,1,503,0,0\n40,40,2,1,504,0,0");
    Config("ct_hero_level", "id,level,exp\n1,6,200\n1,10,1");
    // Against 400 gold, stage 1 is affordable and stage 2 is not. Stage 3 is cheap on purpose, so
    // that nothing but the stage cap can hold it back.
    Config("ct_hero_stage", "id,stage,cost_res\n1,1,\"1,100\"\n1,2,\"1,500\"\n1,3,\"1,1\"");
    // Star 2 needs headquarters of level 3, which the player has, and star 3 needs level 9, which
    // he hasn't.
    Config("ct_hero_star", "id,star,base_level,self_fragment_num\n1,1,1,1\n1,2,3,20\n1,3,9,20");
    Config("ct_hero_awake", "id,hero_id,type,level,self_fragment_num\n1,10,1,1,30\n2,10,4,1,40");
    Config("ct_hero_config", "id,value\n14,20\n23,1");
    Config("ct_battle_config", "id,value\n235,2");
    Config("ct_item",
           "ID,item_para1,item_para2,item_para3\n130110001,100,0,0\n140410001,0,0,10\n501,0,10,0\n502,0,10,0\n"
           "503,0,10,0\n504,0,0.5,0");
    Config("ct_country_model", "id,type,usa_data_id\n101,2,501");
    Config("ct_new_buildings", "id,hero_level_cap,hero_stage_cap\n501,10,2\n502,10,2\n503,10,2");
    DataPlayer.nation = 1;
    DataPlayer.gold = 400;
    TRBBuilding headquarters;
    headquarters.id = 1;
    headquarters.modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base;
    headquarters.level = 3;
    GameScriptDataCenter.buildings = {headquarters};
    hero = Own(1, 10);
    hero->level = 5;
    // Hero 1 defends a camp, which the level dot depends on. LeaveCamp sends the same camp without
    // a defender.
    GetPlayerGarrisonHeroList({MakeRef(HeroCampRecord{.bid = 11, .defenseHeroId = 1})});
  }
  static Ref<HeroRecord> Own(std::int64_t id, std::int64_t modelId, int star = 1) {
    const auto owned = MakeRef(HeroRecord{.heroId = id, .modelId = modelId, .star = star});
    UpdateOneHeroData(owned);
    return owned;
  }
  static void LeaveCamp() { GetPlayerGarrisonHeroList({MakeRef(HeroCampRecord{.bid = 11})}); }
  Ref<HeroRecord> hero;
};

TEST_F(HeroRedPointTest, HeldExperienceBringsTheNextLevel) {
  EXPECT_FALSE(IsShowHeroUpgradeRedPoint(hero));
  // One item is worth 100, so 0 + 100 misses the 200 that level 6 costs. With 100 already gained
  // it fits exactly.
  ModifyItemNum(kExp, 1);
  EXPECT_FALSE(IsShowHeroUpgradeRedPoint(hero));
  hero->exp = 100;
  EXPECT_TRUE(IsShowHeroUpgradeRedPoint(hero));
  // Marking the hint as read must not put out the dot of the hero or of the HUD.
  ReadHeroUpgradeRedPointRead(1);
  EXPECT_TRUE(IsShowHeroRedPoint(hero, true));
  EXPECT_TRUE(IsShowHudHeroRedPoint());
  hero->exp = 200;
  EXPECT_FALSE(IsShowHeroUpgradeRedPoint(hero));  // he rises with the next item anyway
  hero->exp = 100;
  hero->symbiosis = true;
  EXPECT_FALSE(IsShowHeroUpgradeRedPoint(hero));
  hero->symbiosis = false;
  // Level 10 is the cap of the headquarters, and the level table ends there too.
  hero->level = 10;
  EXPECT_FALSE(IsShowHeroUpgradeRedPoint(hero));
  hero->level = 5;
  LeaveCamp();
  EXPECT_FALSE(IsShowHeroUpgradeRedPoint(hero));
  EXPECT_FALSE(IsShowHeroUpgradeRedPoint({}));
}

TEST_F(HeroRedPointTest, AStageNeedsResourcesAndMaterial) {
  EXPECT_FALSE(IsShowHeroStageRedPoint(hero));
  ModifyItemNum(140340501, 1);  // stands for a hero of star 5
  EXPECT_TRUE(IsShowHeroStageRedPoint(hero));
  ModifyItemNum(140340501, -1);
  ModifyItemNum(kStageItem, 1);
  EXPECT_TRUE(IsShowHeroStageRedPoint(hero));
  hero->stage = 1;
  EXPECT_FALSE(IsShowHeroStageRedPoint(hero));  // too dear
  hero->stage = 2;
  EXPECT_FALSE(IsShowHeroStageRedPoint(hero));  // the cap
  // The star table ends at 3, so at star 7 the cap of 2 no longer holds him back and the cheap
  // stage 3 comes into reach.
  hero->star = 7;
  EXPECT_TRUE(IsShowHeroStageRedPoint(hero));  // which counts for known stars
  GameScriptDataCenter.buildings[0].level = 1;
  EXPECT_FALSE(IsShowHeroStageRedPoint(hero));
}

TEST_F(HeroRedPointTest, FragmentsBringStarsAndTalents) {
  // Stars and talents, unlike levels, don't ask for a camp.
  LeaveCamp();
  ModifyItemNum(kShard, 19);
  EXPECT_FALSE(IsShowHeroStarRedPoint(hero));
  // Now 30 are held: enough for star 2 at 20, while the talents wait for star 3.
  ModifyItemNum(kShard, 11);
  EXPECT_TRUE(IsShowHeroStarRedPoint(hero));
  EXPECT_FALSE(IsShowHeroAwakeRedPoint(hero));
  hero->star = 2;
  EXPECT_FALSE(IsShowHeroStarRedPoint(hero));  // the headquarters are too low
  hero->star = 3;
  EXPECT_FALSE(IsShowHeroStarRedPoint(hero));  // there is no higher one
  EXPECT_TRUE(IsShowHeroAwakeRedPoint(hero));
  // With talent 1 done, 40 fragments still show nothing, because talent 4 opens when 1, 2 and 3
  // have all been raised. It then costs exactly 40.
  hero->awakes[1] = 7;
  ModifyItemNum(kShard, 10);
  EXPECT_FALSE(IsShowHeroAwakeRedPoint(hero));
  hero->awakes = {{1, 7}, {2, 7}, {3, 7}};
  EXPECT_TRUE(IsShowHeroAwakeRedPoint(hero));
  hero->awakes[4] = 1;
  EXPECT_FALSE(IsShowHeroAwakeRedPoint(hero));
  // The unlock state 3 lights the dot by itself, though no talent is left to raise.
  UpdatetHeroAwakeFirstUnlockState(10, 3);
  EXPECT_TRUE(IsShowHeroAwakeRedPoint(hero));
}

TEST_F(HeroRedPointTest, APieceThatNobodyWearsFitsAnEmptySlot) {
  hero->equips = {{1, 71}, {2, 72}, {3, 73}, {4, 74}, {5, 75}};
  EXPECT_FALSE(IsShowHeroEquipRedPoint(hero));
  // Piece 81 belongs to hero 2 and 82 to nobody, and slot 6 is the empty one.
  gEquipData.equips = {MakeRef(HeroEquipRecord{.id = 81, .heroId = 2}), MakeRef(HeroEquipRecord{.id = 82})};
  EXPECT_TRUE(IsShowHeroEquipRedPoint(hero));
  hero->equips[6] = 76;
  EXPECT_FALSE(IsShowHeroEquipRedPoint(hero));
}

TEST_F(HeroRedPointTest, BooksWaitForTheirNextStepOrTheirAwakening) {
  Config("ct_hero_collection", "id,hero_id,star\n1,10,2\n2,20,2");
  // A step is a pair of star and state, and a state of 1 is a step waiting to be taken. An
  // awakenState of 1 counts once the steps reach star 20. Model 30 has no collection row and stays
  // dark.
  const struct {
    std::int64_t modelId;
    std::vector<HeroBookStar> states;
    int awakenState;
    bool isRed;
  } cases[] = {
      {10, {}, 1, false},
      {10, {{1, 0}, {2, 1}}, 0, true},
      {10, {{1, 0}, {2, 0}}, 1, false},
      {10, {{1, 0}, {20, 0}}, 1, true},
      {10, {{1, 0}, {20, 0}}, 2, false},
      {20, {{1, 1}, {2, 0}}, 1, false},  // he can't rise, and not awaken
      {20, {{1, 0}, {2, 1}}, 0, true},
      {30, {{1, 1}}, 0, false}};
  for (const auto& [modelId, states, awakenState, isRed] : cases) {
    gHeroData.booksCache = {{modelId, MakeRef(HeroBookRecord{modelId, states, awakenState})}};
    EXPECT_EQ(IsShowCollectionRedPoint(), isRed) << modelId << " " << states.size() << " " << awakenState;
  }
}

TEST_F(HeroRedPointTest, FreeHeroesOfLowQualityCanBeComposed) {
  Own(2, 20, 3);
  Own(3, 20, 1);
  for (std::int64_t id = 4; id <= 8; ++id) Own(id, 10);
  GetHeroDataByHeroId(4)->isLock = true;
  gEmbattleData.heroArenaDefendMap[5] = true;
  const ComposeHeroes materials = GetComposeHeroes();
  // Hero 4 is locked and hero 5 defends the arena, which leaves 1, 6, 7 and 8. Hero 1 counts
  // although he is in a camp.
  EXPECT_EQ(materials.quality1, 4);
  EXPECT_EQ(materials.quality2, 2);
  std::string order;
  for (const auto& material : materials.heroes) order += std::to_string(material->heroId);
  // Lower quality comes first, then the less developed: hero 1 follows 6 to 8 with his level 5,
  // and hero 2 follows 3 with his star 3.
  EXPECT_EQ(order, "678132");
  EXPECT_FALSE(IsShowComposeRedPoint());
  gEmbattleData.heroArenaDefendMap.clear();
  // Hero 5 is free again and makes five of quality 1, where four were too few. The HUD dot doesn't
  // follow this one.
  EXPECT_TRUE(IsShowComposeRedPoint());
  EXPECT_FALSE(IsShowHudHeroRedPoint());
}

TEST_F(HeroRedPointTest, EmptySlotsAndHeroesThatCanBeWon) {
  const std::int64_t now = host::clocks.serverTime;
  // A slot that ends right now is still taken; it is open from the next moment on.
  const auto slot = MakeRef(SymbiosisSlotRecord{1, 0, now});
  gHeroData.symbiosisCache[1] = slot;
  EXPECT_FALSE(IsShowSymbiosisRedPoint());
  slot->endTime = now - 1;
  EXPECT_TRUE(IsShowSymbiosisRedPoint());
  slot->heroId = 1;
  EXPECT_FALSE(IsShowSymbiosisRedPoint());

  EXPECT_EQ(GetCanRecruitHeroModelId(), 40);  // costs less than one fragment
  Own(40, 40);
  EXPECT_EQ(GetCanRecruitHeroModelId(), 0);
  for (const std::int64_t shard : {501, 502, 503}) ModifyItemNum(shard, 10);
  // Model 10 is owned and model 20 has up_star 0, which leaves 30.
  EXPECT_EQ(GetCanRecruitHeroModelId(), 30);
}

}  // namespace
