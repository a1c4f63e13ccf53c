// Window 489 reminds the player of the sweeps left in a trial.
#pragma once

struct ExpeditionReminderParam {
  static constexpr int kWindow = 489;
  int expeditionType = 0;  // of ExpeditionType
};
