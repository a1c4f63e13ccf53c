// Window 411 shows one hero, with tabs for everything that makes him stronger. A hero whom the player doesn't own is
// shown fully grown.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

// The tabs. Jumps name them by these numbers; the window shows them in another order.
namespace Hero_Detail_Btn_Type {
inline constexpr int Attribute = 1;
inline constexpr int UpgradeStar = 2;
inline constexpr int Friendship = 3;  // never offered
inline constexpr int Awake = 4;
inline constexpr int HeroSkin = 5;
inline constexpr int HeroEquip = 6;
inline constexpr int HeroWeapon = 7;
}  // namespace Hero_Detail_Btn_Type

struct HeroDetailEntry {
  std::int64_t modelId = 0;
  std::int64_t heroId = 0;  // 0: not owned, or shown as if he weren't
};

struct HeroDetailParam {
  static constexpr int kWindow = 411;
  std::int64_t modelId = 0;
  std::int64_t heroId = 0;  // 0: the model alone

  // The heroes to whom the arrows lead, and the place of this one among them, from 1.
  std::vector<HeroDetailEntry> heroDataList;
  int heroIdx = 0;

  std::string sourceType;        // "HeroList" hides behind this window and waits for its end; "CollectionList"; or none
  bool isCloseHeroList = false;  // with "HeroList": closes it as well
  int pageType = 0;              // the tab to open on; 0, or one that he doesn't have: the first
};
