// Window 1233 tells whether the player has reached the next stage.
#pragma once

#include <functional>

struct TopPvpWinOrFailParam {
  static constexpr int kWindow = 1233;
  bool isWin = false;
  std::function<void()> callBack;       // on closing
  int selfHighStage = 0, maxStage = 0;  // stage numbers
};
