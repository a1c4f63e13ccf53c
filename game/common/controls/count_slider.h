// A slider for choosing a count, with a bar behind its knob and buttons for one more and one less.
#pragma once

#include <functional>

#include "host/ui/node.h"

struct CountSliderParam {
  Ref<Node> knob, bar;  // the bar reaches as far as the knob
  double length = 100;  // of the track
  int min = 1, max = 1;
  bool isFromMin = false;                  // the track begins with `min`, not with 0
  std::function<void(int count)> changed;  // by the player; may capture the window
};

class CountSlider {
 public:
  // Shows any count, even one beyond the ends.
  void Set(CountSliderParam param, int count);
  void Step(int difference);  // for the two buttons; stops at the ends
  // An event of the knob's button. When the finger passes an end, the knob waits there until it comes back.
  void OnButton(YXButtonEvent event);
  int GetCount() const { return count_; }

 private:
  void Drag();
  void Place(double share);

  CountSliderParam param_;
  int count_ = 0;
  double held_ = 0;  // where the finger holds the knob
};
