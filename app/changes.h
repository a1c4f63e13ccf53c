// What the player hasn't read yet.
#pragma once

#include <string>

#include "app/screen.h"

// Windows opened and closed, and new lines. Empty when there are none. When the player comes back to a place, only what
// has changed there since his last visit is listed.
std::string PrintChanges(const Picture& before, const Picture& now, const Picture& lastHere = {});
