#include "game/heroes/data_embattle.h"

EmbattleData gEmbattleData;

void ClearEmbattleData() { gEmbattleData = {}; }
