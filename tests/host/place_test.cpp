// What an answer opens once the player has left the place where he asked.
#include "host/place.h"

#include <functional>

#include "host/console.h"
#include "host/net/network.h"
#include "tests/fixture.h"
#include "tests/host/net/coded_records.h"

namespace {

constexpr int kWindow = 208;  // rules to read

class PlaceTest : public GameTest {
 protected:
  PlaceTest() {
    server.On<CodedGift>([](const CodedGift&) { return CodedItem{7, 1}; });
    EnterScene();
  }
  // Sends a request, and runs the given function in its answer's callback.
  void Ask(std::function<void()> inAnswer) {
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
         Ask([&] { Ask(Show); });
         Leave();
       },
       false},
      {"on the way",
       [&] {
         Ask([&] {
           Leave();
           Show();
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

TEST_F(PlaceTest, AWindowManagerThatDoesntAskGetsNoWindow) {
  bool isBuilt = true;
  Ask([&] { isBuilt = static_cast<bool>(SceneManager.GetWindowFactory().callbackOnCreateWindow(kWindow)); });
  Leave();
  Settle();
  EXPECT_FALSE(isBuilt);
}

TEST_F(PlaceTest, ARefusalIsHeardEverywhere) {
  server.Refuse<CodedGift>(12);
  GameScriptHandler.callbackOnResponseError = [](int, int) { Show(); };
  Ask([] {});
  Leave();
  Settle();
  EXPECT_TRUE(IsOpen(kWindow));
}

}  // namespace
