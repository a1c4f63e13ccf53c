// What the windows of the hero arena have in common.
#pragma once

#include <string>

#include "game/arena/data_hero_arena.h"

class Node;

// Head, name, power and score. Rankings that are closed write the power without separators.
void ShowArenaPlayer(const Ref<Node>& place, const HeroArenaEntry& entry, bool hasSeparators = true);

// The button of a challenge: its text while there are free ones, otherwise whether the player has a ticket.
std::string GetChallengeText(const std::string& textIfFree);
// A free one, or a ticket.
bool HasChallenge();
