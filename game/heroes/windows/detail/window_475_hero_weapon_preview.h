// Window 475 shows what an exclusive weapon gives at its different levels.
#pragma once

#include <cstdint>

struct HeroWeaponPreviewParam {
  std::int64_t modelId = 0;  // the hero's
};
