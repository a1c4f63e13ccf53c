// Window 1123 hands out one of the king's gifts.
#pragma once

#include <optional>

#include "game/slg/slg_requests.h"

struct KingGiftParam {
  static constexpr int kWindow = 1123;
  std::optional<std::int64_t> rewardId;  // what it shows of the gift; absent: the package's own ID
  std::int64_t pkgId = 0;
  std::vector<KingWarCandidate> itemList;
  int count = 0;  // packages left
  std::int64_t actId = 0;
};
