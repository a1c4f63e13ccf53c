/*
 * Follows a move to another server from the list of zones to the reload of the game. Some tests
 * call the data functions directly and look at the global player data; others work the window with
 * its two tabs, one for direct moves and one for those that need approval. Waits come from the
 * server as a start in milliseconds and a length in seconds and are kept as an end in seconds, so
 * the tests steer them through the clock.
 */
#include "game/player/transfer.h"

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/player/data_player.h"
#include "game/player/transfer_messages.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

// The item that both rows of ct_transfer_server ask for, two for the first kind of move and one
// for the second.
constexpr std::int64_t kCard = 161040001;

class TransferTest : public GameTest {
 protected:
  TransferTest() {
    now = ServerMilliseconds();
    Config("ct_transfer_server", "id,consume,cd\n1,\"161040001,2\",7\n2,\"161040001,1\",7");
    Layout(
        R"({"convert_server_popup.ani": {"nodes": {"t1": {"button": "tag", "id": "1"}, "t2": {"button": "tag", "id": "2"},
                                                      "slider": {"size": [300, 200]}}},
               "convert_server_popup_res.ani": {"nodes": {"go": {"button": "queren"}, "chat": {"button": "liaotian"}}}})");
    gPlayerData.zoneId = 4;
    // Unsorted on purpose, with the player's own server 4, a rejected zone and an unknown type
    // among them. Index 3, zone 7, is the one whose application a later test changes.
    gPlayerData.transferZone = {Zone(9, "direct"), Zone(4, "direct"), Zone(3, "direct"),
                                Zone(7, "audit"),  Zone(8, "reject"), Zone(2, "new kind")};
    EnterScene();
  }

  static Ref<TransferZoneRecord> Zone(std::int64_t id, const std::string& type) {
    return MakeRef(TransferZoneRecord{.id = id, .type = type});
  }
  void Own(std::int64_t count) {
    const auto cards = MakeRef(ItemRecord{kCard, count, 0});
    UpdatePlayerItems({cards});
  }

  std::int64_t now = 0;
};

TEST_F(TransferTest, TheListUpdatesWhatItBrings) {
  const auto applied = Zone(5, "audit");
  applied->audit = MakeRef(TransferAuditRecord{.chatId = 3, .cd = {now, 60}});
  TransferListReply reply{.zone = {applied}, .cd = ServerTiming{now, 100}, .free = true};
  server.Reply<TransferListRequest>(reply);
  int called = 0;
  RequestTransferServerList([&] { ++called; });
  Settle();
  // The reply replaces the six zones of the fixture; they aren't merged.
  ASSERT_EQ(gPlayerData.transferZone.size(), 1u);
  // The start is in milliseconds and the length in seconds, hence the division before the 60 is
  // added.
  EXPECT_EQ(gPlayerData.transferZone[0]->endTime, now / 1000 + 60);
  EXPECT_EQ(gPlayerData.transferZoneCd, now / 1000 + 100);
  EXPECT_TRUE(gPlayerData.transferZoneFree);
  EXPECT_EQ(GetTransferZoneApply().size(), 1u);
  reply.free = false;
  server.Reply<TransferListRequest>(reply);
  RequestTransferServerList([&] { ++called; });
  Settle();
  EXPECT_TRUE(gPlayerData.transferZoneFree);  // what was promised once is kept
  server.Garble<TransferListRequest>();
  RequestTransferServerList([&] { ++called; });
  Settle();
  // The unreadable third answer doesn't run the callback.
  EXPECT_EQ(called, 2);
  // One second past the 60 of the application, which then no longer counts as running.
  host::clocks.serverTime += 61'000;
  EXPECT_TRUE(GetTransferZoneApply().empty());
}

TEST_F(TransferTest, ApplicationsToThisServerTakeTheUsualVote) {
  DataPlayer.id = 100;
  TransferApplicationRecord record;
  record.chatId = 1;
  record.player.player = MakeRef(PlayerSimpleRecord{.playerId = 100});
  AddTransferZoneApprove(record);  // the player's own
  EXPECT_TRUE(gPlayerData.migrateIn.empty());
  gPlayerData.defaultVote = "reject";
  for (int i = 2; i <= 3; ++i) {
    record.chatId = i;
    record.player.player = MakeRef(PlayerSimpleRecord{.playerId = 200 + i});
    // The waits last 20 and 30 seconds, so application 3 ends last and has to lead the list.
    record.appliedCd = {now, i * 10};
    AddTransferZoneApprove(record);
  }
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_push_msg_migrateIn), 2);
  const auto running = GetTransferZoneApprove();
  ASSERT_EQ(running.size(), 2u);
  EXPECT_EQ(running[0]->base.chatId, 3);  // the latest end first
  EXPECT_EQ(running[0]->vote, "reject");
}

TEST_F(TransferTest, TheWindowSellsMoves) {
  // One card short of the two that a direct move costs.
  Own(1);
  const auto window = Open("transfer_zone");
  const auto list = ListIn(window->root->At("slider"));
  EXPECT_EQ(list->GetRowCount(), 2);  // not the player's own server
  EXPECT_EQ(list->ShowRow(0)->At("zone_label")->getString(), "loc_trans_server_num");
  EXPECT_EQ(list->ShowRow(0)->getSkin(), "corps_yellow");
  Tap("queren");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_commander_item_not_enough"});
  EXPECT_TRUE(server.Sent<TransferRequest>().empty());
  Own(2);
  // A leader can't leave his alliance, whatever the price.
  DataPlayer.id = 77;
  gCorpsData.corpsInfo = MakeRef(AllianceRecord{.id = 5, .ownerId = 77, .curNum = 2});
  Tap("queren");
  // A free move is refused as well, with a text of its own.
  gPlayerData.transferZoneFree = true;
  Tap("queren");
  gPlayerData.transferZoneFree = false;
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_commander_item_not_enough", "loc_trans_server_error_tips_2",
                                                  "loc_trans_server_error_tips_1"}));
  EXPECT_TRUE(server.Sent<TransferRequest>().empty());
  // As the only member left, the leader may go.
  gCorpsData.corpsInfo->curNum = 1;
  Tap("queren");
  ASSERT_EQ(server.Sent<TransferRequest>().size(), 1u);
  // Zone 3 was given after zone 9 but is the first row, so the list is sorted by id.
  EXPECT_EQ(server.Sent<TransferRequest>()[0].serverId, 3);
  Step(3);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_reload_game), 1);
}

TEST_F(TransferTest, AnApplicationRunsUntilItIsApproved) {
  const TransferAuditRecord audit{.chatId = 12, .cd = {now, 60}, .acceptCount = 3, .voteMax = 10};
  server.Reply<TransferApplyRequest>({MakeRef<TransferAuditRecord>(audit)});
  const auto window = Open("transfer_zone");
  Tap("tag", "2");
  const auto list = ListIn(window->root->At("slider"));
  EXPECT_EQ(list->GetItem(0)->getSkin(), "corps_blue");
  Tap("queren");
  Settle();
  // The reply carries a chat and a running wait, which turns the row from an offer into an
  // application.
  EXPECT_EQ(list->GetItem(0)->getSkin(), "self_chat");
  Run(1);
  EXPECT_EQ(list->GetItem(0)->At("time_label")->getString(), "loc_chat_trans_application_countdown");
  Tap("queren");  // nothing to do but wait
  EXPECT_EQ(server.Sent<TransferApplyRequest>().size(), 1u);
  // Writing the fields tells the window nothing; the event posted below makes it read them again.
  gPlayerData.transferZone[3]->audit->chatId = 0;
  gPlayerData.transferZoneFree = true;
  PostEvent(EVENT_TYPE::e_event_type_pay_success);
  EXPECT_EQ(list->GetItem(0)->getSkin(), "self_green");
  Open("transfer_zone");
  gPlayerData.transferZone[3]->audit->chatId = 12;
  Tap("tag", "2");
  Tap("liaotian");
  // Going to the chat closes this window.
  EXPECT_FALSE(IsOpen("transfer_zone"));
  EXPECT_TRUE(IsOpen("chat"));
}

TEST_F(TransferTest, AWaitThatWasOverBeforeTheOpeningIsntShown) {
  gPlayerData.transferZoneCd = now / 1000 - 5;
  const auto window = Open("transfer_zone");
  EXPECT_EQ(window->root->getSkin(), "examine");
  EXPECT_EQ(LabelOf(window, "cool_label"), "");
}

TEST_F(TransferTest, TheListIsAskedForWhenTheWaitIsOver) {
  // The list is asked for when this passes, not before: one second in, nothing has been sent.
  gPlayerData.transferZoneCd = now / 1000 + 2;
  server.Reply<TransferListRequest>({.cd = ServerTiming{now, 2}});  // the server still tells the old one
  const auto window = Open("transfer_zone");
  EXPECT_EQ(window->root->getSkin(), "cool");
  Run(1);
  EXPECT_EQ(server.Sent<TransferListRequest>().size(), 0u);
  Run(2);
  EXPECT_EQ(server.Sent<TransferListRequest>().size(), 1u);
  // The answer repeats a wait that is already over. It is stored as 0, or it would start the same
  // request again.
  EXPECT_EQ(gPlayerData.transferZoneCd, 0);
  // Changing the tab draws the head of the window again, and the old wait must not come back with
  // it.
  Tap("tag", "2");
  EXPECT_EQ(window->root->getSkin(), "examine");
  EXPECT_EQ(LabelOf(window, "cool_label"), "");
}

}  // namespace
