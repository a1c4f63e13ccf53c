/*
 * Drives the chat data through a scripted server and checks what the rest of the game can read
 * from it: lists, unread counts, row heights and posted events. Messages arrive as pushes, as
 * history replies or straight through AddOneChatMsg, and end up in the global gChatData. Because
 * that state and the host clock outlive a single test, the fixture sets both up again each time. A
 * reply has to be scripted before the request that needs it, and the helpers settle the traffic
 * before anything is checked.
 */
#include "game/chat/data_chat.h"

#include "game/chat/chat_messages.h"
#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "game/equip/data_equip.h"
#include "game/player/service_messages.h"
#include "host/clock.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "tests/fixture.h"
#include "tests/push_mutations.h"

namespace {

// The player of this client comes first; the other two are the people he chats with.
constexpr std::int64_t kSelf = 7, kAnna = 21, kBert = 22;
constexpr std::int64_t kNow = 1'767'268'800;  // seconds

struct ChatTest : GameTest {
  ChatTest() {
    for (const char* key : {"loc_player_blocked_tips", "loc_player_block_succ_tips", "loc_player_unblock_tips"}) {
      // Drops the 11 characters of "loc_player_", so the text for "loc_player_block_succ_tips"
      // becomes "block_succ_tips {0}". The expected messages of the blocking test depend on these
      // short forms.
      Text(key, std::string(key).substr(11) + " {0}");
    }
    // The server clock runs in milliseconds, while kNow and the stored send times are in seconds.
    host::clocks.serverTime = kNow * 1000;
    DataPlayer.id = kSelf;
    EnterScene();
    ClearChatData();
    Forget();
  }

  // Sent this many seconds ago.
  static Ref<ChatMessageRecord> Write(std::int64_t id, std::int64_t sender, const std::string& text = "Hi",
                                      std::int64_t ago = 10) {
    const auto message = MakeRef<ChatMessageRecord>();
    message->baseChat.id = id;
    message->baseChat.senderId = sender;
    message->baseChat.senderName = "P" + std::to_string(sender);
    message->baseChat.senderLv = 3;
    // The server sends milliseconds. The extra 999 proves that the conversion cuts off the
    // fraction: with an age of 10 the result must be kNow - 10, where rounding would give kNow -
    // 9.
    message->baseChat.sendTime = (kNow - ago) * 1000 + 999;
    // This names the kind of message; the words themselves are in the text record below. Tests for
    // other kinds replace it and fill the matching record.
    message->content = "text";
    message->text = ChatTextRecord{.content = text};
    return message;
  }
  // For a private message the target is the partner, even when the player himself is the sender.
  // Other channels can leave it at 0.
  void Push(ChatType channel, const Ref<ChatMessageRecord>& message, std::int64_t target = 0) {
    server.Push(ChatPush{channel, message, target});
    Settle();
  }
  void Fetch(ChatType channel, const std::vector<Ref<ChatMessageRecord>>& messages, std::int64_t target = 0) {
    server.Reply<ChatHistoryRequest>({messages});
    // Counts the calls instead of setting a flag, so a callback that runs twice fails as well as
    // one that never runs.
    int called = 0;
    RequestChatData({.channel = channel, .targetId = target}, [&] { ++called; });
    Settle();
    EXPECT_EQ(called, 1);
  }
  // The IDs of the messages; "t" is a time row.
  static std::string Ids(int list, std::int64_t target = 0, bool withTimes = false) {
    std::string text;
    for (const ChatRow& row : GetChatMsgListByType(list, withTimes, target)) {
      // The kind of row is tested first, so that the message is read only for rows that aren't
      // time rows.
      text += (text.empty() ? "" : " ") + (row.isTime ? "t" : std::to_string(row.message->baseChat.id));
    }
    return text;
  }
  // Needs an existing conversation: the lookup gives an empty reference for a partner without one,
  // as the test of blocked players shows.
  static int Unread(std::int64_t partner) { return GetPrivateChatByPlayerId(partner)->unread; }
  int CountAdded() const { return CountPosted(EVENT_TYPE::e_event_type_chat_add_one_msg); }
};

// ---- The lists ----

TEST_F(ChatTest, AMessageStandsInItsChannelAndInTheStrip) {
  Push(ChatType::world, Write(1, kAnna));
  // The same ID as in the world channel, on purpose. IDs are counted per channel, so this must not
  // pass for a duplicate.
  Push(ChatType::alliance, Write(1, kAnna));
  Push(ChatType::alliance, Write(2, kSelf));
  EXPECT_EQ(gChatData.chatMsgList[CHAT_TYPE::world][0], gChatData.chatMsgList[CHAT_TYPE::preview][0]);
  EXPECT_EQ(gChatData.chatMsgList[CHAT_TYPE::world][0]->baseChat.sendTime, kNow - 10);
  EXPECT_EQ(Ids(CHAT_TYPE::previewAlliance), "1 2");
  EXPECT_EQ(GetChatChannelRedPointNumType(CHAT_TYPE::world), 1);
  // The player's own message counts here too, unlike in private conversations, where only the
  // partner's messages raise the number.
  EXPECT_EQ(GetChatChannelRedPointNumType(CHAT_TYPE::alliance), 2);
  ClearChatChannelRedPointNumType(CHAT_TYPE::alliance);
  EXPECT_EQ(GetChatChannelRedPointNumType(CHAT_TYPE::alliance), 0);
  EXPECT_EQ(CountAdded(), 3);

  const auto notice = MakeRef<ChatMessageRecord>();
  notice->baseChat = {.id = 9, .senderName = "Anna"};
  // Naming the alliance strip as the list shows the notice there without announcing it: the event
  // count stays at 3 and the newest message is still number 2.
  AddOneChatMsg(ChatType::allianceNotice, notice, true, 0, false, CHAT_TYPE::previewAlliance);
  EXPECT_EQ(Ids(CHAT_TYPE::previewAlliance), "1 2 9");
  EXPECT_EQ(CountAdded(), 3);
  EXPECT_EQ(gChatData.NewChatMsgData->baseChat.id, 2);

  // Leaving the alliance removes all of its messages.
  Push(ChatType::world, Write(2, kAnna));
  ClearCorpsInfo();
  EXPECT_EQ(Ids(CHAT_TYPE::alliance) + Ids(CHAT_TYPE::previewAlliance), "");
  EXPECT_EQ(Ids(CHAT_TYPE::preview), "1 2");
  gCorpsData.corpsId = 8;  // it counts its messages from 1, too
  // ID 1 was already used by the former alliance. If leaving didn't also forget the known IDs,
  // this message would be dropped as a duplicate.
  Push(ChatType::alliance, Write(1, kBert));
  EXPECT_EQ(Ids(CHAT_TYPE::alliance), "1");
}

TEST_F(ChatTest, AListHoldsTheLatest200) {
  // One more than fits, so message 1 falls out at the front. The strip has the same limit. Added
  // with these arguments, messages neither count as unread nor post an event.
  for (int id = 1; id <= 201; ++id) AddOneChatMsg(ChatType::world, Write(id, kAnna), false, 0, true);
  EXPECT_EQ(gChatData.chatMsgList[CHAT_TYPE::world].size(), 200u);
  EXPECT_EQ(gChatData.chatMsgList[CHAT_TYPE::world][0]->baseChat.id, 2);
  EXPECT_EQ(gChatData.chatMsgList[CHAT_TYPE::preview].size(), 200u);
  EXPECT_EQ(GetChatChannelRedPointNumType(CHAT_TYPE::world), 0);
  EXPECT_EQ(CountAdded(), 0);
}

TEST_F(ChatTest, TimesStandBeforeOldMessages) {
  // The age also serves as the ID. From 900 to 500 and from 500 to 100 the gap is 400 seconds
  // each, yet only the first gets a time row, so the gap to the previous message alone doesn't
  // decide it.
  for (const int ago : {1000, 900, 500, 100}) AddOneChatMsg(ChatType::world, Write(ago, kAnna, "Hi", ago), false);
  EXPECT_EQ(Ids(CHAT_TYPE::world, 0, true), "t 1000 900 t 500 100");
  for (const std::int64_t sender : {kSelf, kAnna}) {
    const auto rally = Write(sender, sender);
    rally->content = "mapRally";
    rally->mapRally.emplace();
    AddOneChatMsg(ChatType::alliance, rally, true);
  }
  EXPECT_EQ(Ids(CHAT_TYPE::alliance), "21") << "the player's own rallies aren't shown to him";
}

TEST_F(ChatTest, AKnownMessageBringsItsBattleUpToDate) {
  // The ID is the same in each call, so the later ones are news about the first message, not
  // further messages.
  const auto challenge = [](int state) {
    const auto message = Write(5, kAnna);
    message->content = "friendWar";
    message->text.reset();
    message->friendWar = ChatFriendWarRecord{.state = state, .replayId = 90};
    return message;
  };
  Push(ChatType::alliance, challenge(0));
  // Replaces the battle state in the stored row from 0 to 2. The unread count stays at 1, and an
  // update event is posted.
  Push(ChatType::alliance, challenge(2));
  EXPECT_EQ(Ids(CHAT_TYPE::alliance), "5");
  EXPECT_EQ(gChatData.chatMsgList[CHAT_TYPE::alliance][0]->friendWar->state, 2);
  EXPECT_EQ(GetChatChannelRedPointNumType(CHAT_TYPE::alliance), 1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_chat_update_msg), 1);
  ClearChatMsgByType(CHAT_TYPE::alliance);
  EXPECT_EQ(GetChatChannelRedPointNumType(CHAT_TYPE::alliance), 0);
  // Clearing a list removes its rows but doesn't make message 5 new again, so this push finds
  // nothing to update and must not bring the row back.
  Push(ChatType::alliance, challenge(3));
  EXPECT_EQ(Ids(CHAT_TYPE::alliance), "") << "the list doesn't hold it any more";
}

TEST_F(ChatTest, HistoryDoublesNoMessage) {
  Push(ChatType::world, Write(3, kAnna));  // faster than the history
  // Message 3 is already held, and the two older ones must be sorted in before it. The unread 1
  // comes from the push alone; history adds nothing to it.
  Fetch(ChatType::world, {Write(1, kAnna), Write(2, kBert), Write(3, kAnna)});
  EXPECT_EQ(Ids(CHAT_TYPE::world), "1 2 3");
  EXPECT_EQ(Ids(CHAT_TYPE::preview), "1 2 3");
  EXPECT_EQ(GetChatChannelRedPointNumType(CHAT_TYPE::world), 1);

  // The groups are fetched whenever the chat comes into view.
  gChatData.chatScrumGroup = MakeRef(PrivateChatRecord{.targetId = 60});
  server.Reply<ChatHistoryRequest>({{Write(8, kAnna)}});
  // The second round asks for the same history again, and message 8 must still stand only once in
  // the group and in the strip.
  for (int i = 0; i < 2; ++i) {
    ResetChatData();
    Settle();
  }
  EXPECT_EQ(server.Sent<ChatHistoryRequest>().back().targetId, 60);
  EXPECT_EQ(Ids(CHAT_TYPE::scrumGroup), "8");
  EXPECT_EQ(Ids(CHAT_TYPE::preview), "1 2 3 8");
  EXPECT_EQ(GetChatChannelRedPointNumType(CHAT_TYPE::scrumGroup), 0);
}

// ---- Private conversations ----

TEST_F(ChatTest, PrivateMessagesMakeConversations) {
  // The message is kept although no conversation is listed yet: it shows up as number 1 in the
  // list further down.
  Push(ChatType::private_, Write(1, kSelf), kAnna);
  EXPECT_EQ(GetPrivateChatNum(), 0) << "it begins with the partner's answer";
  Push(ChatType::private_, Write(2, kAnna), kAnna);
  ASSERT_EQ(GetPrivateChatNum(), 1);
  // A plain reference that keeps nothing alive. It may be used only while the list holds this
  // record, so not after the conversation is closed below.
  const PrivateChatRecord& anna = *gChatData.privateChatList[0];
  // No player card was sent; the name was taken from the sender of the message.
  EXPECT_EQ(anna.player->player->name, "P21");
  EXPECT_TRUE(anna.online);
  EXPECT_EQ(anna.unread, 1);
  Push(ChatType::private_, Write(3, kAnna), kAnna);
  Push(ChatType::private_, Write(4, kSelf), kAnna);
  EXPECT_EQ(anna.unread, 2);
  EXPECT_EQ(anna.lastMsg->baseChat.id, 4);
  gChatData.curPrivatChatTargetId = kAnna;  // on the screen
  Push(ChatType::private_, Write(5, kAnna), kAnna);
  Push(ChatType::private_, Write(6, kBert), kBert);
  EXPECT_EQ(anna.unread, 2);
  // Two from Anna and one from Bert. Message 5 adds nothing, since her conversation was on the
  // screen when it came.
  EXPECT_EQ(GetPrivateChatRedPointNum(), 3);
  EXPECT_EQ(Ids(CHAT_TYPE::private_, kAnna), "1 2 3 4 5");
  // The player's own messages 1 and 4 are left out of the strip.
  EXPECT_EQ(Ids(CHAT_TYPE::preview), "2 3 5 6");

  // Its history replaces everything held, and counts as read.
  Fetch(ChatType::private_, {Write(4, kSelf), Write(5, kAnna)}, kAnna);
  EXPECT_EQ(Ids(CHAT_TYPE::private_, kAnna), "4 5");
  ASSERT_EQ(server.Sent<ChatReadRequest>().size(), 1u);
  // Reading is reported with the ID of the last message in the history.
  EXPECT_EQ(server.Sent<ChatReadRequest>()[0].chatId, 5);
  EXPECT_EQ(Unread(kAnna), 0);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_update_private_chat_red_point), 1);

  RequestOpenOrClosePrivateChat(kAnna, true);
  Settle();
  EXPECT_EQ(Ids(CHAT_TYPE::private_, kAnna), "");
  EXPECT_EQ(gChatData.privateChatList[0]->targetId, kBert);
}

TEST_F(ChatTest, TheListOfConversationsComesWithTheGroups) {
  const auto group = [](const std::string& type, std::int64_t target, bool hasPlayer) {
    const auto record = MakeRef(PrivateChatRecord{.type = type, .targetId = target, .unread = 2});
    record->lastMsg = Write(1, target);
    if (hasPlayer) {
      record->player = MakeRef<PlayerCardRecord>();
      record->player->player = MakeRef(PlayerSimpleRecord{.playerId = target});
    }
    return record;
  };
  // Of these four only Bert and Anna become conversations, in the order sent. Number 99 has no
  // player and is dropped, and the group goes to its own field.
  server.Reply<PrivateChatListRequest>({{group("CHAT_FRIEND", kBert, true), group("CHAT_FRIEND", 99, false),
                                         group("CHAT_SCRUM_GROUP", 60, false), group("CHAT_FRIEND", kAnna, true)}});
  RequestPrivateChatList();
  Settle();
  ASSERT_EQ(GetPrivateChatNum(), 2);
  EXPECT_EQ(gChatData.privateChatList[0]->targetId, kBert);
  EXPECT_EQ(gChatData.privateChatList[1]->lastMsg->baseChat.sendTime, kNow - 10);
  EXPECT_EQ(gChatData.chatScrumGroup->targetId, 60);
  // Each reply replaces the whole list of conversations, so this one empties it. The group held
  // before stays, as the reply brings no other of its type.
  server.Reply<PrivateChatListRequest>({{group("CHAT_KVK", 61, false)}});
  RequestPrivateChatList();
  Settle();
  EXPECT_EQ(GetPrivateChatNum(), 0);
  EXPECT_EQ(gChatData.chatScrumGroup->targetId, 60);
}

TEST_F(ChatTest, TalkingToSomebodyOpensTheChat) {
  server.Reply<PrivateChatOpenRequest>({true});
  // Answers with the client's own list at the time of the request. A fixed empty reply would wipe
  // out the conversation that was just opened.
  server.On<PrivateChatListRequest>([](const PrivateChatListRequest&) {
    return PrivateChatListReply{gChatData.privateChatList};
  });
  const PrivateChatTargetParam target{.targetId = kAnna, .targetName = "Anna", .targetLevel = 5};
  PrivateChatTarget(target);
  Settle();
  EXPECT_TRUE(IsOpen("chat"));
  EXPECT_TRUE(server.Sent<ChatHistoryRequest>().empty());
  EXPECT_EQ(GetPrivateChatByPlayerId(kAnna)->player->player->name, "Anna");
  EXPECT_TRUE(GetPrivateChatByPlayerId(kAnna)->online);
  // The answer to opening a conversation tells whether the partner is online, so the second call
  // must turn the flag off again.
  server.Reply<PrivateChatOpenRequest>({false});
  PrivateChatTarget(target);
  Settle();
  // The first call fetched no history for the new conversation; the second, with the conversation
  // already there, does so once.
  EXPECT_EQ(server.Sent<ChatHistoryRequest>().size(), 1u);
  EXPECT_FALSE(GetPrivateChatByPlayerId(kAnna)->online);
  // Not the same field as curPrivatChatTargetId, which decides above whether a message counts as
  // unread.
  EXPECT_EQ(gChatData.curPrivateTargetId, kAnna);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_chat_skip_to_private), 1);
}

// ---- Blocked players ----

TEST_F(ChatTest, BlockedPlayersAreNotHeard) {
  Push(ChatType::world, Write(1, kAnna, "Hi", 400));
  Push(ChatType::private_, Write(2, kAnna, "Hi", 400), kAnna);
  // Block times are in milliseconds. Anna's block falls into the same second as her first two
  // messages, and Bert's is 50 seconds old. Bert is blocked by this list alone, without a request
  // from the player.
  server.Reply<ShieldListRequest>({.banAt = {{kAnna, (kNow - 400) * 1000}, {kBert, kNow * 1000 - 50'000}}});
  RequestShieldPlayer(kAnna, "Anna", true);
  Settle();
  // By now she is known to be blocked, so this call only shows the tip and sends nothing.
  RequestShieldPlayer(kAnna, "Anna", true);
  Settle();
  EXPECT_EQ(Messages(), (std::vector<std::string>{"block_succ_tips Anna", "blocked_tips Anna"}));
  EXPECT_EQ(server.Sent<ShieldPlayerRequest>().size(), 1u);

  Push(ChatType::world, Write(3, kAnna));
  Push(ChatType::private_, Write(4, kAnna), kAnna);
  Push(ChatType::private_, Write(5, kBert), kBert);
  // In the world channel a block hides all of her messages, even older ones. A private
  // conversation keeps what was sent up to the second of the block, so 2 stays and 4 is hidden.
  EXPECT_EQ(Ids(CHAT_TYPE::world), "");
  EXPECT_EQ(Ids(CHAT_TYPE::private_, kAnna), "2");
  EXPECT_EQ(GetPrivateChatByPlayerId(kAnna)->lastMsg->baseChat.id, 2);
  EXPECT_EQ(Unread(kAnna), 1);
  EXPECT_FALSE(GetPrivateChatByPlayerId(kBert)) << "a blocked player begins no conversation";

  RequestShieldPlayer(kAnna, "Anna", false);
  Settle();
  // Message 3 came during the block and appears now, so world messages are stored anyway and
  // filtered only when the list is read.
  EXPECT_EQ(Ids(CHAT_TYPE::world), "1 3");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_shield_list_change), 2);
}

// ---- Heights ----

TEST_F(ChatTest, RowsAreMeasuredWhenTheyAreStored) {
  Layout(R"({"message_popup_chat.ani": {"nodes": {"desc_label": {"rich": true, "lineWidth": 163}}}})");
  // Storing the message fills in its height. Each call needs a fresh ID, because a known message
  // isn't added again.
  const auto height = [](const Ref<ChatMessageRecord>& message) {
    AddOneChatMsg(ChatType::world, message, true);
    return message->cellHeight;
  };
  constexpr int kLine = 24;  // of a label in its usual size
  // One line of text makes 24 + 24 + 1 + 13 + 4 = 66.
  EXPECT_EQ(height(Write(1, kAnna)), kLine + 24 + 1 + 13 + 4);
  EXPECT_EQ(height(Write(2, kAnna, std::string(30, 'w'))), height(Write(3, kAnna, std::string(30, 'w'))));
  EXPECT_GT(height(Write(4, kAnna, std::string(30, 'w'))), height(Write(5, kAnna)));
  EXPECT_EQ(height(Write(6, kAnna, "{S=90}")), height(Write(7, kAnna, "{S 90}"))) << "players write no tags";
  const auto rally = Write(8, kAnna);
  rally->content = "rally";
  // The record still carries the text "Hi", but this kind has a height of its own.
  EXPECT_EQ(height(rally), 86);
  // Whatever was measured before, a system line has no text of its own.
  const auto line = Write(9, kAnna);
  line->content = "cfg";
  line->text.reset();
  EXPECT_EQ(height(line), 24 + 13);

  // Set only now, because the heights above are expected without the additional 10 that this
  // version brings.
  ClientVersion.majorVersion = 1313;
  EXPECT_EQ(height(Write(10, kAnna)), kLine + 24 + 1 + 13 + 4 + 10);
  // The translation goes below the original after two empty lines, which makes four lines: 96 + 24
  // + 4 + 13 + 10 = 147, against 76 before.
  UpdateOneChatMsgHeight(CHAT_TYPE::world, 10, "Hello");
  const ChatMessageRecord& translated = *gChatData.chatMsgList[CHAT_TYPE::world].back();
  EXPECT_EQ(GetChatText(translated), "Hi\n\n\nHello");
  EXPECT_EQ(translated.cellHeight, 4 * kLine + 24 + 4 + 13 + 10);
}

// ---- Server transfer and customer service ----

TEST_F(ChatTest, ApplicationsAreUnreadByTheirChats) {
  TransferApplicationRecord application;
  application.chatId = 601;
  application.appliedCd = {kNow * 1000, 600};
  for (int id = 1; id <= 3; ++id) Push(ChatType::transfer, Write(id, kAnna), 601);
  server.Push(TransferApplicationPush{application});
  Settle();
  // Three messages and an application for chat 601 count as one, because chats are counted here,
  // not messages. The second argument selects the part of the list, and nothing is unread under 3.
  EXPECT_EQ(GetChatChannelRedPointNumType(CHAT_TYPE::migration, 4), 1);
  EXPECT_EQ(GetChatChannelRedPointNumType(CHAT_TYPE::migration, 3), 0);
  EXPECT_TRUE(GetChatTransferIsRed(601));
  ClearChatTransferIsRed(601);
  EXPECT_FALSE(GetChatTransferIsRed(601));
  EXPECT_EQ(Ids(CHAT_TYPE::migration), "1 2 3");
  // Three messages and the application. The latter posts the event too, but adds no row to the
  // list.
  EXPECT_EQ(CountAdded(), 4);

  server.Reply<CustomerTicketsRequest>({{{.id = 3}}});
  // The push carries no answer itself. It makes the client ask for the tickets, and then for the
  // messages, so the tickets must be scripted beforehand.
  server.Push(CustomerAnsweredPush());
  Settle();
  EXPECT_EQ(server.Sent<CustomerMessagesRequest>().size(), 1u) << "customer service has answered";
}

// ---- Translation ----

TEST_F(ChatTest, ATextIsTranslatedOnce) {
  const Ref<Node> button = Node::create(), label = Node::create();
  IsShowTranslateBtn(button);
  EXPECT_FALSE(button->isVisible());
  std::vector<PlayerText> heard;
  const auto translate = [&] {
    OverSeasTranslateStr({.mail = TranslateMail{5, 1}}, button, label,
                         [&](const std::string& text, const std::string& title) { heard = {text, title}; });
  };
  server.Refuse<TranslateParam>();
  translate();
  EXPECT_EQ(button->getSkin(), "circle");
  // Nothing has settled yet, so the first request is still under way and this second press must
  // not send another.
  translate();
  Settle();
  EXPECT_EQ(server.Sent<TranslateParam>().size(), 1u);
  EXPECT_EQ(button->getSkin(), "translate") << "it can be tried again";
  server.Reply<TranslateParam>({.mail = TranslatedText{"body {C=#ff0000}"}, .mailTitle = TranslatedText{"title"}});
  translate();
  Settle();
  EXPECT_EQ(button->getSkin(), "complete");
  // The invisible word joiner after the brace keeps the label from reading the text as a colour
  // tag. The callback gets the text without it.
  EXPECT_EQ(label->getString(), "body {\u2060C=#ff0000}");
  EXPECT_EQ(heard, (std::vector<PlayerText>{"body {C=#ff0000}", "title"}));
  // The translation is complete, so the count of requests stays at 2: the refused one and the
  // successful one.
  translate();
  EXPECT_EQ(server.Sent<TranslateParam>().size(), 2u);
}

TEST_F(ChatTest, DamagedPushesDoNoHarm) {
  // Fills several optional records at once, though the kind is still "text", so that the mutations
  // have nested data to work on.
  const auto message = Write(2, kAnna);
  message->equip = MakeRef(HeroEquipRecord{.cfgId = 3, .hpGear = 4});
  message->mapUnit = ChatMapUnitRecord{.valid = true, .unit = MakeRef<SLGUnitData>()};
  message->cfg = ChatCfgRecord{"loc_confirm", {"a"}};
  message->friendWar.emplace();
  SendMutations(ChatPush{ChatType::private_, message, kAnna});
  TransferApplicationRecord application;
  application.chatId = 601;
  application.player.player = MakeRef(PlayerSimpleRecord{.playerId = kAnna});
  SendMutations(TransferApplicationPush{application});
  // Reading is part of the test, since rows are filtered and time rows added only here. The result
  // doesn't matter; it just has to get through.
  GetChatMsgListByType(CHAT_TYPE::private_, true, kAnna);
}

}  // namespace
