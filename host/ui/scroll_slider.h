// GUIScrollSlider, the list of the game: long lists of few kinds of rows.
//
// Only the visible rows exist. The list asks for the prototype of a row, creates items for that prototype as needed,
// and has them filled by callbackSliderUpdate; an item is reused for other rows of its prototype and keeps its
// children, handlers, tags and fields. Indexes start at 0.
#pragma once

#include <functional>
#include <map>
#include <vector>

#include "host/ui/scroll_area.h"

namespace GUI_SCROLL_DIRECTION {
inline constexpr int SCROLL_DIRECTION_DOWN = 0;
inline constexpr int SCROLL_DIRECTION_RIGHT = 1;
inline constexpr int SCROLL_DIRECTION_LEFT = 2;
}  // namespace GUI_SCROLL_DIRECTION

struct ListMargin {
  double left = 0, right = 0, below = 0, above = 0;
};

class GUIScrollSlider : public ScrollArea {
 public:
  GUIScrollSlider() : ScrollArea(true) {}
  static Ref<GUIScrollSlider> create();

  std::function<int()> callbackItemsCountForSlider;
  std::function<int(int index)> callbackItemPrototype;                  // without it all rows have the prototype 0
  std::function<double(int prototype)> callbackItemHeightForPrototype;  // the extent along the scroll direction
  std::function<Ref<Node>(int prototype)> callbackCreateItemForPrototype;
  std::function<void(const Ref<GUIScrollSlider>& list, int index, const Ref<Node>& item)> callbackSliderUpdate;
  // Each visible row, when it moves: its place from 0 to 1 along the view.
  std::function<void(const Ref<GUIScrollSlider>& list, int index, const Ref<Node>& item, double share)>
      callbackSliderUpdatePosition;
  std::function<void(const Ref<GUIScrollSlider>& list)> callbackSliderBegan, callbackSliderMoved, callbackSliderEnded;
  std::function<bool()> callbackSliderCanScroll;

  void setDirection(int direction) { direction_ = direction; }
  int getDirection() const { return direction_; }
  bool IsVertical() const override { return direction_ == GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_DOWN; }
  // How far what stands in the rows may reach beyond the list before it is cut off.
  void setCullingMargin(const ListMargin& margin) { margin_ = margin; }
  const ListMargin& getCullingMargin() const { return margin_; }
  Rect GetShownRect() const override;

  // Requests all counts and refills the visible rows, at the current position or from the top.
  void refresh(bool fromTop = false);
  void jumpToRow(int row);  // the row becomes the first one that shows, as far as the list reaches

  // Scrolls to a distance from the current row, the one that was jumped to last; positive towards later rows.
  void scrollTo(const Point& offset, bool animated);
  // Its position is that distance, and callbackSliderMoved may set it back.
  Ref<Node> getMainNode() const { return main_; }
  Point getPointFromSingleValue(double value) const;  // a distance as such a position

  bool BeginScroll() override;
  bool CanScroll() const override;
  void ScrollBy(const Point& delta) override;
  void EndScroll() override;

  int GetRowCount() const { return static_cast<int>(rows_.size()); }
  // The item that shows a row now; empty when the row is out of sight.
  Ref<Node> GetItem(int row) const;
  // The same after scrolling to the row, as a player would: reaches every row.
  Ref<Node> ShowRow(int row);

 private:
  struct Row {
    int prototype = 0;
    double start = 0, extent = 0;
  };

  void Layout(bool fillAll = true);
  void MoveTo(double offset);
  void TellPositions();
  void ScrollOn(double from, double to, double begin);  // one step of an animated scroll
  double GetLength() const;                             // the visible extent
  double GetEnd() const;                                // the largest offset

  std::vector<Row> rows_;
  std::map<int, Ref<Node>> shown_;               // by row
  std::map<int, std::vector<Ref<Node>>> spare_;  // by prototype
  int direction_ = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_DOWN;
  Ref<Node> main_ = Node::create();
  double offset_ = 0, current_ = 0;  // how far the list is scrolled; the same for the current row
  ListMargin margin_;
  bool filling_ = false, again_ = false;
};
