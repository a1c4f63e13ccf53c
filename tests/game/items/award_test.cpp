/*
 * Hands awards to HandleRewardData and reads back what reaches the player's bag, balances and
 * events, and what convertRewardData lists for display. The fixture sets up plain items and hero
 * fragments. It clears the hero data before and after each test, since held heroes live in a
 * global that outlasts a test. Forget sets the point from which posted events are counted.
 */
#include "game/items/award.h"

#include "game/common/enums.h"
#include "game/heroes/data_hero.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr int kItems = EVENT_TYPE::e_event_type_items_updated;
constexpr int kHeroes = EVENT_TYPE::e_event_type_hero_redpoint_upgrade;

struct AwardTest : GameTest {
  AwardTest() {
    ClearHeroData();
    Config("ct_item", "ID,item_para2,item_para4\n1001,0,0\n1002,0,0\n2001,25.9,0\n2002,0,0");
    // Hero 301 leads to item 2001, whose item_para2 of 25.9 gives 25 fragments, cut and not
    // rounded. Hero 302 leads to an item worth 0, 303 to no item, and 304 has no row, so these
    // three yield nothing.
    Config("ct_hero", "id,shard_exchange_1\n301,2001\n302,2002\n303,0");
    Forget();
  }
  ~AwardTest() override { ClearHeroData(); }

  static Ref<HeroRecord> Hero(std::int64_t id) { return MakeRef(HeroRecord{.heroId = id, .modelId = id}); }
  static void Own(std::int64_t id) {
    const auto hero = Hero(id);
    gHeroData.heroes.push_back(hero);
    gHeroData.heroesCache[id] = hero;
  }
};

TEST_F(AwardTest, ItemsAndResourcesAreBookedAndListed) {
  const auto award = MakeRef(Award{
      .items = {{1001, 2}, {1002, 0}},
      .resources = {{TRBResourceType::GOLD, 10},
                    {TRBResourceType::DIAMOND, 50},
                    {TRBResourceType::TOKEN, 7},
                    {TRBResourceType::CONTRIBUTE, 9},
                    {TRBResourceType::STEEL, 0}},
      .exp = 5,
      .actExp = 6,
  });
  HandleRewardData(award);
  EXPECT_EQ(GetItemNum(1001), 2);
  EXPECT_FALSE(GetItemData(1002));
  EXPECT_EQ(DataPlayer.gold, 10);
  EXPECT_EQ(DataPlayer.diamond, 50);
  EXPECT_EQ(gPlayerData.tokenCoin, 7);
  EXPECT_EQ(gPlayerData.contributionNum, 0);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_fly_resource_item), 4);
  EXPECT_EQ(CountPosted(kItems), 1);
  EXPECT_EQ(CountPosted(kHeroes), 0);

  std::string listed;
  for (const auto& entry : convertRewardData(award)) {
    listed += std::to_string(entry.rewardId) + "x" + std::to_string(*entry.rewardCount) + " ";
  }
  // Item 1002, the tokens, the contribution and the experience aren't listed, but steel with a
  // count of 0 is: a zero drops an item and not a resource.
  EXPECT_EQ(listed, "1001x2 1x10 11x50 4x0 ");
}

TEST_F(AwardTest, HeldHeroesBecomeFragmentsWhenAskedTo) {
  for (const std::int64_t id : {301, 302, 303, 304}) Own(id);  // only the first has fragments
  const auto award = MakeRef(Award{.heroes = {Hero(301), Hero(302), Hero(303), Hero(304)}});
  HandleRewardData(award);
  EXPECT_TRUE(gPlayerData.items.empty());
  EXPECT_EQ(CountPosted(kItems), 0);
  EXPECT_EQ(CountPosted(kHeroes), 1);

  Forget();
  HandleRewardData(award, true);
  EXPECT_EQ(GetItemNum(2001), 25);
  EXPECT_EQ(gPlayerData.items.size(), 1u);
  EXPECT_EQ(CountPosted(kItems), 1);
  EXPECT_EQ(CountPosted(kHeroes), 1);
}

// A window that is told of the change releases the reply that it kept.
TEST_F(AwardTest, AnAwardIsBookedWholeWhoeverLetsGoOfIt) {
  Ref<Award> held = MakeRef(Award{.items = {{1001, 2}}, .resources = {{TRBResourceType::GOLD, 10}}});
  held->resources.push_back({TRBResourceType::WOOD, 20});
  // Resetting held inside the event drops the caller's reference while the award is being handled.
  // The wood and the single notice about items are still expected, so the booking must outlast
  // that release.
  EventManager.Listen(EVENT_TYPE::e_event_fly_resource_item, [&](const Event&) { held.reset(); });
  HandleRewardData(held);
  EXPECT_FALSE(held);
  EXPECT_EQ(DataPlayer.wood, 20);
  EXPECT_EQ(CountPosted(kItems), 1);
}

TEST_F(AwardTest, NothingIsBookedWithoutAnAward) {
  HandleRewardData({});
  HandleRewardData(MakeRef<Award>());
  EXPECT_TRUE(convertRewardData({}).empty());
  EXPECT_EQ(CountPosted(kItems) + CountPosted(kHeroes), 0);
}

}  // namespace
