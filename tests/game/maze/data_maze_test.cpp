/*
 * Tests the maze's state in gDataMaze without looking at the drawn board: which slabs may be
 * lifted, how a cell appears, how server data is merged and which level rewards can be claimed.
 * The fixture loads a small layer and passes it to UpdateMazeData, and the tests then change
 * single cells or items and ask the query functions again. Tests that send requests or receive
 * pushes log in first and call Settle before they check the result. The maze's id doubles as the
 * number of the current level, so it decides both the table of cells and the rewards that are
 * reached.
 */
#include <algorithm>
#include <limits>

#include "game/common/enums.h"
#include "game/items/award.h"
#include "game/maze/maze_messages.h"
#include "game/player/player_records.h"
#include "host/data/player.h"
#include "tests/fixture.h"
#include "tests/game/states.h"

namespace {

// Layer 1 is 3 by 3 cells: 101 to 109, row by row.
struct MazeTest : GameTest {
  MazeTest() {
    Config("ct_maze", "id,hp\n3,30\n5,0\n7,0\n10,0");
    Config("ct_maze_map", "id,bosshp\n1,500\n2,900\n3,900\n4,900");
    Config("ct_maze_map_cell", "id,cell_id\n7,\"101,102,103,104,105,106,107,108,109\"");
    std::string cells = "id,pos_x,pos_y,npc_id\n";
    // The position follows from the index, x = i % 3 and y = i / 3, so 105 (i = 4) is the middle.
    // The monster is 102, the item 107 and the boss 109; the other cells are bare.
    for (int i = 0; i < 9; ++i) {
      cells +=
          std::to_string(101 + i) + "," + std::to_string(i % 3) + "," + std::to_string(i / 3) + "," +
          (i == 8   ? "5"
           : i == 1 ? "3"
           : i == 6 ? "10"
                    : "7") +
          "\n";
    }
    Config("ct_maze_data1", cells);
    UpdateMazeData({.id = 1, .mapId = 7});
  }

  // Tells the maze of one cell as the server would. With the defaults the cell is open and has
  // nothing left to beat, so its neighbours can be reached from it.
  static void Know(std::int64_t id, std::int64_t hp = 0, bool block = false) {
    UpdateMazeCell(MakeRef(MazeCellRecord{.dataId = id, .cellRemainHp = hp, .block = block}), {});
  }
};

TEST_F(MazeTest, ASlabOpensBesideClearedGround) {
  Know(101);
  EXPECT_EQ(GetMazeCellUnlockSkin(104), "green");
  EXPECT_EQ(GetMazeCellUnlockSkin(105), "ordinary");  // only a corner touches
  // With the shovel a corner is enough: 101 at (0, 0) now opens 105 at (1, 1).
  UpdateMazeItem(MazeCellType::shovel);
  EXPECT_EQ(GetMazeCellUnlockSkin(105), "green");
  Know(109, 0, true);  // the boss shows, but is still covered
  EXPECT_EQ(GetMazeCellUnlockSkin(108), "ordinary");
  Know(102, 30);  // a monster beside 105, at the corner of 104
  // A living monster blocks the slabs at its sides, not those at its corners, and it wins over the
  // cleared ground at 101. With 0 hp it counts as cleared ground itself.
  EXPECT_EQ(GetMazeCellUnlockSkin(105), "red");
  EXPECT_EQ(GetMazeCellUnlockSkin(104), "green");
  Know(102, 0);
  EXPECT_EQ(GetMazeCellUnlockSkin(105), "green");
}

TEST_F(MazeTest, WhatACellLooksLike) {
  const auto look = [](std::int64_t id) { return GetMazeCellStateById(GetMazeMapLevelCfg().row(id)); };
  EXPECT_EQ(look(104).anim, "slabstone");
  EXPECT_EQ(look(107).anim, "detector");  // an item
  Know(109, 320, true);
  EXPECT_EQ(look(109).anim, "slabstone");
  // The remaining hp comes from the cell and the maximum from bosshp of layer 1, since the boss
  // has hp 0 in ct_maze.
  EXPECT_EQ(look(109).progressCurNum, 320);
  EXPECT_EQ(look(109).progressMaxNum, 500);
  UpdateMazeItem(MazeCellType::detector);
  EXPECT_EQ(look(109).anim, "detector");
  Know(109, 320);
  EXPECT_EQ(look(109).anim, "open_obstacle");
}

TEST_F(MazeTest, ALayoutMetAgainHasTheCellsOfItsLayer) {
  // The first lookup matters: if its result were kept under the map id 7 alone, the second one
  // would return the monster 3 of layer 1 instead of the 6 from ct_maze_data2.
  EXPECT_EQ(GetMazeMapCfgById(7).at({1, 0})->intValue("npc_id"), 3);
  Config("ct_maze_data2", "id,pos_x,pos_y,npc_id\n102,1,0,6");
  UpdateMazeData({.id = 2});
  EXPECT_EQ(GetMazeMapCfgById(7).at({1, 0})->intValue("npc_id"), 6);
}

TEST_F(MazeTest, OnlyAWholeMazeReplacesTheLastOne) {
  Know(101);
  UpdateMazeItem(MazeCellType::shovel);
  // An update without an id is merged into the present maze and keeps cells and items. One with an
  // id starts a new maze and drops both.
  UpdateMazeData({.mineData = MazeMemberRecord{.moveValue = 5}});
  EXPECT_EQ(gDataMaze.mineData.moveValue, 5);
  EXPECT_TRUE(GetMazeCellDataById(101));
  EXPECT_TRUE(MazeHaveItemById(MazeCellType::shovel));
  UpdateMazeData({.id = 2});
  EXPECT_FALSE(GetMazeCellDataById(101));
  EXPECT_FALSE(MazeHaveItemById(MazeCellType::shovel));
}

TEST_F(MazeTest, ChangesWaitForTheBoard) {
  Login();
  UpdateMazeData({.id = 1, .mapId = 7});
  Forget();
  const auto player = MakeRef(PlayerSimpleRecord{.name = "Bea"});
  const auto push = [&](std::int64_t hp) {
    server.Push(MazeCellsPush{{MakeRef(MazeCellRecord{102, hp})}, player, {10}});
    Settle();
  };
  // The first push makes 102 known, so it is queued as opened. The second takes 30 down to 10, a
  // difference of 20. Both stay in the queue as no board is there to play them, and item 10 is
  // kept once though it came twice.
  push(30);
  push(10);
  ASSERT_EQ(gDataMaze.updateCells.size(), 2u);
  EXPECT_TRUE(gDataMaze.updateCells[0].isOpen);
  EXPECT_EQ(gDataMaze.updateCells[1].diffHp, 20);
  EXPECT_EQ(gDataMaze.updateCells[1].player->name, "Bea");
  EXPECT_EQ(gDataMaze.itemId, std::vector<int>{10});
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_maze_push_update), 2);
}

TEST_F(MazeTest, NoMoreLevelsAreClaimedThanThereAre) {
  // The number of claimed levels is bounded by the four rows of ct_maze_map and not by the id;
  // counting up to such an id would practically not end.
  UpdateMazeData({.id = 9'000'000'000'000'000});
  UpdateMazeTaskReward(0);
  EXPECT_EQ(gDataMaze.mineData.rewardIds.size(), 4u);
  // Subtracting one from the smallest 64-bit value would overflow, which is undefined for signed
  // integers, so the passed levels need a guard here.
  UpdateMazeData({.id = std::numeric_limits<std::int64_t>::min()});
  EXPECT_TRUE(Open("maze_task_reward"));  // one less than that has been passed
}

TEST_F(MazeTest, RewardsOfLevels) {
  // On level 3 two levels are passed. Claimable rewards come first, then those not reached, and
  // the claimed ones last. An id of 0 claims whatever is claimable, after which level 3, not
  // reached, moves to the front.
  UpdateMazeData({.id = 3});
  UpdateMazeTaskReward(1);
  EXPECT_EQ(Describe(GetMazeTaskData()), "2:claimable 3:unreached 4:unreached 1:claimed");
  EXPECT_EQ(GetMazeTaskData()[0].progress, 2);
  UpdateMazeTaskReward(0);
  EXPECT_EQ(GetMazeTaskData()[0].state, ClaimState::Unreached);
  EXPECT_EQ(IsMazePass().state, 3);
  const std::int64_t now = host::clocks.serverTime;
  UpdateMazeData({.passTime = 60, .settleTiming = ServerTiming{now, 10}});
  EXPECT_EQ(IsMazePass().state, 2);  // at the very start of the settling
  // The clock counts milliseconds: one past the start is enough to turn the state from passed, 2,
  // into settling, 1.
  host::clocks.serverTime += 1;
  EXPECT_EQ(IsMazePass().state, 1);
}

TEST_F(MazeTest, RewardsAreClaimedOneByOneOrAll) {
  Login();
  UpdateMazeData({.id = 4});
  server.Reply<MazeRewardRequest>({MakeRef(Award{.resources = {{TRBResourceType::GOLD, 5}}})});
  const auto countClaimable = [] {
    return std::ranges::count(GetMazeTaskData(), ClaimState::Claimable, &MazeTaskEntry::state);
  };
  EXPECT_EQ(countClaimable(), 3);
  // On level 4 three rewards are claimable. Claiming level 1 leaves two, and the id 0 takes both
  // in one request. The reply gives 5 gold each time, so two requests add up to 10.
  for (const auto& [id, left] : {std::pair(1, 2), {0, 0}}) {
    Forget();
    RequestMazeGetReward(id);
    Settle();
    EXPECT_TRUE(IsOpen("custom_reward"));
    Close("custom_reward");
    EXPECT_EQ(countClaimable(), left);
    EXPECT_EQ(MazeUpdateTaskRed(), left > 0);
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_maze_update_ui), 1);  // for the list and the red points
  }
  EXPECT_EQ(DataPlayer.gold, 10);
}

TEST_F(MazeTest, ABoxWaitsUntilItIsOpened) {
  Login();
  server.Reply<MazeOperateCellRequest>({.mineData = MazeMemberRecord{.attackValue = 4}, .box = MazeRandomBoxRecord{7}});
  Open("maze_main");
  RequestOperateCell(102, 1);
  Settle();
  EXPECT_TRUE(IsOpen("maze_random_reward"));
  EXPECT_EQ(gDataMaze.mineData.attackValue, 4);
  // Loading the maze again must not lose the unopened box; it goes when the box itself is
  // requested.
  RequestMazeData();
  Settle();
  EXPECT_EQ(gDataMaze.randomBox.id, 7);
  RequestMazeRandomBox();
  Settle();
  EXPECT_EQ(gDataMaze.randomBox.id, 0);
}

}  // namespace
