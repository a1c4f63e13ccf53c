/*
 * Plays the windows of the alliance war against a scripted server: the map, the display over it,
 * the front page and the dialogs. The tests write stage, points, marches and membership straight
 * into the shared data, open a window, tap nodes by their paths, let time pass and read skins,
 * labels, positions and sent requests. Replies have to be scripted before the tap or push that
 * asks for them. Where time matters, the start is taken from the server's clock, so the expected
 * values follow from the seconds that have passed since.
 */
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/corps_battle/windows/war_views.h"
#include "game/corps_battle/windows/window_756_corps_battle_march.h"
#include "game/corps_battle/windows/window_757_corps_battle_garrison.h"
#include "game/panels/flag_dialog.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/place.h"
#include "tests/fixture.h"

namespace {

// The player's own alliance and the opponent's. A holder of 0 in Point means that nobody has the
// place.
constexpr std::int64_t kMe = 77, kOwn = 10, kOther = 20;

class LegionWarWindowsTest : public GameTest {
 protected:
  LegionWarWindowsTest() {
    // Point n stands at x = n * 100, so a vehicle's x tells its leg and the share of it covered:
    // 350 is half way from point 3 to point 4.
    std::string rows = "id,node,model,pos,show_pos\n";
    for (int id = 1; id <= 25; ++id) {
      const std::string i = std::to_string(id);
      rows += i + ",point" + i + ",camp,\"" + std::to_string(id * 100) + ",0\",\"" + i + ",2\"\n";
    }
    Config("ct_corps_war_point", rows);
    // In stages 5 and 6 a march costs action points, up to 3 more can be bought and one comes back
    // every 30 seconds. In stage 4 all three are 0.
    Config("ct_corps_war_stage",
           "id,begin_day,begin_time,over_day,over_time,cost_act,buy_limited,recovery_act\n"
           "4,1,10:00,2,12:00,0,0,0\n5,1,1,1,1,2,3,30\n6,1,1,1,1,2,3,30");
    // Row 53 is the score that ends a war, 1000, where the display stops counting.
    Config("ct_corps_config", "id,value\n43,\"10,5\"\n53,1000\n54,0.5\n55,1\n56,800");
    Login();
    DataPlayer.id = kMe;
    gCorpsData.corpsId = kOwn;
  }

  // The stage begins now and lasts the given seconds. Both flags are set, because without an
  // opponent or without a place in the fight the player has no field to enter.
  void SetStage(int stage, std::int64_t seconds = 600) {
    gCorpsBattleData.stage = stage;
    gCorpsBattleData.stageTiming = {ServerMilliseconds(), seconds};
    gCorpsBattleData.isCombatant = gCorpsBattleData.isMatch = true;
  }
  void EnterMap() { EnterScene(SCENE_TYPE::SCENE_CORPS_BATTLE); }
  // The window has to be open, so EnterMap comes before any call of this or of the helpers that
  // build on it.
  Ref<Node> Map() const { return Window("corps_battle_map")->root->getChildren()[0]->At("map_pic"); }
  static Ref<CorpsBattlePointRecord> Point(int id, std::int64_t holder, int members = 0) {
    const auto point = MakeRef(CorpsBattlePointRecord{.id = id, .memberCount = members});
    // A free place has no occupier at all instead of one with id 0.
    if (holder != 0) point->occupier = CorpsBattleOccupier{holder, "alliance"};
    return point;
  }
  // The menu hangs on a node of its own, "point3_0" beside the "point3" that is tapped. Each
  // visible button adds its skin and a space, so the expectations end in a space, and an empty
  // text means no menu or no button.
  std::string MenuOf(int id) const {
    const auto menu = Map()->At("point" + std::to_string(id) + "_0/menu_btn");
    if (!menu->isVisible()) return "";
    std::string text;
    for (const char* button : {"button1", "button2"}) {
      if (menu->At(button)->isVisible()) text += menu->At(button)->getSkin() + " ";
    }
    return text;
  }
  // A step pairs a point with seconds. On the way out they belong to the leg that ends there, so
  // the first is 0; on the way back they belong to the leg that begins there, so the last is 0.
  // The start is set back by startedAgo seconds, which puts the march under way.
  Ref<CorpsBattleMarchRecord> March(std::vector<CorpsBattleStep> way, std::int64_t startedAgo, std::int64_t duration,
                                    int state = 0) {
    const auto march = MakeRef<CorpsBattleMarchRecord>();
    march->state = state;
    march->point = std::move(way);
    march->timing = {ServerMilliseconds() - startedAgo * 1000, duration};
    march->player = {.playerId = kMe, .name = "Me", .nation = 1, .alliId = kOwn};
    return march;
  }
  Ref<Node> Vehicle(std::size_t index = 0) const { return Map()->At("car")->getChildren().at(index); }
};

TEST_F(LegionWarWindowsTest, APointsMenuFollowsStageHolderAndTitle) {
  SetStage(4);
  gCorpsBattleData.mineAlliance.simple.alliId = kOwn;
  gCorpsBattleData.otherAlliance.simple.alliId = kOther;
  // Own, free, the opponent's with one defender, and the opponent's without any: the last two
  // differ only in the number of members, which decides whether the place can be occupied.
  gCorpsBattleData.pointList = {{2, Point(2, kOwn)}, {3, Point(3, 0)}, {4, Point(4, kOther, 1)}, {5, Point(5, kOther)}};
  EnterMap();
  server.Reply<CorpsBattleMembersRequest>({.marchPoints = 2, .marchDuration = 30});
  // The fields are stage, tapped point, where the troop stands, leadership and the expected
  // buttons. At own point 2 a troop from elsewhere can march, a leader can also set defenders, and
  // a troop already there has no march. In stage 5 the opponent's point 4 offers nothing to a
  // troop on it as long as a defender is left, while the empty point 5 can be occupied.
  const struct {
    int stage, point, stay;
    bool isLeader;
    const char* menu;
  } cases[] = {{4, 2, 1, false, "march "},     {4, 2, 1, true, "march defend "}, {4, 2, 2, true, "defend "},
               {4, 2, 2, false, ""},           {4, 3, 1, false, "march "},       {4, 3, 3, false, "occupy "},
               {4, 4, 4, false, "back_city "}, {5, 2, 2, false, "arraying "},    {5, 4, 4, false, ""},
               {5, 5, 5, false, "occupy "},    {5, 4, 1, false, "march "}};
  for (const auto& test : cases) {
    gCorpsBattleData.stage = test.stage;
    gCorpsBattleData.stayPointId = test.stay;
    // Whoever owns the alliance is its leader; any other id takes the right away.
    gCorpsData.corpsInfo->ownerId = test.isLeader ? kMe : 1;
    Tap(Map()->At("point" + std::to_string(test.point) + "/build_btn"));
    Settle();
    EXPECT_EQ(MenuOf(test.point), test.menu) << test.stage << " " << test.point << " " << test.stay << test.isLeader;
  }
  // The other half lies under clouds in the preparation.
  gCorpsBattleData.stage = 4;
  // The taps above have asked as well, so the count is compared with itself and not with 0.
  const auto asked = server.Sent<CorpsBattleMembersRequest>().size();
  Tap(Map()->At("point20/build_btn"));
  EXPECT_EQ(server.Sent<CorpsBattleMembersRequest>().size(), asked);
}

TEST_F(LegionWarWindowsTest, BetweenWarsNobodyDefendsAPoint) {
  SetStage(5);
  gCorpsBattleData.pointList = {{3, Point(3, kOther, 1)}};
  EnterMap();
  // One player and one NPC make the two rows.
  server.Reply<CorpsBattleMembersRequest>({.player = {{.playerId = 5, .name = "Reed"}}, .npc = {{.playerId = 1}}});
  const auto countDefenders = [&] {
    Tap(Map()->At("point3/build_btn"));
    Settle();
    return ListIn(Window("corps_battle_point_info")->root->At("slider"))->GetRowCount();
  };
  EXPECT_EQ(countDefenders(), 2);
  // The scripted answer still names two defenders, so the empty list comes from the stage and not
  // from the server.
  gCorpsBattleData.stage = 1;
  EXPECT_EQ(countDefenders(), 0);
}

TEST_F(LegionWarWindowsTest, APointShowsWhoHasRelievedItsDefender) {
  SetStage(4);
  gCorpsBattleData.pointList = {{3, Point(3, kOwn, 1)}, {4, Point(4, kOwn, 1)}};
  EnterMap();
  server.Reply<CorpsBattleMembersRequest>({.player = {{.playerId = 5, .name = "Reed"}}});
  Tap(Map()->At("point3/build_btn"));
  Settle();
  server.Reply<CorpsBattleMembersRequest>({.player = {{.playerId = 6, .name = "Hale"}}});
  const auto asked = server.Sent<CorpsBattleMembersRequest>().size();
  // Three troops arriving at once give three pushes but one new request, and its answer replaces
  // the first defender.
  for (int troop = 0; troop < 3; ++troop) PushPointRefresh(3);
  Settle();
  EXPECT_EQ(ListIn(Window("corps_battle_point_info")->root->At("slider"))->ShowRow(0)->At("name_label")->getString(),
            "Hale");
  EXPECT_EQ(server.Sent<CorpsBattleMembersRequest>().size(), asked + 1);

  // The player turns to another point, and its answer comes before that for this one.
  server.Hold<CorpsBattleMembersRequest>();
  Tap(Map()->At("point4/build_btn"));
  // Two requests are out now, one for point 4 and one for the refresh of point 3. Each answer
  // holds one defender, so a window that took in both would list two.
  PushPointRefresh(3);
  Run(0.1);
  server.Release<CorpsBattleMembersRequest>();
  Settle();
  EXPECT_EQ(ListIn(Window("corps_battle_point_info")->root->At("slider"))->GetRowCount(), 1);
}

TEST_F(LegionWarWindowsTest, AnAnswerOpensItsPointWhateverHasBeenTappedSince) {
  SetStage(4);
  gCorpsData.corpsInfo->ownerId = kMe;
  gCorpsBattleData.mineAlliance.simple.alliId = kOwn;
  gCorpsBattleData.pointList = {{3, Point(3, kOwn)}};
  EnterMap();
  server.Reply<CorpsBattleMembersRequest>({});
  server.Reply<CorpsBattleGarrisonRequest>({});
  // Opens another window while the answer to the first tap is still out. The answer must open what
  // it was asked for all the same, and not be dropped because a later tap has happened.
  const auto tapAndGoOn = [this](const Ref<Node>& button) {
    Tap(button);
    {
      // The scope makes the opening count as a tap of its own and ends before the answer comes.
      const host::TapScope tap;
      Open("custom_rule");
    }
    Settle();
    Close("custom_rule");
  };
  tapAndGoOn(Map()->At("point3/build_btn"));
  EXPECT_TRUE(IsOpen("corps_battle_point_info"));
  // The place is his alliance's and he is its leader, so the second button is the one for the
  // defenders.
  tapAndGoOn(Map()->At("point3_0/menu_btn/event2"));  // its defenders
  EXPECT_TRUE(IsOpen("corps_battle_garrison"));
}

TEST_F(LegionWarWindowsTest, AMarchSeenHalfWayGoesOnFromThere) {
  SetStage(5);
  // Of the 20 seconds gone, 10 were spent on the first leg, and 10 of the 20 for the second have
  // passed. On that leg the vehicle covers 10 units a second, so the tolerance of 15 allows for
  // the moment that opening the map takes.
  gCorpsBattleData.playerMarchMap[kMe] = March({{1, 0}, {2, 10}, {4, 20}}, 20, 30);
  EnterMap();
  EXPECT_NEAR(Vehicle()->getPosition().x, 300, 15);  // half of the second leg, from 200 to 400
  EXPECT_EQ(Vehicle()->getSkin(), "F2");
  EXPECT_EQ(Map()->At("line")->getChildren().size(), 1u);
  Run(5);
  EXPECT_NEAR(Vehicle()->getPosition().x, 350, 15);
  // Eleven seconds have passed by now and only ten were left, so the vehicle rests on its goal and
  // its line is gone.
  Run(6);
  EXPECT_NEAR(Vehicle()->getPosition().x, 400, 0.1);
  EXPECT_TRUE(Map()->At("line")->getChildren().empty());
}

TEST_F(LegionWarWindowsTest, AMarchGoesOnWhileTheDeviceSleeps) {
  SetStage(5);
  gCorpsBattleData.playerMarchMap[kMe] = March({{1, 0}, {2, 10}, {3, 20}, {4, 40}}, 5, 70);
  EnterMap();
  // One single frame of 35 seconds stands for the sleep. At 5 + 35 = 40 seconds the legs of 10 and
  // 20 are over and 10 of the next 40 have passed, so the position has to come from the time and
  // can't be moved on leg by leg with each frame.
  host::Step(35);
  Run(0.5);
  EXPECT_NEAR(Vehicle()->getPosition().x, 325, 15);  // a quarter of the third leg, from 300 to 400
}

TEST_F(LegionWarWindowsTest, ACancelledMarchIsCountedFromItsEnd) {
  SetStage(5);
  // The way back takes 20 seconds and the march lasts 15, so it starts 5 seconds in: half of the
  // first leg, from 300 down to 250. Counting from the start instead would put the vehicle at 300.
  gCorpsBattleData.playerMarchMap[kMe] = March({{3, 10}, {2, 10}, {1, 0}}, 0, 15);  // the first 5 seconds are saved
  EnterMap();
  EXPECT_NEAR(Vehicle()->getPosition().x, 250, 10);
  // The skin follows the direction: "F2" above for a growing x, "F10" here for a falling one.
  EXPECT_EQ(Vehicle()->getSkin(), "F10");
  EXPECT_EQ(Vehicle()->At("march_time")->getSkin(), "own");
  Run(16);
  EXPECT_NEAR(Vehicle()->getPosition().x, 100, 0.1);
}

TEST_F(LegionWarWindowsTest, AProtectedPointLosesItsShieldInTime) {
  SetStage(5);
  const auto point = Point(3, 0);
  // The protection lasts 3 seconds from now. No push reports its end, so the map has to take the
  // shield away by its own clock.
  point->protectTime = {ServerMilliseconds(), 3};
  gCorpsBattleData.pointList = {{3, point}};
  EnterMap();
  EXPECT_TRUE(Map()->At("point3_0/shield_build")->isVisible());
  Run(5);
  EXPECT_FALSE(Map()->At("point3_0/shield_build")->isVisible());
}

TEST_F(LegionWarWindowsTest, ATapOnTheHudStopsTheWayToAPoint) {
  SetStage(5);
  gCorpsBattleData.pointList = {{3, Point(3, 0)}, {20, Point(20, kOther)}};
  EnterMap();
  server.Reply<CorpsBattleMembersRequest>({});
  const auto points = ListIn(Window("corps_battle_hud")->root->At("stronghold_occupy/slider"));
  ASSERT_EQ(points->GetRowCount(), 2);
  // The button moves the map to the place and asks for its members only on arrival.
  Tap(points->ShowRow(1)->At("chakan_button"));
  Run(0.1);
  // Comes a tenth of a second after the start, while the map is still moving. The three seconds
  // after it would have been enough for the arrival, as the second try shows.
  Tap("dingwei");
  Run(3);
  EXPECT_EQ(server.Sent<CorpsBattleMembersRequest>().size(), 0u);
  Tap(points->ShowRow(1)->At("chakan_button"));
  Run(3);
  EXPECT_TRUE(IsOpen("corps_battle_point_info"));
}

TEST_F(LegionWarWindowsTest, TheHudTellsWhatTheTroopDoes) {
  SetStage(5);
  // The display picks the player's own march by this id, which is also the key used below.
  gCorpsBattleData.player.playerId = kMe;
  EnterMap();
  const auto head = Window("corps_battle_hud")->root->At("player_head_anim");
  // Hands over one march, lets one frame pass and puts what is shown into one text. The " +" at
  // the end stands for a visible march_state.
  const auto show = [&](const Ref<CorpsBattleMarchRecord>& march) {
    UpdatePlayerMarchData({{kMe, march}});
    Step();
    return head->getSkin() + " " + head->At("name_label")->getString() +
           (head->At("march_state")->isVisible() ? " +" : "");
  };
  EXPECT_EQ(head->getSkin(), "defense");
  // Home, arrow and goal for the way out. For the way back below the places keep their order and
  // the arrow turns, although the steps now begin at the goal, and march_state is hidden.
  EXPECT_EQ(show(March({{1, 0}, {3, 9}}, 1, 9)),
            "march loc_corps_war_point_name_1loc_corps_war_point_position{T=rich/arrow_left_green_10.png}"
            "loc_corps_war_point_name_3loc_corps_war_point_position +");
  EXPECT_EQ(show(March({{2, 9}, {1, 0}}, 1, 9)),
            "march loc_corps_war_point_name_1loc_corps_war_point_position{T=rich/arrow_right_green_10.png}"
            "loc_corps_war_point_name_2loc_corps_war_point_position");
  // State 1 is a troop that stands still. At point 3 it is on "standby", and the same state at
  // point 1, its home, reads as "defense".
  EXPECT_EQ(show(March({{3, 0}}, 1, 9, 1)), "standby loc_corps_war_point_name_3loc_corps_war_point_position +");
  EXPECT_EQ(show(March({{1, 0}}, 1, 9, 1)), "defense loc_corps_war_point_name_1");  // at home
}

TEST_F(LegionWarWindowsTest, ActionPointsComeBackAlsoWhileTheDeviceSleeps) {
  Config("ct_corps_config", "id,value\n46,10");
  // An hour, so that the nearly ten minutes of this test stay well inside the stage.
  SetStage(5, kHour);
  EnterMap();
  gCorpsBattleData.player.actValue = 1;
  gCorpsBattleData.player.actRecoverAt = ServerSeconds();
  // One point comes back every 30 seconds, counted from the start: after 29 seconds none, after 30
  // one, after 70 two and after 170 five. The 10 seconds left over at 70 must not be lost. After
  // 570 it would be 20 points, but row 46 stops them at 10.
  const struct {
    double seconds;
    int points;
  } frames[] = {{29, 1}, {1, 2}, {40, 3}, {100, 6}, {400, 10}};
  for (const auto& [seconds, points] : frames) {
    // Each entry is one single frame, so a long one has to give back several points at once.
    host::Step(seconds);
    EXPECT_EQ(gCorpsBattleData.player.actValue, points) << seconds;
  }
}

TEST_F(LegionWarWindowsTest, ANewStageShowsAlsoWhenItsFieldDoesntCome) {
  SetStage(4);
  EnterMap();
  const auto strip = Window("corps_battle_hud")->root->At("state_show_anim");
  EXPECT_EQ(strip->getSkin(), "ready");
  server.Reply<CorpsBattleStageRequest>(
      {.stage = 5,
       .stageTiming = {ServerMilliseconds(), 60},
       .prepareStage = {.matchResult = true},
       .isCombatant = true});
  // The push makes the client ask for the stage first and for the field after that. The second
  // request fails here, and the stage already received must still be shown.
  server.Refuse<CorpsBattleEnterRequest>();
  server.Push(CorpsBattleNewStagePush{5});
  Settle();
  EXPECT_EQ(strip->getSkin(), "fight");
}

TEST_F(LegionWarWindowsTest, WhoWaitsOnThePreviewEntersTheField) {
  SetStage(3);
  EnterMap();
  // In stage 3 there is just a view without a field, so the list of places and the two bars have
  // to be brought in when stage 4 begins.
  EXPECT_EQ(Window("corps_battle_hud")->root->getSkin(), "view");
  server.Reply<CorpsBattleStageRequest>(
      {.stage = 4,
       .stageTiming = {ServerMilliseconds(), 60},
       .prepareStage = {.matchResult = true},
       .isCombatant = true});
  // The one point in this answer is the row counted below.
  server.Reply<CorpsBattleEnterRequest>({.points = {Point(3, kOwn)}});
  server.Push(CorpsBattleNewStagePush{4});
  Settle();
  EXPECT_EQ(ListIn(Window("corps_battle_hud")->root->At("stronghold_occupy/slider"))->GetRowCount(), 1);
  EXPECT_TRUE(IsOpen("resources_bar"));
  EXPECT_TRUE(IsOpen("chat_preview"));
}

TEST_F(LegionWarWindowsTest, TheEndOfTheWarTakesNoFightAway) {
  SetStage(6);
  EnterMap();
  // The command keeps the fight loading under the label "level", so the player is between the map
  // and the battle when the war ends.
  SceneManager.PushLoadingCommand(5, "level", EVENT_TYPE::e_event_resouce_download_success, [] {});
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_BATTLE);
  server.Reply<CorpsBattleStageRequest>({.stage = 7, .isCombatant = true});
  server.Push(CorpsBattleNewStagePush{7});
  Run(2);
  // The label shows that the end of the war has neither stopped nor replaced the loading.
  EXPECT_EQ(SceneManager.GetLoadingLabel(), "level");
  host::StopLoading("no level");  // then the way leads home
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
}

TEST_F(LegionWarWindowsTest, WhoIsThrownOutOfHisAllianceLeavesTheMapButNoFight) {
  for (const bool isFighting : {true, false}) {
    SetStage(5);
    // The round before has cleared the membership, so it has to be set again along with the stage.
    gCorpsData.corpsId = kOwn;
    EnterMap();
    if (isFighting) {
      SceneManager.PushLoadingCommand(5, "level", EVENT_TYPE::e_event_resouce_download_success, [] {});
      SceneManager.ReplaceScene(SCENE_TYPE::SCENE_BATTLE);
    }
    ClearCorpsInfo();
    Run(2);
    // Without a fight two seconds are enough to leave the map, and nothing is loading any more.
    // With one the loading goes on, and the way home waits until it has ended.
    EXPECT_EQ(SceneManager.GetLoadingLabel(), isFighting ? "level" : "");
    if (isFighting) host::StopLoading("no level");
    Settle();
    EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  }
}

TEST_F(LegionWarWindowsTest, APointIsOccupiedOnce) {
  server.Reply<CorpsBattlePointRequest>({});
  // No time passes between the two calls, so the second meets a request that is still unanswered
  // and must not send another.
  for (int tap = 0; tap < 2; ++tap) RequestPointOccupyOrGarrison(3, CorpsBattlePointAction::kOccupy);
  Settle();
  EXPECT_EQ(server.Sent<CorpsBattlePointRequest>().size(), 1u);
}

TEST_F(LegionWarWindowsTest, EachHeadquartersHasOneNameOnBothEnds) {
  // The own headquarters may lie at either end, and 26 - own is the other one. Whichever it is,
  // the own side reads as name 1 and the opponent's as name 25, so for an own 25 the two names are
  // exchanged.
  for (const int own : {1, 25}) {
    gCorpsBattleData.selfHQId = own;
    gCorpsBattleData.enemyHQId = 26 - own;
    EXPECT_EQ(GetWarPlaceName(own), "loc_corps_war_point_name_1");
    EXPECT_EQ(GetWarPlaceName(26 - own), "loc_corps_war_point_name_25");
  }
}

TEST_F(LegionWarWindowsTest, AMarchCostsActionPoints) {
  SetStage(5);
  const CorpsBattleMarchParam way{.marchPoints = 2, .marchDuration = 90'000, .targetPointId = 3};
  const auto window = Open(way);
  EXPECT_EQ(LabelOf(window, "number_label1"), "{T=rich/btn_consume_12_march_token.png} x2");
  // One point is too few for the price of 2, and the 3 bought already reach the limit of the
  // stage, so he is told so instead of being offered more.
  gCorpsBattleData.player.actValue = 1;
  gCorpsBattleData.player.actBought = 3;
  Tap("queren");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_corps_war_error_tips_12"});
  gCorpsBattleData.player.actValue = 2;
  // A refusal leaves the window open for another try.
  server.Refuse<CorpsBattleMarchRequest>();
  Tap("queren");
  Settle();
  EXPECT_TRUE(IsOpen("corps_battle_march"));
  server.Reply<CorpsBattleMarchRequest>({});
  Tap("queren");
  // Closes the window while the request is out. The answer then has to close whichever march
  // window is open when it comes, not just the one that asked.
  Tap("guanbi");
  Open(way);  // before the answer, after which he would pay for the same march again
  Settle();
  EXPECT_FALSE(IsOpen("corps_battle_march"));
}

TEST_F(LegionWarWindowsTest, TheLeaderSendsWhomHeChose) {
  SetStage(4);
  // The first list pairs each member with the point where he stands, the map gives the names. For
  // point 5 members 1 and 2 are already here, 3 stands at point 1 and counts as free, and 4
  // defends point 9.
  const auto window =
      Open(CorpsBattleGarrisonParam{5, {{1, 5}, {2, 5}, {3, 1}, {4, 9}}, {{3, {.name = "C"}}, {4, {.name = "D"}}}});
  const auto list = ListIn(window->root->At("slider"));
  const auto state = [&](int row) { return list->ShowRow(row)->At("state_label")->getString(); };
  EXPECT_EQ(state(0), "loc_corps_war_member_def_here");
  EXPECT_EQ(state(2), "loc_corps_war_member_def_none");
  // Only the beginning is compared, since the text goes on after it.
  EXPECT_EQ(state(3).find("loc_corps_war_member_def_other"), 0u);
  // Members who are here start out chosen, so this tap takes 1 away and the next adds 4. Together
  // with the untouched 2 that makes the list sent: 2 and 4.
  Tap(list->ShowRow(0)->At("xuanze_button"));
  Tap(list->ShowRow(3)->At("xuanze_button"));
  Tap("queren");
  EXPECT_FALSE(IsOpen("corps_battle_garrison"));
  EXPECT_EQ(server.Sent<CorpsBattleSendGarrisonRequest>().back().pid, (std::vector<std::int64_t>{2, 4}));
}

TEST_F(LegionWarWindowsTest, TheFrontPageFollowsTheWeek) {
  // Opens the page anew for each case, as its look is chosen from the data at that time. The
  // result is the skin, a space and the label, so an empty label leaves the space at the end.
  const auto show = [&](int stage, bool hasApplied, bool isMatched, bool fights) {
    gCorpsBattleData.stage = stage;
    gCorpsBattleData.isApply = hasApplied;
    gCorpsBattleData.isMatch = isMatched;
    gCorpsBattleData.isCombatant = fights;
    const auto window = Open("corps_battle");
    return window->root->getSkin() + " " + LabelOf(window, "next_time_label");
  };
  gCorpsBattleData.applyRuleData = {12, 4};
  EXPECT_EQ(show(3, true, false, false), "activation ");
  // The reasons have an order: not having applied comes first, then having no opponent, then not
  // being among the fighters. The case of an unmatched fighter below therefore reads as a failed
  // match.
  EXPECT_EQ(show(3, false, false, false), "ordinary loc_corps_war_enroll_failed_tips");
  EXPECT_EQ(show(4, true, false, false), "ordinary loc_corps_war_match_failed_tips");
  EXPECT_EQ(show(5, true, true, false), "ordinary loc_corps_war_over_time_tips");
  EXPECT_TRUE(Window("corps_battle")->root->At("map_btn")->isVisible());
  EXPECT_EQ(show(5, true, false, true), "ordinary loc_corps_war_match_failed_tips");
  EXPECT_FALSE(Window("corps_battle")->root->At("map_btn")->isVisible()) << "there is no field without an opponent";
  EXPECT_EQ(show(5, true, true, true), "fight ");
  EXPECT_EQ(show(7, true, true, true), "draw ");

  // From here on he is the leader, who gets a page of his own with the button to apply.
  gCorpsData.corpsInfo->ownerId = kMe;
  EXPECT_EQ(show(2, false, false, false), "leader ");
  EXPECT_EQ(Window("corps_battle")->root->At("entry_anim")->getSkin(), "grey_kc1");
  // The second number of the rule data is 4 and has to reach 5, so the tap gives a message and
  // sends nothing. With 5 it sends operation 1, and the entry turns from grey to red.
  Tap("baoming");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_corps_war_settle_fail_tips"});
  gCorpsBattleData.applyRuleData = {12, 5};
  show(2, false, false, false);
  server.Reply<CorpsBattleApplyRequest>({});
  Tap("baoming");
  Settle();
  EXPECT_EQ(server.Sent<CorpsBattleApplyRequest>().back().operation, 1);
  EXPECT_EQ(Window("corps_battle")->root->At("entry_anim")->getSkin(), "red_kc1");
  gCorpsBattleData.applyRuleData = {12, 4};
  // He has applied by now, so the same button sends operation 2 and the number isn't asked for.
  show(2, true, false, false);
  Tap("baoming");
  EXPECT_EQ(server.Sent<CorpsBattleApplyRequest>().back().operation, 2) << "too few members may still withdraw";
}

TEST_F(LegionWarWindowsTest, TheScoresGrowBetweenTheServersAnswers) {
  SetStage(5);
  CorpsBattleSideRecord own{.score = 100, .scoreSpeed = 2, .scoredAt = ServerMilliseconds()};
  // The own side has 100 and gains 2 a second, which makes 109 after 4.5 seconds.
  gCorpsBattleData.prepareStageData.mine = own;
  own.score = 990;
  // 990 and 50 a second would pass 1200 in the same time, so the label has to stop at the winning
  // score of 1000.
  own.scoreSpeed = 50;
  gCorpsBattleData.prepareStageData.other = own;
  const auto window = Open("corps_battle");
  Run(4.5);
  EXPECT_NEAR(std::stod(LabelOf(window, "integral_label_blue")), 109, 3);
  EXPECT_EQ(LabelOf(window, "integral_label_red"), "1000");
  EXPECT_EQ(server.Sent<CorpsBattleStageRequest>().size(), 0u);
  server.Refuse<CorpsBattleStageRequest>();
  // After 11.5 seconds in all one request has gone out. Its refusal must not lead to another one
  // right away.
  Run(7);
  EXPECT_EQ(server.Sent<CorpsBattleStageRequest>().size(), 1u);
}

TEST_F(LegionWarWindowsTest, AMarkNeedsASymbolAndAFewWords) {
  const auto window = Open("corps_battle_flag", MarkPointParam{5});
  // The edit box isn't always in the same place: if the board node has no children, it is the last
  // child of the root.
  const auto box = RefCast<EditBox>(
      window->root->At("board_node")->getChildren().empty()
          ? window->root->getChildren().back()
          : window->root->At("board_node")->getChildren()[0]);
  // The missing symbol is reported before the missing text. Of the two symbols tapped next the
  // later one counts, as the mark sent at the end shows.
  Tap("queren");
  Tap("symbol", "6");
  Tap("symbol", "2");
  Tap("queren");
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_corps_war_no_mark_tips", "loc_corps_war_no_massage_tips"}));
  ASSERT_TRUE(box);
  // Eleven characters are typed and ten remain, because each of these counts as two against the
  // limit of 20.
  Type(box, "中中中中中中中中中中中");
  EXPECT_EQ(box->getString(), "中中中中中中中中中中");
  EXPECT_EQ(LabelOf(window, "number_label"), "20/20");
  Tap("queren");
  EXPECT_EQ(server.Sent<CorpsBattleMarkRequest>().back().mark->flag, 2);
  EXPECT_FALSE(IsOpen("corps_battle_flag"));
}

TEST_F(LegionWarWindowsTest, TheLeaderMarksAPointAndTakesTheMarkAway) {
  SetStage(4);
  gCorpsData.corpsInfo->ownerId = kMe;
  gCorpsBattleData.pointList = {{3, Point(3, kOwn)}};
  EnterMap();
  server.Reply<CorpsBattleMembersRequest>({});
  Tap(Map()->At("point3/build_btn"));
  Settle();
  // The place has no mark yet, so the button opens the window where one is made.
  Tap("biaoji");
  EXPECT_TRUE(IsOpen("corps_battle_flag"));
  Close("corps_battle_flag");
  // An empty mark is enough: that there is an entry for the point decides. The same button now
  // takes it away at once with a single request and opens no window.
  gCorpsBattleData.flagList[3] = {};
  Tap("biaoji");
  Settle();
  EXPECT_FALSE(IsOpen("corps_battle_flag"));
  EXPECT_EQ(server.CountSent<CorpsBattleMarkRequest>(), 1);
}

TEST_F(LegionWarWindowsTest, TheRuleBookTurnsItsPages) {
  // The bars split an entry into pages. The second has three: two of type 2 with a text and a
  // picture each, and one of type 3 with the text "z" and no picture. The others have one page
  // each.
  Config("ct_corps_war_intro",
         "id,label_key,type,content,pic\n1,a,1,text,\n2,b,2|2|3,x|y|z,p.png|q.png|\n3,c,2,w,r.png");
  const auto window = Open("corps_battle_rule");
  const auto tabs = ListIn(window->root->At("slider_tag"));
  EXPECT_EQ(window->root->getSkin(), "word");
  const auto isShown = [&](const char* path) { return window->root->At(path)->isVisible(); };
  // With a single page there is nothing to turn, so the button for the next page is hidden.
  EXPECT_FALSE(isShown("xia_button"));
  Tap(tabs->ShowRow(1)->At("yeqian_button"));
  EXPECT_EQ(window->root->At("dots")->getChildren().size(), 3u);
  // Going back from the first page leads round to the last, which shows the list of buildings
  // instead of the picture. Its row 0 holds the page's text.
  Tap("shang");
  const auto area = window->root->At("pic_area");
  const auto picture = area->getChildren().at(0);
  const auto buildings = RefCast<GUIScrollSlider>(area->getChildren().at(1));
  EXPECT_FALSE(picture->isVisible());
  EXPECT_EQ(buildings->ShowRow(0)->At("desc_label")->getString(), "z");
  EXPECT_TRUE(buildings->ShowRow(1));
  // Going on from the last page leads round to the first, where the two change places again.
  Tap("xia");
  EXPECT_TRUE(picture->isVisible());
  EXPECT_FALSE(buildings->isVisible());
  // The third entry has one page, so the dots and the button of the entry before must be cleared
  // away.
  Tap(tabs->ShowRow(2)->At("yeqian_button"));
  EXPECT_TRUE(window->root->At("dots")->getChildren().empty());
  EXPECT_FALSE(isShown("xia_button"));
}

}  // namespace
