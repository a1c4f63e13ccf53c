// Window 931 shows the goods and rewards of a first recharge.
#pragma once

#include <cstdint>
#include <optional>

struct FirstPayWindowParam {
  static constexpr int kWindow = 931;
  std::int64_t actId = 0;
  std::optional<int> pageIndex;
};
