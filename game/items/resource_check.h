// Whether the player can pay a price in gold, wood, oil or iron.
//
//   const auto diamonds = CoverResourceCost(
//       {.costResType = 1, .costResNum = cost, .eventId = ..., .useItemEventId = ...}, useDiamond);
//   if (!diamonds) return;
//
// When it isn't enough, a window has opened that lets the player cover the shortfall. The caller hears of it by the two
// events and runs its action again: as before after useItemEventId, and with useDiamond after eventId. What then lacks
// is counted anew: items may have covered a part.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

struct ResourceCheckParam {
  int costResType = 0;  // resource code 1 to 4
  double costResNum = 0;
  int eventId = 0;         // the player pays the shortfall in diamonds
  int useItemEventId = 0;  // items have covered it
};

struct ResourceCheckResult {
  bool enough = true;
  std::int64_t diamonds = 0;  // the price of the shortfall
  bool overCap = false;       // the storage can't hold that much: the window says which to build
};

ResourceCheckResult CheckResourceEnough(const ResourceCheckParam& param);

// The whole question for an action that runs again after those events, the last time with `useDiamond`. Gives the
// diamonds that pay for the missing part; nothing when the player has to cover that first. A price in diamonds can only
// be covered by buying some, which he is asked.
std::optional<std::int64_t> CoverResourceCost(const ResourceCheckParam& param, bool useDiamond);

// The same for a price in several resources, whose events are those of the first.
std::optional<std::int64_t> CoverResourceCosts(const std::vector<ResourceCheckParam>& costs, bool useDiamond);

// Before items add to a resource: what the storage can't hold would be lost, so the player is asked first.
void AskBeforeOverflow(int resType, double gain, std::function<void()> use);
