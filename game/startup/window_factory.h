// The window factory: which class serves which window ID.
#pragma once

#include <string_view>
#include <vector>

#include "host/ui/window.h"

// Creates the window for an ID; empty for IDs that the game doesn't know. Windows that don't exist yet are replaced by
// a placeholder.
Ref<WindowBase> CreateWindowById(int id);

// The short name of a window, such as "mail"; null when it has none.
const char* GetWindowName(int id);
int FindWindowId(std::string_view name);  // the first of that name; 0 when there is none
std::vector<int> GetWindowIds();          // of all windows that have a name
