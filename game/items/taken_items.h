// Items that leave the bag before the server has agreed, and come back as they were when it refuses:
//
//   const UndoIfRefused undo([taken = TakeItems(items)](host::RequestEnd end) {
//     if (end == host::RequestEnd::kRefused) GiveBackItems(taken);
//   });
#pragma once

#include <vector>

#include "game/items/items.h"

std::vector<ItemRecord> TakeItems(const std::vector<ItemRecord>& items);  // returns them with their marks
void GiveBackItems(const std::vector<ItemRecord>& items);
