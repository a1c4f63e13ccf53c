// A friendship binds a hero to one to three partners. It rises in levels when all of them have the stars for it. Window
// 423 shows one and raises it; window 424 celebrates that.
#pragma once

#include <cstdint>
#include <string>

inline constexpr int kHeroFriendshipUpgradeWindow = 424;

// For both windows.
struct HeroFriendshipParam {
  std::string sourceType;   // not used by the windows
  std::int64_t heroId = 0;  // 0: the model alone, with all that it can reach
  std::int64_t modelId = 0;
  int friendshipIdx = 1;  // 1 to 3 of the model's friendships
};
