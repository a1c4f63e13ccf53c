// Tabs. For other numbered buttons see layout_parts.h.
//
//   ShowTabs(root, "tag", {tr("loc_maze_log"), tr("loc_maze_statistics")}, tab_);
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "host/ref.h"

class Node;

// Writes the tabs' texts and shows which one is chosen, counted from 1. Each button's tag becomes its number.
void ShowTabs(const Ref<Node>& root, std::string_view type, const std::vector<std::string>& texts, int chosen);
