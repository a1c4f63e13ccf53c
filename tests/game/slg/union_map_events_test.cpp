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

template <class Command> Command GuideMove(int building = 0) {
  Command command;
  command.m_fTime = 0.2;
  command.m_fZoom = 0.5;
  if constexpr (requires { command.m_nBuildingMapId; }) command.m_nBuildingMapId = building;
  return command;
}

// ---- Views ----

TEST_F(UnionMapTest, AMovingCameraAsksForOneViewAtATime) {
  Enter("union", {50, 50});
  Forget();
  for (int frame = 0; frame < 2 * host::frameRate; ++frame) {
    window->MoveCameraToPos(20 + frame, 50);
    Step();
  }
  const auto views = server.Sent<SLGChangeViewRequest>();
  EXPECT_GE(views.size(), 2u);
  EXPECT_LE(views.size(), 3u);
  Run(1);
  Forget();
  Run(2);
  EXPECT_TRUE(server.Sent<SLGChangeViewRequest>().empty());  // it stands still
}

TEST_F(UnionMapTest, UnitsWaitForTheirTurn) {
  Enter("union", {50, 50});
  Run(1);
  const auto countShownIn = [&](std::int64_t microseconds) {
    window->preUnitMap.clear();
    for (int id = 1; id <= 100; ++id) {
      const auto unit = MakeRef<SLGUnitData>();
      unit->id = id;
      unit->type = SLGObjectType::monster;
      window->preUnitMap[id] = unit;
    }
    host::clocks.processorTick = microseconds;
    Step();
    host::clocks.processorTick = 0;
    return 100 - window->preUnitMap.size();
  };
  EXPECT_EQ(countShownIn(50), 20u);
  EXPECT_EQ(countShownIn(4000), 1u);
  EXPECT_EQ(countShownIn(0), 100u);
}

TEST_F(UnionMapTest, ANewRecordOfAPlayerRefreshesHisUnits) {
  const auto name = [](std::int64_t id, const char* text) {
    return MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = id, .name = text});
  };
  Enter("union", {50, 50});
  UpdateSLGPlayer({name(8, "Anna"), name(9, "Ben")});
  for (const std::int64_t id : {8, 9}) {
    const auto unit = MakeRef<SLGUnitData>();
    unit->id = id;
    unit->type = SLGObjectType::city;
    unit->city = MakeRef<SLGCity>(SLGCity{.pid = id});
    window->unitMap[id] = {.node = Node::create(), .unit = unit, .owner = GetSLGPlayerById(id)};
  }
  UpdateSLGPlayer({name(9, "Benjamin")});
  PostEvent(EVENT_TYPE::e_event_type_slg_player_update);
  EXPECT_EQ(window->preUnitMap.size(), 1u);
  EXPECT_TRUE(window->preUnitMap.contains(9));
}

// ---- A slow device ----

TEST_F(UnionMapTest, SevenSlowSecondsInARowAreTooMany) {
  Config("ct_slg_config", "id,value\n110,20\n111,3");
  Enter("union", {50, 50});
  const auto frames = [](int count, double seconds) {
    for (int i = 0; i < count; ++i) host::Step(seconds / count);
  };
  frames(40, 4);
  EXPECT_GE(window->fpsCount, 1);
  frames(60, 2);
  EXPECT_EQ(window->fpsCount, 0);  // one fast one, and all are forgotten
  int most = 0, samples = 0;
  for (int before = 0; before <= window->fpsCount && samples < 300; ++samples) {
    before = window->fpsCount;
    most = std::max(most, before);
    frames(1, 0.2);
  }
  EXPECT_EQ(most, 6);
  EXPECT_EQ(window->fpsCount, 0);
}

// ---- The selected march ----

TEST_F(UnionMapTest, TheCameraGoesWithTheSelectedMarch) {
  Enter("union", {50, 50});
  SLGMarchData& march = ShowMarch(3, {60, 40});
  march.state = SLGTroopState::marching;
  march.walking = SLGWalking{.timing = {host::clocks.serverTime, 3726}};
  window->selectMarchId = 3;
  window->isFollow = true;
  window->marchSelectUI->setVisible(true);
  Run(1);
  const auto getMiddle = [&] { return window->ScreenToTilePosFloat(window->GetScreenCenter()); };
  EXPECT_NEAR(getMiddle().x, 61, 1e-6);  // the lower corner of its tile
  EXPECT_NEAR(getMiddle().y, 41, 1e-6);
  EXPECT_EQ(window->marchSelectUI->getPosition(), window->marchMap[{3}].anim->getPosition());
  EXPECT_EQ(window->marchSelectTime->getString(), "{T=rich/btn_consume_11_time.png} 01:02:05");
  Tap("btn", "1");
  EXPECT_TRUE(IsOpen("slg_march_retreat"));
  WindowManager.GetCurrentWindowManager().CloseWindow(630);
  Tap("btn", "2");
  EXPECT_TRUE(IsOpen("slg_march_speed"));
  WindowManager.GetCurrentWindowManager().CloseWindow(631);

  march.state = SLGTroopState::garrisoning;
  window->marchMap[{3}].anim->setPosition(window->TileToMapPos(TilePoint{62, 40}).position);
  host::Drag({300, 160}, {400, 160}, 0.1);  // a pan doesn't end it
  Step(2);
  EXPECT_NEAR(getMiddle().x, 63, 1e-6);
  EXPECT_EQ(window->marchSelectTime->getString(), "");
  Forget();
  Run(1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_scene_camera_changed), 0);  // a march that stands moves nothing
  host::ZoomBy(0.5, {300, 160});
  Step(2);
  EXPECT_FALSE(window->isFollow);

  window->marchMap.erase({3});
  Step();
  EXPECT_FALSE(window->selectMarchId);
  EXPECT_FALSE(window->marchSelectUI->isVisible());
}

TEST_F(UnionMapTest, WhoLooksElsewhereFollowsNoMarch) {
  Enter("union", {50, 50});
  ShowMarch(3, {60, 40});
  gSLGData.mapDesc[1].firstPoint = {{50, 50}};
  for (const Event& jump :
       {Event(EVENT_TYPE::e_event_type_slg_move_self_pos), Event(EVENT_TYPE::e_event_type_slg_restore_camera),
        Event(EVENT_TYPE::e_event_type_slg_prepare_move_boss), GuideMove<event_slg_kvk_move_to_flag>().Make()}) {
    window->selectMarchId = 3;
    window->isFollow = true;
    Step(2);
    EXPECT_EQ(GetMiddle(), (TilePoint{61, 41}));
    PostEvent(jump);
    Run(0.5);
    EXPECT_EQ(GetMiddle(), (TilePoint{50, 50})) << jump.GetEvent();
  }
}

TEST_F(UnionMapTest, ATroopIsLookedUpWhereItIs) {
  const auto troop = [](int id, std::int64_t march, std::string_view state) {
    return MakeRef<SLGTroopData>(SLGTroopData{.troopId = id, .marchId = march, .state = std::string(state)});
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
  const struct {
    int troop;
    TilePoint middle;
  } cases[] = {{1, {50, 50}}, {2, {60, 40}}, {4, {60, 40}}, {9, {60, 40}}, {3, {30, 35}}};
  for (const auto& [id, middle] : cases) {
    gSLGData.jumpTroopId = id;
    PostEvent(EVENT_TYPE::e_event_type_slg_move_camera_to_troop);
    EXPECT_FALSE(gSLGData.jumpTroopId);
    EXPECT_EQ(window->troopTilePos.has_value(), id == 3);
    window->floorScenePos = {};
    PostEvent(EVENT_TYPE::e_event_type_slg_update_part_units);  // of what lies on the way
    for (int i = 0; i < host::frameRate * 0.6; ++i) Step();
    EXPECT_EQ(GetMiddle(), middle) << id;
  }
  Run(1);
  EXPECT_FALSE(window->troopTilePos);  // its tip opens when the units there have come
  EXPECT_EQ(window->floorScenePos, (TilePoint{30, 35}));

  // The tip of something that is already there opens with the next news, even empty news.
  const auto city = MakeRef<SLGUnitData>();
  city->id = 1;
  city->type = SLGObjectType::city;
  city->point = {30, 35};
  window->AddPreObject(city);
  window->troopTilePos = {30, 35};
  PostEvent(EVENT_TYPE::e_event_scene_touch_begin);  // a short drag
  gSLGData.updateUnits.clear();
  PostEvent(EVENT_TYPE::e_event_type_slg_update_part_units);
  EXPECT_FALSE(window->troopTilePos);
  EXPECT_EQ(window->floorScenePos, (TilePoint{30, 35}));

  window->troopTilePos = {30, 35};
  PostEvent(event_scene_clicked{.m_posClick = {10, 10}}.Make());  // the player looks at something else
  EXPECT_FALSE(window->troopTilePos);
}

// ---- Countdowns ----

TEST_F(UnionMapTest, CountdownsAreWrittenTwiceASecond) {
  Text("boss", "{0} leaves in {1}");
  Text("shield", "Safe: ");
  Enter("union", {50, 50});
  host::clocks.serverTime -= host::clocks.serverTime % 1000;
  const double now = static_cast<double>(host::clocks.serverTime / 1000);
  const auto boss = Node::create(), shield = Node::create();
  window->bossTimeTxt = {{1, {boss, "boss", {"Wolf"}, now + 3.5}}, {2, {{}, "boss", {}, now + 100}}};
  window->cityCoverTimerText = {{3, {shield, "shield", {}, now + 2}}, {4, {{}, "shield", {}, now + 100}}};
  window->GetOverlays(Overlay::unitMapCityCover)[3] = Node::createNodeFromFile("slg_map_building_shield_eff.ani");
  window->lastUpdateTime = 0;
  Step();
  EXPECT_EQ(boss->getString(), "Wolf leaves in 00:00:03");
  EXPECT_EQ(shield->getString(), "Safe: 00:00:02");
  EXPECT_EQ(window->bossTimeTxt.size(), 1u);
  EXPECT_EQ(window->cityCoverTimerText.size(), 1u);
  boss->setString("");
  Step();
  EXPECT_EQ(boss->getString(), "");  // not yet
  Run(2);
  EXPECT_EQ(boss->getString(), "Wolf leaves in 00:00:01");
  EXPECT_TRUE(window->cityCoverTimerText.empty());
  EXPECT_FALSE(window->FindOverlay(Overlay::unitMapCityCover, 3));
  Run(2);
  EXPECT_TRUE(window->bossTimeTxt.empty());
  EXPECT_EQ(boss->getString(), "Wolf leaves in 00:00:00");
}

// ---- The tutorial ----

TEST_F(UnionMapTest, TheTutorialLeadsToBuildings) {
  Config("ct_slg_map_3",
         "id,level,start,end,plants,building\n7,1,10|20,19|29,,\"2,4,402\"\n8,1,90|90,99|99,,\"2,4,9\"");
  Config("ct_slg_map_building", "id,size\n402,\"3,3\"");
  gCorpsData.corpsId = 5;
  snapshot.kvkAlliInfo = {{5, {.zone = 28}}};  // the last home, at (360, 360)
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

  const auto unit = MakeRef<SLGUnitData>();
  unit->id = 1;
  unit->type = SLGObjectType::city;
  unit->point = {40, 40};
  window->unitMap[1] = {.node = Node::create(), .unit = unit};
  window->UpdateOneObjTilePos(unit);
  Forget();
  PostEvent(EVENT_TYPE::e_event_trigger_layer_focus_slg_unit);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_layer_focus_button), 1);
  EXPECT_TRUE(gPlayerData.isInUnforcedGuide);

  const Point before = window->ScreenToTilePosFloat(window->GetScreenCenter());
  PostEvent(GuideMove<event_slg_scene_zoom>().Make());
  Run(0.5);
  const Point after = window->ScreenToTilePosFloat(window->GetScreenCenter());
  EXPECT_NEAR(after.x, before.x, 1e-6);
  EXPECT_NEAR(after.y, before.y, 1e-6);
  EXPECT_TRUE(gSLGData.isInKVKGuide);
}

// ---- The search, the radar ----

TEST_F(UnionMapTest, OneArrowPointsAtWhatWasFound) {
  Enter("union", {50, 50});
  PostRecord(EVENT_TYPE::e_event_type_slg_search_guild, SLGSearchGuildParam{{48, 50}});
  const Ref<Node> arrow = window->guildAnim;
  PostRecord(EVENT_TYPE::e_event_type_slg_search_guild, SLGSearchGuildParam{{52, 51}});
  EXPECT_EQ(window->guildAnim, arrow);
  EXPECT_EQ(window->ScreenToTilePos(window->root->convertToWorldSpace(arrow->getPosition())), (TilePoint{52, 51}));
  EXPECT_EQ(window->root->getChildren().size(), 2u);
}

TEST_F(UnionMapTest, OneKeyStartsAllHelpOfTheRadar) {
  Enter("union", {50, 50});
  Forget();
  PostRecord(EVENT_TYPE::e_event_type_radar_one_key, RadarOneKeyParam{{4, 5}});
  Settle();
  EXPECT_EQ(server.CountSent<RadarStartTaskRequest>(), 2);
}

TEST_F(UnionMapTest, OnlyAMarchThatExistsIsSelected) {
  Enter("union", {50, 50});
  PostRecord(EVENT_TYPE::e_event_type_slg_select_march, SLGMarchChoice{0});
  EXPECT_FALSE(window->isFollow);
  PostRecord(EVENT_TYPE::e_event_type_slg_select_march, SLGMarchChoice{4});
  EXPECT_TRUE(window->isFollow);
}

}  // namespace
