// Window 970 covers the screen with clouds while the scene changes behind them.
#pragma once

#include <functional>
#include <string>

struct SwitchSceneCloudParam {
  static constexpr int kWindow = 970;
  std::string anim = "enter";
  std::function<void()> callBack;  // runs once, when the screen is covered: replaces the scene
};
