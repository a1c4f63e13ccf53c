/*
 * Runs the player's side services against a scripted server: the rating prompt, rewards, the
 * rebate, customer service, push switches, reports and the age notice. A test prepares a reply,
 * makes the request, lets the reply arrive with Settle or Step, and then checks the global player
 * data, the open windows and the callbacks. Replies come later than the call, so state changed in
 * between matters, and several tests use that gap on purpose.
 */
#include "game/player/services.h"

#include "game/common/enums.h"
#include "game/player/data_player.h"
#include "game/player/service_messages.h"
#include "game/task/data_task.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "tests/fixture.h"

namespace {

class ServicesTest : public GameTest {};

TEST_F(ServicesTest, TheRatingPromptComesInItsTime) {
  // A case names only what matters to it and takes the rest from the defaults, which describe a
  // player who may be asked. The prompt opens only where times equals the stage. Stage 0 wants a
  // score of 100, stage 1 a battle and more than two days, stage 2 more than three days; the
  // limits themselves are still too early.
  const struct {
    const char* what;
    int stage, times;
    std::int64_t waited;  // seconds
    bool opens;
    std::string platform = "android", publisher = "local";
    int zone = 1;
    std::int64_t score = 100;
    bool hasFought = true;
  } cases[] = {
      {.what = "an active day", .stage = 0, .times = 0, .waited = 0, .opens = true},
      {.what = "an idle day", .stage = 0, .times = 0, .waited = 0, .opens = false, .score = 99},
      {.what = "another stage", .stage = 0, .times = 1, .waited = 9 * kDay, .opens = false},
      {.what = "exactly two days", .stage = 1, .times = 1, .waited = 2 * kDay, .opens = false},
      {.what = "over two days", .stage = 1, .times = 1, .waited = 2 * kDay + 1, .opens = true},
      {.what = "no battle", .stage = 1, .times = 1, .waited = 9 * kDay, .opens = false, .hasFought = false},
      {.what = "exactly three days", .stage = 2, .times = 2, .waited = 3 * kDay, .opens = false},
      {.what = "over three days", .stage = 2, .times = 2, .waited = 3 * kDay + 1, .opens = true},
      {.what = "ios", .stage = 0, .times = 0, .waited = 0, .opens = true, .platform = "ios", .zone = 9999},
      {.what = "ios, test server",
       .stage = 0,
       .times = 0,
       .waited = 0,
       .opens = false,
       .platform = "ios",
       .zone = 10000},
      {.what = "windows", .stage = 0, .times = 0, .waited = 0, .opens = false, .platform = "win"},
      {.what = "store", .stage = 0, .times = 0, .waited = 0, .opens = true, .platform = "win", .publisher = "solvane"},
      {.what = "mac", .stage = 0, .times = 0, .waited = 0, .opens = false, .platform = "mac"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.what);
    host::clocks.serverTime = 1'800'000'000'000;
    // Cut to whole seconds, the extra 999 milliseconds vanish and the stored time lies exactly the
    // waited seconds before the clock. So "over two days" is 172801 seconds against a limit of
    // 172800.
    server.Reply<PlayerCommentRequest>(
        {.times = test.times, .beforeTime = 1'800'000'000'999 - test.waited * 1000, .openPanel = true});
    int called = 0;
    RequestPlayerComment(1, [&] { ++called; });
    EXPECT_EQ(called, 1);  // the reply is still to come
    host::Step(0);
    PlatformHelper.platform = test.platform;
    ClientVersion.publisherName = test.publisher;
    DataLibrary.zoneId = test.zone;
    gTaskData.dailyTask.totalScore = test.score;
    gPlayerData.playerComment = test.hasFought;
    OpenPlayerComment(test.stage, [&] { ++called; });
    EXPECT_EQ(IsOpen("player_comment"), test.opens);
    // Opening at stage 1 uses up the battle flag; the other stages leave it as it was.
    EXPECT_EQ(gPlayerData.playerComment, test.hasFought && !(test.stage == 1 && test.opens));
    // The callback runs whether or not the prompt opened, so a caller can carry on from it.
    EXPECT_EQ(called, 2);
    Close("player_comment");

    // With this flag set, neither the window nor the callback comes. It is still set when the next
    // case starts, so the reply to RequestPlayerComment has to clear it, or no later case could
    // open the prompt.
    gPlayerData.openPanelHaAwarded = true;
    OpenPlayerComment(test.stage, [&] { ++called; });
    EXPECT_FALSE(IsOpen("player_comment"));
    EXPECT_EQ(called, 2);
  }
}

TEST_F(ServicesTest, ARewardIsShownWhenItHoldsAnything) {
  const struct {
    Ref<Award> award;
    bool opens;
  } cases[] = {
      {{}, false},
      {MakeRef<Award>(), false},
      {MakeRef(Award{.exp = 5}), true},
      {MakeRef(Award{.items = {{.itemId = 1001, .count = 2}}}), true},
  };
  int called = 0;
  for (const auto& [award, opens] : cases) {
    server.Reply<CommentRewardRequest>({award});
    // The callback is due for all four replies, also for a missing or empty award that opens no
    // window.
    RequestPlayerCommentReward([&] { ++called; });
    Settle();
    EXPECT_EQ(IsOpen("custom_reward"), opens) << called;
    Close("custom_reward");
  }
  EXPECT_EQ(called, 4);
}

TEST_F(ServicesTest, ThePreRegistrationRewardIsClaimedOnce) {
  server.Reply<AppointMentStateRequest>({.isShow = true});
  server.Reply<AppointMentRewardRequest>({MakeRef(Award{.exp = 5})});
  RequestAppointMentRewardIsGet();
  Settle();
  EXPECT_TRUE(gPlayerData.appointMentIsShow);
  OpenAppointMentView();
  EXPECT_TRUE(IsOpen("activity_appointment"));
  std::int64_t exp = 0;
  RequestAppointMentReward([&](const Ref<Award>& award) { exp = award->exp; });
  Settle();
  EXPECT_EQ(exp, 5);
  // Claiming hides the entry at once, without asking for the state again.
  EXPECT_FALSE(gPlayerData.appointMentIsShow);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_update_home_activity_icon), 1);

  gPlayerData.appointMentIsShow = true;
  // An unreadable answer counts as nothing to show, so the flag set just above is dropped.
  server.Garble<AppointMentStateRequest>();
  RequestAppointMentRewardIsGet();
  Settle();
  EXPECT_FALSE(gPlayerData.appointMentIsShow);

  // The window opened earlier must go first, or the last check would find it instead of a new one.
  Close("activity_appointment");
  DataPlayer.inGuide = true;
  OpenAppointMentView([] { ADD_FAILURE() << "called in the guide"; });
  EXPECT_FALSE(IsOpen("activity_appointment"));
}

TEST_F(ServicesTest, TheRebateOpensByItselfOnce) {
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n26,1,1,1");
  int opened = 0;
  // The count rises with the callback, which runs only when the window is really opened.
  const auto open = [&](bool isForced) { OpenPayRebateWindow(isForced, [&] { ++opened; }); };
  DataPlayer.inGuide = true;
  // The guide holds back even a forced opening, and the attempt isn't counted as the one that
  // comes by itself: the first unforced call below still opens the window.
  open(true);
  EXPECT_EQ(opened, 0);
  DataPlayer.inGuide = false;
  open(false);
  open(false);
  EXPECT_EQ(opened, 1);
  open(true);
  EXPECT_EQ(opened, 2);
  EXPECT_TRUE(IsOpen("pay_rebate"));

  gPlayerData.isPayRebatOpen = true;
  gPlayerData.commonClaimed = true;
  OpenPayRebateReceiveWindow();
  EXPECT_FALSE(IsOpen("pay_rebate_receive"));
  // Nothing else changes between the two calls, so it is the diamonds that make the window open.
  gPlayerData.payRebatDiamond = 5;
  OpenPayRebateReceiveWindow();
  EXPECT_TRUE(IsOpen("pay_rebate_receive"));
}

TEST_F(ServicesTest, AConversationWithCustomerService) {
  // The first message opens a ticket.
  RequestCustomerChatById([] { ADD_FAILURE() << "there is no ticket"; });
  // A text equal to the one just before it is dropped and not sent, so three calls leave two
  // messages.
  for (const char* text : {"help", "help", "hello"}) RequestCustomerSendMsg(text);
  Settle();
  ASSERT_EQ(gPlayerData.customerChatMsg.size(), 2u);
  EXPECT_FALSE(gPlayerData.customerChatMsg[0].sys);
  EXPECT_EQ(server.Sent<CustomerSendRequest>()[0].id, "");

  server.Reply<CustomerTicketsRequest>({{{.id = 77, .red = true}, {.id = 5}}});
  server.Reply<CustomerMessagesRequest>({{{.content = "help"}, {.content = "gladly", .sys = true}}});
  OpenCustomerView();
  EXPECT_TRUE(IsOpen("customer_service"));
  Settle();
  EXPECT_TRUE(gPlayerData.customerChat->red);
  // Of the two tickets in the reply the first is taken, and its messages are asked for next.
  EXPECT_EQ(server.Sent<CustomerMessagesRequest>()[0].id, 77);
  // The server's messages replace the two local ones; added to them they would make four.
  EXPECT_EQ(gPlayerData.customerChatMsg.size(), 2u);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_customer_point), 1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_customer_msg), 1);
  for (const char* text : {"thanks", "thanks", "goodbye"}) RequestCustomerSendMsg(text);
  Settle();
  // Index 2 is "thanks", since only "help" and "hello" went out before. From now on the messages
  // carry the ticket's id as text.
  EXPECT_EQ(server.Sent<CustomerSendRequest>()[2].id, "77");
  EXPECT_EQ(gPlayerData.customerChatMsg.size(), 4u);

  OpenCustomerView();  // closes it, and refreshes the ticket all the same
  EXPECT_FALSE(IsOpen("customer_service"));
  gPlayerData.customerChatMsg.clear();
  // The ticket is swapped while an answer is under way. That answer belongs to the old
  // conversation and must not fill the new one.
  gPlayerData.customerChat = CustomerTicket{.id = 5};  // the account has changed
  Settle();
  EXPECT_TRUE(gPlayerData.customerChatMsg.empty());
  RequestCustomerChatById();
  // Here the ticket is gone altogether when the answer arrives, so its handler can't count on
  // there being one.
  gPlayerData.customerChat.reset();  // to one without a ticket
  Settle();
  EXPECT_TRUE(gPlayerData.customerChatMsg.empty());
}

TEST_F(ServicesTest, PushSwitchesKeepWhatTheReplyLacks) {
  gPlayerData.pushSwithList = {{1, 1}, {2, 1}};
  server.Reply<PushSwitchRequest>({{{2, 0}, {3, 1}}});
  OpenPushSwitch();
  Settle();
  // The reply is merged by key: 1 stays, 2 is overwritten and 3 is added.
  EXPECT_EQ(gPlayerData.pushSwithList, (std::map<std::int64_t, int>{{1, 1}, {2, 0}, {3, 1}}));
  SetPushSwitch({{4, 1}});
  // Only the switches passed in are sent, not the whole merged list.
  EXPECT_EQ(server.Sent<SetPushSwitchRequest>()[0].all, (std::map<std::int64_t, int>{{4, 1}}));
}

TEST_F(ServicesTest, ReportsOfWhatIsShown) {
  RequestUIParam(301);
  RequestUIParam(350, "Remake");
  const auto sent = server.Sent<ShownUIRequest>();
  EXPECT_EQ(sent[0].uiId, "301");
  // Without a parameter the field is absent, not an empty text.
  EXPECT_FALSE(sent[0].uiParam);
  EXPECT_EQ(sent[1].uiParam, "Remake");
  EXPECT_FALSE(host::IsBusy());
}

TEST_F(ServicesTest, OneEditionHasAnAgeNotice) {
  ClientVersion.publisherName = "vantor_overseas";
  OpenAgeWarningView();
  EXPECT_FALSE(IsOpen("age_warning"));
  // The publisher alone wasn't enough; the notice appears once the channel matches too.
  ClientVersion.channelName = "dirune";
  OpenAgeWarningView();
  EXPECT_TRUE(IsOpen("age_warning"));
}

}  // namespace
