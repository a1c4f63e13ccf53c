// What an answer shows when the player has gone on meanwhile.
#include "game/common/while_here.h"

#include <functional>

#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_card/data_corps_card.h"
#include "host/enums.h"
#include "host/net/network.h"
#include "tests/fixture.h"
#include "tests/host/net/coded_records.h"

namespace {

// The window that stands for something else the player looks at.
constexpr int kRules = 208;

// Tells by a sum which late answers still take effect. Query adds its number to shown when its
// answer is let through, Ask runs its function on the answer without such a check, and TapFor
// makes either of them start from a tap.
class WhileHereTest : public GameTest {
 protected:
  WhileHereTest() {
    server.Reply<CodedQuery>({7, 1});
    EnterScene();
  }

  // A button that does this.
  void TapFor(std::function<void()> act) {
    // The action runs inside the callback of a confirm button, so whatever it sends or opens
    // belongs to that tap.
    Open(ConfirmDialogParam{.buttons = {"Do it"}, .onOK = std::move(act)});
    Tap("confirm");
  }
  // A query whose answer shows something.
  void Query(int number) {
    // WhileHere is called as the query is sent, so it can note the state of that moment and
    // compare it when the answer comes.
    SendRequestQuietly(CodedQuery{number}, WhileHere([this, number](const CodedItem*) { shown += number; }));
  }

  // Something else, whose answer does this.
  static void Ask(std::function<void()> inAnswer) {
    SendRequestQuietly(CodedQuery{10}, [inAnswer](const CodedItem*) { inAnswer(); });
  }
  // Has to be called before the request whose answer is to be late.
  static void DelayNextAnswer(double seconds) { server.troubles.push_back({LocalServer::Trouble::kDelay, seconds}); }

  int shown = 0;  // the sum of the queries that still show their answers
};

TEST_F(WhileHereTest, ATapOvertakesAnAnswerWhenItAsksForSomethingElse) {
  const struct {
    const char* name;
    std::function<void()> act;
    // 1 means that the first query still shows its answer, 0 that it was overtaken, and 2 that the
    // second query alone does.
    int shown;
  } cases[] = {
      {"folds a list", [&] { TapFor([] {}); }, 1},
      {"closes a window by the back key",
       [&] {
         Open(kRules);
         WindowManager.PressBack();
       },
       1},
      {"taps the city", [&] { host::TouchPoint({300, 160}); }, 1},
      {"gets a window that he hasn't asked for", [&] { Open(kRules); }, 1},
      {"opens a window", [&] { TapFor([this] { Open(kRules); }); }, 0},
      {"asks for something else", [&] { TapFor([this] { Query(2); }); }, 2},
      {"gets a window with the answer", [&] { TapFor([this] { Ask([this] { Open(kRules); }); }); }, 0},
      {"changes something", [&] { TapFor([] { Ask([] {}); }); }, 1},
      {"leaves", [&] { EnterScene(SCENE_TYPE::SCENE_WORLD_MAP); }, 0},
  };
  for (const auto& [name, act, expected] : cases) {
    SCOPED_TRACE(name);
    EnterScene();
    // The answer comes a second late, which leaves time for act to happen first.
    DelayNextAnswer(1);
    TapFor([this] { Query(1); });
    act();
    Settle();
    // The exchange also sets the sum back to 0 for the next case.
    EXPECT_EQ(std::exchange(shown, 0), expected);
  }
}

TEST_F(WhileHereTest, AnAnswerCountsAsTheTapThatAskedForIt) {
  // One tap may show several things.
  TapFor([this] {
    Query(1);
    Ask([this] {
      Open(kRules);
      Query(2);
    });
  });
  Settle();
  // Both queries count, 1 + 2, although a window was opened between them: it came from the same
  // tap.
  EXPECT_EQ(std::exchange(shown, 0), 3);

  // What its answer asks for is as old as the tap.
  TapFor([this] { Ask([this] { Query(1); }); });
  TapFor([this] { Open(kRules); });
  Settle();
  EXPECT_EQ(shown, 0);

  // So is the window that it opens late.
  DelayNextAnswer(1);
  TapFor([this] { Ask([this] { Open(kRules); }); });
  DelayNextAnswer(2);
  TapFor([this] { Query(1); });
  Settle();
  EXPECT_EQ(shown, 1);
}

TEST_F(WhileHereTest, WhatNoTapHasAskedForIsNotOvertaken) {
  // Sent outside of any tap, so the later tap has nothing to overtake.
  Query(1);  // as on the way back from a battle
  TapFor([this] { Open(kRules); });
  Settle();
  EXPECT_EQ(shown, 1);
}

TEST_F(WhileHereTest, AWarIsEnteredOnlyByWhoStillWaitsForIt) {
  const struct {
    const char* name;
    std::function<void()> ask;
    int scene;
  } wars[] = {{"the table war", OpenCorpsCardScene, SCENE_TYPE::SCENE_CORPS_CARD},
              {"the scrum war", [] { gCorpsBattle4Data.EnterCorpBattle4Map(1); }, SCENE_TYPE::SCENE_CORPS_BATTLE4}};
  // The values also index the expected scenes below, so both must keep the same order.
  enum { kWaits, kHasGoneOn, kIsPutOut };
  for (const auto& [name, ask, scene] : wars) {
    for (const int player : {kWaits, kHasGoneOn, kIsPutOut}) {
      gCorpsData.corpsId = 5;
      EnterScene();
      ask();
      // The player moves to another scene before the answer, and must not be pulled out of it.
      if (player == kHasGoneOn) SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_SLG_UNION);
      // Without an alliance when the answer comes, the player stays in the city.
      if (player == kIsPutOut) gCorpsData.corpsId = 0;
      Settle();
      const int expected[] = {scene, SCENE_TYPE::SCENE_SLG_UNION, SCENE_TYPE::SCENE_MAIN_CITY};
      EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), expected[player]) << name << ", " << player;
    }
  }
}

}  // namespace
