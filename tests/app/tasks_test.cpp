// The tasks of the sample world, from the city to the next chapter.
#include <gtest/gtest.h>

#include "game/common/localization.h"
#include "game/items/items.h"
#include "game/task/data_task.h"
#include "host/clock.h"
#include "host/data/player.h"
#include "host/host.h"
#include "host/ui/window.h"
#include "tests/app/sample_game.h"

namespace {

struct SampleTasksTest : SampleGameTest {};

TEST_F(SampleTasksTest, WhatIsDoneInTheCityCountsAndTheChapterEnds) {
  constexpr std::int64_t kRadarTask = 1002;
  EXPECT_TRUE(IsRefused("tasks claim 1002"));
  Do("tasks go 1002");
  Do("city upgrade 2");
  // An upgrade that has merely begun doesn't count; the state goes from 0 to 1 when it is
  // finished.
  EXPECT_EQ(GetChapterSubTaskById(kRadarTask)->state, 0);
  Do("city finish 2");
  EXPECT_EQ(GetChapterSubTaskById(kRadarTask)->state, 1);
  EXPECT_TRUE(IsRefused("tasks go 1002", "it is done: tasks claim 1002"));
  // Taken before the claim, so the check below measures only what the reward adds.
  const std::int64_t pouches = GetItemNum(110120001);
  EXPECT_NE(Do("tasks claim 1002").find("Gold pouch"), std::string::npos);
  EXPECT_EQ(GetItemNum(110120001), pouches + 2);

  EXPECT_TRUE(IsRefused("tasks chapter"));
  Do("tasks finish chapter");
  // 1002 is left out because it was claimed above; claiming it again would be refused, and Do
  // takes a refusal for a failure.
  for (const int id : {1001, 1003, 1004, 1005}) Do("tasks claim " + std::to_string(id));
  EXPECT_TRUE(Tells(Do("tasks chapter"), "you have reached level 13"));
  EXPECT_TRUE(Tells(Do("player"), "level 13 (140 of 260 experience)"));
  EXPECT_EQ(gTaskData.chapterTask.chapterId, 2);
  EXPECT_EQ(DataPlayer.GetPlayerLevel(), 13) << "he has learned from it";
  for (const char* line : {"home", "city sign 7", "tap card 1 @1"}) Do(line);
  EXPECT_NE(Do("tasks").find("Deploy 1 × hero, rank B: 1/1, done"), std::string::npos);
  Do("home");
  EXPECT_TRUE(Tells(Do("tasks go 2003"), "heroes_recruit"));
  Do("home");
  Do("tasks finish chapter");
  Do("tasks claim 2001");

  // The server knows the same.
  const std::string before = Do("tasks");
  // Until here the game has kept its tasks up to date while the player acted. Now it fetches them
  // from the server, and the list has to read exactly as before.
  requestTaskData();
  EXPECT_TRUE(host::Settle());
  EXPECT_EQ(Do("tasks"), before);
}

TEST_F(SampleTasksTest, OnlyWhatThereIsCounts) {
  for (const int chapter : {1, 2}) {
    Do("tasks finish chapter");
    // Loops over a copy, because claiming a task changes the list it comes from.
    for (const auto& task : std::vector(gTaskData.chapterTask.tasks)) Do("tasks claim " + ToText(task->taskId));
    Do("tasks claim chapter");
    Do("home");
    // Chapter 1 has to lead to 2 and chapter 2 to 3, whose tasks the rest of the test needs.
    EXPECT_EQ(gTaskData.chapterTask.chapterId, chapter + 1);
  }
  // The new building counts only after its sign has been tapped: 0/1 here, 1/1 after "city sign
  // 91".
  Do("city build Workshop");
  EXPECT_TRUE(Tells(Do("tasks"), "Have 1 × Workshop: 0/1"));
  EXPECT_TRUE(Tells(Do("tasks go 3001"), "the sign over building 91"));
  Do("city sign 91");
  EXPECT_TRUE(Tells(Do("tasks"), "Have 1 × Workshop: 1/1, done"));
  // The long wait plays frames, so that the march and the rally can come to their end before the
  // task is looked at.
  for (const char* line : {"home", "tap Alliance", "tap Rally", "tap Join", "tap Join @2", "tap March", "wait 300"}) {
    Do(line);
  }
  EXPECT_TRUE(Tells(Do("tasks"), "Win 1 × rally, level: any: 1/1, done"));
}

TEST_F(SampleTasksTest, SoldiersWhoHaveGoneCountNoLonger) {
  // The 12 Riflemen are gone as soon as the training begins, so the task falls to 0 of 20;
  // cancelling gives them back and it shows 12 again.
  const std::string trained = Do("city train 5 Machine");
  EXPECT_TRUE(Tells(trained, "take the place of 12 Riflemen"));
  EXPECT_TRUE(Tells(trained, "（0/20）  Have 20 Riflemen"));
  EXPECT_TRUE(Tells(Do("city cancel 5"), "（12/20）  Have 20 Riflemen"));
}

TEST_F(SampleTasksTest, TheWayToTheMazeAsksForAnAlliance) {
  // Without an alliance, the button that leads to the maze has to open the window for joining or
  // founding one.
  Do("alliance expel");
  Do("tasks go 4041");
  EXPECT_TRUE(Tells(Do("tap qianwang @5"), "corps_join_or_create"));
}

TEST_F(SampleTasksTest, TheDaysScoreFillsItsBoxes) {
  EXPECT_TRUE(IsRefused("tasks box daily 1"));
  // The points of this one task are enough for the first box but not for the second, which stays
  // refused below.
  Do("tasks claim 5001");
  EXPECT_TRUE(Tells(Do("tasks"), "box daily 1: to claim"));
  Do("tasks box daily 1");
  EXPECT_TRUE(IsRefused("tasks box daily 1"));
  EXPECT_TRUE(IsRefused("tasks box daily 2"));

  // A new day.
  Do("tasks finish daily");
  Do("home");
  // Sets the clock to the very moment of the refresh; the frames played next let the game notice
  // it by itself.
  host::clocks.serverTime = gTaskData.dailyTask.refreshTime;
  host::Run(0.5);
  EXPECT_EQ(GetDailyTaskById(5004)->state, 0);
  // Asks the server directly for a task that is no longer done, since the terminal would refuse
  // the line. No reward window may appear.
  RequestTaskReward(SERVER_TASK_TYPE::daily, 5004, RewardPopup::Last);
  EXPECT_TRUE(host::Settle());
  EXPECT_FALSE(WindowManager.IsWindowShow(203)) << "there is nothing to be received";
  EXPECT_TRUE(IsRefused("tasks box daily 1"));
  EXPECT_EQ(gTaskData.dailyTask.totalScore, 0);
  // This task was claimed before the refresh; that it can be claimed again shows that the new day
  // has reset it.
  Do("tasks claim 5001");
}

TEST_F(SampleTasksTest, WhatIsPlayedCounts) {
  // The rows build on each other in one game: the shop brings the Diamonds spent to 90, and the
  // upgrade in the next row adds 8, which makes 98. Another order would need other numbers.
  const struct {
    std::vector<const char*> lines;
    const char* shown;
  } roads[] = {
      {{"city gather 8"}, "gather 2000 Gold: 2000/2000, done"},
      {{"alliance help"}, "Help your allies 2 ×: 2/2, done"},
      {{"tap Alliance", "tap Donate", "tap jinbi", "home"}, "Donate to your alliance 1 ×: 1/1, done"},
      {{"tap Recruit", "tap yici", "home"}, "common recruitment: 1/1, done"},
      {{"shop 2 201"}, "Spend 500 Diamonds: 90/500"},
      {{"city upgrade 2", "city finish 2"}, "Spend 500 Diamonds: 98/500"},
      {{"tasks go 1004", "tap Attack", "battle win", "tap Leave", "home"}, "Conquer Bridge: 1/1, done"},
      {{"maze open 1 2"}, "Use the Treasure maze: 1/1, done"},
      {{"mines attack 112", "tap kaishi", "battle lose", "tap queren", "home"}, "Mine war: Fight 2 ×: 1/2"}};
  for (const auto& [lines, shown] : roads) {
    for (const char* line : lines) Do(line);
    const std::string tasks = Do("tasks");
    EXPECT_NE(tasks.find(shown), tasks.npos) << lines[0] << "\n" << tasks;
  }
  EXPECT_TRUE(Tells(Do("page 1701"), "5 50 Diamonds: to claim"));  // he has spent some
  // This time no frames are played; the tasks of the new day are requested instead, and the login
  // has to count for it too.
  host::clocks.serverTime = gTaskData.dailyTask.refreshTime;
  requestTaskData();
  EXPECT_TRUE(host::Settle());
  EXPECT_NE(Do("tasks").find("6001  Log in: 2/5"), std::string::npos);
}

}  // namespace
