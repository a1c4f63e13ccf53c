// Paints rewards, items, resources and experience into icon nodes. The caller chooses the layout of the icon, for
// example "ui_package_prop.ani"; lists may paint the same node again for another entry.
//
// Skins: "package" (items in the bag), "reward", "hui" (grey), "collected" (already taken). An empty skin name means
// the painter's usual one.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "host/ref.h"

class ConfigRow;
class Node;
struct RewardEntry;

// Paints any reward, a resource or an item, and returns its name.
std::string UpdateRewardIcon(const Ref<Node>& icon, const RewardEntry& entry);

// ---- Items ----

//   UpdateItemIcon(icon, {.row = GetItemById(itemId), .count = 3}, false, "reward");
struct ItemIconData {
  Ref<ConfigRow> row;                 // of ct_item
  std::optional<std::int64_t> count;  // absent: no number on the icon
  bool countIsRed = false;
  int status = 0;           // 1 red point, 2 new; shown with withStatus
  std::int64_t itemId = 0;  // for withProgress alone
};

// withProgress: a hero's fragments show how many of those needed the player has.
void UpdateItemIcon(const Ref<Node>& icon, const ItemIconData& data, bool withStatus = false,
                    const std::string& skin = "", bool withProgress = false);

// ---- Resources and experience. Each returns the name; a count of 0 isn't shown ----

std::string UpdateResourcesIcon(const Ref<Node>& icon, int resType, double count = 0, bool countIsRed = false);
std::string UpdateExpIcon(const Ref<Node>& icon, std::int64_t count);
std::string UpdateBattlePassExpIcon(const Ref<Node>& icon, std::int64_t count, const std::string& iconPath = "");

// ---- Elite equipment: named by its first row of ct_equip_elite, or by the row of its level ----

void UpdateEliteArmyEquipIcon(const Ref<Node>& icon, std::int64_t equipId, int level, bool isShowRedPoint = false,
                              const std::string& skin = "");
void UpdateEquipChipIcon(const Ref<Node>& icon, const Ref<ConfigRow>& eliteEquipConfig, int level,
                         bool isShowRedPoint = false, const std::string& skin = "");

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::string GetResourcesIcon(int resType);  // the picture in the bag; empty for codes without one
