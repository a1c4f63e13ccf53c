// The attributes of a model (army, elite army, building or support weapon) as rows in a window: name, value, and what
// bonuses or the next level add. A tap on a row explains the attribute.
#pragma once

#include <cstdint>

#include "host/ref.h"

class Node;

struct AttributeSheetInfo {
  std::int64_t groupId = 0;  // the model group
  int level = 1;
  int playerNation = 1;
  bool isUpgrade = false;          // compares with the next level, instead of showing the bonuses
  bool eliteArmyIsUnlock = false;  // the bonuses of elite armies count
  std::int64_t sWeaponId = 0;      // a building that is a super weapon
};

// sheetId: of ENUM_SHEET_ID, callers pass SHEET_ID_CT_INFO. shape: of an army group's building.

// Into the slots that the node has: "info_anim1", "info_btn1" and on.
void ShowInfoItems(const Ref<Node>& parent, const AttributeSheetInfo& info, int sheetId, int shape = 0);
// As a scrolling list.
void ShowInfoItems2(const Ref<Node>& parent, const AttributeSheetInfo& info, int sheetId, int shape = 0);
// One below the other in the middle of the node, which is emptied; bonuses count as a building's.
void ShowInfoItems3(const Ref<Node>& parent, const AttributeSheetInfo& info, int sheetId, int shape = 0,
                    std::int64_t buildingId = 0);
