// Hero equipment: the pieces, what remaking them offers, and the three upgrade queues, with the requests that change
// them.
//
// All of it belongs to the server. A received record replaces the held one, so look a piece up again after a request.
// What a piece gives its hero is in equip_attributes.h, its colours in equip_quality.h.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "game/common/server_timing.h"
#include "host/ref.h"

class ConfigRow;
struct EquipDecomposeReply;
struct ItemCost;

inline constexpr int kHighestGear = 15;    // of each value, when a piece is made
inline constexpr int kEquipAdditions = 3;  // of a piece, at most
inline constexpr int kEquipUpgradeQueues = 3;
inline constexpr int kForgeCost = 3;                    // row of ct_hero_equipment_config
inline constexpr std::int64_t kEquipParts = 140740102;  // the item of which all equipment is made

struct HeroEquipRecord {
  std::int64_t id = 0;
  std::int64_t cfgId = 0;  // its row of ct_hero_equipment
  int lvl = 1;
  std::int64_t exp = 0;                // within the level; in a queue, as of the beginning of the queue's timing
  int hpGear = 0, atkGear = 0;         // rows of ct_hero_equipment_gear_addition
  std::vector<std::int64_t> addition;  // up to three; 0: none at that position
  bool forge = false, lock = false;
  std::int64_t heroId = 0;  // who wears it; 0: nobody

  // Computed by ExtendEquipData.
  int totalGear = 0;
  int quality = 0;  // 1 to 6
  std::int64_t score = 0;

  int status = 1;  // the client's own mark: 0 once the player has seen it in the bag
};

struct EquipUpgradeSlotRecord {
  int slot = 0;              // from 1
  std::int64_t equipId = 0;  // 0: empty
  ServerTiming timing;       // until the level is full
};

struct EquipGearRange {
  int minGear = 0, maxGear = 0;
};

struct EquipData {
  int capacity = 0;
  std::vector<Ref<HeroEquipRecord>> equips;
  std::map<std::int64_t, Ref<HeroEquipRecord>> equipsCache;                // by equipment ID
  std::unordered_map<std::int64_t, Ref<HeroEquipRecord>> equipsRemakeMap;  // results that wait for a decision
  std::unordered_map<std::int64_t, int> equipsRemakeCountMap;
  std::map<int, EquipUpgradeSlotRecord> equipsUpgradeMap;  // by slot
  std::map<int, EquipGearRange> qualityGearArray;          // by quality, made on first use
};

extern EquipData gEquipData;

void ClearEquipData();
void EquipPushHandler(int type, int msgId, std::string_view data, int state);

// ---- The pieces ----

Ref<HeroEquipRecord> GetEquipDataById(std::int64_t equipId);
// Computes total gear, quality and score of a piece, the player's or another's, and returns the same record.
Ref<HeroEquipRecord> ExtendEquipData(const Ref<HeroEquipRecord>& equip);
void UpdatePlayerEquips(const std::vector<Ref<HeroEquipRecord>>& equips);  // all of them
// Gives the stored record; empty for an empty one.
Ref<HeroEquipRecord> UpdateOneEquipData(Ref<HeroEquipRecord> equip, bool notPushEvent = false);
void DeleteOneEquip(std::int64_t equipId);  // its wearer's slot becomes free; no event is posted

// One of its additions, by position from 1; empty when it has none there.
Ref<ConfigRow> GetEquipAddition(const HeroEquipRecord& equip, int position);
Ref<ConfigRow> GetEquipGearCfg(int gearId);
struct EquipTotalGear {
  int totalGear = 0;
  std::int64_t score = 0;  // of the gears alone
};
EquipTotalGear GetEquipTotalGear(const HeroEquipRecord& equip);
int GetEquipQuality(int totalGear);

// ---- What remaking offers ----

void UpdateEquipRemakeRecord(const std::unordered_map<std::int64_t, Ref<HeroEquipRecord>>& results);
void DeleteEquipRemakeRecord(std::int64_t equipId);
Ref<HeroEquipRecord> GetEquipRemakeRecord(std::int64_t equipId);
std::optional<int> GetEquipRemakeCount(std::int64_t equipId);

// ---- The upgrade queues: a piece grows while it stays in one ----

std::optional<EquipUpgradeSlotRecord> GetEquipUpgradeInfoByIdx(int slot);
void UpdateOneEquipUpgradeData(const EquipUpgradeSlotRecord& slot, bool notPushEvent = false);
struct EquipSlotState {
  bool isUnlock = false;
  std::string desc;  // how to open it
};
EquipSlotState GetEquipUpgradeSlotIsUnlock(int slot);
int GetFirstEmptyUpgradeSlotIdx();  // 0: none

struct EquipUpgradeSpeed {
  int maxLevel = 0;           // that a piece reaches in the queues
  std::int64_t expSpeed = 0;  // a minute
};
EquipUpgradeSpeed GetEquipUpgradeExpSpeedAndMaxLevel();
bool IsFullyGrown(const HeroEquipRecord& equip);  // has that level

// What a piece needs to get from one level to another; 0 when the second isn't higher.
std::int64_t GetEquipExpOfLevels(int from, int to);
// How far the piece in a slot is within its level. Only the server raises the level.
struct EquipLevelExp {
  std::int64_t exp = 0, maxExp = 0;
  bool isGrowing = false;  // false: full, or no piece there
};
EquipLevelExp GetEquipUpgradeExp(const EquipUpgradeSlotRecord& slot);
// The same for display: at the level cap, the level below is shown as full.
EquipLevelExp GetShownUpgradeExp(const EquipUpgradeSlotRecord& slot);

// Whether experience would be lost on the piece in a slot.
struct EquipExpOverflow {
  int state = 0;     // 0 none, 1 above the present level cap, 2 above the highest level
  std::string desc;  // the warning
};
EquipExpOverflow EquipUpgradeTryAddExp(int slot, std::int64_t exp);

// The bubble over the equipment building: 1 something can be made, 2 a queue is idle, 3 a piece is fully grown, 0 none.
int GetEquipUpgradeStatus();
int GetHUDHeroEquipRed();  // the idle queues

// ---- Requests. None shows a busy overlay, and none calls back when it was refused ----
//
// The caller books what making a piece costs, and the server sends what is left after a remake. Forging and speeding up
// book theirs.

using EquipCallback = std::function<void(const Ref<HeroEquipRecord>& equip)>;  // empty when none came

void RequestEquipInfo(std::function<void()> callback = {});
void RequestOpenEquipUradeUI();  // fetches the same, then opens the develop window

void RequestEquipMake(std::int64_t cfgId, bool useDiamond, EquipCallback callback = {});
// The result waits until it is saved or dropped.
void RequestEquipRemake(std::int64_t equipId, bool combo, bool useDiamond, EquipCallback callback = {});
void RequestSaveRemakeResult(std::int64_t equipId, bool replace, std::function<void()> callback = {});
void RequestEquipDecompose(std::int64_t equipId, std::function<void(const EquipDecomposeReply& reply)> callback = {});
void RequestEquipForge(std::int64_t equipId, const std::optional<ItemCost>& material, EquipCallback callback = {});
void RequestEquipLock(std::int64_t equipId, bool lock, EquipCallback callback = {});

struct EquipSlotChange {
  std::int64_t prevId = 0;   // leaves the slot; 0: it was empty
  std::int64_t equipId = 0;  // comes into it; 0: nothing
};
using EquipWearChange = std::map<int, EquipSlotChange>;  // by the hero's slot, 1 to 6
void RequestEquipWear(std::int64_t heroId, const EquipWearChange& change, std::function<void()> callback = {});
void RequestEquipShare(std::int64_t equipId, int channelType,
                       std::function<void()> callback = {});  // 0 world, 2 alliance

void RequestEquipUpgrade(std::int64_t equipId, int slot, std::function<void()> callback = {});
void RequestEquipUpgradeSpeed(std::int64_t equipId, int slot, const std::map<std::int64_t, std::int64_t>& useItems,
                              std::function<void()> callback = {});
void RequestEquipStopUpgrade(std::int64_t equipId, int slot, std::function<void()> callback = {});

// ---- Given by the game's interfaces; nothing here calls them yet ----

void RequestEquipBagAdd(int num, std::function<void()> callback = {});  // room for more pieces
