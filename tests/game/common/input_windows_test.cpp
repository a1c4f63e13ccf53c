// The windows that ask for a text or show one.
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/windows/window_207_confirm_today_not_prompt.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/common/windows/window_218_input_code.h"
#include "game/common/windows/window_222_custom_input.h"
#include "tests/fixture.h"

namespace {

class InputWindowsTest : public GameTest {
 protected:
  InputWindowsTest() { EnterScene(); }

  // The edit box is taken as the last child of the node, so a child added after it would be taken
  // instead.
  static Ref<EditBox> BoxIn(const Ref<WindowBase>& window, const std::string& path) {
    return RefCast<EditBox>(window->root->At(path)->getChildren().back());
  }
};

TEST_F(InputWindowsTest, TheDailyOptOutIsAskedAnewEachTime) {
  std::string told;
  const DailyConfirmParam param{
      .content = "Sure?",
      .onOK = [&](bool notToday) { told += notToday ? "never " : "once "; },
      .onCancel = [&] { told += "cancel "; },
      .onQuit = [&] { told += "quit "; }};
  // The number of ticks is the number of taps on the box: none gives once, one gives never, two
  // take the tick back. Each round opens the window anew, so a tick kept from the round before
  // would turn the results over.
  for (int ticks = 0; ticks < 3; ++ticks) {
    Open(param);
    for (int i = 0; i < ticks; ++i) Tap("xuanze");
    EXPECT_EQ(Window("confirm_today_not_prompt")->root->At("tick_anim")->getSkin(),
              ticks == 1 ? "activation" : "not_activation");
    Tap("confirm");
    EXPECT_FALSE(IsOpen("confirm_today_not_prompt"));
  }
  Open(param);
  Tap("quxiao");
  Open(param);
  Tap("guanbi");
  Open(param);
  // A tap outside closes the window without calling any callback, so nothing follows "quit " in
  // told.
  TapOutside();
  EXPECT_FALSE(IsOpen("confirm_today_not_prompt"));
  EXPECT_EQ(told, "once never once cancel quit ");
}

TEST_F(InputWindowsTest, ARuleScrollsWhenItIsLong) {
  // Opens the rule with as many lines as asked and returns its scroll view. Opening it while it is
  // already open paints it anew, and the area must still hold a single view.
  const auto show = [&](int lines, const std::string& line = "line") {
    std::string text;
    for (int i = 0; i < lines; ++i) text += line + "{N}";
    const Ref<Node> area = Open(RuleTextParam{.content = text})->root->At("slider");
    EXPECT_EQ(area->getChildren().size(), 1u);
    return RefCast<ScrollView>(area->getChildren()[0]);
  };
  const double height = show(1)->getContentSize().height;
  EXPECT_EQ(show(1)->getInnerContainerSize().height, height);
  EXPECT_FALSE(show(1)->isBounceEnabled());
  const auto view = show(50);
  EXPECT_TRUE(view->isBounceEnabled());
  ASSERT_EQ(view->getChildren().size(), 1u);  // the text before has gone
  const Ref<Node> label = view->getChildren()[0]->At("infoLabel");
  const Rect text = label->GetWorldBoundingBox();
  // The label begins 10 below the top edge of the view and is centred. The 10 above and 10 below
  // it make the 20 by which the inner container is higher than the text.
  EXPECT_EQ(view->convertToNodeSpace({text.x + text.width / 2, text.y + text.height}),
            (Point{view->getContentSize().width / 2, view->getContentSize().height - 10}));
  EXPECT_EQ(view->getInnerContainerSize().height, label->getContentSize().height + 20);

  // Compares the label's world position with the one taken before scrolling, so 0 means the top
  // and 100 means the scrolling was kept.
  const auto getScrolled = [&] {
    const Rect now = view->getChildren()[0]->At("infoLabel")->GetWorldBoundingBox();
    return now.y - text.y;
  };
  view->ScrollBy({0, 100});
  show(50);
  EXPECT_EQ(getScrolled(), 100) << "painted anew";
  show(50, "rule");
  EXPECT_EQ(getScrolled(), 0) << "another text, though as long";
}

TEST_F(InputWindowsTest, ACodeIsTakenWhenThereIsOne) {
  std::string code;
  const auto window = Open(CodeInputParam{.callback = [&](const std::string& text) { code = text; }});
  Tap("confirm");
  EXPECT_TRUE(IsOpen("input_code"));
  // 23 letters are typed and the code keeps 20, a to t. The empty box before left the window open.
  BoxIn(window, "input_bg")->Type("abcdefghijklmnopqrstuvw");
  Tap("confirm");
  EXPECT_EQ(code, "abcdefghijklmnopqrst");
  EXPECT_FALSE(IsOpen("input_code"));
}

TEST_F(InputWindowsTest, ATapBesideTheKeyboardDoesntCloseTheWindow) {
  const auto window = Open(TextInputParam{});
  const Ref<EditBox> box = BoxIn(window, "board_node");
  const Ref<Node> hint = window->root->At("desc_label");
  box->BeginEditing();
  EXPECT_FALSE(hint->isVisible());
  TapOutside();
  EXPECT_TRUE(IsOpen("custom_input"));
  box->PressReturn();
  Run(0.05);
  box->BeginEditing();  // again, before the mask is back
  // The first return has started a wait before the mask takes taps again. Editing within it must
  // cancel that wait, or the tap after another 0.2 would close the window under the keyboard.
  Run(0.2);
  TapOutside();
  EXPECT_TRUE(IsOpen("custom_input"));
  box->PressReturn();
  Run(0.2);
  EXPECT_TRUE(hint->isVisible());
  TapOutside();
  EXPECT_FALSE(IsOpen("custom_input"));
}

TEST_F(InputWindowsTest, TheOpenerOfATextInputClosesIt) {
  std::vector<std::string> texts;
  int cancelled = 0;
  const TextInputParam param{
      .maxLength = 5,
      .confirmCallback = [&](const std::string& text) { texts.push_back(text); },
      .cancelCallback = [&] { ++cancelled; }};
  const auto window = Open(param);
  BoxIn(window, "board_node")->Type("中文中文中文");
  EXPECT_EQ(LabelOf(window, "number_label"), "10/5");  // five letters of double width
  // Confirm hands over the text and leaves the window open; the event then closes it without
  // calling cancelCallback.
  Tap("confirm");
  EXPECT_TRUE(IsOpen("custom_input"));
  PostEvent(EVENT_TYPE::e_event_type_close_input_window);
  EXPECT_FALSE(IsOpen("custom_input"));
  EXPECT_EQ(texts, std::vector<std::string>{"中文中文中"});
  EXPECT_EQ(cancelled, 0);
  Open(param);
  Tap("quxiao");
  EXPECT_EQ(cancelled, 1);
}

TEST_F(InputWindowsTest, OnlyTheHostClosesTheShadeUnderTheHud) {
  const auto shade = Open("hud_gradient");
  EXPECT_EQ(shade->root->At("mask_camera")->getContentSize(), shade->GetScreenSize());
  EXPECT_EQ(shade->root->At("blueBoard")->getContentSize().width, shade->GetScreenSize().width);
  shade->GoBack();
  EXPECT_TRUE(IsOpen("hud_gradient"));
}

}  // namespace
