// What the server sends about a tournament, within the activity of its kind: where the season stands, who takes part,
// the matches, and the player's own teams.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/battle/battle_units.h"
#include "game/common/server_timing.h"
#include "game/heroes/formation_records.h"
#include "game/player/player_records.h"

// ---- The mass election ----

struct TopPvpMassStat {
  int winCount = 0;
  std::int64_t killed = 0;
  double hurt = 0;
  std::int64_t time = 0;  // seconds
  int battleStar = 0;     // in sieges; likewise `destroy`
  double destroy = 0;
};
struct TopPvpEntrant {
  PlayerCardRecord player;
  TopPvpMassStat massStat;
  double hisMaxPower = 0;  // the highest that the entrant ever had
};
struct TopPvpMassForm {
  std::optional<bool> win;  // absent: not fought yet
  std::vector<BattleHeroRecord> hero;
  std::int64_t reportId = 0;  // of the replay; 0: none
};
struct TopPvpMassOpponent {
  std::int64_t pid = 0;
  int index = 0;  // their order, from 1
  std::optional<TopPvpMassForm> form;

  bool IsFought() const { return form && form->win; }
};

// ---- Matches ----

// One of the up to three fights of a match.
struct TopPvpTeamResult {
  std::optional<bool> win;  // absent: not fought yet
  std::int64_t reportId = 0;
  std::map<std::int64_t, BattleHeroRecord> hero;  // by slot; in sieges by camp
  double hurt = 0;
  std::int64_t kill = 0, time = 0;  // time in seconds
  int battleStar = 0;
  double destroy = 0;
};
struct TopPvpMatchSide {
  std::int64_t pid = 0;
  std::map<int, TopPvpTeamResult> form;  // by team
};
struct TopPvpMatch {
  TopPvpMatchSide left, right;
  std::int64_t winner = 0;  // 0: undecided
};
struct TopPvpBracket {
  std::vector<TopPvpMatch> quarter, semi;
  std::optional<TopPvpMatch> last, last2;  // the final, and the match for the third place
};

// ---- The tournament ----

struct TopArenaRecord {
  std::string stage, selfHighStage;        // such as "SEMI_FINAL"; the second is empty before the player is placed
  bool matched = false;                    // the player takes part
  int periodId = 0;                        // the season
  std::int64_t gid = 0;                    // the player's zone
  std::map<std::int64_t, int> groupIndex;  // the zones' numbers, as players see them
  int selfSubGrpId = 0;                    // the player's group, 1 to 8; 0: none
  ServerTiming timing;                     // of the stage
  std::map<std::int64_t, TopPvpEntrant> mass;
  std::map<std::int64_t, TopPvpMassOpponent> massOpponent;
  std::map<int, TopPvpBracket> groupStage;  // by group
  TopPvpBracket groupFinal;                 // of the zone
  std::map<int, TeamRecord> form;           // the player's teams: 1 to 3, and in sieges the defenders 11 to 13
};
