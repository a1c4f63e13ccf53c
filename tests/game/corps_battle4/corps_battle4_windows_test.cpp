#include "game/battle/replays.h"
#include "game/corps_battle4/corps_battle4_messages.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

class ScrumWarWindowsTest : public GameTest {
 protected:
  ScrumWarWindowsTest() {
    Config("ct_activity_corps_scrum_map", "id,point_name,show_pos\n1,loc_mill,\"3,4\"");
    Login();
  }
};

TEST_F(ScrumWarWindowsTest, TheRecordTellsTheFightsFromThePlayersSide) {
  DataPlayer.id = 77;
  BattleReportRecord fight{.reportId = 9, .pointId = 1, .win = true, .leaveMsg = LeaveMessageRecord{"Thanks!"}};
  fight.attacker.player =
      MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = 50, .name = "Foe", .serverId = 12});
  fight.attacker.alliance = MakeRef<AllianceSimpleRecord>(AllianceSimpleRecord{.name = "Secret"});
  fight.defender.player = MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = 77, .name = "I"});
  BattleReportRecord halfKnown{.reportId = 10, .pointId = 1};
  server.On<ScrumWarReportRequest>([&](const ScrumWarReportRequest& request) {
    ScrumWarReportReply reply{.type = "scrum_war_view"};
    if (request.type == 1) reply = {.type = "scrum_war_report", .report = {fight, halfKnown}};
    if (request.type == 2) reply = {.type = "scrum_war_log"};
    return reply;
  });
  const auto window = Open(1203);
  EXPECT_EQ(window->root->getSkin(), "overview");
  Tap("tag", "2");
  EXPECT_EQ(window->root->getSkin(), "empty");
  Settle();
  EXPECT_EQ(window->root->getSkin(), "report");
  const auto list = ListIn(window->root->At("slider2"));
  const auto row = list->ShowRow(0);
  EXPECT_EQ(row->getSkin(), "fail");
  EXPECT_EQ(row->At("title_label")->getString().find("loc_mill{C=#83FF31}(x:3, y:4)   {C=#ffffff}"), 0u);
  EXPECT_EQ(row->At("corps_label1")->getString().find("Secret"), std::string::npos);
  EXPECT_EQ(row->At("leave_word_anim")->getSkin(), "unread1");
  Tap(row->At("leave_word_anim/read_btn"));
  EXPECT_EQ(row->At("leave_word_anim")->getSkin(), "read1");
  EXPECT_FALSE(list->ShowRow(1)->At("fight_anim")->isVisible());
  Tap("tag", "3");
  Settle();
  EXPECT_EQ(window->root->getSkin(), "empty");
}

}  // namespace
