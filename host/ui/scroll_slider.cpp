/*
 * Shows a long list with items only for the rows in view. refresh asks the callbacks for the rows
 * and lays them end to end in rows_; Layout then gives each visible row an item and puts aside, by
 * prototype, those that leave the view. Touches, jumps and animated scrolls change offset_, the
 * distance from the start of the list to the start of the view, and end in Layout. main_ stands at
 * offset_ - current_, through which a handler can read and alter a move.
 */
#include "host/ui/scroll_slider.h"

#include <algorithm>

#include "host/call.h"
#include "host/clock.h"

namespace {

// One that has been put away, or a new one.
Ref<Node> TakeItem(GUIScrollSlider& list, int prototype, std::vector<Ref<Node>>& spare) {
  // A spare item is still a child of the list and keeps its listPrototype field, so it skips the
  // steps below.
  if (!spare.empty()) {
    const Ref<Node> item = spare.back();
    spare.pop_back();
    return item;
  }
  Ref<Node> item = host::Ask("list item", list.callbackCreateItemForPrototype, Ref<Node>(), prototype);
  if (!item) item = Node::create();
  item->SetField("listPrototype", prototype);
  list.addChild(item);
  return item;
}

// The middle counts from the start of the view, but y grows upwards: in a view 120 high, a middle
// of 15 gives y 105.
Point GetPlace(int direction, const Size& size, double middle) {
  if (direction == GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_DOWN) return {size.width / 2, size.height - middle};
  return {direction == GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_LEFT ? size.width - middle : middle, size.height / 2};
}

}  // namespace

Ref<GUIScrollSlider> GUIScrollSlider::create() {
  auto list = MakeRef<GUIScrollSlider>();
  list->setAnchorPoint({0, 0});
  return list;
}

Rect GUIScrollSlider::GetShownRect() const {
  const Size& size = getContentSize();
  return {-margin_.left, -margin_.below, size.width + margin_.left + margin_.right,
          size.height + margin_.below + margin_.above};
}

double GUIScrollSlider::GetLength() const {
  return direction_ == GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_DOWN ? getContentSize().height : getContentSize().width;
}

// Five rows of 50 in a view of 120 give 130. Rows that all fit give 0, which leaves a drag nowhere
// to go.
double GUIScrollSlider::GetEnd() const {
  return rows_.empty() ? 0 : std::max(0.0, rows_.back().start + rows_.back().extent - GetLength());
}

void GUIScrollSlider::refresh(bool fromTop) {
  const host::CallScope call;
  const int count = std::max(0, host::Ask("list count", callbackItemsCountForSlider, 0));
  rows_.clear();
  std::map<int, double> extents;
  double start = 0;
  for (int i = 0; i < count; ++i) {
    const int prototype = host::Ask("list prototype", callbackItemPrototype, 0, i);
    auto extent = extents.find(prototype);
    if (extent == extents.end()) {
      // Asked once per prototype in each refresh, so its rows share one extent. At least 1, so
      // that every row starts beyond the one before.
      const double asked = host::Ask("list height", callbackItemHeightForPrototype, 0.0, prototype);
      extent = extents.emplace(prototype, std::max(1.0, asked)).first;
    }
    rows_.push_back({prototype, start, extent->second});
    start += extent->second;
  }
  // Needs the new rows_, which GetEnd reads: a list that has become shorter pulls the view back to
  // its new end.
  offset_ = fromTop ? 0 : std::clamp(offset_, 0.0, GetEnd());
  if (fromTop) current_ = 0;
  // Every visible row is filled again; a row that keeps its place and prototype keeps its item.
  Layout();
}

void GUIScrollSlider::jumpToRow(int row) {
  if (rows_.empty()) refresh();
  if (rows_.empty()) return;
  unschedule("scroll");
  row = std::clamp(row, 0, GetRowCount() - 1);
  // With five rows of 50 in a view of 120, row 4 starts at 200 but the view stops at 130. Setting
  // current_ too puts main_ back at zero.
  current_ = offset_ = std::clamp(rows_[row].start, 0.0, GetEnd());
  Layout();
}

// ---- Scrolling ----

Point GUIScrollSlider::getPointFromSingleValue(double value) const {
  return direction_ == GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_DOWN ? Point{0, value} : Point{value, 0};
}

void GUIScrollSlider::MoveTo(double offset) {
  const host::CallScope call;
  const Ref<GUIScrollSlider> self = RefCast<GUIScrollSlider>(Self());
  offset_ = offset;
  main_->setPosition(getPointFromSingleValue(offset_ - current_));
  host::Tell("list moved", callbackSliderMoved, self);
  // The handler may have moved main_, so its position, not the argument, decides where the list
  // ends up.
  const Point& main = main_->getPosition();
  offset_ = current_ + (direction_ == GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_DOWN ? main.y : main.x);
  Layout(false);
}

void GUIScrollSlider::scrollTo(const Point& offset, bool animated) {
  // The target counts from current_: after a jump to 100, an offset of 50 means 150.
  const double to = current_ + (direction_ == GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_DOWN ? offset.y : offset.x);
  unschedule("scroll");
  if (animated) {
    ScrollOn(offset_, to, host::clocks.frameTime);
  } else {
    MoveTo(to);
  }
}

void GUIScrollSlider::ScrollOn(double from, double to, double begin) {
  constexpr double kSeconds = 0.3;
  // The share comes from the frame time, not from counted steps, so slow frames don't lengthen the
  // scroll. The first call has share 0 and only schedules; the last has exactly 1 and lands on the
  // target.
  const double share = std::min(1.0, (host::clocks.frameTime - begin) / kSeconds);
  if (share > 0) MoveTo(from + (to - from) * share);
  if (share < 1) scheduleOnce([this, from, to, begin] { ScrollOn(from, to, begin); }, 0, "scroll");
}

bool GUIScrollSlider::CanScroll() const {
  return isScrollEnabled() && !rows_.empty() && host::Ask("list scrolls", callbackSliderCanScroll, true);
}

bool GUIScrollSlider::BeginScroll() {
  if (!CanScroll()) return false;
  unschedule("scroll");
  host::Tell("list touched", callbackSliderBegan, RefCast<GUIScrollSlider>(Self()));
  return true;
}

void GUIScrollSlider::ScrollBy(const Point& delta) {
  // The rows follow the finger: in a vertical list, dragging upwards brings later ones.
  double distance = direction_ == GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_DOWN ? delta.y : -delta.x;
  // Here the rows run leftwards from the right edge, so dragging to the right brings later ones.
  if (direction_ == GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_LEFT) distance = delta.x;
  if (distance != 0) MoveTo(std::clamp(offset_ + distance, 0.0, GetEnd()));
}

void GUIScrollSlider::EndScroll() { host::Tell("list let go", callbackSliderEnded, RefCast<GUIScrollSlider>(Self())); }

void GUIScrollSlider::TellPositions() {
  if (!callbackSliderUpdatePosition || GetLength() <= 0) return;
  const auto self = RefCast<GUIScrollSlider>(Self());
  // Goes through a copy, because a handler may refresh the list and so change shown_. If that
  // leaves fewer rows, the first row beyond the end stops the loop, as the map is in ascending
  // order.
  for (const auto& [row, item] : std::map(shown_)) {
    if (row >= GetRowCount()) break;
    const double middle = rows_[row].start + rows_[row].extent / 2 - offset_;
    host::Tell("list position", callbackSliderUpdatePosition, self, row, item,
               std::clamp(middle / GetLength(), 0.0, 1.0));
  }
}

void GUIScrollSlider::Layout(bool fillAll) {
  // A row's handler may refresh the list while it is being filled; that waits until the filling is done.
  if (filling_) {
    again_ = true;
    return;
  }
  filling_ = true;
  for (int rounds = 0; rounds < 10; ++rounds) {
    again_ = false;
    std::vector<int> visible;
    for (int i = 0; i < GetRowCount(); ++i) {
      // Rows partly in view count: with rows of 50, offset 60 and length 120, these are rows 1 to
      // 3. They are found in ascending order, which the binary search below needs.
      if (rows_[i].start + rows_[i].extent > offset_ && rows_[i].start < offset_ + GetLength()) visible.push_back(i);
    }
    // Runs before new items are taken, so that a row coming into view can reuse one that has just
    // left it.
    std::erase_if(shown_, [&](const auto& shown) {
      const Ref<Node> item = shown.second;
      const int row = shown.first, prototype = *item->GetField<int>("listPrototype");
      const bool stays = row < GetRowCount() && rows_[row].prototype == prototype &&
                         std::binary_search(visible.begin(), visible.end(), row);
      if (stays) return false;
      item->setVisible(false);
      spare_[prototype].push_back(item);
      return true;
    });
    for (const int row : visible) {
      // The rows may have changed under this round, so it is dropped and the next one fills every
      // visible row. Ten rounds at most, or a handler that always refreshes would never let go.
      if (again_) break;
      Ref<Node>& shown = shown_[row];
      const bool isNew = !shown;
      if (isNew) {
        shown = TakeItem(*this, rows_[row].prototype, spare_[rows_[row].prototype]);
        shown->setVisible(true);
        shown->setLocalZOrder(row);  // the children stand in the order of the rows
      }
      const Ref<Node> item = shown;
      item->setPosition(GetPlace(direction_, getContentSize(), rows_[row].start + rows_[row].extent / 2 - offset_));
      if (fillAll || isNew) host::Tell("list row", callbackSliderUpdate, RefCast<GUIScrollSlider>(Self()), row, item);
    }
    if (!again_) break;
    fillAll = true;
  }
  filling_ = false;
  main_->setPosition(getPointFromSingleValue(offset_ - current_));
  TellPositions();
}

Ref<Node> GUIScrollSlider::GetItem(int row) const {
  const auto found = shown_.find(row);
  return found == shown_.end() ? Ref<Node>() : found->second;
}

Ref<Node> GUIScrollSlider::ShowRow(int row) {
  if (row < 0 || row >= GetRowCount()) return {};
  // A row that is only partly in view already has its item, so the list stays where it is.
  if (!GetItem(row)) jumpToRow(row);
  return GetItem(row);
}
