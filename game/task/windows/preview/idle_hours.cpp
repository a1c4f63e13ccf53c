// What the task panel does on its own: it runs the server's news, and shows idle players what they could do.
#include <string>
#include <vector>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/guide/focus.h"
#include "game/guide/scenes.h"
#include "game/player/data_player.h"
#include "game/task/data_task.h"
#include "game/task/windows/preview/preview_window.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/platform.h"
#include "host/scene.h"

void WindowTaskPreview::OnUpdate(double delta) {
  constexpr double kSpeed = 50;  // units a second
  UpdateIdleGuide(ServerSeconds());
  if (shownLoads != gTaskData.loads) UpdateTask(true);
  if (!isUpdateing) return;
  const double x = horseLabel->getPosition().x;
  if (x > endX) {
    horseLabel->setPositionX(x - kSpeed * delta);
  } else {
    HorseRaceLampMsg();
  }
}

// ---- The news. Those that come while the switch is off wait for the next ones ----

void WindowTaskPreview::SwitchHorseMsg() {
  isOpenHorseMsg = !isOpenHorseMsg;
  PreferencesStore.setBoolForKey("Is_Open_Horse_Msg", isOpenHorseMsg);
  UpdateHorseMsgBtnState();
}

void WindowTaskPreview::UpdateHorseMsgBtnState() {
  const char* const look = isOpenHorseMsg ? "open" : "close";
  horseStrip->playAnimation(look);
  SetButtonLook(ButtonAt(root, "btn"), look);
}

void WindowTaskPreview::StartHorseRaceLamp() {
  if (isUpdateing || !isOpenHorseMsg) return;
  isUpdateing = true;
  horseStrip->playAnimation("open");
  HorseRaceLampMsg();
}

void WindowTaskPreview::HorseRaceLampMsg() {
  constexpr double kStrip = 340, kGap = 60;  // units
  auto& queue = gPlayerData.hoserRaceLamp;
  const ConfigTable& messages = TD.getTable("ct_broadcast");
  endX = 0;
  while (!queue.empty() && !messages.row(queue.front().broadId)) queue.erase(queue.begin());
  isUpdateing = !queue.empty();
  horseStrip->setVisible(isUpdateing);
  if (!isUpdateing) return;

  const HorseRaceLampRecord message = queue.front();
  queue.erase(queue.begin());
  std::vector<TextArg> values;
  for (const PlayerText& value : message.param) {
    values.emplace_back(value.starts_with("loc_") ? tr(value) : std::string(value));
  }
  horseLabel->setPositionX(curLabelX);
  horseLabel->setString(tr(messages.row(message.broadId)->strValue("content"), values));
  endX = curLabelX - horseLabel->getContentSize().width - kStrip - kGap;
}

// ---- The arrow for idle players ----

void WindowTaskPreview::ResettingIdleGuideTime() { idleTime = ServerSeconds(); }

void WindowTaskPreview::UpdateIdleGuide(std::int64_t curTime) {
  if (idlePatience <= 0) return;
  const auto game = GetCurGame();
  const bool isIdle =
      GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY && IsSceneView() && !DataPlayer.IsInGuideStatus() && game &&
      !game->IsInAction() && !game->IsInDialog() && !game->IsInFouceArrow() && idleGuideItem;
  if (!isIdle || idleTime == 0) idleTime = curTime;
  if (static_cast<double>(SecondsSince(idleTime)) <= idlePatience) return;
  idleTime = curTime;
  if (!isOpenTask) return FocusOneButton(task_panel, 3, {isFlipX ? -16.0 : 16.0, -13}, isFlipX);
  taskSlider->refresh(true);
  FocusOneButton(idleGuideItem, 3, {16, 0}, isFlipX);
}
