// The wars for fronts in the sample world. In one, alliances hold fronts against each other. In the other, the player's
// alliance drives enemies out of its outpost, and its members gather faster until the enemies come back.
#pragma once

#include <vector>

#include "host/ref.h"

struct SLGMarchData;
struct SLGUnitData;

void RunSampleFrontWars();     // brings them up to date
double GetSampleGatherRate();  // the bonus on the speed of gathering

// ---- The outpost ----

bool IsSampleOutpostFought();  // enemies are there, and the war for it has begun
double GetSampleOutpostDefence();
// These troops have beaten some of the enemies.
void ClearSampleOutpost(const std::vector<Ref<const SLGMarchData>>& fighters);

// ---- The fronts ----

bool AreSampleFrontsFought();             // their war is on
void TakeSampleFront(SLGUnitData& unit);  // the player's alliance has arrived, and holds it from now on
