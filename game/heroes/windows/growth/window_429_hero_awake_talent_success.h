// Window 429 celebrates a talent node that was activated, with what it has raised.
#pragma once

#include <cstdint>
#include <functional>
#include <map>

#include "host/ref.h"

class ConfigRow;

struct HeroAwakeTalentSuccessParam {
  static constexpr int kWindow = 429;
  std::int64_t heroId = 0;
  int awakeType = 0, awakeLevel = 0;               // talent line 1 to 3, and the node's place in it
  Ref<ConfigRow> currAwakeCfg;                     // the node, of ct_hero_awake
  std::map<std::int64_t, double> awakeAddAttrMap;  // what GetHeroAwakeAttrValue gave before, by attribute
  // Runs on closing, whatever closes it: only then does the player get what the step returned.
  std::function<void()> callback;
};
