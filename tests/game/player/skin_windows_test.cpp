/*
 * Opens the skin windows over small layouts and config tables and works them as a player would, by
 * tapping rows. The fixture sets up one castle skin with several ways to get it, and the tests
 * follow which ways are offered, how the price tracks the bag, and what is sent to the server.
 * Others cover the frame preview and the list of star bonuses. Rows are looked up anew before use,
 * because the window may refresh its list.
 */
#include "game/items/item_messages.h"
#include "game/player/cosmetics.h"
#include "game/player/data_player.h"
#include "game/player/windows/window_341_skin_active.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kVoucher = 180140000;

class SkinWindowsTest : public GameTest {
 protected:
  SkinWindowsTest() {
    // Names only the nodes the tests reach for; the sliders need a size for their lists to have
    // room for rows.
    Layout(R"({"popup_player_head_city_skin_activation.ani": {"nodes": {"slider": {"size": [260, 200]}}},
               "popup_player_head_city_skin_activation_res_btn.ani": {"nodes": {"b": {"button": "anniu"}}},
               "popup_popup_player_skin_add_attribute.ani": {"nodes": {"slider": {"size": [340, 600]}}}})");
    Config("ct_item", "id,item_quality,access\n180140000,3,-1\n50,4,-1");
    Config("ct_skin_castle", "id,name,res_city,star\n10000,plain,,0\n10001,winter,winter.ani,2");
    // Skin 10001 of type 2 has three ways, sorted by order: row 2, then row 3 if the rank allows
    // it, then row 1 with its 5 vouchers. Row 4 is of another type and must not appear. Without a
    // rank, list row 0 is therefore the item 50 and list row 1 the vouchers.
    Config("ct_skin",
           "id,type,skin,order,target,param,param_type,unlock_type,unlock_param\n"
           "1,2,10001,3,50,\"180140000,5\",2,0,0\n"
           "2,2,10001,1,50,\"50,1\",1,0,0\n"
           "3,2,10001,2,50,\"50,1\",1,2,100\n"
           "4,1,10001,0,50,\"50,1\",1,0,0");
    EnterScene();
  }

  void Own(std::int64_t vouchers) { UpdatePlayerItems({MakeRef(ItemRecord{kVoucher, vouchers, 0})}); }
  // Opens the window again on each call, so that the list is built from the current rank.
  int CountWays() { return ListIn(Open(SkinActiveParam{2, 10001})->root->At("slider"))->GetRowCount(); }
};

TEST_F(SkinWindowsTest, TheWaysToASkinFollowThePlayersRank) {
  const struct {
    int bestRank, ways;
  } cases[] = {{0, 2}, {1, 3}, {100, 3}, {101, 2}};
  // The third way wants a best rank of 100 or better. Rank 0 stands for none and doesn't count as
  // better than 1.
  for (const auto& [bestRank, ways] : cases) {
    gPlayerData.playerInfo.historyMaxRank = bestRank;
    EXPECT_EQ(CountWays(), ways) << bestRank;
  }
}

TEST_F(SkinWindowsTest, ASkinIsBoughtWithVouchers) {
  Own(4);
  const auto window = Open(SkinActiveParam{2, 10001});
  EXPECT_EQ(window->root->getSkin(), "city");
  EXPECT_EQ(window->root->At("city_anim")->getFile(), "winter.ani");
  const auto list = ListIn(window->root->At("slider"));
  // Fetches the row each time, so the label is read as it is after the latest refresh.
  const auto price = [&] { return list->ShowRow(1)->At("btn_anim/btn_label")->getString(); };
  EXPECT_EQ(price(), "{T=rich/btn_consume_12_voucher_skin.png} {C=#ef201a} 5");
  Tap(list->ShowRow(1)->At("b"));
  // With 4 of 5 vouchers the tap ends in a message, and no request leaves.
  EXPECT_EQ(server.CountSent<ExchangeSkinRequest>(), 0);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_commander_item_not_enough"});  // nothing grants vouchers
  ModifyItemNum(kVoucher, 1);                                                        // the window follows the bag
  EXPECT_EQ(price(), "{T=rich/btn_consume_12_voucher_skin.png} {C=#FFFFFF} 5");
  EXPECT_EQ(LabelOf(window, "skin_voucher_anim/numLabel"), "5");
  Tap(list->ShowRow(1)->At("b"));
  Settle();
  EXPECT_EQ(server.CountSent<ExchangeSkinRequest>(), 1);
  EXPECT_FALSE(IsOpen("skin_active"));
}

TEST_F(SkinWindowsTest, ASkinIsPaidForOnce) {
  UpdatePlayerItems({MakeRef(ItemRecord{kVoucher, 5}), MakeRef(ItemRecord{50, 2})});
  server.Refuse<UseItemRequest>();
  for (int refused = 1; refused <= 2; ++refused) {
    for (int opened = 0; opened < 2; ++opened) {
      const auto list = ListIn(Open(SkinActiveParam{2, 10001})->root->At("slider"));
      // Row 0 is paid with UseItemRequest and row 1 with ExchangeSkinRequest. While the first
      // payment is unanswered the other taps do nothing, even after the window is closed and
      // opened again: six taps send one request. The refusal that arrives in Settle frees the way
      // for the next round.
      for (const int way : {0, 0, 1}) Tap(list->ShowRow(way)->At("b"));
      Close("skin_active");
    }
    EXPECT_EQ(server.CountSent<UseItemRequest>(), refused);
    EXPECT_EQ(server.CountSent<ExchangeSkinRequest>(), 0);
    Settle();
  }

  // The answer closes the window that still offers the skin, but not another one's.
  server.Reply<UseItemRequest>({.award = MakeRef<Award>()});
  for (const int next : {10001, 10000}) {
    // Pays and closes the window before the answer, so that another window is open when it comes.
    Tap(ListIn(Open(SkinActiveParam{2, 10001})->root->At("slider"))->ShowRow(0)->At("b"));
    Close("skin_active");
    Open(SkinActiveParam{2, next});
    Settle();
    EXPECT_EQ(IsOpen("skin_active"), next == 10000);
  }
}

TEST_F(SkinWindowsTest, AFrameIsShownAroundThePlayersHead) {
  Config("ct_player_head", "id,icon\n101,head_101.png");
  Config("ct_player_frame", "id,name,icon,hanging\n10001,laurel,low.png,high.png\n10002,plain,plain.png,");
  gPlayerData.useHead.cfgId = kDefaultHead;
  gPlayerData.playerInfo.nation = 7;
  const auto head = Open(SkinActiveParam{SKIN_TYPE::FRAME, 10001})->root->At("player_head_anim");
  EXPECT_EQ(head->At("player_head")->getTextureName(), "head_101.png");
  EXPECT_EQ(head->At("frame_below")->getTextureName(), "low.png");
  EXPECT_EQ(head->At("frame_upper")->getTextureName(), "high.png");
  EXPECT_TRUE(head->At("frame_upper")->isVisible());
  const auto plain = Open(SkinActiveParam{SKIN_TYPE::FRAME, 10002})->root->At("player_head_anim");
  EXPECT_EQ(plain->At("frame_below")->getTextureName(), "plain.png");
  // Frame 10002 has an empty hanging, so the upper part must be hidden and not keep an old
  // picture.
  EXPECT_FALSE(plain->At("frame_upper")->isVisible());
}

TEST_F(SkinWindowsTest, TheStarsBuyABonus) {
  Config("ct_skin_buff", "id,hero_hp:float\n1,0\n2,1.5");
  const auto list = ListIn(Open("skin_addition_total")->root->At("slider"));
  // Stops the test here if the list is shorter, since the rows below are taken by index.
  ASSERT_EQ(list->GetRowCount(), 19);
  EXPECT_EQ(list->ShowRow(0)->At("star_number_label1_1")->getString(), "0");
  EXPECT_EQ(list->ShowRow(2)->At("attribute_name_label2")->getString(), "0%");
  // The 1.5 comes from the second buff row. The attribute in the next list row has no value in the
  // table and reads as 0%.
  EXPECT_EQ(list->ShowRow(11)->At("attribute_name_label2")->getString(), "1.5%");
  EXPECT_EQ(list->ShowRow(12)->At("attribute_name_label2")->getString(), "0%");
}

}  // namespace
