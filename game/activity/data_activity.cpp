#include "game/activity/data_activity.h"

#include <algorithm>
#include <array>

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

bool GetFirstActivityIsOpen(const Ref<ConfigRow>& activity) {
  const std::int64_t actId = activity->intValue("activity_id");
  const Ref<ActivityRecord> record = GetActivityByActId(actId);
  if (!record || !record->firstRecharge) return false;
  const std::vector<FirstRechargeGoods>& bought = record->firstRecharge->detail;
  return std::ranges::any_of(TD.getTable("ct_recharge_first").rowsInt("activity_id", actId), [&](const auto& row) {
    const auto goods = std::ranges::find(bought, row->intValue("id"), &FirstRechargeGoods::id);
    if (goods == bought.end()) return true;
    return std::ranges::any_of(std::array{1, 2, 3}, [&](int day) {
      return std::ranges::find(goods->claimedDay, day) == goods->claimedDay.end();
    });
  });
}
