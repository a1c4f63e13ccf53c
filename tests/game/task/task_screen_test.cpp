// The task screen, as a player uses it.
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/flip_x.h"
#include "game/corps/windows/services/window_715_corps_donate_bubble.h"
#include "game/items/award.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/task/data_task.h"
#include "game/task/task_messages.h"
#include "game/task/windows/window_500_task.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/ui/focus_layer.h"
#include "tests/fixture.h"

using namespace EVENT_TYPE;

namespace {

using Texts = std::vector<std::string>;

Ref<TaskRecord> Task(std::int64_t id, int state, std::int64_t progress = 0) {
  return MakeRef(TaskRecord{id, state, progress});
}

class TaskScreenTest : public GameTest {
 protected:
  TaskScreenTest() {
    // The day and week tabs open at level 5, the function tab at level 3. Of the functions, 101
    // asks for level 1, while 102 waits for day 30.
    Config("ct_function_unlock",
           "ID,open,unlock,unlock_para,task_show,task_order,task_inside,task_reward\n" +
               std::to_string(FUNC_UNLOCK_TYPE::dailyAndWeekTask) + ",1,1,5,0,0,,\n" +
               std::to_string(FUNC_UNLOCK_TYPE::funcTask) + ",1,1,3,0,0,,\n" +
               "101,1,1,1,1,1,\"41,42\",\"1,5\"\n102,1,2,30,1,2,43,\"1,6\"");
    Config("ct_function_task", "id,task_type,para2,task_reward\n41,9,5,\"1,5\"\n42,9,5,\"1,5\"\n43,9,5,\"1,5\"");
    Config("ct_chapter_list", "id,name,rewards,player_exp\n3,Third,\"1001,2\",50");
    Config("ct_chapter_task",
           "id,chapter_id,task_order,task_type,para2,jump_type,jump_para,task_reward\n"
           "31,3,1,1,10,1,7,\n32,3,2,2,\"10,1\",-1,,\n33,3,3,3,10,1,7,\"1001,4\"\n34,3,4,4,10,1,7,");
    Config("ct_daily_weekly_task",
           "id,task_order,task_type,para2,task_unlock,activation\n"
           "1,1,1,5,\"1,1\",20\n2,2,2,5,\"1,1\",20\n3,3,3,5,\"2,9\",20\n4,4,4,5,\"1,99\",20\n11,1,5,5,\"1,1\",30");
    Config("ct_daily_weekly_activation",
           "id,type,activation,task_reward\n1,1,20,\"1001,1\"\n2,1,60,\"1001,2\"\n6,2,30,");
    Config("ct_item", "id,item_quality\n1001,3");
    Config("ct_jump", "id,function_id,activity_id,scene_id,ui_id\n7,-1,-1,-1,700");
    Text("loc_task_activity", "{0} +{1}");
    Text("loc_task_chapter_goal", "{0}/{1}");
    Text("loc_task_daily_countdown", "day {0}");
    Text("loc_task_weekly_countdown", "week {0}");
    Text("loc_elite_unlock", "in {0} days");
    DataPlayer.level = 5;
    // The chapter tasks stand in task_order but in mixed states, so sorting by state shows: 33 to
    // claim, then 32 and 34 to do, then 31 already claimed.
    UpdatePlayerChapterTask({.chapterId = 3, .tasks = {Task(31, 2), Task(32, 0), Task(33, 1, 12), Task(34, 0, 5)}});
    UpdatePlayerDailyTask({.tasks = {Task(4, 2), Task(1, 0), Task(2, 1), Task(3, 1)}, .totalScore = 20});
    UpdatePlayerWeeklyTask({.tasks = {Task(11, 0, 1)}});
    gold = MakeRef(Award{.resources = {{TRBResourceType::GOLD, 5}}});
    EnterScene();
  }

  void HaveFunctions() {
    const auto group = [](std::int64_t id, std::vector<Ref<TaskRecord>> tasks) {
      return MakeRef(FuncTaskRecord{.funcId = id, .tasks = std::move(tasks)});
    };
    UpdateAllFunctTask({group(101, {Task(41, 1, 9), Task(42, 0, 2)}), group(102, {Task(43, 0)})});
  }
  void Show(TaskScreenParam param = {}) {
    screen = Open(param);
    Forget();
  }
  std::string Look() const { return screen->root->getSkin(); }
  Ref<Node> Part(const std::string& path) const { return screen->root->At(path); }
  // The skin of the root tells which page is open. Day and week share one page, so any other look
  // than chapter or function reads that page's slider. Past the last row the result is null, on
  // which the loop in Names ends.
  Ref<Node> Row(int index) const {
    const std::string page =
        Look() == "chapter"    ? "chapter_page"
        : Look() == "function" ? "function_page"
                               : "period_page";
    return ListIn(Part(page + "/slider"))->ShowRow(index);
  }
  void TapRow(int index, const char* button = "state_anim/confirm_button") { Tap(Row(index)->At(button)); }
  Texts Names() const {
    Texts names;
    for (int i = 0; Row(i); ++i) names.push_back(Row(i)->At("name_label")->getString());
    return names;
  }
  void CloseReward() {
    EXPECT_TRUE(IsOpen("custom_reward"));
    Close("custom_reward");
  }

  Ref<WindowBase> screen;
  Ref<Award> gold;
};

TEST_F(TaskScreenTest, TabsFollowWhatIsOpenToThePlayer) {
  // pageIndex counts the tabs that are open, so 2 is the function tab at level 4 and the day at
  // level 5. A name in openViewName beats the index, as in the sixth case. An index outside the
  // open tabs, or a name whose tab is closed, falls back to the chapter.
  const struct {
    int level;
    bool hasFunctions;
    TaskScreenParam param;
    int tabs;
    const char* look;
  } cases[] = {
      {2, true, {}, 1, "chapter"},
      {2, true, {.openViewName = "func"}, 1, "chapter"},
      {4, true, {.pageIndex = 2}, 2, "function"},
      {4, true, {.openViewName = "func"}, 2, "function"},
      {5, true, {.pageIndex = 2}, 4, "daily"},
      {5, true, {.pageIndex = 3, .openViewName = "func"}, 4, "function"},
      {5, false, {.pageIndex = 3}, 3, "weekly"},
      {5, false, {.pageIndex = 4}, 3, "chapter"},
      {5, false, {.pageIndex = 0}, 3, "chapter"}};
  for (const auto& test : cases) {
    SCOPED_TRACE(&test - cases);
    DataPlayer.level = test.level;
    gTaskData.functionTask.clear();
    if (test.hasFunctions) HaveFunctions();
    Show(test.param);
    for (int tab = 1; tab <= 4; ++tab) {
      EXPECT_EQ(Part("tag_anim" + std::to_string(tab))->isVisible(), tab <= test.tabs) << tab;
    }
    EXPECT_EQ(Look(), test.look);
  }
  Show();
  Run(0.5);
  // Show has already forgotten what opening posted, so this event must come later, within the half
  // second, and once.
  EXPECT_EQ(CountPosted(e_event_trigger_event_enter_task_ui), 1);
  Tap("xuanze", "2");
  EXPECT_EQ(Look(), "daily");
  // Task 2 waits to be claimed, and the score of 20 has reached the first box. Task 3 has state 1
  // too but is locked by its unlock value, so it does not count.
  EXPECT_EQ(LabelOf(screen, "tag_anim2/reddot/num"), "2");
  EXPECT_FALSE(Part("chapter_page")->isVisible());
  TapOutside();
  EXPECT_FALSE(IsOpen("task"));
}

// ---- The chapter ----

TEST_F(TaskScreenTest, AChaptersTasksLeadToItsReward) {
  server.Reply<TaskClaimRequest>({.award = gold});
  server.Reply<ChapterClaimRequest>({.award = gold, .chapterTasks = ChapterTaskRecord{.chapterId = 4, .isPass = true}});
  Show();
  EXPECT_EQ(Names(),
            (Texts{"loc_task_name_type_3", "loc_task_name_type_2", "loc_task_name_type_4", "loc_task_name_type_1"}));
  EXPECT_EQ(Row(0)->At("number_label")->getString(), "10/10");
  EXPECT_EQ(Row(2)->At("number_label")->getString(), "5/10");
  EXPECT_EQ(Row(2)->At("progress_bar")->getContentSize().width, 48);
  EXPECT_FALSE(Row(1)->At("state_anim/qianwang_button")->isVisible());  // nobody knows the way
  EXPECT_EQ(Row(3)->At("state_anim")->getSkin(), "collect");
  EXPECT_EQ(Part("chapter_page/queren_button")->getSkin(), "grey0");
  Tap("queren");
  Settle();
  EXPECT_EQ(server.CountSent<ChapterClaimRequest>(), 0);

  TapRow(0);
  Settle();
  CloseReward();
  EXPECT_EQ(LabelOf(screen, "chapter_page/goal_label"), "2/4");
  EXPECT_EQ(Row(0)->At("name_label")->getString(), "loc_task_name_type_2");
  Tap(Part("chapter_page/reward_anim/prop_anim2/tanchuang_button"));  // the experience
  EXPECT_TRUE(IsOpen("floating_window"));
  Close("floating_window");

  SetChapterSubTaskStateById(32, 2);
  SetChapterSubTaskStateById(34, 2);
  PostEvent(e_event_type_task_updated);
  EXPECT_EQ(Part("chapter_page/queren_button")->getSkin(), "green0");
  // Starts as true so that a missing event fails the test too. The listener notes what is on
  // screen at the moment of the update: the task screen must have closed by then, and the reward
  // must open only after it.
  bool wasOpen = true;
  EventManager.Listen(e_event_type_task_updated, [&](const Event&) {
    wasOpen = IsOpen("task") || IsOpen("custom_reward");
  });
  Tap("queren");
  Settle();
  EXPECT_FALSE(wasOpen);
  CloseReward();
  EXPECT_EQ(DataPlayer.gold, 10);

  Show();
  EXPECT_EQ(Look(), "wait");
}

TEST_F(TaskScreenTest, AWayToATaskLeavesTheScreen) {
  Show();
  TapRow(2, "state_anim/qianwang_button");
  EXPECT_FALSE(IsOpen("task"));
  EXPECT_TRUE(IsOpen("corps_join_or_create"));
}

TEST_F(TaskScreenTest, TheGuideLeavesOneButton) {
  // Positions count the sorted rows from 1: 1 means Row(0), and 9 lies past the four rows, so
  // nothing is focused.
  const auto focusRow = [](int position) {
    event_trigger_action_focus_chapter_task_button focus;
    focus.m_taskIdx = position;
    PostEvent(focus.Make());
  };
  server.Reply<TaskClaimRequest>({.award = gold});
  Show();
  const auto layer = [this] { return RefCast<FocusLayer>(Window(FocusLayer::kWindowId)); };
  focusRow(9);
  focusRow(2);  // has no button
  EXPECT_FALSE(Window(FocusLayer::kWindowId));
  Tap("xuanze", "2");
  focusRow(1);  // its tab comes first, because the player can no longer choose it
  EXPECT_EQ(layer()->getFocusButtonNode(), Row(0)->At("state_anim/confirm_button"));
  // Tabs, the close button, a tap outside and the back key must each do nothing while the guide
  // points at the row's button, or the player could leave its step.
  Tap("xuanze", "2");
  Tap("guanbi");
  TapOutside();
  WindowManager.PressBack();
  EXPECT_EQ(Look(), "chapter");
  EXPECT_TRUE(IsOpen("task"));
  TapRow(0);
  EXPECT_FALSE(layer()->isScreenLocked);
  Settle();
  EXPECT_EQ(GetChapterSubTaskById(33)->state, 2);
  CloseReward();
  EXPECT_FALSE(ListIn(Part("chapter_page/slider"))->isScrollEnabled());
  WindowManager.PressBack();
  EXPECT_FALSE(IsOpen("task"));
  Show();

  focusRow(2);
  // When task 34 can be claimed it moves to the top and gets another button; undone, it goes back
  // to the second row. The focus has to follow the task, not the row or the node it was given
  // first.
  const auto change = [&](int state) {  // a push may finish the task, with another button in another row
    GetChapterSubTaskById(34)->state = state;
    PostEvent(e_event_type_task_updated);
    return layer()->getFocusButtonNode();
  };
  EXPECT_EQ(change(1), Row(0)->At("state_anim/confirm_button"));
  EXPECT_EQ(change(0), Row(1)->At("state_anim/qianwang_button"));
  TapRow(1, "state_anim/qianwang_button");
  EXPECT_EQ(CountPosted(e_event_trigger_event_task_click_goto), 1);
  EXPECT_TRUE(layer()->isScreenLocked);
  EXPECT_FALSE(IsOpen("task"));
  // Under the guide the button closes the screen, posts its event and locks the input, but does
  // not take the jump: where to go next is left to the guide. Without a guide the same button
  // opens the window, as in the test before.
  EXPECT_FALSE(IsOpen("corps_join_or_create"));
  Show();
  Tap("guanbi");
  EXPECT_FALSE(IsOpen("task"));

  Show();
  focusRow(2);
  PostEvent(e_event_trigger_action_focus_building_list_button);  // it goes on elsewhere
  Step();
  WindowManager.PressBack();
  EXPECT_FALSE(IsOpen("task"));
}

// ---- The day and the week ----

TEST_F(TaskScreenTest, TheDaysTasksOpenBoxesByTheirScore) {
  server.Reply<TaskClaimRequest>({.award = gold, .totalScore = 60});
  Show({.pageIndex = 2});
  // What can be claimed comes first, then open, locked and claimed. Task 3 is third despite its
  // state of 1 because its unlock value is not met, and task 4, already claimed, is last.
  EXPECT_EQ(Names(), (Texts{"loc_task_name_type_2 +20", "loc_task_name_type_1 +20", "loc_task_name_type_3 +20",
                            "loc_task_name_type_4 +20"}));
  EXPECT_EQ(Row(2)->At("state_anim")->getSkin(), "wait");
  EXPECT_EQ(Row(2)->At("state_anim/level_label")->getString(), "loc_task_button_unlock_2");
  EXPECT_EQ(Row(2)->At("number_label")->getString(), "");
  const auto looks = [this] {
    return Part("period_page/box_anim1/prop_anim")->getSkin() + " " +
           Part("period_page/box_anim2/prop_anim")->getSkin();
  };
  EXPECT_EQ(looks(), "effects reward");
  EXPECT_FALSE(Part("period_page/box_anim3")->isVisible());
  Tap("prop", "1");
  EXPECT_TRUE(IsOpen("floating_window"));  // what is in it
  Close("floating_window");

  TapRow(0);
  Settle();
  CloseReward();
  EXPECT_EQ(looks(), "effects effects");
  EXPECT_EQ(LabelOf(screen, "period_page/integral_label"), "60");
  EXPECT_EQ(Part("period_page/score_bar")->getContentSize().width, 360);

  server.Reply<TaskBoxRequest>({.award = gold});  // without a word about the box
  Tap("prop", "2");
  Settle();
  CloseReward();
  // The reward is paid, but the box stays claimable: its mark comes from the claimed list in the
  // reply, not from the tap.
  EXPECT_EQ(looks(), "effects effects");
  server.Reply<TaskBoxRequest>({.award = gold, .claimed = {1}});
  Tap("prop", "2");
  Settle();
  CloseReward();
  EXPECT_EQ(looks(), "reward_complete effects");
  // No task is left to claim; the one waiting thing is the second box, at 60 points.
  EXPECT_EQ(LabelOf(screen, "tag_anim2/reddot/num"), "1");
  EXPECT_EQ(DataPlayer.gold, 15);

  // One list serves both tabs.
  Tap("xuanze", "3");
  EXPECT_EQ(Names(), Texts{"loc_task_name_type_5 +30"});
  EXPECT_EQ(Row(0)->At("number_label")->getString(), "1/5");
}

TEST_F(TaskScreenTest, AResetBringsNewTasks) {
  const std::int64_t now = host::clocks.serverTime;
  gTaskData.dailyTask.refreshTime = now + 90'000;
  gTaskData.weeklyTask.refreshTime = now + kDay * kMs + 90'000;
  server.Reply<TaskListRequest>({.dailyTasks = DailyWeeklyTaskRecord{.refreshTime = now + kDay * kMs}});
  Show({.pageIndex = 2});
  Step();
  // A moment of the 90 seconds has passed and the rest is rounded down, which gives 89 seconds.
  EXPECT_EQ(LabelOf(screen, "period_page/time_label"), "day 00:01:29");
  Tap("xuanze", "3");
  Step();
  EXPECT_EQ(LabelOf(screen, "period_page/time_label"), "week 1loc_day 00:01:29");
  EXPECT_EQ(server.CountSent<TaskListRequest>(), 0);

  server.Refuse<TaskListRequest>();
  host::clocks.serverTime = now + 90'000;
  Run(3);
  // The day's reset is due while the week is on show, and it is asked for all the same. The
  // refusal does not make it ask again during the rest of the three seconds.
  EXPECT_EQ(server.CountSent<TaskListRequest>(), 1);
  gTaskData.dailyTask.refreshTime = now + kDay * kMs + 90'000;
  host::clocks.serverTime = now + kDay * kMs + 90'000;  // each tab asks for itself
  Run(3);
  EXPECT_EQ(server.CountSent<TaskListRequest>(), 3);

  gTaskData.dailyTask.refreshTime = now + 2 * kDay * kMs;
  host::clocks.serverTime = now + 2 * kDay * kMs + 5000;  // the game has slept over it
  Run(3);
  EXPECT_EQ(server.CountSent<TaskListRequest>(), 3);
}

// ---- Functions ----

TEST_F(TaskScreenTest, AFunctionsTasksOpenItsBox) {
  HaveFunctions();
  gPlayerData.zoneDay = 25;
  server.Reply<TaskClaimRequest>({.award = gold});
  server.Reply<TaskBoxRequest>({.award = gold});
  Show({.openViewName = "func"});
  const auto box = [this] { return Part("function_page/box_anim")->getCurrentAnimation(); };
  EXPECT_EQ(Part("function_page/icon_anim")->getSkin(), "icon2");
  // Functions show the count uncapped, 9 of 5, unlike the chapter, while the bar stops at its full
  // width.
  EXPECT_EQ(Row(0)->At("number_label")->getString(), "9/5");
  EXPECT_EQ(Row(0)->At("progress_bar")->getContentSize().width, 96);
  EXPECT_EQ(LabelOf(screen, "function_page/box_anim/number_label"), "1/2");
  EXPECT_EQ(box(), "unlocked");
  Tap("function");
  Settle();
  EXPECT_TRUE(IsOpen("corps_donate_bubble"));
  EXPECT_EQ(server.CountSent<TaskBoxRequest>(), 0);
  Close("corps_donate_bubble");

  TapRow(0);
  Settle();
  CloseReward();
  EXPECT_EQ(Row(1)->At("state_anim")->getSkin(), "collect");
  // A push from the server can finish a task while the screen is open. Task 42 need not be claimed
  // for the box to open.
  server.Push(TaskPush{SERVER_TASK_TYPE::func, {Task(42, 1, 5)}, 101});
  Step(2);
  EXPECT_EQ(box(), "effect");

  // A load replaces the records behind the open screen.
  gTaskData.functionTask.at(101) = MakeRef<FuncTaskRecord>(*gTaskData.functionTask.at(101));
  // The record under this id is now a copy, so a screen that kept hold of the old one would mark
  // the box there and draw stale data. It has to look the record up again.
  Tap("function");
  Settle();
  CloseReward();
  EXPECT_EQ(box(), "receive");
  EXPECT_FALSE(Part("function_page/box_anim/function_button")->isVisible());
  EXPECT_EQ(LabelOf(screen, "tag_anim4/reddot/num"), "1");

  Tap("gongneng", "2");
  EXPECT_EQ(Look(), "function_empty");
  // Function 102 waits for day 30 and the zone is at day 25.
  EXPECT_EQ(LabelOf(screen, "function_page/locked_label"), "in 5 days");
  EXPECT_FALSE(Part("function_page/slider")->isVisible());
  Tap("gongneng", "1");
  EXPECT_EQ(LabelOf(screen, "function_page/locked_label"), "");

  Close("task");
  // Here the button is a node of its own and names reward as its face, so the picture must go to
  // that node instead of the button.
  Layout(R"({"res_specifics_task_function.ani": {"nodes": {
      "reward": {}, "touch": {"button": "tanchuang", "face": "reward"}}}})");
  Show({.openViewName = "func"});
  EXPECT_EQ(Row(0)->At("reward")->getSkin(), "reward");
}

TEST_F(TaskScreenTest, TheChaptersRewardsReadTheSameInAMirroredWindow) {
  Layout(R"({"ui_task_chapter.ani": {"nodes": {
      "gifts/cell1/b": {"button": "tanchuang", "id": "1"}, "gifts/cell2/b": {"button": "tanchuang", "id": "2"}}}})");
  Is_FlipX = true;
  Show();
  // Two mirrorings cancel out: -1 times -1 is 1, so the rewards keep the direction they have
  // without the flag.
  EXPECT_EQ(screen->root->getScaleX() * Part("gifts")->getScaleX(), 1);
  Is_FlipX = false;
}

// ---- Answers that come late or not at all ----

TEST_F(TaskScreenTest, AClosedScreenLosesNoReward) {
  server.Reply<TaskClaimRequest>({.award = gold, .totalScore = 40});
  server.Reply<TaskBoxRequest>({.award = gold, .claimed = {1}});
  Show({.pageIndex = 2});
  TapRow(0);
  // The screen closes with the claim still unanswered. The reward window and the change of data
  // must not depend on it, or an award that was given would go unseen.
  Close("task");
  Settle();
  CloseReward();
  EXPECT_EQ(GetDailyTaskById(2)->state, 2);
  Show({.pageIndex = 2});
  Tap("prop", "2");
  Close("task");
  Settle();
  CloseReward();
  EXPECT_TRUE(GetDailyTaskClaimedIsGet(1));

  // An answer that cannot be read counts as a failure: no reward is shown, the wait ends, and the
  // row keeps its button for another try.
  server.Garble<TaskClaimRequest>();
  Show();
  TapRow(0);
  Settle();
  EXPECT_FALSE(IsOpen("custom_reward"));
  EXPECT_FALSE(host::IsBusy());
  EXPECT_EQ(Row(0)->At("state_anim")->getSkin(), "confirm");
}

}  // namespace
