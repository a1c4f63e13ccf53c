/*
 * Tests how the HUD answers events from outside: hiding and showing, the steps of the tutorial,
 * the keeping of the map's resources, and the return from another scene. The tests show the HUD,
 * post an event and look at the nodes, the windows or the global player data. Events without data
 * are posted by their number, the tutorial's own structs build theirs with Make, and With wraps
 * any other payload.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/guide/scenes.h"
#include "game/heroes/windows/window_899_embattle.h"
#include "game/hud/hud.h"
#include "game/player/data_player.h"
#include "game/player/profile.h"
#include "host/data/player.h"
#include "host/scene.h"
#include "tests/game/hud/hud_fixture.h"

using namespace EVENT_TYPE;

namespace {

// The payload is moved into a table, and the event carries that table's address. The receiver has
// to expect the same type that was put in here.
template <class Payload> Event With(int event, Payload payload) {
  event_script script;
  script.m_Event = event;
  script.tableAddress = GetAddressFromTable(std::move(payload));
  return script.Make();
}

TEST_F(HudTest, ShownAgainAtOnceItHasNeverHidden) {
  Show();
  // Hiding waits a moment, while showing acts at once. A show that follows in time has to cancel
  // the waiting hide, or the HUD would vanish after all.
  PostEvent(e_event_type_hide_hud_ui);
  EXPECT_TRUE(hud->root->isVisible());
  Run(0.1);
  EXPECT_FALSE(hud->root->isVisible());
  PostEvent(e_event_type_show_hud_ui);
  EXPECT_TRUE(hud->root->isVisible());
  PostEvent(e_event_type_hide_hud_ui);
  PostEvent(e_event_type_show_hud_ui);
  Run(0.1);
  EXPECT_TRUE(hud->root->isVisible());
}

TEST_F(HudTest, TheTutorialShowsItPartByPart) {
  Show();
  event_trigger_action_hide_show_main_city_ui_by_part change;
  // One event struct is reused, so both fields are set anew for each post.
  const auto hide = [&](int part, bool isHidden) {
    change.m_iUIPartId = part;
    change.m_bHide = isHidden;
    PostEvent(change.Make());
  };
  const std::pair<int, Ref<Node>> parts[] = {
      {0, Part("left_center")},   {2, Part("left_bottom")}, {3, Part("right_bottom")}, {104, Part("build_button")},
      {105, Part("worker_anim")}, {109, Part("map_anim")},  {111, Part("herosAnim")},  {112, Part("corpsAnim")},
      {113, Part("cangkuAnim")},  {116, Part("right_top")}};
  for (const auto& [part, node] : parts) {
    hide(part, true);
    EXPECT_FALSE(node->isVisible()) << part;
    // Showing some other part must not bring back the one that is hidden.
    hide(110, false);
    EXPECT_FALSE(node->isVisible()) << part;
    hide(part, false);
    EXPECT_TRUE(node->isVisible()) << part;
  }
}

TEST_F(HudTest, TheTutorialHidesAButtonWithAllThatStandsOnIt) {
  // The layout has to be in place before Show builds the HUD from it. One button stands directly
  // on the part, the other deeper in its bubble.
  Layout(R"({"main_hud.ani": {"nodes": {
      "herosAnim/zhihuiguan_button": {"button": "zhihuiguan"},
      "herosAnim/bubble/herobubble_button": {"button": "herobubble"}}}})");
  Show();
  event_trigger_action_hide_show_main_city_ui_by_part change;
  change.m_iUIPartId = 111;
  change.m_bHide = true;
  PostEvent(change.Make());
  EXPECT_FALSE(Part("herosAnim")->isVisible());
}

TEST_F(HudTest, TheTutorialPointsAtOneButtonUntilItIsOver) {
  Show();
  // While the guide points at one button, the others are dead. The tap on the right one uses the
  // pointing up, so the same button is dead as well until the next event.
  DataPlayer.inGuide = true;
  PostEvent(e_event_trigger_action_focus_hero_recruit_button);
  Tap("jianzao");
  EXPECT_FALSE(IsOpen("building_list"));
  Tap("kapai");
  EXPECT_TRUE(IsOpen("heroes_recruit"));
  Close("heroes_recruit");
  Tap("kapai");  // the guide has gone on and hasn't pointed again
  EXPECT_FALSE(IsOpen("heroes_recruit"));
  PostEvent(e_event_trigger_action_focus_building_list_button);
  // The end has to lift the pointing at the building list that is still pending, otherwise the tap
  // on another button below would be swallowed.
  PostEvent(e_event_trigger_action_guide_end);
  DataPlayer.inGuide = false;
  Tap("kapai");
  EXPECT_TRUE(IsOpen("heroes_recruit"));
  Close("heroes_recruit");

  event_trigger_action_set_building_button_enable button;
  button.m_buildingButtonEnable = false;
  PostEvent(button.Make());
  Tap("jianzao");
  EXPECT_FALSE(IsOpen("building_list"));
}

TEST_F(HudTest, ItLetsGoOfAGuideThatPointsElsewhere) {
  Show();
  PostEvent(e_event_trigger_action_focus_building_list_button);
  EXPECT_TRUE(GetCurGame()->IsInFouceArrow());  // meanwhile there is no arrow for idle players
  Tap("cangku");
  EXPECT_FALSE(IsOpen("player_bag"));
  // Pointing at a node in another window releases the HUD, and its buttons work again.
  FocusOneButton(Window("task_preview")->root);
  EXPECT_FALSE(GetCurGame()->IsInFouceArrow());
  Tap("cangku");
  EXPECT_TRUE(IsOpen("player_bag"));
}

TEST_F(HudTest, AStepOfTheTutorialCanBeSkippedAfterAWhile) {
  // Pairs of step and seconds. Step 3 stands there twice and the later 30 counts, while "x,4" is
  // passed over and must not turn into an entry for step 0.
  Config("ct_battle_config", "id,value\n279,\"3,10|x,4|3,30|5,20\"");
  Show();
  DataPlayer.inGuide = true;
  const auto reach = [](int step) {
    DataPlayer.guideValue = step;
    PostEvent(e_event_trigger_event_guide_value_change);
  };
  // The window is closed first, so a true result means that it was offered again and not left
  // open. The waiting adds up over the calls: 28 and 2 make the 30 seconds of step 3.
  const auto isOffered = [this](double seconds) {
    Close("skip_guide");
    PassSeconds(seconds);
    return IsOpen("skip_guide");
  };
  // The skip is tied to the client's version: 1503 never offers it, and 1504 does.
  ClientVersion.majorVersion = 1503;
  reach(3);
  EXPECT_FALSE(isOffered(1000));
  ClientVersion.majorVersion = 1504;
  for (const int step : {0, 4}) {
    reach(step);
    EXPECT_FALSE(isOffered(1000)) << step;
  }
  // Reaching the step again starts its time anew, in spite of the seconds that passed before.
  reach(3);
  EXPECT_FALSE(isOffered(28));
  EXPECT_TRUE(isOffered(2));
  EXPECT_TRUE(isOffered(0));
  PostEvent(e_event_type_skip_guide);
  EXPECT_FALSE(isOffered(0));
  EXPECT_TRUE(IsInNewbieGuide());
  reach(37);
  EXPECT_FALSE(IsInNewbieGuide());
}

TEST_F(HudTest, TheOwnCityHoldsTheMapsResourcesInTime) {
  Show();
  // Tells whether the time was set to 0 since the last call, and puts 500 back as a mark for the
  // next one. The first call below merely sets that mark.
  const auto isHeld = [] { return std::exchange(DataPlayer.delayMapResTime, 500) == 0; };
  isHeld();
  PostEvent(e_event_maincity_scene_switch_head);
  EXPECT_FALSE(isHeld());  // nothing has come yet
  gPlayerData.firstReciveMsg12601 = true;
  PostEvent(e_event_maincity_scene_switch_head);
  EXPECT_TRUE(isHeld());
  EXPECT_EQ(CountPosted(e_event_trigger_event_enter_main_scene), 3);  // one of them for the scene itself
  // The hold is renewed every 60 seconds: nothing at 59, again at 61, nothing at 119, again at
  // 121.
  Run(59);
  EXPECT_FALSE(isHeld());
  for (int i = 0; i < 2; ++i) {
    Run(2);
    EXPECT_TRUE(isHeld());
    Run(58);
    EXPECT_FALSE(isHeld());
  }
}

// ---- What a change of scene leads to ----

TEST_F(HudTest, WhoComesBackFindsTheWindowFromWhichHeLeft) {
  Show();
  const auto visit = [](std::optional<int> window) {
    return With(e_event_type_visit_back_open_window, VisitBackParam{window});
  };
  const struct {
    Event event;
    int window;
  } cases[] = {
      {visit(461), 461},
      {visit(600), 600},
      {With(e_event_type_hero_arena_battle_back, BattleBackParam{}), 461},
      {With(e_event_type_hero_arena_battle_back, BattleBackParam{.isContinueChallenge = true}), 465},
      {With(e_event_type_show_embattle_window, EmbattleWindowParam{}), 899},
      {e_event_type_slg_battle_back, 210},
      {e_event_type_city_layout_window, 983},
      {e_event_type_corps_card_window, 990},
  };
  for (const auto& [event, window] : cases) {
    PostEvent(event);
    Settle();
    EXPECT_TRUE(IsOpen(window)) << window;
    // Without this the window of one case would stay open behind the next.
    WindowManager.ResetWindow();
  }
  // An empty window number opens nothing, and the player stays in the plain scene.
  PostEvent(visit({}));
  PostEvent(e_event_type_top_pvp_battle_back);
  EXPECT_TRUE(IsSceneView());
}

TEST_F(HudTest, AMissingBuildingIsPointedAtInPlaceOfTheLineUp) {
  Show();
  PostEvent(With(e_event_type_show_embattle_window, EmbattleWindowParam{.newBuilidModelId = 5}));
  EXPECT_FALSE(IsOpen("playerInfo_embattle"));
  // This guide is unforced: it points at the build button, but other buttons go on working, unlike
  // under the tutorial's focus.
  EXPECT_EQ(GetUnforcedGuideBuildingModelId(), 5);
  EXPECT_EQ(RefCast<FocusLayer>(Window(FocusLayer::kWindowId))->getFocusButtonNode(), Part("build_button"));
  Tap("cangku");  // the player may do something else
  EXPECT_TRUE(IsOpen("player_bag"));
}

TEST_F(HudTest, TheNewSceneGoesOnOnce) {
  Show();
  int calls = 0;
  // The counter is captured by reference, so the continuation has to run before the test ends;
  // Settle sees to that.
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_SLG_UNION, ThenInScene([&] { ++calls; }));
  Settle();
  EXPECT_EQ(calls, 1);
  // Coming back with a blank parameter, or with none at all, has to be accepted too.
  PostEvent(With(e_event_type_jump_scene_back, JumpSceneBackParam{}));
  PostEvent(e_event_type_jump_scene_back);
}

}  // namespace
