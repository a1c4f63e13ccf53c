// Window 401: the slots of the commander garrison, a page for each type.
#pragma once

#include <optional>

struct CommanderGarrisonParam {
  std::optional<int> garrisonType;  // the page; absent: attack
};
