// Window 352, where hero equipment grows in the upgrade queues and is forged.
#pragma once

namespace Equip_Develop_Page {
inline constexpr int Upgrade = 1;
inline constexpr int Forge = 2;
}  // namespace Equip_Develop_Page

struct EquipDevelopParam {
  static constexpr int kWindow = 352;
  int pageIdx = Equip_Develop_Page::Upgrade;
};
