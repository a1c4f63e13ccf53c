// The tabs of windows on layouts that draw and name them in other ways.
#include "game/common/controls/tabs.h"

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
        R"("page1": {"button": "tag", "id": "1", "skins": ["select", "ordinary"]}, "page1/name_label": {},
           "page2": {"button": "tag", "id": "2", "skins": ["select", "ordinary"]}, "page2/name_label": {})",
        R"("left/leaf1": {"skins": ["select", "ordinary"]}, "left/leaf1/b": {"button": "tag", "id": "1"},
           "left/leaf2": {"skins": ["select", "ordinary"]}, "left/leaf2/b": {"button": "tag", "id": "2"},
           "left/leaf1/name_label": {}, "left/leaf2/name_label": {})",
        R"("leaf1": {"skins": ["select", "ordinary"]}, "b1": {"button": "tag", "id": "1"}, "leaf1/name_label": {},
           "leaf2": {"skins": ["select", "ordinary"]}, "b2": {"button": "tag", "id": "2"}, "leaf2/name_label": {})"));

TEST_F(GameTest, AHiddenTabLeavesNoTextBehind) {
  Layout(R"({"tabs.ani": {"nodes": {"left/b": {"button": "tag", "id": "1", "skins": ["select", "ordinary"]},
                                    "left/btn_label": {}}}})");
  const Ref<Node> root = Node::createNodeFromFile("tabs.ani");
  ShowTabs(root, "tag", {"War"}, 1);
  EXPECT_EQ(root->At("left/btn_label")->getString(), "War");
  ShowFace(root, "tag", 1, false);
  EXPECT_FALSE(root->At("left/btn_label")->IsShown());
  ShowFace(root, "tag", 1, true);
  EXPECT_TRUE(root->At("left/btn_label")->IsShown() && root->At("left/b")->IsShown());
}

TEST_F(GameTest, EachNumberedButtonHasAFaceOfItsOwn) {
  Layout(R"({"faces.ani": {"nodes": {
      "tag_anim1": {"skins": ["select", "ordinary"]}, "tag_btn1": {"button": "tag", "id": "1"},
      "tab1_anim": {"skins": ["select", "ordinary"]}, "tab1_btn": {"button": "zhenrong", "id": "1"},
      "tab11_anim": {"skins": ["select", "ordinary"]}, "tab11_btn": {"button": "zhenrong", "id": "11"},
      "gem_anim1": {"skins": ["ordinary", "empty"]}, "gem_btn1": {"button": "quality", "id": "1"},
      "box1": {"skins": ["lower"], "button": "jiangli", "id": "1"},
      "page1": {"animations": {"Push": 0.2}, "button": "xuanze", "id": "1"}, "page1/name_label": {},
      "costs/cell1": {"skins": ["reward"]}, "costs/cell1/item/b": {"button": "item", "id": "1", "skins": ["green"]},
      "costs/cell2/b": {"button": "item", "id": "2"}}}})");
  const Ref<Node> root = Node::createNodeFromFile("faces.ani");
  for (const auto& [type, face] : {std::pair("tag", "tag_anim1"),
                                   {"zhenrong", "tab1_anim"},
                                   {"quality", "gem_anim1"},
                                   {"jiangli", "box1"},
                                   {"xuanze", "page1"},
                                   {"item", "cell1"}}) {
    EXPECT_EQ(FaceAt(root, type, 1)->getName(), face);
  }
  EXPECT_EQ(GroupAt(root, "item")->getName(), "costs");
}

}  // namespace
