/*
 * Checks the tips of items and reward boxes, and the conditions under which shop goods are on
 * offer. The fixture sets a small screen and a fixed layout, so that sizes and positions can be
 * worked out by hand. Box replaces the config tables, and ShowItemTips then builds its tip from
 * them; tables a test adds itself must therefore come after Box. The last test shows no window and
 * judges single goods rows against a fixed clock, level and server day.
 */
#include "game/tips/item_tips.h"

#include "game/icons/reward_box.h"
#include "game/items/award.h"
#include "game/items/reward_filter.h"
#include "game/player/data_player.h"
#include "game/shop/data_shop.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

class ItemTipsTest : public GameTest {
 protected:
  ItemTipsTest() {
    // The screen is 800 by 400, and its safe part runs from 40 to 760 across and from 10 to 390
    // upwards.
    host::screen = {{800, 400}, {40, 10, 720, 380}};
    Layout(R"({"tips_item.ani": {"nodes": {"tips_bg": {"size": [240, 120]}, "res/name_label": {},
                                           "slider": {"size": [230, 110], "position": [0, -60]}}},
               "package_prop_1_5line_tips.ani": {"nodes": {"item1/btn": {"button": "prop"}}}})");
    EnterScene();
    anchor->setContentSize({0, 0});
  }

  // Item 5 is the box: its item_para1 names drop bag 50, which gets the wanted number of entries.
  // Each entry is item 7 with its own amount. Resetting the tables first lets a test call this
  // again with another count.
  void Box(int entries) {
    TD.Reset(false);
    Config("ct_prop", "id,prop_name\n1,Gold");
    Config("ct_item", "id,item_quality,item_effect,item_para1,item_para4\n5,2,12,50,0\n6,3,1,70,4\n7,3,1,0,0");
    std::string rows = "id,drop_bag_id,drop_type,drop_prop_id,num_min\n";
    for (int i = 1; i <= entries; ++i) rows += std::to_string(i) + ",50,1,7," + std::to_string(i) + "\n";
    Config("ct_dropbag", rows);
  }

  Ref<Node> anchor = Node::create();
};

TEST_F(ItemTipsTest, ABoxGrowsWithItsContents) {
  // Five entries fit in a row, and a row adds 58 to the bare height of 70: 6 entries take 2 rows
  // and 70 + 116 = 186. Eleven would need 244, so the tip stops at 200 and the list scrolls
  // instead. With no entries the list is hidden, and its other values aren't checked.
  const struct {
    int entries, rows;
    double height, lift;
    bool scrolls;
  } cases[] = {{0, 0, 70, 0, true}, {5, 1, 128, 58, false}, {6, 2, 186, 116, false}, {11, 3, 200, 134, true}};
  anchor->setPosition(600, 300);
  for (const auto& [entries, rows, height, lift, scrolls] : cases) {
    Box(entries);
    ShowItemTips(anchor, 5);
    const Ref<Node> tip = Window("floating_window")->root, area = tip->At("slider");
    EXPECT_EQ(tip->At("tips_bg")->getContentSize().height, height);
    EXPECT_EQ(tip->At("res/name_label")->getString(), "loc_item_name_5");  // it rises with "res"
    EXPECT_EQ(area->isVisible(), rows > 0);
    if (rows > 0) {
      const auto list = ListIn(area);
      EXPECT_EQ(list->GetRowCount(), rows);
      EXPECT_EQ(list->isScrollEnabled(), scrolls);
      EXPECT_EQ(area->getPosition().y, tip->At("tips_bg")->getBoundingBox().y + lift);
    }
    Close("floating_window");
  }
}

TEST_F(ItemTipsTest, TipsStayOnTheScreen) {
  Box(5);
  // The background is 240 wide. From 300 the tip moves one width to the right, to 540, and 280 +
  // 120 ends exactly at the screen's height of 400. The box is 128 high and hangs from 148 down to
  // 20, above the safe limit of 10.
  const struct {
    std::int64_t item;
    Point anchor, position;
  } cases[] = {{7, {600, 100}, {600, 100}},  // free
               {7, {300, 390}, {540, 280}},  // near the left edge it opens to the right; it ends at the top
               {5, {600, 20}, {600, 148}}};  // a box hangs down, clear of the unsafe rim
  for (const auto& [item, at, position] : cases) {
    anchor->setPosition(at);
    ShowItemTips(anchor, item);
    EXPECT_EQ(Window("floating_window")->root->getPosition(), position) << item;
    const Rect box = Window("floating_window")->root->At("tips_bg")->GetWorldBoundingBox();  // it ends at the position
    EXPECT_EQ(box.x + box.width, position.x);
    EXPECT_EQ(item == 5 ? box.y + box.height : box.y, position.y);
    Close("floating_window");
  }
}

TEST_F(ItemTipsTest, AnEntryOfABoxOpensItsTipOverIt) {
  Box(5);
  ShowItemTips(anchor, 5);
  Tap("prop");
  EXPECT_TRUE(IsOpen("floating_window"));
  EXPECT_TRUE(IsOpen("second_floating_window"));
  ShowRewardItemView(anchor, {.rewardId = 99});
  EXPECT_EQ(Window("third_floating_window")->root->getFile(), "tips_common_reward_prop.ani");
  ShowRewardItemView(anchor, {.rewardId = 100});  // an item that doesn't exist has no tip
  // Without an anchor there is no place for a tip; the call just has to return.
  ShowItemTips({}, 7);
}

TEST_F(ItemTipsTest, AGiftTellsWhatItHoldsAndHowLongItLasts) {
  Box(0);
  Config("ct_corps_config", "id,value\n26,24");
  Text("loc_item_desc_6", "{0} diamonds, {1}");
  ShowItemTips(anchor, 6);
  // The 70 is the item's item_para1, and the 24 from ct_corps_config is read as hours.
  EXPECT_EQ(LabelOf(Window("floating_window"), "descLabel"), "70 diamonds, 24:00:00");
}

TEST_F(ItemTipsTest, OffersComeAndGo) {
  const std::int64_t midnight = 20'000 * kDay;  // 4 October 2024
  const auto isOffered = [&](const std::string& row) {
    TD.Reset(false);
    Config("ct_shop_goods", "id,open_condition,open_param,disappear_condition,disappear_param\n1," + row);
    return FilterRewardBox(TD.getTable("ct_shop_goods").row(1));
  };
  gPlayerData.zoneDay = 5;
  // The account is ten seconds old, but midnight in UTC lies between, so this is its second day.
  // In the time zone set below, 14 hours ahead, both moments fall on the same day; counting by the
  // device's clock would fail the case "2,2".
  gPlayerData.createTime = (midnight - 10) * 1000;
  DataPlayer.level = 12;
  host::clocks.serverTime = midnight * 1000;
  host::SetTimeZone("AAA-14");
  // A limit counts as reached when it is equal, for opening as for disappearing: on day 5, "1,5"
  // opens an offer and also ends one. Conditions that are unknown or not a number, such as 77 and
  // 1x, are ignored and leave the goods on offer.
  const struct {
    const char* row;
    bool offered;
  } cases[] = {
      {",,,", true},
      {"1,5,1,10", true},
      {"1,6,,", false},
      {"1,5,1,5", false},
      {"2,2,,", true},
      {"2,3,,", false},
      {"4,12,4,13", true},
      {"4,13,,", false},
      {"8,1,,", false},
      {",,8,0", true},
      {"99,2024-10-4,,", true},
      {"99,2024-10-5,,", false},
      {",,99,2024-10-4", false},
      {",,99,2024-10-5", true},
      {"77,5,77,5", true},
      {"1x,99,1x,0", true},
  };
  for (const auto& [row, offered] : cases) EXPECT_EQ(isOffered(row), offered) << row;
}

}  // namespace
