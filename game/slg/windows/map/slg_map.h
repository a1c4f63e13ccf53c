// The map window's class, whose functions are spread over several files. Each group below lists its state, and then its
// functions under the name of their file. Only this folder includes this header; helpers of one file are free functions
// there.
//
//   window_620_slg_union_map.cpp  building, opening, leaving
//   coordinates.cpp               tiles, places and screen
//   camera.cpp                    the camera, and what the HUD learns of it
//   events.cpp                    from event to function
//   frame.cpp                     what each frame does
//   streaming.cpp                 views and units
//   occupancy.cpp                 who stands on which tile
//   decorations.cpp               what stands there for good
//   overlays.cpp                  nodes used again, overlays
//   detail_levels.cpp             what the zoom shows
//   objects.cpp                   units as objects
//   name_plates.cpp               plates, shields, rally point
//   kvk_overlays.cpp              buildings of several servers' maps
//   capital_overlays.cpp          buildings of the capital's map
//   borders.cpp                   territories
//   picking.cpp                   taps
//   placement.cpp                 moving the city, placing a boss
//   march_motion.cpp              where marches are
//   march_look.cpp                what they look like
//   march_battle.cpp              selection and battles
//
// An object is made when its unit comes into view, and refreshed if it may look different. Nodes that leave the map are
// parked under the file that they show, and come back unchanged: after taking one, reset it or set up all of it.
#pragma once

#include <array>
#include <boost/unordered/unordered_flat_map.hpp>
#include <boost/unordered_map.hpp>
#include <compare>
#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/slg/data_slg.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/map_messages.h"
#include "game/slg/tile_grid.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "host/config_table.h"
#include "host/ui/tiled_map.h"

struct RadarTaskRecord;

// ---- What the map holds ----

// A unit as the map shows it. References to it are valid until another one is created.
struct MapObject {
  Ref<Node> node;
  std::string objType;            // of SLGObjectType
  int mapViewIdx = 0;             // the detail level that it was dressed for
  std::string viewParam;          // "default" shows all of it, otherwise a file in its place; some kinds have no levels
  double initScale = 1;           // at "default"
  TileClaim claim;                // on the tiles of its footprint
  Ref<SLGUnitData> unit;          // the records that it was dressed from: it is stale when newer ones are held
  Ref<PlayerSimpleRecord> owner;  // kept by UpdateOneUnit2

  bool IsWhole() const { return viewParam == "default"; }
};

// What hangs over objects, at most one of each kind per unit. A table in overlays.cpp describes the kinds.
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

struct DecorationObject {
  Ref<Node> node;
  int mapViewIdx = 0;
};

// How a kind of decoration shows at a detail level.
struct DecorationLook {
  int mapViewIdx = 0;
  int sameAs = 0;  // another level that shows the same file
  bool isHidden = false;
  bool makesRoom = false;     // for what stands there already
  std::string file, skin;     // the skin, if the file has it
  std::optional<int> zOrder;  // empty: among the units
};

// A label that counts down, written twice a second.
struct MapCountdown {
  Ref<Node> timeLabel;
  std::string strKey;
  std::vector<std::string> param;  // what the text takes before the time
  double endTime = 0;              // seconds
};

// One march may be shown twice: an invasion's airplane flies on while its troops fight. The radar's airplanes have no
// march.
enum class MarchRole { March, Invade, Radar };
struct MarchKey {
  std::int64_t id = 0;  // of the march, or of the radar's task
  MarchRole role = MarchRole::March;
  friend auto operator<=>(const MarchKey&, const MarchKey&) = default;
  friend std::size_t hash_value(const MarchKey& key) {
    constexpr std::uint64_t kRoles = 3;
    return static_cast<std::uint64_t>(key.id) * kRoles + static_cast<std::uint64_t>(key.role);
  }
};

struct MarchObject {
  Ref<SLGMarchData> march;  // the record handled last; none for the radar's
  Ref<Node> anim, tip;
  std::vector<Ref<Node>> line;    // its route, a node a segment
  std::vector<Ref<Node>> bodies;  // what turns with the direction
  int mapViewIdx = 0;             // as of the anim, like MapObject's
  std::string viewParam;
  bool isDie = false;        // removed when its way ends
  bool isAttacking = false;  // its target is there, and the fight is shown
  // The anim's way: on the last leg, the same record and level would give it the move that it already has.
  Ref<SLGMarchData> moving;
  bool isOnLastLeg = false;
  double clockGap = 0;  // server time minus frame time when it set out, in seconds
};

// A piece of a march's way, between places on the map.
struct MarchRouteSegment {
  Point startPos, endPos;
  TilePoint tilePos;        // that it leads to
  double marchEndTime = 0;  // ms
  double curDis = 0;        // still to go
};

// The preview of an object that the player places: the player's own city, or a boss.
struct PlacementPreview {
  Ref<Node> anim;
  bool isDragged = false;
  bool isMove = false;  // all tiles below it are free
};

// The occupant of a tile: a unit, or a decoration that blocks it.
struct SLGTileHolder {
  Ref<SLGUnitData> unit;
  const SLGDecorationData* decoration = nullptr;  // of the window's layout
};

struct TilePlace {
  Point position;  // in the map's space
  Size block;      // the size of 10 by 10 tiles
};

class WindowSLGUnionMap final : public SLGUnionMapView {
 public:
  ~WindowSLGUnionMap() override;

  // ---- The map: its kind comes from the scene ----

  int sceneType = 0;
  int TileNum = 0;          // tiles a side
  Ref<TiledMap> map;        // hangs in `root`, with its middle at (0, 0); everything below hangs in it
  Ref<Node> selectTilePos;  // the marker of an empty tile
  Ref<Node> kvkAlliLineNode, lineNode, marchNode;
  Ref<const SLGMapLayout> layout;
  bool isInQuitSLG = false;  // the player is leaving: nothing new is created
  bool quitSLG = false;      // the map has been taken down

  // window_620_slg_union_map.cpp
  int OnGetWindowType() const override { return 620; }
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  void UpdateUI();
  void OpenFreeMove();
  void CheckCapitalFreeMoveCity();
  void UpdateUnitFlag();
  void UpdateChatView();
  void UpdateTileLayerVisible();
  void ClearAllObject();
  std::vector<ShownMapObject> GetShownObjects() const override;

  // coordinates.cpp
  TilePlace TileToMapPos(double posX, double posY, bool isFloat = false) const;
  TilePlace TileToMapPos(const TilePoint& tile) const { return TileToMapPos(tile.x, tile.y); }
  TilePoint ScreenToTilePos(const Point& screen) const;
  Point ScreenToTilePosFloat(const Point& screen) const;
  Point TileToScreen(const Point& tile) const override;
  int CheckTileXValid(int tileX, int offsetX = 0) const;
  int CheckTileYValid(int tileY, int offsetY = 0) const;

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
  bool OnDoEvent(const Event& event) override;
  void UpdateCamera();  // the camera has moved or zoomed
  void MoveCameraToTroop();
  void UpdateRadarTasks();
  void ShowSearchGuildAnim(const TilePoint& pos);

  // frame.cpp
  void OnUpdate(double delta);
  void WatchFrameRate();  // offers the simple display when the device falls behind
  void ShowPendingUnits();
  void UpdateSelectedMarch();  // its buttons and the camera go with it
  void UpdateMapTimers(std::int64_t serverTime);

  // ---- Camera ----

  Point m_posBase;  // the tile that it was sent to last

  // camera.cpp
  void MoveCameraToPos(double tileX, double tileY, double time = 0, std::optional<double> scale = {});
  void SendCamera(double tileX, double tileY, double time = 0,
                  std::optional<double> scale = {});  // the same, but goes on following a selected march
  void MoveCameraToSelfPos();
  void RestoreSavedCameraPosition();
  void UpdateSelfCityDistance();
  void UpdateMiniMap();
  void ClearSelectMarch();

  // ---- Views and units ----

  std::optional<SLGViewArea> viewArea;            // the latest view, until the server is asked for it
  bool isHvChange = false;                        // the level has changed, and no view has come since
  TileRect currentVisibleChunks;                  // counted in chunks
  MapById<MapObject> unitMap;                     // by unit
  MapById<Ref<SLGUnitData>> preUnitMap;           // units waiting to be shown; they already have their tiles
  TileOccupancy<SLGTileHolder> spawnPoolObjTile;  // who stands where
  std::int64_t shownCorpsId = 0;                  // the player's alliance when all units were last brought up to date
  MapById<int> hiddenUnits;                       // units without an object, with the detail level tried last

  // streaming.cpp
  void AddViewArea();
  void UpdateChangeView();
  void UpdateSLGChangeViewChunked(const SLGViewArea& requestView, bool isNewLevel);
  void ShowTroopPlace();
  void RemoveUnitsPosCache(const std::vector<Ref<SLGUnitData>>& removePosUnits);
  void UpdatePartUnits(const std::vector<Ref<SLGUnitData>>& updateUnits);
  void CheckCurUnits();
  void UpdatePlayers();  // of units whose owner has changed
  void RemoveUnitIds();
  void UpdateOneUnit2(Ref<SLGUnitData> unit);  // makes or refreshes its object
  void UpdateOneUnit(const Ref<SLGUnitData>& unit);
  void UpdateUnitResourceState(const MapObject& object);
  Point UnitToMapPos(const SLGUnitData& unit) const;  // where its object stands

  // occupancy.cpp
  TileClaim UpdateOneObjTilePos(const Ref<SLGUnitData>& unit);  // claims its footprint
  void DeleteOneObjTilePos(const SLGUnitData& unit);
  void DeleteOneObjTilePosByUnitId(std::int64_t unitId);
  void AddPreObject(const Ref<SLGUnitData>& unit);
  void DeletePreObject(const Ref<SLGUnitData>& unit);
  void RemoveUnitByUnitId(std::int64_t unitId);  // with all that is drawn for it
  void RemoveUnitObjByUnitId(std::int64_t unitId);

  // objects.cpp
  // Shows a unit at the present detail level, unless that hides it, or brings its object up to date.
  void CreateOrUpdateOneObject(const Ref<SLGUnitData>& unit, bool isForceUpdate = false);
  bool KeepsItsLook(MapObject& object) const;      // at the present detail level, if its unit hasn't changed
  void UpdateOwnersLook(const MapObject& object);  // of a city, when a newer record of its owner has come
  void UpdateScalePlayerHead(const MapObject& object);
  void UpdateKVKBuildingSkin(const MapObject& object);
  void UpdateSelfCastleSkin();
  void UpdateSelfNameBoardSkin();
  void UpdateNameBoardSkin(const Ref<Node>& plate, const PlayerSimpleRecord& player);

  // ---- Decorations: by their first tile, those of a chunk come and go together ----

  TileGrid<std::vector<int>> spatialChunks;  // a cell a chunk: indexes into the layout's decorations
  std::deque<std::vector<int>> loadQueue;    // lists of them that are still to be shown
  boost::unordered_flat_map<TilePoint, DecorationObject> decorationMap;
  MapById<DecorationLook> decorationLooks;  // by the decorations' IDs
  bool showsBlockedTiles = false;           // for developers, who switch it on in their menu

  // decorations.cpp
  void InitDecorationData();
  void BuildDecorationSpatialIndex();
  void OnMapFrameUpdate();
  const DecorationLook& GetDecorationLook(const SLGDecorationData& decoration);  // at the present level
  Ref<Node> CreateOrUpdateOneDecoration(const SLGDecorationData& decoration);
  void RemoveDecorationByPosKey(const TilePoint& anchor);
  void ShowBlockedTiles(const Ref<Node>& node, const SLGDecorationData& decoration) const;
  void UpdateBlockDecorationTilePos(const SLGDecorationData& decoration);

  // ---- Detail levels: rows of ct_slg_hv_setting ----

  int mapViewIdx = 1;
  Ref<ConfigRow> mapViewCfg, mapMaxViewCfg, mapMinViewCfg;  // of this level, the nearest and the farthest
  double scaledZoom = 0, scaledMarchZoom = 0;               // that objects and marches are scaled for

  // detail_levels.cpp
  bool CheckMapViewIdx();  // whether the level has changed
  void ScaleObject(const MapObject& object) const;
  void UpdateObjectScale();
  void ScaleMarch(const MarchObject& march) const;
  void UpdateMarchScale();
  void UpdateBuildingFlagScale();
  void UpdateAssembleScale();
  void UpdateSelfPlayerScale();

  // ---- Overlays ----

  std::array<MapById<Ref<Node>>, static_cast<std::size_t>(Overlay::kCount)> overlays;  // by unit
  boost::unordered_flat_map<std::string, std::vector<Ref<Node>>, host::TextHash, std::equal_to<>>
      aniFileCache;                                                      // parked nodes by file
  std::map<std::int64_t, MapCountdown> bossTimeTxt, cityCoverTimerText;  // by unit
  Ref<Node> unitMapAssembleTip;                                          // the alliance's rally point
  std::uint32_t plainStateColor = 0;  // of the text on a contested building's plate, as the layout has it

  // overlays.cpp
  Ref<Node> GetAnimByName(std::string_view fileName, bool isReset = false);  // or as it was when it was parked
  void RemoveAnim(const Ref<Node>& node);                                    // parks it; its actions stop
  void ClearAnimCache();
  void PrintAnimCache();
  Ref<Node> PopPoolObject(std::string_view objType);  // of the kinds that are no units
  MapById<Ref<Node>>& GetOverlays(Overlay kind) { return overlays[static_cast<std::size_t>(kind)]; }
  Ref<Node> FindOverlay(Overlay kind, std::int64_t unitId) const;
  // Handles every overlay. It is removed when it isn't wanted, or its object isn't shown in full. Otherwise it is
  // created if necessary, placed over the object, and passed on to be filled.
  Ref<Node> ShowOverlay(Overlay kind, const MapObject& object, bool isWanted = true);
  void RemoveOverlay(Overlay kind, std::int64_t unitId);
  void RemoveOverlays(std::int64_t unitId);  // all that leave the map with their unit
  void ClearBattleHead(std::int64_t objId);
  void ClearCoverTimer(std::int64_t unitId);  // and removes the city's shield
  void AddOneObjectFalg(const Ref<SLGFlag>& flagData);

  // name_plates.cpp
  void AddOneObjectText(const MapObject& object);
  void UpdateCityCover(const MapObject& object);
  void UpdateAssembleTip();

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

  // ---- Territories: their borders are drawn a chunk at a time ----

  std::map<std::int64_t, std::array<Ref<Node>, 12>> borderPieces;  // by chunk, in the order of the table in borders.cpp

  // borders.cpp
  void UpdateKVKAlliOccupyLine(const std::map<std::int64_t, std::int64_t>& chunkMap);  // from chunk to owner
  void UpdatePartKVKAlliOccupyLine();
  void UpdateOneTileOccupyLine(std::int64_t tileId, std::int64_t alliId);

  // ---- Taps, and what the player places ----

  std::optional<TilePoint> floorScenePos;  // the tile tapped last
  PlacementPreview moveCity, moveBoss;

  // picking.cpp
  void SceneClick(const Point& posClick);
  void SceneClick(const TilePoint& tile);

  // placement.cpp
  void PrepareMoveCity();
  void PrepareBossCity();
  void HideMoveCityAnim();
  void HideMoveBossAnim();

  // ---- Marches ----

  boost::unordered_map<MarchKey, MarchObject> marchMap;  // references to its objects last as long as these
  std::vector<Ref<Node>> parkedLines;                    // of marches that have gone
  std::map<std::pair<int, int>, bool> levelsOfMarches;   // what ShowsMarchesAsOn has found
  MapById<Ref<Node>> battleHead;                         // by march or unit
  bool isUpdateEasyMode = false;                         // all marches change their looks
  std::optional<std::int64_t> selectMarchId;
  bool isFollow = false;                         // the camera stays with the selected one
  Ref<Node> marchSelectUI, marchSelectBottomUI;  // buttons over it, a circle below it
  Ref<Node> marchSelectTime;                     // the label with the time that is left

  // march_motion.cpp
  void UpdateMarch();
  void UpdateOneMarch(const MarchKey& key, const Ref<SLGMarchData>& march);
  void UpdateMarchMove(const MarchKey& key, const Ref<SLGMarchData>& oldMarch);
  void RemoveMarch(const MarchKey& key, bool isRemoveData = false);  // with an invasion's march its airplane
  void UpdateMarchAnims();

  // march_look.cpp
  bool ShowsMarchesAsOn(int level);  // whether that level and the present one show all marches alike
  bool KeepsItsLook(MarchObject& object, const SLGMarchData& march);                          // as above
  Ref<Node> CreateOrUpdateMarchAnim(const MarchKey& key, const Ref<SLGMarchData>& oldMarch);  // empty: hidden
  Ref<Node> CreateOrUpdateMarchMapTip(const MarchKey& key);
  Ref<Node> CreateMarchMapTip(const MarchKey& key);
  void RemoveMarchAnim(const MarchKey& key);
  void RemoveMarchMapTip(const MarchKey& key);
  void CreateMarchLine(const MarchKey& key, const std::vector<MarchRouteSegment>& route);
  void ClearMarchLine(const MarchKey& key);
  void UpdateMarchLines();
  void UpdateMarchAnim(const MarchKey& key);
  void virtualMarchLine(const RadarTaskRecord& task);
  void UpdateHeroHead(const Ref<Node>& cardAnim, const BattleHeroRecord& heroData);

  // march_battle.cpp
  void UpdateMarchSelect(std::int64_t marchId) override;
  void UpdateMarchBattle(const MarchKey& key);        // of a march that fights
  bool RepeatBlast(const MarchObject& object) const;  // false: the fight has to be shown again
  void AddUnitBattleHead(const SLGUnitData& unit);
  bool HasUnitBattleHead(const MapObject& object) const;  // whether it is there, over a unit that fights
  void UpdateHeadVisible();
  void UpdateBattleEvents();
  void UpdateMarchResult();
};

bool IsOwnAlliance(std::int64_t alliId);  // objects.cpp

// march_look.cpp
bool IsAirplaneInvasion(const SLGMarchData& march);
bool IsOnAtLevel(const WindowSLGUnionMap& window, const char* column);  // a switch of the detail level
bool IsMarchTipWanted(const WindowSLGUnionMap& window, const MarchKey& key);
void PlayMarchUnits(const Ref<Node>& marchAnim, const std::string& animation);  // unless they play it already
inline constexpr char kBattleResultMark[] = "battleResult";                     // over a march that has fought

// Which of skinCount skins faces in a direction. The angle goes clockwise from straight up (march_motion.cpp).
std::string GetSkinNameByAngle(double angle, int skinCount);
