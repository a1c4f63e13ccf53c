// The shared maps of the sample world, and the one that the player is on.
#pragma once

#include <optional>

#include "app/world/sample_map.h"

struct CapitalAllianceRecord;

// The map that the player is on.
SampleMap& GetSampleMap();
// Moves him to another kind of map, which he sees the next time he enters. His troops are home at once.
void ChangeSampleMap(const std::string& kind);
// Makes a change that the player sees at once if he is there.
void SetSampleUnit(SLGUnitData unit);
void RemoveSampleUnit(std::int64_t unitId);
void RenewSampleUnit(const SLGUnitData& unit);           // the same, but another one comes with the next full hour
Ref<SLGBuilding> OpenSampleBuilding(SLGUnitData& unit);  // its building, to be changed; empty when it is none
// Moves him to the kind of map that a scene shows, and enters it. False when the scene isn't such a map.
bool VisitSampleMap(int sceneType);
TilePoint GetSampleCityPoint();
std::optional<TilePoint> MoveSampleCity();     // to a free place nearby; empty when there is none
void ProtectSampleCity(std::int64_t seconds);  // from now on; 0: no longer
void ShowSamplePower();                        // his city has the power that he has now

// What the alliance has marked on the map, by unit; initially the player's city.
std::map<std::int64_t, Ref<SLGFlag>> GetSampleMarks(const TilePoint& city);
std::map<std::int64_t, SLGMapAlliance> GetSampleTerritories(const TilePoint& city);  // by alliance
void FinishSampleTask(const SLGUnitData& goal);  // the player has done the radar's task there
void EndSampleTasks();                           // those whose time is over, with what stands on the map for them
const SLGTaskState& GetSampleMapTasks();         // of the war between servers
std::int64_t GetSampleServerScore();             // of his alliance in it
void AddSampleMapPoints(double points);          // won by the player's troops there; on other maps these don't count

// What the player's alliance has on the capital's map, and the building next to which his city may move for free.
Ref<CapitalAllianceRecord> GetSampleCapitalStanding();
std::vector<SLGDeclaredBuilding> ListSampleDeclarations();  // its war on a stronghold there
bool IsSampleStrongholdOpen(const SLGUnitData& unit);       // his alliance holds it, or its war there is on
void TakeSampleStronghold(SLGUnitData& unit);               // his alliance has beaten those who held it
extern std::int64_t sampleFreePlace;                        // 0: none

const std::map<int, SLGAssemblePower>& GetSampleRallyRules();  // for the player's rallies, by their kind

// His energy for the maps. A point comes back each minute, which the client doesn't count.
void TellSampleEnergy();
void AddSampleEnergy(int points);
void PaySampleEnergy(int points);  // and the client hears what is left
