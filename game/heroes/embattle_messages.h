// The requests about the hero arena's formations, and the server's answers.
#pragma once

#include "game/heroes/formation_records.h"
#include "host/net/records.h"

struct ArenaFormationsRequest {
  static constexpr auto kMessage = "Protocol4000";
  using Reply = FormationsReply;
};
struct SaveArenaFormationRequest {
  static constexpr auto kMessage = "Protocol4004";
  using Reply = EmptyReply;
  std::map<std::int64_t, std::int64_t> heroes;
  bool attack = false;  // else the defenders
};
