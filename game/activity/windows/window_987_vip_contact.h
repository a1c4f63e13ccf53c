// Window 987 gives good customers a contact.
#pragma once

#include <cstdint>

struct VipContactParam {
  static constexpr int kWindow = 987;
  std::int64_t actId = 0;
};
