// Hero equipment: the pieces, what remaking them offers, and the three upgrade queues.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "host/ref.h"

struct HeroEquipRecord {
  std::int64_t id = 0;
  std::int64_t cfgId = 0;  // its row of ct_hero_equipment
  int lvl = 1;
  std::int64_t exp = 0;                // within the level; in a queue, when the queue's timing began
  int hpGear = 0, atkGear = 0;         // rows of ct_hero_equipment_gear_addition
  std::vector<std::int64_t> addition;  // up to three; 0: none at that position
  bool forge = false, lock = false;
  std::int64_t heroId = 0;  // who wears it; 0: nobody

  // Computed by ExtendEquipData.
  int totalGear = 0;
  int quality = 0;  // 1 to 6
  std::int64_t score = 0;
};

struct EquipUpgradeTiming {
  std::int64_t startTime = 0;  // ms
  std::int64_t duration = 0;   // seconds until the level is full
};

struct EquipUpgradeSlotRecord {
  int slot = 0;              // 1 to 3
  std::int64_t equipId = 0;  // 0: empty
  EquipUpgradeTiming timing;
};

struct EquipGearRange {
  int minGear = 0, maxGear = 0;
};

struct EquipData {
  int capacity = 0;
  std::vector<Ref<HeroEquipRecord>> equips;
  std::unordered_map<std::int64_t, Ref<HeroEquipRecord>> equipsCache;      // by equipment ID
  std::unordered_map<std::int64_t, Ref<HeroEquipRecord>> equipsRemakeMap;  // results that wait for a decision
  std::unordered_map<std::int64_t, int> equipsRemakeCountMap;
  std::map<int, EquipUpgradeSlotRecord> equipsUpgradeMap;  // by slot
  std::map<int, EquipGearRange> qualityGearArray;          // by quality, made on first use
};

extern EquipData gEquipData;

void ClearEquipData();
void EquipPushHandler(int type, int msgId, std::string_view data, int state);

Ref<HeroEquipRecord> GetEquipDataById(std::int64_t equipId);
// Computes total gear, quality and score of a piece, the player's or another's, and returns the same record.
Ref<HeroEquipRecord> ExtendEquipData(const Ref<HeroEquipRecord>& equip);
void UpdatePlayerEquips(const std::vector<Ref<HeroEquipRecord>>& equips);  // all of them

void RequestEquipInfo(std::function<void()> callback = {});

// The bubble over the equipment building: 1 something can be made, 2 a queue is idle, 3 a piece is fully grown, 0 none.
int GetEquipUpgradeStatus();
