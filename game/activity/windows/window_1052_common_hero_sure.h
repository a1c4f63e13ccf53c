// Window 1052 asks whether this hero is to be an activity's main reward.
#pragma once

#include <cstdint>
#include <functional>

struct HeroConfirmParam {
  static constexpr int kWindow = 1052;
  std::int64_t heroId = 0;  // his model
  // The player agrees. The window stays open until it is told to close.
  std::function<void(std::int64_t heroId, const std::function<void()>& close)> callBack;
};
