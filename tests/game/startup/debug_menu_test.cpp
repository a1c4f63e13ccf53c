// The developers' menu, used as a developer does: groups, rows, and what they ask of the server.
#include "game/startup/debug_menu.h"

#include "game/activity/activity_requests.h"
#include "game/common/enums.h"
#include "game/startup/debug_calendar.h"
#include "game/startup/debug_commands.h"
#include "host/data/player.h"
#include "host/ui/debug_layer.h"
#include "host/ui/scroll_slider.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kMonday = 1'767'571'200;  // 2026-01-05 00:00 UTC

class DebugMenuTest : public GameTest {
 protected:
  // The times asked for are only noted and the clock stays where SetTime put it, so a case can
  // compare the exact text.
  DebugMenuTest() {
    EnterScene();
    GameScriptHandler.SetServerTime = [this](const std::string& text) { times.push_back(text); };
  }

  void SetTime(std::int64_t seconds) { host::clocks.serverTime = seconds * 1000; }

  // Opens groups one after the other, by the text of their entries.
  void Enter(const std::vector<std::string>& path) {
    // Closing first makes each path start at the top group; a menu that is still open keeps the
    // group it is in.
    WindowManager.CloseWindow(WINDOW_TYPE::LAYER_DEBUG_UI);
    Open(WINDOW_TYPE::LAYER_DEBUG_UI);
    for (const std::string& text : path) Press(text);
  }
  Ref<GUIScrollSlider> List() const {
    return RefCast<GUIScrollSlider>(Window(WINDOW_TYPE::LAYER_DEBUG_UI)->root->At("list")->getChildren().at(0));
  }
  std::vector<std::string> Labels() const {
    std::vector<std::string> labels;
    for (int i = 0; i < List()->GetRowCount(); ++i) {
      labels.push_back(List()->ShowRow(i)->At("button1/button/label")->getString());
    }
    return labels;
  }
  // Labels() shows each row in turn, and a row node may be used again for another entry, so the
  // wanted row is shown once more by its index. The text has to match in full. A missing row fails
  // the test but yields an empty node, so the caller doesn't meet null.
  Ref<Node> Row(const std::string& label) const {
    const auto labels = Labels();
    const auto found = std::find(labels.begin(), labels.end(), label);
    if (found != labels.end()) return List()->ShowRow(static_cast<int>(found - labels.begin()));
    ADD_FAILURE() << "no row " << label;
    return Node::create();
  }
  void Press(const std::string& label) { Tap(Row(label)->At("button1/button")); }

  std::vector<std::string> times;  // that the server was to take
};

// Negative states are groups, and -1 is the top. One row node is filled with each entry in turn,
// then with the index one past the last, which has to clear label, title and callback.
TEST_F(DebugMenuTest, EveryGroupOpensAndFillsItsRows) {
  Config("ct_item", "id,quality\n1001,3\n1002,3");
  const std::vector<std::pair<int, std::size_t>> groups = {
      {-1, 8}, {-2, 2}, {-3, 7}, {-4, 4}, {-5, 6}, {-6, 2}, {-7, 6}, {-8, 2}, {-9, 10}, {-10, 0}, {0, 0}};
  for (const auto& [state, count] : groups) {
    const auto entries = GameScriptHandler.callbackDebugGroups(state);
    EXPECT_EQ(entries.size(), count) << state;
    if (state == -1 || state == 0) continue;
    const auto list = GUIScrollSlider::create();
    const auto row = Node::create();
    for (int i = 0; i < static_cast<int>(count); ++i) {
      GameScriptHandler.callbackDebugMenuUpdate(list, row, state, i);
      EXPECT_NE(row->At("button1/button/label")->getString(), "") << state << " " << i;
    }
    // A row that is used again shows nothing of before.
    GameScriptHandler.callbackDebugMenuUpdate(list, row, state, static_cast<int>(count));
    EXPECT_EQ(row->At("button1/button/label")->getString(), "") << state;
    EXPECT_EQ(row->At("title")->getString(), "") << state;
    EXPECT_FALSE(row->callbackButton) << state;
  }
  // Two groups deep, three steps back are needed: to the group of the times with its 6 rows, to
  // the top, and only then out of the menu.
  Enter({"调整服务器时间,调整后需要等待30S左右", "调整到当天具体时刻"});
  EXPECT_EQ(Labels().front(), "调到今日01:00");
  WindowManager.PressBack();
  EXPECT_EQ(Labels().size(), 6u);
  WindowManager.PressBack();
  EXPECT_EQ(Labels().front(), "金手指-道具");
  WindowManager.PressBack();
  EXPECT_FALSE(IsOpen(WINDOW_TYPE::LAYER_DEBUG_UI));
}

TEST_F(DebugMenuTest, ItemsAreGrantedInTwoSizes) {
  Config("ct_item", "id,quality\n1001,3\n1002,3");
  Text("loc_item_name_1002", "Fuel");
  server.On<GmAddItemRequest>([](const GmAddItemRequest& request) {
    return GmAddItemReply{.items = {MakeRef(ItemRecord{.itemId = request.itemId, .count = 5})}};
  });
  Enter({"金手指-道具"});
  const auto row = List()->ShowRow(1);
  EXPECT_EQ(row->At("title")->getString(), "Fuel");
  Tap(row->At("button1/button"));
  Settle();
  Tap(row->At("button2/button"));
  Settle();
  const auto sent = server.Sent<GmAddItemRequest>();
  ASSERT_EQ(sent.size(), 2u);
  EXPECT_EQ(sent[0].itemId, 1002);
  EXPECT_EQ(sent[0].addCount, 10);
  EXPECT_EQ(sent[1].addCount, 1000);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_items_updated), 2);
}

// One press sends all 50 requests at once, before a single reply. The server counts up from 1, so
// the last reply brings level 51. The window is closed before Settle delivers them, so the replies
// can't rely on it.
TEST_F(DebugMenuTest, EveryReplyOfALevelUpBurstCountsAlsoWhenTheMenuHasClosed) {
  int level = 1;
  server.On<GmLevelUpRequest>([&](const GmLevelUpRequest&) {
    TRBGamePlayer player;
    player.level = ++level;
    return GmLevelUpReply{player};
  });
  Enter({"玩家相关"});
  Press("玩家升50级");
  EXPECT_EQ(server.CountSent("Protocol9958"), 50);
  WindowManager.CloseWindow(WINDOW_TYPE::LAYER_DEBUG_UI);
  Settle();
  EXPECT_EQ(DataPlayer.GetPlayerLevel(), 51);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_ctype_refresh_maincity_ui), 50);
}

// The lists come either directly in the reply or wrapped in resp, and both have to be taken. Only
// lists that are present replace what is held: the weekly score of 7 is in no reply and has to
// stay.
TEST_F(DebugMenuTest, FinishedTasksReplaceTheListsThatCome) {
  gTaskData.weeklyTask.totalScore = 7;
  GmFinishTasksReply direct;
  direct.dailyTasks = DailyWeeklyTaskRecord{.totalScore = 30};
  GmFinishTasksReply wrapped;
  wrapped.resp = TaskListReply{.chapterTasks = ChapterTaskRecord{.chapterId = 4}};
  server.On<GmFinishTasksRequest>([=](const GmFinishTasksRequest& request) {
    return request.taskType == GM_TASK_TYPE::chapter ? wrapped : direct;
  });
  Enter({"金手指-任务"});
  for (const std::string& label : Labels()) {
    Press(label);
    Settle();
  }
  std::vector<int> types;
  for (const auto& request : server.Sent<GmFinishTasksRequest>()) types.push_back(request.taskType);
  EXPECT_EQ(types, (std::vector<int>{2, 0, 1, 6}));
  EXPECT_EQ(gTaskData.chapterTask.chapterId, 4);
  EXPECT_EQ(gTaskData.dailyTask.totalScore, 30);
  EXPECT_EQ(gTaskData.weeklyTask.totalScore, 7);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_task_updated), 4);
}

// The player's id is part of the key, as in SLG_Show_Tile5, so player 6 finds the switch off while
// the value of player 5 stays stored.
TEST_F(DebugMenuTest, SwitchesAreKeptForEachPlayer) {
  const auto stateOf = [&](const std::string& label) { return Row(label)->At("button1/button/info")->getString(); };
  DataPlayer.id = 5;
  Enter({"SLG"});
  Press("显示Tile格子");
  EXPECT_EQ(stateOf("显示Tile格子"), "开");
  EXPECT_EQ(stateOf("显示装饰阻挡格子"), "关");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_update_tile_layer_visible), 1);
  DataPlayer.id = 6;
  Enter({"SLG"});
  EXPECT_EQ(stateOf("显示Tile格子"), "关");
  EXPECT_TRUE(PreferencesStore.getBoolForKey("SLG_Show_Tile5"));
}

TEST_F(DebugMenuTest, TheInterfaceHidesForARecordingAndComesBack) {
  Enter({"调试功能"});
  const auto menu = Window(WINDOW_TYPE::LAYER_DEBUG_UI);
  const auto privacy = Open("privacy");
  // Opening the menu again keeps its group, so the row can be pressed without another Enter. Each
  // press flips the flag; the second shows again the windows that the first one hid.
  Open(WINDOW_TYPE::LAYER_DEBUG_UI);
  Press("隐藏主界面");
  EXPECT_TRUE(testFlagHideGUI);
  EXPECT_FALSE(menu->isVisible());
  EXPECT_FALSE(privacy->isVisible());
  EXPECT_FALSE(host::showsFrameStatistics);
  Open(WINDOW_TYPE::LAYER_DEBUG_UI);
  Press("隐藏主界面");
  EXPECT_TRUE(menu->isVisible());
  EXPECT_TRUE(privacy->isVisible());
  EXPECT_TRUE(host::showsFrameStatistics);

  Press("开始CPU采样");
  EXPECT_EQ(Profiler.running->second, "call.pro");
  Press("停止CPU采样");
  EXPECT_FALSE(Profiler.running);

  // The menu closes at once, but the event waits for a moment: none right after the press, one
  // within 0.2 seconds.
  Press("建筑和兵种动画测试");
  EXPECT_FALSE(IsOpen(WINDOW_TYPE::LAYER_DEBUG_UI));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_building_and_army_anim_test), 0);
  Run(0.2);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_building_and_army_anim_test), 1);
}

TEST_F(DebugMenuTest, TheServersTimeMovesForward) {
  const std::string group = "调整服务器时间,调整后需要等待30S左右";
  // A day forward means 30 seconds before the end of the current day, an hour forward the next
  // full hour: 05:10 gives 06:00. From 23:20 that is written as hour 24 of the same date. The week
  // ends on Sunday, so on Sunday at 01:00 the same day is still the target.
  const struct {
    std::int64_t now;
    const char* row;
    const char* expected;
  } cases[] = {
      {kMonday + 5 * kHour, "往后调1天", "2026-01-05T23:59:30+00:00"},
      {kMonday + 5 * kHour + 600, "往后调1小时", "2026-01-05T06:00:00+00:00"},
      {kMonday + 23 * kHour + 1200, "往后调1小时", "2026-01-05T24:00:00+00:00"},
      {kMonday, "调到本周日23:59", "2026-01-11T23:59:30+00:00"},
      {kMonday + 5 * kDay, "调到本周日23:59", "2026-01-11T23:59:30+00:00"},
      {kMonday + 6 * kDay + kHour, "调到本周日23:59", "2026-01-11T23:59:30+00:00"},
  };
  for (const auto& [now, row, expected] : cases) {
    SetTime(now);
    Enter({group});
    Press(row);
    EXPECT_EQ(times.back(), expected) << row;
  }

  SetTime(kMonday + 5 * kHour + 600);
  Enter({group});
  Press("服务器当前时间(点击刷新):");
  EXPECT_EQ(Labels().front(), "服务器当前时间(点击刷新):2026-01-05 05:10:00");

  Press("调整到当天具体时刻");
  // Only full hours still ahead today are offered: at 05:10 these are 06:00 to 23:00, 18 rows, and
  // at 23:20 none.
  EXPECT_EQ(Labels().size(), 18u);
  Press("调到今日06:00");
  EXPECT_EQ(times.back(), "2026-01-05T06:00:00+00:00");
  SetTime(kMonday + 23 * kHour + 1200);
  EXPECT_TRUE(GameScriptHandler.callbackDebugGroups(DEBUG_GROUP::hours).empty());
}

TEST_F(DebugMenuTest, TheNextActivitiesAreListedInTheOrderOfTheirStart) {
  SetTime(kMonday);
  Config("ct_activity", "activity_id,calendar_name\n7,loc_sale\n9,loc_war\n10,");
  Text("loc_sale", "{C=#ff201a}Sale");
  Text("loc_war", "War");
  const std::int64_t noon = (kMonday + 12 * kHour) * 1000;
  // Starts are compared in whole seconds: entry 5 is 999 ms ahead of the clock and is left out,
  // like 3 and 4, which have started. Equal starts are ordered by id, so 9 comes before 10
  // although it was given later.
  UpdateDebugCalendar(
      {{10, noon}, {9, noon}, {7, noon - 1000}, {3, kMonday * 1000}, {4, 0}, {5, kMonday * 1000 + 999}});
  Enter({"调整服务器时间,调整后需要等待30S左右", "开启指定活动"});
  EXPECT_EQ(Labels(), (std::vector<std::string>{"ID:7 Sale 2026/01/05 11:59", "ID:9 War 2026/01/05 12:00",
                                                "ID:10 未知活动 2026/01/05 12:00"}));
  Press("ID:9 War 2026/01/05 12:00");
  // The time asked for is three minutes before the start.
  EXPECT_EQ(times.back(), "2026-01-05T11:57:00+00:00");

  UpdateDebugCalendar({});
  List()->refresh();
  EXPECT_EQ(Labels(), (std::vector<std::string>{"暂无未开启活动"}));
}

TEST_F(DebugMenuTest, ACalendarThatDoesNotComeCanBeAskedForAgain) {
  server.Refuse<ActivityCalendarRequest>();
  Enter({"调整服务器时间,调整后需要等待30S左右", "开启指定活动"});
  // While a request runs the only row is disabled. The refusal ends the loading and turns the row
  // into a button for a new request; the second round shows that this works more than once.
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(Labels(), (std::vector<std::string>{"加载中..."}));
    EXPECT_FALSE(List()->ShowRow(0)->At("button1/button")->isEnabled());
    Step(5);
    Settle();
    EXPECT_FALSE(debugActivityCalendarCache.loading);
    EXPECT_EQ(Labels(), (std::vector<std::string>{"点击刷新列表"}));
    Press("点击刷新列表");
  }

  // The session ends, and with it an answer that was on its way.
  Step(5);
  // Set by hand, as if a request were still out; the login has to clear it, or the list would wait
  // for an answer that never comes.
  debugActivityCalendarCache.loading = true;
  Login();
  EXPECT_FALSE(debugActivityCalendarCache.loading);
}

}  // namespace
