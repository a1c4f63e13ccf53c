// Layouts that are fitted to the screen, and to the part of it that no notch or rounded corner covers.
#pragma once

#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;

// Places a part of a full-screen layout, which stands in the middle of the screen, at a corner or an edge of the safe
// area: {0, 0} is its lower left corner, {0.5, 1} the middle of its upper edge.
void PlaceInSafeArea(const Ref<Node>& node, const Point& share);

// Stretches the mask behind a window: its "mask_camera" fills the screen, its "blueBoard" is as wide.
void CoverScreen(const Ref<Node>& mask);
