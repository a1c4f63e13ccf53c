// Window 1124 shows what an activity's pool may give, and how likely each reward is.
#pragma once

#include <cstdint>
#include <optional>

struct RewardPoolPreviewParam {
  static constexpr int kWindow = 1124;
  std::int64_t actId = 0;
  std::optional<std::int64_t> optionId;  // the optional row of the pool that the player has chosen
};
