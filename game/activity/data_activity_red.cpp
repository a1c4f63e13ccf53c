// The red points of the activities, by the rules of their kinds.
#include <algorithm>

#include "game/activity/config/config_activity_model.h"
#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "host/config_table.h"
#include "host/event.h"
#include "host/platform.h"

namespace {

bool GetMonthCardRed(const ActivityRecord& activity) {
  return std::ranges::any_of(GetMonthCardAll(activity.activityId), [](const auto& card) {
    return card.expireTime > GameNetRequest.getServerTime() && !card.claimed;
  });
}

bool GetVipRed(const ActivityRecord& activity) { return activity.vip && !activity.vip->todayAward; }

// Kinds without a rule have no red point.
constexpr struct {
  int activityType;
  bool (*isRed)(const ActivityRecord& activity);
} kRules[] = {
    {ActivityType::monthCard, GetMonthCardRed},
    {ActivityType::vip, GetVipRed},
};

}  // namespace

bool UpdateActivityRed(std::int64_t actId) {
  const Ref<ActivityRecord> activity = GetActivityByActId(actId);
  const Ref<ConfigRow> row = GetActivityCfgById(actId);
  if (!activity || !row) return false;
  const std::int64_t kind = row->intValue("module_id");
  const auto rule = std::ranges::find_if(kRules, [&](const auto& one) { return one.activityType == kind; });
  return rule != std::end(kRules) && rule->isRed(*activity);
}

void SetActivityShowRed(std::int64_t actId) {
  const Ref<ActivityRecord> activity = GetActivityByActId(actId);
  if (!activity) return;
  activity->showRed = UpdateActivityRed(actId);
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_activity_red_point_update);
}

bool GetActivityHUDRed(int funcId) {
  return std::ranges::any_of(gActivityData.activities, [funcId](const auto& held) {
    const Ref<ConfigRow> row = GetActivityCfgById(held.first);
    return row && row->intValue("type") == funcId && held.second && held.second->showRed;
  });
}
