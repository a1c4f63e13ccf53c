// The smaller windows of the maze.
#include "game/corps/data_corps.h"
#include "game/items/award.h"
#include "game/maze/maze_messages.h"
#include "game/maze/windows/window_1092_maze_log.h"
#include "game/rank/data_rank.h"
#include "tests/fixture.h"

namespace {

// Puts two battle settings and one maze name in place and logs in, since these tests start from
// windows and never enter the scene.
class MazeWindowsTest : public GameTest {
 protected:
  MazeWindowsTest() {
    // The 20 turns up again as the right half of "4/20" in the count list.
    Config("ct_battle_config", "id,value\n262,20\n263,10");
    Config("ct_maze", "id,name\n10,shovel");
    Login();
  }
};

TEST_F(MazeWindowsTest, TheLogGoesBackDayByDay) {
  // Half a day in milliseconds, so the entries lie twelve hours away from midnight and fall
  // clearly on 1/1 or 1/2.
  constexpr std::int64_t kNoon = kDay * kMs / 2;
  MazeLogParam param;
  // One entry on the first day and two on the second, a second apart. The log arguments are
  // strings, and "10" is the id that ct_maze turns into "shovel"; "somewhere" appears nowhere in
  // the text.
  for (const std::int64_t time : {kNoon, kDay * kMs + kNoon, kDay * kMs + kNoon + 1000})
    param.logs.push_back({.time = time, .logKey = "loc_maze_pickup_log", .logArgs = {"Ann", "somewhere", "10"}});
  param.stats = {{.moveValue = 3, .consumeStat = 1}, {.moveValue = 4, .consumeStat = 9}};
  Text("loc_maze_pickup_log", "{0} found a {1}");
  const auto window = Open(param);
  const auto area = window->root->At("slider_log");
  const auto list = ListIn(area);
  std::vector<std::string> rows;
  for (int i = 0; i < list->GetRowCount(); ++i) rows.push_back(list->ShowRow(i)->At("desc_label")->getString());
  // Three entries and two dates make five rows, and the other two belong to the days' layout. The
  // second date stands at index 4, so one of them separates the days.
  ASSERT_EQ(rows.size(), 7u);
  EXPECT_EQ(rows[0], "1/2");
  // The latest entry comes first: ":01" is the one with 1000 ms added.
  EXPECT_TRUE(rows[1].ends_with(":01]Ann found a shovel")) << rows[1];
  EXPECT_EQ(rows[4], "1/1");
  for (const Ref<Node>& node : {area, Ref<Node>(list)}) node->setContentSize({100, 20});  // too low for all
  list->jumpToRow(6);
  Tap("tag", "2");
  // Row 0 takes moveValue 4 from the last of the stats, so this list runs backwards too.
  EXPECT_EQ(ListIn(window->root->At("slider_count"))->ShowRow(0)->At("move_label")->getString(), "4/20");
  Tap("tag", "1");
  // Row 6 is the last of the seven, so its item exists here only if changing tabs and back didn't
  // return the list to the top.
  EXPECT_TRUE(list->GetItem(6)) << "the log stays where he left it";
}

TEST_F(MazeWindowsTest, ABoxShakesUntilItOpens) {
  Config("ct_maze_drop_box", "id,box_img,box_quality,upgrade_times\n1,box1,blue,2");
  Config("ct_item", "id,item_quality\n7,1");
  // The box has id 1 and no upgrades yet; its row in ct_maze_drop_box allows two.
  gDataMaze.randomBox = {1, {}};
  const auto window = Open("maze_random_reward");
  TapOutside();
  EXPECT_TRUE(IsOpen("maze_random_reward"));
  EXPECT_EQ(host::TouchPoint({1, 1}), 1096);  // and nothing below hears it
  // The answer must be ready before the tap. It returns the same box with one upgrade, so the
  // first of the two icons changes to skin2 and the second keeps skin1.
  server.Reply<MazeBoxRequest>({.box = MazeRandomBoxRecord{1, {0}}});
  Tap("box");
  Settle();
  Step(120);  // it shakes, or opens
  EXPECT_EQ(window->root->At("icon_anim1")->getSkin(), "skin2");
  EXPECT_EQ(window->root->At("icon_anim2")->getSkin(), "skin1");
  // A reward in place of a box ends the game: this window closes and the reward window opens.
  server.Reply<MazeBoxRequest>({.reward = MakeRef(Award{.items = {{7, 1}}})});
  Tap("box");
  Settle();
  Step(120);  // it shakes, or opens
  EXPECT_FALSE(IsOpen("maze_random_reward"));
  EXPECT_TRUE(IsOpen("custom_reward"));

  // There was nothing in it, but it still closes.
  gDataMaze.randomBox = {1, {}};
  Open("maze_random_reward");
  // An answer with neither box nor reward.
  server.Reply<MazeBoxRequest>({});
  Tap("box");
  Settle();
  Step(120);  // it shakes, or opens
  EXPECT_FALSE(IsOpen("maze_random_reward"));
}

TEST_F(MazeWindowsTest, TheButtonsOfRewardsShowWhatCanBeClaimed) {
  Config("ct_maze_map", "id,res_reward\n1,\"11,20\"\n2,\"11,40\"");
  // The player stands on map 2, which makes the reward of map 1 claimable while that of map 2
  // stays grey.
  UpdateMazeData({.id = 2});
  server.Reply<MazeRewardRequest>({});
  const auto window = Open("maze_task_reward");
  const auto list = ListIn(window->root->At("slider"));
  const auto claimAll = window->root->At("yijian_button");
  EXPECT_EQ(claimAll->getSkin(), "green_xc1");
  EXPECT_EQ(list->ShowRow(0)->At("lingqu_button")->getSkin(), "green0_effect");
  EXPECT_EQ(list->ShowRow(1)->At("lingqu_button")->getSkin(), "grey0");
  EXPECT_EQ(ListIn(list->ShowRow(0)->At("slider"))->ShowRow(0)->getSkin(), "reward");  // the cell is the icon
  // The second tap finds nothing left to claim, so one request is sent in all.
  for (int taps = 0; taps < 2; ++taps) {
    Tap(claimAll);
    Settle();
  }
  EXPECT_EQ(server.Sent<MazeRewardRequest>().size(), 1u);
  EXPECT_EQ(claimAll->getSkin(), "grey_xc1");
  // Map 1 was row 0 before the claim. Claimed rows sink below the open ones, so it is looked for
  // at row 1.
  EXPECT_EQ(list->ShowRow(1)->getSkin(), "receive");
  EXPECT_FALSE(list->ShowRow(1)->At("lingqu_button")->IsShown());
}

TEST_F(MazeWindowsTest, TheWorldsRankingIsFetchedOnce) {
  Config("ct_maze_rank_reward", "id,rank_range,rank,res_reward,item_reward\n1,2,\"4,10\",\"11,5\",");
  const auto row = [](int rank, std::int64_t score) {
    RankRow made;
    made.rank = rank;
    made.score = score;
    return MakeRef<RankRow>(made);
  };
  // Rank 2 is handed in before rank 1 to show that the list sorts by rank.
  UpdateMazeRank(1, MakeRef(RankReply{{row(2, 1000), row(1, 90'061'000)}, row(0, 3)}));
  server.Reply<MazeRankRequest>({{row(4, 5)}, row(10, 5)});
  const auto window = Open("maze_rank");
  const auto list = ListIn(window->root->At("slider"));
  // 90,061,000 ms are 86,400 + 3,600 + 60 + 1 seconds: one day and 01:01:01.
  EXPECT_EQ(list->ShowRow(0)->At("integral_label")->getString(), "loc_maze_ranking_time1loc_day 01:01:01");
  EXPECT_EQ(list->ShowRow(1)->At("integral_label")->getString(), "loc_maze_level");
  // Going back to tab 2 uses the answer already held, hence one request for two visits.
  for (const char* tab : {"2", "1", "2"}) {
    Tap("tab", tab);
    Settle();
  }
  EXPECT_EQ(server.Sent<MazeRankRequest>().size(), 1u);
  // The player's own record, rank 10, isn't counted among the rows.
  EXPECT_EQ(list->GetRowCount(), 1);
  Tap("jiangli");
  EXPECT_EQ(LabelOf(Window("maze_rank_reward"), "reward_label"), "loc_commander_battle_reward_preview");
  EXPECT_EQ(ListIn(Window("maze_rank_reward")->root->At("slider"))->ShowRow(0)->At("rank_label")->getString(), "4~10");
}

TEST_F(MazeWindowsTest, TheWorldsRankingNeedsNoSecondAnswer) {
  UpdateMazeRank(1, MakeRef(RankReply{{MakeRef<RankRow>()}, MakeRef<RankRow>()}));
  server.Refuse<MazeRankRequest>();
  const auto window = Open("maze_rank");
  Tap("tab", "2");
  Settle();
  EXPECT_EQ(ListIn(window->root->At("slider"))->GetRowCount(), 1);  // those of the zone
  Tap("tab", "1");
  // No Settle is needed here: after the refusal the tab isn't asked for again, and it shows the
  // empty look at once.
  Tap("tab", "2");
  EXPECT_EQ(window->root->getSkin(), "empty");
  EXPECT_EQ(server.Sent<MazeRankRequest>().size(), 1u);
}

}  // namespace
