// Window 202, the floating window: it shows a node that the opener has built, above everything else, until the player
// touches elsewhere. Over it lies 206, and over that 932. OpenTip (game/tips/tip_placement.h) places a tip and chooses
// the window; pull-downs and bubbles with a place of their own open 202 themselves.
//
// e_event_type_close_floating_window closes all of them.
#pragma once

#include <functional>
#include <optional>

#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;

inline constexpr int kSecondFloatingWindow = 206, kThirdFloatingWindow = 932;

struct FloatingWindowParam {
  static constexpr int kWindow = 202;
  Ref<Node> node;                 // the finished content; it belongs to the window from then on
  std::optional<Point> position;  // in world coordinates; absent: the middle of the screen
  // The part of the node that can be touched without closing the window, once the opening animation has ended. Without
  // it every touch closes the window; the node's own buttons still fire.
  Ref<Node> tipsBg;
  bool isTouchEndClose = false;    // a touch outside closes when it ends, and nothing below gets it
  std::optional<int> tipType;      // of RecoverTimeType: the label counts down to the next point (202 only)
  std::function<void()> onUpdate;  // every frame (206 and 932)
};
