// When the shops restock: a countdown for each, at the end of which its new goods are requested.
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
};

class ShopCountdowns {
 public:
  void Install(WindowBase& window, ShopCountdownParam param);
  void Begin();                                      // with the window's opening
  void Restart(int shopId) { left_.erase(shopId); }  // each repaint does, on purpose: from what the server told last
  void Update();                                     // in each frame; steps once a second of server time

 private:
  void Ask(int shopId);

  WindowBase* window_ = nullptr;
  ShopCountdownParam param_;
  std::map<int, std::int64_t> left_;  // seconds
  std::map<int, RequestLock> asking_;
  std::int64_t steppedAt_ = 0;  // ms
};
