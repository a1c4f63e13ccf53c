// Battles: which one runs, and the requests that start and finish those of the campaign map, the season and friends.
// Beside them stand the season (game/season/data_season.h), the defence war and the warlord's island
// (game/battle/defence_war.h, warlord.h), whose state is kept here.
//
// Starts return at once. Their callbacks run when the battle begins to load.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/battle/battle_outcome.h"
#include "host/net/codec.h"
#include "host/ref.h"

struct Award;
struct BattleStartReply;
struct PvpBattleRecord;
struct PvpSeasonRecord;

inline constexpr int kAllStars = 3;  // the most that a battle brings

// What a finish request answers, for the result windows.
struct BattleResultReply {
  Ref<Award> award;
};

struct DefenceWarRecord {
  std::int64_t cfgId = 0;  // the level: a row of ct_defense_newbie
  UnknownFields unknown;   // what the war's own window reads
};

struct WarLordRecord {
  int count = 0;             // attacks made today
  std::int64_t endTime = 0;  // of the island's period
  std::vector<std::int64_t> passId;
};

// What ClearPvpSeasonData forgets.
struct BattleSeasonData {
  Ref<BattleResultReply> battleResultData;
  Ref<PvpSeasonRecord> pvpSeasonInfo;          // empty until it was asked for
  std::map<std::int64_t, int> pvpRewardState;  // by reward for stars: 0, or kPvpRewardClaimed
  bool showPvpAttackedListUI = false;          // the attacks while the player was away are to be shown
  bool pvpSeasonResult = false;                // a new season began, which the player hasn't seen yet
  std::int64_t pvpFromSeasonId = 0, pvpToSeasonId = 0;
  bool pvpIsTier = false;          // the player's tier has changed within the season, which he hasn't seen yet
  std::optional<int> pvpFromTier;  // absent before the first promotion
  int pvpToTier = 0;
  DefenceWarRecord defWarData;
  std::optional<WarLordRecord> warLordData;
  std::int64_t WarLordCount = 0, spaceTime = 0;  // the attacks allowed a day, and when that was worked out (seconds)
};

struct BattleData : BattleSeasonData {
  std::vector<Ref<PvpBattleRecord>> pvpAttackedList;  // attacks while the player was away
  int warLordTab = 0;                                 // on which the island's window opens
  // The battle that was started last.
  int battleMode = 1;        // of BattleMode
  int battleType = -1;       // of BattlePveType or BattlePvpType
  bool isNewBattle = false;  // a new player's first battle
  // Of the scrum war's latest fight or visit, for the host.
  int pointId = 0;
  std::string levelName;
  // Of a season's match, a rehearsal, a friend's challenge, the defence war or the mine war.
  Ref<BattleStartReply> battleData;
};
extern BattleData gBattleData;

void ClearPvpSeasonData();
void ClearBattleData();  // at a login, which may be another player's
void BattlePushHandler(int type, int msgId, std::string_view data, int state);

// ---- Starts ----

// Which level to fight; what is absent isn't sent.
struct PveStartParam {
  std::optional<int> pveType;  // of BattlePveType; 1 when absent
  std::optional<std::int64_t> areaId, passId, rallyId;
};
// Saves the guide's step and, with a param, changes to the battle. The server is asked while it loads.
void RequestPveStartBattle(const std::optional<PveStartParam>& param, std::function<void()> callback = {});

struct PvpStartParam {
  std::int64_t fightBackId = 0;  // the report of the attack to answer; 0: a new match
};
void RequestPvpStartBattle(const PvpStartParam& param, std::function<void()> callback = {});

struct FriendBattleParam {
  int type = 2;
  std::int64_t targetId = 0, msgId = 0;  // the partner of the talk, and the message with the challenge
};
void RequestBattleFirendData(const FriendBattleParam& param, std::function<void()> callback = {});

// ---- While they run, and when they end ----

// The callbacks need a readable answer; GameBattle::End deals with a refused finish.
void RequestPveBattleFinish(const BattleOutcome& outcome, std::function<void()> callback = {});
void RequestPvpBattleFinish(const BattleOutcome& outcome, std::function<void()> callback = {});
void RequestFriendBattleResult(int battleStar, std::function<void(int battleStar)> callback = {});

void RequestSyncBattleStarToServer(int starNum, std::function<void()> callback = {});  // calls back on every answer
struct BattleOperationParam {
  std::int64_t recordId = 0;
  std::vector<std::string> operation;  // what the player did, in the host's form
};
void RequestBattleOperationSync(const BattleOperationParam& param);

// ---- Given by the game's interfaces; nothing here calls them yet ----

// A rehearsal against the player's own city. Its start and its finish work like those of a match.
void RequestBeatSelfStartBattle(std::function<void()> callback = {});
void RequestBeatSelfBattleFinish(const BattleOutcome& outcome, std::function<void()> callback = {});

void FreshBattleSyncToServer(const BattleOutcome& outcome, std::function<void()> callback = {});  // during the battle
