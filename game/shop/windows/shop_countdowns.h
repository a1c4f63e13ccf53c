// When the shops begin anew: a countdown for each, at whose end the server is asked for its new goods.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "game/common/controls/request_lock.h"

class WindowBase;

// The functions run while the window is open and may capture it.
struct ShopCountdownParam {
  std::function<std::vector<int>()> shops;  // that count down
  std::function<void(int shopId, const std::string& text)> show;
  std::function<void(int shopId)> renewed;
};

class ShopCountdowns {
 public:
  void Install(WindowBase& window, ShopCountdownParam param);
  void Update();  // in each frame; steps once a second of server time

 private:
  struct Shop {
    RequestLock asking;
    int asked = 0, pause = 0;  // times without new goods, and the steps until the next one
  };
  void Step(int shopId, std::int64_t remaining);
  void Ask(int shopId);

  WindowBase* window_ = nullptr;
  ShopCountdownParam param_;
  std::map<int, Shop> shops_;
  std::int64_t steppedAt_ = 0;  // ms
};
