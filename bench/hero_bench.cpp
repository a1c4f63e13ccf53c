// Lists of heroes are sorted by power again each time.
#include <benchmark/benchmark.h>

#include "bench/limit.h"
#include "game/equip/data_equip.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_stats.h"
#include "game/player/data_player.h"
#include "host/config_table.h"

namespace {

// 200 heroes of all models, some of whom wear all six pieces.
void ComputeFightValues(benchmark::State& state) {
  Limit(state, 1500us);
  TD.Reset(true);
  ClearHeroData();
  ClearEquipData();
  gPlayerData.vipLv = 5;
  const auto& models = TD.getTable("ct_hero").m_rows;
  std::vector<Ref<HeroRecord>> heroes;
  std::vector<Ref<HeroEquipRecord>> equips;
  for (int i = 0; i < 200; ++i) {
    // The remainders spread levels from 1 to 60, stars from 0 to 14 and stages from 0 to 9 over
    // the heroes: hero 75 has level 16, star 0 and stage 5.
    const auto hero = MakeRef(HeroRecord{
        .heroId = 70'000 + i,
        .modelId = models[i % models.size()]->intValue("id"),
        .level = 1 + i % 60,
        .star = i % 15,
        .stage = i % 10,
        .awakes = {{1, i % 8}, {2, i % 5}, {4, i % 2}}});
    // The argument is the number of heroes who wear equipment: with 50, these are heroes 0 to 49.
    for (int slot = 1; slot <= 6 && i < state.range(0); ++slot) {
      // Gives each piece an id of its own, starting at 1: hero 0 wears 1 to 6, hero 1 wears 7 to
      // 12.
      const std::int64_t id = i * 6 + slot;
      equips.push_back(MakeRef(
          HeroEquipRecord{.id = id, .cfgId = 1000 + slot, .lvl = 9, .hpGear = 3, .atkGear = 4, .addition = {1, 2, 3}}));
      hero->equips[slot] = id;
    }
    heroes.push_back(hero);
  }
  // The heroes refer to their pieces by id, so the pieces are stored first.
  UpdatePlayerEquips(equips);
  UpdateHeroesData({.heroes = heroes});
  for (auto _ : state) {
    // Emptied in each pass, so that filling it again is part of the measured time.
    gHeroData.awakeCfgCache.clear();
    std::int64_t sum = 0;
    for (const auto& hero : gHeroData.heroes) sum += GetHeroFight(hero);
    benchmark::DoNotOptimize(sum);
  }
  // Later benchmarks in the same process must not find these heroes and pieces.
  ClearHeroData();
  ClearEquipData();
}

BENCHMARK(ComputeFightValues)->ArgName("dressed")->Arg(0)->Arg(50)->Arg(200)->Unit(benchmark::kMicrosecond);

}  // namespace
