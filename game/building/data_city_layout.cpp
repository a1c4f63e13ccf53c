#include "game/building/data_city_layout.h"

#include "game/guide/scenes.h"
#include "host/enums.h"

CityLayoutData gCityLayoyutData;

void ClearCityLayoyutData() { gCityLayoyutData = {}; }

bool IsCityLayoutScene() { return GetCurSceneType() == SCENE_TYPE::SCENE_CITY_LAYOUT; }
