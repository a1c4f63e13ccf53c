// Formations as the server keeps them: of the arenas, the wars and the marches.
#pragma once

#include <cstdint>
#include <map>

#include "host/net/codec.h"

// The soldiers of one barracks.
struct BarrackTroopRecord {
  std::int64_t bid = 0, modelId = 0;
  std::int64_t count = 0;
  UnknownFields unknown;
};

// A whole team.
struct TeamRecord {
  std::map<std::int64_t, std::int64_t> hero;           // by slot or by camp
  std::int64_t eliteId = 0;                            // 0: none
  std::map<std::int64_t, BarrackTroopRecord> soldier;  // by barracks
  UnknownFields unknown;                               // teams go back to the server as they came
};

// Heroes alone, by slot or by camp.
struct FormationsReply {
  std::map<std::int64_t, std::int64_t> attack, defend;
};
struct SaveFormationFields {
  std::map<std::int64_t, std::int64_t> heroes;
  bool attack = false;  // else the defenders
};
