// The windows that tell of one army and raise it.
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/elite_messages.h"
#include "game/elite_army/windows/window_521_elite_army_info.h"
#include "game/elite_army/windows/window_524_elite_army_compose.h"
#include "game/items/items.h"
#include "game/player/resources.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

// Sets up army 510, whose data starts at row 9001 for level 1. The price of a level stands in the
// row of the level to be reached: 9002 asks for 500 of resource 1 and 800 of resource 2. The
// queued answer puts the army at level 2.
class ArmySheetsTest : public GameTest {
 protected:
  ArmySheetsTest() {
    Config("ct_country_model", "id,type,soldier_type,entity_id,usa_data_id,usa_army_country_id\n510,5,1,5101,9001,31");
    Config("ct_new_army_country", "id,namekey,picture,note\n31,guards,photo,note");
    Config("ct_new_elite_army", "id,content_info,level_info,cost_res\n9001,33,33,\n9002,33,33,\"1,500|2,800\"");
    // With these values one diamond stands for 10 missing units of gold or wood; the tests below
    // reckon with that.
    Config("ct_battle_config", "id,value\n222,10\n223,10\n224,10\n225,10");
    Text("note", "data = 'Level ' .. 1");
    DataPlayer.nation = 1;
    DataPlayer.maxGold = DataPlayer.maxWood = 5000;
    Login();
    server.Reply<EliteUpgradeRequest>({MakeRef(EliteTroopRecord{510, 2})});
  }
  // Resource 1 is gold, 2 is wood and 5 is diamonds, the same numbers that cost_res uses.
  static void Hold(double gold, double wood, double diamonds) {
    SetPlayerResource(1, gold);
    SetPlayerResource(2, wood);
    SetPlayerResource(5, diamonds);
  }
};

TEST_F(ArmySheetsTest, ALevelCostsWhatTheNextRowSays) {
  // Enough for one level: 600 - 500 and 900 - 800 leave 100 each. The second tap must neither send
  // nor charge again. No row 9003 exists here, so level 2 shows as the highest.
  Hold(600, 900, 0);
  const auto window = Open("elite_army_upgrade", EliteArmyWindowParam{510, true});
  EXPECT_EQ(window->root->getSkin(), "upgrade");
  Tap("shengji");
  Tap("shengji");  // the first is under way
  Settle();
  EXPECT_EQ(server.Sent<EliteUpgradeRequest>().size(), 1u);
  EXPECT_EQ(GetPlayerResource(1), 100);
  EXPECT_EQ(GetPlayerResource(2), 100);
  EXPECT_EQ(window->root->getSkin(), "max");
}

TEST_F(ArmySheetsTest, DiamondsPayForWhatLacks) {
  // Gold suffices, but 500 of the 800 wood are missing, which costs 500 / 10 = 50 diamonds. The
  // wood at hand is used up first.
  Hold(600, 300, 1000);
  Open("elite_army_upgrade", EliteArmyWindowParam{510, true});
  Tap("shengji");
  ASSERT_TRUE(IsOpen("resource_not_enough"));
  EXPECT_TRUE(server.Sent<EliteUpgradeRequest>().empty());
  // Stands for the player's consent: until this event comes, nothing is sent.
  PostEvent(EVENT_TYPE::e_event_type_use_diamond_continue_elite_upgrade);
  Settle();
  ASSERT_EQ(server.Sent<EliteUpgradeRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<EliteUpgradeRequest>()[0].useDiamondForRes, 1);
  EXPECT_EQ(GetPlayerResource(1), 100);
  EXPECT_EQ(GetPlayerResource(2), 0);
  EXPECT_EQ(GetPlayerResource(5), 950);
}

TEST_F(ArmySheetsTest, WhoIsShownOneLevelsPriceNeverPaysForTheNext) {
  // Adds a third level to the fixture's rows; the price in 9002 is still needed for the first
  // step.
  Config("ct_new_elite_army", "id,content_info,level_info,cost_res\n9003,33,33,\"1,600|2,900\"");
  Hold(600, 300, 1000);
  Open("elite_army_upgrade", EliteArmyWindowParam{510, true});
  Tap("shengji");
  Tap("zuanshi");
  // Brings up the price window again while the first upgrade is unanswered, so it holds the old
  // price of 50 when the level changes beneath it.
  Tap("shengji");  // the first is under way
  Settle();
  EXPECT_EQ(GetPlayerResource(5), 950);
  Tap("zuanshi");  // that window still speaks of the level that he has
  Settle();
  EXPECT_EQ(server.Sent<EliteUpgradeRequest>().size(), 1u);
  EXPECT_EQ(GetPlayerResource(5), 950);
  ASSERT_TRUE(IsOpen("resource_not_enough"));  // now with the next one's
  // After the first level 100 gold and no wood are left. The next one lacks 500 gold and 900 wood,
  // which makes 50 + 90 diamonds.
  Tap("zuanshi");
  Settle();
  EXPECT_EQ(server.Sent<EliteUpgradeRequest>().size(), 2u);
  EXPECT_EQ(GetPlayerResource(5), 950 - 50 - 90);
}

TEST_F(ArmySheetsTest, ClosingTakesTheListWithIt) {
  Open("elite_army_list");
  Open("elite_army_info", EliteArmyWindowParam{510, true});
  // One button goes a step back to the list, the other closes the list along with the window.
  Tap("fanhui");
  EXPECT_TRUE(IsOpen("elite_army_list"));
  Open("elite_army_info", EliteArmyWindowParam{510, true});
  Tap("guanbi");
  EXPECT_FALSE(IsOpen("elite_army_list"));
}

TEST_F(ArmySheetsTest, APieceOfEquipmentCostsItemsOnceItIsUnlocked) {
  // Row 102 unlocks at 9 and lacks attribute 1119, so the second line has nothing to show as its
  // next value.
  Config("ct_equip_elite",
         "id,position,level,unlock_level,type,cost_item,attribute_type,attribute_value\n"
         "101,1,1,1,1,\"7,5\",1030|1119,1|0.5\n102,1,2,9,1,\"7,9\",1030,2.25\n201,2,1,9,1,\"7,5\",1030,1\n");
  Config("ct_item", "id,item_quality\n7,1");
  UpdatePlayerItems({MakeRef(ItemRecord{.itemId = 7, .count = 6})});
  server.Reply<EliteEquipUpgradeRequest>({MakeRef(EliteEquipRecord{1, 2})});
  auto window = Open("elite_army_equip");
  const auto attrs = ListIn(window->root->At("slider"));
  ASSERT_EQ(attrs->GetRowCount(), 2);
  EXPECT_EQ(attrs->ShowRow(0)->At("next_label")->getString(), "2.25%");
  EXPECT_EQ(attrs->ShowRow(1)->At("next_label")->getString(), "");
  Tap("queren");
  Close("elite_army_equip");
  // The answer belongs to a request of the closed window, and the new one must still take up the
  // result.
  window = Open("elite_army_equip");  // before the answer
  Settle();
  // Row 101 asks for 5 of the 6 items. The 9 of row 102 would have been more than the player has.
  EXPECT_EQ(GetItemNum(7), 1);
  EXPECT_EQ(window->root->At("prop1")->getSkin(), "lock_select");
  EXPECT_EQ(window->root->getSkin(), "unlocked");  // the armies are too small for that level
  EXPECT_FALSE(window->root->At("queren_button")->isVisible());
}

// Levels of research share an item, which the player has only once.
TEST_F(ArmySheetsTest, AMaterialIsOfferedOnce) {
  Config("ct_elite_component", "position,level,type,item_id,cost_item\n1,1,2,7,100\n1,2,2,7,100\n");
  Config("ct_item", "id,item_quality,item_para1\n7,1,60");
  UpdateOneEliteComponentData(MakeRef(EliteComponentRecord{1, 1, 0}));
  UpdatePlayerItems({MakeRef(ItemRecord{.itemId = 7, .count = 1})});
  std::vector<ResearchItem> chosen;
  const auto window = Open(EliteResearchMaterialsParam{.callback = [&](const auto& items) { chosen = items; }});
  const auto row = ListIn(window->root->At("slider"))->ShowRow(0);
  EXPECT_TRUE(row->At("item1")->isVisible());
  EXPECT_FALSE(row->At("item2")->isVisible());
  // Only one item is held, so the second tap must not raise the choice to 2.
  for (int i = 0; i < 2; ++i) Tap(row->At("item1/item_button"));
  Tap("btn", "2");
  ASSERT_EQ(chosen.size(), 1u);
  EXPECT_EQ(chosen[0].selectNum, 1);
}

TEST_F(ArmySheetsTest, ResearchTakesNoMoreThanItNeeds) {
  Config("ct_elite_component", "position,level,type,item_id,cost_item\n1,1,2,7,100\n1,2,1,8,\n");
  Config("ct_item", "id,item_quality,item_para1\n7,1,60\n8,1,60");
  UpdateOneEliteComponentData(MakeRef(EliteComponentRecord{1, 1, 0}));
  UpdatePlayerItems({MakeRef(ItemRecord{.itemId = 7, .count = 9})});
  std::vector<ResearchItem> chosen;
  Open(EliteResearchMaterialsParam{.callback = [&](const auto& items) { chosen = items; }});
  const auto materials = ListIn(Window("elite_army_component_research_materials")->root->At("slider"));
  // The level needs 100 and an item gives 60. One falls short and two give 120, so the third tap
  // is refused with a message although 9 are held.
  for (int i = 0; i < 3; ++i) Tap(materials->ShowRow(0)->At("item1/item_button"));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_elite_comp_exp_max_tips"});
  Tap("btn", "2");
  ASSERT_EQ(chosen.size(), 1u);
  EXPECT_EQ(chosen[0].selectNum, 2);
}

}  // namespace
