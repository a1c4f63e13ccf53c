/*
 * Joins a part's config row with the player's progress, and draws its reward as a weapon's picture
 * or an item's icon. Windows get a part from GetAirPart and pass it on to ShowAirReward.
 */
#include "game/air_command/windows/air_parts.h"

#include "game/common/stringutils.h"
#include "game/common/texture_pool.h"
#include "game/icons/item_icon.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/ui/node.h"

AirPart GetAirPart(int chapter, int part) {
  constexpr int kWeapon = 1;
  AirPart found{.row = TD.getTable("ct_air_command").row(chapter, part)};
  // Part 3 is tasks[2]. Beyond the end of the list, or in another chapter, the task keeps its
  // defaults: id 0, not built.
  if (chapter == gAirCommandData.chapterId && part <= std::ssize(gAirCommandData.tasks)) {
    found.task = gAirCommandData.tasks[part - 1];
  }
  if (!found.row) return found;
  const auto& cost = found.row->Parsed("item_cost", SplitItemRewards);
  // Only the first item counts, here and for the reward; with an empty list the fields stay 0.
  if (!cost.empty()) found.cost = {cost.front().id.value_or(0), cost.front().count.value_or(0)};
  const auto& reward = found.row->Parsed("reward", SplitItemRewards);
  if (!reward.empty()) {
    found.rewardId = reward.front().id.value_or(0);
    found.rewardCount = reward.front().count.value_or(0);
  }
  // Read from the cost set above, so the order matters.
  found.isOil = found.cost.itemId == Air_Command_Oil_ItemId;
  found.isWeapon = found.row->intValue("reward_type") == kWeapon;
  return found;
}

Ref<ConfigRow> GetSupportWeapon(std::int64_t weaponModelId) {
  return GetEntityDataModel(weaponModelId, DataPlayer.GetNationType());
}

void ShowAirReward(const Ref<Node>& node, const AirPart& part, const char* weaponColumn, const char* itemSkin,
                   const char* itemAnimation) {
  if (part.isWeapon) {
    // The layout has to be loaded first, because weapon_icon belongs to it.
    node->changeFile("super_weapon_airport.ani");
    const auto weapon = GetSupportWeapon(part.rewardId);
    if (weapon) CommanderTexPool.ShowFrame(node->At("weapon_icon"), weapon->strValue(weaponColumn) + ".png");
  } else {
    node->changeFile("ui_package_prop.ani");
    node->playLoop(itemAnimation);
    UpdateItemIcon(node, {.row = GetItemById(part.rewardId), .count = part.rewardCount}, false, itemSkin);
  }
}
