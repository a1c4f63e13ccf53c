// The sample player's tasks.
#pragma once

#include <cstdint>

// What he has done. Each value is the kind of task that asks for it. The comments tell what NoteSampleDeed takes as
// `of`.
enum class SampleDeed {
  gather = 5,    // the resource
  fight = 9,     // the function that the fight is for
  plunder = 10,  // the resource, taken from another player's city
  recruit = 13,  // the pool
  donate = 18,
  spend = 20,  // the resource's code
  help = 21,
  destroy = 31,  // the model of the building, in another player's city
  speedUp = 35,  // 1 for building; counted in minutes
  rally = 36,    // the level
  raiseEliteEquip = 46,
  use = 56,  // the function
};
// The player hears at once which tasks have advanced.
void NoteSampleDeed(SampleDeed deed, std::int64_t count = 1, std::int64_t of = 0);
// The same for what can be counted in his city, his heroes and on the campaign map, and for his power.
void CountSampleTasks();

// His experience within his level, which tasks bring, and what leads to the next one.
struct SampleExperience {
  std::int64_t held = 0, needed = 0;
};
SampleExperience GetSampleExperience();
