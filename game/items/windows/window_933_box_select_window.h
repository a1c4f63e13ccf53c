// Window 933 lets the player choose what he takes out of a choice box, and how many boxes he opens.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "game/items/bag.h"

struct ChoiceBoxParam {
  static constexpr int kWindow = 933;
  BagEntry itemdata;  // the box
  // The chosen entries by their positions in the box, from 1, as the request needs them.
  std::function<void(const std::vector<int>& itemIndexList, std::int64_t useNum)> suretCallBack;
};
