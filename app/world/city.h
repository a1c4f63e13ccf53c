// The cities of the sample world.
#pragma once

#include <cstdint>

#include "host/net/local_server.h"

// Builds the city of another player, as a visitor finds it. All of them are laid out alike. Gives its hero camp.
std::int64_t BuildSampleCity(LocalServer& server, std::int64_t playerId, int headquartersLevel);
