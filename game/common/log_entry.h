// A line of a log that the server keeps: a text and what fills it.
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
