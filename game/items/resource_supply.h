// What the bag can add to resources that are short, and which items it suggests to use.
#pragma once

#include <cstdint>
#include <vector>

#include "host/ref.h"

class ConfigRow;

struct ResourceShortfall {
  int resType = 0;                        // resource code 1 to 4
  double costResNum = 0, lackResNum = 0;  // the whole cost, and what is missing of it
};

struct ResourceSupplyItem {
  int resIdx = 0, resType = 0;  // of the shortfall, from 0
  std::int64_t itemId = 0;
  Ref<ConfigRow> row;  // of ct_item
  std::int64_t hasItemNum = 0;
  std::int64_t costItemNum = 0;  // how many are suggested
};

// The items of the bag that hold these resources, for each resource the suggested ones first. The suggestion takes
// large packs before small ones, wastes as little as it can, and never exceeds the storage.
std::vector<ResourceSupplyItem> SuggestResourceItems(const std::vector<ResourceShortfall>& shortfalls);

// Whether one item of each kind is enough for the shortfall.
bool IsCoveredByOneOfEach(const ResourceShortfall& shortfall, const std::vector<ResourceSupplyItem>& items);
