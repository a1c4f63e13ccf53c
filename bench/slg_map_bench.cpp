// The largest shared map, with a quarter of it on the screen: only the frames that take in a view cost anything.
#include <benchmark/benchmark.h>

#include <random>
#include <vector>

#include "bench/largest_layout.h"
#include "bench/limit.h"
#include "game/player/player_records.h"
#include "game/slg/enums.h"
#include "game/slg/windows/map/slg_map.h"
#include "game/startup/bootstrap.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/host.h"
#include "host/scene.h"

namespace {

// Times two parts of the map window by calling them directly: the decorations while the view
// slides sideways, and the check of the units shown. Map starts the game on the largest layout and
// holds the window for the length of one benchmark. The units are put into gSLGData by hand, with
// no server reply involved.
constexpr int kSide = kLargestSide, kUnits = 8000, kView = 200;

// The constructor and the destructor both work on the global host and tables, so two of these must
// not exist at the same time.
class Map {
 public:
  Map() {
    host::Reset();
    host::Boot(kGameLayer);
    host::StartGame();
    TD.Reset(false);
    TD.Define("ct_slg_map_decoration",
              "id,size,block_param,skin,dec_type,dtype,resolution\n101,\"1,1\",,tree,1,1,0\n102,\"2,2\",,bush,1,2,0\n"
              "201,\"2,2\",\"1,1,1,1\",rock,2,1,1");
    DefineLargestLayout();
    gSLGData.isCapital = true;
    SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_SLG_CAPITAL);
    host::Run(0.1);
    window = RefCast<WindowSLGUnionMap>(GetSLGUnionMap());
    host::clocks.processorTick = 50;
  }
  ~Map() {
    host::Reset();
    bootstrap::Exit();
  }

  Ref<WindowSLGUnionMap> window;
};

SLGViewArea ViewFrom(int left) {
  constexpr int kTop = 100;
  // The corners run from one end of the left side round to the right: ViewFrom(8) gives {8, 300},
  // {8, 100}, {208, 100} and {208, 300}.
  return {{left, kTop + kView}, {left, kTop}, {left + kView, kTop}, {left + kView, kTop + kView}};
}

void TakeInDecorations(benchmark::State& state) {
  Limit(state, 100us);
  const Map map;
  int left = 0;
  for (auto _ : state) {
    left = (left + 8) % (kSide - kView);
    // left falls below 8 only when it has wrapped round. That leap back across the map is shown
    // untimed, and the timed call then repeats the same view. The other steps move the view by 8
    // tiles, which brings in a strip of 8 by 200.
    if (left < 8) {
      state.PauseTiming();
      map.window->decorations.ShowView(ViewFrom(left), true);
      state.ResumeTiming();
    }
    map.window->decorations.ShowView(ViewFrom(left), false);
    map.window->decorations.OnMapFrameUpdate();
  }
  state.counters["shown"] = static_cast<double>(map.window->stage.GetMap()->getChildren().size());
}
BENCHMARK(TakeInDecorations)->Unit(benchmark::kMicrosecond);

// Most units haven't changed since the last view.
void CheckShownUnits(benchmark::State& state) {
  Limit(state, 300us);
  const Map map;
  std::mt19937 random(1);
  std::vector<Ref<SLGUnitData>> shown;
  for (int id = 1; id <= kUnits; ++id) {
    const auto unit = MakeRef<SLGUnitData>();
    unit->id = id;
    unit->type = SLGObjectType::city;
    unit->point = {static_cast<int>(random() % kSide), static_cast<int>(random() % kSide)};
    unit->city = MakeRef(SLGCity{.pid = 1000 + id});
    gSLGData.unitMapCache[id] = unit;
    gSLGData.player[1000 + id] = MakeRef(PlayerSimpleRecord{.playerId = 1000 + id});
    // All 8,000 units and their players are in the cache, but only every fourth unit is current
    // and gets shown: 2,000 of them.
    if (id % 4 != 0) continue;
    gSLGData.checkCurUnitIdMap.insert(id);
    shown.push_back(unit);
  }
  host::clocks.processorTick = 0;
  map.window->units.UpdatePartUnits(shown);
  map.window->units.ShowPendingUnits();
  // The first check comes before the timing and nothing changes after it, so the loop times
  // repeated checks of the same units.
  map.window->units.CheckCurUnits();
  for (auto _ : state) map.window->units.CheckCurUnits();
}
BENCHMARK(CheckShownUnits)->Unit(benchmark::kMicrosecond);

}  // namespace
