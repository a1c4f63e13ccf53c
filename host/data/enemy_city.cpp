#include "host/data/enemy_city.h"

#include "host/data/center.h"
#include "host/enums.h"
#include "host/scene.h"

HostDataEnemyCity DataEnemyCity;
HostDataCountRecord DataCountRecord;
HostDataPlayerCity DataPlayerCity;

void HostDataEnemyCity::VisitPlayerCityById(std::int64_t playerId) {
  visited = playerId;
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_VISIT_CITY);
}

void HostDataEnemyCity::setBattleData() {
  GameScriptDataCenter.enemyBuildings.clear();
  demoBattle = false;
}

void HostDataEnemyCity::setVisitCityBattleData() { GameScriptDataCenter.enemyBuildings.clear(); }

void HostDataEnemyCity::loadLocalFileVisit(const std::string& levelFile) { visitedLevelFile = levelFile; }

void HostDataCountRecord::saveGuideStepValue(std::optional<int> value) {
  steps.push_back(value.value_or(steps.empty() ? 1 : steps.back() + 1));
}
