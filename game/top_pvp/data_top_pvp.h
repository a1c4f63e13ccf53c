// The tournament: a season of matches that leave one winner. Its state comes with the activity of its kind; here stands
// only what is kept beside it.
#pragma once

#include <array>
#include <optional>
#include <string_view>

// The letters of the tournament's groups, by group number from 1.
inline constexpr std::array<std::string_view, 9> TopGroup = {"", "A", "B", "C", "D", "E", "F", "G", "H"};

struct TopPvpData {
  std::optional<int> backFuncType;  // which tournament the HUD opens again after a battle
};
extern TopPvpData gTopPvpData;

void ClearTopPvpData();
