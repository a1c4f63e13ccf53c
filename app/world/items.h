// The sample player's bag. Whoever grants or takes items there changes it: the client books the same by itself.
#pragma once

#include <cstdint>
#include <map>

extern std::map<std::int64_t, std::int64_t> sampleItems;  // counts by item

bool TakeSampleItem(std::int64_t itemId, std::int64_t count);  // takes nothing when there are too few
