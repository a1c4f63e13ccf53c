// The tabs of windows on layouts that draw and name them in other ways.
#include "game/common/controls/tabs.h"

#include "game/common/layout_parts.h"
#include "game/maze/windows/window_1092_maze_log.h"
#include "tests/fixture.h"

namespace {

// Runs the test below once for each layout that is listed after it.
struct TabsTest : GameTest, testing::WithParamInterface<const char*> {};

TEST_P(TabsTest, AreFoundByTheTypeAndIdOfTheirButtons) {
  // These nodes are common to the layouts. The parameter adds the tabs' nodes as raw JSON, and the
  // closing braces end the nodes, the file and the whole object.
  Layout(
      R"({"reichtreasure_popup_battle_report.ani": {"nodes": {"shut": {"button": "guanbi"}, "hero1": {"skins": ["a"]},)" +
      std::string(GetParam()) + "}}}");
  Login();
  const auto window = Open(MazeLogParam());
  // Gives the skin and the text of a tab, wherever the layout keeps its look. For tab 1 it tries
  // page1, leaf1, left/page1 and left/leaf1, and passes over nodes that are absent or have no
  // skins.
  const auto text = [&](int tab) {
    std::string shown;
    for (const char* path : {"", "left/"}) {
      for (const char* name : {"page", "leaf"}) {
        const Ref<Node> look = window->root->Find(path + std::string(name) + std::to_string(tab));
        if (look && look->CountSkins() > 0) shown = look->getSkin() + " " + look->At("name_label")->getString();
      }
    }
    return shown;
  };
  // The first tab is selected from the start; the tap has to change the skins of both.
  EXPECT_EQ(text(1), "select loc_maze_log");
  Tap("tag", "2");
  EXPECT_EQ(text(1), "ordinary loc_maze_log");
  EXPECT_EQ(text(2), "select loc_maze_statistics");
}

// Three ways to tie a button to its look: the button is the look itself, it is a child of the
// look, or it stands elsewhere and names the look as its "face".
INSTANTIATE_TEST_SUITE_P(
    Layouts, TabsTest,
    testing::Values(
        R"("page1": {"button": "tag", "id": "1", "label": "page1/name_label", "skins": ["select", "ordinary"]},
           "page2": {"button": "tag", "id": "2", "label": "page2/name_label", "skins": ["select", "ordinary"]})",
        R"("left/leaf1": {"skins": ["select", "ordinary"]}, "left/leaf2": {"skins": ["select", "ordinary"]},
           "left/leaf1/b": {"button": "tag", "id": "1", "label": "left/leaf1/name_label"},
           "left/leaf2/b": {"button": "tag", "id": "2", "label": "left/leaf2/name_label"})",
        R"("leaf1": {"skins": ["select", "ordinary"]}, "leaf2": {"skins": ["select", "ordinary"]},
           "b1": {"button": "tag", "id": "1", "face": "leaf1", "label": "leaf1/name_label"},
           "b2": {"button": "tag", "id": "2", "face": "leaf2", "label": "leaf2/name_label"})"));

TEST_F(GameTest, AHiddenTabLeavesNoTextBehind) {
  // The label is a sibling of the button, not its child, so hiding the button's node would not
  // hide the text by itself. ShowButton has to carry the label along in both directions.
  Layout(R"({"tabs.ani": {"nodes": {"left/b": {"button": "tag", "id": "1", "label": "left/btn_label"}}}})");
  const Ref<Node> root = Node::createNodeFromFile("tabs.ani");
  ShowTabs(root, "tag", {"War"}, 1);
  EXPECT_EQ(root->At("left/btn_label")->getString(), "War");
  ShowButton(ButtonAt(root, "tag", 1), false);
  EXPECT_FALSE(root->At("left/btn_label")->IsShown());
  ShowButton(ButtonAt(root, "tag", 1), true);
  EXPECT_TRUE(root->At("left/btn_label")->IsShown());
  EXPECT_TRUE(root->At("left/b")->IsShown());
}

}  // namespace
