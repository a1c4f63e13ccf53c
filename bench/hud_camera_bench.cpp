// While the player moves the shared map, the HUD hears of the camera in every frame.
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/slg/data_slg.h"
#include "game/startup/bootstrap.h"
#include "host/enums.h"
#include "host/host.h"
#include "host/scene.h"

namespace {

// Times one of two events, chosen by the argument: 0 is the change of the camera, 1 the new
// distance to the player's city. Run separately, they show which of them costs more.
void HearOfTheCamera(benchmark::State& state) {
  host::Reset();
  host::Boot(kGameLayer);
  host::StartGame();
  SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_SLG_KVK);
  // A few frames pass first, so that the HUD is open when it is looked up; without it there is
  // nothing to measure.
  for (int i = 0; i < 3; ++i) host::Step();
  const auto hud = WindowManager.GetWindowByID(200);
  if (!hud) std::abort();
  gSLGData.selfCityIsInScreen = false;
  const int event = static_cast<int>(state.range(0)) ? EVENT_TYPE::e_event_type_slg_update_self_city_distance
                                                     : EVENT_TYPE::e_event_scene_camera_changed;
  for (auto _ : state) hud->OnDoEvent(event);
  host::Reset();
  bootstrap::Exit();
}

BENCHMARK(HearOfTheCamera)->ArgName("distance")->Arg(0)->Arg(1);

}  // namespace
