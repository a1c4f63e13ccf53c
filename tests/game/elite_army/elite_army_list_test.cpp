// The window of the elite army building: its troops and their components.
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/elite_messages.h"
#include "game/elite_army/windows/window_520_elite_army_list.h"
#include "game/expedition/data_expedition.h"
#include "game/heroes/hero_messages.h"
#include "game/items/items.h"
#include "game/player/resources.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

// Gives the elite army window two troops and two component slots, logs in, and plays the player's
// taps against a scripted server. Fit and Hold write component levels and items straight into the
// client's data; the window is opened afterwards and read through Row for troops or Panel for the
// chosen slot. Answers of the server arrive with Settle, so a test can look at the window before
// and after.
class EliteArmyListTest : public GameTest {
 protected:
  EliteArmyListTest() {
    Config(
        "ct_country_model",
        "id,type,soldier_type,entity_id,usa_data_id,usa_army_country_id\n510,5,1,5101,9001,31\n511,5,1,5101,9011,32");
    Config("ct_new_army_country", "id,namekey,model_icon\n31,Guards,guards\n32,Tanks,tanks");
    Config("ct_new_elite_army", "id\n9001\n9002\n9011");
    Config("ct_battle_config", "id,value\n256,\"510,2\"");
    Config("ct_function_unlock", "ID,open,unlock,unlock_para\n9,1,1,5");
    // Slot 1 has two levels of items and two of research, which share their item.
    Config("ct_elite_component",
           "position,level,type,item_id,cost_item,attribute_type,attribute_value,one_percent_add,node_add,name\n"
           "1,1,1,901,\"902,2\",1031|1119,1|2,,,Radar\n1,2,1,902,\"903,1\",1031,2,,,Radar\n"
           "1,3,2,903,200,1031,3,0.1,,Radar\n1,4,2,903,100,1031,4,0.1,,Radar\n"
           "2,1,1,911,\"911,1\",1030,5,,,Scope\n2,2,1,912,,1030,6,,,Scope");
    Config("ct_item",
           "ID,item_quality,item_para1,item_para3\n901,1,30,1\n902,1,30,2\n903,1,30,3\n911,1,1,1\n912,1,1,2");
    Text("loc_elite_unlock_tips", "{0} at {1}");
    Text("loc_hero_level", "Lv. {0}");
    Text("loc_elite_comp_research_value", "{0}/{1}");
    Text("loc_elite_comp_research_value_add", "{0}+{1}/{2}");
    Text("loc_elite_comp_research_title", "{0}");
    DataPlayer.nation = 1;
    Login();
  }

  static void Fit(int pos, int level, std::int64_t exp = 0) {
    UpdateOneEliteComponentData(MakeRef(EliteComponentRecord{pos, level, exp}));
  }
  static void Hold(std::int64_t itemId, std::int64_t count) {
    UpdateOneItem(MakeRef(ItemRecord{.itemId = itemId, .count = count}));
  }
  Ref<WindowBase> OpenComponents(int slot = 1) {
    return Open(EliteArmyListParam{.pageType = Elite_Page_Type::Component, .componentIdx = slot});
  }
  Ref<Node> Row(int index) { return ListIn(Window("elite_army_list")->root->At("slider_list"))->ShowRow(index); }
  std::string Panel(const std::string& part) { return LabelOf(Window("elite_army_list"), "upgrade_anim/" + part); }
};

// Opened for one building's defence, the list offers just the defending button, and the order goes
// to the server with that building's id.
TEST_F(EliteArmyListTest, TheGarrisonIsThatOfTheBuilding) {
  Open(EliteArmyListParam{.buildId = 77, .onlyShowDefend = true});
  EXPECT_EQ(Row(0)->At("name")->getString(), "Lv. 1 Guards");
  EXPECT_EQ(Row(1)->getSkin(), "huise");
  EXPECT_EQ(Row(1)->At("name")->getString(), "Tanks");
  // The second troop waits for the first to reach level 2, as the value "510,2" in the tables has
  // it.
  EXPECT_EQ(Row(1)->At("unlocked_label")->getString(), "Guards at 2");
  EXPECT_FALSE(Row(1)->At("btn2")->isVisible());
  EXPECT_FALSE(Row(0)->At("btn1")->isVisible());
  server.Reply<EliteGarrisonRequest>({});
  Tap(Row(0)->At("btn2/arraying_btn"));
  Settle();
  ASSERT_EQ(server.Sent<EliteGarrisonRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<EliteGarrisonRequest>()[0].bid, 77);
  EXPECT_EQ(server.Sent<EliteGarrisonRequest>()[0].type, 1);
  EXPECT_EQ(gEliteArmyData.eliteGarrison.defEliteId, 510);

  // Reaching the highest level opens the next troop.
  UpdateOneEliteArmy(MakeRef(EliteTroopRecord{510, 2}));
  PostEvent(EVENT_TYPE::e_event_type_elite_army_upgrade_success);
  EXPECT_EQ(Row(0)->At("btn3/max_label")->getString(), "loc_level_up_to_roof");
  EXPECT_EQ(Row(1)->getSkin(), "caise");
}

TEST_F(EliteArmyListTest, AnExpeditionChoosesForItselfAlone) {
  // The two buttons fill two separate places, the attacking troop and the defending one. Choosing
  // the first must leave the second at 0.
  Open(EliteArmyListParam{.buildId = 77, .expeditionType = 2});
  Tap(Row(0)->At("btn1/arraying_btn"));
  EXPECT_EQ(gExpeditionData.formData.soldier.eliteId, 510);
  EXPECT_EQ(gExpeditionData.formData.defend.eliteId, 0);
  Tap(Row(0)->At("btn2/arraying_btn"));
  EXPECT_EQ(gExpeditionData.formData.defend.eliteId, 510);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_expedition_elite_formaiton_refresh), 2);
  Settle();
  // Settle has let anything under way arrive, so an empty list proves that the choice stayed in
  // the expedition's form.
  EXPECT_TRUE(server.Sent<EliteGarrisonRequest>().empty());
}

TEST_F(EliteArmyListTest, AWoundCountsDown) {
  // The wound's start is kept in whole seconds while the clock runs in milliseconds. Cutting the
  // fraction off first makes the 90 seconds begin exactly now; otherwise the label could be a
  // second off.
  host::clocks.serverTime = host::clocks.serverTime / 1000 * 1000;
  UpdateWoundedEliteArmy({MakeRef(WoundedEliteRecord{510, host::clocks.serverTime / 1000, 90})});
  Open("elite_army_list");
  EXPECT_EQ(Row(0)->At("healing_label")->getString(), "00:01:30");
  Run(31);
  EXPECT_EQ(Row(0)->At("healing_label")->getString(), "00:00:59");
  const Ref<Node> label = Row(0)->At("healing_label"), healing = Row(0)->At("healing");
  // The row's nodes are fetched before the loop, since their state after hiding is what counts.
  // The bound of 62 covers the 59 seconds left and ends the loop even if the label never hides.
  for (int i = 0; i < 62 && label->isVisible(); ++i) Run(1);
  EXPECT_EQ(label->getString(), "00:00:01");  // no time is left to be shown
  EXPECT_FALSE(healing->isVisible());
}

TEST_F(EliteArmyListTest, DiamondsHealAWoundAtOnce) {
  // With 60 in both rows, a wound of 120 seconds costs 2 diamonds, and 8 of the 10 remain.
  Config("ct_slg_config", "id,value\n304,60\n305,60");
  SetPlayerResource(RESOURCE_CODE::DIAMOND, 10);
  UpdateWoundedEliteArmy({MakeRef(WoundedEliteRecord{510, host::clocks.serverTime / 1000, 120})});
  Open("elite_army_list");
  Tap("huifu");
  ASSERT_TRUE(IsOpen("playerInfo_heroheal"));
  server.Reply<HeroHealRequest>({{}, {510}});
  // The second tap comes before the answer and must neither send another request nor take diamonds
  // twice.
  for (int i = 0; i < 2; ++i) Tap("zuanshi");
  Settle();
  ASSERT_EQ(server.Sent<HeroHealRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<HeroHealRequest>()[0].diamond, 2);
  EXPECT_EQ(GetPlayerResource(RESOURCE_CODE::DIAMOND), 8);
  Step();
  EXPECT_FALSE(IsOpen("playerInfo_heroheal"));
  EXPECT_FALSE(Row(0)->At("healing")->isVisible());
}

TEST_F(EliteArmyListTest, ALockedTabStaysClosedToATap) {
  Open("elite_army_list");
  Tap("tag", "2");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_function_unlock_player_level"});
  EXPECT_EQ(Window("elite_army_list")->root->getSkin(), "list");
  // The tab opens at the level given by unlock_para, which is 5.
  DataPlayer.level = 5;
  Tap("tag", "2");
  EXPECT_EQ(Window("elite_army_list")->root->getSkin(), "equip");
  DataPlayer.level = 1;
  OpenComponents();  // others lead there all the same
  EXPECT_EQ(Window("elite_army_list")->root->getSkin(), "equip");
}

TEST_F(EliteArmyListTest, ASlotOffersWhatItsItemsAllow) {
  // Each row gives level, progress and items, then the expected look of the panel. The cost reads
  // held/needed, with green for enough and red for too few. Three of item 901 make one 902, which
  // is why three light the button and two leave it grey. An item of a higher level, 903 at level
  // 1, also counts as a replacement.
  const struct {
    int level;
    std::int64_t exp;
    std::vector<std::pair<std::int64_t, std::int64_t>> items;
    std::string skin, button, buttonSkin, cost;
  } cases[] = {
      {0, 0, {}, "skin5", "loc_elite_compoent_button_wearable", "grey_xc1", ""},
      {0, 0, {{902, 1}}, "skin1", "loc_elite_compoent_button_wearable", "green_xc1", "{C=#97FF32}1{C=#FFFFFF}/1"},
      {1, 0, {{903, 2}}, "skin1", "loc_elite_compoent_button_replace", "green_xc1", "{C=#97FF32}2{C=#FFFFFF}/1"},
      {1, 0, {{901, 3}}, "skin1", "loc_elite_comp_quick_synthesis", "green_xc1", "{C=#FF8888}0{C=#FFFFFF}/2"},
      {1, 0, {{901, 2}}, "skin1", "loc_elite_comp_quick_synthesis", "grey_xc1", "{C=#FF8888}0{C=#FFFFFF}/2"},
      {3, 50, {{903, 1}}, "skin2", "loc_elite_comp_resarch", "green_xc1", ""},
      {4, 100, {{903, 1}}, "skin4", "", "", ""},
  };
  for (const auto& slot : cases) {
    SCOPED_TRACE(slot.button + " " + slot.cost);
    // Empties the bag first, or items of the previous case would change the button of this one.
    UpdatePlayerItems({});
    for (const auto& [itemId, count] : slot.items) Hold(itemId, count);
    Fit(1, slot.level, slot.exp);
    const auto window = OpenComponents();
    EXPECT_EQ(window->root->At("upgrade_anim")->getSkin(), slot.skin);
    const auto button = window->root->At("upgrade_anim/btn_anim2");
    EXPECT_EQ(button->isVisible(), !slot.button.empty());
    if (!slot.button.empty()) {
      EXPECT_EQ(Panel("btn_anim2/btn_label"), slot.button);
      EXPECT_EQ(button->getSkin(), slot.buttonSkin);
    }
    if (!slot.cost.empty()) {
      EXPECT_EQ(Panel("module_anim/item_anim/number_label"), slot.cost);
    }
  }
}

TEST_F(EliteArmyListTest, ResearchTakesTheItemsOfLowLevelsFirst) {
  Fit(1, 3, 50);
  Hold(901, 2);
  Hold(903, 9);
  const auto window = OpenComponents();
  // 50 of 200 is a quarter, and the bar's 62.5 is a quarter of its full width of 250.
  EXPECT_EQ(Panel("progress_label"), "25%");
  EXPECT_EQ(window->root->At("upgrade_anim/progress_bar")->getContentSize().width, 62.5);
  EXPECT_EQ(Panel("name_label4"), "50/200");
  // Research without chosen material is refused with a hint, and no request goes out.
  Tap("btn", "2");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_elite_comp_resarch_tips"});

  // The missing amount spans both research levels: 150 to finish this one and 100 for the next. At
  // 30 an item it takes nine, so 270 are offered and 20 are surplus.
  Tap("btn", "1");  // 250 are missing
  EXPECT_EQ(Panel("name_label4"), "50+270/200");
  server.Reply<EliteComponentResearchRequest>({MakeRef(EliteComponentRecord{1, 4, 100}), {}});
  Tap("btn", "2");
  Settle();
  ASSERT_EQ(server.Sent<EliteComponentResearchRequest>().size(), 1u);
  // Both 901 are used up before the 903, of which 7 of 9 go.
  EXPECT_EQ(server.Sent<EliteComponentResearchRequest>()[0].costItems, (ItemCounts{{901, 2}, {903, 7}}));
  // The answer names no items, so the client takes the spent ones off by itself: 9 - 7 = 2.
  EXPECT_EQ(GetItemNum(903), 2);
  EXPECT_EQ(window->root->At("upgrade_anim")->getSkin(), "skin4");
  Tap("btn", "1");  // nothing is missing
  EXPECT_EQ(window->root->At("upgrade_anim")->getSkin(), "skin4");
  Fit(1, 4, 70);
  Tap("btn", "1");
  EXPECT_EQ(Panel("name_label4"), "70+30/100");  // one item fits exactly
}

TEST_F(EliteArmyListTest, AnotherSlotForgetsTheMaterial) {
  Fit(1, 3);
  Fit(2, 1);
  Hold(901, 1);
  const auto window = OpenComponents();
  Tap("jia");
  const auto materials = ListIn(Window("elite_army_component_research_materials")->root->At("slider"));
  Tap(materials->ShowRow(0)->At("item1/item_button"));
  Tap("btn", "2");
  // Skin3 is the panel with material chosen. Pressing the same slot again already drops the choice
  // and returns to skin2.
  EXPECT_EQ(window->root->At("upgrade_anim")->getSkin(), "skin3");
  Tap(window->root->At("module_anim1/item_btn"));
  EXPECT_EQ(window->root->At("upgrade_anim")->getSkin(), "skin2");
  Tap(window->root->At("module_anim2/item_btn"));
  EXPECT_EQ(Panel("btn_anim2/btn_label"), "loc_elite_comp_quick_synthesis");
}

TEST_F(EliteArmyListTest, ComposingTellsWhatCameOfIt) {
  Fit(1, 1);
  Hold(901, 6);
  const auto window = OpenComponents();
  // An answer without any items opens no result window.
  server.Reply<EliteComposeRequest>({});
  Tap("btn", "2");
  Settle();
  EXPECT_FALSE(IsOpen("elite_army_compose"));
  // Six of item 901 become two of 902, just the two that level 1 asks for.
  server.Reply<EliteComposeRequest>({{{901, 6}}, {{902, 2}}});
  Tap("btn", "2");
  Settle();
  ASSERT_TRUE(IsOpen("elite_army_compose"));
  Tap("queren");

  // Now it can be raised.
  EXPECT_EQ(Panel("btn_anim2/btn_label"), "loc_elite_compoent_button_replace");
}

TEST_F(EliteArmyListTest, ARaisedComponentShines) {
  Fit(2, 1);
  Hold(911, 1);
  const auto window = OpenComponents(2);
  // The answer carries the count that is left of 911, not the number spent, so 0 empties the
  // stock.
  server.Reply<EliteComponentUpgradeRequest>({MakeRef(EliteComponentRecord{2, 2}), {{911, 0}}});
  Tap("btn", "2");
  Settle();
  const auto cell = window->root->At("module_upgrade/module_upgrade_anim2/item_anim");
  EXPECT_EQ(cell->getSkin(), "ordinary_eff");
  // The shining skin is temporary; after two seconds the cell must be back to its usual one.
  Run(2);
  EXPECT_EQ(cell->getSkin(), "ordinary");
  EXPECT_EQ(GetItemNum(911), 0);
}

TEST_F(EliteArmyListTest, AnAnswerShowsInTheWindowThatWasOpenedMeanwhile) {
  Fit(2, 1);
  Hold(911, 1);
  OpenComponents(2);
  server.Reply<EliteComponentUpgradeRequest>({MakeRef(EliteComponentRecord{2, 2}), {{911, 0}}});
  Tap("btn", "2");
  // The window that sent the request is closed before the answer comes. The new one starts from
  // the old level and has to follow the changed data, not a reply meant for its predecessor.
  Close("elite_army_list");
  const auto window = OpenComponents(2);
  EXPECT_EQ(window->root->At("module_anim2/lv_label")->getString(), "Lv. 1");
  Settle();
  EXPECT_EQ(window->root->At("module_anim2/lv_label")->getString(), "Lv. 2");
}

}  // namespace
