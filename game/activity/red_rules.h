// The red point of an activity follows the rule of its kind. A rule stands with what it looks at:
//
//   const RegisterActivityRed kBingo(ActivityType::bingo, [](const ActivityRecord& activity) { return ...; });
//
// Kinds without a rule have no red point. A rule changes nothing, and copes with details that haven't come.
#pragma once

#include "game/activity/data_activity.h"

struct RegisterActivityRed {
  using Rule = bool (*)(const ActivityRecord& activity);
  RegisterActivityRed(int activityType, Rule isRed);
};
