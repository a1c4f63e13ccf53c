// The messages of the chief's equipment (game/equip/data_chief_equip.h).
#pragma once

#include "game/equip/data_chief_equip.h"

struct ChiefUpgradeReply {
  Ref<ChiefEquipRecord> equip;
};
struct ChiefEquipUpgradeRequest {
  static constexpr auto kMessage = "Protocol4801";
  using Reply = ChiefUpgradeReply;
  int pos = 0;
};
struct ChiefGemUpgradeRequest {
  static constexpr auto kMessage = "Protocol4802";
  using Reply = ChiefUpgradeReply;
  int equipPos = 0;
  int gemType = 0;  // the slot, 1 to 3
};
