// Window 476 celebrates an exclusive weapon that was unlocked.
#pragma once

#include "host/ref.h"

struct HeroRecord;

struct HeroWeaponUpParam {
  static constexpr int kWindow = 476;
  Ref<HeroRecord> heroData;
};
