// An activity's red point follows the rule of its kind. Each rule is defined next to the data that it looks at:
//
//   const RegisterActivityRed kBingo(ActivityType::bingo, [](const ActivityRecord& activity) { return ...; });
//
// Kinds without a rule have no red point. A rule must not change anything, and has to cope with details that haven't
// arrived.
#pragma once

#include "game/activity/data_activity.h"

struct RegisterActivityRed {
  using Rule = bool (*)(const ActivityRecord& activity);
  RegisterActivityRed(int activityType, Rule isRed);
};
