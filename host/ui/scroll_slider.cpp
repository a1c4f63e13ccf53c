#include "host/ui/scroll_slider.h"

#include <algorithm>
#include <utility>

#include "host/call.h"

Ref<GUIScrollSlider> GUIScrollSlider::create() {
  auto list = MakeRef<GUIScrollSlider>();
  list->setAnchorPoint({0, 0});
  return list;
}

double GUIScrollSlider::GetLength() const {
  return direction_ == GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_DOWN ? getContentSize().height : getContentSize().width;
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
      const double asked = host::Ask("list height", callbackItemHeightForPrototype, 0.0, prototype);
      extent = extents.emplace(prototype, std::max(1.0, asked)).first;
    }
    rows_.push_back({prototype, start, extent->second});
    start += extent->second;
  }
  offset_ = fromTop ? 0 : std::clamp(offset_, 0.0, std::max(0.0, start - GetLength()));
  // Every visible row is filled anew; one that keeps its place and prototype keeps its item.
  Layout();
}

void GUIScrollSlider::jumpToRow(int row) {
  if (rows_.empty()) refresh();
  if (rows_.empty()) return;
  const double end = rows_.back().start + rows_.back().extent;
  row = std::clamp(row, 0, GetRowCount() - 1);
  offset_ = std::clamp(rows_[row].start, 0.0, std::max(0.0, end - GetLength()));
  Layout();
}

void GUIScrollSlider::Layout() {
  // A row's handler may refresh the list that is being filled: that waits until this filling is done.
  if (filling_) {
    again_ = true;
    return;
  }
  filling_ = true;
  for (int rounds = 0; rounds < 10; ++rounds) {
    again_ = false;
    std::vector<int> visible;
    for (int i = 0; i < GetRowCount(); ++i) {
      if (rows_[i].start + rows_[i].extent > offset_ && rows_[i].start < offset_ + GetLength()) visible.push_back(i);
    }
    for (auto shown = shown_.begin(); shown != shown_.end();) {
      const auto [row, item] = *shown;
      const int* prototype = item->GetField<int>("listPrototype");
      const bool stays = row < GetRowCount() && rows_[row].prototype == *prototype &&
                         std::binary_search(visible.begin(), visible.end(), row);
      if (stays) {
        ++shown;
        continue;
      }
      item->setVisible(false);
      spare_[*prototype].push_back(item);
      shown = shown_.erase(shown);
    }
    for (const int row : visible) {
      if (again_) break;
      Ref<Node>& item = shown_[row];
      const int prototype = rows_[row].prototype;
      if (!item) {
        auto& spare = spare_[prototype];
        if (!spare.empty()) {
          item = spare.back();
          spare.pop_back();
        } else {
          item = host::Ask("list item", callbackCreateItemForPrototype, Ref<Node>(), prototype);
          if (!item) item = Node::create();
          item->SetField("listPrototype", prototype);
          addChild(item);
        }
        item->setVisible(true);
      }
      const double middle = rows_[row].start + rows_[row].extent / 2 - offset_;
      const Size& size = getContentSize();
      if (direction_ == GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_DOWN) {
        item->setPosition(size.width / 2, size.height - middle);
      } else {
        item->setPosition(direction_ == GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_LEFT ? size.width - middle : middle,
                          size.height / 2);
      }
      const Ref<Node> held = item;
      host::Tell("list row", callbackSliderUpdate, RefCast<GUIScrollSlider>(Self()), row, held);
    }
    if (!again_) break;
  }
  filling_ = false;
}

Ref<Node> GUIScrollSlider::GetItem(int row) const {
  const auto found = shown_.find(row);
  return found == shown_.end() ? Ref<Node>() : found->second;
}

Ref<Node> GUIScrollSlider::ShowRow(int row) {
  if (row < 0 || row >= GetRowCount()) return {};
  if (!GetItem(row)) jumpToRow(row);
  return GetItem(row);
}
