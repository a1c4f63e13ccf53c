// A knob on a track that chooses a count, with a bar behind it and buttons for one more and one less.
#pragma once

#include <functional>

#include "host/ui/node.h"

struct CountSliderParam {
  Ref<Node> knob, bar;  // the bar is as wide as the knob is far
  double length = 100;  // of the track
  int min = 1, max = 1;
  bool isFromMin = false;                  // the track begins with the least count, not with 0
  std::function<void(int count)> changed;  // by the player; may capture the window
};

class CountSlider {
 public:
  // Shows any count, also one beyond the ends.
  void Set(CountSliderParam param, int count);
  void Step(int difference);  // a button: no further than the end
  // An event of the knob's button. Beyond an end the knob waits there until the finger is back.
  void OnButton(YXButtonEvent event);
  int GetCount() const { return count_; }

 private:
  void Drag();
  void Place(double share);

  CountSliderParam param_;
  int count_ = 0;
  double held_ = 0;  // where the finger holds the knob
};
