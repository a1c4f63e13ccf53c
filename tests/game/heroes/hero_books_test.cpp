/*
 * Checks the hero books: which are listed, what bonus their stars give, and how awakened ones
 * raise the limits of level and stage. Config tables are defined first, then records go in
 * directly or through replies of the test server, and the getters are read back. The last test
 * does the same for the stars of player frames.
 */
#include "game/heroes/hero_books.h"

#include "game/common/enums.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_stats.h"
#include "game/player/cosmetics.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

Ref<HeroBookRecord> Book(std::int64_t modelId, std::vector<HeroBookStar> states, int awakenState = 0) {
  return MakeRef(HeroBookRecord{modelId, std::move(states), awakenState});
}

struct HeroBooksTest : GameTest {
  HeroBooksTest() {
    Config("ct_hero_collection", "id,hero_id,star\n1,10,3\n2,20,3\n3,10,2\n4,30,6\n5,40,2");
    Config("ct_hero_handbook", "id,star_level,hp_addition,atk_addition\n1,5,1,1\n2,6,2.5,3\n3,6,9,9\n4,9,4,5");
  }
  // In each pair the star comes first and its state second; state 0 counts as activated and 1
  // doesn't. Model 30 is the awakened one, with 2 as its last value.
  static std::vector<Ref<HeroBookRecord>> Books() {
    return {Book(10, {{2, 0}, {3, 0}, {4, 1}}), Book(20, {{3, 0}}), Book(30, {{6, 0}}, 2), Book(40, {{2, 1}})};
  }
};

TEST_F(HeroBooksTest, EachModelIsListedOnceAtItsLowestStar) {
  std::string listed;
  for (const auto& row : GetHeroCollectionList()) listed += std::to_string(row->intValue("id")) + " ";
  // Ordered by star, then by id. Row 3 with star 2 stands for model 10 instead of row 1 with star
  // 3, and the star 6 row of model 30 is left out.
  EXPECT_EQ(listed, "3 5 2 ");
}

TEST_F(HeroBooksTest, ActivatedStarsGiveTheBonusOfTheirSum) {
  EXPECT_EQ(GetHeroCollectionAddHpPro(), 0);
  UpdateOneHeroData(MakeRef(HeroRecord{.heroId = 1, .modelId = 50}));
  server.Reply<HeroBooksRequest>({Books()});
  int called = 0;
  RequestHeroCollection([&] { ++called; });
  Settle();
  EXPECT_EQ(called, 1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_update_hero_collection_data), 1);
  EXPECT_FALSE(IsNewGetHero(50));
  // The highest activated star of each listed book is added: 3 for model 10, 3 for model 20 and
  // none for model 40. Two rows have star_level 6, and the first of them gives the bonus, 2.5 and
  // 3.
  EXPECT_EQ(GetCurHeroCollectionStarNum(), 6);
  EXPECT_EQ(GetHeroCollectionAddHpPro(), 2.5);
  EXPECT_EQ(GetHeroCollectionAddAtkPro(), 3);
  EXPECT_EQ(GetHeroCollectionAwakeCount(), 0);  // the awakened one isn't listed
  EXPECT_EQ(GetHeroesAwakeCount(), 1);

  // Star 4 of model 10 becomes activated, so the sum is 4 + 3 = 7. The new record takes the place
  // of the old one, and the list keeps its order and size.
  UpdateOneCollectionData(Book(10, {{2, 0}, {3, 0}, {4, 0}}));
  UpdateHeroCollectionAddAttr();
  EXPECT_EQ(gHeroData.books[0], GetOneCollectionDataByModelId(10));
  EXPECT_EQ(gHeroData.books.size(), 4u);
  EXPECT_EQ(GetHeroCollectionAddHpPro(), 0);  // 7 stars have no row
}

TEST_F(HeroBooksTest, AnAwakenedBookFetchesTheHeroesAnew) {
  UpdateHeroCollectionData(Books());
  server.On<HeroBookUpRequest>([](const HeroBookUpRequest& request) {
    return HeroBookUpReply{Book(request.modelId, {{3, 0}}, request.modelId == 20 ? 2 : 1)};
  });
  std::string order;
  server.On<HeroesRequest>([&](const HeroesRequest&) {
    order += "heroes ";
    return HeroesReply{};
  });
  for (const std::int64_t modelId : {10, 20}) {
    RequestUpgradeCollection(modelId, [&] { order += "back "; });
    Settle();
  }
  // Model 10 comes back with awaken state 1 and fetches nothing. Model 20 comes back with 2, and
  // the heroes are requested after the caller's callback has run.
  EXPECT_EQ(order, "back back heroes ");
  EXPECT_TRUE(gHeroData.isShowCollectionTotalRedPoint);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_hero_collection_upgrade_success), 2);
}

TEST_F(HeroBooksTest, TheHeadquartersAndAwakenedBooksLimitLevelAndStage) {
  Config("ct_country_model", "id,type,usa_data_id\n101,2,501");
  Config("ct_new_buildings",
         "id,hero_level_cap,hero_stage_cap\n501,10|20|30|40,1|2|3\n502,11|21|31|41,2|3|4\n503,12,5");
  Config("ct_hero_config", "id,value\n14,20\n15,5\n16,1");
  DataPlayer.nation = 1;
  TRBBuilding headquarters;
  headquarters.id = 1;
  headquarters.modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base;
  headquarters.level = 1;
  GameScriptDataCenter.buildings = {headquarters};
  UpdateHeroCollectionData({Book(10, {}, 2), Book(20, {}, 2), Book(30, {}, 1)});

  // Level 1 of the headquarters reads row 501, the next level 502 and the maximum the last row,
  // 503. The quality picks the entry between the bars, and a missing entry counts as 1. From
  // quality 3 of these cases on, the two books in state 2 add 2 * 5 levels and 2 * 1 stages:
  // quality 3 gets 30 + 10 = 40 and 3 + 2 = 5, quality 5 gets 1 + 10 = 11 and 1 + 2 = 3.
  const struct {
    int quality, level, nextLevel, maxLevel, stage, nextStage, maxStage;
  } cases[] = {{1, 10, 11, 12, 1, 2, 5}, {2, 20, 21, 1, 2, 3, 1}, {3, 40, 41, 11, 5, 6, 3}, {5, 11, 11, 11, 3, 3, 3}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.quality);
    EXPECT_EQ(GetHeroLimitLevel(test.quality), test.level);
    EXPECT_EQ(GetHeroNextLimitLevel(test.quality), test.nextLevel);
    EXPECT_EQ(GetHeroMaxLevel(test.quality), test.maxLevel);
    EXPECT_EQ(GetHeroLimitStage(test.quality), test.stage);
    EXPECT_EQ(GetHeroNextLimitStage(test.quality), test.nextStage);
    EXPECT_EQ(GetHeroMaxStage(test.quality), test.maxStage);
  }
  EXPECT_EQ(GetHeroMaxStar(), 20);
  GameScriptDataCenter.buildings[0].level = 3;
  // Level 3 is the last row, so the next limit is the current one.
  EXPECT_EQ(GetHeroNextLimitLevel(1), 12);
}

TEST_F(HeroBooksTest, StarsOfThePlayersSkinsHaveARowEach) {
  Config("ct_skin_buff", "id,hero_hp,troop_atk\n1,0.5,0\n8,3.5,7");
  Config("ct_player_frame", "id,star\n10001,7\n10002,1");
  // The row id is the sum of stars plus one: no frames read row 1, 7 stars read row 8, and 7 + 1
  // stars would need row 9, which isn't there, so the bonus is 0.
  EXPECT_EQ(GetCitySkinAddHpPro(), 0.5);
  UpdatePlayerFrames({MakeRef(CosmeticRecord{10001, 0})});
  EXPECT_EQ(GetCitySkinAddHpPro(), 3.5);
  EXPECT_EQ(GetSkinAddArmyAtkPro(), 7);
  UpdatePlayerFrameData(MakeRef(CosmeticRecord{10002, 0}));
  EXPECT_EQ(GetCitySkinAddHpPro(), 0);
}

}  // namespace
