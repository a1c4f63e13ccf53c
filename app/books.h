// The player's game and the sample server each keep account of what he pays and gets. The two have to agree.
#pragma once

#include <string>

// The first resource, item or hero on which the two differ, so that the next login would change it. Empty when they
// agree.
std::string FindUnbooked();
