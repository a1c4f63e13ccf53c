// The lists of windows: rows that are built from one layout file and fill an area of the window's own layout.
//
//   list_ = CreateList(root->At("slider"), {.count = [this] { return Count(servers_); },
//                                           .file = "server_res.ani",
//                                           .heights = {64},
//                                           .show = [this](int index, const Ref<Node>& row) { ... },
//                                           .click = [this](int index, const Ref<Node>& button) { ... }});
//   list_->refresh();
//
// Where a row holds several cells ("hero_card1", "hero_card2" ...), all functions count entries instead of rows, and
// the cells behind the last entry are hidden:
//
//   .columns = 5, .cell = "hero_card"
//
// The functions run while the window is open and may capture it. Rows are reused, but each filling begins with the row
// as its layout makes it: `show` sets what its entry has, and needn't undo anything. Anything shown for an entry later,
// such as a choice, has to be shown by `show` as well.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "host/ui/scroll_slider.h"

int GetReadingDirection();  // to the right, or to the left in a right-to-left language

struct ListParam {
  std::function<int()> count;
  std::string file;
  std::vector<std::string> files;               // by kind, in place of `file`
  std::function<std::string(int kind)> fileOf;  // the same where the kinds are many
  std::vector<double> heights;                  // of each kind of row, along the scroll direction; else the row file's
  std::function<double(int kind)> height;       // in place of `heights`
  std::function<int(int index)> kind;           // absent: all rows are of the first kind
  int columns = 1;
  std::string cell;                                               // the cells' names, without their numbers
  std::function<void(int index, const Ref<Node>& row)> show;      // gets the cell, where there are cells
  std::function<void(int index, const Ref<Node>& button)> click;  // on a button in a row; absent: the window hears it
  // The finger comes down on a button, as when something is to be dragged; needs `click`.
  std::function<void(int index, const Ref<Node>& button)> press;
  int direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_DOWN;
};

Ref<GUIScrollSlider> CreateList(const Ref<Node>& area, ListParam param);

// A list in an area that is repainted often, such as one in another list's row: the area keeps its list, which uses the
// functions of the latest call. Also fills the list.
Ref<GUIScrollSlider> ShowList(const Ref<Node>& area, ListParam param);

template <class Container> int Count(const Container& container) { return static_cast<int>(container.size()); }
