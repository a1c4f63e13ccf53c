// The finger: who is told what about a touch, and when.
#include "host/commands.h"
#include "host/enums.h"
#include "host/ui/focus_layer.h"
#include "tests/fixture.h"

namespace {

constexpr int kMap = 9001, kPanel = 9002;

class TouchTest : public GameTest {
 protected:
  // Leaves its contents to the function that the test has put into build under the window's
  // number, so that has to be there before Open. The map builds straight into the UI layer;
  // another window gets a root of its own.
  class TestWindow : public WindowScene {
   public:
    explicit TestWindow(TouchTest& test) : test_(test) {}
    void InitUI() override {
      root = GetWindowId() == kMap ? GetUILayer() : Node::create();
      if (!root->getParent()) addChild(root);
      test_.build[GetWindowId()](*root);
    }

   private:
    TouchTest& test_;
  };

  TouchTest() {
    SceneManager.GetWindowFactory().callbackOnCreateWindow = [this](int id) {
      return build.contains(id) ? Ref<WindowBase>(MakeRef<TestWindow>(*this)) : Ref<WindowBase>();
    };
    Layout(R"({"house.ani": {"nodes": {"body_btn": {"button": "house", "position": [0, 0], "size": [40, 40]}}},
               "panel.ani": {"nodes": {"area": {"position": [0, 0]}}}})");
    EnterScene(SCENE_TYPE::SCENE_SLG_UNION);
    for (const int event : {EVENT_TYPE::e_event_scene_touch_begin, EVENT_TYPE::e_event_scene_clicked}) {
      EventManager.Listen(event, [this, event](const Event&) {
        heard += event == EVENT_TYPE::e_event_scene_clicked ? "scene! " : "scene ";
      });
    }
  }

  // A house in the middle of the screen that records the touches it gets.
  void AddHouse(Node& parent, const Point& at, bool swallows) {
    const Ref<Node> house = Node::createNodeFromFile("house.ani");
    house->setPosition(at);
    house->At("body_btn")->setSwallowTouches(swallows);
    house->callbackButton = [this](const Ref<Node>&, YXButtonEvent event) {
      // Indexed by the event's value, so the names must stay in the enumeration's order.
      constexpr const char* kNames[] = {"click ", "down ", "inside ", "outside ", "up ", "away "};
      heard += kNames[event];
    };
    parent.addChild(house);
  }
  void AddListener(Node& node, bool swallows) {
    node.SetTouchListener(
        {.began = [this](const Touch&) { return heard += "began ", true; },
         .moved = [this](const Touch&) { heard += "moved "; },
         .ended = [this](const Touch&) { heard += "ended "; },
         .cancelled = [this](const Touch&) { heard += "cancelled "; },
         .swallow = swallows});
  }
  std::string Heard() { return std::exchange(heard, ""); }

  std::map<int, std::function<void(Node& root)>> build;
  std::string heard;
};

constexpr Point kMiddle{305, 162};

TEST_F(TouchTest, AButtonOnTheMapLetsTheTouchGoOnAndKeepsItsClick) {
  build[kMap] = [this](Node& root) {
    AddHouse(root, {0, 0}, false);
    AddListener(root, false);
  };
  Open(kMap);
  // 0 stands for the scene; a window above it that takes the touch gives its own number, as kPanel
  // does further down.
  EXPECT_EQ(host::TouchPoint(kMiddle), 0);
  // The touch goes on through button, listener and scene, as neither of the first two swallows it.
  // The button gets the click, so the scene hears no "scene!".
  EXPECT_EQ(Heard(), "down began scene up ended click ");
  EXPECT_EQ(host::TouchPoint({100, 100}), 0);
  EXPECT_EQ(Heard(), "began scene ended scene! ");

  // The map moves under the finger, and the house with it, so that isn't a click.
  host::TouchDown(kMiddle);
  host::TouchMove({kMiddle.x + 5, kMiddle.y});
  host::TouchMove({kMiddle.x + 50, kMiddle.y});
  host::TouchUp();
  // The release is "up" and not "away", for the house has followed and lies under the finger
  // again; after a movement of 50 neither the house nor the scene gets a click.
  EXPECT_EQ(Heard(), "down began scene inside moved outside moved up ended ");
  Tap("house");  // where it stands now
  EXPECT_EQ(Heard(), "down began scene up ended click ");
  EXPECT_EQ(host::GetTouch().location, (Point{kMiddle.x + 50, kMiddle.y}));
}

TEST_F(TouchTest, AButtonKeepsATouchToItselfAndForgetsItOutside) {
  build[kMap] = [this](Node& root) { AddHouse(root, {0, 0}, true); };
  build[kPanel] = [this](Node& root) { AddListener(root, true); };
  Open(kMap);
  host::TouchDown(kMiddle);
  host::TouchMove({kMiddle.x + 15, kMiddle.y});
  host::TouchUp();
  EXPECT_EQ(Heard(), "down inside up click ");
  host::Drag(kMiddle, {10, 10}, 0);
  EXPECT_EQ(Heard(), "down outside away ");

  Open(kPanel);
  EXPECT_EQ(host::TouchPoint(kMiddle), kPanel);
  EXPECT_EQ(Heard(), "began ended ");
  // An answer other than the empty text means that the tap failed: the panel covers the house.
  // What was heard meanwhile is thrown away in the next line.
  EXPECT_NE(host::TapButton("house"), "");
  Heard();
  host::TouchDown(kMiddle);
  host::TouchCancel();
  host::TouchUp();
  EXPECT_EQ(Heard(), "began cancelled ");
  host::TouchDown(kMiddle);
  WindowManager.CloseWindow(kPanel);
  host::TouchUp();  // its window has gone meanwhile
  // Closing the window cancels the touch it held, and the release then has nobody left to tell.
  EXPECT_EQ(Heard(), "began cancelled ");
}

TEST_F(TouchTest, ADragInAListScrollsIt) {
  Ref<GUIScrollSlider> list;
  int count = 0, clicks = 0;
  build[kPanel] = [&](Node& root) {
    list = GUIScrollSlider::create();
    list->setContentSize({100, 100});
    // Reads count by reference, so the list is empty at the first refresh and has 20 rows after
    // the second.
    list->callbackItemsCountForSlider = [&] { return count; };
    list->callbackItemHeightForPrototype = [](int) { return 25.0; };
    list->callbackCreateItemForPrototype = [](int) { return Node::createNodeFromFile("house.ani"); };
    root.OnClick([&](const Ref<Node>&) { ++clicks; });
    const Ref<Node> panel = Node::createNodeFromFile("panel.ani");
    root.addChild(panel);
    panel->At("area")->addChild(list);
    list->refresh();
  };
  Open(kPanel);
  const Rect area = list->GetWorldBoundingBox();
  EXPECT_EQ(host::TouchPoint({area.x + 99, area.y + 1}), 0);  // nobody sees an empty list
  Heard();
  count = 20;
  list->refresh();
  EXPECT_EQ(host::TouchPoint({area.x + 99, area.y + 1}), kPanel);  // beside the buttons, and yet not on the scene
  EXPECT_EQ(Heard(), "");
  // A button 40 high in a row of 25 reaches out of the list; the part beyond the frame must let
  // the touch through to the scene.
  EXPECT_EQ(host::TouchPoint({area.x + 50, area.y - 5}), 0);  // there the list cuts off the last row's button
  EXPECT_EQ(Heard(), "scene scene! ");
  const Ref<Node> button = list->GetItem(0)->At("body_btn");
  host::TouchDown({50, 90}, button);
  // 60 upwards is 2.4 rows of 25, so row 0 has gone, and GetItem gives nothing for it, while row
  // 3, at 75 to 100, still shows.
  host::TouchMove({50, 150});
  host::TouchUp();
  EXPECT_FALSE(list->GetItem(0));
  EXPECT_TRUE(list->GetItem(3));
  EXPECT_EQ(clicks, 0);
  host::TouchDown({50, 90}, list->GetItem(3)->At("name_label"));  // a text will do
  host::TouchMove({50, 190});
  host::TouchUp();
  EXPECT_FALSE(list->GetItem(3));
  EXPECT_EQ(clicks, 0);
  // Whoever drags something out of a list holds the list from then on.
  list->jumpToRow(3);
  EXPECT_EQ(host::FindButton(list, "house"), list->GetItem(3)->At("body_btn"));  // of the first row that shows
  bool canScroll = true;
  list->callbackSliderCanScroll = [&] { return canScroll; };
  host::TouchDown({50, 90}, list->GetItem(3)->At("body_btn"));
  host::TouchMove({50, 120});
  EXPECT_FALSE(list->GetItem(3));
  canScroll = false;
  // With row 3 at the top, a drag of 30 was enough to remove it. Another 70 would remove row 4
  // too, so its presence shows that the list asks callbackSliderCanScroll again in the middle of a
  // drag.
  host::TouchMove({50, 190});
  host::TouchUp();
  EXPECT_TRUE(list->GetItem(4));
  canScroll = true;
  list->jumpToRow(3);
  // A plain tap does reach the root's click handler, so the zeros above are due to the dragging.
  Tap(list->GetItem(3)->At("body_btn"));
  EXPECT_EQ(clicks, 1);

  // In a mirrored window it runs to the left, and its rows follow the finger all the same.
  list->setDirection(GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT);
  list->getParent()->setScaleX(-1);
  list->refresh(true);
  host::TouchDown({50, 90}, list->GetItem(0)->At("body_btn"));
  // 60 to the right is again 2.4 rows, so the same rows go and stay as in the upright list.
  host::TouchMove({110, 90});
  host::TouchUp();
  EXPECT_FALSE(list->GetItem(0));
  EXPECT_TRUE(list->GetItem(3));
}

TEST_F(TouchTest, ALongTextBeginsAtTheTopAndFollowsTheFinger) {
  const Ref<ScrollView> view = ScrollView::create({100, 50});
  const Ref<Node> line = Node::create();
  view->setInnerContainerSize({100, 200});
  view->addChild(line);
  line->setPosition(50, 190);
  build[kPanel] = [&](Node& root) {
    const Ref<Node> panel = Node::createNodeFromFile("panel.ani");
    root.addChild(panel);
    panel->At("area")->addChild(view);
  };
  Open(kPanel);
  const Rect frame = view->GetWorldBoundingBox();
  const Point from{frame.x + 50, frame.y + 25};
  // The line lies at 190 of 200 and the frame shows 50, so with the text at its top it stands at
  // 190 - 150 = 40. The drags add up: 30 more gives 70, 500 is stopped at the text's end at 190,
  // and -500 goes back to 40.
  for (const auto& [distance, height] : {std::pair{0, 40}, {30, 70}, {500, 190}, {-500, 40}}) {
    host::Drag(from, {from.x, from.y + distance}, 0);
    EXPECT_EQ(line->convertToWorldSpace({}).y - frame.y, height);
  }
}

TEST_F(TouchTest, AButtonWithoutAnIdIsFoundByItsTagOrTheOneAbove) {
  Ref<Node> root = Node::create(), second;
  for (const int tag : {1, 2}) {
    const Ref<Node> house = Node::createNodeFromFile("house.ani");
    house->setTag(tag);
    root->addChild(house);
    second = house->At("body_btn");
  }
  EXPECT_EQ(host::FindButton(root, "house", "2"), second);
  // The button's own tag goes before that of the house above, which is still 2, so "2" no longer
  // finds it.
  second->setTag(7);
  EXPECT_EQ(host::FindButton(root, "house", "7"), second);
  EXPECT_FALSE(host::FindButton(root, "house", "2"));
}

TEST_F(TouchTest, TheGuidesFocusKnowsItsButton) {
  const Ref<Node> button = Node::create();
  event_trigger_layer_focus_button command;
  command.m_pButtonNode = button;
  EventManager.PushEvent_Immiditly(command.Make());
  const auto layer = RefCast<FocusLayer>(Window(FocusLayer::kWindowId));
  EXPECT_EQ(layer->getFocusButtonNode(), button);
  layer->cleanFocusState();
  EXPECT_FALSE(layer->getFocusButtonNode());
  // A layer without a button must let touches pass: the answer is the scene's 0 and not the
  // layer's own number.
  EXPECT_EQ(host::TouchPoint({100, 100}), 0);  // it lies unseen
}

}  // namespace
