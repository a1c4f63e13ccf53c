/*
 * Opens the reward window with awards of different size and content, and checks its slots, the
 * area that takes touches, the moment from which it can be closed and the callback that runs then.
 * Small awards stay in the slots, while with eleven entries or more a list takes over once the
 * reveal has run. The last two tests turn to the world map: bubbles that draw their items from
 * config instead of an award, and the button of a locked area. Layouts and tables are made up by
 * the fixture, and the expected names and times follow from them.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/guide/windows/window_240_world_map_bubble.h"
#include "game/heroes/data_hero.h"
#include "game/items/award.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "host/commands.h"
#include "host/data/center.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

class CustomRewardTest : public GameTest {
 protected:
  CustomRewardTest() {
    host::screen = {{800, 400}, {0, 0, 800, 400}};
    // Icons are placed 500 away from their buttons, so a tip that stands beside the wrong one is
    // noticed. The reveal of one entry lasts 1 second, and the animation for four entries has no
    // fifth slot.
    Layout(R"({"reward_custom_ui.ani": {"nodes": {"slider": {"size": [460, 200]},
                 "prop_icon": {"animations": {"1": {"length": 1, "marks": {"1": 0.1, "x": 0.2}}, "4": 1}},
                 "prop_icon/reward5": {"notIn": {"prop_icon": ["4"]}},
                 "prop_icon/reward1/btn": {"button": "daoju", "id": "1"},
                 "prop_icon/reward2/btn": {"button": "daoju", "id": "2"}}},
               "reward_outcome_task_chapter_line.ani": {"size": [460, 90],
                 "nodes": {"reward1/btn": {"button": "daoju", "id": "1"}, "reward1/prop_anim": {"position": [500, 0]}}},
               "btn_package_prop_scaling7.ani": {"nodes": {"btn": {"button": "item"}, "item1": {"position": [500, 0]}}}})");
    Config("ct_item", "id,item_quality\n1001,4");
    Config("ct_prop", "id,prop_name\n1,Gold\n13,Tokens");
    Config("ct_activity", "id,module_id,param4\n5,4,\n6,5,box.png\n7,99,");
    EnterScene();
  }

  Ref<WindowBase> Show(const Award& award, std::optional<std::int64_t> activityId = {}) {
    return Open(RewardPopupParam{
        .rewardData = MakeRef<Award>(award), .callback = [this] { ++closed; }, .activityId = activityId});
  }
  static std::string NameIn(const Ref<WindowBase>& window, int slot) {
    const Ref<Node> node = window->root->At("prop_icon/reward" + std::to_string(slot));
    return node->IsShown() ? node->At("name_label")->getString() : "-";
  }
  static Award MakeItems(int count) {
    Award award;
    // Counts run from 0, so the first item has a count of 0 and is still expected to be shown.
    for (int i = 0; i < count; ++i) award.items.push_back({.itemId = 1001, .count = i});
    return award;
  }

  // Beside the icon that the tip explains, not beside the button that was tapped.
  void ExpectTipAt(const Ref<Node>& icon) {
    EXPECT_EQ(Window("floating_window")->root->getPosition().x, icon->convertToWorldSpace({0, 0}).x);
  }

  int closed = 0;
};

TEST_F(CustomRewardTest, EverythingIsShownInItsOrder) {
  Award award = MakeItems(1);
  award.heroes = {MakeRef(HeroRecord{.heroId = 1, .modelId = 7, .star = 2})};
  // The zero gold gets no slot, unlike an item with a count of 0, so four of the five entries
  // remain.
  award.resources = {{TRBResourceType::GOLD, 0}, {TRBResourceType::GOLD, 500}};
  award.exp = 20;
  const auto window = Show(award);
  const std::vector<std::string> names = {"loc_hero_name_7", "loc_item_name_1001", "Gold", "loc_player_exp", "-"};
  for (int slot = 1; slot <= 5; ++slot) EXPECT_EQ(NameIn(window, slot), names[slot - 1]) << slot;
  EXPECT_EQ(LabelOf(window, "name_label"), "loc_rewards_title");
}

TEST_F(CustomRewardTest, TheAreaGrowsWithTheNumberOfEntries) {
  // Up to five entries stand in one row, 50 wide for the first and 90 for each further one, so 5
  // give 410. From six on there are two rows: 6 entries take 3 columns, 230 wide, and 90 more in
  // height. With eleven, the width is the 460 of the slider. An empty award takes the room of one
  // entry.
  const struct {
    int count;
    const char* animation;
    Size box;
  } cases[] = {{1, "less5", {50, 100}},   {5, "less5", {410, 100}},  {6, "more5", {230, 190}},
               {10, "more5", {410, 190}}, {11, "more5", {460, 234}}, {0, "less5", {50, 100}}};
  for (const auto& [count, animation, box] : cases) {
    const auto window = Show(MakeItems(count));
    EXPECT_EQ(window->root->getCurrentAnimation(), animation) << count;
    EXPECT_EQ(window->ClickBoundBox.width, box.width) << count;
    EXPECT_EQ(window->ClickBoundBox.height, box.height) << count;
  }
}

TEST_F(CustomRewardTest, ItClosesOnceAllIsRevealed) {
  Show(MakeItems(1));
  TapOutside();
  EXPECT_TRUE(IsOpen("custom_reward"));
  // The reveal lasts 1 second, so the touch before this comes too early and the next one doesn't.
  Run(1.1);
  TapOutside();
  EXPECT_FALSE(IsOpen("custom_reward"));
  EXPECT_EQ(closed, 1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_close_reward_ui), 1);
  const auto& played = SoundManager.played;
  EXPECT_EQ(std::count(played.begin(), played.end(), ENUM_SOUND_INDEX::MUSIC_STAR_SHOW), 1);

  Show({});  // nothing to reveal
  TapOutside();
  EXPECT_FALSE(IsOpen("custom_reward"));
}

TEST_F(CustomRewardTest, ABrokenAwardCanBeClosed) {
  Award award;
  // A null hero makes drawing the award fail. The window must still close at the first touch, or
  // the player would be stuck behind it.
  award.heroes = {{}};
  Show(award);
  ExpectFailure("HeroRecord");
  TapOutside();
  EXPECT_FALSE(IsOpen("custom_reward"));
}

TEST_F(CustomRewardTest, AnAwardInPlaceOfAnotherKeepsItsCallback) {
  Show(MakeItems(12));
  // The first award is replaced before its reveal has ended, yet its callback must run too, so
  // closed reaches 2.
  Show(MakeItems(1));
  Run(1.1);
  TapOutside();
  EXPECT_FALSE(IsOpen("custom_reward"));
  EXPECT_EQ(closed, 2);
}

TEST_F(CustomRewardTest, ManyEntriesEndInAList) {
  Award award = MakeItems(11);
  award.resources = {{TRBResourceType::TOKEN, 7}};
  const auto window = Show(award);
  const auto list = ListIn(window->root->At("slider"));
  EXPECT_FALSE(list->isVisible());
  Run(2);
  EXPECT_TRUE(list->isVisible());
  EXPECT_FALSE(window->root->At("prop_icon")->isVisible());
  // Twelve entries in rows of five fill two rows and leave two for the third, so its reward3 is
  // hidden.
  EXPECT_EQ(list->GetRowCount(), 3);
  const Ref<Node> last = list->ShowRow(2);
  EXPECT_EQ(last->At("reward2/name_label")->getString(), "Tokens");  // drawn like any resource here
  EXPECT_FALSE(last->At("reward3")->isVisible());
  Tap(last->At("reward1/btn"));
  ExpectTipAt(last->At("reward1/prop_anim"));
}

TEST_F(CustomRewardTest, ATokenHasAFormOfItsOwnAndNoTip) {
  Award award;
  award.resources = {{TRBResourceType::TOKEN, 7}, {TRBResourceType::GOLD, 1}};
  const auto window = Show(award);
  EXPECT_EQ(LabelOf(window, "prop_icon/reward1/replace_anim/number_label"), "7");
  EXPECT_FALSE(window->root->At("prop_icon/reward1/name_label")->isVisible());
  Tap("daoju", "1");
  EXPECT_FALSE(IsOpen("floating_window"));
  Tap("daoju", "2");
  EXPECT_TRUE(IsOpen("floating_window"));
}

TEST_F(CustomRewardTest, ActivityExperienceFollowsItsActivity) {
  // Activity 6 gets the other name through its module 5. Activity 7 has a module that knows no
  // such experience, and 8 isn't in the table, so neither fills a slot.
  const struct {
    std::optional<std::int64_t> activity;
    const char* name;
  } cases[] = {
      {{}, "loc_battle_pass_exp"}, {5, "loc_battle_pass_exp"}, {6, "loc_new_bp_points_name"}, {7, "-"}, {8, "-"}};
  for (const auto& [activity, name] : cases) {
    Award award;
    award.actExp = 30;
    EXPECT_EQ(NameIn(Show(award, activity), 1), name) << activity.value_or(0);
  }
}

TEST_F(CustomRewardTest, BubblesFollowTheMapAndLetTouchesThrough) {
  Config("ct_worldmap_area", "id,map_entity_id\n3,30\n4,40");
  Config("ct_worldmap_point", "id,map_entity_id\n8,30");
  // The item text ends in a separator, which must not add a third entry. Entity 40 has no text and
  // leaves the list empty.
  Config("ct_map_entity", "id,show_item\n30,\"1001,2|1,500|\"\n40,");
  Layout(R"({"WM_special_reward_bubble1.ani": {"nodes": {"slider": {"position": [0, 0], "size": [140, 35]}}}})");
  const auto area = Open("world_map_bubble", WorldMapBubbleParam{.areaId = 3});
  const auto list = ListIn(area->root->At("slider"));
  EXPECT_EQ(list->GetRowCount(), 2);
  const Rect box = list->GetWorldBoundingBox();
  // The point lies just inside the far corner of the 140 by 35 list, and the touch must still fall
  // through to the map.
  EXPECT_EQ(host::TouchPoint({box.x + 139, box.y + 34}), 0);  // beside the buttons
  WindowManager.PressBack();
  EXPECT_TRUE(IsOpen("world_map_bubble"));
  Tap(list->GetItem(0)->At("btn"));
  ExpectTipAt(list->GetItem(0)->At("item1"));
  event_world_map_scale_pos map;
  map.m_areaPos1 = {100, 150};
  map.m_fZoom = 0.5;
  PostEvent(map.Make());
  EXPECT_EQ(area->convertToWorldSpace(area->root->getPosition()), (Point{100, 150}));
  EXPECT_EQ(area->root->getScaleX(), 0.5);
  // Opening it for another area reuses the window, so the list fetched earlier is the one that
  // empties.
  Open("world_map_bubble", WorldMapBubbleParam{.areaId = 4});
  EXPECT_EQ(list->GetRowCount(), 0);

  const auto point = Open("world_map_point_bubble", WorldMapBubbleParam{.pointId = 8});
  EXPECT_EQ(LabelOf(point, "prop_anim/item1/amount"), "{C=#ffffff}2");
}

TEST_F(CustomRewardTest, ALockedAreaLeadsToTheRadar) {
  Layout(R"({"unlockLevelTip.ani": {"nodes": {"btn": {"button": "confirm"}}}})");
  TRBBuilding radar;
  radar.id = 12;
  radar.modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Radar;
  GameScriptDataCenter.buildings = {radar};
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  Open("world_map_area_btn", WorldMapBubbleParam{.areaId = 3});
  Tap("confirm");
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  // The scene keeps the object id of what is selected, so building id 12 has to be turned into it
  // first.
  const auto game = SceneManager.GetCurScene()->GetGame();
  EXPECT_EQ(game->selected, game->GetBuildingByGid(1, 12)->GetObjID());
}

}  // namespace
