/*
 * Raises a hero's stage with material items and gold, singly and in batches, and checks the
 * limits, the payment and the handling of the answer. The fixture's server adds the requested
 * number of stages if succeeds is set and hands out returned, so a test sets both before the
 * answer is made. OpenStage fixes the item counts, reopens the window and forgets what was
 * recorded, so Sent and Messages cover what happens after it.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/windows/growth/window_414_hero_stage.h"
#include "game/items/award.h"
#include "host/ui/scroll_slider.h"
#include "tests/game/heroes/detail/hero_detail_fixture.h"

namespace {

// A hero of stage 1, who may rise to stage 9 at the headquarters' level. The stages cost 200, 300, 400 ... gold.
struct HeroStageTest : HeroDetailTest {
  static constexpr std::int64_t kHero = 50, kLow = 140410001, kHigh = 140420001, kStar4 = 140340401;

  HeroStageTest() {
    Config("ct_hero",
           "id,hero_id,quality,up_star,up_stage,skill2_id,skill2_unlock_star,hp,atk\n50,50,2,1,1,72,2,100,9");
    std::string stages = "id,stage,skill2_level,cost_res";
    for (int stage = 1; stage <= 12; ++stage) {
      // A step costs the gold of the stage that it leads to: from 1 to 3 it is 200 + 300 = 500.
      const std::string text = std::to_string(stage);
      stages += "\n2," + text + "," + (stage < 4 ? "1" : "2") + ",\"1," + text + "00\"";
    }
    Config("ct_hero_stage", stages);
    Config("ct_new_buildings", "id,hero_stage_cap\n805,1|9");
    SetBaseLevel(5);
    Config("ct_hero_config", "id,value\n23,2");
    // The 100 is the gold that one diamond covers, and the 5 is the most stages that one batch may
    // take.
    Config("ct_battle_config", "id,value\n222,100\n305,5");
    // item_para3 is the last stage at which an item can be used: 3 for kLow and 20 for the others.
    Config(
        "ct_item",
        "ID,item_quality,item_para1,item_para3,access\n140410001,1,0,3,-1\n140420001,2,1,20,-1\n140340401,3,2,20,-1");
    Text("loc_button_hero_advanced", "by {0}");
    Text("loc_hero_add_material_item_tips", "until {0}");
    DataPlayer.gold = 10000;
    DataPlayer.maxGold = 20000;
    DataPlayer.diamond = 50;
    Own({.heroId = kHero, .modelId = kHero, .star = 2, .stage = 1});
    // A failed attempt is still an answer, with the hero unchanged and succeeds false. That
    // differs from a refusal, which takes nothing from the player.
    server.On<HeroStageUpRequest>([this](const HeroStageUpRequest& request) {
      HeroRecord hero = *GetHeroDataByHeroId(kHero);
      if (succeeds) hero.stage += request.upCount;
      return HeroStageUpReply{MakeRef<HeroRecord>(hero), succeeds, returned};
    });
  }

  void OpenStage(std::int64_t low, std::int64_t high, std::int64_t star4 = 0) {
    for (const auto& [item, count] : {std::pair(kLow, low), {kHigh, high}, {kStar4, star4}}) {
      // Adjusts by the difference, so the arguments are final counts whatever a previous opening
      // or upgrade has left.
      if (const std::int64_t diff = count - GetItemNum(item); diff != 0) ModifyItemNum(item, diff);
    }
    Close("hero_stage");
    Open(HeroStageParam{kHero});
    Forget();
  }
  Ref<Node> Root() const { return Window("hero_stage")->root; }
  std::string ButtonText(int number) const {
    return Root()->At("btn_anim/btn" + std::to_string(number) + "/btn_label")->getString();
  }
  // The materials as they are listed, each with its look.
  std::string Materials() const {
    // A card reads like "1/2:prop_select": one is needed, two are owned, and the skin after the
    // colon tells whether it is chosen, free or locked. Hidden cells of a row are skipped.
    const auto list = ListIn(Root()->At("slider"));
    std::string text;
    for (int row = 0; row < list->GetRowCount(); ++row) {
      for (const char* cell : {"card_anim1", "card_anim2", "card_anim3"}) {
        const Ref<Node> card = list->ShowRow(row)->At(cell);
        if (!card->isVisible()) continue;
        text += (text.empty() ? "" : " ") + card->At("number_label")->getString() + ":" + card->getSkin();
      }
    }
    return text;
  }
  std::vector<HeroStageUpRequest> Sent() const { return server.Sent<HeroStageUpRequest>(); }

  bool succeeds = true;
  // Empty unless a test sets it, so by default the answer brings no award.
  Ref<Award> returned;
};

// The cap of stage 9 would allow 8 steps from stage 1, and the gold is ample, so other bounds
// decide: 5 in one batch, 2 items owned, or 3 steps from stage 1 before kLow ends. At stage 3 a
// single step is left, and the layout without a batch button is used.
TEST_F(HeroStageTest, TheSmallestBoundLimitsABatch) {
  const struct {
    std::int64_t low, high;
    int stage;
    const char* batch;
  } cases[] = {
      {0, 20, 1, "by 5"},  // at once
      {2, 0, 1, "by 2"},   // owned
      {9, 0, 1, "by 3"},   // the item serves stages 1 to 3
      {9, 0, 3, ""},       // its last one
  };
  for (const auto& [low, high, stage, batch] : cases) {
    SCOPED_TRACE(batch);
    Own({.heroId = kHero, .modelId = kHero, .star = 2, .stage = stage});
    OpenStage(low, high);
    EXPECT_EQ(Root()->At("btn_anim")->getSkin(), *batch ? "skin2" : "skin1");
    if (*batch) EXPECT_EQ(ButtonText(2), batch);
  }
}

// The layout gives the nodes new names and ties them to their roles by button name and ID. A
// lookup by a fixed path such as btn_anim/btn2 would fail here.
TEST_F(HeroStageTest, TheButtonsAreFoundWhateverTheLayoutCallsTheirParts) {
  Layout(R"({"popup_advanced_hero.ani": {"nodes": {"bar": {"skins": ["skin1", "skin2"]},
                                                   "bar/one": {"button": "btn", "id": "1"},
                                                   "bar/more": {"button": "btn", "id": "2"},
                                                   "preview": {"skins": ["skin1"]}, "preview/icon": {},
                                                   "area": {"button": "jineng", "id": "1", "face": "preview/icon"}}}})");
  Config("ct_hero_skill", "id,icon\n72,s72.png");
  OpenStage(0, 20);
  EXPECT_EQ(Root()->At("bar")->getSkin(), "skin2");
  EXPECT_EQ(Root()->At("bar/more/btn_label")->getString(), "by 5");
  EXPECT_EQ(Root()->At("preview")->getSkin(), "skin1");
  EXPECT_EQ(Root()->At("preview/icon/skill_icon")->getTextureName(), "s72.png");
  // The tapped area and the icon are separate nodes, linked by the layout's face entry.
  Tap("jineng");
  EXPECT_TRUE(IsOpen("floating_window"));

  Config("ct_hero", "id,hero_id,quality\n51,51,2");  // without that skill
  Own({.heroId = 51, .modelId = 51, .star = 2, .stage = 1});
  Open(HeroStageParam{51});
  EXPECT_FALSE(Root()->At("preview")->isVisible());
}

TEST_F(HeroStageTest, ABatchIsPaidAndCelebrated) {
  returned = MakeRef<Award>();
  returned->items = {{kShard, 7}};
  OpenStage(2, 4);
  // The first usable material is chosen on opening.
  EXPECT_EQ(Materials(), "1/2:prop_select 1/4:prop");
  Tap("card", "2");
  EXPECT_EQ(ButtonText(2), "by 4");  // as many as there are of the chosen one
  Tap("card", "1");
  Tap("btn", "2");
  // The second tap must be ignored while the first request is under way, or the batch would be
  // paid twice.
  Tap("btn", "2");  // the answer isn't there yet
  Settle();
  ASSERT_EQ(Sent().size(), 1u);
  EXPECT_EQ(Sent()[0].upCount, 2);
  EXPECT_EQ(DataPlayer.gold, 9500);                                     // 200 and 300
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_resource_gold_reduce), 1);  // the counter on the screen follows
  EXPECT_EQ(Materials(), "1/4:prop");                                   // used up, and nothing is chosen for the player
  // The returned item is held back until the success window closes, and then shows up together
  // with the reward window.
  EXPECT_EQ(GetItemNum(kShard), 0);
  Run(2);
  TapOutside();
  EXPECT_FALSE(IsOpen("hero_stage_success"));
  EXPECT_EQ(GetItemNum(kShard), 7);
  EXPECT_TRUE(IsOpen("custom_reward"));
  Close("custom_reward");
  Tap("btn", "1");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_hero_choose_material_tips"});
}

// The attempt takes 200 gold and one item, leaving 9800 and 3. With no success window to wait for,
// the returned item is credited at once, even though the stage window has been closed.
TEST_F(HeroStageTest, AFailureCostsAsMuch) {
  succeeds = false;
  returned = MakeRef<Award>();
  returned->items = {{kShard, 7}};
  OpenStage(0, 4);
  Tap("btn", "1");
  Close("hero_stage");
  Settle();
  EXPECT_EQ(DataPlayer.gold, 9800);
  EXPECT_EQ(GetItemNum(kHigh), 3);
  EXPECT_EQ(GetItemNum(kShard), 7);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_stage_up_failed"});
  EXPECT_FALSE(IsOpen("hero_stage_success"));
}

TEST_F(HeroStageTest, WhoHasLeftGetsTheMaterialBackAtOnce) {
  returned = MakeRef<Award>();
  returned->items = {{kShard, 7}};
  OpenStage(0, 4);
  // The answer is held so that it surely arrives after the change of scene. Nothing could then
  // close a success window and release the award, so it must be credited directly.
  server.Hold<HeroStageUpRequest>();
  Tap("btn", "1");
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_WORLD_MAP);
  server.Release<HeroStageUpRequest>();
  Settle();
  EXPECT_FALSE(IsOpen("hero_stage_success"));
  EXPECT_EQ(GetItemNum(kShard), 7);
}

TEST_F(HeroStageTest, ARefusalLeavesEverythingAsItWas) {
  OpenStage(0, 4);
  server.Refuse<HeroStageUpRequest>();
  Tap("btn", "1");
  Settle();
  EXPECT_EQ(DataPlayer.gold, 10000);
  EXPECT_EQ(GetItemNum(kHigh), 4);
  // A second request shows that the refusal has lifted the block on repeated taps. This one is
  // answered normally.
  Tap("btn", "1");
  Settle();
  EXPECT_EQ(Sent().size(), 2u);

  Close("hero_stage_success");
  OpenStage(0, 4);
  DeleteOneHero(kHero);  // by an answer that has come late
  // With the hero gone the tap closes the window. OpenStage has cleared the record, so any request
  // would show.
  Tap("btn", "1");
  EXPECT_FALSE(IsOpen("hero_stage"));
  Settle();
  EXPECT_TRUE(Sent().empty());
}

// The step costs 200 and 50 are there. The missing 150 are rounded up to 2 diamonds, and the gold
// still ends at 0: what the second diamond covers beyond the need isn't paid out.
TEST_F(HeroStageTest, MissingGoldIsCoveredFirst) {
  DataPlayer.gold = 50;
  OpenStage(0, 4);
  Tap("btn", "1");
  EXPECT_TRUE(IsOpen("resource_not_enough"));
  Close("resource_not_enough");
  PostEvent(EVENT_TYPE::e_event_type_use_diamond_continue_hero_stage);
  Settle();
  ASSERT_EQ(Sent().size(), 1u);
  EXPECT_TRUE(Sent()[0].useDiamond);
  EXPECT_EQ(DataPlayer.gold, 0);
  EXPECT_EQ(DataPlayer.diamond, 48);  // 150 gold lacked
  Close("hero_stage_success");

  DataPlayer.maxGold = 100;  // a storage that can't hold the price
  // The hero is at stage 2 now and needs 300, more than the storage of 100 holds, so no purchase
  // is offered.
  Tap("btn", "1");
  EXPECT_TRUE(IsOpen("resource_limited"));
  EXPECT_EQ(Sent().size(), 1u);
}

TEST_F(HeroStageTest, ItemsServeTheirStagesAlone) {
  OpenStage(1, 1, 3);
  EXPECT_EQ(Materials(), "1/1:prop_select 1/1:prop 1/3:prop_lock");
  Tap("dropdown");
  Tap("sort", "3");  // of the heroes' items only that for 3 stars, which doesn't exist
  EXPECT_EQ(Materials(), "1/1:prop_select 1/1:prop");
  EXPECT_TRUE(Root()->At("hecheng_button")->isVisible());  // the filter leaves the buttons as they are
  // Stage 5 lies past the range of kLow. The item stays listed but locked, and the message names
  // stage 4, the one after its last use.
  Own({.heroId = kHero, .modelId = kHero, .star = 2, .stage = 5});
  OpenStage(1, 0, 0);
  EXPECT_EQ(Materials(), "1/1:prop_lock");
  Tap("card", "1");
  Tap("btn", "1");
  EXPECT_EQ(Messages(), std::vector<std::string>{"until 4"});
  // With no material at all the button for getting some appears.
  OpenStage(0, 0, 0);
  EXPECT_TRUE(Root()->At("gain_button")->isVisible());
}

}  // namespace
