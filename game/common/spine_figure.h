// The talking and posing people of the first-run windows.
#pragma once

#include <string>

#include "host/ui/widgets.h"

// Puts a figure below a node, replacing the one that was there. The path has no extension; the animation loops.
Ref<SkeletonAnimation> ShowSpineFigure(const Ref<Node>& parent, const std::string& path, const std::string& animation,
                                       int zOrder = 0);
void RemoveSpineFigure(const Ref<Node>& parent);
