// Whether the rows of lists show only their own entries.
#pragma once

#include <string>
#include <vector>

// Fills each visible row of the open lists with other entries and then with its own again, compares it with a new row,
// and returns the differences. Afterwards the windows may believe that they show something else, so use this in a game
// that ends here, or in a copy of it.
std::vector<std::string> FindLeftovers();
