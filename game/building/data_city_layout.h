// City layouts: saved arrangements of the player's buildings. One of them is in use in the real city; all can be edited
// in a separate scene.
//
// Positions reach the server only when a layout is saved.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "host/net/records.h"
#include "host/ref.h"
#include "host/ui/geometry.h"

class SceneObject;

inline constexpr int kCityLayoutsWindow = 983;  // their list; takes nothing

struct CityLayoutRecord {
  bool isUse = false;                    // the real city stands like this
  std::map<std::int64_t, Point> detail;  // building ID to its position
};

struct CityLayoutData {
  // What to do on returning to the main city: open the list again, or apply the layout.
  bool openCityLayoutView = false, useCityLayout = false;
  std::map<int, CityLayoutRecord> mapData;       // by layout ID
  std::map<int, CityLayoutRecord> mapDataCache;  // as last listed or saved, to detect changes
  int curCityLayoutId = 1;
  int viewState = 1;                                               // of the editor: 1 normal, 2 removing
  std::map<std::int64_t, TRBBuilding> allBuilding, storeBuilding;  // what may be placed, and what isn't
};

extern CityLayoutData gCityLayoyutData;

struct CityLayoutsReply;

void ClearCityLayoyutData();
bool IsCityLayoutScene();

// ---- The way in and out ----

void gotoOpenCityLayout();   // opens the list of layouts; if there is none yet, first saves the city as one
void GoBackMainSceneCity();  // does what the layout screens have left to do
// Moves the city's buildings according to the current layout. Buildings that aren't in it stay where they are.
void UseAndRefreshCityLayout(std::function<void()> callBack = {});

// ---- Layouts ----

void updateCityLayoutMapData(const CityLayoutsReply& resp);
void updateCityLayoutMapDataCache();
CityLayoutRecord getCityLayoutById(int layoutId);  // an empty one when there is none

// ---- Positions in the current layout ----

std::map<std::int64_t, Point>& getAllSceneBuildingData();
std::optional<Point> searchSceneObjectPosById(std::int64_t buildId);
void updateSceneObjectPos();  // takes them from the scene

// ---- Buildings ----

std::optional<TRBBuilding> getTRBBuildingByObj(const Ref<SceneObject>& obj);
std::map<std::int64_t, Ref<SceneObject>> getAllSceneBuilding();  // those that can be moved, by building ID

// ---- Pictures, in the writable path ----

std::string getCityLayoutTexture(int layoutId);  // the file's name
void CreateCityLayoutPNG();                      // of the current layout, from the scene

// ---- Requests ----

void RequestGetAllCityLayout(std::function<void()> callback = {});
// The current layout.
void RequestSaveCityLayout(std::function<void()> callback = {});
void RequestUseCityLayout(std::function<void()> callback = {});

// ---- Given by the game's interfaces; nothing here calls them yet ----

void CopyCityLayoutData(int curId, int toId);  // with its picture; the target's mark of use stays
void CopyCityLayoutPNG(int curId, int toId);   // the picture alone; nothing happens without one
bool isCityLayoutMapChange();                  // a building was moved or taken out; an added one doesn't count

bool getCanLayoutBuilding(const TRBBuilding& building);
const std::map<std::int64_t, TRBBuilding>& getAllBuildingData();
void updateStoreBuilding();

struct StoreBuilding {
  TRBBuilding buildData;  // the first of its model and level
  int count = 0;
};
std::vector<StoreBuilding> getAllStoreBuilding();  // by model and level
