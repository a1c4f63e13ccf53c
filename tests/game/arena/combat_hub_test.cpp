/*
 * Checks the list of arena modes: which cards are shown, in which order, and what each says about
 * its opening. The fixture sets the unlock table, the player's level and the zone's day, and the
 * tests then move the server clock or the day and read the cards again. Time matters twice, for
 * the countdown to a mode's opening and for the weekly settlement of the maze. The last tests
 * cover the sample rewards and the guides that point at a card.
 */
#include "game/arena/windows/window_460_arena.h"
#include "game/common/events.h"
#include "game/guide/guide.h"
#include "game/player/data_player.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

// Midnight UTC at the start of a Monday, where one maze week ends and the next begins.
constexpr std::int64_t kMonday = 1'767'571'200'000;  // ms

class CombatHubTest : public GameTest {
 protected:
  CombatHubTest() {
    // Cards follow zb_order, so function 7 comes before 28 though its row is later. With unlock 1
    // the unlock_para is a player level, with 2 it is a day of the zone.
    Config("ct_function_unlock",
           "ID,open,unlock,unlock_para,zb_order,show_reward\n"
           "28,1,1,7,2,\"1,6|3,4007\"\n7,1,2,3,1,\n16,0,1,1,3,\n23,1,1,50,4,\n25,1,1,1,5,\n11,1,1,1,6,");
    for (const char* key : {"loc_maze_unlock_countdown", "loc_maze_label_countdown"}) Text(key, "{0}");
    Text("loc_day", "d");
    DataPlayer.level = 10;
    gPlayerData.zoneDay = 1;
    EnterScene();
  }
  // Looked up anew on each call, because the tests close and reopen the window. Rows count from 0,
  // while the helpers below take cards from 1.
  Ref<GUIScrollSlider> List() { return ListIn(Window("arena")->root->At("slider")); }
  std::string CardText(int card, const std::string& label) { return List()->ShowRow(card - 1)->At(label)->getString(); }
  std::string CardState(int card) { return List()->ShowRow(card - 1)->getCurrentAnimation(); }
};

TEST_F(CombatHubTest, TheModesStandInTheirOrderAndTellWhenTheyOpen) {
  Open("arena");
  ASSERT_EQ(List()->GetRowCount(), 5);  // the hero arena is switched off
  const char* titles[] = {"loc_corps_war", "loc_season", "loc_maze", "loc_armoury_battle", "loc_expedition"};
  // The state "unlocked" belongs to the cards that are still shut: the first waits for day 3, the
  // third for level 50 with the player at 10.
  const char* states[] = {"unlocked", "idle", "unlocked", "idle", "idle"};
  for (int card = 1; card <= 5; ++card) {
    EXPECT_EQ(CardText(card, "title_label"), titles[card - 1]);
    EXPECT_EQ(CardState(card), states[card - 1]) << card;
  }
  EXPECT_EQ(CardText(3, "lock_label"), "loc_function_unlock_player_level");
  // It is day 1 and the mode opens on day 3, so two whole days are left.
  EXPECT_EQ(CardText(1, "lock_label"), "2d 00:00:00");

  // The clock runs the countdown out and the day opens the mode, so both have to move together.
  host::clocks.serverTime += 2 * kDay * kMs;
  gPlayerData.zoneDay = 3;
  Step(2);  // the countdown's end repaints the list
  Settle();
  EXPECT_EQ(CardText(1, "lock_label"), "loc_corps_war_open_tips");
  Tap(List()->ShowRow(0)->At("qianwang_button"));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_corps_war_open_tips"});
}

TEST_F(CombatHubTest, AModeOpensAtMidnight) {
  host::clocks.serverTime = kMonday - 3000;  // the maze's week ends, too
  Step();
  gPlayerData.zoneDay = 2;
  Open("arena");
  EXPECT_EQ(CardText(1, "lock_label"), "00:00:03");
  // The day isn't set by hand here: the card has to change by itself when the clock passes
  // midnight.
  Run(5);
  EXPECT_EQ(CardText(1, "lock_label"), "loc_corps_war_open_tips");
}

TEST_F(CombatHubTest, TheMazeIsSettledInTheLastHourOfTheWeek) {
  const struct {
    std::int64_t before;  // seconds
    // The border is sharp: with 3600 seconds left the card still counts down, with 3599 it is in
    // settlement and its time is hidden.
    const char *state, *stage, *time;
  } cases[] = {{3600, "unlocked", "", "01:00:00"}, {3599, "truce", "loc_seasons_settlement_button", ""}};
  for (const auto& [before, state, stage, time] : cases) {
    host::clocks.serverTime = kMonday - before * 1000;
    Open("arena");
    EXPECT_EQ(CardState(3), state);
    EXPECT_EQ(CardText(3, "stage_label"), stage);
    EXPECT_EQ(List()->ShowRow(2)->At("time_label")->isVisible(), *time != 0);
    if (*time) EXPECT_NE(CardText(3, "time_label").find(time), std::string::npos) << CardText(3, "time_label");
    Close("arena");
  }
}

TEST_F(CombatHubTest, SampleRewardsOpenTheirTips) {
  Config("ct_hero", "id,hero_id,quality\n4007,4007,5");
  Open("arena");
  Settle();
  const auto samples = ListIn(List()->ShowRow(1)->At("reward_area"));
  ASSERT_EQ(samples->GetRowCount(), 2);
  // The season's show_reward is "1,6|3,4007", so the second sample is hero 4007, who needs the row
  // in ct_hero above.
  EXPECT_EQ(samples->GetItem(1)->getSkin(), "hero");
  Tap(samples->GetItem(1)->At("item_hero/btn"));
  EXPECT_TRUE(IsOpen("floating_window"));
}

TEST_F(CombatHubTest, GuidesPointAtACard) {
  event_trigger_action_focus_ui_node focus;
  focus.m_windowId = 460;
  focus.m_nodePathName = "expedition";
  const auto countFocused = [&] { return CountPosted(EVENT_TYPE::e_event_trigger_layer_focus_button); };

  Open(ArenaHubParam{5});
  // GetItem doesn't scroll as ShowRow does, so the fifth card must already have been brought into
  // view by the parameter.
  EXPECT_TRUE(List()->GetItem(4));
  Run(1);
  EXPECT_EQ(countFocused(), 1);  // the card that was asked for
  PostEvent(focus.Make());
  EXPECT_EQ(countFocused(), 2);
  EXPECT_FALSE(IsOpen("guide_arrow"));
  Close("arena");

  Forget();
  SetIsTriggerGuide(true);
  SetTriggerGuideFunctionId(FUNC_UNLOCK_TYPE::maze);
  Open(ArenaHubParam{1});
  PostEvent(focus.Make());  // the function's own guide comes first
  Run(1);
  EXPECT_EQ(countFocused(), 0);
  ASSERT_TRUE(IsOpen("guide_arrow"));
  // Row 2 is the maze. The tap ends the guide even though the player's level is too low for the
  // mode.
  Tap(List()->GetItem(2)->At("qianwang_button"));
  EXPECT_FALSE(GetIsTriggerGuide());
}

}  // namespace
