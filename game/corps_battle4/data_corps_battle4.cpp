#include "game/corps_battle4/data_corps_battle4.h"

CorpsBattle4Data gCorpsBattle4Data;

void ClearCorpsBattle4Data() { gCorpsBattle4Data = CorpsBattle4Data(); }
