// The map window: how it is built, what it offers when it opens, how it is left, and where its camera looks.
#include "game/chat/windows/window_321_chat_preview.h"
#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "game/slg/slg_requests.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "tests/game/slg/union_map_fixture.h"

namespace {

// Checks the map window from its building to its end: ground and corners, offers on arrival,
// alliance marks, leaving, and the commands and values of its camera. Most tests put the server's
// answer into the snapshot, enter, and post an event or tap; then they read the window, gSLGData
// and the requests sent. What lies in the snapshot counts at the moment of entering, so it is
// filled before. The two steps here turn tiles into map distances: one tile along x is 17 to the
// right and 12 down.
constexpr double kStepX = 17, kStepY = 12;  // half a tile

// Looks at the direct children of the map and keeps their order. The test of the corners relies on
// that when it takes the first one found as the upper right.
std::vector<Ref<Node>> FindAllOnMap(const WindowSLGUnionMap& window, const std::string& file) {
  std::vector<Ref<Node>> found;
  for (const auto& child : window.stage.GetMap()->getChildren()) {
    if (child->getFile() == file) found.push_back(child);
  }
  return found;
}

// Takes the place of the chat window and writes down its calls as one text, so a single comparison
// checks which were made, how often and in what order.
class ChatStrip : public ChatPreviewView {
 public:
  void UpdateChatView(int chatType) override { said += "channel " + std::to_string(chatType); }
  void UpdateUI(bool) override { said += " painted"; }
  std::string said;
};

TEST_F(UnionMapTest, TheSceneChoosesTheMap) {
  const struct {
    int scene, tiles;
    const char* corners;
    double scale;
  } cases[] = {{SCENE_TYPE::SCENE_SLG_UNION, 110, "slg_map_corner_decorate.ani", 1.98},
               {SCENE_TYPE::SCENE_SLG_KVK, 350, "slg_map_corner_decorate_dust.ani", 6.02},
               {SCENE_TYPE::SCENE_SLG_CAPITAL, 410, "slg_map_corner_decorate.ani", 7.02}};
  for (const auto& [scene, tiles, file, scale] : cases) {
    EnterScene(scene);
    const auto map = RefCast<WindowSLGUnionMap>(GetSLGUnionMap());
    EXPECT_EQ(map->stage.GetTileNum(), tiles);
    // The painted map is counted in blocks of ten tiles: 110 tiles make 11 blocks.
    EXPECT_EQ(map->stage.GetMap()->getMapSize().width, tiles / 10);
    const auto corners = FindAllOnMap(*map, file);
    ASSERT_EQ(corners.size(), 4u);
    // Tile (0, 0) is the top of the diamond and the last tile along x its right end. The upper
    // right corner takes its x from one and its y from the other.
    const Point right = map->stage.TileToMapPos(tiles - 1, 0).position, top = map->stage.TileToMapPos(0, 0).position;
    EXPECT_EQ(corners[0]->getCurrentAnimation(), "up_right");
    EXPECT_NEAR(corners[0]->getPosition().x, right.x + 4 * kStepX, 1e-6);
    EXPECT_NEAR(corners[0]->getPosition().y, top.y + 5.1 * kStepY, 1e-6);
    EXPECT_EQ(corners[0]->getScaleX(), scale);
  }
}

TEST_F(UnionMapTest, TheDevelopersGridReplacesThePaintedGround) {
  DataPlayer.id = 7;
  Enter("union", {5, 5});
  // Writes one character per layer: a dash if there is none, 1 if it is visible, 0 if hidden. The
  // checks cut out the second and third, so 01 means that the third is seen and 10 that the second
  // is.
  const auto shown = [&] {
    std::string text;
    for (const char* name : {"layer1", "layer2", "layer3", "layer4"}) {
      const auto layer = window->stage.GetMap()->getLayer(name);
      text += !layer ? '-' : layer->isVisible() ? '1' : '0';
    }
    return text;
  };
  const std::string painted = shown();
  EXPECT_EQ(painted.substr(1, 2), "01");
  // The key ends with the player's id, set to 7 above.
  PreferencesStore.setBoolForKey("SLG_Show_Tile7", true);
  PostEvent(EVENT_TYPE::e_event_type_slg_update_tile_layer_visible);
  EXPECT_EQ(shown().substr(1, 2), "10");
}

// ---- Opening ----

TEST_F(UnionMapTest, AFreeMoveIsOfferedUntilItIsAnswered) {
  const struct {
    const char* name;
    std::int64_t corps;
    const char* answer;  // a button of the dialog; empty: a touch beside it
    int sent;
  } cases[] = {{"no alliance", 0, nullptr, 0}, {"yes", 5, "confirm", 1}, {"no", 5, "quxiao", 1}, {"closed", 5, "", 1}};
  // A place comes back just for a yes. The refusals get an empty reply, and the camera must stay
  // at the city.
  server.On<SLGFreeMoveRequest>([](const SLGFreeMoveRequest& request) {
    return request.choose ? SLGPointReply{TilePoint{80, 30}} : SLGPointReply{};
  });
  for (const auto& [name, corps, answer, sent] : cases) {
    gCorpsData.corpsId = corps;
    snapshot.freeMigrate = true;
    Enter("union", {5, 5});
    Forget();
    ASSERT_EQ(IsOpen("confirm_dialog"), answer != nullptr) << name;
    // An empty text stands for closing the dialog without a button. It has to reach the server as
    // a refusal too: one request is expected for each of the three answers, and the offer is gone
    // afterwards.
    if (answer) *answer ? Tap(answer) : TapOutside();
    Run(1);
    EXPECT_EQ(server.Sent<SLGFreeMoveRequest>().size(), static_cast<std::size_t>(sent)) << name;
    EXPECT_EQ(gSLGData.freeMigrate, answer == nullptr) << name;
    EXPECT_EQ(GetMiddle(), (std::string(name) == "yes" ? TilePoint{80, 30} : TilePoint{5, 5})) << name;
  }
}

TEST_F(UnionMapTest, TheWayOutOfTheCapitalIsShownOnArrival) {
  Config("ct_slg_map_building", "id,size\n2101,\"4,4\"");
  // Neither 0 nor 99 has a row in the table, so the window opens for 2101 alone.
  for (const std::int64_t building : {0, 99, 2101}) {
    snapshot.mapCapitalFreeMigrateCfgId = building;
    Enter("capital", {5, 5});
    EXPECT_EQ(IsOpen("capital_move_city"), building == 2101) << building;
  }
}

TEST_F(UnionMapTest, TheChatStripShowsTheChannelOfSeveralServers) {
  for (const char* type : {"union", "kvk"}) {
    const auto strip = MakeRef<ChatStrip>();
    // Puts the strip in place while the scene is being switched, early enough for the map to find
    // it. The listener refers to a local variable and must be stopped before the round ends; the
    // entry is erased so that the next round starts without it.
    const auto id = EventManager.Listen(EVENT_TYPE::e_event_slg_scene_switch_head, [&](const Event&) {
      WindowManager.GetCurrentWindowManager().m_WindowList[321] = strip;
    });
    Enter(type, {5, 5});
    Run(0.1);
    EventManager.StopListening(id);
    WindowManager.GetCurrentWindowManager().m_WindowList.erase(321);
    EXPECT_EQ(strip->said, std::string(type) == "kvk" ? "channel 7 painted" : "");
  }
}

TEST_F(UnionMapTest, TheAlliancesMarksFollowEachUpdate) {
  snapshot.flags = {{11, MakeRef(SLGFlag{{.flag = 1}, 11, {3, 4}})}};
  Enter("union", {5, 5});
  const auto isMarked = [&](std::int64_t unit) {
    return static_cast<bool>(window->overlays.FindOverlay(Overlay::unitFlag, unit));
  };
  EXPECT_TRUE(isMarked(11));
  // The second list names the marks to take away.
  UpdateSLGKVKFlag({{12, MakeRef(SLGFlag{{.flag = 2}, 12, {8, 4}})}}, {11});
  EXPECT_FALSE(isMarked(11));
  EXPECT_TRUE(isMarked(12));

  EnterSLGMap();
  while (!SceneManager.IsSwitching()) Step();
  // The update comes when the new window isn't ready, and must not be lost. Mark 11 is back
  // because the snapshot still holds it; mark 13 is known from this update alone.
  UpdateSLGKVKFlag({{13, MakeRef(SLGFlag{{.flag = 2}, 13, {8, 4}})}});  // while the map is loading
  Settle();
  window = RefCast<WindowSLGUnionMap>(GetSLGUnionMap());
  EXPECT_TRUE(isMarked(11));
  EXPECT_TRUE(isMarked(13));
}

// ---- Leaving ----

TEST_F(UnionMapTest, AfterLeavingNothingMovesIt) {
  gCorpsData.corpsId = 5;
  snapshot.freeMigrate = true;
  Enter("union", {5, 5});
  server.On<SLGFreeMoveRequest>([](const SLGFreeMoveRequest&) { return SLGPointReply{TilePoint{80, 30}}; });
  Tap("confirm");
  // The request is on its way when the map is left. The test still holds the window, so a late
  // reply could move its camera to (80, 30) if it were obeyed.
  PostEvent(EVENT_TYPE::e_event_type_slg_quit);  // before the answer comes
  EXPECT_TRUE(window->stage.GetMap()->getChildren().empty());
  EXPECT_FALSE(window->stage.GetMap()->getParent());
  gSLGData.jumpTileParam = JumpTileParam{80, 30};
  PostEvent(EVENT_TYPE::e_event_type_slg_move_camera_to_tile);
  Forget();
  Run(1);
  // Still set, because a map that has been left doesn't take up the jump.
  EXPECT_TRUE(gSLGData.jumpTileParam);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_scene_camera), 0);
  EXPECT_EQ(server.Sent<SLGChangeViewRequest>().size(), 0u);
  EXPECT_TRUE(window->GetShownObjects().empty());
}

// ---- The camera ----

TEST_F(UnionMapTest, TheCameraIsSentToATile) {
  Enter("union", {5, 5});
  std::vector<event_scene_camera> sent;
  const auto id = EventManager.Listen(event_scene_camera::kEvent, [&](const Event& event) {
    sent.push_back(*event.As<event_scene_camera>());
  });
  window->MoveCameraToPos(54, 54);
  window->MoveCameraToPos(60, 54, 0.8, 0.36);
  window->MoveCameraToPos(54, 54, 0, 0.0);
  EventManager.StopListening(id);
  ASSERT_EQ(sent.size(), 3u);
  // Going from x 54 to 60 shifts the base by 6 times 17 to the left and 6 times 12 up, from -12 to
  // 60. Flag 3 goes with a zoom that was asked for. A zoom of 0 counts as none: flag 1 and scale
  // 1, as in the call without it.
  const struct {
    int flags;
    double time, zoom;
    Point base;
  } expected[] = {{1, 0, 1, {0, -kStepY}}, {3, 0.8, 0.36, {-6 * kStepX, 5 * kStepY}}, {1, 0, 1, {0, -kStepY}}};
  for (int i = 0; i < 3; ++i) {
    EXPECT_TRUE(sent[i].m_bInSLG);
    EXPECT_EQ(sent[i].m_nModifyFlag, expected[i].flags) << i;
    EXPECT_EQ(sent[i].m_fTransitionTime, expected[i].time) << i;
    EXPECT_EQ(sent[i].m_fCameraZoom, expected[i].zoom) << i;
    EXPECT_NEAR(sent[i].m_posBase.x, expected[i].base.x, 1e-6) << i;
    EXPECT_NEAR(sent[i].m_posBase.y, expected[i].base.y, 1e-6) << i;
  }
  Step();
  EXPECT_EQ(GetMiddle(), (TilePoint{54, 54}));
}

TEST_F(UnionMapTest, TheHudLearnsWhereTheCityIs) {
  Enter("union", {50, 50});
  EXPECT_TRUE(gSLGData.selfCityIsInScreen);
  // The angle runs clockwise from the right, on the screen. Seen from (53, 90), the city is 37
  // steps of 17 to the right and 43 of 12 up, which gives -39.4 degrees. The distance is in tiles:
  // the root of 9 + 1,600 is 40.1, shown as 40.
  const struct {
    TilePoint middle;
    double angle, distance;
  } cases[] = {
      {{80, 80}, -90, 42}, {{20, 20}, -270, 42}, {{20, 80}, 0, 42}, {{80, 20}, -180, 42}, {{53, 90}, -39.4, 40}};
  for (const auto& [middle, angle, distance] : cases) {
    gSLGData.jumpTileParam = JumpTileParam{static_cast<double>(middle.x), static_cast<double>(middle.y)};
    PostEvent(EVENT_TYPE::e_event_type_slg_move_camera_to_tile);
    EXPECT_FALSE(gSLGData.jumpTileParam);
    // Cleared after the jump and before the frame, so that the counts below belong to this one
    // frame.
    Forget();
    Step();
    EXPECT_EQ(gSLGData.centerTile, middle);
    EXPECT_FALSE(gSLGData.selfCityIsInScreen);
    EXPECT_NEAR(gSLGData.selfCityAngle, angle, 0.5) << middle.x;
    EXPECT_EQ(gSLGData.selfCityDistance, distance) << middle.x;
    for (const int event :
         {EVENT_TYPE::e_event_type_slg_update_self_city_distance, EVENT_TYPE::e_event_type_slg_update_center_tile_pos,
          EVENT_TYPE::e_event_type_slg_update_mini_map}) {
      EXPECT_EQ(CountPosted(event), 1) << event;
    }
  }
  PostEvent(EVENT_TYPE::e_event_type_slg_move_self_pos);
  Step();
  EXPECT_TRUE(gSLGData.selfCityIsInScreen);
  EXPECT_EQ(gSLGData.selfCityDistance, 40);  // the last ones stay
}

TEST_F(UnionMapTest, ASavedViewIsRestoredOnce) {
  const auto zoom = [] { return SceneManager.GetCurScene()->GetGame()->GetCameraScale(); };
  const auto restore = [&] {
    PostEvent(EVENT_TYPE::e_event_type_slg_restore_camera);
    Run(1);
  };
  Enter("union", {50, 50});
  // Place and scale are saved apart. The first call has a place and leaves the scale at 1; the
  // second brings the scale while the middle remains. By the third nothing saved is left: it goes
  // to the city and doesn't touch the scale.
  gSLGData.savedCenterTile = TilePoint{30, 40};
  restore();
  EXPECT_EQ(GetMiddle(), (TilePoint{30, 40}));
  EXPECT_EQ(zoom(), 1);
  gSLGData.savedCameraScale = 0.5;
  restore();
  EXPECT_EQ(GetMiddle(), (TilePoint{30, 40}));
  EXPECT_EQ(zoom(), 0.5);
  restore();
  EXPECT_EQ(GetMiddle(), (TilePoint{50, 50}));
  EXPECT_EQ(zoom(), 0.5);
}

}  // namespace
