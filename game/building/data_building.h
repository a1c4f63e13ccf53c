// The player's buildings, the heroes that guard them, and how a building looks in a window.
//
// The host's building records (garrisonHero) and the heroes' own (bid) say who guards which building. A building takes
// one hero, from the level given in ct_country_model (garrison_on; 0: never).
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string_view>
#include <vector>

#include "host/ref.h"

class ConfigRow;
class Node;
struct GarrisonReply;
struct TRBBuilding;

void ClearBuildingData();
void BuildingPushHandler(int type, int msgId, std::string_view data, int state);

// The player's.
std::vector<TRBBuilding> GetBuildingsOfModel(std::int64_t modelId);  // in the host's order
TRBBuilding GetBuildingById(std::int64_t buildingId);                // empty when there is none
void UpdateBuilding(const TRBBuilding& building);                    // hands the host a newer record
int GetBuildingState(const TRBBuilding& building);                   // of BUILDING_STATE
inline constexpr std::int64_t kNewBuildingId = -100'000;             // and below: the server doesn't know it yet

// ---- Garrisons ----

// What a hero of that star adds to a building of that model (a row of ct_garrison); an awakened one has a row of his
// own, whatever his star.
Ref<ConfigRow> GetGarrisonCfgByStar(std::int64_t modelId, int star, bool isAwake);
// To the building's hit points or its damage. In percent, not rounded; 0 without a row.
inline constexpr int kHitPointBonus = 1, kDamageBonus = 2;
double GetGarrisonAttrAdd(std::int64_t modelId, int star, bool isAwake, int quality, int attrIdx);
bool GetIsShowGarrisonTotal();  // a building of the player can take a hero

// Stores the buildings and heroes that have changed.
void UpdateGarrisons(const GarrisonReply& changed);
// Places heroes or takes them out, by the type of GarrisonRequest: building ID to hero ID. Shows no busy overlay.
void RequestBuildingGarrison(int type, const std::map<std::int64_t, std::int64_t>& details,
                             std::function<void()> callback = {});

// ---- Looks ----

// Makes a node look like the building of that model, nation and level. The army group takes its shape from the
// building's record unless one is given.
void ChangeBuildingAnim(const Ref<Node>& buildAnim, std::int64_t modelId, const TRBBuilding* buildingData,
                        int playerNation, int buildingLevel, std::optional<int> armyGroupShape = {});
// Returns the flag on a building; empty where there is none.
Ref<Node> ShowBuildingFlag(const Ref<Node>& buildAnim, int nation);
// The badge with the last digit of the building's population, or with the number of the barracks.
void UpdatePopNum(const Ref<Node>& anim, std::int64_t buildingModeId, int level, const TRBBuilding* buildingData);
