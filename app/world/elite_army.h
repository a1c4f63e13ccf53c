// The elite armies of the sample player, and their equipment.
#pragma once

#include "game/elite_army/data_elite_army.h"

extern EliteArmysRecord sampleElites;

void WoundSampleElite(std::int64_t seconds);  // the army that attacks
