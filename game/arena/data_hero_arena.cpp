#include "game/arena/data_hero_arena.h"

HeroArenaData gHeroArenaData;

void ClearHeroArenaData() { gHeroArenaData = HeroArenaData(); }
