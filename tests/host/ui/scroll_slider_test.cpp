/*
 * Checks a list that keeps items only for the rows in view and asks callbacks for the number of
 * rows, their prototypes, heights and contents. The fixture sets up a view 100 high over 1000 rows
 * and notes in updates which rows were filled, in order. refresh and jumpToRow fill the view,
 * while BeginScroll, ScrollBy and EndScroll act out a drag. The main node's position tells how far
 * the list has moved.
 */
#include "host/ui/scroll_slider.h"

#include "tests/fixture.h"

namespace {

class ScrollSliderTest : public GameTest {
 protected:
  ScrollSliderTest() {
    list->setContentSize({100, 100});
    list->callbackItemsCountForSlider = [this] { return count; };
    // Every fifth row has prototype 1 and is 40 high, the others are 20 high.
    list->callbackItemPrototype = [](int index) { return index % 5 == 0 ? 1 : 0; };
    list->callbackItemHeightForPrototype = [](int prototype) { return prototype == 1 ? 40.0 : 20.0; };
    list->callbackCreateItemForPrototype = [this](int prototype) {
      ++created;
      const auto item = Node::create();
      // The tag remembers the prototype an item was made for, which shows later whether it was
      // reused for another kind.
      item->setTag(prototype);
      return item;
    };
    list->callbackSliderUpdate = [this](const Ref<GUIScrollSlider>&, int index, const Ref<Node>& item) {
      item->setString(std::to_string(index));
      updates.push_back(index);
      if (index == refreshAt) {
        // Cleared before the refresh, which fills the same row again and would otherwise call
        // itself without end.
        refreshAt = -1;
        list->refresh();
      }
    };
  }
  Ref<GUIScrollSlider> list = GUIScrollSlider::create();
  int count = 1000, created = 0, refreshAt = -1;
  std::vector<int> updates;
};

TEST_F(ScrollSliderTest, OnlyVisibleRowsExistAndEveryRowIsReached) {
  list->refresh();
  // 40 + 20 + 20 + 20 fills the view of 100 exactly, so row 4 is not needed.
  EXPECT_EQ(updates, (std::vector<int>{0, 1, 2, 3}));
  // Steps of 37 reach rows of both prototypes and end on the last row, as 27 * 37 = 999.
  for (int row = 0; row < count; row += 37) {
    const auto item = list->ShowRow(row);
    ASSERT_TRUE(item) << row;
    EXPECT_EQ(item->getString(), std::to_string(row));
    EXPECT_EQ(item->getTag(), row % 5 == 0 ? 1 : 0);  // reused within its prototype only
  }
  EXPECT_LT(created, 12);
  EXPECT_FALSE(list->ShowRow(count));
  EXPECT_FALSE(list->GetItem(0));
}

TEST_F(ScrollSliderTest, ARefreshKeepsThePlaceAsFarAsTheListReaches) {
  list->refresh();
  list->jumpToRow(500);
  updates.clear();
  list->refresh();
  EXPECT_EQ(updates.front(), 500);
  // Three rows are 80 high and fit the view, so the list has to return to its start.
  count = 3;
  list->refresh();
  EXPECT_EQ(list->GetItem(0)->getString(), "0");
  count = 0;
  list->refresh();
  EXPECT_FALSE(list->GetItem(0));
  count = 1000;
  list->jumpToRow(999);
  list->refresh(true);
  EXPECT_TRUE(list->GetItem(0));
}

TEST_F(ScrollSliderTest, ARowMayRefreshItsOwnList) {
  refreshAt = 1;
  list->refresh();
  // Row 1 starts a full pass of its own, and the pass it interrupted must not go on to rows 2 and
  // 3 afterwards.
  EXPECT_EQ(updates, (std::vector<int>{0, 1, 0, 1, 2, 3}));
}

// Pages that turn: the list may not leave its current row by more than one.
TEST_F(ScrollSliderTest, AHandlerHoldsTheListWhileItScrolls) {
  // Without prototypes all rows here are 20 high, so five fit the view.
  list->callbackItemPrototype = nullptr;
  std::vector<std::string> heard;
  std::map<int, double> places;
  bool mayScroll = false;
  list->callbackSliderCanScroll = [&] { return mayScroll; };
  list->callbackSliderBegan = [&](const auto&) { heard.push_back("began"); };
  list->callbackSliderEnded = [&](const auto&) { heard.push_back("ended"); };
  list->callbackSliderMoved = [&](const Ref<GUIScrollSlider>& moved) {
    // 20 is the height of one row; whatever goes further is put back there.
    if (moved->getMainNode()->getPosition().y > 20) {
      moved->getMainNode()->setPosition(moved->getPointFromSingleValue(20));
    }
  };
  list->callbackSliderUpdatePosition = [&](const auto&, int index, const auto&, double share) {
    places[index] = share;
  };
  list->jumpToRow(10);
  // The share is the row's middle within the view: 10 of 100 after the jump, and 0 once the list
  // has moved by 10.
  EXPECT_DOUBLE_EQ(places[10], 0.1);
  EXPECT_FALSE(list->BeginScroll());
  mayScroll = true;
  EXPECT_TRUE(list->BeginScroll());
  updates.clear();
  list->ScrollBy({3, 10});
  EXPECT_DOUBLE_EQ(places[10], 0);
  EXPECT_EQ(updates, (std::vector<int>{15}));  // the others keep what they show
  list->ScrollBy({0, 500});
  EXPECT_DOUBLE_EQ(list->getMainNode()->getPosition().y, 20);
  EXPECT_FALSE(list->GetItem(10));
  list->EndScroll();
  EXPECT_EQ(heard, (std::vector<std::string>{"began", "ended"}));

  // The jump sets the main node back to 0, so -20 below means one row back, to row 10.
  list->jumpToRow(11);
  list->scrollTo({0, -20}, true);
  // The animated way has not begun yet, so row 10 gets its item only when frames run.
  EXPECT_FALSE(list->GetItem(10));
  Run(0.1);
  EXPECT_TRUE(list->GetItem(10));
  EXPECT_LT(list->getMainNode()->getPosition().y, 0);
  Run(0.4);
  EXPECT_DOUBLE_EQ(list->getMainNode()->getPosition().y, -20);
}

}  // namespace
