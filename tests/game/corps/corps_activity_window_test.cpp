/*
 * Tests the window that lists an alliance's activities, from the server's reply to the words in
 * its rows. Make builds a record, OpenHub puts a list of records into the reply, requests it and
 * opens the window, and ReadRows and ReadState turn the drawn rows back into strings. Activities
 * that have begun stand under the first bar, coming ones under the second. The tables in the
 * constructor supply the limits seen in the expected texts, and times are set relative to kNow,
 * where the server clock starts.
 */
#include <limits>

#include "game/activity/event_records.h"
#include "game/common/layout_parts.h"
#include "game/corps/corps_messages.h"
#include "game/corps/corps_services.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/player/data_player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kNow = 1'767'268'800;  // seconds, noon
using Texts = std::vector<std::string>;
using Activity = Ref<AllianceActivityRecord>;

// Holds the config, the list that the server will answer with, and the helpers that read the
// window.
class CorpsActivityWindowTest : public GameTest {
 protected:
  CorpsActivityWindowTest() {
    // The first activity alone has rewards, items 50 and 51, and the fifth alone is of type 2.
    Config("ct_corps_activity",
           "ID,type,name,pic,module_id,rewards\n1,1,legion,1.png,0,\"50,51\"\n2,1,maze,,0,\n3,1,cards,,0,\n"
           "4,1,scrum,,0,\n5,2,artillery,,0,\n9,1,fair,,0,");
    Config("ct_item", "id\n50\n51");
    Config("ct_corps_config", "id,value\n46,20\n58,3\n59,5");
    Config("ct_corps_war_point", "id,position\n1,1\n2,1\n3,1\n4,2");
    Config("ct_activity_config", "id,para\n59,100");
    Config("ct_battle_config", "id,value\n260,6\n261,12\n262,100\n263,20");
    // The final 9 is the server day on which events open; the last test tries days 1 and 9.
    Config("ct_function_unlock",
           "ID,open,unlock,unlock_para\n" + std::to_string(FUNC_UNLOCK_TYPE::activity) + ",1,2,9");
    for (const char* key : {"tips_1", "tips_2", "tips_4", "tips_6"}) {
      Text("loc_corps_activity_" + std::string(key), std::string(key) + " {0}/{1}");
    }
    Text("loc_corps_activity_tips_5", "rank {0}");
    // The fourth value is written before the third: the points to come, then the time until then.
    Text("loc_maze_act_power", "{0}/{1} +{3} {2}");
    Text("loc_maze_act_power_max", "{0}/{1}");
    Text("loc_maze_atk_power", "{0}/{1} +{3} {2}");
    Text("loc_maze_atk_power_max", "{0}/{1}");
    Text("loc_maze_unlock_countdown", "in {0}");
    // The clock counts milliseconds, kNow seconds.
    host::clocks.serverTime = kNow * 1000;
    EnterScene();
    ClearCorpsData();
    SetCorpsInfo(MakeRef(AllianceRecord{.id = 500}));
    // The handler reads the member when a request arrives, so a test can change the list between
    // two requests.
    server.On<CorpsActivityRequest>([this](const CorpsActivityRequest&) { return CorpsActivityReply{activities}; });
    Forget();
  }

  static Activity Make(std::int64_t id, std::int64_t start = kNow) {
    const auto activity = MakeRef<AllianceActivityRecord>();
    activity->id = id;
    // The 60 seconds do not end an activity's stay in the list: one that began 99 hours ago is
    // still shown as open below.
    activity->openTiming = ServerTiming{.startTime = start * 1000, .duration = 60};
    return activity;
  }
  // As the alliance's window opens it: with a fresh list.
  Ref<WindowBase> OpenHub(std::vector<Activity> list) {
    activities = std::move(list);
    RequestCorpsActivity(1);
    // The reply has to be in before the window opens, or it would start from the old list.
    Settle();
    return Open("corps_activity");
  }
  static Ref<GUIScrollSlider> RowsOf(const Ref<WindowBase>& window) { return ListIn(window->root->At("slider")); }
  // The bars' names and the names of a row's activities.
  static Texts ReadRows(const Ref<WindowBase>& window) {
    Texts rows;
    for (int i = 0; i < RowsOf(window)->GetRowCount(); ++i) {
      const auto row = RowsOf(window)->ShowRow(i);
      std::string text;
      // A row holds up to two activities; the second cell is hidden when their number is odd.
      for (const char* cell : {"res_anim1", "res_anim2"}) {
        if (row->At(cell)->isVisible()) text += row->At(cell)->At("name_label1")->getString() + " ";
      }
      // The animation tells the two kinds of rows apart: "res" for activities, otherwise a bar
      // with a title.
      rows.push_back(row->getCurrentAnimation() == "res" ? text : row->At("title_anim/name_label")->getString());
    }
    return rows;
  }
  // The state of the first activity that is open.
  std::string ReadState(const Activity& activity) {
    // Row 0 is the bar, so row 1 holds the activity. The result reads "skin: text", with " | " and
    // a second text if that label is not empty.
    const auto cell = RowsOf(OpenHub({activity}))->ShowRow(1)->At("res_anim1");
    const std::string second = cell->At("name_label3")->getString();
    return cell->getSkin() + ": " + cell->At("name_label2")->getString() + (second.empty() ? "" : " | " + second);
  }

  std::vector<Activity> activities;
};

TEST_F(CorpsActivityWindowTest, ActivitiesStandUnderTheirBars) {
  // No texts are set for these two keys, so the window shows the keys themselves.
  const std::string open = "loc_invasion_button_type_1", coming = "loc_kvk_building_status_1";
  // Both bars stay even when nothing stands under them.
  EXPECT_EQ(ReadRows(OpenHub({})), (Texts{open, coming}));
  const auto endless = Make(5);
  // Neither its type 2 nor the missing timing may bring this one into the list.
  endless->openTiming.reset();
  const auto window = OpenHub({Make(3, kNow + 2 * kHour), Make(4), Make(1, kNow + kHour), Make(9, kNow - 99 * kHour),
                               Make(2, kNow - kHour), endless});
  // The open ones keep the order of the reply: 4, 9, 2. Among the coming ones the first, due in
  // one hour, stands before the third, due in two, although the reply has them the other way
  // round.
  const Texts rows{open, "scrum fair ", "maze ", coming, "legion cards "};
  EXPECT_EQ(ReadRows(window), rows);
  const auto tapBar = [&](int row) { Tap(RowsOf(window)->ShowRow(row)->At("title_btn")); };
  // A tap folds what stands under a bar, and the next tap unfolds it. The rows below move up and
  // down with it.
  tapBar(0);
  EXPECT_EQ(ReadRows(window), (Texts{open, coming, "legion cards "}));
  tapBar(1);
  EXPECT_EQ(ReadRows(window), (Texts{open, coming}));
  tapBar(0);
  // With the first bar unfolded again, the second has moved from row 1 to row 3.
  tapBar(3);
  EXPECT_EQ(ReadRows(window), rows);

  // The second cell of this row is "cards", which starts in two hours. A tap on it tells the time
  // left and leaves the window open.
  Tap(ButtonAt(RowsOf(window)->ShowRow(4), "res", "2"));
  EXPECT_EQ(Messages(), Texts{"in 02:00:00"});
  EXPECT_TRUE(IsOpen("corps_activity"));
  const auto strip = ListIn(RowsOf(window)->ShowRow(4)->At("res_anim1/slider_reward"));
  // One cell for each of the two reward items of the first activity.
  EXPECT_EQ(strip->GetRowCount(), 2);
}

TEST_F(CorpsActivityWindowTest, AWarTellsHowItStands) {
  // Each of these three helpers fills the detail record of its own war and leaves the others
  // empty.
  const auto ava = [](AvaWarState state) {
    const auto activity = Make(1);
    activity->avaWar = MakeRef<AvaWarState>(std::move(state));
    return activity;
  };
  // The start matters here: a war that began now has a limit of 3, one that began a day ago has 5.
  // These are rows 58 and 59 of ct_corps_config.
  const auto cards = [](TableWarActivityRecord state, std::int64_t start = kNow) {
    const auto activity = Make(3, start);
    activity->tableWar = MakeRef<TableWarActivityRecord>(std::move(state));
    return activity;
  };
  const auto scrum = [](ScrumWarActivityRecord state) {
    const auto activity = Make(4);
    activity->scrumWar = MakeRef<ScrumWarActivityRecord>(std::move(state));
    return activity;
  };
  const std::string member = "skin1: loc_corps_table_member_tips_", tips = "skin1: loc_corps_activity_tips_";
  // While a war is being prepared, the text depends on whether the applied flag is set. Once it
  // runs without a match, it is tips_15 for those who applied and member tip 3 for the rest. With
  // a match, a player who takes no part sees tips_16, and one who does sees the progress, or
  // tips_3 when the war is over. An activity without a detail record shows no text.
  const struct {
    Activity activity;
    std::string state;
  } cases[] = {
      {Make(1), "skin1: "},
      {ava({.state = 0, .applied = true}), "skin1: "},
      {ava({.state = 1, .isCombatant = true}), "skin1: "},
      {ava({.state = 2, .applied = true}), member + "2"},
      {ava({.state = 2}), member + "1"},
      {ava({.state = 3, .applied = true}), member + "4"},
      {ava({.state = 3}), member + "3"},
      {ava({.state = 4, .pointNum = 1, .matchResult = true, .isCombatant = true}), "skin1: tips_1 1/2"},
      {ava({.state = 6, .matchResult = true, .isCombatant = true, .value = 8}), "skin1: tips_2 8/20"},
      {ava({.state = 7, .matchResult = true, .isCombatant = true}), tips + "3"},
      {ava({.state = 5, .applied = true, .matchResult = true}), tips + "16"},
      {ava({.state = 5, .isCombatant = true}), member + "3"},
      {ava({.state = 7, .applied = true, .isCombatant = true}), tips + "15"},
      {cards({.stage = 1, .applied = true}), member + "2"},
      {cards({.stage = 2}), member + "3"},
      {cards({.stage = 3, .remainTimes = 2, .matchResult = true, .participant = true}), "skin1: tips_4 2/3"},
      {cards({.stage = 3, .remainTimes = 2, .matchResult = true, .participant = true}, kNow - kDay),
       "skin1: tips_4 2/5"},
      {cards({.stage = 4, .matchResult = true, .participant = true}), tips + "3"},
      {cards({.stage = 3, .applied = true, .participant = true}), tips + "15"},
      {scrum({.state = "APPLYING"}), member + "1"},
      {scrum({.state = "MATCHING", .applied = true}), member + "4"},
      {scrum({.state = "FIGHTING", .matchResult = true, .combatant = true, .rank = 2, .energy = 40}),
       "skin2: rank 2 | tips_6 40/100"},
      {scrum({.state = "FIGHTING", .matchResult = true}), tips + "16"},
      {scrum({.state = "FINISHED", .matchResult = true, .combatant = true}), tips + "3"},
      {scrum({.state = "READY", .combatant = true}), member + "3"},
      {Make(9), "skin1: "},
  };
  for (const auto& entry : cases) EXPECT_EQ(ReadState(entry.activity), entry.state) << entry.activity->id;
}

TEST_F(CorpsActivityWindowTest, PointsOfTheMazeComeBack) {
  const auto maze = Make(2);
  // A point comes back every 360 seconds. After 370 seconds 97 has become 98, and the next is due
  // in 2 * 360 - 370 = 350 seconds, or 00:05:50.
  maze->alliMaze = MakeRef(MazeState{
      .state = "RUNNING", .moveValue = 97, .moveLastCd = kNow - 370, .atkValue = 20, .attackCd = kNow - 9999});
  const auto window = OpenHub({maze});
  const auto cell = RowsOf(window)->ShowRow(1)->At("res_anim1");
  const auto moves = [&] { return cell->At("name_label2")->getString(); };
  EXPECT_EQ(cell->getSkin(), "skin2");
  // Full points show no countdown, however old the last attack is.
  EXPECT_EQ(cell->At("name_label3")->getString(), "20/20");
  EXPECT_EQ(moves(), "98/100 +1 00:05:50");
  // The 350 seconds bring the next point, and the one second of the run is already off the new
  // 360: 00:05:59.
  host::clocks.serverTime += 350'000;
  Run(1);
  EXPECT_EQ(moves(), "99/100 +1 00:05:59");
  // The stored record moves on with the label, so whoever reads it next gets the same number.
  EXPECT_EQ(GetCorpsActivityByType(1)[0]->alliMaze->moveValue, 99);
  // An hour would bring ten points, but the value stops at the limit of 100.
  host::clocks.serverTime += 3'600'000;
  Run(2);
  EXPECT_EQ(moves(), "100/100");
  EXPECT_EQ(GetCorpsActivityByType(1)[0]->alliMaze->moveValue, 100);
  // Across such a span, adding point by point would take practically for ever, and plain
  // differences would overflow.
  for (const std::int64_t number :
       {std::numeric_limits<std::int64_t>::min(), std::numeric_limits<std::int64_t>::max()}) {
    *maze->alliMaze = {.state = "RUNNING", .moveValue = number, .moveLastCd = number, .attackCd = number};
    EXPECT_EQ(ReadState(maze).substr(0, 5), "skin2");  // in no time
  }
  // The test still shares this record with the list, so changing the state here is enough for the
  // next reply.
  maze->alliMaze->state = "FINISHED";
  EXPECT_EQ(ReadState(maze), "skin1: loc_corps_activity_tips_3");
}

TEST_F(CorpsActivityWindowTest, AComingActivityOpensInFrontOfThePlayer) {
  const auto window = OpenHub({Make(3, kNow + 10)});
  // Row 0 is the empty first bar and row 1 the second, so the coming activity is in row 2.
  EXPECT_EQ(RowsOf(window)->ShowRow(2)->At("res_anim1/unlocked_label")->getString(), "in 00:00:10");
  Forget();
  // Refuses the first request that the window sends when the start is reached, so a second one is
  // needed.
  server.troubles.push_back({.kind = LocalServer::Trouble::kRefuse, .number = 1});
  // Long enough to pass the start after 10 seconds and leave time for another try.
  Run(18);
  EXPECT_EQ(server.CountSent<CorpsActivityRequest>(), 2);  // the first one was refused
  // Now it stands under the first bar, in row 1, and is marked as new.
  const auto cell = RowsOf(window)->ShowRow(1)->At("res_anim1");
  EXPECT_EQ(cell->At("name_label1")->getString(), "cards");
  EXPECT_TRUE(cell->At("new")->isVisible());

  // Whatever repaints the list at that moment, the server is asked how the activity stands.
  OpenHub({Make(3, kNow + 60)});
  Forget();
  // The clock jumps exactly to the start, and the tap on the bar repaints the list before the
  // countdown has run down by itself. The request must still go out, and once.
  host::clocks.serverTime = (kNow + 60) * 1000;
  Tap(RowsOf(window)->ShowRow(0)->At("title_btn"));
  Run(18);
  EXPECT_EQ(server.CountSent<CorpsActivityRequest>(), 1);
}

TEST_F(CorpsActivityWindowTest, AnActivityTakesThePlaceOfTheAlliancesWindows) {
  const struct {
    std::int64_t id;
    // A 0 means that no window opens and both old ones stay. The first activity opens its window
    // even on day 1, the third and fourth lead to 990 when the events are open, and the ninth has
    // no window to go to.
    int serverDay, opened;  // the day opens the events
  } cases[] = {{1, 1, 750}, {3, 1, 0}, {3, 9, 990}, {4, 9, 990}, {9, 9, 0}};
  for (const auto& [id, serverDay, opened] : cases) {
    gPlayerData.zoneDay = serverDay;
    // Lies beneath the list, so the test can tell whether both are closed when the new window
    // opens.
    Open("corps_main");
    Tap(ButtonAt(RowsOf(OpenHub({Make(id)}))->ShowRow(1), "res", "1"));
    Settle();
    EXPECT_EQ(IsOpen("corps_activity"), opened == 0) << id;
    EXPECT_EQ(IsOpen("corps_main"), opened == 0) << id;
    if (opened != 0) {
      EXPECT_TRUE(IsOpen(opened));
      // Clears the way for the next case, which expects its own window.
      WindowManager.CloseWindow(opened);
    }
  }
  // If the request fails, the list has to stay open, since no other window will take its place.
  server.Refuse<CorpsBattleStageRequest>();
  Tap(ButtonAt(RowsOf(OpenHub({Make(1)}))->ShowRow(1), "res", "1"));
  Settle();
  EXPECT_TRUE(IsOpen("corps_activity"));
}

}  // namespace
