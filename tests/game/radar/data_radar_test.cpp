/*
 * Tests the radar from its data to its icons and tips. Replies and pushes go through the scripted
 * server into the global radar data, and the tests read them back through the getters, the events
 * and the windows. A full radar replaces the tasks, while a push or a started task only updates
 * those it names. The later tests feed config tables straight to the functions for maxima, angles,
 * icons and the level tip.
 */
#include "game/radar/data_radar.h"

#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/guide/scenes.h"
#include "game/icons/radar_icons.h"
#include "game/player/data_player.h"
#include "game/radar/radar_messages.h"
#include "game/slg/slg_pushes.h"
#include "game/tips/radar_tips.h"
#include "tests/game/slg/map_fixture.h"

namespace {

class RadarTest : public MapTest {
 protected:
  // Both stores are global and outlive a test, so each test starts by emptying them.
  RadarTest() {
    ClearSLGData();
    ArdarClearData();
  }

  // Uses one number for the task and its config row, so Task(2) takes row 2 of ct_radar_task. A
  // friendId of 0 leaves the task without a friend.
  static Ref<RadarTaskRecord> Task(std::int64_t id, bool isCompleted = false, std::int64_t friendId = 0) {
    RadarTaskRecord task{.taskId = id, .configId = id, .isCompleted = isCompleted};
    if (friendId != 0) {
      task.friend_ = MakeRef(PlayerSimpleRecord{.playerId = friendId, .name = "Ben"});
    }
    return MakeRef<RadarTaskRecord>(std::move(task));
  }
  static Ref<RadarRecord> Radar(int level, std::vector<Ref<RadarTaskRecord>> tasks) {
    return MakeRef(RadarRecord{.level = level, .tasks = std::move(tasks)});
  }
  static Ref<RadarUnitDetails> Unit(int type, std::int64_t cfgId, int count, std::int64_t startTime) {
    return MakeRef(RadarUnitDetails{.type = type, .cfgId = cfgId, .curCount = count, .timing = {startTime, 60}});
  }
  // Lists the tasks in the order of the map, with "!" after a completed one: "1! 3 " means that 1
  // is done and 3 isn't.
  static std::string TaskIds() {
    std::string ids;
    for (const auto& [id, task] : ArdarGetTaskData()) ids += std::to_string(id) + (task->isCompleted ? "! " : " ");
    return ids;
  }
};

}  // namespace

TEST_F(RadarTest, TasksComeWithTheRadarChangeWithPushesAndGoWithTheirReward) {
  server.Reply<RadarInfoRequest>(
      {.radar = Radar(2, {Task(1, true), Task(2, false, 50)}), .selfPoint = TilePoint{4, 9}});
  RequestRadarInfo();
  Settle();
  EXPECT_EQ(ArdarGetData()->level, 2);
  EXPECT_EQ(gRadarData.selfPoint, (TilePoint{4, 9}));
  // Only the completed task 1 counts; task 2 is still open.
  EXPECT_EQ(ArdarGetTaskRedNum(), 1);
  // Finds the unfinished task of that friend, so the same call gives nothing once the task is
  // completed below.
  EXPECT_EQ(ArdarIsHelp(50)->taskId, 2);
  EXPECT_FALSE(ArdarIsHelp(51));

  server.Push(RadarTaskPush{{Task(2, true, 50), Task(3)}});
  Settle();
  // The push completes 2, adds 3 and leaves 1, which it doesn't mention, in place.
  EXPECT_EQ(TaskIds(), "1! 2! 3 ");
  EXPECT_FALSE(ArdarIsHelp(50));  // he was helped
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_radar_update_task), 2);

  // Empties the bag so that the 2 counted below can only come from the award.
  gPlayerData.itemsCache.clear();
  Config("ct_item", "id\n1001");
  server.Reply<RadarRewardRequest>(
      {Radar(3, {Task(3), Task(4)}), MakeRef(Award{.items = {{.itemId = 1001, .count = 2}}})});
  bool isClaimed = false;
  RequestRadarTaskReward(1, [&] { isClaimed = true; });
  Settle();
  EXPECT_TRUE(isClaimed);
  // The radar in the answer is taken as a whole, so 1 and 2 are gone and 4 is new.
  EXPECT_EQ(TaskIds(), "3 4 ");
  EXPECT_EQ(GetItemNum(1001), 2);
  EXPECT_TRUE(IsOpen("custom_reward"));

  // An answer without a radar takes nothing away.
  server.Reply<RadarRewardRequest>({});
  RequestRadarTaskReward(3);
  // Answers with a changed task only, which is merged into the list: 3 is completed and 4 stays.
  server.Reply<RadarStartTaskRequest>({{Task(3, true)}});
  RequestRadarStartTask(3);
  Settle();
  EXPECT_EQ(TaskIds(), "3! 4 ");
}

TEST_F(RadarTest, TheRadarOpensOnTheMap) {
  int asked = 0;
  // Only the second answer carries code 5. The first opening uses up answer one; the second
  // opening gets the refusal, goes to the map and asks again, which makes three.
  server.On<RadarInfoRequest>([&](const RadarInfoRequest&) { return RadarInfoReply{.code = ++asked == 2 ? 5 : 0}; });
  EnterMap("union");
  RadarOpenMainView();
  Settle();
  EXPECT_TRUE(IsOpen("slg_radar"));
  EXPECT_EQ(server.CountSent<SLGEnterRequest>(), 1);

  EnterScene();
  EXPECT_FALSE(IsOpen("slg_radar"));
  RadarOpenMainView();  // the second answer says that the player is on no map
  Settle();
  EXPECT_TRUE(IsOpen("slg_radar"));
  EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_SLG_UNION);
  EXPECT_EQ(asked, 3);

  server.requests.clear();
  // Without a row for the radar the function is locked, and no request may leave.
  Config("ct_function_unlock", "ID,open,unlock\n");
  RadarGetData();
  EXPECT_TRUE(server.requests.empty());
  Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::radae) + ",1,1");
  RadarGetData();
  EXPECT_EQ(server.requests.size(), 1u);
}

TEST_F(RadarTest, TheBubbleTellsOfTheLatestChangeAmongSpecialUnits) {
  const auto push = [this](const std::vector<Ref<RadarUnitDetails>>& units) {
    // Clears the earlier events, so the count is that of this push alone.
    Forget();
    server.Push(SLGUnitDetailsPush{units});
    Settle();
    return CountPosted(EVENT_TYPE::e_event_type_unit_details_bubble);
  };
  EXPECT_EQ(push({}), 0);
  // Three units change but one event is posted. Two of them share the latest start, 200, and the
  // tie goes to type 2.
  EXPECT_EQ(push({Unit(1, 7, 3, 100), Unit(2, 7, 1, 200), Unit(1, 2, 5, 200)}), 1);
  EXPECT_EQ(gRadarData.unitDetailsBubble->type, 2);  // of two that came at once the higher type
  EXPECT_EQ(push({Unit(1, 7, 3, 900)}), 0);          // as many as before
  EXPECT_EQ(gRadarData.unitDetailsBubble->type, 2);
  // The latest change, at 400, is a count of 0. The bubble is emptied for it and doesn't fall back
  // to the unit from 300, and the event still tells of the change.
  EXPECT_EQ(push({Unit(1, 7, 4, 300), Unit(1, 2, 0, 400)}), 1);
  EXPECT_FALSE(gRadarData.unitDetailsBubble);  // the latest are gone

  std::string order;
  for (const auto& unit : ArdarGetUnitDetails()) order += ToText(unit->type) + "_" + ToText(unit->cfgId) + " ";
  // Type 2 stands before type 1, and the unit whose count fell to 0 is still listed.
  EXPECT_EQ(order, "2_7 1_2 1_7 ");
  EXPECT_EQ(ArdarGetUnitDetailsByType(1).front()->cfgId, 2);
}

TEST_F(RadarTest, RadarCountsUnitsAgainstTheMaximumOfTheMap) {
  Config("ct_slg_map_box", "id,map_id,element_id,num\n1,4,7,20\n2,5,7,30");
  // The maximum and the type of a monster are looked up differently. Both "union" and "kvk" find
  // the 2 for monster 7, but "union" takes types from the row with 0 and so knows only monster 8,
  // while "kvk" takes them from the row with 4 and knows only monster 7.
  Config("ct_slg_map_special_monster", "id,type,monster_list,num,monster_type\n1,4,7,2,2\n2,0,8,1,3");
  const RadarUnitDetails box{.type = 1, .cfgId = 7}, monster{.type = 2, .cfgId = 7};
  const struct {
    const char* map;  // empty: on none yet
    int boxes, monsters, monsterType, otherType;
  } cases[] = {{"", 0, 0, 0, 0}, {"union", 20, 2, 0, 3}, {"kvk", 20, 2, 2, 0}, {"capital", 30, 0, 0, 0}};
  for (const auto& [map, boxes, monsters, monsterType, otherType] : cases) {
    gSLGData.mapId = 1;
    // The case without a map has to come first, because the later ones leave the description
    // filled.
    if (*map) gSLGData.mapDesc = {{1, {.type = map}}};
    EXPECT_EQ(RadarGetUnitDetailsMax(box), boxes) << map;
    EXPECT_EQ(RadarGetUnitDetailsMax(monster), monsters) << map;
    EXPECT_EQ(RadarIsUnitDetails(7).value_or(0), monsterType) << map;
    EXPECT_EQ(RadarIsUnitDetails(8).value_or(0), otherType) << map;
  }
}

TEST_F(RadarTest, AnAngleIsCompletedToADirection) {
  // A slope is the same in opposite directions, so the two points decide which one is meant: 30
  // turns by 180 towards the lower left, and -45 becomes 315. Only the side counts, as the line to
  // (-1, -1) isn't itself at 30.
  EXPECT_EQ(RadarConvertAngle(30, {0, 0}, {-1, -1}), 210);
  EXPECT_EQ(RadarConvertAngle(-45, {0, 0}, {1, -1}), 315);
  EXPECT_EQ(RadarConvertAngle(45, {0, 0}, {1, 1}), 45);
}

TEST_F(RadarTest, IconsShowWhatATaskWants) {
  Config("ct_radar_task", "id,type,task_quality\n1,1,2\n2,6,5");
  Config("ct_radar_type", "id,ui_map_skin\n6,wolves.png");
  Config("ct_slg_box", "id,head,quality\n7,box.png,blue.png");
  Config("ct_slg_monster", "id,radar_head,quality\n7,cannon.png,red.png");
  const auto icon = Node::create();
  // An empty task leaves the icon as it was.
  RadarUpdateTaskIcon(icon, {});
  EXPECT_EQ(icon->getSkin(), "");

  RadarUpdateTaskIcon(icon, Task(1, true, 50));
  EXPECT_EQ(icon->getSkin(), "player");
  EXPECT_EQ(icon->At("player_name")->getString(), "Ben");
  EXPECT_EQ(icon->At("player_head_anim")->getSkin(), "world_chat");
  EXPECT_TRUE(icon->At("player_head_anim/reddot")->isVisible());
  EXPECT_EQ(icon->At("bottom_anim")->getSkin(), "green");
  // The same icon is used again, so the name and the red dot of the call before must be taken
  // away.
  RadarUpdateTaskIcon(icon, Task(1, false, 50), true);
  EXPECT_EQ(icon->At("player_name")->getString(), "");
  EXPECT_FALSE(icon->At("player_head_anim/reddot")->isVisible());

  RadarUpdateTaskIcon(icon, Task(2));
  EXPECT_EQ(icon->getSkin(), "icon");
  EXPECT_EQ(icon->At("icon")->getTextureName(), "wolves.png");
  EXPECT_FALSE(icon->At("reddot")->isVisible());
  EXPECT_EQ(icon->At("bottom_anim")->getSkin(), "orange");

  // Box and monster share the id 7, so the type alone chooses the table.
  RadarGetUnitDetailsIcon({.type = 1, .cfgId = 7}, icon);
  EXPECT_EQ(icon->At("icon")->getTextureName(), "box.png");
  RadarGetUnitDetailsIcon({.type = 3, .cfgId = 7}, icon);
  EXPECT_EQ(icon->At("icon")->getTextureName(), "cannon.png");
  EXPECT_EQ(icon->At("bottom")->getTextureName(), "red.png");
}

TEST_F(RadarTest, TheTipComparesALevelWithTheNext) {
  Config("ct_radar",
         "id,upgrade_exp,refresh_time,recover_task_num,save_task_num,show_task_num\n"
         "1,200,5400,2,6,4\n2,-1,3600,3,8,5");
  Text("loc_radar_tips_1", "every {0} h");
  EnterScene();
  const auto parent = Node::create();
  parent->setPosition(100, 50);
  // Looks the window up on each call, so it serves both the first tip and the one that replaces
  // it.
  const auto number = [this](int row, int column) {
    const auto item = ListIn(Window("second_floating_window")->root->At("slider"))->GetItem(row);
    return item->At("number_label" + ToText(column))->getString();
  };

  // Without a parent there is nothing to place the tip at, so none opens.
  RadarOpenLevelInfo({}, {.level = 1});
  EXPECT_FALSE(IsOpen("second_floating_window"));
  RadarOpenLevelInfo({.parent = parent, .offsetPos = {5, 7}}, {.level = 1, .exp = 50});
  const auto tip = Window("second_floating_window")->root;
  EXPECT_EQ(tip->getPosition(), (Point{105, 57}));
  EXPECT_EQ(tip->At("lv_label1")->getString() + tip->At("lv_label1_1")->getString(), "12");
  EXPECT_EQ(tip->At("number_label")->getString(), "50/200");
  // 50 of 200 fills a quarter of the full width of 136.
  EXPECT_EQ(tip->At("progress_bar")->getContentSize().width, 34);
  // 5400 seconds are one and a half hours, shown as 2.
  EXPECT_EQ(ListIn(tip->At("slider"))->GetItem(0)->At("task_label")->getString(), "every 2 h");
  // Pairs of this level and the next, row by row: 2 and 3, 6 and 8, 4 and 5.
  EXPECT_EQ(number(0, 1) + number(0, 2) + number(1, 1) + number(1, 2) + number(2, 1) + number(2, 2), "236845");

  // An upgrade_exp of -1 marks the last level. The bar is then full whatever the experience, and
  // both columns show the same level.
  RadarOpenLevelInfo({.parent = parent}, {.level = 2, .exp = 50});
  const auto last = Window("second_floating_window")->root;
  EXPECT_EQ(last->getSkin(), "max");
  EXPECT_EQ(last->At("lv_label1_1")->getString(), "2");
  EXPECT_EQ(last->At("number_label")->getString(), "loc_friendship_star_max");
  EXPECT_EQ(last->At("progress_bar")->getContentSize().width, 136);
  EXPECT_EQ(number(1, 1) + number(1, 2), "88");
}
