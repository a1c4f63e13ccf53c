// The player's game and the sample server each keep account of what he pays and gets, and each has a city of its own.
// The two have to agree.
// Formulas of prices, such as GetHeroStagePrice, the server takes from the game: a wrong one only shows in unit tests.
#pragma once

#include <string>

// The first thing on which the two differ, such as an item or a building's level, so that the next login would change
// it. Empty when they agree.
std::string FindUnbooked();
