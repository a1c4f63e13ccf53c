// The game's initialisation: starts every module in its order and installs the host callbacks of general scope.
#pragma once

#include <cstdint>
#include <optional>

void InitGame();

// Whether the host's interface is new enough to have something of that version.
bool apiNotLessThan(int ver);

// Set by the tutorial: the page that the city's building list opens, and the building group that it lists first as the
// only one that may be built.
extern std::optional<std::int64_t> gTriggerNextPageIdx, gTriggerBuildingId;

// ---- Its parts that stand in files of their own ----

void BuildConfigIndices();    // field indices and sub-ID indices of the config tables, at each login
void InstallCityCallbacks();  // the queries and commands of the main city
void InstallDebugMenu();      // the developers' menu
void InstallGuideFocus();     // the guide's ring over a node that a feature has named
