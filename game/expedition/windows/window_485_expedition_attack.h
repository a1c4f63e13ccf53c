// Window 485, in which the player decides to attack a level of the expedition, and sees what its first victory brings.
// The line-up, which follows it, takes the same.
#pragma once

#include "host/ref.h"

class ConfigRow;

inline constexpr int kExpeditionAttackWindow = 485, kExpeditionArrayingWindow = 486;

struct ExpeditionLevelParam {
  int expeditionType = 0;
  Ref<ConfigRow> chapterCfg;  // the level, of ct_expedition_information
};
