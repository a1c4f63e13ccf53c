// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/activity/activity_pages.h"
#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/activity/windows/window_931_first_pay_activity.h"
#include "game/items/award.h"
#include "host/net/record.h"

DESCRIBE_RECORD(ActivityPageParam, (), (activityType, activityId, functionId))
DESCRIBE_RECORD(FirstRechargeGoods, (), (id, time, claimedDay))
DESCRIBE_RECORD(FirstRechargeRecord, (), (detail))
DESCRIBE_RECORD(ActivityRecord, (), (activityId, startAt, duration, endTime, showRed, firstRecharge))
DESCRIBE_RECORD(ActivityCalendarEntry, (), (activityId, startAt))
DESCRIBE_RECORD(ActivityCalendarReply, (), (actCalendar))
DESCRIBE_RECORD(SRecruitStartParam, (), (id, recruitType))
DESCRIBE_RECORD(SRecruitStartReply, (), (award))
DESCRIBE_RECORD(MoneyPayParam, (), (activityId, rechargeType, goodsId))
DESCRIBE_RECORD(FirstPayWindowParam, (), (actId, pageIndex))
