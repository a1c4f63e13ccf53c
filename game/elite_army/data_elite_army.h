// Elite armies: their levels, wounds and place in the formations, and the equipment and components that serve them all.
//
// An elite army is named by its model group, a row of ct_country_model. One without a record counts as level 1.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string_view>
#include <vector>

#include "host/net/codec.h"
#include "host/ref.h"

inline constexpr int kEliteEquipWindow = 523;  // takes nothing

// ---- Records ----

struct EliteTroopRecord {
  std::int64_t eliteId = 0;
  int level = 1;
};

struct EliteEquipRecord {
  int pos = 0;  // 1 to 6
  int level = 0;
};

struct WoundedEliteRecord {
  std::int64_t id = 0;
  std::int64_t startAt = 0, duration = 0;  // seconds
};

struct EliteComponentRecord {
  int pos = 0;           // 1 to 6
  int level = 0;         // 0: none fitted
  std::int64_t exp = 0;  // research at this level
};

// As the server sends them at login.
struct EliteArmysRecord {
  std::vector<Ref<EliteTroopRecord>> troops;
  std::vector<Ref<EliteEquipRecord>> equipments;
  std::vector<Ref<WoundedEliteRecord>> wounded;
  std::vector<Ref<EliteComponentRecord>> components;  // at login; EliteArmyData::components holds the current ones
};

struct EliteArmyGarrison {
  std::int64_t atkEliteId = 0, defEliteId = 0;  // 0: none
};

// ---- The store ----

struct EliteArmyData {
  EliteArmysRecord eliteArmyData;
  std::map<std::int64_t, Ref<EliteTroopRecord>> eliteArmysCache;           // by elite army
  std::map<int, Ref<EliteEquipRecord>> eliteArmysEquipCache;               // by position
  std::map<std::int64_t, Ref<WoundedEliteRecord>> eliteArmysWoundedCache;  // by elite army
  std::map<int, Ref<EliteComponentRecord>> components;                     // by position
  EliteArmyGarrison eliteGarrison;

  // From config, on first use.
  std::optional<std::vector<std::int64_t>> eliteArmyIds;
  std::optional<std::map<int, std::int64_t>> eliteArmyEquipIds;  // position to its first row of ct_equip_elite
};

extern EliteArmyData gEliteArmyData;

void ClearEliteArmyData();
void EliteArmyPushHandler(int type, int msgId, std::string_view data, int state);

// ---- Looking up ----

Ref<EliteTroopRecord> GetEliteArmyDataById(std::int64_t eliteId);  // empty when it isn't owned
int GetEliteArmyLevel(std::int64_t eliteId);
Ref<EliteEquipRecord> GetEliteArmyEquipDataByIdx(int pos);
Ref<EliteComponentRecord> GetEliteArmyComponentDataByIdx(int pos);
// The ID of the first row of ct_equip_elite for a position, 1 to 6. The row of level L has this ID + L - 1.
std::optional<std::int64_t> GetEliteArmyEquipIdByIdx(int pos);

const std::vector<std::int64_t>& GetEliteArmyIds();  // of the player's nation, ascending
struct EliteUnlock {
  bool isUnlock = true;
  std::optional<std::int64_t> frontId;  // the elite army that has to reach a level first
  std::optional<int> frontLevel;
};
EliteUnlock GetEliteArmyIsUnlock(std::int64_t eliteId);
int GetEliteArmyTotalLevel();                          // of the unlocked ones
std::int64_t GetEliteArmyCount(std::int64_t eliteId);  // units of it that fit into their building

Ref<WoundedEliteRecord> GetEliteArmyWoundedDataById(std::int64_t eliteId);  // while the wound lasts
bool CheckEliteArmyAttackFormation(bool checkWound = false);                // one attacks; checkWound: an unhurt one
bool CheckEliteArmyAttackIsWound();

// ---- Storing what the server sends ----

void UpdateEliteArmys(const Ref<EliteArmysRecord>& elites);  // all of them; an empty reference changes nothing
void UpdateOneEliteArmy(const Ref<EliteTroopRecord>& troop);
void UpdateOneEliteArmyEquip(const Ref<EliteEquipRecord>& equip);
void UpdateOneEliteComponentData(const Ref<EliteComponentRecord>& component);
void UpdateWoundedEliteArmy(std::vector<Ref<WoundedEliteRecord>> woundedList);
void DelWoundedEliteArmyById(std::int64_t eliteId);

// ---- Requests ----

// garrisonType: 0 attack, 1 defence. eliteId 0: none.
void RequestEliteArmyGarrison(std::int64_t buildId, int garrisonType, std::int64_t eliteId,
                              std::function<void()> callback = {});
// The next two leave it to the caller to book what they cost.
void RequestEliteArmyUpgrade(std::int64_t eliteId, bool isUseDiamond, std::function<void()> callback = {});
void RequestEliteArmyEquipUpgrade(int pos, std::function<void()> callback = {});

void RequestEliteComponentWear(int pos, std::function<void()> callback = {});
void RequestEliteComponentUpgrade(int pos, std::function<void()> callback = {});
using ItemCounts = std::map<std::int64_t, std::int64_t>;  // by item
void RequestEliteComponentCompose(
    int pos, std::function<void(const ItemCounts& costItems, const ItemCounts& gainedItems)> callback = {});
void RequestEliteComponentResearch(int pos, const ItemCounts& costItems, std::function<void()> callback = {});

// ---- Stats: info kinds are members of ENUM_INFOTIP_TYPE, roundings go up ----

// An attribute at a level. isUnlock: the player's bonuses count in its power. isOnlyAtk: attack, not damage per second.
double GetEliteArmyDataByInfoIndex(std::int64_t eliteId, int level, int infoId, bool isUnlock = false,
                                   bool isOnlyAtk = false);
double ExchangeEliteArmySecondDamage(std::int64_t eliteId, double attack);  // damage per second

// A value with the player's bonuses, and what single sources add to it.
double GetEliteArmyEquipBuffValue(int infoId, double value);
double GetEliteArmyEquipAddition(double baseValue, int infoId, bool isRounding = false);
double GetEliteArmySkinHpAddition(double baseValue, bool isRounding = false);
double GetEliteArmySkinAtkAddition(double baseValue, bool isRounding = false);
double GetInfoTrunBuffValue(double baseValue, int infoId);  // the VIP level

// The numbers that the snippet of a skill's description reads. Without a nation the player's.
std::vector<NamedValue> GetEliteArmySkillDescParam(std::int64_t eliteId, int level, std::optional<int> nation = {});

// ---- Power ----

double GetEliteArmyFight(std::int64_t eliteId, int level);
// Base values with all that the player adds; isCollection: the awakened hero books, too.
double GetEliteArmyTotalHp(double baseHp, bool isCollection = false);
double GetEliteArmyTotalAtk(double baseAtk, bool isCollection = false);
// The power that a component adds to one elite army, or to those in the two formations; and that of all components.
double GetOneComponentFightByEliteId(std::int64_t eliteId, const EliteComponentRecord& component,
                                     bool isRounding = false);
double GetOneComponentFight(const EliteComponentRecord& component, bool isRounding = false);
double GetComponentTotalFight();
