// The records of the wars and the shared maps' events, used in the activities, the alliance's hub and the login.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/common/server_timing.h"
#include "game/player/player_records.h"
#include "host/ref.h"

struct ScrumWarActivityRecord {
  std::int64_t regionId = 0;
  std::string state;
  bool applied = false, matchResult = false, combatant = false;
  int rank = 0;
  double energy = 0;
  ServerTiming timing;
};

struct TableWarActivityRecord {
  enum Stage { kSignUp = 1, kMatching = 2, kBattle = 3, kSettlement = 4 };  // rows of ct_corps_table_stage
  int stage = 0, remainTimes = 0;
  bool applied = false, matchResult = false, participant = false;
  ServerTiming stateTiming;
};

struct MapBoss1Record {
  double energy = 0;
  int remain = 0, remainAlliBossReward = 0;
};

struct AutoRallyRecord {
  int remainCount = 0;
};
// An alliance member's progress.
struct MapBossLevel {
  Ref<PlayerSimpleRecord> player;
  int level = 0;
};
struct MapBoss2Record {
  int lvl = 0, totalLvl = 0, historyLvl = 0;
  std::vector<std::int64_t> claimed;
  std::optional<AutoRallyRecord> autoRally;
  std::vector<MapBossLevel> levelRecord;
};

struct InvasionMember {
  Ref<PlayerSimpleRecord> player;
  int defeated = 0;
  std::int64_t score = 0;
};
struct InvasionRecord {
  std::string state;
  int wave = 0, difficulty = 0, maxDifficulty = 0, defeated = 0;
  std::int64_t waveTime = 0;  // ms
  std::int64_t personalScore = 0, alliScore = 0;
  ServerTiming timing;
  std::vector<std::int64_t> claimed;
  std::vector<InvasionMember> member;
};

// A gift that leaders hand out.
struct RewardPackage {
  std::int64_t pkgId = 0;
  int cap = 0, assigned = 0;
};

// Who holds a title of the capital; title 1 is the king's.
struct TitleHolderRecord : PlayerCardRecord {
  std::int64_t startTime = 0;  // ms, when the title was given
};
struct CapitalWarRecord {
  std::map<int, std::int64_t> levelTimings;         // ms, when buildings of a level open
  std::map<int, Ref<TitleHolderRecord>> positions;  // by title
  std::vector<RewardPackage> package;
};

struct ContestedFront {
  std::int64_t cfgId = 0;
  std::optional<PlayerCardRecord> occupier;
};
struct FrontScrambleRecord {
  std::string state;
  ServerTiming stateTiming;
  std::int64_t score = 0;
  std::vector<std::int64_t> claimedTask;
  std::vector<ContestedFront> front;
  std::vector<RewardPackage> package;
};

struct AvaWarState {
  int state = 0, pointNum = 0;
  bool applied = false, matchResult = false, isCombatant = false;
  std::int64_t value = 0;
};

struct MazeState {
  std::string state;
  std::int64_t moveValue = 0, moveLastCd = 0;  // moveLastCd is in seconds
  std::int64_t atkValue = 0, attackCd = 0;     // attackCd, too
};

// An activity in the alliance's hub or on the shared maps; the member of its kind is set.
struct AllianceActivityRecord {
  std::int64_t id = 0;
  std::optional<ServerTiming> openTiming;
  Ref<AvaWarState> avaWar;
  Ref<MazeState> alliMaze;
  Ref<TableWarActivityRecord> tableWar;
  Ref<ScrumWarActivityRecord> scrumWar;
  Ref<MapBoss1Record> mapBoss1;
  Ref<MapBoss2Record> mapBoss2;
  Ref<InvasionRecord> invasion;
};
