// What the map shows of the part that the player looks at: the server's units and the decorations of the layout.
#include <algorithm>
#include <array>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/corps/data_corps.h"
#include "game/player/data_player.h"
#include "game/player/player_records.h"
#include "game/slg/enums.h"
#include "host/clock.h"
#include "host/commands.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "tests/game/slg/map_fixture.h"
#include "tests/game/slg/map_window_fixture.h"

namespace {

// The tables are set in the constructor, before OpenMapWith opens the window. Of the four detail
// levels, level 2 hides small decorations (dec_type 1), shows cities as far.ani and gives a
// thumbnail to the rock with resolution 1; level 3 hides small and big ones. tree.ani has just the
// skins state1 and state2, so level 4 finds none for it.
class MapStreamingTest : public MapWindowTest {
 protected:
  MapStreamingTest() {
    Config("ct_slg_hv_setting",
           "ID,vision_min,vision_max,small_dec_show,big_dec_show,resolution_gear,castle_corps,map_click\n"
           "1,2000,9000,default,default,0,default,1\n2,1000,1999,hide,default,2,far.ani,1\n"
           "3,100,999,hide,hide,2,default,1\n4,0,99,default,default,0,default,1");
    Config("ct_slg_map_decoration",
           "id,size,block_param,skin,dec_type,dtype,resolution\n"
           "101,\"1,1\",,tree,1,1,0\n102,\"2,2\",,bush,1,1,0\n201,\"2,2\",\"1,0,0,1\",rock,2,1,1\n202,\"2,2\",,rock,2,"
           "1,0\n303,\"1,1\",,road,2,"
           "1,0\n"
           "601,\"1,1\",,lake,2,2,0\n603,\"1,1\",,meadow,2,2,0\n"
           "700,\"4,4\",,slg_map_building_castle_moat,2,1,0");
    Layout(R"({"tree.ani": {"skins": ["state1", "state2"]}})");
  }
  // Chunks in a row from the map's top corner on, with what stands in each.
  void OpenMapWith(const std::vector<std::string>& chunks, int scene = SCENE_TYPE::SCENE_SLG_UNION) {
    // Plant positions count from the chunk's start: 5,5 in the second chunk, x 10 to 19, stands on
    // tile 15,5. The quotes keep the commas of a plant list in one column.
    std::string csv = "id,level,start,end,plants,building";
    for (std::size_t i = 0; i < chunks.size(); ++i) {
      const std::string x = std::to_string(i * 10), end = std::to_string(i * 10 + 9);
      csv += "\n" + std::to_string(i + 1) + ",1," + x + "|0," + end + "|9,\"" + chunks[i] + "\",";
    }
    Config("ct_slg_map_3", csv);
    OpenMap(scene);
  }
  void SetLevel(int level) { ZoomTo(window->stage, level); }
  // The view with these outermost tiles.
  void Look(int left, int right, int top, int bottom, bool isNewLevel = false) {
    const int x = (left + right) / 2, y = (top + bottom) / 2;
    window->decorations.ShowView({{x, bottom}, {left, y}, {x, top}, {right, y}}, isNewLevel);
  }
  // As many frames as it takes.
  void LoadAll() {
    // While no processor time passes the loader doesn't reach its limit, so a single frame empties
    // the queue.
    host::clocks.processorTick = 0;
    window->decorations.OnMapFrameUpdate();
  }
  // The decoration that stands on a tile; empty: none.
  Ref<Node> At(int x, int y) const {
    const auto [place, block] = window->stage.TileToMapPos(x, y);
    const auto& nodes = window->stage.GetMap()->getChildren();
    // Decorations stand block.height/20 off the tile's place. A city is placed without that
    // offset, so one on the same tile isn't mistaken for a decoration.
    const auto found = std::ranges::find(nodes, Point{place.x, place.y + block.height / 20}, &Node::getPosition);
    return found == nodes.end() ? Ref<Node>() : *found;
  }
  // Whether a decoration blocks the tile: a tap there does nothing.
  bool IsBlocked(int x, int y) const {
    // A tap on free ground fills prepareMoveCityPos; the reset keeps an earlier tap from passing
    // for this one.
    gSLGData.prepareMoveCityPos.reset();
    const Point screen = window->TileToScreen({static_cast<double>(x), static_cast<double>(y)});
    window->OnDoEvent(event_scene_clicked{.m_posClick = screen}.Make());
    return !gSLGData.prepareMoveCityPos;
  }
};

TEST_F(MapStreamingTest, AViewCoversTheChunksBelowItsCornersAndAMargin) {
  OpenMapWith({""});
  struct Case {
    int left, right, top, bottom;
    TileRect chunks;
  };
  // The cases fit a margin of two tiles, added before the division by 10; chunks are x, y, width,
  // height. In the first view x runs from 30-2=28 to 57+2=59, chunks 2 to 5, and y from 18 to 50,
  // chunks 1 to 5. In the last one 8+2=10 already reaches chunk 1, while 7+2=9 stays in chunk 0.
  const Case cases[] = {
      {30, 57, 20, 48, {2, 1, 4, 5}},
      {104, 130, 20, 48, {10, 1, 2, 5}},  // one beyond the last
      {-20, 7, -9, 6, {0, 0, 1, 1}},
      {2, 8, 2, 7, {0, 0, 2, 1}},  // tile 10 begins another
  };
  for (const Case& view : cases) {
    Look(view.left, view.right, view.top, view.bottom);
    TileRect{0, 0, 12, 12}.ForEach([&](int x, int y) {
      EXPECT_EQ(window->decorations.IsInView({x * 10, y * 10}), view.chunks.Contains(x, y))
          << view.left << " " << x << "," << y;
    });
  }
}

TEST_F(MapStreamingTest, DecorationsComeAndGoWithTheChunkOfTheirFirstTile) {
  OpenMapWith({"9,3,201", "5,5,101"});
  // From 13-2=11 on the view holds only the second chunk. The rock at 9,3 reaches to tile 10 but
  // belongs to the first chunk, so it stays away.
  Look(13, 15, 3, 5);
  LoadAll();
  EXPECT_FALSE(At(9, 3));
  const auto tree = At(15, 5);
  EXPECT_EQ(tree->getSkin(), "state1");
  const TilePlace place = window->stage.TileToMapPos(15, 5);
  EXPECT_EQ(tree->getPosition(), (Point{place.position.x, place.position.y + place.block.height / 20}));
  Look(3, 5, 3, 5);
  // What leaves the view goes at once, while what enters it waits for the loader.
  EXPECT_FALSE(At(15, 5));
  LoadAll();
  EXPECT_TRUE(At(9, 3));
  Look(33, 35, 3, 5);
  EXPECT_FALSE(At(9, 3));
  EXPECT_TRUE(IsBlocked(9, 3));  // a rock blocks its tiles once it was seen
  // The mask 1,0,0,1 of the rock at 9,3 blocks 9,3 and 10,4 and leaves 10,3 free.
  EXPECT_FALSE(IsBlocked(10, 3));
  EXPECT_TRUE(IsBlocked(10, 4));
  Look(13, 15, 3, 5);
  Look(33, 35, 3, 5);
  LoadAll();
  EXPECT_TRUE(At(15, 5));  // what was queued comes, though the view has gone on
}

TEST_F(MapStreamingTest, SmallDecorationsMakeRoomForUnits) {
  OpenMapWith({"2,2,102|4,4,201|7,7,601"});
  // A city reaches at least one tile beyond its point, here to 3,3, which is also the last tile of
  // the 2,2 bush that stands at 2,2.
  Show(City(1, kFriend, {4, 4}));
  Look(3, 5, 3, 5);
  LoadAll();
  EXPECT_FALSE(At(2, 2));
  EXPECT_TRUE(At(4, 4));  // a rock doesn't
  EXPECT_TRUE(At(7, 7));
  Look(3, 5, 3, 5, true);  // nor does anything when all are dressed anew
  EXPECT_TRUE(At(2, 2));
}

TEST_F(MapStreamingTest, ADetailLevelDressesAllAtOnce) {
  OpenMapWith({"1,1,101|2,2,201|5,1,303|5,5,700", "1,1,101|2,2,201"});
  Look(3, 5, 3, 5);
  LoadAll();
  const auto road = At(5, 1);
  SetLevel(2);
  Look(3, 13, 3, 5, true);
  EXPECT_FALSE(At(1, 1));
  // The rock at 12 comes into view with this very call and is dressed without a loader frame. The
  // road has resolution 0, so it looks the same and keeps its node.
  for (const int x : {2, 12}) EXPECT_EQ(At(x, 2)->getFile(), "rock_hv_thumbnail2.ani");
  EXPECT_EQ(At(5, 1), road);
  SetLevel(1);
  Look(3, 5, 3, 5, true);
  EXPECT_EQ(At(2, 2)->getFile(), "rock.ani");
  EXPECT_EQ(At(1, 1)->getSkin(), "state1");
  Look(90, 95, 90, 95);
  SetLevel(4);
  Look(3, 5, 3, 5, true);
  EXPECT_EQ(At(1, 1)->getSkin(), "");  // the tree has no skin for this level, and its node had another one's
}

TEST_F(MapStreamingTest, TheLoaderLeavesWhatIsHiddenAloneButForLargeGrounds) {
  OpenMapWith({"5,1,303|5,5,700"});
  for (int i = 0; i < 2; ++i) {  // it comes into view twice before it is loaded
    Look(90, 95, 90, 95);
    Look(3, 5, 3, 5);
  }
  host::clocks.processorTick = 6'000;
  window->decorations.OnMapFrameUpdate();
  const auto road = At(5, 1);
  EXPECT_TRUE(road);
  EXPECT_TRUE(At(5, 5));
  // No Look follows the zoom, so the loader's frame has to take the large ground away. The road is
  // hidden at level 3 too, but stays on its node.
  SetLevel(3);
  LoadAll();
  EXPECT_EQ(At(5, 1), road);
  EXPECT_FALSE(At(5, 5));
}

TEST_F(MapStreamingTest, GroundsLieBelowWhatStands) {
  OpenMapWith({"1,1,601|1,2,603|1,3,303|1,4,101"});
  Look(3, 5, 3, 5);
  LoadAll();
  const int expected[] = {9, 900, 900, 10004};
  for (int i = 0; i < 4; ++i) EXPECT_EQ(At(1, i + 1)->getLocalZOrder(), expected[i]);
}

TEST_F(MapStreamingTest, TheLoaderStopsWhenItsTimeIsUp) {
  OpenMapWith({"1,1,101", "1,1,101", "1,1,101", "1,1,101"});
  // The counts fit a time check after each tree: 3 times 2'000 or once 6'000 reaches the limit, 2
  // times 2'000 doesn't. Even the slowest frame places one tree, and the rest stay queued for the
  // next frame.
  for (const auto& [tick, first] : {std::pair{2'000, 3}, {6'000, 1}, {0, 4}}) {
    Look(90, 95, 90, 95);
    Look(0, 35, 3, 5);
    host::clocks.processorTick = tick;
    window->decorations.OnMapFrameUpdate();
    const auto countTrees = [this] {
      return std::ranges::count_if(std::array{1, 11, 21, 31}, [this](int x) { return static_cast<bool>(At(x, 1)); });
    };
    EXPECT_EQ(countTrees(), first) << tick;
    LoadAll();
    EXPECT_EQ(countTrees(), 4) << tick;
  }
}

TEST_F(MapStreamingTest, DevelopersSeeBlockedTiles) {
  OpenMapWith({"2,2,201", "5,5,202"});
  const std::string preference = "SLG_Show_Block_Tile" + std::to_string(kOwn);
  // On twice in a row, so that marks left on a reused node would show as 4 children instead of 2;
  // then off, when none may remain.
  for (const bool isOn : {true, true, false}) {
    PreferencesStore.setBoolForKey(preference, isOn);
    Look(3, 5, 3, 5);
    LoadAll();
    const auto rock = At(2, 2);
    ASSERT_EQ(rock->getChildren().size(), isOn ? 2u : 0u);
    if (isOn) {
      // A mark is a child of the rock, so its place counts from the rock's. The second one belongs
      // to 3,3, the last tile of the mask 1,0,0,1.
      const Point place = window->stage.TileToMapPos(3, 3).position, mark = rock->getChildren()[1]->getPosition();
      EXPECT_NEAR(rock->getPosition().x + mark.x, place.x, 1e-6);
      EXPECT_NEAR(rock->getPosition().y + mark.y, place.y, 1e-6);
    }
    Look(90, 95, 90, 95);
    Look(13, 15, 3, 5);
    LoadAll();
    EXPECT_TRUE(At(15, 5)->getChildren().empty());  // this one blocks nothing, and takes the node of the other
    Look(90, 95, 90, 95);
  }
}

// ---- Units in view ----

TEST_F(MapStreamingTest, WhatTheServerNoLongerListsGoes) {
  OpenMapWith({""});
  Show(City(1, kFriend, {10, 10}));
  const Ref<Node> kept = Show(City(2, kFriend, {20, 10}))->node;
  gSLGData.checkCurUnitIdMap = {2, 3};
  window->units.CheckCurUnits();
  EXPECT_FALSE(window->units.Find(1));
  EXPECT_EQ(UnitAt(10, 10), 0);
  EXPECT_EQ(window->units.Find(2)->node, kept);
  gSLGData.removedUnitIds = {2, 3};
  window->units.RemoveUnitIds();
  EXPECT_FALSE(window->units.Find(2));
}

TEST_F(MapStreamingTest, AViewRefreshesWhatMayLookDifferent) {
  OpenMapWith({""});
  Show(City(1, kFriend, {10, 10}));
  gSLGData.checkCurUnitIdMap = {1};
  window->units.CheckCurUnits();
  window->units.ShowPendingUnits();
  // A refresh puts the object back to its place.
  const auto isRefreshed = [this] {
    const Ref<Node> node = window->units.Find(1)->node;
    node->setPosition(0, 0);
    window->units.CheckCurUnits();
    window->units.ShowPendingUnits();
    return !(node->getPosition() == Point{0, 0});
  };
  EXPECT_FALSE(isRefreshed());

  gSLGData.unitMapCache[1] = City(1, kFriend, {10, 10});
  EXPECT_TRUE(isRefreshed());
  EXPECT_FALSE(isRefreshed());
  gSLGData.player[kFriend] = MakeRef<PlayerSimpleRecord>(*gSLGData.player[kFriend]);
  EXPECT_TRUE(isRefreshed());
  EXPECT_FALSE(isRefreshed());
  gCorpsData.corpsId = 6;
  EXPECT_TRUE(isRefreshed());
  EXPECT_FALSE(isRefreshed());
  // Set inside the object that is already cached, so a mere comparison of objects would miss it.
  gSLGData.unitMapCache[1]->city->protecting.emplace();
  EXPECT_TRUE(isRefreshed());
  gSLGData.unitMapCache[1]->city->protecting.reset();

  // Another has stood on a tile of his and has gone.
  Show(City(2, kStranger, {12, 10}));
  Remove(2);
  EXPECT_EQ(UnitAt(11, 10), 0);
  EXPECT_FALSE(isRefreshed());
  EXPECT_EQ(UnitAt(11, 10), 1);
}

TEST_F(MapStreamingTest, TheOwnNewNameShowsThoughTheServerSendsNoRecordOfHim) {
  OpenMapWith({""});
  Show(City(1, kOwn, {10, 10}));
  gSLGData.checkCurUnitIdMap = {1};
  window->units.CheckCurUnits();
  gPlayerData.playerInfo.name = "Zoe";
  window->units.CheckCurUnits();
  const std::string name = window->overlays.FindOverlay(Overlay::unitMapName, 1)->At("name_label")->getString();
  EXPECT_TRUE(name.ends_with("Zoe")) << name;
}

TEST_F(MapStreamingTest, AtANewDetailLevelAllUnitsAreDressedAtOnce) {
  OpenMapWith({""});
  for (int id = 1; id <= 5; ++id) {
    Show(City(id, kFriend, {10 * id, 10}));
    gSLGData.checkCurUnitIdMap.insert(id);
  }
  // Time passes here, so units put off to later frames would still have their old file.
  // ShowPendingUnits isn't called either.
  host::clocks.processorTick = 600;
  SetLevel(2);
  window->units.CheckCurUnits();
  for (int id = 1; id <= 5; ++id) EXPECT_EQ(window->units.Find(id)->node->getFile(), "far.ani") << id;
  EXPECT_EQ(UnitAt(50, 10), 5);
}

TEST_F(MapStreamingTest, NewsOfAPlayerDontHideWhereHisCityHasGone) {
  OpenMapWith({""});
  const Ref<Node> city = Show(City(1, kFriend, {10, 10}))->node;
  gSLGData.unitMapCache[1] = City(1, kFriend, {16, 10});
  city->At("body")->changeFile("unknown.ani");
  gSLGData.player[kFriend] = MakeRef<PlayerSimpleRecord>(*gSLGData.player[kFriend]);
  // The move is still pending when the player's news asks for the same city to be dressed. It must
  // not replace the move, so the new place and a new body are both expected.
  window->units.UpdatePartUnits({gSLGData.unitMapCache[1]});  // both came with one push
  window->units.UpdatePlayers();
  window->units.ShowPendingUnits();
  EXPECT_EQ(city->getPosition(), window->stage.TileToMapPos(16, 10).position);
  EXPECT_NE(city->At("body")->getFile(), "unknown.ani");  // it looks as he has it now
}

// ---- On the open map ----

class MapViewTest : public MapTest {
 protected:
  std::vector<SLGViewArea> TakeViews() {
    std::vector<SLGViewArea> views;
    for (const auto& request : server.Sent<SLGChangeViewRequest>()) views.push_back(request.area);
    Forget();
    return views;
  }
  static void GoTo(int x, int y) {
    gSLGData.jumpTileParam = JumpTileParam{.tileX = static_cast<double>(x), .tileY = static_cast<double>(y)};
    PostEvent(EVENT_TYPE::e_event_type_slg_move_camera_to_tile);
  }
};

TEST_F(MapViewTest, TheServerIsAskedForTheLatestViewOnceAPeriod) {
  EnterMap("union");
  Run(2);
  TakeViews();
  Run(2);
  EXPECT_TRUE(TakeViews().empty());  // nobody has moved the camera

  // Two moves fall within one period: the first view isn't sent, and the single request has 60,50
  // in its middle.
  GoTo(20, 20);
  Step();
  GoTo(60, 50);
  Run(1);
  const auto views = TakeViews();
  ASSERT_EQ(views.size(), 1u);
  const auto& [p1, p2, p3, p4] = views[0];
  EXPECT_NEAR((p2.x + p4.x) / 2.0, 60, 1);
  EXPECT_NEAR((p1.y + p3.y) / 2.0, 50, 1);
  EXPECT_LT(p2.x, p4.x);
  EXPECT_LT(p3.y, p1.y);
}

TEST_F(MapViewTest, BeyondTheMapOnlyTheOutermostTilesAreDrawnIn) {
  EnterMap("union");
  Run(2);
  for (const TilePoint corner : {TilePoint{0, 0}, {109, 109}}) {
    TakeViews();
    GoTo(corner.x, corner.y);
    Run(1);
    const auto views = TakeViews();
    ASSERT_EQ(views.size(), 1u);
    // Only the coordinate that makes a corner the outermost is limited: x for p2 and p4, y for p1
    // and p3. The other coordinate of p1 or p3 may lie beyond the map, which the last check
    // expects.
    const auto& [p1, p2, p3, p4] = views[0];
    EXPECT_GE(p2.x, 0);
    EXPECT_GE(p3.y, 0);
    EXPECT_LE(p4.x, 110);
    EXPECT_LE(p1.y, 110);
    EXPECT_TRUE(corner.x == 0 ? p3.x < 0 || p1.x < 0 : p3.x > 110 || p1.x > 110);
  }
}

TEST_F(MapViewTest, AViewThatWasntAnsweredIsAskedForWithTheNextMove) {
  EnterMap("union");
  Run(2);
  for (const auto trouble :
       {LocalServer::Trouble::kRefuse, LocalServer::Trouble::kLose, LocalServer::Trouble::kGarble}) {
    TakeViews();
    server.troubles = {{trouble}};
    GoTo(60, 50);
    // Long enough for the lost request to time out, and for a repeat to show if there were one.
    Run(host::kRequestTimeout + 2);
    EXPECT_EQ(TakeViews().size(), 1u) << trouble << ": a server in trouble isn't asked on and on";
    GoTo(10, 10);
    Run(2);
    EXPECT_EQ(TakeViews().size(), 1u) << trouble;
  }
}

TEST_F(MapViewTest, AnAnswerThatALaterOneHasOvertakenHidesNothing) {
  EnterMap("union");
  Run(2);
  const auto city = Unit(500, SLGObjectType::city, {60, 50});
  city->city = MakeRef<SLGCity>();
  server.On<SLGChangeViewRequest>([&city](const SLGChangeViewRequest& request) {
    if (request.area.p2.x < 30) return SLGChangeViewReply();
    return SLGChangeViewReply{.unit = {city}, .unitId = {city->id}};
  });
  // The empty answer for 10,10 is held back and arrives after the one for 60,50. Taken as the
  // current view, it would remove the city.
  server.troubles = {{LocalServer::Trouble::kDelay, 3}};
  GoTo(10, 10);
  Run(1);
  GoTo(60, 50);
  Run(1);
  const auto window = RefCast<WindowSLGUnionMap>(GetSLGUnionMap());
  // Looked for in each frame, because a city that went and came back would pass a check at the
  // end.
  for (int frame = 0; frame < 200; ++frame, Step()) ASSERT_TRUE(window->units.Find(city->id)) << frame;
}

TEST_F(MapViewTest, AnAnswerThatComesAfterThePlayerHasLeftIsIgnored) {
  Config("ct_slg_hv_setting", "ID,vision_min,vision_max,resolution_gear\n1,6000,30000,0\n2,0,5999,1");
  Config("ct_slg_map_decoration", "id,size,block_param,skin,dec_type,dtype,resolution\n1,\"1,1\",,tree,1,1,1");
  Config("ct_slg_map_3", "id,level,start,end,plants\n1,1,60|50,69|59,\"1,1,1\"");
  EnterMap("union");
  Run(2);
  // Holding the map keeps it alive after the window is gone, so its children can still be checked.
  const Ref<TiledMap> map = RefCast<WindowSLGUnionMap>(GetSLGUnionMap())->stage.GetMap();
  TakeViews();
  server.Hold<SLGChangeViewRequest>();
  SceneManager.GetCurScene()->GetGame()->SetCamera({}, 0.5, 0);  // at another level all shows at once
  GoTo(60, 50);
  Run(1);
  EXPECT_EQ(TakeViews().size(), 1u);
  PostEvent(EVENT_TYPE::e_event_type_slg_quit);
  server.Release<SLGChangeViewRequest>();
  Run(2);
  // Shows that the answer did arrive; without it the empty map would prove nothing.
  EXPECT_GT(CountPosted(EVENT_TYPE::e_event_type_slg_check_cur_units), 0);
  EXPECT_TRUE(TakeViews().empty());
  EXPECT_TRUE(map->getChildren().empty());
}

}  // namespace
