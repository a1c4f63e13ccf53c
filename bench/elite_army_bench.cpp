// The power of the elite armies is part of the player's, which is worked out anew after each change.
#include <benchmark/benchmark.h>

#include "bench/limit.h"
#include "game/elite_army/data_elite_army.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

// All armies, with a component in each position; nothing of the config is remembered.
void ComputeEliteArmyFight(benchmark::State& state) {
  Limit(state, 20us);
  TD.Reset(true);
  DataPlayer.nation = 1;
  constexpr int kPositions = 6, kLevel = 10;
  double total = 0;
  for (auto _ : state) {
    state.PauseTiming();
    ClearEliteArmyData();
    for (int pos = 1; pos <= kPositions; ++pos) {
      UpdateOneEliteComponentData(MakeRef(EliteComponentRecord{.pos = pos, .level = 1}));
    }
    state.ResumeTiming();
    total = GetComponentTotalFight();
    for (const std::int64_t army : GetEliteArmyIds()) total += GetEliteArmyFight(army, kLevel);
    benchmark::DoNotOptimize(total);
  }
  if (total <= 0) state.SkipWithError("no army has any power");
  ClearEliteArmyData();
}

BENCHMARK(ComputeEliteArmyFight)->Unit(benchmark::kMicrosecond);

}  // namespace
