// What the HUD calls and isn't written yet. The real body wins without an edit here.
#include "game/common/unbuilt.h"

#include "game/slg/map_names.h"

[[gnu::weak]] std::string GetMarchTargetName(const SLGMarchData&) { return ""; }
