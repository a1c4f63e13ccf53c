/*
 * Checks how tasks of activities are sorted and judged, how the gifts of several fronts are
 * merged, and when a link is shown. The tests write small config tables as CSV text, fill the
 * player's records by hand and compare the answers, mostly as the id:state text of Describe.
 * Tables and records must be in place before a call, since the results are worked out from both.
 */
#include "game/activity/event_tasks.h"

#include "game/common/enums.h"
#include "tests/game/activity/pages_fixture.h"

namespace {

using EventTasksTest = ActivityPagesTest;

TEST_F(EventTasksTest, TasksBeginWithWhatCanBeClaimed) {
  Config("ct_activity_universal_task", "id,activity_id,order\n1,5,4\n2,5,3\n3,5,2\n4,5,1\n5,6,1\n6,5,1");
  // State 1 is claimable, 0 unreached and 2 claimed. Within a state the order column decides, so 4
  // (order 1) precedes 1 (order 4). Task 5 belongs to activity 6, 99 has no row and row 6 has no
  // task, so none of these is listed.
  const std::vector tasks = {Task(1, 1), Task(2, 0), Task(3, 2), Task(4, 1), Task(5, 1), Task(99, 1)};
  EXPECT_EQ(Describe(GetActivityTask(5, tasks)), "4:claimable 1:claimable 2:unreached 3:claimed");
  UpdateActivityTask(tasks, 4);
  EXPECT_EQ(Describe(GetActivityTask(5, tasks)), "1:claimable 2:unreached 4:claimed 3:claimed");
}

TEST_F(EventTasksTest, EachEventHasItsOwnRuleForWhatWasTaken) {
  // A score of 1500 meets a para2 of 1500 but not 1501. An empty para2 leaves its task unreached
  // instead of counting as 0.
  Config("ct_activity_kingwar_score", "id,activity_id,para2\n1,1,1500\n2,1,1501\n3,1,9000\n4,1,\n5,2,1");
  Config("ct_activity_rich_task", "id,activity_id,score,order\n1,2,10,3\n2,2,20,2\n3,2,30,1\n4,2,5,4");
  Config("ct_slg_invasion_reward",
         "id,activity_id,order,person_score,corp_score\n1,3,1,100,500\n2,3,2,100,499\n3,3,3,999,999");
  const auto war = Hold(1, ActivityType::kingWar)->frontScramble = MakeRef<FrontScrambleRecord>();
  war->score = 1500;
  war->claimedTask = {3};
  EXPECT_EQ(Describe(GetKingWarTaskList(1)),
            "1:claimable 2:unreached 4:unreached 3:claimed");  // once taken, always taken

  Hold(2, ActivityType::millionaire);
  const auto board = MakeRef<ScoreRecord>();
  board->score = 20;
  board->claimed = {3, 4};
  UpdateActivityMonopoly(2, board);
  const auto rewards = GetMonopolyRewardCfg(2);
  EXPECT_EQ(Describe(rewards),
            "2:claimable 1:claimable 3:unreached 4:claimed");  // what isn't reached can't have been taken
  EXPECT_EQ(rewards[2].progressMax, 30);

  // Both scores must be met: 499 alliance points miss the 500 of reward 1 by one, though the
  // personal 120 exceeds its 100.
  const auto invasion = Hold(3, ActivityType::invade)->slgInvasion = MakeRef<InvasionRecord>();
  invasion->personalScore = 120;
  invasion->alliScore = 499;
  invasion->claimed = {3};
  EXPECT_EQ(Describe(UpdateActivityInvadeTask(3)), "2:claimable 1:unreached 3:claimed");
}

TEST_F(EventTasksTest, FrontsYieldTheirGiftsTogether) {
  Config("ct_slg_map_building", "id,reward\n1,\"101,2|102,1\"\n2,\"103,4|101,3\"\n3,\"11,50\"");
  Config("ct_item", "ID,item_quality\n101,2\n102,3\n103,5");
  FrontScrambleRecord war;
  war.package = {{.pkgId = 101, .cap = 5, .assigned = 4}, {.pkgId = 999, .cap = 1}};
  EXPECT_TRUE(GetAllGiftByBuild(war).empty());
  // Amounts add up over the fronts, so 101 gets 2 + 3 = 5. Gifts go by falling item_quality, with
  // 11, which has no ct_item row, last. Front 99 has no building and adds nothing. The package of
  // 101 gives 5 - 4 = 1 for haveCount.
  war.front = {{.cfgId = 1}, {.cfgId = 2}, {.cfgId = 3}, {.cfgId = 99}};
  std::string text;
  for (const FrontGift& gift : GetAllGiftByBuild(war)) {
    text += std::to_string(gift.rewardId) + "x" + std::to_string(*gift.rewardCount) + " " +
            std::to_string(gift.haveCount) + "/" + std::to_string(gift.cap) + " ";
  }
  EXPECT_EQ(text, "103x4 0/0 102x1 0/0 101x5 1/5 11x50 0/0 ");
}

TEST_F(EventTasksTest, OneBuildShowsTheLink) {
  Config("ct_battle_config", "id,value\n292,\"maker,shop\"");
  PlatformHelper.platform = "ios";
  ClientVersion.publisherName = "maker";
  ClientVersion.channelName = "shop";
  EXPECT_TRUE(IsShowIosLink(316101));
  EXPECT_TRUE(IsShowIosLink(316151));
  EXPECT_FALSE(IsShowIosLink(316102));
  ClientVersion.channelName = "other";
  EXPECT_FALSE(IsShowIosLink(316101));
  ClientVersion.channelName = "shop";
  PlatformHelper.platform = "android";
  EXPECT_FALSE(IsShowIosLink(316101));
}

}  // namespace
