// The keys at the left edge: what can be done with one tap, and a reminder of what is left unused.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/corps_battle/data_corps_battle.h"

class WindowBase;

namespace HUD_FAST_KEY {
inline constexpr int Corps_Help = 1;         // help requests can be answered
inline constexpr int Corps_RedBag = 2;       // gifts can be received
inline constexpr int Corps_Rally = 3;        // a joined rally is running
inline constexpr int Corps_Notice = 4;       // unread notices
inline constexpr int Function_Reminder = 5;  // reminders are waiting
}  // namespace HUD_FAST_KEY

struct HudFastKey {
  int fastKeyType = 0;  // of HUD_FAST_KEY
  int redPointNum = 0;
  std::int64_t rallyId = 0;
};

struct HudFunctionReminder {
  int functionReminderType = 0;  // of FUNCTION_REMINDER_TYPE
  int expeditionType = 0;
  std::optional<CorpsBattleReminder> reminderData;  // of the legion war
};

class HudFastKeys {
 public:
  explicit HudFastKeys(WindowBase& hud) : hud_(hud) {}

  void UpdateFastKeys();
  void ClickFastKey(int position);  // from 1

 private:
  void ClickFuncReminder();

  WindowBase& hud_;
  std::vector<HudFastKey> fastKeys;
  std::vector<HudFunctionReminder> functionReminders;
};
