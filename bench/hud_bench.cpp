// The HUD works in every frame, whatever else goes on. Wanted: under 20 us a frame with nothing new.
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "game/startup/bootstrap.h"
#include "host/enums.h"
#include "host/host.h"
#include "host/scene.h"

namespace {

void PassAFrameOfTheHud(benchmark::State& state) {
  host::Reset();
  host::Boot(kGameLayer);
  host::StartGame();
  SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_MAIN_CITY);
  for (int i = 0; i < 3; ++i) host::Step();
  const auto hud = WindowManager.GetWindowByID(200);
  if (!hud || !hud->callbackOnUpdate) std::abort();
  for (auto _ : state) hud->callbackOnUpdate(0.016);
  host::Reset();
  bootstrap::Exit();
}

BENCHMARK(PassAFrameOfTheHud);

}  // namespace
