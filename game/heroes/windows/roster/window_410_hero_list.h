// Window 410 lists the player's heroes, and has tabs in which they are linked, composed, decomposed and reborn.
#pragma once

// The tabs. Only those whose function is open are offered, in this order.
namespace Hero_List_Btn_Type {
inline constexpr int HeroList = 1;
inline constexpr int HeroSymbiosis = 2;
inline constexpr int HeroCompose = 3;
inline constexpr int HeroDecompose = 4;
inline constexpr int HeroReborn = 5;
}  // namespace Hero_List_Btn_Type

struct HeroListParam {
  static constexpr int kWindow = 410;
  int pageType = 0;  // the tab to open on; 0, or one that is closed: the list
};
