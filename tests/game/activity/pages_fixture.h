// For what the pages of activities show: activities of a kind.
#pragma once

#include <string>

#include "game/activity/data_activity.h"
#include "game/task/data_task.h"
#include "tests/fixture.h"
#include "tests/game/states.h"

struct ActivityPagesTest : GameTest {
  static constexpr int kEntry = 36;  // of the HUD

  // Holds an activity of a kind, without details.
  Ref<ActivityRecord> Hold(std::int64_t id, int activityType) {
    Config("ct_activity", "activity_id,module_id,type,param2\n" + std::to_string(id) + "," +
                              std::to_string(activityType) + "," + std::to_string(kEntry) + ",\"1,2,3,4,5\"");
    const auto activity = MakeRef<ActivityRecord>();
    activity->activityId = id;
    activity->duration = -1;
    return gActivityData.activities[id] = activity;
  }
  static bool IsRed(std::int64_t id) {
    SetActivityShowRed(id);
    return GetActivityByActId(id)->showRed;
  }
  static Ref<TaskRecord> Task(std::int64_t id, int state, std::int64_t progress = 0) {
    return MakeRef(TaskRecord{.taskId = id, .state = state, .progress = progress});
  }
};
