#include "game/top_pvp/data_top_pvp.h"

TopPvpData gTopPvpData;

void ClearTopPvpData() { gTopPvpData = TopPvpData(); }
