// The sample player's troops on the shared maps. A hero who was wounded leads the first one.
#pragma once

#include <vector>

#include "game/slg/slg_records.h"
#include "host/ref.h"

std::vector<Ref<SLGTroopData>> ListSampleTroops();
