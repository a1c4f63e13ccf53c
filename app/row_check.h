// Whether the rows of lists show only their own entries.
#pragma once

#include <string>
#include <vector>

// Fills each visible row of the open lists with other entries and again with its own, and compares it with a new one:
// tells the differences. The windows may then believe that they show something else, so this is for a game that ends
// here, or for a copy of it.
std::vector<std::string> FindLeftovers();
