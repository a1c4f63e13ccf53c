// The pop-up with the rewards for places in a ranking: the player's own place with its rewards, above the list of all
// of them.
//
//   rewards_.Install(*this);
//   rewards_.Show({.ownRank = 5, .ownRewards = GetRewardListByCfg(tier), .tiers = ...});
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/items/award.h"
#include "host/ref.h"

class ConfigRow;
class GUIScrollSlider;
class Node;
class WindowBase;

// Places that win the same.
struct RankTier {
  std::string places;
  std::int64_t first = 0;
  std::vector<RewardEntry> rewards;
};
// Of a row whose column "rank" holds the first and the last place: "4,10".
RankTier DescribeRankTier(const Ref<ConfigRow>& row);

struct RankRewards {
  int ownRank = 0;  // below 1: not ranked
  std::vector<RewardEntry> ownRewards;
  std::vector<RankTier> tiers;
};

class RankRewardPopup {
 public:
  void Install(WindowBase& window, double rowHeight = 45);
  void Show(RankRewards rewards);

 private:
  void ShowOwn();

  RankRewards rewards_;
  Ref<Node> root_;
  Ref<GUIScrollSlider> list_;
};
