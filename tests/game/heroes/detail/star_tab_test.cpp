/*
 * Tests the star tab: what the next star costs, which fragments pay for it, and what happens once
 * the server has answered. The fixture stores a hero of star 1 whose next star costs 10 fragments,
 * and Have sets the stock before the window is opened. The server's reply decides whether a
 * celebration is shown and when the returned items reach the bag.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/heroes/hero_growth.h"
#include "game/items/award.h"
#include "tests/game/heroes/detail/hero_detail_fixture.h"

namespace {

struct StarTabTest : HeroDetailTest {
  StarTabTest() { Own({.heroId = kLearns, .modelId = kLearns, .star = 1}); }
  // Takes the wanted totals and books the difference: going from 12 to 3 books -9. An equal count
  // books nothing.
  static void Have(std::int64_t own, std::int64_t universal) {
    for (const auto& [item, count] : {std::pair(kShard, own), std::pair(kUniversal, universal)}) {
      if (const std::int64_t diff = count - GetItemNum(item); diff != 0) ModifyItemNum(item, diff);
    }
  }
  Ref<Node> Price() const { return At("consume_anim"); }
  std::string Amount(int number) const { return Price()->At("number_label" + std::to_string(number))->getString(); }
};

TEST_F(StarTabTest, ThePriceMayBePaidInTwoWays) {
  struct Way {
    HeroItems sent;
    const char* message = "";  // told when nothing is sent
    bool isSourceOpen = false;
  };
  // Universal fragments fill the gap left by the hero's own. With 3 of 10, seven are missing and 9
  // are enough; with none, all ten are missing and 4 are too few. The second way is hidden if his
  // own suffice or there are no universal ones.
  const struct {
    std::int64_t own, universal;
    const char *look, *ownText, *universalText;
    Way first, second;
  } cases[] = {
      {12, 9, "skin1", "{C=#83f735}12{C=#83f735}/10", "", {{{kShard, 10}}}, {}},
      {3, 0, "skin1", "{C=#ff3d3d}3{C=#ffffff}/10", "", {.isSourceOpen = true}, {}},
      {3,
       9,
       "skin3",
       "{C=#ff3d3d}3{C=#ffffff}/10",
       "{C=#83f735}9{C=#83f735}/7",
       {.isSourceOpen = true},
       {{{kShard, 3}, {kUniversal, 7}}}},
      {0,
       4,
       "skin2",
       "{C=#ff3d3d}0{C=#ffffff}/10",
       "{C=#ff3d3d}4{C=#ffffff}/10",
       {.isSourceOpen = true},
       {.message = "loc_superweapon_lack_material"}},
  };
  // No request gains a star here, so all cases start from the same hero and the same price.
  server.Lose<HeroShardStarUpRequest>();
  for (const auto& price : cases) {
    SCOPED_TRACE(price.look);
    Have(price.own, price.universal);
    for (const int way : {1, 2}) {
      const Way& expected = way == 1 ? price.first : price.second;
      OpenHero(kLearns, Hero_Detail_Btn_Type::UpgradeStar);
      EXPECT_EQ(Price()->getSkin(), price.look);
      EXPECT_EQ(Amount(1), price.ownText);
      const bool isOffered = *price.universalText != 0;
      EXPECT_EQ(ButtonAt(Price(), "consume", "2")->isVisible(), isOffered);
      if (isOffered) EXPECT_EQ(Amount(2), price.universalText);
      if (way == 2 && !isOffered) continue;
      Forget();
      Tap("consume", std::to_string(way));
      const auto sent = server.Sent<HeroShardStarUpRequest>();
      // An empty map stands for no request, which is what a way that can't be paid expects.
      EXPECT_EQ(sent.empty() ? HeroItems{} : sent[0].costItemMap, expected.sent);
      EXPECT_EQ(Messages().empty() ? "" : Messages()[0], expected.message);
      EXPECT_EQ(IsOpen("source_jump"), expected.isSourceOpen);
      Close("source_jump");
      host::Settle();
    }
  }
}

TEST_F(StarTabTest, WhatAStarReturnsIsTakenAfterItsCelebration) {
  Have(10, 0);
  const auto award = MakeRef<Award>();
  award->items = {{kUniversal, 4}};
  server.Reply<HeroShardStarUpRequest>({MakeRef(HeroRecord{.heroId = kLearns, .modelId = kLearns, .star = 2}), award});
  OpenHero(kLearns, Hero_Detail_Btn_Type::UpgradeStar);
  const auto skills = [&] { return At("skill_star/skill_star_anim")->getSkin(); };
  EXPECT_EQ(skills(), "skin2");
  Tap("consume", "1");
  Close("hero_detail");  // the step counts all the same
  Settle();
  EXPECT_EQ(GetItemNum(kShard), 0);
  ASSERT_TRUE(IsOpen("hero_star_success"));
  // The four returned fragments wait while the celebration is open and are booked when it closes.
  EXPECT_EQ(GetItemNum(kUniversal), 0);
  Close("hero_star_success");
  EXPECT_EQ(GetItemNum(kUniversal), 4);
  EXPECT_TRUE(IsOpen("custom_reward"));
  OpenHero(kLearns, Hero_Detail_Btn_Type::UpgradeStar);
  EXPECT_EQ(skills(), "skin1");  // the second skill is unlocked and grows with the stage
}

TEST_F(StarTabTest, OnlyANewStarIsCelebrated) {
  Have(10, 0);
  const auto award = MakeRef<Award>();
  award->items = {{kUniversal, 4}};
  // The answer brings items but no hero, so there is no new star to show and the items are booked
  // at once.
  server.Reply<HeroShardStarUpRequest>({nullptr, award});
  OpenHero(kLearns, Hero_Detail_Btn_Type::UpgradeStar);
  Tap("consume", "1");
  Settle();
  EXPECT_FALSE(IsOpen("hero_star_success"));
  EXPECT_EQ(GetItemNum(kUniversal), 4);
}

TEST_F(StarTabTest, ALowHeadquartersComesFirst) {
  Have(50, 0);
  // Star 4 needs headquarters of level 4 and the base has 3. Although 50 fragments are plenty, the
  // tap leaves the window without sending anything.
  Own({.heroId = kLearns, .modelId = kLearns, .star = 3});
  OpenHero(kLearns, Hero_Detail_Btn_Type::UpgradeStar);
  EXPECT_EQ(Price()->getSkin(), "skin4");
  Tap("consume", "1");
  EXPECT_FALSE(IsOpen("hero_detail"));
  EXPECT_EQ(server.CountSent<HeroShardStarUpRequest>(), 0);

  // The highest star has no price.
  Own({.heroId = kLearns, .modelId = kLearns, .star = 4});
  OpenHero(kLearns, Hero_Detail_Btn_Type::UpgradeStar);
  EXPECT_FALSE(Price()->isVisible());
  EXPECT_EQ(Label("max_label"), "loc_hero_max_star");
}

// Only the hero's own fragments light the red point; entering the tab marks it as read.
TEST_F(StarTabTest, TheTabTellsThatAStarCanBePaid) {
  // Nine of his own and 50 universal fragments could pay for the star, but the mark stays dark
  // until he has ten of his own.
  Have(9, 50);
  OpenHero(kLearns);
  const Ref<Node> mark = At("tag_anim2/reddot");
  EXPECT_FALSE(mark->isVisible());
  Have(10, 50);
  PostEvent(EVENT_TYPE::e_event_type_hero_reset_success);
  EXPECT_TRUE(mark->isVisible());
  // This event switches the open window to the star tab without a tap, and that too has to count
  // as reading the mark.
  PostEvent(EVENT_TYPE::e_event_type_hero_goto_star);
  EXPECT_EQ(Tabs(), "attribute [star] equip awaken");
  EXPECT_TRUE(gHeroData.starRedPointCache.contains(kLearns));
}

}  // namespace
