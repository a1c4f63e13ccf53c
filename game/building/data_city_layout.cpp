/*
 * Keeps the saved layouts in gCityLayoyutData and carries positions between the server, the scene
 * and the host's building records. The functions for positions, saving and using work on the
 * layout named by curCityLayoutId, so that ID must be right before they are called. mapData is the
 * working copy; mapDataCache is what isCityLayoutMapChange compares it with, and is refreshed when
 * a list arrives, a save is answered or a layout is copied. Requests store their result before
 * they run the callback, and longer sequences are chained through those callbacks.
 */
#include "game/building/data_city_layout.h"

#include <algorithm>
#include <exception>
#include <filesystem>
#include <utility>

#include "game/building/building_messages.h"
#include "game/building/data_building.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/record_list.h"
#include "game/common/while_here.h"
#include "game/corps/data_corps.h"
#include "game/guide/scenes.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/files.h"
#include "host/net/network.h"
#include "host/scene.h"

CityLayoutData gCityLayoyutData;

namespace {

// Attack barracks are left out even when the host calls them movable.
bool IsMovable(const SceneObject& object) {
  return object.IsCanBeMove() && object.GetObjectType() != ENUM_OBJECT_TYPE::OBJECT_ATTACK_BARRACKS;
}

// The alliance's headquarters can be placed once they are no longer a ruin.
bool StandArmyGroup() {
  // Without a running game or the object in it the answer is false, so the army group can't be
  // placed then.
  const Ref<SceneGame> game = GetCurGame();
  const Ref<SceneObject> object =
      game ? game->GetObjectByObjType(ENUM_OBJECT_TYPE::OBJECT_BUILDING_ARMYGROUP) : Ref<SceneObject>();
  return object && object->GetCurArmyGroupState() != kRuinedHeadquarters;
}

// Goes through the scene's buildings, not the layout's, so an entry whose building isn't in the
// scene has no effect. The new position goes to both the host's record and the scene object, which
// would otherwise disagree.
void MoveBuildings() {
  for (const auto& [id, object] : getAllSceneBuilding()) {
    const auto position = searchSceneObjectPosById(id);
    auto building = getTRBBuildingByObj(object);
    if (!position || !building) continue;
    building->x = position->x;
    building->y = position->y;
    UpdateBuilding(*building);
    object->SetOrigin(*position);
  }
}

// Saves a picture of a layout. When it can't be written, the layout works all the same.
template <class Function> void TryPicture(Function function) {
  try {
    function();
  } catch (const std::exception& error) {
    logger.info("no picture of the city: %s", error.what());
  }
}

}  // namespace

// Besides emptying the maps, this sets the current layout and the editor's state back to 1 and
// drops the cached list of buildings.
void ClearCityLayoyutData() { gCityLayoyutData = {}; }

bool IsCityLayoutScene() { return GetCurSceneType() == SCENE_TYPE::SCENE_CITY_LAYOUT; }

// ---- The way in and out ----

void gotoOpenCityLayout() {
  RequestGetAllCityLayout(WhileHere([] {
    // The reply has already set curCityLayoutId to the layout in use, so the picture is filed
    // under the right one, and it is taken before the list opens.
    if (!gCityLayoyutData.mapData.empty()) {
      CreateCityLayoutPNG();
      OpenWindow(kCityLayoutsWindow);
      return;
    }
    // Must come before the save, which sends the positions held in mapData. With no layouts on the
    // server, curCityLayoutId keeps its value, which is 1 in fresh data.
    updateSceneObjectPos();
    // Saved first and put to use from the reply, so that the server knows the layout by the time
    // it is asked to use it.
    RequestSaveCityLayout([takePicture = WhileHere(CreateCityLayoutPNG)] {
      takePicture();
      RequestUseCityLayout([] { OpenWindow(kCityLayoutsWindow); });
    });
  }));
}

void GoBackMainSceneCity() {
  // std::exchange clears each flag as it is read, so that coming back a second time doesn't repeat
  // the action. Both may be set; the window is then opened before the request goes out.
  if (std::exchange(gCityLayoyutData.openCityLayoutView, false)) OpenWindow(kCityLayoutsWindow);
  if (std::exchange(gCityLayoyutData.useCityLayout, false)) UseAndRefreshCityLayout();
}

void UseAndRefreshCityLayout(std::function<void()> callBack) {
  RequestUseCityLayout([callBack = std::move(callBack)] {
    // The city isn't touched until the server has answered.
    MoveBuildings();
    // RequestUseCityLayout only sets the mark on the new layout; this loop also takes it from the
    // others, so that one at most carries it.
    for (auto& [id, layout] : gCityLayoyutData.mapData) layout.isUse = id == gCityLayoyutData.curCityLayoutId;
    if (callBack) callBack();
  });
}

// ---- Layouts ----

void updateCityLayoutMapData(const CityLayoutsReply& resp) {
  // Replaces all layouts, so edits that weren't saved are lost.
  gCityLayoyutData.mapData = resp.mapData;
  for (const auto& [id, layout] : resp.mapData) {
    // If no layout is marked, the current ID stays; if several are, the highest ID wins, as the
    // map is in ascending order.
    if (layout.isUse) gCityLayoyutData.curCityLayoutId = id;
  }
  updateCityLayoutMapDataCache();
}

// Takes over all layouts, not just the current one.
void updateCityLayoutMapDataCache() { gCityLayoyutData.mapDataCache = gCityLayoyutData.mapData; }

CityLayoutRecord getCityLayoutById(int layoutId) { return FindRecord(gCityLayoyutData.mapData, layoutId); }

void CopyCityLayoutData(int curId, int toId) {
  gCityLayoyutData.mapData[toId].detail = getCityLayoutById(curId).detail;
  updateCityLayoutMapDataCache();
  CopyCityLayoutPNG(curId, toId);
}

bool isCityLayoutMapChange() {
  const int id = gCityLayoyutData.curCityLayoutId;
  const auto now = getCityLayoutById(id).detail;
  // Walks the cached positions and looks each up in the present ones. With building 5 cached at
  // (1,1), having it at (2,1) or not at all counts as a change; an extra building 6 is never
  // looked at. An empty cache means no change.
  return std::ranges::any_of(FindRecord(gCityLayoyutData.mapDataCache, id).detail, [&](const auto& building) {
    const auto place = now.find(building.first);
    return place == now.end() || place->second != building.second;
  });
}

// ---- Positions in the current layout ----

std::map<std::int64_t, Point>& getAllSceneBuildingData() {
  // Creates an empty layout when the current one doesn't exist, so even a lookup can add an entry
  // to mapData. The reference doesn't survive clearing the data, so don't keep it across a
  // request.
  return gCityLayoyutData.mapData[gCityLayoyutData.curCityLayoutId].detail;
}

std::optional<Point> searchSceneObjectPosById(std::int64_t buildId) {
  const auto& positions = getAllSceneBuildingData();
  const auto found = positions.find(buildId);
  return found == positions.end() ? std::nullopt : std::optional(found->second);
}

void updateSceneObjectPos() {
  auto& positions = getAllSceneBuildingData();
  // Cleared first, or buildings that have left the scene would keep their old positions.
  positions.clear();
  for (const auto& [id, object] : getAllSceneBuilding()) positions[id] = object->GetOrigin();
}

// ---- Buildings ----

std::optional<TRBBuilding> getTRBBuildingByObj(const Ref<SceneObject>& obj) {
  return MessageCodec::Decode<TRBBuilding>(obj->GetObjectData());
}

// Decodes every movable building's record to learn its ID, and does so on each call; keep the
// result instead of asking in a loop. Objects without a readable record or an ID are left out.
std::map<std::int64_t, Ref<SceneObject>> getAllSceneBuilding() {
  std::map<std::int64_t, Ref<SceneObject>> buildings;
  const Ref<SceneGame> game = GetCurGame();
  if (!game) return buildings;
  constexpr int kBuildings = 1;
  for (const auto& object : game->GetObjectList(kBuildings)) {
    if (!IsMovable(*object)) continue;
    const auto building = getTRBBuildingByObj(object);
    if (building && building->id) buildings[*building->id] = object;
  }
  return buildings;
}

bool getCanLayoutBuilding(const TRBBuilding& building) {
  using namespace ENUM_BUILDING_MODEL_ID;
  const std::int64_t model = building.modelId.value_or(0);
  const Ref<ConfigRow> row = DataBuilding.GetSelfBuildingDataByGroupID(model, building.level.value_or(0));
  const std::int64_t kind = row ? row->intValue("sub_type") : 0;
  if (kind == ENUM_BUILDING_SUBTYPE::EBS_REMOVABLE || kind == ENUM_BUILDING_SUBTYPE::EBS_SHOW_IN_GUIDE) return false;
  // The barracks models are refused here as IsMovable refuses barracks in the scene. The army
  // group's answer depends on the scene at the moment of the call.
  switch (model) {
    case BUILDING_MODEL_ID_AttackArmy:
    case BUILDING_MODEL_ID_HeroAttackArmy:
    case BUILDING_MODEL_ID_EMPLOYATTACKBARRCK: return false;
    case BUILDING_MODEL_ID_ArmyGroup: return StandArmyGroup();
    default: return true;
  }
}

const std::map<std::int64_t, TRBBuilding>& getAllBuildingData() {
  auto& buildings = gCityLayoyutData.allBuilding;
  // Filled once, then returned unchanged until something empties allBuilding, as
  // ClearCityLayoyutData does. An empty result isn't kept: the next call asks the host again.
  if (!buildings.empty()) return buildings;
  const auto list = MessageCodec::Decode<TRBBuildingList>(GameScriptDataCenter.GetAllBuildings());
  for (const TRBBuilding& building : list.value_or(TRBBuildingList()).allBuildings) {
    if (building.id && getCanLayoutBuilding(building)) buildings[*building.id] = building;
  }
  return buildings;
}

void updateStoreBuilding() {
  auto& store = gCityLayoyutData.storeBuilding;
  // A copy, so that the erasing below leaves allBuilding whole.
  store = getAllBuildingData();
  std::erase_if(store, [](const auto& entry) { return searchSceneObjectPosById(entry.first).has_value(); });
}

std::vector<StoreBuilding> getAllStoreBuilding() {
  updateStoreBuilding();
  std::map<std::pair<std::int64_t, int>, StoreBuilding> groups;
  for (const auto& [id, building] : gCityLayoyutData.storeBuilding) {
    StoreBuilding& group = groups[{building.modelId.value_or(0), building.level.value_or(0)}];
    // True only for the first of a group. Buildings 11, 12 and 15 of the same model and level
    // become one entry with a count of 3 and the record of 11, since IDs come in ascending order.
    if (group.count++ == 0) group.buildData = building;
  }
  std::vector<StoreBuilding> list;
  for (auto& [kind, group] : groups) list.push_back(std::move(group));
  return list;
}

// ---- Pictures ----

std::string getCityLayoutTexture(int layoutId) {
  // The player's ID keeps accounts on one device apart: player 42 and layout 3 give
  // "cityTexture_42_3.png".
  return "cityTexture_" + ToText(DataPlayer.GetPlayerID().value_or(0)) + "_" + ToText(layoutId) + ".png";
}

void CreateCityLayoutPNG() {
  constexpr Size kSize{188, 132};
  TryPicture([=] {
    if (const Ref<Scene> scene = SceneManager.GetCurScene()) {
      scene->TakeScreenshot(getCityLayoutTexture(gCityLayoyutData.curCityLayoutId), kSize);
    }
  });
}

void CopyCityLayoutPNG(int curId, int toId) {
  TryPicture([=] {
    const auto from = host::WritablePath() / getCityLayoutTexture(curId);
    // Without a source picture the target keeps the one it has.
    if (curId == toId || !std::filesystem::exists(from)) return;
    host::WriteFile(host::WritablePath() / getCityLayoutTexture(toId), host::ReadFile(from));
  });
}

// ---- Requests ----

void RequestGetAllCityLayout(std::function<void()> callback) {
  SendRequest(CityLayoutsRequest{}, [callback = std::move(callback)](const CityLayoutsReply& reply) {
    updateCityLayoutMapData(reply);
    if (callback) callback();
  });
}

void RequestSaveCityLayout(std::function<void()> callback) {
  SendRequest(SaveCityLayoutRequest{gCityLayoyutData.curCityLayoutId, getAllSceneBuildingData()},
              [callback = std::move(callback)](const EmptyReply&) {
                // Refreshed only on the reply, so until then the edits still count as changes.
                updateCityLayoutMapDataCache();
                if (callback) callback();
              });
}

void RequestUseCityLayout(std::function<void()> callback) {
  // Remembered at sending, so that the reply marks this layout even if another has become current
  // meanwhile.
  const int layoutId = gCityLayoyutData.curCityLayoutId;
  SendRequest(UseCityLayoutRequest{layoutId}, [layoutId, callback = std::move(callback)](const EmptyReply&) {
    // Looked up with find, not [], so that a layout gone from the map in the meantime isn't
    // created again.
    const auto layout = gCityLayoyutData.mapData.find(layoutId);
    if (layout != gCityLayoyutData.mapData.end()) layout->second.isUse = true;
    if (callback) callback();
  });
}
