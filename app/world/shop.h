// The sample player's adverts, for the parts of the world that grant their rewards, and that sell him the end of them.
#pragma once

#include <cstdint>

extern bool isSampleAdFree;  // he has paid for seeing no more videos
// Spends a watched advert of a function and tells the player. False when there is none.
bool ClaimSampleAdvert(std::int64_t advertId);
