// What the task panel does on its own: it shows idle players what they could do.
#include "game/common/server_timing.h"
#include "game/guide/focus.h"
#include "game/guide/scenes.h"
#include "game/task/data_task.h"
#include "game/task/windows/preview/preview_window.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/scene.h"

void WindowTaskPreview::OnUpdate(double delta) {
  UpdateIdleGuide(ServerSeconds());
  // The number of loads differs once the tasks have been loaded again; the list is then repainted
  // where the player has scrolled to.
  if (shownLoads != gTaskData.loads) UpdateTask(true);
  news_.OnUpdate(delta);
}

// ---- The arrow for idle players ----

void WindowTaskPreview::ResettingIdleGuideTime() { idleTime = ServerSeconds(); }

void WindowTaskPreview::UpdateIdleGuide(std::int64_t curTime) {
  if (idlePatience <= 0) return;
  const auto game = GetCurGame();
  const bool isIdle =
      GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY && IsSceneView() && !DataPlayer.IsInGuideStatus() && game &&
      !game->IsInAction() && !game->IsInDialog() && !game->IsInFouceArrow() && idleGuideItem;
  // Each frame in which a condition fails moves the start of the wait, so the patience counts from
  // the last busy moment.
  if (!isIdle || idleTime == 0) idleTime = curTime;
  if (static_cast<double>(SecondsSince(idleTime)) <= idlePatience) return;
  // Without this the arrow would be set again in every following frame.
  idleTime = curTime;
  // A folded list has no row to point at, so the panel gets the arrow.
  if (!isOpenTask) return FocusOneButton(task_panel, 3, {isFlipX ? -16.0 : 16.0, -13}, isFlipX);
  taskSlider->refresh(true);
  FocusOneButton(idleGuideItem, 3, {16, 0}, isFlipX);
}
