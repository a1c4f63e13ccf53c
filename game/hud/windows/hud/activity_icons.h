// The two rows of activity icons, and the windows behind them.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "host/ref.h"

class ConfigRow;
class Node;
class WindowBase;
struct ConditionGiftRecord;

class HudActivityIcons {
 public:
  explicit HudActivityIcons(WindowBase& hud) : hud_(hud) {}

  void UpdateActivityIcon();
  void ClickActivityIcon(int slot);  // from 1
  void OnUpdate(std::int64_t now);   // each frame: counts down to the end of gifts

 private:
  // The label of an icon that counts down to the end of the gifts behind it.
  struct Countdown {
    int funcitonType = 0;  // of FUNC_UNLOCK_TYPE
    Ref<Node> time_lable;
    std::vector<Ref<ConditionGiftRecord>> gfit;  // as they were when the icon was drawn
  };

  WindowBase& hud_;
  std::array<std::vector<Ref<ConfigRow>>, 2> hudFunction;  // by line: rows of ct_function_unlock
  std::vector<Countdown> countDownList;
};
