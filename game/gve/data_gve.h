// Alliance rallies: members attack a plant on the world map together.
//
// A plant stands there for a while as a point. A player creates a rally on it, others join, the leader starts it, and
// all attack the plant's buildings until its time is over. All times here are seconds.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "game/battle/battle_units.h"
#include "game/player/player_records.h"
#include "host/net/records.h"
#include "host/ref.h"

inline constexpr int kRallyListWindow = 734;  // takes nothing

// ---- Records ----

struct RallyPlantRecord {
  std::int64_t cfgId = 0;               // row of ct_corps_h3o
  std::int64_t startAt = 0, endAt = 0;  // seconds
};

struct RallyLeaderInfo {
  PlayerSimpleRecord initiator;
  std::int64_t mapPointId = 0;
  bool isLooked = false;
};

struct RallyRecord {
  enum State { kForming = 0, kStarted = 1 };
  std::int64_t rallyId = 0;
  int state = kForming;
  int joined = 0;                       // members, the leader included
  std::int64_t startAt = 0, endAt = 0;  // of the forming, in seconds
  RallyPlantRecord gve;
  PlayerSimpleRecord initiator;  // the leader
  std::int64_t power = 0;
  std::optional<RallyLeaderInfo> leaderInfo;
};

struct RallyMemberRecord {
  PlayerSimpleRecord player;
  std::vector<BattleHeroRecord> heroes;
  BattleEliteRecord elite;  // modelId 0: none
  std::vector<BattleTroopRecord> armies;
};

struct RallyDetail {
  Ref<RallyRecord> rally;
  std::vector<RallyMemberRecord> member;
};

// A building of the plant.
struct RallyMapPoint {
  std::int64_t level = 0;  // row of ct_h3o_levels, which also identifies the building on the map
  int state = 0;           // 0 idle, 1 under attack, 2 destroyed
  double posX = 0, poxY = 0;
};

struct RallyBattleRecord {
  std::int64_t attackWhat = 0;  // the building's level
  int star = 0;                 // 3: this attack destroyed it
  PlayerSimpleRecord who;
  std::int64_t time = 0;
  std::vector<BattleHeroRecord> hero;
  BattleEliteRecord elite;
  std::vector<BattleTroopRecord> armies;
};

struct RallyProfile {
  int attackRemain = 0, boughtCount = 0;
};
struct RallyMapData {
  std::int64_t rallyId = 0;  // set here; 0: no map was fetched
  std::vector<RallyMapPoint> point;
  std::vector<RallyBattleRecord> record;  // the oldest first
  RallyProfile profile;
};

// ---- The store ----

struct GVEData {
  std::int64_t toldPlant = 0;  // the latest new one that the player was told of
  std::vector<Ref<TRBGvePoint>> rallyPointList;
  std::map<std::int64_t, Ref<TRBGvePoint>> rallyPointCache;
  std::vector<std::int64_t> myJoinRallyIds;  // led or joined by the player
  std::set<std::int64_t> myJoinRallyCache;
  int todayRewardRemain = 0;  // how many more rallies reward the player today
  std::vector<Ref<RallyRecord>> rallyList;
  std::map<std::int64_t, Ref<RallyRecord>> rallyCache;
  std::vector<std::int64_t> notReadRallyIdList;
  std::map<std::int64_t, Ref<RallyDetail>> rallyDetailCache;
  std::set<std::int64_t> leavingRallyIds;                                    // the player is leaving these on his own
  RallyMapData rallyMapData;                                                 // of the rally that is being fought
  int attacksSinceMapData = 0;                                               // the player's own
  std::map<std::int64_t, std::vector<RallyBattleRecord>> rallyMapDataCache;  // records that the player hasn't seen
  // The rally that the event being posted is about.
  std::optional<std::int64_t> beKickOutRallyId, successRallyId, failRallyId;
};
extern GVEData gGVEData;

void ClearGVEData();
void CorpsRallyPushHandler(int type, int msgId, std::string_view data, int state);

// ---- Looking up: an empty reference for what isn't held ----

Ref<TRBGvePoint> GetRallyPointDataByPointId(std::int64_t pointId);
Ref<TRBGvePoint> GetNotLookedRallyPointData();  // a new plant that stands now
// For the host, in each frame: tells the player of a new plant, once, when nothing else is open or under way in his
// city.
void ShowFoundPlant();
inline const std::vector<std::int64_t>& GetMyJoinRallys() { return gGVEData.myJoinRallyIds; }
inline bool GetIsJoinRally(std::int64_t rallyId) { return gGVEData.myJoinRallyCache.contains(rallyId); }
int GetCorpsRallyRedPointNum();  // rallies that the player hasn't seen; 0 while they are locked
Ref<RallyRecord> GetRallyDataById(std::int64_t rallyId);
int GetRallyMemberCount(std::int64_t rallyId);
Ref<RallyDetail> GetRallyDetailDataById(std::int64_t rallyId);
int GetNewRecordNumByRallyId(std::int64_t rallyId);

// ---- Storing what the server sends ----

void UpdateRallyPointList(std::vector<Ref<TRBGvePoint>> list);
void UpdateMyJoinRallyId(std::vector<std::int64_t> ids);
void UpdateRallyList(std::vector<Ref<RallyRecord>> list);
void DeleteOneRally(std::int64_t rallyId);
// isUpdateRallyList: the alliance's list changes with it, as after a push.
void UpdateOneRallyDetailData(const Ref<RallyDetail>& detail, bool isUpdateRallyList = false);
void AddOneRecrodByRallyId(std::int64_t rallyId, const RallyBattleRecord& record);
void ClearNewRecordNumByRallyId(std::int64_t rallyId);
void ClearNotReadRallyIdList();
void TellRallyPoint(const TRBGvePoint& point);  // to the host, which shows it on the world map

// ---- Requests ----

void RequestRallyList(std::function<void()> callback = {});
void RequestRallyDetailData(std::int64_t rallyId, std::function<void(const Ref<RallyDetail>& detail)> callback = {});
void RequestJoinRallyTeam(std::int64_t rallyId, std::function<void()> callback = {});
void RequestLeaveRallyTeam(std::int64_t rallyId, std::function<void()> callback = {});
void RequestKickRallyMember(std::int64_t rallyId, std::int64_t memberId, std::function<void()> callback = {});
void RequestStartRallyBattle(std::int64_t rallyId, std::function<void()> callback = {});
// Creates a rally on a plant and invites the alliance to it.
void RequestSendRallyInvite(std::int64_t pointId, const std::string& inviteText, std::function<void()> callback = {});
void RequestLookedRallyPoint(std::int64_t pointId, std::function<void()> callback = {});
void RequestRallyMapData(std::int64_t rallyId, std::function<void()> callback = {});
// For diamonds: the server sends what is left.
void RequestBuyRallyAttackTimes(std::int64_t rallyId, std::function<void()> callback = {});

// ---- The way to the rally's map ----

void EnterCorpsRallyMap(std::optional<std::int64_t> rallyId, std::function<void()> callback = {});
void OpenRallyMapWindow(std::int64_t rallyId);
bool CheckBattleRallyIsExist();  // the map that is held can still be fought on
void OpenRallyMapWindowFromBattle();

// ---- Given by the game's interfaces; nothing here calls them yet ----

Ref<RallyRecord> GetRallyDataByPointId(std::int64_t pointId);  // the player's own one on a plant
inline const std::vector<std::int64_t>& GetNotReadRallyIdList() { return gGVEData.notReadRallyIdList; }
void SetRallyDataLooked(std::int64_t rallyId);
