/*
 * Checks how gifts to an alliance are listed, handed out, claimed and logged. The player's own
 * items come from gPlayerData.corpsItems, the gifts on offer from SetCorpsGiftList; the gift
 * window shows them in two foldable sections, which ReadRows turns into text. Handing out leaves
 * the list as it is until the server's push brings the gift, while the reply to a claim brings the
 * gift with its new log. Helpers take times in seconds and store milliseconds, counted from kNow.
 */
#include "game/corps/corps_messages.h"
#include "game/corps/corps_services.h"
#include "game/corps/windows/services/window_742_corps_gift_detail.h"
#include "game/items/award.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

// The log lines spell this id out, as in "7,me,0,30", so they have to change with it.
constexpr std::int64_t kMe = 7;
constexpr std::int64_t kNow = 1'767'268'800;  // seconds
using Texts = std::vector<std::string>;

class CorpsGiftWindowsTest : public GameTest {
 protected:
  CorpsGiftWindowsTest() {
    // Row 40 allows two claims a day.
    Config("ct_corps_config", "id,value\n40,2");
    // Item 50 gives 90 diamonds in 3 portions: the 3.5 is cut to a whole number.
    Config("ct_item", "id,item_para1,item_para2\n50,90,3.5");
    Text("loc_guild_gift_auto_send", "{0}");
    Text("loc_guild_gift_get_info", "{0}/{1} ");
    host::clocks.serverTime = kNow * 1000;
    DataPlayer.id = kMe;
    EnterScene();
    ClearCorpsData();
    SetCorpsInfo(MakeRef(AllianceRecord{.id = 500}));
    Forget();
  }

  // A log line starts with the receiver's id and name and has the amount in its fourth field.
  // Negative secondsLeft makes a gift whose time is over.
  static Ref<AllianceGiftRecord> Gift(std::int64_t id, std::int64_t secondsLeft, Texts logs = {}, bool isSend = true) {
    return MakeRef(AllianceGiftRecord{
        .giftId = id,
        .isSend = isSend,
        .itemId = 50,
        .senderId = 1,
        .corpsItemId = id,
        .providerName = "P" + std::to_string(id),
        .expireTime = (kNow + secondsLeft) * 1000,
        .logs = std::move(logs)});
  }
  static void Own(std::int64_t id, std::int64_t itemId, std::int64_t expireTime) {
    gPlayerData.corpsItems.push_back(
        MakeRef(CorpsItemRecord{.id = id, .itemId = itemId, .expireTime = expireTime * 1000}));
  }
  static Ref<GUIScrollSlider> RowsOf(const Ref<WindowBase>& window) { return ListIn(window->root->At("slider")); }
  // The text of each bar or empty row; of gifts the provider and the button's label.
  static Texts ReadRows(const Ref<WindowBase>& window) {
    Texts rows;
    const auto list = RowsOf(window);
    for (int i = 0; i < list->GetRowCount(); ++i) {
      const auto row = list->ShowRow(i);
      if (row->getFile() == "popup_gift_box_corps_show.ani") {
        rows.push_back(row->At("box_label")->getString());
      } else if (row->getCurrentAnimation() == "empty") {
        rows.push_back(row->At("empty_label")->getString());
      } else {
        std::string text;
        for (const char* name : {"res_anim1", "res_anim2", "res_anim3", "res_anim4"}) {
          const auto cell = row->At(name);
          // A row has four cells; those without a gift are hidden and would add stale or empty
          // text.
          if (!cell->isVisible()) continue;
          // Cuts off the 15 characters of "loc_guild_gift_", so that "loc_guild_gift_send" reads
          // "send". A label shorter than that would make substr throw.
          text +=
              cell->At("name_label")->getString() + ":" + cell->At("btn_anim/btn_label")->getString().substr(15) + " ";
        }
        rows.push_back(text);
      }
    }
    return rows;
  }
};

TEST_F(CorpsGiftWindowsTest, GiftsStandInTheirSections) {
  // An item that ends exactly at kNow is over already, and 99 has no row in ct_item, so neither is
  // offered for sending.
  Own(1, 50, kNow);  // over
  Own(2, 99, kNow + 9);
  SetCorpsGiftList({});
  const auto window = Open("corps_gift");
  EXPECT_EQ(ReadRows(window), (Texts{"loc_guild_my_gift", "loc_guild_gift_no_gift_self", "loc_guild_others_gift",
                                     "loc_guild_gift_no_gift_other"}));
  EXPECT_FALSE(RowsOf(window)->ShowRow(1)->At("res_anim1/btn_anim")->IsShown());
  // Five items fill one row of four cells and begin a second.
  for (int id = 3; id < 8; ++id) Own(id, 50, kNow + 60);
  // The expected order, P5 to P1, runs from the least time left to the most: -9, -5, 70, 80, 90.
  // P1 has no portion left and P2 was claimed by the player, so both offer "info"; P3 hasn't been
  // sent.
  SetCorpsGiftList({Gift(1, 90, {"1,a,0,5", "2,b,0,5", "3,c,0,5", "4,d,0,5"}), Gift(2, 80, {"7,me,0,5"}),
                    Gift(3, 70, {}, false), Gift(4, -5, {"1,a,0,5"}), Gift(5, -9, {"1,a,0,5"})});
  Open("corps_gift");
  EXPECT_EQ(ReadRows(window), (Texts{"loc_guild_my_gift", ":send :send :send :send ", ":send ", "loc_guild_others_gift",
                                     "P5:get P4:get P3:not_send P2:info ", "P1:info "}));
  // Folding the first section turns six rows into four. The gifts move up to row 2, where the
  // third cell is P3 with its 70 seconds.
  Tap(RowsOf(window)->ShowRow(0)->At("btn_anim"));
  EXPECT_EQ(ReadRows(window).size(), 4u);
  const auto held = RowsOf(window)->ShowRow(2)->At("res_anim3/time_label");
  EXPECT_EQ(held->getString(), "00:01:10");
  // One second more than was left: the countdown must stop at zero.
  Run(71);
  EXPECT_EQ(held->getString(), "00:00:00");
}

TEST_F(CorpsGiftWindowsTest, AGiftIsHandedOutClaimedAndReadUp) {
  Own(3, 50, kNow + 60);
  SetCorpsGiftList({});
  const auto window = Open("corps_gift");
  const auto button = [&](int row) { return RowsOf(window)->ShowRow(row)->At("res_anim1/btn_anim"); };
  server.Garble<CorpsGiftSendRequest>();
  Tap(button(1));
  Settle();
  EXPECT_TRUE(Messages().empty());  // nobody knows whether it has gone out

  server.Reply<CorpsGiftSendRequest>({});
  Tap(button(1));
  // Comes before the answer and must not send again. The count of 2 is the garbled request and one
  // more.
  Tap(button(1));
  Settle();
  EXPECT_EQ(server.CountSent<CorpsGiftSendRequest>(), 2);
  EXPECT_EQ(Messages(), Texts{"loc_guild_gift_send_tips"});
  EXPECT_EQ(ReadRows(window)[1], ":send ");
  const auto gift = Gift(9, 60);
  gift->senderId = kMe;
  // The push takes away the own item whose id equals corpsItemId. Gift has set that to 9, so it is
  // pointed at item 3.
  gift->corpsItemId = 3;
  server.Push(CorpsGiftPush{gift});
  Settle();
  EXPECT_EQ(ReadRows(window),
            (Texts{"loc_guild_my_gift", "loc_guild_gift_no_gift_self", "loc_guild_others_gift", "P9:get "}));

  server.On<CorpsGiftClaimRequest>([](const CorpsGiftClaimRequest& request) {
    return CorpsGiftClaimReply{Gift(request.giftId, 60, {"7,me,0,30"}), true, MakeRef<Award>()};
  });
  // Row 3 holds the gift, below a bar, an empty row and the second bar. The claim uses up one of
  // two, which leaves the 1 in remainder_label.
  Tap(button(3));
  Settle();
  EXPECT_TRUE(IsOpen("corps_gift_detail"));
  EXPECT_EQ(ReadRows(window)[3], "P9:info ");
  EXPECT_EQ(LabelOf(window, "remainder_label"), "loc_guild_gift_get_times1");

  gCorpsData.todayHasReceiveGiftNum = 2;
  SetCorpsGiftList({Gift(4, 60)});
  Open("corps_gift");
  // Also drops the claim counted above, so the 0 below speaks for this tap alone.
  Forget();
  Tap(button(3));
  EXPECT_EQ(server.CountSent<CorpsGiftClaimRequest>(), 0);
  EXPECT_EQ(Messages(), Texts{"loc_guild_gift_no_times"});
}

TEST_F(CorpsGiftWindowsTest, TheLogTellsWhoGotTheMost) {
  const std::string diamond = "{T=rich/diamond_12.png}";
  const struct {
    Texts logs;
    std::string diamonds, progress, rows;
  } cases[] = {
      {{}, diamond + "90", "0/3 " + diamond + "0/90", ""},
      {{"7,me,0,30", "2,b,0,20"}, diamond + "90", "2/3 " + diamond + "50/90", "me own 30|b ordinary 20|"},
      {{"1,a,0,40", "2,b,0,10", "3,c,0,40"},
       "loc_guild_gift_finished",
       "3/3 " + diamond + "90/90",
       "a ordinary 40 best|b ordinary 10|c ordinary 40 best|"},
      {{"1,a,0,x"}, diamond + "90", "1/3 " + diamond + "0/90", "a ordinary 0|"},
  };
  // The progress adds up the amounts, 30 + 20 = 50 of 90. "best" appears once the portions are
  // gone, and a tie at 40 marks both receivers. The unreadable amount "x" counts as 0 but still
  // takes up a portion.
  for (const auto& entry : cases) {
    SetCorpsGiftList({Gift(1, 60, entry.logs)});
    const auto window = Open(CorpsGiftDetailParam{1});
    EXPECT_EQ(LabelOf(window, "diamond_label"), entry.diamonds);
    EXPECT_EQ(LabelOf(window, "receive_label"), entry.progress);
    std::string rows;
    for (int i = 0; i < RowsOf(window)->GetRowCount(); ++i) {
      const auto row = RowsOf(window)->ShowRow(i);
      rows += row->At("name_label")->getString() + " " + row->getSkin() + " " + row->At("number_label")->getString() +
              (row->At("best_label")->isVisible() ? " best|" : "|");
    }
    EXPECT_EQ(rows, entry.rows);
  }
  EXPECT_EQ(RowsOf(Open(CorpsGiftDetailParam{77}))->GetRowCount(), 0);  // a gift that has gone
}

}  // namespace
