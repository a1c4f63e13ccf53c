// What nearly every repaint needs to know about the player.
#include <benchmark/benchmark.h>

#include "bench/limit.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/player/resources.h"
#include "host/config_table.h"
#include "host/data/center.h"
#include "host/data/models.h"

namespace {

// Times three lookups of player data, one call per iteration: a resource, an item's count and
// whether a function is open. Each loop steps through its keys, so that successive calls ask for
// different ones. The last two benchmarks fill shared data before the loop and reset it
// afterwards, since all run in one process.
void ReadResources(benchmark::State& state) {
  Limit(state, 8ns);
  int code = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(GetPlayerResource(code));
    code = (code + 1) % 22;
  }
}

void CountItems(benchmark::State& state) {
  Limit(state, 50ns);
  std::vector<Ref<ItemRecord>> items;
  for (int i = 0; i < 1000; ++i) items.push_back(MakeRef(ItemRecord{110'000'000 + i * 1'000, i + 1}));
  UpdatePlayerItems(std::move(items));
  std::int64_t place = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(GetItemNum(110'000'000 + place * 1'000));
    // 377 and 1100 share no factor, so all 1,100 places come up before one repeats: 0, 377, 754,
    // 31 and so on. Places 1000 to 1099 are the misses.
    place = (place + 377) % 1100;  // some aren't held
  }
  UpdatePlayerItems({});
}

// One gate of each condition, in a city of 300 buildings.
void AskWhetherAFunctionIsOpen(benchmark::State& state) {
  Limit(state, 400ns);
  TD.Reset(false);
  std::string csv = "ID,open,unlock,unlock_para,warning,warning_para,levelup_show,unlock_view,task_show,task_order\n";
  for (int i = 0; i < 200; ++i) csv += std::to_string(i) + ",1," + std::to_string(i % 4 + 1) + ",5,1,1,1,1,1,1\n";
  TD.Define("ct_function_unlock", csv);
  host::ResetData();
  for (int i = 0; i < 300; ++i) {
    TRBBuilding building;
    building.id = i;
    building.modelId = 101 + i % 40;
    building.level = 8;
    GameScriptDataCenter.buildings.push_back(building);
  }
  const std::int64_t kind = state.range(0) - 1;
  std::int64_t id = 0;
  for (auto _ : state) {
    // Row n has condition n % 4 + 1, so the stride of 4 stays with one condition: for condition 3
    // the rows are 2, 30, 58 and so on, up to 198.
    benchmark::DoNotOptimize(IsFuncOpen(id * 4 + kind));
    id = (id + 7) % 50;
  }
  host::ResetData();
}

BENCHMARK(ReadResources);
BENCHMARK(CountItems);
BENCHMARK(AskWhetherAFunctionIsOpen)->ArgName("condition")->DenseRange(1, 4);

}  // namespace
