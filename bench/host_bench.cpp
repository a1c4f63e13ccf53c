// What the whole layer does all the time.
#include <benchmark/benchmark.h>

#include "app/client.h"
#include "bench/limit.h"
#include "game/common/events.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/startup/bootstrap.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/host.h"
#include "host/scene.h"

namespace {

void LookUpConfig(benchmark::State& state) {
  Limit(state, 70ns);
  TD.Reset(false);
  std::string csv = "id,name,quality\n";
  for (int i = 0; i < 2000; ++i) csv += std::to_string(100'000 + i) + ",item,3\n";
  TD.Define("ct_item", csv);
  std::int64_t id = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(TD.getTable("ct_item").row(100'000 + id)->intValue("quality"));
    // 7 and 2000 have no common divisor, so every row has its turn before one comes again: after
    // 0, 7 and so on up to 1995 follows 2.
    id = (id + 7) % 2000;
  }
}

// A running game in the main city for as long as the object lives. The destructor takes it down
// again, so that the next benchmark starts afresh.
class Stage {
 public:
  Stage() {
    host::Reset();
    host::Boot(kGameLayer);
    host::StartGame();
    SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_MAIN_CITY);
    // Lets the first frames in the city pass before anything is measured.
    host::Run(0.1);
  }
  ~Stage() {
    host::Reset();
    bootstrap::Exit();
  }
};

void PostEventToTwentyWindows(benchmark::State& state) {
  Limit(state, 2us);
  const Stage stage;
  WindowManager.CloseAll();
  for (int id = 460; id < 480; ++id) WindowManager.OpenWindow(id);
  // Fills up from other ids if the first twenty calls have left fewer than twenty windows in the
  // list.
  for (int id = 700; WindowManager.m_WindowList.size() < 20; ++id) WindowManager.OpenWindow(id);
  for (auto _ : state) PostEvent(9000);
}

void OpenAndCloseConfirmDialog(benchmark::State& state) {
  Limit(state, 12us);
  const Stage stage;
  for (auto _ : state) {
    // Made anew in each pass, because it is moved into the table when the window opens.
    ConfirmDialogParam param;
    param.title = "Delete?";
    param.content = "For good{N}and ever";
    param.buttons = {"Yes", "No"};
    WindowManager.OpenWindow(201, GetAddressFromTable(std::move(param)));
    WindowManager.CloseWindow(201);
    // No frame is stepped in this loop, so the end of one is called by hand; otherwise closed
    // windows would pile up.
    GameScriptHandler.callbackOnFrameEnd();  // lets go of closed windows
  }
}

void FromMainToTheMainCity(benchmark::State& state) {
  Limit(state, 40ms);
  for (auto _ : state) {
    // A text that isn't empty means that the start has failed.
    if (!StartSampleGame().empty()) state.SkipWithError("the game doesn't start");
  }
  // Only the last game is taken down here, outside the measured time.
  host::Reset();
  bootstrap::Exit();
}

BENCHMARK(LookUpConfig);
BENCHMARK(PostEventToTwentyWindows);
BENCHMARK(OpenAndCloseConfirmDialog);
BENCHMARK(FromMainToTheMainCity)->Unit(benchmark::kMillisecond);

}  // namespace
