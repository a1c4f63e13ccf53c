/*
 * Tests how a troop's wounded heroes are healed together: the time left, the price in diamonds or
 * kits, the payment and the closing of the window. The fixture sets the clock, the prices and a
 * server that answers a treatment with an idling troop, and OpenIt shows a troop with three
 * wounded. Run moves the time on and Settle lets replies arrive, so a tap before Settle meets a
 * payment still under way.
 */
#include <limits>

#include "game/common/layout_parts.h"
#include "game/items/items.h"
#include "game/slg/heal_cost.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/troops/window_1019_slg_heroheal.h"
#include "game/slg/windows/troops/window_626_slg_healing.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

class TroopHealingTest : public GameTest {
 protected:
  TroopHealingTest() {
    Config("ct_slg_config", "id,value\n304,60\n305,100");
    host::clocks.serverTime = 1'000'000;
    DataPlayer.diamond = 3;
    EnterScene();
    UpdatePlayerItems({MakeRef(ItemRecord{kMedicalKit, 1})});
    server.On<SLGTreatmentRequest>([](const SLGTreatmentRequest& request) {
      return SLGTroopReply{MakeRef(SLGTroopData{.troopId = request.troopId, .state = "idling"})};
    });
  }
  // Two heroes with 100 and 50 seconds left of 300, and one whose healing hasn't begun.
  Ref<WindowBase> OpenIt() {
    // Starts are in milliseconds, durations in seconds: hero 1 ends at 900'000 + 200 * 1000 =
    // 1'100'000, 100 seconds from now.
    SLGTreating treating;
    treating.heroes[1] = {.bid = 1, .startAt = 900'000, .duration = 200};
    treating.heroes[2] = {.bid = 2, .startAt = 950'000, .duration = 100};
    treating.heroes[3] = {.bid = 3, .startAt = 0, .duration = 500};
    return Open(SLGTroopHealParam{MakeRef(SLGTroopData{.troopId = 2, .state = "treating", .treating = treating})});
  }
};

TEST_F(TroopHealingTest, TheWholeTroopIsHealedForItsRemainingTime) {
  const auto window = OpenIt();
  EXPECT_EQ(LabelOf(window, "time_label"), "00:02:30");
  // 150 seconds at 60 per diamond make 2.5, rounded up to 3. At 100 per kit they make 1.5, so 2,
  // and the colour differs because only one is owned.
  EXPECT_EQ(GetButtonLabel(ButtonAt(window->root, "btn", "1"))->getString(),
            "{T=rich/btn_consume_11_diamond.png}{C=#FFFFFF} 3");
  EXPECT_EQ(GetButtonLabel(ButtonAt(window->root, "btn", "2"))->getString(),
            "{T=rich/btn_consume_11_medkit.png}{C=#FF6D5A} 2");
  EXPECT_EQ(window->root->At("progress_bar")->getContentSize().width, 140);
  EXPECT_TRUE(ListIn(window->root->At("slider_treatment"))->ShowRow(1)->isVisible());  // also of an unknown hero
  Tap("btn", "2");                                                                     // too few kits
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_slg_heal_desc_4"});
  Tap("btn", "1");
  // The second tap must not pay again while the first request is under way.
  Tap("btn", "1");
  Settle();
  const auto sent = server.Sent<SLGTreatmentRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_TRUE(sent[0].diamond);
  EXPECT_EQ(sent[0].troopId, 2);
  EXPECT_EQ(sent[0].bid, 0);
  EXPECT_EQ(sent[0].count, 3);
  EXPECT_FALSE(IsOpen("slg_healing"));
  EXPECT_EQ(Messages().back(), "loc_slg_heal_desc_5");
}

TEST_F(TroopHealingTest, ASecondWindowKnowsOfTheFirstOnesPayment) {
  OpenIt();
  Tap("btn", "1");
  // The window goes before its reply is handled, so the payment must be remembered outside it.
  Close("slg_healing");
  OpenIt();
  Settle();
  EXPECT_FALSE(IsOpen("slg_healing"));
  EXPECT_EQ(server.Sent<SLGTreatmentRequest>().size(), 1u);
}

TEST_F(TroopHealingTest, AnEndBeyondAllTimesIsNoTrouble) {
  SLGHealEntry wound;
  wound.startAt = host::clocks.serverTime;
  // Seconds turned into milliseconds and added to the start would overflow here.
  wound.duration = std::numeric_limits<std::int64_t>::max();
  Open(SLGHeroHealParam{.treatingHeroes = {wound}, .troopId = 2});
  EXPECT_TRUE(IsOpen("slg_heroheal"));
  const SLGTreating treating{{{1, wound}, {2, wound}}};
  Open(SLGTroopHealParam{MakeRef(SLGTroopData{.troopId = 2, .treating = treating})});
  EXPECT_TRUE(IsOpen("slg_healing"));
}

TEST_F(TroopHealingTest, ItClosesWhenNobodyIsBeingHealed) {
  OpenIt();
  Run(99);
  EXPECT_TRUE(IsOpen("slg_healing"));
  // After 101 seconds hero 1 is done too, and hero 3, who hasn't begun, doesn't keep the window
  // open.
  Run(2);
  EXPECT_FALSE(IsOpen("slg_healing"));
  Open(SLGTroopHealParam{MakeRef<SLGTroopData>()});
  EXPECT_FALSE(IsOpen("slg_healing"));
}

}  // namespace
