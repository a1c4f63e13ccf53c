// The descriptions of what the windows of the capital's titles take.
#include "game/capital/windows/window_1013_capital_dispense_reward.h"
#include "game/capital/windows/window_1014_capital_set_job.h"
#include "game/capital/windows/window_1018_capital_job_check_buff.h"
#include "host/net/record.h"

DESCRIBE_RECORD(CapitalGiftsParam, (), (actId))
DESCRIBE_RECORD(CapitalTitleParam, (), (jobIndex, positions))
DESCRIBE_RECORD(CapitalTitleBuffsParam, (), (jobIndex))
