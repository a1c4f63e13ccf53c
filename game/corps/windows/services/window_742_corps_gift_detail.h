// Window 742 shows who has claimed an alliance's gift.
#pragma once

#include <cstdint>

struct CorpsGiftDetailParam {
  std::int64_t giftId = 0;
};
