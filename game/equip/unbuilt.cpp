/*
 * Weak definitions, which give way when an ordinary definition of the same function is linked, as
 * with EquipPushHandler in pushes.cpp. Each reports its name through NotBuilt.
 */
#include "game/common/unbuilt.h"

#include "game/equip/data_chief_equip.h"
#include "game/equip/data_equip.h"

// ---- data_equip.h ----

[[gnu::weak]] void EquipPushHandler(int, int, std::string_view, int) { NotBuilt("EquipPushHandler"); }
// Hands back the piece it was given, so callers can go on with it.
[[gnu::weak]] Ref<HeroEquipRecord> ExtendEquipData(const Ref<HeroEquipRecord>& equip) {
  NotBuilt("ExtendEquipData");
  return equip;
}
[[gnu::weak]] void UpdatePlayerEquips(const std::vector<Ref<HeroEquipRecord>>&) { NotBuilt("UpdatePlayerEquips"); }
[[gnu::weak]] void RequestEquipInfo(std::function<void()> callback) { NotBuilt("RequestEquipInfo", callback); }
[[gnu::weak]] int GetEquipUpgradeStatus() {
  NotBuilt("GetEquipUpgradeStatus");
  return 0;
}

// ---- data_chief_equip.h ----

[[gnu::weak]] void UpdateChiefEquips(const std::vector<Ref<ChiefEquipRecord>>&) { NotBuilt("UpdateChiefEquips"); }
