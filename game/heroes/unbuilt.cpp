#include "game/common/unbuilt.h"

#include "game/heroes/data_embattle.h"

// ---- data_embattle.h ----

[[gnu::weak]] void RequestArenaList(std::function<void()> callback) { NotBuilt("RequestArenaList", callback); }
