// The parts of the air command's aircraft, as its windows show them.
#pragma once

#include <cstdint>

#include "game/air_command/data_air_command.h"
#include "game/items/items.h"

class ConfigRow;
class Node;

struct AirPart {
  Ref<ConfigRow> row;  // of ct_air_command; empty when there is no such part
  AirCommandTask task;
  ItemCost cost;
  std::int64_t rewardId = 0, rewardCount = 0;  // an item, or a support weapon
  bool isOil = false;                          // refuelling
  bool isWeapon = false;                       // the reward is a support weapon

  bool IsOpen() const { return task.state == AirCommandTask::kNotBuilt; }
  bool IsPayable() const { return GetItemNum(cost.itemId) >= cost.itemNum; }
};

AirPart GetAirPart(int chapter, int part);  // from 1; `task` is empty in any but the current chapter
// The weapon's row for the player's nation.
Ref<ConfigRow> GetSupportWeapon(std::int64_t weaponModelId);

// Shows the reward for building the part: a weapon's picture (`weaponColumn`), or an item with a looping animation.
void ShowAirReward(const Ref<Node>& node, const AirPart& part, const char* weaponColumn, const char* itemSkin,
                   const char* itemAnimation);
