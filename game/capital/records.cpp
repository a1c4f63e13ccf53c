// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/capital/capital_messages.h"
#include "game/capital/windows/window_1010_capital_war_reward.h"
#include "game/capital/windows/window_1011_capital_war_hold.h"
#include "game/capital/windows/window_1013_capital_dispense_reward.h"
#include "game/capital/windows/window_1014_capital_set_job.h"
#include "game/capital/windows/window_1015_capital_job_record.h"
#include "game/capital/windows/window_1016_capital_job_appoint.h"
#include "game/capital/windows/window_1017_capital_job_manage.h"
#include "game/capital/windows/window_1018_capital_job_check_buff.h"
#include "game/capital/windows/window_664_capital_building_remind.h"
#include "host/net/describe_record.h"

// The first list names a record's bases and the second its own fields. CapitalJobParam shows both:
// it adds nothing to CapitalJobReply, so its own list is empty. Static members such as kMessage
// and methods such as Once aren't data and stay out. CapitalReminderParam has two empty lists
// although it is created with a building, so that row isn't part of its description. Trace in
// capital_titles.cpp dumps replies through the codec. Types that are only computed on the client,
// such as DeclareWarCondition and CapitalBuff, have no entry here.
DESCRIBE_RECORD(CapitalAllianceRecord, (),
                (zone, occupyCfgIds, abandonUnitId, createdTime, markTimes, markUnitId, centerAlliance))
DESCRIBE_RECORD(CapitalJobReply, (), (positions, notice, alliance))
DESCRIBE_RECORD(CapitalDeclareWarRequest, (), (unitId, word))
DESCRIBE_RECORD(CapitalCancelWarRequest, (), (unitId))
DESCRIBE_RECORD(CapitalGiveUpRequest, (), (unitId))
DESCRIBE_RECORD(CapitalJobRequest, (), ())
DESCRIBE_RECORD(CapitalJobManageRequest, (), (operate, order, playerId))
DESCRIBE_RECORD(CapitalJobHistoryReply, (), (positionHistory))
DESCRIBE_RECORD(CapitalJobHistoryRequest, (), (order))
DESCRIBE_RECORD(CapitalNoticeRequest, (), (notice))
DESCRIBE_RECORD(CapitalReminderParam, (), ())
DESCRIBE_RECORD(CapitalJobRecordParam, (), (positionHistory))
DESCRIBE_RECORD(CapitalJobAppointParam, (), (jobIndex, memberList))
DESCRIBE_RECORD(CapitalJobParam, (CapitalJobReply), ())
DESCRIBE_RECORD(CapitalGiftsParam, (), (actId))
DESCRIBE_RECORD(CapitalTitleParam, (), (jobIndex, positions))
DESCRIBE_RECORD(CapitalTitleBuffsParam, (), (jobIndex))
DESCRIBE_RECORD(CapitalScoreTaskRecord, (), (taskId, progress, state))
DESCRIBE_RECORD(CapitalWarTasksParam, (), (tasks, actId))
DESCRIBE_RECORD(CapitalWarHoldParam, (), (buildingPoints1, buildingPoints2, markBuilding, tabIndex))
