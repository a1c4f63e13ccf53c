/*
 * Drives the rally windows through their buttons and checks labels, skins, messages and the
 * requests that go out. The fixture supplies the configuration and builds rally details, which
 * tests put into gGVEData before they open a window, since the windows look a rally up by its id.
 * Changes then arrive as a push, a direct update or an event, and the open window has to follow. A
 * second fixture adds a running rally and an open map with two buildings. Answers of the server
 * are prepared before the tap that asks for them.
 */
#include "game/activity/activity_requests.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/server_timing.h"
#include "game/gve/gve_messages.h"
#include "game/gve/windows/rally_views.h"
#include "game/gve/windows/window_732_corps_gve_team_info.h"
#include "game/gve/windows/window_735_rally_map.h"
#include "game/gve/windows/window_736_corps_gve_send_invite.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/ui/node.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kMe = 77;

class RallyWindowsTest : public GameTest {
 protected:
  RallyWindowsTest() {
    Config("ct_corps_config", "id,value\n31,10\n32,2\n33,5\n36,\"10,20,30\"\n37,1\n38,4");
    Config(
        "ct_corps_h3o",
        "id,h3o_level,power,corps_goods,single_contribution,corps_score,leader_item,leader_res,member_item,member_res\n"
        "1,3,900,1,2,3,\"7,1|8,2\",\"11,5\",,\"11,2\"");
    Config("ct_h3o_levels", "id,loc_name,skin,level\n101,loc_tower,tower,8\n102,loc_tank,tank,9");
    Text("loc_h3o_times_left", "{0}");
    Login();
    DataPlayer.id = kMe;
  }

  // The first member becomes the leader, so the list must not be empty. The rally gathers from now
  // for 300 seconds, and the joined count always matches the member list.
  static Ref<RallyDetail> Detail(std::int64_t id, std::vector<std::int64_t> members, int state = 0) {
    const std::int64_t now = ServerSeconds();
    const auto detail = MakeRef<RallyDetail>();
    detail->rally = MakeRef(RallyRecord{
        .rallyId = id,
        .state = state,
        .joined = static_cast<int>(members.size()),
        .startAt = now,
        .endAt = now + 300,
        .gve = {1, now, now + 3'600},
        .initiator = {.playerId = members[0], .name = "Leader"}});
    for (const std::int64_t id : members)
      detail->member.push_back({.player = {.playerId = id, .name = "M" + std::to_string(id)}});
    return detail;
  }
  Ref<WindowBase> OpenTeam(const Ref<RallyDetail>& detail) {
    // The detail has to be stored before the window opens, because the window gets nothing but the
    // id. Forget then drops whatever the update itself caused.
    UpdateOneRallyDetailData(detail, true);
    Forget();
    return Open(RallyTeamParam{.rallyId = detail->rally->rallyId});
  }
  // Presses the main button and returns the messages of that press alone, after any answer has
  // come in.
  std::vector<std::string> Act() {
    Forget();
    Tap("queren");
    Settle();
    return Messages();
  }
  using Texts = std::vector<std::string>;
};

TEST_F(RallyWindowsTest, TheMainButtonDoesWhatTheRoleAllows) {
  gGVEData.todayRewardRemain = 1;
  auto window = OpenTeam(Detail(1, {kMe}));
  EXPECT_EQ(LabelOf(window, "confirm_btn/btn_label"), "loc_gve_start_battle");
  // The list has a row for each of the five places, even with a single member.
  EXPECT_EQ(ListIn(window->root->At("slider_player"))->GetRowCount(), 5);
  // The player leads this rally, so the button would start the battle, but one member is too few.
  EXPECT_EQ(Act(), Texts{"loc_h3o_team_member_not_enough"});

  // Five strangers fill the team, which is refused before the limit on joined rallies matters.
  OpenTeam(Detail(2, {1, 2, 3, 4, 5}));
  EXPECT_EQ(Act(), Texts{"loc_gve_tips_team_full"});
  // One joined rally already reaches the limit, so joining rally 3 is refused although it has
  // room.
  gGVEData.myJoinRallyIds = {9};
  OpenTeam(Detail(3, {1}));
  EXPECT_EQ(Act(), Texts{"loc_gve_tips_team_limited"});
  gGVEData.myJoinRallyIds.clear();
  // Without a reward left the player may still join, but he is asked first, and nothing is sent
  // until he confirms.
  gGVEData.todayRewardRemain = 0;
  Tap("queren");
  EXPECT_TRUE(IsOpen("confirm_dialog"));
  EXPECT_EQ(server.Sent<RallyJoinRequest>().size(), 0u);
  // The answer lists the player as a member, which is what turns the button into the one for
  // leaving.
  server.Reply<RallyJoinRequest>({Detail(3, {1, kMe})});
  Tap("confirm");
  Settle();
  EXPECT_EQ(LabelOf(Window("corps_gve_team_info"), "confirm_btn/btn_label"), "loc_gve_leave");
}

TEST_F(RallyWindowsTest, TheLeaderSeesTheFirstOneWhoJoins) {
  // Written straight into the cache, without the update function, so that the push below is the
  // first update this rally gets.
  gGVEData.rallyDetailCache[1] = Detail(1, {kMe});
  const auto window = Open(RallyTeamParam{.rallyId = 1});
  server.Push(RallyChangedPush{.rally = Detail(1, {kMe, 2})});
  Settle();
  EXPECT_NE(ListIn(window->root->At("slider_player"))->ShowRow(1)->getSkin(), "join");
}

TEST_F(RallyWindowsTest, ATeamWindowClosesWhenItsRallyIsGone) {
  OpenTeam(Detail(4, {1, kMe}));
  // The event names no rally; the window compares failRallyId with its own, so the field is set
  // before each post. 5 isn't its rally, 4 is.
  gGVEData.failRallyId = 5;
  PostEvent(EVENT_TYPE::e_event_type_gve_rally_team_fail);
  EXPECT_TRUE(IsOpen("corps_gve_team_info"));
  gGVEData.failRallyId = 4;
  PostEvent(EVENT_TYPE::e_event_type_gve_rally_team_fail);
  EXPECT_FALSE(IsOpen("corps_gve_team_info"));
}

TEST_F(RallyWindowsTest, WhoIsNotInTheTeamLeavesItWhenItsBattleStarts) {
  OpenTeam(Detail(6, {1}));
  UpdateOneRallyDetailData(Detail(6, {1, 2}), true);
  EXPECT_TRUE(IsOpen("corps_gve_team_info"));
  // The step from gathering to started closes the window for someone who isn't a member. The same
  // data for a window opened after the start changes nothing, as the end of this test shows.
  UpdateOneRallyDetailData(Detail(6, {1, 2}, 1), true);
  EXPECT_FALSE(IsOpen("corps_gve_team_info"));
  OpenTeam(Detail(6, {1, 2}, 1));  // a battle that has started can be looked at
  UpdateOneRallyDetailData(Detail(6, {1, 2}, 1), true);
  EXPECT_TRUE(IsOpen("corps_gve_team_info"));
}

TEST_F(RallyWindowsTest, TheListShowsWhatStillGathers) {
  // Returns the listed record itself and not a copy, so the times set on it below show up in the
  // list.
  const auto add = [](const Ref<RallyDetail>& detail) {
    gGVEData.rallyList.push_back(detail->rally);
    return detail->rally;
  };
  add(Detail(1, {1}))->endAt = ServerSeconds() + 360;
  add(Detail(2, {1}, 1));                               // started
  add(Detail(3, {1}))->startAt = ServerSeconds() + 60;  // not yet
  // Five members make it full, hence the "max" skin, and with two seconds left its bar is the red
  // one.
  add(Detail(4, {1, 2, 3, 4, 5}))->endAt = ServerSeconds() + 2;
  const auto window = Open("corps_gve_team_list");
  const auto list = ListIn(window->root->At("slider"));
  ASSERT_EQ(list->GetRowCount(), 2);
  const auto row = [&](int index) { return list->ShowRow(index)->At("res_anim"); };
  EXPECT_TRUE(row(0)->At("exp_progress_green")->isVisible());
  EXPECT_EQ(row(0)->At("exp_progress_green")->getContentSize().width, 78);
  EXPECT_EQ(row(0)->At("muster_specifics")->getSkin(), "look");
  EXPECT_EQ(row(1)->At("muster_specifics")->getSkin(), "max");
  EXPECT_TRUE(row(1)->At("exp_progress_red")->isVisible());
  // The gathering time of the fourth rally runs out here, but rows are chosen only when the list
  // is filled again.
  Run(4);
  EXPECT_EQ(list->GetRowCount(), 2);  // until the next repaint
  PostEvent(EVENT_TYPE::e_event_type_gve_rally_delete_rally);
  EXPECT_EQ(list->GetRowCount(), 1);
}

TEST_F(RallyWindowsTest, AnInvitationIsMeasuredByItsWidth) {
  Text("loc_h3o_team_words_default", "Come!");
  std::string sent;
  const auto window = Open(RallyInviteTextParam{[&](const std::string& text) { sent = text; }});
  EXPECT_EQ(LabelOf(window, "number_label"), "5/100");
  // The edit box hangs either in board_node or, if that is empty, as the last child of the root.
  const auto box = RefCast<EditBox>(
      window->root->At("board_node")->getChildren().empty()
          ? window->root->getChildren().back()
          : window->root->At("board_node")->getChildren()[0]);
  ASSERT_TRUE(box);
  std::string text;
  // 51 wide characters are refused where 100 is the limit, so each must count for more than one;
  // at two apiece they come to 102.
  for (int i = 0; i < 51; ++i) text += "中";
  Type(box, text);
  Tap("confirm");
  EXPECT_EQ(Messages(), Texts{"loc_h3o_team_words_too_long"});
  Type(box, "");
  Tap("confirm");
  EXPECT_EQ(sent, "Come!");
  EXPECT_FALSE(IsOpen("corps_gve_send_invite"));
}

class RallyMapTest : public RallyWindowsTest {
 protected:
  RallyMapTest() {
    // The rally has to be known, and to have started, before its map is opened. The map data is
    // written directly, so no answer of the server is needed.
    UpdateOneRallyDetailData(Detail(6, {kMe, 2}, 1), true);
    gGVEData.rallyMapData = {
        .rallyId = 6, .point = {{101, 0, 10, 20}, {102, 2, 30, 20}}, .profile = {.attackRemain = 1}};
    window_ = Open(RallyMapParam{6});
  }
  // Places are counted from 1 and points from 0: Building(1) shows point[0], which still stands,
  // and Building(2) shows point[1], which is destroyed.
  Ref<Node> Building(int index) const {
    return window_->root->At("build" + std::to_string(index) + "/building_anim/jianzhu_button");
  }
  Ref<WindowBase> window_;
};

TEST_F(RallyMapTest, PlacesWithoutABuildingAreEmpty) {
  for (int place = 1; place <= 8; ++place) {
    EXPECT_EQ(window_->root->At("build" + std::to_string(place))->isVisible(), place <= 2) << place;
  }
}

TEST_F(RallyMapTest, TheWayHomeClosesIt) {
  Tap("huicheng");
  EXPECT_FALSE(IsOpen("corps_gve_map"));
}

TEST_F(RallyMapTest, ASweepUsesOneAttack) {
  Config("ct_vip_level", "id,vip,order,buff\n1,3,1,\"1092,1\"");
  Tap(Building(1));
  // The player's level doesn't grant the sweep yet, so the window of the building opens without
  // that button.
  EXPECT_FALSE(host::FindButton(Window("floating_window"), "saodang", "")) << "that needs the right to sweep";
  TapOutside();
  gPlayerData.vipLv = 3;
  const Ref<Node> ruin = Building(2)->getParent();
  // A press replaces the animation of the ruin. The handler has to put "dead2" back, or the ruin
  // would look like a standing building after the touch.
  ruin->playAnimation("push");  // as a pressed button does
  Tap(Building(2));
  EXPECT_EQ(Messages(), Texts{"loc_gve_tips_destroyed"});
  EXPECT_EQ(ruin->getCurrentAnimation(), "dead2");
  Tap(Building(1));
  ASSERT_TRUE(IsOpen("floating_window"));
  // A refused sweep costs nothing and leaves the window open, so the same button can be pressed
  // again. Only the accepted one takes the attack from 1 to 0 and closes the window.
  server.Refuse<VipMopRequest>();
  Tap("saodang");
  Settle();
  EXPECT_EQ(gGVEData.rallyMapData.profile.attackRemain, 1);
  server.Reply<VipMopRequest>({});
  Tap("saodang");
  Settle();
  EXPECT_EQ(gGVEData.rallyMapData.profile.attackRemain, 0);
  EXPECT_FALSE(IsOpen("floating_window"));
}

TEST_F(RallyMapTest, NobodyAttacksWhatOthersHaveJustDestroyed) {
  gPlayerData.vipLv = 3;
  Config("ct_vip_level", "id,vip,order,buff\n1,3,1,\"1092,1\"");
  for (const char* button : {"queren", "saodang"}) {
    // Set back on each round, because a destroyed building wouldn't open its window at all.
    gGVEData.rallyMapData.point[0].state = 0;
    Tap(Building(1));
    // The building falls while its window is open, and no event announces it. Both buttons
    // therefore have to look at the state again when they are pressed.
    gGVEData.rallyMapData.point[0].state = 2;
    Forget();
    Tap(button);
    EXPECT_EQ(Messages(), Texts{"loc_gve_tips_destroyed"}) << button;
    EXPECT_FALSE(IsOpen("floating_window")) << button;
  }
}

TEST_F(RallyMapTest, AfterABattleItsAttackIsSpentWithoutAQuestion) {
  UpdateMyJoinRallyId({6});
  Forget();
  OpenRallyMapWindowFromBattle();
  Settle();
  // The attack just fought is taken off locally, 1 - 1 = 0, so the map can open without asking the
  // server.
  EXPECT_EQ(LabelOf(Window("corps_gve_map"), "progress_anim/number_label"), "0");
  EXPECT_TRUE(server.Sent<RallyMapRequest>().empty());
  server.Reply<RallyMapRequest>({});
  // Fresh numbers from the server already include that attack. If the local count weren't cleared,
  // it would be taken off twice.
  RequestRallyMapData(6, {});
  Settle();
  EXPECT_EQ(gGVEData.attacksSinceMapData, 0);  // these count it
}

TEST_F(RallyMapTest, FurtherAttacksAreBoughtWhileThereAreSome) {
  gGVEData.rallyMapData.profile = {.attackRemain = 0, .boughtCount = 3};
  Tap("jia");
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  // The confirmation leads to the purchase of diamonds, and no attack is requested.
  Tap("confirm");  // the player has no diamonds
  EXPECT_EQ(DataPlayer.askedToBuyDiamond, 1);
  EXPECT_EQ(server.Sent<RallyBuyAttackRequest>().size(), 0u);
  DataPlayer.diamond = 1000;
  Tap("jia");
  Tap("confirm");
  Settle();
  EXPECT_EQ(server.Sent<RallyBuyAttackRequest>().size(), 1u);
  EXPECT_EQ(gGVEData.rallyMapData.profile.attackRemain, 1);
  // One purchase takes the attacks from 0 to 1 and the count from 3 to 4.
  EXPECT_EQ(gGVEData.rallyMapData.profile.boughtCount, 4);

  // The server has booked one whose answer is lost.
  gGVEData.rallyMapData.profile = {.attackRemain = 0, .boughtCount = 3};
  // No answer comes before the timeout, so the client can't know whether it has paid. It must
  // fetch the map data anew, and that shows the attack as bought.
  server.Lose<RallyBuyAttackRequest>();
  server.Reply<RallyMapRequest>({.profile = {.attackRemain = 1, .boughtCount = 4}});
  Tap("jia");
  Tap("confirm");
  Run(host::kRequestTimeout + 1);
  Settle();
  EXPECT_EQ(LabelOf(window_, "progress_anim/number_label"), "1");
  Forget();
  Tap("jia");
  // With the count at 4 the limit is reached, and the refusal comes without a question.
  EXPECT_EQ(Messages(), Texts{"loc_gve_tips_buy_limited"});
}

TEST_F(RallyMapTest, TheLogFollowsNewAttacks) {
  Tap("rizhi");
  // 90'000 seconds are a day, an hour and no minutes; the label expected below holds the hour and
  // the minutes.
  RallyBattleRecord record{.attackWhat = 101, .star = 3, .who = {.name = "Ann"}, .time = ServerSeconds() - 90'000};
  gGVEData.rallyMapData.record.push_back(record);
  // The log is already open when the record is added, so the event has to fill its list again.
  PostEvent(EVENT_TYPE::e_event_type_gve_rally_add_new_record);
  const auto list = ListIn(window_->root->At("fight_log_anim/slider"));
  ASSERT_EQ(list->GetRowCount(), 1);
  EXPECT_EQ(list->ShowRow(0)->At("res_anim/desc_label")->getString().find("loc_gve_destroy"), 0u);
  EXPECT_EQ(list->ShowRow(0)->At("res_anim/time_label")->getString(), "1loc_hour_long0loc_minute_long");
  Tap(list->ShowRow(0)->At("queren_button"));
  EXPECT_TRUE(IsOpen("floating_window"));
}

}  // namespace
