#include "game/capital/data_capital.h"

CapitalData gCapitalData;

void ClearCapitalData() { gCapitalData = CapitalData(); }
