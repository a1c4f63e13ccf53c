/*
 * Opens the windows around the fronts of a war on made-up data, taps their buttons and reads the
 * rows and labels that result. The fixture logs in and sets up three players, two of them in the
 * own alliance, whom the support tests use as senders of marches. Where a tap sends a request, the
 * answer has to be set on the server beforehand, and Settle lets it arrive before the window is
 * read again.
 */
#include "game/activity/activity_requests.h"
#include "game/common/layout_parts.h"
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/fronts/window_641_slg_king_war_report.h"
#include "game/slg/windows/fronts/window_642_slg_support.h"
#include "game/slg/windows/fronts/window_649_slg_seting_unit_flag.h"
#include "game/slg/windows/fronts/window_650_slg_activity_reward.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

// kMe and kAlly share alliance 9, which is also the own corps, while kOther is in alliance 4.
constexpr std::int64_t kMe = 77, kAlly = 2, kOther = 3;
using Texts = std::vector<std::string>;

class FrontsTest : public GameTest {
 protected:
  FrontsTest() {
    Config("ct_slg_config", "id,value\n441,5");
    Login();
    DataPlayer.id = kMe;
    gCorpsData.corpsId = 9;
    for (const auto& [id, alliance] : {std::pair(kMe, 9), std::pair(kAlly, 9), std::pair(kOther, 4)}) {
      data_.player[id] =
          MakeRef(PlayerSimpleRecord{.playerId = id, .name = "P" + std::to_string(id), .alliId = alliance});
    }
  }

  // The sender must be one of the fixture's players, as the march takes its record from there.
  // Without seconds the march isn't walking and has no time to count down.
  void AddMarch(std::int64_t id, std::int64_t sender, std::int64_t seconds = 0) {
    SLGMarchData march{.id = id, .mapId = 2, .senderId = sender, .player = data_.player[sender], .power = 1'500};
    if (seconds > 0) march.walking = SLGWalking{.timing = {ServerMilliseconds(), seconds}};
    data_.march.push_back(MakeRef<SLGMarchData>(march));
  }
  // The window gets a copy of data_, so marches added later appear only after the list is opened
  // again.
  Ref<GUIScrollSlider> OpenList(WindowKey window, const std::string& type, int state) {
    SLGUnitData unit;
    unit.id = 50;
    unit.type = type;
    Open(window, SLGSupportParam{MakeRef<SLGSupportData>(data_), MakeRef<SLGUnitData>(unit), state});
    return ListIn(Window(window)->root->At("slider_details"));
  }
  static std::string NameIn(const Ref<GUIScrollSlider>& list, int row) {
    return list->ShowRow(row)->At("name_label")->getString();
  }

  SLGSupportData data_;
};

TEST_F(FrontsTest, OwnTroopsStandFirstAndOthersMakeRoomForMore) {
  Text("loc_slg_monster_assemble_info_2", "{0}");
  AddMarch(1, kOther);
  AddMarch(2, kMe);
  AddMarch(3, kOther);
  // 90,061 seconds are 86,400 + 3,600 + 60 + 1: one day, one hour, one minute and one second.
  AddMarch(4, kMe, 90'061);
  auto list = OpenList("slg_support", "city", SLGSupportState::allyCity);
  ASSERT_EQ(list->GetRowCount(), 4);  // nobody of the alliance: no place to join
  // Of the two own marches the walking one, 4, comes before 2, though it was added later.
  EXPECT_EQ(list->ShowRow(0)->At("time_label")->getString(), "01:01:01:01");
  EXPECT_EQ(NameIn(list, 1), "P77");
  EXPECT_EQ(NameIn(list, 2), "P3");
  AddMarch(5, kAlly);
  // Once an ally is there the row count depends on the place: 5 for a city, 999 for a building,
  // although there are just five marches.
  EXPECT_EQ(OpenList("slg_support", "city", SLGSupportState::allyCity)->GetRowCount(), 5);
  EXPECT_EQ(OpenList("slg_support", "front", SLGSupportState::building)->GetRowCount(), 999);
  // One second past the arrival. The next step has to change the label without the window being
  // opened again.
  host::clocks.serverTime += 90'062'000;
  Step();
  EXPECT_EQ(ListIn(Window("slg_support")->root->At("slider_details"))->ShowRow(0)->At("time_label")->getString(),
            "loc_slg_monster_assemble_info_8");
}

TEST_F(FrontsTest, WhoMayBeSentHomeFollowsThePlace) {
  AddMarch(1, kMe);
  AddMarch(2, kAlly);
  struct Case {
    int state;
    bool isLeader, own, other;
  };
  // In a building a member may send home the own troops and a leader anyone's. In the own city the
  // others can be sent away, in an ally's city just the own troops, even by a leader, and in an
  // enemy's city nobody.
  for (const Case& test :
       {Case{SLGSupportState::building, false, true, false},
        {SLGSupportState::building, true, true, true},
        {SLGSupportState::ownCity, true, false, true},
        {SLGSupportState::allyCity, true, true, false},
        {SLGSupportState::enemyCity, true, false, false}}) {
    gCorpsData.selfTitle = test.isLeader ? CORPS_JOB_TYPE::leader : CORPS_JOB_TYPE::member;
    const auto list = OpenList("slg_support", "city", test.state);
    // Row 0 is the own march and row 1 the ally's, since own troops stand first.
    const auto isShown = [&](int row) { return ButtonAt(list->ShowRow(row), "close")->isVisible(); };
    EXPECT_EQ(isShown(0), test.own) << test.state;
    EXPECT_EQ(isShown(1), test.other) << test.state;
  }
}

TEST_F(FrontsTest, AnEntryGoesWhenTheServerHasSentItHome) {
  gCorpsData.selfTitle = CORPS_JOB_TYPE::leader;
  AddMarch(1, kMe);
  AddMarch(2, kAlly);
  const auto list = OpenList("slg_kvk_support", "kvkFlag", SLGSupportState::building);
  EXPECT_EQ(list->GetRowCount(), 999);
  EXPECT_EQ(list->ShowRow(1)->At("fight_label")->getString(), "{T=rich/icon_fighting_capacity_12.png}1,500");
  // The request goes out after the question is confirmed. The row is looked up anew each time, as
  // the list may have been rebuilt.
  const auto sendHome = [&] {
    Tap(ButtonAt(list->ShowRow(1), "close"));
    Tap("confirm");
    Settle();
  };
  // A refusal must leave the entry where it is; it goes only with the server's consent.
  server.Refuse<SLGRemoveSupportRequest>();
  sendHome();
  EXPECT_EQ(list->GetRowCount(), 999);
  server.Reply<SLGRemoveSupportRequest>({});
  sendHome();
  EXPECT_EQ(list->GetRowCount(), 1);  // without an ally there is no place to join
  EXPECT_EQ(server.Sent<SLGRemoveSupportRequest>().back().marchId, 2);
}

TEST_F(FrontsTest, TheBonusesStandInTheirGroups) {
  // The value is a fraction: 0.1234 is shown as 12.34 percent, with the name of the player who
  // provides it.
  data_.benefit[1093] = {0.1234, kAlly};
  data_.benefit[4000] = {1, kAlly};  // of no interest here
  AddMarch(1, kMe);
  // Opens the window and turns to its second page. The tag is shown by hand first, so that the
  // count doesn't depend on whether the window offers it.
  const auto count = [&](int window) {
    OpenList(window, "city", SLGSupportState::building);
    Window(window)->root->At("tag_anim2")->setVisible(true);
    ButtonAt(Window(window)->root, "tag", "2")->setVisible(true);
    Tap("tag", "2");
    return ListIn(Window(window)->root->At("slider_increase"));
  };
  auto list = count(642);
  ASSERT_EQ(list->GetRowCount(), 4);
  EXPECT_EQ(list->ShowRow(1)->At("number_label")->getString(), "+12.34%");
  EXPECT_EQ(list->ShowRow(1)->At("provider_label")->getString(), "P2");
  Close("slg_support");
  // The row without a provider must show the literal sign, even when a translation for it exists.
  Text("无", "translated");  // it never is
  list = count(655);
  ASSERT_EQ(list->GetRowCount(), 3 + 1 + 3 + 1);
  EXPECT_EQ(list->ShowRow(3)->At("provider_label")->getString(), "无");
}

TEST_F(FrontsTest, ABattleLogOpensRoundByRound) {
  // The placeholders pick out the name, the loss and one more value, so that the line shows which
  // argument lands where.
  Text("loc_activity_slg_king_war_battle_log_blue_dmg", "{1} lost {3}, {4}");
  TRBMapPvpReportDetail detail;
  detail.profile.player = {data_.player[kMe], data_.player[kOther]};
  detail.profile.troop = {
      {.troopId = 1, .playerId = kMe, .atkSide = true, .initHp = 5'000, .hurtHp = 50, .lostHp = 900},
      {.troopId = 2, .playerId = kOther}};
  // Troops 8 and 9 aren't in the profile; the log has to cope with an event between troops it
  // can't name.
  detail.round = {{.tick = 1,
                   .troop = {{.troopId = 1, .initHp = 5'000, .lostHp = 900}},
                   .event = {{.atkTroopId = 2, .target = {{.defTroopId = 1, .hpLost = -900}}},
                             {.atkTroopId = 8, .target = {{.defTroopId = 9}}}}}};  // strangers
  // The player is on the attacking side and the bonus belongs to the attacker, so 0.0525 ends up
  // on the left as +5.25%.
  SLGFrontReport report{.selfAtkSide = true, .troop = {{.atk = true, .benefit = {{1093, 0.0525}}}}};
  Open(SLGKingWarReportParam{2, MakeRef<TRBMapPvpReportDetail>(detail), MakeRef<SLGFrontReport>(report)});
  const auto bonus = ListIn(Window("slg_king_war_report")->root->At("slider_increase"))->ShowRow(2);
  EXPECT_EQ(bonus->At("left_label")->getString(), "+5.25%");
  EXPECT_EQ(bonus->getSkin(), "rise");

  Tap("tag", "1");
  const auto list = ListIn(Window("slg_king_war_report")->root->At("slider_log"));
  ASSERT_EQ(list->GetRowCount(), 1 + 3 + 3 + 3 + 4);
  // What is left after the round: 5,000 - 900. The loss in the event is negative, but the log line
  // further down prints it as 900.
  EXPECT_EQ(list->ShowRow(2)->At("label5")->getString(), "4,100");
  // The seven rows before the round are the 1 + 3 + 3 of the sum above; the damage line lies in
  // the last group of four.
  constexpr int kRound = 7, kDamage = 11;
  Tap(ButtonAt(list->ShowRow(kRound), "chakan"));
  ASSERT_TRUE(list->ShowRow(kDamage)->isVisible());
  EXPECT_EQ(list->ShowRow(kDamage)->At("label1")->getString(), "P77 lost 900, 0");
  // A second tap folds the round again. The row may then be missing or merely hidden, and both are
  // accepted.
  Tap(ButtonAt(list->ShowRow(kRound), "chakan"));
  const auto line = list->ShowRow(kDamage);
  EXPECT_TRUE(!line || !line->isVisible());
}

TEST_F(FrontsTest, ATaskIsClaimedOnce) {
  Config("ct_slg_kvk_task",
         "id,group,order,task_type,para1,para2,para3,task_reward,task_score,jump_type\n"
         "11,1,1,1,,10,100,\"5,3\",7,0\n12,1,2,1,,20,100,,0,0\n21,2,1,1,,0,50,,0,0");
  // Scores count by group. Task 11 has 15 of 10 and 150 of 100 and is ready; task 21 has 10 of the
  // 50 it asks of the alliance.
  UpdateSLGKVKTask({.selfScore = {{1, 15}}, .alliScore = {{1, 150}, {2, 10}}});
  const auto list = ListIn(Open("slg_kvk_task")->root->At("slider"));
  ASSERT_EQ(list->GetRowCount(), 2);
  // This would complete task 21 as well, but the open window must not mix new scores with the old
  // rows.
  UpdateSLGKVKTask({.selfScore = {{1, 15}}, .alliScore = {{1, 160}, {2, 50}}});
  list->jumpToRow(0);  // rows that scroll into view keep to what the window opened with
  EXPECT_EQ(list->ShowRow(0)->At("progress_label2")->getString(), "150/100");
  EXPECT_EQ(list->ShowRow(0)->At("progress_bar2")->getContentSize().width, 330);
  EXPECT_EQ(list->ShowRow(0)->At("prop_anim")->getSkin(), "prop2");
  EXPECT_EQ(list->ShowRow(1)->getSkin(), "corps");
  EXPECT_FALSE(ButtonAt(list->ShowRow(1), "lingqu")->isVisible());  // nowhere to go
  // With 11 claimed the row passes to task 12 of the same group, which needs 20. The reply names
  // no reward, so no reward window may open.
  server.Reply<SLGTaskRewardRequest>({.task = SLGTaskState{.selfScore = {{1, 15}}, .claimed = {11}}});
  Tap(ButtonAt(list->ShowRow(0), "lingqu"));
  Settle();
  EXPECT_EQ(list->ShowRow(0)->At("progress_label1")->getString(), "15/20");
  EXPECT_FALSE(IsOpen("custom_reward"));
}

TEST_F(FrontsTest, TheLeaderStartsTheResourceWar) {
  host::clocks.serverTime = 1'714'573'200'000;  // 14:20 UTC
  Config("ct_activity_res_war", "id,activity_id,level,num,enemy_num,res_speed\n1,6,2,9,20,1.5\n2,6,1,5,10,0.5");
  const auto record = MakeRef<ResourceWarRecord>();
  // The difficulty is cut to the highest level in the table, 2, whose num is 9; one step down
  // gives level 1 with 5.
  record->maxDifficulty = 5;  // more than there are
  Open("slg_activity_select_setting", ResourceWarParam{record, 6});
  EXPECT_EQ(LabelOf(Window("slg_activity_select_setting"), "value_label1"), "9");
  Tap("jian");
  EXPECT_EQ(LabelOf(Window("slg_activity_select_setting"), "value_label1"), "5");
  Forget();
  // A member who isn't the leader gets a message instead of starting the war.
  Tap("btn", "2");
  EXPECT_EQ(Messages(), Texts{"loc_crops_tips_insufficientPermissions"});
  gCorpsData.selfTitle = CORPS_JOB_TYPE::leader;
  Tap("btn", "1");
  const auto hours = ListIn(Window("slg_activity_time_setting")->root->At("slider"));
  // At 14:20 the hours from 15 to 23 are left to choose, nine rows, so row 2 is 17.
  ASSERT_EQ(hours->GetRowCount(), 9);
  Tap(ButtonAt(hours->ShowRow(2), "tick"));
  Tap("queren");
  Settle();
  const auto sent = server.Sent<SLGCorpsStartRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].time, 17);
  EXPECT_EQ(sent[0].difficulty, 1);
}

TEST_F(FrontsTest, TakingPartIsRewardedOnce) {
  // The rows stand in the table in reverse; the list puts the task for 3 members first and the one
  // for 9 second.
  Config("ct_activity_res_war_reward", "id,activity_id,task_type,para1,para2,reward\n2,6,1,,9,\n1,6,1,,3,\"5,1\"");
  const auto record = MakeRef<ResourceWarRecord>();
  record->memberCount = 4;
  const auto list = ListIn(Open("slg_activity_reward", ResourceWarParam{record, 6})->root->At("slider"));
  // Returns how many requests have been sent in all so far, so an unchanged number means the tap
  // sent nothing.
  const auto claim = [&](int row) {
    Tap(ButtonAt(list->ShowRow(row), "lingqu"));
    Settle();
    return server.Sent<SSTaskRewardRequest>().size();
  };
  // Four members are too few for the nine of this row.
  EXPECT_EQ(claim(1), 0u);
  // After a refusal the reward can still be claimed, so the next tap sends a second request. Once
  // that succeeds, a further tap sends nothing.
  server.Refuse<SSTaskRewardRequest>();
  EXPECT_EQ(claim(0), 1u);
  EXPECT_EQ(ButtonAt(list->ShowRow(0), "lingqu")->getSkin(), "green0_effect");
  server.Reply<SSTaskRewardRequest>({});
  EXPECT_EQ(claim(0), 2u);
  EXPECT_EQ(claim(0), 2u);
}

TEST_F(FrontsTest, ABuildingIsMarkedWithSymbolAndWords) {
  Config("ct_slg_map_building", "id,name\n601,loc_fort");
  SLGUnitData unit;
  unit.id = 50;
  unit.type = SLGObjectType::kvkFlag;
  unit.kvkFlag = MakeRef(SLGBuilding{.cfgId = 601});
  Open(SLGUnitFlagParam{MakeRef<SLGUnitData>(unit)});
  EXPECT_EQ(LabelOf(Window("slg_seting_unit_flag"), "name_label"), "loc_fort");
  Forget();
  // The symbol is checked before the words: the first tap complains about the missing symbol and
  // the second about the missing text. Neither closes the window.
  Tap("queren");
  Tap("symbol", "3");
  Tap("queren");
  EXPECT_EQ(Messages(), (Texts{"loc_corps_war_no_mark_tips", "loc_corps_war_no_massage_tips"}));
  EXPECT_TRUE(IsOpen("slg_seting_unit_flag"));
}

}  // namespace
