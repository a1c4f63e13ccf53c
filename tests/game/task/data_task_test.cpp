/*
 * Drives the player's chapter, daily, weekly and function tasks through loads, pushes, claims and
 * boxes, and checks the red points counted from them. A typical test scripts a reply on the server
 * object, sends the request, lets it settle and then reads gTaskData or the look-ups by ID, which
 * see the same records. The tables set in the fixture's constructor decide which tasks are
 * unlocked, how functions are ordered and which boxes a score reaches. A load or a direct update
 * has to come first, because pushes change records that exist and don't add tasks.
 */
#include "game/task/data_task.h"

#include "game/common/enums.h"
#include "game/heroes/data_hero.h"
#include "game/items/award.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/task/task_messages.h"
#include "host/commands.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "tests/fixture.h"

namespace {

using Ids = std::vector<std::int64_t>;

// In the tests below state 0 is unfinished, 1 claimable and 2 claimed.
Ref<TaskRecord> Task(std::int64_t id, int state, std::int64_t progress = 0) {
  return MakeRef(TaskRecord{id, state, progress});
}

// The ID is also the key under which the group is found in gTaskData.functionTask.
Ref<FuncTaskRecord> Group(std::int64_t id, std::vector<Ref<TaskRecord>> tasks, bool boxClaimed = false) {
  return MakeRef(FuncTaskRecord{.funcId = id, .tasks = std::move(tasks), .boxClaimed = boxClaimed});
}

class TaskTest : public GameTest {
 protected:
  TaskTest() {
    // The first number of task_unlock picks the condition, the second its value: "1,10" asks for
    // player level 10, "2,3" for a base of level 3. Row 5 has a kind that is never met here and
    // row 6 lacks its value, so both stay locked.
    Config("ct_daily_weekly_task",
           "id,task_unlock\n1,\"1,1\"\n2,\"1,1\"\n3,\"1,10\"\n4,\"2,3\"\n5,\"7,0\"\n6,1\n11,\"1,1\"");
    // Type 1 holds the daily boxes, at scores of 20, 40 and 60, and type 2 the weekly one at 30.
    Config("ct_daily_weekly_activation", "id,type,activation\n1,1,20\n2,1,40\n3,1,60\n6,2,30");
    // The order runs against the IDs, so a list sorted by task_order starts with 26 and ends with
    // 21. Row 27 has task_show 0 and is left out of lists.
    Config("ct_function_unlock",
           "ID,task_show,task_order,task_inside\n"
           "21,1,6,\"211\"\n22,1,5,\"221,222,223\"\n23,1,4,\n24,1,3,\n25,1,2,\n26,1,1,\n27,0,0,");
    Config("ct_function_task", "id,para2\n211,1\n221,5\n222,5\n223,0");
    // Level 5 meets the tasks that ask for 1 but not the one that asks for 10.
    DataPlayer.level = 5;
  }

  void Load(TaskListReply tasks) {
    server.Reply<TaskListRequest>(std::move(tasks));
    requestTaskData();
    Settle();
  }
};

TEST_F(TaskTest, ALoadStoresWhatItBrings) {
  int loaded = 0;
  server.Reply<TaskListRequest>(
      {.chapterTasks = ChapterTaskRecord{.chapterId = 3, .tasks = {Task(31, 0)}},
       .dailyTasks = DailyWeeklyTaskRecord{.tasks = {Task(1, 1)}, .claimed = {1}},
       .weeklyTasks = DailyWeeklyTaskRecord{.totalScore = 50},
       .funcTasks = {Group(22, {Task(221, 1)})}});
  requestTaskData([&] { ++loaded; });
  // The callback waits for the reply; sending alone must not call it.
  EXPECT_EQ(loaded, 0);
  Settle();
  EXPECT_EQ(loaded, 1);
  EXPECT_EQ(GetChapterSubTaskById(31)->state, 0);
  EXPECT_TRUE(GetDailyTaskClaimedIsGet(1));
  EXPECT_EQ(gTaskData.weeklyTask.totalScore, 50);

  // This reply has no chapter and no daily part, so both keep what the first load stored. Function
  // groups are merged by ID: 22 stays and 23 joins it, which makes two.
  Load({.weeklyTasks = DailyWeeklyTaskRecord{.totalScore = 60}, .funcTasks = {Group(23, {})}});
  EXPECT_EQ(gTaskData.chapterTask.chapterId, 3);
  EXPECT_EQ(gTaskData.dailyTask.tasks.size(), 1u);
  EXPECT_EQ(gTaskData.weeklyTask.totalScore, 60);
  EXPECT_EQ(gTaskData.functionTask.size(), 2u);

  // An unreadable reply still runs the callback, so that a caller isn't left waiting, but leaves
  // the stored tasks as they were.
  server.Garble<TaskListRequest>();
  requestTaskData([&] { ++loaded; });
  Settle();
  EXPECT_EQ(loaded, 2);
  EXPECT_EQ(gTaskData.weeklyTask.totalScore, 60);

  // The list and the look-up by ID share one state.
  SetDailyTaskStateById(1, 2);
  // No task has this ID; the call must pass without effect.
  SetDailyTaskStateById(99, 2);
  EXPECT_EQ(gTaskData.dailyTask.tasks[0]->state, 2);
  ClearTaskData();
  EXPECT_FALSE(GetDailyTaskById(1));
  EXPECT_EQ(GetTaskRedPointCount(), 0);
}

TEST_F(TaskTest, PushesChangeTheTasksThatThePlayerHas) {
  // Forget drops the events of earlier pushes, so that exactly one update is counted for this
  // push. It is expected even where the push changes nothing, as with an unknown kind.
  const auto push = [&](int kind, std::vector<Ref<TaskRecord>> tasks, std::int64_t actId = 0) {
    Forget();
    server.Push(TaskPush{kind, std::move(tasks), actId});
    Step(2);
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_task_updated), 1) << kind;
  };
  push(SERVER_TASK_TYPE::chapter, {Task(31, 1)});  // before the load
  push(SERVER_TASK_TYPE::func, {Task(221, 1)}, 22);
  EXPECT_FALSE(GetChapterSubTaskById(31));
  EXPECT_TRUE(gTaskData.functionTask.empty());

  Load({.chapterTasks = ChapterTaskRecord{.chapterId = 3, .tasks = {Task(31, 0), Task(32, 0)}},
        .dailyTasks = DailyWeeklyTaskRecord{.tasks = {Task(1, 0)}, .totalScore = 20},
        .weeklyTasks = DailyWeeklyTaskRecord{.tasks = {Task(11, 0)}},
        .funcTasks = {Group(22, {Task(221, 0)})}});
  // Task 32 takes over both state and progress; 33 isn't in the chapter and is dropped, so the
  // list keeps its two entries.
  push(SERVER_TASK_TYPE::chapter, {Task(32, 1, 4), Task(33, 1)});
  push(SERVER_TASK_TYPE::daily, {Task(1, 1)});
  // ID 1 belongs to a daily task. A weekly push must not reach it, or its state would fall from 1
  // back to 0.
  push(SERVER_TASK_TYPE::weekly, {Task(11, 1), Task(1, 0)});
  push(SERVER_TASK_TYPE::func, {Task(221, 1), Task(222, 1)}, 22);
  // Neither this kind nor 99 has a list here. Both carry the ID of a chapter task to show that 31
  // keeps state 0.
  push(SERVER_TASK_TYPE::ava, {Task(31, 1)});
  push(99, {Task(31, 1)});
  EXPECT_EQ(gTaskData.chapterTask.tasks.size(), 2u);
  EXPECT_EQ(gTaskData.chapterTask.tasks[1]->progress, 4);
  EXPECT_EQ(GetChapterSubTaskById(32)->state, 1);
  EXPECT_FALSE(GetChapterSubTaskById(33));
  EXPECT_EQ(GetChapterSubTaskById(31)->state, 0);
  EXPECT_EQ(GetDailyTaskById(1)->state, 1);
  EXPECT_EQ(gTaskData.dailyTask.totalScore, 20);
  EXPECT_EQ(GetWeeklyTaskById(11)->state, 1);
  EXPECT_EQ(gTaskData.functionTask.at(22)->tasks.size(), 1u);
  EXPECT_EQ(gTaskData.functionTask.at(22)->tasks[0]->state, 1);
}

TEST_F(TaskTest, AFunctionThatOpensDuringPlayHasTasksFromTheNextLoadOn) {
  Load({.chapterTasks = ChapterTaskRecord{.chapterId = 1}, .funcTasks = {Group(21, {})}});
  // Group 22 wasn't in the load. After a load such a push creates the group but not its task;
  // before one, it creates nothing.
  server.Push(TaskPush{SERVER_TASK_TYPE::func, {Task(221, 1, 5)}, 22});
  Step(2);
  EXPECT_TRUE(gTaskData.functionTask.at(22)->tasks.empty());
  // The three entries come from task_inside of row 22, not from records, of which there are none
  // yet.
  const auto tasks = GetFuncTaskByFuncId(22);
  ASSERT_EQ(tasks.size(), 3u);
  EXPECT_EQ(tasks[0].state, ClaimState::Unreached);
  EXPECT_EQ(GetFuncTaskRedNum(22), 0);

  Load({.funcTasks = {Group(22, {Task(221, 2), Task(222, 0)})}});
  // With 221 claimed and 222 unfinished, the one red point can only be that of 223, and the
  // claimable entry is sorted to the front.
  EXPECT_EQ(GetFuncTaskByFuncId(22)[0].cfg->intValue("id"), 223);  // without a record: its claim waits
  EXPECT_EQ(GetFuncTaskRedNum(22), 1);
}

TEST_F(TaskTest, WhatWaitsInAChapter) {
  // The states belong to tasks 1, 2 and so on: {0,1,2} leaves 1 unfinished, 2 claimable and 3
  // claimed. Each claimable task gives a red point. Once all are claimed, the chapter's own reward
  // gives one instead, unless isPass is set or the chapter has no tasks. As a condition the
  // chapter is reached when no task is unfinished or isPass is set.
  const struct {
    std::vector<int> states;
    bool isPass;
    int red;
    bool isChapterDrawable;
    Ids claimable, unfinished;
    bool isReached;  // the chapter itself, as a condition
  } cases[] = {
      {{0, 1, 2}, false, 1, false, {2}, {1}, false}, {{1, 1}, false, 2, false, {1, 2}, {}, true},
      {{2, 1}, false, 1, false, {2}, {}, true},      {{2, 2}, false, 1, true, {}, {}, true},
      {{2, 2}, true, 0, false, {}, {}, true},        {{}, false, 0, false, {}, {}, true},
      {{0}, true, 0, false, {}, {1}, true},
  };
  EXPECT_FALSE(GetChapterIsUnlock(0));
  for (const auto& test : cases) {
    SCOPED_TRACE(&test - cases);
    ChapterTaskRecord chapter{.chapterId = 4, .isPass = test.isPass};
    for (const int state : test.states) chapter.tasks.push_back(Task(std::ssize(chapter.tasks) + 1, state));
    UpdatePlayerChapterTask(chapter);
    EXPECT_EQ(GetChapterTaskRedPointCount(), test.red);
    const DrawableChapter drawable = GetCanDrawChapterTask();
    EXPECT_EQ(drawable.chapterId, test.isChapterDrawable ? std::optional<std::int64_t>(4) : std::nullopt);
    EXPECT_EQ(drawable.claimable, test.claimable);
    EXPECT_EQ(drawable.unfinished, test.unfinished);
    EXPECT_EQ(drawable.count, std::ssize(test.states));
    // Chapters before the stored one count as reached and later ones don't; only for the stored
    // one do its tasks matter.
    EXPECT_TRUE(GetChapterIsUnlock(3));
    EXPECT_EQ(GetChapterIsUnlock(4), test.isReached);
    EXPECT_FALSE(GetChapterIsUnlock(5));
  }
}

TEST_F(TaskTest, LockedTasksWaitForTheirLevel) {
  std::vector<Ref<TaskRecord>> tasks;
  for (int id = 1; id <= 7; ++id) tasks.push_back(Task(id, id == 2 ? 0 : 1));  // 7 has no row
  UpdatePlayerDailyTask({.tasks = tasks});
  // Tasks 3 to 6 are claimable by their state but locked, and 7 can't be looked up, so neither the
  // lists nor the red points may show them.
  EXPECT_EQ(GetCanDrawDailyTask().claimable, (Ids{1}));
  EXPECT_EQ(GetCanDrawDailyTask().unfinished, (Ids{2}));
  EXPECT_EQ(GetDailyTaskRedPointCount(), 1);
  DataPlayer.level = 10;
  // Level 10 opens task 3 and the base opens task 4; 5 and 6 stay shut.
  GameScriptDataCenter.buildings = {{.id = 1, .modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base, .level = 3}};
  EXPECT_EQ(GetCanDrawDailyTask().claimable, (Ids{1, 3, 4}));
  EXPECT_EQ(GetTaskRedPointByIndex(SERVER_TASK_TYPE::daily), 3);

  // The boxes that the score has reached, but for the claimed ones.
  SetDailyTaskTotalScore(40);
  // One short of the weekly box at 30.
  SetWeeklyTaskTotalScore(29);
  // Three claimable tasks and the boxes at 20 and 40; the box at 60 is out of reach.
  EXPECT_EQ(GetDailyTaskRedPointCount(), 5);
  EXPECT_EQ(GetWeeklyTaskRedPointCount(), 0);
  AddDailyTaskClaimed(2);
  // A second claim of the same box must not store it twice, or it could be taken off the red
  // points twice.
  AddDailyTaskClaimed(2);
  EXPECT_EQ(gTaskData.dailyTask.claimed, (Ids{2}));
  EXPECT_EQ(GetDailyTaskRedPointCount(), 4);
}

TEST_F(TaskTest, FiveFunctionsAreListedUntilTheirBoxesAreEmpty) {
  // Group 22 has no task left to claim but still its box, so it stays listed; 23 has its box
  // claimed and drops out, and 27 isn't shown.
  Load({.funcTasks = {Group(21, {Task(211, 1)}), Group(22, {Task(221, 2), Task(222, 2), Task(223, 2)}),
                      Group(23, {}, true), Group(24, {}), Group(25, {}), Group(26, {}), Group(27, {})}});
  const auto list = [] {
    Ids ids;
    for (const auto& group : GetAllFuncTaskData()) ids.push_back(group.data->funcId);
    return ids;
  };
  EXPECT_EQ(list(), (Ids{26, 25, 24, 22, 21}));
  EXPECT_EQ(GetFuncTaskRedNum(22), 1);    // the box
  // Two for 21 and one each for the boxes of 22, 24, 25 and 26.
  EXPECT_EQ(GetFuncListTaskRedNum(), 6);  // 21 has a task and thus its box, too
  EXPECT_EQ(GetTaskRedPointCount(), 6);
  // This box is claimed already; a repeated call must not turn it back.
  UpdateAllFunctBox(23);
  UpdateAllFunctBox(22);
  EXPECT_EQ(list(), (Ids{26, 25, 24, 21}));
  // With its box back, 23 returns to its place by task_order, between 24 and 21. The unknown group
  // 99 changes nothing.
  gTaskData.functionTask.at(23)->boxClaimed = false;
  UpdateAllFunctBox(99);
  EXPECT_EQ(list(), (Ids{26, 25, 24, 23, 21}));
}

TEST_F(TaskTest, AClaimBooksMarksAndShows) {
  const auto gold = MakeRef(Award{.resources = {{TRBResourceType::GOLD, 100}}});
  // The reply depends on the request, so one handler serves all four kinds. The function claim
  // runs last and brings level 10; that the level is still 9 at the end shows that only the
  // chapter's player data is used.
  server.On<TaskClaimRequest>([&](const TaskClaimRequest& request) {
    TaskClaimReply reply{.award = gold, .totalScore = 120};
    if (request.taskType == SERVER_TASK_TYPE::chapter) reply.player = TRBGamePlayer{.level = 9};
    if (request.taskType == SERVER_TASK_TYPE::func) reply.player = TRBGamePlayer{.level = 10};  // of no use here
    return reply;
  });
  Load({.chapterTasks = ChapterTaskRecord{.chapterId = 3, .tasks = {Task(31, 1)}},
        .dailyTasks = DailyWeeklyTaskRecord{.tasks = {Task(1, 1)}},
        .weeklyTasks = DailyWeeklyTaskRecord{.tasks = {Task(11, 1)}},
        .funcTasks = {Group(22, {Task(221, 1)})}});
  const struct {
    int type;
    std::int64_t taskId, funcId;
    // A function, as the state is read twice: before the reply, when it must still be 1, and after
    // it.
    std::function<int()> getState;
    int tutorialEvents;
  } cases[] = {
      {SERVER_TASK_TYPE::chapter, 31, 0, [] { return GetChapterSubTaskById(31)->state; }, 1},
      {SERVER_TASK_TYPE::daily, 1, 0, [] { return GetDailyTaskById(1)->state; }, 0},
      {SERVER_TASK_TYPE::weekly, 11, 0, [] { return GetWeeklyTaskById(11)->state; }, 0},
      {SERVER_TASK_TYPE::func, 221, 22, [] { return gTaskData.functionTask.at(22)->tasks[0]->state; }, 1},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.type);
    Forget();
    RequestTaskReward(test.type, test.taskId, RewardPopup::Last, test.funcId);
    EXPECT_EQ(test.getState(), 1);
    Settle();
    EXPECT_EQ(server.Sent<TaskClaimRequest>().at(0).funcId.value_or(0), test.funcId);
    EXPECT_EQ(test.getState(), 2);
    EXPECT_TRUE(IsOpen("custom_reward"));
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_task_updated), 1);
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_draw_task_reward_success), test.tutorialEvents);
    // An open popup would make the next round's check pass by itself.
    Close("custom_reward");
  }
  // Four claims of 100 each.
  EXPECT_EQ(DataPlayer.gold, 400);
  EXPECT_EQ(DataPlayer.level, 9);
  EXPECT_EQ(gTaskData.dailyTask.totalScore, 120);
  EXPECT_EQ(gTaskData.weeklyTask.totalScore, 120);

  // Back to claimable, so that a failed claim can be seen to leave the task alone: no mark, no
  // popup, no overlay.
  SetDailyTaskStateById(1, 1);
  for (const bool isRefused : {true, false}) {
    isRefused ? server.Refuse<TaskClaimRequest>() : server.Garble<TaskClaimRequest>();
    RequestTaskReward(SERVER_TASK_TYPE::daily, 1, RewardPopup::First);
    Settle();
    EXPECT_EQ(GetDailyTaskById(1)->state, 1);
    EXPECT_FALSE(IsOpen("custom_reward"));
    EXPECT_FALSE(host::IsBusy());
  }
}

TEST_F(TaskTest, TheChaptersRewardLeadsToTheNextOne) {
  UpdatePlayerChapterTask({.chapterId = 3, .tasks = {Task(31, 2)}});
  server.Reply<ChapterClaimRequest>({.award = MakeRef(Award{.resources = {{TRBResourceType::GOLD, 5}}}),
                                     .chapterTasks = ChapterTaskRecord{.chapterId = 4, .tasks = {Task(41, 0)}}});
  std::int64_t booked = 0;
  RequestChapterReward(RewardPopup::First, [&] {
    // The callback runs between booking and announcing: the next chapter is stored already, while
    // the update event is still to come.
    booked = gTaskData.chapterTask.chapterId;
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_task_updated), 0);
  });
  Settle();
  EXPECT_EQ(booked, 4);
  EXPECT_EQ(DataPlayer.gold, 5);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_task_updated), 1);
  // The tutorial's event waits for the popup to close, so that the two don't get in each other's
  // way.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_draw_task_chapter_reward_success), 0);
  Run(2);
  TapOutside();
  ASSERT_FALSE(IsOpen("custom_reward"));
  const auto& drawn = EventManager.posted;
  const auto event =
      std::ranges::find(drawn, EVENT_TYPE::e_event_trigger_event_draw_task_chapter_reward_success, &Event::GetEvent);
  ASSERT_NE(event, drawn.end());
  // The event names the chapter whose reward was drawn, 3, although the store has moved on to 4.
  // The ID must therefore be kept from before the booking.
  EXPECT_EQ(event->As<event_trigger_event_draw_task_chapter_reward_success>()->m_chapterTaskId, 3);
}

TEST_F(TaskTest, TheTutorialGoesOnWithoutThePopup) {
  server.Reply<ChapterClaimRequest>({.award = MakeRef(Award{.resources = {{TRBResourceType::GOLD, 5}}})});
  // Holding the reply back makes room for a change of scene between request and answer.
  server.Hold<ChapterClaimRequest>();
  RequestChapterReward(RewardPopup::Last);
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_WORLD_MAP);  // the player has left before the answer
  server.Release<ChapterClaimRequest>();
  Settle();
  EXPECT_FALSE(IsOpen("custom_reward"));
  // No popup opens, so the event can't depend on one being closed.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_draw_task_chapter_reward_success), 1);
}

TEST_F(TaskTest, BoxesAreClaimedOnce) {
  server.Reply<TaskBoxRequest>({.award = MakeRef(Award{.resources = {{TRBResourceType::GOLD, 5}}})});
  Load({.dailyTasks = DailyWeeklyTaskRecord{.totalScore = 40}, .funcTasks = {Group(22, {})}});
  int called = 0;
  for (const auto& [type, id] :
       {std::pair(SERVER_TASK_TYPE::daily, 1),
        {SERVER_TASK_TYPE::weekly, 6},
        {SERVER_TASK_TYPE::func, 22},
        {SERVER_TASK_TYPE::chapter, 2}}) {
    // Each kind names its box differently: by row for daily and weekly, by function ID for func
    // and by chapter for the last.
    requestReceiveTaskData({type, id}, [&] { ++called; });
    Settle();
    EXPECT_TRUE(IsOpen("custom_reward"));
    Close("custom_reward");
  }
  EXPECT_EQ(called, 4);
  EXPECT_EQ(DataPlayer.gold, 20);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_task_redpoint_updated), 4);
  EXPECT_TRUE(GetDailyTaskClaimedIsGet(1));
  // The score of 40 reaches this box as well, but only the requested one is marked.
  EXPECT_FALSE(GetDailyTaskClaimedIsGet(2));
  EXPECT_TRUE(GetWeeklyTaskClaimedIsGet(6));
  EXPECT_TRUE(gTaskData.functionTask.at(22)->boxClaimed);
}

}  // namespace
