// What nearly every repaint asks about the player.
#include <benchmark/benchmark.h>

#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/player/resources.h"
#include "host/config_table.h"
#include "host/data.h"

namespace {

void ReadResources(benchmark::State& state) {  // wanted: under 500 ns
  int code = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(GetPlayerResource(code));
    code = (code + 1) % 22;
  }
}

// One gate of each condition, in a city of 300 buildings.
void AskWhetherAFunctionIsOpen(benchmark::State& state) {  // wanted: under 500 ns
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
    benchmark::DoNotOptimize(IsFuncOpen(id * 4 + kind));
    id = (id + 7) % 50;
  }
  host::ResetData();
}

BENCHMARK(ReadResources);
BENCHMARK(AskWhetherAFunctionIsOpen)->ArgName("condition")->DenseRange(1, 4);

}  // namespace
