// Window 1091 explains what lies in a cell of the maze, and lets the player act on it.
#pragma once

#include <cstdint>
#include <functional>

#include "host/ref.h"

class ConfigRow;
class Node;

struct MazeTipParam {
  static constexpr int kWindow = 1091;
  enum State { kItem = 1, kSlab = 2, kOpenCell = 3 };  // kItem: one that the alliance holds

  Ref<Node> parent;  // the button beside which it stands
  State tipState = kItem;
  Ref<ConfigRow> cfg;                       // of ct_maze
  Ref<ConfigRow> cellCfg;                   // of the layer's table; none for a held item
  std::int64_t maxHp = 1;                   // the most energy that may be spent
  std::function<void(int count)> callBack;  // with the energy that the player has chosen
};
