// How high a row of a list must be for its text.
#pragma once

#include <string>

#include "host/ui/node.h"

// In whole points, with a margin. The label is an unseen one of the row's layout, which measures the text.
inline int GetTextRowHeight(const Ref<Node>& label, const std::string& text) {
  constexpr double kMargin = 10;
  label->setString(text);
  return static_cast<int>(label->getContentSize().height + kMargin);
}
