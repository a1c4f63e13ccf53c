// Every stat that the host shows or calculates with is requested here.
#include <benchmark/benchmark.h>

#include "bench/limit.h"
#include "game/building/data_attribute_buff.h"
#include "game/equip/data_chief_equip.h"
#include "game/heroes/hero_books.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"

namespace {

// The row is 104 * 100 + 5: this model at level 5, the level that Prosper gives its buildings.
constexpr std::int64_t kCommander = 104, kCommanderRow = 10405;

// A player who has a bit of everything.
void Prosper() {
  TD.Reset(true);
  DataPlayer.nation = 1;
  DataPlayer.level = 30;
  gPlayerData.vipLv = 10;
  gAttributeBuff = {};
  gAttributeBuff.techEquipList = {{1, 20}, {2, 20}, {3, 20}, {4, 20}, {5, 20}, {6, 20}};
  for (int type = 1001; type <= 1014; ++type) gAttributeBuff.alncBenefits.push_back({type, 1, 0.05});
  for (const auto& row : GetHeroCollectionList()) {
    UpdateOneCollectionData(MakeRef(HeroBookRecord{.modelId = row->intValue("hero_id"), .awakenState = 2}));
  }
  // Ten cosmetics of each kind.
  const auto own = [](const char* table, auto& cache) {
    // Defines the table with ten rows, "1,1" to "10,1", and puts a cosmetic with the same id into
    // the cache for each, so that every cosmetic owned has its row.
    std::string csv = "id,star\n";
    for (int id = 1; id <= 10; ++id) {
      csv += std::to_string(id) + ",1\n";
      cache[id] = MakeRef(CosmeticRecord{.cfgId = id});
    }
    TD.Define(table, csv);
  };
  own("ct_player_frame", gPlayerData.framesCache);
  own("ct_skin_castle", gPlayerData.castleSkinsCache);
  own("ct_skin_name_board", gPlayerData.nameBoardSkinsCache);
  own("ct_skin_march", gPlayerData.marchSkinsCache);
  // The library may call a benchmark's function several times to find its number of iterations,
  // and Prosper runs each time. Without this the list would grow by another hundred buildings.
  GameScriptDataCenter.buildings.clear();
  // All hundred have the same model, level and garrison hero, and differ only in their ids, 1 to
  // 100.
  for (int id = 1; id <= 100; ++id) {
    GameScriptDataCenter.buildings.push_back(
        {.id = id,
         .modelId = kCommander,
         .level = 5,
         .garrisonHero = TRBGarrisonHero{.heroId = 1, .star = 6, .quality = 4}});
  }
}

void AskForABonus(benchmark::State& state) {
  Limit(state, 2500ns);
  Prosper();
  const int info = static_cast<int>(state.range(0));
  for (auto _ : state) benchmark::DoNotOptimize(getBuildOrArmyInfoBuff(1000, info, 1));
}

void AskForABase(benchmark::State& state) {
  Limit(state, 1us);
  Prosper();
  // The row is looked up once, outside the loop, so that only the calculation is timed.
  const auto row = TD.getTable("ct_new_buildings").row(kCommanderRow);
  for (auto _ : state) {
    benchmark::DoNotOptimize(
        getBuildOrArmyInfoBase(row, ENUM_INFOTIP_TYPE::INFOTIP_BUILD_HP, 1, false, state.range(0), kCommander));
  }
}

BENCHMARK(AskForABonus)
    ->ArgName("info")
    ->Arg(ENUM_INFOTIP_TYPE::INFOTIP_BUILD_HP)
    ->Arg(ENUM_INFOTIP_TYPE::INFOTIP_BUILD_PERHOUR_GOLD);
// Building 0 isn't among those of Prosper, whose ids start at 1; building 50 stands in the middle
// of the list and has a garrison hero.
BENCHMARK(AskForABase)->ArgName("building")->Arg(0)->Arg(50);

}  // namespace
