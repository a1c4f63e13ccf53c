// The HUD works in every frame, whatever else goes on. Mostly there is nothing new, also while the player moves the
// shared map.
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "bench/limit.h"
#include "game/common/enums.h"
#include "game/hud/hud.h"
#include "game/slg/data_slg.h"
#include "game/startup/bootstrap.h"
#include "host/enums.h"
#include "host/host.h"
#include "host/scene.h"

namespace {

class Stage {
 public:
  explicit Stage(int scene) {
    host::Reset();
    host::Boot(kGameLayer);
    host::StartGame();
    SceneManager.ReplaceSceneNotLoading(scene);
    for (int i = 0; i < 3; ++i) host::Step();
    hud = WindowManager.GetWindowByID(kHudWindow);
    if (!hud || !hud->callbackOnUpdate) std::abort();
  }
  ~Stage() {
    host::Reset();
    bootstrap::Exit();
  }

  Ref<WindowBase> hud;
};

void PassAFrameOfTheHud(benchmark::State& state) {
  Limit(state, 50ns);
  const Stage stage(SCENE_TYPE::SCENE_MAIN_CITY);
  for (auto _ : state) stage.hud->callbackOnUpdate(0.016);
}

// The map tells it in each frame that the camera has moved, and how far away the player's city is now.
void MoveTheCameraUnderTheHud(benchmark::State& state) {
  Limit(state, 400ns);
  const Stage stage(SCENE_TYPE::SCENE_SLG_KVK);
  gSLGData.selfCityIsInScreen = false;
  for (auto _ : state) {
    stage.hud->OnDoEvent(EVENT_TYPE::e_event_scene_camera_changed);
    stage.hud->OnDoEvent(EVENT_TYPE::e_event_type_slg_update_self_city_distance);
  }
}

BENCHMARK(PassAFrameOfTheHud);
BENCHMARK(MoveTheCameraUnderTheHud);

}  // namespace
