#include "host/ui/scroll_slider.h"

#include "tests/fixture.h"

namespace {

class ScrollSliderTest : public GameTest {
 protected:
  ScrollSliderTest() {
    list->setContentSize({100, 100});
    list->callbackItemsCountForSlider = [this] { return count; };
    list->callbackItemPrototype = [](int index) { return index % 5 == 0 ? 1 : 0; };
    list->callbackItemHeightForPrototype = [](int prototype) { return prototype == 1 ? 40.0 : 20.0; };
    list->callbackCreateItemForPrototype = [this](int prototype) {
      ++created;
      const auto item = Node::create();
      item->setTag(prototype);
      return item;
    };
    list->callbackSliderUpdate = [this](const Ref<GUIScrollSlider>&, int index, const Ref<Node>& item) {
      item->setString(std::to_string(index));
      updates.push_back(index);
      if (index == refreshAt) {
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
  EXPECT_EQ(updates, (std::vector<int>{0, 1, 2, 3}));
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
  EXPECT_EQ(updates, (std::vector<int>{0, 1, 0, 1, 2, 3}));
}

}  // namespace
