// Layouts whose parts lie elsewhere than the code that asks for them can know.
#include "game/common/layout_parts.h"

#include <functional>
#include <string>
#include <tuple>

#include "game/common/controls/list.h"
#include "game/corps/enums.h"
#include "game/corps/windows/window_711_corps_confirm.h"
#include "game/maze/data_maze.h"
#include "game/shop/windows/window_216_buy_special_item.h"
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
  // Both the root and left_top have a name_label; the root comes first. go_anim is missing there,
  // so it is looked up in the corner group right_bottom.
  EXPECT_EQ(PartAt(root, "name_label"), root->At("name_label"));
  EXPECT_EQ(PartAt(root, "go_anim/icon"), root->At("right_bottom/go_anim/icon"));
  // What the layout lacks is made where the rest of its path is.
  EXPECT_EQ(PartAt(root, "go_anim/btn_label"), root->At("right_bottom/go_anim/btn_label"));
  // The line above has just made this label, yet it isn't found: what is made on demand doesn't
  // count as the layout's own.
  EXPECT_FALSE(FindPart(root, "go_anim/btn_label"));
  EXPECT_EQ(PartAt(root, "time_label"), root->At("time_label")) << "a panel is no group";
}

TEST_F(LayoutPartsTest, AButtonIsFoundByItsType) {
  const Ref<Node> root = Make(R"({"slider": {"size": [100, 150]}, "left_top/tag_anim2/btn": {"button": "tag"},
                                  "left_top/tag_anim1/btn": {"button": "tag"}, "shut": {"button": "guanbi"},
                                  "pages/a": {"button": "page", "id": "1"},
                                  "pages/b": {"button": "page", "id": "2"}})");
  Layout(R"({"row.ani": {"size": [90, 50], "nodes": {"btn": {"button": "qianwang"}}}})");
  const auto list = CreateList(
      root->At("slider"), {.count = [] { return 3; }, .file = "row.ani", .show = [](int, const Ref<Node>&) {}});
  list->refresh();
  EXPECT_EQ(FindButton(root, "guanbi"), root->At("shut"));
  EXPECT_EQ(FindButton(root->At("shut"), "guanbi"), root->At("shut"));
  EXPECT_EQ(ButtonAt(root, "page", "2"), root->At("pages/b"));
  // The order follows the paths, not the file, which lists tag_anim2 first.
  EXPECT_EQ(FindButtons(root, "tag"),
            (std::vector{root->At("left_top/tag_anim1/btn"), root->At("left_top/tag_anim2/btn")}));
  EXPECT_FALSE(FindButton(root, "qianwang")) << "a row's button isn't the window's";
  EXPECT_TRUE(FindButton(list->GetItem(1), "qianwang"));
  // ButtonAt gives a node even when there is no such button, so callers can hide it without a
  // check.
  ButtonAt(root, "qianwang")->setVisible(false);  // does no harm
  EXPECT_EQ(list->GetItem(1)->getPosition().y - list->GetItem(2)->getPosition().y, 50) << "as high as in its file";
}

// Two buttons may share an id, as row1 and row2 do, or count from 0, as first and second do.
// NumberButtons gives them the ids 1 and 2, in the order of their paths where the ids are equal.
TEST_F(LayoutPartsTest, AWindowNumbersItsButtonsWhateverTheLayoutCallsThem) {
  const Ref<Node> root = Make(R"({"row2/btn": {"button": "a", "id": "1"}, "row1/btn": {"button": "a", "id": "1"},
                                  "second": {"button": "b", "id": "1"}, "first": {"button": "b", "id": "0"}})");
  for (const char* type : {"a", "b"}) NumberButtons(root, type);
  EXPECT_EQ(ButtonAt(root, "a", 1), root->At("row1/btn"));
  EXPECT_EQ(ButtonAt(root, "a", 2), root->At("row2/btn"));
  EXPECT_EQ(ButtonAt(root, "b", 1), root->At("first"));
  EXPECT_EQ(ButtonAt(root, "b", 2), root->At("second"));
}

// The face is what stands for a button on the screen. The layout's face entry wins; otherwise it
// is the node around the button, if that belongs to this button alone and is neither the window
// nor a corner group. Failing that, the button is its own face, like box2 or left/b.
TEST_F(LayoutPartsTest, EachNumberedButtonHasAFaceOfItsOwn) {
  const Ref<Node> root = Make(R"({
      "tag_anim1/b": {"button": "tag", "id": "1"}, "tag_anim2/b": {"button": "tag", "id": "2"},
      "tab1_anim": {}, "tab1_btn": {"button": "zhenrong", "id": "1", "face": "tab1_anim"},
      "box1": {"button": "jiangli"}, "box2": {"button": "jiangli"}, "left/b": {"button": "back"},
      "slot2/b": {"button": "hero", "id": "1"}, "slot1/b": {"button": "hero", "id": "1"},
      "costs/cell1/item/b": {"button": "item", "id": "1", "face": "costs/cell1"},
      "costs/cell2/b": {"button": "item", "id": "2"}, "costs/cell2/picture": {}})");
  Layout(R"({"castle.ani": {"nodes": {"door": {"button": "build"}}}})");
  // A file put into a cell brings its own button. If door counted, cell2 would hold two buttons
  // and no longer be the face of its item.
  root->At("costs/cell2/picture")->changeFile("castle.ani");  // its button is none of the cell's
  for (const auto& [type, number, face] :
       {std::tuple("tag", 2, "tag_anim2"),
        {"zhenrong", 1, "tab1_anim"},
        {"jiangli", 2, "box2"},
        {"hero", 1, "slot1"},
        {"hero", 2, "slot2"},
        {"back", 1, "b"},
        {"item", 1, "cell1"},
        {"item", 2, "cell2"}}) {
    EXPECT_EQ(FaceAt(root, type, number)->getName(), face);
  }
  // Both hero buttons had id 1; asking for their faces has numbered them by path, and the new id
  // is written to the button itself.
  EXPECT_EQ(root->At("slot2/b")->buttonID(), "2") << "a tap tells it, too";
  EXPECT_EQ(ButtonAt(root, "tag", 3)->getName(), "[tag 3]") << "the log names it, as the layout lacks it";
}

// Its neighbours may have such buttons, too, and buttons that lie alone are no panel.
TEST_F(LayoutPartsTest, APanelIsFoundByItsButtons) {
  // A panel is the node around a button and its neighbours. The optional last type names a button
  // that must not be in it: both break and right_top/make have queren, but break also has lock, so
  // make is meant.
  const Ref<Node> root = Make(R"({
      "break": {}, "break/price/item": {"button": "item"}, "break/area/ok": {"button": "queren"}, "break/key": {"button": "lock"},
      "right_top/make/price/item": {"button": "item"}, "right_top/make/area/ok": {"button": "queren"},
      "right_top/help": {"button": "xinxi"}, "leave": {"button": "guanbi"},
      "frame/piece/up": {"button": "shengji"}, "frame/gem/up": {"button": "kaiqi"},
      "border/count/less": {"button": "jian"}, "border/count/number": {}, "send/area/go": {"button": "fasong"}})");
  EXPECT_EQ(PanelAt(root, "lock"), root->At("break"));
  EXPECT_EQ(PanelAt(root, "queren", "lock"), root->At("right_top/make"));
  EXPECT_EQ(PanelAt(root, "kaiqi", "shengji"), root->At("frame/gem")) << "the frame lies around both";
  EXPECT_EQ(PanelAt(root, "jian"), root->At("border/count")) << "the border is there for nothing else";
  EXPECT_EQ(PanelAt(root, "fasong"), root->At("send")) << "the area is the button's face";
  // These two have only the window or a corner group around them, so a node named after the type
  // is made, such as guanbi_panel, and hiding it can't hide the window.
  for (const std::string alone : {"guanbi", "xinxi"}) EXPECT_EQ(PanelAt(root, alone), root->At(alone + "_panel"));
}

// The group is the nearest node around the faces, not around the buttons: b1 and b2 lie in the
// window itself, but their faces are costs/cell1 and costs/cell2, which gives costs.
TEST_F(LayoutPartsTest, AGroupLiesAroundTheFacesOfItsButtons) {
  const Ref<Node> root = Make(R"({
      "draws/one/b": {"button": "yici"}, "draws/ten/b": {"button": "duoci"}, "guard/slot/b": {"button": "hero"},
      "costs/cell1": {}, "costs/cell2": {}, "b1": {"button": "item", "id": "1", "face": "costs/cell1"},
      "b2": {"button": "item", "id": "2", "face": "costs/cell2"}, "box": {"button": "jiangli"}})");
  EXPECT_EQ(GroupAt(root, {ButtonAt(root, "yici"), ButtonAt(root, "duoci")})->getName(), "draws");
  EXPECT_EQ(GroupAt(root, "hero")->getName(), "guard");
  EXPECT_EQ(GroupAt(root, "item")->getName(), "costs");
  EXPECT_EQ(GroupAt(root, "jiangli"), root->At("jiangli_anim")) << "the window is no group";
  // These two share nothing but the window, which must not be returned, since hiding such a group
  // would hide the whole window.
  EXPECT_NE(GroupAt(root, {ButtonAt(root, "jiangli"), ButtonAt(root, "item", "1")}), root);
}

// How far hiding goes depends on what else shares the parent. alone holds one button, so its icon
// and label go with it; row holds two, so btn1 goes by itself; for c the layout names face and
// label, so desc_label stays; left_top is a corner group and stays with its other content.
TEST_F(LayoutPartsTest, AButtonIsHiddenWithItsTextAndNothingElse) {
  const Ref<Node> root = Make(R"({
      "within": {"button": "a"}, "within/btn_label": {}, "within/reddot": {},
      "alone/btn": {"button": "b"}, "alone/btn_label": {}, "alone/icon": {}, "alone/reddot": {},
      "panel/btn": {"button": "c", "face": "panel/btn", "label": "panel/btn_label"}, "panel/btn_label": {},
      "panel/desc_label": {}, "row/btn1": {"button": "d"}, "row/btn2": {"button": "e"}, "row/btn_label": {},
      "left_top/btn": {"button": "f"}, "left_top/time_label": {}})");
  EXPECT_EQ(GetButtonLabel(ButtonAt(root, "a")), root->At("within/btn_label"));
  EXPECT_EQ(GetButtonLabel(ButtonAt(root, "b")), root->At("alone/btn_label"));
  // With two buttons beside it, row/btn_label can't be assigned to either, so btn1 gets a label of
  // its own.
  EXPECT_EQ(GetButtonLabel(ButtonAt(root, "d")), root->At("row/btn1/btn_label")) << "the other may be whose it is";
  EXPECT_EQ(GetButtonMark(ButtonAt(root, "a")), root->At("within/reddot"));
  EXPECT_EQ(GetButtonMark(ButtonAt(root, "b")), root->At("alone/reddot"));
  for (const char* type : {"a", "b", "c", "d", "f"}) ShowButton(ButtonAt(root, type), false);
  for (const char* path :
       {"within/btn_label", "alone/btn", "alone/icon", "panel/btn", "panel/btn_label", "row/btn1", "left_top/btn"}) {
    EXPECT_FALSE(root->At(path)->IsShown()) << path;
  }
  for (const char* path : {"panel/desc_label", "row/btn2", "row/btn_label", "left_top/time_label"}) {
    EXPECT_TRUE(root->At(path)->IsShown()) << path;
  }
  ShowButton(ButtonAt(root, "b"), true);
  EXPECT_TRUE(root->At("alone/btn")->IsShown());
}

TEST_F(LayoutPartsTest, ALayoutNamesTheTextOfAButtonThatIsCalledOtherwise) {
  const Ref<Node> root = Make(R"({
      "in": {"button": "a", "label": "in/words"}, "in/words": {"text": "Go"},
      "beside/b": {"button": "b", "label": "beside/words"}, "beside/words": {"text": "Go"},
      "tech/c": {"button": "c"}, "tech/name_label": {"text": "Walls"},
      "d": {"button": "d"}, "story": {"text": "Once"}})");
  EXPECT_EQ(GetButtonLabel(ButtonAt(root, "a")), root->At("in/words"));
  EXPECT_EQ(GetButtonLabel(ButtonAt(root, "b")), root->At("beside/words"));
  EXPECT_EQ(GetButtonLabel(root->At("beside")), root->At("beside/words")) << "as in the row of a list";
  // Neither button has a text of its own, by name or by a label entry. Setting one must not write
  // over the texts that happen to lie near, a title in tech and a story in the window.
  for (const char* type : {"c", "d"}) SetButtonText(ButtonAt(root, type), "Go");
  EXPECT_EQ(root->At("tech/name_label")->getString(), "Walls");
  EXPECT_EQ(root->At("story")->getString(), "Once");
  ShowButton(ButtonAt(root, "b"), false);
  EXPECT_FALSE(root->At("beside/words")->IsShown());
}

TEST_F(LayoutPartsTest, APlateAroundAButtonTurnsGreyOrGreen) {
  Layout(R"({
      "popup_buy_special_item.ani": {"nodes": {"less/b": {"button": "jian"}, "more/b": {"button": "jia"}}},
      "confirm_window_corps.ani": {"nodes": {"plate/b": {"button": "confirm"}}},
      "task_reward_popup_common1.ani": {"nodes": {"plate/b": {"button": "yijian"}, "slider": {"size": [300, 200]}}},
      "task_reward_popup_common1_amount_res.ani": {"size": [300, 50], "nodes": {"plate/b": {"button": "lingqu"}}}})");
  Config("ct_maze_map", "id,res_reward\n1,\"11,20\"\n2,\"11,40\"");
  // With levelId 2 the first row's plate is expected green and the second grey, so the row of map
  // 2 isn't ready while the level is still 2.
  gDataMaze.levelId = 2;
  EnterScene();
  const auto buy = [&] { return Open(BuySpecialItemParam{.maxBuyNum = 2})->root; };
  const auto dissolve = [&] {
    return Open(AllianceConfirmParam{.confirmType = CORPS_CONFIRM_TYPE::dismissCorps})->root;
  };
  const auto rewards = [&] { return Open("maze_task_reward")->root; };
  // Returns a function, so the window opens only when the loop reaches the case. It captures by
  // copy because row, a parameter, is gone by then.
  const auto reward = [&](int row) { return [=] { return ListIn(rewards()->At("slider"))->ShowRow(row); }; };
  struct Case {
    std::function<Ref<Node>()> open;
    std::string plate, skin;
  };
  for (const auto& [open, plate, skin] :
       {Case{buy, "less", "reduce_grey1"},
        {buy, "more", "plus_blue1"},
        {dissolve, "plate", "grey"},
        {rewards, "plate", "green_xc1"},
        {reward(0), "plate", "green0_effect"},
        {reward(1), "plate", "grey0"}}) {
    EXPECT_EQ(open()->At(plate)->getSkin(), skin);
  }
}

TEST_F(LayoutPartsTest, TheCellsOfARowAreFoundByTheirButtons) {
  const Ref<Node> root = Make(R"({"slider": {"size": [100, 150]}})");
  // No node is called goods_anim, so the cells are taken from the buttons and ordered by name:
  // goods1 is column 0 although the file has goods2 first. ground holds no button and is no cell.
  Layout(R"({"row.ani": {"size": [90, 50], "nodes": {
      "ground": {}, "goods2/b": {"button": "item"}, "goods2/name": {}, "goods1/b": {"button": "item"}}}})");
  std::vector<int> taps;
  const auto list = CreateList(
      root->At("slider"),
      {.count = [] { return 3; },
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
  // The bar is set to 0 before 1.0, so the full width of 80 must come from the layout and not from
  // the present width, which would stay 0. The widths are 40, 0, 80 and 20.
  for (const double share : {0.5, 0.0, 1.0, 0.25}) {
    ShowBar(bar, share);
    EXPECT_EQ(bar->getContentSize(), (Size{80 * share, 6}));
  }
}

}  // namespace
