/*
 * Exercises the full chat window from the opener's page choice through messages, sending, private
 * talks, rallies, server transfer and alliance notices. The fixture freezes the start time, fills
 * the global chat data and lets a fake server answer, and the helpers read the window back as
 * short strings of tabs and skins. Several pages share one list and one edit box, so many tests
 * check that drafts, targets and rows of one page don't leak into another. Server answers can be
 * held, refused or lost, and Settle delivers what is due, so the order of Settle, Step and Run
 * matters.
 */
#include "game/chat/chat_messages.h"
#include "game/chat/windows/window_322_chat.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/corps/alliance_records.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/equip/data_equip.h"
#include "game/gve/data_gve.h"
#include "game/gve/gve_messages.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_records.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kSelf = 7, kAnna = 21, kBert = 22, kCorps = 70;
// Noon leaves twelve hours to the last midnight, which the calendar test relies on.
constexpr std::int64_t kNow = 1'767'268'800;  // seconds; noon of 1 January 2026

struct ChatWindowTest : GameTest {
  ChatWindowTest() {
    // Drops the leading "loc_", so "loc_chat_new_massage" reads "chat_new_massage {0}". A
    // filled-in text can then be told from a bare key.
    for (const char* key : {"loc_chat_new_massage", "loc_gve_tips_team_limited"}) {
      Text(key, std::string(key).substr(4) + " {0}");
    }
    Text("loc_chat_server_name", "{0}");
    Text("loc_chat_corps_name", "{0}[{1}]");
    Text("loc_chat_time_show1", "%02d:%02d");
    Text("loc_chat_time_show2", "yesterday %02d:%02d");
    Text("loc_chat_time_show3", "%d/%d %02d:%02d");
    Text("loc_chat_time_show4", "%d/%d/%d %02d:%02d");
    Config("ct_battle_config", "id,value\n230,10\n277,20");
    Config("ct_corps_config", "id,value\n33,5\n37,2\n63,10");
    // Title 1 may write notices and title 4 may not, which decides between the leader's and the
    // member's notice page.
    Config("ct_corps_authority", "id,notice\n1,1\n4,0");
    host::clocks.serverTime = kNow * 1000;
    DataPlayer.id = kSelf;
    DataPlayer.level = 15;
    EnterScene();
    // Entering the scene can already fill the chat data and send requests. Both are cleared, so a
    // test begins with its own data and counts.
    ClearChatData();
    // The server knows the same conversations.
    server.On<PrivateChatListRequest>([](const PrivateChatListRequest&) {
      return PrivateChatListReply{gChatData.privateChatList};
    });
    Forget();
  }

  // The age is in seconds and the stored time in milliseconds: 10 seconds ago becomes (kNow - 10)
  // * 1000.
  static Ref<ChatMessageRecord> Write(std::int64_t id, std::int64_t sender, const std::string& text = "Hi",
                                      std::int64_t ago = 10) {
    const auto message = MakeRef<ChatMessageRecord>();
    message->baseChat = {
        .id = id,
        .senderId = sender,
        .senderName = "P" + std::to_string(sender),
        .senderLv = 3,
        .sendTime = (kNow - ago) * 1000};
    message->content = "text";
    message->text = ChatTextRecord{.content = text};
    return message;
  }
  // The target is the partner of a private talk or the id of an application; world and alliance
  // messages leave it at 0.
  void Push(ChatType channel, const Ref<ChatMessageRecord>& message, std::int64_t target = 0) {
    server.Push(ChatPush{channel, message, target});
    Settle();
  }
  // The default title has no right to write notices. Forget keeps what joining has caused out of
  // the test's counts.
  void Join(int title = 4) {
    SetCorpsId(kCorps);
    SetCorpsInfo(MakeRef(AllianceRecord{.id = kCorps, .name = "Wolves", .curNum = 3}));
    gCorpsData.selfTitle = title;
    Forget();
  }
  // Puts a conversation straight into the local list. The fixture's echo of that list keeps it
  // alive when the window asks the server.
  void Talk(std::int64_t partner) {
    const auto player = MakeRef(PlayerSimpleRecord{.playerId = partner, .name = "Anna"});
    UpdateOnePrivateChatData(MakeRef(
        PrivateChatRecord{.type = "CHAT_FRIEND", .targetId = partner, .player = MakeRef(PlayerCardRecord{player})}));
  }
  // Anna wants to move to the player's server.
  static TransferApplicationRecord Apply() {
    TransferApplicationRecord application;
    application.chatId = 601;
    application.appliedCd = {kNow * 1000, 600};
    application.player.player = MakeRef(PlayerSimpleRecord{.playerId = kAnna, .name = "Anna"});
    return application;
  }
  // Settle brings the answers the window asks for on opening, and the half second gets it past its
  // opening animation, so that taps reach it.
  Ref<WindowBase> OpenChat(ChatWindowParam param = {}) {
    const auto window = Open(std::move(param));
    Settle();
    Run(0.5);
    return window;
  }
  Ref<GUIScrollSlider> List(const char* area) const { return ListIn(Window("chat")->root->At(area)); }
  // The tabs' skins, the selected one in brackets.
  std::string Tabs() const {
    std::string text;
    const auto list = List("slider_tag");
    for (int i = 0; i < list->GetRowCount(); ++i) {
      const auto tab = list->ShowRow(i)->At("tag_anim");
      const bool isSelected = tab->getCurrentAnimation() == "Release";
      text += (i > 0 ? " " : "") + (isSelected ? "[" + tab->getSkin() + "]" : tab->getSkin());
    }
    return text;
  }
  // The row is shown first, because a tab scrolled out of view has no cell to tap.
  void TapTab(int row) {
    Tap(ButtonAt(List("slider_tag")->ShowRow(row), "tag"));
    Settle();
  }
  // The window adds the edit box as the first child of its background, so it is reached by place
  // and not by name.
  Ref<EditBox> Box(const char* area) const {
    return RefCast<EditBox>(Window("chat")->root->At(area)->getChildren()[0]);
  }
  // World, private and transfer talks write in the same box; the alliance page has its own, which
  // is passed as area.
  void Send(const std::string& text, const char* area = "word_bg_world") {
    Type(Box(area), text);
    Tap("fasong");
    Settle();
  }
  std::string Skin() const { return Window("chat")->root->getSkin(); }
};

// ---- Tabs and views ----

TEST_F(ChatWindowTest, AConversationStaysWhileOtherTabsComeAndGo) {
  Talk(kAnna);
  gChatData.chatScrumGroup = MakeRef(PrivateChatRecord{.targetId = 60});
  OpenChat({.pageType = CHAT_TYPE::private_, .privateTargetId = kAnna});
  EXPECT_EQ(Tabs(), "world corps scuffle [private]");
  EXPECT_EQ(Skin(), "private_word");
  EXPECT_EQ(gChatData.curPrivatChatTargetId, kAnna);
  Type(Box("word_bg_world"), "secret");
  // One group tab goes and another comes in the same place. The private tab must stay selected by
  // what it is, and the draft must still be meant for Anna.
  gChatData.chatScrumGroup = {};
  gChatData.chatKVK = MakeRef(PrivateChatRecord{.targetId = 61});
  Push(ChatType::private_, Write(1, kAnna), kAnna);
  EXPECT_EQ(Tabs(), "world corps kvk [private]");
  EXPECT_EQ(Skin(), "private_word");
  Tap("fasong");
  Settle();
  ASSERT_EQ(server.Sent<ChatSendRequest>().size(), 1u);
  // The draft goes to the partner it was written for, even though the tabs were rebuilt between
  // typing and sending.
  EXPECT_EQ(server.Sent<ChatSendRequest>()[0].targetId, kAnna);

  // When the page itself goes, its text isn't sent to everybody.
  Type(Box("word_bg_world"), "secret");
  // The data is changed first and the event posted after it; the window rebuilds its tabs in the
  // next frame.
  DeleteOnePrivatePlayer(kAnna);
  PostEvent(EVENT_TYPE::e_event_type_shield_list_change);
  Step();
  EXPECT_EQ(Tabs(), "[world] corps kvk");
  // The world page uses the same box, so a leftover private text would be one tap away from being
  // sent to the world.
  EXPECT_EQ(Box("word_bg_world")->getText(), "");
}

TEST_F(ChatWindowTest, TheOpenerChoosesThePageAndGetsItBack) {
  Join();
  Talk(kAnna);
  gChatData.chatKVK = MakeRef(PrivateChatRecord{.targetId = 61});
  // Each case gives what is asked for and where the window must end up. An unknown page such as 9
  // and a migration page without an application both fall back to world, returned as 1 and 0. The
  // kvk page returns its type next to index 1, so the opener can tell it from world.
  const struct {
    ChatWindowParam param;
    const char *tabs, *skin;
    int pageIdx, pageType;
  } cases[] = {
      {{}, "[world] corps kvk private", "world", 1, 0},
      {{.pageIdx = 9}, "[world] corps kvk private", "world", 1, 0},
      {{.pageIdx = 2, .pageType = CHAT_TYPE::previewAlliance}, "world [corps] kvk private", "corps", 2, 0},
      {{.pageIdx = 2, .corpsPageIdx = 2}, "world [corps] kvk private", "corps_notice_member", 2, 0},
      {{.pageIdx = 1, .pageType = CHAT_TYPE::chatKVK}, "world corps [kvk] private", "world", 1, CHAT_TYPE::chatKVK},
      {{.pageType = CHAT_TYPE::private_, .privateTargetId = 0},
       "world corps kvk [private]",
       "private_list",
       1,
       CHAT_TYPE::private_},
      {{.pageType = CHAT_TYPE::migration, .targetId = 5}, "[world] corps kvk private", "world", 1, 0},
  };
  for (const auto& [param, tabs, skin, pageIdx, pageType] : cases) {
    std::pair<int, int> returned;
    // The table's entry is constant, so the callback is added to a copy. It captures a local pair
    // by reference, which is why the window is closed before the round ends.
    ChatWindowParam opened = param;
    opened.callback = [&](int idx, int type) { returned = {idx, type}; };
    OpenChat(std::move(opened));
    EXPECT_EQ(Tabs(), tabs);
    EXPECT_EQ(Skin(), skin);
    Tap("shouqi");
    Run(0.5);
    EXPECT_FALSE(IsOpen("chat"));
    EXPECT_EQ(returned, (std::pair(pageIdx, pageType))) << tabs;
  }
}

TEST_F(ChatWindowTest, ATouchBesideThePanelClosesItUnlessThePlayerWrites) {
  OpenChat();
  Box("word_bg_world")->BeginEditing();
  Box("word_bg_world")->ChangeText("Hello");
  // The first touch outside puts the keyboard away and keeps the window. Return ends the editing
  // too, without sending anything.
  host::TouchPoint({500, 100});
  EXPECT_TRUE(IsOpen("chat"));
  Box("word_bg_world")->PressReturn();
  Run(0.3);
  EXPECT_EQ(server.Sent<ChatSendRequest>().size(), 0u);
  host::TouchPoint({500, 100});
  EXPECT_FALSE(IsOpen("chat"));
  OpenChat();
  // An unsent draft outlives the window.
  EXPECT_EQ(Box("word_bg_world")->getText(), "Hello");
  Tap("fasong");
  // Closed before the answer arrives. The draft has to be dropped when the answer comes, even
  // though there is no window left to do it.
  Close("chat");
  Settle();
  OpenChat();
  EXPECT_EQ(Box("word_bg_world")->getText(), "") << "it is sent by now";
}

TEST_F(ChatWindowTest, WithoutAnAllianceThereIsAWayToOne) {
  Join();
  OpenChat({.pageIdx = 2});
  EXPECT_EQ(Skin(), "corps");
  Type(Box("word_bg_corps"), "secret");
  // Leaving takes the page to its locked view at once, although the box is still being edited.
  ClearCorpsInfo();  // while he writes
  Settle();
  EXPECT_EQ(Skin(), "corps_unlocked");
  Tap("jiesuo");
  EXPECT_FALSE(IsOpen("chat"));

  // The next alliance doesn't get what he has typed for this one.
  Join();
  OpenChat({.pageIdx = 2});
  EXPECT_EQ(Box("word_bg_corps")->getText(), "");
  Type(Box("word_bg_corps"), "secret");
  // This time the window is already closed when he leaves. The new alliance has the same id as the
  // old one, so the draft must be dropped on leaving; comparing ids later wouldn't notice the
  // change.
  Close("chat");
  ClearCorpsInfo();
  Join();
  OpenChat({.pageIdx = 2});
  EXPECT_EQ(Box("word_bg_corps")->getText(), "");
}

// ---- Messages ----

TEST_F(ChatWindowTest, NewMessagesAreCountedWhileThePlayerReadsOlderOnes) {
  // Written straight into the chat data, so the window opens on 30 messages, in rows 0 to 29, that
  // are not new to it.
  for (int id = 1; id <= 30; ++id) AddOneChatMsg(ChatType::world, Write(id, kAnna), false, 0, true);
  const auto window = OpenChat();
  const auto list = List("slider_world");
  // Gives an empty string when the tip is hidden, because its label may still hold an old number.
  const auto news = [&] {
    return window->root->At("tips_down")->isVisible() ? LabelOf(window, "tips_down/number_label1") : "";
  };
  EXPECT_TRUE(list->GetItem(29));
  // At the end of the list a new message is followed and not counted.
  Push(ChatType::world, Write(31, kAnna));
  EXPECT_TRUE(list->GetItem(30)) << "it follows the newest one";
  EXPECT_EQ(news(), "");

  list->jumpToRow(0);
  Push(ChatType::world, Write(32, kAnna));
  Push(ChatType::world, Write(33, kAnna));
  // A message of another channel arrives in between and must not raise the count, which stays at
  // 2.
  Push(ChatType::alliance, Write(1, kAnna));
  EXPECT_TRUE(list->GetItem(0));
  EXPECT_EQ(news(), "chat_new_massage 2");
  Tap("tishi", "2");
  // The tip leads to the newest message: 33 messages end in row 32.
  EXPECT_TRUE(list->GetItem(32));
  EXPECT_EQ(news(), "");

  list->jumpToRow(0);
  Push(ChatType::world, Write(34, kAnna));
  EXPECT_EQ(news(), "chat_new_massage 1");
  // Reaching the last row by scrolling has to clear the count just as the tip does.
  list->jumpToRow(33);  // scrolled there by hand
  EXPECT_EQ(news(), "");

  list->jumpToRow(0);
  Push(ChatType::world, Write(35, kAnna));
  EXPECT_EQ(news(), "chat_new_massage 1");
  // The count belongs to the page that was left, so the tip disappears with it.
  TapTab(1);  // he has no alliance
  EXPECT_EQ(news(), "");
}

TEST_F(ChatWindowTest, EachKindOfMessageHasItsLook) {
  Join();
  // Makes a message with no part filled, so a test can add the one that belongs to its content.
  const auto make = [](std::int64_t id, const char* content, std::int64_t ago = 10) {
    const auto message = Write(id, kAnna, "", ago);
    message->content = content;
    message->text.reset();
    return message;
  };
  const auto titled = Write(1, kAnna, "{C=#ff0000}Hi");
  titled->baseChat.title = 1;
  const auto notice = make(2, "cfg");
  notice->cfg = ChatCfgRecord{"loc_chat_corps_notice_6", {"Anna", "2"}};
  const auto place = make(3, "mapUnit");
  place->mapUnit = ChatMapUnitRecord{.valid = true, .unit = MakeRef<SLGUnitData>()};
  const auto lostPlace = make(4, "mapUnit");
  // The record is there but isn't marked valid, so the cell shows a lost place and offers no unit.
  lostPlace->mapUnit.emplace();
  const auto rally = make(5, "mapRally");
  // No rally 99 is known to the map or the rally list, so the march is shown as lost and the
  // invitation below as expired.
  rally->mapRally = ChatMapRallyRecord{99};
  const auto invitation = make(6, "rally");
  invitation->rally = ChatRallyRecord{.rallyId = 99, .msg = "Come"};
  // These lie on both sides of the hour: 3599 seconds ago is still open, 3600 is over.
  const auto war = make(7, "friendWar", 3599), oldWar = make(8, "friendWar", 3600);
  war->friendWar.emplace();
  oldWar->friendWar.emplace();
  const auto equip = make(9, "equip");
  equip->equip = MakeRef<HeroEquipRecord>();
  const Ref<ChatMessageRecord> messages[] = {oldWar, war, titled, notice, place, lostPlace, rally, invitation, equip};
  for (const auto& message : messages) AddOneChatMsg(ChatType::alliance, message, false, 0, true);

  const auto window = OpenChat({.pageIdx = 2});
  const auto list = List("slider_corps");
  // The nine messages get one time row on top, which makes ten. Its entry holds the place and
  // isn't compared.
  const char* looks[] = {
      "time", "battle_friendship2", "battle_friendship1", "talk", "blue", "coordinate", "lose", "lose", "expire_rally",
      "equip"};
  ASSERT_EQ(list->GetRowCount(), std::ssize(looks));
  for (int row = 0; row < list->GetRowCount(); ++row) {
    const auto cell = list->ShowRow(row);
    // Some kinds are told apart by their animation and others by their skin, and the animation
    // wins when there is one.
    const std::string look = cell->getCurrentAnimation().empty() ? cell->getSkin() : cell->getCurrentAnimation();
    if (row > 0) {
      EXPECT_EQ(look, looks[row]) << row;
    }
  }
  // The time row shows the first message's time: noon less 3600 seconds.
  EXPECT_EQ(list->ShowRow(0)->At("time_label")->getString(), "11:00");
  EXPECT_EQ(list->ShowRow(3)->At("name_label")->getString(), "{C=#ffb400}[loc_guild_job_leader]P21");
  // The tag typed by the player is broken by a word joiner, while the game's own colour tag in the
  // name above stays in force.
  EXPECT_EQ(list->ShowRow(3)->At("desc_label")->getString(), "{\u2060C=#ff0000}Hi");
  EXPECT_FALSE(ButtonAt(list->ShowRow(3), "equip")->isVisible()) << "each has the buttons of its kind alone";
  EXPECT_TRUE(ButtonAt(list->ShowRow(9), "equip")->isVisible());

  // An hour after the challenge it is over.
  Run(1.5);
  EXPECT_EQ(list->ShowRow(2)->getCurrentAnimation(), "battle_friendship2");
}

TEST_F(ChatWindowTest, TimesAreToldByTheDevicesCalendar) {
  // Noon less twelve hours is the midnight that begins today.
  constexpr std::int64_t kToday = kNow - kDay / 2;
  // The day is what counts, not the hours passed: one second before midnight is already yesterday.
  // Two days back the date is written out, and with the year, because 30 December lies in another
  // one.
  const struct {
    std::int64_t time;
    const char* text;
  } cases[] = {{kToday, "00:00"},
               {kToday - 1, "yesterday 23:59"},
               {kToday - kDay, "yesterday 00:00"},
               {kToday - kDay - 1, "2025/12/30 23:59"}};
  for (const auto& [time, text] : cases) EXPECT_EQ(GetSendTimeStr(time), text);
  host::clocks.serverTime += 10 * kDay * kMs;
  // Ten days later it is still the same year, so the date comes without it.
  EXPECT_EQ(GetSendTimeStr(kNow), "1/1 12:00");
}

TEST_F(ChatWindowTest, AMessageIsTranslatedInItsPlace) {
  ClientVersion.isOverSeas = true;
  Push(ChatType::world, Write(1, kAnna, "Hallo"));
  OpenChat();
  // Looks the cell up each time, as the list may rebuild it when the translation arrives.
  const auto cell = [this] { return List("slider_world")->ShowRow(0); };
  server.Refuse<TranslateParam>();
  Tap(cell()->At("translate_anim"));
  Settle();
  EXPECT_EQ(cell()->At("translate_anim")->getSkin(), "translate") << "it can be tried again";
  server.Reply<TranslateParam>({.chat = {{"Hello"}}});
  Tap(cell()->At("translate_anim"));
  Settle();
  // The translation is added below the original and doesn't replace it.
  EXPECT_EQ(cell()->At("desc_label")->getString(), "Hallo\n\n\nHello");
  EXPECT_EQ(cell()->At("translate_anim")->getSkin(), "complete");
  Tap(cell()->At("translate_anim"));
  Settle();
  // One refused request and one answered: the tap on a finished translation asks nothing more.
  EXPECT_EQ(server.Sent<TranslateParam>().size(), 2u);
}

TEST_F(ChatWindowTest, WhoHasJoinedARallyIsNotAskedAgain) {
  const auto military = MakeRef<SLGMilitaryData>();
  military->march = MakeRef<SLGMarchData>();
  military->march->id = 50;
  military->march->line = {{3, 4}, {9, 9}};
  // Five others have joined, none of them the player, so the button to join is offered.
  for (const std::int64_t player : {31, 32, 33, 34, 35}) {
    military->joiner.push_back(MakeRef<SLGMarchData>());
    military->joiner.back()->senderId = player;
  }
  gSLGData.slgMilitary[50] = military;
  const auto message = Write(1, kAnna);
  message->content = "mapRally";
  message->mapRally = ChatMapRallyRecord{50};
  Join();
  Push(ChatType::alliance, message);
  OpenChat({.pageIdx = 2});
  const auto cell = [this] { return List("slider_corps")->ShowRow(0); };
  EXPECT_EQ(cell()->getCurrentAnimation(), "muster");
  EXPECT_TRUE(cell()->At("muster_anim")->isVisible());
  military->joiner.push_back(MakeRef<SLGMarchData>());  // a sixth one
  // The player comes last, in sixth place, so the search has to go through the whole list of
  // joiners and not stop after five.
  military->joiner.back()->senderId = kSelf;
  // The military data was changed in place. The cell learns of it from this event and redraws in
  // the next frame.
  PostEvent(EVENT_TYPE::e_event_type_slg_update_military);
  Step();
  EXPECT_FALSE(cell()->At("muster_anim")->isVisible());
}

// ---- Sending ----

TEST_F(ChatWindowTest, WhatIsSentIsCheckedFirst) {
  Join();
  Talk(kAnna);
  OpenChat();
  // Returns the first message shown to the player, or how many requests went out. Forget makes
  // both count from this attempt.
  const auto problem = [this](const std::string& text, const char* area = "word_bg_world") {
    Forget();
    Send(text, area);
    const auto messages = Messages();
    return messages.empty() ? std::to_string(server.Sent<ChatSendRequest>().size()) + " sent" : messages[0];
  };
  // The text is empty too, so this also fixes the order: the level is checked before the text.
  DataPlayer.level = 14;
  EXPECT_EQ(problem(""), "loc_chat_level_limited_tips");
  DataPlayer.level = 15;
  EXPECT_EQ(problem(""), "loc_chat_empty_massage");
  server.Refuse<ChatSendRequest>();
  // Spaces count as text and are sent. As the server refuses, the text stays in the box and no
  // waiting time begins.
  EXPECT_EQ(problem("   "), "1 sent");
  EXPECT_EQ(Box("word_bg_world")->getText(), "   ");
  EXPECT_EQ(gChatData.lastSendTime, 0);
  server.Reply<ChatSendRequest>({});
  EXPECT_EQ(problem(std::string(30, 'a')), "1 sent");
  // Of 30 letters the first 20 are sent. The text is cut without a message to the player.
  EXPECT_EQ(server.Sent<ChatSendRequest>()[0].content, std::string(20, 'a'));
  EXPECT_EQ(Box("word_bg_world")->getText(), "");

  TapTab(1);
  // World and alliance share one waiting time, so a message to the world holds up the next one to
  // the alliance.
  EXPECT_EQ(problem("Hi", "word_bg_corps"), "loc_chat_in_cd_tips");
  // Exactly ten seconds after the last message is enough.
  host::clocks.serverTime = gChatData.lastSendTime + 10'000;
  EXPECT_EQ(problem("Hi", "word_bg_corps"), "1 sent");
  EXPECT_EQ(server.Sent<ChatSendRequest>()[0].channel, ChatType::alliance);
  TapTab(2);
  EXPECT_FALSE(ButtonAt(Window("chat")->root, "fasong")->isVisible()) << "the list of conversations hears nobody";
  // Opening a conversation from the list brings the writing box and the send button back.
  Tap(List("slider_private_list")->ShowRow(0)->At("btn"));
  Settle();
  EXPECT_EQ(Skin(), "private_word");
  const std::int64_t lastSendTime = gChatData.lastSendTime;
  EXPECT_EQ(problem("Hi"), "1 sent") << "private talks wait for nothing";
  EXPECT_EQ(gChatData.lastSendTime, lastSendTime) << "and nothing waits for them";
}

// ---- Players ----

TEST_F(ChatWindowTest, AHeadOffersWhatCanBeDoneWithAPlayer) {
  const auto message = Write(2, kAnna);
  message->baseChat.senderNation = 4;
  Push(ChatType::world, Write(1, kSelf));
  Push(ChatType::world, message);
  OpenChat();
  const auto tapHead = [this](int row) { Tap(ButtonAt(List("slider_world")->ShowRow(row), "player")); };
  // The player's own head offers nothing.
  tapHead(0);
  EXPECT_FALSE(IsOpen("floating_window"));
  tapHead(1);
  // In the world chat a head has five choices, and the fourth reports the message. Inside a
  // private talk one falls away and the fourth blocks the player, so the same tap means something
  // else further down.
  EXPECT_EQ(Window("floating_window")->root->At("btn_slider")->getChildren().size(), 5u);
  Tap("queren", "4");
  EXPECT_FALSE(IsOpen("floating_window"));
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  Tap("confirm");
  Settle();
  ASSERT_EQ(server.Sent<ChatReportRequest>().size(), 1u);
  // The report names the message by its id, 2, not by its row, which is 1.
  EXPECT_EQ(server.Sent<ChatReportRequest>()[0].chatId, 2);

  tapHead(1);
  Tap("queren", "1");
  Settle();
  EXPECT_EQ(Skin(), "private_word");
  EXPECT_EQ(Tabs(), "world corps [private]");
  // The new talk is built from the message alone, so the nation has to be carried over from its
  // sender.
  EXPECT_EQ(GetPrivateChatByPlayerId(kAnna)->player->player->nation, 4) << "his portrait depends on it";
  Push(ChatType::private_, Write(1, kAnna), kAnna);
  Tap(ButtonAt(List("slider_private_word")->ShowRow(0), "player"));
  EXPECT_EQ(Window("floating_window")->root->At("btn_slider")->getChildren().size(), 4u);
  // The shield data is taken from the server's answer, so it has to name Anna before the tap on
  // the block button.
  server.Reply<ShieldListRequest>({.banAt = {{kAnna, kNow * 1000}}});
  Tap("queren", "4");
  Settle();
  EXPECT_TRUE(GetShieldDataByPlayerId(kAnna));
}

TEST_F(ChatWindowTest, BlockedPlayersCanBeHeardAgain) {
  const auto card = [](std::int64_t id) {
    return MakeRef(PlayerCardRecord{MakeRef(PlayerSimpleRecord{.playerId = id, .name = "P"})});
  };
  // Ban times of 1000 and 2000 settle the order, so row 0 is Bert although Anna is given first.
  server.Reply<ShieldListRequest>(
      {.banAt = {{kAnna, 1000}, {kBert, 2000}}, .players = {{kAnna, card(kAnna)}, {kBert, card(kBert)}}});
  OpenChat();
  Tap("pignbi");
  Settle();
  EXPECT_EQ(Skin(), "shield_list");
  ASSERT_EQ(List("slider_shield_list")->GetRowCount(), 2);
  Tap(List("slider_shield_list")->ShowRow(0)->At("relieve_anim"));
  Settle();
  ASSERT_EQ(server.Sent<ShieldPlayerRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<ShieldPlayerRequest>()[0].targetPid, kBert) << "the latest comes first";
  // The row goes once the server has accepted, without the list being asked for again by the test.
  EXPECT_EQ(List("slider_shield_list")->GetRowCount(), 1);
  Tap("fanhui");
  EXPECT_EQ(Skin(), "world");
}

TEST_F(ChatWindowTest, AnOpenConversationTellsWhetherThePartnerIsThere) {
  Talk(kAnna);
  // A copy, so the stored conversation keeps its old state until the server's answer replaces it.
  const auto fresh = MakeRef<PrivateChatRecord>(*GetPrivateChatByPlayerId(kAnna));
  fresh->online = true;
  server.On<PrivateChatListRequest>([fresh](const PrivateChatListRequest&) { return PrivateChatListReply{{fresh}}; });
  OpenChat({.pageType = CHAT_TYPE::private_, .privateTargetId = kAnna});
  EXPECT_EQ(Window("chat")->root->At("player_state")->getSkin(), "no");

  // Without it there is nobody to write to.
  const auto group = MakeRef(PrivateChatRecord{.type = "CHAT_SCRUM_GROUP", .targetId = 60});
  // The answer holds a group but no talk with Anna. Her page was asked for and is now gone, so the
  // window falls back to world and clears the open partner, while the group gets its own tab.
  server.Reply<PrivateChatListRequest>({{group}});
  OpenChat({.pageType = CHAT_TYPE::private_, .privateTargetId = kAnna});
  EXPECT_EQ(Tabs(), "[world] corps scuffle");
  EXPECT_EQ(Skin(), "world");
  EXPECT_EQ(gChatData.curPrivatChatTargetId, 0);
}

TEST_F(ChatWindowTest, WhatIsToldAsReadLateLosesItsMarkInTheList) {
  Talk(kAnna);
  Push(ChatType::private_, Write(1, kAnna), kAnna);
  OpenChat({.pageType = CHAT_TYPE::private_, .privateTargetId = 0});
  const auto isMarked = [&] { return List("slider_private_list")->ShowRow(0)->At("notify")->isVisible(); };
  server.Reply<ChatHistoryRequest>({{Write(1, kAnna)}});
  // The confirmation of reading is held back, so the player can be back in the list before it
  // arrives.
  server.Hold<ChatReadRequest>();
  Tap(List("slider_private_list")->ShowRow(0)->At("btn"));
  Run(0.5);
  ASSERT_EQ(Skin(), "private_word");
  Tap("fanhui");
  Run(0.5);
  // The mark depends on the server's confirmation and not on having opened the talk.
  EXPECT_TRUE(isMarked());
  server.Release<ChatReadRequest>();
  Settle();
  Step();
  // The list is already on show and has to take the mark away by itself when the late answer
  // comes.
  EXPECT_FALSE(isMarked());
}

TEST_F(ChatWindowTest, WhatThePartnerHasWrittenSinceStaysUnread) {
  Talk(kAnna);
  Push(ChatType::private_, Write(1, kAnna), kAnna);
  server.Hold<ChatReadRequest>();
  // Tells the server that everything up to message 1 is read. Message 2 arrives before the
  // confirmation does.
  RequestChatRead(ChatType::private_, 1, kAnna);
  server.Push(ChatPush{ChatType::private_, Write(2, kAnna), kAnna});
  Run(0.5);
  server.Release<ChatReadRequest>();
  Settle();
  // The confirmation covers message 1 alone. Setting the count to 0 would hide message 2 from the
  // player.
  EXPECT_EQ(GetPrivateChatByPlayerId(kAnna)->unread, 1);
}

TEST_F(ChatWindowTest, TheWindowComesBackToTheOpenTalk) {
  Talk(kAnna);
  Talk(kBert);
  for (const std::int64_t partner : {kAnna, kBert}) {
    OpenChat({.pageType = CHAT_TYPE::private_, .privateTargetId = partner});
    Close("chat");
    if (partner == kBert) DeleteOnePrivatePlayer(kBert);
    // No partner is given here, which means the talk that was open last. A target of 0, as in
    // other tests, asks for the list.
    OpenChat({.pageType = CHAT_TYPE::private_});
    // Bert's talk is deleted while the window is closed, so the remembered partner leads nowhere
    // and the list is shown.
    EXPECT_EQ(Skin(), partner == kAnna ? "private_word" : "private_list") << "unless it was deleted";
  }
}

TEST_F(ChatWindowTest, ADeletedConversationIsGone) {
  Talk(kAnna);
  Talk(kBert);
  // Gives Bert's talk a message, which puts it in row 0, ahead of Anna's empty one.
  Push(ChatType::private_, Write(1, kBert), kBert);
  OpenChat({.pageType = CHAT_TYPE::private_, .privateTargetId = 0});
  const auto list = List("slider_private_list");
  EXPECT_EQ(list->ShowRow(0)->At("word_label")->getString(), "Hi");
  // A talk without messages has no time to show, so the label stays empty.
  EXPECT_EQ(list->ShowRow(1)->At("countdown_label")->getString(), "");
  Tap(ButtonAt(list->ShowRow(0), "guanbi"));
  Tap("confirm");
  Settle();
  EXPECT_EQ(list->GetRowCount(), 1);
  Tap(list->ShowRow(0)->At("btn"));
  Settle();
  Push(ChatType::private_, Write(2, kAnna), kAnna);
  // Drops the requests sent while the talk was open, so that what closing sends can be counted.
  Forget();
  Close("chat");
  Settle();
  // Closing reports the open talk as read up to its last message, 2, and nothing for the deleted
  // one. It also has to clear the partner.
  ASSERT_EQ(server.Sent<ChatReadRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<ChatReadRequest>()[0].chatId, 2);
  EXPECT_EQ(gChatData.curPrivatChatTargetId, 0);
}

// ---- Rallies ----

TEST_F(ChatWindowTest, AnInvitationLeadsToTheRally) {
  // The rally feature is switched on by its config row; the id comes from the enum so that it
  // stays in step with the code.
  Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::corpsAssemble) + ",1,1");
  Join();
  const auto invitation = Write(1, kAnna);
  invitation->content = "rally";
  invitation->rally = ChatRallyRecord{.rallyId = 9};
  Push(ChatType::alliance, invitation);
  OpenChat({.pageIdx = 2});
  // Taps the invitation and returns the first message shown, or an empty string when nothing stood
  // in the way.
  const auto go = [this] {
    Forget();
    Tap(List("slider_corps")->ShowRow(0)->At("rally_btn_anim/rally_btn"));
    const auto messages = Messages();
    return messages.empty() ? "" : messages[0];
  };
  // The record is shared with the rally list, so the changes made to it below take effect without
  // another UpdateRallyList.
  const auto rally = MakeRef(RallyRecord{.rallyId = 9, .joined = 4, .endAt = kNow + 50, .gve = {.endAt = kNow + 90}});
  // Two rallies are the limit. It is checked before the invited rally is looked for, which isn't
  // known yet at this point.
  gGVEData.myJoinRallyIds = {1, 2};
  EXPECT_EQ(go(), "gve_tips_team_limited 2");
  gGVEData.myJoinRallyIds = {};
  EXPECT_EQ(go(), "loc_gve_tips_no_team");
  UpdateRallyList({rally});
  // A battle or a gathering that ends exactly now is already over. From here on one obstacle is
  // put right before the next is set up, so each message has a single cause.
  rally->gve.endAt = kNow;
  EXPECT_EQ(go(), "loc_gve_tips_battle_failed");
  rally->gve.endAt = kNow + 90;
  rally->endAt = kNow;
  EXPECT_EQ(go(), "loc_gve_tips_no_team");
  rally->endAt = kNow + 50;
  rally->state = 1;
  EXPECT_EQ(go(), "loc_gve_tips_start_battle");
  rally->state = 0;
  // Five is full, so the 4 joined at the start and at the end still leave room for one.
  rally->joined = 5;
  EXPECT_EQ(go(), "loc_gve_tips_team_full");
  rally->joined = 4;
  server.Reply<RallyDetailRequest>({MakeRef(RallyDetail{.rally = rally})});
  // Nothing stands in the way. The details are fetched first, then the chat makes room for the
  // team list with the rally's own window.
  EXPECT_EQ(go(), "");
  Settle();
  EXPECT_FALSE(IsOpen("chat"));
  EXPECT_TRUE(IsOpen("corps_gve_team_list"));
  EXPECT_TRUE(IsOpen("corps_gve_team_info"));
}

// ---- Server transfer ----

TEST_F(ChatWindowTest, AnApplicationHasATalkOfItsOwn) {
  AddTransferZoneApprove(Apply());
  OpenChat({.pageType = CHAT_TYPE::migration});
  EXPECT_EQ(Tabs(), "world corps [convert2]");
  EXPECT_EQ(Skin(), "convert_examine");
  // The page has a dropdown of its own besides the one in the application's row. Both are set to
  // the same entry, and each must change its own label.
  Tap(ButtonAt(Window("chat")->root, "dropdown"));
  Tap("sort", "2");
  Settle();
  EXPECT_EQ(LabelOf(Window("chat"), "sort_anim/sort_label"), "loc_chat_trans_application_disagree");
  const auto row = [this] { return List("slider_convert_examine")->ShowRow(0)->At("res_anim"); };
  Tap(ButtonAt(row(), "dropdown"));
  ASSERT_TRUE(IsOpen("floating_window"));
  Tap("sort", "2");
  Settle();
  EXPECT_EQ(row()->At("sort_anim/sort_label")->getString(), "loc_chat_trans_application_disagree");
  // Rebuilds the list under a running countdown. The new cell has to show its time straight away
  // and not wait for the next tick.
  PostEvent(EVENT_TYPE::e_event_type_shield_list_change);
  Step();
  EXPECT_NE(row()->At("time_label")->getString(), "") << "not for a single frame";

  server.Reply<ChatHistoryRequest>({{Write(1, kAnna)}});
  Tap(ButtonAt(row(), "liaotian"));
  Settle();
  EXPECT_EQ(Skin(), "convert_chat");
  // The talk is shown in the list the world page uses, filled here with the one message from the
  // history.
  EXPECT_EQ(List("slider_world")->GetRowCount(), 1);
  // Application 602 isn't the one on show, so the talk must not grow.
  Push(ChatType::transfer, Write(2, kAnna), 602);
  EXPECT_EQ(List("slider_world")->GetRowCount(), 1) << "that belongs to another application";
  Push(ChatType::transfer, Write(3, kSelf), 601);
  Send("Welcome");
  // Sent from the shared box, the text has to go to the application's chatId.
  EXPECT_EQ(server.Sent<ChatSendRequest>().back().targetId, 601);
  Tap("fanhui");
  EXPECT_EQ(Skin(), "convert_examine");
  EXPECT_FALSE(row()->At("chat_anim/reddot")->isVisible()) << "he has seen all of it";
  // One second more than the 600 of the vote, so it ends while the window is open.
  Run(601);
  EXPECT_EQ(Tabs(), "[world] corps") << "the vote is over";
  ClientVersion.isOverSeas = true;
  Push(ChatType::world, Write(4, kAnna));
  Tap(List("slider_world")->ShowRow(1)->At("translate_anim"));
  // The world message must not carry the 601 of the closed talk along in its translation request.
  EXPECT_EQ(server.Sent<TranslateParam>().back().chat->targetId, 0) << "... and so is the talk about it";
}

TEST_F(ChatWindowTest, ATalkOnItsWayShowsNothingOfOtherPages) {
  AddTransferZoneApprove(Apply());
  for (int id = 1; id <= 5; ++id) Push(ChatType::world, Write(id, kAnna));
  OpenChat();
  // Five rows are in the shared list before the talk opens, so a list that wasn't emptied would be
  // noticed.
  EXPECT_EQ(List("slider_world")->GetRowCount(), 5);
  TapTab(2);
  // The history never arrives, which leaves the talk in its waiting state for the checks below.
  server.Lose<ChatHistoryRequest>();
  Tap(ButtonAt(List("slider_convert_examine")->ShowRow(0), "liaotian"));
  EXPECT_EQ(Skin(), "convert_chat");
  EXPECT_EQ(List("slider_world")->GetRowCount(), 0);
}

// ---- Alliance notices ----

TEST_F(ChatWindowTest, LeadersWriteNotices) {
  // Title 1 has the right to write notices, so the leader's page is shown instead of the member's.
  Join(1);
  const auto notice = [](std::int64_t id, std::int64_t createdAt) {
    return MakeRef(AllianceNoticeRecord{.id = id, .content = "N" + std::to_string(id), .createdAt = createdAt});
  };
  AddOneNewCorpsNotice(notice(1, 1'709'629'623'000));
  AddOneNewCorpsNotice(notice(2, kNow * 1000));
  // With no answer to the list request, the two notices added above stay as they are.
  server.Lose<CorpsNoticeListRequest>();
  const auto window = OpenChat({.pageIdx = 2, .corpsPageIdx = 2});
  EXPECT_EQ(Skin(), "corps_notice_leader");
  const auto list = List("slider_corps_notice");
  // The newer notice stands first, so row 1 is the older one, with its milliseconds written as a
  // full date.
  EXPECT_EQ(list->ShowRow(1)->At("tiame_label")->getString(), "2024-03-05 09:07:03");
  Tap(ButtonAt(list->ShowRow(1), "delete"));
  Tap("confirm");
  Settle();
  ASSERT_EQ(server.Sent<CorpsOperationRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<CorpsOperationRequest>()[0].delete_, 1);
  // The request alone removes nothing. The row goes when the notice is taken from the data and the
  // event is posted, as below.
  EXPECT_EQ(list->GetRowCount(), 2);
  DeleteOneCorpsNotice(1);
  PostEvent(EVENT_TYPE::e_event_type_delete_corps_notice);
  Step();
  EXPECT_EQ(list->GetRowCount(), 1);

  // What the player has written is there until it is published.
  Tap("fabu");
  ASSERT_TRUE(IsOpen("custom_input"));
  // Here the edit box is the last child of the board, unlike in the chat window itself.
  Type(RefCast<EditBox>(Window("custom_input")->root->At("board_node")->getChildren().back()), "Attack!");
  // An answer that can't be read counts as a failure: the dialog stays open with its text, and the
  // second confirm sends it again.
  server.Garble<CorpsOperationRequest>();
  Tap("confirm");
  Settle();
  EXPECT_TRUE(IsOpen("custom_input"));
  server.Reply<CorpsOperationRequest>({});
  Tap("confirm");
  Settle();
  EXPECT_FALSE(IsOpen("custom_input"));

  // The newest one stands over the chat until the player closes it.
  OpenChat({.pageIdx = 2, .corpsPageIdx = 1});
  EXPECT_TRUE(Window("chat")->root->At("notice_res_anim")->isVisible());
  Tap("close");
  Settle();
  EXPECT_FALSE(Window("chat")->root->At("notice_res_anim")->isVisible());

  Tap("tag", "2");
  Settle();
  EXPECT_TRUE(Window("chat")->root->At("announce_notice_anim")->isVisible());
  // The right is looked up anew for the changed title, and the row for 4 denies it, so the button
  // for writing disappears while the page stays open.
  gCorpsData.selfTitle = 4;  // he leads no more
  PostEvent(EVENT_TYPE::e_event_type_corps_title_down_push);
  Step();
  EXPECT_FALSE(Window("chat")->root->At("announce_notice_anim")->isVisible());
}

}  // namespace
