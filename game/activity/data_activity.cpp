#include "game/activity/data_activity.h"

#include "game/activity/config_activity_model.h"
#include "host/config_table.h"
#include "host/platform.h"

ActivityData gActivityData;

void ClearPayActivityCommandData() { gActivityData = {}; }

Ref<ActivityRecord> GetActivityByActId(std::int64_t actId) {
  const auto found = gActivityData.activities.find(actId);
  return found == gActivityData.activities.end() ? Ref<ActivityRecord>() : found->second;
}

std::vector<Ref<ActivityRecord>> GetActivityListByModuleId(int activityType) {
  const double now = static_cast<double>(GameNetRequest.getServerTime()) / 1000;
  std::vector<Ref<ActivityRecord>> running;
  for (const auto& [id, record] : gActivityData.activities) {
    const Ref<ConfigRow> row = GetActivityCfgById(id);
    if (!row || row->intValue("module_id") != activityType) continue;
    if (record->duration == -1 || record->endTime > now) running.push_back(record);
  }
  return running;
}

Ref<ActivityRecord> GetActivityByModuleId(int activityType) {
  const auto running = GetActivityListByModuleId(activityType);
  return running.empty() ? Ref<ActivityRecord>() : running.front();
}
