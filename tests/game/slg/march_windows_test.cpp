// The windows that call a march back and speed it up, the alarm, and the tip of an invasion.
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/items/items.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/tips/window_644_slg_invade_march_tip.h"
#include "game/slg/windows/window_630_slg_march_retreat.h"
#include "host/clock.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

// Gives each test one march under id 1 that is halfway to its target, and prices for one recall
// item and two speed-up items.
class MarchWindowTest : public GameTest {
 protected:
  void SetUp() override {
    Config("ct_item",
           "ID,item_price,item_type\n180140005,50,march_speedup\n180140006,100,march_speedup\n180140007,30,recall");
    EnterScene();
    march = MakeRef<SLGMarchData>();
    march->id = 1;
    march->state = SLGTroopState::marching;
    march->line = {{0, 0}, {3, 4}};  // 2500 units
    // 1000 units were covered before this walk, and 25 a second for 60 seconds add the missing
    // 1500. Ten seconds in, the march stands at 1250 of 2500.
    march->walking = SLGWalking{.passed = 1000, .speed = 25, .timing = {host::clocks.serverTime - 10'000, 60}};
    gSLGData.march[1] = march;
  }
  // Posts no event, so that windows still show what they painted last.
  static void Own(std::int64_t itemId, std::int64_t count) {
    // ModifyItemNum takes a difference, not a total, and is left out when the count is right
    // already.
    if (count != GetItemNum(itemId)) ModifyItemNum(itemId, count - GetItemNum(itemId), false);
  }

  // The same object as in gSLGData.march, so a change made here is what the windows read.
  Ref<SLGMarchData> march;
};

TEST_F(MarchWindowTest, ARecallCostsAnItemOrDiamonds) {
  struct Case {
    std::int64_t items, diamonds;
    bool isSent, isShort;
  };
  // A recall item is enough without any diamonds. Without one the price is 30: exactly 30 will do,
  // 29 sends nothing, and the window closes all the same.
  for (const auto& [items, diamonds, isSent, isShort] :
       {Case{1, 0, true, false}, {0, 30, true, false}, {0, 29, false, true}}) {
    // The count below is for one round, so requests of the rounds before must not remain.
    Forget();
    Own(180140007, items);
    DataPlayer.diamond = diamonds;
    Open("slg_march_retreat", SLGSelectMarchParam{march});
    Tap("buy");
    Settle();
    EXPECT_FALSE(IsOpen("slg_march_retreat"));
    EXPECT_EQ(server.Sent<SLGRetreatRequest>().size(), isSent ? 1u : 0u);
  }
}

TEST_F(MarchWindowTest, NobodyPaysAPriceThatHeHasNotSeen) {
  Own(180140007, 1);
  DataPlayer.diamond = 100;
  const auto window = Open("slg_march_retreat", SLGSelectMarchParam{march});
  // The window was painted while an item was there, and its button goes on offering that item.
  ModifyItemNum(180140007, -1);  // used elsewhere
  EXPECT_EQ(GetButtonLabel(ButtonAt(window->root, "buy"))->getString(), "loc_bag_use");
  Tap("buy");
  // The first tap finds another price than the one on show, so it only repaints the button with
  // the 30 diamonds. The second tap agrees to that price and sends the request.
  EXPECT_TRUE(server.Sent<SLGRetreatRequest>().empty());
  EXPECT_NE(GetButtonLabel(ButtonAt(window->root, "buy"))->getString().find("30"), std::string::npos);
  Tap("buy");
  EXPECT_EQ(server.Sent<SLGRetreatRequest>().size(), 1u);
}

TEST_F(MarchWindowTest, TheSpeedUpWindowFollowsItsMarch) {
  server.On<SLGSpeedRequest>([](const SLGSpeedRequest&) { return SLGSpeedReply{.success = true}; });
  Own(180140005, 1);
  // Just the price of the second item, of which the player owns none.
  DataPlayer.diamond = 100;
  const auto window = Open("slg_march_speed", SLGSelectMarchParam{march});
  Step();
  const auto width = [&] { return window->root->At("progress_bar")->getContentSize().width; };
  EXPECT_EQ(LabelOf(window, "time_label"), "00:00:50");
  // The bar shows the way and not the time: 1250 of 2500 units are half, whereas 10 of 60 seconds
  // would be a sixth.
  EXPECT_EQ(width(), 160);
  Tap("btn", "1");
  Settle();
  EXPECT_NE(GetButtonLabel(ButtonAt(window->root, "btn", "1"))->getString(), "loc_bag_use");  // it was the last one
  Tap("btn", "2");
  Settle();
  const auto sent = server.Sent<SLGSpeedRequest>();
  ASSERT_EQ(sent.size(), 2u);
  EXPECT_FALSE(sent[0].useDiamond);
  EXPECT_TRUE(sent[1].useDiamond);
  EXPECT_EQ(sent[1].itemId, 180140006);

  const auto next = MakeRef<SLGMarchData>(*march);
  // This walk has just begun and names no way covered before, so a bar drawn from it alone would
  // fall back.
  next->walking = SLGWalking{.speed = 10, .timing = {host::clocks.serverTime, 3}};
  UpdateSLGMarch({next}, false);
  PostEvent(EVENT_TYPE::e_event_type_slg_update_march);
  Step();
  EXPECT_GE(width(), 160);  // never back
  // At most three seconds are left. The tap sends nothing, yet the window stays until the march
  // arrives.
  Tap("btn", "1");
  EXPECT_EQ(server.Sent<SLGSpeedRequest>().size(), 2u);  // too late
  EXPECT_TRUE(IsOpen("slg_march_speed"));
  Run(5);
  EXPECT_FALSE(IsOpen("slg_march_speed"));
}

TEST_F(MarchWindowTest, BothCloseWithTheirMarch) {
  Open("slg_march_retreat", SLGSelectMarchParam{march});
  Open("slg_march_speed", SLGSelectMarchParam{march});
  // The event names no march; the windows look for their own id in this list, so the removal of
  // march 2 leaves both open.
  gSLGData.marchRemoved = {2};
  PostEvent(EVENT_TYPE::e_event_type_slg_remove_march);
  EXPECT_TRUE(IsOpen("slg_march_retreat"));
  EXPECT_TRUE(IsOpen("slg_march_speed"));
  gSLGData.marchRemoved = {1};
  PostEvent(EVENT_TYPE::e_event_type_slg_remove_march);
  EXPECT_FALSE(IsOpen("slg_march_retreat"));
  EXPECT_FALSE(IsOpen("slg_march_speed"));
  // Without a march there is nothing to show, and the window doesn't stay open.
  Open("slg_march_speed", SLGSelectMarchParam{});
  EXPECT_FALSE(IsOpen("slg_march_speed"));
}

TEST_F(MarchWindowTest, AnAlarmLastsAndALostBattleShowsInBetween) {
  // The mark of a lost battle lasts one second here, so a run of 1.5 seconds outlasts it.
  Layout(R"({"slg_battle_settle_accounts_mask.ani": {"animations": {"fail": 1}}})");
  OpenWarningTipsView(SLGWarning::kAttack, true);
  EXPECT_EQ(Window("slg_fail_mask")->root->getSkin(), "red");
  OpenWarningTipsView(SLGWarning::kBattleLost, true);
  EXPECT_EQ(Window("slg_fail_mask")->root->getFile(), "slg_battle_settle_accounts_mask.ani");
  // This alarm comes while the mark is on show and has to wait. When the mark is over, the window
  // returns in blue, for the latest alarm and not for the red one before.
  OpenWarningTipsView(SLGWarning::kReinforce, true);
  Run(1.5);
  ASSERT_TRUE(IsOpen("slg_fail_mask"));
  EXPECT_EQ(Window("slg_fail_mask")->root->getSkin(), "blue");
  Run(3);
  EXPECT_TRUE(IsOpen("slg_fail_mask"));
  // An alarm has no end of its own; this call ends it. A lost battle without an alarm behind it
  // then closes the window after its mark.
  OpenWarningTipsView(SLGWarning::kNone);
  EXPECT_FALSE(IsOpen("slg_fail_mask"));
  OpenWarningTipsView(SLGWarning::kBattleLost, true);
  Run(1.5);
  EXPECT_FALSE(IsOpen("slg_fail_mask"));
}

TEST_F(MarchWindowTest, TheTipOfAnInvasionTellsWhoComes) {
  Config("ct_slg_invasion_wave", "id,monster_id,score\n1,3,50");
  Config("ct_slg_monster_assemble", "id,name,level,power,ui_model\n3,invader,12,7000,invader.png");
  UpdateSLGPlayer({MakeRef(PlayerSimpleRecord{.playerId = 8, .name = "Anna"})});
  // The sender of an invasion is a wave: wave 1 leads to monster 3 with its power of 7000 and
  // brings the score of 50. The name comes from the record of player 8, the target.
  march->senderId = 1;
  march->city = SLGTarget{.pid = 8};
  const auto tip = Open(SLGInvadeTipParam{march, {300, 150}});
  EXPECT_EQ(LabelOf(tip, "fighting_label2"), "7000");
  EXPECT_EQ(LabelOf(tip, "target_label2"), "Anna");
  EXPECT_EQ(LabelOf(tip, "integral_label2"), "50");
  Run(1);
  Tap("jijie");
  EXPECT_TRUE(IsOpen("slg_invade_march_tip"));
  ASSERT_TRUE(gSLGData.jumpTileParam);
  // The map is sent to the end of the route, and the tip stays open meanwhile.
  EXPECT_EQ(gSLGData.jumpTileParam->tileX, 3);
  EXPECT_EQ(gSLGData.jumpTileParam->tileY, 4);
  EXPECT_NE(LabelOf(tip, "time_label"), "");
  march->senderId = 99;  // a wave that config doesn't know
  march->walking.reset();
  // The labels are read through the first handle, so opening the tip again has to empty what the
  // first march wrote into it.
  Open(SLGInvadeTipParam{march, {300, 150}});
  EXPECT_EQ(LabelOf(tip, "fighting_label2"), "");
  EXPECT_EQ(LabelOf(tip, "time_label"), "");
  // The touch closes the tip but isn't swallowed by it.
  EXPECT_EQ(host::TouchPoint({1, 1}), 0) << "a touch beside it goes on";
  EXPECT_FALSE(IsOpen("slg_invade_march_tip"));
}

}  // namespace
