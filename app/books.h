// The player's game and the sample server each book what he pays and gets. They have to agree.
#pragma once

#include <string>

// The first of his resources, items and heroes that isn't the same for both, and that the next login would change. Empty
// when all agrees.
std::string FindUnbooked();
