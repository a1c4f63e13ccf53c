// Window 765 reminds the player of the legion war's stages.
#pragma once

#include <optional>

#include "game/corps_battle/data_corps_battle.h"

struct CorpsBattleReminderParam {
  static constexpr int kWindow = 765;
  int reminderType = 0;  // of FUNCTION_REMINDER_TYPE: Corps_Battle_Ready_Stage, _Fight_Stage or _Match_End
  std::optional<CorpsBattleReminder> reminderData;  // absent for the first of them
};
