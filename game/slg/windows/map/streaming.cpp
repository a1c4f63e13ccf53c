// The part of the map that the player looks at: what the server is asked for, and how its answer is used.
#include <algorithm>

#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/slg/enums.h"
#include "game/slg/march_way.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/map/slg_map.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

constexpr int kChunk = 10;  // tiles

bool IsContested(const SLGUnitData& unit) {
  return unit.kvkAlliBase || unit.kvkFlag || unit.kvkDoor || unit.kvkFront || unit.kvkThrone || unit.capitalBuilding ||
         unit.capitalCenter;
}

// Whether its looks change with time: a shield only disappears.
bool IsTimed(const SLGUnitData& unit) {
  if (unit.city) return unit.city->protecting && unit.city->protecting->EndSecond() < ServerSeconds();
  for (const auto* monster : {&unit.monster, &unit.assembleMonster, &unit.placementBoss, &unit.rebelsBoss}) {
    if (*monster) return (*monster)->lifetime.has_value();
  }
  return false;
}

// Whether the record of the unit's player has been replaced.
bool HasOtherOwner(const MapObject& object) {
  const std::int64_t ownerId = GetSLGUnitOwnerId(*object.unit);
  if (ownerId == 0) return false;
  const auto owner = gSLGData.player.find(ownerId);
  return owner != gSLGData.player.end() && owner->second != object.owner;
}

// Bars took the place of its plate, and it isn't under attack any more.
bool LacksPlate(const WindowSLGUnionMap& window, const SLGUnitData& unit) {
  if (!window.battleHead.contains(unit.id)) return false;  // cheaper than its plate, and most units have none
  if (unit.battling && window.marchMap.contains({unit.battling->objId})) return false;
  const Ref<Node> plate = window.FindOverlay(Overlay::unitMapName, unit.id);
  return plate && !plate->isVisible();
}

// Whether the unit may look different by now. Every view checks this for all visible units, though few have changed.
bool IsStale(const MapObject& object, const SLGUnitData& unit) {
  return object.unit.get() != &unit || IsContested(unit) || IsTimed(unit) || HasOtherOwner(object);
}

void SetPlace(const Ref<Node>& node, const Point& place, int down) {
  node->setPosition(place);
  if (down != 0) node->setLocalZOrder(node->getLocalZOrder() + down);
}

}  // namespace

// ---- The view ----

void WindowSLGUnionMap::AddViewArea() {
  const auto [width, height] = GetScreenSize();
  viewArea = {ScreenToTilePos({0, 0}), ScreenToTilePos({0, height}), ScreenToTilePos({width, height}),
              ScreenToTilePos({width, 0})};
}

void WindowSLGUnionMap::UpdateChangeView() {
  if (!viewArea || quitSLG) return;
  SLGViewArea view = *viewArea;
  viewArea.reset();
  view.p1.y = std::min(view.p1.y, TileNum);
  view.p2.x = std::max(view.p2.x, 0);
  view.p3.y = std::max(view.p3.y, 0);
  view.p4.x = std::min(view.p4.x, TileNum);
  isHvChange = CheckMapViewIdx() || isHvChange;
  RequestSLGChangeView(view, mapViewIdx,
                       WhileOpen([this, view] { UpdateSLGChangeViewChunked(view, std::exchange(isHvChange, false)); }));
}

void WindowSLGUnionMap::UpdateSLGChangeViewChunked(const SLGViewArea& requestView, bool isNewLevel) {
  if (quitSLG) return;
  constexpr int kMargin = 2;  // tiles
  const auto& [p1, p2, p3, p4] = requestView;
  const auto first = [this](int tile) { return std::max(0, std::min(tile, TileNum) - kMargin) / kChunk; };
  const auto last = [this](int tile) { return std::min(TileNum, std::max(tile, 0) + kMargin) / kChunk; };
  const int left = first(std::min({p1.x, p2.x, p3.x, p4.x})), right = last(std::max({p1.x, p2.x, p3.x, p4.x}));
  const int top = first(std::min({p1.y, p2.y, p3.y, p4.y})), bottom = last(std::max({p1.y, p2.y, p3.y, p4.y}));
  const TileRect before = currentVisibleChunks, now{left, top, right - left + 1, bottom - top + 1};

  before.ForEach([&](int x, int y) {
    if (now.Contains(x, y)) return;
    for (const int index : spatialChunks.At(x, y)) RemoveDecorationByPosKey(layout->decorationData[index].point);
  });
  const auto player = DataPlayer.GetPlayerID();
  showsBlockedTiles = PreferencesStore.getBoolForKey("SLG_Show_Block_Tile" + (player ? ToText(*player) : ""));
  if (isNewLevel) loadQueue.clear();
  now.ForEach([&](int x, int y) {
    const std::vector<int>& chunk = spatialChunks.At(x, y);
    if (isNewLevel) {
      for (const int index : chunk) CreateOrUpdateOneDecoration(layout->decorationData[index]);
    } else if (!chunk.empty() && !before.Contains(x, y)) {
      loadQueue.push_back(chunk);
    }
  });
  currentVisibleChunks = now;

  if (gSLGData.isCapital) {  // the ground below the capital reaches far beyond its chunk
    constexpr TilePoint kGround{270, 270};
    const int ground = layout->decorationAt.At(kGround.x, kGround.y);
    if (ground != SLGMapLayout::kNoDecoration) loadQueue.push_front({ground});
  }
  UpdateMarchAnims();
  UpdateHeadVisible();
  UpdateMarchLines();
  UpdateObjectScale();
  UpdateMarchScale();
  ShowTroopPlace();
}

// Opens the tip of a place that was looked up, once the camera and the units have arrived there.
void WindowSLGUnionMap::ShowTroopPlace() {
  if (!troopTilePos || !currentVisibleChunks.Contains(troopTilePos->x / kChunk, troopTilePos->y / kChunk)) return;
  if (GetTileDistance(ScreenToTilePos(GetScreenCenter()), *troopTilePos) >= 2) return;
  SceneClick(*std::exchange(troopTilePos, {}));
}

// ---- The units in it ----

void WindowSLGUnionMap::RemoveUnitsPosCache(const std::vector<Ref<SLGUnitData>>& removePosUnits) {
  for (const Ref<SLGUnitData>& unit : removePosUnits) {
    if (unitMap.contains(unit->id) || preUnitMap.contains(unit->id)) DeleteOneObjTilePos(*unit);
  }
}

void WindowSLGUnionMap::UpdatePartUnits(const std::vector<Ref<SLGUnitData>>& updateUnits) {
  for (const Ref<SLGUnitData>& unit : updateUnits) AddPreObject(unit);
}

void WindowSLGUnionMap::CheckCurUnits() {
  std::vector<std::int64_t> shown;
  shown.reserve(unitMap.size());
  for (const auto& [id, object] : unitMap) shown.push_back(id);
  // After a change of alliance everything looks different, as at another level.
  const bool isOtherCorps = std::exchange(shownCorpsId, gCorpsData.corpsId) != gCorpsData.corpsId;
  for (const std::int64_t id : shown) {
    if (!gSLGData.checkCurUnitIdMap.contains(id)) {
      RemoveUnitByUnitId(id);
      continue;
    }
    const auto unit = gSLGData.unitMapCache.find(id);
    const auto object = unitMap.find(id);
    if (unit == gSLGData.unitMapCache.end() || object == unitMap.end()) continue;
    if (isOtherCorps || IsStale(object->second, *unit->second) || LacksPlate(*this, *unit->second) ||
        !KeepsItsLook(object->second)) {
      UpdateOneUnit2(unit->second);
      continue;
    }
    if (!spawnPoolObjTile.HoldsAll(object->second.claim)) {  // other units have taken its tiles meanwhile
      object->second.claim = UpdateOneObjTilePos(unit->second);
    }
    // Its attacker may have come since.
    if (unit->second->battling && !HasUnitBattleHead(object->second)) AddUnitBattleHead(*unit->second);
  }
  if (isOtherCorps) {
    hiddenUnits.clear();
    isUpdateEasyMode = true;  // who is an ally decides how a march looks, and from where it shows
    for (auto& [key, march] : marchMap) {
      if (key.role == MarchRole::March) RemoveAnim(std::exchange(march.tip, {}));  // the names' colours
    }
  }
  for (const std::int64_t id : gSLGData.checkCurUnitIdMap) {  // some were hidden, and aren't sent again
    if (unitMap.contains(id) || preUnitMap.contains(id)) continue;
    int& triedAt = hiddenUnits[id];  // once per level, because a damaged record would fail in each view
    if (std::exchange(triedAt, mapViewIdx) != mapViewIdx) AddPreObject(GetSLGUnitById(id));
  }
}

void WindowSLGUnionMap::UpdatePlayers() {
  std::vector<Ref<SLGUnitData>> changed;
  for (const auto& [unitId, object] : unitMap) {
    if (HasOtherOwner(object) && !preUnitMap.contains(unitId))
      changed.push_back(object.unit);  // otherwise a newer record is waiting
  }
  UpdatePartUnits(changed);
}

void WindowSLGUnionMap::RemoveUnitIds() {
  for (const std::int64_t id : std::vector(gSLGData.removedUnitIds)) RemoveUnitByUnitId(id);
}

// ---- One unit ----

void WindowSLGUnionMap::UpdateOneUnit2(Ref<SLGUnitData> unit) {
  if (!unit || unit->type.empty()) return;
  if (const auto found = unitMap.find(unit->id); found != unitMap.end()) {
    const bool isOtherOwner = HasOtherOwner(found->second);
    found->second.objType = unit->type;
    UpdateOneUnit(unit);
    AddUnitBattleHead(*unit);
    const auto updated = unitMap.find(unit->id);
    if (isOtherOwner && updated != unitMap.end()) UpdateOwnersLook(updated->second);
  } else {
    CreateOrUpdateOneObject(unit);
  }
  if (unit->battling) UpdateMarchBattle({unit->battling->objId});  // the march's target has appeared, or was redrawn
  if (const auto found = unitMap.find(unit->id); found != unitMap.end()) {
    found->second.owner = GetSLGPlayerById(GetSLGUnitOwnerId(*unit));
  }
}

void WindowSLGUnionMap::UpdateOneUnit(const Ref<SLGUnitData>& unit) {
  const auto found = unitMap.find(unit->id);
  if (found == unitMap.end()) return;
  MapObject& object = found->second;
  const int down = object.unit ? unit->point.y - object.unit->point.y : 0;  // units further down cover the others
  object.unit = unit;
  DeleteOneObjTilePos(*unit);
  const Point place = UnitToMapPos(*unit);
  SetPlace(object.node, place, down);

  const bool isMoving = gSLGData.isSelfMoveCity && GetSLGUnitOwnerId(*unit) == DataPlayer.GetPlayerID();
  const bool isOwnMove = isMoving && unit->type == SLGObjectType::city;
  if (isOwnMove) object.node->playAnimation("ui_build_down");
  if (unit->type == SLGObjectType::shadowCity) {
    if (isMoving) {
      object.node->playAnimation("placeholder");
    } else {
      object.node->playLoop("placeholder");
    }
  }
  if (const Ref<Node> plate = FindOverlay(Overlay::unitMapName, unit->id)) SetPlace(plate, place, down);
  object.claim = UpdateOneObjTilePos(unit);

  if (!IsSLGUnitBattling(*unit)) ClearBattleHead(unit->id);
  CreateOrUpdateOneObject(unit, isOwnMove || IsForceUpdateSLGUnit(unit->id));  // `object` may be gone now
  if (isOwnMove) gSLGData.isSelfMoveCity = false;
}

Point WindowSLGUnionMap::UnitToMapPos(const SLGUnitData& unit) const {
  constexpr std::string_view kLower[] = {
      SLGObjectType::assembleMonster, SLGObjectType::kvkAlliBase,   SLGObjectType::kvkFlag, SLGObjectType::kvkFront,
      SLGObjectType::capitalBuilding, SLGObjectType::capitalCenter, SLGObjectType::front,   SLGObjectType::alliFront};
  auto [position, block] = TileToMapPos(unit.point);
  if (std::ranges::find(kLower, unit.type) != std::end(kLower)) position.y -= block.height / 20;  // half a tile
  return position;
}

// ---- Who gathers at a resource point ----

void WindowSLGUnionMap::UpdateUnitResourceState(const MapObject& object) {
  if (!object.unit->resource) return;
  const auto& occupier = object.unit->resource->occupier;
  const Ref<Node> bubble = ShowOverlay(Overlay::resourceSign, object, occupier.has_value());
  if (!bubble) return;
  constexpr const char* kSkins[] = {"green", "blue", "red"};
  bubble->setSkin(kSkins[GetTargetState(GetSLGPlayerById(occupier->pid)) - 1]);
}
