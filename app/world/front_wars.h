// The wars for fronts in the sample world. In one, alliances hold fronts against each other. In the other, the player's
// alliance drives enemies out of its outpost; until they come again its members gather faster.
#pragma once

#include <cstdint>
#include <vector>

#include "host/ref.h"

struct SLGMarchData;
struct SLGUnitData;

void RunSampleFrontWars();     // brings them up to date
double GetSampleGatherRate();  // the bonus on the speed of gathering

// ---- The outpost ----

bool IsSampleOutpostFought();  // enemies are there, and the war for it is on
double GetSampleOutpostDefence();
// Some of the enemies are beaten, by these.
void ClearSampleOutpost(const std::vector<Ref<const SLGMarchData>>& fighters);

// ---- The fronts ----

void TakeSampleFront(SLGUnitData& unit);  // the player's alliance is there, and holds it from now on
