// Troop types, their research, support weapons and the model groups of the nations.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "host/config_table.h"

struct HostDataArmy {
  Ref<ConfigRow> GetArmyDataByGroupID(std::int64_t group, int nation, int level) const;
  Ref<ConfigRow> GetSelfArmyDataByGroupID(std::int64_t group, int level) const;    // for the player's nation
  Ref<ConfigRow> GetArmyCountryData(std::int64_t group, int nation) const;         // what an army is in one nation
  double getArmyDataByInfoIndex(std::int64_t group, int level, int infoId) const;  // for the player's nation
  std::string getInfoKeyByID(int infoId) const;  // the translation key of an attribute's name
  std::string GetSpeedStr(double speed) const;
  std::string GetGunRangeStr(double range) const;
};
extern HostDataArmy DataArmy;

// Research on troop types, as recorded in GameScriptDataCenter.technologies.
struct HostDataArmyTechnology {
  int getTechnologyLevelByGroupID(std::int64_t group) const;  // at least 1
  int getTechnologyLevelByGroupId(std::int64_t group) const { return getTechnologyLevelByGroupID(group); }
  void speedupUpgrade();                       // ends the running research for diamonds
  void technologyUpLevel(std::int64_t group);  // ahead of the server's answer
};
extern HostDataArmyTechnology DataArmyTechnology;

struct HostDataSupportWeapon {
  Ref<ConfigRow> GetWeaponDataByGroupID(std::int64_t group, int nation, int level) const;
  std::map<int, double> getWeaponInfoData(std::int64_t group, int nation, int level) const;
};
extern HostDataSupportWeapon DataSupportWeapon;

// The model groups (ct_country_model).
struct HostDataNation {
  int GetTypeByGroupID(std::int64_t group) const;  // of ENUM_COUNTRY_GID_GROUP
  std::vector<std::int64_t> GetGroupDataIDsByType(int kind) const;
  Ref<ConfigRow> GetGroupDataByGroupID(std::int64_t group) const;
  Ref<ConfigRow> GetConuntryDataByGroupId(std::int64_t group, int nation) const;  // what a group is in one nation
};
extern HostDataNation DataNation;
