// How many troops the player may send onto the shared maps, who is in them, and the rows of the tips that break down
// their strength (game/tips/slg_tips.h).
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/slg/slg_records.h"

struct SLGBattleSide;
struct TRBBuilding;

struct SLGUnlockedTroops {
  int count = 0, byLevel = 0;             // all; those that the headquarters give
  std::vector<std::int64_t> expireTimes;  // of each, in ms; -1: for good
};
SLGUnlockedTroops GetUnlockTeamNumSLG();

// A troop that the player can't field yet, and what he is told.
struct SLGTroopLock {
  enum Kind { kByLevel, kMarch, kMarchForGood } kind = kByLevel;
  std::string unlockStr;
};
std::vector<SLGTroopLock> GetSLGTroopLocks();

// ---- Soldiers: the troops borrow them from the attack barracks ----

// Those of one barracks that march in a troop.
int CapitalGetTeamArmyNum(int troopId, const TRBBuilding& barrack);
int getCityUseArmyNumByBuildingId(std::int64_t buildingId);  // those at home
int GetMostTeamSoldiers(const TRBBuilding& barrack);         // that a barracks lends to one troop

// ---- What stands in a troop ----

std::int64_t GetSLGTeamTroopHeroes(const SLGTroopData& troop);  // the first hero, who leads it; 0: none
double GetSLGHeroHealth(const SLGTreatingHero& hero);           // the share of his hit points that he has by now

struct SLGTeamFightData {
  struct Hero {
    std::int64_t heroId = 0;
    double heroFight = 0;
  };
  struct Elite {
    std::int64_t eliteId = 0;
    double eliteFight = 0;
  };
  struct Soldiers {
    BarrackTroopRecord soldier;
    double fightAddition = 0;  // the bonus on their attack, a fraction
  };
  std::vector<Hero> heroes;
  std::optional<Elite> elite;
  std::vector<Soldiers> soldiers;  // by barracks
};
// Also updates the soldiers in the troop's formation.
SLGTeamFightData GetSLGTeamHeroFightData(int troopId);

// ---- The rows of the tips ----

struct SLGTeamViewRow {
  // 1 title; 2 sum; 10 power; 3 load; 20 and 21 the bonuses on hit points and attack, 30 what they are made of
  int viewType = 0;
  std::string name;
  double value = 0;  // a bonus is a fraction
};

struct SLGTeamView {
  std::vector<SLGTeamViewRow> rows;
  double total = 0;
};

SLGTeamView GetSLGTeamHeroFightViewData(int troopId);                    // power; bonuses aren't part of it
SLGTeamView GetSLGTeamHeroGatherViewData(int troopId);                   // load
SLGTeamView GetSLGMailHeroAndElitePowerData(const SLGBattleSide& side);  // of one side in a report
