// The tabs of windows on layouts that draw and name them in other ways.
#include "game/common/controls/tabs.h"

#include <tuple>

#include "game/common/layout_parts.h"
#include "game/maze/windows/window_1092_maze_log.h"
#include "tests/fixture.h"

namespace {

struct TabsTest : GameTest, testing::WithParamInterface<const char*> {};

TEST_P(TabsTest, AreFoundByTheTypeAndIdOfTheirButtons) {
  Layout(
      R"({"reichtreasure_popup_battle_report.ani": {"nodes": {"shut": {"button": "guanbi"}, "hero1": {"skins": ["a"]},)" +
      std::string(GetParam()) + "}}}");
  Login();
  const auto window = Open(MazeLogParam());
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
  EXPECT_EQ(text(1), "select loc_maze_log");
  Tap("tag", "2");
  EXPECT_EQ(text(1), "ordinary loc_maze_log");
  EXPECT_EQ(text(2), "select loc_maze_statistics");
}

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
  Layout(R"({"tabs.ani": {"nodes": {"left/b": {"button": "tag", "id": "1", "label": "left/btn_label"}}}})");
  const Ref<Node> root = Node::createNodeFromFile("tabs.ani");
  ShowTabs(root, "tag", {"War"}, 1);
  EXPECT_EQ(root->At("left/btn_label")->getString(), "War");
  ShowButton(ButtonAt(root, "tag", 1), false);
  EXPECT_FALSE(root->At("left/btn_label")->IsShown());
  ShowButton(ButtonAt(root, "tag", 1), true);
  EXPECT_TRUE(root->At("left/btn_label")->IsShown() && root->At("left/b")->IsShown());
}

TEST_F(GameTest, EachNumberedButtonHasAFaceOfItsOwn) {
  Layout(R"({"faces.ani": {"nodes": {
      "tag_anim1/b": {"button": "tag", "id": "1"}, "tag_anim2/b": {"button": "tag", "id": "2"},
      "tab1_anim": {}, "tab1_btn": {"button": "zhenrong", "id": "1", "face": "tab1_anim"},
      "box1": {"button": "jiangli"}, "box2": {"button": "jiangli"}, "left/b": {"button": "back"},
      "costs/cell1/item/b": {"button": "item", "id": "1", "face": "costs/cell1"},
      "costs/cell2/b": {"button": "item", "id": "2"}, "costs/cell2/picture": {}}},
      "castle.ani": {"nodes": {"door": {"button": "build"}}}})");
  const Ref<Node> root = Node::createNodeFromFile("faces.ani");
  root->At("costs/cell2/picture")->changeFile("castle.ani");  // its button is none of the cell's
  for (const auto& [type, number, face] :
       {std::tuple("tag", 2, "tag_anim2"),
        {"zhenrong", 1, "tab1_anim"},
        {"jiangli", 2, "box2"},
        {"back", 1, "b"},
        {"item", 1, "cell1"},
        {"item", 2, "cell2"}}) {
    EXPECT_EQ(FaceAt(root, type, number)->getName(), face);
  }
}

// Its neighbours may have such buttons, too, and buttons that lie alone are no panel.
TEST_F(GameTest, APanelIsFoundByItsButtons) {
  Layout(R"({"panels.ani": {"nodes": {
      "break": {}, "break/price/item": {"button": "item"}, "break/area/ok": {"button": "queren"}, "break/key": {"button": "lock"},
      "right_top/make/price/item": {"button": "item"}, "right_top/make/area/ok": {"button": "queren"},
      "right_top/help": {"button": "xinxi"}, "leave": {"button": "guanbi"},
      "frame/piece/up": {"button": "shengji"}, "frame/gem/up": {"button": "kaiqi"}}}})");
  const Ref<Node> root = Node::createNodeFromFile("panels.ani");
  EXPECT_EQ(PanelAt(root, "lock"), root->At("break"));
  EXPECT_EQ(PanelAt(root, "queren", "lock"), root->At("right_top/make"));
  EXPECT_EQ(PanelAt(root, "kaiqi", "shengji"), root->At("frame/gem")) << "the frame lies around both";
  for (const std::string alone : {"guanbi", "xinxi"}) EXPECT_EQ(PanelAt(root, alone), root->At(alone + "_panel"));
}

TEST_F(GameTest, AGroupLiesAroundTheFacesOfItsButtons) {
  Layout(R"({"groups.ani": {"nodes": {
      "draws/one/b": {"button": "yici"}, "draws/ten/b": {"button": "duoci"}, "guard/slot/b": {"button": "hero"},
      "costs/cell1": {}, "costs/cell2": {}, "b1": {"button": "item", "id": "1", "face": "costs/cell1"},
      "b2": {"button": "item", "id": "2", "face": "costs/cell2"}, "box": {"button": "jiangli"}}}})");
  const Ref<Node> root = Node::createNodeFromFile("groups.ani");
  EXPECT_EQ(GroupAt(root, {ButtonAt(root, "yici"), ButtonAt(root, "duoci")})->getName(), "draws");
  EXPECT_EQ(GroupAt(root, "hero")->getName(), "guard");
  EXPECT_EQ(GroupAt(root, "item")->getName(), "costs");
  EXPECT_EQ(GroupAt(root, "jiangli"), root->At("jiangli_anim")) << "the window is no group";
  EXPECT_NE(GroupAt(root, {ButtonAt(root, "jiangli"), ButtonAt(root, "item", "1")}), root);
}

}  // namespace
