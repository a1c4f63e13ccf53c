// Labels that count down: each is given its end once, and the window updates all of them in each frame.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "host/ui/node.h"

class CountdownLabels {
 public:
  // An end of 0 stops the label, as when its row shows something else.
  void Set(const Ref<Node>& label, std::int64_t endTime);
  void Clear() { labels_.clear(); }
  // The text is made of the seconds left, which never fall below 0. A label is written when they have changed.
  void Update(const std::function<std::string(std::int64_t seconds)>& text);

 private:
  struct Label {
    std::weak_ptr<Node> node;
    std::int64_t endTime;     // seconds
    std::int64_t shown = -1;  // the seconds left that it tells
  };
  std::map<const Node*, Label> labels_;
};
