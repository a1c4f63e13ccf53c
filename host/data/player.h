// The player as the host knows him: name, level, nation, resources, and how far he is in the tutorial.
//
// The host loads him from the server at login and again when asked. Calls to the host use 11 as the code of diamonds.
// Deductions stop at 0.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "host/net/records.h"

struct HostDataPlayer {
  // ---- Resources, by the codes of ENUM_RSOURCE_PROP_TYPE ----
  double gold = 0, wood = 0, oil = 0, iron = 0, diamond = 0, badge = 0;
  double maxGold = 0, maxWood = 0, maxOil = 0, maxIron = 0, maxBadge = 0;

  void AddResourceByType(int type, double diff);
  void SetResourceByType(int type, double value);
  double GetResourceByType(int type) const;     // 0 for an unknown code
  double GetMaxResourceByType(int type) const;  // 0 for what has no limit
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
  double GetGold() const { return gold; }
  double GetWood() const { return wood; }
  double GetOil() const { return oil; }
  double GetIron() const { return iron; }
  double GetDiamond() const { return diamond; }
  double GetBadge() const { return badge; }
  double GetMaxGold() const { return maxGold; }
  double GetMaxWood() const { return maxWood; }
  double GetMaxOil() const { return maxOil; }
  double GetMaxIron() const { return maxIron; }
  double GetMaxBadge() const { return maxBadge; }  // the most trophies that he ever held
  void askPlayerWhetherBuyDiamond();
  // The diamonds that end a job now: one for each minute begun. Times in seconds.
  std::int64_t getDiamondForSpeedupCost(std::int64_t endTime, std::int64_t totalTime, int = 0) const;

  // ---- The player ----
  std::optional<std::int64_t> GetPlayerID() const { return id; }  // absent before the first login
  std::string GetPlayerName() const { return name; }
  int GetPlayerLevel() const { return level; }
  int GetNationType() const { return nation; }
  void SetNationType(int type) { nation = type; }
  int GetChangeNationNum() const { return changeNationNum; }
  void SetChangeNationNum(int number) { changeNationNum = number; }
  bool IsLevelUpSth() const;                                 // a building is being upgraded
  std::string getModelSkin(std::int64_t armyModelId) const;  // that a troop type wears; empty without one
  void SetHeroExpEndTime(std::int64_t time) { heroExpEndTime = time; }
  void SetAllianceId(std::int64_t alliance) { allianceId = alliance; }
  void SetHeroNum(int count) { heroNum = count; }
  void SetShowGarrisonHero(bool show) { showGarrisonHero = show; }
  void SetDefenceBack(bool back) { defenceBack = back; }  // the city is entered after its defence
  void SetDelayMapResTime(std::int64_t time) { delayMapResTime = time; }

  // ---- The tutorial ----
  bool IsInGuideStatus() const { return inGuide; }
  void saveGuideValueToServer(int value);  // 200 skips the tutorial and posts e_event_type_skip_guide
  int GetGuideValueForTrigger() const { return guideValue; }
  void SetGuideValueForTrigger(int value);  // its sub-step and sub-dialog begin anew

  std::optional<std::int64_t> id;
  std::string name;
  int level = 1, nation = 0, changeNationNum = 0;
  int guideValue = 0, guideSubStep = 1, guideSubDialog = 1;
  bool inGuide = false;
  std::int64_t heroExpEndTime = 0, allianceId = 0, delayMapResTime = 0;
  int heroNum = 0;
  bool showGarrisonHero = false, defenceBack = false;
  int askedToBuyDiamond = 0;  // how often the host was told to offer diamonds
  std::vector<int> unlockedResources;
  std::map<std::int64_t, std::string> modelSkins;  // by troop type
};
extern HostDataPlayer DataPlayer;

namespace host {
void MergePlayer(const TRBGamePlayer& player);
// All that the server knows of the player and his city: at a login, and whenever the game asks for it.
void TakePlayerData(const TRBGamePlayer& player, const std::vector<TRBBuilding>& buildings,
                    const std::vector<TRBTechnology>& technologies);
}  // namespace host
