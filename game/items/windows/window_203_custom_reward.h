// Window 203, the reward pop-up: it shows what the player has received. It doesn't book anything; HandleRewardData does
// that.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "host/ref.h"

struct Award;

struct RewardPopupParam {
  static constexpr int kWindow = 203;
  int rewardUiType = 1;  // of REWARD_UI_TYPES, chooses the title; 1 is the ordinary reward_ui_custom
  Ref<Award> rewardData;
  std::function<void()> callback;          // on closing; it may open the next pop-up
  std::optional<std::int64_t> activityId;  // whose activity experience it is; the battle pass's when absent
};
