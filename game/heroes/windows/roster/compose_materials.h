// The heroes that are composed into a better one: Compose_Material_MAX of them, all of one quality.
#pragma once

#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_red_points.h"

// Picks for the player: the lower quality if there are enough of it, the weakest first. Existing picks of that quality
// stay. False when nothing can be added; he is told why.
bool AutoAddComposeHeroes(const ComposeHeroes& materials, HeroIds& picks);

int GetComposeQuality(std::int64_t heroId);  // 0 for a hero who is gone
