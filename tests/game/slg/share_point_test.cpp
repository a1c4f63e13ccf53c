// Sharing a place on the map in a chat, and the pages that explain the map.
#include "game/chat/chat_messages.h"
#include "game/chat/data_chat.h"
#include "game/corps/data_corps.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_records.h"
#include "tests/fixture.h"

namespace {

class SharePointTest : public GameTest {
 protected:
  SharePointTest() {
    // The four tabs share the id "1", so a test has to tap them by their path and the window has
    // to tell them apart by their page.
    Layout(R"({"popup_common_chat_share.ani": {"nodes": {"slider": {"size": [340, 190]}}},
               "popup_common_chat_share_res_btn.ani": {"nodes": {"b": {"button": "res"}}},
               "confirm_window_chat_share.ani": {"nodes": {"b1": {"button": "btn", "id": "1"},
                                                           "b2": {"button": "btn", "id": "2"}}},
               "slg_guide_explain_popup.ani": {"nodes": {"slider": {"size": [400, 90]},
                 "page1/b": {"button": "yeqian", "id": "1"}, "page2/b": {"button": "yeqian", "id": "1"},
                 "page3/b": {"button": "yeqian", "id": "1"}, "page4/b": {"button": "yeqian", "id": "1"}}}})");
    Text("loc_guild_share_position", "{0}:{1}");
    EnterScene();
    unit->id = 77;
    unit->mapId = 3;
    unit->point = {12, 34};
  }

  // Adds a private chat with a player. The name sits in the simple record inside the player card,
  // which is where the list has to read it.
  void AddChat(std::int64_t playerId, const std::string& name) {
    auto player = MakeRef<PlayerSimpleRecord>();
    player->playerId = playerId;
    player->name = name;
    auto chat = MakeRef<PrivateChatRecord>();
    chat->player = MakeRef(PlayerCardRecord{player, {}});
    gChatData.privateChatList.push_back(chat);
  }
  // Opens the list anew and returns a "skin=name " pair for each row. ShowRow brings a row into
  // view first, since a row scrolled away has no node to read.
  std::string Chats() {
    OpenShareViewByUnit(unit);
    const auto list = ListIn(Window("slg_share_chat_list")->root->At("slider"));
    std::string names;
    for (int i = 0; i < list->GetRowCount(); ++i) {
      const auto row = list->ShowRow(i);
      names += row->At("icon_anim")->getSkin() + "=" + row->At("name_label")->getString() + " ";
    }
    return names;
  }
  void Choose(int row) { Tap(ListIn(Window("slg_share_chat_list")->root->At("slider"))->ShowRow(row)->At("b")); }

  Ref<SLGUnitData> unit = MakeRef<SLGUnitData>();
};

TEST_F(SharePointTest, APlaceIsToldToTheChosenChat) {
  // Without a corps and private chats, the server's chat is the one choice.
  EXPECT_EQ(Chats(), "zone=loc_chat_servers ");
  gCorpsData.corpsId = 5;
  AddChat(9, "Zoe");
  gChatData.privateChatList.push_back(MakeRef<PrivateChatRecord>());  // a group's
  AddChat(8, "Anna");
  // The corps row comes with corpsId, and the record without a player gets no row, which keeps Zoe
  // at row 2.
  EXPECT_EQ(Chats(), "zone=loc_chat_servers corps=loc_chat_corps player=Zoe player=Anna ");

  Choose(2);
  EXPECT_FALSE(IsOpen("slg_share_chat_list"));
  EXPECT_EQ(LabelOf(Window("share_confirm_dialog"), "coordinate_label"), "12:34");
  EXPECT_EQ(LabelOf(Window("share_confirm_dialog"), "name_label"), "Zoe");
  // Button 1 gives up and must send nothing; button 2 sends.
  Tap("btn", "1");
  EXPECT_FALSE(IsOpen("share_confirm_dialog"));
  EXPECT_TRUE(server.Sent<ShareSLGPointRequest>().empty());

  Chats();
  Choose(2);
  server.Refuse<ShareSLGPointRequest>();
  Tap("btn", "2");
  Settle();
  EXPECT_TRUE(IsOpen("share_confirm_dialog"));  // to be tried again
  // Drops the refused request from the record, so that the count of one below stands for the
  // second try alone.
  Forget();
  // Accepts the request with an empty reply, which is enough to close the dialog once Settle has
  // delivered it.
  server.On<ShareSLGPointRequest>([](const ShareSLGPointRequest&) {});
  Tap("btn", "2");
  EXPECT_TRUE(IsOpen("share_confirm_dialog"));  // until the answer
  Settle();
  EXPECT_FALSE(IsOpen("share_confirm_dialog"));
  const auto sent = server.Sent<ShareSLGPointRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].type, ShareSLGType::unit);
  EXPECT_EQ(sent[0].channel, ChatType::private_);
  // Zoe's player id, which shows that the chosen row was carried through the dialog to the
  // request. The map and unit ids come from the fixture's unit.
  EXPECT_EQ(sent[0].targetId, 9);
  EXPECT_EQ(sent[0].mapId, 3);
  EXPECT_EQ(sent[0].unitId, 77);
}

TEST_F(SharePointTest, TheGuideShowsOnePageATab) {
  Config("ct_slg_map_intro", "id,label,pic,desc\n1,l1,p1,d1\n2,l2,p2,d2\n3,l3,p3,d3\n4,l4,p4,d4");
  auto guide = Open("slg_rule_guide");
  EXPECT_EQ(guide->root->At("pic")->getTextureName(), "p1");
  Tap(guide->root->At("page2/b"));
  EXPECT_EQ(guide->root->At("pic")->getTextureName(), "p2");
  EXPECT_EQ(guide->root->At("page1")->getSkin(), "ordinary");
  EXPECT_EQ(guide->root->At("page2")->getSkin(), "select");
  EXPECT_EQ(LabelOf(guide, "page4/btn_label"), "l4");
  // Keeps the text node itself, not its words: a second tap on the open tab must not build it
  // anew, or the scroll position would be lost.
  const auto text = guide->root->At("slider/scroll_text")->getChildren().front();
  Tap(guide->root->At("page2/b"));
  EXPECT_EQ(guide->root->At("slider/scroll_text")->getChildren().front(), text);  // it stays where it was scrolled to
  guide->GoBack();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_close_slg_intro_ui), 1);
  // A reopened guide starts at the first page, though the second was open when it closed.
  EXPECT_EQ(Open("slg_rule_guide")->root->At("pic")->getTextureName(), "p1");
  EXPECT_EQ(host::TouchPoint({1, 1}), 0) << "a touch beside it goes on";
  EXPECT_FALSE(IsOpen("slg_rule_guide"));
  // Closing by a touch outside posts the event just as GoBack does, which makes two in all.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_close_slg_intro_ui), 2);
}

}  // namespace
