// What was gathered on the shared maps, beside the list: each haul with a button that fetches it.
#pragma once

#include "host/ui/scroll_slider.h"

struct SLGReportEntry;

// Returns the list of hauls in the window's layout.
Ref<GUIScrollSlider> RefreshSLGResMailInfo(const Ref<Node>& root, const Ref<SLGReportEntry>& entry);
