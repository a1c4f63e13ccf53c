// What the windows of the hero arena have in common.
#pragma once

#include <string>

#include "game/arena/data_hero_arena.h"

class Node;

// Head, name, power and score. Rankings that are closed write the power without separators.
void ShowArenaPlayer(const Ref<Node>& place, const HeroArenaEntry& entry, bool hasSeparators = true);

// The text of the challenge button: `textIfFree` while free ones are left, otherwise whether the player has a ticket.
std::string GetChallengeText(const std::string& textIfFree);
// Whether a free challenge or a ticket is left.
bool HasChallenge();
