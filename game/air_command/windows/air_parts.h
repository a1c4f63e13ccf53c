// The parts of the air command's aircraft, as its windows show them.
#pragma once

#include <cstdint>

#include "game/air_command/data_air_command.h"
#include "game/items/items.h"

class ConfigRow;
class Node;

inline constexpr int kAirParts = 5;  // of a chapter

struct AirPart {
  Ref<ConfigRow> row;  // of ct_air_command; empty when there is no such part
  AirCommandTask task;
  ItemCost cost;
  std::int64_t rewardId = 0, rewardCount = 0;  // an item, or a support weapon
  bool isOil = false;                          // refuelling
  bool isWeapon = false;                       // the reward

  bool IsOpen() const { return task.state == 0; }
  bool IsPayable() const { return GetItemNum(cost.itemId) >= cost.itemNum; }
};

AirPart GetAirPart(int chapter, int part);  // from 1; the state is that of the current chapter
// The weapon's row for the player's nation.
Ref<ConfigRow> GetSupportWeapon(std::int64_t weaponModelId);

// What building the part brings. The column holds a weapon's picture; the item has its look and a looping animation.
void ShowAirReward(const Ref<Node>& node, const AirPart& part, const char* weaponColumn, const char* itemSkin,
                   const char* itemAnimation);
