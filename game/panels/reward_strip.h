// Rewards side by side. Each icon opens its tip; they scroll where they don't fit.
#pragma once

#include <string>
#include <vector>

#include "game/items/award.h"

class Node;

struct RewardStripParam {
  std::vector<RewardEntry> rewards;
  std::string file = "btn_package_prop_scaling8.ani";
  std::string icon = "item1";   // in that layout; empty: all of it
  std::string skin = "reward";  // of the items' icons
  double width = 40;            // of an icon
  bool isCentred = false;       // in the middle of the area when they fit
  bool isKeepPosition = false;
};
void ShowRewardStrip(const Ref<Node>& area, RewardStripParam param);
