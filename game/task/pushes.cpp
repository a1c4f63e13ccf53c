/*
 * Passes changed tasks from a push to the store of their kind, then tells the listeners.
 * TaskPushHandler has ReadPush turn the data into a TaskPush for Take, which chooses by taskType
 * between this feature's tasks and those of other features.
 */
#include "game/activity/data_activity_loop.h"
#include "game/activity/seven_tasks.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/push_rows.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/task/data_task.h"
#include "game/task/task_messages.h"

namespace {

void Take(const TaskPush& push) {
  switch (push.taskType) {
    case SERVER_TASK_TYPE::chapter: UpdateChapterSubTask(push.tasks); break;
    case SERVER_TASK_TYPE::daily: UpdateDailySubTask(push.tasks); break;
    case SERVER_TASK_TYPE::weekly: UpdateWeeklySubTask(push.tasks); break;
    case SERVER_TASK_TYPE::sevenDays: UpdateSevenTaskData(push); break;
    case SERVER_TASK_TYPE::dailyCycle: UpdateActivityLoopTaskRed(push); break;
    case SERVER_TASK_TYPE::ava: UpdateCorpsBattleTask(push.tasks); break;
    case SERVER_TASK_TYPE::func: UpdateFuncTask(push.actId, push.tasks); break;
    default: break;
  }
  // Posted after the switch, so that listeners find the new states already stored; an unknown kind
  // posts it too.
  PostEvent(EVENT_TYPE::e_event_type_task_updated);
}

}  // namespace

void TaskPushHandler(int type, int, std::string_view data) { ReadPush(type, data, {On<TaskPush>(Take)}); }
