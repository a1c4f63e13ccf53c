// The cities of the sample world.
#pragma once

#include <cstdint>

#include "host/net/local_server.h"

inline constexpr std::int64_t kRiflemen = 1101, kGunners = 1102;  // soldiers

void BeginSampleCity();                                // the player's own
void UpdateSampleLineUp(const TRBBuilding& barracks);  // soldiers have left it, returned or fallen

// Builds another player's city, as a visitor finds it. They all have the same layout. Returns its hero camp.
std::int64_t BuildSampleCity(std::int64_t playerId, int headquartersLevel);
