/*
 * Fills the store's enemy buildings from a level file and numbers the player's guide steps.
 * Loading appends to that list, so one of the two set calls has to come first if nothing of an
 * earlier city is to remain.
 */
#include "host/data/enemy_city.h"

#include <stdexcept>

#include "host/battle.h"
#include "host/data/center.h"
#include "host/enums.h"
#include "host/net/codec.h"

HostDataEnemyCity DataEnemyCity;
HostDataCountRecord DataCountRecord;
HostDataPlayerCity DataPlayerCity;

void HostDataEnemyCity::setBattleData() {
  GameScriptDataCenter.enemyBuildings.clear();
  demoBattle = false;
}

void HostDataEnemyCity::setVisitCityBattleData() { GameScriptDataCenter.enemyBuildings.clear(); }

void HostDataEnemyCity::loadLocalFileVisit(const std::string& levelFile) {
  constexpr std::string_view kExtension = ".ld";
  const std::string name =
      levelFile.ends_with(kExtension) ? levelFile.substr(0, levelFile.size() - kExtension.size()) : levelFile;
  std::string level;
  // The callback copies the bytes into a local, which is decoded right after loadGame returns, so
  // it has to run within that call.
  LevelLoader.loadGame(name, [&level](const std::string& bytes, const std::string&) {
    level = bytes;
    return "{}";
  });
  const auto data = MessageCodec::Decode<TRBDataLevel>(level);
  if (!data) throw std::runtime_error("the level " + name + " can't be read");
  for (const TRBLevelBuilding& building : data->buildings) {
    const TRBLevelObject object = building.levelObject.value_or(TRBLevelObject());
    GameScriptDataCenter.enemyBuildings.push_back(TRBBuilding{
        .id = object.gid,
        .modelId = building.groupID,
        .level = building.unitLevel,
        .state = BUILDING_STATE::kBuildingState_Normal,
        .x = object.posx,
        .y = object.posy});
  }
}

void HostDataCountRecord::saveGuideStepValue(std::optional<int> value) {
  // Without a value the count goes on from the last step: after 4 and 7 comes 8, and an empty list
  // starts at 1.
  steps.push_back(value.value_or(steps.empty() ? 1 : steps.back() + 1));
}
