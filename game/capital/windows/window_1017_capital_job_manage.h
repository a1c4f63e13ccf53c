// Window 1017 shows the capital's titles and who holds them. It is opened with the server's data on them.
#pragma once

#include "game/capital/data_capital.h"

struct CapitalJobParam : CapitalJobReply {
  static constexpr int kWindow = 1017;
};
