// Tabs, and other numbered buttons: see ButtonAt in layout_parts.h.
//
//   ShowTabs(root, "tag", {tr("loc_maze_log"), tr("loc_maze_statistics")}, tab_);
//   FaceAt(root, "tag", 2)->setSkin("select");
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "host/ref.h"

class Node;

// The face of the button with that number.
Ref<Node> FaceAt(const Ref<Node>& root, std::string_view type, int number);
// The part that holds some buttons, or all of a type, and may have a look for each number of them: the smallest one
// around their faces. Never empty; the window itself is no group.
Ref<Node> GroupAt(const Ref<Node>& root, const std::vector<Ref<Node>>& buttons);
Ref<Node> GroupAt(const Ref<Node>& root, std::string_view type);

// Writes the tabs' texts and shows which one is chosen, counted from 1. Each button's tag becomes its number.
void ShowTabs(const Ref<Node>& root, std::string_view type, const std::vector<std::string>& texts, int chosen);
