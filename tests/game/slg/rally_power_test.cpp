/*
 * Checks the window in which a player sets the power limit for rallies and switches it on. Each
 * test opens it for a monster by its config id, types and taps, then compares the requests
 * gathered in asked_ with what GetAssemblePower and GetAssemblePowerIsOpen hold for the monster's
 * type.
 */
#include "game/common/layout_parts.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/troops/window_634_slg_assemble_set_fight.h"
#include "tests/fixture.h"

namespace {

class RallyPowerTest : public GameTest {
 protected:
  RallyPowerTest() {
    // Targets 1 and 2 share type 4, so a limit set through one must show in the window of the
    // other; target 3 stands alone with type 5.
    Config("ct_slg_monster_assemble", "id,type\n1,4\n2,4\n3,5");
    server.On<SLGAssemblePowerRequest>([this](const SLGAssemblePowerRequest& request) { asked_.push_back(request); });
    EnterScene();
  }
  Ref<WindowBase> OpenFor(std::int64_t cfgId) { return Open(SLGRallyPowerParam{cfgId}); }
  static Ref<EditBox> BoxIn(const Ref<WindowBase>& window) {
    return RefCast<EditBox>(window->root->At("input_bg")->getChildren().at(0));
  }
  static bool HasHint(const Ref<WindowBase>& window) { return window->root->At("input_label")->isVisible(); }

  std::vector<SLGAssemblePowerRequest> asked_;
};

TEST_F(RallyPowerTest, TheLimitCountsForAllTargetsOfAKind) {
  auto window = OpenFor(1);
  EXPECT_TRUE(HasHint(window));
  EXPECT_EQ(ButtonAt(window->root, "tick")->getSkin(), "not_activation");
  Tap("confirm");  // nothing is typed
  EXPECT_TRUE(IsOpen("slg_assemble_set_fight"));

  // Leaves 7123456: the leading zeros go and the seven digits after them stay.
  Type(BoxIn(window), "0071234567890");
  Run(0.2);
  EXPECT_FALSE(HasHint(window));
  Tap("tick");
  Tap("confirm");
  Settle();
  EXPECT_FALSE(IsOpen("slg_assemble_set_fight"));
  ASSERT_EQ(asked_.size(), 1u);
  EXPECT_EQ(asked_[0].type, 4);
  EXPECT_EQ(asked_[0].power, 7123456);
  EXPECT_TRUE(asked_[0].open);

  window = OpenFor(2);
  EXPECT_EQ(BoxIn(window)->getText(), "7123456");
  EXPECT_EQ(ButtonAt(window->root, "tick")->getSkin(), "activation");
  // A limit of 0 counts as none, so the hint is back at the next opening.
  Type(BoxIn(window), "0");
  Tap("confirm");
  EXPECT_TRUE(HasHint(OpenFor(1)));
  EXPECT_EQ(GetAssemblePower(4), 0);
}

TEST_F(RallyPowerTest, ClosingKeepsTheSwitchAndDropsTheNumber) {
  const auto window = OpenFor(3);
  BoxIn(window)->BeginEditing();
  BoxIn(window)->ChangeText("50");
  TapOutside();  // puts the keyboard away
  EXPECT_TRUE(IsOpen("slg_assemble_set_fight"));
  BoxIn(window)->PressReturn();
  Run(0.2);
  Tap("tick");
  TapOutside();
  EXPECT_FALSE(IsOpen("slg_assemble_set_fight"));
  Settle();
  // The switch is kept without a request, since only confirming sends one; the 50 goes with the
  // window.
  EXPECT_TRUE(asked_.empty());
  EXPECT_TRUE(GetAssemblePowerIsOpen(5));
  EXPECT_EQ(GetAssemblePower(5), 0);
}

}  // namespace
