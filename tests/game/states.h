// Lists of rewards, gifts and goods as text, with the states of their entries: "2:claimable 5:unreached".
#pragma once

#include <array>
#include <string>
#include <vector>

#include "game/activity/recruit_events.h"
#include "game/activity/sign_in.h"
#include "game/task/war_tasks.h"

inline std::string StateName(ClaimState state) {
  return std::array{"", "claimable", "unreached", "claimed"}.at(static_cast<int>(state));
}
inline std::string StateName(EventGiftState state) {
  return std::array{"", "open", "sold out"}.at(static_cast<int>(state));
}
inline std::string StateName(EventGoodsState state) {
  return std::array{"", "free", "priced", "sold out"}.at(static_cast<int>(state));
}
inline std::string StateName(SignDayState state) {
  return std::array{"", "open", "signed", "missed"}.at(static_cast<int>(state));
}

// In the order of the list; an entry is named by a column of its row.
template <class Entry> std::string Describe(const std::vector<Entry>& entries, const char* column = "id") {
  std::string text;
  for (const Entry& entry : entries) {
    text += (text.empty() ? "" : " ") + entry.cfg->strValue(column) + ":" + StateName(entry.state);
  }
  return text;
}
