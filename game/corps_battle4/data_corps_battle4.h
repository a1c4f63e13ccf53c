// The scrum war: four alliances fight over one map of buildings, as an activity.
//
// Entering the map brings the whole war; pushes keep it current. What the map's window has yet to paint waits in
// `updatePoint`, `updateUnitFlag` and `removeFlag`, once for each point.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string_view>
#include <vector>

#include "game/battle/battle_reports.h"
#include "game/common/log_entry.h"
#include "game/common/map_marks.h"
#include "game/common/server_timing.h"
#include "game/corps/alliance_records.h"
#include "game/heroes/formation_ahead.h"
#include "game/heroes/formation_records.h"
#include "game/task/war_tasks.h"
#include "host/ref.h"

class ConfigRow;
struct BattleOutcome;
struct BattleStartReply;
struct OtherPlayerInfoRecord;

inline constexpr int kScrumEnergyCap = 59;  // row of ct_activity_config

// What the war's tasks ask for: their "task_type".
namespace ScrumWarTaskType {
inline constexpr int kOwnAttacks = 79, kOwnSkills = 80;
inline constexpr int kMembersAttacks = 81, kMembersSkills = 82;
}  // namespace ScrumWarTaskType

// ---- Records ----

// Score that grows while the alliance holds buildings.
struct ScrumWarTimedScore {
  std::int64_t score = 0;
  std::int64_t refreshedAt = 0;  // server time in seconds; 0: it doesn't grow
  double speed = 0;              // a second
};
struct ScrumWarAllianceRecord {
  AllianceSimpleRecord alliance;
  std::int64_t score = 0;  // what is banked
  ScrumWarTimedScore timedScore;
  std::vector<int> attackCount, skillCount;  // of each member

  std::int64_t GetTotalScore() const;  // now
};

struct ScrumWarPointSkillRecord {
  int cfgId = 0, count = 0;
  std::optional<ServerTiming> timing;  // absent: for ever
};
struct ScrumWarOccupier {
  std::int64_t alliId = 0;
  Ref<PlayerSimpleRecord> player;  // who is stationed there; empty: nobody
};
struct ScrumWarPointRecord {
  int id = 0;
  std::optional<ScrumWarOccupier> occupier;
  std::int64_t attackingBy = 0;  // under attack
  std::vector<ScrumWarPointSkillRecord> skill;
  double benefit = 0;       // a fight bonus: 0.1 for +10 %
  double destroy = 0;       // 0 to 1
  ServerTiming protection;  // nobody can attack it
};

struct ScrumWarEnergyRecord {
  std::int64_t count = 0;        // at refreshedAt
  std::int64_t refreshedAt = 0;  // server time in seconds; 0: it doesn't recover
  double speed = 0;              // a minute
};
struct ScrumWarPlayerRecord {
  std::optional<ScrumWarEnergyRecord> energy;
  std::optional<FormationsReply> heroForm;  // what attackList and defendList show
  PlayerSimpleRecord player;
  std::vector<std::int64_t> claimedTaskId;
  int attackCount = 0, skillUseCount = 0;
};

// A member's part in the war, and the alliance's.
struct ScrumWarMemberRecord {
  PlayerSimpleRecord playerInfo;
  int pointId = 0;  // that he holds; 0: none
  int attackNum = 0, defenceNum = 0;
};
struct ScrumWarOverviewRecord {
  int memberNum = 0, points = 0, totalAttackNum = 0, totalDefenceNum = 0;
  std::int64_t score = 0;
  std::vector<ScrumWarMemberRecord> players;
};

// ---- The store ----

struct ScrumWarTarget {
  int pointId = 0;
  std::optional<std::int64_t> targetId;  // the player who is stationed there; absent: the point's own defence
};
struct ScrumWarInspection {
  int pointId = 0;
  std::int64_t regionId = 0;
  Ref<AllianceSimpleRecord> alliance;  // who holds the point; not sent
};

struct CorpsBattle4Data {
  enum MapState { kBattle = 1, kView = 2 };  // kView: nothing but the map itself
  int mapState = kBattle;
  int useSkinId = 0;  // the skill that the player aims; 0: none
  std::map<std::int64_t, Ref<ScrumWarAllianceRecord>> alliance;
  std::map<int, Ref<ScrumWarPointRecord>> point;
  ScrumWarPlayerRecord playerData;
  FormationAhead attackList, defendList;
  std::map<int, MapMarkRecord> unitFlag;  // by point
  std::set<int> updatePoint, updateUnitFlag, removeFlag;
  ScrumWarOverviewRecord view;
  std::vector<BattleReportRecord> report;
  std::vector<LogEntryRecord> logs;
  int selfPlayerPoint = 0;  // where the player is stationed; kept by the map's window

  Ref<BattleStartReply> battleData;
  BattleLossRecord battleResultData;
  std::int64_t battleResultDataScore = 0;

  // ---- Changes. An empty list or record has no effect ----
  void UpdateAllianceData(const std::vector<Ref<ScrumWarAllianceRecord>>& alliances, bool isReset);
  void UpdatePointData(const std::vector<Ref<ScrumWarPointRecord>>& points, bool isReset);
  void UpdatePlayerData(const std::optional<ScrumWarPlayerRecord>& player);
  void UpdateFlag(const std::map<int, MapMarkRecord>& flags);
  void RemoveFlag(const std::vector<int>& pointIds);
  enum TeamKind { kAttackTeam = 1, kDefendTeam = 2 };
  void UpdateTeamData(int state, const std::map<std::int64_t, std::int64_t>& heroList);  // saves it, too
  void KeepTeams();  // writes the lists into the player's record

  // ---- Questions ----
  const std::map<std::int64_t, Ref<ScrumWarAllianceRecord>>& GetAllAlliances() const { return alliance; }
  Ref<ScrumWarAllianceRecord> GetAlliancesById(std::int64_t alliId) const;
  const std::map<int, Ref<ScrumWarPointRecord>>& GetAllPoint() const { return point; }
  Ref<ScrumWarPointRecord> GetPointById(int id) const;
  const ScrumWarPlayerRecord& GetPlayerData() const { return playerData; }
  std::int64_t GetEnergy() const;  // may lie above the cap
  Ref<ConfigRow> GetMapPointCfgById(int id) const;
  std::vector<Ref<ConfigRow>> GetRankData() const;    // rows of ct_activity_corps_scrum_rank in their order
  std::vector<WarTaskView> GetCorpsCardTask() const;  // rows of ct_activity_corps_scrum_task
  std::vector<WarTaskView> GetTaskShow() const;       // without the claimed ones
  int GetTaskRed() const;                             // how many can be claimed

  // ---- The map ----
  void EnterCorpBattle4Map(std::int64_t regionId, std::function<void()> callback = {},
                           std::function<void()> returnCallback = {});  // the second when it can't be entered
  // Requests what the map's scene needs. There is no callback without an alliance or an answer.
  void RequestMap(std::int64_t regionId, std::function<void()> enter);
  void OpenSceneMap();  // to look at

  // ---- Fights ----
  void RequestBattleStart(const ScrumWarTarget& target);  // through the formation window
  // Shows the city behind a point that was inspected.
  void RequestCheckCity(const ScrumWarInspection& inspection, const Ref<OtherPlayerInfoRecord>& city);
  bool UpdateBuildIsDead(std::int64_t buildId) const;  // in that city
};
extern CorpsBattle4Data gCorpsBattle4Data;

void ClearCorpsBattle4Data();
void CorpsBattle4PushHandler(int type, int msgId, std::string_view data, int state);

std::int64_t GetScrumWarRegion();  // of the running war; 0 without one

// ---- Requests ----

void RequestIntoCorpsBattle4Map(std::int64_t regionId, std::function<void()> callback = {});
void RequestInspectCorps4Battle(const ScrumWarInspection& param,
                                std::function<void(const Ref<OtherPlayerInfoRecord>& city)> callback = {});
void RequestCorps4BattleOver(const BattleOutcome& outcome, std::function<void()> callback = {});
void RequestUseSkillPoint(int skillId, int pointId);
void RequestOccupyPoint(int pointId, std::function<void()> callback = {});
void RequestChangeTeam(bool attack, const std::map<std::int64_t, std::int64_t>& heroes,
                       std::function<void()> callback = {});
void RequestCorpsBattle4Applying(std::function<void()> callback = {});
void RequestCorpsBat4ReciveTaskReward(std::int64_t taskId, std::function<void()> callback = {});  // 0: all
void RequestUnitFlag(int pointId, const std::optional<MapMarkRecord>& mark, std::function<void()> callback = {});
enum class ScrumWarReportKind { kOverview = 0, kBattles = 1, kLog = 2 };
void RequestReportLog(ScrumWarReportKind type, std::function<void()> callback = {});

// ---- Given by the game's interfaces; nothing here calls them yet ----

void RequestCorpsBattle4GetTeam(std::function<void()> callback = {});
void RequestCorpsBat4ResultReward(std::function<void()> callback = {});
void RequestQuitMap(std::function<void()> callback = {});
