// The player's data after a login: up to forty requests at once, and event 1000 when all have been answered.
#pragma once

#include <functional>

void LoadLoginData();  // during a running load: once more afterwards

// The requests that belong to no feature. Without an overlay: the load has one for all.
void RequestSyncPackageName(std::function<void()> callback = {});  // in overseas builds
void RequestSyncBackpack(std::function<void()> callback = {});
void RequestSyncHeroData(std::function<void()> callback = {});
void RequestSyncCommanderData(std::function<void()> callback = {});
