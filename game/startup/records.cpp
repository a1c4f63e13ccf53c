// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/startup/debug_commands.h"
#include "game/startup/login_messages.h"
#include "game/startup/windows/window_70_select_nation.h"
#include "host/net/describe_record.h"

DESCRIBE_RECORD(SelectNationReply, (), (nationType, changeCount))
DESCRIBE_RECORD(SelectNationRequest, (), (nationType))

DESCRIBE_RECORD(GmAddItemReply, (), (items, corpsItems))
DESCRIBE_RECORD(GmAddItemRequest, (), (itemId, addCount))
DESCRIBE_RECORD(GmResetRecruitReply, (), (recruitInfo))
DESCRIBE_RECORD(GmResetRecruitRequest, (), ())
DESCRIBE_RECORD(GmFinishTasksReply, (), (chapterTasks, dailyTasks, weeklyTasks, funcTasks, resp))
DESCRIBE_RECORD(GmFinishTasksRequest, (), (taskType))
DESCRIBE_RECORD(GmLevelUpReply, (), (player))
DESCRIBE_RECORD(GmLevelUpRequest, (), ())

DESCRIBE_RECORD(PackageNameRequest, (), (bundle_id))
