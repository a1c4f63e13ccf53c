// The game's initialisation: starts every module in its order and installs the host callbacks of general scope.
#pragma once

void InitGame();

// ---- Its parts that stand in files of their own ----

void BuildConfigIndices();    // field indices and sub-ID indices of the config tables, at each login
void InstallCityCallbacks();  // the queries and commands of the main city
void InstallDebugMenu();      // the developers' menu

// ---- Given by the game's interfaces; nothing here calls them yet ----

// Whether the host's interface is new enough to have something of that version.
bool apiNotLessThan(int ver);
