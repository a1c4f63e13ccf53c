// What the game offers after a login: one pop-up after the other, each when the one before is closed.
#pragma once

#include <cstddef>

struct LoginOffers {
  std::size_t next = 0;  // place in their list
};
extern LoginOffers gLoginOffers;

// Offers the next one, unless something else is open or the player isn't in his city. Called when the city begins and
// whenever a window has closed.
void GoOnWithLoginOffers();
