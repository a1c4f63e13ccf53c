// Window 489 reminds of the sweeps that are left in a trial.
#pragma once

struct ExpeditionReminderParam {
  static constexpr int kWindow = 489;
  int expeditionType = 0;  // of ExpeditionType
};
