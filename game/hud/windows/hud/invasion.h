// On the shared maps: the countdown to the next wave of an invasion.
#pragma once

#include <cstdint>
#include <optional>

#include "game/common/controls/request_lock.h"
#include "host/ref.h"

class Node;
class WindowBase;

class HudInvasion {
 public:
  explicit HudInvasion(WindowBase& hud) : hud_(hud) {}

  void InitUI();
  void UpdateInvadeData();  // asks the server
  void UpdateInvadeTime();  // each frame

 private:
  WindowBase& hud_;
  Ref<Node> activity_countdown, activityTime;
  bool showInvadeTime = false;  // the next wave is awaited
  std::optional<std::int64_t> invasionWaveEndTime;
  std::int64_t askedAt_ = 0;
  RequestLock request_;
};
