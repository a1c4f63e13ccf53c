// Window 1004 rolls the dice of the dice board.
#pragma once

#include <functional>
#include <vector>

struct MonopolyDiceParam {
  static constexpr int kWindow = 1004;
  std::vector<int> richRollNumbers;  // the faces, one to ten
  std::function<void()> callBack;    // the window has closed
};
