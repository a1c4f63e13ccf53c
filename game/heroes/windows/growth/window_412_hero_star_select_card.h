// Windows 412 and 428, in which the player chooses the heroes to use up for another one: for his next star, or for his
// awakening. Nothing is sent or changed here; the opener gets the choice.
#pragma once

#include <cstdint>
#include <functional>

#include "game/heroes/hero_growth.h"

struct MaterialCardPickerParam {
  static constexpr int kWindow = 412;
  std::int64_t heroId = 0, modelId = 0;  // the one who grows; he can't be material
  MaterialCard cardInfo;
  std::int64_t selectItemId = 0;  // may stand in for heroes of any model; 0: nothing may
  HeroIds excludeHeroIds;         // chosen for something else

  // The choice so far.
  std::int64_t selectItemNum = 0;
  HeroIds selectCards;

  std::function<void(std::int64_t itemCount, const HeroIds& heroIds)> callback;  // the player confirms
};
