// Window 350, the equipment workshop: makes, remakes and takes apart hero equipment, and has a shop.
#pragma once

namespace Equip_Make_Page {
inline constexpr int Make = 1;
inline constexpr int Remake = 2;
inline constexpr int Decompose = 3;
inline constexpr int Shop = 4;
}  // namespace Equip_Make_Page

struct EquipMakeParam {
  static constexpr int kWindow = 350;
  int pageIdx = Equip_Make_Page::Make;
};
