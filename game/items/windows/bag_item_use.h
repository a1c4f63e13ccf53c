// The use button of the bag, window 300. What it does depends on the item: most are sent to the server at once, others
// lead to the place where they are spent.
#pragma once

#include <cstdint>
#include <functional>

#include "game/items/bag.h"

struct BagItemUse {
  BagEntry entry;
  std::int64_t useItemNum = 1;
  std::function<void(std::int64_t num)> chooseNum;  // the player has chosen another number on the way
  std::function<void()> closeBag;
};

void UseBagItem(const BagItemUse& use);
