#include "game/maze/data_ore.h"

OreData gOreData;

void ClearOreData() { gOreData = OreData(); }
