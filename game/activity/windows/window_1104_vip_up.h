// Window 1104 celebrates a new VIP level.
#pragma once

#include <functional>

struct VipUpParam {
  static constexpr int kWindow = 1104;
  int vipLv = 0;
  std::function<void()> callback;  // on closing; it may open the next pop-up
};
