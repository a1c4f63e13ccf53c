// What the open map does on its own, in each frame and when something happens.
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/corps/data_corps.h"
#include "game/player/data_player.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/radar/radar_messages.h"
#include "game/slg/enums.h"
#include "host/clock.h"
#include "host/commands.h"
#include "host/scheduler.h"
#include "tests/game/slg/union_map_fixture.h"

namespace {

// Drives an open map window with posted events, moved clocks and simulated frames, then reads back
// what the player and the server would notice. Each test enters a map first, since the window it
// works on doesn't exist before, and runs frames between a cause and its check, because cameras,
// labels and queued units change over time. Records placed in gSLGData are shared with the window,
// so a test may alter them later. The template here builds the commands of the tutorial, with a
// transition of 0.2 seconds that the tests outwait with half a second.
template <class Command> Command GuideMove(int building = 0) {
  Command command;
  command.m_fTime = 0.2;
  command.m_fZoom = 0.5;
  // Some commands have no such member. The check at compile time lets one template serve them all;
  // for those commands the argument is dropped without notice.
  if constexpr (requires { command.m_nBuildingMapId; }) command.m_nBuildingMapId = building;
  return command;
}

// ---- Views ----

TEST_F(UnionMapTest, AMovingCameraAsksForOneViewAtATime) {
  Enter("union", {50, 50});
  Forget();
  // The goal moves one tile in every frame for two seconds. One request per frame would give twice
  // the frame rate; two or three are accepted, so about one a second.
  for (int frame = 0; frame < 2 * host::frameRate; ++frame) {
    window->MoveCameraToPos(20 + frame, 50);
    Step();
  }
  const auto views = server.Sent<SLGChangeViewRequest>();
  EXPECT_GE(views.size(), 2u);
  EXPECT_LE(views.size(), 3u);
  // Lets whatever the last movement still causes be sent before the record is cleared. Otherwise a
  // late request would be counted against the camera that stands still.
  Run(1);
  Forget();
  Run(2);
  EXPECT_TRUE(server.Sent<SLGChangeViewRequest>().empty());  // it stands still
}

TEST_F(UnionMapTest, UnitsWaitForTheirTurn) {
  Enter("union", {50, 50});
  Run(1);
  std::vector<Ref<SLGUnitData>> all;
  std::vector<std::int64_t> ids;
  for (int id = 1; id <= 100; ++id) {
    all.push_back(Unit(id, SLGObjectType::monster, {50, 50}));
    ids.push_back(id);
  }
  // Queues all hundred units, makes the processor clock run at the given pace for a single frame,
  // and counts what that frame managed to show. The units are removed again at the end, so every
  // call starts from an empty map.
  const auto countShownIn = [&](std::int64_t microseconds) {
    window->units.UpdatePartUnits(all);
    host::clocks.processorTick = microseconds;
    Step();
    host::clocks.processorTick = 0;
    const std::size_t shown = window->GetShownObjects().size();
    gSLGData.removedUnitIds = ids;
    PostEvent(EVENT_TYPE::e_event_type_slg_update_remove_units);
    return shown;
  };
  // The three counts fit a budget of 1,000 microseconds a frame: 20 units at 50 use it up. A unit
  // that costs 4,000 is still shown, one per frame, so the queue can't get stuck. At no cost the
  // whole queue goes through.
  EXPECT_EQ(countShownIn(50), 20u);
  EXPECT_EQ(countShownIn(4000), 1u);
  EXPECT_EQ(countShownIn(0), 100u);
}

TEST_F(UnionMapTest, ANewRecordOfAPlayerRefreshesHisUnits) {
  const auto name = [](std::int64_t id, const char* text) {
    return MakeRef(PlayerSimpleRecord{.playerId = id, .name = text});
  };
  Enter("union", {50, 50});
  Run(1);
  UpdateSLGPlayer({name(8, "Anna"), name(9, "Ben")});
  for (const std::int64_t id : {8, 9}) {
    // The unit gets the same number as its owner, so the label can be looked up below by the
    // player's id.
    const auto city = Unit(id, SLGObjectType::city, {50, 50});
    city->city = MakeRef(SLGCity{.pid = id});
    window->units.UpdatePartUnits({city});
  }
  Step();
  const auto label = [this](std::int64_t id) {
    return window->overlays.FindOverlay(Overlay::unitMapName, id)->At("name_label");
  };
  // A mark that survives as long as nobody writes the label again. It proves that the news about
  // player 9 leaves the units of player 8 alone, which an unchanged name couldn't show.
  label(8)->setString("untouched");
  UpdateSLGPlayer({name(9, "Benjamin")});
  PostEvent(EVENT_TYPE::e_event_type_slg_player_update);
  Step();
  EXPECT_EQ(label(8)->getString(), "untouched");
  EXPECT_TRUE(label(9)->getString().ends_with("Benjamin"));
}

// ---- A slow device ----

TEST_F(UnionMapTest, SevenSlowSecondsInARowAreTooMany) {
  Config("ct_slg_config", "id,value\n110,20\n111,3");
  Enter("union", {50, 50});
  // Spreads the time evenly over the frames. The calls below give 10 frames a second for six
  // seconds, 30 for two seconds, and then 5 for one second at a time.
  const auto play = [](double seconds, int frames) {
    for (int i = 0; i < frames; ++i) host::Step(seconds / frames);
  };
  play(6, 60);
  play(2, 60);  // one fast one, and all are forgotten
  // Counts the slow seconds until the dialog opens; the limit of 60 ends the loop if it never
  // does. Had the six seconds from before the fast stretch been kept, the dialog would come after
  // one more instead of seven.
  int seconds = 0;
  for (; !IsOpen("confirm_dialog") && seconds < 60; ++seconds) play(1, 5);
  EXPECT_EQ(seconds, 7);
}

// ---- The selected march ----

TEST_F(UnionMapTest, TheCameraGoesWithTheSelectedMarch) {
  Enter("union", {50, 50});
  SLGMarchData& march = ShowOwnMarch(3, {60, 40});
  // The walk lasts 3,726 seconds. After the second that runs below, 3,725 are left: 1 hour, 2
  // minutes and 5 seconds, as the label says.
  march.walking = SLGWalking{.timing = {host::clocks.serverTime, 3726}};
  window->UpdateMarchSelect(3);
  const Ref<Node> anim = window->marches.Find({3})->anim, panel = FindOnMap("slg_march_name_btn.ani");
  Run(1);
  // Measures in fractions of a tile. The fixture's GetMiddle gives whole tiles and would hide a
  // small drift.
  const auto getMiddle = [&] { return window->stage.ScreenToTilePosFloat(window->GetScreenCenter()); };
  EXPECT_NEAR(getMiddle().x, 61, 1e-6);  // the lower corner of its tile
  EXPECT_NEAR(getMiddle().y, 41, 1e-6);
  EXPECT_EQ(panel->getPosition(), anim->getPosition());
  EXPECT_EQ(panel->At("time_label")->getString(), "{T=rich/btn_consume_11_time.png} 01:02:05");
  Tap("btn", "1");
  EXPECT_TRUE(IsOpen("slg_march_retreat"));
  Close("slg_march_retreat");
  Tap("btn", "2");
  EXPECT_TRUE(IsOpen("slg_march_speed"));
  Close("slg_march_speed");

  // From here the march stands, and its node is moved by hand. The camera has to follow the node:
  // tile 62 puts the middle at 63, as tile 60 put it at 61. The label goes empty although the
  // record still holds its walk.
  march.state = SLGTroopState::garrisoning;
  anim->setPosition(window->stage.TileToMapPos(TilePoint{62, 40}).position);
  host::Drag({300, 160}, {400, 160}, 0.1);  // a pan doesn't end it
  Step(2);
  EXPECT_NEAR(getMiddle().x, 63, 1e-6);
  EXPECT_EQ(panel->At("time_label")->getString(), "");
  Forget();
  Run(1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_scene_camera_changed), 0);  // a march that stands moves nothing
  // Unlike the pan, a zoom ends the following. The node then jumps to tile 70, which would pull
  // the middle to 71. The zoom is made around a point beside the middle, hence the wider
  // tolerance.
  host::ZoomBy(0.5, {300, 160});
  Step(2);
  anim->setPosition(window->stage.TileToMapPos(TilePoint{70, 40}).position);
  Step(2);
  EXPECT_NEAR(getMiddle().x, 63, 0.1);  // it isn't followed any more

  window->marches.RemoveMarch({3}, true);
  Step();
  EXPECT_FALSE(panel->isVisible());
}

TEST_F(UnionMapTest, WhoLooksElsewhereFollowsNoMarch) {
  Enter("union", {50, 50});
  ShowOwnMarch(3, {60, 40});
  // The flag stands where the city stands, so all four jumps share one expected place.
  gSLGData.mapDesc[1].firstPoint = {{50, 50}};
  for (const Event& jump :
       {Event(EVENT_TYPE::e_event_type_slg_move_self_pos), Event(EVENT_TYPE::e_event_type_slg_restore_camera),
        Event(EVENT_TYPE::e_event_type_slg_prepare_move_boss), GuideMove<event_slg_kvk_move_to_flag>().Make()}) {
    // Selected anew in each round, because the jump of the round before has ended the following.
    // If a jump failed to end it, the camera would be back at the march after half a second.
    window->UpdateMarchSelect(3);
    Step(2);
    EXPECT_EQ(GetMiddle(), (TilePoint{61, 41}));
    PostEvent(jump);
    Run(0.5);
    EXPECT_EQ(GetMiddle(), (TilePoint{50, 50})) << jump.GetEvent();
  }
}

TEST_F(UnionMapTest, ATroopIsLookedUpWhereItIs) {
  const auto troop = [](int id, std::int64_t march, std::string_view state) {
    return MakeRef(SLGTroopData{.troopId = id, .marchId = march, .state = std::string(state)});
  };
  SLGMarchData garrison;
  garrison.id = 13;
  garrison.garrisoning = SLGStay{.pos = {30, 35}};
  Enter("union", {50, 50});
  UpdateSLGTroop({troop(1, 0, SLGTroopState::idling), troop(2, 12, SLGTroopState::marching),
                  troop(3, 13, SLGTroopState::garrisoning), troop(4, 14, SLGTroopState::garrisoning)});
  marches = {MakeRef<SLGMarchData>(garrison)};  // in every view
  gSLGData.march[13] = marches[0];
  ShowMarch(12, {60, 40});
  // The order matters. Troop 1 is at home and troop 2 on its way. Troop 4 has a march that nobody
  // knows and troop 9 doesn't exist, so both must leave the camera where troop 2 brought it. Troop
  // 3 comes last, as the checks after the loop continue from its tile.
  const struct {
    int troop;
    TilePoint middle;
  } cases[] = {{1, {50, 50}}, {2, {60, 40}}, {4, {60, 40}}, {9, {60, 40}}, {3, {30, 35}}};
  const auto lookUp = [](int id) {
    gSLGData.jumpTroopId = id;
    PostEvent(EVENT_TYPE::e_event_type_slg_move_camera_to_troop);
    EXPECT_FALSE(gSLGData.jumpTroopId);
  };
  const Ref<Node> marker = FindOnMap("slg_map_select_pos.ani");
  for (const auto& [id, middle] : cases) {
    lookUp(id);
    EXPECT_FALSE(marker->isVisible()) << id;
    // News that arrives while the camera is still moving must not set off the tap at the goal.
    PostEvent(EVENT_TYPE::e_event_type_slg_update_part_units);  // of what lies on the way
    for (int i = 0; i < host::frameRate * 0.6; ++i) Step();
    EXPECT_EQ(GetMiddle(), middle) << id;
  }
  Run(1);
  EXPECT_TRUE(marker->isVisible());  // it is tapped when the units there have come: none
  EXPECT_EQ(gSLGData.prepareMoveCityPos, (TilePoint{30, 35}));

  // The tip of something that is already there opens with the next news, even empty news.
  const auto city = Unit(1, SLGObjectType::city, {30, 35});
  city->city = MakeRef<SLGCity>();
  window->units.UpdatePartUnits({city});
  // Makes the coming news empty, so the tip can't owe its opening to a unit in it.
  gSLGData.updateUnits.clear();
  lookUp(3);
  // The beginning of a touch leaves the waiting tap in place; the finished click further down
  // cancels it.
  PostEvent(EVENT_TYPE::e_event_scene_touch_begin);  // a short drag
  PostEvent(EVENT_TYPE::e_event_type_slg_update_part_units);
  EXPECT_TRUE(IsOpen("slg_union_map_tip"));

  Close("slg_union_map_tip");
  lookUp(3);
  PostEvent(event_scene_clicked{.m_posClick = {10, 10}}.Make());  // the player looks at something else
  PostEvent(EVENT_TYPE::e_event_type_slg_update_part_units);
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));
}

// ---- Countdowns ----

TEST_F(UnionMapTest, CountdownsAreWrittenTwiceASecond) {
  Config("ct_slg_monster_assemble", "id,size,type,model\n1,\"2,2\",2,boss.ani");
  Text("loc_activity_slg_boss_belong", "{0} leaves in {1}");
  Text("loc_kvk_2_protect_time", "Safe: ");
  DataPlayer.id = gPlayerData.playerInfo.playerId = 7;
  Enter("union", {50, 50});
  Run(1);
  // Starts at a full second. The boss then leaves 4.5 seconds after now and the protection ends
  // after 3, whatever the clock showed before.
  host::clocks.serverTime -= host::clocks.serverTime % 1000;
  const std::int64_t now = host::clocks.serverTime;
  const auto boss = Unit(1, SLGObjectType::placementBoss, {50, 50}), city = Unit(2, SLGObjectType::city, {50, 50});
  boss->placementBoss = MakeRef(SLGMonster{.cfgId = 1, .pid = 8, .lifetime = ServerTiming{now + 500, 4}});
  city->city = MakeRef(SLGCity{.pid = 7, .protecting = ServerTiming{now, 3}});
  UpdateSLGPlayer({MakeRef(PlayerSimpleRecord{.playerId = 8, .name = "Wolf"})});
  window->units.UpdatePartUnits({boss, city});
  Step();
  const Ref<Node> leaves = window->overlays.FindOverlay(Overlay::unitMapName, 1)->At("name_label");
  const Ref<Node> safe = window->overlays.FindOverlay(Overlay::unitMapCityCoverTimer, 2)->At("time_label");
  // Empties the label and counts the frames until it is written again. The first call lines the
  // test up with a write, so that the second measures one whole interval.
  const auto waitForText = [&] {
    int frames = 0;
    for (leaves->setString(""); leaves->getString().empty() && frames < 999; ++frames) Step();
    return frames;
  };
  waitForText();
  EXPECT_EQ(leaves->getString(), "Wolf leaves in 00:00:04");
  EXPECT_EQ(safe->getString(), "Safe: 00:00:03");
  EXPECT_NEAR(waitForText(), host::frameRate / 2, 1);
  // Between 3 and 3.5 seconds have now passed since the start, so the protection is over and the
  // boss has a little more than one left. After two more its time is up, and the text stays at
  // zero instead of going below.
  Run(2.5);
  EXPECT_EQ(leaves->getString(), "Wolf leaves in 00:00:01");
  EXPECT_FALSE(window->overlays.FindOverlay(Overlay::unitMapCityCover, 2));
  Run(2);
  EXPECT_EQ(leaves->getString(), "Wolf leaves in 00:00:00");
}

// ---- The tutorial ----

TEST_F(UnionMapTest, TheTutorialLeadsToBuildings) {
  Config("ct_slg_map_3",
         "id,level,start,end,plants,building\n7,1,10|20,19|29,,\"2,4,402\"\n8,1,90|90,99|99,,\"2,4,9\"");
  Config("ct_slg_map_building", "id,size\n402,\"3,3\"");
  gCorpsData.corpsId = 5;
  snapshot.kvkAlliInfo = {{5, {.zone = 28}}};  // the last home, at (360, 360)
  // Row 7 starts at (10, 20) and its building lies (2, 4) further, at (12, 24); the middle of its
  // 3 by 3 tiles is (13, 25). Building 9 has no size, so row 8 gives plain (92, 94). Row 99 is
  // missing: the camera stays at the city and no focus remains. In the kvk map the home at (360,
  // 360) lies outside, so the view ends at the last tile, 349.
  const struct {
    const char* map;
    int row;
    TilePoint expected;
  } cases[] = {{"union", 7, {13, 25}}, {"union", 99, {50, 50}}, {"kvk", 7, {349, 349}}, {"union", 8, {92, 94}}};
  for (const auto& [map, row, expected] : cases) {
    Enter(map, {50, 50});
    PostEvent(GuideMove<event_slg_move_to_alli_front>(row).Make());
    Run(0.5);
    EXPECT_EQ(GetMiddle(), expected) << map << row;
    EXPECT_EQ(gSLGData.focusUnitTilePos.has_value(), row != 99);
  }
  auto& desc = gSLGData.mapDesc[1];
  PostEvent(GuideMove<event_slg_kvk_move_to_flag>().Make());
  PostEvent(GuideMove<event_slg_kvk_move_to_alli_base>().Make());
  Run(0.5);
  EXPECT_EQ(GetMiddle(), (TilePoint{92, 94}));  // there is none
  desc.firstPoint = {{40, 41}, {1, 1}};
  PostEvent(GuideMove<event_slg_kvk_move_to_flag>().Make());
  Run(0.5);
  EXPECT_EQ(GetMiddle(), (TilePoint{40, 41}));

  window->units.UpdatePartUnits({Unit(1, SLGObjectType::city, {40, 40})});
  // Shows the queued city at once. No frame runs before the next event, which needs a unit that is
  // already on the map.
  window->units.ShowPendingUnits();
  Forget();
  PostEvent(EVENT_TYPE::e_event_trigger_layer_focus_slg_unit);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_layer_focus_button), 1);
  EXPECT_TRUE(gPlayerData.isInUnforcedGuide);

  const Point before = window->stage.ScreenToTilePosFloat(window->GetScreenCenter());
  PostEvent(GuideMove<event_slg_scene_zoom>().Make());
  Run(0.5);
  const Point after = window->stage.ScreenToTilePosFloat(window->GetScreenCenter());
  EXPECT_NEAR(after.x, before.x, 1e-6);
  EXPECT_NEAR(after.y, before.y, 1e-6);
  EXPECT_TRUE(gSLGData.isInKVKGuide);
}

// ---- The search, the radar ----

TEST_F(UnionMapTest, OneArrowPointsAtWhatWasFound) {
  Enter("union", {50, 50});
  PostRecord(EVENT_TYPE::e_event_type_slg_search_guild, SLGSearchGuildParam{{48, 50}});
  const Ref<Node> arrow = window->root->getChildren().back();
  PostRecord(EVENT_TYPE::e_event_type_slg_search_guild, SLGSearchGuildParam{{52, 51}});
  // The arrow is a child of the window, not of the map, so its position goes through the screen to
  // become a tile. The node kept from the first search has moved, and the count below shows that
  // no second one was added.
  EXPECT_EQ(window->stage.ScreenToTilePos(window->root->convertToWorldSpace(arrow->getPosition())),
            (TilePoint{52, 51}));
  EXPECT_EQ(window->root->getChildren().size(), 2u);
}

TEST_F(UnionMapTest, OneKeyStartsAllHelpOfTheRadar) {
  Enter("union", {50, 50});
  Forget();
  // Two tasks are named, and each needs a request of its own.
  PostRecord(EVENT_TYPE::e_event_type_radar_one_key, RadarOneKeyParam{{4, 5}});
  Settle();
  EXPECT_EQ(server.CountSent<RadarStartTaskRequest>(), 2);
}

TEST_F(UnionMapTest, OnlyAMarchThatExistsIsSelected) {
  Enter("union", {50, 50});
  ShowOwnMarch(4, {60, 40});
  // March 0 doesn't exist, so the view stays at the city. March 4 brings it to the lower corner of
  // tile (60, 40).
  for (const auto& [id, middle] : {std::pair{0, TilePoint{50, 50}}, {4, TilePoint{61, 41}}}) {
    PostRecord(EVENT_TYPE::e_event_type_slg_select_march, SLGMarchChoice{id});
    Step(2);
    EXPECT_EQ(GetMiddle(), middle) << id;
  }
}

}  // namespace
