// The map's window. Most of the map is in its parts, each with a state of its own:
//
//   stage.h        places, the detail levels of the zoom, nodes that are used again
//   units.h        units: who stands where, and what each looks like
//   overlays.h     what hangs over them, and the alliance's marks
//   marches.h      marches, the selected one, battles; march_look.h: what one march looks like
//   decorations.h  what stands there for good
//   borders.h      territories
//
// The window itself connects them with the server, the camera and the finger:
//
//   window_620_slg_union_map.cpp  building, opening, leaving
//   events.cpp                    from event to function
//   frame.cpp                     what each frame does
//   streaming.cpp                 the view that the server is asked for
//   camera.cpp                    the camera, and what the HUD learns of it
//   picking.cpp                   taps
//   placement.cpp                 moving the city, placing a boss
//
// Only this folder includes these headers; helpers of one file are free functions there.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/slg/map_messages.h"
#include "game/slg/windows/map/borders.h"
#include "game/slg/windows/map/decorations.h"
#include "game/slg/windows/map/map_object.h"
#include "game/slg/windows/map/marches.h"
#include "game/slg/windows/map/overlays.h"
#include "game/slg/windows/map/stage.h"
#include "game/slg/windows/map/units.h"
#include "game/slg/windows/window_620_slg_union_map.h"

// The preview of an object that the player places: the player's own city, or a boss.
struct PlacementPreview {
  const bool isBoss;
  Ref<Node> anim;
  bool isDragged = false;
  bool isMove = false;  // all tiles below it are free

  bool IsUp() const { return anim && anim->isVisible(); }
};

class WindowSLGUnionMap final : public SLGUnionMapView {
  // The parts share these, and refer to each other: keep the order.
  MapTiles spawnPoolObjTile;   // who stands where
  MapById<MapObject> unitMap;  // by unit; MapUnits makes and removes them, the others only read

 public:
  MapStage stage;
  MapDecorations decorations{stage, spawnPoolObjTile};
  MapBorders borders{stage};
  MapOverlays overlays{stage, unitMap};
  MapMarches marches{stage, unitMap, overlays.GetPlates()};
  MapUnits units{stage, spawnPoolObjTile, unitMap, overlays, marches};

  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;

  void UpdateMarchSelect(std::int64_t marchId) override { marches.UpdateMarchSelect(marchId); }
  Point TileToScreen(const Point& tile) const override { return stage.TileToScreen(tile); }
  std::vector<ShownMapObject> GetShownObjects() const override;

  // ---- The camera (camera.cpp) ----

  void MoveCameraToPos(double tileX, double tileY, double time = 0, std::optional<double> scale = {});
  void SendCamera(double tileX, double tileY, double time = 0,
                  std::optional<double> scale = {});  // the same, but goes on following a selected march
  Point m_posBase;                                    // the tile that it was sent to last

  // ---- What the player places (placement.cpp) ----

  PlacementPreview moveCity{.isBoss = false}, moveBoss{.isBoss = true};
  void HideMoveCityAnim();
  void HideMoveBossAnim();
  bool IsTileFree(int x, int y) const;

 private:
  Ref<const SLGMapLayout> layout;
  bool quitSLG = false;  // the map has been taken down

  void UpdateUI();
  void OpenFreeMove();
  void CheckCapitalFreeMoveCity();
  void UpdateChatView();
  void UpdateTileLayerVisible();
  void ClearAllObject();

  // ---- Events and frames ----

  std::optional<std::int64_t> cameraScale;  // of the last change, in hundredths
  std::optional<TilePoint> troopTilePos;    // whose tip opens once the units there have come
  Ref<Node> guildAnim;                      // the arrow at what was searched
  double curAreaTime = 0.5;                 // seconds since the last view
  std::int64_t deltaTime = 0;               // the second in which counting frames began; 0: not begun
  int deltaCount = 0, fpsCount = 0;         // frames of this sample, slow samples in a row
  double maxFps = 0, maxLimitTime = 0;
  std::int64_t lastUpdateTime = 0;  // ms, of the half-second's work

  // events.cpp
  void UpdateCamera();  // the camera has moved or zoomed
  void MoveCameraToTroop();
  void UpdateRadarTasks();
  void ShowSearchGuildAnim(const TilePoint& pos);

  // frame.cpp
  void OnUpdate(double delta);
  void WatchFrameRate();  // offers the simple display when the device falls behind
  void FollowSelectedMarch();

  // camera.cpp
  void MoveCameraToSelfPos();
  void RestoreSavedCameraPosition();
  void UpdateSelfCityDistance();
  void UpdateMiniMap();

  // ---- Views (streaming.cpp) ----

  std::optional<SLGViewArea> viewArea;  // the latest view, until the server is asked for it
  bool isHvChange = false;              // the level has changed, and no view has come since

  void AddViewArea();
  void UpdateChangeView();
  void UpdateSLGChangeViewChunked(const SLGViewArea& requestView, bool isNewLevel);
  void ShowTroopPlace();

  // ---- The finger ----

  std::optional<TilePoint> floorScenePos;  // the tile tapped last
  Ref<Node> selectTilePos;                 // the marker of an empty tile

  // picking.cpp
  void SceneClick(const Point& posClick);
  void SceneClick(const TilePoint& tile);
  void CleanUp();  // what the last tap has started
  void MarkTile(const TilePoint& tile);

  // placement.cpp
  void PrepareMoveCity();
  void PrepareBossCity();
};
