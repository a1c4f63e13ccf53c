/*
 * Checks how small tip windows open, take touches and close. Tip builds the parameter with a node
 * that counts its clicks, and the tests open it in one or more of three windows, let the opening
 * animation run and then touch, wait or post an event. TouchPoint yields the id of the window that
 * took the touch, or 0, which tells whether a touch was consumed or went on.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/server_timing.h"
#include "game/common/windows/window_202_floating_window.h"
#include "game/corps_battle/data_corps_battle.h"
#include "tests/fixture.h"

namespace {

class FloatingWindowTest : public GameTest {
 protected:
  FloatingWindowTest() {
    Layout(R"({"test_tip.ani": {"size": [100, 50], "animations": {"Push": 0.3},
                                "nodes": {"bg": {"size": [100, 50]}, "btn": {"button": "act"}, "tips_label": {}}}})");
    EnterScene();
  }

  FloatingWindowParam Tip(bool withBackground = true) {
    const Ref<Node> tip = Node::createNodeFromFile("test_tip.ani");
    tip->OnClick([this](const Ref<Node>&) { ++taps; });
    FloatingWindowParam param{.node = tip, .position = Point{200, 100}};
    if (withBackground) param.tipsBg = tip->At("bg");
    return param;
  }

  int taps = 0;
};

TEST_F(FloatingWindowTest, ATouchElsewhereClosesTheTipAndGoesOn) {
  Open("floating_window", Tip());
  EXPECT_EQ(host::TouchPoint({200, 100}), 0);  // still opening: no touch belongs to it yet
  EXPECT_FALSE(IsOpen("floating_window"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_close_tip_window), 1);

  Open("floating_window", Tip());
  Run(0.5);
  EXPECT_EQ(host::TouchPoint({200, 100}), 202);
  EXPECT_TRUE(IsOpen("floating_window"));
  EXPECT_EQ(host::TouchPoint({1, 1}), 0);
  EXPECT_FALSE(IsOpen("floating_window"));
}

TEST_F(FloatingWindowTest, ATipMayOutliveItsWindow) {
  const FloatingWindowParam tip = Tip();  // its animation is still running when the window goes
  Open(tip);
  Close("floating_window");
  // Lets the time of the animation pass while no window shows the node; opened again, the node
  // must come to rest and take touches.
  Run(0.5);
  Open(tip);  // and be shown again
  Run(0.5);
  EXPECT_FALSE(tip.node->IsPlaying());
  EXPECT_EQ(host::TouchPoint({200, 100}), 202);
}

TEST_F(FloatingWindowTest, AMenuTakesTheTouchThatClosesIt) {
  FloatingWindowParam menu = Tip();
  menu.isTouchEndClose = true;
  Open(menu);
  Run(0.5);
  EXPECT_EQ(host::TouchPoint({1, 1}), 202);
  EXPECT_FALSE(IsOpen("floating_window"));
}

TEST_F(FloatingWindowTest, AButtonOfATipWithoutABackgroundFires) {
  Open("floating_window", Tip(false));
  Tap("act");
  EXPECT_EQ(taps, 1);
}

TEST_F(FloatingWindowTest, OneEventClosesAllTips) {
  int updates = 0;
  FloatingWindowParam upper = Tip();
  upper.onUpdate = [&] { ++updates; };
  Open("floating_window", Tip());
  Open("second_floating_window", upper);
  Open("third_floating_window", Tip());
  Step(3);
  EXPECT_EQ(updates, 3);
  // One posted event closes all three windows, yet the close-tip event is posted once, not once
  // for each.
  PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
  for (const int id : {202, 206, 932}) EXPECT_FALSE(IsOpen(id)) << id;
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_close_tip_window), 1);
}

TEST_F(FloatingWindowTest, TheActionPointsCountDownInTheWar) {
  Config("ct_corps_war_stage", "id,recovery_act,recovery_num\n5,60,2\n4,60,2");
  Config("ct_tips", "id,tips_key\n11007,loc_recover");
  Text("loc_recover", "{0} +{1}");
  const std::int64_t now = ServerSeconds();
  gCorpsBattleData.player.actRecoverAt = now;
  FloatingWindowParam tip = Tip();
  tip.tipType = RecoverTimeType::corps_battle_march;
  const auto window = Open(tip);

  gCorpsBattleData.stage = 4;
  Run(1);
  // Stage 4 has the same values in the table as stage 5, so the empty label comes from the stage
  // itself.
  EXPECT_EQ(LabelOf(window, "tips_label"), "");
  gCorpsBattleData.stage = 5;
  Run(9);
  // Ten seconds have passed since actRecoverAt, which leaves 60 - 10 = 50.
  EXPECT_EQ(LabelOf(window, "tips_label"), "00:00:50 +2");
  gCorpsBattleData.player.actRecoverAt = now + 30;  // the next point
  // Recovery now ends 30 + 60 = 90 seconds after now. At 55 the tip is still open; at 95 it has
  // closed by itself.
  Run(45);
  EXPECT_TRUE(IsOpen("floating_window"));
  Run(40);
  EXPECT_FALSE(IsOpen("floating_window"));
}

}  // namespace
