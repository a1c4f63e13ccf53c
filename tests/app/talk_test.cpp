// Chat and mail as a person uses them in the program.
#include <gtest/gtest.h>

#include "app/client.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/window_717_corps_recommend.h"
#include "game/items/items.h"
#include "game/mail/data_mail.h"
#include "game/startup/bootstrap.h"
#include "host/call.h"
#include "host/host.h"
#include "host/ui/window.h"

namespace {

// Unlike SampleGameTest, this fixture leaves the start to each test, because one of them needs
// StartSampleGame(true). A test has to start the game before it calls Play, and the destructor
// then takes it down.
struct TalkTest : testing::Test {
  ~TalkTest() override {
    EXPECT_TRUE(host::failures.empty());
    host::Reset();
    bootstrap::Exit();
  }

  struct Step {
    const char *line, *shown;
  };
  // Runs the lines in order with one client. It checks only that the expected text occurs
  // somewhere in the answer and ignores whether the line was refused, so refusals can be listed
  // like any other step. The game outlives the client, which lets a test call Play again and go on
  // from where it was.
  static void Play(const std::vector<Step>& steps) {
    Client client;
    for (const auto& [line, shown] : steps) {
      const Client::Result result = client.Execute(line);
      EXPECT_NE(result.text.find(shown), std::string::npos) << line << "\n" << result.text;
    }
  }
};

TEST_F(TalkTest, PeopleAnswerUnlessTheyAreBlocked) {
  ASSERT_EQ(StartSampleGame(), "");
  // The order matters: Cleo answers before she is blocked, and the second block has to be
  // recognised as a repetition.
  Play({{"chat", "2001 Ben: 1 new"},
        {"chat world Hello there", "World chat opens at level 15"},
        {"chat 2002 Hello there", "Alex: Hello there\nCleo: Good to hear from you"},
        {"login", ""},
        {"chat", "2002 Cleo (away): 0 new"},
        {"chat 2001 Yes, I do", "Do you still need steel?\nAlex: Yes, I do\nBen: Good to hear"},
        {"chat block 2002", "You no longer hear from Cleo"},
        {"chat 2002 Still there?", "Alex: Still there?"},
        {"chat block 2002", "Cleo is blocked already"}});
}

TEST_F(TalkTest, RewardsAreClaimedOnBothSides) {
  ASSERT_EQ(StartSampleGame(), "");
  // Claiming without a number leaves mail 3 alone, as its link has to be opened first. The final
  // delete empties the box only because that reward, too, has been claimed by then.
  Play({{"mail", "2 A gift for your patience (new), with a reward"},
        {"mail read 4", "We attack on Saturday."},
        {"mail delete 2", "Claim its reward before you delete this mail."},
        {"mail claim", "--- 203 custom_reward ---"},
        {"mail claim", "no reward is waiting, or its link has to be opened first"},
        {"mail claim 2", "it holds no reward"},
        {"mail claim 3", "first open its link"},
        {"mail link 3", "(opened)"},
        {"mail claim 3", "5-minute speed-up"},
        {"mail delete", "You have no mail."}});
  // Compares the count the game shows with the sample world's own, item by item, so that a reward
  // booked on one side only is noticed.
  for (const auto& [item, count] : sampleItems) EXPECT_EQ(GetItemNum(item), count) << item;
}

TEST_F(TalkTest, EachBoxShowsWhatItHasBrought) {
  ASSERT_EQ(StartSampleGame(), "");
  // The type is added to 770 so that each box's reward can be told apart in the answer: types 1
  // and 2 give the 771 and 772 looked for below.
  for (const int type : {MailType::system, MailType::alliance}) {
    SendSampleMail(type, {.templateId = 2,
                          .awardStatus = MailAwardStatus::waiting,
                          .award = {.resources = {{TRBResourceType::DIAMOND, 770 + type}}}});
  }
  Client client;
  client.Execute("login");
  const std::string shown = client.Execute("mail claim").text;
  for (const char* count : {"771", "772"}) EXPECT_NE(shown.find(count), std::string::npos) << shown;
}

TEST_F(TalkTest, AReportLeadsToItsReplayAndBack) {
  ASSERT_EQ(StartSampleGame(), "");
  // Each tap needs the window that the step before has opened. The wait plays frames until the
  // replay is over and the list of reports is back.
  Play({{"open 210 mailType=3", "Lost to [North.."},
        {"tap youjian @2", "Round 1  Victory  [player 1]  Marshal Reed"},
        {"tap specifics", "[bofang]"},
        {"tap bofang", "replay"},
        {"wait 6", "Defence lost  2025/12/31  envelope (select)"}});
}

TEST_F(TalkTest, AFoughtChallengeTellsWhoHasWon) {
  ASSERT_EQ(StartSampleGame(), "");
  // The window is opened a second time after the battle, because the winner and the replay are
  // looked for in what it shows then.
  Play({{"open 322", ""},
        {"tap Alliance", "Challenge"},
        {"tap kaizhan", "Line-up"},
        {"tap kaishi", ""},
        {"battle win", "Victory"},
        {"tap queren", ""},
        {"open 322", ""},
        {"tap Alliance", "Alex has won"},
        {"tap huifang", "replay"}});
}

TEST_F(TalkTest, ANewPlayerIsInvitedToAnAllianceOnceHeMayJoinOne) {
  ASSERT_EQ(StartSampleGame(true), "");
  Play({{"tap nation 2", ""},
        {"tap normalBtn", ""},
        {"tap yes", "main city"},
        {"!mail accept 4", "there is no mail 4"}});
  // Sent as a request, past the checks of the terminal. He doesn't qualify yet, so he must end up
  // without an alliance, and no window may recommend one.
  RequestJoinCorps(kIronWolves);  // as from the leaderboards
  RequestCorpsRecommend();
  EXPECT_TRUE(host::Settle());
  EXPECT_FALSE(IsHasCorps());
  EXPECT_FALSE(WindowManager.IsWindowShow(CorpsRecommendParam::kWindow));
  // Only the finished upgrade makes the invitation valid: the mail that was unknown a moment ago
  // can now be accepted, but just once.
  Play({{"!city upgrade 1", "being upgraded"},
        {"!city finish 1", "Headquarters, level 2"},
        {"!mail accept 4", "You have joined Northern Guard"},
        {"!mail accept 4", "it isn't waiting for an answer"},
        {"!mail", "5 Your first alliance (new), with a reward"}});
}

}  // namespace
