#include "game/gve/data_gve.h"

GVEData gGVEData;

void ClearGVEData() { gGVEData = GVEData(); }
