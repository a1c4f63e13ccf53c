// The tip that describes a piece of hero equipment and carries the actions on it.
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
  std::string skinName = "equip";  // "chat" offers no actions
  std::string operatorType;        // "on", "off", "upgrade_on", "upgrade_off"; empty: none

  std::int64_t heroId = 0;  // whom "on" and "off" are for
  int slot = 0;
  int upgradeSlotIdx = 0;  // the queue that "upgrade_off" stops

  std::optional<Point> anchorPoint;  // of the tip's background
  Point offsetPos;                   // in the parent
  std::optional<Point> worldPos;     // in place of the parent's
  bool isTouchEndClose = false;
  std::optional<int> windowId;  // the floating window to use
};

void ShowEquipTips(const EquipTipParam& param);
