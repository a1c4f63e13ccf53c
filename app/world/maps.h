// The shared maps of the sample world, and the one that the player is on.
#pragma once

#include <optional>

#include "app/world/sample_map.h"

class LocalServer;
struct CapitalAllianceRecord;

// Of the player's own, and of those that are after him, he hears at once; of others with his next view.
void TellSampleMarch(std::int64_t marchId);
// A march that has arrived fights for a while; false when nobody is there, or when nobody would look.
bool BeginSampleBattle(const SLGMarchData& march);

// The map that the player is on.
SampleMap& GetSampleMap();
// Moves him to another kind of map; he sees it when he enters the next time.
void ChangeSampleMap(const std::string& kind);
// Moves him to the kind of map that a scene shows, and there he goes. False when the scene is no such map.
bool VisitSampleMap(int sceneType);
TilePoint GetSampleCityPoint();
// Moves his city to a free place nearby, or near another tile; nothing when there is none.
std::optional<TilePoint> MoveSampleCity(std::optional<TilePoint> from = {});
void ProtectSampleCity(LocalServer& server, std::int64_t seconds);  // from now on

// What the alliance has marked on it, by unit; at first the player's city.
std::map<std::int64_t, Ref<SLGFlag>> GetSampleMarks(const TilePoint& city);
std::map<std::int64_t, SLGMapAlliance> GetSampleTerritories(const TilePoint& city);  // by alliance
const SLGTaskState& GetSampleMapTasks();                                             // of the war between servers

// What the player's alliance has on the capital's map, and the building there beside which his city may move for
// nothing.
Ref<CapitalAllianceRecord> GetSampleCapitalStanding();
extern std::int64_t sampleFreePlace;  // 0: none

extern int sampleEnergy;  // that he has for the maps
