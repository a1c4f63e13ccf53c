// City layouts: saved arrangements of the player's buildings.
#pragma once

#include <cstdint>
#include <map>

#include "host/net/records.h"
#include "host/ui/geometry.h"

struct CityLayoutRecord {
  bool isUse = false;                    // the real city stands like this
  std::map<std::int64_t, Point> detail;  // building ID to its position
};

struct CityLayoutData {
  // What the return to the main city does next: open the list again, or put the layout in use.
  bool openCityLayoutView = false, useCityLayout = false;
  std::map<int, CityLayoutRecord> mapData;       // by layout ID
  std::map<int, CityLayoutRecord> mapDataCache;  // as last listed or saved, to tell changes
  int curCityLayoutId = 1;
  int viewState = 1;                                               // of the editor: 1 normal, 2 removing
  std::map<std::int64_t, TRBBuilding> allBuilding, storeBuilding;  // what may be placed, and what isn't
};

extern CityLayoutData gCityLayoyutData;

void ClearCityLayoyutData();
bool IsCityLayoutScene();
