// The sample player's tasks.
#pragma once

#include <cstdint>

class LocalServer;

// What he has done. Each value is the kind of task that asks for it.
enum class SampleDeed {
  gather = 5,    // of a resource
  fight = 9,     // for a function
  plunder = 10,  // of a resource, from another player's city
  recruit = 13,  // from a pool
  donate = 18,
  spend = 20,  // of a resource code
  help = 21,
  destroy = 31,  // of a building's model, in another player's city
  speedUp = 35,  // 1 minutes of building
  rally = 36,    // of a level
  raiseEliteEquip = 46,
  use = 56,  // of a function
};
// The player hears at once which tasks have advanced.
void NoteSampleDeed(LocalServer& server, SampleDeed deed, std::int64_t count = 1, std::int64_t of = 0);
// The same for what can be counted in his city, his heroes and on the campaign map.
void CountSampleTasks(LocalServer& server);
