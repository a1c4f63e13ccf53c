// Every stat of the city needs the chief's buffs.
#include <benchmark/benchmark.h>

#include "bench/limit.h"
#include "game/equip/data_chief_equip.h"
#include "host/config_table.h"

namespace {

void SumChiefBuffs(benchmark::State& state) {
  // With 0 nothing changes between the calls, and 4 ns leave no room for adding up the buffs
  // again. With 1 a piece is updated before each call, so the sum may take 5 µs.
  Limit(state, state.range(0) == 1 ? 5us : 4ns);
  TD.Reset(true);
  TD.addSubIdIndex("ct_chief_equip", "position", "level");
  TD.addSubIdIndex("ct_chief_gems", "type", "level");
  TD.addSubIdIndex("ct_chief_equip_resonance", "quality", "num");
  std::vector<Ref<ChiefEquipRecord>> pieces;
  for (int pos = 1; pos <= 6; ++pos) {
    // Six pieces, one for each position, all of level 8 and with three gems.
    pieces.push_back(MakeRef(ChiefEquipRecord{.pos = pos, .lv = 8, .gems = {{3}, {4}, {5}}}));
  }
  UpdateChiefEquips(pieces);
  for (auto _ : state) {
    if (state.range(0) == 1) UpdateOneChiefEquipData(pieces[0], true);
    double value = GetChiefEquipAddAttr().at(1003).buffValue;
    benchmark::DoNotOptimize(value);
  }
}

BENCHMARK(SumChiefBuffs)->ArgName("changed")->Arg(0)->Arg(1);

}  // namespace
