// Window 742 shows who has claimed an alliance's gift.
#pragma once

#include <cstdint>

struct CorpsGiftDetailParam {
  static constexpr int kWindow = 742;
  std::int64_t giftId = 0;
};
