/*
 * Holds the kept rows, empties them, and finds an activity's row by ID.
 */
#include "game/activity/config_activity_model.h"

#include "host/config_table.h"

ActivityCfg gActivityCfg;

void ClearActivityCfg() { gActivityCfg = {}; }

Ref<ConfigRow> GetActivityCfgById(std::int64_t activityId) { return TD.getTable("ct_activity").row(activityId); }
