// Windows 1055 and 1057 have the player choose the hero of the day.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>

inline constexpr int kDailyHeroWindow = 1055, kDailyHeroGridWindow = 1057;

struct DailyHeroChoiceParam {
  std::int64_t actId = 0;
  std::optional<std::int64_t> heroModelId;  // the present choice
  std::function<void()> callBack;           // the server has accepted a new one
};
