// The player's data after a login: up to forty requests at once, and event 1000 when all have been answered.
#pragma once

#include <functional>

void LoadLoginData();  // during a running load: once more afterwards

// Only in overseas builds. Shows no overlay, because the load has one for all requests.
void RequestSyncPackageName(std::function<void()> callback = {});
