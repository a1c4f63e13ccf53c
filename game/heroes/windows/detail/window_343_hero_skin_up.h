// Window 343 celebrates a new level of a hero skin, with its attributes before and now.
#pragma once

#include "host/ref.h"

class ConfigRow;

struct HeroSkinUpParam {
  static constexpr int kWindow = 343;
  Ref<ConfigRow> skinCfg;  // of ct_hero_skin
  int skinLevel = 0;       // the level just reached
};
