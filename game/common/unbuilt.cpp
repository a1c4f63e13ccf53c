/*
 * Logs a placeholder's name and defers its callback, so that callers never see it run within their
 * own call.
 */
#include "game/common/unbuilt.h"

#include <string>
#include <utility>

#include "host/console.h"
#include "host/scheduler.h"

void NotBuilt(const char* name, std::function<void()> callback) {
  host::Console(std::string("not built yet: ") + name);
  if (callback) host::timers.Once(0, std::move(callback));
}
