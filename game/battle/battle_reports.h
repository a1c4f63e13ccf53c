// The records of a battle: who fought with what, how it ended, and what was said about it.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/battle/battle_units.h"
#include "game/common/player_text.h"
#include "game/player/player_records.h"

// The comment of the one who won.
struct LeaveMessageRecord {
  PlayerText content;
  bool read = false;
};

struct BattleSideRecord : PlayerCardRecord {
  std::vector<BattleHeroRecord> heroes;
  BattleEliteRecord elite;
};

// A fight for a point of a war's map.
struct BattleReportRecord {
  std::int64_t reportId = 0, pointId = 0;
  std::int64_t createdAt = 0;  // ms
  BattleSideRecord attacker, defender;
  std::vector<BattleTroopRecord> atkArmies;
  bool win = false, defeated = false;
  int battleStar = 0;
  double destroy = 0;  // the share of the buildings that fell
  std::optional<LeaveMessageRecord> leaveMsg;
};

// What an attack on a city has brought or cost.
struct ResourceValue {
  int type = 0;  // 1 gold, 2 wood, 3 oil, 4 iron, 21 trophies
  std::int64_t value = 0;
};

// An attack on a player's city.
struct PvpBattleRecord {
  std::int64_t recordId = 0, battleId = 0;
  std::int64_t attackerId = 0, winnerId = 0;
  std::int64_t recordAt = 0;  // ms
  Ref<PlayerSimpleRecord> attacker, defender;
  Ref<AllianceSimpleRecord> alliance;
  std::vector<ResourceValue> resource, defResource;
  std::vector<BattleHeroRecord> heroes;
  BattleEliteRecord elite;
  std::vector<BattleTroopRecord> armies;
  std::optional<LeaveMessageRecord> message;
  bool beatBack = false;  // it was answered already
};

// What a won or lost fight has cost the player, in the answers to the finish requests of the wars.
struct LostHeroRecord {
  std::int64_t heroId = 0;
  double currHp = 0;  // 0: fallen
};
struct LostTroopRecord {
  std::int64_t ctId = 0;  // its model group
  std::int64_t deadCount = 0;
};
struct BattleLossRecord {
  std::vector<LostHeroRecord> mineHeroes;
  BattleEliteRecord mineElite;
  std::vector<LostTroopRecord> mineTroops;
};

// How long ago a battle was, in words; at least a minute. createdAt in ms.
std::string GetReportAge(std::int64_t createdAt);
