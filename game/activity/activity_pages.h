// The pages of activities: the recharge shop (window 930), the welfare hub (940) and the two activity hubs (989, 990).
// The host brings them. What only they open, and with what, stands in app/commands/activity_popups.cpp.
#pragma once

#include <cstdint>
#include <optional>

inline constexpr int kPayShopWindow = 930, kWelfareWindow = 940, kSecondHubWindow = 989, kActivityHubWindow = 990;

// Windows of single activities, which take nothing. The first three are among the login's offers.
inline constexpr int kSuperGiftWindow = 944, kConditionGiftWindow = 945, kOffLineWindow = 979;
inline constexpr int kAccLoginWindow = 954, kSsActivityWindow = 959, kSssActivityWindow = 980;

struct ActivityPageParam {
  std::optional<int> activityType;         // of ActivityType: the page shown first
  std::optional<std::int64_t> activityId;  // the same by activity
  std::optional<int> functionId;           // of FUNC_UNLOCK_TYPE: the HUD entry whose activities it lists
};
