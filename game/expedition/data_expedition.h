// The expedition: three trials, each a row of levels with up to three stars, open on certain weekdays.
//
// Stars add up to rewards, and a trial with a cleared level can be swept: for a reward without a fight. All progress is
// reloaded at login and whenever the expedition is opened.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "game/heroes/formation_records.h"
#include "game/player/player_records.h"
#include "host/net/codec.h"
#include "host/ref.h"

class ConfigRow;
struct Award;
struct BattleOutcome;
struct BattleResultReply;
struct BattleStartReply;

inline constexpr int kExpeditionWindow = 480;  // takes nothing

namespace ExpeditionType {
inline constexpr int hero = 1;     // fought like the hero arena
inline constexpr int soldier = 2;  // against a city
inline constexpr int defend = 3;   // listed and ranked, but not open yet
}  // namespace ExpeditionType

// A player's way through a trial.
struct ExpeditionPassRecord {
  int type = 0;                                // of ExpeditionType
  std::map<std::int64_t, int> star;            // by level, a row of ct_expedition_information
  std::vector<std::int64_t> claimed;           // star rewards, by the stars that they ask for
  int sweep = 0;                               // sweeps left
  Ref<PlayerCardRecord> top1;                  // the best player; empty: nobody yet
  std::map<std::int64_t, std::int64_t> power;  // of the enemy, by level
};

// The line-ups for all trials. The windows change them here, and they go to the server whole with each start.
struct ExpeditionFormRecord {
  std::map<std::int64_t, std::int64_t> hero;  // of the hero trial, by slot
  TeamRecord soldier, defend;                 // attackers and defenders of the other two, by camp and barracks
  std::map<std::int64_t, std::int64_t> elitePower, armyPower;  // of an elite army, and of one unit of a troop type
  UnknownFields unknown;
};

// One of the victories that a level remembers.
struct ExpeditionClearRecord {
  int type = 0;  // 0 the first one, 1 that with the least power, 2 the latest
  Ref<PlayerCardRecord> player;
  std::int64_t time = 0;  // ms
  std::int64_t power = 0;
  std::int64_t battleId = 0;  // of its replay
};

struct ExpeditionData {
  std::map<int, Ref<ExpeditionPassRecord>> passData;  // by ExpeditionType
  int weekDay = 1, nextStartDay = 1;                  // as the server names them
  ExpeditionFormRecord formData;
  bool isFirstUnlock = false;  // shows a red point until the expedition is opened

  // ---- The way through a fight ----
  int curExpeditionType = 0;                // the trial that was opened last
  std::int64_t curAttackLevelId = 0;        // of the last start
  std::int64_t nextAttackLevelId = 0;       // on offer after a fight
  bool isOpenNextArraying = false;          // the trial's window goes straight on to it
  std::int64_t ownHeroAttackFight = 0;      // power of the line-up
  Ref<BattleStartReply> battleData;         // of the last fight
  Ref<BattleResultReply> battleResultData;  // likewise
  bool isExpeditionReport = false;          // a level's replay was asked for
};
extern ExpeditionData gExpeditionData;

void ClearExpeditionData();

// ---- Progress ----

// An empty record before the first reply and for a trial that it lacks. Hold it while you walk through its parts.
Ref<ExpeditionPassRecord> GetExpeditiontPassDataByType(int type);
std::vector<Ref<ConfigRow>> GetExpeditionLevels(int type);  // in their order
int GetExpeditiontPassNumByType(int type);                  // levels with a star
int GetExpeditiontStarNumByType(int type);                  // all its stars
int GetExpeditiontLevelStarNum(int type, std::int64_t levelId);
bool GetExpeditiontStarRewardIsClaimed(int type, std::int64_t star);

struct NearlyStarReward {
  Ref<ConfigRow> next;       // the first one not reached, or the last of all
  Ref<ConfigRow> claimable;  // the first one to claim; either may be empty
};
NearlyStarReward GetNearlyStarRewardByType(int type);

struct ExpeditionOpenDays {
  bool isOpen = false;  // today, by UTC
  std::string days;     // all of them, for the player
};
ExpeditionOpenDays ExpeditionTypeIsOpen(int type);

inline std::int64_t GetExpeditionRankId(int type) { return 10009 + type - ExpeditionType::hero; }  // its leaderboard

bool IsShowExpeditionRedPointByType(int type);  // sweeps are left
bool IsShowExpeditionRedPoint();

// ---- Requests ----

void RequestExpeditionData(std::function<void()> callback = {});
// The callback runs when the expedition's window is open.
void RequestOpenExpedition(std::function<void()> callback = {});
// Books the award. Without an award there is no callback.
void RequestExpeditionSweep(int type, std::function<void(const Ref<Award>& award)> callback = {});
// For reaching this many stars; 0: all that can be claimed.
void RequestExpeditionStarReward(int type, std::int64_t star,
                                 std::function<void(const Ref<Award>& award)> callback = {});
void RequestExpeditionRecord(std::int64_t cfgId,
                             std::function<void(const std::vector<ExpeditionClearRecord>& record)> callback = {});

// ---- Fights ----

// Attacks a level of curExpeditionType with the line-ups of formData. The callback runs when the battle begins to load.
void RequestExpeditionStartBattle(std::int64_t levelId, std::function<void()> callback = {});
void RequestExpeditionBattleFinish(const BattleOutcome& outcome, std::function<void()> callback = {});
