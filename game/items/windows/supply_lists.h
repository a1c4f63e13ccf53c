// The two lists of the windows that offer help from the bag (209 and 301): the items that help, and where to get more
// of them.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "game/guide/jump_func.h"
#include "host/ref.h"

class ConfigRow;
class GUIScrollSlider;
class Node;
class WindowBase;

struct SupplyItemView {
  Ref<ConfigRow> row;  // of ct_item
  std::int64_t hasItemNum = 0;
  std::int64_t costItemNum = 0;  // how many are suggested; such an item stands out
};
struct SupplyListParam {
  std::function<int()> count;
  std::function<SupplyItemView(int index)> item;
  std::function<void(int index, const Ref<Node>& cell)> click;
};
Ref<GUIScrollSlider> CreateSupplyList(const Ref<Node>& area, SupplyListParam param);

// `sources` is a member of the window. A tap leads to a source, and closes the window with those that have opened it.
Ref<GUIScrollSlider> CreateSourceList(WindowBase& window, const Ref<Node>& area,
                                      const std::vector<SourceJumpEntry>& sources);
