// Where tips open, and the tips with little content.
#include "game/common/enums.h"
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/player/profile.h"
#include "game/tips/benefits_tip.h"
#include "game/tips/explain_tips.h"
#include "game/tips/hero_attr_tips.h"
#include "game/tips/item_tips.h"
#include "game/tips/resource_tips.h"
#include "game/tips/simple_tips.h"
#include "game/tips/skill_tips.h"
#include "game/tips/tip_placement.h"
#include "game/tips/window_bubbles.h"
#include "host/net/network.h"
#include "host/ui/text.h"
#include "tests/fixture.h"

namespace {

// Tests of small floating windows. The screen is fixed at 800 by 400, with y growing upwards, and
// the literal positions in the tests are worked out from that size. A tip is opened by a free
// function and read back through the window it landed in, so a test that opens several must know
// which of the stacked windows holds the one it means.
class TipsTest : public GameTest {
 protected:
  TipsTest() {
    // The first value is the whole screen, the second its safe rectangle, which begins at x 40 and
    // is 720 wide. Both enter the expected positions: a tip 200 wide is held at 800 - 200 = 600 on
    // the right.
    host::screen = {{800, 400}, {40, 0, 720, 400}};
    EnterScene();
    SceneManager.GetWindowFactory();
    // Without a size of its own the anchor is a mere point, so the expected positions hold no
    // allowance for its width or height.
    anchor->setContentSize({0, 0});
  }

  // Moves the one shared node and hands it back. Later uses of plain anchor in the same test
  // therefore find it where the last call left it.
  Ref<Node> AnchorAt(double x, double y) {
    anchor->setPosition(x, y);
    return anchor;
  }
  // Looks the window up anew at each call. By default that is the lowest window of the stack, so a
  // tip opened over another one has to be asked for by its window's key.
  Ref<Node> TipIn(WindowKey window = "floating_window") { return Window(window)->root; }

  Ref<Node> anchor = Node::create();
};

// With anchor point x 1 a tip 200 wide at x 50 would begin at -150, so Left moves it to 200, where
// its left side touches 0. With anchor point x 0 it begins at 50 and stays, unless the rule says
// Always.
TEST_F(TipsTest, EachEdgeHoldsTheTipsThatLieOnItsSide) {
  const Size size{200, 100};
  // More rows worked out: JumpRight turns a tip over to the other side of its point, 50 + 200 =
  // 250, but leaves it at 300, where it fits. TopCentred keeps half the height free, 400 - 50 =
  // 350. The last row adds a margin of 20 to the height, 400 - 100 - 20 = 280.
  const struct {
    Point anchor, position;
    TipEdgeRule rule;
    Point held;
  } cases[] = {
      {{1, 0}, {50, 10}, {TipEdge::Left}, {200, 10}},
      {{0, 0}, {50, 10}, {TipEdge::Left}, {50, 10}},
      {{0, 0}, {50, 10}, {TipEdge::Left, TipWhen::Always}, {200, 10}},
      {{1, 0}, {50, 10}, {TipEdge::LeftSafe}, {280, 10}},
      {{1, 0}, {50, 10}, {TipEdge::JumpRight}, {250, 10}},
      {{1, 0}, {300, 10}, {TipEdge::JumpRight}, {300, 10}},
      {{0, 0}, {700, 10}, {TipEdge::Right}, {600, 10}},
      {{0, 0}, {50, 350}, {TipEdge::Top}, {50, 300}},
      {{0, 1}, {50, 350}, {TipEdge::Top}, {50, 350}},
      {{0, 0.5}, {50, 390}, {TipEdge::TopCentred}, {50, 350}},
      {{0, 1}, {50, 30}, {TipEdge::Bottom}, {50, 100}},
      {{0, 0}, {-5, 30}, {TipEdge::PointLeft}, {0, 30}},
      {{0, 0}, {50, 390}, {TipEdge::Top, TipWhen::Anchored, 20}, {50, 280}},
  };
  // The rows have no names, so a failure is told by its index, counted from 0.
  int number = 0;
  for (const auto& [anchorPoint, position, rule, held] : cases) {
    EXPECT_EQ(HoldTipOnScreen(position, size, anchorPoint, {rule}), held) << "case " << number;
    ++number;
  }
}

TEST_F(TipsTest, TipsOpenOverTips) {
  // Captures by reference and moves the anchor again at each call, so the three texts ask for the
  // very same place.
  const auto text = [&] { ShowDescTips({.parent = AnchorAt(300, 200), .desc = "text"}); };
  text();
  EXPECT_TRUE(IsOpen("floating_window"));
  // The second text opens over the first. The third takes the second window over instead of
  // climbing higher, which is why two calls are made before the checks.
  text();
  text();
  EXPECT_TRUE(IsOpen("second_floating_window"));
  EXPECT_FALSE(IsOpen("third_floating_window"));
  // A tip of another kind does go one window higher, where a further text didn't.
  ShowResourceTips(AnchorAt(300, 200), 1, 5);
  EXPECT_TRUE(IsOpen("third_floating_window"));
  // The anchor point is the upper right corner, so the background lies to the left of its position
  // and below it.
  EXPECT_EQ(TipIn("third_floating_window")->At("tips_bg")->getAnchorPoint(), (Point{1, 1}));
  // Without a parent there is no place to open at. Nothing is checked afterwards: the call merely
  // has to come back.
  ShowDescTips({.desc = "nobody asked"});
}

TEST_F(TipsTest, ATextGivesItsTipItsHeight) {
  // The anchor is near the left and the upper edge on purpose, so that the tip has to be held on
  // both axes after its height is known.
  ShowDescTips({.parent = AnchorAt(50, 390),
                .desc = "a long text that needs more than a single line of this width",
                .bgWidth = 208,
                .bgAnchorPoint = Point{1, 0}});
  const Ref<Node> tip = TipIn(), background = tip->At("tips_bg"), label = tip->At("descLabel");
  // The line width is the background's less 22, 208 - 22 = 186. It must be set before the height
  // is read, since the wrapping decides the height.
  EXPECT_EQ(label->getLineWidth(), 186);
  EXPECT_GT(label->getContentSize().height, 30);
  EXPECT_EQ(background->getContentSize(), (Size{208, label->getContentSize().height + 32}));
  // At x 50 a background 208 wide with anchor point x 1 would begin at -158, so it is moved to
  // 208. Its upper side is held at 400, which puts the position one background height below that.
  EXPECT_EQ(tip->getPosition(), (Point{208, 400 - background->getContentSize().height}));
  // World boxes are compared, since label and background may have different parents and anchor
  // points. Equal centres mean that the spare 22 and 32 are shared evenly between opposite sides.
  const Rect box = background->GetWorldBoundingBox(), text = label->GetWorldBoundingBox();
  EXPECT_EQ(text.x + text.width / 2, box.x + box.width / 2);
  EXPECT_EQ(text.y + text.height / 2, box.y + box.height / 2);
}

TEST_F(TipsTest, TextsStayOnTheBoardOnWhichTheyAreDrawn) {
  Layout(R"({"tips_leave_word_common.ani": {"nodes": {
               "board": {"size": [200, 100], "anchor": [0, 0]}, "word_label": {"position": [100, 50]},
               "report_btn": {"button": "jubao", "position": [180, 10]}}}})");
  // The board ends at the anchor's x, so it covers 300 to 500 and, centred on y 200, 150 to 250.
  // The button at (180, 10) on it must then be at (480, 160); had only the board been moved, the
  // label and the button would miss their places.
  ShowBattleLeaveMessageTips({.parent = AnchorAt(500, 200), .message = "well done"});
  const auto middle = [&](const char* part) {
    const Rect box = TipIn()->At(part)->GetWorldBoundingBox();
    return Point{box.x + box.width / 2, box.y + box.height / 2};
  };
  EXPECT_EQ(middle("board"), (Point{400, 200}));
  EXPECT_EQ(middle("word_label"), (Point{400, 200}));
  EXPECT_EQ(middle("report_btn"), (Point{480, 160}));
}

// Wherever the background lies around the tip's position, and however far it grows.
TEST_F(TipsTest, TheContentsOfATipStandOnItsBackground) {
  // Item 5 leads to drop bag 50 through its parameter, and both rows of that bag give item 7, so
  // the item's tip has a list with rows to look at.
  Config("ct_item", "id,item_effect,item_para1\n5,12,50\n7,1,0");
  Config("ct_dropbag", "id,drop_bag_id,drop_type,drop_prop_id,num_min\n1,50,1,7,1\n2,50,1,7,1");
  Config("ct_hero", "id,hero_id,quality,type,nation\n7,7,3,2,1");
  Config("ct_hero_skill", "id,type\n11,0");
  Config("ct_hero_level", "id,level\n3,1");
  // The text is long enough to wrap, which makes the background grow beyond the size it has in the
  // layout.
  Text("loc_hero_skill_desc_11", "data = 'a long text that needs more than a single line of this width'");
  const auto hero = TD.getTable("ct_hero").row(7);
  // Reads the background's box afresh for each part, because each tip opened has another
  // background. The part's name goes into the message, as many parts share these four checks.
  const auto expectInside = [&](const Ref<Node>& part) {
    const Rect board = TipIn()->At("tips_bg")->GetWorldBoundingBox(), box = part->GetWorldBoundingBox();
    EXPECT_GE(box.x, board.x) << part->getName();
    EXPECT_GE(box.y, board.y) << part->getName();
    EXPECT_LE(box.x + box.width, board.x + board.width) << part->getName();
    EXPECT_LE(box.y + box.height, board.y + board.height) << part->getName();
  };

  ShowHeroAttrTips({.parent = AnchorAt(400, 300), .heroConfig = hero, .attrName = "hp"});
  const auto rows = TipIn()->At("slider")->getChildren();
  // Guards the loop below, which would pass without a single check if the list were empty.
  EXPECT_GT(rows.size(), 5u);
  for (const auto& row : rows) expectInside(row);
  // Has to be closed before the next tip opens. Otherwise that one would land in the second window
  // while expectInside still looks at the first.
  Close("floating_window");

  // Three corners are tried, as a background that grows does so in another direction from each of
  // them.
  for (const Point& side : {Point{1, 0}, Point{1, 1}, Point{0, 1}}) {
    ShowHeroSkillTips({.parent = anchor, .skillId = 11, .heroConfig = hero, .bgAnchorPoint = side});
    for (const char* label : {"name_label", "info_label", "desc_label"}) expectInside(TipIn()->At(label));
    Close("floating_window");
  }

  ShowItemTips(anchor, 5);
  // Gives the list time to be laid out before its first row is fetched.
  Run(1);
  const auto row = ListIn(TipIn()->At("slider"))->GetItem(0);
  expectInside(row);
  const Rect box = row->GetWorldBoundingBox();
  // Touches the row 2 inside its left side. The tip staying open shows that the point counts as
  // lying within it and not as a touch beside it.
  EXPECT_EQ(host::TouchPoint({box.x + 2, box.y + box.height / 2}), 202);
  EXPECT_TRUE(IsOpen("floating_window"));
}

TEST_F(TipsTest, APlayersBubbleActsAndCloses) {
  const auto player = MakeRef<PlayerSimpleRecord>();
  player->playerId = 77;
  // Kept for both openings, since the first tap closes the bubble.
  const PlayerBubbleParam param{.parent = AnchorAt(300, 200), .playerInfo = player};
  Layout(R"({"popup_bubble_battle_log_player_specifics.ani":
             {"nodes": {"info": {"button": "xinxi"}, "corps": {"button": "juntuan"}}}})");
  ShowPlayerBubble(param);
  // The record names no corps, which selects this skin. Hence the tap on the corps button closes
  // the bubble without sending anything, whereas the one on the info button asks the server for
  // player 77.
  EXPECT_EQ(TipIn()->getSkin(), "not_corps");
  Tap("juntuan");
  EXPECT_FALSE(IsOpen("floating_window"));
  EXPECT_FALSE(host::HasOutstanding());
  ShowPlayerBubble(param);
  Tap("xinxi");
  ASSERT_EQ(server.Sent<OtherPlayerInfoRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<OtherPlayerInfoRequest>()[0].playerId, 77);
  // Without a player there is nothing to show, so no window may be left open here.
  ShowPlayerBubble({.parent = anchor});
  EXPECT_FALSE(IsOpen("floating_window"));
}

TEST_F(TipsTest, AnArrowBubbleStandsBesideItsPoint) {
  Layout(R"({"tips_arrow_bubble.ani": {"nodes": {"arrow": {"size": [20, 10]}}}})");
  Config("ct_corps_config", "id,value\n" + std::to_string(CORPS_CONST_KEY::corps_battle_mobility_max) + ",5");
  // Four rows differ just in their direction, 0 to 3. The deviation of 0.25 tells how far along
  // its side the arrow sits, and becomes the frame's anchor point: (0.25, 1) for direction 0, (0,
  // 0.25) for direction 3.
  Config(
      "ct_tips",
      "id,tips_key,ui_width,arrow_top_x,arrow_top_y,arrow_direction,arrow_deviation:float\n"
      "1,loc_tip,200,10,20,0,0.25\n2,loc_tip,200,10,20,1,0.25\n3,loc_tip,200,10,20,2,0.25\n4,loc_tip,200,10,20,3,0.25");
  Text("loc_tip", "{0}");
  // The offsets 10 and 20 move the point (300, 200) to (310, 220). Half of the arrow's height of
  // 10 is then added on the arrow's side, which gives y 225 for id 3.
  const struct {
    int id;
    Point frame, position;
  } cases[] = {
      {1, {0.25, 1}, {310, 215}}, {2, {1, 0.25}, {310, 215}}, {3, {0.25, 0}, {310, 225}}, {4, {0, 0.25}, {315, 220}}};
  for (const auto& [id, frame, position] : cases) {
    showGameTips({.parent = AnchorAt(300, 200), .tipsId = id});
    EXPECT_EQ(TipIn()->At("node")->getAnchorPoint(), frame) << id;
    EXPECT_EQ(TipIn()->getPosition(), position) << id;
    EXPECT_EQ(TipIn()->convertToWorldSpace({0, 0}), position) << id;  // around which the frame lies
    const Rect box = TipIn()->At("node")->GetWorldBoundingBox(),
               text = TipIn()->At("tips_label")->GetWorldBoundingBox();
    // The text is placed from the frame's box, not from the tip's position, so both distances hold
    // for each direction.
    EXPECT_EQ(text.x + text.width / 2, box.x + 103) << id;
    EXPECT_EQ(text.y + text.height, box.y + box.height - 10) << id;
  }
  // Equals the maximum of 5 configured above. Full points are told as such in stage 5; in stage 4
  // the text about missing recovery goes first.
  gCorpsBattleData.player.actValue = 5;
  for (const int stage : {4, 5}) {
    gCorpsBattleData.stage = stage;
    showGameTips({.parent = anchor, .tipsId = 1});
    EXPECT_EQ(TipIn()->At("tips_label")->getString(),
              stage == 5 ? "loc_corps_war_battle_act_tips_max" : "loc_corps_war_battle_act_tips_no_recovery");
  }
}

TEST_F(TipsTest, TheBubbleOfActionPointsCountsDown) {
  Layout(R"({"tips_arrow_bubble.ani": {"nodes": {"node/tips_label": {}}}})");  // the text may stand in the frame
  Config("ct_tips", "id,tips_key,ui_width\n11007,loc_tip,200");
  Config("ct_corps_war_stage", "id,recovery_act,recovery_num\n5,60,2");
  Text("loc_tip", "{0} +{1}");
  gCorpsBattleData.stage = 5;
  // The last recovery is now and the next one 60 seconds later, so after 10 seconds 50 are left,
  // along with the 2 points it will bring.
  gCorpsBattleData.player.actRecoverAt = ServerSeconds();
  showGameTips({.parent = AnchorAt(300, 200), .tipsId = 11007, .tipType = RecoverTimeType::corps_battle_march});
  // The node is kept, so the second reading shows that the open bubble is rewritten in place.
  const Ref<Node> label = Window("floating_window")->root->At("node/tips_label");
  EXPECT_EQ(label->getString(), "loc_corps_war_battle_act_tips_no_recovery +0");
  EXPECT_EQ(label->getPosition(), (Point{103, label->getContentSize().height + 30}));
  Run(10);
  EXPECT_EQ(label->getString(), "00:00:50 +2");
}

TEST_F(TipsTest, WhatPlayersWriteCarriesNoTags) {
  const auto player = MakeRef<PlayerSimpleRecord>();
  // If the tag worked, the name would be parsed into several pieces. A single piece proves that it
  // is shown as plain text, wherever in the string the tag stands.
  player->name = "B{C=#ff0000}ob";
  ShowPlayerBubble({.parent = AnchorAt(300, 200), .playerInfo = player});
  EXPECT_EQ(host::ParseRichText(LabelOf(Window("floating_window"), "name_label")).size(), 1u);
  ShowBattleLeaveMessageTips({.parent = anchor, .message = "{T=a.png}well{N}done"});
  EXPECT_EQ(host::ParseRichText(LabelOf(Window("floating_window"), "word_label")).size(), 1u);
}

TEST_F(TipsTest, AVoteIsHandedBackOnceThePullDownHasClosed) {
  Layout(R"({"btn_sort_pulldown_popup_chat.ani": {"nodes": {
      "label1/sort_label": {}, "no/sort_label": {}, "no/frame/b": {"button": "sort", "id": "2"},
      "a": {"button": "sort", "id": "1"}}}})");
  int choice = 0;
  ShowTransferServerAgree({.parent = anchor, .callback = [&](int chosen) {
                             // The check runs within the callback, so it sees the order: close
                             // first, then report. Should the callback not run at all, choice
                             // stays 0 and the last check fails.
                             choice = chosen;
                             EXPECT_FALSE(IsOpen("floating_window"));
                           }});
  EXPECT_EQ(LabelOf(Window("floating_window"), "label1/sort_label"), "loc_chat_trans_application_agree");
  EXPECT_EQ(LabelOf(Window("floating_window"), "no/sort_label"), "loc_chat_trans_application_disagree");
  Tap("sort", "2");
  EXPECT_EQ(choice, 2);
}

TEST_F(TipsTest, TheCouponKeepsItsPlaceWhateverItsTextIs) {
  Layout(R"({"tips_common_rule_explain1.ani": {"nodes": {"board_node": {"size": [200, 100]}}}})");
  // The x of -39 is held at 0. The height is held so that the board of 100 keeps 20 free above it,
  // 400 - 100 - 20 = 280.
  ShowcouponDecTips(AnchorAt(-39, 350));
  EXPECT_EQ(TipIn()->getPosition(), (Point{0, 280}));
  // The first tip is still open, so this one goes into the second window, and the weapon's tip
  // then takes that window over.
  ShowcouponDecTips(AnchorAt(790, 100));
  EXPECT_EQ(TipIn("second_floating_window")->getPosition(), (Point{600, 101}));
  ShowHeroWeaponTips(3, AnchorAt(790, 100));
  EXPECT_EQ(TipIn("second_floating_window")->getPosition(), (Point{800, 142}));
}

TEST_F(TipsTest, TheWarsBonusTellsTheNextLevelWhileItCanRise) {
  // Levels need 3, 6 and 9 points. In stage 4, 2 points are below the first level, 3 reach it with
  // another one to come, and 9 are the last. In stage 3 even 9 points unlock nothing, and in stage
  // 5 the level reached is final.
  Config("ct_corps_war_addition", "id,pos_need,addition\n1,3,10\n2,6,20\n3,9,30");
  gCorpsBattleData.isCombatant = true;
  const struct {
    int stage, points;
    const char* skin;
  } cases[] = {{3, 9, "unlocked"}, {4, 2, "unlocked"}, {4, 3, "upgrade"}, {4, 9, "max"}, {5, 3, "max"}};
  for (const auto& [stage, points, skin] : cases) {
    gCorpsBattleData.stage = stage;
    gCorpsBattleData.occupyPointNum = points;
    ShowBenefitsTips({.parent = anchor});
    EXPECT_EQ(TipIn()->getSkin(), skin) << stage << " " << points;
    // The line about the next level has text exactly when there is a level to rise to.
    EXPECT_EQ(TipIn()->At("upgrade_lable")->getString().empty(), std::string(skin) != "upgrade");
  }
}

TEST_F(TipsTest, SeveralItemsAreUsedFromABubble) {
  Layout(R"({"popup_bubble_speed_up_num_btn.ani": {"nodes": {"b": {"button": "num"}}}})");
  int used = 0;
  // The bubble stands 22 above its anchor. Its callback is counted, so that one tap is seen to use
  // the items once and to close the window.
  ShowTimesSpeedUseBubble({.parent = AnchorAt(100, 100), .count = 4}, [&] { ++used; });
  EXPECT_EQ(TipIn()->At("bubble_anim/number_label")->getString(), "x4");
  EXPECT_EQ(TipIn()->getPosition(), (Point{100, 122}));
  Tap("num");
  EXPECT_EQ(used, 1);
  EXPECT_FALSE(IsOpen("floating_window"));
}

}  // namespace
