// The player's game and the sample server each keep account of what he pays and gets. The two have to agree.
// Formulas of prices, such as GetHeroStagePrice, the server takes from the game: a wrong one only shows in unit tests.
#pragma once

#include <string>

// The first resource, item or hero on which the two differ, so that the next login would change it. Empty when they
// agree.
std::string FindUnbooked();
