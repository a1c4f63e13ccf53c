// Window 916: a few words to the one who lost a battle, on his report of it.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

struct BattleLeaveMessageParam {
  static constexpr int kWindow = 916;
  int pvpType = 0;  // of BattlePvpType
  std::int64_t reportId = 0;
  std::string leaveMessage;                               // what was written before
  std::function<void(const std::string& text)> callback;  // hears what is being written
};
