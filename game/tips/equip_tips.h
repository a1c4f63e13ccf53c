// The tip that describes a piece of hero equipment and carries the actions on it, the one that compares two, and the
// menu that shares one.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;
struct HeroEquipRecord;

struct EquipTipParam {
  Ref<Node> parent;                // the tip stands beside it; nothing opens without one
  Ref<HeroEquipRecord> equipData;  // nor without a record
  Ref<HeroEquipRecord> compareEquipData;
  // "equip" has both buttons and the lock, "btn1" the second button alone, "chat" offers no actions.
  std::string skinName = "equip";
  std::string operatorType;  // of the second button: "on", "off", "upgrade_on", "upgrade_off"; empty: none

  std::int64_t heroId = 0;  // the hero that "on" and "off" are for
  int slot = 0;
  int upgradeSlotIdx = 0;  // the queue that "upgrade_off" stops

  std::optional<Point> anchorPoint;  // of the tip's background
  Point offsetPos;                   // in the parent
  std::optional<Point> worldPos;     // in place of the parent's
  bool isTouchEndClose = false;
  std::optional<int> windowId;  // the floating window to use
};

void ShowEquipTips(const EquipTipParam& param);
// The piece beside the one that the hero wears, compareEquipData, with arrows that say which is better. It chooses its
// window itself, and a touch outside closes it at once.
void ShowEquipCompareTips(const EquipTipParam& param);

struct EquipShareTipParam {
  Ref<Node> parent;
  std::int64_t equipId = 0;  // one of the player's own; nothing opens without one
  Point offsetPos;
};
void ShowEquipShareTips(const EquipShareTipParam& param);
