// Parts of a layout that code can't look for in one place: those that may lie in a corner group, and buttons that are
// known by their type alone.
//
//   PartAt(root, "time_label")->setString(...);                   // in the root, or in "left_top", "right_bottom" ...
//   ButtonAt(root, "qianwang")->setEnabled(false);                // the button of that type, wherever it lies
//   SetButtonText(ButtonAt(root, "qianwang"), ...);
//   SetButtonLook(ButtonAt(root, "lingqu"), "grey0");             // the skin is worn by what the player sees of it
//   ShowButton(ButtonAt(root, "fenxiang"), false);                // with its text and its mark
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
// By its number: its ID or, where IDs don't tell them apart, its place, which becomes its ID. Never empty either.
Ref<Node> ButtonAt(const Ref<Node>& node, std::string_view type, int number);
// All of them, in the order of the numbers in their names, otherwise in that of the layout.
std::vector<Ref<Node>> FindButtons(const Ref<Node>& node, std::string_view type);
// Gives them the IDs 1, 2 and so on, for windows that number their buttons themselves: those that share a layout file
// share its ID, too.
void NumberButtons(const Ref<Node>& node, const std::string& type);
// The parts right below a node that have buttons, or a button of that type, in the same order.
std::vector<Ref<Node>> FindPartsWithButtons(const Ref<Node>& node, std::string_view type = "");
// The page or panel with a button of that type: the largest part that has one, but no corner group, no part that only
// lies around another one, and none that also has a button of the type `except`, as one around several pages does.
// Never empty.
Ref<Node> PanelAt(const Ref<Node>& root, std::string_view type, std::string_view except = "");
// One of so many cells by its number, from 1: "card1" and so on or, where the layout calls them otherwise, the parts
// with buttons. Never empty.
Ref<Node> CellAt(const Ref<Node>& node, const std::string& name, int number, int count);

// ---- What belongs to a button ----

// The face is what the player sees of a button: the part that it lies in, if no other button lies there and the button
// has no skins of its own, otherwise the button itself. The face wears the skins, and holds the picture, the text and
// the mark. A layout that does it otherwise says so: see host/ui/layout.h. What isn't a button, such as the row of a
// list, is its own face. The look of several buttons is worn by the part around their faces: see GroupAt.
Ref<Node> GetButtonFace(const Ref<Node>& button);
Ref<Node> FaceAt(const Ref<Node>& root, std::string_view type, int number);  // of the button with that number
Ref<Node> GetButtonLabel(const Ref<Node>& button);
Ref<Node> GetButtonMark(const Ref<Node>& button);
int GetButtonNumber(const Node& button);  // its ID as a number; 0 when it is none
void SetButtonText(const Ref<Node>& button, std::string_view text);
void SetButtonLook(const Ref<Node>& button, std::string_view skin);
void ShowButton(const Ref<Node>& button, bool isShown);  // or hides it, with all that belongs to it
// The part that holds some buttons, or all of a type, and may have a look for each number of them: the smallest one
// around their faces. Never empty; the window itself is no group.
Ref<Node> GroupAt(const Ref<Node>& root, const std::vector<Ref<Node>>& buttons);
Ref<Node> GroupAt(const Ref<Node>& root, std::string_view type);

// ---- Sizes ----

// Fills a bar to a share of the width that its layout gives it.
void ShowBar(const Ref<Node>& bar, double share);
void ShowBar(const Ref<Node>& bar, double fullWidth, double share);  // where another width is full
// Of a layout file. The rows of a list that is given no heights are as high as this.
Size GetFileSize(const std::string& file);
