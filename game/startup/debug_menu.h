// The developers' menu: groups of rows, which the host lists and the layer fills (callbackDebugGroups,
// callbackDebugMenuUpdate). Its texts are for developers and aren't translated.
#pragma once

extern bool testFlagHideGUI;  // the interface is hidden for a recording

// The groups, by their state.
namespace DEBUG_GROUP {
inline constexpr int top = -1;
inline constexpr int items = -2;
inline constexpr int server = -3;
inline constexpr int tasks = -4;
inline constexpr int player = -5;
inline constexpr int slg = -6;
inline constexpr int time = -7;
inline constexpr int test = -8;
inline constexpr int debug = -9;
inline constexpr int hours = -70;       // of today
inline constexpr int activities = -71;  // that haven't started
}  // namespace DEBUG_GROUP
