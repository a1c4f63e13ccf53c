// Window 432 celebrates the awakening of a hero's first skill.
#pragma once

#include <functional>

#include "host/ref.h"

class ConfigRow;
struct HeroRecord;

struct HeroAwakeSkillSuccessParam {
  static constexpr int kWindow = 432;
  Ref<ConfigRow> heroConfig;
  Ref<HeroRecord> heroData;
  Ref<ConfigRow> awakeConfig;  // of ct_hero_awake
  // Runs on closing, whatever closes it: only then does the player get what the step returned.
  std::function<void()> callback;
};
