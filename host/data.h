// The host's own data: player, buildings, research, armies, nations, the world map.
//
// The host loads the player's records from the server at login and again when asked; the Update calls merge the fields
// that are present. Host calls number diamonds 11. Deductions stop at 0.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "host/config_table.h"
#include "host/net/records.h"

struct HostDataPlayer {
  double gold = 0, wood = 0, oil = 0, iron = 0, diamond = 0, badge = 0;
  double maxGold = 0, maxWood = 0, maxOil = 0, maxIron = 0, maxBadge = 0;

  void AddResourceByType(int type, double diff);
  void SetResourceByType(int type, double value);
  void reduceGold(double n) { AddResourceByType(1, -n); }
  void reduceWood(double n) { AddResourceByType(2, -n); }
  void reduceOil(double n) { AddResourceByType(3, -n); }
  void reduceIron(double n) { AddResourceByType(4, -n); }
  void useDiamond(double n) { AddResourceByType(11, -n); }
  bool IsEnoughtGold(double n) const { return gold >= n; }
  bool IsEnoughtWood(double n) const { return wood >= n; }
  bool IsEnoughtOil(double n) const { return oil >= n; }
  bool IsEnoughtIron(double n) const { return iron >= n; }
  bool IsEnoughtDiamond(double n) const { return diamond >= n; }
  bool IsEnoughtBadge(double n) const { return badge >= n; }
  bool IsResouceUnlock(int code) const;

  std::optional<std::int64_t> GetPlayerID() const { return id; }  // absent before the first login
  int GetPlayerLevel() const { return level; }
  int GetNationType() const { return nation; }
  void SetNationType(int type) { nation = type; }
  int GetChangeNationNum() const { return changeNationNum; }
  void SetChangeNationNum(int number) { changeNationNum = number; }
  bool IsLevelUpSth() const { return levelUpSth; }
  bool IsInGuideStatus() const { return inGuide; }
  void saveGuideValueToServer(int value);  // 200 skips the tutorial; e_event_type_skip_guide tells when
  void askPlayerWhetherBuyDiamond();
  void SetHeroExpEndTime(std::int64_t time) { heroExpEndTime = time; }

  std::optional<std::int64_t> id;
  std::string name;
  int level = 1, nation = 0, changeNationNum = 0, guideValue = 0;
  bool levelUpSth = false, inGuide = false;
  std::int64_t heroExpEndTime = 0;
  int askedToBuyDiamond = 0;  // how often the host was told to offer diamonds
  std::vector<int> unlockedResources;
};
extern HostDataPlayer DataPlayer;

// The store of the city's records, fed with encoded ones.
struct HostDataCenter {
  std::string GetBuidlingsByModelID(std::int64_t modelId) const;  // a TRBBuildingList
  std::string GetAllBuildings() const;                            // a TRBBuildingList
  void UpdateBuilding(std::string_view building, bool flag = false);
  void InsertOneTechnology(std::string_view technology);
  void UpdatePlayer(std::string_view player);
  std::string GetCurrentTechnology() const;  // the TRBTechnology being researched; empty when none is

  std::vector<TRBBuilding> buildings;
  std::vector<TRBTechnology> technologies;
};
extern HostDataCenter GameScriptDataCenter;

struct HostDataBuilding {
  int GetBuildingNum(std::int64_t group) const;
  int GetPlayerHQLevel() const;
  // The row of a building group for a nation and level; the level that the player has when none is given.
  Ref<ConfigRow> GetBuildingDataByGroupID(std::int64_t group, int nation, std::optional<int> level = {}) const;
  std::string getBuildingDataByBuildingId(std::int64_t buildingId) const;  // a TRBBuilding; empty when there is none
  // What a building of that level achieves, by info ID (a row of ct_info, which names the attribute's column).
  std::map<int, double> getBuildingInfoData(std::int64_t group, int nation, int level, int shape,
                                            std::int64_t superWeaponId, std::int64_t buildingId = 0) const;
  Ref<ConfigRow> getSuperWeaponSetById(std::int64_t id) const;
};
extern HostDataBuilding DataBuilding;

struct HostDataArmy {
  Ref<ConfigRow> GetArmyDataByGroupID(std::int64_t group, int nation, int level) const;
  Ref<ConfigRow> GetArmyCountryData(std::int64_t group, int nation) const;         // what an army is in one nation
  double getArmyDataByInfoIndex(std::int64_t group, int level, int infoId) const;  // for the player's nation
  std::string getInfoKeyByID(int infoId) const;  // the translation key of an attribute's name
  std::string GetSpeedStr(double speed) const;
  std::string GetGunRangeStr(double range) const;
};
extern HostDataArmy DataArmy;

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
};
extern HostDataNation DataNation;

// What the player has selected on the host's campaign map.
struct WorldMapLevel {
  std::int64_t areaId = 0;
  int type = 0;
  std::int64_t ownerId = 0;
};

struct HostDataWorldMap {
  WorldMapLevel getSelectLevel() const { return selected; }
  bool IsNeedUpdateWorldMap() const { return needUpdate; }
  void SetNeedUpdateWorldMap(bool need) { needUpdate = need; }
  void DoShowWorldMap();  // builds the map anew and shows it
  void SetAreaDebugType(int type) { areaDebugType = type; }

  WorldMapLevel selected;
  bool needUpdate = false;
  int areaDebugType = 0;
};
extern HostDataWorldMap DataWorldMap;

struct HostDataEnemyCity {
  void setLoadDemoBattleData() { demoBattle = true; }
  void VisitPlayerCityById(std::int64_t playerId);  // shows that player's city

  bool demoBattle = false;
  std::int64_t visited = 0;
};
extern HostDataEnemyCity DataEnemyCity;

struct HostDataCountRecord {
  void saveGuideStepValue(std::optional<int> value = {});
  std::vector<int> steps;
};
extern HostDataCountRecord DataCountRecord;

struct HostDataPlayerCity {
  HostDataPlayerCity& Instance() { return *this; }
  void LoadLevelData() { loads++; }
  int loads = 0;
};
extern HostDataPlayerCity DataPlayerCity;

// The outfits of what stands on the maps, by model group.
struct AnimationSet {
  std::string fileBaseName;  // the animation file without its extension
  std::string animationName;
  std::string skinName;
};

struct ShowModel {
  std::map<std::string, AnimationSet> anims;  // by outfit
};

struct GameLibrary {
  std::map<std::int64_t, Ref<ShowModel>> models;
};
extern GameLibrary gGameLibrary;

namespace host {

// The data row of a model group for a nation and level (ct_country_model names the first level's row): empty behind the
// group's last level.
Ref<ConfigRow> FindModelRow(std::int64_t group, int nation, int level);
std::int64_t FindModelRowId(std::int64_t group, int nation, int level);  // 0: no such group or nation

// The keys of the nations 1 to 8, as they stand in column names; empty for other numbers.
std::string_view NationKey(int nation);

void MergePlayer(const TRBGamePlayer& player);
void ResetData();

}  // namespace host

// Read the message schemas and the library of show models anew, after a download. There are no schemas to read today:
// the numbers of fields come from host::FieldNumber.
void LoadSchemas();
void LoadGameLibrary();
