/*
 * Weak fallbacks: a strong definition linked into the program replaces them, otherwise calls reach
 * NotBuilt.
 */
#include "game/common/unbuilt.h"

#include "game/activity/data_activity.h"
#include "game/activity/data_activity_loop.h"

[[gnu::weak]] void UpdateSevenTaskData(const TaskPush&) { NotBuilt("UpdateSevenTaskData"); }
[[gnu::weak]] void UpdateActivityLoopTaskRed(const TaskPush&) { NotBuilt("UpdateActivityLoopTaskRed"); }
