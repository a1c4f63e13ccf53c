/*
 * Tests the map's store and the way in and out of maps against a server that the tests script. A
 * test sets what the server holds or the config tables, sends a push or a request, lets the game
 * settle, and reads gSLGData, the scene or the requests sent. Lists such as removedUnitIds are
 * empty again once their event is over, so a Witness has to be listening before the step that
 * sends it. The layout and payment tests bring small tables of their own.
 */
#include "game/common/enums.h"
#include "game/guide/scenes.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/enums.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "tests/game/slg/map_fixture.h"
#include "tests/push_mutations.h"

namespace {

constexpr std::int64_t kOwn = 7, kOther = 8;

Ref<SLGUnitData> Monster(std::int64_t id, TilePoint point) {
  SLGUnitData unit;
  unit.id = id;
  unit.type = SLGObjectType::monster;
  unit.point = point;
  unit.monster = MakeRef(SLGMonster{.cfgId = 1});
  return MakeRef<SLGUnitData>(unit);
}

Ref<SLGMarchData> March(std::int64_t id, std::int64_t sender) {
  SLGMarchData march;
  march.id = id;
  march.senderId = sender;
  return MakeRef<SLGMarchData>(march);
}

// Notes what the store holds while an event is delivered.
template <class Value> class Witness {
 public:
  // The listener holds this, so a Witness must stay where it was built until its destructor ends
  // the listening. read runs during the delivery, and its copy outlives the clearing of the list.
  Witness(int event, std::function<Value()> read)
      : id_(EventManager.Listen(event, [this, read](const Event&) { seen.push_back(read()); })) {}
  ~Witness() { EventManager.StopListening(id_); }
  std::vector<Value> seen;

 private:
  int id_;
};

using Ids = std::vector<std::int64_t>;

}  // namespace

TEST_F(MapTest, AViewTellsOfWhatIsThereAndForgetsWhatHasLeft) {
  DataPlayer.id = kOwn;
  EnterMap("kvk", {Monster(1, {5, 5}), Monster(2, {6, 6})}, {March(11, kOther), March(12, kOther)});
  EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_SLG_KVK);
  EXPECT_TRUE(gSLGData.isKVk);
  Witness<Ids> inView(EVENT_TYPE::e_event_type_slg_check_cur_units, [] { return gSLGData.checkCurUnitIds; });
  Witness<Ids> removed(EVENT_TYPE::e_event_type_slg_remove_march, [] { return gSLGData.marchRemoved; });
  LookAt({5, 5});
  StepReply();
  // March 11 is missing from the second answer, so that one yields {11}. The event comes with the
  // other answers too, then with an empty list.
  marches = {March(12, kOther)};
  LookAt({5, 5});
  StepReply();
  marches = {March(11, kOther), March(12, kOther)};  // it comes back
  LookAt({5, 5});
  StepReply();
  EXPECT_EQ(inView.seen, (std::vector<Ids>{{1, 2}, {1, 2}, {1, 2}}));
  EXPECT_EQ(removed.seen, (std::vector<Ids>{{}, {11}, {}}));
  EXPECT_TRUE(gSLGData.checkCurUnitIds.empty());
  EXPECT_EQ(gSLGData.march.size(), 2u);

  QuitSLGMap();
  Settle();
  EXPECT_TRUE(gSLGData.unitMapCache.empty());
  EXPECT_FALSE(gSLGData.isKVk);
  EXPECT_EQ(gSLGData.mapId, 1);
}

TEST_F(MapTest, APushRemovesUnitsOnlyFromWhereTheyStood) {
  EnterMap("union");
  UpdatePartSLGUnit({Monster(1, {10, 10}), Monster(2, {20, 20})});
  Witness<Ids> removed(EVENT_TYPE::e_event_type_slg_update_remove_units, [] { return gSLGData.removedUnitIds; });
  SLGUnitsPush push;
  push.unit = {Monster(1, {12, 10})};
  // Unit 1 moves to 12,10 in the same push, so its removal from 10,10 doesn't apply. Unit 2 still
  // stands at 20,20 and goes. Id 3 has neither a position nor a stored unit.
  push.removed = {1, 2, 3};
  push.removedPos = {{10, 10}, {20, 20}};
  server.Push(push);
  Settle();
  EXPECT_EQ(removed.seen, (std::vector<Ids>{{2}}));
  EXPECT_TRUE(gSLGData.removedUnitIds.empty());
}

TEST_F(MapTest, AnotherMapIsEnteredWhenThePlayerIsMoved) {
  EnterMap("union");
  snapshot.mapId = 2;
  snapshot.mapDesc = {{2, {.type = "capital", .migrateCount = 4}}};
  server.Push(SLGMapPush{2});
  Settle();
  EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_SLG_CAPITAL);
  EXPECT_TRUE(gSLGData.isCapital);
  EXPECT_EQ(gSLGData.migrateCount, 4);
  EXPECT_EQ(server.Sent<SLGLeaveRequest>().size(), 1u);

  snapshot.mapId = 3;
  // The second entry finds the map id unchanged, but must not take the layout for loaded, as
  // nothing has built it yet.
  for (int entry = 1; entry <= 2; ++entry) {
    RequestIntoSLGMap(false);
    Settle();
    EXPECT_TRUE(gSLGData.isLoadMapData);  // until its layout is built
  }
  EnterSLGMap();
  Settle();
  EXPECT_FALSE(gSLGData.isLoadMapData);
}

TEST_F(MapTest, TheServersMoveIsFollowedOnceAndOnlyByWhoStays) {
  EnterMap("union");
  snapshot.mapId = 2;
  snapshot.mapDesc = {{2, {.type = "union"}}};
  server.Push(SLGMapPush{2});
  server.Push(SLGMapPush{2});
  Settle();
  EXPECT_EQ(server.Sent<SLGLeaveRequest>().size(), 1u);
  EXPECT_EQ(gSLGData.mapId, 2);

  // Told while the map is still loading.
  EnterSLGMap();
  while (!SceneManager.IsSwitching()) Step();
  snapshot.mapId = 3;
  snapshot.mapDesc = {{3, {.type = "union"}}};
  // Handed straight to the handler, the push arrives in the middle of the scene switch, with no
  // step in between.
  SLGPushHandler(26010, 0, MessageCodec::Encode(SLGMapPush{3}), 0);
  Settle();
  EXPECT_EQ(gSLGData.mapId, 3);

  // Told only that he is no longer on that one.
  snapshot.mapId = 4;
  snapshot.mapDesc = {{4, {.type = "union"}}};
  server.Push(SLGMapPush{0});
  Settle();
  EXPECT_EQ(gSLGData.mapId, 4);

  // A player on his way home isn't brought back, unless he didn't get away.
  const auto moveOnTheWay = [this](std::int64_t mapId) {
    QuitSLGMap();
    SLGPushHandler(26010, 0, MessageCodec::Encode(SLGMapPush{mapId}), 0);
    Run(1);
    Settle();
  };
  snapshot.mapId = 5;
  // With the leave refused he is still on the map, so the push is followed to 5. Once leaving
  // works again, the push to 6 is ignored and he ends in the city.
  server.Refuse<SLGLeaveRequest>();
  moveOnTheWay(5);
  EXPECT_EQ(gSLGData.mapId, 5);
  server.Reply<SLGLeaveRequest>({});
  moveOnTheWay(6);
  EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
}

TEST_F(MapTest, WhoIsMovedOnStaysOnNoMapThatIsGone) {
  using Fail = std::function<void()>;
  // Each row breaks a request in its own way. A failed leave must not keep him from the new map; a
  // failed entry leaves no map to stand on and sends him home.
  const struct {
    const char* name;
    Fail leave, enter;
  } rows[] = {{"refused", [] { server.Refuse<SLGLeaveRequest>(); }, [] { server.Refuse<SLGEnterRequest>(); }},
              {"unreadable", [] { server.Garble<SLGLeaveRequest>(); }, [] { server.Garble<SLGEnterRequest>(); }},
              {"lost", [] { server.Lose<SLGLeaveRequest>(); }, [] { server.Lose<SLGEnterRequest>(); }}};
  const auto moveOn = [this](const Fail& fail) {
    EnterMap("union");
    fail();
    server.Push(SLGMapPush{++snapshot.mapId});
    // A lost request ends only by its timeout, and this leaves time for two in a row.
    Run(2 * host::kRequestTimeout + 5);
    Settle();
  };
  for (const auto& [name, leave, enter] : rows) {
    SCOPED_TRACE(name);
    moveOn(leave);
    EXPECT_EQ(gSLGData.mapId, snapshot.mapId);
    EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_SLG_UNION);
    moveOn(enter);
    EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  }
}

TEST_F(MapTest, ATroopPushTellsOfTheTroopsFirst) {
  EnterMap("union", {}, {March(11, kOther)});
  gSLGData.march[11] = March(11, kOther);
  Witness<Ids> removed(EVENT_TYPE::e_event_type_slg_remove_march, [] { return gSLGData.marchRemoved; });
  // True only when the first push is stored completely, with 12 added and 11 gone. The troop event
  // comes before that, the own marches event after it. March 13 is another's and sends neither.
  const auto isStored = [] { return gSLGData.march.contains(12) && !gSLGData.march.contains(11); };
  Witness<bool> troops(EVENT_TYPE::e_event_type_slg_update_hud_team_state, isStored);
  Witness<bool> own(EVENT_TYPE::e_event_type_slg_own_marches_update, isStored);
  server.Push(SLGTroopsPush{.march = {March(12, kOwn)}, .removed = Ids{11}});
  server.Push(SLGMarchesPush{.march = {March(13, kOther)}});
  Settle();
  EXPECT_EQ(troops.seen, std::vector<bool>{false});
  EXPECT_EQ(own.seen, std::vector<bool>{true});
  EXPECT_EQ(removed.seen, std::vector<Ids>{{11}});  // with the second push
}

TEST_F(MapTest, TheCapitalsGroundBelongsToItsBuildings) {
  Config("ct_slg_map_new_kvk_2",
         "id,level,start,end,plants,building\n1,11,0|0,9|9,,\"2,3,2101\"\n2,12,10|0,19|9,,\n3,11,0|10,9|19,,");
  Config("ct_slg_map_building", "id,building_zone,size\n2101,11,\"4,4\"");
  // Chunks 1 and 3 have level 11, the building_zone of 2101. Chunk 1 goes to the building, written
  // as -2101, although 601 claims it. In chunk 3 the claim of 501 wins over both. Chunk 4 has no
  // row and keeps 601.
  snapshot.kvkAlliInfo = {{601, {.chunkId = {1, 3, 4}}}};
  snapshot.capitalAlliInfo = {{501, {.chunkId = {3}}}};
  EnterMap("capital");
  using Owners = std::map<std::int64_t, std::int64_t>;
  EXPECT_EQ(gSLGData.slgChunkMap, (Owners{{1, -2101}, {3, 501}, {4, 601}}));
  EXPECT_EQ(DataSLGCreateUnit::GetCapitalBuildingPos(2101), (TilePoint{6, 7}));
  Witness<Owners> changes(EVENT_TYPE::e_event_type_slg_update_kvk_chunk, [] { return gSLGData.updateSLGChunkMap; });
  SLGTerritoryPush push;
  // Owner 0 frees a chunk: 3 falls back to its zone's building, while 2 has level 12, without a
  // building, and stays 0.
  push.chunkOccupierId = {{2, 0}, {3, 0}};
  server.Push(push);
  Settle();
  EXPECT_EQ(changes.seen, (std::vector<Owners>{{{2, 0}, {3, -2101}}}));
  EXPECT_TRUE(gSLGData.updateSLGChunkMap.empty());
}

TEST_F(MapTest, DecorationsStandWhereTheyBlock) {
  Config("ct_slg_map_3",
         "id,level,start,end,plants\n"
         "1,3,0|0,9|9,\"1,1,1|4,0,2|0,6,3|9,9,99\"\n2,-1,10|0,19|9,");
  Config("ct_slg_map_decoration",
         "id,size,block_param,skin\n1,\"2,2\",\"0,0,0,1\",rock\n2,\"4,2\",,wood\n3,\"3,3\",,bush");
  ClearSLGData();
  const auto layout = DataSLGCreateUnit::InitDecorationData();
  // Three of four plants, because 99 isn't in the decoration table. decorationAt holds indexes
  // into decorationData, so id 1 is found as 0.
  ASSERT_EQ(layout->decorationData.size(), 3u);
  EXPECT_EQ(layout->decorationAt.At(1, 1), 0);  // its first tile, though it doesn't block
  EXPECT_EQ(layout->decorationAt.At(2, 2), 0);
  EXPECT_EQ(layout->decorationAt.At(2, 1), SLGMapLayout::kNoDecoration);
  // Ids 2 and 3 both lack block_param, yet 2 with size 4,2 reaches its far tile, 4+3 and 0+1,
  // while 3 with size 3,3 isn't noted on its second tile.
  EXPECT_EQ(layout->decorationAt.At(7, 1), 1);
  EXPECT_EQ(layout->decorationAt.At(0, 6), 2);
  EXPECT_EQ(layout->decorationAt.At(1, 6), SLGMapLayout::kNoDecoration);
  // A chunk's end belongs to it. -1 is a level like any other, so a tile without a chunk gives an
  // empty result instead.
  EXPECT_EQ(DataSLGCreateUnit::GetMapTileLevelByPos({9, 9}), 3);
  EXPECT_EQ(DataSLGCreateUnit::GetMapTileLevelByPos({10, 9}), -1);
  EXPECT_FALSE(DataSLGCreateUnit::GetMapTileLevelByPos({9, 10}));
  EXPECT_FALSE(DataSLGCreateUnit::GetAlliStartPosByZone(21));
}

TEST_F(MapTest, FootprintsDependOnTheWidth) {
  Config("ct_slg_monster", "id,size\n1,\"2,3\"\n2,\"3,1\"\n3,\"4,4\"\n4,\"5,5\"\n5,\"10,10\"");
  // Width 2 keeps the table's height, width 3 makes 3 by 3 even of height 1. Widths 3 and 4 start
  // one tile before the unit's point, width 10 four tiles, 100-4=96. Width 5 and the unknown id 6
  // yield an empty rect.
  const TileRect expected[] = {{100, 100, 2, 3}, {99, 99, 3, 3}, {99, 99, 4, 4}, {}, {96, 96, 10, 10}, {}};
  for (int id = 1; id <= 6; ++id) {
    const auto monster = Monster(1, {100, 100});
    monster->monster->cfgId = id;
    EXPECT_EQ(DataSLGCreateUnit::GetObjAllTilePos(*monster), expected[id - 1]) << id;
  }
}

TEST_F(MapTest, WhatIsAskedForIsPaidWithTheReply) {
  Config("ct_item", "id,item_price\n55,20");
  DataPlayer.diamond = 1000;
  server.On<SLGSpeedRequest>([](const SLGSpeedRequest& request) { return SLGSpeedReply{request.marchId == 1}; });
  server.On<SLGMoveCityRequest>([](const SLGMoveCityRequest&) { return SLGMoveCityReply{3, TilePoint{4, 5}}; });
  std::vector<bool> answers;
  const auto note = [&](bool success) { answers.push_back(success); };
  RequestSLGSpeed(1, 55, true, 30, note);
  RequestSLGSpeed(2, 55, true, 30, note);
  Settle();
  EXPECT_EQ(answers, (std::vector<bool>{true, false}));
  EXPECT_EQ(DataPlayer.diamond, 970);
  // The refused speedup has cost nothing, 1000-30=970. Three items at the price of 20 now take 60
  // more, which leaves 910.
  RequestSLGMoveCity({.itemId = 55, .useDiamond = true}, 3);
  Settle();
  EXPECT_EQ(DataPlayer.diamond, 910);
  EXPECT_EQ(gSLGData.migrateCount, 3);

  constexpr std::int64_t kSpeedup = 55, kRecall = 180140007;
  for (const std::int64_t item : {kSpeedup, kRecall}) ModifyItemNum(item, 2);
  RequestSLGSpeed(2, kSpeedup, false, 0, note);  // refused
  RequestSLGRetreat(1, 0, true);
  Settle();
  EXPECT_EQ(GetItemNum(kSpeedup), 2);
  EXPECT_EQ(GetItemNum(kRecall), 2);
  RequestSLGSpeed(1, kSpeedup, false, 0, note);
  RequestSLGRetreat(1, 0, false);
  Settle();
  EXPECT_EQ(GetItemNum(kSpeedup), 1);
  EXPECT_EQ(GetItemNum(kRecall), 1);
}

TEST_F(MapTest, DamagedPushesLeaveTheStoreUsable) {
  EnterMap("union");
  SLGUnitsPush units;
  units.unit = {Monster(1, {1, 2}), Monster(2, {3, 4})};
  units.removed = {1};
  units.removedPos = {{1, 2}};
  SendMutations(units);
  SLGMilitaryPush wars;
  SLGMilitaryData rally;
  rally.march = March(1, kOther);
  rally.march->action = SLGAtkType::rally;
  rally.march->assembling = SLGStay{.timing = {1'000, 60}};
  wars.military = {MakeRef<SLGMilitaryData>(rally)};
  SendMutations(wars);
  SLGTroopData troop{.troopId = 1, .state = std::string(SLGTroopState::treating)};
  troop.treating = SLGTreating{{{1, {.startAt = 5'000, .duration = 60}}}};
  SLGTroopsPush troops;
  troops.troop = {MakeRef<SLGTroopData>(troop)};
  SendMutations(troops);
  // There is no EXPECT: the test passes if these readers get through whatever the damaged pushes
  // have left.
  GetSLGMilitary();
  GetSLGMilitary2();
  for (const auto& one : gSLGData.troopList) GetSLGTroopState(*one);
  CheckSLGIsWoundHeroForForm();
}
