// The chief's own equipment: six pieces with three gems each. Built pieces of one quality also form sets.
//
// Every stat of the city needs the sum of its buffs, so the sum is kept until a piece changes. Only change pieces
// through the functions below.
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string_view>
#include <vector>

#include "host/ref.h"

class ConfigRow;
struct ItemCost;

inline constexpr int kChiefPieces = 6, kChiefGems = 3;  // gems on each piece

struct ChiefGemRecord {
  int lv = 0;  // 0: not activated
};

struct ChiefEquipRecord {
  int pos = 0;  // 1 to 6
  int lv = 0;   // 0: not built
  std::vector<ChiefGemRecord> gems;
  Ref<ConfigRow> chiefEquipCfg;  // row of ct_chief_equip; a piece that isn't built has that of level 1. Not sent
};

struct ChiefBuffEntry {
  enum Type { kAmount = 0, kPercentage = 1 };
  int buffId = 0;  // of ENUM_BUFFER_TYPE
  int buffType = kAmount;
  double buffValue = 0;
};

struct ChiefEquipData {
  std::vector<Ref<ChiefEquipRecord>> chiefEquips;
  std::map<int, Ref<ChiefEquipRecord>> chiefEquipsCache;     // by position
  std::map<int, Ref<ChiefEquipRecord>> otherchiefEquipsMap;  // of the player viewed last
  std::optional<std::map<int, ChiefBuffEntry>> addAttr;      // by buff ID, made on first use after a change
};

extern ChiefEquipData gChiefEquipData;

void ClearChiefEquipData();
void ChiefEquipPushHandler(int type, int msgId, std::string_view data, int state);

// ---- The pieces ----

Ref<ChiefEquipRecord> GetChiefEquipDataByPos(int pos);
// Sets the record's config row, and returns the record.
Ref<ChiefEquipRecord> ExtendChiefEquipData(const Ref<ChiefEquipRecord>& chiefEquip);
void UpdateChiefEquips(const std::vector<Ref<ChiefEquipRecord>>& chiefEquips);  // all of them
Ref<ChiefEquipRecord> UpdateOneChiefEquipData(Ref<ChiefEquipRecord> chiefEquip, bool notPushEvent = false);
void UpdateOtherChiefEquips(const std::vector<Ref<ChiefEquipRecord>>& chiefEquips);

// ---- Gems: a slot without an entry isn't activated ----

int GetChiefGemLevel(const ChiefEquipRecord& chiefEquip, int gemSlot);
// The row of a level from 1 on; all gems of a piece are of one kind. Empty above the highest level.
Ref<ConfigRow> GetChiefGemCfg(const ChiefEquipRecord& chiefEquip, std::int64_t level);

// ---- What they add ----

// What a single row of the chief's tables adds, in its order.
std::vector<ChiefBuffEntry> ListChiefBuffs(const Ref<ConfigRow>& row);

struct ChiefResonance {
  int level = 0;              // the highest quality that the set reaches, 0 to 6
  std::map<int, int> counts;  // the built pieces of each quality or a higher one
};
// Of a set of 3 or 6 pieces, the player's own or those of the player viewed last.
ChiefResonance GetChiefEquipResonanceInfo(int num, bool isSelf);
// By buff ID. Valid until a piece changes.
const std::map<int, ChiefBuffEntry>& GetChiefEquipAddAttr();

// ---- What the bag can pay ----

bool IsShowChiefRedPointByPage(int page);  // 1 the pieces, 2 the gems
bool IsShowChiefEquipRedPointByIdx(int pos, bool isContainEquip, bool isContainGem);
bool IsShowChiefGemRedPointByIdx(int pos, int gemSlot);
bool CanPayChiefUpgrade(const Ref<ConfigRow>& nextRow);  // false above the highest level

// ---- Requests. They book `materials`, which is what the level costs ----

// Builds a piece, or raises it by one level; likewise a gem.
void RequestChiefEquipUpgrade(int pos, const std::vector<ItemCost>& materials, std::function<void()> callback = {});
void RequestChiefGemUpgrade(int pos, int gemSlot, const std::vector<ItemCost>& materials,
                            std::function<void()> callback = {});

// ---- Given by the game's interfaces; nothing here calls them yet ----

bool IsShowChiefRedPoint();
