// Window 403: the commanders who may take a slot of the garrison.
#pragma once

#include <cstdint>

struct CommanderGarrisonSelectParam {
  static constexpr int kWindow = 403;
  int garrisonType = 1;
  std::int64_t garrisonId = 0;  // the slot
  bool isChange = false;        // somebody stands there
};
