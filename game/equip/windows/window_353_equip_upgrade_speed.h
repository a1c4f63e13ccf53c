// Window 353 feeds experience to the piece in an upgrade queue.
#pragma once

#include "game/equip/data_equip.h"

struct EquipUpgradeSpeedParam {
  static constexpr int kWindow = 353;
  EquipUpgradeSlotRecord upgradeInfo;
};
