// The tournament: a season of matches that leave one winner. Its state comes with the activity of its kind; here stands
// only what is kept beside it.
#pragma once

#include <optional>

struct TopPvpData {
  std::optional<int> backFuncType;  // which tournament the HUD opens again after a battle
};
extern TopPvpData gTopPvpData;

void ClearTopPvpData();
