// Parts of a layout that code can't look for in one place: those that may lie in a corner group, and buttons that are
// known by their type alone.
//
//   PartAt(root, "time_label")->setString(...);                   // in the root, or in "left_top", "right_bottom" ...
//   ButtonAt(root, "qianwang")->setEnabled(false);                // the button of that type, wherever it lies
//   GetButtonLabel(ButtonAt(root, "qianwang"))->setString(...);
//   ShowButton(ButtonAt(root, "fenxiang"), false);                // with its text
//   ShowBar(row->At("progress_bar"), 0.5);                        // half of the width that the layout gives
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;

// ---- Corner groups ----

// Windows move groups such as "left_top" to the edges of the safe area; a tip or a strip moves as its "node". A part is
// looked for in the root, and then in these groups.
Ref<Node> FindPart(const Ref<Node>& root, std::string_view path);  // empty when the layout doesn't have it
Ref<Node> PartAt(const Ref<Node>& root, std::string_view path);    // never empty, as Node::At

// ---- Buttons by their type, and their ID where they have one ----

// The nearest one: the node itself or one in it, but none in the rows of a list. Empty when there is none; a guide has
// to know that before it points at a button.
Ref<Node> FindButton(const Ref<Node>& node, std::string_view type, std::string_view id = "");
Ref<Node> ButtonAt(const Ref<Node>& node, std::string_view type, std::string_view id = "");  // never empty
// All of them, in the order of the numbers in their names, otherwise in that of the layout.
std::vector<Ref<Node>> FindButtons(const Ref<Node>& node, std::string_view type);
bool HasButton(const Ref<Node>& node);  // it is one, or holds some
// The parts right below a node that have buttons, in the same order.
std::vector<Ref<Node>> FindPartsWithButtons(const Ref<Node>& node);
// Its text and its red mark: in the button, or beside it in a part that has no other button.
Ref<Node> GetButtonLabel(const Ref<Node>& button);
Ref<Node> FindButtonLabel(const Ref<Node>& button);  // empty when the layout has none
Ref<Node> GetButtonMark(const Ref<Node>& button);
// Shows or hides the button with its text, and with the part around it that is there for it alone.
void ShowButton(const Ref<Node>& button, bool isShown);

// ---- Sizes ----

// Fills a bar to a share of the width that its layout gives it. Where another width is full, see utils.h.
void ShowBar(const Ref<Node>& bar, double share);
// Of a layout file. The rows of a list that is given no heights are as high as this.
Size GetFileSize(const std::string& file);
