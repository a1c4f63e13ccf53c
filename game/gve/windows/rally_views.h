// What the rallies' windows share.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/items/award.h"

class ConfigRow;
class Node;
struct PlayerSimpleRecord;

struct RallyLimits {
  std::int64_t gatherMinutes = 0, fewest = 0, most = 0;  // fewest, most: members
  std::int64_t rallies = 0;                              // that a player may be in
};
RallyLimits GetRallyLimits();

// What a plant gives the leader of a rally, or its members. Resources that the player can't use yet are left out.
std::vector<RewardEntry> GetRallyRewards(const ConfigRow& plant, bool isLeader);
std::string GetPlantName(const ConfigRow* plant);
// "material_label", "contribution_label" and "integral_label"
void ShowPlantGains(const Ref<Node>& root, const ConfigRow* plant);

// Head, level and name of a player in a row.
void ShowRallyPlayer(const Ref<Node>& row, const PlayerSimpleRecord& player);
