// The controls that windows share: lists with cells, countdowns, the lock of a request, sliders and drags.
#include <algorithm>

#include "game/common/controls/count_slider.h"
#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/controls/request_lock.h"
#include "game/common/controls/slot_drag.h"
#include "game/common/localization.h"
#include "host/clock.h"
#include "host/net/describe_record.h"
#include "host/net/network.h"
#include "tests/fixture.h"

struct ControlsRequest {
  static constexpr auto kMessage = "Protocol9992";
  using Reply = EmptyReply;
};
DESCRIBE_RECORD(ControlsRequest, (), ())

namespace {

constexpr int kWindow = 9001;

// Opens one window whose layout holds nodes for the controls. The factory and the layouts must be
// set before Open, because opening makes the window and its InitUI loads controls.ani.
class ControlsTest : public GameTest {
 protected:
  class TestWindow : public WindowBase {
   public:
    void InitUI() override { LoadLayout("controls.ani"); }
  };

  ControlsTest() {
    SceneManager.GetWindowFactory().callbackOnCreateWindow = [](int id) {
      return id == kWindow ? Ref<WindowBase>(MakeRef<TestWindow>()) : Ref<WindowBase>();
    };
    Layout(R"({"controls.ani": {"nodes": {
                 "list": {"position": [300, 30], "size": [200, 60]},
                 "slot1": {"position": [100, 200], "size": [40, 40]}, "slot2": {"position": [200, 200], "size": [40, 40]},
                 "knob": {"button": "tuodong", "position": [0, 100], "size": [10, 10]},
                 "bar": {"size": [1, 6]}}},
               "cells.ani": {"nodes": {"card1/btn": {"button": "card"}, "card2/btn": {"button": "card"},
                                       "btn2": {"button": "beside", "id": "2"}}},
               "strip.ani": {"nodes": {"btn": {"button": "reward"}}}})");
    EnterScene();
    window = Open(kWindow);
    root = window->root;
  }
  ~ControlsTest() override { WindowManager.CloseWindow(kWindow); }

  // Takes seconds and sets milliseconds, one past the full second, so that rounding down to
  // seconds gives exactly the second asked for: 2 becomes 2001.
  void SetSecond(std::int64_t second) { host::clocks.serverTime = second * 1000 + 1; }

  Ref<WindowBase> window;
  Ref<Node> root;
};

// Three entries in two columns take two rows, and the entry of a cell is row * 2 + column. Row 1
// therefore shows entry 2 in card1, while card2 would be entry 3 and is hidden.
TEST_F(ControlsTest, AListSpeaksOfEntriesWhereRowsHaveCells) {
  int entries = 3;
  std::vector<std::string> tapped;
  const auto list = CreateList(
      root->At("list"),
      {.count = [&] { return entries; },
       .file = "cells.ani",
       .height = [](int) { return 30.0; },
       .columns = 2,
       .cell = "card",
       .show = [](int index, const Ref<Node>& cell) { cell->setString(ToText(index)); },
       .click = [&](int index, const Ref<Node>& button) { tapped.push_back(button->buttonType() + ToText(index)); }});
  list->refresh();
  ASSERT_EQ(list->GetRowCount(), 2);
  const Ref<Node> last = list->GetItem(1);
  EXPECT_EQ(last->At("card1")->getString(), "2");
  EXPECT_FALSE(last->At("card2")->isVisible());
  Tap(last->At("card1/btn"));
  // btn2 lies outside both cells, so its id tells the column: id 2 in row 0 is entry 0 * 2 + 1 =
  // 1. In the expected strings the digit is the entry, not the cell, so "card2" comes from a tap
  // in card1.
  Tap(list->GetItem(0)->At("btn2"));
  EXPECT_EQ(tapped, (std::vector<std::string>{"card2", "beside1"}));
  entries = 4;
  list->refresh();
  EXPECT_TRUE(last->At("card2")->isVisible());
}

TEST_F(ControlsTest, AStripInAReusedRowShowsAndTapsItsPresentEntry) {
  std::string tapped;
  // The callbacks copy letters because they run at later taps, when the string passed to this
  // lambda is gone. A second call finds the list already in the node and gives it the new
  // callbacks.
  const auto show = [&](const std::string& letters) {
    return ShowList(
        root->At("list"),
        {.count = [letters] { return Count(letters); },
         .file = "strip.ani",
         .heights = {20},
         .show = [letters](int index, const Ref<Node>& row) { row->setString(letters.substr(index, 1)); },
         .click = [&, letters](int index, const Ref<Node>&) { tapped += letters[index]; }});
  };
  const auto list = show("abc");
  Tap(list->GetItem(1)->At("btn"));
  EXPECT_EQ(show("xy"), list);
  EXPECT_EQ(list->GetItem(0)->getString(), "x");
  EXPECT_FALSE(list->GetItem(2));
  Tap(list->GetItem(1)->At("btn"));
  EXPECT_EQ(tapped, "by");
}

// Row 0 first shows an entry that changes many properties, then one whose show returns at once.
// Whatever the second leaves untouched must stand as mail.ani has it, since a list reuses its rows
// and show need not undo anything.
TEST_F(ControlsTest, ARowKeepsNothingOfTheEntryBefore) {
  Layout(R"({"mail.ani": {"animations": {"still": 0.5}, "nodes": {
                 "mark": {"hidden": true}, "title": {"text": "none"}, "box": {"position": [5, 6], "skins": ["full"]},
                 "btn": {"button": "open"}}},
             "chest.ani": {"nodes": {"lid": {"text": "shut"}}}})");
  CountdownLabels countdowns;
  std::vector<int> order{0, 1};  // only the entry 0 has anything to show
  const auto list = CreateList(
      root->At("list"),
      {.count = [&] { return Count(order); },
       .file = "mail.ani",
       .heights = {30},
       .show =
           [&](int index, const Ref<Node>& row) {
             if (order[index] != 0) return;
             row->playLoop("glow");
             row->At("mark")->setVisible(true);
             row->At("title")->setString("Gold");
             row->At("title")->setTextColor(0xff0000ff);
             row->At("made")->changeTextureName("gold.png");
             row->At("box")->setSkin("full");
             row->At("box")->setPosition(50, 60);
             row->At("box")->OnClick([](const Ref<Node>&) {});
             row->At("btn")->setEnabled(false);
             row->At("chest")->changeFile("chest.ani");
             row->At("chest/lid")->setString("open");
             row->addChild(Node::create());
             countdowns.Set(row->At("time"), {.endTime = 2'000'000'000, .text = [](auto) { return "soon"; }});
           }});
  list->refresh();
  const Ref<Node> row = list->GetItem(0), title = row->At("title"), lid = row->At("chest/lid");
  // Nodes from the layout have names, and so have those made by a path, so an empty name marks the
  // child that show added. After a second refresh the count must be 1, not 2.
  const auto countAdded = [&] {
    return std::ranges::count_if(row->getChildren(), [](const auto& child) { return child->getName().empty(); });
  };
  countdowns.Update();
  EXPECT_EQ(row->At("time")->getString(), "soon");

  // The same entry again: the parts are still there, in case something points at them or they are being pressed.
  list->refresh();
  EXPECT_EQ(row->At("title"), title);
  EXPECT_EQ(row->At("chest/lid"), lid);
  EXPECT_EQ(lid->getString(), "open");
  EXPECT_EQ(countAdded(), 1);

  order = {1, 0};
  list->refresh();
  // If the label were still registered, this update would write "soon" into the row of an entry
  // that has no countdown.
  countdowns.Update();
  EXPECT_EQ(list->GetItem(0), row);
  EXPECT_EQ(row->getCurrentAnimation(), "still");
  EXPECT_FALSE(row->At("mark")->isVisible());
  EXPECT_EQ(title->getString(), "none");
  EXPECT_EQ(title->getTextColor(), 0xffffffffu);
  EXPECT_EQ(row->At("made")->getTextureName(), "");
  EXPECT_EQ(row->At("box")->getSkin(), "");
  EXPECT_EQ(row->At("box")->getPosition(), (Point{5, 6}));
  EXPECT_FALSE(row->At("box")->callbackButton);
  EXPECT_TRUE(row->At("btn")->isEnabled());
  EXPECT_EQ(row->At("btn")->buttonType(), "open");
  EXPECT_EQ(row->At("chest")->getFile(), "");
  // Find is used because At would make the missing lid and so could not show that it is gone.
  EXPECT_FALSE(row->At("chest")->Find("lid"));
  EXPECT_EQ(row->At("time")->getString(), "");
  EXPECT_EQ(countAdded(), 0);
}

TEST_F(ControlsTest, AListInARowStaysWhereItWasScrolledToUntilAnotherEntryComes) {
  // The outer list is as high as one row, so jumping to row 1 brings entry 1 into the very row
  // that entry 0 used, with its inner list.
  root->At("list")->setContentSize({100, 30});
  const auto outer = CreateList(
      root->At("list"),
      {.count = [] { return 2; },
       .file = "cells.ani",
       .heights = {30},
       .show =
           [](int, const Ref<Node>& row) {
             row->At("area")->setContentSize({100, 20});
             ShowList(
                 row->At("area"),
                 {.count = [] { return 9; }, .file = "strip.ani", .heights = {20}, .show = [](int, const auto&) {}});
           }});
  outer->refresh();
  const auto inner = ListIn(outer->GetItem(0)->At("area"));
  inner->jumpToRow(5);
  outer->refresh();
  EXPECT_EQ(ListIn(outer->GetItem(0)->At("area")), inner);
  EXPECT_TRUE(inner->isVisible());
  EXPECT_TRUE(inner->GetItem(5));
  outer->jumpToRow(1);
  // The inner list is the same object for the new entry, yet it begins at the top, as entry 1 must
  // not inherit the scrolling of entry 0.
  EXPECT_EQ(ListIn(outer->GetItem(1)->At("area")), inner);
  EXPECT_TRUE(inner->GetItem(0));
}

TEST_F(ControlsTest, CountdownsEndOnceAndAtMostOnceASecond) {
  const std::int64_t now = 1'800'000'000;
  SetSecond(now);
  CountdownLabels countdowns;
  const Ref<Node> label = Node::create(), other = Node::create();
  int asked = 0, opened = 0;
  const auto text = [](std::int64_t seconds) { return ToText(seconds); };
  // At the end the server is asked, but it hasn't set a new end yet.
  const std::function<void()> set = [&] {
    // The ended callback calls set itself, which is why set is a std::function. The end it sets
    // again is already reached by then, so without a limit ended would run on every frame.
    countdowns.Set(label, {.endTime = now + 2, .text = text, .ended = [&] {
                             ++asked;
                             set();
                           }});
  };
  set();
  // This label has no text of its own and takes the one given to Update. With showsZero it stands
  // at 0 for a whole second, so its end comes at now + 3, one second after that of the first
  // label.
  countdowns.Set(other, {.endTime = now + 2, .ended = [&] { ++opened; }, .showsZero = true});
  for (int frame = 0; frame < 3; ++frame) countdowns.Update(text);
  EXPECT_EQ(label->getString(), "2");
  SetSecond(now + 2);
  for (int frame = 0; frame < 3; ++frame) countdowns.Update(text);
  EXPECT_EQ(other->getString(), "0");
  EXPECT_EQ(asked, 1);
  EXPECT_EQ(opened, 0);
  SetSecond(now + 3);
  for (int frame = 0; frame < 3; ++frame) countdowns.Update(text);
  EXPECT_EQ(asked, 2);
  EXPECT_EQ(opened, 1);
}

TEST_F(ControlsTest, ALockOpensWhateverBecomesOfTheRequest) {
  RequestLock lock;
  int answers = 0;
  const auto ask = [&] {
    // Hold wraps the callback in a function that the reply handler owns. Calling it opens the lock
    // before the callback runs; dropping it uncalled opens the lock as well, which covers a
    // refused request.
    SendRequest(ControlsRequest{}, [done = lock.Hold([&] {
                  ++answers;
                  EXPECT_FALSE(lock.IsBusy());  // the answer may ask again
                })](const EmptyReply*) { done(); });
  };
  ask();
  EXPECT_TRUE(lock.IsBusy());
  Settle();
  EXPECT_FALSE(lock.IsBusy());
  server.Refuse<ControlsRequest>(7);
  ask();
  EXPECT_TRUE(lock.IsBusy());
  Settle();
  EXPECT_FALSE(lock.IsBusy());
  EXPECT_EQ(answers, 1);
  lock.Hold();  // nobody takes it
  EXPECT_FALSE(lock.IsBusy());
}

TEST_F(ControlsTest, ASliderChoosesACountAndWaitsAtItsEnds) {
  CountSlider slider;
  std::vector<int> counts;
  const Ref<Node> knob = root->At("knob"), bar = root->At("bar");
  // The track is 140 long. By default it counts from zero, so a count stands at count / max * 140;
  // with isFromMin it spans min to max, and min stands at 0.
  const auto set = [&](int min, int max, int count, bool isFromMin = false) {
    slider.Set(
        {.knob = knob,
         .bar = bar,
         .length = 140,
         .min = min,
         .max = max,
         .isFromMin = isFromMin,
         .changed = [&](int chosen) { counts.push_back(chosen); }},
        count);
  };
  root->callbackButton = [&](const Ref<Node>&, YXButtonEvent event) { slider.OnButton(event); };
  set(1, 10, 5);
  EXPECT_EQ(knob->getPosition().x, 70);
  EXPECT_EQ(bar->getContentSize(), (Size{70, 6}));

  host::TouchDown({100, 100}, knob);
  host::TouchMove({135, 100});  // 105 of 140: 7.5 of 10
  host::TouchMove({300, 100});  // beyond the end
  host::TouchMove({171, 100});  // not back yet: the finger held it at 135, when it stood at 105
  host::TouchMove({156, 100});
  host::TouchMove({-100, 100});
  host::TouchUp();
  EXPECT_EQ(counts, (std::vector<int>{7, 10, 10, 10, 1}));
  EXPECT_EQ(knob->getPosition().x, 14);  // never less than one

  counts.clear();
  slider.Step(-1);
  slider.Step(+1);
  set(1, 10, 25);  // as stored, beyond the end
  EXPECT_EQ(knob->getPosition().x, 140);
  // The stored 25 is kept though the knob stands at the end: one down gives 24, and one up is then
  // cut to the maximum 10.
  slider.Step(-1);
  slider.Step(+1);
  set(1, 0, 0);
  // A maximum of 0 lies below the minimum and leaves no range to divide by; the bar is empty and
  // both steps report 0.
  EXPECT_EQ(bar->getContentSize().width, 0);
  slider.Step(+1);
  slider.Step(-1);
  EXPECT_EQ(counts, (std::vector<int>{1, 2, 24, 10, 0, 0}));

  counts.clear();
  set(1, 10, 1, true);
  EXPECT_EQ(knob->getPosition().x, 0);
  host::TouchDown({0, 100}, knob);
  // The nine steps from 1 to 10 share the 140, and the result is rounded down: 1 + 70 / 140 * 9 =
  // 5.5 gives 5, 139 gives 9.9 and so 9, and only the very end gives 10.
  host::TouchMove({70, 100});
  host::TouchMove({139, 100});
  host::TouchMove({140, 100});
  host::TouchUp();
  EXPECT_EQ(counts, (std::vector<int>{5, 9, 10}));
}

// Slots are numbered from 1; 0 as the source means the list, and as the target means no slot. A
// drop into the list's area is told by isOverList instead.
TEST_F(ControlsTest, AUnitIsDraggedFromTheListToASlotAndBack) {
  SlotDrag drag;
  std::string heard;
  drag.Install(
      *window,
      {.list = root->At("list"),
       .slots = 2,
       .box = [this](int slot) { return root->At("slot" + ToText(slot)); },
       .begun = [&](int from) { heard += "begun" + ToText(from) + " "; },
       .dropped = [&](int from, int to,
                      bool isOverList) { heard += ToText(from) + ">" + (isOverList ? "list" : ToText(to)) + " "; },
       .ended = [&] { heard += "ended "; }});
  const Ref<Node> picture = Node::create();
  const auto play = [&](int from, const Point& start, const Point& end) {
    host::TouchDown(start);
    drag.Pick(from, [&] { return picture; });
    drag.Pick(9, [&] { return picture; });  // a second card below the same finger
    host::TouchMove(end);
    const std::string before = std::exchange(heard, "");
    if (picture->getParent()) EXPECT_EQ(picture->convertToWorldSpace({0, 0}), end);
    host::TouchUp();
    EXPECT_EQ(drag.WasDragged(), before.starts_with("begun"));  // until the next touch
    return before + std::exchange(heard, "");
  };
  EXPECT_EQ(play(0, {300, 30}, {205, 205}), "begun0 0>2 ended ");
  EXPECT_EQ(play(2, {200, 200}, {100, 200}), "begun2 2>1 ended ");
  EXPECT_EQ(play(1, {100, 200}, {310, 40}), "ended ");  // it never left the list's area
  // A move of 5 is too short to begin a drag; ended still comes, so a listener must not expect a
  // begun for each ended.
  EXPECT_EQ(play(1, {100, 200}, {105, 200}), "ended ");
  EXPECT_EQ(play(1, {100, 200}, {20, 20}), "begun1 1>0 ended ");
  EXPECT_FALSE(picture->getParent());

  host::TouchDown({100, 200});
  drag.Pick(1, [&] { return picture; });
  host::TouchMove({150, 250});
  host::TouchMove({310, 40});
  host::TouchUp();
  EXPECT_EQ(std::exchange(heard, ""), "begun1 1>list ended ");
  host::TouchDown({100, 200});
  drag.Pick(1, [&] { return picture; });
  host::TouchMove({200, 200});
  // A cancelled touch drops nothing, though the finger is over slot 2, but ended still comes.
  host::TouchCancel();
  EXPECT_EQ(heard, "begun1 ended ");
}

}  // namespace
