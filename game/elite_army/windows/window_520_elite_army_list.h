// Window 520, the elite army building: its troops and their components.
#pragma once

#include <cstdint>
#include <optional>

namespace Elite_Page_Type {
inline constexpr int Attribute = 1;
inline constexpr int Component = 2;
}  // namespace Elite_Page_Type

struct EliteArmyListParam {
  static constexpr int kWindow = 520;
  std::int64_t buildId = 0;
  bool onlyShowDefend = false;      // no choice of an attacker
  int expeditionType = 0;           // above 0: chooses the troop of that expedition
  std::optional<int> pageType;      // of Elite_Page_Type
  std::optional<int> componentIdx;  // 1 to 6; any other value selects the first
};

// Window 897 heals a wounded elite army.
struct EliteHealParam {
  static constexpr int kWindow = 897;
  std::int64_t eliteId = 0;
};
