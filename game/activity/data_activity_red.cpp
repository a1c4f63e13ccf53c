// The red points of the activities, by the rules of their kinds.
#include <algorithm>
#include <cmath>
#include <functional>

#include "game/activity/config/config_recharge.h"
#include "game/activity/recharge_offers.h"
#include "game/activity/recruit_events.h"
#include "game/common/enums.h"
#include "host/config_table.h"
#include "host/event.h"
#include "host/platform.h"

namespace {

// A row whose reward waits.
bool HasClaimable(const ConfigRows& rows,
                  const std::function<RechargeRewardState(const Ref<ConfigRow>& row)>& getState) {
  return std::ranges::any_of(rows, [&](const auto& row) { return getState(row) == RechargeRewardState::Claimable; });
}

bool GetFirstPayRed(const ActivityRecord& activity) { return GetFirstActivityRed(activity.activityId); }

bool GetAccumulateRed(const ActivityRecord& activity) {
  if (!activity.accRecharge) return false;
  const double paid = std::floor(activity.accRecharge->addPrice);
  return HasClaimable(GetRechargeAccumulateCfg(activity.activityId),
                      [&](const auto& row) { return GetRewardState1(activity.activityId, paid, row); });
}

bool GetDailyAccumulateRed(const ActivityRecord& activity) {
  if (!activity.dailyRecharge) return false;
  const double paid = activity.dailyRecharge->addPrice;
  return HasClaimable(GetAccumulateDailyCfg(activity.activityId),
                      [&](const auto& row) { return GetRewardState2(activity.activityId, paid, row); });
}

// A free pack, or a reward for the points of the others.
bool GetPackRed(const ActivityRecord& activity) {
  const std::int64_t actId = activity.activityId;
  const auto isFree = [](const GiftPack& pack) {
    return pack.cfg->intValue("recharge_id") == 0 && GetPackIsPay(pack.data);
  };
  return std::ranges::any_of(GetGiftTotalByActivityId(actId), isFree) ||
         HasClaimable(GetValuePackScoreCfg(),
                      [=](const auto& row) { return GetPackRewardState(actId, row->intValue("id")); });
}

bool GetMonthCardRed(const ActivityRecord& activity) {
  return std::ranges::any_of(GetMonthCardAll(activity.activityId), [](const auto& card) {
    return card.expireTime > GameNetRequest.getServerTime() && !card.claimed;
  });
}

bool GetVipRed(const ActivityRecord& activity) { return activity.vip && !activity.vip->todayAward; }

bool GetSSRed(const ActivityRecord& activity) { return activity.ssGift && GetActivitySSRed(activity.activityId); }
bool GetSSSRed(const ActivityRecord& activity) { return activity.sssGift && GetActivitySSSRed(activity.activityId); }

// Kinds without a rule have no red point.
constexpr struct {
  int activityType;
  bool (*isRed)(const ActivityRecord& activity);
} kRules[] = {
    {ActivityType::firstpay, GetFirstPayRed},
    {ActivityType::accumulate, GetAccumulateRed},
    {ActivityType::dailyAccumulate, GetDailyAccumulateRed},
    {ActivityType::packGift, GetPackRed},
    {ActivityType::monthCard, GetMonthCardRed},
    {ActivityType::vip, GetVipRed},
    {ActivityType::ssActivity, GetSSRed},
    {ActivityType::sssActivity, GetSSSRed},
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
