// Window 703 lets a player without an alliance join one; window 706 shows the same list to a member.
#pragma once

#include <vector>

#include "host/ref.h"

struct AllianceRecord;

inline constexpr int kCorpsJoinWindow = 703, kCorpsListWindow = 706;

struct AllianceListParam {
  std::vector<Ref<AllianceRecord>> recommendList;
};
