// What moves under the finger and shows only a part of what it holds: lists and long texts.
#pragma once

#include "host/ui/node.h"

class ScrollArea : public Node {
 public:
  void setBounceEnabled(bool enabled) { bounce_ = enabled; }
  bool isBounceEnabled() const { return bounce_; }
  void setScrollEnabled(bool enabled) { scroll_ = enabled; }
  bool isScrollEnabled() const { return scroll_; }

  // In its own space: what it holds is cut off outside, for the eye and for the finger.
  virtual Rect GetShownRect() const { return {0, 0, getContentSize().width, getContentSize().height}; }
  virtual bool IsVertical() const { return true; }

  // The finger on it. False when it doesn't scroll now. Whoever moves the finger asks CanScroll before each step.
  virtual bool BeginScroll() { return CanScroll(); }
  virtual bool CanScroll() const = 0;
  virtual void ScrollBy(const Point& delta) = 0;  // how far the finger has moved since the last call
  virtual void EndScroll() {}

 protected:
  explicit ScrollArea(bool bounce) : bounce_(bounce) {}

 private:
  bool bounce_, scroll_ = true;
};
