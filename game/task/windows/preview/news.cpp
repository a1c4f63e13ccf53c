/*
 * Runs the server's queued messages through a strip, one at a time. StartHorseRaceLamp takes the
 * first from gPlayerData.hoserRaceLamp; OnUpdate then moves the label and fetches the next one
 * when endX is reached. A run ends with an empty queue, and later messages need a new start.
 * InitUI has to come first, since it finds the nodes.
 */
#include "game/task/windows/preview/news.h"

#include <string>
#include <vector>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/node.h"

void PreviewNews::InitUI(const Ref<Node>& strip, const Ref<Node>& button) {
  horseStrip = strip;
  button_ = button;
  horseLabel = strip->At("label");
  // Read before the label has moved, because each message starts from here again.
  curLabelX = horseLabel->getPosition().x;
}

void PreviewNews::OnOpenWindow() { isOpenHorseMsg = PreferencesStore.getBoolForKey("Is_Open_Horse_Msg", true); }

void PreviewNews::SwitchHorseMsg() {
  isOpenHorseMsg = !isOpenHorseMsg;
  PreferencesStore.setBoolForKey("Is_Open_Horse_Msg", isOpenHorseMsg);
  UpdateHorseMsgBtnState();
}

void PreviewNews::UpdateHorseMsgBtnState() const {
  const char* const look = isOpenHorseMsg ? "open" : "close";
  horseStrip->playAnimation(look);
  SetButtonLook(button_, look);
}

void PreviewNews::StartHorseRaceLamp() {
  // A run under way reaches new messages by itself, so a second start would cut off the current
  // one.
  if (isUpdateing || !isOpenHorseMsg) return;
  isUpdateing = true;
  horseStrip->playAnimation("open");
  HorseRaceLampMsg();
}

void PreviewNews::OnUpdate(double delta) {
  constexpr double kSpeed = 50;  // units a second
  if (!isUpdateing) return;
  const double x = horseLabel->getPosition().x;
  if (x > endX) {
    horseLabel->setPositionX(x - kSpeed * delta);
  } else {
    HorseRaceLampMsg();
  }
}

void PreviewNews::HorseRaceLampMsg() {
  constexpr double kStrip = 340, kGap = 60;  // units
  auto& queue = gPlayerData.hoserRaceLamp;
  const ConfigTable& messages = TD.getTable("ct_broadcast");
  endX = 0;
  while (!queue.empty() && !messages.row(queue.front().broadId)) queue.erase(queue.begin());
  // Messages without a row have been dropped by now, so the front one can be shown.
  isUpdateing = !queue.empty();
  horseStrip->setVisible(isUpdateing);
  if (!isUpdateing) return;

  // A copy, because the original leaves the queue next.
  const HorseRaceLampRecord message = queue.front();
  queue.erase(queue.begin());
  std::vector<TextArg> values;
  for (const PlayerText& value : message.param) {
    values.emplace_back(value.starts_with("loc_") ? tr(value) : std::string(value));
  }
  horseLabel->setPositionX(curLabelX);
  horseLabel->setString(tr(messages.row(message.broadId)->strValue("content"), values));
  // A text 200 wide that begins at 300 ends at 300 - 200 - 340 - 60 = -300: 600 units, or 12
  // seconds at 50 a second.
  endX = curLabelX - horseLabel->getContentSize().width - kStrip - kGap;
}
