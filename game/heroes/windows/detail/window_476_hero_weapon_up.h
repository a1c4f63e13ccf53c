// Window 476 celebrates an exclusive weapon that was unlocked.
#pragma once

#include "host/ref.h"

struct HeroRecord;

struct HeroWeaponUpParam {
  Ref<HeroRecord> heroData;
};
