// Scenes, the guide's focus, and sprite sheets.
#include "game/guide/scenes.h"

#include <cmath>

#include "game/common/points.h"
#include "game/common/server_timing.h"
#include "game/common/texture_pool.h"
#include "game/corps/data_corps.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/player/data_player.h"
#include "host/commands.h"
#include "host/data/center.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

class ScenesTest : public GameTest {
 protected:
  // The fields of the command that was posted last.
  template <class Command> Command Posted() {
    // Goes from the newest event back, so an older command of the same type is passed over. If
    // there is none, the test is marked as failed and goes on with an empty command.
    for (auto event = EventManager.posted.rbegin(); event != EventManager.posted.rend(); ++event) {
      if (const Command* command = event->As<Command>()) return *command;
    }
    ADD_FAILURE() << "no such command was posted";
    return {};
  }
};

TEST_F(ScenesTest, TheSceneLiesBareUnderPassiveWindows) {
  EXPECT_FALSE(Utils::GetCurSceneIsCanShowTips());
  EnterScene();
  EXPECT_TRUE(Utils::GetCurSceneIsCanShowTips());
  // This window is open and still leaves the scene bare. An ordinary window covers it, but only
  // while it is visible.
  Open("horse_race_lamp");
  EXPECT_TRUE(IsSceneView());
  const auto window = Open("corps_join_or_create");
  EXPECT_FALSE(IsSceneView());
  window->setVisible(false);
  EXPECT_TRUE(IsSceneView());
}

TEST_F(ScenesTest, TheWayHomeLeavesTheVisitedCityAndGoesOn) {
  EnterScene(SCENE_TYPE::SCENE_VISIT_CITY);
  gPlayerData.otherPlayerInfo = MakeRef<OtherPlayerInfoRecord>();
  int arrived = 0;
  EnterMainCityScene([&] { ++arrived; });
  // The visited player's data goes at once, before the city is reached; the callback waits for the
  // arrival.
  EXPECT_FALSE(gPlayerData.otherPlayerInfo);
  EXPECT_EQ(arrived, 0);
  Settle();
  EXPECT_EQ(arrived, 1);
  EnterScene();  // a later arrival doesn't call again
  EXPECT_EQ(arrived, 1);
}

TEST_F(ScenesTest, TheWorldMapFindsItsTargets) {
  EnterScene();
  EnterWorldMapScene();
  EXPECT_FALSE(GetUnforcedGuideWorldMapAreaId());
  EnterWorldMapScene(7, 12);
  // Both targets are set before the change of scene is finished, so the map finds them when it
  // comes up.
  EXPECT_EQ(GetUnforcedGuideWorldMapAreaId(), 7);
  EXPECT_EQ(GetAutoGvePointIdId(), 12);
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_WORLD_MAP);
}

TEST_F(ScenesTest, TheArrowIsAskedFor) {
  const Ref<Node> button = Node::create();
  FocusOneButton(button);
  EXPECT_EQ(Posted<event_trigger_layer_set_focus_arrow>().m_arrowType, 0);
  EXPECT_FALSE(Posted<event_trigger_layer_focus_button>().m_bCheckFlipX);
  FocusOneButton(button, 2, {3, 4}, true);
  EXPECT_EQ(Posted<event_trigger_layer_set_focus_arrow>().m_offset, (Point{3, 4}));
  EXPECT_EQ(Posted<event_trigger_layer_focus_button>().m_bCheckFlipX, true);
  FocusOneWorldMapHistoryBattle(5);
  EXPECT_EQ(Posted<event_trigger_focus_world_map_history_battle>().m_mapPointId, 5);
  FocusOneWorldMapHistoryBattle(6, 9);
  EXPECT_EQ(Posted<event_trigger_event_auto_open_gve_point_window>().m_pointId, 9);
  // With a second argument the other event is posted in place of this one, so the last one found
  // is still that of point 5.
  EXPECT_EQ(Posted<event_trigger_focus_world_map_history_battle>().m_mapPointId, 5);
}

TEST_F(ScenesTest, LongWorkOffersASpeedUp) {
  EnterScene();
  const std::int64_t now = ServerMilliseconds();
  TRBBuilding building;
  building.id = 3;
  building.modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_SoldierCenter;
  building.state = BUILDING_STATE::kBuildingState_Levelup;
  // Forgets earlier events first, so that the result tells whether this very call led to the
  // building. Five minutes is the limit: 300 seconds offer nothing, 301 do.
  const auto check = [&](std::int64_t secondsLeft) {
    building.completeTime = now + secondsLeft * 1000;
    GameScriptDataCenter.buildings = {building};
    Forget();
    CheckSpeedUpGuide(3);
    return CountPosted(EVENT_TYPE::e_event_trigger_move_and_select_object) > 0;
  };
  EXPECT_FALSE(check(300));
  EXPECT_TRUE(check(301));
  building.state = BUILDING_STATE::kBuildingState_Build_Busy;  // its research counts, and there is none
  EXPECT_FALSE(check(301));
  TRBTechnology research;
  research.type = research.modelId = 1;
  research.completeTime = now + 1'000'000;
  GameScriptDataCenter.technologies = {research};
  // The building itself has no time left here, so the offer comes from the research, which still
  // takes 1000 seconds.
  EXPECT_TRUE(check(0));
  gCorpsData.corpsId = 1;  // the alliance helps
  EXPECT_FALSE(check(0));
  gCorpsData.corpsId = 0;
}

TEST_F(ScenesTest, DirectionsGoAllTheWayRound) {
  const struct {
    Point to;
    double angle;
  } cases[] = {{{1, 1}, 45}, {{-1, 1}, 135}, {{-1, -1}, 225}, {{1, -1}, 315}, {{0, -1}, 270}, {{0, 1}, 90}};
  // Angles run counterclockwise from the x axis and stay positive: straight down is 270, not -90.
  for (const auto& [to, angle] : cases) EXPECT_NEAR(ConvertAngle(GetAngleByPos({0, 0}, to), {0, 0}, to), angle, 1e-9);
  EXPECT_NEAR(GetAngleByPos2({0, 0}, {1, 0}), 90, 1e-9);
  // Two equal points have no direction, so a caller has to be ready for NaN.
  EXPECT_TRUE(std::isnan(GetAngleByPos({1, 1}, {1, 1})));
  EXPECT_EQ(GetTwoPointDistance({1, 1}, {4, 5}), 5);

  const struct {
    Point to;
    double bearing;
  } bearings[] = {
      {{1, 1}, 45}, {{1, 0}, 90}, {{1, -1}, 135}, {{0, -1}, 180}, {{-1, 0}, 270}, {{-1, 1}, 315}, {{0, 1}, 360}};
  // Bearings run clockwise from straight up, and straight up itself is 360 rather than 0.
  for (const auto& [to, bearing] : bearings) EXPECT_NEAR(ConvertAngle360({0, 0}, to), bearing, 1e-9);
  const struct {
    Point from, to, there;
  } steps[] = {{{1, 1}, {4, 5}, {4, 5}},
               {{4, 5}, {1, 1}, {1, 1}},
               {{0, 0}, {0, -9}, {0, -5}},
               {{3, 3}, {3, 3}, {3, 3}},
               {{0.5, 0.5}, {0.25, 0.5}, {5.5, 0.5}}};  // within a tile it goes up
  // The point lies 5 away from the start towards the target, even past it or short of it: from {0,
  // 0} towards {0, -9} it is {0, -5}. Equal points give the start back, with no division by a
  // distance of 0.
  for (const auto& [from, to, there] : steps) {
    const Point point = GetTwoPointDisPos(from, to, 5);
    EXPECT_NEAR(point.x, there.x, 1e-9);
    EXPECT_NEAR(point.y, there.y, 1e-9);
  }
}

TEST_F(ScenesTest, APoolLetsGoOfItsOldestSheet) {
  TexturePool pool(2);
  const auto loaded = [] {
    std::string names;
    // Each sheet is followed directly by its number of users, so "icon_121" is the sheet icon_12
    // with one user.
    for (const auto& [sheet, users] : YXAnimManager.sheets) names += sheet + std::to_string(users) + " ";
    return names;
  };
  const Ref<Node> image = Node::create();
  pool.ShowFrame(image, "a/x.png");
  pool.ShowFrame(image, "a/y.png");
  pool.ShowFrame(image, "icon_12.png");
  EXPECT_EQ(loaded(), "a1 icon_121 ");
  pool.ShowFrame(image, "");
  EXPECT_EQ(image->getTextureName(), "icon_12.png");
  pool.ShowFrame(image, "a/x.png");  // doesn't make the sheet younger
  TexturePool other(1);
  other.LoadTextureFile("a");
  // The pool is full with a and icon_12, and a was loaded first, so b drives it out. It stays
  // loaded with one user because the other pool holds it, too.
  pool.LoadTextureFromFrame("b/z.png");
  EXPECT_EQ(loaded(), "a1 b1 icon_121 ");
  // Shrinking the pool lets go of the surplus at once: icon_12 is now the oldest, and b stays.
  pool.setPoolSize(1);
  EXPECT_EQ(loaded(), "a1 b1 ");
  pool.clean();
  other.clean();
  EXPECT_EQ(loaded(), "");
  // A path that yields no sheet name must not load anything.
  pool.LoadTextureFromFrame("../");
  EXPECT_EQ(loaded(), "");
}

}  // namespace
