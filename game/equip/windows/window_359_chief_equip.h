// Window 359, where the chief's equipment and its gems are built and improved.
#pragma once

namespace Commander_Equip_Page {
inline constexpr int Upgrade = 1;
inline constexpr int Gem = 2;
}  // namespace Commander_Equip_Page

struct ChiefEquipWindowParam {
  static constexpr int kWindow = 359;
  int pageIdx = Commander_Equip_Page::Upgrade;
  int equipIdx = 1;  // the position that is selected first
};
