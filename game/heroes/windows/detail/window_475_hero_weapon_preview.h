// Window 475 shows what an exclusive weapon gives at its different levels.
#pragma once

#include <cstdint>

struct HeroWeaponPreviewParam {
  static constexpr int kWindow = 475;
  std::int64_t modelId = 0;  // the hero's
};
