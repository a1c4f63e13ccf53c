// The tutorial's windows: the adviser, the ring, the button that skips it all.
#include "game/common/events.h"
#include "game/common/flip_x.h"
#include "game/guide/guide.h"
#include "game/guide/windows/window_231_guide_dialog.h"
#include "game/guide/windows/window_232_guide_arrow.h"
#include "game/player/data_player.h"
#include "game/startup/window_factory.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

// host::TouchPoint answers with the id of the window that took the touch, so the tests compare its
// result with this number or with 232, the ring's own window.
constexpr int kBoardWindow = 9002;

// A window with a button that can be pointed at.
class BoardWindow : public WindowBase {
 public:
  void InitUI() override {
    root = Node::createNodeFromFile("board.ani");
    root->setPosition(GetScreenCenter());
    addChild(root);
    root->OnClick([](const Ref<Node>&) { ++taps; });
  }
  // Static because the window factory makes the instances, so a test has no typed handle on them.
  // The count outlives a window and a test, which is why the fixture and the ring test set it back
  // to zero.
  static inline int taps = 0;
};

class TutorialTest : public GameTest {
 protected:
  TutorialTest() {
    BoardWindow::taps = 0;
    Layout(R"({"board.ani": {"size": [600, 300], "nodes": {
      "go_btn": {"button": "go", "position": [100, 50], "size": [40, 20]}}}})");
    // The hook must be in place before the first Open. It serves the board alone and hands every
    // other id to CreateWindowById, so the guide windows under test are the real ones.
    SceneManager.GetWindowFactory().callbackOnCreateWindow = [](int id) {
      return id == kBoardWindow ? Ref<WindowBase>(MakeRef<BoardWindow>()) : CreateWindowById(id);
    };
    board_ = Open(kBoardWindow);
    button_ = board_->root->At("go_btn");
  }
  // The flag is global and would mirror the arrows of whichever test runs next.
  ~TutorialTest() override { Is_FlipX = false; }

  GuideArrowParam Ring(bool force) {
    return {.focusNode = button_, .isForce = force, .callback = [this] { ++touched_; }};
  }

  Ref<WindowBase> board_;
  Ref<Node> button_;
  int touched_ = 0;
};

// A touch counts only while a page stands still. During the entry animation, and while a page
// fades, it is swallowed, so two quick touches turn one page and not two.
TEST_F(TutorialTest, TheAdviserTurnsAPageATouch) {
  int closed = 0;
  const auto window = Open(GuideDialogParam{.isLeft = true, .dialogList = {"one", "two"}, .callback = [&] {
                                              // The callback runs after the window has closed, so
                                              // it may open the next one itself.
                                              EXPECT_FALSE(IsOpen("guide_dialog"));
                                              ++closed;
                                            }});
  TapOutside();  // too early
  EXPECT_EQ(window->root->getCurrentAnimation(), "zuochuxian");
  Run(1);
  EXPECT_EQ(LabelOf(window, "text"), "one");
  TapOutside();
  EXPECT_EQ(window->root->getCurrentAnimation(), "danduzixiaoshizuo");
  // This touch falls into the fading of page one. Were it counted, "two" would be skipped and the
  // label check below would fail.
  TapOutside();
  Run(1);
  EXPECT_EQ(LabelOf(window, "text"), "two");
  TapOutside();
  EXPECT_EQ(closed, 0);
  Run(1);
  EXPECT_EQ(closed, 1);

  Open(GuideDialogParam{.dialogList = {"one"}, .callback = [&] { ++closed; }});
  // Opening a dialog over another ends the first one, whose callback still runs: closed goes from
  // 1 to 2. The second has no pages and no callback, yet it too waits for a touch before it goes.
  const auto silent = Open(GuideDialogParam{});  // cuts the other short
  Run(1);
  EXPECT_EQ(LabelOf(silent, "text"), "");
  TapOutside();
  Run(1);
  EXPECT_FALSE(IsOpen("guide_dialog"));
  EXPECT_EQ(closed, 2);
}

TEST_F(TutorialTest, TheRingLetsTheTouchOnItsNodeThrough) {
  for (const bool force : {false, true}) {
    SCOPED_TRACE(force);
    touched_ = BoardWindow::taps = 0;
    const auto ring = Open("guide_arrow", Ring(force));
    const Rect box = ring->root->GetWorldBoundingBox(), target = button_->GetWorldBoundingBox();
    EXPECT_DOUBLE_EQ(box.x + box.width / 2, target.x + target.width / 2);
    EXPECT_DOUBLE_EQ(box.y + box.height / 2, target.y + target.height / 2);

    // Beside the node, though still on the ring.
    EXPECT_EQ(host::TouchPoint({target.x - 5, target.y}), force ? 232 : 0);
    EXPECT_EQ(IsOpen("guide_arrow"), force);
    EXPECT_EQ(touched_, 0);
    // The touch beside the node has closed the unforced ring, so it has to be opened again for the
    // second half.
    if (!force) Open("guide_arrow", Ring(force));
    // The touch on the node does two things at once: it ends the ring with its callback, and it
    // reaches the board, whose button counts a tap.
    EXPECT_EQ(host::TouchPoint({target.x + 5, target.y + 5}), kBoardWindow);
    EXPECT_FALSE(IsOpen("guide_arrow"));
    EXPECT_EQ(touched_, 1);
    EXPECT_EQ(BoardWindow::taps, 1);
  }
}

TEST_F(TutorialTest, TheBackKeyGivesUpAGuideThatIsntForced) {
  for (const bool force : {false, true}) {
    Open("guide_arrow", Ring(force));
    SetIsTriggerGuide(true);
    // The key is used up in both cases. That is why the board below stays open even when a forced
    // ring ignores it.
    EXPECT_TRUE(WindowManager.PressBack());
    EXPECT_EQ(IsOpen("guide_arrow"), force);
    EXPECT_EQ(GetIsTriggerGuide(), force);
    EXPECT_TRUE(IsOpen(kBoardWindow));
  }
}

TEST_F(TutorialTest, AForcedRingAlwaysEnds) {
  // Over an object of the scene.
  GameScriptDataCenter.buildings = {TRBBuilding{.id = 4, .modelId = 10}};
  // The building has to be in the data before the scene is entered, since the scene's object is
  // looked up right after.
  EnterScene();
  const auto object = SceneManager.GetCurScene()->GetGame()->GetBuildingByGid(1, 4);
  object->GetObjectShow()->setPosition(200, 100);
  GuideArrowParam param = Ring(true);
  // Without a node the ring goes by the object's id. The object stands at (200, 100) and the
  // offset is (10, 0), so the touch that ends the ring is at (210, 100).
  param.focusNode = nullptr;
  param.focusObjId = object->GetObjID();
  param.focusOffset = {10, 0};
  Open(param);
  EXPECT_EQ(host::TouchPoint({500, 300}), 232);
  host::TouchPoint({210, 100});
  EXPECT_FALSE(IsOpen("guide_arrow"));
  EXPECT_EQ(touched_, 1);

  // Over a node that has gone.
  board_ = Open(kBoardWindow);
  button_ = board_->root->At("go_btn");
  const auto ring = Open("guide_arrow", Ring(true));
  // The node leaves the tree but lives on, as button_ still holds it. The ring keeps its place,
  // and a touch inside its box must end it, or the player would be stuck behind a forced window.
  button_->removeFromParent();
  const Rect box = ring->root->GetWorldBoundingBox();
  EXPECT_EQ(host::TouchPoint({box.x - 5, box.y}), 232);
  host::TouchPoint({box.x + 5, box.y + 5});
  EXPECT_FALSE(IsOpen("guide_arrow"));
  EXPECT_EQ(touched_, 2);

  // Over nothing.
  Open(GuideArrowParam{.isForce = true});
  TapOutside();
  EXPECT_FALSE(IsOpen("guide_arrow"));
}

TEST_F(TutorialTest, TheRingsDirectionIsMirrored) {
  // Indexed by direction; place 0 is never read, as the loop starts at 1. Directions 1 and 2, 3
  // and 7, 5 and 6 change places, and 4 is its own mirror image.
  const char* const mirrored[] = {
      "", "chuxian2", "chuxian1", "chuxian7", "chuxian4", "chuxian6", "chuxian5", "chuxian3"};
  for (int direction = 1; direction < 8; ++direction) {
    for (const bool flip : {false, true}) {
      Is_FlipX = flip;
      const auto ring = Open(GuideArrowParam{.focusNode = button_, .arrowDirection = direction, .isCheckFlipX = true});
      EXPECT_EQ(ring->root->getCurrentAnimation(), flip ? mirrored[direction] : "chuxian" + std::to_string(direction));
    }
  }
}

TEST_F(TutorialTest, AFeatureNamesTheNodeToPointAt) {
  DataPlayer.nation = 2;
  gPlayerData.focusWindowId = kBoardWindow;
  gPlayerData.focusNodePath = "go_btn";
  gPlayerData.focusArrowDirection = 4;
  gPlayerData.focusArrowText = "here";
  gPlayerData.isForceArrow = true;
  // The event carries no data. Its handler reads the focus fields of gPlayerData, so they must be
  // set before it is posted.
  PostEvent(EVENT_TYPE::e_event_focus_ui_node);
  const auto ring = Window("guide_arrow");
  ASSERT_TRUE(ring);
  EXPECT_EQ(ring->root->getCurrentAnimation(), "chuxian4");
  EXPECT_EQ(LabelOf(ring, "facilitator/desc_label"), "here");
  EXPECT_EQ(ring->root->At("facilitator/guide_pic")->getTextureName(), "jiantou/facilitator_novice_guide_deu.png");
  // The ring is forced, but the button is the node it points at, so the tap goes through and
  // closes the ring.
  Tap("go");
  EXPECT_EQ(BoardWindow::taps, 1);
  EXPECT_FALSE(IsOpen("guide_arrow"));

  // The other fields still describe a valid ring; a path that leads to no node is enough to open
  // none.
  gPlayerData.focusNodePath = "gone_btn";
  PostEvent(EVENT_TYPE::e_event_focus_ui_node);
  EXPECT_FALSE(IsOpen("guide_arrow"));
}

TEST_F(TutorialTest, SkippingTheTutorialEndsInTheCity) {
  // The test starts in a battle so that the arrival in the city at the end is a real change of
  // scene.
  EnterScene(SCENE_TYPE::SCENE_BATTLE);
  Open("skip_guide");
  PostEvent(EVENT_TYPE::e_event_trigger_action_guide_end);
  EXPECT_FALSE(IsOpen("skip_guide"));

  Open("skip_guide");
  WindowManager.PressBack();  // goes to the windows below
  Tap("skip");
  // The new value is there at once, while the button and the scene wait for the answer, which Step
  // lets in.
  EXPECT_EQ(DataPlayer.guideValue, 200);
  EXPECT_TRUE(IsOpen("skip_guide"));  // until the host says so
  Step();
  EXPECT_FALSE(IsOpen("skip_guide"));
  EXPECT_TRUE(IsOpen("switch_scene_cloud"));
  Run(2);
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
}

}  // namespace
