/*
 * Weak definitions that report a call through NotBuilt; the linker prefers an ordinary definition,
 * such as CorpsRallyPushHandler in pushes.cpp.
 */
#include "game/common/unbuilt.h"

#include "game/gve/data_gve.h"

[[gnu::weak]] void CorpsRallyPushHandler(int type, int msgId, std::string_view data, int state) {
  NotBuilt("CorpsRallyPushHandler");
}
[[gnu::weak]] void RequestRallyList(std::function<void()> callback) { NotBuilt("RequestRallyList", callback); }
[[gnu::weak]] int GetCorpsRallyRedPointNum() {
  NotBuilt("GetCorpsRallyRedPointNum");
  return 0;
}
