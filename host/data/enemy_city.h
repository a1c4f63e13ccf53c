// Other players' cities, and what the host records of the player's steps.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

struct HostDataEnemyCity {
  void setLoadDemoBattleData() { demoBattle = true; }
  void VisitPlayerCityById(std::int64_t playerId);  // shows that player's city
  // The next battle or visit brings its own city.
  void setBattleData();
  void setVisitCityBattleData();
  void loadLocalFileVisit(const std::string& levelFile);  // the buildings of a level file
  int GetNextRequestGuideValue() const { return nextRequestGuideValue; }

  struct {
    int nation = 0;
  } m_dataVisit;
  bool demoBattle = false;
  std::int64_t visited = 0;
  int nextRequestGuideValue = 0;
};
extern HostDataEnemyCity DataEnemyCity;

struct HostDataCountRecord {
  void saveGuideStepValue(std::optional<int> value = {});
  void recordPvpBattle(int kind) { pvpBattles.push_back(kind); }

  std::vector<int> steps, pvpBattles;
};
extern HostDataCountRecord DataCountRecord;

struct HostDataPlayerCity {
  HostDataPlayerCity& Instance() { return *this; }
  void LoadLevelData() { loads++; }
  int loads = 0;
};
extern HostDataPlayerCity DataPlayerCity;
