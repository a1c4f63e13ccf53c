/*
 * Resets heroes to get back what they have cost, and checks the price, the confirmation and the
 * award. OpenReset stores a hero, opens the window for him and returns the price on the button;
 * the scripted server then answers with a hero of one star and a fixed award.
 */
#include "game/heroes/hero_growth.h"
#include "game/heroes/windows/growth/window_420_hero_reset.h"
#include "game/items/award.h"
#include "host/ui/scroll_slider.h"
#include "tests/game/heroes/detail/hero_detail_fixture.h"

namespace {

struct HeroResetTest : HeroDetailTest {
  static constexpr std::int64_t kCostly = 50;

  HeroResetTest() {
    Config("ct_hero", "id,hero_id,quality\n50,50,2");
    // The hero's star is the index into this list, counted from 0: one star costs 50 and two stars
    // 100. Nine stars lie beyond its end and make the reset free.
    Config("ct_hero_config", "id,value\n3,\"0,50,100\"");
    Config("ct_hero_level", "id,level,exp\n2,2,100\n2,3,150");
    Config("ct_hero_stage", "id,stage,cost_res,reset_item\n2,1,\"1,300\",\"501,4\"");
    Text("loc_hero_reset_cost", "{0} diamonds");
    DataPlayer.diamond = 60;
    const auto award = MakeRef<Award>();
    award->items = {{kShard, 4}};
    server.On<HeroResetRequest>([award](const HeroResetRequest& request) {
      return HeroAwardReply{MakeRef(HeroRecord{.heroId = request.heroId, .modelId = kCostly, .star = 1}), award};
    });
  }
  std::string OpenReset(const HeroRecord& hero) {
    Own(hero);
    return LabelOf(Open(HeroResetParam{hero.heroId}), "queren_button/btn_label");
  }
};

TEST_F(HeroResetTest, AResetReturnsWhatTheHeroHasCost) {
  EXPECT_EQ(OpenReset({.heroId = 1, .modelId = kCostly, .level = 3, .star = 1, .stage = 1}), "50 diamonds");
  const auto list = ListIn(Window("hero_reset")->root->At("slider"));
  EXPECT_EQ(list->GetRowCount(), 1);
  EXPECT_EQ(list->ShowRow(0)->At("item3/amount")->getString(),
            "{C=#ffffff}300");  // two items, and gold that fills none
  EXPECT_FALSE(list->ShowRow(0)->At("item4")->isVisible());
  Tap("queren");
  Settle();
  // One star costs 50 of the 60 diamonds.
  EXPECT_EQ(DataPlayer.diamond, 10);
  EXPECT_EQ(GetItemNum(kShard), 4);
  EXPECT_EQ(GetHeroDataByHeroId(1)->level, 1);
  EXPECT_FALSE(IsOpen("hero_reset"));
  EXPECT_TRUE(IsOpen("custom_reward"));
}

TEST_F(HeroResetTest, ThePriceComesBeforeTheBuilding) {
  TRBBuilding building;
  building.id = 9;
  building.modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base;
  building.level = 3;
  GameScriptDataCenter.buildings.push_back(building);
  // Two stars cost 100 with 60 in hand. The tap must stop there, before it asks about the building
  // that the hero's bid points to.
  OpenReset({.heroId = 1, .modelId = kCostly, .level = 3, .star = 2, .bid = 9});
  Tap("queren");
  EXPECT_FALSE(IsOpen("confirm_dialog"));
  EXPECT_EQ(server.CountSent<HeroResetRequest>(), 0);
  EXPECT_TRUE(IsOpen("hero_reset"));

  EXPECT_EQ(OpenReset({.heroId = 1, .modelId = kCostly, .level = 3, .star = 9, .bid = 9}), "loc_hero_reset_free");
  Tap("queren");
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  Tap(Window("confirm_dialog")->root->At("cancel_btn"));
  EXPECT_EQ(server.CountSent<HeroResetRequest>(), 0);
  // Cancelling has left the window open, so the same button can ask again.
  Tap("queren");
  Tap(Window("confirm_dialog")->root->At("confirm_btn"));
  Close("hero_reset");  // it counts all the same
  Settle();
  EXPECT_EQ(server.CountSent<HeroResetRequest>(), 1);
  EXPECT_EQ(DataPlayer.diamond, 60);
  EXPECT_TRUE(IsOpen("custom_reward"));

  OpenReset({.heroId = 2, .modelId = kCostly, .level = 3, .star = 9});
  DeleteOneHero(2);  // by an answer that has come late
  // The hero is gone, so the tap closes the window and sends nothing; the count stays at the one
  // reset from above.
  Tap("queren");
  EXPECT_FALSE(IsOpen("hero_reset"));
  EXPECT_EQ(server.CountSent<HeroResetRequest>(), 1);
}

}  // namespace
