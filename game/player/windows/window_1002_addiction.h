// Window 1002 tells the player that he has played for too long.
#pragma once

struct AddictionParam {
  static constexpr int kWindow = 1002;
  bool warning = false;  // false: the game ends
};
