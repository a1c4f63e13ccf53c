// What an attack on a city has brought the player or cost him: the resources in a group of four, and the trophies.
#pragma once

#include <cstdint>

#include "host/ref.h"

class Node;
struct PvpBattleRecord;

bool IsPvpBattleWon(const PvpBattleRecord& record);  // by the player
// Returns the trophies. Losses are negative, as in the group. isDefence: it was the player's own city.
std::int64_t ShowPvpSpoils(const Ref<Node>& group, const PvpBattleRecord& record, bool isDefence);
