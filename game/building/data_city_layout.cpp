#include "game/building/data_city_layout.h"

#include "host/enums.h"
#include "host/scene.h"

CityLayoutData gCityLayoyutData;

void ClearCityLayoyutData() { gCityLayoyutData = {}; }

bool IsCityLayoutScene() {
  const auto scene = SceneManager.GetCurScene();
  return scene && scene->GetSceneType() == SCENE_TYPE::SCENE_CITY_LAYOUT;
}
