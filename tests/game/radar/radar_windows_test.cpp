/*
 * Opens the radar window, the task window and the map tip on a fake server and checks what they
 * show, send and close. The fixture clears the shared map and radar data and writes small config
 * tables; a test then hands records to ArdarUpdateData, opens a window and taps in it. What a
 * reply changes is looked at after Settle. Time is host::clocks.serverTime in milliseconds, which
 * moves on with Run or by hand.
 */
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/timeutils.h"
#include "game/guide/scenes.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/radar/radar_messages.h"
#include "game/radar/windows/window_1022_slg_radar_task_goto.h"
#include "game/radar/windows/window_1023_radar_map_tip.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "tests/game/slg/map_fixture.h"

namespace {

constexpr int kRadar = 1021, kTask = 1022, kBuyEnergy = 628;

class RadarWindowsTest : public MapTest {
 protected:
  RadarWindowsTest() {
    ClearSLGData();
    ArdarClearData();
    // Two tasks come per 3600 seconds, and level 1 needs 200 experience; the checks for "01:00:00"
    // and "50/200" rest on these numbers.
    Config(
        "ct_radar",
        "id,upgrade_exp,refresh_time,recover_task_num,save_task_num,show_task_num\n1,200,3600,2,5,4\n2,-1,3600,2,5,4");
    // For the rows here id and type are equal, so a task made with configId 4 is also of type 4.
    Config("ct_radar_task",
           "id,type,task_name,task_building,item_reward\n1,1,call,0,\n2,2,gold,1,\"1,50|1001,2\"\n4,4,wolves,1,\n"
           "5,5,fort,1,\n6,6,raiders,1,");
    Config("ct_radar_type",
           "id,cost_power,task_count,button_desc\n1,10,1,help\n2,0,1,go\n4,10,1,go\n5,10,1,go\n6,10,1,go");
    Config("ct_slg_config", "id,value\n445,1");
    Config("ct_slg_resource", "id,model\n1,gold.ani");
    Config("ct_slg_monster", "id,ui_model\n1,wolf.png");
    gRadarData.selfPoint = {50, 50};
  }

  static Ref<RadarTaskRecord> Task(std::int64_t id, std::int64_t configId, TilePoint point = {60, 40},
                                   bool isCompleted = false) {
    return MakeRef(RadarTaskRecord{.taskId = id, .configId = configId, .isCompleted = isCompleted, .point = point});
  }
  // refreshTime is now, so the next lot is a full refresh_time away, 3600 seconds.
  static Ref<RadarRecord> Radar(std::vector<Ref<RadarTaskRecord>> tasks, int stashNum = 4, int level = 1) {
    return MakeRef(RadarRecord{
        .level = level,
        .exp = 50,
        .stashNum = stashNum,
        .refreshTime = host::clocks.serverTime,
        .tasks = std::move(tasks)});
  }
  Ref<Node> Icons() const { return Window(kRadar)->root->At("city_node"); }
  std::string Line() {
    Step();
    return LabelOf(Window(kRadar), "tips_label");
  }
};

}  // namespace

TEST_F(RadarWindowsTest, EachTaskStandsOnItsSide) {
  EnterScene();
  // The sides don't follow x alone: {50, 60} differs from selfPoint in y only and is still
  // expected on the left and below, while {60, 40} goes right and up.
  const struct {
    TilePoint point;
    bool isRight, isUp;
  } cases[] = {{{60, 50}, true, true}, {{40, 50}, false, true}, {{50, 60}, false, false}, {{60, 40}, true, true}};
  std::vector<Ref<RadarTaskRecord>> tasks;
  // Ids run from 1 in the order of the cases, so child i can be compared with case i below.
  for (const auto& [point, isRight, isUp] : cases) tasks.push_back(Task(Count(tasks) + 1, 2, point));
  ArdarUpdateData(Radar(tasks));
  Open(kRadar);
  std::vector<Point> places;
  for (int i = 0; i < 4; ++i) {
    const Point place = Icons()->getChildren().at(i)->getPosition();
    EXPECT_EQ(place.x > 0, cases[i].isRight) << i;
    EXPECT_GE(place.y, cases[i].isUp ? 0 : -90) << i;
    EXPECT_LE(place.y, cases[i].isUp ? 80 : 0) << i;
    EXPECT_GE(std::abs(place.x), 100) << i;
    EXPECT_LE(std::abs(place.x), 270) << i;
    places.push_back(place);
  }
  // Finished tasks come to the front when the radar opens, always in their places.
  ArdarUpdateTaskData({Task(1, 2, {60, 50}, true)});
  // The open window keeps the order of its icons, so task 1 is still the first child. After
  // reopening it is the last child, which is drawn on top.
  EXPECT_EQ(Icons()->getChildren().at(0)->getPosition(), places[0]);
  WindowManager.CloseWindow(kRadar);
  Open(kRadar);
  EXPECT_EQ(Icons()->getChildren().back()->getPosition(), places[0]);
  ArdarUpdateData(Radar({Task(2, 2)}));
  EXPECT_EQ(Icons()->getChildren().size(), 1u);
}

TEST_F(RadarWindowsTest, ATaskIsClaimedOrExplained) {
  EnterScene();
  ArdarUpdateData(Radar({Task(1, 2, {60, 40}, true), Task(2, 2)}));
  // The reply lacks the claimed task and brings a stash of 5, equal to save_task_num, with which
  // the line is expected to tell of a full radar.
  server.Reply<RadarRewardRequest>({.radar = Radar({Task(2, 2)}, 5)});
  Open(kRadar);
  EXPECT_EQ(LabelOf(Window(kRadar), "exp_anim/exp_label"), "50/200");
  const auto tap = [this](int child) { Tap(ButtonAt(Icons()->getChildren().at(child), "icon")); };
  tap(1);  // the finished one lies above
  EXPECT_FALSE(IsOpen(kTask));
  Settle();
  EXPECT_EQ(Icons()->getChildren().size(), 1u);
  EXPECT_EQ(Line(), "loc_radar_tips_task_max");
  tap(0);
  EXPECT_EQ(LabelOf(Window(kTask), "title/title_label"), "gold");
}

TEST_F(RadarWindowsTest, TheLineTellsWhenTasksCome) {
  EnterScene();
  Text("loc_radar_recover_num", "{1} in {0}");
  Text("loc_radar_recover_max", "all {0}");
  ArdarUpdateData(Radar({Task(1, 2), Task(2, 2)}));  // room for three: they come in two lots
  Open(kRadar);
  // Three tasks at two per lot need two lots: the first is due after 3600 seconds, and the radar
  // is full after 2 * 3600 = 7200.
  EXPECT_EQ(Line(), "2 in 01:00:00");
  Run(4.1);
  const CalendarDate end = timeutils::TimeStampToDate(gRadarData.radar->refreshTime / 1000 + 7200);
  const std::string line = Line();
  EXPECT_EQ(line.substr(0, 8), "all " + ToText(end.year));
  EXPECT_EQ(line.substr(16, 2), (end.hour < 10 ? "0" : "") + ToText(end.hour));
  // When they are due, the server is asked.
  server.On<RadarInfoRequest>([](const auto&) { return RadarInfoReply{.radar = Radar({Task(1, 2), Task(2, 2)})}; });
  server.Hold<RadarInfoRequest>();
  // 7300 seconds are past both lots. While the reply is held back, the countdown must stay at zero
  // and not go negative.
  host::clocks.serverTime += 7'300'000;  // nothing has come
  EXPECT_EQ(Line(), "2 in 00:00:00");
  server.Release<RadarInfoRequest>();
  Settle();
  EXPECT_EQ(Line(), "2 in 01:00:00");
}

TEST_F(RadarWindowsTest, AllCallsForHelpAreAnsweredAtOnce) {
  server.On<RadarStartTaskRequest>([](const RadarStartTaskRequest&) { return RadarTaskReply(); });
  const auto doing = Task(3, 1);
  doing->isDoing = true;
  // Of these five, 1 and 2 can be sent: 3 is under way, 4 is finished and 5 is of another type.
  // That costs 2 * 10 = 20 energy, one more than the 19 there are, so the window for buying energy
  // opens and the radar stays.
  const auto tasks = {Task(1, 1), Task(2, 1), doing, Task(4, 1, {60, 40}, true), Task(5, 2)};
  snapshot.energy = SLGEnergy{.value = 19, .maxValue = 100};
  EnterMap("kvk");
  gRadarData.selfPoint = {50, 50};
  ArdarUpdateData(Radar(tasks));
  Open(kRadar);
  Tap("help");
  EXPECT_TRUE(IsOpen(kBuyEnergy));
  EXPECT_TRUE(IsOpen(kRadar));
  WindowManager.CloseWindow(kBuyEnergy);

  snapshot.energy->value = 20;
  EnterScene();
  gSLGData.energyData = snapshot.energy;
  Open(kRadar);
  Tap("help");
  EXPECT_FALSE(IsOpen(kRadar));
  Settle();
  EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_SLG_KVK);
  const auto sent = server.Sent<RadarStartTaskRequest>();
  ASSERT_EQ(sent.size(), 2u);
  // The order of sending is left open: 1 + 2 is 3 either way.
  EXPECT_EQ(sent[0].taskId + sent[1].taskId, 3);

  ArdarUpdateData(Radar({Task(5, 2)}));
  Open(kRadar);
  EXPECT_FALSE(Window(kRadar)->root->At("help")->isVisible());
}

TEST_F(RadarWindowsTest, SpecialUnitsAreListedAndTheCannonIsShown) {
  Text("loc_slg_map_coordinate", "{0},{1}");
  Text("loc_slg_refresh_countdown", "next {0}");
  EnterMap("kvk");
  // The timing is a start in milliseconds and a duration in seconds, so after Run(10) there are 60
  // - 10 = 50 seconds left.
  RadarUnitDetails cannon{.type = 3, .cfgId = 1, .curCount = 1, .timing = {host::clocks.serverTime, 60}};
  cannon.point = TilePoint{120, 45};
  const RadarUnitDetails box{.type = 1, .cfgId = 1, .curCount = 2, .timing = {host::clocks.serverTime, 60}};
  ArdarUpdateUnitDetails({MakeRef<RadarUnitDetails>(cannon), MakeRef<RadarUnitDetails>(box)});
  EXPECT_TRUE(gRadarData.unitDetailsBubble);
  const auto list = ListIn(Open(kRadar)->root->At("slider"));
  EXPECT_FALSE(gRadarData.unitDetailsBubble);
  EXPECT_EQ(list->GetItem(0)->At("number_label")->getString(), "120,45");
  EXPECT_EQ(list->GetItem(1)->At("number_label")->getString(), "2/0");
  Run(10);
  EXPECT_EQ(list->GetItem(1)->At("time_label")->getString(), "next 00:00:50");
  Tap(ButtonAt(list->GetItem(1), "icon"));
  EXPECT_TRUE(IsOpen(kRadar));
  // Drops the events counted so far, so that the one camera move found below belongs to the tap on
  // the cannon.
  Forget();
  Tap(ButtonAt(list->GetItem(0), "icon"));
  EXPECT_FALSE(IsOpen(kRadar));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_move_camera_to_tile), 1);
}

TEST_F(RadarWindowsTest, ATaskLeadsToItsGoal) {
  std::vector<TilePoint> goals;
  // goals is captured by reference, so the listener has to be stopped before the test returns.
  const auto listener = EventManager.Listen(EVENT_TYPE::e_event_type_slg_search_guild, [&](const Event& event) {
    goals.push_back(ReadParam<SLGSearchGuildParam>(event.tableAddress)->pos);
  });
  server.On<RadarGotoTaskRequest>([](const RadarGotoTaskRequest& request) {
    return RadarTaskReply{{Task(request.taskId, request.taskId, {7, 8})}};
  });
  server.On<SLGSearchRequest>([](const SLGSearchRequest& request) {
    // The type asked for comes back as x, so a goal tells which search was sent: {0, 2} for task 4
    // and {1, 2} for task 5.
    return SLGPosReply{.pos = TilePoint{request.type, 2}};
  });
  EnterMap("union");
  EnterScene();
  // Tasks 2 and 6 lead to the point in the reply to their own request, {7, 8}; 4 and 5 lead to
  // what the search finds.
  const struct {
    std::int64_t task;
    const char* skin;
    TilePoint goal;
  } cases[] = {{2, "skin2", {7, 8}}, {4, "skin1", {0, 2}}, {5, "skin1", {1, 2}}, {6, "skin1", {7, 8}}};
  for (const auto& [taskId, skin, goal] : cases) {
    ArdarUpdateData(Radar({Task(taskId, taskId)}));
    Open(kRadar);
    const auto window = Open(RadarTaskGotoParam{ArdarGetTaskDataByTaskId(taskId)});
    EXPECT_EQ(window->root->getSkin(), skin);
    EXPECT_EQ(window->root->At("npc_icon")->isVisible(), taskId != 2);
    // A refused request must leave the window open, so that the player can confirm again. The
    // handler is then set anew in place of the refusal.
    server.Refuse<RadarGotoTaskRequest>();
    Tap("confirm");
    Settle();
    EXPECT_TRUE(IsOpen(kTask));
    server.On<RadarGotoTaskRequest>([](const RadarGotoTaskRequest& request) {
      return RadarTaskReply{{Task(request.taskId, request.taskId, {7, 8})}};
    });
    Tap("confirm");
    Settle();
    EXPECT_FALSE(IsOpen(kTask));
    EXPECT_FALSE(IsOpen(kRadar));
    // Ends the test when nothing was posted, because back() on an empty vector is undefined.
    ASSERT_FALSE(goals.empty());
    EXPECT_EQ(goals.back(), goal);
    EXPECT_TRUE(IsOnSLGMap());  // from the second task on he is there already
  }
  // Eight taps on confirm make four goals, so the refused ones posted none.
  EXPECT_EQ(goals.size(), 4u);
  EventManager.StopListening(listener);
}

TEST_F(RadarWindowsTest, ATaskTellsWhatItBringsAndHowLongItStays) {
  EnterScene();
  Config("ct_item", "id\n1001");
  const auto task = Task(2, 2);
  task->lifeTiming = ServerTiming{host::clocks.serverTime, 60};
  const auto window = Open(RadarTaskGotoParam{task});
  EXPECT_EQ(window->root->At("building_anim")->getFile(), "gold.ani");
  // The reward "1,50|1001,2" has two entries, which make two rows.
  EXPECT_EQ(ListIn(window->root->At("slider"))->GetRowCount(), 2);
  // 60 - 1.5 = 58.5 seconds are left, shown rounded down.
  Run(1.5);
  EXPECT_EQ(LabelOf(window, "time_label"), "{T=rich/btn_consume_09_time.png}00:00:58");
  Run(60);
  EXPECT_EQ(LabelOf(window, "time_label"), "");
  task->lifeTiming->duration = -1;  // for ever
  Run(1.5);
  EXPECT_EQ(LabelOf(window, "time_label"), "");

  const auto help = Task(1, 1);
  help->friend_ = MakeRef(PlayerSimpleRecord{.name = "Ben", .baseLevel = 3, .nation = 2});
  const auto friendWindow = Open(RadarTaskGotoParam{help});
  EXPECT_EQ(LabelOf(friendWindow, "player_name_label"), "Ben");
  EXPECT_EQ(friendWindow->root->At("building_anim")->getFile(), "slg_map_city_deu1.ani");
}

TEST_F(RadarWindowsTest, TheBubbleOverOthersGoalsGoesWithAnyTouch) {
  EnterScene();
  const auto bubble = Open(RadarMapTipParam{{200, 150}});
  // The bubble's origin must land on the given point in world coordinates. The touch below hits
  // that same point and closes the bubble all the same.
  EXPECT_EQ(bubble->root->convertToWorldSpace({}), (Point{200, 150}));
  host::TouchPoint({200, 150});
  EXPECT_FALSE(IsOpen("radar_map_tip"));
}
