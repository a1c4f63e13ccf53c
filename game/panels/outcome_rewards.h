// The icons of a war's rewards for a rank or an outcome.
#pragma once

#include <vector>

#include "game/items/award.h"

class ConfigRow;
class Node;

// The alliance contribution that a row of a war's table pays.
RewardEntry GetContributionReward(const ConfigRow& row);
// In the icons "prop_anim1" to "prop_anim4" of the row; each opens its tip.
void ShowOutcomeRewards(const Ref<Node>& row, std::vector<RewardEntry> rewards, bool isFromRight = false);
