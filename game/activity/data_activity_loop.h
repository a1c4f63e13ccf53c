// The daily-cycle activity, whose tasks come back every day.
#pragma once

struct TaskPush;

void UpdateActivityLoopTaskRed(const TaskPush& push);  // tasks that have changed
