// What the commands about activities share.
#pragma once

#include <cstdint>
#include <string>

#include "host/ref.h"

struct ActivityRecord;

// An activity with its details, afresh from the server. Refuses one that doesn't run.
Ref<ActivityRecord> FetchActivity(std::int64_t id);
std::string DescribePage(std::int64_t id);  // what its page shows, in words
