// Window 1002 tells the player that he has played for too long.
#pragma once

struct AddictionParam {
  bool warning = false;  // false: the game ends
};
