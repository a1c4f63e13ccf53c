// Stands in for windows whose content isn't ours: it shows its ID and name.
#pragma once

#include "host/ui/window.h"

Ref<WindowBase> MakePlaceholderWindow();
