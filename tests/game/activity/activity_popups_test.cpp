// The pop-ups that the pages of activities open over themselves: codes, dice, the invasion, the calendar, VIP levels
// and the northern battlefield.
#include "game/activity/activity_messages.h"
#include "game/activity/activity_requests.h"
#include "game/activity/windows/window_1004_monopoly_dice.h"
#include "game/activity/windows/window_1005_invade_difficulty.h"
#include "game/activity/windows/window_1100_calendar_tip.h"
#include "game/activity/windows/window_1104_vip_up.h"
#include "game/activity/windows/window_1120_activity_north_reward.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/items/item_messages.h"
#include "tests/game/activity/pages_fixture.h"

namespace {

constexpr std::int64_t kActivity = 7;

// The tests begin in the main city without a login, and each puts the activity it needs into the
// game by itself.
struct ActivityPopupsTest : ActivityPagesTest {
  ActivityPopupsTest() { EnterScene(); }

  // Puts the invasion into the activity kActivity and hands back the record held there. A later
  // call in the same test replaces the earlier invasion.
  Ref<InvasionRecord> Invade(InvasionRecord invasion) {
    return Hold(kActivity, ActivityType::invade)->slgInvasion = MakeRef<InvasionRecord>(std::move(invasion));
  }
  static Ref<PlayerSimpleRecord> Named(const std::string& name) { return MakeRef(PlayerSimpleRecord{.name = name}); }
};

// ---- Codes and dice ----

TEST_F(ActivityPopupsTest, AGiftCodeIsTradedOnceItIsAccepted) {
  const auto window = Open("activity_exchange");
  const auto box = RefCast<EditBox>(window->root->At("input_bg")->getChildren()[0]);
  // With an empty box the player gets a hint and no request goes out.
  Tap("confirm");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_giftcard_info"});
  EXPECT_EQ(server.CountSent<GiftCodeRequest>(), 0);

  box->BeginEditing();
  TapOutside();  // puts the keyboard away
  EXPECT_TRUE(IsOpen("activity_exchange"));
  // Two blanks are not an empty code: they are sent untrimmed, and after the refusal they still
  // stand in the box for the player to correct.
  box->ChangeText("  ");
  box->PressReturn();
  Tap("confirm");
  Settle();  // the server knows no such code
  EXPECT_EQ(server.Sent<GiftCodeRequest>().at(0).cdKey, "  ");
  EXPECT_EQ(box->getText(), "  ");

  server.Reply<GiftCodeRequest>({MakeRef(Award{.items = {{50, 1}}})});
  // Typing replaces the two blanks. Of these 24 digits the box keeps the first 20, which the
  // request below shows.
  Type(box, "123456789012345678901234");
  Tap("confirm");
  Settle();
  EXPECT_EQ(server.Sent<GiftCodeRequest>().at(1).cdKey, "12345678901234567890");
  // An accepted code closes the window, shows the reward and books it: item 50 goes to 1.
  EXPECT_FALSE(IsOpen("activity_exchange"));
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(GetItemNum(50), 1);
}

TEST_F(ActivityPopupsTest, TheDiceHandTheGameBackOnce) {
  // Gives the roll of three dice a length of 2. The window stays for about one second more: it is
  // open after 2.9 seconds and gone after 3.1.
  Layout(R"({"anniversary1_millionaire_dice_eff.ani": {"animations": {"dice3": 2}}})");
  int rolls = 0;
  const auto roll = [&](std::vector<int> faces) {
    // The window calls this back when the dice are done. Counting the calls shows that closing by
    // timer and closing by tap each report once, never twice.
    return Open(MonopolyDiceParam{std::move(faces), [&rolls] { ++rolls; }});
  };
  const auto window = roll({5, 1, 6});
  EXPECT_EQ(window->root->At("dice_anim1")->getSkin(), "F5");
  EXPECT_EQ(window->root->At("dice_anim3")->getSkin(), "F6");
  Run(2.9);
  EXPECT_TRUE(IsOpen("monopoly_dice"));
  Run(0.2);
  EXPECT_FALSE(IsOpen("monopoly_dice"));
  EXPECT_EQ(rolls, 1);

  roll({5, 1, 6});
  // Closing early must not swallow the callback, as the game behind the dice waits for it to go
  // on.
  TapOutside();  // while they still roll
  EXPECT_EQ(rolls, 2);
  roll(std::vector<int>(12, 4));  // more than there are
  Run(1);
  EXPECT_TRUE(IsOpen("monopoly_dice"));  // the timer of the roll before means nothing to this one
  Run(5);
  EXPECT_EQ(rolls, 3);
  // Without a parameter there are neither faces nor a callback, and the window still has to close
  // by itself.
  Open("monopoly_dice");
  Run(5);
  EXPECT_FALSE(IsOpen("monopoly_dice"));
}

// ---- The invasion ----

TEST_F(ActivityPopupsTest, TheInvasionIsAsHardAsTheAllianceHasEarned) {
  // Three levels exist. The hint about the next one appears as long as the highest level reached
  // lies below 3, so the cases with a maximum of 3 expect an empty label.
  Config("ct_slg_invasion_difficulty", "id,unlock_score\n1,0\n2,500\n3,2000");
  const struct {
    int difficulty, max;
    const char* taps;
    const char* shown;
    const char* unlock;
  } cases[] = {{0, 2, "", "1", "loc_activity_slg_invasion_unlock_tips"},
               {0, 2, "+++", "2", "loc_activity_slg_invasion_unlock_tips"},
               {3, 3, "--", "1", ""},
               {3, 3, "----+", "2", ""},
               {0, 0, "+", "1", "loc_activity_slg_invasion_unlock_tips"}};
  for (const auto& [difficulty, max, taps, shown, unlock] : cases) {
    Invade({.difficulty = difficulty, .maxDifficulty = max});
    const auto window = Open("invade_difficulty", InvasionParam{kActivity});
    // A plus in the case taps the button that raises the level, any other sign the one that lowers
    // it.
    for (const char* tap = taps; *tap; ++tap) Tap(*tap == '+' ? "jia" : "jian");
    EXPECT_EQ(LabelOf(window, "number_label"), shown) << taps;
    EXPECT_EQ(LabelOf(window, "unlock_label"), unlock) << taps;
  }
  gActivityData.activities.erase(kActivity);
  // The window of the last case has to go first, or the check below would find it open. Without
  // its activity the window doesn't stay open.
  Tap("guanbi");
  Open("invade_difficulty", InvasionParam{kActivity});
  EXPECT_FALSE(IsOpen("invade_difficulty"));
}

TEST_F(ActivityPopupsTest, TheInvasionStartsNowOrAtAnHourOfTheServersDay) {
  Text("loc_activity_slg_invasion_time_list", "{0}");
  Text("loc_activity_slg_invasion_local_time", "{0}");
  // In this notation the sign is reversed: the player's clock runs five and a half hours ahead of
  // UTC, while the server's day is counted in UTC.
  host::SetTimeZone("IST-5:30");
  Invade({.difficulty = 2, .maxDifficulty = 2});
  // Reads the latest request, so it may be called only after one has been sent.
  const auto start = [] { return server.Sent<InvadeStartRequest>().back(); };

  Open("invade_difficulty", InvasionParam{kActivity});
  Tap("btn", "2");
  EXPECT_FALSE(IsOpen("invade_difficulty"));
  // The way back is posted only when the server has answered: none before Settle, one after it.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_lua_view_goback), 0);
  Settle();
  EXPECT_EQ(start().time, 0);
  EXPECT_EQ(start().difficulty, 2);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_lua_view_goback), 1);

  // The clock holds milliseconds: 20,000 days and 10:40 hours in seconds, times 1000.
  host::clocks.serverTime = (20'000 * kDay + 10 * kHour + 40 * 60) * 1000;  // 2024/10/04
  Open("invade_difficulty", InvasionParam{kActivity});
  Tap("btn", "1");
  EXPECT_FALSE(IsOpen("invade_difficulty"));
  const auto list = ListIn(Window("invade_time")->root->At("slider"));
  // At 10:40 the next full hour is 11, and the day offers 11 to 23, which makes 13 rows. The local
  // column adds 5:30, so the last row already falls on the following day.
  ASSERT_EQ(list->GetRowCount(), 13);
  EXPECT_EQ(list->ShowRow(0)->At("time_label")->getString(), "11:00:00");
  EXPECT_EQ(list->ShowRow(0)->At("local_label")->getString(), "2024/10/04 16:30:00");
  EXPECT_EQ(list->ShowRow(12)->At("time_label")->getString(), "23:00:00");
  EXPECT_EQ(list->ShowRow(12)->At("local_label")->getString(), "2024/10/05 04:30:00");
  EXPECT_EQ(ButtonAt(list->ShowRow(0), "tick")->getSkin(), "activation");
  // Row 4 is 11 + 4 = 15 o'clock, the hour that the request carries. The choice moves: row 0,
  // ticked at first, loses its mark.
  Tap(ButtonAt(list->ShowRow(4), "tick"));
  EXPECT_EQ(ButtonAt(list->ShowRow(0), "tick")->getSkin(), "not_activation");
  Tap("queren");
  EXPECT_FALSE(IsOpen("invade_time"));
  Settle();
  EXPECT_EQ(start().time, 15);
  EXPECT_EQ(start().difficulty, 2);

  // Thirteen hours later it is 23:40. No full hour is left for the list, yet confirming still
  // works and asks for hour 24, the end of the day.
  host::clocks.serverTime += 13 * kHour * kMs;
  EXPECT_EQ(ListIn(Open(InvasionTimeParam{{kActivity}, 1})->root->At("slider"))->GetRowCount(), 0);
  Tap("queren");
  Settle();
  EXPECT_EQ(start().time, 24);
}

TEST_F(ActivityPopupsTest, TheInvasionsResultsBeginWithTheBest) {
  Text("loc_h3o_reward_times", "{0}");
  // Before any invasion is held the window opens all the same, with a total of 0.
  EXPECT_EQ(LabelOf(Open("invade_corps_data", InvasionParam{kActivity}), "number_label"), "0");
  // The total is 30 + 500 + 40 = 570. The order by score is Bob, the member without player data,
  // then Ann, so row 2 is Ann with rank 3 and 2 defeated. A member whose player is missing still
  // counts and keeps a row.
  Invade({.member = {{Named("Ann"), 2, 30}, {Named("Bob"), 0, 500}, {{}, 1, 40}}});
  const auto window = Open("invade_corps_data", InvasionParam{kActivity});
  const auto list = ListIn(window->root->At("slider"));
  EXPECT_EQ(LabelOf(window, "number_label"), "570");
  ASSERT_EQ(list->GetRowCount(), 3);
  EXPECT_EQ(list->ShowRow(0)->At("name_label")->getString(), "Bob");
  EXPECT_EQ(list->ShowRow(2)->At("rank_label")->getString(), "3");
  EXPECT_EQ(list->ShowRow(2)->At("defeated_label")->getString(), "2");
}

// ---- The calendar ----

struct CalendarTipTest : ActivityPopupsTest {
  CalendarTipTest() {
    // The size of tips_bg matters to the tests: whether 200 by 150 fits beside the cell decides to
    // which side the tip opens.
    Layout(R"({"event_calendar_tips_activity.ani": {
                 "nodes": {"tips_bg": {"size": [200, 150]}, "slider": {"size": [190, 50]}, "b": {"button": "queren"}}},
               "btn_package_prop_scaling8.ani": {"nodes": {"item_btn": {"button": "item"}}}})");
    Text("loc_actv_during_time", "{0}-{1}");
    // The first row lists two rewards, the others none. The ids 4, 22 and 36 are there because
    // ItLeadsToTheActivity looks rows up by the number of a function.
    Config("ct_activity", "activity_id,type,preview_reward\n1,1,\"11,2\"\n4,4,\n22,22,\n36,36,");
  }
  // Opens the tip for a row of ct_activity, beside a cell at the given place. The id that the tip
  // hands to its callback ends up in shown.
  Ref<WindowBase> Look(CalendarEntry entry, std::int64_t activity = 1, const Point& place = {10, 10}) {
    entry.cfg = TD.getTable("ct_activity").row(activity);
    const auto cell = Node::create();
    cell->setPosition(place);
    return Open(CalendarTipParam{entry, [this](std::int64_t id) { shown = id; }, cell});
  }
  // Stays 0 as long as the tip has not called back.
  std::int64_t shown = 0;
};

TEST_F(CalendarTipTest, ItTellsTheDaysOfAnActivity) {
  const std::int64_t today = 20'000 * kDay;
  // One second past midnight, so the first case began a second ago and the second begins at this
  // very moment, which still gives it the skin without a way in.
  host::clocks.serverTime = (today + 1) * 1000;
  const struct {
    std::int64_t startAt, duration;
    // The end itself is excluded: a day from midnight ends at the next midnight and shows the same
    // date twice. Starting one second later reaches into the next day. A duration of -1 has no
    // end, and the start date stands alone.
    const char *dates, *skin;
  } cases[] = {{today, kDay, "2024/10/04-2024/10/04", "btn"},
               {today + 1, kDay, "2024/10/04-2024/10/05", "empty"},
               {today - kDay, -1, "2024/10/03", "btn"}};
  for (const auto& [startAt, duration, dates, skin] : cases) {
    const auto window = Look({.startAt = startAt, .duration = duration});
    EXPECT_EQ(LabelOf(window, "time_label"), dates);
    EXPECT_EQ(window->root->getSkin(), skin) << dates;
  }
  const auto rewards = ListIn(Window("calendar_tip")->root->At("slider"));
  ASSERT_EQ(rewards->GetRowCount(), 2);
  Tap(rewards->ShowRow(1)->At("item_btn"));
  EXPECT_TRUE(IsOpen("floating_window"));
  Open("calendar_tip");  // nothing to tell of
  EXPECT_FALSE(IsOpen("calendar_tip"));
}

TEST_F(CalendarTipTest, ItOpensWhereItHasRoom) {
  const Size screen = host::screen.size;
  const struct {
    // At width - 200 the tip just fits and opens to the right; one unit further its anchor moves
    // to the other side. The same holds upwards at height - 150 and height - 149.
    Point place, anchor;
  } cases[] = {{{10, 10}, {0, 0}},
               {{screen.width - 200, screen.height - 150}, {0, 0}},
               {{screen.width - 199, 10}, {1, 0}},
               {{10, screen.height - 149}, {0, 1}}};
  for (const auto& [place, anchor] : cases) {
    const auto root = Look({}, 1, place)->root;
    EXPECT_EQ(root->At("tips_bg")->getAnchorPoint(), anchor);
    // Only the anchor changes with the room: the root stays at the cell's place.
    EXPECT_EQ(root->convertToWorldSpace({0, 0}), place);
  }
}

// The activities are named like the functions under which they live.
TEST_F(CalendarTipTest, ItLeadsToTheActivity) {
  const struct {
    // The window in which the player ends up. A function without a page of its own here, such as
    // chiefEquip, leads to the same window as activity.
    int function, window;
  } cases[] = {{FUNC_UNLOCK_TYPE::activity, 990},
               {FUNC_UNLOCK_TYPE::welfare, 940},
               {FUNC_UNLOCK_TYPE::limitTime, 989},
               {FUNC_UNLOCK_TYPE::chiefEquip, 990}};
  for (const auto& [function, window] : cases) {
    Open("activity_main");
    Look({}, function);
    Tap("queren");
    EXPECT_FALSE(IsOpen("calendar_tip")) << function;
    // Just the limited-time window takes the place of the main activity window; in the other cases
    // that one stays open.
    EXPECT_EQ(IsOpen("activity_main"), window != 989) << function;
    EXPECT_TRUE(IsOpen(window)) << function;
    // The exchange sets shown back to 0, so an id from one case can't pass for the next. The
    // callback is expected for the plain activity alone.
    EXPECT_EQ(std::exchange(shown, 0), function == FUNC_UNLOCK_TYPE::activity ? 1 : 0) << function;
  }
}

TEST_F(ActivityPopupsTest, ANewVipLevelIsCelebratedBeforeTheNextPopup) {
  Config("ct_vip", "id,anim\n4,gold");
  int closed = 0;
  // Counts how often the window hands on to the next pop-up. A tap outside and the button both
  // have to do so, or the pop-ups waiting behind it would be stuck.
  const auto celebrate = [&](int level) { return Open(VipUpParam{level, [&closed] { ++closed; }}); };
  const auto badge = celebrate(4)->root->At("vip_anim");
  EXPECT_EQ(badge->getCurrentAnimation(), "gold");
  EXPECT_EQ(badge->At("number_label")->getString(), "4");
  TapOutside();
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(IsOpen("welfare_main"));
  // The config has no row for level 99: the window must open without an animation name and still
  // close and call back.
  celebrate(99);  // unknown to this version
  // The button leads on to the VIP page, whereas the tap outside before it merely closed the
  // window.
  Tap("queren");
  EXPECT_EQ(closed, 2);
  EXPECT_FALSE(IsOpen("vip_up"));
  EXPECT_TRUE(IsOpen("welfare_main"));
}

// ---- The northern battlefield ----

struct NorthRewardTest : ActivityPopupsTest {
  // Layouts, config and activity have to be in place before the window opens, since it builds its
  // list from them.
  NorthRewardTest() {
    Layout(R"({"north_battlefield_activity_popup.ani": {
                 "nodes": {"slider_reward": {"size": [440, 440]}, "slider_stat": {"size": [440, 200]},
                           "t1": {"button": "tag", "id": "1"}, "t2": {"button": "tag", "id": "2"},
                           "all": {"button": "lingqu"}}},
               "north_battlefield_activity_popup_reward_res.ani": {
                 "nodes": {"claim": {"button": "queren"}, "item2": {},
                           "btn2": {"button": "item", "id": "2", "face": "item2"}}}})");
    // Tasks 1 to 3 belong to activity 7, and task 4 to another, so it must not appear in the list.
    // Task 3 has seven rewards to fill a row to its end.
    Config(
        "ct_slg_upgrade_monster_task",
        "id,activity_id,condition_1,condition_2,item_reward\n"
        "1,7,5,10,\"50,1|51,2\"\n2,7,5,20,\"50,1\"\n3,7,4,9,\"50,1|51,1|52,1|53,1|54,1|55,1|56,1\"\n4,8,1,1,\"50,1\"");
    activity = Hold(kActivity, ActivityType::northBattlefield);
    // Level 5 and total 10 meet both conditions of task 1, but not the total of 20 for task 2.
    // Task 3 is met as well and already claimed.
    activity->mapBoss2 = MakeRef(MapBoss2Record{
        .lvl = 5, .totalLvl = 10, .claimed = {3}, .levelRecord = {{Named("Ann"), 3}, {Named("Bob"), 7}}});
    window = Open(NorthRewardParam{activity});
    tasks = ListIn(window->root->At("slider_reward"));
  }
  // Joins the skins of the claim buttons in row order, with a blank after each: hence the blank at
  // the end of the expected texts.
  std::string States() {
    std::string states;
    for (int i = 0; i < tasks->GetRowCount(); ++i) states += tasks->ShowRow(i)->At("claim")->getSkin() + " ";
    return states;
  }

  Ref<ActivityRecord> activity;
  Ref<WindowBase> window;
  Ref<GUIScrollSlider> tasks;
};

TEST_F(NorthRewardTest, ARewardNeedsBothLevels) {
  EXPECT_EQ(States(), "collect undone receive ");
  const auto undone = tasks->ShowRow(1);
  EXPECT_EQ(undone->At("condition1/mark_anim")->getSkin(), "right");
  EXPECT_EQ(undone->At("condition2/mark_anim")->getSkin(), "wrong");
  EXPECT_EQ(undone->At("condition2/number_label")->getString(), "10/20");
  // Neither a task that isn't done nor one already claimed may send a request.
  Tap(undone->At("claim"));
  Tap(tasks->ShowRow(2)->At("claim"));
  EXPECT_EQ(server.CountSent<ActivityTaskRewardRequest>(), 0);
  // Task 2 has a single reward. The unused second place has to hide its button together with its
  // picture, or an empty spot could still be tapped.
  EXPECT_FALSE(undone->At("item2")->isVisible());
  EXPECT_FALSE(undone->At("btn2")->isVisible());
  EXPECT_TRUE(tasks->ShowRow(2)->At("item5")->isVisible());

  EXPECT_EQ(LabelOf(window, "number_label"), "0");
  // The label follows the tab: 0 on the first, the total level of 10 on the second.
  Tap("tag", "2");
  EXPECT_EQ(window->root->getSkin(), "stat");
  EXPECT_EQ(LabelOf(window, "number_label"), "10");
  const auto levels = ListIn(window->root->At("slider_stat"));
  // Bob with 7 stands before Ann with 3, although the record lists Ann first.
  EXPECT_EQ(levels->ShowRow(0)->At("name_label")->getString(), "Bob");
  TapOutside();
  EXPECT_TRUE(IsOpen("activity_north_reward"));
}

TEST_F(NorthRewardTest, AClaimShowsOnceTheActivityIsRenewed) {
  server.Reply<ActivityTaskRewardRequest>({MakeRef(Award{.items = {{50, 1}}})});
  server.On<ActivityDetailRequest>([](const ActivityDetailRequest& request) {
    const auto renewed = MakeRef<ActivityRecord>();
    renewed->activityId = request.activityId;
    // The renewed record adds task 1 to the claimed ones; the rows change through this record and
    // not through the reward's reply.
    renewed->mapBoss2 = MakeRef(MapBoss2Record{.lvl = 5, .totalLvl = 10, .claimed = {3, 1}});
    return ActivityDetailReply{.activities = renewed};
  });
  // Holds the renewal back, so that the moment between the booked reward and the new activity can
  // be looked at: item 50 is there while the rows still show the old states.
  server.Hold<ActivityDetailRequest>();
  EXPECT_EQ(ButtonAt(window->root, "lingqu")->getSkin(), "green_kc1");
  Tap(tasks->ShowRow(0)->At("claim"));
  Run(1);
  EXPECT_EQ(server.Sent<ActivityTaskRewardRequest>().at(0).id, 1);
  EXPECT_EQ(GetItemNum(50), 1);
  EXPECT_EQ(States(), "collect undone receive ");
  server.Release<ActivityDetailRequest>();
  Settle();
  EXPECT_EQ(States(), "receive undone receive ");
  // Task 1 was the last one to collect, as task 2 still lacks its total, so the button for
  // everything turns grey.
  EXPECT_EQ(ButtonAt(window->root, "lingqu")->getSkin(), "grey_kc1");

  // The reward window needs some time before taps outside close it, and it has to be gone before
  // the page below can be tapped.
  Run(3);
  while (IsOpen("custom_reward")) TapOutside();
  Tap("lingqu");  // grey as it is
  // A request without the field counts as false, so the check fails unless the claim for
  // everything is set explicitly.
  EXPECT_TRUE(server.Sent<ActivityTaskRewardRequest>().at(1).allClaim.value_or(false));
  // The answer then finds no activity to renew: the open window has to bear that and keep the
  // states it last showed.
  gActivityData.activities.erase(kActivity);  // it ends before the answer
  Settle();
  EXPECT_EQ(States(), "receive undone receive ");
}

}  // namespace
