// The legion war: two alliances fight over a map of 25 points, in a weekly cycle of seven stages.
//
// RequestCorpsBattleData brings the stage, RequestEnterCorpsBattle the battlefield; pushes keep the battlefield
// current, whether or not a window of the war is open. A new stage counts only once it has been asked for.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string_view>
#include <vector>

#include "game/battle/battle_reports.h"
#include "game/common/log_entry.h"
#include "game/common/map_marks.h"
#include "game/common/server_timing.h"
#include "game/corps/alliance_records.h"
#include "game/heroes/formation_ahead.h"
#include "game/task/war_tasks.h"
#include "host/net/codec.h"
#include "host/ref.h"

struct BattleOutcome;
struct BattleResultReply;
struct BattleStartReply;
struct TaskRecord;

inline constexpr int kCorpsBattleWindow = 750, kCorpsBattleRuleWindow = 751;  // these take nothing

// The war's stages, rows of ct_corps_war_stage.
namespace CorpsBattleStage {
enum {
  Stage_Truce = 1,
  Stage_Apply,
  Stage_Match,
  Stage_Battle_PrePare,
  Stage_Battle_Start,
  Stage_Battle_Crazy,  // marches cost nothing
  Stage_Battle_End
};
}  // namespace CorpsBattleStage

// ---- Records ----

// What the HUD reminds of at the start of a stage. Only its window reads it.
struct CorpsBattleReminder {
  UnknownFields unknown;
};
// What the server sends about the members' actions; kept as received.
struct CorpsBattleNote {
  UnknownFields unknown;
};

// The player's own part in the war.
struct CorpsBattlePlayerRecord {
  std::int64_t playerId = 0;
  int pointId = 0;                       // the point that the player holds
  std::optional<std::int64_t> actValue;  // action points
  std::int64_t actBought = 0;            // action points bought in this stage
  std::int64_t actRecoverAt = 0;  // since when the next one has been recovering, server time in seconds; 0: none is
  double defendValue = 0;
};

struct CorpsBattleSideRecord {
  AllianceSimpleRecord simple;  // without an ID until the player enters the map
  std::int64_t score = 0;       // at scoredAt (ms)
  double scoreSpeed = 0;        // a second
  std::int64_t scoredAt = 0, zoneId = 0;
  int preparedPoints = 0;  // that it held in the preparation
  int baseId = 0;          // the point of its headquarters
};

struct CorpsBattleOccupier {
  std::int64_t alliId = 0;
  std::string type;  // "alliance" or "npc"
};
enum CorpsBattlePointState { kPointFree = 0, kPointOwn = 1, kPointEnemy = 2, kPointNpc = 3 };
struct CorpsBattlePointRecord {
  int id = 0;
  std::optional<CorpsBattleOccupier> occupier;
  int memberCount = 0;       // who garrison it
  ServerTiming protectTime;  // nobody can attack it
  int state = kPointFree;    // written by GetPointData
};

namespace TRBAvaMarchState {
inline constexpr int march_walking = 0;
inline constexpr int march_staying = 1;
inline constexpr int march_battling = 2;
}  // namespace TRBAvaMarchState
struct CorpsBattleStep {
  int id = 0;
  double cd = 0;
};
struct CorpsBattleMarchRecord {
  int state = 0;
  std::vector<CorpsBattleStep> point;  // from where it came to where it heads for, or stands
  ServerTiming timing;
  PlayerSimpleRecord player;
};

// The alliance's members, and how many of them are active. To enrol, it needs enough of both.
struct CorpsBattleRule {
  int memberNum = 0, activeNum = 0;
};
struct CorpsBattleApplyStage {
  bool isApply = false;
  std::int64_t cd = 0;  // ms until the next enrolment
};
// From the preparation to the settlement.
struct CorpsBattleWarStage {
  std::optional<CorpsBattleSideRecord> mine, other;
  bool matchResult = false, settleClaimed = false;
  std::int64_t cd = 0;  // ms until the next enrolment, for an alliance without an opponent
};

struct CorpsBattleGarrisonRecord {
  std::int64_t playerId = 0;
  int pointId = 0;  // 0 or the headquarters: none
};

// ---- The store ----

struct CorpsBattleData {
  int stage = CorpsBattleStage::Stage_Truce;
  ServerTiming stageTiming;
  CorpsBattleRule applyRuleData;
  CorpsBattleApplyStage applyStageData, matchStageData;
  CorpsBattleWarStage prepareStageData;
  bool isApply = false, isMatch = false;  // enrolled; matched with an opponent
  bool leftSide = true;                   // the headquarters is point 1
  bool isCombatant = false;
  int alliWins = 0;
  bool isShowApplyRedPoint = true;  // until the main window has shown the enrolment

  FormationAhead attackList, defendList;

  int selfHQId = 1, enemyHQId = 25;
  int stayPointId = 1;        // where the player's troop stands, or came from while it walks
  int garrisonPointId = 1;    // 0: none
  int moveTargetPointId = 1;  // of the player's own march
  int fieldAnswers = 0;       // how often the server has said where the troop is
  std::map<std::int64_t, Ref<CorpsBattleMarchRecord>> playerMarchMap;   // by player
  std::map<std::int64_t, Ref<CorpsBattleMarchRecord>> refreshMarchMap;  // those in the last update
  std::vector<std::int64_t> deleteMarchs;                               // those removed last
  std::vector<PlayerSimpleRecord> playerMemberList, npcMemberList;      // at the point that was asked for last
  int memberListPoint = 0;                                              // that point
  CorpsBattlePlayerRecord player;
  std::map<std::int64_t, Ref<TaskRecord>> taskList;
  std::map<int, Ref<CorpsBattlePointRecord>> pointList;
  std::map<int, MapMarkRecord> flagList;  // by point
  CorpsBattleSideRecord mineAlliance, otherAlliance;
  int occupyPointNum = 0;  // points that the alliance held in the preparation
  int flagNum = 0, flagMaxNum = 10;

  Ref<BattleStartReply> battleData;
  Ref<BattleResultReply> battleResultData;
  std::vector<CorpsBattleNote> view;
  std::vector<BattleReportRecord> report;
  std::vector<LogEntryRecord> logs;

  bool isHasReadyStageReminder = false;
  std::optional<CorpsBattleReminder> fightStageReminderData, matchEndReminderData;
};
extern CorpsBattleData gCorpsBattleData;

void ClearCorpsBattleData();
void CorpsBattlePushHandler(int type, int msgId, std::string_view data, int state);

// Carried by the events of a point and by that of a new stage; several windows read it:
// event.As<CorpsBattlePointEvent>().
struct CorpsBattlePointEvent {
  int pointId = 0;
};
struct CorpsBattleStageEvent {
  int stage = 0;
};

// ---- Questions ----

bool IsCorpsBattleOn();  // the game has legion wars
// True from the preparation to the end of the battle, for a player who takes part.
bool CheckIsCorpsBattleing();
bool IsShowCorpsBattleRedPoint();
// The row of ct_corps_war_stage; empty when the table lacks it.
Ref<ConfigRow> GetCorpsBattleStageCfg();
int GetCorpsBattleCanOccupiedPointNum();  // that a side can take in the preparation
// The level of the bonus for the points that the alliance held; 0 outside the war.
int GetBenefitsLevel();
bool CheckCorpsBattleHaveAttackHero();  // unhurt

// ---- Points ----

bool CheckPointCanClick(int pointId);                   // false in the fog of the preparation
Ref<CorpsBattlePointRecord> GetPointData(int pointId);  // with its state; empty when nothing is known of it
bool CheckStayInPoint(int pointId);                     // the player's troop stands there
bool CheckShowPointMenu(int pointId);
bool CheckPointHaveBattleing(int pointId);    // a fight is to be shown there
bool CheckPointIsGarrsionState(int pointId);  // the player garrisons it
bool CheckSelfIsAttackedInGarrsion(int pointId);

// ---- Tasks ----

std::vector<WarTaskView> GetCorpsBattleTask();      // rows of ct_corps_war_task
std::vector<WarTaskView> GetCorpsBattleTaskShow();  // without the claimed ones
int GetCorpsBattleTaskRed();                        // how many can be claimed
void UpdateCorpsBattleTask(const std::vector<Ref<TaskRecord>>& tasks, bool isClear = false);

// ---- Windows ----

void OpenCorpsBattleMainWindow(std::function<void()> callback = {});
void OpenCorpsBattleMap();  // the battlefield; without an opponent it can only be looked at
// Requests what its scene needs. There is no callback when the war is over or the server doesn't answer.
void RequestCorpsBattleMap(std::function<void()> enter);
void OpenBuyMarchWindow();  // sells action points

// ---- Requests ----

void RequestCorpsBattleData(std::function<void()> callback = {});
void RequestApplyCorpsBattle(int applyState, std::function<void()> callback = {});  // of CorpsBattleApplyRequest
void RequestCorpsBattleFormaiton(std::function<void()> callback = {});
void RequestSaveCorpsBattleFormation(const std::map<std::int64_t, std::int64_t>& heroList, bool isAttack,
                                     std::function<void()> callback = {});
void RequestEnterCorpsBattle(std::function<void(bool isRead)> callback = {});  // calls back on every answer
enum class CorpsBattleInfoKind { kView = 0, kReport = 1, kLogs = 2 };
void RequestCorpsBattleIntelligence(CorpsBattleInfoKind infoType, std::function<void()> callback = {});
void RequestReciveTaskReward(std::int64_t taskId, std::function<void()> callback = {});
void RequestStartMarch(int pointId, std::function<void()> callback = {});
void RequestCancellMarch(bool isBack, std::function<void()> callback = {});  // isBack: to the garrison
void RequestPointFlag(int pointId, bool isCancell, const MapMarkRecord& mark = {});

struct CorpsBattleMembersReply {
  std::vector<PlayerSimpleRecord> player, npc;
  std::optional<int> marchPoints;  // of the way there
  std::int64_t marchDuration = 0;  // seconds
};
void RequestPointMemberList(int pointId, std::function<void(const CorpsBattleMembersReply&)> callback = {});
void RequestGarrisonPoint(int pointId, const std::vector<std::int64_t>& playerIdList,
                          std::function<void()> callback = {});
struct CorpsBattleGarrisonReply {
  std::vector<CorpsBattleGarrisonRecord> player;
  std::map<std::int64_t, PlayerSimpleRecord> playerSimple;
};
void RequestPointGarrisonList(std::function<void(const CorpsBattleGarrisonReply&)> callback = {});
// The caller books the action points and their price.
void RequestBuyMobility(std::int64_t count, std::int64_t diamond, std::function<void()> callback = {});
enum class CorpsBattlePointAction { kOccupy = 0, kGarrison = 1, kCancelGarrison = 2 };
void RequestPointOccupyOrGarrison(int pointId, CorpsBattlePointAction action, std::function<void()> callback = {});
void RequestCorpsBattleFinalReward(std::function<void()> callback = {});

// ---- Fights ----

// Against a defender of a point, through the formation window.
void RequestCorpsBattleStartFight(int pointId, std::int64_t targetId, std::function<void()> callback = {});
void RequestCorpsWarPvpStartBattle(int pointId, std::int64_t targetId, std::function<void()> callback = {});
void RequestCorpsWarPvpBattleFinish(const BattleOutcome& outcome, std::function<void()> callback = {});

// ---- Changes that the server reports ----

void PushPointRefresh(int pointId);
void UpdatePlayerMarchData(std::map<std::int64_t, Ref<CorpsBattleMarchRecord>> marchMap);
void DeletePlayerMarchData(std::vector<std::int64_t> playerIds);
void UpdateAllianceList(const std::map<std::int64_t, CorpsBattleSideRecord>& sideMap);
void UpdatePlayerList(const std::map<std::int64_t, CorpsBattlePlayerRecord>& playerMap);
void UpdatePointList(const std::map<int, Ref<CorpsBattlePointRecord>>& pointMap);
void UpdatePointFlag(const std::map<int, MapMarkRecord>& flagMap);
void DeletePointFlag(const std::vector<int>& pointIds);

// ---- Given by the game's interfaces; nothing here calls them yet ----

void ShowCorpsBattleUnlockGuide();
