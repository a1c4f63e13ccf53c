// The colours of qualities: 1 green, 2 blue, 3 purple, 4 orange, 5 red, 6 gold.
#pragma once

#include <cstdint>
#include <string>

// The text colour of a name, 0xRRGGBBAA; white for other qualities.
std::uint32_t GetItemQualityColorValue(int quality);
std::uint32_t GetNewItemQualityColorValue(int quality);  // in the bag
// The same as the first for rich text, "{C=#8AD653}"; empty for other qualities.
std::string GetItemQualityColorValue2(int quality);

std::string GetItemQualityBgSkinName(int quality);  // the backdrop of a tip; empty for other qualities
