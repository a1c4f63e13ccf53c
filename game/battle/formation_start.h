// The way from a line-up into a fight.
#pragma once

#include <functional>

#include "game/heroes/windows/window_899_embattle.h"

// Opens window 899. Its start button fights, or warns when hero, troops and elite army are all missing. `hasHero` tells
// whether the line-up has a hero; checkWound: a wounded elite army doesn't count.
void OpenFormationToFight(EmbattleWindowParam param, std::function<bool()> hasHero, std::function<void()> fight,
                          bool checkWound = true);
