// Window 406 celebrates a commander's new stage, with the skill that it brings.
#pragma once

#include "game/commanders/commanders.h"

struct CommanderStageUpParam {
  static constexpr int kWindow = 406;
  Ref<CommanderRecord> heroInfo;  // as he is now
};
