/*
 * Checks the window that turns hero fragments into heroes: how the count steps and is capped, when
 * a use is held back with a message, and how newly won heroes are shown. The fixture sets up the
 * item table and the hero capacity, fills the bag and opens the window, which the tests then drive
 * by tapping buttons. The last test follows a use through the server's award to the chain of hero
 * windows.
 */
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_books.h"
#include "game/heroes/windows/window_405_heroes_show.h"
#include "game/items/item_messages.h"
#include "game/items/items.h"
#include "game/items/windows/window_302_item_use_fragment.h"
#include "tests/fixture.h"

namespace {

// Stands in for window 405.
class ShownHero : public WindowBase {
 public:
  void OnOpenWindow(const WindowParam& param) override { hero = *ReadParam<HeroesShowParam>(param); }
  HeroesShowParam hero;
};

constexpr std::int64_t kFragments = 171;

class ItemUseFragmentTest : public GameTest {
 protected:
  ItemUseFragmentTest() {
    Config("ct_item", "ID,item_effect,item_para2\n171,20,10.0\n172,20,0");
    gHeroData.capacity = 100;
    EnterScene();
  }

  Ref<WindowBase> OpenWith(std::int64_t fragments) {
    // UpdatePlayerItems replaces the bag, so a second OpenWith in one test starts from its own
    // count and not from a sum.
    UpdatePlayerItems({MakeRef(ItemRecord{kFragments, fragments})});
    return Open(ItemUseFragmentParam{kFragments});
  }
  std::string Num() { return LabelOf(Window("item_use_fragment"), "num_label"); }
  static Ref<HeroRecord> Hero(std::int64_t id, std::int64_t modelId, int star) {
    return MakeRef(HeroRecord{.heroId = id, .modelId = modelId, .star = star});
  }
};

TEST_F(ItemUseFragmentTest, TheCountGoesInWholeHeroes) {
  const auto window = OpenWith(39);
  EXPECT_EQ(LabelOf(window, "count_label"), "loc_bag_use 10/39");
  Tap("jian");
  EXPECT_EQ(Num(), "10");
  EXPECT_EQ(window->root->At("jian_button")->getSkin(), "reduce_grey1");
  Tap("jia");
  EXPECT_EQ(Num(), "20");
  // 39 fragments at 10 a hero make 3 heroes, so the count stops at 30 and the odd 9 stay out of
  // reach.
  Tap("zuida");
  Tap("jia");
  EXPECT_EQ(Num(), "30");
  EXPECT_EQ(window->root->At("jia_button")->getSkin(), "plus_grey1");
  EXPECT_EQ(window->root->At("zuida_button")->getSkin(), "grey1");
  OpenWith(255);
  Tap("zuida");
  EXPECT_EQ(Num(), "100");  // ten at a time
}

TEST_F(ItemUseFragmentTest, WhatCannotBeMadeIsNotAskedFor) {
  OpenWith(30);
  Tap("zuida");
  // 30 were chosen while 30 were held. With 25 left the use must be refused when it is tapped.
  ModifyItemNum(kFragments, -5);
  Tap("shiyong");
  gHeroData.capacity = 2;
  OpenWith(30);
  Tap("zuida");
  Tap("shiyong");
  Open(ItemUseFragmentParam{172});  // config doesn't say how many it takes
  Tap("zuida");
  Tap("jia");
  Tap("shiyong");
  EXPECT_EQ(Messages(),
            (std::vector<std::string>{"loc_shard_compose_item_not_enough", "loc_shard_compose_space_not_enough",
                                      "loc_shard_compose_item_not_enough"}));
  Settle();
  EXPECT_EQ(server.CountSent<UseItemRequest>(), 0);
  EXPECT_TRUE(IsOpen("item_use_fragment"));
}

TEST_F(ItemUseFragmentTest, NewHeroesArePresentedOneAfterTheOther) {
  UpdateHeroCollectionData({MakeRef(HeroBookRecord{.modelId = 8})});
  auto& factory = SceneManager.GetWindowFactory().callbackOnCreateWindow;
  // The capture copies the old factory before the assignment. Captured by reference, the lambda
  // would call itself for the other ids.
  factory = [others = factory](int id) { return id == 405 ? Ref<WindowBase>(MakeRef<ShownHero>()) : others(id); };
  server.Reply<UseItemRequest>(
      {.award = MakeRef(Award{.heroes = {Hero(1, 7, 4), Hero(2, 7, 4), Hero(3, 8, 5), Hero(4, 9, 3), Hero(5, 6, 4)}})});
  gHeroData.capacity = 5;  // there is just room for them
  OpenWith(55);
  Tap("zuida");
  Tap("shiyong");
  Settle();
  EXPECT_FALSE(IsOpen("item_use_fragment"));
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(GetItemNum(kFragments), 5);
  EXPECT_EQ(server.Sent<UseItemRequest>().at(0).useCount, 50);
  EXPECT_TRUE(GetHeroDataByHeroId(5));
  // Hero 2 repeats model 7, model 8 of hero 3 is already in the book, and hero 4 has just 3 stars,
  // so 1 and 5 remain.
  for (const std::int64_t heroId : {1, 5}) {
    const auto shown = RefCast<ShownHero>(Window("heroes_show"));
    ASSERT_TRUE(shown) << heroId;
    EXPECT_EQ(shown->hero.heroId, heroId);
    // Closing with the callback the window was given is what brings up the next hero.
    shown->CloseAfter(shown->hero.callback);
    Run(0.1);
  }
  EXPECT_FALSE(IsOpen("heroes_show"));
}

}  // namespace
