// The two formations of the hero arena, as the server keeps them, and whether a line-up for a fight is complete.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <unordered_map>
#include <vector>

#include "host/net/records.h"
#include "host/ref.h"

struct EmbattleWindowParam;
struct HeroRecord;

// The kind of line-up. Any other number stands for the camps themselves.
namespace HERO_FORMATION {
inline constexpr int CAMPS = 1;
inline constexpr int LEGION_WAR = 2;
inline constexpr int MINE_WAR = 3;
inline constexpr int BOSS = 4;
inline constexpr int EXPEDITION = 5;
inline constexpr int TABLE_WAR = 6;
inline constexpr int SCRUM_WAR = 8;
}  // namespace HERO_FORMATION

inline constexpr int kLineUpCamps = 5, kLineUpBarracks = 4;  // the city's buildings whose units can take part
inline constexpr int kAttackTab = 1;                         // where windows show a line-up's attackers

using HeroFormation = std::map<std::int64_t, std::int64_t>;  // slot to hero ID; may name heroes that are gone

struct EmbattleData {
  HeroFormation attackList, defendList;
  std::int64_t heroArenaAttackFight = 0;                      // summed over the attackers that are owned
  bool isRequestHeroArenaFormation = false;                   // both have been fetched
  std::unordered_map<std::int64_t, bool> heroArenaDefendMap;  // the heroes in defendList
};

extern EmbattleData gEmbattleData;

void ClearEmbattleData();

// ---- Who stands where ----

bool HeroIsOnHeroArenaDefend(std::int64_t heroId);

// ---- Storing, and requests ----

void UpdateHeroArenaAttackFormationFight();                  // also tells the windows
void RequestArenaList(std::function<void()> callback = {});  // calls back also when the reply is unreadable
// Saves a whole formation.
void RequestSaveFormation(const HeroFormation& heroList, bool isAttack, std::function<void()> callback = {});

void OpenEmbattleWindow(const std::optional<EmbattleWindowParam>& param);

// ---- Red points of line-ups ----

// Whether a camp lacks a healthy attacker. emBattleType: the camps themselves, the legion war or the mine war.
bool CheckEmbattleHeroRedState(int emBattleType);
bool CheckEmbattleBarrackRedState();  // an assembly area lacks troops, or is training
bool IsShowBarrackRedState();         // one lacks a troop type, or troops that are ready
// An assembly area's current record, with the level that a window was opened with (0: its own). Empty when it has gone.
TRBBuilding GetAssemblyArea(std::int64_t buildId, int buildLevel = 0);
// How many units of a troop type fit into a barracks. people: the column that holds the barracks' capacity.
std::int64_t GetBarrackRoom(const TRBBuilding& barrack, std::int64_t armyId, const char* people = "population");

// ---- Given by the game's interfaces; nothing here calls them yet ----

struct EmbattleHeroEntry {
  int atkState = 0, defState = 0;         // 1: he stands there
  std::int64_t atkPos = -1, defPos = -1;  // his slots
  Ref<HeroRecord> heroData;
  std::int64_t fightPower = 0;
};
std::vector<EmbattleHeroEntry> GetEmBattleHeroList();  // all owned heroes, in the store's order

struct FormationPlace {
  bool isIn = false;
  std::int64_t slot = -1;
};
FormationPlace CheckHeroIsFormationAttack(std::int64_t heroId);
FormationPlace CheckHeroIsFormationDefend(std::int64_t heroId);
bool CheckIsFormationSameHero(bool isAttack, std::int64_t heroModelId);  // one of that model stands there
