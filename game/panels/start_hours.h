// The pop-up for choosing an event's hour: one of the hours left in the server's day. Each row also shows it on the
// device's clock.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "host/ref.h"

class GUIScrollSlider;
class Node;
class WindowBase;

struct StartHoursParam {
  std::string titleKey, confirmKey;
  std::function<void(int hour)> start;  // runs after the window has closed; hour is 24 when none was left
};

class StartHours {
 public:
  void Install(WindowBase& window, StartHoursParam param);
  void Offer();  // lists the hours from the next one on, and preselects that one

 private:
  void ShowHour(int index, const Ref<Node>& row) const;

  std::int64_t now_ = 0;  // when the window opened; the hours don't follow the clock
  int first_ = 0, chosen_ = 0;
  Ref<GUIScrollSlider> list_;
};
