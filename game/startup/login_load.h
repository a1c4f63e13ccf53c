// What the game's initialisation installs and starts beyond its own callbacks.
#pragma once

#include <functional>

void InstallCityCallbacks();  // the queries and commands of the main city
void InstallDebugMenu();      // the developers' menu
void InstallGuideFocus();     // the guide's ring over a node that a feature has named

// Loads the player's data after a login: up to forty requests at once, and event 1000 when all have been answered. A
// call during a running load gets its load afterwards.
void LoadLoginData();

// The requests that belong to no feature. Without an overlay: the load has one for all.
void RequestSyncPackageName(std::function<void()> callback = {});  // in overseas builds
void RequestSyncBackpack(std::function<void()> callback = {});
void RequestSyncHeroData(std::function<void()> callback = {});
void RequestSyncCommanderData(std::function<void()> callback = {});
