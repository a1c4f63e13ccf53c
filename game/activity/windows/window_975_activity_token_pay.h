// Window 975 asks how to pay: with token coins, or with money. Closing it buys nothing.
#pragma once

#include <cstdint>
#include <functional>

struct TokenPayParam {
  static constexpr int kWindow = 975;
  std::int64_t rechargeId = 0;
  std::function<void(bool useToken)> callbackFun;
};
