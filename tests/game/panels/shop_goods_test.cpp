/*
 * Draws single shop goods into cells and then buys them through the workshop window. The fixture's
 * six goods differ in price, currency, limit and unlocking, and Describe folds what a cell shows
 * into one line that a table of cases can compare. A cell depends on the goods' row, on the shop
 * record with the counts bought, and on what the player owns. The last test goes through the
 * server's replies instead, from the shop list to the award.
 */
#include "game/panels/shop_goods.h"

#include "game/equip/windows/workshop/window_350_equip_make.h"
#include "game/items/award.h"
#include "game/items/items.h"
#include "game/player/data_player.h"
#include "game/shop/data_shop.h"
#include "game/shop/shop_messages.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr int kEquipShop = 10;

class ShopGoodsTest : public GameTest {
 protected:
  ShopGoodsTest() {
    Config("ct_item", "id,item_quality,item_icon,rich_icon\n101,1,steel,\n102,1,coin,rich/coin.png");
    Config(
        "ct_shop_goods",
        "id,shop_id,goods,cost,cost_type,sell_price,origin_price,limit,life_limit,shop_item_order,unlock,unlock_para,"
        "disappear_condition,disappear_param\n"
        "1,10,\"101,0,5\",11,1,1000,1000,3,0,1,3,9,0,0\n"
        "2,10,\"101,5\",11,1,71,100,3,1,2,1,4,0,0\n"
        "3,10,\"101,5\",11,1,0,0,1,0,3,0,0,0,0\n"
        "4,10,\"101,5\",102,2,4,4,0,0,4,0,0,0,0\n"
        "5,10,\"101,5\",140740001,2,4,4,-1,0,5,0,0,0,0\n"
        "6,10,\"101,5\",11,1,0,50,0,0,6,0,0,0,0");
    EnterScene();
    // One short of the 1000 that goods 1 cost, so their price is written in the colour #ec5555.
    DataPlayer.diamond = 999;
    // Goods 1 unlock on day 9, so on day 2 the lock label reads 9 - 2 = 7 days.
    gPlayerData.zoneDay = 2;
  }

  // The map leads from goods id to the number bought; goods that aren't in it count as not bought.
  static ShopRecord Shop(const std::map<std::int64_t, std::int64_t>& bought) {
    return {.shopId = kEquipShop, .remainTime = -1, .buyInfo = bought};
  }

  // Skin, badge, limit, and the button with its look.
  static std::string Describe(const Ref<Node>& cell) {
    const auto text = [&](const char* path) { return cell->At(path)->getString(); };
    std::string line = cell->getSkin();
    if (cell->At("discount_anim")->isVisible()) line += " " + text("discount_anim/discount_label");
    if (cell->At("limit_label")->isVisible()) line += " " + text("limit_label");
    // The skin of buy_anim decides which of the two buttons is in use, and the other one is not
    // looked at.
    const bool isDiscount = cell->At("buy_anim")->getSkin() == "discount";
    const Ref<Node> button = cell->At(isDiscount ? "buy_anim/discount_btn" : "buy_anim/buy_btn");
    // EXPECT and not ASSERT, because ASSERT returns without a value and can't be used in a
    // function that returns a string.
    EXPECT_TRUE(button->isVisible());
    line += " " + button->getSkin() + (button->isEnabled() ? " " : " off ");
    return line + (isDiscount ? text("buy_anim/origin_label") + " " + text("buy_anim/price_label")
                              : button->At("btn_label")->getString());
  }
};

TEST_F(ShopGoodsTest, EachCellTellsPriceAndLimit) {
  Text("loc_shop_limited", "{0}/{1}");
  Text("loc_shop_limited_lifetime", "{0}/{1} ever");
  Text("loc_shop_unlock_type_3", "in {0} days");
  // The looks cover the edges: 3 bought of 3 turns the button off, a limit of 0 or -1 shows no
  // limit even after 99 purchases, and goods 6 carry a -100% badge but use the plain button, since
  // they are free.
  const struct {
    std::int64_t id, bought;
    const char* look;
  } cases[] = {
      {1, 2, "ordinary 2/3 yellow0 {T=rich/btn_consume_11_diamond.png}{C=#ec5555}1,000"},
      {1, 3, "purchased 3/3 yellow0 off {T=rich/btn_consume_11_diamond.png}{C=#ec5555}1,000"},
      {2, 0, "ordinary -28% 0/3 ever yellow 100 71"},
      {3, 0, "ordinary 0/1 green0 loc_free"},
      {3, 1, "purchased 1/1 grey0 off loc_free"},
      {4, 99, "ordinary yellow0 {T=rich/coin.png}{C=#ec5555}4"},
      {5, 0, "ordinary yellow0 {T=rich/btn_consume_12_warmerit_unpack.png}{C=#ec5555}4"},
      {6, 0, "ordinary -100% green0 loc_free"}};
  Layout(R"({"cell.ani": {"nodes": {"lock_label": {}}}})");
  const auto cell = Node::createNodeFromFile("cell.ani");  // lists use their cells again
  for (const auto& [id, bought, look] : cases) {
    // The record is replaced for each case, so purchases of an earlier case don't add up.
    gShopData.shopCache[kEquipShop] = MakeRef<ShopRecord>(Shop({{id, bought}}));
    gShopData.redPointState[kEquipShop] = 1;
    ShowShopGoods(cell, {kEquipShop, id, TD.getTable("ct_shop_goods").row(id)});
    EXPECT_EQ(Describe(cell), look);
    // The conditional binds weaker than ||, so 0 is expected for goods 6 and for goods 3 once
    // bought, and 1 for the rest.
    EXPECT_EQ(CheckShopRedState(), id == 6 || (id == 3 && bought == 1) ? 0 : 1) << id;
    if (id == 1) EXPECT_EQ(cell->At("lock_label")->getString(), "in 7 days");
  }

  // This layout has no buy_anim. The buttons are found by their kind, queren or zhekou, and the
  // discount skin goes to price, the node above both branches.
  Layout(R"({"goods.ani": {"nodes": {"price/full/b": {"button": "queren"}, "price/less/b": {"button": "zhekou"}}}})");
  const auto other = Node::createNodeFromFile("goods.ani");
  ShowShopGoods(other, {kEquipShop, 2, TD.getTable("ct_shop_goods").row(2)});
  EXPECT_EQ(other->At("price")->getSkin(), "discount");
}

TEST_F(ShopGoodsTest, TheWorkshopSellsThem) {
  // Both answers are set before the window opens, because opening it already asks for the shop's
  // list.
  server.Reply<ShopListRequest>({.shops = {MakeRef<ShopRecord>(Shop({}))}});
  server.Reply<ShopBuyRequest>({MakeRef(Award{.items = {{101, 5}}})});
  const auto root = Open(EquipMakeParam{Equip_Make_Page::Shop})->root;
  Settle();
  const auto list = ListIn(root->At("slider_store"));
  // Six goods at four cells a row fill one row and half of another.
  ASSERT_EQ(list->GetRowCount(), 2);
  const auto cell = [&](int index) {
    // Index 5, for example, is row 1 and goods_anim2, as the cells count from 1.
    return list->ShowRow(index / 4)->At("goods_anim" + std::to_string(index % 4 + 1));
  };
  // The place of a seventh item, which doesn't exist.
  EXPECT_FALSE(list->ShowRow(1)->At("goods_anim3")->isVisible());
  EXPECT_EQ(cell(3)->At("buy_anim/buy_btn/btn_label")->getString(), "{T=rich/level_label_hero_s_09.png}{C=#ec5555}4");
  // Free goods are bought with the tap itself, while the discounted ones below open shop_buy
  // first.
  Tap(cell(2)->At("buy_anim/buy_btn"));  // it is free
  Settle();
  const auto bought = server.Sent<ShopBuyRequest>();
  ASSERT_EQ(bought.size(), 1u);
  EXPECT_EQ(bought[0].goodsId, 3);
  EXPECT_EQ(GetItemNum(101), 5);
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(cell(2)->getSkin(), "purchased");  // and stays where it is
  Close("custom_reward");
  Tap(cell(1)->At("buy_anim/discount_btn"));
  EXPECT_TRUE(IsOpen("shop_buy"));
  Close("shop_buy");
  Tap(cell(1)->At("prop_anim"));
  EXPECT_TRUE(IsOpen("floating_window"));
}

}  // namespace
