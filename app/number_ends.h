// A server whose numbers stand at an end of their range: the game may show nonsense then, but goes on.
#pragma once

#include <cstdint>

// From the next answer and push on, until the program ends. The seed chooses which fields, and at which end.
void HoldNumbersAtEnds(std::uint32_t seed);
