// The requests about hero camps and attack barracks (hero_camp.h).
#pragma once

#include <cstdint>
#include <map>

#include "host/net/records.h"

struct SaveCampHeroRequest {
  static constexpr auto kMessage = "Protocol1210";
  using Reply = EmptyReply;
  std::int64_t bid = 0;  // the camp
  int type = 0;          // 0 attack, 1 defence
  std::int64_t heroId = 0;
};

struct AttackBarracksReply {
  std::map<std::int64_t, std::int64_t> aries;  // the troops of all attack barracks
};
struct AttackBarracksRequest {
  static constexpr auto kMessage = "Protocol1217";
  using Reply = AttackBarracksReply;
  std::int64_t bid = 0;
  std::int64_t armyCount = 0;
};
