// The host's tools for developers in builds that aren't released: the window that shows the layer's menu, and the
// frame statistics over the screen.
#pragma once

#include "host/ui/window.h"

namespace host {

extern bool showsFrameStatistics;

// Window 99. Its rows are filled by the layer; a tap on a group opens it, and the way back leads to the previous group.
Ref<WindowBase> CreateDebugLayer();

}  // namespace host
