// In window 702 the player composes an alliance's emblem. For an existing alliance, it also pays for the new one.
#pragma once

#include <cstdint>
#include <functional>

struct AllianceBadgeParam {
  static constexpr int kWindow = 702;
  bool isCreate = false;                     // the alliance is being founded
  std::int64_t curMidId = 0, curIconId = 0;  // back and front part: rows of ct_corps
  std::function<void(std::int64_t midId, std::int64_t frontId)> callback;
};
