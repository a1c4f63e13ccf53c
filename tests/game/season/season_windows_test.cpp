/*
 * Checks the season window with its reward track, search button and shield, and the windows for
 * the battle log and for attacks suffered. One fixture supplies the season's tables and a player
 * in rank 2; a second one builds on it with battle records. A test puts a season record into
 * gBattleData or passes battle records as a parameter, taps buttons, and compares what is shown
 * with the requests that the fake server has counted. Replies, refusals and holds are set up
 * before the tap that sends the request, and Settle lets the answers arrive.
 */
#include <algorithm>

#include "game/battle/battle_messages.h"
#include "game/battle/data_battle.h"
#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/items/award.h"
#include "game/season/season_messages.h"
#include "game/season/windows/window_603_pvp_battle_report.h"
#include "game/season/windows/window_605_pvp_battle_shield.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

class SeasonWindowsTest : public GameTest {
 protected:
  SeasonWindowsTest() {
    Config("ct_function_unlock", "ID,open,unlock\n28,1,1");
    // With the 150 badges set below the player is in rank 2, which allows 6 attacks. The counts of
    // attacks left in the tests start from this 6.
    Config("ct_new_rank", "id,badge,pvp_times\n1,0,5\n2,100,6\n3,300,7");
    Config("ct_item", "id,item_quality,access\n50,4,-1");
    Config("ct_hero", "id,hero_id,nation,quality,portrait\n4007,4007,6,5,p.png");
    Config("ct_seasons_config",
           "id,hero,badge,balance_start,balance_over\n1,4007,9,2026-1-1 1:00:00,2026-1-1 2:00:00");  // it is 0:00
    for (const char* key : {"loc_seasons_countdown_no_para", "loc_seasons_settlement_countdown"}) {
      Text(key, std::string(key).find("no_para") == std::string::npos ? "settled " : "ends ");
    }
    Text("loc_seasons_match_times", "{0} left");
    DataPlayer.badge = 150;
    DataPlayer.id = kOwn;
    EnterScene();
  }

  static constexpr std::int64_t kOwn = 7, kEnemy = 8;

  void Rewards(const std::string& rows) {
    Config("ct_seasons_active_reward", "id,season_id,star,type,item_id,item_num,important\n" + rows);
  }
  // Stores a fresh copy of the record in gBattleData before opening, since the window shows what
  // it finds there. A test may therefore change gBattleData.pvpSeasonInfo afterwards to act on the
  // open window.
  Ref<Node> OpenSeason(PvpSeasonRecord season) {
    gBattleData.pvpSeasonInfo = MakeRef<PvpSeasonRecord>(season);
    return Open("pvp_season")->root;
  }
  // Looks the slider up anew on each call, so it also works after the window was closed and opened
  // again.
  Ref<GUIScrollSlider> Track() { return ListIn(Window("pvp_season")->root->At("left_bottom/slider")); }
};

TEST_F(SeasonWindowsTest, TheTrackFillsWithTheStars) {
  // The inner borders are the midpoints between neighbouring rewards, rounded down: (0 + 4) / 2 =
  // 2 and (4 + 9) / 2 = 6.
  Rewards("1,1,0,1,50,2,0\n2,1,4,2,4007,0,0\n3,1,9,1,50,1,0");  // segments: 0 to 2, 2 to 6, 6 to 9
  // A full bar is 78 wide. With 5 stars the second segment is filled by (5 - 2) / (6 - 2) = 0.75,
  // which gives 58.5. The first reward needs 0 stars and sits in the middle of its row, so the bar
  // starts there at 39. At 2 stars the first row is full and the second is partly full with width
  // 0.
  const struct {
    int stars;
    const char* skins[4];
    int half;  // the row of the segment that is partly full; 0: none
    double width;
  } cases[] = {{0, {"half", "empty", "empty", "empty"}, 1, 39},
               {2, {"full", "half", "empty", "empty"}, 2, 0},
               {5, {"full", "half", "empty", "empty"}, 2, 58.5},
               {9, {"full", "full", "full", "full"}, 0, 0}};
  for (const auto& [stars, skins, half, width] : cases) {
    OpenSeason({.active = stars});
    // The rewards occupy rows 1 to 3. The fourth row checked comes after the last reward and fills
    // once the 9 stars are reached.
    for (int i = 0; i < 4; ++i) EXPECT_EQ(Track()->ShowRow(i + 1)->getSkin(), skins[i]) << stars << " " << i;
    if (half == 0) continue;
    const auto segment = Track()->ShowRow(half);
    EXPECT_EQ(segment->At("progress_bar")->getContentSize().width, width) << stars;
    // The star marks the end of the fill. Its x counts from the middle of the bar, hence the 39,
    // half of 78: a width of 58.5 puts it at 19.5.
    EXPECT_EQ(segment->At("star_anim")->getPosition().x, width - 39) << stars;
  }
}

TEST_F(SeasonWindowsTest, AReachedRewardIsClaimedOnce) {
  Rewards("1,1,3,1,50,2,0\n2,1,5,2,4007,0,0");
  OpenSeason({.active = 3});
  // Both helpers fetch the row again on each use, because the window is replaced halfway through
  // the test.
  const auto icon = [&](int row) { return Track()->ShowRow(row)->At("prop_anim"); };
  const auto tap = [&](int row) { Tap(Track()->ShowRow(row)->At("prop_button")); };
  EXPECT_EQ(icon(1)->getSkin(), "effects");
  // An empty answer grants nothing, so the reward has to stay claimable and the next tap must send
  // a second request.
  server.Reply<PvpRewardRequest>({});
  tap(1);
  Settle();
  EXPECT_EQ(icon(1)->getSkin(), "effects");  // nothing was granted
  server.Reply<PvpRewardRequest>({MakeRef(Award{.resources = {{TRBResourceType::GOLD, 7}}})});
  // Holding the answer leaves time to close the window and open another one before it arrives.
  server.Hold<PvpRewardRequest>();
  tap(1);
  Close("pvp_season");  // the answer repaints the one that is open by then
  OpenSeason({.active = 3});
  server.Release<PvpRewardRequest>();
  Settle();
  EXPECT_EQ(icon(1)->getSkin(), "reward_complete");
  EXPECT_EQ(server.CountSent<PvpRewardRequest>(), 2);
  Close("custom_reward");
  tap(1);
  EXPECT_TRUE(IsOpen("floating_window"));
  Close("floating_window");
  tap(2);  // a hero who is still ahead
  EXPECT_TRUE(IsOpen("floating_window"));
  // Neither the claimed reward nor the one at 5 stars, which 3 stars don't reach, has sent a
  // request; both just opened an explanation.
  EXPECT_EQ(server.CountSent<PvpRewardRequest>(), 2);
}

TEST_F(SeasonWindowsTest, ARewardOutOfSightIsAdvertised) {
  std::string rows;
  // Reward i needs i stars, and the twelfth alone is marked as important. With 0 stars it is still
  // ahead and out of view, so the bubble points to it; a tap scrolls there and hides the bubble.
  // With 12 stars it has been reached and is no longer advertised.
  for (int i = 1; i <= 12; ++i) rows += ToText(i) + ",1," + ToText(i) + ",1,50,1," + (i == 12 ? "1\n" : "0\n");
  Rewards(rows);
  const auto root = OpenSeason({.active = 0});
  EXPECT_TRUE(root->At("left_bottom/bubble")->isVisible());
  Tap("tips");
  EXPECT_FALSE(root->At("left_bottom/bubble")->isVisible());
  EXPECT_TRUE(Track()->GetItem(12));
  EXPECT_FALSE(OpenSeason({.active = 12})->At("left_bottom/bubble")->isVisible());
}

TEST_F(SeasonWindowsTest, TheSearchFollowsThePhaseTheAttacksAndTheShield) {
  constexpr std::int64_t start = 1'767'225'600'000;  // an hour before the fight ends
  // Up to and including the first full hour the fight is on, and one millisecond later the
  // settlement runs. It has 3,599,999 ms left then, shown as 00:59:59 because the fraction is cut
  // off. After its end the countdown is empty.
  const struct {
    std::int64_t time, shield;  // ms
    int attacked;
    const char *skin, *countdown, *answer;  // no answer: it begins
  } cases[] = {
      {0, 0, 2, "blue_kc1", "ends 01:00:00", ""},
      {0, 0, 6, "grey_kc1", "ends 01:00:00", "loc_pvp_no_times_tips"},
      {0, 0, 7, "grey_kc1", "ends 01:00:00", "loc_pvp_no_times_tips"},  // made in a higher rank
      {kHour * kMs, 0, 0, "blue_kc1", "ends 00:00:00", ""},
      {kHour * kMs + 1, 0, 0, "grey_kc1", "settled 00:59:59", "loc_seasons_over"},
      {3 * kHour * kMs, 0, 0, "grey_kc1", "", "loc_seasons_over"},
  };
  for (const auto& [time, shield, attacked, skin, countdown, answer] : cases) {
    host::clocks.serverTime = start + time;
    // Drops the messages of the previous case, so that the comparison below sees those of this
    // tap.
    Forget();
    const auto root = OpenSeason({.attacked = attacked});
    EXPECT_EQ(root->At("right/sousuo_button")->getSkin(), skin) << time;
    EXPECT_EQ(root->At("left_top/time_label")->getString(), countdown) << time;
    // More attacks than the rank allows must not give a negative number: with 7 made, 6 - 7 is
    // shown as 0.
    EXPECT_EQ(root->At("right/number_label")->getString(), ToText(std::max(0, 6 - attacked)) + " left");
    Tap("sousuo");
    EXPECT_EQ(Messages(), *answer ? std::vector<std::string>{answer} : std::vector<std::string>()) << time;
    EXPECT_EQ(IsOpen("playerInfo_embattle"), *answer == 0) << time;
    Close("playerInfo_embattle");
    Close("pvp_season");
  }

  host::clocks.serverTime = start;
  // Two hours remain and protectReduceTime is not taken off the label. It starts one second short,
  // at 01:59:59.
  const auto root = OpenSeason({.protectEndTime = start + 2 * kHour * kMs, .protectReduceTime = kHour * kMs});
  EXPECT_EQ(root->At("right/shield/time_label")->getString(), "01:59:59");
  // With a shield up the search asks first. Cancelling must not lead on to the line-up, while
  // confirming does.
  Tap("sousuo");
  EXPECT_TRUE(IsOpen("confirm_dialog"));
  EXPECT_FALSE(IsOpen("playerInfo_embattle"));
  Tap("quxiao");
  EXPECT_FALSE(IsOpen("playerInfo_embattle"));
  Tap("sousuo");
  Tap("confirm");
  EXPECT_TRUE(IsOpen("playerInfo_embattle"));
  Close("playerInfo_embattle");
  gBattleData.pvpSeasonInfo->protectEndTime = 0;  // as the shield's own window does it
  // The shield is checked again as time passes, not at the moment the value changes, so a little
  // more than a second has to go by.
  Run(1.1);
  EXPECT_FALSE(root->At("right/shield")->isVisible());
}

TEST_F(SeasonWindowsTest, ANewDayBringsNewAttacks) {
  const auto root = OpenSeason({.attacked = 6});
  // The reply is prepared before the event, because the window answers the new day by asking the
  // server for the season again. It stays open and shows the new count without being reopened.
  server.Reply<PvpSeasonRequest>({MakeRef(PvpSeasonRecord{.attacked = 0})});
  PostEvent(EVENT_TYPE::e_event_type_span_day_time_stamp);
  Settle();
  EXPECT_EQ(root->At("right/number_label")->getString(), "6 left");
  EXPECT_EQ(root->At("right/sousuo_button")->getSkin(), "blue_kc1");
}

// ---- The battle log ----

class BattleLogTest : public SeasonWindowsTest {
 protected:
  // Builds a battle between the player and "him", with the roles and the winner chosen by the two
  // flags. recordId and battleId differ on purpose, as one identifies the entry for a revenge and
  // the other tells whether a replay exists.
  static Ref<PvpBattleRecord> Record(bool isDefence, bool isWon, std::vector<ResourceValue> resource = {}) {
    const auto player = [](std::int64_t id, const char* name) {
      return MakeRef(PlayerSimpleRecord{.playerId = id, .name = name, .nation = 1});
    };
    const auto own = player(kOwn, "me"), enemy = player(kEnemy, "him");
    return MakeRef(PvpBattleRecord{
        .recordId = 3,
        .battleId = 31,
        .attackerId = isDefence ? kEnemy : kOwn,
        .winnerId = isWon ? kOwn : kEnemy,
        .recordAt = host::clocks.serverTime,
        .attacker = isDefence ? enemy : own,
        .defender = isDefence ? own : enemy,
        .resource = std::move(resource)});
  }
  // Tab 1 lists the player's own attacks and tab 2 the attacks suffered. A record opened under the
  // other tab isn't shown.
  void OpenLog(std::vector<Ref<PvpBattleRecord>> records, int tab = 1) {
    Open(PvpBattleReportParam{std::move(records), tab});
  }
  Ref<Node> Row(int row = 0) { return ListIn(Window("pvp_battle_report_list")->root->At("slider"))->ShowRow(row); }
};

TEST_F(BattleLogTest, GainsAndLossesAreTold) {
  // Resource 21 is the trophies and gets a label of its own; the others fill the resource group,
  // so the victory with 21, 1 and 4 has the shape "2". The sign follows the winner: the player's
  // defeats are shown with a minus.
  const auto won = Record(false, true, {{21, 12}, {1, 500}, {4, 30}}), lost = Record(false, false, {{21, 12}, {2, 40}}),
             defence = Record(true, false, {{1, 500}}), spared = Record(true, false);
  // When defResource is filled, the defender's row uses it instead of resource: -5 and -60 are
  // expected here, not the 500.
  defence->defResource = {{21, 5}, {3, 60}};
  const struct {
    Ref<PvpBattleRecord> record;
    int tab;
    const char *trophies, *amount, *skin, *shape;
  } cases[] = {{won, 1, "12", "500", "gold", "2"},
               {lost, 1, "-12", "-40", "wood", "1"},
               {defence, 2, "-5", "-60", "oil", "1"},
               {spared, 2, "0", "", "", "text"}};
  for (const auto& [record, tab, trophies, amount, skin, shape] : cases) {
    OpenLog({record}, tab);
    const auto row = Row(), group = row->At("res_group");
    EXPECT_EQ(row->At("name_label")->getString(), "him");
    EXPECT_EQ(row->At("time_label")->getString(), "2026/01/01 00:00:00");
    EXPECT_EQ(row->At("trophy_label")->getString(), trophies);
    EXPECT_EQ(row->At("result_anim/number_label")->getString(), trophies);
    EXPECT_EQ(group->getCurrentAnimation(), shape);
    // An empty amount in the table stands for a battle that moved no resources. The group then
    // shows its text and there is no first slot to read.
    EXPECT_EQ(group->At("res_anim1")->isVisible(), *amount != 0);
    if (!*amount) continue;
    EXPECT_EQ(group->At("res_anim1/number_label")->getString(), amount);
    EXPECT_EQ(group->At("res_anim1")->getSkin(), skin);
  }
}

TEST_F(BattleLogTest, AnAttackSufferedIsAnswered) {
  const auto defence = Record(true, false), avenged = Record(true, false);
  avenged->beatBack = true;
  OpenLog({defence, avenged});
  EXPECT_EQ(Window("pvp_battle_report_list")->root->getSkin(), "empty");
  Tap("tag", "2");
  EXPECT_EQ(Window("pvp_battle_report_list")->root->getSkin(), "ordinary");
  const auto tab = ButtonAt(Window("pvp_battle_report_list")->root, "tag", "2");
  tab->setSkin("ordinary");  // as a touch may leave it
  // A tap on the tab that is already chosen must set its skin again, or it would keep looking
  // unselected.
  Tap(tab);
  EXPECT_EQ(tab->getSkin(), "select");
  // The second attack has been answered already, so it offers no revenge.
  EXPECT_FALSE(Row(1)->At("revenge_btn")->isVisible());
  Tap(Row()->At("revenge_btn"));
  EXPECT_TRUE(IsOpen("playerInfo_embattle"));
  EXPECT_TRUE(IsOpen("pvp_battle_report_list"));  // until the fight begins
  // The player gets an army to attack with before the fight is started. The server refuses the
  // start, but the request is still recorded and can be inspected.
  GameScriptDataCenter.buildings = {
      {.id = 81, .modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy, .armyCount = 5}};
  server.Refuse<PvpStartRequest>();
  Tap("kaishi");
  // The revenge names the record (3) and not the battle (31).
  EXPECT_EQ(server.Sent<PvpStartRequest>().at(0).fightBackId, 3);
}

TEST_F(BattleLogTest, OnlyARecordedBattleIsPlayedAgain) {
  const auto lost = Record(false, true);
  // A battleId of 0 means there is no recording: the button turns to "sorry" and a tap sends
  // nothing.
  lost->battleId = 0;
  OpenLog({lost, Record(false, true)});
  EXPECT_EQ(Row()->At("replay_btn")->getSkin(), "sorry");
  Tap(Row()->At("replay_btn"));
  EXPECT_EQ(server.CountSent<ReplayRequest>(), 0);
  Tap(Row(1)->At("replay_btn"));
  EXPECT_EQ(server.CountSent<ReplayRequest>(), 1);
  Settle();
  EXPECT_TRUE(IsOpen("pvp_battle_report_list"));  // there was nothing to play
}

TEST_F(BattleLogTest, TheAttackersMessageIsReadOnce) {
  const auto defence = Record(true, false);
  defence->message = LeaveMessageRecord{"Ha!"};
  OpenLog({defence}, 2);
  const auto badge = Row()->At("leave_word_anim");
  EXPECT_EQ(badge->getSkin(), "unread1");
  // The second tap shows the message again but must not report it as read once more, hence the
  // single request below.
  for (int i = 0; i < 2; ++i) {
    Tap(badge->At("du_button"));
    EXPECT_TRUE(IsOpen("floating_window"));
    Close("floating_window");
  }
  EXPECT_EQ(badge->getSkin(), "read1");
  EXPECT_EQ(server.Sent<BattleCommentReadRequest>().size(), 1u);
  // The map is keyed by player id. The log is opened again because the rows are filled on opening.
  gChatData.shieldMap[kEnemy] = MakeRef<ChatShieldRecord>();
  OpenLog({defence}, 2);
  EXPECT_FALSE(Row()->At("leave_word_anim")->isVisible());  // the player has blocked him
}

TEST_F(BattleLogTest, TheMessagesButtonMayBeAllThereIsOfItsBadge) {
  // In this layout the badge is itself the button, without a leave_word_anim around it. The unread
  // and read skins then have to go on the button's own node.
  Layout(R"({"popup_battle_log_competition_season_res_btn.ani": {"nodes": {"message": {"button": "du"}}}})");
  const auto defence = Record(true, false);
  defence->message = LeaveMessageRecord{"Ha!"};
  OpenLog({defence}, 2);
  EXPECT_EQ(Row()->At("message")->getSkin(), "unread1");
  Tap("du");
  EXPECT_EQ(Row()->At("message")->getSkin(), "read1");
}

// ---- Attacks and the shield ----

TEST_F(BattleLogTest, TheAttacksSufferedAreToldAfterTheLogin) {
  Text("loc_day_long", "d");
  Text("loc_second_long", "s");
  Text("loc_report_time", "{0} ago");
  const auto lost = Record(true, false, {{21, 12}, {1, 500}}), won = Record(true, true, {{21, 3}});
  // The age is given in its largest whole unit: 53 hours are two days and a rest, so "2d", and
  // 40,000 ms are "40s".
  lost->recordAt -= 53 * kHour * kMs;
  won->recordAt -= 40'000;
  server.Push(PvpAttackedPush{{{lost, won}}});
  Settle();
  // A push that arrives during a scene is kept until the next scene is entered, so it doesn't
  // interrupt the player.
  EXPECT_FALSE(IsOpen("pvp_attacked_list"));
  EnterScene();
  Step();
  ASSERT_TRUE(IsOpen("pvp_attacked_list"));
  const auto look = [&](int index) {
    const auto row = ListIn(Window("pvp_attacked_list")->root->At("slider"))->ShowRow(index);
    return row->At("name_label")->getString() + " " + row->At("time_label")->getString() + " " +
           row->At("trophy_label")->getString() + " " + row->At("res_group/res_anim1/number_label")->getString();
  };
  EXPECT_EQ(look(0), "him 2d ago -12 -500");
  // The won defence brought trophies but no other resource, so the text ends after the blank. For
  // the lost one defResource is empty, and the amounts come from resource.
  EXPECT_EQ(look(1), "him 40s ago 3 ");
  // A pending change of rank comes first: the tap on the details closes this list and shows the
  // tier window, and the season and its log follow once the replies are in. The record is an
  // attack suffered, so the one row also shows that the log opened on that tab.
  gBattleData.pvpIsTier = true;
  gBattleData.pvpFromTier = 2;
  server.Reply<PvpSeasonRequest>({MakeRef<PvpSeasonRecord>()});
  server.Reply<PvpReportsRequest>({{lost}});
  Tap("xiangqing");
  EXPECT_FALSE(IsOpen("pvp_attacked_list"));
  EXPECT_TRUE(IsOpen("pvp_tier_change"));
  Settle();
  EXPECT_TRUE(IsOpen("pvp_season"));
  EXPECT_EQ(ListIn(Window("pvp_battle_report_list")->root->At("slider"))->GetRowCount(), 1);
  EnterScene();
  Step();
  EXPECT_FALSE(IsOpen("pvp_attacked_list"));  // once
}

TEST_F(SeasonWindowsTest, TheShieldIsCountedDownAndRemoved) {
  OpenSeason({.protectEndTime = host::clocks.serverTime + 4000});
  // The parameter is in seconds, whereas protectEndTime is in milliseconds. The first text is one
  // second short of it, and after 5 seconds the label rests at zero.
  Open(PvpBattleShieldParam{3});
  const auto time = [&] { return LabelOf(Window("pvp_battle_shield"), "time_label"); };
  EXPECT_EQ(time(), "00:00:02");
  Run(5);
  EXPECT_EQ(time(), "00:00:00");
  Open(PvpBattleShieldParam{kHour});
  // One single step of 600 seconds must count in full: 3600 - 600 leaves 50 minutes, shown one
  // second short. Taking off a second per update would fail here.
  host::Step(600);  // the device has slept
  EXPECT_EQ(time(), "00:49:59");
  Tap("yichu");
  Tap("quxiao");
  EXPECT_EQ(server.CountSent<PvpShieldRequest>(), 0);
  // A refusal must leave both the window and the end of the shield as they were. The end is
  // cleared after the server has agreed.
  server.Refuse<PvpShieldRequest>();
  Tap("yichu");
  Tap("confirm");
  Settle();
  EXPECT_TRUE(IsOpen("pvp_battle_shield"));
  EXPECT_NE(gBattleData.pvpSeasonInfo->protectEndTime, 0);
  server.Reply<PvpShieldRequest>({});
  Tap("yichu");
  Tap("confirm");
  Settle();
  EXPECT_FALSE(IsOpen("pvp_battle_shield"));
  EXPECT_EQ(gBattleData.pvpSeasonInfo->protectEndTime, 0);
}

}  // namespace
