// The mine war: every player holds at most one mine, gathers there, and may lose it to another one.
//
// The board has mines of several kinds; that of the senior kind has pages, of which one at a time yields double. The
// server decides everything. Counters only change with a reply: a later count has to be calculated from nextTime and
// interval.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/heroes/formation_ahead.h"
#include "game/player/player_records.h"
#include "game/task/war_tasks.h"
#include "host/net/codec.h"
#include "host/ref.h"

struct Award;
struct BattleOutcome;

// ---- Records ----

// What was taken from the player's mine.
struct MinePlunderedRecord {
  int mineType = 0;
  std::int64_t loseNum = 0;
};

struct OreOccupier {
  PlayerCardRecord player;
};
struct OrePointRecord {
  int type = 0;         // the kind of mine
  std::int64_t id = 0;  // 0: the player's own, and not on the board
  std::optional<OreOccupier> occupier;
  UnknownFields unknown;  // what only the war's windows read

  bool IsHeldBy(std::int64_t playerId) const;
};

struct OreCountRecord {
  int remain = 0;
  std::int64_t nextTime = 0;  // ms, when one more is there
};
struct OreCounter : OreCountRecord {
  int max = 0;
  std::int64_t interval = 0;  // ms; 0: not told
};

struct TRBMineRecord {
  std::int64_t recordId = 0;
  std::int64_t recordAt = 0;
  int type = 0;  // 0: an attack; others are of gathering
  UnknownFields unknown;
};

struct OreRankRecord {
  PlayerCardRecord player;
  int rank = 0;
  std::int64_t score = 0;
};
struct OreRankList {
  std::vector<OreRankRecord> rank;
  OreRankRecord self;
};

struct OreBattleResult {
  std::string errorCode;  // a translation key; empty: all went well
  Ref<Award> award;
  UnknownFields unknown;
};

// ---- The store ----

struct OreData {
  std::map<int, std::map<std::int64_t, Ref<OrePointRecord>>> orePointDataList;  // by kind and ID
  Ref<OrePointRecord> ownPointData;                                             // empty: none
  int stayOreType = 0, staySeniorPage = 1;                                      // kept by the war's windows
  int curDoublePage = 1, nextDoublePage = 1;
  std::int64_t doubleTimeInSenior = 0;  // ms, when the double output ends
  bool settling = false;
  int pageType = 1, totalPage = 1;
  std::vector<std::int64_t> groupZones;
  std::int64_t startAt = 0, endAt = 0;  // ms

  FormationAhead attackList, defendList;

  OreCounter refresh, gather, challenge;

  std::map<std::int64_t, Ref<TRBMineRecord>> allLogListCache;
  std::vector<Ref<TRBMineRecord>> allLogList;                    // as they came
  std::vector<Ref<TRBMineRecord>> gatherLogList, attackLogList;  // the latest first
  OreRankList zoneRank, worldRank;
  std::map<std::int64_t, WarTaskView> taskList;              // rows of ct_mine_task
  std::vector<std::int64_t> reciveTaskIdList, reportIdList;  // claimable tasks and new reports, as pushed
  OreBattleResult battleResultData;

  // What the HUD reminds of, once.
  std::optional<MinePlunderedRecord> beAttackedReminder;
  bool isHasDoubleReminder = false;
};
extern OreData gOreData;

void ClearOreData();
void OrePushHandler(int type, int msgId, std::string_view data, int state);

// Carried by e_event_type_ore_point_refresh: event.As<OrePointEvent>().
struct OrePointEvent {
  std::int64_t pointId = 0;
};

// ---- The board ----

Ref<OrePointRecord> GetOrePointData(int oreType, std::optional<std::int64_t> pointId);  // empty record when unknown
void UpdateOrePointList(const Ref<OrePointRecord>& point, bool refresh = false);        // refresh: tells the windows
void PushPointDataRefresh(std::optional<std::int64_t> pointId);

// ---- Windows ----

struct OreMainParam {
  static constexpr int kWindow = 770;
  int oreType = 0, seniorPage = 1;
};
// Opens the war, or one kind of mine. The callback runs when its window is open.
void OpenOreMainWindow(std::function<void()> callback = {}, int oreType = 0, int seniorPage = 1);

// ---- Requests ----

// The war's state, its tasks and the formations.
void RequestOreMainData(std::function<void()> callback = {});
struct OreEnterParam {
  int type = 0, page = 0;
  bool refresh = false;  // spends a refresh
};
void RequestEnterOreData(const OreEnterParam& param, std::function<void()> callback = {});
void RequestOreBattleFormaiton(std::function<void()> callback = {});
void RequestSaveOreBattleFormation(const std::map<std::int64_t, std::int64_t>& heroList, bool isAttack,
                                   std::function<void()> callback = {});
struct OreDoubleInfo {
  int currCrazePage = 1, nextCrazePage = 1;
  std::int64_t currCrazeEndAt = 0;  // ms
  UnknownFields unknown;
};
void RequestOreDoubleInfo(std::function<void(const OreDoubleInfo&)> callback);

void RequestStartGather(int oreType, std::int64_t pointId, std::function<void()> callback = {});
void RequestFinishGather(std::function<void()> callback = {});

// ---- Fights ----

bool CheckOreBattleHaveAttackHero();
// Through the formation window. occupy: takes the mine after a victory.
void RequestOreBattleStartFight(int oreType, std::int64_t pointId, bool occupy, std::function<void()> callback = {});
void RequestOrePvpBattleFinish(const BattleOutcome& outcome, std::function<void()> callback = {});

// ---- Tasks ----

void RequestOreTaskList(std::function<void()> callback = {});
int GetOreTaskRewardNum();
void RequestOreTaskReward(std::int64_t taskId, std::function<void()> callback = {});  // 0: all that can be claimed
void RequestOreIntelligence(std::int64_t lastReportId, std::function<void()> callback = {});  // fetches the reports
bool IsShowOreRedPoint();

// ---- Given by the game's interfaces; nothing here calls them yet ----

void ShowOreUnlockGuide();

void UpdateRecordList(const std::vector<Ref<TRBMineRecord>>& recordList);
void ClearRecordList();

void RequestOreRankList(std::function<void()> callback = {});  // calls back with the world's list
