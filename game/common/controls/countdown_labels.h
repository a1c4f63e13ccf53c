// Labels that count down: each is given its end once, and the window updates all of them in each frame.
//
//   countdowns_.Set(label, {.endTime = end, .text = FormatTimePeriod2, .ended = [this] { Ask(); }});
//   callbackOnUpdate = [this](double) { countdowns_.Update(); };
//
// A label that now shows something else, because a list has reused its row, is left alone.
//
// Ends are reported after all labels have been written, and at most once a second: a window that repaints at an end may
// set the same end again, because the server hasn't moved it yet.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "host/ui/node.h"

struct Countdown {
  std::int64_t endTime = 0;                               // seconds
  std::function<std::string(std::int64_t seconds)> text;  // for the seconds left; absent: the one given to Update
  std::function<void()> ended;  // called once at the end, which stops the label; absent: it goes on to show 0
  bool showsZero = false;       // `ended` is called a second later, so that 0 is seen
  std::int64_t exactEnd = 0;    // ms; with it the text counts only whole seconds
};

class CountdownLabels {
 public:
  // An end of 0 stops the label.
  void Set(const Ref<Node>& label, Countdown countdown);
  void Set(const Ref<Node>& label, std::int64_t endTime) { Set(label, Countdown{.endTime = endTime}); }
  void Clear() { labels_.clear(); }
  // The text is made of the seconds left, which never fall below 0. A label is written when they have changed.
  void Update(const std::function<std::string(std::int64_t seconds)>& text = {});

 private:
  struct Label {
    std::weak_ptr<Node> node;
    std::uint32_t restores = 0;  // the node's restores when the label was set
    Countdown countdown;
    std::int64_t shown = -1;  // the seconds left that it tells
  };
  std::vector<Label> labels_;
  std::int64_t toldAt_ = 0;  // the second in which ends were last reported
};
