// Window 1123 hands out one of the king's gifts.
#pragma once

#include <optional>

#include "game/slg/slg_requests.h"

struct KingGiftParam {
  static constexpr int kWindow = 1123;
  std::optional<std::int64_t> rewardId;  // the item that stands for the gift; absent: `pkgId`
  std::int64_t pkgId = 0;
  std::vector<KingWarCandidate> itemList;
  int count = 0;  // packages left
  std::int64_t actId = 0;
};
