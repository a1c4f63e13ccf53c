// Shows another player's city: here it is fetched at once.
//
// Yours takes a host::Wish (host/place.h) when it is called, and shows the city only if the player IsHere by then: he
// may have gone into a battle meanwhile.
#include "host/data/center.h"
#include "host/data/enemy_city.h"
#include "host/enums.h"
#include "host/net/local_server.h"
#include "host/scene.h"

void HostDataEnemyCity::VisitPlayerCityById(std::int64_t playerId) {
  visited = playerId;
  const auto city = server.cities.find(playerId);
  GameScriptDataCenter.enemyBuildings = city == server.cities.end() ? std::vector<TRBBuilding>() : city->second;
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_VISIT_CITY);
}
