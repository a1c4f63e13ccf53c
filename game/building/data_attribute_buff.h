// What raises the stats of buildings and troops: alliance benefits, the chips of the research institute, the hero
// collection and the VIP level, for the player and for the player whose city is being visited. And the stats
// themselves, which the host asks for.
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
  std::map<int, double> heroCollection;  // buff type to fraction, for each awakened book

  // The visited player's, cleared when another one's profile is asked for.
  int otherNation = 0;
  std::vector<AllianceBenefit> enemyAlncBenefits;
  std::map<int, int> otherTechEquipList;
  int otherVipLv = 0;

  std::map<std::string, Ref<ConfigRow>> techEquipListCfgs;  // see GetTechEquipListCfgs
};

extern AttributeBuffData gAttributeBuff;

void StartAttributeBuff();  // a fresh table, and the host's questions about stats
void ClearAttributeData();
void ForgetVisitedBuffs();
void AttributeHandler(int mesType, int msgId, std::string_view data, int state);

// ---- Chips ----

int GetTechEquipLevelByPos(int pos);  // at least 1
// 1: an upgrade can be paid, 2: an advance, 0: neither.
int GetOneTechEquipBubbleState(int equipIdx);
BubbleState GetTechEquipBubbleState();  // the highest state of all chips, and the first position that has it
// The rows of ct_equip_chip by position and level ("3_12"), kept until the next login.
const std::map<std::string, Ref<ConfigRow>>& GetTechEquipListCfgs();
// What chips of these levels add, as fractions by buff type; or for one buff type.
std::map<int, double> GetTechEquipBuff(const std::map<int, int>& techEquipList);
double GetTechEquipBuff(const std::map<int, int>& techEquipList, int buffType);

struct EquipChipUpReply;

struct EquipChipUpRequest {
  static constexpr auto kMessage = "Protocol1302";
  using Reply = EquipChipUpReply;
  int pos = 0;
};

// For items: the server sends what is left.
void RequestEquipChipUp(const EquipChipUpRequest& param, std::function<void()> callback = {});

// ---- Bonuses ----

// What a VIP level adds: a fraction of the value, a fixed count, or 1 for something that it switches on.
double GetVipBuffValue(double value, int buffType, int level);
// What the awakened hero books add to a value.
double GetHeroCollectionValue(double value, int attrType);
// A nation's talents (a row of ct_new_buff): buff type to value.
std::map<std::string, std::string> GetBuffDataById(std::int64_t buffId);
// What a month card adds to the production of a resource, while it runs.
double GetCardBuff(int buffType, double baseNum, std::int64_t cardId);

// Whether the player's VIP level switches something on. If it doesn't, the first level that does is told to the player
// (isTips), or else returned (isReturnNeedVipLv; 0: none does).
struct VipFunction {
  bool isOpen = false;
  int needLevel = 0;
};
VipFunction GetVipFuncIsopen(int buffType, bool isTips = false, bool isReturnNeedVipLv = false);

// ---- Stats. cfgType: 1 building, 2 soldier ----

// The row's value, with the bonuses of the building's guard and of the hero collection. isTrans: a building of the
// alliance.
std::int64_t getBuildOrArmyInfoBase(const Ref<ConfigRow>& cfg, int infotipType, int cfgType, bool isTrans = false,
                                    std::int64_t objId = 0, std::int64_t modelId = 0);
// What all buffs add to a stat of the displayed city.
std::int64_t getBuildOrArmyInfoBuff(double baseValue, int infotipType, int cfgType);
double getBuildOrArmyInfoBuff2(double baseValue, int buffType);  // not rounded
int InfoBuffChangeAttrBuff(int cfgType, int infotipType);        // the buff type that raises a stat; 0: none does
// The power of a building, or of one soldier.
std::int64_t getBuildOrArmyFight(std::int64_t cfgId, int cfgType, std::int64_t objId = 0, std::int64_t modelId = 0);

// ---- Given by the game's interfaces; nothing here calls them yet ----

bool IsShowTechEquipRedPoint();  // a chip can be upgraded or advanced
