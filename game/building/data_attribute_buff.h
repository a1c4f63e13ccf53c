// What raises the stats of buildings and troops: alliance benefits, the chips of the research institute, the hero
// collection and the VIP level, for the player and for the player whose city is being visited.
//
// Buff types are members of ENUM_BUFFER_TYPE, info kinds of ENUM_INFOTIP_TYPE.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "host/city_records.h"
#include "host/ref.h"

class ConfigRow;

struct AllianceBenefit {
  int buffType = 0;
  int valueType = 0;  // 0: a fixed amount; any other: a fraction of the base
  double value = 0;
};

// One of the six chips, the soldiers' equipment.
struct TechEquipRecord {
  int pos = 0;
  int level = 0;
};

struct AttributeBuffData {
  std::vector<AllianceBenefit> alncBenefits;
  std::map<int, int> techEquipList;      // chip position to level
  std::map<int, double> heroCollection;  // buff type to fraction

  // The visited player's. What a visit doesn't bring stays from the last one.
  int otherNation = 0;
  std::vector<AllianceBenefit> enemyAlncBenefits;
  std::map<int, int> otherTechEquipList;
  int otherVipLv = 0;

  std::map<std::string, Ref<ConfigRow>> techEquipListCfgs;  // ct_equip_chip by "position_level", made on first use
};

extern AttributeBuffData gAttributeBuff;

void ClearAttributeData();
void AttributeHandler(int mesType, int msgId, std::string_view data, int state);

// ---- Chips ----

int GetTechEquipLevelByPos(int pos);  // at least 1
// 1: an upgrade can be paid, 2: an advance. With the position that shows it.
BubbleState GetTechEquipBubbleState();

struct EquipChipUpReply;

struct EquipChipUpRequest {
  static constexpr auto kMessage = "Protocol1302";
  using Reply = EquipChipUpReply;
  int pos = 0;
};

void RequestEquipChipUp(const EquipChipUpRequest& param, std::function<void()> callback = {});

// ---- Bonuses ----

// What a VIP level adds: a share of the value, a count whatever the value, or 1 for something that it switches on.
double GetVipBuffValue(double value, int buffType, int level);
// What the awakened hero books add to a value.
double GetHeroCollectionValue(double value, int attrType);

// Whether the player's VIP level switches something on, and if not, the first level that does: told to the player, or
// returned when it is asked for (0: none does).
struct VipFunction {
  bool isOpen = false;
  int needLevel = 0;
};
VipFunction GetVipFuncIsopen(int buffType, bool isTips = false, bool isReturnNeedVipLv = false);

// What all buffs add to a stat of the city that is shown. cfgType: 1 building, 2 soldier.
std::int64_t getBuildOrArmyInfoBuff(double baseValue, int infotipType, int cfgType);
double getBuildOrArmyInfoBuff2(double baseValue, int buffType);  // not rounded
