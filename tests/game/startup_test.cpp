// The slice through everything: boot, login, a dialog, requests that outlive their window or are refused.
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/player/data_player.h"
#include "game/startup/window_factory.h"
#include "host/net/describe_record.h"
#include "host/net/network.h"
#include "tests/fixture.h"

struct SliceReply {
  int value = 0;
};
struct SliceRequest {
  static constexpr auto kMessage = "Protocol9993";
  using Reply = SliceReply;
  int asked = 0;
};
DESCRIBE_RECORD(SliceReply, (), (value))
DESCRIBE_RECORD(SliceRequest, (), (asked))

namespace {

// Asks the server and shows the answer.
class AskingWindow : public WindowBase {
 public:
  void InitUI() override {
    root = Node::createNodeFromFile("asking.ani");
    addChild(root);
  }
  void OnOpenWindow(const WindowParam&) override {
    // Two callbacks are nested. The outer one captures nothing of the window, so it can run after
    // the window has closed and still count the answer. The inner one uses this and root, so
    // WhileOpen wraps it and keeps it from running once the window is gone.
    SendRequest(SliceRequest{7}, [show = WhileOpen([this](int value) {
                                    root->At("answer")->setString(std::to_string(value));
                                    ++shown;
                                  })](const SliceReply* reply) {
      ++answers;
      if (reply) show(reply->value);
    });
  }
  // Static, since the counts are read after windows have closed; the fixture sets them back to
  // zero for each test.
  static inline int answers = 0, shown = 0;
};

constexpr int kAskingWindow = 9002;

class StartupTest : public GameTest {
 protected:
  StartupTest() {
    AskingWindow::answers = AskingWindow::shown = 0;
    // The hook decides on every window that is created: only 9002 yields the test's own class,
    // other IDs go on to CreateWindowById. The cast gives both branches one type.
    SceneManager.GetWindowFactory().callbackOnCreateWindow = [](int id) {
      return id == kAskingWindow ? Ref<WindowBase>(MakeRef<AskingWindow>()) : CreateWindowById(id);
    };
  }
};

TEST_F(StartupTest, ALoginEndsInTheMainCityWithItsWindows) {
  EXPECT_TRUE(IsOpen(2));  // the login window
  Login();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  EXPECT_FALSE(IsOpen(2));
  EXPECT_TRUE(IsOpen("hud"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_maincity_scene_switch_head), 1);
}

TEST_F(StartupTest, AFeatureAsksThePlayer) {
  EnterScene();
  int confirmed = 0, cancelled = 0;
  const ConfirmDialogParam question{
      .title = "Delete?",
      .content = "{C=#ff201a}For good{N}and ever",
      .buttons = {"Yes", "No"},
      .buttonSkins = {"blue_xc1", "red_xc1"},
      .onOK = [&] { ++confirmed; },
      .onCancel = [&] { ++cancelled; }};
  const auto dialog = Open(question);
  EXPECT_EQ(dialog->root->getSkin(), "button2");
  EXPECT_EQ(LabelOf(dialog, "title/title_label"), "Delete?");
  // The answer closes the dialog, and that closing must not count as a cancel as well.
  Tap("confirm");
  EXPECT_FALSE(IsOpen("confirm_dialog"));
  EXPECT_EQ(confirmed, 1);
  EXPECT_EQ(cancelled, 0);

  // Every other way out cancels.
  Open(question);
  Tap("quxiao");
  Open(question);
  TapOutside();
  Open(223, question);
  EXPECT_EQ(Window(223)->OnGetWindowType(), 201);
  WindowManager.GetCurrentWindowManager().PressBack();
  // One each for the button, the tap outside and the back key.
  EXPECT_EQ(cancelled, 3);
  EXPECT_EQ(confirmed, 1);
}

// Each callback posts the close event, and onEvent then calls GoBack on the very window whose
// answer is still running. GoBack on an unanswered dialog cancels it, so a dialog has to count as
// answered before its callback runs, or the first one would tell "ok cancel " by itself.
TEST_F(StartupTest, ADialogThatIsClosedByItsOwnCallbackAnswersOnce) {
  EnterScene();
  std::string told;
  const auto close = [] { PostEvent(EVENT_TYPE::e_event_type_close_confirm_dialog); };
  const auto tell = [&](const char* answer) {
    return [&told, close, answer] {
      told += answer;
      close();
    };
  };
  const ConfirmDialogParam question{
      .buttons = {"Yes", "No"},
      .onOK = tell("ok "),
      .onCancel = tell("cancel "),
      .onEvent = [](WindowBase& window, const Event& event) {
        if (event.GetEvent() == EVENT_TYPE::e_event_type_close_confirm_dialog) {
          window.GoBack();
        }
        return true;
      }};
  Open(question);
  Tap("confirm");
  EXPECT_FALSE(IsOpen("confirm_dialog"));
  Open("confirm_dialog2", question);
  // No button is tapped here: the event closes the dialog, the closing cancels it, and the
  // callback posts the event once more, which must add nothing.
  close();
  EXPECT_FALSE(IsOpen("confirm_dialog2"));
  EXPECT_EQ(told, "ok cancel ");
}

TEST_F(StartupTest, AnAnswerOpensTheNextQuestionWithALookOfItsOwn) {
  EnterScene();
  Open(ConfirmDialogParam{
      .title = "First", .buttons = {"Yes", "No"}, .buttonSkins = {"blue_xc1", "red_xc1"}, .onOK = [&] {
        // The second question opens while the first is still handling its tap, under the same
        // window name. The closing that belongs to the first answer must leave it open, and the
        // first one's skins must not stay on its buttons, as it names none.
        Open(ConfirmDialogParam{.title = "Second", .buttons = {"Yes", "No"}});
      }});
  Tap("confirm");
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  EXPECT_EQ(LabelOf(Window("confirm_dialog"), "title/title_label"), "Second");
  EXPECT_EQ(Window("confirm_dialog")->root->At("confirm_btn")->getSkin(), "");
  EXPECT_EQ(Window("confirm_dialog")->root->At("cancel_btn")->getSkin(), "");
}

TEST_F(StartupTest, SomeQuestionsAreAnsweredByTheirButtonsAlone) {
  EnterScene();
  for (const bool hasOnlyButtons : {true, false}) {
    const auto question = Open(ConfirmDialogParam{.buttons = {"Yes"}, .hasOnlyButtons = hasOnlyButtons});
    EXPECT_EQ(question->root->At("guanbi_button")->isVisible(), !hasOnlyButtons);
    EXPECT_FALSE(question->root->At("cancel_btn")->isVisible());
  }
}

// A close event in the middle of an answer belongs to the question that the answer has opened.
TEST_F(StartupTest, TheNextQuestionCanBeClosedWithinTheAnswer) {
  EnterScene();
  std::string told;
  const ConfirmDialogParam second{
      .buttons = {"Yes", "No"},
      .onOK = [&] { told += "ok "; },
      .onCancel = [&] { told += "cancel "; },
      .onEvent =
          [](WindowBase& window, const Event& event) {
            if (event.GetEvent() == EVENT_TYPE::e_event_type_close_confirm_dialog) {
              window.GoBack();
            }
            return true;
          }};
  Open(ConfirmDialogParam{.buttons = {"Yes", "No"}, .onOK = [&] {
                            Open(second);
                            // The second question is open by now, so its own onEvent gets the
                            // event and GoBack cancels it; its onOK stays unused.
                            PostEvent(EVENT_TYPE::e_event_type_close_confirm_dialog);
                          }});
  Tap("confirm");
  EXPECT_FALSE(IsOpen("confirm_dialog"));
  EXPECT_EQ(told, "cancel ");
}

TEST_F(StartupTest, AQuestionThatAnotherOneReplacesIsNotAnswered) {
  EnterScene();
  for (const char* window : {"confirm_dialog", "confirm_dialog2"}) {
    std::string told;
    const ConfirmDialogParam question{
        .buttons = {"Fight", "Flee"},
        .onOK = [&] { told += "fight "; },
        .onCancel = [&] { told += "flee "; },
        .onLost = [&] { told += "lost "; }};
    Open(window, question);
    // The new question takes over the open window, so the old one runs onLost in place of an
    // answer. The tap below answers the new one, which has no callbacks and adds no word.
    Open(window, ConfirmDialogParam{.buttons = {"I see"}});
    EXPECT_EQ(told, "lost ");
    Tap("confirm");
    EXPECT_FALSE(IsOpen(window));
    EXPECT_EQ(told, "lost ");

    Open(window, question);
    Tap("quxiao");
    Open(window, question);
    Tap("confirm");
    EXPECT_EQ(told, "lost flee fight ");
    Open(window, question);
    // Entering a scene takes the open dialog away without an answer, which counts as lost, too.
    EnterScene();
    EXPECT_EQ(told, "lost flee fight lost ");
  }
}

TEST_F(StartupTest, AReplyAfterItsWindowHasClosedStillCounts) {
  server.Reply<SliceRequest>({42});
  const auto window = Open(kAskingWindow);
  EXPECT_EQ(host::TouchPoint({1, 1}), host::kBusyOverlay);
  Settle();
  EXPECT_EQ(LabelOf(window, "answer"), "42");
  EXPECT_FALSE(host::IsBusy());

  Open(kAskingWindow);
  // Closing before Settle makes the reply come too late: the outer callback raises answers to 2,
  // while shown stays at 1.
  WindowManager.GetCurrentWindowManager().CloseWindow(kAskingWindow);
  Settle();
  EXPECT_EQ(AskingWindow::answers, 2);
  EXPECT_EQ(AskingWindow::shown, 1);
}

TEST_F(StartupTest, ARefusedRequestTakesItsOverlayDownAndIsAnnounced) {
  server.Refuse<SliceRequest>(17);
  int called = 0;
  SendRequest(SliceRequest{1}, [&](const SliceReply*) { ++called; });
  Settle();
  EXPECT_EQ(called, 0);
  EXPECT_FALSE(host::IsBusy());

  server.Lose<SliceRequest>();
  SendRequest(SliceRequest{2}, [&](const SliceReply*) { ++called; });
  // One short of the timeout the request still blocks the screen; two more pass the limit, and the
  // callback isn't called then either.
  Run(host::kRequestTimeout - 1);
  EXPECT_TRUE(host::IsBusy());
  Run(2);
  EXPECT_FALSE(host::IsBusy());
  EXPECT_EQ(called, 0);

  // An unreadable answer does reach the callback, as a null pointer, unlike a refused or lost one.
  // Callbacks have to check for it.
  server.Garble<SliceRequest>();
  bool sawNothing = false;
  SendRequest(SliceRequest{3}, [&](const SliceReply* reply) { sawNothing = reply == nullptr; });
  Settle();
  EXPECT_TRUE(sawNothing);
}

}  // namespace
