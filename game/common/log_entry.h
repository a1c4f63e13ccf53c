// A line of a log kept by the server: a text and what fills its placeholders.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/common/player_text.h"

struct LogEntryRecord {
  std::int64_t time = 0;            // ms
  std::string logKey;               // translation key
  std::vector<PlayerText> logArgs;  // names among them
};
