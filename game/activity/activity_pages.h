// The pages of activities: the recharge shop (window 930), the welfare hub (940) and the two activity hubs (989, 990).
#pragma once

#include <cstdint>
#include <optional>

inline constexpr int kActivityHubWindow = 990;

struct ActivityPageParam {
  std::optional<int> activityType;         // of ActivityType: the page shown first
  std::optional<std::int64_t> activityId;  // the same by activity
  std::optional<int> functionId;           // of FUNC_UNLOCK_TYPE: the HUD entry whose activities it lists
};
