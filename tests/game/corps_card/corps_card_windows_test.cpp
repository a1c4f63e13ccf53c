/*
 * Drives the windows of the table war through the scene as a player would: the map with its
 * cities, the tip of a city, the HUD, the record and the reward preview. Pushes and queued replies
 * fill the shared war state, the scene or a window is opened on it, and the checks read nodes,
 * skins, labels and the requests sent. Several tests go on pushing or changing that state while a
 * window stands open, to see that it follows. Settle() lets answers arrive, and Run() lets time
 * pass for countdowns and changes of scene.
 */
#include "game/activity/data_activity.h"
#include "game/common/layout_parts.h"
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/corps_card/corps_card_messages.h"
#include "game/corps_card/windows/window_1112_corps_card_tip.h"
#include "game/task/data_task.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

class TableWarWindowsTest : public GameTest {
 protected:
  static constexpr std::int64_t kOwn = 10, kOther = 20;

  TableWarWindowsTest() {
    Config("ct_corps_table_stage", "id,score\n3,5000");
    Config("ct_corps_table_task", "id,task_type,para1,para2\n1,1,0,10\n2,1,0,10");
    Login();
    gCorpsData.corpsId = kOwn;
  }
  // Unless a player is given, his id is made from alliance and point, so Point(20, 7) belongs to
  // player 2007. Ids stay distinct while point numbers are below 100.
  static Ref<CorpsCardPointRecord> Point(std::int64_t alliId, int pointId, std::int64_t score,
                                         std::int64_t player = 0) {
    const auto holder = MakeRef(
        PlayerSimpleRecord{.playerId = player ? player : alliId * 100 + pointId, .name = "Ann", .alliId = alliId});
    return MakeRef(CorpsCardPointRecord{pointId, holder, score, 100});
  }
  // Scores of the alliances are given apart from those of the points, so the HUD's bar can be
  // tested with totals that the cities don't add up to.
  void PushBoard(std::vector<Ref<CorpsCardPointRecord>> points, std::int64_t own = 300, std::int64_t other = 100) {
    server.Push(CorpsCardBoardPush{
        {{.simple = {.alliId = kOwn}, .defeated = 2, .score = own},
         {.simple = {.alliId = kOther}, .defeated = 1, .score = other}},
        points});
    Settle();
  }
  static std::string BuildingAnimation(const Ref<WindowBase>& map, const std::string& point) {
    return map->root->getChildren()[0]->At(point + "/build_anim")->getCurrentAnimation();
  }
};

TEST_F(TableWarWindowsTest, TheBoardShowsItsPointsAndFollowsPushes) {
  // Own cities appear as blue, the other side's as red. A city that no push has named, such as
  // blue2, stays hidden, and one with score 0, such as red8, plays its dead animation.
  PushBoard({Point(kOwn, 1, 50), Point(kOther, 7, 80), Point(kOther, 8, 0)});
  EnterScene(SCENE_TYPE::SCENE_CORPS_CARD);
  const auto window = Window("corps_card_map");
  const auto map = window->root->getChildren()[0];
  EXPECT_TRUE(map->At("build_state_blue1")->isVisible());
  EXPECT_FALSE(map->At("build_state_blue2")->isVisible());
  EXPECT_EQ(BuildingAnimation(window, "build_state_red7"), "idle");
  EXPECT_EQ(BuildingAnimation(window, "build_state_red8"), "dead");
  // Sent while the map is open: red7 must change in place, without entering the scene again.
  PushBoard({Point(kOther, 7, 0)});
  EXPECT_EQ(BuildingAnimation(window, "build_state_red7"), "dead");

  Tap(map->At("build_state_red7/build_anim/build_button"));
  ASSERT_TRUE(IsOpen("corps_card_tip"));
  EXPECT_EQ(Window("corps_card_tip")->root->getSkin(), "btn2");
  // Attacking a city with score 0 does nothing at all: no message appears and the tip stays open.
  Tap("gongji");  // it is down
  EXPECT_TRUE(Messages().empty());
  EXPECT_TRUE(IsOpen("corps_card_tip"));
}

TEST_F(TableWarWindowsTest, ACityWithALookOfItsOwnCanBeTapped) {
  Config("ct_skin_castle", "id,res_city\n10005,castle.ani");
  const auto point = Point(kOther, 7, 80);
  // This look has a castle of its own in ct_skin_castle. The city's button is then looked up by
  // its action below red7 and not by the path through build_anim, and the tap must still open the
  // tip.
  point->player->curSkins.skins[SKIN_TYPE::CASTLE] = {.cfgId = 10'005};
  PushBoard({point});
  EnterScene(SCENE_TYPE::SCENE_CORPS_CARD);
  Tap(ButtonAt(Window("corps_card_map")->root->getChildren()[0]->At("build_state_red7"), "build"));
  EXPECT_TRUE(IsOpen("corps_card_tip"));
}

TEST_F(TableWarWindowsTest, TheTipOffersWhatCanBeDoneWithAPoint) {
  DataPlayer.id = 77;
  const auto button = Node::create();
  const struct {
    Ref<CorpsCardPointRecord> point;
    // The three cases are a fellow member, the player himself and an enemy. Player 77 holds a city
    // of his own alliance, so the check for himself has to win over the one for a fellow member.
    // The enemy comes last because his tip stays open for the taps after the loop.
    const char *skin, *view;
  } cases[] = {{Point(kOwn, 2, 50), "btn1", "loc_corps_table_button_visit"},
               {Point(kOwn, 1, 50, 77), "btn0", ""},
               {Point(kOther, 3, 50), "btn2", "loc_corps_table_button_detection"}};
  for (const auto& [point, skin, view] : cases) {
    const auto tip = Open(CorpsCardTipParam{button, point, {}});
    EXPECT_EQ(tip->root->getSkin(), skin);
    EXPECT_EQ(LabelOf(tip, "view_anim/btn_label"), view);
  }
  // No attacks are left yet, so a message says so and the tip stays. With one attack the same
  // button closes the tip and leads to the line-up.
  Tap("gongji");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_h3o_times_left_none"});
  EXPECT_TRUE(IsOpen("corps_card_tip"));
  gCorpsCard.playerData.atkCount = 1;
  Tap("gongji");
  EXPECT_FALSE(IsOpen("corps_card_tip"));
  EXPECT_TRUE(IsOpen("playerInfo_embattle"));
}

TEST_F(TableWarWindowsTest, TheHudComparesTheSidesUntilTheWarEnds) {
  Config("ct_activity", "activity_id,module_id\n7,38");
  auto activity = MakeRef(ActivityRecord{.activityId = 7, .duration = -1});
  activity->tableWar = MakeRef(TableWarActivityRecord{.stateTiming = {ServerMilliseconds(), 90'061}});
  gActivityData.activities[7] = activity;
  // The cities add up to 80 on each side while the alliances have 300 and 100. The bar must follow
  // the alliances.
  PushBoard({Point(kOwn, 1, 50), Point(kOwn, 2, 30), Point(kOther, 7, 80)});
  EnterScene(SCENE_TYPE::SCENE_CORPS_CARD);
  const auto hud = Window("corps_card_hud");
  // The two parts share a width of 256: 300 of 400 points give 192, the other 100 give 64. The
  // effect sits where they meet, at 192 - 128 = 64 when measured from the middle.
  EXPECT_EQ(hud->root->At("exp_progress1")->getContentSize().width, 192);
  EXPECT_EQ(hud->root->At("exp_progress2")->getContentSize().width, 64);
  EXPECT_EQ(hud->root->At("bar_eff")->getPosition().x, 64);
  // With no points on either side there is no ratio to divide by, so each side gets half, 128.
  PushBoard({}, 0, 0);
  EXPECT_EQ(hud->root->At("exp_progress1")->getContentSize().width, 128);
  Run(0.5);
  // Position 0 means that the label begins with this key; whatever follows it is left open.
  EXPECT_EQ(LabelOf(hud, "state_show_anim/time_label").find("loc_activity_loop_countdown"), 0u);
  // The record is shared by reference, so the open HUD sees the shortened time. Once it has run
  // out, the clouds close and the player is taken to his city.
  activity->tableWar->stateTiming.duration = 1;
  Run(1);
  EXPECT_TRUE(IsOpen("switch_scene_cloud"));
  Run(10);
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
}

TEST_F(TableWarWindowsTest, WhoIsThrownOutOfHisAllianceLeavesTheWar) {
  EnterScene(SCENE_TYPE::SCENE_CORPS_CARD);
  // The alliance is lost while the war's scene is open, and the scene has to be left without a
  // tap.
  ClearCorpsInfo();
  Run(5);
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
}

TEST_F(TableWarWindowsTest, TheHudListsWhatIsLeftToClaim) {
  const auto task = [](std::int64_t id, int state, int progress) { return MakeRef(TaskRecord{id, state, progress}); };
  // State 1 can be claimed and state 2 has been, so the list beside the button has one row.
  server.Reply<CorpsCardMapRequest>({.tasks = {task(1, 1, 10), task(2, 2, 10)}});
  RequestCorpsCardMap();
  Settle();
  EnterScene(SCENE_TYPE::SCENE_CORPS_CARD);
  Run(1);
  const auto hud = Window("corps_card_hud");
  const auto area = hud->root->At("btn_task/slider");
  ASSERT_EQ(ListIn(area)->GetRowCount(), 1);
  server.Reply<CorpsCardTaskRequest>({});
  // Claiming the last row must hide the whole area and not leave an empty list behind.
  Tap(ListIn(area)->ShowRow(0)->At("task_button"));
  Settle();
  EXPECT_EQ(server.Sent<CorpsCardTaskRequest>().back().taskId, 1);
  EXPECT_FALSE(area->isVisible());  // nothing is left
}

TEST_F(TableWarWindowsTest, TheRecordUnfoldsEachMembersFights) {
  const auto member = [](std::int64_t id, int attacks, std::int64_t power) {
    return CorpsCardMemberStat{
        MakeRef(PlayerSimpleRecord{.playerId = id, .name = "M" + std::to_string(id), .power = power}), attacks, 5};
  };
  // One request serves three views: type 0 asks for the members, 1 for the fights of one member
  // and 2 for the log.
  server.On<CorpsCardReportRequest>([&](const CorpsCardReportRequest& request) {
    CorpsCardReports reply;
    if (request.infoType == 0) reply.view = {member(1, 2, 10), member(2, 2, 30), member(3, 4, 1)};
    BattleReportRecord fight{.reportId = 9, .win = true};
    fight.attacker.player = MakeRef(PlayerSimpleRecord{.playerId = 50, .name = "Foe"});
    fight.defender.player = MakeRef(PlayerSimpleRecord{.playerId = 3, .name = "M3"});
    if (request.infoType == 1) reply.report = {fight};
    const std::int64_t day = 86'400'000;
    if (request.infoType == 2) reply.log = {{day, "loc_a"}, {3 * day, "loc_b"}, {3 * day + 1, "loc_c"}};
    return reply;
  });
  const auto window = Open("corps_card_report");
  EXPECT_EQ(GetButtonLabel(ButtonAt(window->root, "tag", 2))->getString(), "loc_corps_war_battle_record");
  Settle();
  const auto list = ListIn(window->root->At("slider"));
  // Members are sorted by attacks and then by power, both falling: M3 leads with 4 attacks in
  // spite of power 1, and M2 comes before M1 because 30 beats 10 at 2 attacks each.
  ASSERT_EQ(list->GetRowCount(), 3);
  EXPECT_EQ(list->ShowRow(0)->At("name_label")->getString(), "M3");
  EXPECT_EQ(list->ShowRow(1)->At("name_label")->getString(), "M2");
  Tap(list->ShowRow(0)->At("jiantou_button"));
  Settle();
  ASSERT_EQ(list->GetRowCount(), 4);
  const auto fight = list->ShowRow(1);
  // The record's win is told from the attacker's side. M3 defended, so the same fight is shown as
  // his defeat.
  EXPECT_EQ(fight->getSkin(), "fail");
  EXPECT_EQ(fight->At("fail_label")->getString(), "loc_commander_battle_def_lose");
  EXPECT_TRUE(fight->At("no_unit_label")->isVisible());
  // The attacker has no alliance, and the label says so instead of staying blank.
  EXPECT_EQ(fight->At("corps_name_label1")->getString(), "loc_guild_none");
  // Folding takes the row away at once, with no answer to wait for.
  Tap(list->ShowRow(0)->At("jiantou_button"));
  EXPECT_EQ(list->GetRowCount(), 3);
  Tap("tag", "2");
  Settle();
  EXPECT_EQ(window->root->getSkin(), "log");
  EXPECT_EQ(ListIn(window->root->At("slider_log"))->GetRowCount(), 7);  // two days, three entries, two ends
  // Tapping the tag that is already chosen must not ask again. The three requests are the members,
  // M3's fights and the log.
  Tap("tag", "2");
  EXPECT_EQ(server.Sent<CorpsCardReportRequest>().size(), 3u);
}

TEST_F(TableWarWindowsTest, TheRewardsOfAnOutcomeFillFromTheRight) {
  // Outcome 1 has one pair in member_reward and a contribution of 500, which fits its two icons;
  // outcome 2 has three pairs and no contribution, which fits its three. No row has order 3, so
  // that line is hidden as a whole.
  Config("ct_corps_table_reward",
         "id,order,corps_goods,corps_score,single_contribution,member_reward\n1,1,5,6,500,\"4,9\"\n2,2,0,0,0,\"4,1|5,2|"
         "11,3\"");
  const auto window = Open("corps_card_reward");
  const auto shown = [&](int outcome) {
    std::string icons;
    for (int i = 1; i <= 4; ++i) {
      icons += window->root->At("weekly_res" + std::to_string(outcome) + "/prop_anim" + std::to_string(i))->isVisible()
                   ? '1'
                   : '0';
    }
    return icons;
  };
  // Read from slot 1 to slot 4: icons take the rightmost slots, and the unused ones on the left
  // are hidden.
  EXPECT_EQ(shown(1), "0011");
  EXPECT_EQ(shown(2), "0111");
  EXPECT_FALSE(window->root->At("weekly_res3")->isVisible());

  Close("corps_card_reward");
  // This layout lacks some slots and names others icon instead of prop_anim. Outcome 1 still fills
  // slots 3 and 4, so the missing slot 3 must be passed over, and the buttons b1 and b4 must be
  // shown or hidden together with their faces.
  Layout(R"({"corps_rockover_battle_reward_preview_popup.ani": {"nodes": {
      "weekly_res1/icon1": {}, "weekly_res1/icon4": {}, "weekly_res2/prop_anim4": {},
      "weekly_res2/b4": {"button": "item", "id": "4"},
      "weekly_res1/b1": {"button": "item", "id": "1", "face": "weekly_res1/icon1"},
      "weekly_res1/b4": {"button": "item", "id": "4", "face": "weekly_res1/icon4"}}}})");
  const auto root = Open("corps_card_reward")->root, row = root->At("weekly_res1");
  EXPECT_TRUE(row->At("icon4")->isVisible());
  EXPECT_TRUE(row->At("b4")->isVisible());
  EXPECT_FALSE(row->At("icon1")->isVisible());
  EXPECT_FALSE(row->At("b1")->isVisible());
  EXPECT_EQ(root->At("weekly_res2/prop_anim4")->getSkin(), "reward") << "beside its button";
}

}  // namespace
