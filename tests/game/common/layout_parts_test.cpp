// Layouts whose parts lie elsewhere than the code that asks for them can know.
#include "game/common/layout_parts.h"

#include "game/common/controls/list.h"
#include "tests/fixture.h"

namespace {

class LayoutPartsTest : public GameTest {
 protected:
  Ref<Node> Make(const std::string& nodes) {
    Layout(R"({"parts.ani": {"nodes": )" + nodes + "}}");
    return Node::createNodeFromFile("parts.ani");
  }
};

TEST_F(LayoutPartsTest, APartIsFoundInTheRootAndThenInTheCornerGroups) {
  const Ref<Node> root = Make(R"({"left_top/name_label": {}, "name_label": {}, "right_bottom/go_anim/icon": {},
                                  "panel/time_label": {}})");
  EXPECT_EQ(PartAt(root, "name_label"), root->At("name_label"));
  EXPECT_EQ(PartAt(root, "go_anim/icon"), root->At("right_bottom/go_anim/icon"));
  // What the layout lacks is made where the rest of its path is.
  EXPECT_EQ(PartAt(root, "go_anim/btn_label"), root->At("right_bottom/go_anim/btn_label"));
  EXPECT_FALSE(FindPart(root, "go_anim/btn_label"));
  EXPECT_EQ(PartAt(root, "time_label"), root->At("time_label")) << "a panel is no group";
}

TEST_F(LayoutPartsTest, AButtonIsFoundByItsType) {
  const Ref<Node> root = Make(R"({"slider": {"size": [100, 150]}, "left_top/tag_anim2/btn": {"button": "tag"},
                                  "left_top/tag_anim1/btn": {"button": "tag"}, "shut": {"button": "guanbi"},
                                  "pages/a": {"button": "page", "id": "1"},
                                  "pages/b": {"button": "page", "id": "2"}})");
  Layout(R"({"row.ani": {"size": [90, 50], "nodes": {"btn": {"button": "qianwang"}}}})");
  const auto list = CreateList(root->At("slider"),
                               {.count = [] { return 3; }, .file = "row.ani", .show = [](int, const Ref<Node>&) {}});
  list->refresh();
  EXPECT_EQ(FindButton(root, "guanbi"), root->At("shut"));
  EXPECT_EQ(FindButton(root->At("shut"), "guanbi"), root->At("shut"));
  EXPECT_EQ(ButtonAt(root, "page", "2"), root->At("pages/b"));
  EXPECT_EQ(FindButtons(root, "tag"),
            (std::vector{root->At("left_top/tag_anim1/btn"), root->At("left_top/tag_anim2/btn")}));
  EXPECT_FALSE(FindButton(root, "qianwang")) << "a row's button isn't the window's";
  EXPECT_TRUE(FindButton(list->GetItem(1), "qianwang"));
  ButtonAt(root, "qianwang")->setVisible(false);  // does no harm
  EXPECT_EQ(list->GetItem(1)->getPosition().y - list->GetItem(2)->getPosition().y, 50) << "as high as in its file";
}

TEST_F(LayoutPartsTest, AButtonIsHiddenWithItsTextAndNothingElse) {
  const Ref<Node> root = Make(R"({
      "within": {"button": "a"}, "within/btn_label": {}, "within/reddot": {},
      "alone/btn": {"button": "b"}, "alone/btn_label": {}, "alone/icon": {}, "alone/reddot": {},
      "panel/btn": {"button": "c"}, "panel/btn_label": {}, "panel/desc_label": {},
      "row/btn1": {"button": "d"}, "row/btn2": {"button": "e"}, "row/btn_label": {}})");
  EXPECT_EQ(GetButtonLabel(ButtonAt(root, "a")), root->At("within/btn_label"));
  EXPECT_EQ(GetButtonLabel(ButtonAt(root, "b")), root->At("alone/btn_label"));
  EXPECT_EQ(GetButtonLabel(ButtonAt(root, "d")), root->At("row/btn1/btn_label")) << "the other may be whose it is";
  EXPECT_EQ(GetButtonMark(ButtonAt(root, "a")), root->At("within/reddot"));
  EXPECT_EQ(GetButtonMark(ButtonAt(root, "b")), root->At("alone/reddot"));
  for (const char* type : {"a", "b", "c", "d"}) ShowButton(ButtonAt(root, type), false);
  for (const char* path : {"within/btn_label", "alone/btn", "alone/icon", "panel/btn", "panel/btn_label", "row/btn1"}) {
    EXPECT_FALSE(root->At(path)->IsShown()) << path;
  }
  for (const char* path : {"panel/desc_label", "row/btn2", "row/btn_label"}) {
    EXPECT_TRUE(root->At(path)->IsShown()) << path;
  }
  ShowButton(ButtonAt(root, "b"), true);
  EXPECT_TRUE(root->At("alone/btn")->IsShown());
}

TEST_F(LayoutPartsTest, TheOnlyTextOfAButtonIsItsLabelWhateverItIsCalled) {
  const Ref<Node> root = Make(R"({
      "in": {"button": "a"}, "in/words": {"text": "Go"}, "beside/b": {"button": "b"}, "beside/words": {"text": "Go"},
      "two": {"button": "c"}, "two/words": {"text": "Go"}, "two/price": {"text": "5"},
      "d": {"button": "d"}, "story": {"text": "Once"}, "work/e": {"button": "e"}, "work/time": {"text": "0:10"},
      "costs/f": {"button": "f"}, "costs/title": {"text": "It costs"}, "costs/list": {},
      "g": {"button": "g"}, "g/number_label": {"text": "x5"}, "h": {"button": "h"}, "h/max_label": {"text": "Max"},
      "h/words": {"text": "Go"}})");
  EXPECT_EQ(GetButtonLabel(ButtonAt(root, "a")), root->At("in/words"));
  EXPECT_EQ(GetButtonLabel(ButtonAt(root, "b")), root->At("beside/words"));
  EXPECT_EQ(GetButtonLabel(ButtonAt(root, "c")), root->At("two/btn_label")) << "nobody knows which of them";
  EXPECT_EQ(GetButtonLabel(ButtonAt(root, "d")), root->At("d/btn_label")) << "the window's text is none of a button's";
  EXPECT_EQ(GetButtonLabel(ButtonAt(root, "f")), root->At("costs/f/btn_label")) << "it may belong to the list";
  EXPECT_EQ(GetButtonLabel(ButtonAt(root, "g")), root->At("g/btn_label")) << "a count";
  EXPECT_EQ(GetButtonLabel(ButtonAt(root, "h")), root->At("h/words"));
  ShowButton(ButtonAt(root, "b"), false);
  EXPECT_FALSE(root->At("beside/words")->IsShown());
  ShowButton(ButtonAt(root, "e"), false);
  EXPECT_TRUE(root->At("work/time")->IsShown()) << "nobody has written on this button";
}

TEST_F(LayoutPartsTest, TheCellsOfARowAreFoundByTheirButtons) {
  const Ref<Node> root = Make(R"({"slider": {"size": [100, 150]}})");
  Layout(R"({"row.ani": {"size": [90, 50], "nodes": {
      "ground": {}, "goods2/b": {"button": "item"}, "goods2/name": {}, "goods1/b": {"button": "item"}}}})");
  std::vector<int> taps;
  const auto list =
      CreateList(root->At("slider"), {.count = [] { return 3; },
                                      .file = "row.ani",
                                      .columns = 2,
                                      .cell = "goods_anim",
                                      .show = [](int i, const Ref<Node>& cell) { cell->setSkin(std::to_string(i)); },
                                      .click = [&](int i, const Ref<Node>&) { taps.push_back(i); }});
  list->refresh();
  EXPECT_EQ(list->GetItem(0)->At("goods1")->getSkin(), "0");
  EXPECT_EQ(list->GetItem(0)->At("goods2")->getSkin(), "1");
  EXPECT_EQ(list->GetItem(1)->At("goods1")->getSkin(), "2");
  EXPECT_FALSE(list->GetItem(1)->At("goods2")->isVisible());
  list->GetItem(0)->At("goods2/b")->SendButtonEvent(YXButtonEventClick);
  EXPECT_EQ(taps, std::vector{1});
}

TEST_F(LayoutPartsTest, ABarIsFullAtTheWidthThatItsLayoutGives) {
  const Ref<Node> bar = Make(R"({"bar": {"size": [80, 6]}})")->At("bar");
  for (const double share : {0.5, 0.0, 1.0, 0.25}) {
    ShowBar(bar, share);
    EXPECT_EQ(bar->getContentSize(), (Size{80 * share, 6}));
  }
}

}  // namespace
