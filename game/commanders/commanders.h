// Commanders, the older generation of heroes, and their garrison.
#pragma once

#include <cstdint>
#include <vector>

#include "host/ref.h"

struct CommanderRecord {
  std::int64_t heroId = 0;  // row of ct_new_commander
  int level = 0, stage = 0;
  std::int64_t exp = 0;  // within the level
};

struct GarrisonSlotEntry {
  std::int64_t index = 0;  // the slot, a row of ct_commander_garrison
  std::int64_t heroId = 0;
};

struct CommanderGarrisonInfo {
  std::vector<GarrisonSlotEntry> attackGroup, defenseGroup, productionGroup;

  // The group of a garrison type: 1 attack, 2 defence, 3 production.
  std::vector<GarrisonSlotEntry>& GetGroup(int type) {
    return type == 1 ? attackGroup : type == 2 ? defenseGroup : productionGroup;
  }
};

void UpdatePlayerHeroes(std::vector<Ref<CommanderRecord>> list);
Ref<CommanderRecord> GetHeroData(std::int64_t heroId);
void UpdateHeroData(const Ref<CommanderRecord>& record);  // adds or replaces, and tells the windows

void UpdatePlayerGarrisonInfo(const CommanderGarrisonInfo& garrisonInfo);
bool IsGarrisonByHeroId(std::int64_t heroId);
bool IsFriendShipActive(std::int64_t heroId);  // whether all friends of a commander are garrisoned

// ---- Given by the game's interfaces; nothing here calls them yet ----

int GetHudCommanderRedPoint();  // how many can be recruited from shards
