// What a task asks of the player: as a sentence, and as the count that he has to reach.
//
// Every list of tasks in the game, those of the wars included, describes a task by three columns: its kind, and two
// parameters whose meaning the kind decides. Anything missing from a row, or named there but not existing, reads as an
// empty text.
#pragma once

#include <cstdint>
#include <string>

#include "host/ref.h"

class ConfigRow;

// The same three values without a row.
struct TaskContent {
  int task_type = 0;
  std::int64_t para1 = 0;
  std::string para2;  // mostly the count; for the upgrade of buildings count and level, as "5,10"
};

// The sentence. `extra` is what the kinds 86 and 88 show beside their target, such as the player's progress. `plain` is
// used when there is no row.
std::string GetTaskDescById(const Ref<ConfigRow>& cfg, std::int64_t extra = 0, const TaskContent& plain = {});

// At least 1, so that a share of it is always a number.
std::int64_t GetTaskMaxProgressById(const Ref<ConfigRow>& cfg, const TaskContent& plain = {});

// Which level of the player or of his headquarters opens a task of the day or of the week.
std::string GetUnlockText(const ConfigRow& task);
