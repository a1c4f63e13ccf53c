// What the season's windows show about military ranks, and about their rewards at the end of a season.
#pragma once

#include <string>
#include <vector>

#include "game/items/award.h"

class ConfigRow;
class Node;

void ShowRankIcon(const Ref<Node>& icon, int tier);
void ShowMilitaryRank(const Ref<Node>& node, int tier);  // with its name, and the trophies that it takes

// ---- Rewards ----

// The rewards in a row of ct_seasons_rank_reward, by their IDs. A resource that it lacks has the ID 0 and comes last.
std::vector<RewardEntry> GetRankRewards(const ConfigRow& row);

// Shows them in the four icons of a row or window. Their group has an animation for each number of rewards, named by
// the prefix and the number.
void ShowRankRewards(const Ref<Node>& row, const std::vector<RewardEntry>& rewards, const std::string& prefix = "");
// The tip of the reward that belongs to the button of an icon.
void ShowRankRewardTip(const std::vector<RewardEntry>& rewards, const Ref<Node>& button);
