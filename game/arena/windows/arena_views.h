// What the windows of the hero arena have in common.
#pragma once

#include <initializer_list>
#include <string>

#include "game/arena/data_hero_arena.h"

class Node;

// Head, name, power and score. Rankings that are closed write the power without separators.
void ShowArenaPlayer(const Ref<Node>& place, const HeroArenaEntry& entry, bool hasSeparators = true);

// The tabs of a window, which are its buttons of one type: numbers them by tag, from 1, and shows which is selected.
void ShowTabs(const Ref<Node>& root, const char* type, std::initializer_list<const char*> texts, int selected);

// The text of the challenge button: `textIfFree` while free ones are left, otherwise whether the player has a ticket.
std::string GetChallengeText(const std::string& textIfFree);
// Whether a free challenge or a ticket is left.
bool HasChallenge();
