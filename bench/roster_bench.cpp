// The hero list: it is sorted and painted anew with each event that tells of heroes.
#include <benchmark/benchmark.h>

#include "bench/limit.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/windows/roster/window_410_hero_list.h"
#include "game/startup/bootstrap.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/host.h"
#include "host/scene.h"
#include "host/ui/window.h"

namespace {

// Times one event about hero data while the hero list is open on the tab given as argument. All
// before the loop is untimed preparation: the game starts in the main city, gets 300 heroes and
// opens the window, which must be there before the first event. The heroes don't change in the
// loop.
void ShowHeroList(benchmark::State& state) {
  Limit(state, 400us);
  host::Reset();
  TD.Reset(true);
  host::Boot(kGameLayer);
  host::StartGame();
  SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_MAIN_CITY);
  host::Step();
  host::Step();
  const auto& models = TD.getTable("ct_hero").m_rows;
  std::vector<Ref<HeroRecord>> heroes;
  for (int i = 0; i < 300; ++i) {
    // Levels repeat every 60 heroes and stars every 6, so five heroes share each level and its
    // star: 0, 60, 120, 180 and 240 have level 1 and star 1.
    heroes.push_back(MakeRef(HeroRecord{
        .heroId = 70'000 + i,
        .modelId = models[i % models.size()]->intValue("id"),
        .level = 1 + i % 60,
        .star = 1 + i % 6}));
  }
  UpdateHeroesData({.capacity = 300, .heroes = heroes});
  DataPlayer.level = 60;
  OpenWindow(HeroListParam{static_cast<int>(state.range(0))});
  for (auto _ : state) PostEvent(EVENT_TYPE::e_event_type_update_hero_all_data);
  host::Reset();
  bootstrap::Exit();
}

BENCHMARK(ShowHeroList)->ArgName("tab")->Arg(1)->Arg(4)->Unit(benchmark::kMicrosecond);

}  // namespace
