/*
 * Decodes the equipment pushes and writes them to the player's data: first the queue, if the push
 * has one, then the piece.
 */
#include "game/common/push_rows.h"
#include "game/equip/data_chief_equip.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_messages.h"

namespace {

void Take(const EquipGrownPush& push) {
  if (push.upgrade) UpdateOneEquipUpgradeData(*push.upgrade, true);
  UpdateOneEquipData(push.equip);
}

}  // namespace

void EquipPushHandler(int type, int, std::string_view data, int state) {
  // Pushes with another state are ignored.
  if (state == 0) ReadPush(type, data, {On<EquipGrownPush>(Take)});
}

// No push changes the store.
void ChiefEquipPushHandler(int, int, std::string_view, int) {}
