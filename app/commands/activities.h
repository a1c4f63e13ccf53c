// What the commands for activities have in common.
#pragma once

#include <cstdint>
#include <string>

#include "host/ref.h"

struct ActivityRecord;

// An activity with its details, fresh from the server. Refuses one that isn't running.
Ref<ActivityRecord> FetchActivity(std::int64_t id);
std::string DescribePage(std::int64_t id);  // what its page shows, in words; empty without a page
