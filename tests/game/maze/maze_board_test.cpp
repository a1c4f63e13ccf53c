// The maze's board and the tips of its cells.
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/maze/maze_messages.h"
#include "game/maze/windows/window_1091_maze_tip.h"
#include "game/player/data_player.h"
#include "game/player/player_records.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

// The server clock counts milliseconds, so this is multiplied by 1000 wherever it is assigned to
// serverTime, while attackCd takes the seconds as they are.
constexpr std::int64_t kNow = 1'000'000;  // seconds

// 3 by 3 cells in the upper left corner of the board: the way in, a monster and a rock beside it, the boss, the exit.
class MazeBoardTest : public GameTest {
 protected:
  using Cells = std::map<std::int64_t, Ref<MazeCellRecord>>;
  // The values run on from 101 and must match the ids in ct_maze_data1, because Box works out a
  // cell's place from its distance to kEnter.
  enum Cell { kEnter = 101, kMonster, kBare, kRock, kItem, kBare2, kBare3, kBoss, kExit };

  MazeBoardTest() {
    // Of these, 261 is the 12 minutes in which an attack energy returns and 263 the most that can
    // be held, 10, as EnergiesComeBackOneByOne expects.
    Config("ct_battle_config", "id,value\n260,6\n261,12\n262,20\n263,10");
    Config("ct_maze",
           "id,name,des,hp,cost_type,cost_hp,reduce_boss_hp,item_skin\n1,enter,,0,0,0,0,\n2,exit,,0,0,0,0,\n"
           "3,scout,loc_scout,30,2,0,15,\n5,boss,,0,2,0,0,\n6,rock,,20,1,0,0,\n7,bare,,0,0,0,0,\n8,slab,,0,1,2,0,\n"
           "10,shovel,,0,0,0,0,shovel_skin");
    Config("ct_maze_map", "id,bosshp\n1,500\n2,900");
    Config("ct_maze_map_cell", "id,cell_id\n7,\"101,102,103,104,105,106,107,108,109\"\n8,201");
    Config("ct_maze_data1",
           "id,pos_x,pos_y,npc_id\n101,0,0,1\n102,1,0,3\n103,2,0,7\n104,0,1,6\n105,1,1,10\n106,2,1,7\n107,0,2,7\n"
           "108,1,2,5\n109,2,2,2");
    for (const char* key :
         {"loc_maze_atk_tips", "loc_maze_other_atk_tips", "loc_maze_atk_succ_tips", "loc_maze_other_atk_succ_tips",
          "loc_maze_remove_succ_tips", "loc_maze_other_remove_tips", "loc_maze_act_cost_tips",
          "loc_maze_atk_cost_tips"}) {
      // Cuts off the nine characters of "loc_maze_" and appends both placeholders, so
      // "loc_maze_atk_tips" becomes "atk_tips {0} {1}". A placeholder that gets no argument stays
      // in the message, which shows how many were passed.
      Text(key, std::string(key).substr(9) + " {0} {1}");
    }
    Text("loc_maze_atk_power", "{0}/{1} {2} +{3}");
    Text("loc_maze_atk_power_max", "{0}/{1}");
    Text("loc_maze_settlement", "{0} left");
    Text("loc_maze_complete", "{0}");
    Text("loc_scout", "takes {0}");
    host::clocks.serverTime = kNow * 1000;
    Login();
    DataPlayer.name = "Ann";
    gPlayerData.triggerGuides[TRIGGER_GUIDE::First_Open_Maze] = 1;
    // At the start the way in is open and the boss is known but still covered. All other cells are
    // unknown, so they lie under their slabs.
    UpdateMazeData({.id = 1,
                    .mapId = 7,
                    .cells = Cells{{kEnter, Make(kEnter)}, {kBoss, Make(kBoss, 500, true)}},
                    .mineData = MazeMemberRecord{.moveValue = 20, .attackValue = 2, .attackCd = kNow}});
    Forget();
  }

  // With the defaults this is an open cell without hp; block keeps it covered, and clear marks
  // what was on it as beaten or taken.
  static Ref<MazeCellRecord> Make(int id, std::int64_t hp = 0, bool block = false, bool clear = false) {
    return MakeRef(MazeCellRecord{.dataId = id, .cellRemainHp = hp, .block = block, .clear = clear});
  }
  // Delivers a change of a cell as the doing of the named player. The default is the name of the
  // logged-in player, and the board words its messages differently for anybody else.
  void Push(const Ref<MazeCellRecord>& cell, const std::string& name = "Ann", std::vector<int> items = {}) {
    server.Push(MazeCellsPush{{cell}, MakeRef(PlayerSimpleRecord{.name = name}), items});
    Settle();
  }
  // The nodes are named by row and then column: kRock is place 3, so it is box1_0. This holds for
  // the cells of the fixture's 3 by 3 block only.
  Ref<Node> Box(int id) {
    const int place = id - kEnter;
    return Window("maze_main")->root->At("map_anim/box" + std::to_string(place / 3) + "_" + std::to_string(place % 3));
  }
  Ref<Node> Obstacle(int id) { return Box(id)->At("obstacle_anim"); }
  void TapSlab(int id) { Tap("shiban", std::to_string(id)); }
  void TapObstacle(int id) { Tap("obstacle", std::to_string(id)); }
};

TEST_F(MazeBoardTest, FromTheFirstSlabToTheExit) {
  const auto board = Open("maze_main");
  EXPECT_EQ(SoundManager.music, ENUM_SOUND_INDEX::sound_maze_bg);
  EXPECT_EQ(Box(kMonster)->At("slab_anim")->getSkin(), "green");
  EXPECT_FALSE(Obstacle(kMonster)->isVisible());
  EXPECT_TRUE(Box(kItem)->At("arrow_anim")->isVisible());  // seen through its slab
  // The item lies in the middle and touches the open way in only at a corner, so its slab can't be
  // lifted yet.
  TapSlab(kItem);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_maze_position_locked_tips"});
  EXPECT_FALSE(IsOpen("maze_tip"));

  // The slab opens by push, whoever lifted it.
  server.Reply<MazeOpenCellRequest>(
      {.mineData = MazeMemberRecord{.moveValue = 18, .attackValue = 2, .attackCd = kNow}});
  // The reply carries only the player's energies, which is enough for the message and the cost.
  // The cell itself stays as it was until the push below.
  TapSlab(kMonster);
  EXPECT_EQ(LabelOf(Window("maze_tip"), "tips_bg/queren_button/btn_label"), "{T=rich/btn_consume_12_shovel.png}x1");
  Tap("queren");
  EXPECT_FALSE(IsOpen("maze_tip"));
  Settle();
  EXPECT_EQ(Messages().back(), "remove_succ_tips slab {1}");
  EXPECT_TRUE(board->root->At("cost_anim")->isVisible());
  // The 2 is the cost_hp of the slab, and it also fits the drop of moveValue from 20 to 18.
  EXPECT_EQ(LabelOf(board, "cost_anim/number_label"), "act_cost_tips 2 {1}");
  Forget();
  Push(Make(kMonster, 30));
  EXPECT_TRUE(board->root->At("cost_anim")->isVisible());  // the repaint lets it play on
  EXPECT_EQ(Box(kMonster)->getCurrentAnimation(), "open_obstacle");
  EXPECT_TRUE(Messages().empty());
  EXPECT_EQ(Box(kMonster)->getChildByTag(800)->At("number_label")->getString(), "30/30");
  // The monster now beside the item is alive, so it doesn't count as cleared ground and the item's
  // slab stays locked.
  EXPECT_EQ(Box(kItem)->At("slab_anim")->getSkin(), "ordinary");

  // No more energy can be spent than there is.
  server.Reply<MazeOperateCellRequest>({.mineData = MazeMemberRecord{.moveValue = 18, .attackCd = kNow}});
  TapObstacle(kMonster);
  // The 15 is the monster's reduce_boss_hp. Of its 30 hp no more than the two attack energies
  // could be paid for, so the slider ends at 2.
  EXPECT_EQ(LabelOf(Window("maze_tip"), "tips_bg/desc_label"), "takes 15");
  EXPECT_EQ(LabelOf(Window("maze_tip"), "tips_bg/number_label"), "loc_maze_multi_act1/2");
  Tap("queren");
  Settle();
  EXPECT_EQ(server.Sent<MazeOperateCellRequest>().at(0).costValue, 1);
  // The label tells the 1 that was sent, not the change in the reply, which takes attackValue from
  // 2 to 0.
  EXPECT_EQ(LabelOf(board, "cost_anim/number_label"), "atk_cost_tips 1 {1}");
  TapObstacle(kMonster);
  // With no attack energy left the tip stays open and nothing is sent, while a tap outside closes
  // it.
  Tap("queren");  // nothing is left
  EXPECT_TRUE(IsOpen("maze_tip"));
  EXPECT_EQ(Messages().back(), "loc_maze_atk_power_not_enough_tips");
  TapOutside();
  EXPECT_FALSE(IsOpen("maze_tip"));
  Push(Make(kRock, 20));
  // The rock has cost_type 1 and draws on moveValue, so the empty attackValue doesn't limit it.
  TapObstacle(kRock);  // it takes the other energy
  EXPECT_EQ(LabelOf(Window("maze_tip"), "tips_bg/number_label"), "loc_maze_multi_act1/20");
  TapOutside();

  // The exit stays shut until the boss is beaten.
  Push(Make(kExit));
  TapObstacle(kExit);
  EXPECT_EQ(Messages().back(), "loc_maze_kill_boss_tips");
  Forget();
  // Without this the boss would already be known from the fixture and the next push would not be
  // the first word of him. His appearance and his uncovering leave the hp at 500, so neither may
  // be announced as a fight.
  gDataMaze.cells.erase(kBoss);
  Push(Make(kBoss, 500, true));  // only now the server tells of it
  EXPECT_EQ(Box(kBoss)->getCurrentAnimation(), "slabstone");
  Push(Make(kBoss, 500));
  EXPECT_EQ(Box(kBoss)->getCurrentAnimation(), "open_boss");
  EXPECT_TRUE(Messages().empty()) << "nobody has fought yet";
  Push(Make(kBoss, 0, false, true), "Ben");
  EXPECT_EQ(Messages(), std::vector<std::string>{"other_atk_tips boss Ben"});
  EXPECT_EQ(Obstacle(kExit)->getCurrentAnimation(), "effect");
  // The exit needs no tip: with the boss beaten the tap sends the request at once, without a
  // costValue. Forget above has dropped the earlier blow from the count, so this is the only
  // request.
  TapObstacle(kExit);
  Settle();
  EXPECT_FALSE(IsOpen("maze_tip"));
  ASSERT_EQ(server.Sent<MazeOperateCellRequest>().size(), 1u);
  EXPECT_FALSE(server.Sent<MazeOperateCellRequest>()[0].costValue);
}

TEST_F(MazeBoardTest, AnItemTellsTheEnergyThatItCosts) {
  constexpr int kMap = 110;  // a shovel is free, and a map costs energy
  Config("ct_maze", "id,name,cost_type\n12,map,1");
  Config("ct_maze_map_cell", "id,cell_id\n9,\"105,110\"");
  Config("ct_maze_data1", "id,pos_x,pos_y,npc_id\n110,0,0,12");
  // Both cells start open, so their contents can be tapped without lifting slabs first.
  UpdateMazeData({.id = 1, .mapId = 9, .cells = Cells{{kItem, Make(kItem)}, {kMap, Make(kMap)}}});
  server.Reply<MazeOperateCellRequest>({});
  const auto board = Open("maze_main");
  // The free item has to come first, since the cost shown for the map would otherwise still be
  // playing when the free one is checked.
  for (const int item : {static_cast<int>(kItem), kMap}) {
    TapObstacle(item);
    Tap("queren");
    Settle();
    EXPECT_EQ(board->root->At("cost_anim")->isVisible(), item == kMap);
  }
  EXPECT_EQ(LabelOf(board, "cost_anim/number_label"), "act_cost_tips 1 {1}");
}

TEST_F(MazeBoardTest, EverybodyHearsWhatTheOthersDo) {
  Open("maze_main");
  Push(Make(kMonster, 30));
  Push(Make(kRock, 20));
  Forget();
  const struct {
    Cell cell;
    std::int64_t hp;
    const char *who, *text, *damage;
  } cases[] = {{kMonster, 20, "Ann", "atk_succ_tips scout {1}", "loc_maze_hp_cost_tips"},
               {kMonster, 10, "Ben", "other_atk_succ_tips Ben scout", "loc_maze_hp_cost_tips"},
               {kRock, 10, "Ben", "other_remove_tips Ben rock", "loc_maze_stone_cost_tips"},
               {kRock, 0, "Ann", "remove_succ_tips rock {1}", "loc_maze_stone_cost_tips"},
               {kMonster, 0, "Ann", "atk_tips scout {1}", "loc_maze_hp_cost_tips"}};
  for (const auto& [cell, hp, who, text, damage] : cases) {
    // Clear is set together with the last hp, and this is when the obstacle plays "dead" and the
    // mask appears.
    Push(Make(cell, hp, false, hp == 0), who);
    EXPECT_EQ(Messages().back(), text);
    EXPECT_EQ(Obstacle(cell)->At("num_anim/number_label")->getString(), damage);
    EXPECT_EQ(Obstacle(cell)->getCurrentAnimation(), hp == 0 ? "dead" : "effect");
    EXPECT_EQ(Box(cell)->At("mask")->isVisible(), hp == 0);
  }
  EXPECT_EQ(Messages().size(), std::size(cases));
  TapObstacle(kMonster);  // it lies there until the next paint
  EXPECT_FALSE(IsOpen("maze_tip"));

  // What was found shows in its slot until the next level.
  Push(Make(kItem, 0, false, true), "Ben", {MazeCellType::shovel});
  const auto slot = Window("maze_main")->root->At("right_center/prop_anim1");
  EXPECT_EQ(slot->getSkin(), "shovel_skin");
  Tap("icon");
  EXPECT_EQ(Window("maze_tip")->root->getCurrentAnimation(), "desc");
  TapOutside();
  // The new layer has a single cell at (4, 4), so the boxes of the old one must be hidden and
  // box4_4 must appear.
  Config("ct_maze_data2", "id,pos_x,pos_y,npc_id\n201,4,4,1");
  server.Reply<MazeRequest>({.id = 2, .mapId = 8, .cells = Cells{{201, Make(201)}}});
  server.Push(MazeNextLayerPush{});
  Settle();
  EXPECT_FALSE(slot->isVisible());
  EXPECT_FALSE(Box(kMonster)->isVisible());
  EXPECT_TRUE(Window("maze_main")->root->At("map_anim/box4_4")->isVisible());
}

TEST_F(MazeBoardTest, WhatWasPlayedOnACellEndsInItsTime) {
  Open("maze_main");
  Push(Make(kMonster, 30));
  const auto damage = Obstacle(kMonster)->At("num_anim");
  const auto repaint = [] { PostEvent(EVENT_TYPE::e_event_type_maze_update_ui); };
  // Sent without Settle, because the damage has to be still playing a few steps later.
  server.Push(MazeCellsPush{{Make(kMonster, 20)}, MakeRef(PlayerSimpleRecord{.name = "Ann"})});
  Step(3);
  ASSERT_TRUE(damage->isVisible());
  // A repaint in the middle must not cut the number short. Once its time is over, the next repaint
  // has to hide it.
  repaint();  // the reply to the blow comes behind the push
  EXPECT_TRUE(damage->isVisible());
  Run(1);
  repaint();
  EXPECT_FALSE(damage->isVisible());

  // The boss of the next layer is alive where a monster has died.
  Push(Make(kMonster, 0, false, true));
  EXPECT_EQ(Obstacle(kMonster)->getCurrentAnimation(), "dead");
  // The new cell 201 lies at (1, 0), the same box in which the monster died, so the box is used
  // again. Its animation, its visibility and the damage number all have to be reset for the new
  // boss.
  Config("ct_maze_data2", "id,pos_x,pos_y,npc_id\n201,1,0,5");
  server.Reply<MazeRequest>({.id = 2, .mapId = 8, .cells = Cells{{201, Make(201, 900)}}});
  server.Push(MazeNextLayerPush{});
  Settle();
  EXPECT_TRUE(Obstacle(kMonster)->isVisible());
  EXPECT_EQ(Obstacle(kMonster)->getCurrentAnimation(), "idle");
  EXPECT_FALSE(damage->isVisible());
}

TEST_F(MazeBoardTest, TheBossIsSeenThroughHisSlab) {
  // With no record from the server his hp has to come from the table, the 500 of layer 1, so the
  // bar reads 500/500.
  gDataMaze.cells.erase(kBoss);  // the server hasn't told of him
  UpdateMazeItem(MazeCellType::detector);
  Open("maze_main");
  EXPECT_EQ(Box(kBoss)->getCurrentAnimation(), "detector");
  EXPECT_EQ(Box(kBoss)->getChildByTag(800)->At("number_label")->getString(), "500/500");
  EXPECT_EQ(Box(kBoss)->getChildByTag(800)->getSkin(), "boss");
  EXPECT_TRUE(Obstacle(kBoss)->isVisible());
  // The boss is drawn but his button is off, so a tap reaches the slab and gives the message for a
  // locked place.
  EXPECT_FALSE(Obstacle(kBoss)->At("obstacle_button")->isEnabled());
  TapSlab(kBoss);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_maze_position_locked_tips"});
}

TEST_F(MazeBoardTest, EnergiesComeBackOneByOne) {
  constexpr std::int64_t kPeriod = 12 * 60;
  const auto board = Open("maze_main");
  const auto label = [&] { return LabelOf(board, "right_bottom/detonator_anim/number_label"); };
  Step();
  // A step has already passed, so the twelve minutes read 11:5 and some second; the last digit is
  // left open, as it depends on the length of a step.
  EXPECT_TRUE(label().starts_with("2/10 00:11:5")) << label();
  EXPECT_TRUE(label().ends_with(" +1"));
  // Three whole periods and 60 seconds have gone by, so 2 becomes 5, but by one energy per step,
  // and the fourth step adds nothing. The minute left over counts for the next energy, which
  // leaves just under eleven minutes.
  host::clocks.serverTime = (kNow + 3 * kPeriod + 60) * 1000;
  for (const int held : {3, 4, 5, 5}) {
    Step();
    EXPECT_EQ(gDataMaze.mineData.attackValue, held);
  }
  EXPECT_TRUE(label().starts_with("5/10 00:10:5")) << label();
  host::clocks.serverTime = (kNow + 99 * kPeriod) * 1000;
  // Twenty steps are more than the five needed to get from 5 to 10. At the limit the label changes
  // to the text without a countdown.
  Step(20);
  EXPECT_EQ(label(), "10/10");
  EXPECT_EQ(gDataMaze.mineData.moveValue, 20);
}

TEST_F(MazeBoardTest, NothingIsPlayedWhileTheMazeRests) {
  // Ten of the 70 seconds are over, so the countdown begins just below a minute.
  UpdateMazeData({.settleTiming = ServerTiming{.startTime = (kNow - 10) * 1000, .duration = 70}});
  const auto board = Open("maze_main");
  Step();
  EXPECT_EQ(LabelOf(board, "pass_label").substr(0, 7), "00:00:5");
  EXPECT_FALSE(board->root->At("right_bottom")->isVisible());
  EXPECT_FALSE(Box(kEnter)->isVisible());
  Push(Make(kMonster, 30));
  EXPECT_EQ(gDataMaze.updateCells.size(), 1u);  // kept until the board is drawn
  // This runs beyond the 60 seconds left, and the label stops at one second instead of reaching
  // zero or going below.
  Run(70);
  EXPECT_EQ(LabelOf(board, "pass_label"), "00:00:01 left");
  // 3661 seconds are one hour, one minute and one second. The pass time brings back the controls
  // that were hidden during the settling.
  UpdateMazeData({.passTime = 3'661});
  PostEvent(EVENT_TYPE::e_event_type_maze_update_ui);
  EXPECT_EQ(LabelOf(board, "pass_label"), "01:01:01");
  EXPECT_TRUE(board->root->At("right_bottom")->isVisible());
  EXPECT_EQ(board->root->getSkin(), "pass");
}

TEST_F(MazeBoardTest, TheFingerMovesTheBoard) {
  const auto map = Open("maze_main")->root->At("map_anim");
  const auto place = [&] { return std::pair(map->getPosition().x, map->getPosition().y); };
  host::TouchDown({300, 60});
  // A move of 3 is too small to count. At 4 the board starts, and it takes the whole way from the
  // first touch, not just the part beyond the threshold.
  host::TouchMove({303, 60});
  EXPECT_EQ(place(), std::pair(0.0, 0.0));
  host::TouchMove({304, 62});
  EXPECT_EQ(place(), std::pair(4.0, 2.0));
  host::TouchMove({364, 62});
  EXPECT_EQ(place(), std::pair(64.0, 2.0));
  // Here x would have to be 75, which is too far, so it keeps 64 and isn't pushed to the edge,
  // while y still moves to 22. Each axis is judged by itself.
  host::TouchMove({375, 82});  // one direction is at its end
  EXPECT_EQ(place(), std::pair(64.0, 22.0));
  // The place is taken from the first touch and not from the last move: 370 - 300 = 70, although
  // the finger has just gone back by 5.
  host::TouchMove({370, 82});
  EXPECT_EQ(place(), std::pair(70.0, 22.0));
  host::TouchUp();

  // Moving the board doesn't count as a tap on the cell under the finger.
  const Rect slab = Box(kMonster)->At("slab_anim/shiban_button")->GetWorldBoundingBox();
  const Point middle{slab.x + slab.width / 2, slab.y + slab.height / 2};
  // A drag of 20 is no tap and takes the slab along, so the second drag starts 20 further left,
  // over the same slab. Its way of 8 still counts as a tap.
  host::Drag(middle, {middle.x - 20, middle.y});
  EXPECT_FALSE(IsOpen("maze_tip"));
  host::Drag({middle.x - 20, middle.y}, {middle.x - 12, middle.y});
  EXPECT_TRUE(IsOpen("maze_tip")) << "an unsteady tap counts";
}

TEST_F(MazeBoardTest, ButtonsOfTheBoard) {
  Open("maze_main");
  // Holding the reply shows that the log window opens with the reply and not with the tap.
  server.Hold<MazeLogRequest>();
  Tap("log");
  EXPECT_FALSE(IsOpen("maze_log"));
  server.Release<MazeLogRequest>();
  const struct {
    const char *button, *window;
  } cases[] = {
      {"log", "maze_log"}, {"ranking", "maze_rank"}, {"jiangli", "maze_task_reward"}, {"xinxi", "custom_rule"}};
  for (const auto& [button, window] : cases) {
    // Lets the released log reply arrive, so that Close removes its window and the check below
    // sees one opened by the new tap.
    Settle();
    Close(window);
    Tap(button);
    Settle();
    EXPECT_TRUE(IsOpen(window)) << button;
    Close(window);
  }
  EXPECT_TRUE(server.Sent<MazeRankRequest>().at(0).isZone);
  Tap("fanhui");
  EXPECT_FALSE(IsOpen("maze_main"));
  EXPECT_NE(SoundManager.music, ENUM_SOUND_INDEX::sound_maze_bg);

  // In the audit version the reward button is hidden, and the back button must leave the maze
  // open.
  DataLibrary.isAuditVersion = true;
  const auto board = Open("maze_main");
  EXPECT_FALSE(board->root->At("reward_btn")->isVisible());
  Tap("fanhui");
  EXPECT_TRUE(IsOpen("maze_main"));
  Tap("shovel");
  EXPECT_TRUE(IsOpen("corps_battle_buy_mobility"));
}

TEST_F(MazeBoardTest, ALayoutNamesItsPartsAsItLikes) {
  // The board has to find its parts by their roles: each icon button names the node that shows its
  // item, and the buy button names the label of the energy. None of the usual node names for slots
  // is present.
  Layout(R"({"reichtreasure_ui.ani": {"nodes": {
      "map_anim": {}, "found1": {}, "touch1": {"button": "icon", "face": "found1"},
      "found2": {}, "touch2": {"button": "icon", "face": "found2"},
      "power": {}, "buy": {"button": "shovel", "label": "power"}}}})");
  const auto root = Open("maze_main")->root;
  // No text is set for this key, so the key itself is shown. It is the one for a full store, as
  // moveValue is 20.
  EXPECT_EQ(root->At("power")->getString(), "loc_maze_act_power_max");
  Push(Make(kItem, 0, false, true), "Ben", {MazeCellType::shovel});
  EXPECT_EQ(root->At("found1")->getSkin(), "shovel_skin");
  // One item fills the first slot. For the empty second one both the picture and its separate
  // button have to be hidden.
  EXPECT_FALSE(root->At("found2")->isVisible());
  EXPECT_FALSE(root->At("touch2")->isVisible());
  Tap(root->At("touch1"));
  EXPECT_EQ(Window("maze_tip")->root->getCurrentAnimation(), "desc");
}

// ---- The tip ----

TEST_F(MazeBoardTest, ATipGrowsWithItsTextsAndLiesOnTheBoard) {
  // Small sizes keep the heights easy to compute: the two texts take 20 + 40, and the confirm
  // button is 30 high.
  Layout(R"({"reichtreasure_tips.ani": {"size": [100, 80], "nodes": {
      "tips_bg": {"size": [190, 10]}, "tips_bg/name_label": {"rich": true, "size": [9, 20]}, "tips_bg/desc_label": {"rich": true, "size": [9, 40]},
      "tips_bg/slider_anim/knob_anim/tuodong_button": {"button": "tuodong", "size": [20, 16]},
      "tips_bg/queren_button": {"button": "queren", "size": [80, 30]},
      "tips_bg/number_label": {"rich": true, "size": [9, 10]}}}})");
  const auto parent = Node::create();
  Open("maze_main")->addChild(parent);
  const auto kind = [](int id) { return GetMazeCellTypeCfgById(id); };
  // The two cells lie on either side of the limits. Column 8 turns the tip to the left and column
  // 7 doesn't; row 1 makes it hang down, while from row 2 it stands up.
  Config("ct_cells", "id,pos_x,pos_y\n1,7,2\n2,8,1");
  const auto cell = [](int id) { return TD.getTable("ct_cells").row(id); };
  using Tip = MazeTipParam;
  // The description alone needs 95, the confirm button adds its 30 to make 125, and the choice of
  // an amount adds another 41 for the slider and its number.
  const struct {
    Tip param;
    const char* animation;
    double height;
    Point anchor;
  } cases[] = {{{parent, Tip::kItem, kind(10)}, "desc", 95, {1, 0}},
               {{parent, Tip::kSlab, kind(8), cell(1)}, "single", 125, {0, 0}},
               {{parent, Tip::kOpenCell, kind(10), cell(2)}, "single", 125, {1, 1}},
               {{parent, Tip::kOpenCell, kind(6), cell(2), 5}, "multiple", 166, {1, 1}}};
  for (const auto& [param, animation, height, anchor] : cases) {
    const auto tip = Open("maze_tip", param);
    const auto background = tip->root->At("tips_bg");
    EXPECT_EQ(tip->root->getCurrentAnimation(), animation);
    EXPECT_EQ(background->getContentSize().height, height);
    EXPECT_EQ(background->getAnchorPoint().x, anchor.x);
    EXPECT_EQ(background->getAnchorPoint().y, anchor.y);
    // The description keeps its distance of 40 from the upper edge, so it moves up as the
    // background grows.
    EXPECT_EQ(background->At("desc_label")->getPosition().y, height - 40);
    const Point at = tip->root->convertToWorldSpace({0, 0}), wanted = parent->convertToWorldSpace({0, 0});
    EXPECT_EQ(std::pair(at.x, at.y), std::pair(wanted.x, wanted.y));
    if (param.tipState == Tip::kOpenCell && height == 125) {
      // A repaint of the maze must not overwrite the button's text while the tip is open.
      PostEvent(EVENT_TYPE::e_event_type_maze_update_ui);
      EXPECT_EQ(LabelOf(tip, "tips_bg/queren_button/btn_label"), "loc_maze_pickup");
    }
    Close("maze_tip");
  }

  // Near the left and the upper edge it keeps inside the screen.
  parent->setPosition(-280, 150);
  const struct {
    Tip param;
    Point place;
  } edges[] = {{{parent, Tip::kItem, kind(10)}, {100, 244}},
               {{parent, Tip::kSlab, kind(8), cell(1)}, {25, 244}},
               {{parent, Tip::kOpenCell, kind(10), cell(2)}, {100, 312}}};
  for (const auto& [param, place] : edges) {
    const Point at = Open("maze_tip", param)->root->convertToWorldSpace({0, 0});
    EXPECT_EQ(std::pair(at.x, at.y), std::pair(place.x, place.y));
    Close("maze_tip");
  }
}

TEST_F(MazeBoardTest, TheSliderChoosesTheEnergy) {
  // The callback adds to this, so a second call for the same tap would show as 18 instead of 9.
  int chosen = 0;
  const auto open = [&](std::int64_t most) {
    return Open(MazeTipParam{
        .tipState = MazeTipParam::kOpenCell,
        .cfg = GetMazeCellTypeCfgById(MazeCellType::rock),
        .maxHp = most,
        .callBack = [&](int count) { chosen += count; }});
  };
  auto tip = open(10);
  // Each drag begins at from on the knob and lets go at the last point. The knob moves by the
  // distance from that start, so the starting points differ while the knob keeps its place between
  // drags.
  const auto drag = [&](double from, std::initializer_list<double> to) {
    host::TouchDown({from, 50}, tip->root->At("tips_bg/slider_anim/knob_anim/tuodong_button"));
    for (const double x : to) host::TouchMove({x, 50});
    host::TouchUp();
    return LabelOf(tip, "tips_bg/slider_anim/number_label");
  };
  // The knob travels 136 for the amounts 1 to 10, cut to whole numbers: 1 + 9 * 135 / 136 is still
  // 9, and 10 needs the full way.
  EXPECT_EQ(drag(100, {235}), "9");
  // Going beyond the end doesn't shift the knob against the finger. Back at 221 it stands at 136 -
  // 15 = 121, and 1 + 9 * 121 / 136 is just over 9.
  EXPECT_EQ(drag(235, {300, 236}), "10");
  EXPECT_EQ(drag(236, {300, 221}), "9");
  Tap("queren");
  EXPECT_EQ(chosen, 9);
  EXPECT_FALSE(IsOpen("maze_tip"));
  // With nothing to choose from, the knob stands at the end of its way, and dragging it back still
  // gives 1 and not 0.
  tip = open(0);
  EXPECT_EQ(tip->root->At("tips_bg/slider_anim/knob_anim")->getPosition().x, 136);
  EXPECT_EQ(drag(100, {20}), "1");
}

}  // namespace
