// The tip beside what the player has tapped on a shared map.
#include "game/activity/data_activity.h"
#include "game/activity/event_records.h"
#include "game/common/enums.h"
#include "game/corps/alliance_records.h"
#include "game/corps/data_corps.h"
#include "game/items/items.h"
#include "game/player/data_player.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/radar/radar_messages.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/map_tips.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "game/slg/windows/window_629_slg_union_select_tip.h"
#include "host/data/player.h"
#include "tests/game/slg/map_fixture.h"

namespace {

// Shows tips for units made by hand and checks which panel, texts and buttons a player gets, and
// what a tap sends or opens. The fixture fills the tables, logs in and sets up three players: the
// own one, an ally in the same alliance 9, and an enemy in alliance 4. A test fills the part of a
// unit that fits its type, calls Show and reads the tip. Replies of the server must be set before
// the tap that needs them. Tips keep running with the clock, so every simulated second counts in
// the expected times.
constexpr std::int64_t kAlly = 31, kEnemy = 32;

class UnionMapTipTest : public MapTest {
 protected:
  UnionMapTipTest() {
    Config("ct_slg_monster",
           "id,name,reward,ui_des\n1,wolves,\"11,5|1,2|2,3|3,4|4,5|1,2|2,3|3,4\",howl\n9,machine,\"11,5\",");
    Config("ct_slg_monster_assemble", "id,name,level,reward,type\n1,fort,3,\"11,5\",1\n3,boss,3,,3\n4,north,3,,4");
    Config("ct_slg_resource", "id,resource,name,level,model\n101,1,gold,2,gold.ani");
    Config("ct_slg_box", "id,name,ani,during_time,dropbag_id,box_desc\n1,chest,chest.ani,60,7,how");
    Config("ct_dropbag",
           "id,drop_bag_id,drop_type,drop_prop_id,num_min,star,open_condition,disappear_condition\n"
           "1,7,1,11,20,0,-1,-1\n2,7,4,3001,1,2,-1,-1");
    Config("ct_slg_map_building", "id,name,type,time,reward\n401,front,1,100,\"11,5\"");
    Config("ct_slg_config", "id,value\n308,\"300,600,1800,3600\"\n408,5\n409,3\n413,1000\n452,10");
    // These texts are cut down to their placeholders, so that a label shows the inserted value and
    // nothing else.
    Text("loc_activity_slg_boss_belong", "{0}: {1}");
    Text("loc_slg_disappear_countdown", "{0}");
    Text("loc_activity_slg_king_war_sheet1_tips_4", "{0}");
    Text("loc_slg_box_unlock_time_1", "{0}");
    // The table wants text, while the kinds of activity are numbers in the code. Activities 7, 8
    // and 9 are the ones a test can begin.
    const auto type = [](int kind) { return std::to_string(kind); };
    Config("ct_activity", "activity_id,module_id\n7," + type(ActivityType::kingWar) + "\n8," +
                              type(ActivityType::eventArtillery) + "\n9," + type(ActivityType::northBattlefield));
    Login();
    EnterMap("union");
    // The same alliance as Ann's and another than Eve's; the panels for friend and foe rest on
    // this.
    gCorpsData.corpsId = 9;
    const auto player = [](std::int64_t id, const char* name, std::int64_t alliance) {
      return MakeRef(PlayerSimpleRecord{.playerId = id, .name = name, .alliId = alliance});
    };
    UpdateSLGPlayer({player(kAlly, "Ann", 9), player(kEnemy, "Eve", 4)});
    DataPlayer.id = gPlayerData.playerInfo.playerId = own_;
  }

  // Returns a bare unit with its type and place. The caller must still fill the record that
  // belongs to the type.
  static Ref<SLGUnitData> Unit(std::string_view type) {
    const auto unit = MakeRef<SLGUnitData>();
    unit->id = 50;
    unit->type = type;
    unit->point = {20, 30};
    return unit;
  }
  // Closes the tip before, so a test may call it again after changing the unit. The half second
  // lets the tip finish opening, and it has passed when the labels are read: a countdown of 20
  // seconds already shows 19.
  Ref<WindowBase> Show(const Ref<SLGUnitData>& unit, std::int64_t marchId = 0) {
    Close("slg_union_map_tip");
    const SLGMapTipData data = DescribeSLGUnit(unit, {300, 160})->data;
    const auto tip = Open("slg_union_map_tip", SLGMapTipParam{data.viewType, data, marchId});
    Run(0.5);
    return tip;
  }
  // The panel in use is the animation that the root of the tip is playing.
  static std::string Panel(const Ref<WindowBase>& tip) { return tip->root->getCurrentAnimation(); }
  // Somebody who settled at this very moment with 100 already claimed and gains 10 a second. The
  // tests work out their amounts from these numbers.
  static SLGOccupier Holder(std::int64_t playerId, std::int64_t seconds) {
    return {.pid = playerId,
            .marchId = 77,
            .power = 2'500,
            .speed = 10,
            .claimed = 100,
            .settledAt = host::clocks.serverTime,
            .timing = ServerTiming{host::clocks.serverTime, seconds}};
  }

  // Begins an activity that doesn't end.
  static Ref<ActivityRecord> Begin(std::int64_t activityId) {
    return gActivityData.activities[activityId] = MakeRef(ActivityRecord{.activityId = activityId, .duration = -1});
  }
  static double WidthOf(const Ref<WindowBase>& tip, const std::string& bar) {
    return tip->root->At(bar)->getContentSize().width;
  }

  static constexpr std::int64_t own_ = 7;
};

TEST_F(UnionMapTipTest, ACityOffersWhatItsOwnerIsToThePlayer) {
  struct Case {
    std::int64_t owner, march;
    std::string panel, label, text;
  };
  // With an ally the march decides: without one the button sends help, with march 5 it calls that
  // march back.
  const Case cases[] = {
      {own_, 0, "player2", "player_btn_anim1", "loc_slg_back"},
      {kAlly, 0, "ally", "ally_btn_anim2", "loc_slg_map_button_reinforce"},
      {kAlly, 5, "ally", "ally_btn_anim2", "loc_slg_recall"},
      {kEnemy, 0, "enemy", "enemy_btn_anim2", "loc_guild_gather"}};
  const auto unit = Unit(SLGObjectType::city);
  for (const Case& test : cases) {
    unit->city = MakeRef(SLGCity{.pid = test.owner, .power = 12'345, .defense = 1'500, .defendCount = 2});
    const auto tip = Show(unit, test.march);
    EXPECT_EQ(Panel(tip), test.panel);
    EXPECT_EQ(LabelOf(tip, test.label + "/btn_label"), test.text);
    EXPECT_EQ(LabelOf(tip, "fighting_label2"), "12,345");
    EXPECT_EQ(LabelOf(tip, "morale_anim/morale_label2"), "1500/1000");
    EXPECT_EQ(WidthOf(tip, "morale_anim/bar"), 150);
  }
  Stage<SLGMarchOrder> troops(622);
  // A leftover that must not time the new rally. The tap sets 300, the first of the choices in row
  // 308. The tip on screen is the one of the last case, the enemy's city.
  gSLGData.assembleTime = 600;
  Tap("jijie");
  Settle();
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));
  ASSERT_EQ(troops.seen.size(), 1u);
  EXPECT_EQ(troops.seen[0].attackType, SLGAtkType::rally);
  EXPECT_EQ(gSLGData.assembleTime, 300);
  // Now both players have alliance 0. Equal numbers must not make them allies here, as 0 means
  // none.
  gCorpsData.corpsId = GetSLGPlayerById(kEnemy)->alliId = 0;
  EXPECT_EQ(Panel(Show(unit)), "enemy");
}

TEST_F(UnionMapTipTest, AnAllyIsHelped) {
  const auto unit = Unit(SLGObjectType::city);
  unit->city = MakeRef(SLGCity{.pid = kAlly});
  Stage<SLGMarchOrder> troops(622);
  Show(unit);
  Tap("yuanzhu");
  ASSERT_EQ(troops.seen.size(), 1u);
  EXPECT_EQ(troops.seen[0].attackType, SLGAtkType::reinforce);

  // One item is in stock, and the check further down finds it still there after the recall.
  ModifyItemNum(kRecallItem, 1);
  server.Reply<SLGRetreatRequest>({});
  // With a march given, the same button asks first and then calls the march back, instead of
  // choosing troops.
  Show(unit, 5);
  Tap("yuanzhu");
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));
  Tap("confirm");
  Settle();
  EXPECT_EQ(GetItemNum(kRecallItem), 1);  // it costs nothing
  ASSERT_EQ(server.Sent<SLGRetreatRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<SLGRetreatRequest>()[0].marchId, 5);

  // A radar task whose friend is the owner of the city changes the panel. Its help button then
  // starts that task.
  gRadarData.tasks[3] = MakeRef(RadarTaskRecord{.taskId = 3, .friend_ = GetSLGPlayerById(kAlly)});
  server.Reply<RadarStartTaskRequest>({});
  EXPECT_EQ(Panel(Show(unit)), "ally2");
  Tap("bangzhu");
  Settle();
  ASSERT_EQ(server.Sent<RadarStartTaskRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<RadarStartTaskRequest>()[0].taskId, 3);
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));
}

TEST_F(UnionMapTipTest, TheOwnGatherersAreCalledBack) {
  const auto unit = Unit(SLGObjectType::resource);
  // Of 4,000 there are 1,000 taken, which leaves 3,000. The bar is 180 wide when full, so three
  // quarters are 135.
  unit->resource = MakeRef(SLGDeposit{.cfgId = 101, .capacity = 4'000, .claimed = 1'000});
  auto tip = Show(unit);
  EXPECT_EQ(Panel(tip), "collect2");
  EXPECT_EQ(LabelOf(tip, "collect_num_anim/collect_number"), "3,000/4,000");
  EXPECT_EQ(WidthOf(tip, "collect_bar"), 135);

  // 19.5 seconds are left when the tip has opened, written as 19. Three seconds later the label
  // has changed to the amount: 100 claimed and 3.5 seconds at 10 make 135, out of the 100 + 20
  // times 10 = 300 of the whole stay.
  unit->resource->occupier = Holder(own_, 20);
  tip = Show(unit);
  EXPECT_EQ(LabelOf(tip, "collect_num_anim/collect_number"), "loc_kvk2_set_up_trops_gather_time 00:00:19");
  Run(3);
  EXPECT_EQ(LabelOf(tip, "collect_num_anim/collect_number"), "loc_kvk2_set_up_trops_gather_num 135/300");
  Tap("btn");
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));
  server.Reply<SLGRetreatRequest>({});
  Tap("confirm");
  Settle();
  ASSERT_EQ(server.Sent<SLGRetreatRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<SLGRetreatRequest>()[0].marchId, 77);

  // The stay of five seconds is over after the half second of opening and the five that run here,
  // so the tip closes by itself.
  unit->resource->occupier = Holder(kEnemy, 5);
  EXPECT_EQ(Panel(Show(unit)), "collect3");
  Run(5);
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));  // the gathering has ended
}

TEST_F(UnionMapTipTest, ARallyGathersAsLongAsThePlayerChooses) {
  const auto unit = Unit(SLGObjectType::assembleMonster);
  unit->assembleMonster = MakeRef(SLGMonster{.cfgId = 1, .power = 9'000});
  const auto tip = Show(unit);
  EXPECT_EQ(LabelOf(tip, "muster_btn_anim/btn_label"), "loc_guild_gather");
  // The first choice of row 308 is the default: 300 seconds, shown as 5 minutes.
  EXPECT_EQ(LabelOf(tip, "time_label"), "5loc_minute_long");
  Tap("dropdown");
  Tap("sort", "1");
  EXPECT_TRUE(tip->root->At("align")->isVisible());
  // The third choice, 1,800 seconds. The look at the information and the way back must not reset
  // it, so the label still says 30 minutes and the tap passes on 1,800.
  Tap("sort", "3");
  EXPECT_FALSE(tip->root->At("align")->isVisible());
  Tap("xinxi");
  EXPECT_EQ(Panel(tip), "muster_info");
  Tap("fanhui");
  EXPECT_EQ(LabelOf(tip, "time_label"), "30loc_minute_long");
  Stage<SLGMarchOrder> troops(622);
  Tap("jijie");
  Settle();
  EXPECT_EQ(gSLGData.assembleTime, 1'800);
  EXPECT_EQ(troops.seen.size(), 1u);
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));
}

TEST_F(UnionMapTipTest, ABossLeavesWhenItsTimeIsOver) {
  const auto unit = Unit(SLGObjectType::rebelsBoss);
  const ServerTiming life{host::clocks.serverTime, 10};
  // The boss has 1,234 of 5,000 points left, which is 24.68 percent. The same share of a bar of
  // 180 is 44.424.
  unit->rebelsBoss = MakeRef(SLGMonster{.cfgId = 9, .curHp = 1'234, .maxHp = 5'000, .lifetime = life});
  auto tip = Show(unit);
  EXPECT_EQ(LabelOf(tip, "boss_hp_label"), "24.68");
  EXPECT_NEAR(WidthOf(tip, "boss_hp_bar"), 44.424, 1e-6);
  EXPECT_EQ(LabelOf(tip, "boss_label2"), "loc_guild_none");
  Run(10);
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));

  const auto placed = Unit(SLGObjectType::placementBoss);
  // Counted from the present clock, because the first boss has already used up its ten seconds.
  const ServerTiming later{host::clocks.serverTime, 10};
  // The row of the table picks the kind of panel and the owner its variant: row 3 tells enemy from
  // ally, row 4 tells an ally's boss from the player's own.
  for (const auto& [cfgId, owner, panel] :
       {std::tuple(3, kEnemy, "boss_corps2"), std::tuple(3, kAlly, "boss_corps1"), std::tuple(4, kAlly, "muster2"),
        std::tuple(4, own_, "muster")}) {
    placed->placementBoss = MakeRef(SLGMonster{.cfgId = cfgId, .pid = owner, .lifetime = later});
    tip = Show(placed);
    EXPECT_EQ(Panel(tip), panel);
  }
  // Longer than the boss has to live, and yet this tip stays, unlike the one of the rebels' boss
  // above.
  Run(15);
  EXPECT_TRUE(IsOpen("slg_union_map_tip"));

  placed->placementBoss->pid = kAlly;
  // A duration of -1 has no end. Both bosses began long enough ago to be gone under the old ten
  // seconds, but their tips open, and no time is written.
  placed->placementBoss->lifetime->duration = unit->rebelsBoss->lifetime->duration = -1;  // these stay
  EXPECT_EQ(LabelOf(Show(placed), "muster2_name"), "Ann");
  EXPECT_EQ(LabelOf(Show(unit), "npc_time"), "");
}

TEST_F(UnionMapTipTest, ABoxIsOpenedByHoldingIt) {
  const auto unit = Unit(SLGObjectType::box);
  // Nobody holds the box yet, so the label shows the 60 seconds that opening takes, and doesn't
  // count down.
  unit->box = MakeRef(SLGDeposit{.cfgId = 1});
  auto tip = Show(unit);
  EXPECT_EQ(Panel(tip), "box1");
  EXPECT_EQ(LabelOf(tip, "box_label2"), "00:01:00");
  const auto rewards = ListIn(tip->root->At("slider_reward"));
  // The two entries of bag 7 have different drop types, and the type chooses the look of the row.
  EXPECT_EQ(rewards->ShowRow(0)->getSkin(), "prop");
  EXPECT_EQ(rewards->ShowRow(1)->getSkin(), "hero");
  // Two rewards don't fill the list, so it is moved to the right. With the eight of the monster in
  // the last test it stays at 0 and scrolls.
  EXPECT_EQ(rewards->getPosition().x, 70);

  unit->box->occupier = Holder(own_, 10);
  tip = Show(unit);
  EXPECT_EQ(Panel(tip), "box2");
  // The ten seconds are over, but a box held by the player stays open to the tap that follows. The
  // gatherers' tip closes at this point.
  Run(15);
  EXPECT_TRUE(IsOpen("slg_union_map_tip"));
  Tap("box");
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));
  EXPECT_TRUE(IsOpen("confirm_dialog"));
}

TEST_F(UnionMapTipTest, ABossOfTheNorthIsRalliedOnSeveralTimes) {
  // The name refers to the record inside the activity, not to a copy. Changing the level or adding
  // the automatic rally further down therefore reaches the tip.
  const auto boss = Begin(9)->mapBoss2 = MakeRef(MapBoss2Record{.lvl = 20, .historyLvl = 30});
  const auto unit = Unit(SLGObjectType::placementBoss);
  unit->placementBoss =
      MakeRef(SLGMonster{.cfgId = 4, .pid = own_, .lifetime = ServerTiming{host::clocks.serverTime, 600}});
  Text("loc_activity_slg_upgrade_monster_auto_4", "{0} {1} {2} {3}");
  Text("loc_activity_slg_upgrade_monster_auto_2", "{0} times");
  Stage<SLGMarchOrder> troops(622);

  Show(unit);
  Tap("jijie");
  EXPECT_EQ(LabelOf(Window("confirm_dialog2"), "confirm_btn/btn_label"), "5 times");
  Tap("confirm");
  Show(unit);
  Tap("jijie");
  // Turning down the five rallies doesn't turn down the rally itself: the troops are chosen all
  // the same, without a count.
  TapOutside();  // a single one, too
  // At level 28, with 30 reached before, no question comes: the third order follows straight from
  // the button.
  boss->lvl = 28;
  Show(unit);
  Tap("jijie");
  ASSERT_EQ(troops.seen.size(), 3u);
  EXPECT_EQ(troops.seen[0].rallyCount, 5);
  EXPECT_FALSE(troops.seen[1].rallyCount);
  EXPECT_FALSE(troops.seen[2].rallyCount);
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));

  // While rallies are still running by themselves, the same button cancels them. It sends the
  // activity's id and opens no choice of troops, so the orders stay at three.
  boss->autoRally = AutoRallyRecord{.remainCount = 2};
  const auto tip = Show(unit);
  EXPECT_EQ(Panel(tip), "muster3");
  EXPECT_EQ(LabelOf(tip, "muster_btn_anim/btn_label"), "loc_cancel");
  Tap("xinxi");
  EXPECT_EQ(Panel(tip), "muster_info3");
  Tap("fanhui");
  server.Reply<SLGQuitAutoAssembleRequest>({});
  Tap("jijie");
  Settle();
  ASSERT_EQ(server.Sent<SLGQuitAutoAssembleRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<SLGQuitAutoAssembleRequest>()[0].activityId, 9);
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));
}

TEST_F(UnionMapTipTest, AFrontShowsHowTheWarStands) {
  const auto war = Begin(7)->frontScramble = MakeRef<FrontScrambleRecord>();
  const auto help = MakeRef<SLGMarchData>();
  // A reinforcement on its way to front 401. It makes the fifth panel appear when a troop of the
  // player belongs to it, which the cases turn on through march 60.
  help->id = 60;
  help->action = SLGAtkType::reinforce;
  help->front = SLGTarget{.cfgId = 401};
  marches = {help};
  StepReply();
  struct Case {
    std::string state;
    std::int64_t activityId, holder;
    bool isTaken, isHelped;
    std::string panel, label, text;
  };
  // The columns are the state of the war, the front's activity (0 for none), the holding alliance
  // (0 nobody, 4 the enemy, 9 the own one), whether the front is taken for good, and whether the
  // player helps there.
  const Case cases[] = {
      {"fight", 0, 0, false, false, "fortrees1", "unlocked_label", "loc_activity_slg_building_2"},
      {"match", 7, 0, false, false, "fortrees1", "unlocked_label", "loc_activity_slg_building_2"},
      {"fight", 7, 0, false, false, "fortrees2", "exp_label", "loc_activity_slg_king_war_sheet1_tips_3"},
      {"fight", 7, 4, false, false, "fortrees2", "exp_label", "00:00:50"},
      {"fight", 7, 9, false, false, "fortrees3", "exp_label", "00:00:50"},
      {"fight", 7, 9, false, true, "fortrees5", "exp_label", "00:00:50"},
      {"fight", 7, 9, true, false, "fortrees4", "unlocked_label", "loc_activity_slg_king_war_progress_end"},
      {"settle", 7, 9, false, false, "fortrees4", "unlocked_label", "loc_activity_slg_building_3"}};
  const auto unit = Unit(SLGObjectType::front);
  // The start is in whole seconds while the clock counts thousandths. Holding takes 100 seconds by
  // the table, so a start 50 seconds before the moment of reading leaves 00:00:50.
  const auto getStart = [] { return (host::clocks.serverTime + 500) / 1000 - 50; };  // the tip needs half a second
  Ref<WindowBase> tip;
  for (const Case& test : cases) {
    // Names the failing case by its index in the array.
    SCOPED_TRACE(&test - cases);
    war->state = test.state;
    unit->alliId = test.holder;
    gSLGData.troopList = {MakeRef(SLGTroopData{.troopId = 1, .marchId = test.isHelped ? 60 : 0})};
    unit->front = MakeRef(SLGFront{
        .cfgId = 401,
        .activityId = test.activityId,
        .occupiedStartAt = getStart(),
        .occupied = test.isTaken,
        .power = 700});
    tip = Show(unit);
    EXPECT_EQ(Panel(tip), test.panel);
    EXPECT_EQ(LabelOf(tip, test.label), test.text);
  }

  Tap("morale");
  EXPECT_TRUE(IsOpen("floating_window"));
  Close("floating_window");

  // Two are the most that an alliance may hold.
  war->state = "fight";
  const auto own = MakeRef(AllianceSimpleRecord{.alliId = 9});
  // The player's alliance holds both fronts, so neither button may send troops; each tap gives the
  // message instead.
  war->front = {{401, PlayerCardRecord{.alliance = own}}, {402, PlayerCardRecord{.alliance = own}}};
  unit->alliId = 4;
  tip = Show(unit);
  Stage<SLGMarchOrder> troops(622);
  Tap("fortrees", "1");
  Tap("fortrees", "2");
  EXPECT_EQ(Messages(), std::vector<std::string>(2, "loc_activity_slg_king_war_1_tips_1"));
  // Done while the tip is open: the number of fronts is taken at the tap, and with one left the
  // attack goes ahead.
  war->front.pop_back();
  Tap("fortrees", "2");
  ASSERT_EQ(troops.seen.size(), 1u);
  EXPECT_EQ(troops.seen[0].attackType, SLGAtkType::attack);

  // A fresh start, as the cases above have used up time. With the half second of opening, the
  // first 50 seconds reach just the end of the holding.
  unit->front->occupiedStartAt = getStart();
  Show(unit);
  Run(50);
  EXPECT_TRUE(IsOpen("slg_union_map_tip"));
  Run(2);  // the server's moment to say so
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));
}

TEST_F(UnionMapTipTest, ARadarTaskBeginsAtItsGoal) {
  Config("ct_radar_task", "id,type,task_name,task_building\n5,3,treasure,1\n6,3,nothing,2");
  Config("ct_radar_type", "id,button_desc\n3,dig");
  const auto unit = Unit(SLGObjectType::radarUnit);
  // Row 6 and row 5 differ in their building, and that decides between the two panels. The text of
  // the button comes from the type of the task, row 3 of the other table.
  unit->radarUnit = MakeRef(SLGRadarUnit{.cfgId = 6, .taskId = 12, .pid = own_});
  EXPECT_EQ(Panel(Show(unit)), "collect5");
  unit->radarUnit->cfgId = 5;
  const auto tip = Show(unit);
  EXPECT_EQ(Panel(tip), "collect4");
  EXPECT_EQ(LabelOf(tip, "collect_btn_anim/btn_anim/btn_label"), "dig");
  // Clears what opening the tip has posted. The one event counted below then comes from the look
  // at the information and back.
  Forget();
  Tap("xinxi");
  Tap("fanhui");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_enter_slg_monster_ui), 1);
  server.Reply<RadarStartTaskRequest>({});
  Tap("btn");
  Settle();
  ASSERT_EQ(server.Sent<RadarStartTaskRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<RadarStartTaskRequest>()[0].taskId, 12);
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));
}

TEST_F(UnionMapTipTest, ItStandsBesideTheTappedPlace) {
  // The middle of the screen is (305, 162). A place at (300, 300) lies (-5, 138) from it; 35 to
  // the right and 35 down gives (30, 103). Near the left or right side the board hangs beside the
  // place and its height is held at 32 above or below the middle. At (580, 300) the 35 would lead
  // to 310, past the edge, so x stops at 305.
  const std::tuple<Point, Point, Point> cases[] = {
      // on the screen of 610 by 324; the board's anchor; its place, from the middle of the screen
      {{300, 300}, {0.5, 1}, {30, 103}},
      {{300, 40}, {0.5, 0}, {30, -87}},
      {{300, 160}, {0, 0.5}, {30, -2}},
      {{580, 300}, {1, 0.5}, {305, 32}},
      {{60, 40}, {0, 0.5}, {-210, -32}}};
  SLGMapTipData data{.viewType = std::string(SLGMapTipType::land)};
  for (const auto& [place, anchor, position] : cases) {
    data.worldPos = place;
    const auto root = Open("slg_union_map_tip", SLGMapTipParam{data.viewType, data})->root,
               board = root->At("board_node");
    EXPECT_EQ(board->getAnchorPoint(), anchor);
    EXPECT_EQ(board->getPosition(), position);
    // The name is drawn in the middle of the board.
    const Rect box = board->getBoundingBox();
    EXPECT_EQ(root->At("name_label")->getPosition(), (Point{box.x + box.width / 2, box.y + box.height / 2}));
  }
  Tap("qianyi");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_prepare_move_city), 1);
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));
}

TEST_F(UnionMapTipTest, ItDoesNothingWithoutAThingOnTheMap) {
  // Opened without any parameter, so there is no unit behind the buttons. The taps must be
  // ignored, and the window must neither act nor close.
  Open("slg_union_map_tip");
  for (const char* button : {"chakan", "gongji", "yuanzhu", "queue"}) Tap(button);
  EXPECT_TRUE(IsOpen("slg_union_map_tip"));
}

TEST_F(UnionMapTipTest, ATouchBesideItClosesIt) {
  const auto unit = Unit(SLGObjectType::monster);
  unit->monster = MakeRef(SLGMonster{.cfgId = 1});
  const auto tip = Show(unit);
  const auto rewards = ListIn(tip->root->At("slider_reward"));
  EXPECT_TRUE(rewards->isScrollEnabled());
  EXPECT_EQ(rewards->getPosition().x, 0);
  const Rect board = tip->root->At("board_node")->GetWorldBoundingBox();
  // Twenty points inside the corner of the board, so this touch belongs to the tip and leaves it
  // open.
  host::TouchPoint({board.x + 20, board.y + 20});
  EXPECT_TRUE(IsOpen("slg_union_map_tip"));
  TapOutside();
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));

  EnterMap("kvk");
  const auto data = DescribeSLGUnit(unit, {300, 160})->data;
  Open("slg_union_map_tip", SLGMapTipParam{data.viewType, data});
  // The same point as before, with the tip at the same place, but no time has run since it was
  // opened. The board doesn't reach the point yet, so the touch counts as one beside it.
  host::TouchPoint({board.x + 20, board.y + 20});  // it is still opening
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_close_slg_kvk_monster_ui), 1);
}

}  // namespace
