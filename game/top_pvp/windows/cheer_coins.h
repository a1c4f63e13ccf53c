// The coins that are staked on the matches of a tournament.
#pragma once

#include <cstdint>

inline constexpr std::int64_t kCheerCoin = 161340036;
inline constexpr int kCheerStep = 10;  // the least stake, and what a button adds
