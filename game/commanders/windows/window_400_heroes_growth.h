// Window 400: a commander's details, and how he grows.
#pragma once

#include <cstdint>
#include <optional>

struct CommanderGrowthParam {
  static constexpr int kWindow = 400;
  std::optional<std::int64_t> heroId;  // absent: the first of the list
};
