// What the shared maps hold, as config describes it. A row that doesn't exist is an empty Ref.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "host/ref.h"

class ConfigRow;
struct SLGMarchData;

Ref<ConfigRow> GetMonsterById(std::int64_t id);               // a monster, or the rebels' boss
Ref<ConfigRow> GetAssembleMonsterById(std::int64_t id);       // for rallies, and the bosses of events
Ref<ConfigRow> GetSLGMarchNpcCfg(const SLGMarchData& march);  // of an invasion, which no player has sent
Ref<ConfigRow> GetSLGResourceCfgById(std::int64_t id);
Ref<ConfigRow> GetSLGBuildingCfgById(std::int64_t id);
Ref<ConfigRow> GetSLGKVKDoorCfg(std::int64_t doorId, int zone);  // a gate, for the alliances of a zone
std::vector<Ref<ConfigRow>> GetSLGAssembleAutonCfg();            // what troops can join on their own, by ID

std::string GetSLGCfgById(std::int64_t id);   // a tunable of the maps; empty without one
double GetSLGCfgNumberById(std::int64_t id);  // the same as a number

// ---- Given by the game's interfaces; nothing here calls them yet ----

Ref<ConfigRow> GetSLGBuildingCfgByTypeAndLevel(int type, int level);  // the first one
Ref<ConfigRow> GetSLGKVKDayById(std::int64_t id);
