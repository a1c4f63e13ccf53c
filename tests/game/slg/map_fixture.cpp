/*
 * Brings up the union map against a scripted server and gives tests the means to move the view,
 * wait for its reply, zoom, find nodes and tap tiles. EnterMap has to come first, as it sets the
 * server's answers and enters the scene. LookAt then asks for a view and StepReply waits until it
 * has been handled.
 */
#include "tests/game/slg/map_fixture.h"

#include <algorithm>

#include "game/common/enums.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "host/scene.h"

void MapTest::EnterMap(const std::string& type, std::vector<Ref<SLGUnitData>> unitsThere,
                       std::vector<Ref<SLGMarchData>> marchesThere) {
  units = std::move(unitsThere);
  marches = std::move(marchesThere);
  if (snapshot.mapId == 0) snapshot.mapId = 1;
  snapshot.mapDesc[snapshot.mapId].type = type;
  server.On<SLGEnterRequest>([this](const SLGEnterRequest&) { return snapshot; });
  server.On<SLGLeaveRequest>([](const SLGLeaveRequest&) {});
  // The lists are read when a request arrives, so a test can change units or marches later and the
  // next view brings them. The area asked for is ignored.
  server.On<SLGChangeViewRequest>([this](const SLGChangeViewRequest&) {
    SLGChangeViewReply reply;
    reply.unit = units;
    reply.march = marches;
    for (const auto& unit : units) reply.unitId.push_back(unit->id);
    for (const auto& march : marches) reply.marchId.push_back(march->id);
    return reply;
  });
  // A test that has set up this table itself keeps its own.
  if (!TD.hasTable("ct_function_unlock")) {
    Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::SLGMap) + ",1,1");
  }
  EnterScene();
  bool isThere = false;
  EnterSLGMap([&isThere] { isThere = true; });
  Settle();
  EXPECT_TRUE(isThere) << "the map's scene didn't come up";
}

void MapTest::LookAt(const TilePoint& middle) {
  constexpr int kReach = 10;
  const auto [x, y] = middle;
  // For (50, 50) the corners are (40, 50), (50, 40), (60, 50) and (50, 60).
  RequestSLGChangeView({{x - kReach, y}, {x, y - kReach}, {x + kReach, y}, {x, y + kReach}}, 1);
}

void MapTest::StepReply() {
  constexpr int kPatience = 300;  // frames
  // Only an event posted after this point counts, so call this before the reply has been handled.
  const int before = CountPosted(EVENT_TYPE::e_event_type_slg_check_cur_units);
  for (int frame = 0; frame < kPatience; ++frame) {
    Step();
    if (CountPosted(EVENT_TYPE::e_event_type_slg_check_cur_units) > before) return;
  }
  ADD_FAILURE() << "no view has come";
}

Ref<SLGUnitData> Unit(std::int64_t id, std::string_view type, const TilePoint& point) {
  const auto unit = MakeRef<SLGUnitData>();
  unit->id = id;
  unit->type = type;
  unit->point = point;
  return unit;
}

void ZoomTo(MapStage& stage, int level) {
  const auto row = TD.getTable("ct_slg_hv_setting").row(level);
  // The middle of the level's range, stored in ten-thousandths: 4,000 and 6,000 would give 0.5.
  const double zoom = (row->doubleValue("vision_min") + row->doubleValue("vision_max")) / 2 / 10'000;
  SceneManager.GetCurScene()->GetGame()->SetCamera({}, zoom, 0);
  stage.CheckMapViewIdx();
  ASSERT_EQ(stage.GetLevel(), level);
}

Ref<Node> FindOnMap(const MapStage& stage, std::string_view file) {
  // Searches the map's direct children and gives the first match, or an empty Ref.
  const auto& nodes = stage.GetMap()->getChildren();
  const auto found = std::ranges::find(nodes, file, &Node::getFile);
  return found == nodes.end() ? Ref<Node>() : *found;
}

void MapTest::TapTile(int x, int y) {
  host::TouchPoint(GetSLGUnionMap()->TileToScreen({static_cast<double>(x), static_cast<double>(y)}));
}
