// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/items/award.h"
#include "game/task/task_messages.h"
#include "game/task/windows/window_500_task.h"
#include "host/net/describe_record.h"

// FuncTaskRecord's list below has no isNew, because the client keeps that flag itself. A freshly
// decoded record therefore starts with false, and code that replaces a held record has to carry
// the flag over if it still matters. The names in a list are the struct's own members, so renaming
// a member means changing it here as well.
DESCRIBE_RECORD(TaskRecord, (), (taskId, state, progress))
DESCRIBE_RECORD(ChapterTaskRecord, (), (chapterId, isPass, tasks))
DESCRIBE_RECORD(DailyWeeklyTaskRecord, (), (tasks, claimed, totalScore, refreshTime))
DESCRIBE_RECORD(FuncTaskRecord, (), (funcId, tasks, boxClaimed))
DESCRIBE_RECORD(TaskListReply, (), (chapterTasks, dailyTasks, weeklyTasks, funcTasks))
DESCRIBE_RECORD(TaskListRequest, (), ())
DESCRIBE_RECORD(TaskClaimReply, (), (award, player, totalScore))
DESCRIBE_RECORD(TaskClaimRequest, (), (taskType, taskId, funcId))
DESCRIBE_RECORD(ChapterClaimReply, (), (award, player, chapterTasks))
DESCRIBE_RECORD(ChapterClaimRequest, (), ())
DESCRIBE_RECORD(TaskBoxReply, (), (award, claimed))
DESCRIBE_RECORD(TaskBoxRequest, (), (taskType, id))
DESCRIBE_RECORD(TaskPush, (), (taskType, tasks, actId))
DESCRIBE_RECORD(TaskJumpRecord, (), (jump_type, jump_para, task_type, para1, para2))
DESCRIBE_RECORD(TaskScreenParam, (), (pageIndex, openViewName))
