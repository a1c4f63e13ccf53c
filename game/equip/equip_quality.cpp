/*
 * Two constant tables hold the looks, and the functions only pick an entry and convert it. Colours
 * are kept as plain RGB and become RGBA through Opaque or a rich text tag through ToTag, so both
 * forms always agree.
 */
#include "game/equip/equip_quality.h"

#include <fmt/format.h>

#include <array>

#include "host/ui/node.h"

namespace {

struct QualityLook {
  std::uint32_t color;  // RGB
  const char *skin, *letter;
};
// The position is the quality minus one, so the order matters.
constexpr std::array<QualityLook, 6> kQualities{
    {{0x77da4b, "green", "c"},
     {0x6bc9ff, "blue", "b"},
     {0xbc8aff, "purple", "a"},
     {0xf88c2c, "orange", "s"},
     {0xee5454, "red", "ss"},
     {0xffda2b, "gold", "sss"}}};
// The same colours as qualities 4 to 6.
constexpr std::array<std::uint32_t, 3> kAdditionColors{0xf88c2c, 0xee5454, 0xffda2b};

// In a list of six, 6 gives the last entry, while 0, -1 and 7 give the first. The list must not be
// empty.
template <class List> const auto& Find(const List& list, int number) {
  return list[number >= 1 && number <= static_cast<int>(list.size()) ? number - 1 : 0];
}

// 0x77da4b becomes 0x77da4bff.
std::uint32_t Opaque(std::uint32_t rgb) { return rgb << 8 | 0xff; }
// Doubled braces print as single ones: 0x77da4b gives {C=#77da4b}. Padding to six digits keeps
// leading zeros.
std::string ToTag(std::uint32_t rgb) { return fmt::format("{{C=#{:06x}}}", rgb); }

}  // namespace

std::uint32_t GetEquipNameQualityColor(int quality) { return Opaque(Find(kQualities, quality).color); }
std::string GetEquipNameQualityRichColor(int quality) { return ToTag(Find(kQualities, quality).color); }
std::string GetEquipNameQualitySkin(int quality) { return Find(kQualities, quality).skin; }
std::string GetEquipQualitySkin(int quality) { return Find(kQualities, quality).letter; }

std::string GetEquipGearQualityIconPath(int quality) {
  // Quality 4 gives "rich/level_label_hero_s_09.png".
  return "rich/level_label_hero_" + GetEquipQualitySkin(quality) + "_09.png";
}
std::string GetEquipGearQualityBigIconPath(int quality) {
  return "rich/level_label_hero_" + GetEquipQualitySkin(quality) + "_11.png";
}

std::uint32_t GetEquipAdditionAttrColor(int level) { return Opaque(Find(kAdditionColors, level)); }
std::string GetEquipAdditionAttrRichColor(int level) { return ToTag(Find(kAdditionColors, level)); }

void UpdateEquipTypeSkin(const Ref<Node>& node, int equipType) {
  node->setSkin(equipType == 1 ? "attack" : equipType == 2 ? "defense" : "equipoise");
}
