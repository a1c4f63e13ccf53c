// Window 777 reminds the player of the mine war.
#pragma once

#include <optional>

#include "game/maze/data_ore.h"

struct OreReminderParam {
  static constexpr int kWindow = 777;
  int reminderType = 0;  // of FUNCTION_REMINDER_TYPE: Ore_Action_Times, Ore_Double or Ore_Be_Attacked
  std::optional<OreDoubleInfo> doubleInfo;
  std::optional<MinePlunderedRecord> plundered;
};
