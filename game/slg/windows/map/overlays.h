// What hangs over the units' objects: plates, countdowns, shields and marks, at most one of each kind per unit.
//
//   overlays.cpp          the kinds, and how each comes and goes; the alliance's marks
//   name_plates.cpp       ordinary objects, the rally point
//   kvk_overlays.cpp      buildings of several servers' maps
//   capital_overlays.cpp  buildings of the capital's map
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/slg/windows/map/map_object.h"
#include "game/slg/windows/map/stage.h"

// A table in overlays.cpp describes the kinds.
enum class Overlay {
  unitMapName,
  resourceSign,      // who gathers there
  unitTimeStateMap,  // the countdown of a building of several servers' maps
  unitMapSecondName,
  unitMapCapitalBuildingProtectTime,
  unitMapCapitalBuildingNPC,
  unitMapCapitalBuildingDeclareWarIcon,
  unitMapCapitalBuildingGarrsionNum,
  unitMapCapitalBuildingAbandonTime,
  unitMapCapitalBuildingOccupiedTime,
  unitMapCapitalBuildingDeclareWarWord,
  unitMapCapitalBuildingShieldEff,
  unitMapCityCover,
  unitMapCityCoverTimer,
  radarUnitMark,
  selfPlayerHead,  // the player's own city from afar
  unitFlag,        // the alliance's marks
  kCount,
};

// A label that counts down, written twice a second.
struct MapCountdown {
  Ref<Node> timeLabel;
  std::string strKey;
  std::vector<std::string> param;  // what the text takes before the time
  double endTime = 0;              // seconds
};

class MapOverlays {
 public:
  MapOverlays(MapStage& stage, const MapById<MapObject>& unitMap) : stage(stage), unitMap(unitMap) {}

  void ShowAll(const MapObject& object);     // brings all that hangs over it up to date
  void RemoveOverlays(std::int64_t unitId);  // all that leave the map with their unit
  Ref<Node> FindOverlay(Overlay kind, std::int64_t unitId) const;
  std::vector<Ref<Node>> GetLabels(std::int64_t unitId) const;
  const MapById<Ref<Node>>& GetPlates() const { return GetOverlays(Overlay::unitMapName); }
  void UpdateMapTimers(std::int64_t serverTime);
  void UpdateScale();  // with the zoom
  void UpdateSelfNameBoardSkin();

  // ---- The alliance's marks ----

  void UpdateUnitFlag();
  void AddOneObjectFalg(const Ref<SLGFlag>& flagData);
  void UpdateAssembleTip();

 private:
  // Handles every overlay. It is removed when it isn't wanted, or its object isn't shown in full. Otherwise it is
  // created if necessary, placed over the object, and passed on to be filled.
  Ref<Node> ShowOverlay(Overlay kind, const MapObject& object, bool isWanted = true);
  void RemoveOverlay(Overlay kind, std::int64_t unitId);
  MapById<Ref<Node>>& GetOverlays(Overlay kind) { return overlays[static_cast<std::size_t>(kind)]; }
  const MapById<Ref<Node>>& GetOverlays(Overlay kind) const { return overlays[static_cast<std::size_t>(kind)]; }
  Ref<Node> PopPoolObject(std::string_view objType);  // of the kinds that are no units
  void ClearCoverTimer(std::int64_t unitId);          // and removes the city's shield
  void UpdateBuildingFlagScale();
  void UpdateAssembleScale();
  void UpdateSelfPlayerScale();
  void ScaleOverlays(const MapById<Ref<Node>>& nodes) const;

  // name_plates.cpp
  void AddOneObjectText(const MapObject& object);
  void UpdateCityCover(const MapObject& object);
  void UpdateRadarMark(const MapObject& object);
  void UpdateUnitResourceState(const MapObject& object);
  void UpdateScalePlayerHead(const MapObject& object);

  // kvk_overlays.cpp
  void ShowKVKBuildingText(const MapObject& object);  // the plate
  void UpdateKVKFlagTimeState(const MapObject& object);
  void UpdateKVKBuildingTime(std::int64_t unitId);

  // capital_overlays.cpp
  void ShowCapitalBuildingText(const MapObject& object);  // the plate
  void UpdateOccupiedCapitalBuildingName(const MapObject& object);
  void UpdateCapitalBuildingProtectTime(const MapObject& object);
  void UpdateCapitalBuildingProtectTimeText(std::int64_t unitId);
  void UpdateCapitalBuildingNPC(const MapObject& object);
  void UpdateCapitalBuildingDeclareWarIcon(const MapObject& object);
  void UpdateCapitalBuildingGarrsionNum(const MapObject& object);
  void UpdateCapitalBuildingAbandonTime(const MapObject& object);
  void UpdateCapitalBuildingAbandonTimeText(std::int64_t unitId);
  void UpdateCapitalBuildingOccupiedTime(const MapObject& object);
  void UpdateCapitalBuildingOccupiedTimeProgress(std::int64_t unitId);
  void UpdateCapitalBuildingDeclareWarWord(const MapObject& object);
  void UpdateCapitalBuildingShieldEff(const MapObject& object);
  Ref<SLGBuilding> FindBuilding(std::int64_t unitId) const;

  MapStage& stage;
  const MapById<MapObject>& unitMap;
  std::array<MapById<Ref<Node>>, static_cast<std::size_t>(Overlay::kCount)> overlays;  // by unit
  std::map<std::int64_t, MapCountdown> bossTimeTxt, cityCoverTimerText;                // by unit
  Ref<Node> unitMapAssembleTip;                                                        // the alliance's rally point
  std::uint32_t plainStateColor = 0;  // of the text on a contested building's plate, as the layout has it
};
