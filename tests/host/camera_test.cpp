// The camera of a scene, seen from a map that hangs in it.
#include "host/commands.h"
#include "host/enums.h"
#include "host/ui/tiled_map.h"
#include "tests/fixture.h"

namespace {

// The window factory below answers to this id alone and returns an empty Ref for others. EnterMap
// opens the window with it.
constexpr int kMap = 9001;
// Half of the 610 by 324 that GetMapContentRect gives for a city at the end of the file.
constexpr Point kMiddle{305, 162};  // of the screen

class MapWindow : public WindowScene {
 public:
  void InitUI() override {
    AlignCenter();
    root = GetUILayer();
    map = TiledMap::create("map_basetile_union.tmx");
    root->addChild(map);
  }
  Ref<TiledMap> map;
};

class CameraTest : public GameTest {
 protected:
  CameraTest() {
    SceneManager.GetWindowFactory().callbackOnCreateWindow = [](int id) {
      return id == kMap ? Ref<WindowBase>(MakeRef<MapWindow>()) : Ref<WindowBase>();
    };
  }
  // Forget comes last, so that the events a test counts begin after the scene and its window have
  // opened.
  void EnterMap() {
    EnterScene(SCENE_TYPE::SCENE_SLG_UNION);
    map = RefCast<MapWindow>(Open(kMap))->map;
    Forget();
  }
  Ref<SceneGame> Game() const { return SceneManager.GetCurScene()->GetGame(); }
  // The position on the screen of the middle of block (5, 5), which is the middle of the whole map.
  Point MiddleOfMap() const { return map->convertToWorldSpace({1870, 1320}); }
  // Takes the command by value, so that a test can name just the fields it needs.
  // PushEvent_Immiditly delivers it within the call, which is why the tests read the new position
  // in the next line.
  void Move(event_scene_camera command) {
    command.m_bInSLG = true;
    EventManager.PushEvent_Immiditly(command.Make());
  }

  Ref<TiledMap> map;
};

TEST_F(CameraTest, ACommandCountsAtOnceAndIsAnsweredInTheNextFrame) {
  EnterMap();
  EXPECT_EQ(MiddleOfMap(), kMiddle);
  // Tile (54, 54) of 110 by 110: its middle lies half a tile's height, 12, above the middle of the map.
  Move({.m_posBase = {0, -12}, .m_nModifyFlag = 1});
  EXPECT_EQ(map->convertToWorldSpace({1870, 1332}), kMiddle);
  // The camera's own coordinates have their origin in the middle of the map and run against
  // m_posBase: a base of (0, -12) puts (0, 12) in the middle of the screen. The logic position has
  // the same height as its third number.
  EXPECT_EQ(Game()->WorldToRenderPosition(kMiddle), (Point{0, 12}));
  EXPECT_EQ(Game()->WorldToLogicPosition({315, 162}), (LogicPoint{10, 0, 12}));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_scene_camera_changed), 0);
  Move({.m_posBase = {0, -12}, .m_nModifyFlag = 1});  // to the same place: a change as well
  // Two commands came before this frame, yet they are answered by one event, and the frame after
  // it brings none.
  Step();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_scene_camera_changed), 1);
  Step();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_scene_camera_changed), 1);
}

TEST_F(CameraTest, AMoveTakesItsTimeAndTellsItsEnd) {
  EnterMap();
  // Flag 1 makes the position count, 2 the zoom, and 3 both.
  Move({.m_posBase = {-100, 0}, .m_fCameraZoom = 0.5, .m_fTransitionTime = 1, .m_nModifyFlag = 3});
  EXPECT_EQ(MiddleOfMap(), kMiddle);
  Run(0.5);
  // Half of the time has passed: the zoom is halfway from 1 to 0.5, and the base is at -50, which
  // at a scale of 0.75 shows as 37.5 on the screen.
  EXPECT_NEAR(Game()->GetCameraScale(), 0.75, 1e-6);
  EXPECT_NEAR(MiddleOfMap().x, kMiddle.x - 50 * 0.75, 1e-3);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_scene_camera_end), 0);
  // Without its flag a value means nothing, and the new move replaces the old.
  Move({.m_posBase = {7, 7}, .m_fCameraZoom = 1, .m_fTransitionTime = 0.5, .m_nModifyFlag = 2});
  Run(1);
  EXPECT_EQ(Game()->GetCameraScale(), 1);
  // The base stays at -50, where the first move was interrupted, because the second one carries
  // flag 2. With the zoom back at 1 the middle lies 50 to the left. The replaced move tells no
  // end, so one event is counted for two moves.
  EXPECT_NEAR(MiddleOfMap().x, kMiddle.x - 50, 1e-3);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_scene_camera_end), 1);
}

TEST_F(CameraTest, TheWarMapsNameAPointOnTheScreen) {
  EnterMap();
  event_corps_battle_map_move command;
  // The target is where the map point stands on the screen before the move, so it has to be worked
  // out before the command is sent.
  command.m_posTarget = map->convertToWorldSpace({1900, 1400});
  command.m_fCameraZoom = 0.5;
  command.m_nModifyFlag = 3;
  EventManager.PushEvent_Immiditly(command.Make());
  EXPECT_EQ(map->convertToWorldSpace({1900, 1400}), kMiddle);
  EXPECT_EQ(map->getBoundingBox().width, 3740);  // the map itself isn't scaled
}

TEST_F(CameraTest, TheFingerPansAndZoomsUnlessItIsLocked) {
  EnterMap();
  host::Drag({100, 100}, {300, 50});
  EXPECT_EQ(MiddleOfMap(), (Point{kMiddle.x + 200, kMiddle.y - 50}));
  EXPECT_GT(CountPosted(EVENT_TYPE::e_event_scene_camera_changed), 1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_scene_clicked), 0);
  // The map point under the finger. Zooming must keep it there, so its place on the screen is
  // compared afterwards, not the map's position.
  const Point held = map->convertToNodeSpace({20, 30});
  EXPECT_TRUE(host::ZoomBy(0.5, {20, 30}));
  EXPECT_EQ(Game()->GetCameraScale(), 0.5);
  EXPECT_NEAR(map->convertToWorldSpace(held).x, 20, 1e-6);

  Game()->SetCameraInputLock(true);
  host::Drag({100, 100}, {300, 50});
  EXPECT_FALSE(host::ZoomBy(2, kMiddle));
  EXPECT_NEAR(map->convertToWorldSpace(held).y, 30, 1e-6);
  // The lock stops the finger but not commands. Without a base this one leads back to the middle,
  // whatever the drag did.
  Move({.m_nModifyFlag = 1});
  EXPECT_EQ(MiddleOfMap(), kMiddle);
}

TEST_F(CameraTest, ACityStandsWhereTheScreenStands) {
  EnterScene();
  EXPECT_EQ(Game()->WorldToRenderPosition({20, 30}), (Point{20, 30}));
  EXPECT_EQ(Game()->GetMapContentRect(), (Rect{0, 0, 610, 324}));
}

TEST_F(CameraTest, ATiledMapKnowsItsBlocksAlsoOutside) {
  const auto map = TiledMap::create("map_basetile_union.tmx");
  const auto layer = map->getLayer("layer2");
  EXPECT_EQ(map->getMapSize(), (Size{11, 11}));
  EXPECT_EQ(layer->getPositionAt(0, 0), (Point{1700, 2400}));
  EXPECT_EQ(layer->getPositionAt(10, 10), (Point{1700, 0}));
  // Each step in x moves a block by (170, -120), and each step in y by (-170, -120). From (1700,
  // 2400), 3 and -1 steps give 1700 + 510 + 170 = 2380 and 2400 - 360 + 120 = 2160.
  EXPECT_EQ(layer->getPositionAt(3, -1), (Point{2380, 2160}));
  EXPECT_TRUE(layer->HasTile(10, 0));
  EXPECT_FALSE(layer->HasTile(11, 0));
  EXPECT_FALSE(map->getLayer("layer1")->HasTile(5, 5));
  EXPECT_FALSE(map->getLayer("layer9"));
  EXPECT_THROW(TiledMap::create("../secret.tmx"), std::runtime_error);
  EXPECT_TRUE(TiledMap::create("map_basetile_capital_2.tmx")->getLayer("layer2")->HasTile(40, 40));  // a packed one
}

}  // namespace
