// The activities of the sample world, and what the sample player has reached in them. Whoever grants something there
// writes it into these records: the next details show it.
#pragma once

#include <cstdint>
#include <map>

#include "host/ref.h"

struct ActivityRecord;

extern std::map<std::int64_t, Ref<ActivityRecord>> sampleActivities;  // by ID; some haven't begun yet
