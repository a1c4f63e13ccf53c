// The shared strategy maps: the alliance's map, the one of several servers, and the capital's. The player is on exactly
// one of them; `gSLGData` is what the client knows of it.
//
// Entering a map brings a snapshot of everything that the player has there; views and pushes keep it up to date.
#pragma once

#include <boost/unordered/unordered_flat_map.hpp>
#include <boost/unordered/unordered_flat_set.hpp>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "game/common/controls/request_lock.h"
#include "game/slg/slg_records.h"
#include "host/ref.h"

class ConfigRow;
struct AutoJoinState;
struct FrontScrambleRecord;
struct Point;
struct SLGMapLayout;
struct SLGMarchOrder;
struct SLGReportRecord;

template <class Value> using MapById = boost::unordered_flat_map<std::int64_t, Value>;

struct SLGMapDesc {
  std::string type;                    // "union", "kvk" (several servers) or "capital"
  std::optional<TilePoint> coord;      // of the player's city
  std::optional<TilePoint> basePoint;  // of the alliance's base
  std::vector<TilePoint> firstPoint;   // where the guide leads
  int migrateCount = 0;                // how often the city was moved
};

// An order to the map's camera, followed by e_event_type_slg_move_camera_to_tile. The map clears it.
struct JumpTileParam {
  static constexpr double kSeconds = 0.8;  // the usual moveTime of a player's jump
  double tileX = 0, tileY = 0;
  double moveTime = 0;          // seconds
  std::optional<double> scale;  // the zoom to end at
};

// A task as the player sees it.
struct SLGKVKTaskEntry {
  enum State { kClaimable = 1, kRunning = 2, kAllClaimed = 3 };  // the last one: so are all of its group
  std::int64_t groupOrder = 0;
  Ref<ConfigRow> kvkTaskCfg;
  int taskState = kRunning;
};

// The data of one stay on a map: cleared whenever a map is entered or left.
struct SLGStayData {
  bool isKVk = false, isCapital = false;        // the map of several servers, the capital's
  std::int64_t mapCapitalFreeMigrateCfgId = 0;  // the building next to which a city may move for free; 0: none

  // ---- Units ----
  MapById<Ref<SLGUnitData>> unitMapCache;     // all received units, even out of view
  std::vector<Ref<SLGUnitData>> updateUnits;  // the last batch
  std::set<std::int64_t> forceUpdateUnits;    // the flags in it, which are redrawn
  // Filled only while the event about them is delivered.
  std::vector<std::int64_t> removedUnitIds, checkCurUnitIds;
  boost::unordered_flat_set<std::int64_t> checkCurUnitIdMap;
  std::int64_t answeredView = 0;  // the latest view that was answered, by its number in askedViews

  // ---- Players, alliances, territory ----
  MapById<Ref<PlayerSimpleRecord>> player;
  MapById<Ref<AllianceSimpleRecord>> alliance;
  std::map<std::int64_t, SLGMapAlliance> kvkAlliInfo, capitalAlliInfo;
  // The owner of a chunk: an alliance, 0 for nobody, or the negative ID of the capital's building in whose zone it
  // lies.
  std::map<std::int64_t, std::int64_t> slgChunkMap;
  std::map<std::int64_t, std::int64_t> updateSLGChunkMap;  // what has changed; only while its event is delivered
  std::map<std::int64_t, TilePoint> memberPos;             // the cities of the alliance's other members

  // ---- The alliance's marks, by unit ----
  std::map<std::int64_t, Ref<SLGFlag>> unitFlag, addUnitFlag;  // all, and those of the last update
  std::vector<std::int64_t> removeUnitFlag;                    // those that the last update removed
  Ref<SLGFlag> rallyPoint;

  // ---- Marches ----
  MapById<Ref<SLGMarchData>> march;
  std::map<std::int64_t, Ref<SLGMarchData>> updateMarchMap;  // the last batch
  // To be taken off the map: those of the last push, and those that the last view no longer showed.
  std::vector<std::int64_t> marchRemoved;
  boost::unordered_flat_set<std::int64_t> marchesOutOfView;  // the latter

  // ---- The camera ----
  bool isInKVKGuide = false;
  std::optional<TilePoint> focusUnitTilePos;  // where the guide leads
  std::optional<TilePoint> savedCenterTile;   // where it returns to
  std::optional<double> savedCameraScale;
};

struct SLGData : SLGStayData {
  // ---- The map ----
  std::int64_t mapId = 0;
  std::optional<std::int64_t> movedTo;  // where the server moved him since he entered; absent: not moved; 0: to none
  RequestLock change;                   // held while the player enters or leaves a map
  Ref<const SLGMapLayout> mapLayout;    // kept by DataSLGCreateUnit
  bool isLoadMapData = false;           // its layout must be rebuilt when the scene loads
  std::int64_t askedViews = 0;          // so far, also in earlier stays, whose answers may still come
  std::map<std::int64_t, SLGMapDesc> mapDesc;  // by map ID
  int migrateCount = 0;                        // how often the city was moved on it: the price rises
  bool freeMigrate = false;                    // the city may move once without a price
  std::optional<TilePoint> selfShadowPoint;
  std::optional<std::int64_t> kvkActivityId;  // the running activity of several servers' alliances, for its ranking

  // ---- Units ----
  std::vector<Ref<SLGUnitData>> deletePosUnits;  // units that the last batch has moved, at their old places
  std::optional<std::int64_t> selfUnitId, selfShadowUnitId;
  Ref<SLGUnitData> leftCity;    // the player's own, as it was when he left the map
  bool isSelfMoveCity = false;  // the player's own city has just moved

  // ---- Tasks on several servers' maps ----
  std::map<std::int64_t, std::int64_t> kvkTaskSelfScoreMap, kvkTaskAlliScoreMap;  // by task group
  std::set<std::int64_t> kvkTaskClaimedMap;
  std::vector<SLGKVKTaskEntry> kvkTaskData;  // a task a group, as the player sees them

  // ---- The player's troops ----
  std::map<int, Ref<SLGTroopData>> troop;
  std::vector<Ref<SLGTroopData>> troopList;  // sorted on entry; those that are formed later follow
  std::set<std::int64_t> troopHeroIdMap;     // the heroes in them
  std::optional<SLGEnergy> energyData;

  // ---- Rallies ----
  std::map<std::int64_t, Ref<SLGMilitaryData>> slgMilitary;    // by the leader's march
  std::map<std::int64_t, Ref<BossRallyData>> slgBossMilitary;  // by boss
  std::vector<SLGDeclaredBuilding> capitalMilitary;
  int remainJoinReward = 0;                       // rewards for joining that the player can still earn today
  std::int64_t assembleTime = 300;                // seconds that the player's next rally gathers
  std::map<int, SLGAssemblePower> assemblePower;  // by the kind of rally

  // ---- Battles: the map takes the oldest first ----
  std::deque<SLGBattleObj> battleObj;
  std::deque<SLGBattleHurt> battleHurt;
  std::optional<SLGBattleResult> battleResult;

  // ---- Reports, by ID ----
  std::map<std::int64_t, Ref<SLGReportRecord>> monsterReport, resourceReport, assembleMonsterReport, pvpReport,
      invadeReport;
  std::string pvpReportDetailUrlPrefix;  // where the details of players' battles are downloaded
  std::string damagedRecord;             // details of a battle that arrived damaged and are fetched again
  int MailBattleBackIndex = 1;           // the report whose replay the mail window has started

  // ---- What is shown ----
  bool easyMode = false, easyModePopView = false;  // marches are drawn simply; the player was asked
  bool isHideMarchLine = false;
  bool isWarning = true;                             // of attacks and reinforcements
  bool slgFightHpPop = true, slgFightAtkPop = true;  // the power tip shows what the bonuses are made of
  bool hasOpenCapitalBubble = false;
  std::map<int, int> searchLevel;  // the last choice, by SLGSearchType; 1 where there is none

  // ---- Orders to the map's window, and what it tells the HUD ----
  std::optional<JumpTileParam> jumpTileParam;
  std::optional<int> jumpTroopId;
  std::optional<TilePoint> centerTile;
  bool selfCityIsInScreen = true;
  double selfCityAngle = 0, selfCityDistance = 0;  // degrees, tiles
  std::optional<TilePoint> prepareMoveCityPos, prepareMoveBossPos;
  std::optional<std::int64_t> bossActId, actBossCfgId;
};
extern SLGData gSLGData;

void ClearSLGData();
void ClearEnterSLGData();
void SLGPushHandler(int type, int msgId, std::string_view data, int state);

// The description of the map that the player is on; null before the first entry.
const SLGMapDesc* GetCurrentSLGMapDesc();

// ---- Units ----

// Replaces the held records. The caller then posts what has changed.
void UpdatePartSLGUnit(std::vector<Ref<SLGUnitData>> units, bool isPush = false);
bool IsForceUpdateSLGUnit(std::int64_t unitId);
Ref<SLGUnitData> GetSLGUnitById(std::int64_t unitId);
void CheckSelfPoint(const SLGUnitData& unit);
std::int64_t GetSLGUnitOwnerId(const SLGUnitData& unit);  // the player who owns it or gathers there; 0: none
bool IsSLGUnitBattling(const SLGUnitData& unit);
Ref<SLGBuilding> GetSLGKVKBuildingData(const SLGUnitData& unit);
// The player has reinforced a building, or shelled it.
void UpdateKVKBuildingReinforce(std::int64_t unitId, bool destroy);

// ---- Players, alliances, territory ----

void UpdateSLGPlayer(const std::vector<Ref<PlayerSimpleRecord>>& players);
void UpdateSLGAlliance(const std::vector<Ref<AllianceSimpleRecord>>& alliances);
// The player himself is always known, and wears the skins in use.
Ref<PlayerSimpleRecord> GetSLGPlayerById(std::int64_t playerId);
Ref<AllianceSimpleRecord> GetSLGUnionById(std::int64_t alliId);
// A person's relation to the player, of SLGRelation. People unknown to the client are strangers.
int GetTargetState(const Ref<PlayerSimpleRecord>& player);

void UpdateSLGKVKAlliInfo(std::map<std::int64_t, SLGMapAlliance> kvkAlliInfo);
void UpdateCapitalAlliInfo(std::map<std::int64_t, SLGMapAlliance> info);
void UpdatePartCapitalAlliInfo(const std::map<std::int64_t, SLGMapAlliance>& info);
void UpdateCapitalAlliFirstCfgId(const std::map<std::int64_t, std::int64_t>& firstCfgIds);
const SLGMapAlliance* GetSLGKVKAlliInfoByAlliId(std::int64_t alliId);
// When a building on the map of several servers can be taken, in ms. Each gate opens for a zone's alliances at its own
// time; all other buildings have always been open.
std::int64_t GetSLGKVKOpenTime(const SLGUnitData& unit);
const SLGMapAlliance* GetCapitalAlliInfoByAlliId(std::int64_t alliId);
// Marks the zones of the capital's buildings; needs the map's layout.
void UpdateBuildingAlliInfo();
void UpdateSLGKVKAlliChunkInfo(std::int64_t mapId, std::map<std::int64_t, std::int64_t> chunkOccupierId);

void UpdateSLGKVKMemberPos(const std::map<std::int64_t, TilePoint>& members);
// The key -1 is the alliance's rally point, which stays until it is removed.
void UpdateSLGKVKFlag(const std::map<std::int64_t, Ref<SLGFlag>>& updated,
                      const std::vector<std::int64_t>& removed = {});

// The fronts that the player's alliance holds in their war.
int KingWarOccupyBuildNum(const FrontScrambleRecord& war);
// Whether fronts can be there: true for any point, and without a point once the player is on a map.
bool CheckKingWarMap(const std::optional<TilePoint>& point = {});

// ---- Tasks on several servers' maps ----

void UpdateSLGKVKTask(const SLGTaskState& task);
void UpdateSLGKVKTaskData();
std::int64_t GetSLGKVKTaskSelfScoreByType(std::int64_t group);
std::int64_t GetSLGKVKTaskAlliScoreByType(std::int64_t group);
std::string GetSLGKVKTaskDesc(const ConfigRow& task, bool isAlli);
bool IsShowSLGKVKTaskRedPoint();

// ---- Marches ----

// With notUpdate the map isn't told to redraw them.
void UpdateSLGMarch(const std::vector<Ref<SLGMarchData>>& marches, bool notUpdate = false);
void UpdateSLGMarchCompare(const std::vector<std::int64_t>& marchIds);  // all others have left the view
// With excludeSelf the player's own are still known, though the map no longer shows them.
void UpdateSLGMarchRemoved(std::vector<std::int64_t> marchIds, bool excludeSelf = false);
Ref<SLGMarchData> GetSLGMarchById(std::int64_t marchId);
bool IsOwnMarch(const SLGMarchData& march);                // the player has sent it
bool IsHasKVKMarchByPoint(const TilePoint& point);         // one of the player's troops marches to a building there
bool IsHasKVKGarrisoningByPoint(const TilePoint& point);   // one of them holds that building
std::int64_t GetKVKGarrisonMarch(const TilePoint& point);  // that troop's march; 0: none

// ---- Battles ----

void UpdateSLGBattleEvent(const SLGBattleEvent& event);
void UpdateSLGBattleResult(const SLGBattleResult& result);

// ---- Rallies ----

std::int64_t GetAssemblePower(int kind);
bool GetAssemblePowerIsOpen(int kind);
void SetAssemblePower(int kind, std::int64_t power);
void SetAssemblePowerIsOpen(int kind, bool isOpen);

void UpdateSLGMilitary(const SLGMilitaryChange& change, bool isClear = false);
void UpdateSLGMilitaryRemoved(const std::vector<std::int64_t>& ids);
void ForgetSLGCorps();  // the wars, marks and members' cities of the alliance that the player has lost
Ref<SLGMilitaryData> GetSLGMilitaryByMarchId(std::int64_t marchId);

// A row of the rally window: a rally or an attack, a rally on a boss, or a building on which war was declared.
struct SLGMilitaryEntry {
  // A rally that still gathers can be unfolded.
  enum State { kBoss = 1, kOnItsWay = 2, kInvasion = 3, kDeclaredWar = 4, kFolded = 5, kUnfolded = 6 };
  int militaryState = 0;
  Ref<SLGMilitaryData> military;
  Ref<BossRallyData> boss;

  bool isCapitalBuilding = false;
  Ref<ConfigRow> buildingCfg;
  TilePoint point;
  std::int64_t startTime = 0;  // ms
};
std::vector<SLGMilitaryEntry> GetSLGMilitary();   // the alliance's wars
std::vector<SLGMilitaryEntry> GetSLGMilitary2();  // what comes to the player's own city

// Raises or lowers the alert of the player's own city.
void UpdateSLGWarningTips();
enum class SLGWarning { kNone = 0, kBattleLost = 1, kAttack = 2, kReinforce = 3 };
void OpenWarningTipsView(SLGWarning state, bool isOpen = false);

// ---- Ways onto the map ----

// Fetches the snapshot. The login load asks once, with isFirst.
void RequestIntoSLGMap(bool isFirst, std::function<void()> callback = {});
// Goes to the map's scene. The callback runs when it is loaded; lockedCallback when the map is locked or the server
// refuses.
void EnterSLGMap(std::function<void()> callback = {}, std::function<void()> lockedCallback = {});
// For something that happens on the map: runs at once if the player sees a map, otherwise when he has arrived on his.
void DoOnSLGMap(std::function<void()> action);
void QuitSLGMap();  // to the main city
// Changes to the map on which the server has the player, unless he is on his way already.
void FollowToSLGMap();
// Leaves without a change of scene.
void RequestSLGLeaveMap(std::function<void()> callback = {});

// Moves the camera to a tile. The first two are for the map that the player sees, the second of them also zooms in; the
// last works from anywhere in the game.
void MoveSLGCamera(const TilePoint& pos, double seconds = 0.5);
void ZoomToSLGTile(const TilePoint& tile);
void JumpSLGMapPos(const TilePoint& pos);

// ---- Sending troops ----

// Opens the troop list for an order, unless the goal is protected, or a rally needs an alliance. A player who would
// lose his own shield is asked first. The callback runs once the list is open.
void OpenSLGBattleCoverTip(const SLGMarchOrder& order, std::function<void()> callback = {});
// Protects the player's city with an item, or buys one when he has none.
void UserCoverItem(std::int64_t itemId, std::int64_t itemNum);

// ---- Windows. What they show is fetched first. ----

inline constexpr int kBuyEnergyWindow = 628, kDiamondsShortWindow = 934;  // these take nothing

// Draws players' marches in the simple form, or in full. With isShow the player is asked instead, at most once a day.
void UpdateEasyMode(bool isShow, bool easyMode);
bool IsOpenEasyMode();                           // he was asked today
bool IsSetEasyMode(const SLGMarchData& march);   // whether another player's march is drawn simply
bool IsSetEasyMode2(const SLGMarchData& march);  // the same for any player's
// The search panel in place of the HUD, or back.
void OpenSLGSearchView(bool open, int searchType = 0);
void OpenSearchView(int searchType, const Point& pos);  // one kind, beside its button on the screen
// The reinforcements at a place. The state is one of SLGSupportState.
void OpenSLGSupportView(const Ref<SLGUnitData>& unit, int supportState);
void OpenSLGKVKSupportView(const Ref<SLGUnitData>& unit, int supportState);
// How long each alliance has held a front. The given alliance is the current holder.
void OpenSLGBuildOccupyTimeView(const Ref<SLGUnitData>& front, const Ref<AllianceSimpleRecord>& alliance);
void OpenShareViewByUnit(const Ref<SLGUnitData>& unit);
void OpenCityFlyWindow(const PlayerText& name);  // name: who has beaten the player's city, so that it had to move
// The rallies, and the settings by which troops join them on their own. With isMsg the state is fetched first.
void OpenMilitaryView(bool isMsg, const Ref<AutoJoinState>& resp = {});
void OpenAutoMilitaryView(bool isMsg, const Ref<AutoJoinState>& resp = {});

// ---- The player's troops ----

void UpdateSLGTroop(const std::vector<Ref<SLGTroopData>>& troops);  // replaces all held ones
// With isNotUpdate, it is left to the caller to update troopHeroIdMap and to tell the HUD.
void UpdateOneSLGTroop(const Ref<SLGTroopData>& troop, bool isNotUpdate = false);
void UpdateSLGTroopHeroIdMap();
Ref<SLGTroopData> GetSLGTroopById(int troopId);
bool HeroIsInSLGTroop(std::int64_t heroId);  // in one of the player's own

// A hero who can't fight yet.
std::optional<SLGTreatingHero> CheckSLGIsWoundHero(int troopId, int slot);
std::optional<SLGTreatingHero> CheckSLGFormIsWoundHero(int troopId);  // the first who is being healed
bool CheckSLGIsWoundHeroForForm();                                    // in any troop

struct SLGTroopCondition {
  std::string state;  // of SLGTroopState
  bool isBadly = false;
};
SLGTroopCondition GetSLGTroopState(const SLGTroopData& troop);
double GetSLGFormTotalFight(int troopId);

// ---- Red points ----

int GetMilitaryRedNum();     // rallies, alerts and new activities of the alliance
int GetGatherQueueRedNum();  // always 0: gathering raises no red point

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::vector<SLGMilitaryEntry> GetSLGMilitary3();  // invasions alone

// Asks, and moves the player's city back to where its shadow stands.
void SLGReturnShadow();

int GetSLGMarcoReddot();  // always 0: troops that stand idle raise no red point
