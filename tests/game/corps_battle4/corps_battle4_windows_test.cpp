/*
 * Opens the scrum war's report, map and HUD windows against a fake server and checks them by node
 * skins, visibility, labels and messages. The map tests share a fixture whose Enter serves the map
 * reply and opens the map; Tell then pushes a change to one point, and Building finds its node.
 * The own player and alliance ids in DataPlayer and gCorpsData decide how a point is coloured.
 * Small layouts with known animation lengths let Run move time to a chosen moment.
 */
#include "game/activity/data_activity.h"
#include "game/activity/event_records.h"
#include "game/chat/windows/window_321_chat_preview.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps_battle4/corps_battle4_messages.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

class ScrumWarWindowsTest : public GameTest {
 protected:
  ScrumWarWindowsTest() {
    Config("ct_activity_corps_scrum_map", "id,point_name,show_pos\n1,loc_mill,\"3,4\"");
    Login();
  }
};

TEST_F(ScrumWarWindowsTest, TheRecordTellsTheFightsFromThePlayersSide) {
  DataPlayer.id = 77;
  // The attacker wins and the player with id 77 is the defender, so the row must show a defeat
  // although win is true.
  BattleReportRecord fight{.reportId = 9, .pointId = 1, .win = true, .leaveMsg = LeaveMessageRecord{"Thanks!"}};
  fight.attacker.player = MakeRef(PlayerSimpleRecord{.playerId = 50, .name = "Foe", .serverId = 12});
  fight.attacker.alliance = MakeRef(AllianceSimpleRecord{.name = "Secret"});
  fight.defender.player = MakeRef(PlayerSimpleRecord{.playerId = 77, .name = "I"});
  // A report without players or a message, to check that a row copes with the gaps.
  BattleReportRecord halfKnown{.reportId = 10, .pointId = 1};
  // The answer depends on the requested type: 1 brings the two fights, 2 a log without entries,
  // anything else the overview.
  server.On<ScrumWarReportRequest>([&](const ScrumWarReportRequest& request) {
    ScrumWarReportReply reply{.type = "scrum_war_view"};
    if (request.type == 1) reply = {.type = "scrum_war_report", .report = {fight, halfKnown}};
    if (request.type == 2) reply = {.type = "scrum_war_log"};
    return reply;
  });
  const auto window = Open("corps_battle4_report");
  EXPECT_EQ(window->root->getSkin(), "overview");
  Tap(window->root->At("tag_anim2"));
  // Until the reply has arrived the tab shows its empty skin; Settle then brings the list.
  EXPECT_EQ(window->root->getSkin(), "empty");
  Settle();
  EXPECT_EQ(window->root->getSkin(), "report");
  const auto list = ListIn(window->root->At("slider2"));
  const auto row = list->ShowRow(0);
  EXPECT_EQ(row->getSkin(), "fail");
  // find returning 0 means that the title begins with this text; what follows it is left open.
  EXPECT_EQ(row->At("title_label")->getString().find("loc_mill{C=#83FF31}(x:3, y:4)   {C=#ffffff}"), 0u);
  // The foe's alliance name must not be given away in the row.
  EXPECT_EQ(row->At("corps_name_label1")->getString().find("Secret"), std::string::npos);
  EXPECT_EQ(row->At("leave_word_anim")->getSkin(), "unread1");
  // Opening the message is what turns it from unread to read.
  Tap(row->At("leave_word_anim/du_button"));
  EXPECT_EQ(row->At("leave_word_anim")->getSkin(), "read1");
  EXPECT_FALSE(list->ShowRow(1)->At("leave_word_anim")->isVisible());
  EXPECT_FALSE(list->ShowRow(1)->At("star_anim")->isVisible());
  Tap(window->root->At("tag_anim3"));
  Settle();
  // The log reply holds no entries, so this tab stays empty even after the answer.
  EXPECT_EQ(window->root->getSkin(), "empty");
}

class ScrumWarMapTest : public GameTest {
 protected:
  static constexpr std::int64_t kOwn = 10, kMe = 77;

  ScrumWarMapTest() {
    // The entry animations last 1 and 2 seconds, so there is a moment when one has ended and the
    // other still plays.
    Layout(R"({"b.ani": {"nodes": {"build_btn": {"button": "build"}, "build_anim": {}}},
               "cast.ani": {"animations": {"chuxian": 1}}, "slow.ani": {"animations": {"chuxian": 2}},
               "loop.ani": {"animations": {"xunhuan": 1}}})");
    // Building 0 is of type 1 and building 1 of type 3. The skills' target_type is matched against
    // these.
    Config("ct_activity_corps_scrum_map",
           "id,type,pos,point_ani,point_name\n1,1,\"0,0\",b.ani,loc_camp\n2,3,\"9,9\",b.ani,loc_factory");
    // Skill 2 fits type 3 alone and costs 30; skill 4 fits types 1 and 3, costs 20 and has no cast
    // animation.
    Config("ct_activity_corps_scrum_skill",
           "id,order,icon,energy,target_type,layer,skill_cast,skill_during\n"
           "2,1,s.png,30,3,1,\"cast.ani,slow.ani\",loop.ani\n"
           "4,2,s.png,20,\"1,3\",0,,loop.ani");
    Config("ct_activity_config", "id,para\n59,100");
    Login();
    DataPlayer.id = kMe;
    gCorpsData.corpsId = kOwn;
  }
  static Ref<ScrumWarAllianceRecord> Alliance(std::int64_t id, std::int64_t score) {
    return MakeRef(ScrumWarAllianceRecord{.alliance = {.alliId = id, .name = "A"}, .score = score});
  }
  static Ref<ScrumWarPointRecord> Point(int id, std::int64_t alliId, std::int64_t player = 0) {
    const auto point = MakeRef(ScrumWarPointRecord{.id = id});
    // An alliance id of 0 leaves the occupier unset, which makes the point neutral.
    if (alliId != 0) point->occupier = ScrumWarOccupier{alliId, MakeRef(PlayerSimpleRecord{.playerId = player})};
    return point;
  }
  void Enter(std::vector<Ref<ScrumWarPointRecord>> points) {
    // Our alliance starts behind, 100 to 300, and the player has 20 energy. The ranking and skill
    // tests rely on both numbers.
    ScrumWarMapReply reply{.alliance = {Alliance(kOwn, 100), Alliance(20, 300)}, .point = std::move(points)};
    reply.player = ScrumWarPlayerRecord{.energy = ScrumWarEnergyRecord{.count = 20}};
    server.Reply<ScrumWarMapRequest>(reply);
    gCorpsBattle4Data.EnterCorpBattle4Map(7);
    Settle();
    Run(0.5);
  }
  void Tell(const Ref<ScrumWarPointRecord>& point) {
    ScrumWarFieldPush push;
    push.point = {point};
    server.Push(push);
    Settle();
  }
  Ref<Node> Building(std::size_t index) const {  // in the order of the table
    // The buildings hang under the root's first child. at() throws on an index past the end
    // instead of reading beyond the list.
    return Window("corps_battle4_map")->root->getChildren()[0]->getChildren().at(index);
  }
};

TEST_F(ScrumWarMapTest, ThePlayersStationFollowsThePoint) {
  Enter({Point(1, 20), Point(2, 0)});
  // The ground tells who holds a point: red for another alliance, white for nobody, green for the
  // player himself and blue for a fellow member.
  EXPECT_EQ(Building(0)->At("bottom_anim")->getSkin(), "red");
  EXPECT_EQ(Building(1)->At("bottom_anim")->getSkin(), "white");
  Tell(Point(1, kOwn, kMe));
  EXPECT_EQ(Building(0)->At("bottom_anim")->getSkin(), "green");
  EXPECT_EQ(gCorpsBattle4Data.selfPlayerPoint, 1);
  EXPECT_EQ(LabelOf(Window("corps_battle4_hud"), "player_head_anim/station_label"), "");  // the player isn't told yet
  Tell(Point(1, kOwn, 55));                                                               // a fellow member's now
  EXPECT_EQ(Building(0)->At("bottom_anim")->getSkin(), "blue");
  // Losing the point to a fellow member must clear the player's station, though the alliance still
  // holds it.
  EXPECT_EQ(gCorpsBattle4Data.selfPlayerPoint, 0);
}

TEST_F(ScrumWarMapTest, ASkillIsAimedAtWhatItFits) {
  Enter({Point(1, 0), Point(2, 0)});
  // The slots don't follow the order column upwards: slot 2 holds skill 2, whose order is 1, and
  // slot 1 holds skill 4.
  Tap("skill", "2");  // it costs 30 of 20
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_battle_require_more_energy"});
  Tap("skill", "1");  // the shield stands first, and costs all 20
  // Skill 4 fits type 1, so building 0 is marked as a possible target.
  ASSERT_TRUE(Building(0)->At("skill_select")->isVisible());
  // While a skill is being aimed, a tap on a building casts it there and must not open the
  // building's tip.
  Tap(Building(1)->At("build_btn"));
  Settle();
  EXPECT_EQ(server.Sent<ScrumWarSkillRequest>().back().skillId, 4);
  EXPECT_FALSE(IsOpen("corps_battle4_build_tips"));
  // Set directly, because 20 energy wouldn't allow skill 2 to be picked in the window. It fits
  // type 3, so building 0 refuses it.
  gCorpsBattle4Data.useSkinId = 2;
  Forget();
  Tap(Building(0)->At("build_btn"));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_corps_scrum_skill_target_wrong_tips"});
  // A click on the open scene ends the aiming; useSkinId 0 means that no skill is chosen, and a
  // building tap opens the tip again.
  PostEvent(EVENT_TYPE::e_event_scene_clicked);
  EXPECT_EQ(gCorpsBattle4Data.useSkinId, 0);
  Tap(Building(0)->At("build_btn"));
  EXPECT_TRUE(IsOpen("corps_battle4_build_tips"));
}

TEST_F(ScrumWarMapTest, ALongTipStaysOnItsBoard) {
  Text("loc_corps_scrum_energy_recover_tips", "Energy comes back\nall the time,\nuntil there is\nno room for more.");
  Enter({Point(1, 0)});
  Tap("energy");
  const Ref<Node> tip = Window("floating_window")->root;
  const Rect board = tip->At("board")->getBoundingBox(), text = tip->At("desc_label")->getBoundingBox();
  // The board grows with its text and keeps a margin of 16 above and below, 32 in all.
  EXPECT_EQ(board.height, text.height + 32);
  EXPECT_EQ(board.y + 16, text.y);
}

TEST_F(ScrumWarMapTest, ASkillIsCastOnceLastsAndEnds) {
  Enter({Point(1, 0), Point(2, 0)});
  const auto point = Point(2, 0);
  // The skill runs for 5 seconds from now.
  point->skill = {{2, 3, ServerTiming{ServerMilliseconds(), 5}}};
  const auto shown = [&] {
    std::string files;
    for (const auto& node : Building(1)->At("build_anim")->getChildren()) files += node->getFile() + " ";
    return files;
  };
  Tell(point);
  EXPECT_EQ(shown(), "cast.ani slow.ani ");
  // The same point pushed again must not start the cast a second time.
  Tell(point);
  EXPECT_EQ(shown(), "cast.ani slow.ani ");
  // After 1.3 seconds the one-second cast is over and the loop has taken its place, while the
  // two-second one is still playing.
  Run(1.3);
  EXPECT_EQ(shown(), "loop.ani slow.ani ");
  Run(1);
  EXPECT_EQ(shown(), "loop.ani ");
  // A repeated push during the loop must not bring the cast back either.
  Tell(point);
  EXPECT_EQ(shown(), "loop.ani ");
  EXPECT_TRUE(Building(1)->At("corps_anim/skill_1")->isVisible());
  // This goes well past the 5 seconds, so the loop and the skill's icon have to be gone without
  // another push.
  Run(6);
  EXPECT_EQ(shown(), "");
  EXPECT_FALSE(Building(1)->At("corps_anim/skill_1")->isVisible());
}

TEST_F(ScrumWarMapTest, TheAlliancesChangePlaces) {
  Enter({Point(1, 0)});
  const auto hud = Window("corps_battle4_hud");
  EXPECT_TRUE(IsOpen(ChatPreviewParam::kWindow) && IsOpen(ResourceBarParam::kWindow));
  const auto score = [&](int row) { return LabelOf(hud, "rank" + std::to_string(row) + "/integral_label"); };
  // The fixture's function Point hides the type of that name, so the type has to be written as
  // struct Point.
  const struct Point first = hud->root->At("rank1")->getPosition(), second = hud->root->At("rank2")->getPosition();
  EXPECT_EQ(score(1), "300");
  // Two alliances take part, so the third row stays hidden.
  EXPECT_FALSE(hud->root->At("rank3")->isVisible());
  EXPECT_EQ(hud->root->At("rank1/score_bar")->getContentSize(), (Size{63, 13}));
  EXPECT_EQ(hud->root->At("energy_anim/energy_bar")->getContentSize(), (Size{21, 13}));  // of 21.2
  ScrumWarFieldPush push;
  // Only our alliance is pushed, now with 500 against the 300 that the other keeps from the map
  // reply.
  push.alliance = {Alliance(kOwn, 500)};
  server.Push(push);
  Settle();
  Run(1);
  EXPECT_EQ(score(2), "500");
  // The row nodes keep their alliances and trade positions: rank2 still shows ours but now stands
  // on top.
  EXPECT_EQ(hud->root->At("rank2")->getPosition(), first);
  EXPECT_EQ(hud->root->At("rank1")->getPosition(), second);
}

TEST_F(ScrumWarMapTest, TheEndOfTheWarLeadsHomeButTakesNoFightAway) {
  Config("ct_activity", "activity_id,module_id\n9," + std::to_string(ActivityType::corpsBattle4));
  const auto activity = MakeRef(ActivityRecord{.activityId = 9, .duration = -1, .endTime = -1});
  activity->scrumWar = MakeRef<ScrumWarActivityRecord>();
  // The war has its own timing of 5 seconds, while the activity around it carries -1 for its
  // duration and end.
  activity->scrumWar->timing = {ServerMilliseconds(), 5};
  gActivityData.activities[9] = activity;
  Enter({Point(1, 0)});
  // A level is still loading for a battle when the war runs out.
  SceneManager.PushLoadingCommand(5, "level", EVENT_TYPE::e_event_resouce_download_success, [] {});
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_BATTLE);
  gActivityData.activities.erase(9);  // it ends together with the war
  Run(8);
  // 8 seconds are past the war's end, yet the loading goes on: the way home must wait for it.
  EXPECT_EQ(SceneManager.GetLoadingLabel(), "level");
  // Once the loading has stopped, nothing holds the player back, and the city has to follow within
  // 3 seconds.
  host::StopLoading("no level");
  Run(3);
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
}

TEST_F(ScrumWarMapTest, WhoIsThrownOutOfHisAllianceLeavesTheWar) {
  Enter({Point(1, 0)});
  // No push tells of the end here; the missing alliance alone has to send the player home.
  ClearCorpsInfo();
  Run(5);
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
}

TEST_F(ScrumWarMapTest, TheTipRefusesWhatCantBeDone) {
  const auto point = Point(2, 20);
  // Skill 4 shields point 2 for 60 seconds, long enough to last through the test.
  point->skill = {{4, 1, ServerTiming{ServerMilliseconds(), 60}}};
  Enter({Point(1, 0), point});
  // Taps a building and then a button of its tip, and returns the first message or an empty string
  // if there was none. Old messages and windows are cleared first so that they can't be taken for
  // the result of this tap.
  const auto tap = [&](std::size_t building, const char* type, const char* id) {
    Forget();
    for (const int open : {1202, 1206}) WindowManager.GetCurrentWindowManager().CloseWindow(open);
    Tap(Building(building)->At("build_btn"));
    Tap(type, id);
    const auto messages = Messages();
    return messages.empty() ? "" : messages[0];
  };
  EXPECT_EQ(tap(1, "factory", "2"), "loc_corps_scrum_under_protect_tips");
  EXPECT_EQ(tap(0, "biaoji", ""), "loc_corps_scrum_mark_tips");
  // Marking a point needs a title in the alliance: the same tap that was refused before opens the
  // flag window for the leader.
  gCorpsData.selfTitle = CORPS_JOB_TYPE::leader;
  EXPECT_EQ(tap(0, "biaoji", ""), "");
  EXPECT_TRUE(IsOpen("corps4_battle_flag"));
  // Point 1 is neutral and unshielded, so the tap passes without a message and the request for
  // point 1 goes out.
  EXPECT_EQ(tap(0, "camp", "1"), "");
  EXPECT_EQ(server.Sent<ScrumWarOccupyRequest>().back().pointId, 1);
}

}  // namespace
