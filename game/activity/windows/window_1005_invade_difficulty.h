// The windows of the invasion: 1005 sets its difficulty, 1006 the hour at which it starts, and 1007 shows how the
// alliance's members have done.
#pragma once

#include <cstdint>

inline constexpr int kInvasionDifficultyWindow = 1005, kInvasionMembersWindow = 1007;

struct InvasionParam {
  std::int64_t actId = 0;
};

struct InvasionTimeParam : InvasionParam {
  static constexpr int kWindow = 1006;
  int difficulty = 1;
};
