// Tabs, and other numbered buttons that layouts draw as they like. Known are a button's type and its number: its ID, or
// its place among those of its type where the layout gives no IDs.
//
//   ShowTabs(root, "tag", {tr("loc_maze_log"), tr("loc_maze_statistics")}, tab_);
//   GetButtonMark(FaceAt(root, "tag", 2))->setVisible(true);
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "host/ref.h"

class Node;

// What is seen of the button, and holds its text, mark and picture: the button or a part around it, whichever has
// skins; beside an empty button, the part that has its number ("tag_anim2" beside "tag_btn2"). Never empty.
Ref<Node> FaceAt(const Ref<Node>& root, std::string_view type, int number);
void ShowFace(const Ref<Node>& root, std::string_view type, int number, bool isShown);  // or hides it, with its button
// The part that holds all buttons of a type, and may have a look for each number of them. Never empty.
Ref<Node> GroupAt(const Ref<Node>& root, std::string_view type);

// Writes the tabs' texts and shows which one is chosen, counted from 1. Each button's tag becomes its number.
void ShowTabs(const Ref<Node>& root, std::string_view type, const std::vector<std::string>& texts, int chosen);
