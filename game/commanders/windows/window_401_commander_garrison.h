// Window 401: the slots of the commander garrison, a page for each type.
#pragma once

#include <optional>

struct CommanderGarrisonParam {
  static constexpr int kWindow = 401;
  std::optional<int> garrisonType;  // the page; absent: attack
};
