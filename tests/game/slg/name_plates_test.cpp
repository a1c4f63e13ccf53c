// What the map writes over cities, monsters and resources.
#include "game/chat/chat_messages.h"
#include "game/corps/alliance_records.h"
#include "game/corps/data_corps.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/slg/enums.h"
#include "host/clock.h"
#include "tests/game/slg/map_fixture.h"
#include "tests/game/slg/map_window_fixture.h"

namespace {

// Units are put on an open map, and what is written over them is looked up in window->overlays by
// kind and unit id. Tables, players and alliances are set before OpenMap; after that Update shows
// a unit, Remove takes it away, and TickAfter moves the clock and refreshes the countdowns by
// hand. Plates are used again for later units, so many checks are about what the unit before has
// left behind. The last tests cover the radar's marks, the shields and the alliance's rally point,
// which belongs to no unit.
constexpr std::uint32_t kGreen = 0x70ed24ff, kBlue = 0x89cfefff, kRed = 0xff8080ff;

class NamePlatesTest : public MapWindowTest {
 protected:
  NamePlatesTest() {
    Config("ct_slg_monster", "id,name,level\n1,wolves,7\n2,transport,9\n9,rebels,30");
    Config("ct_slg_monster_assemble",
           "id,level,type,model\n1,4,1,a.ani\n2,5,2,a.ani\n3,6,3,a.ani\n4,7,4,a.ani\n5,8,5,a.ani");
    Config("ct_slg_resource", "id,level,model\n1,3,a.ani");
    Config("ct_slg_box", "id,name,ani\n1,supplies,a.ani");
    Config("ct_radar_task", "id,type,radar_lv,task_building,task_quality\n1,1,1,0,1\n2,2,2,0,1\n3,3,5,1,1\n6,6,4,0,1");
    Config("ct_slg_map_special_monster", "id,type,monster_list,monster_type\n1,0,2,2");
    Text("loc_commander_battle_server1", "[S{0}]");
    Text("loc_slg_base_shadow", "Shadow of {0}");
    Text("loc_activity_slg_boss_belong", "Boss of {0}: {1}");
    Text("loc_slg_disappear_countdown", "Leaves in {0}");
    Text("loc_kvk_2_protect_time", "Protected: ");
    // These two are changed in place, so the fixture below must already have made their records.
    // The player's own record is made here instead.
    for (const auto& [id, name] : {std::pair{kFriend, "Ben"}, {kStranger, "Hugo"}}) {
      PlayerSimpleRecord& player = *gSLGData.player[id];
      player.name = name;
      player.baseLevel = 12;
      player.serverId = 3;
    }
    // No server is given, which is why his name is written with [S0].
    gSLGData.player[kOwn] = MakeRef(PlayerSimpleRecord{.playerId = kOwn, .name = "Alex", .baseLevel = 8});
    UpdateSLGAlliance({MakeRef(AllianceSimpleRecord{.alliId = kCorps, .name = "Iron Guard"}),
                       MakeRef(AllianceSimpleRecord{.alliId = 6, .name = "Storm"})});
    // Set before the map opens, like the tables and names above.
    gSLGData.mapDesc[gSLGData.mapId].type = "union";
    OpenMap();
  }
  // Puts a unit on the map, or updates it. Returns its plate, if it has one.
  Ref<Node> Update(const Ref<SLGUnitData>& unit) {
    Show(unit);
    return window->overlays.FindOverlay(Overlay::unitMapName, unit->id);
  }
  // The type and the part are given separately and have to match. Every unit made here has id 1
  // and the same tile, so a test shows one after the other.
  static Ref<SLGUnitData> Monster(std::string_view type, std::int64_t cfgId, Ref<SLGMonster> SLGUnitKinds::* part) {
    const auto unit = Unit(1, type, {10, 10});
    (*unit).*part = MakeRef(SLGMonster{.cfgId = cfgId});
    return unit;
  }
  static Ref<SLGUnitData> Radar(std::int64_t task) {
    const auto unit = Unit(1, SLGObjectType::radarUnit, {10, 10});
    unit->radarUnit = MakeRef(SLGRadarUnit{.cfgId = task, .taskId = 77, .pid = kOwn});
    // Both parts are always filled, so that only the type of the task decides whether a monster or
    // a resource is written on the plate.
    unit->radarUnit->monster = MakeRef(SLGMonster{.cfgId = 1});
    unit->radarUnit->resource = MakeRef(SLGDeposit{.cfgId = 1});
    return unit;
  }
  // Player and alliance can both be set; the type in the row of cfgId decides which of them counts
  // as the owner.
  static Ref<SLGUnitData> Boss(std::int64_t cfgId, std::int64_t owner, std::int64_t alliance, std::int64_t seconds) {
    const auto unit = Monster(SLGObjectType::placementBoss, cfgId, &SLGUnitKinds::placementBoss);
    unit->placementBoss->pid = owner;
    unit->placementBoss->alliId = alliance;
    // The start is cut to the whole second, so the expected times don't hang on the milliseconds
    // of the clock.
    unit->placementBoss->lifetime = ServerTiming{host::clocks.serverTime / 1000 * 1000, seconds};
    return unit;
  }
  Ref<Node> FindRallyPoint() const { return FindOnMap(window->stage, "slg_map_city_assembly_point_bubble_symbol.ani"); }
  // With 0 the texts are refreshed without any time passing.
  void TickAfter(std::int64_t seconds) {
    host::clocks.serverTime += seconds * 1000;
    window->overlays.UpdateMapTimers(host::clocks.serverTime);
  }
};

TEST_F(NamePlatesTest, EachKindTellsWhatItIs) {
  const auto shadow = Unit(1, SLGObjectType::shadowCity, {10, 10}), box = Unit(1, SLGObjectType::box, {10, 10});
  shadow->shadowCity = MakeRef(SLGCity{.pid = kFriend});
  box->box = MakeRef(SLGDeposit{.cfgId = 1});
  // A level left out must be empty on the plate, and a color of 0 isn't compared. Green stands for
  // the player's own city, blue for the friend's and red for the stranger's. The transport shows
  // no level although its row has 9, and of the radar's units task 3 shows the 5 of its own row,
  // while tasks 2 and 6 show the level of the resource or the monster.
  struct Case {
    Ref<SLGUnitData> unit;
    const char *skin, *label, *text;
    const char* level = "";
    std::uint32_t color = 0;
  };
  const Case cases[] = {
      {City(1, kOwn, {10, 10}), "city", "name_label", "[S0]Alex", "8", kGreen},
      {City(1, kFriend, {10, 10}), "city", "name_label", "[S3]Ben", "12", kBlue},
      {City(1, kStranger, {10, 10}), "city", "name_label", "[S3]Hugo", "12", kRed},
      {shadow, "city", "name_label", "Shadow of [S3]Ben", "12", kBlue},
      {Monster(SLGObjectType::monster, 1, &SLGUnitKinds::monster), "npc", "npc_name_label1", "wolves", "7"},
      {Monster(SLGObjectType::monster, 2, &SLGUnitKinds::monster), "npc_name", "npc_name_label1", "transport"},
      {Monster(SLGObjectType::assembleMonster, 1, &SLGUnitKinds::assembleMonster), "npc", "npc_name_label1", "", "4"},
      {Resource(1, {10, 10}), "resource", "name_label", "", "3"},
      {Radar(2), "resource", "name_label", "", "3"},
      {Radar(3), "resource", "name_label", "", "5"},
      {Radar(6), "npc", "npc_name_label1", "", "7"},
      {box, "box_name1", "box_name_label1", "supplies"},
  };
  for (const auto& [unit, skin, label, text, level, color] : cases) {  // all of them use one node
    SCOPED_TRACE(unit->type + " " + text);
    const Ref<Node> plate = Update(unit);
    ASSERT_TRUE(plate);
    EXPECT_EQ(plate->getSkin(), skin);
    EXPECT_EQ(plate->At(label)->getString(), text);
    EXPECT_EQ(plate->At("lv_label")->getString(), level);
    if (color != 0) EXPECT_EQ(plate->At("name_label")->getTextColor(), color);
    // Frees the node for the next case, where any text not written anew would show up as a
    // mistake.
    Remove(1);
  }
}

TEST_F(NamePlatesTest, ACityWaitsForTheNameOfItsOwner) {
  // Nobody with the id 99 is known yet, so the city gets no plate rather than one without a name.
  const auto city = City(1, 99, {10, 10});
  EXPECT_FALSE(Update(city));
  gSLGData.player[99] = MakeRef(PlayerSimpleRecord{.playerId = 99, .name = "Zoe"});
  // Done by hand here: first the new record is taken in, then the units that were waiting are
  // shown.
  window->units.UpdatePlayers();
  window->units.ShowPendingUnits();
  const Ref<Node> plate = window->overlays.FindOverlay(Overlay::unitMapName, 1);
  ASSERT_TRUE(plate);
  EXPECT_EQ(plate->At("name_label")->getString(), "[S0]Zoe");
}

// ---- Bosses ----

TEST_F(NamePlatesTest, ABossTellsWhoseItIsAndForHowLong) {
  struct Case {
    std::int64_t cfgId, player, alliance;
    const char *skin, *text;
    std::uint32_t color;
  };
  // Types 2 and 4 belong to a player and type 3 to an alliance, of which only the player's own is
  // green. Alliance 66 is unknown and leaves the name empty. Type 5 names nobody, although both a
  // player and an alliance are given, and is green after a red one.
  const Case cases[] = {
      {2, kOwn, 0, "boss_name", "Boss of Alex: 00:00:59", kGreen},
      {2, kFriend, 0, "boss_name", "Boss of Ben: 00:00:59", kBlue},
      {4, kStranger, 0, "boss_lv", "Boss of Hugo: 00:00:59", kRed},
      {3, 0, kCorps, "boss_name", "Boss of Iron Guard: 00:00:59", kGreen},
      {3, 0, 6, "boss_name", "Boss of Storm: 00:00:59", kRed},
      {3, 0, 66, "boss_name", "Boss of : 00:00:59", kRed},
      {5, kStranger, 6, "", "Boss of : 00:00:59", kGreen}};
  for (const auto& [cfgId, player, alliance, skin, text, color] : cases) {
    const Ref<Node> plate = Update(Boss(cfgId, player, alliance, 60));
    const Ref<Node> label = plate->At("name_label");
    // Showing the boss only clears the label; the text comes with the next tick.
    EXPECT_EQ(label->getString(), "");  // not what the boss before has left there
    TickAfter(1);
    EXPECT_EQ(label->getString(), text);
    EXPECT_EQ(label->getTextColor(), color) << text;
    EXPECT_EQ(plate->getSkin(), skin) << text;
    if (cfgId == 4) EXPECT_EQ(plate->At("lv_label")->getString(), "7");
    Remove(1);
    // If the removed boss were still counting, this tick would write 00:00:58.
    TickAfter(1);
    EXPECT_EQ(label->getString(), text);  // somebody else may have the plate by now
  }
}

TEST_F(NamePlatesTest, ABossWhoseTimeIsOverKeepsItsLastText) {
  const auto boss = Boss(2, kOwn, 0, 10);
  const Ref<Node> label = Update(boss)->At("name_label");
  TickAfter(9);
  // Ten of ten seconds are over now, so the tick no longer writes, and the 00:00:01 of the tick
  // before stays.
  TickAfter(1);
  // Shown again after its end, the boss must neither clear the label nor start a new countdown.
  Update(boss);
  TickAfter(1);
  EXPECT_EQ(label->getString(), "Boss of Alex: 00:00:01");
}

TEST_F(NamePlatesTest, TheRebelsMachineShowsItsHealth) {
  const auto boss = Monster(SLGObjectType::rebelsBoss, 9, &SLGUnitKinds::rebelsBoss);
  // The start is still 900 ms ahead, so 60.9 seconds are left, and the text must say 00:01:00.
  boss->rebelsBoss->lifetime = ServerTiming{host::clocks.serverTime + 900, 60};
  // The bar is 150 wide when full: 1234 / 5000 is 0.2468, which gives 24.68% and 37.02. With a
  // maximum of 0 there is nothing to divide by, and both must be zero.
  const std::tuple<double, double, const char*, double> cases[] = {
      {1234, 5000, "24.68%", 37.02}, {5000, 5000, "100.00%", 150}, {0, 0, "0.00%", 0}};
  for (const auto& [hp, max, text, width] : cases) {
    boss->rebelsBoss->curHp = hp;
    boss->rebelsBoss->maxHp = max;
    // The same unit is shown again without being removed, so health and bar must follow an update
    // of a plate already there.
    const Ref<Node> plate = Update(boss);
    EXPECT_EQ(plate->At("number_label")->getString(), text);
    EXPECT_NEAR(plate->At("progress_bar")->getContentSize().width, width, 1e-9);
    EXPECT_EQ(plate->At("name_label")->getString(), "rebels");
  }
  TickAfter(0);
  EXPECT_EQ(window->overlays.FindOverlay(Overlay::unitMapName, 1)->At("time_label")->getString(), "Leaves in 00:01:00");
}

// ---- The radar ----

TEST_F(NamePlatesTest, TheRadarMarksItsGoals) {
  const auto task = MakeRef(RadarTaskRecord{.taskId = 5, .configId = 1});
  // The task points to a player, and it is his city that gets the mark, with his name on it.
  task->friend_ = gSLGData.player[kFriend];
  const auto city = City(2, kFriend, {20, 10});
  const auto isMarked = [this](std::int64_t id) {
    return static_cast<bool>(window->overlays.FindOverlay(Overlay::radarUnitMark, id));
  };
  Update(Radar(2));
  Update(city);
  EXPECT_FALSE(isMarked(1));  // the radar hasn't answered yet
  EXPECT_FALSE(isMarked(2));
  // 77 is the taskId that Radar gives its units, and task 5 is the one with the friend. Marks are
  // set when a unit is shown, so both are shown again afterwards.
  ArdarUpdateTaskData({task, MakeRef(RadarTaskRecord{.taskId = 77, .configId = 2})});
  Update(Radar(2));
  Update(city);
  EXPECT_EQ(window->overlays.FindOverlay(Overlay::radarUnitMark, 1)->getSkin(), "icon");
  const Ref<Node> mark = window->overlays.FindOverlay(Overlay::radarUnitMark, 2);
  EXPECT_EQ(mark->At("player_name")->getString(), "Ben");
  // 15'000 plus the y of the tile, here 10; the rally point at y 30 follows the same sum.
  EXPECT_EQ(mark->getLocalZOrder(), 15'010);

  ArdarClearData();  // done: only what the radar has made itself stays marked
  Update(Radar(2));
  Update(city);
  EXPECT_TRUE(isMarked(1));
  EXPECT_FALSE(isMarked(2));
  // The same task and the same kind of unit, only made for another player, must not be marked.
  const auto others = Radar(2);
  others->id = 3;
  others->radarUnit->pid = kFriend;
  Update(others);
  EXPECT_FALSE(isMarked(3));
}

// ---- Shields ----

TEST_F(NamePlatesTest, OnlyTheOwnerSeesForHowLongHisCityIsProtected) {
  const auto own = City(1, kOwn, {10, 10}), other = City(2, kFriend, {20, 10});
  // Both shields last 100 seconds from the same moment, so only the ownership can make a
  // difference.
  for (const auto& city : {own, other}) {
    city->city->protecting = ServerTiming{host::clocks.serverTime, 100};
    Update(city);
  }
  const auto find = [this](Overlay kind, std::int64_t id) { return window->overlays.FindOverlay(kind, id); };
  const Ref<Node> timer = find(Overlay::unitMapCityCoverTimer, 1);
  // Unlike the name of a boss, this text is there as soon as the city is shown, before any tick:
  // 100 seconds are 00:01:40.
  EXPECT_EQ(timer->At("time_label")->getString(), "Protected: 00:01:40");
  EXPECT_EQ(find(Overlay::unitMapCityCover, 1)->getSkin(), "city");
  EXPECT_TRUE(find(Overlay::unitMapCityCover, 2));
  EXPECT_FALSE(find(Overlay::unitMapCityCoverTimer, 2));
  TickAfter(99);
  EXPECT_EQ(timer->At("time_label")->getString(), "Protected: 00:00:01");
  // The countdown reaches its end and takes both the shield and the timer of the own city away,
  // without the city being shown again.
  TickAfter(1);
  EXPECT_FALSE(find(Overlay::unitMapCityCover, 1));
  EXPECT_FALSE(find(Overlay::unitMapCityCoverTimer, 1));
  // The other city has no timer that could end its shield, so the shield stays until the city is
  // shown again.
  EXPECT_TRUE(find(Overlay::unitMapCityCover, 2));  // until the next view
  TickAfter(1);
  Update(other);
  EXPECT_FALSE(find(Overlay::unitMapCityCover, 2));

  own->city->protecting = ServerTiming{host::clocks.serverTime, 100};
  Update(own);
  // Holding the label keeps the node alive after the timer is gone, so the test can see whether
  // anything still writes to it.
  const Ref<Node> label = find(Overlay::unitMapCityCoverTimer, 1)->At("time_label");
  own->city->protecting.reset();  // he has attacked
  Update(own);
  EXPECT_FALSE(find(Overlay::unitMapCityCover, 1));
  // Stands for the next user of the node. A countdown not stopped together with the shield would
  // write over it at the next tick.
  label->setString("somebody else's");
  TickAfter(1);
  EXPECT_EQ(label->getString(), "somebody else's");
}

TEST_F(NamePlatesTest, WhatNeverEndsHasNoCountdown) {
  // A length of -1 means without end, not already over.
  constexpr std::int64_t kEndless = -1;
  const auto city = City(2, kOwn, {20, 10});
  city->city->protecting = ServerTiming{host::clocks.serverTime, kEndless};
  Update(city);
  const Ref<Node> plate = Update(Boss(2, kOwn, 0, kEndless));
  TickAfter(1);
  // The name stands alone: neither the text with the owner nor a time is used.
  EXPECT_EQ(plate->At("name_label")->getString(), "Alex");
  EXPECT_TRUE(window->overlays.FindOverlay(Overlay::unitMapCityCover, 2));
  // Even the owner gets no timer here, though he would see one for a shield that ends.
  EXPECT_FALSE(window->overlays.FindOverlay(Overlay::unitMapCityCoverTimer, 2));
}

// ---- The rally point ----

TEST_F(NamePlatesTest, TheRallyPointIsShownWhileThereIsOne) {
  Text("loc_corps_rally_point", "Rally point");
  window->overlays.UpdateAssembleTip();
  EXPECT_FALSE(FindRallyPoint());
  // The flag carries -1 as its id; the request for a translation names the same number.
  gSLGData.rallyPoint = MakeRef(SLGFlag{{}, -1, {20, 30}});
  // A point is known, but without an alliance nothing may be shown.
  gCorpsData.corpsId = 0;
  window->overlays.UpdateAssembleTip();
  EXPECT_FALSE(FindRallyPoint());
  gCorpsData.corpsId = kCorps;
  window->overlays.UpdateAssembleTip();
  const Ref<Node> tip = FindRallyPoint();
  const auto [position, block] = window->stage.TileToMapPos(20, 30);
  // The tip sits a twentieth of the block's height below the middle of its tile position, in the
  // map's own coordinates.
  EXPECT_EQ(tip->getPosition(), (Point{position.x, position.y - block.height / 20}));
  EXPECT_EQ(tip->getLocalZOrder(), 15'030);
  EXPECT_EQ(tip->At("symbol_label")->getString(), "Rally point");
  // The node is hidden and kept, so the checks below go on using the same tip when a new point is
  // set.
  gSLGData.rallyPoint = nullptr;
  window->overlays.UpdateAssembleTip();
  EXPECT_FALSE(tip->isVisible());
  gSLGData.rallyPoint = MakeRef(SLGFlag{{}, -1, {40, 30}});
  window->overlays.UpdateAssembleTip();
  EXPECT_TRUE(tip->isVisible());
  EXPECT_EQ(tip->getPosition().x, window->stage.TileToMapPos(40, 30).position.x);
}

TEST_F(NamePlatesTest, TheRallyPointStaysTranslated) {
  // Answers every request alike, with only the part for marks on the map filled in.
  server.On<TranslateParam>([](const TranslateParam&) {
    TranslateReply reply;
    reply.slgMarkMsg.emplace();
    reply.slgMarkMsg->translated = "Sammelpunkt";
    return reply;
  });
  gSLGData.rallyPoint = MakeRef(SLGFlag{{}, -1, {20, 30}});
  window->overlays.UpdateAssembleTip();
  const Ref<Node> tip = FindRallyPoint(), button = tip->At("translate_anim/fanyi_button");
  button->SetButton("fanyi");
  // The second click comes before the answer to the first, since Settle is called only afterwards;
  // just one request may go out.
  for (int i = 0; i < 2; ++i) tip->callbackButton(button, YXButtonEventClick);
  Settle();
  EXPECT_EQ(server.Sent<TranslateParam>().size(), 1u);
  EXPECT_EQ(server.Sent<TranslateParam>()[0].slgMarkMsg->objId, -1);
  EXPECT_EQ(tip->At("symbol_label")->getString(), "Sammelpunkt");
  OpenMap();  // another visit
  window->overlays.UpdateAssembleTip();
  // Looked up again, because the tip above belongs to the map opened before. The text and the look
  // "complete" must both come back without another click.
  EXPECT_EQ(FindRallyPoint()->At("symbol_label")->getString(), "Sammelpunkt");
  EXPECT_EQ(FindRallyPoint()->At("translate_anim")->getSkin(), "complete");
}

}  // namespace
