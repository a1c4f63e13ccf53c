// Shows another player's city: here it is fetched at once.
//
// Yours asks for it by SendRequest (host/net/network.h), which covers the screen until the answer: a fight that the
// player begins meanwhile would end with the visit. Take a host::Wish (host/place.h) before, and show the city only if
// he IsHere by then.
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
