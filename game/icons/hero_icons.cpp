#include "game/icons/hero_icons.h"

#include "game/heroes/data_hero.h"
#include "game/icons/quality.h"
#include "host/config_table.h"
#include "host/ui/node.h"

void UpdateWeaponIcon(int weaponLvl, const Ref<Node>& badge) {
  if (!badge) return;
  badge->setVisible(weaponLvl > 0);
  if (weaponLvl <= 0) return;
  badge->At("lv_label")->setString(std::to_string(weaponLvl));
  const int picture = (weaponLvl + 49) / 50;  // a new one every 50 levels
  badge->At("icon")->changeTextureName("ui_common_hard_edge/bottom_battlefield_plus_lv" + std::to_string(picture) +
                                       ".png");
}

std::string GetHeroCardFrameSkinName(int quality, int star, bool isAwake) {
  const auto key = [](std::int64_t ofQuality, std::int64_t ofStar, std::int64_t awake) {
    return std::to_string(ofQuality) + "_" + std::to_string(ofStar) + "_" + std::to_string(awake);
  };
  auto& skins = gHeroData.heroesColor;
  if (skins.empty()) {
    for (const auto& row : TD.getTable("ct_hero_color").m_rows) {
      skins[key(row->intValue("quality"), row->intValue("star"), row->intValue("awake"))] = row->strValue("skin");
    }
  }
  const auto found = skins.find(key(quality, star, isAwake));
  return found == skins.end() ? "" : found->second;
}

std::optional<std::uint32_t> GetHeroQualityColor4B(int quality) {
  if (quality < 1 || quality > 6) return {};
  return GetItemQualityColorValue(quality);
}
