// Adverts: here each one is watched to its end.
//
// While one opens or runs, yours says that none is ready: of two, only the later one would be rewarded.
#include <algorithm>

#include "host/call.h"
#include "host/platform.h"
#include "host/scheduler.h"
#include "host/script_handler.h"

bool HostDataLibrary::GameSDK_IsADReady(int kind) const {
  return std::ranges::find(missingAdverts, kind) == missingAdverts.end();
}

void HostDataLibrary::GameSDK_ShowAD(int kind) {
  constexpr double kLength = 3;  // seconds
  shownAdverts.push_back(kind);
  host::timers.Once(kLength, [kind] { host::Tell("advert watched", GameScriptHandler.callbackOnADWatched, kind); });
}
