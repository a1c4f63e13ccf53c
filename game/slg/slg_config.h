// What the shared maps hold, as config describes it. A row that doesn't exist is an empty Ref.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "host/ref.h"

class ConfigRow;
struct SLGMarchData;
struct SLGTargets;

Ref<ConfigRow> GetMonsterById(std::int64_t id);               // a monster, or the rebels' boss
Ref<ConfigRow> GetAssembleMonsterById(std::int64_t id);       // for rallies, and the bosses of events
Ref<ConfigRow> GetSLGMarchNpcCfg(const SLGMarchData& march);  // of an invasion, which no player has sent
Ref<ConfigRow> GetSLGResourceCfgById(std::int64_t id);
Ref<ConfigRow> GetSLGBuildingCfgById(std::int64_t id);
Ref<ConfigRow> GetTargetBuilding(const SLGTargets& targets);     // that a march or a rally goes for
inline constexpr int kCapitalBuilding = 14;                      // the "type" of the capital's centre
Ref<ConfigRow> GetSLGKVKDoorCfg(std::int64_t doorId, int zone);  // a gate, for the alliances of a zone
std::vector<Ref<ConfigRow>> GetSLGAssembleAutonCfg();            // what troops can join on their own, by ID

// The column "type" of what rallies fight.
namespace SLGBossType {
inline constexpr int kPlain = 1;
inline constexpr int kOfPlayer = 2;
inline constexpr int kOfAlliance = 3;  // of the event "artillery"
inline constexpr int kNorthern = 4;    // of the event "northern battlefield"; a player's, too
}  // namespace SLGBossType

// ---- Tunables ----

std::string GetSLGCfgById(std::int64_t id);   // a tunable of the maps; empty without one
double GetSLGCfgNumberById(std::int64_t id);  // the same as a number

// The IDs of those that several files read.
namespace SLGCfg {
inline constexpr int kDeclarationsPerDay = 425;
inline constexpr int kDeclarationSeconds = 426;  // how long a declaration of war is valid
inline constexpr int kSecondsToWin = 430;        // for which an alliance has to hold the capital's centre
}  // namespace SLGCfg

// ---- Given by the game's interfaces; nothing here calls them yet ----

Ref<ConfigRow> GetSLGBuildingCfgByTypeAndLevel(int type, int level);  // the first one
Ref<ConfigRow> GetSLGKVKDayById(std::int64_t id);
