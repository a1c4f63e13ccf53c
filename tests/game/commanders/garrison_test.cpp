/*
 * Checks when the garrison opens, which of its slots are unlocked and how many commanders the red
 * points announce. The tests begin with the fixture's tables, commanders and Commander Center,
 * change shared state such as DataPlayer or the posted groups, and ask the garrison functions
 * again. A closed garrison or a locked slot adds no red points.
 */
#include "game/task/data_task.h"
#include "host/commands.h"
#include "host/data/world_map.h"
#include "tests/game/commanders/garrison_fixture.h"

namespace {

TEST_F(CommanderGarrisonTest, ItOpensWithTheCommanderCenter) {
  TRBBuilding& centre = GameScriptDataCenter.buildings[0];
  // State Build closes the garrison while the centre is at level 1 of 1, but not at level 3 of 3.
  // Level 2 of 3 is too low even in the normal state.
  const struct {
    int need, level, state;
    bool isOpen;
  } cases[] = {{1, 1, BUILDING_STATE::kBuildingState_Build, false},  // not yet
               {1, 1, BUILDING_STATE::kBuildingState_Normal, true},
               {3, 2, BUILDING_STATE::kBuildingState_Normal, false},
               {3, 3, BUILDING_STATE::kBuildingState_Build, true},
               {3, 4, BUILDING_STATE::kBuildingState_Levelup, true}};
  for (const auto& [need, level, state, isOpen] : cases) {
    SCOPED_TRACE(std::to_string(need) + " " + std::to_string(level));
    Define(need);
    centre.level = level;
    centre.state = state;
    EXPECT_EQ(IsUnlockGarrison(), isOpen);
    EXPECT_EQ(GetGarrisonTypeRedPointNum(1), isOpen ? 2 : 0);
    EXPECT_EQ(IsShowCommonderGarrisonRedPoint(1), isOpen);
    EXPECT_EQ(IsShowGarrisonRedPoint(), isOpen);
  }
  Define();
  GameScriptDataCenter.buildings.clear();
  EXPECT_FALSE(IsUnlockGarrison());
}

TEST_F(CommanderGarrisonTest, EachSlotHasItsCondition) {
  Define(1, "1,1,1,7\n2,1,2,4\n3,1,3,101\n4,1,4,2\n5,1,4,8\n6,1,5,500\n7,1,0,3");
  Config("ct_worldmap_area", "id,map_entity_id,radar_level\n1,101,9\n2,101,2\n3,102,1");
  Config("ct_map_entity", "id,level_name\n101,tobruk");
  Config("ct_chapter_list", "id,name\n2,dawn");
  for (int kind = 0; kind <= 5; ++kind) Text("loc_commander_garrison_unlock_" + std::to_string(kind), "{0}");
  const auto look = [] {
    std::string open;
    for (const auto& slot : GetGarrisonSlots(1)) open += IsGarrisonUnlock(*slot).isUnlocked ? '+' : '-';
    return open;
  };
  EXPECT_EQ(look(), "-------");
  std::vector<std::string> conditions;
  for (const auto& slot : GetGarrisonSlots(1)) conditions.push_back(IsGarrisonUnlock(*slot).condition);
  EXPECT_EQ(conditions, (std::vector<std::string>{"7", "4", "tobruk", "dawn", "8", "500", "3"}));

  DataPlayer.level = 7;
  Build(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base, 4);
  Build(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Radar, 2);
  gTaskData.chapterTask.chapterId = 3;
  DataPlayer.maxBadge = 500;
  // Area 2 admits radar level 2, which opens the third slot though area 1 asks for 9. Chapter 3 is
  // past 2 but short of 8, and kind 0 stays locked.
  EXPECT_EQ(look(), "++++-+-");
  // A battle for 101 that is listed here locks the third slot again.
  DataWorldMap.curHistoryBattles = {101};
  EXPECT_EQ(look(), "++-+-+-");
}

TEST_F(CommanderGarrisonTest, RedPointsCountWhoCouldBePosted) {
  const auto count = [] {
    return std::vector<int>{
        GetGarrisonTypeRedPointNum(1), GetGarrisonTypeRedPointNum(2), GetGarrisonTypeRedPointNum(3)};
  };
  EXPECT_EQ(count(), (std::vector<int>{2, 1, 0}));  // the economy's slot never opens
  EXPECT_FALSE(IsShowCommonderGarrisonRedPoint(5));
  EXPECT_FALSE(IsShowCommonderGarrisonRedPoint(9));
  EXPECT_FALSE(IsShowCommonderGarrisonRedPoint({}));
  DataPlayer.maxBadge = 500;
  EXPECT_EQ(count(), (std::vector<int>{3, 1, 0}));

  // Slot 13 under defence leaves the attack's own 13 free, so commander 3 counts there. Slot 21 is
  // free too, but its one candidate, 4, is posted.
  UpdatePlayerGarrisonInfo({.attackGroup = {{11, 1}, {12, 2}}, .defenseGroup = {{13, 4}}});
  EXPECT_EQ(count(), (std::vector<int>{1, 0, 0}));  // a slot is taken by its own group alone
  EXPECT_FALSE(IsShowCommonderGarrisonRedPoint(1));
  EXPECT_TRUE(IsShowCommonderGarrisonRedPoint(3));

  DataPlayer.maxBadge = 499;
  EXPECT_FALSE(IsShowCommonderGarrisonRedPoint(3));
  Forget();
  // First the attack's two open slots are full, and the others lack a free commander or an open
  // slot; then the emptied garrison brings the bubble.
  for (const bool isShown : {false, true}) {
    if (isShown) UpdatePlayerGarrisonInfo({});
    UpdateGarrisonRedPointToBuildingMain();
    const auto* bubble = EventManager.posted.back().As<event_building_main_update_garrison_bubble>();
    ASSERT_TRUE(bubble);
    EXPECT_EQ(bubble->m_bIsShowGarrisonBubble, isShown);
  }
}

}  // namespace
