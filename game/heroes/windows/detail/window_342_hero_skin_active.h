// Window 342 celebrates a hero skin that was activated.
#pragma once

#include "host/ref.h"

class ConfigRow;

struct HeroSkinActiveParam {
  static constexpr int kWindow = 342;
  Ref<ConfigRow> skinCfg;  // of ct_hero_skin
};
