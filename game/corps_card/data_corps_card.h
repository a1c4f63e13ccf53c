// The table war: two alliances clear each other's board of points.
//
// Each point is held by a member and worth a score, which attacks on his city take away. The boards only come by push;
// the rest comes with the request sent at every entry into the war.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string_view>
#include <vector>

#include "game/battle/battle_reports.h"
#include "game/common/log_entry.h"
#include "game/corps/alliance_records.h"
#include "game/task/war_tasks.h"
#include "host/ref.h"

class ConfigRow;
struct Award;
struct BattleOutcome;
struct BattleStartReply;
struct TaskRecord;

inline constexpr int kCardMapWindow = 1110;

// ---- Records ----

struct CorpsCardAllianceRecord {
  AllianceSimpleRecord simple;
  int defeated = 0;  // how often its board was cleared
  std::int64_t score = 0;
};

struct CorpsCardPointRecord {
  int pointId = 0;  // its place on the board, from 1
  Ref<PlayerSimpleRecord> player;
  std::int64_t currScore = 0, maxScore = 0;  // 0 left: the point is down
  std::int64_t attackedBy = 0;               // under attack
  bool isDead = false;                       // already shown as down; written by the map's window
};

struct CorpsCardPlayerState {
  int atkCount = 0;  // attacks left today
};

// A member's part in the war.
struct CorpsCardMemberStat {
  Ref<PlayerSimpleRecord> playerInfo;
  int attackNum = 0;
  std::int64_t plunderScore = 0;
};
struct CorpsCardReports {
  std::vector<CorpsCardMemberStat> view;
  std::vector<BattleReportRecord> report;
  std::vector<LogEntryRecord> log;
};

struct CorpsCardFinishResult : BattleLossRecord {
  std::int64_t score = 0;
};

// ---- The store ----

struct CorpsCardData {
  CorpsCardPlayerState playerData;
  CorpsCardAllianceRecord mineAlliance, otherAlliance;
  std::map<std::int64_t, std::map<int, Ref<CorpsCardPointRecord>>> allPlayer;  // by alliance and point
  std::vector<std::int64_t> upHeroId;                                          // models that have fought already
  std::map<std::int64_t, std::int64_t> joinHeroes;                             // the line-up: hero by camp building
  std::map<std::int64_t, Ref<TaskRecord>> tasks;
  int clearNum = 0;  // how often the other board was cleared, as announced last
  Ref<BattleStartReply> battleData;
  Ref<CorpsCardFinishResult> battleResultData;
};
extern CorpsCardData gCorpsCard;

void ClearCorpsCardData();
void CorpsCardPushHandler(int type, int msgId, std::string_view data, int state);

inline const CorpsCardAllianceRecord& GetCorpsCardMineAlli() { return gCorpsCard.mineAlliance; }
inline const CorpsCardAllianceRecord& GetCorpsCardOtherAlli() { return gCorpsCard.otherAlliance; }
const std::map<int, Ref<CorpsCardPointRecord>>& GetCorpsCardPlayers(std::int64_t alliId);  // by point
inline int GetCorpsCardAtkCount() { return gCorpsCard.playerData.atkCount; }
bool checkCorpsCardJoinHero(std::int64_t heroModelId);  // it has fought and can't be sent again

// ---- Tasks ----

std::vector<WarTaskView> GetCorpsCardTask();      // rows of ct_corps_table_task
std::vector<WarTaskView> GetCorpsCardTaskShow();  // without the claimed ones
int GetCorpsCardTaskRed();                        // how many can be claimed
void UpdateCorpsCordTaskState(std::int64_t taskId, int state);

std::vector<Ref<ConfigRow>> GetCorpsCardRewardCfg();  // of ct_corps_table_reward, in their order

// ---- Requests ----

void RequestCorpsCardSignUp(int operation, std::function<void()> callback = {});
void RequestCorpsCardMap(std::function<void()> callback = {});
enum class CorpsCardReportKind { kMembers = 0, kBattles = 1, kLog = 2 };
// memberId: whose battles.
void RequestReportData(CorpsCardReportKind kind, std::int64_t memberId,
                       std::function<void(const CorpsCardReports& reports)> callback);
void RequestTaskReward(std::int64_t taskId, std::function<void()> callback = {});  // 0: all that can be claimed

// ---- Fights ----

struct CorpsCardTarget {
  int pointId = 0;
  std::int64_t targetId = 0;  // the player who holds the point
};
void RequestCorpsCardBattle(const CorpsCardTarget& target);  // through the formation window, with an empty line-up
void RequestCorpsCardBattleFinish(const BattleOutcome& outcome, std::function<void()> callback = {});

// ---- Windows ----

void OpenCorpsCardScene();  // the war's map
void OpenClearWarTip();     // announces each clearing of the other board once
