// The colours, skins and pictures of hero equipment by quality, 1 to 6. Any other quality looks like the first; the
// same goes for the levels of an addition.
#pragma once

#include <cstdint>
#include <string>

#include "host/ref.h"

class Node;

std::uint32_t GetEquipNameQualityColor(int quality);      // RGBA
std::string GetEquipNameQualityRichColor(int quality);    // as a tag of rich text
std::string GetEquipNameQualitySkin(int quality);         // "green"
std::string GetEquipQualitySkin(int quality);             // its letter: "sss"
std::string GetEquipGearQualityIconPath(int quality);     // for rich text
std::string GetEquipGearQualityBigIconPath(int quality);  // likewise

std::uint32_t GetEquipAdditionAttrColor(int level);  // of an addition, by its level from 1 to 3

void UpdateEquipTypeSkin(const Ref<Node>& node, int equipType);

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::string GetEquipAdditionAttrRichColor(int level);  // GetEquipAdditionAttrColor as a tag of rich text
