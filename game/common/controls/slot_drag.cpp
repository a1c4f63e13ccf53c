/*
 * Turns touches on a layer of its own into a pick, a drag and a drop. Pick notes where the unit
 * comes from and how to make its picture; Move makes the picture once the finger is far enough and
 * then lets it follow; End takes the picture away and reports the drop. They share picked_, which
 * is empty while nothing is held.
 */
#include "game/common/controls/slot_drag.h"

#include <cmath>
#include <utility>

void SlotDrag::Install(WindowBase& window, SlotDragParam param) {
  constexpr int kAboveContent = 10;
  param_ = std::move(param);
  // A second call only replaces the parameters, which the layer's functions read from param_ at
  // each touch.
  if (layer_) return;
  layer_ = Node::create();
  layer_->setName("slot_drag");
  layer_->SetTouchListener(
      {.began =
           [this](const Touch&) {
             wasDragged_ = false;
             return true;
           },
       .moved = [this](const Touch& touch) { Move(touch); },
       .ended = [this](const Touch& touch) { End(&touch); },
       .cancelled = [this](const Touch&) { End(nullptr); },
       .swallow = false});
  window.addChild(layer_, kAboveContent);
}

void SlotDrag::Pick(int from, std::function<Ref<Node>()> makePicture) {
  if (!picked_) picked_ = Picked{from, std::move(makePicture), {}};
}

void SlotDrag::Move(const Touch& touch) {
  constexpr double kDistance = 10;
  if (!picked_) return;
  const Point &start = touch.startLocation, &at = touch.location;
  if (!picked_->picture) {
    // Each axis counts alone: 8 across and 8 up isn't far, 11 across is.
    const bool isFar = std::abs(at.x - start.x) > kDistance || std::abs(at.y - start.y) > kDistance;
    if (!isFar || IsOverList(at)) return;
    picked_->picture = picked_->makePicture();
    layer_->addChild(picked_->picture);
    wasDragged_ = true;
    if (param_.begun) param_.begun(picked_->from);
  }
  if (param_.staysOffList && IsOverList(at)) return;
  picked_->picture->setPosition(layer_->convertToNodeSpace(at));
}

void SlotDrag::End(const Touch* dropped) {
  // Emptied before the callbacks run, so they find nothing picked and may pick again.
  const std::optional<Picked> picked = std::exchange(picked_, std::nullopt);
  if (!picked) return;
  if (picked->picture) {
    picked->picture->removeFromParent();
    // A cancelled touch has no place to drop: the picture goes, and only `ended` is called.
    if (dropped && param_.dropped) {
      param_.dropped(picked->from, FindSlot(dropped->location), IsOverList(dropped->location));
    }
  }
  if (param_.ended) param_.ended();
}

int SlotDrag::FindSlot(const Point& point) const {
  for (int slot = 1; slot <= param_.slots; ++slot) {
    const Ref<Node> box = param_.box(slot);
    // Where boxes overlap, the lowest slot number wins; a slot without a box takes nothing.
    if (box && RectUtils::containsPoint(box->GetWorldBoundingBox(), point)) return slot;
  }
  return 0;
}

bool SlotDrag::IsOverList(const Point& point) const {
  return RectUtils::containsPoint(param_.list->GetWorldBoundingBox(), point);
}
