#include "game/building/data_building.h"

// Who guards which building stands in the host's building records and in the heroes' own.
void ClearBuildingData() {}
