// Window 225, for a cost that the player's storage can't hold: it leads to the storage buildings that would help.
#pragma once

#include <vector>

struct ResourcesLimitedParam {
  static constexpr int kWindow = 225;
  std::vector<int> resTypeList;  // resource codes 1 to 4
};
