// What the server is told about the player's steps through the tutorial and the guides.
#pragma once

#include <vector>

#include "host/net/records.h"

struct TriggerGuideValueRequest {
  static constexpr auto kMessage = "Protocol1104";
  using Reply = EmptyReply;
  int key = 0, value = 0;  // of TRIGGER_GUIDE; 1: it was shown
};

struct TutorialStateRequest {
  static constexpr auto kMessage = "Protocol1106";
  using Reply = EmptyReply;
  std::vector<int> triggerVars;
};
