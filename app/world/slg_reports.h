// The reports of the sample player's troops from the shared maps.
#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "game/battle/battle_units.h"
#include "game/player/player_records.h"

struct Award;
struct SLGMarchData;
struct SLGUnitData;
struct TilePoint;

// One side of a fight.
struct SampleFighter {
  PlayerSimpleRecord player;
  std::vector<BattleHeroRecord> heroes;
  std::map<std::int64_t, double> health;  // the share of their hit points that wounded heroes came with, by ID
  double power = 0;                       // of all of them
  int soldiers = 0, lost = 0;
};

// The player's troop is among the attackers; the first of them leads.
void ReportSampleBattle(const SLGUnitData& unit, const std::vector<SampleFighter>& attackers,
                        const SampleFighter& defender, bool attackerWins, int costEnergy, const Award& loot);
void ReportSampleInvasion(const SLGMarchData& march, const SLGUnitData& city);  // beaten off
// What a troop has brought home stays in the report until the player fetches it.
void ReportSampleLoad(std::int64_t cfgId, const TilePoint& point, const Award& award);
