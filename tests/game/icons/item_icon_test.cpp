/*
 * Checks the item and reward icons and the price texts. An item's config row decides its pictures,
 * badge, level and bar, while the entry passed in adds the count and status. Since icons are
 * reused, a call must also undo what the one before it showed. A reward id leads to a resource or
 * an item, and the price texts with a color compare the amount with what the player holds.
 */
#include "game/icons/item_icon.h"

#include "game/icons/cost_text.h"
#include "game/icons/quality.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

class ItemIconTest : public GameTest {
 protected:
  ItemIconTest() {
    // item_effect and the parameters decide the badge. For 1003, item_para2 is the number of
    // fragments needed; for 1002, item_para3 is a time in seconds, so 3600 reads as "1 hours".
    Config("ct_item",
           "id,item_quality,item_icon,item_effect,item_para1,item_para2,item_para3,item_para4,button_status,rich_icon\n"
           "1001,4,icons/a.png,1,1500,0,0,1,1,rich/a.png\n"  // an amount
           "1002,3,icons/b.png,1,0,0,3600,2,0,\n"            // a duration
           "1003,5,icons/c.png,20,0,30.5,0,0,0,\n"           // fragments of a hero
           "1004,2,icons/d.png,30,0,0,7,0,0,\n"              // with a level
           "1005,2,icons/e.png,20,0,0,0,9,0,");              // fragments that make nothing
    Config("ct_prop", "id,prop_name\n3,Oil\n11,Diamonds\n40,Strange");
    Text("loc_hour_long", " hours");
    Text("loc_hero_level", "Lv. {0}");
  }

  // Replaces all the items that the player holds. The list and the cache get the same record and
  // so agree.
  void Own(std::int64_t id, std::int64_t count) {
    const auto record = MakeRef(ItemRecord{id, count, 0});
    gPlayerData.items = {record};
    gPlayerData.itemsCache = {{id, record}};
  }
  // A dash stands for a hidden part, which tells it from a visible one with an empty text.
  std::string Shown(const char* name) { return icon->At(name)->isVisible() ? icon->At(name)->getString() : "-"; }

  Ref<Node> icon = Node::create();
};

TEST_F(ItemIconTest, AnItemShowsItsKind) {
  UpdateItemIcon(icon, {.row = GetItemById(1001), .count = 12'000, .status = 1}, true);
  EXPECT_EQ(icon->getSkin(), "package");
  EXPECT_EQ(icon->At("baseIcon")->getTextureName(), "104");
  EXPECT_EQ(icon->At("resIcon")->getTextureName(), "icons/a.png");
  EXPECT_EQ(Shown("amount"), "{C=#ffffff}12,000");
  EXPECT_EQ(icon->At("infoLabel")->getString(), "1,500");
  EXPECT_TRUE(icon->At("reddot")->isVisible());

  // Under the skin hui the base is 100, although quality 3 would give 103.
  UpdateItemIcon(icon, {.row = GetItemById(1002), .count = 1, .countIsRed = true, .status = 1}, true, "hui");
  EXPECT_EQ(icon->At("baseIcon")->getTextureName(), "100");
  EXPECT_EQ(icon->At("infoLabel")->getString(), "1 hours");
  EXPECT_EQ(Shown("amount"), "{C=#ff6d5a}1");
  EXPECT_FALSE(icon->At("reddot")->isVisible());  // this item has no marks

  UpdateItemIcon(icon, {.row = GetItemById(1002), .count = 1}, false, "collected");
  EXPECT_FALSE(icon->At("amount")->isVisible());
}

TEST_F(ItemIconTest, FragmentsFillABar) {
  // A need of 30.5 is cut to 30. The bar is 46 wide when full and stops there: 45 of 30 gives 46,
  // 15 of 30 gives 23. A need of 0 gives width 0 and the color for too few, instead of a division
  // by 0.
  const struct {
    std::int64_t id, held;
    const char* label;
    double width;
    std::uint32_t color;
  } cases[] = {{1003, 45, "45/30", 46, 0x56a92e}, {1003, 15, "15/30", 23, 0xd94b4b}, {1005, 5, "5/0", 0, 0xd94b4b}};
  for (const auto& [id, held, label, width, color] : cases) {
    Own(id, held);
    UpdateItemIcon(icon, {.row = GetItemById(id), .count = held, .itemId = id}, false, "", true);
    EXPECT_EQ(icon->At("progress_label")->getString(), label);
    EXPECT_EQ(icon->At("progress_bar")->getContentSize().width, width);
    EXPECT_EQ(icon->At("progress_bar")->getColor(), color);
    EXPECT_FALSE(icon->At("amount")->isVisible());
  }
}

TEST_F(ItemIconTest, AReusedIconShowsNothingOfTheEntryBefore) {
  // The parts that an icon's layout hides and its painters don't always touch.
  Layout(R"({"icon.ani": {"nodes": {"progress": {"hidden": true}, "hero": {"hidden": true}, "hero/star_di": {},
                                    "resIcon": {}, "infoLabel": {"text": "?"}}}})");
  icon = Node::createNodeFromFile("icon.ani");
  Own(1003, 10);
  UpdateItemIcon(icon, {.row = GetItemById(1003), .count = 10, .itemId = 1003}, false, "", true);
  EXPECT_TRUE(icon->At("progress")->isVisible());
  EXPECT_FALSE(icon->At("hero/star_di")->isVisible());

  // Item 1004 is no fragment, so the bar that 1003 brought out has to be hidden again.
  UpdateItemIcon(icon, {.row = GetItemById(1004), .count = 1});
  EXPECT_FALSE(icon->At("progress")->isVisible());
  EXPECT_FALSE(icon->At("hero")->isVisible());
  EXPECT_EQ(Shown("lv_label"), "Lv. 7");

  // Resource 40 has a name but no picture, and the picture of item 1004 must not stay.
  UpdateResourcesIcon(icon, 40, 5);
  EXPECT_EQ(icon->At("resIcon")->getTextureName(), "");
  EXPECT_FALSE(icon->At("lv")->isVisible());

  UpdateItemIcon(icon, {.row = GetItemById(1005)});  // a badge without a text of its own
  EXPECT_EQ(icon->At("infoLabel")->getString(), "?");

  UpdateItemIcon(icon, {.row = GetItemById(1001), .count = 3, .status = 2}, true);
  EXPECT_EQ(Shown("wenzi"), "loc_base_upgrade_new");
  UpdateItemIcon(icon, {.count = 5}, false, "reward");  // an item that the client doesn't know
  EXPECT_EQ(icon->getSkin(), "reward");
  EXPECT_EQ(icon->At("resIcon")->getTextureName(), "");
  // Both parts are visible and empty here; a hidden one would add a dash.
  EXPECT_EQ(Shown("amount") + Shown("wenzi"), "");

  icon = Node::create();  // an icon whose layout hides nothing
  UpdateItemIcon(icon, {.row = GetItemById(1003), .count = 10, .itemId = 1003}, false, "", true);
  UpdateItemIcon(icon, {.row = GetItemById(1001), .count = 1});
  // The layout had no hidden state to go back to, so the painter itself has to hide the bar.
  EXPECT_FALSE(icon->At("progress")->isVisible());
  UpdateEliteArmyEquipIcon(icon, 77, 1);  // nor such equipment
  EXPECT_EQ(icon->At("resIcon")->getTextureName(), "");
}

TEST_F(ItemIconTest, ARewardIsAResourceOrAnItem) {
  Text("loc_item_name_1001", "Box");
  EXPECT_EQ(UpdateRewardIcon(icon, {.rewardId = 11, .rewardCount = 1200}), "Diamonds");
  EXPECT_EQ(icon->getSkin(), "reward");
  EXPECT_EQ(Shown("amount"), "{C=#ffffff}1,200");
  EXPECT_EQ(UpdateRewardIcon(icon, {.rewardId = 3, .rewardCount = 0}), "Oil");
  // A count of 0 hides the amount, just as a missing count does for the preview below.
  EXPECT_EQ(Shown("amount"), "-");
  EXPECT_EQ(UpdateRewardIcon(icon, {.rewardId = 1001, .rewardCount = 2, .skin = "reward"}), "Box");
  EXPECT_EQ(icon->At("baseIcon")->getTextureName(), "104");
  EXPECT_EQ(Shown("amount"), "{C=#ffffff}2");
  UpdateRewardIcon(icon, {.rewardId = 1001});  // a preview
  EXPECT_EQ(Shown("amount"), "-");
  // No text is set for this id, so the name comes back as its key.
  EXPECT_EQ(UpdateRewardIcon(icon, {.rewardId = 9999}), "loc_item_name_9999");
  // Experience is written as it is, without a color or thousands separators.
  UpdateExpIcon(icon, 1500);
  EXPECT_EQ(Shown("amount"), "1500");
}

TEST_F(ItemIconTest, PricesTurnRed) {
  // With 100 diamonds, a price of 500 turns red and 20 stays white. The player holds one of item
  // 1001, so 2 turns red, while exactly 1 is enough. Resource 5 is shown with the picture of
  // resource 11.
  DataPlayer.diamond = 100;
  Own(1001, 1);
  const struct {
    std::string text;
    const char* wanted;
  } cases[] = {
      {GetResShowTxt2(11, 500), "{T=rich/btn_consume_11_diamond.png}{C=#ff201a}500"},
      {GetResShowTxt3(5, 20), "{T=rich/btn_consume_11_diamond.png}{C=#ffffff}x20"},
      {GetResShowTxt2(1, 1e9), "{T=rich/btn_consume_11_gold.png}{C=#ffffff}1000000000"},
      {GetResShowTxtColor(1001, 2), "{C=#ff201a}2"},
      {GetResShowTxt2(1001, 1), "{T=rich/a.png}{C=#ffffff}1"},
      {GetResShowTxt("1001,12000"), "{T=rich/a.png}x12,000"},
      {GetResourcesIconPath(5), ""},
      {GetResourcesIconPath(13), ""},
      {GetItemQualityColorValue2(4), "{C=#ff8e29}"},
      {GetItemQualityColorValue2(7), ""},
  };
  for (const auto& [text, wanted] : cases) EXPECT_EQ(text, wanted);
  // This entry gets a text of its own, while item 1001 gets none, so the result has to be tested
  // before it is used.
  EXPECT_EQ(GetItemResShowTxt("140640001,3")->key, "loc_card_train_daily_reward");
  EXPECT_FALSE(GetItemResShowTxt("1001,3"));
  EXPECT_EQ(GetItemQualityColorValue(0), 0xFFFFFFFF);
}

}  // namespace
