// The messages of the tasks (game/task/data_task.h).
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/task/data_task.h"
#include "host/net/records.h"
#include "host/ref.h"

struct Award;

struct TaskListRequest {
  static constexpr auto kMessage = "Protocol3600";
  using Reply = TaskListReply;
};

struct TaskClaimReply {
  Ref<Award> award;
  std::optional<TRBGamePlayer> player;
  std::optional<std::int64_t> totalScore;  // of the daily or the weekly tasks
};
struct TaskClaimRequest {
  static constexpr auto kMessage = "Protocol3601";
  using Reply = TaskClaimReply;
  int taskType = 0;  // of SERVER_TASK_TYPE
  std::int64_t taskId = 0;
  std::optional<std::int64_t> funcId;  // of a function's task
};

struct ChapterClaimReply {
  Ref<Award> award;
  std::optional<TRBGamePlayer> player;
  std::optional<ChapterTaskRecord> chapterTasks;  // the next chapter
};
struct ChapterClaimRequest {
  static constexpr auto kMessage = "Protocol3602";
  using Reply = ChapterClaimReply;
};

struct TaskBoxReply {
  Ref<Award> award;
  std::vector<std::int64_t> claimed;  // the score boxes that are claimed now
};
struct TaskBoxRequest {
  static constexpr auto kMessage = "Protocol3603";
  using Reply = TaskBoxReply;
  int taskType = 0;     // of SERVER_TASK_TYPE: daily, weekly or func
  std::int64_t id = 0;  // a row of ct_daily_weekly_activation, or the function
};

struct TaskPush {
  static constexpr auto kMessage = "Protocol13650";
  int taskType = 0;                    // of SERVER_TASK_TYPE
  std::vector<Ref<TaskRecord>> tasks;  // those that have changed
  std::int64_t actId = 0;              // their activity, or their function
};
