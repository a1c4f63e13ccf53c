// The list of the alliance's rallies, of what comes to the player's city, and of the activities on the map.
#include "game/activity/event_records.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/window_630_slg_march_retreat.h"
#include "game/slg/windows/window_635_slg_map_military.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

// A faked server feeds the list window: a test fills military_, bosses_ and declared_, opens the
// list, and the handler answers its request from these vectors. Later changes arrive as
// SLGMilitaryPush, after which Settle lets the window catch up. The tests then read skins, texts
// and bar widths from the nodes, and the sent requests from the server. Times follow host::clocks,
// which Run moves on, so each expected countdown is a start value less the seconds run.
// MilitaryActivitiesTest adds a second handler for the activities, which have their own request
// and list.
constexpr std::int64_t kMe = 77, kAnna = 11, kBen = 12;
constexpr int kList = 635, kDetails = 636, kTroops = 622, kSpeed = 631;

// The constructor sets tables, clock, player and alliance before a test opens the window. The
// vectors at the end are read when the request comes in, so a test may go on filling them until it
// calls OpenList.
class MilitaryWindowTest : public GameTest {
 protected:
  MilitaryWindowTest() {
    // These five texts put their argument in angle brackets, so an expected "<00:09:50>" has gone
    // through a text, while a bare "00:09:50" has not. A key that has no text here shows up as the
    // key itself.
    for (const char* key : {"loc_badarmy_time_left", "loc_slg_monster_assemble_info_2", "loc_kvk_2_distance",
                            "loc_maze_unlock_countdown", "loc_corps_activity_tips_8"}) {
      Text(key, "<{0}>");
    }
    Text("loc_corps_activity_tips_11", "{0}/{1}");
    Text("loc_commander_battle_server1", "");
    Config("ct_slg_config", "id,value\n403,9\n426,600");
    Config("ct_slg_monster_assemble", "id,name,level,ui_model\n2,fortress,4,fort");
    Config("ct_slg_map_building", "id,name,building_level,res_ui\n3,gate,2,gate.ani");
    Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::SLGMap) + ",1,1");
    ClearSLGData();
    EnterScene();
    // In milliseconds, as is the start in a ServerTiming; the length that follows it there is in
    // seconds.
    host::clocks.serverTime = 1'000'000'000;
    DataPlayer.id = kMe;
    gCorpsData.corpsId = 5;
    server.On<SLGMilitaryRequest>([this](const SLGMilitaryRequest&) {
      SLGMilitaryReply reply;
      reply.military = military_;
      reply.boss = bosses_;
      reply.declaredBuilding = declared_;
      reply.remainJoinReward = 7;
      return reply;
    });
  }
  // gCorpsData is global and outlives the test, so the alliance set above must not reach the next
  // one.
  ~MilitaryWindowTest() override { gCorpsData.corpsId = -1; }

  // Starts now, so the whole length is still left when the timing is made.
  static ServerTiming For(std::int64_t seconds) { return {host::clocks.serverTime, seconds}; }
  // The line runs 3 tiles one way and 4 the other, 5 in all, and ends at the x:13 y:14 that rows
  // show as their place. A test adds walking or assembling times itself.
  static Ref<SLGMarchData> March(std::int64_t id, std::int64_t sender, std::string_view action) {
    const auto march = MakeRef<SLGMarchData>();
    march->id = id;
    march->mapId = 3;
    march->senderId = sender;
    march->player = MakeRef(PlayerSimpleRecord{.playerId = sender});
    march->action = action;
    march->state = SLGTroopState::marching;
    march->line = {{10, 10}, {13, 14}};
    march->power = 1000;
    return march;
  }
  // The march knows its sender only by id; the names that rows show come from this map, which has
  // the same three players for every march.
  Ref<SLGMilitaryData> Add(const Ref<SLGMarchData>& march) {
    const auto military = MakeRef<SLGMilitaryData>();
    military->march = march;
    for (const auto& [id, name] : {std::pair(kMe, "Me"), {kAnna, "Anna"}, {kBen, "Ben"}}) {
      military->player[id] = MakeRef(PlayerSimpleRecord{.playerId = id, .name = name, .power = id});
    }
    military_.push_back(military);
    return military;
  }
  // A rally that gathers for ten minutes.
  Ref<SLGMilitaryData> AddRally(std::int64_t id, std::int64_t leader, std::vector<std::int64_t> joiners) {
    const auto rally = Add(March(id, leader, SLGAtkType::rally));
    rally->march->state = SLGTroopState::assembling;
    rally->march->assembling = SLGStay{{10, 10}, For(600)};
    rally->target = "assembleMonster";
    rally->assembleMonster = SLGTarget{.cfgId = 2};
    // The id is raised before each use: a rally 100 with two joiners gets the marches 101 and 102,
    // in the order of the list.
    for (const std::int64_t joiner : joiners) rally->joiner.push_back(March(++id, joiner, SLGAtkType::join));
    return rally;
  }

  // Settle lets the server's answer arrive, so the rows are there when the root is returned.
  Ref<Node> OpenList(const Ref<AutoJoinState>& state = MakeRef<AutoJoinState>()) {
    const auto window = Open("slg_map_military", MilitaryListParam{state, true});
    Settle();
    return window->root;
  }
  // All that is listed, by its look.
  std::string Rows(const char* area = "slider") {
    const auto list = ListIn(Window(kList)->root->At(area));
    std::string rows;
    for (int i = 0; i < list->GetRowCount(); ++i) {
      const auto row = list->ShowRow(i);
      // In the slider the look belongs to the inner res_anim; a row without one, or a row of
      // another list, gives its own skin. Each skin is followed by a space, the last one too, so
      // expected strings end with a space.
      rows += (row->Find("res_anim") && area == std::string("slider") ? row->At("res_anim") : row)->getSkin() + " ";
    }
    return rows;
  }
  Ref<Node> Row(int index) {
    const auto row = ListIn(Window(kList)->root->At("slider"))->ShowRow(index);
    Step();  // fills in the times
    return row;
  }
  // In the order of sending and with repeats, so that a march recalled from two buttons is listed
  // twice.
  std::vector<std::int64_t> Recalled() const {
    std::vector<std::int64_t> marches;
    for (const auto& request : server.Sent<SLGRetreatRequest>()) marches.push_back(request.marchId);
    return marches;
  }

  std::vector<Ref<SLGMilitaryData>> military_;
  std::vector<Ref<BossRallyData>> bosses_;
  std::vector<SLGDeclaredBuilding> declared_;
};

TEST_F(MilitaryWindowTest, EachTabHasItsRows) {
  // The mark ends right now, yet the row counts 600 seconds from here, as many as row 426 of
  // ct_slg_config holds: after ten seconds it says 00:09:50.
  declared_ = {{.bid = 1, .cfgId = 3, .markEndAt = host::clocks.serverTime, .point = {5, 6}}};
  bosses_ = {MakeRef<BossRallyData>()};
  bosses_[0]->bossId = 50;
  bosses_[0]->cfgId = 2;
  bosses_[0]->timing = For(100);
  AddRally(100, kAnna, {});
  // Added after rally 100 but with a joiner, so it has to move up before it.
  AddRally(110, kBen, {kAnna});
  Add(March(120, kAnna, SLGAtkType::rally))->march->walking = SLGWalking{.timing = For(60)};
  const auto attack = Add(March(130, kAnna, SLGAtkType::attack));
  attack->march->city = SLGTarget{.pid = 99};
  const auto alarm = Add(March(140, kBen, SLGAtkType::attack));
  alarm->march->city = SLGTarget{.pid = kMe};
  alarm->pid = kMe;
  // It has neither a player nor a city. The pid alone must bring it into the alert, and the row
  // must cope with the missing sender.
  const auto invasion = Add(March(135, 0, SLGAtkType::attack));
  invasion->march->player = nullptr;
  invasion->pid = kMe;

  const auto root = OpenList();
  // The declared building, the boss, three rallies and the attack make the 6 on the first tab; the
  // two marches against the player are counted on the second instead.
  EXPECT_EQ(Rows(), "struggle1 boss initiate initiate initiate attack1 ");
  EXPECT_EQ(root->At("reward_label")->getString(), "loc_slg_monster_assemble_info_17");
  EXPECT_EQ(root->At("tag_anim1/num")->getString(), "6");
  EXPECT_EQ(root->At("tag_anim2/num")->getString(), "2");
  Run(10);
  EXPECT_EQ(Row(0)->At("res_anim/struggle_time_label")->getString(), "<00:09:50>");
  const auto boss = Row(1)->At("res_anim");
  // 100 seconds less the 10 that have run leave 90.
  EXPECT_EQ(boss->At("initiate_time_label")->getString(), "<00:01:30>");
  EXPECT_EQ(boss->At("initiate_bar_yellow")->getContentSize().width, 29);
  EXPECT_EQ(Row(2)->At("player_name")->getString(), "<Ben>");  // the most joiners first
  EXPECT_EQ(Row(2)->At("initiate_time")->getString(), "00:09:50");

  Tap("tag", "2");
  EXPECT_EQ(root->getSkin(), "alarm");
  // The march without a player comes first, although it was added last; row 1 is therefore Ben's
  // attack.
  EXPECT_EQ(Rows(), "aaslt attack2 ");
  const auto row = Row(1)->At("res_anim");
  EXPECT_EQ(row->At("join_name1")->getString(), "Ben");
  EXPECT_EQ(row->At("join_name2")->getString(), "Me");

  // Only ids are sent for what has gone. With both marches removed the open tab must change to its
  // empty look, and its number must say 0 rather than vanish.
  server.Push(SLGMilitaryPush{.removed = {135, 140}});
  Settle();
  EXPECT_EQ(root->getSkin(), "empty_alarm");
  EXPECT_FALSE(root->At("tag_anim2/notify")->isVisible());
  EXPECT_TRUE(root->At("tag_anim2/num")->isVisible());
  EXPECT_EQ(root->At("tag_anim2/num")->getString(), "0");
  EXPECT_TRUE(root->At("tag_anim1/notify")->isVisible());

  Tap("tag", "1");
  bosses_[0]->point = {20, 21};
  // This push names no marches and no declared building. The marches stay listed all the same,
  // while the declared building is dropped.
  server.Push(SLGMilitaryPush{{.boss = bosses_}});
  Settle();
  EXPECT_EQ(Rows(), "boss initiate initiate initiate attack1 ");  // the declared war is over
  Tap(ButtonAt(Row(0), "initiate"));
  // The list closes at once, but the event for the camera is looked for only after Settle.
  EXPECT_FALSE(IsOpen(kList));
  Settle();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_move_camera_to_tile), 1);
}

// Each case opens the list anew with a single march of Anna's, so row 0 is the one under test.
TEST_F(MilitaryWindowTest, ARowShowsWhatItsMarchGoesFor) {
  const struct {
    std::string_view action, target;
    std::int64_t city;      // whose; 0: none
    const char *skin, *at;  // the look, and what stands for the place
  } cases[] = {
      {SLGAtkType::rally, "placementBoss", 0, "initiate", "x:13 y:14"},
      {SLGAtkType::rally, "pid", kBen, "city1", "Ben"},
      {SLGAtkType::rally, "pid", kMe, "city2", "Me"},
      {SLGAtkType::rally, "kvkBuilding", 0, "city1", "x:13 y:14"},
      {SLGAtkType::rally, "front", 0, "city1", "x:13 y:14"},
      {SLGAtkType::attack, "pid", kMe, "attack2", "x:13 y:14"},
      {SLGAtkType::join, "pid", kMe, "join", "x:13 y:14"},
      {SLGAtkType::reinforce, "pid", kMe, "join2", "x:13 y:14"},
  };
  for (const auto& expected : cases) {
    SCOPED_TRACE(std::string(expected.action) + " " + std::string(expected.target) + " " + expected.skin);
    military_.clear();
    const auto military = Add(March(1, kAnna, expected.action));
    military->march->walking = SLGWalking{.speed = 1, .timing = For(60)};
    military->target = expected.target;
    // All three are filled in every case, so that only the name in target can decide which of them
    // the row shows.
    military->placementBoss = military->kvkBuilding = military->front = SLGTarget{.cfgId = 3};
    if (expected.city) military->march->city = SLGTarget{.pid = expected.city};
    OpenList();
    // A march on the player's own city is listed in the alert. Here the city's pid is enough for
    // that, as military->pid is never set.
    if (expected.city == kMe) Tap("tag", "2");
    const auto row = Row(0)->At("res_anim");
    EXPECT_EQ(row->getSkin(), expected.skin);
    const bool isRally = expected.action == SLGAtkType::rally;
    // Rallies write their goal into another label than single marches do. A rally on a city shows
    // the owner's name there instead of the tile.
    EXPECT_EQ(row->At(isRally ? "coordinate_label" : "join_coordinate2")->getString(), expected.at);
    // A rally against the player himself offers no button to take part in it.
    EXPECT_EQ(row->At("initiate_btn_anim")->isVisible(), isRally && expected.city != kMe);
    EXPECT_FALSE(row->At("join_btn_anim")->isVisible());
  }

  // The window of the last case is still open, with the reinforcing march in row 0.
  Tap(ButtonAt(Row(0), "zuobiao"));
  EXPECT_FALSE(IsOpen(kList));
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_SLG_UNION);
}

TEST_F(MilitaryWindowTest, WithoutAnAllianceThereIsOnlyTheAlert) {
  // Replaces the alliance set by the fixture. The list opens on the alert, with no tabs to leave
  // it by.
  gCorpsData.corpsId = 0;
  const auto root = OpenList();
  EXPECT_EQ(root->getSkin(), "empty_alarm");
  for (const auto& tab : FindButtons(root, "tag")) EXPECT_FALSE(tab->IsShown());
}

TEST_F(MilitaryWindowTest, ABarFollowsItsMarchAndNeverGoesBack) {
  const auto attack = Add(March(1, kMe, SLGAtkType::attack));
  attack->march->city = SLGTarget{.pid = 99};
  // At the opening 500 are behind it; 40 seconds at a speed of 50 add 2000, which makes the full
  // 2500.
  attack->march->walking = SLGWalking{.passed = 500, .speed = 50, .timing = For(40)};  // of 5 tiles, 2500
  OpenList();
  const auto row = Row(0)->At("res_anim");
  const auto width = [&] { return row->At("join_bar_yellow")->getContentSize().width; };
  Run(10);
  // 500 + 10 * 50 = 1000, and 394 * 1000 / 2500 = 157.6, cut to 157.
  EXPECT_EQ(width(), 157);  // 1000 of 2500, of 394
  EXPECT_EQ(row->At("join_time_label")->getString(), "00:00:30");
  // The clock jumps back as after a correction by the server. Only 6.1 of the 40 seconds would
  // then have passed, which alone gives a width of 126, so the bar has to keep what it had
  // reached.
  host::clocks.serverTime -= 5'000;
  Run(1.1);
  EXPECT_EQ(width(), 157);
  // Longer than the march takes: the bar stops at its full width and the time at zero.
  Run(60);
  EXPECT_EQ(width(), 394);
  EXPECT_EQ(row->At("join_time_label")->getString(), "00:00:00");

  // A single point has no length to divide by; the bar is expected to be full.
  attack->march->line.resize(1);  // a march that doesn't move
  server.Push(SLGMilitaryPush{{.military = {attack}}});
  Settle();
  Run(1);
  EXPECT_EQ(Row(0)->At("res_anim/join_bar_yellow")->getContentSize().width, 394);

  // The first 40 seconds are long over, so the march needs new time before it can be sped up.
  attack->march->walking->timing = For(60);
  server.Push(SLGMilitaryPush{{.military = {attack}}});
  Settle();
  Tap(ButtonAt(Row(0), "jiasu"));
  EXPECT_FALSE(IsOpen(kList));
  Settle();
  EXPECT_TRUE(IsOpen(kSpeed));
}

TEST_F(MilitaryWindowTest, AGatheringRallyStaysUnfolded) {
  const auto rally = AddRally(100, kAnna, {kBen});
  // Without this the joiner has no time to show: his tag counts these 30 seconds and then turns to
  // "arrive".
  rally->joiner[0]->walking = SLGWalking{.timing = For(30)};
  OpenList();
  const auto fold = [&] { Tap(ButtonAt(Row(0), "zhankai")); };
  fold();
  EXPECT_EQ(Rows(), "initiate_pulldown ");
  EXPECT_EQ(Row(0)->At("initiate_pulldown_btn")->getSkin(), "up");
  // Looked up anew at each call, because a push may rebuild the rows. Slot 1 is the leader's, so
  // the first joiner is in slot 2.
  const auto tag = [&] { return Row(0)->At("player_anim2/labe_anim"); };
  Run(1);
  EXPECT_EQ(tag()->getSkin() + tag()->At("time_label")->getString(), "time00:00:29");
  // Nothing in the rally has changed; what matters is that the refreshed list remembers which row
  // was unfolded.
  server.Push(SLGMilitaryPush{{.military = {rally}}});
  Settle();
  EXPECT_EQ(Rows(), "initiate_pulldown ");
  Run(30);
  EXPECT_EQ(tag()->getSkin(), "arrive");

  rally->joiner.clear();  // he has gone, and nothing of him stays
  server.Push(SLGMilitaryPush{{.military = {rally}}});
  Settle();
  for (const char* head : {"initiate_player2", "player_anim2/player_anim"}) {
    // Either no dot at all or a hidden one will do, since nodes are used again and may keep
    // children from the joiner before.
    const auto dot = Row(0)->At(head)->getChildByName("reddot");
    EXPECT_FALSE(dot && dot->isVisible()) << head;
  }

  // march->state still says assembling. It is the missing stay, together with the walking time,
  // that makes the row fold up.
  rally->march->assembling.reset();
  rally->march->walking = SLGWalking{.timing = For(60)};
  server.Push(SLGMilitaryPush{{.military = {rally}}});
  Settle();
  EXPECT_EQ(Rows(), "initiate ");
  // Unlike the buttons that lead to the map, this one opens the details on top and leaves the list
  // open.
  Tap(ButtonAt(Row(0), "res"));
  EXPECT_TRUE(IsOpen(kList));
  EXPECT_TRUE(IsOpen(kDetails));
}

TEST_F(MilitaryWindowTest, AGatheringRallyNamesTheFrontItGoesFor) {
  const auto rally = AddRally(100, kAnna, {});
  // AddRally has also set assembleMonster, and it stays set; the row must go by target and show
  // the gate, not the fortress.
  rally->target = "front";
  rally->front = SLGTarget{.cfgId = 3};
  OpenList();
  EXPECT_EQ(Row(0)->At("initiate_name")->getString(), "gate");
  EXPECT_EQ(Row(0)->At("initiate_icon_anim")->getSkin(), "capital");
}

TEST_F(MilitaryWindowTest, WhatOneMayDoInARallyDependsOnOnesPart) {
  const struct {
    const char* who;
    std::int64_t leader;
    std::vector<std::int64_t> joiners;
    // One word for each of the slots 1 to 4 and then the corner, with "-" for a hidden button. A
    // leader closes the rally from slot 1 or the corner and sends members away from the others; a
    // member only calls back his own march.
    std::string buttons;  // of the members, and in the corner
    std::vector<std::int64_t> recalled;
    bool joins;
  } cases[] = {
      {"leader", kMe, {kAnna, kBen}, "close_red5 delete_1 delete_1 - close_red5", {100, 101, 102, 100}, false},
      {"member", kAnna, {kBen, kMe}, "- - return4 - peoples1", {102}, false},
      {"other", kAnna, {kBen}, "- - - - -", {}, true},
  };
  for (const auto& expected : cases) {
    SCOPED_TRACE(expected.who);
    // Recalled must not see requests left from the case before.
    Forget();
    military_.clear();
    AddRally(100, expected.leader, expected.joiners);
    OpenList();
    Tap(ButtonAt(Row(0), "zhankai"));
    std::string buttons;
    std::vector<Ref<Node>> holders;
    for (const int slot : {1, 2, 3, 4})
      holders.push_back(Row(0)->At("player_anim" + std::to_string(slot) + "/btn_anim"));
    holders.push_back(Row(0)->At("initiate_corner_btn"));
    for (const auto& holder : holders) {
      buttons += (buttons.empty() ? "" : " ") + (holder->isVisible() ? holder->getSkin() : "-");
      if (!holder->isVisible()) continue;
      // No push follows a recall, so the rally stays as it was, and the leader's corner button can
      // recall march 100 a second time.
      Tap(holder->getChildren().front());
      Settle();
    }
    EXPECT_EQ(buttons, expected.buttons);
    EXPECT_EQ(Recalled(), expected.recalled);

    Tap(ButtonAt(Row(0)->At("initiate_player2"), "player"));  // taken
    EXPECT_TRUE(IsOpen(kList));
    // No case has more than three marches, so slot 5 is free. Only someone who has no march in the
    // rally yet gets on to choose troops.
    Tap(ButtonAt(Row(0)->At("initiate_player5"), "player"));
    EXPECT_EQ(!IsOpen(kList), expected.joins);
    Settle();
    EXPECT_EQ(IsOpen(kTroops), expected.joins);
  }
}

TEST_F(MilitaryWindowTest, JoiningOnTheirOwnCountsDownInTheButton) {
  const auto label = [&] { return GetButtonLabel(ButtonAt(Window(kList)->root, "jijie"))->getString(); };
  OpenList(MakeRef(AutoJoinState{.timing = For(3)}));
  Step(2);
  // The key ends in Auto_2, and the time 00:00:03 follows it directly.
  EXPECT_EQ(label(), "loc_slg_monster_assemble_Auto_200:00:03");
  Run(3.1);
  // Once the time is over the button changes its text by itself, without a push.
  EXPECT_EQ(label(), "loc_slg_monster_assemble_Auto_1");
  Tap("jijie");
  EXPECT_TRUE(IsOpen(kList));
}

class MilitaryActivitiesTest : public MilitaryWindowTest {
 protected:
  MilitaryActivitiesTest() {
    // module_id decides where a tap leads: north has one and opens the activity window, artillery
    // has 0 and goes nowhere.
    Config("ct_corps_activity",
           "ID,type,name,pic,module_id,rewards\n5,2,artillery,a,0,\"7,8\"\n6,2,north,n,31,\n7,2,invade,i,0,\n1,1,war,w,"
           "0,");
    server.On<CorpsActivityRequest>([this](const CorpsActivityRequest&) { return CorpsActivityReply{activities_}; });
  }
  Ref<AllianceActivityRecord> AddActivity(std::int64_t id, std::int64_t seconds) {
    const auto activity = MakeRef<AllianceActivityRecord>();
    activity->id = id;
    // A negative number of seconds means already open. The length of 9999 seconds keeps an
    // activity from ending during a test.
    activity->openTiming = ServerTiming{host::clocks.serverTime + seconds * 1000, 9'999};
    activities_.push_back(activity);
    return activity;
  }
  Ref<Node> Line(int index) { return ListIn(Window(kList)->root->At("slider_activity"))->ShowRow(index); }
  int Lines() { return ListIn(Window(kList)->root->At("slider_activity"))->GetRowCount(); }
  void OpenTab() {
    OpenList();
    Tap("tag", "3");
    // The activities have a request of their own, so the list needs time once more after the tab
    // is tapped.
    Settle();
  }

  std::vector<Ref<AllianceActivityRecord>> activities_;
};

TEST_F(MilitaryActivitiesTest, OpenOnesTellTheirStateAndComingOnesTheirStart) {
  AddActivity(CORPS_ACTIVITY_TYPE::eventArtillery, -5)->mapBoss1 = MakeRef(MapBoss1Record{.energy = 4, .remain = 2});
  AddActivity(CORPS_ACTIVITY_TYPE::northBattlefield, 30);
  AddActivity(CORPS_ACTIVITY_TYPE::invade, 0)->invasion = MakeRef(InvasionRecord{.state = "TIMED", .timing = For(100)});
  // Moves the start of the invasion a minute ahead; until then the line counts to the start, not
  // through the 100 seconds.
  activities_.back()->invasion->timing.startTime += 60'000;
  OpenTab();
  ASSERT_EQ(Lines(), 4);  // two bars, each with a line
  // The open ones stand side by side under the first bar. The nodes are kept across Run, so the
  // times must be updated in place.
  const auto artillery = Line(1)->At("res_anim1"), invasion = Line(1)->At("res_anim2");
  // The look "skin2" is followed by "4/9": the energy of 4, and the 9 from row 403 of
  // ct_slg_config.
  EXPECT_EQ(artillery->getSkin() + artillery->At("name_label2")->getString(), "skin24/9");
  Run(1);
  EXPECT_EQ(invasion->At("name_label2")->getString(), "<00:00:59>");
  const auto north = Line(3)->At("res_anim1");
  EXPECT_EQ(north->getSkin() + north->At("unlocked_label")->getString(), "skin3<00:00:29>");
  EXPECT_FALSE(Line(3)->At("res_anim2")->isVisible());
  Forget();
  // An activity that is still to come answers a tap with the time left and opens nothing.
  Tap(ButtonAt(Line(3), "res", "1"));
  EXPECT_EQ(Messages(), std::vector<std::string>{"<00:00:29>"});
  Tap(ButtonAt(Line(1), "res", "1"));  // leads nowhere
  EXPECT_TRUE(IsOpen(kList));

  // The bar folds its group away, which leaves two bars and one line; a second tap brings it back.
  Tap(Line(0)->At("title_btn"));
  EXPECT_EQ(Lines(), 3);
  Tap(Line(0)->At("title_btn"));
  Run(31);  // its start passes
  Settle();
  // Three activities are open now and take two lines, which makes four with the two bars. North
  // stands where the invasion was.
  ASSERT_EQ(Lines(), 4);
  EXPECT_EQ(Line(1)->At("res_anim2/name_label1")->getString(), "north");
  Tap(ButtonAt(Line(1), "res", "2"));
  EXPECT_FALSE(IsOpen(kList));
  EXPECT_TRUE(IsOpen("activity_main"));
}

TEST_F(MilitaryActivitiesTest, ALateServerIsAskedNowAndThen) {
  AddActivity(CORPS_ACTIVITY_TYPE::invade, -9)->invasion = MakeRef(InvasionRecord{.state = "TIMED"});
  // This phase runs out after 9 seconds, and the server's answer never changes, so the activity
  // stays overdue however often it is asked for.
  activities_.back()->invasion->timing = For(9);
  OpenTab();
  Forget();
  Run(21);
  const auto asked = server.Sent<CorpsActivityRequest>().size();
  // About 12 of the 21 seconds are overdue. The lower bound demands that the list asks repeatedly,
  // the upper one that it doesn't ask at every step.
  EXPECT_GE(asked, 3u);
  EXPECT_LE(asked, 5u);
  server.Refuse<CorpsActivityRequest>();
  Run(11);
  // Sent still holds the earlier requests, so this demands at least two more: a refusal must not
  // end the asking.
  EXPECT_GT(server.Sent<CorpsActivityRequest>().size(), asked + 1);
  // Left before Forget, so that only requests made from another tab would count, and there must be
  // none.
  Tap("tag", "1");
  Forget();
  Run(11);
  EXPECT_TRUE(server.Sent<CorpsActivityRequest>().empty());
}

}  // namespace
