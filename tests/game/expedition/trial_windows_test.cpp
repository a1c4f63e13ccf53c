/*
 * Drives the windows of the expedition trials with small tables and a scripted server, from the
 * entrance with its three lands over a trial's map to star rewards and sweeps. The fixture loads
 * the tables, sets the clock to a day on which the heroes' trial is open and enters a scene. Clear
 * then puts a pass into gExpeditionData, from which the windows take their state; a test that
 * keeps the returned reference can change stars, claims or sweeps under an open window. Answers of
 * the server arrive with Settle, so a check before it sees the state while a request is still
 * under way.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/expedition/expedition_messages.h"
#include "game/expedition/windows/window_481_expedition_chapter.h"
#include "game/guide/jump_func.h"
#include "game/items/award.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/rank/data_rank.h"
#include "game/rank/rank_messages.h"
#include "host/ui/window.h"
#include "tests/fixture.h"

namespace {

constexpr int kHero = ExpeditionType::hero, kSoldier = ExpeditionType::soldier;
// Thursday is day 4 in open_time: the heroes' "4,5" includes it, while the soldiers' 3 is the day
// before.
constexpr std::int64_t kThursday = 1'767'225'600'000;  // 1 January 2026

// Twelve levels, 1 to 12, of which the last comes first in the table.
struct TrialWindowsTest : GameTest {
  TrialWindowsTest() {
    Config("ct_item", "ID,item_quality\n1001,1\n1002,2");
    Config("ct_expedition", "id,name,open_time,max\n1,heroes,\"4,5\",12\n2,soldiers,3,12\n3,defence,4,4");
    // Level i pays i of item 1001 and one of item 1002 for a sweep, so an amount tells which level
    // was swept. Level 4 alone has a show_reward, and 2001 is the single level of the soldiers'
    // trial.
    std::string levels = "id,type,order,level_name,skin,show_reward,sweep_item_reward\n1012,1,12,level,fort,0,\n";
    for (int i = 1; i <= 11; ++i) {
      levels += std::to_string(1000 + i) + ",1," + std::to_string(i) + ",level,fort," + (i == 4 ? "1002" : "0") +
                ",\"1001," + std::to_string(i) + "|1002,1\"\n";
    }
    Config("ct_expedition_information", levels + "2001,2,1,level,fort,0,");
    // The stars stand in the order 15, 5, 10, so a window that announces or lists rewards by their
    // stars can't lean on the order of the table. Row 4 belongs to the soldiers and must not turn
    // up among the heroes' rewards.
    Config("ct_expedition_star_reward",
           "id,type,star,item_reward,res_reward\n3,1,15,\"1001,3\",\n1,1,5,\"1001,1\",\n"
           "2,1,10,\"1002,2|1001,1\",\"1,500\"\n4,2,3,,");
    host::clocks.serverTime = kThursday;
    EnterScene();
  }

  // Clears levels with the same number of stars each.
  static Ref<ExpeditionPassRecord> Clear(int levels, int stars = 1) {
    // A new pass replaces the one before, so claims and sweeps set after an earlier call are gone.
    // With one star each, the number of levels is also the number of stars.
    const auto pass = MakeRef(ExpeditionPassRecord{.type = kHero});
    for (int i = 1; i <= levels; ++i) pass->star[1000 + i] = stars;
    gExpeditionData.passData[kHero] = pass;
    return pass;
  }
  Ref<WindowBase> OpenTrial(int type = kHero) { return Open("expedition_chapter", ExpeditionTrialParam{type}); }
  Ref<GUIScrollSlider> Map() const { return ListIn(Window("expedition_chapter")->root->At("map_area")); }
  // Places count from 1 and a row of the map holds five stations: place 7 is row (7 - 1) / 5 = 1
  // and station (7 - 1) % 5 + 1 = 2.
  Ref<Node> Station(int place) const {
    return Map()->ShowRow((place - 1) / 5)->At("map/station" + std::to_string((place - 1) % 5 + 1));
  }
  void TapStation(int place) { Tap(Station(place)); }
  void TapIn(WindowKey window, const std::string& part) { Tap(Window(window)->root->At(part)); }
};

// ---- The entrance ----

TEST_F(TrialWindowsTest, TrialsOpenOnTheirDays) {
  // Three stars don't reach the first reward at 5, so it is the sweep left over that can put the
  // red dot on land1.
  Clear(3)->sweep = 1;
  gRankRedListById[10011] = {1};
  const auto window = Open("expedition_main");
  const struct {
    const char *land, *skin, *note, *button;
    bool isRed;
  } trials[] = {{"land1", "land1_open", "loc_expedition_open", "blue_xc1", true},
                {"land2", "land2_unopened", "loc_expedition_open", "grey_xc1", false},
                {"land3", "land3_unopened", "loc_unavailable", "grey_xc1", false}};
  // The third trial has today in its open_time, too, and is still expected to be unavailable
  // rather than open.
  for (const auto& [name, skin, note, button, isRed] : trials) {
    const auto land = window->root->At(name);
    EXPECT_EQ(land->getSkin(), skin);
    EXPECT_EQ(land->At("open_label")->getString(), note);
    EXPECT_EQ(land->At("goto_btn")->getSkin(), button);
    EXPECT_EQ(land->At("goto_btn/reddot")->isVisible(), isRed);
  }
  EXPECT_TRUE(window->root->At("right_top/rank_btn/reddot")->isVisible());

  // A closed land answers a tap with the same text that its label shows, and opens nothing.
  TapIn("expedition_main", "land2/goto_btn");
  TapIn("expedition_main", "land3/goto_btn");
  EXPECT_FALSE(IsOpen("expedition_chapter"));
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_expedition_open", "loc_unavailable"}));

  host::clocks.serverTime -= 86'400'000;  // the soldiers' day
  // The event makes the open window redraw its lands. The day is now 3, which is in the soldiers'
  // row and not in the heroes'.
  PostEvent(EVENT_TYPE::e_event_type_span_day_time_stamp);
  EXPECT_EQ(window->root->At("land1")->getSkin(), "land1_unopened");
  EXPECT_EQ(window->root->At("land2")->getSkin(), "land2_open");
  TapIn("expedition_main", "land2/goto_btn");
  EXPECT_TRUE(IsOpen("expedition_chapter"));
  // Going in through a land records the type of the trial, which the event after a fight needs to
  // open the right one again.
  EXPECT_EQ(gExpeditionData.curExpeditionType, kSoldier);
}

TEST_F(TrialWindowsTest, ASecondAnswerDoesNotCoverTheTrial) {
  // Both requests are out before an answer comes. The first opens the trial from its callback, and
  // the answer to the second must leave window 481 on top. A request made once the trial is open
  // does bring 480 to the front.
  Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::expedition) + ",1,1");
  server.Reply<ExpeditionRequest>({});
  const auto getTop = [] { return WindowManager.GetCurrentWindowManager().GetTopWindow()->GetWindowId(); };
  RequestOpenExpedition([this] { OpenTrial(); });
  RequestOpenExpedition();  // a second tap on the combat hub
  Settle();
  EXPECT_EQ(getTop(), 481);
  RequestOpenExpedition();  // a jump from a window above it
  Settle();
  EXPECT_EQ(getTop(), 480);
}

TEST_F(TrialWindowsTest, AJumpOfTheTablesOpensItsTrial) {
  Clear(3);
  // ui_para gives a field of the window's parameter and its value. The map has rows only if type 1
  // gets through to the trial.
  Config("ct_jump", "id,function_id,activity_id,scene_id,ui_id,ui_para\n1,-1,-1,-1,481,\"expeditionType,1\"");
  JumpToManager(1);
  ASSERT_TRUE(IsOpen("expedition_chapter"));
  EXPECT_GT(Map()->GetRowCount(), 0);
}

TEST_F(TrialWindowsTest, AfterAFightTheNextLevelIsOfferedOnce) {
  Clear(2);
  Open("expedition_main");
  Run(1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_enter_expedition_main_ui), 1);
  PostEvent(EVENT_TYPE::e_event_type_expedition_chapter_window);
  EXPECT_FALSE(IsOpen("expedition_chapter"));  // no trial was opened before
  gExpeditionData.curExpeditionType = kHero;
  // Two levels are cleared, so 1003 is the next one that can be fought.
  gExpeditionData.nextAttackLevelId = 1003;
  // The trial opens with or without the wish; the wish decides whether the attack window follows.
  // That window comes a moment later, hence the checks before and after Run(0.1).
  for (const bool isWished : {false, true}) {
    gExpeditionData.isOpenNextArraying = isWished;
    PostEvent(EVENT_TYPE::e_event_type_expedition_chapter_window);
    EXPECT_TRUE(IsOpen("expedition_chapter"));
    EXPECT_FALSE(IsOpen("expedition_attack"));
    Run(0.1);
    EXPECT_EQ(IsOpen("expedition_attack"), isWished);
  }
  Close("expedition_attack");
  // Opening the trial once more brings no attack window, since the wish was used up when it was
  // granted.
  OpenTrial();
  Run(0.1);
  EXPECT_FALSE(IsOpen("expedition_attack"));

  gExpeditionData.isOpenNextArraying = true;  // the wish is left over from another trial
  // Level 2001 is the soldiers', but the trial opened here is the heroes'. A level is offered only
  // in the trial it belongs to.
  gExpeditionData.nextAttackLevelId = 2001;
  OpenTrial();
  Run(0.1);
  EXPECT_FALSE(IsOpen("expedition_attack"));
}

// ---- The map ----

TEST_F(TrialWindowsTest, TheMapShowsSomeLevelsAhead) {
  const struct {
    double width;
    int cleared, segments, lastStations;
  } cases[] = {{669, 0, 1, 5}, {1000, 0, 2, 2}, {669, 8, 2, 5}, {669, 11, 3, 2}, {669, 12, 3, 2}};
  // On a screen 669 wide, eight cleared levels give two segments with five stations in the last,
  // 10 in all; eleven give 5 + 5 + 2 = 12, the whole trial. A wider screen shows more ahead: with
  // nothing cleared, 5 + 2 = 7 stations at 1000 instead of 5.
  for (const auto& [width, cleared, segments, lastStations] : cases) {
    SCOPED_TRACE(testing::Message() << width << " wide, " << cleared << " cleared");
    host::screen.size.width = width;
    Clear(cleared);
    // The window of the case before has to go, so that the map is laid out anew for this width and
    // pass.
    Close("expedition_chapter");
    OpenTrial();
    EXPECT_EQ(Map()->GetRowCount(), segments);
    EXPECT_EQ(Map()->getContentSize().width, width);
    // From five cleared levels on, a map with more than one segment opens further along and row 0
    // isn't built. This has to be asked before ShowRow below moves the map.
    EXPECT_EQ(static_cast<bool>(Map()->GetItem(0)), cleared < 5 || segments == 1);
    const auto last = Map()->ShowRow(segments - 1)->At("map");
    EXPECT_TRUE(last->At("station" + std::to_string(lastStations))->isVisible());
    if (lastStations < 5) EXPECT_FALSE(last->At("station" + std::to_string(lastStations + 1))->isVisible());
    EXPECT_FALSE(last->At("line" + std::to_string(lastStations + 1))->isVisible());
    // A segment that ends early is moved by 334.5 - 158.5 = 176, on the wide screen as well; a
    // full one stays at 0.
    EXPECT_EQ(last->getPosition().x, lastStations == 5 ? 0 : 669 / 2.0 - 317 / 2.0);
  }
}

TEST_F(TrialWindowsTest, TheRoadIsGreenAsFarAsThePlayerHasCome) {
  Clear(5);
  OpenTrial();
  const auto getLine = [this](int segment, int line) {
    return Map()->ShowRow(segment)->At("map/line" + std::to_string(line));
  };
  EXPECT_FALSE(getLine(0, 1)->isVisible());
  EXPECT_EQ(getLine(0, 5)->getCurrentAnimation(), "green5");
  EXPECT_EQ(getLine(0, 6)->getCurrentAnimation(), "green6");
  EXPECT_TRUE(getLine(1, 1)->isVisible());
  EXPECT_EQ(getLine(1, 1)->getCurrentAnimation(), "green1");
  EXPECT_EQ(getLine(1, 2)->getCurrentAnimation(), "white2");
}

TEST_F(TrialWindowsTest, StationsTellWhatWasReached) {
  const auto pass = Clear(2, 3);
  // A level with all three stars gets the grey building; one with two stars keeps the plain skin.
  pass->star[1002] = 2;
  OpenTrial();
  EXPECT_EQ(Station(1)->At("build")->getSkin(), "fort_grey");
  EXPECT_EQ(Station(1)->At("star_anim")->getSkin(), "star3");
  EXPECT_EQ(Station(2)->At("build")->getSkin(), "fort");
  EXPECT_EQ(Station(2)->At("star_anim")->getSkin(), "star2");
  EXPECT_FALSE(Station(3)->At("star_anim")->isVisible());
  EXPECT_EQ(Station(3)->At("name_label")->getString(), "level");
  // The reward icon goes by show_reward, which is 0 for level 3 and item 1002 for level 4. It is
  // visible although level 4 can't be fought yet.
  EXPECT_FALSE(Station(3)->At("prop_anim")->isVisible());
  EXPECT_TRUE(Station(4)->At("prop_anim")->isVisible());
  Tap(Station(4)->At("prop_anim"));
  EXPECT_TRUE(IsOpen("floating_window"));
}

TEST_F(TrialWindowsTest, ALevelIsAttackedOrLookedUp) {
  // Three cleared levels make level 4 the next one, so level 5 is still locked and a tap on it
  // yields just a message.
  Clear(3, 3);
  OpenTrial();
  TapStation(5);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_expedition_previous_complete_tips"});
  EXPECT_FALSE(IsOpen("floating_window"));
  TapStation(4);
  ASSERT_TRUE(IsOpen("floating_window"));
  TapIn("floating_window", "attack_btn");
  EXPECT_TRUE(IsOpen("expedition_attack"));
  EXPECT_FALSE(IsOpen("floating_window"));
  Close("expedition_attack");

  TapStation(1);  // a cleared one can be fought again
  TapIn("floating_window", "record_btn");
  // The small window closes with the tap, while the record window waits for the answer of the
  // server.
  EXPECT_FALSE(IsOpen("floating_window"));
  Settle();
  EXPECT_EQ(server.Sent<ExpeditionRecordRequest>().at(0).cfgId, 1001);
  EXPECT_TRUE(IsOpen("expedition_record"));

  Close("expedition_record");
  TapStation(1);
  TapIn("floating_window", "record_btn");
  // The trial closes while the answer is still under way. An answer that comes too late must not
  // open a window over whatever the player has gone on to.
  Close("expedition_chapter");
  Settle();
  EXPECT_FALSE(IsOpen("expedition_record"));  // the player has gone
}

// ---- What stands around the map ----

TEST_F(TrialWindowsTest, TheNextStarRewardIsAnnounced) {
  const struct {
    int levels;
    std::vector<std::int64_t> claimed;
    const char *text, *count;
    double bar;
    bool isRed;
  } cases[] = {{2, {}, "loc_expedition_star_lack", "2/5", 138 * 0.4, false},
               {6, {}, "loc_expedition_star_receive", "6/5", 138, true},
               {11, {5}, "loc_expedition_star_receive", "11/10", 138, true},
               {11, {5, 10}, "loc_expedition_star_lack", "11/15", 138 * 11 / 15.0, false},
               {12, std::vector<std::int64_t>(12, 5), "loc_expedition_receive_all", "12/15", 138, true}};
  // In the first four cases the lowest unclaimed reward is announced. The bar is 138 wide when
  // full: 2 of 5 stars give 138 * 0.4 = 55.2 and 11 of 15 give 101.2, while 6 of 5 stops at 138.
  for (const auto& [levels, claimed, text, count, bar, isRed] : cases) {
    SCOPED_TRACE(count);
    Clear(levels)->claimed = claimed;
    const auto box = OpenTrial()->root->At("left_bottom/star_anim");
    EXPECT_EQ(box->At("desc_label")->getString(), text);
    EXPECT_EQ(box->At("number_label")->getString(), count);
    EXPECT_NEAR(box->At("bar")->getContentSize().width, bar, 0.01);
    EXPECT_EQ(box->At("prop_anim/reddot")->isVisible(), isRed);
  }
  // Eight levels with two stars each make 16, which is past the highest reward at 15, and all
  // three rewards are claimed.
  Clear(8, 2)->claimed = {5, 10, 15};  // there are fewer rewards than levels
  EXPECT_EQ(LabelOf(OpenTrial(), "left_bottom/star_anim/desc_label"), "loc_expedition_receive_all");
}

TEST_F(TrialWindowsTest, TheBestPlayerAndHisLeaderboard) {
  const auto pass = Clear(0);
  // List 10009 lights the dot in the heroes' trial. The soldiers' trial asks for 10010, as the
  // request at the end shows.
  gRankRedListById[10009] = {1};
  const auto window = OpenTrial();
  const auto head = window->root->At("right_top/player_head_anim");
  EXPECT_EQ(head->getSkin(), "empty");
  EXPECT_EQ(LabelOf(window, "right_top/name_label"), "loc_commander_battle_nobody");
  EXPECT_TRUE(head->At("reddot")->isVisible());
  pass->top1 = MakeRef(PlayerCardRecord{MakeRef(PlayerSimpleRecord{.name = "Ben", .headIcon = {101}})});
  gRankRedListById.clear();
  // The best player was put into the pass under the open window; this event makes it read the
  // head, the name and the red dot again.
  PostEvent(EVENT_TYPE::e_event_type_rank_reward_red_point);
  EXPECT_EQ(head->getSkin(), "ordinary");
  EXPECT_EQ(LabelOf(window, "right_top/name_label"), "Ben");
  EXPECT_FALSE(head->At("reddot")->isVisible());
  OpenTrial(kSoldier);
  TapIn("expedition_chapter", "right_top/player_head_anim");
  EXPECT_EQ(server.Sent<RankRequest>().at(0).rankCfgId, 10010);
}

// ---- Star rewards ----

struct StarRewardTest : TrialWindowsTest {
  // Twelve stars with 5 claimed give one reward in each state: 5 is claimed, 10 can be claimed and
  // 15 isn't reached. The tap needs the trial open, as the star box is part of it.
  StarRewardTest() {
    Clear(12)->claimed = {5};
    OpenTrial();
    TapIn("expedition_chapter", "left_bottom/star_anim");
  }
  Ref<GUIScrollSlider> Rows() const { return ListIn(Window("expedition_star_reward")->root->At("slider")); }
  // Joins the skin of each row with its title, so that one comparison covers order, state and
  // stars. The skin ordinary means claimable, unlocked not yet reached, and receive already
  // claimed.
  std::vector<std::string> Titles() const {
    std::vector<std::string> titles;
    for (int i = 0; i < Rows()->GetRowCount(); ++i) {
      titles.push_back(Rows()->ShowRow(i)->getSkin() + Rows()->ShowRow(i)->At("title_label")->getString());
    }
    return titles;
  }
};

TEST_F(StarRewardTest, WhatCanBeClaimedComesFirst) {
  EXPECT_EQ(Titles(),
            (std::vector<std::string>{
                "ordinaryloc_expedition_star_total{C=#2f8e10}(12/10)", "unlockedloc_expedition_star_total(12/15)",
                "receiveloc_expedition_star_total{C=#2f8e10}(12/5)"}));
  EXPECT_EQ(ListIn(Rows()->ShowRow(0)->At("slider"))->GetRowCount(), 3);  // two items and a resource
  EXPECT_EQ(ListIn(Rows()->ShowRow(1)->At("slider"))->GetRowCount(), 1);

  server.Reply<ExpeditionStarRewardRequest>({MakeRef(Award{.items = {{1002, 2}}})});
  TapIn("expedition_star_reward", "claim_all_btn");
  TapIn("expedition_star_reward", "claim_all_btn");  // impatient
  Settle();
  const auto sent = server.Sent<ExpeditionStarRewardRequest>();
  ASSERT_EQ(sent.size(), 1u);
  // Star 0 asks for everything that can be claimed; a single row sends its own number of stars
  // instead.
  EXPECT_EQ(sent[0].star, 0);
  EXPECT_TRUE(IsOpen("custom_reward"));
  Close("custom_reward");
  // The claimed 10 joins 5 at the end, lower stars first, and 15 moves up to the front.
  EXPECT_EQ(Titles(),
            (std::vector<std::string>{
                "unlockedloc_expedition_star_total(12/15)", "receiveloc_expedition_star_total{C=#2f8e10}(12/5)",
                "receiveloc_expedition_star_total{C=#2f8e10}(12/10)"}));
  EXPECT_FALSE(Window("expedition_chapter")->root->At("left_bottom/star_anim/prop_anim/reddot")->isVisible());
  // Nothing can be claimed now, as 15 needs three more stars. The button gives a message and the
  // number of requests stays at 1.
  TapIn("expedition_star_reward", "claim_all_btn");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_claim_all_no_reward_tips"});
  EXPECT_EQ(server.CountSent<ExpeditionStarRewardRequest>(), 1);
  Tap(Rows()->ShowRow(0)->At("claim_btn"));  // back to the levels
  EXPECT_FALSE(IsOpen("expedition_star_reward"));
}

TEST_F(StarRewardTest, ARewardIsClaimedThoughTheWindowCloses) {
  server.Reply<ExpeditionStarRewardRequest>({MakeRef(Award{.items = {{1002, 2}}})});
  // Each round taps before any answer has come. The window opened the second time still offers the
  // row, yet its tap must not send again, so a pending claim has to be remembered outside the
  // window.
  for (int opening = 1; opening <= 2; ++opening) {
    Tap(Rows()->ShowRow(0)->At("claim_btn"));
    Close("expedition_star_reward");
    TapIn("expedition_chapter", "left_bottom/star_anim");
  }
  Settle();
  const auto sent = server.Sent<ExpeditionStarRewardRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].star, 10);
  EXPECT_TRUE(GetExpeditiontStarRewardIsClaimed(kHero, 10));
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(Rows()->ShowRow(0)->getSkin(), "unlocked");  // the new window knows it, too
}

TEST_F(StarRewardTest, TwoRewardsCanBeClaimedAtOnce) {
  // Sixteen stars reach both 10 and 15, and the new pass has no claims. Pending claims are kept
  // apart by reward: 10 and 15 both go out, the repeated 15 doesn't.
  Clear(16);
  for (const int star : {10, 15, 15}) RequestExpeditionStarReward(kHero, star, {});
  Settle();
  EXPECT_EQ(server.CountSent<ExpeditionStarRewardRequest>(), 2);
}

TEST_F(StarRewardTest, ARefusedClaimCanBeRepeated) {
  // A refusal has to end the pending state, or the next tap would count as a repeat and send
  // nothing.
  server.Refuse<ExpeditionStarRewardRequest>(1);
  Tap(Rows()->ShowRow(0)->At("claim_btn"));
  Settle();
  server.Reply<ExpeditionStarRewardRequest>({MakeRef<Award>()});
  Tap(Rows()->ShowRow(0)->At("claim_btn"));
  Settle();
  EXPECT_EQ(server.CountSent<ExpeditionStarRewardRequest>(), 2);
  EXPECT_FALSE(IsOpen("custom_reward"));  // it held nothing
  EXPECT_EQ(Rows()->ShowRow(0)->getSkin(), "unlocked");
}

// ---- Sweeps ----

TEST_F(TrialWindowsTest, SweepsRepeatTheLastLevel) {
  const auto pass = Clear(0);
  pass->sweep = 0;
  const auto trial = OpenTrial();
  TapIn("expedition_chapter", "right_bottom/sweep_btn");
  // Without a cleared level the tap complained that there is nothing to sweep; with four cleared,
  // the missing sweeps are the obstacle. The open window sees the change because it shares the
  // pass.
  for (int i = 1; i <= 4; ++i) pass->star[1000 + i] = 1;
  TapIn("expedition_chapter", "right_bottom/sweep_btn");
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_expedition_sweep_tips", "loc_expedition_sweep_not_enough"}));
  Forget();
  pass->sweep = 2;
  Text("loc_expedition_swap_times", "{0} left");
  Text("loc_expedition_current_storey", "Floor {0}");
  TapIn("expedition_chapter", "right_bottom/sweep_btn");
  const auto window = Window("expedition_wipe");
  ASSERT_TRUE(window);
  EXPECT_EQ(LabelOf(window, "storey_label"), "Floor 4");
  const auto rewards = ListIn(window->root->At("slider"));
  // The last cleared level is 4, and its row pays 4 of item 1001. The floor and the amount thus
  // come from the same level.
  EXPECT_EQ(rewards->ShowRow(0)->At("amount")->getString(), "{C=#ffffff}4");
  EXPECT_EQ(rewards->getPosition().x, 100);  // two icons in the middle of 300
  EXPECT_FALSE(rewards->isScrollEnabled());

  server.Reply<ExpeditionSweepRequest>({MakeRef(Award{.items = {{1001, 4}}})});
  // Unlike a claim, a sweep may be asked for again before the first answer: two are left, so both
  // taps send.
  TapIn("expedition_wipe", "confirm_btn");
  TapIn("expedition_wipe", "confirm_btn");
  Settle();
  EXPECT_EQ(server.CountSent<ExpeditionSweepRequest>(), 2);
  EXPECT_TRUE(IsOpen("custom_reward"));
  Close("custom_reward");
  // Both sweeps are taken off the count, in this window and in the trial behind it.
  EXPECT_EQ(LabelOf(window, "number_label"), "0 left");
  EXPECT_EQ(LabelOf(trial, "right_bottom/sweep_label"), "0 left");
  TapIn("expedition_wipe", "confirm_btn");
  EXPECT_EQ(server.CountSent<ExpeditionSweepRequest>(), 2);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_expedition_sweep_not_enough"});
}

}  // namespace
