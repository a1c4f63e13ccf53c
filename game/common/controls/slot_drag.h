// Dragging units between a list and the slots of a formation: the finger, the picture under it, and where it is
// dropped. The editors decide what may be dropped where.
//
//   drag_.Install(*this, {.list = area, .slots = 6, .box = [this](int slot) { return GetSlot(slot); }, ...});
//   ... at the touch-down on a card: drag_.Pick(0, [this, hero] { return MakePicture(hero); });
//
// The functions run while the window is open and may capture it.
#pragma once

#include <functional>
#include <optional>

#include "host/ui/window.h"

struct SlotDragParam {
  Ref<Node> list;                          // its area
  int slots = 0;                           // counted from 1
  std::function<Ref<Node>(int slot)> box;  // where a slot takes a drop
  std::function<void(int from)> begun;     // the picture shows for the first time: the list stops scrolling
  // The slots are those under the finger, 0 for the list or none.
  std::function<void(int from, int to, bool isOverList)> dropped;
  std::function<void()> ended;  // after each pick, however it ended
  bool staysOffList = false;    // the picture follows the finger only beside the list
};

class SlotDrag {
 public:
  // Lays an invisible layer over the window, once; everything below it still gets touches.
  void Install(WindowBase& window, SlotDragParam param);
  // At the touch-down. It becomes a drag once the finger is far enough and has left the list. Nothing happens while
  // another pick lasts.
  void Pick(int from, std::function<Ref<Node>()> makePicture);
  bool IsPicked() const { return picked_.has_value(); }
  bool IsDragged() const { return picked_ && picked_->picture; }
  // Until the next touch: the click that ends a drag isn't meant.
  bool WasDragged() const { return wasDragged_; }

 private:
  struct Picked {
    int from = 0;
    std::function<Ref<Node>()> makePicture;
    Ref<Node> picture;
  };

  void Move(const Touch& touch);
  void End(const Touch* dropped);
  int FindSlot(const Point& point) const;
  bool IsOverList(const Point& point) const;

  SlotDragParam param_;
  Ref<Node> layer_;
  std::optional<Picked> picked_;
  bool wasDragged_ = false;
};
