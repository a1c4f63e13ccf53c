// Windows, events, touches and handles: what may happen while another is being handled.
#include "host/console.h"
#include "host/enums.h"
#include "host/net/describe_record.h"
#include "host/net/network.h"
#include "tests/fixture.h"

// A request without fields whose replies the tests can hold back, answer late or let fail.
struct HeldRequest {
  static constexpr auto kMessage = "Protocol9991";
  using Reply = EmptyReply;
};
DESCRIBE_RECORD(HeldRequest, (), ())

namespace {

constexpr int kFirst = 9001, kSecond = 9002, kEvent = 9000;

// What a window does at each point of its life. An empty function leaves that point without an
// effect, except touch, where the base class then decides.
struct Script {
  std::function<void(WindowBase&)> init, close, back;
  std::function<void(WindowBase&, const WindowParam&)> open;
  std::function<void(WindowBase&, const Event&)> event;
  std::function<bool(WindowBase&, const Touch&)> touch;
};

// A window whose behaviour is defined by the test.
class ScriptedWindow : public WindowBase {
 public:
  explicit ScriptedWindow(const Script& script) : script_(script) {}
  void InitUI() override {
    root = Node::createNodeFromFile("scripted.ani");
    addChild(root);
    if (script_.init) script_.init(*this);
  }
  void OnOpenWindow(const WindowParam& param) override {
    if (script_.open) script_.open(*this, param);
  }
  bool OnDoEvent(const Event& event) override {
    if (script_.event) script_.event(*this, event);
    return true;
  }
  bool OnTouchBegan(const Touch& touch) override {
    return script_.touch ? script_.touch(*this, touch) : WindowBase::OnTouchBegan(touch);
  }
  // The callback runs inside CloseAfter, so a window that opens itself again from there stays
  // open.
  void GoBack() override {
    CloseAfter([this] {
      if (script_.back) script_.back(*this);
    });
  }
  void OnClose() override {
    if (script_.close) script_.close(*this);
  }

 private:
  // Refers to the entry in the fixture's map, so a test can change the behaviour of a window that
  // is already open. The entry must outlive the window; adding others to a std::map does not move
  // it.
  const Script& script_;
};

// Names its own window through kWindow, so it can be opened without giving a number.
struct FirstParam {
  static constexpr int kWindow = kFirst;
  int number = 0;
};
struct SharedParam {
  int number = 0;
};
// Asks whether a parameter may be passed together with a window's number. One that names its
// window must not be, or the two could disagree.
template <class Param>
concept OpensByNumber = requires(Param param) { OpenWindow(kSecond, param); };
static_assert(OpensByNumber<SharedParam> && !OpensByNumber<FirstParam>);

class WindowTest : public GameTest {
 protected:
  WindowTest() {
    SceneManager.GetWindowFactory().callbackOnCreateWindow = [this](int id) {
      // Only ids with a script get a window; any other gives an empty Ref, as when a window does
      // not exist.
      return scripts.contains(id) ? Ref<WindowBase>(MakeRef<ScriptedWindow>(scripts[id])) : Ref<WindowBase>();
    };
    // enter lasts 1 second with a mark in the middle, and out lasts 0.2. star has no facts but is
    // still a part.
    Layout(R"({"scripted.ani": {"animations": {"enter": {"length": 1, "marks": {"half": 0.5}}, "out": 0.2},
                                "nodes": {"ok": {"button": "ok", "position": [5, 5]}, "star": {}}}})");
  }
  std::map<int, Script> scripts;
};

TEST_F(WindowTest, AWindowMayCloseItselfAnywhere) {
  int closed = 0;
  scripts[kFirst].close = [&](WindowBase&) { ++closed; };
  scripts[kFirst].open = [](WindowBase& window, const WindowParam&) { window.GoBack(); };
  EXPECT_TRUE(Open(kFirst));  // the caller still gets it
  EXPECT_FALSE(IsOpen(kFirst));

  scripts[kFirst].open = nullptr;
  scripts[kFirst].event = [](WindowBase& window, const Event&) { window.GoBack(); };
  // Keeps only a weak pointer, so the test itself does not hold the window and can see that it is
  // gone once the event has been handled.
  std::weak_ptr<Node> gone = Open(kFirst).weak();
  EventManager.PushEvent_Immiditly(kEvent);
  // One closing for each half of the test.
  EXPECT_EQ(closed, 2);
  EXPECT_TRUE(gone.expired());
}

TEST_F(WindowTest, AnEventReachesTheOthersWhenOneFailsOrCloses) {
  std::string order;
  scripts[kFirst].event = [&](WindowBase&, const Event& event) {
    // Windows hear other events too, such as those around opening, and the second window must not
    // be closed by them.
    if (event.GetEvent() != kEvent) return;
    order += "1";
    WindowManager.CloseWindow(kSecond);
    throw std::runtime_error("broken");
  };
  scripts[kSecond].event = [&](WindowBase&, const Event&) { order += "2"; };
  scripts[9003].event = [&](WindowBase&, const Event& event) {
    if (event.GetEvent() == kEvent) order += "3";
  };
  Open(kFirst);
  Open(kSecond);
  Open(9003);
  // The second window notes every event it hears, so whatever came with the openings has to be
  // dropped first.
  order.clear();
  EventManager.PushEvent_Immiditly(kEvent);
  // The second is closed before its turn and hears nothing. The third is still reached although
  // the first has thrown.
  EXPECT_EQ(order, "13");
  ExpectFailure("broken");
}

TEST_F(WindowTest, EventsThatPostThemselvesEnd) {
  scripts[kFirst].event = [](WindowBase&, const Event& event) {
    // Each delivery pushes the same event again, so this returns only because the nesting is cut
    // off and reported as a failure.
    if (event.GetEvent() == kEvent) EventManager.PushEvent_Immiditly(kEvent);
  };
  Open(kFirst);
  EventManager.PushEvent_Immiditly(kEvent);
  ExpectFailure("without end");
}

TEST_F(WindowTest, AParameterOpensTheWindowThatItNames) {
  std::vector<int> taken;
  scripts[kFirst].open = [&](WindowBase&, const WindowParam& param) {
    const int number = ReadParam<FirstParam>(param)->number;
    taken.push_back(number);
    // Opens the window from within its own opening; the nested parameter must arrive as well,
    // right after the first.
    if (number == 1) OpenWindow(FirstParam{2});
  };
  scripts[kSecond].open = [&](WindowBase&, const WindowParam& param) {
    taken.push_back(-ReadParam<FirstParam>(param)->number);
  };
  OpenWindow(FirstParam{1});
  EXPECT_TRUE(IsOpen(kFirst));
  // The window is open, so toggling closes it and the 3 is never taken. The next toggle finds it
  // closed and delivers the 4.
  WindowManager.ToggleWindow(FirstParam{3});
  EXPECT_FALSE(IsOpen(kFirst));
  WindowManager.ToggleWindow(FirstParam{4});
  // Wrapping the parameter by hand is the way to send it to a window other than the one it names.
  OpenWindow(kSecond, WindowParam(FirstParam{5}));
  EXPECT_EQ(taken, (std::vector<int>{1, 2, 4, -5}));
}

TEST_F(WindowTest, AParameterIsTakenOnceAndDroppedWhenNobodyTakesIt) {
  struct Param {
    int number = 0;
  };
  std::vector<int> taken;
  scripts[kFirst].open = [&](WindowBase&, const WindowParam& param) {
    taken.push_back(TakeTableFromAddress<Param>(param.tableAddress)->number);
    // The first call has used up the handle, so this one gets an empty Param with the number 0.
    taken.push_back(TakeTableFromAddress<Param>(param.tableAddress)->number);
  };
  // This window opens but never reads its parameter.
  scripts[kSecond] = {};
  // Nothing below may leave a handle behind, whether the table was read, ignored, sent to a window
  // that does not exist or carried by an event without a taker.
  const int before = host::CountHandles();
  Open(kFirst, Param{7});
  EXPECT_EQ(taken, (std::vector<int>{7, 0}));
  Open(kSecond, Param{8});
  Open(12345, Param{9});  // no such window
  event_script event;
  event.m_Event = kEvent;
  event.tableAddress = GetAddressFromTable(Param{10});
  EventManager.PushEvent_Immiditly(event.Make());
  EXPECT_EQ(host::CountHandles(), before);

  // Handles are the lowest free numbers, and the same table has one.
  const auto table = MakeRef(Param{1});
  const int handle = GetAddressFromTable(table);
  EXPECT_EQ(GetAddressFromTable(table), handle);
  const int next = GetAddressFromTable(Param{2});
  EXPECT_EQ(next, handle + 1);
  EXPECT_EQ(TakeTableFromAddress<std::string>(next)->size(), 0u);  // another type: empty
  EXPECT_EQ(std::exchange(host::failures, {}).size(), 1u);         // which tells of it
  EXPECT_EQ(TakeTableFromAddress<Param>(next)->number, 2);         // and it stays for the one it was meant for
  // The table itself comes back, not a copy of it.
  EXPECT_EQ(TakeTableFromAddress<Param>(handle).get(), table.get());
  // 0 stands for no table and gives an empty one.
  EXPECT_EQ(TakeTableFromAddress<Param>(0)->number, 0);
}

TEST_F(WindowTest, AWindowThatOpensItselfWhileItIsBuiltStandsOnce) {
  std::vector<int> numbers;
  int built = 0;
  scripts[kFirst].init = [&](WindowBase&) {
    ++built;
    // The parameter is the text 7 with a length of 1, which tells this opening from the outer one,
    // whose text is empty.
    OpenWindow(kFirst, event_script{.tableAddress = GetAddressFromTable(std::to_string(7))});
  };
  scripts[kFirst].open = [&](WindowBase&, const WindowParam& param) {
    numbers.push_back(static_cast<int>(TakeTableFromAddress<std::string>(param.tableAddress)->size()));
  };
  Open(kFirst);
  EXPECT_EQ(built, 1);
  // The outer opening is delivered first although the inner one was asked for earlier: that one
  // has to wait until the window is built.
  EXPECT_EQ(numbers, (std::vector<int>{0, 1}));
  // A window entered twice would make the two lists differ in length.
  EXPECT_EQ(WindowManager.InOpeningOrder().size(), WindowManager.m_WindowList.size());
}

TEST_F(WindowTest, TheBackKeyStopsAtAWindowThatTakesEverything) {
  scripts = {{kFirst, {}}, {kSecond, {}}};
  Open(kFirst);
  const auto upper = Open(kSecond);
  // Refusing the key is not enough to stop it: with a mask the window keeps it from those below,
  // without one the key passes through.
  upper->SetAcceptBackKey(false);
  upper->SetNeedMask(true);
  EXPECT_FALSE(WindowManager.PressBack());
  EXPECT_TRUE(IsOpen(kFirst));
  upper->SetNeedMask(false);  // a bar over the window
  EXPECT_TRUE(WindowManager.PressBack());
  EXPECT_FALSE(IsOpen(kFirst));
  EXPECT_TRUE(IsOpen(kSecond));
  // Only the upper window is left, and it does not accept the key.
  EXPECT_FALSE(WindowManager.PressBack());
}

TEST_F(WindowTest, APopupMayOpenTheNextOneFromItsClosingCallback) {
  int openings = 0;
  scripts[kFirst].open = [&](WindowBase&, const WindowParam&) { ++openings; };
  scripts[kFirst].back = [&](WindowBase&) {
    // Opens the window again only the first time; otherwise it could never be closed.
    if (openings == 1) Open(kFirst);
  };
  const auto window = Open(kFirst);
  WindowManager.PressBack();
  EXPECT_TRUE(IsOpen(kFirst));
  EXPECT_EQ(openings, 2);
  WindowManager.PressBack();
  EXPECT_FALSE(IsOpen(kFirst));

  Open(kFirst);
  // Here the second opening is over before GoBack is called, so it must not keep the window open.
  Open(kFirst)->GoBack();  // later than the call that opened it again
  EXPECT_FALSE(IsOpen(kFirst));
}

TEST_F(WindowTest, WhatAWindowOpensOnClosingEndsWithTheScene) {
  scripts[kFirst].close = [&](WindowBase&) { Open(kSecond); };
  // Creates an empty script, without which the factory would have no such window.
  scripts[kSecond];
  Open(kFirst)->GoBack();
  EXPECT_TRUE(IsOpen(kSecond));
  Open(kFirst);
  // Leaving closes the first window, and that opens the second in the middle of the clearing. It
  // has to be cleared as well.
  EnterScene();
  EXPECT_FALSE(IsOpen(kSecond));
}

TEST_F(WindowTest, WhatOutlivesItsWindowIsSilent) {
  int heard = 0;
  // The test holds the box, the video and the root itself, so they live on after the window has
  // been closed.
  const auto box = EditBox::create({100, 20});
  const auto video = VideoPlayer::create();
  Ref<Node> root;
  scripts[kFirst].init = [&](WindowBase& window) {
    root = window.root;
    root->callbackButton = [&](const Ref<Node>&, YXButtonEvent) { ++heard; };
    box->callbackEdit = [&](EditBoxEvent, const Ref<EditBox>&) { ++heard; };
    video->callbackVideo = [&](int) { ++heard; };
    root->addChild(box);
    root->addChild(video);
  };
  Open(kFirst);
  video->play();
  WindowManager.CloseWindow(kFirst);
  box->Type("text");
  Run(5);
  // Tap returns an empty text on success and otherwise the reason why it failed.
  EXPECT_NE(host::Tap(root->At("ok")), "");
  EXPECT_EQ(heard, 0);
}

TEST_F(WindowTest, TouchesGoFromTheTopDownAndButtonsComeFirst) {
  std::string order;
  for (const int id : {kFirst, kSecond}) {
    scripts[id].init = [&](WindowBase& window) {
      // The layout puts the button at 5,5 within the root, so in both windows it lies at 155,105.
      window.root->setPosition(150, 100);
      window.root->OnClick([&](const Ref<Node>&) { order += "b" + std::to_string(window.GetWindowId() % 10); });
    };
    scripts[id].touch = [&](WindowBase& window, const Touch&) {
      order += "t" + std::to_string(window.GetWindowId() % 10);
      return false;
    };
  }
  Open(kFirst);
  Open(kSecond);
  Close(2);
  // No button lies here, so both windows are asked from the top down. Both decline, which gives 0
  // instead of a window's id.
  EXPECT_EQ(host::TouchPoint({400, 300}), 0);  // falls through to the scene
  EXPECT_EQ(order, "t2t1");
  order.clear();
  // Both buttons lie here. The upper one takes the touch before any window's own handler is asked.
  EXPECT_EQ(host::TouchPoint({155, 105}), kSecond);
  EXPECT_EQ(order, "b2");
  order.clear();
  Tap(host::FindButton(Window(kFirst), "ok"));  // let through by the upper one
  EXPECT_EQ(order, "t2b1");
  // With the mask and without a handler of its own, the upper window now keeps touches from the
  // lower one.
  Window(kSecond)->SetNeedMask(true);
  scripts[kSecond].touch = nullptr;
  EXPECT_NE(host::Tap(host::FindButton(Window(kFirst), "ok")), "");
  EXPECT_NE(host::TapButton("missing"), "");
}

TEST_F(WindowTest, AnimationsTellTheirMarksAndEndsUnlessReplacedOrClosed) {
  std::string heard;
  scripts[kFirst].init = [&](WindowBase& window) {
    window.root->callbackAnimEnd = [&](const Ref<Node>&, const std::string& name) { heard += name + "!"; };
    window.root->callbackAnimEvent = [&](const Ref<Node>&, const std::string& mark) { heard += mark + "."; };
  };
  const auto window = Open(kFirst);  // the first animation starts by itself
  // Long enough for the mark at 0.5 and the end at 1.
  Run(1.1);
  EXPECT_EQ(heard, "half.enter!");
  window->root->playAnimation("enter");
  Run(0.1);
  // This replaces enter after 0.1 seconds and is replaced itself by a still pose. None of the
  // three may report anything.
  window->root->playAnimation("out");
  window->root->playAnimation("enter", -1, true);
  // Both nodes wait for an animation of the same name, but only the child plays it, so only its
  // callback may run. The root's callbackAnimEnd hears of it as well.
  window->root->At("some")->OnAnimationEnd("own", [&] { heard += "another's "; });
  window->root->At("some/child")->OnAnimationEnd("own", [&] { heard += "its "; });
  window->root->At("some/child")->playAnimation("own");
  Run(2);
  EXPECT_EQ(heard, "half.enter!its own!");
  EXPECT_TRUE(window->root->hasAnimation("out"));
  EXPECT_FALSE(window->root->hasAnimation("own"));

  heard.clear();
  window->root->playAnimation("enter");
  Run(0.25);
  window->root->pauseAnimation();
  Run(3);
  EXPECT_NEAR(window->root->GetAnimationTime(), 0.25, 0.02);
  window->root->resumeAnimation();
  // 0.25 before the pause and 0.2 after it make 0.45, just short of the mark. The 0.6 that follow
  // pass both the mark and the end.
  Run(0.2);
  EXPECT_EQ(heard, "");
  Run(0.6);
  EXPECT_EQ(heard, "half.enter!");

  window->root->playAnimation("out");
  window->scheduleOnce([&] { heard += "late"; }, 0.1);
  // The animation would end after 0.2 seconds and the timer after 0.1; closing the window must
  // silence both.
  WindowManager.CloseWindow(kFirst);
  Run(1);
  EXPECT_EQ(heard, "half.enter!");
}

TEST_F(WindowTest, ANodeTellsWhatTheLayoutHas) {
  scripts[kFirst] = {};
  const auto root = Open(kFirst)->root;
  EXPECT_TRUE(root->Find("star"));
  EXPECT_FALSE(root->Find("turret"));
  EXPECT_GT(root->At("turret")->getContentSize().width, 0);
  EXPECT_FALSE(root->Find("turret"));  // asked for, still no part of the layout
  const auto added = Node::create();
  added->setName("added");
  root->At("turret")->addChild(added);
  EXPECT_EQ(root->Find("turret/added"), added);
}

TEST_F(WindowTest, AWaiterIsCompletedOnceByWhateverEndsItsChain) {
  struct Case {
    const char* what;
    std::function<void()> rule;
  };
  // Sends a request whose reply calls then, whatever the reply holds.
  const auto ask = [](std::function<void()> then) {
    SendRequestQuietly(HeldRequest{}, [then](const EmptyReply*) { then(); });
  };
  int completed = 0;
  const auto waiter = std::make_shared<host::Waiter>([&] { ++completed; });
  {
    // Requests sent while this stands belong to the waiter, and so do those that their replies
    // send later, when it is long gone.
    const host::WaiterScope scope(waiter);
    // The reply sends another request, and that one's reply fails.
    ask([&] { ask([] { throw std::runtime_error("bad reply"); }); });
  }
  // Only the first reply has arrived. Its handler has sent the second request, so the chain is not
  // over.
  Step();
  EXPECT_EQ(completed, 0);
  Step(2);
  // A handler that throws ends the chain as well; otherwise the waiter would never be completed.
  EXPECT_EQ(completed, 1);
  ExpectFailure("bad reply");
  waiter->Complete();
  EXPECT_EQ(completed, 1);
}

TEST_F(WindowTest, TheLoadingChainRunsInOrderAndWaitsForItsEvents) {
  std::string order;
  // The commands are pushed out of order on purpose: their first number decides, so the order is
  // 10, 20, 30.
  SceneManager.PushLoadingCommand(20, "second", kEvent, [&] { order += "b"; });
  SceneManager.PushLoadingCommand(10, "first", kEvent + 1, [&] {
    order += "a";
    // The event comes before the step has returned. It must still count, or the chain would wait
    // for it forever.
    EventManager.PushEvent_Immiditly(kEvent + 1);  // inside its own step
  });
  // -1 means that there is no event to wait for.
  SceneManager.PushLoadingCommand(30, "third", -1, [&] { order += "c"; });
  event_cache_script cached;
  cached.m_Event = kEvent + 2;
  cached.tableAddress = GetAddressFromTable(std::string("payload"));
  std::string arrived;
  EventManager.Listen(kEvent + 2, [&](const Event& event) {
    arrived = *TakeTableFromAddress<std::string>(event.tableAddress);
    // The event handed to ReplaceScene is held until the new scene stands.
    EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_WORLD_MAP);
  });
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_WORLD_MAP, cached);
  EXPECT_EQ(order, "");
  Step(3);
  EXPECT_EQ(order, "ab");
  // The second command has run but still waits for its event, so the chain stands there and the
  // third has not begun.
  EXPECT_EQ(SceneManager.GetLoadingLabel(), "second");
  EventManager.PushEvent(kEvent);
  Step(3);
  EXPECT_EQ(order, "abc");
  EXPECT_EQ(arrived, "payload");
}

TEST_F(WindowTest, ASessionEndsWithAllThatWasUnderWay) {
  Login();
  int answers = 0;
  server.Hold<HeldRequest>();
  SendRequest(HeldRequest{}, [&](const EmptyReply*) { ++answers; });
  GlobleFunc.AddWindowLoding();
  // Its event is never pushed, so the change of scene is still under way when the session ends.
  SceneManager.PushLoadingCommand(1, "hangs", kEvent, [] {});
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_WORLD_MAP);
  Step(2);
  DataLibrary.GameReload(true);
  Step();
  // The old session's answer is let go only after the reload and must no longer reach its
  // callback.
  server.Release<HeldRequest>();
  Settle();
  EXPECT_TRUE(host::IsInGame());
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  EXPECT_EQ(answers, 0);
  EXPECT_FALSE(host::IsBusy());

  // An answer that is held back for too long no longer arrives.
  server.Hold<HeldRequest>();
  SendRequest(HeldRequest{}, [&](const EmptyReply*) { ++answers; });
  // One second past the limit, so the request has been given up and nothing counts as busy because
  // of it.
  Run(host::kRequestTimeout + 1);
  EXPECT_EQ(answers, 0);
  EXPECT_FALSE(host::IsBusy());
}

}  // namespace
