// What an answer opens once the player has left the place where he asked, or has opened something else.
#include "host/place.h"

#include <functional>

#include "game/common/windows/window_202_floating_window.h"
#include "game/guide/focus.h"
#include "host/enums.h"
#include "host/net/network.h"
#include "tests/fixture.h"
#include "tests/host/net/coded_records.h"

namespace {

constexpr int kWindow = 208;  // rules to read
constexpr int kOther = 463;

class PlaceTest : public GameTest {
 protected:
  PlaceTest() {
    server.On<CodedGift>([](const CodedGift&) { return CodedItem{7, 1}; });
    server.Reply<CodedQuery>({7, 1});
    EnterScene();
  }
  // Sends a request, and runs the given function in its answer's callback.
  void Ask(std::function<void()> inAnswer) {
    // Each gift goes to somebody new. With the same receiver, a gift asked for while another is
    // under way would be the same deed and be held back.
    SendRequestQuietly(CodedGift{++asked_}, [inAnswer](const CodedItem*) { inAnswer(); });
  }
  void Leave() { SceneManager.ReplaceScene(SCENE_TYPE::SCENE_WORLD_MAP); }
  static void Show() { OpenWindow(kWindow); }

 private:
  int asked_ = 0;
};

TEST_F(PlaceTest, AnAnswerOpensNothingWhereNobodyAsked) {
  const struct {
    const char* name;
    std::function<void()> act;
    bool isShown;
  } kCases[] = {
      {"in the same scene", [&] { Ask(Show); }, true},
      {"asked before he left",
       [&] {
         Ask(Show);
         Leave();
       },
       false},
      {"asked by an answer that came too late",
       [&] {
         // The outer answer still runs after its scene has gone and may send a request, but the
         // inner one inherits its lateness and opens nothing either.
         Ask([&] { Ask(Show); });
         Leave();
       },
       false},
      {"on the way",
       [&] {
         Ask([&] {
           Leave();
           Show();
           // Leaving takes effect at once for the rest of the same callback, so Show is already
           // without effect here and not just after settling.
           EXPECT_FALSE(IsOpen(kWindow));
         });
       },
       false},
      {"what may come anywhere, and what that asks for",
       [&] {
         Ask([&] {
           OpenAnywhere(kWindow);
           EXPECT_TRUE(IsOpen(kWindow));
         });
         Leave();
       },
       true},
      {"asked on arrival",
       [&] {
         Leave();
         Settle();
         Ask(Show);
       },
       true},
  };
  for (const auto& [name, act, isShown] : kCases) {
    SCOPED_TRACE(name);
    EnterScene();
    act();
    Settle();
    EXPECT_EQ(IsOpen(kWindow), isShown);
    EXPECT_EQ(host::CountHandles(), 0);
  }
}

TEST_F(PlaceTest, ALaterTapHoldsBackAllButResults) {
  const auto query = [](std::function<void()> inAnswer) {
    SendRequestQuietly(CodedQuery{}, [inAnswer](const CodedItem*) { inAnswer(); });
  };
  const auto tap = [](const std::function<void()>& act) {
    // Requests sent while this scope lives count as asked for by the tap; their answers come after
    // it has closed.
    const host::TapScope scope;
    act();
  };
  const struct {
    const char* name;
    std::function<void()> act;
    bool isShown;
  } kCases[] = {
      {"a query", [&] { tap([&] { query(Show); }); }, false},
      {"what its answer asks for", [&] { tap([&] { query([&] { query(Show); }); }); }, false},
      {"the guide's arrow", [&] { tap([&] { query([] { FocusOneButton(Node::create()); }); }); }, false},
      {"a gift", [&] { tap([&] { Ask(Show); }); }, true},
      {"what has to be seen", [&] { tap([&] { query([] { OpenOnTop(kWindow); }); }); }, true},
      {"what no tap has asked for", [&] { query(Show); }, true},
  };
  for (const auto& [name, act, isShown] : kCases) {
    SCOPED_TRACE(name);
    EnterScene();
    act();
    // The later tap comes before Settle, so while the answer is still on its way. A query's answer
    // then opens nothing; a gift's does, because CodedGift names a deed and CodedQuery doesn't.
    tap([&] { Open(kOther); });
    Settle();
    EXPECT_EQ(IsOpen(kWindow), isShown);
  }

  // A tip that he looks at meanwhile holds nothing back.
  EnterScene();
  tap([&] { query(Show); });
  tap([] { OpenWindow(FloatingWindowParam{.node = Node::createNodeFromFile("tip.ani")}); });
  Settle();
  EXPECT_TRUE(IsOpen(kWindow));

  // A result doesn't overtake what was asked for after it.
  EnterScene();
  // The gift's answer opens kOther without a tap, so it doesn't count as something the player has
  // turned to, and the later query still shows its window.
  tap([&] { Ask([&] { Open(kOther); }); });
  tap([&] { query(Show); });
  Settle();
  EXPECT_TRUE(IsOpen(kOther));
  EXPECT_TRUE(IsOpen(kWindow));
}

TEST_F(PlaceTest, AWindowManagerThatDoesntAskGetsNoWindow) {
  // Begins as true, so the test also fails if the callback is never run.
  bool isBuilt = true;
  Ask([&] { isBuilt = static_cast<bool>(SceneManager.GetWindowFactory().callbackOnCreateWindow(kWindow)); });
  Leave();
  Settle();
  EXPECT_FALSE(isBuilt);
}

TEST_F(PlaceTest, AWishEndsWithItsScene) {
  // Belongs to the scene that the fixture has entered, and ends as soon as that is replaced,
  // without a frame passing.
  const host::Wish wish;
  EXPECT_TRUE(wish.IsHere());
  SceneManager.ShowFirstScene();  // a login, during which there is none
  EXPECT_FALSE(wish.IsHere());
}

TEST_F(PlaceTest, ARefusalIsHeardEverywhere) {
  server.Refuse<CodedGift>(12);
  // A refusal skips the request's own callback, which is empty here. This handler is told instead,
  // and what it opens isn't bound to the place where the request was sent.
  GameScriptHandler.callbackOnResponseError = [](int, int) { Show(); };
  Ask([] {});
  Leave();
  Settle();
  EXPECT_TRUE(IsOpen(kWindow));
}

}  // namespace
