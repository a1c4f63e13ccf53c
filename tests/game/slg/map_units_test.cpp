// Units on the map: their tiles, what hangs over them, how they change and go.
#include <set>

#include "game/chat/chat_messages.h"
#include "game/chat/data_chat.h"
#include "game/corps/data_corps.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/slg/enums.h"
#include "host/clock.h"
#include "tests/game/slg/map_fixture.h"
#include "tests/game/slg/map_window_fixture.h"

namespace {

// Gives the map window small tables of its own, so that the ids and file names in the tests, such
// as resource 1 with gold.ani, point to the rows below. The helpers change units the way the
// game's data does: they fill a list in gSLGData and then have the window work it off.
class MapUnitsTest : public MapWindowTest {
 protected:
  MapUnitsTest() {
    // The two ranges meet at 5999 and 6000 without a gap or an overlap, so each whole vision from
    // 0 to 30000 has just one row.
    Config("ct_slg_hv_setting",
           "ID,vision_min,vision_max,castle_corps,res_gold\n1,6000,30000,default,default\n2,0,5999,far.ani,far.ani");
    Config("ct_slg_resource", "id,size,resource,model\n1,\"1,1\",1,gold.ani");
    Config("ct_slg_monster", "id,size,model,formation\n1,\"1,1\",wolf.ani,\"0,0\"");
    Config("ct_slg_monster_assemble", "id,size,model\n1,\"2,2\",fortress.ani");
    OpenMap();
  }
  // A march fights it, and a bar shows that.
  void Attack(const SLGUnitData& unit) {
    const auto march = MakeRef<SLGMarchData>();
    // The march on unit 1 is therefore 71, the id by which a test below removes it again.
    march->id = 70 + unit.id;
    march->state = SLGTroopState::battling;
    march->line = {unit.point};
    // The battle head is looked up by this target, the unit's id, and not by the march's id.
    march->battling = SLGBattling{.tgtId = unit.id, .initHp = 1, .maxHp = 1};
    // This replaces the whole map, so each call hands over only its own march.
    gSLGData.updateMarchMap = {{march->id, march}};
    window->marches.UpdateMarch();
    EXPECT_TRUE(window->marches.FindBattleHead(unit.id));
  }
  void RemoveMark(std::int64_t unitId) {
    gSLGData.removeUnitFlag = {unitId};
    window->overlays.UpdateUnitFlag();
  }
  Ref<Node> Find(Overlay kind, std::int64_t unitId = 1) const { return window->overlays.FindOverlay(kind, unitId); }
  // The radar sends the player to help this city.
  static void AskForHelp(std::int64_t owner) {
    // The task gets its player from the list that the fixture fills, so the owner has to be
    // kFriend or kStranger.
    const auto task = MakeRef(RadarTaskRecord{.taskId = 5, .configId = 1});
    task->friend_ = gSLGData.player[owner];
    ArdarUpdateTaskData({task});
  }
};

using MapFlagsTest = MapUnitsTest;

// ---- Tiles ----

TEST_F(MapUnitsTest, TheLastToClaimATileHasItAndAnybodyFreesIt) {
  // A city covers more than its own tile, so these two overlap at (11, 10), and city 2 takes it by
  // coming later. Tiles are freed by place, whoever holds them: removing city 1 also empties (11,
  // 10), while city 2 keeps (12, 10), which city 1 never covered.
  const auto first = City(1, kFriend, {10, 10}), second = City(2, kStranger, {12, 10});
  window->units.UpdatePartUnits({first});
  window->units.UpdatePartUnits({second});
  EXPECT_EQ(UnitAt(10, 10), 1);
  EXPECT_EQ(UnitAt(11, 10), 2);
  window->units.RemoveUnitsPosCache({first});
  EXPECT_EQ(UnitAt(11, 10), 0);
  EXPECT_EQ(UnitAt(12, 10), 2);
}

TEST_F(MapUnitsTest, AUnitThatWaitsHasItsTilesUntilItGoes) {
  // Both records describe unit 1 on the same tiles; only the owner differs, which tells them
  // apart.
  const auto before = City(1, kFriend, {10, 10}), later = City(1, kStranger, {10, 10});
  const auto decoration = Resource(2, {30, 30});
  decoration->type = SLGObjectType::decoration;  // the map has its own
  gSLGData.unitMapCache[1] = later;
  // The empty reference at the end has to be passed over. Nothing appears yet, since
  // UpdatePartUnits only queues the units, but their tiles are taken at once.
  window->units.UpdatePartUnits({before, later, decoration, {}});
  EXPECT_FALSE(window->units.Find(1));
  EXPECT_EQ(UnitAt(10, 10), 1);
  EXPECT_EQ(UnitAt(30, 30), 0);
  // The newer record frees the tiles that the older one took, because both cover the same place.
  window->units.RemoveUnitsPosCache({later});  // it has moved on
  EXPECT_EQ(UnitAt(10, 10), 0);
  window->units.UpdatePartUnits({later});
  // Removing a unit that waits must also take it out of the queue, or ShowPendingUnits would bring
  // it back.
  Remove(1);
  EXPECT_EQ(UnitAt(10, 10), 0);
  window->units.ShowPendingUnits();
  EXPECT_TRUE(window->GetShownObjects().empty());

  // Two records of one unit in the same batch give a single object, which shows the later one.
  window->units.UpdatePartUnits({before, later});
  window->units.ShowPendingUnits();
  EXPECT_EQ(window->units.Find(1)->unit, later);
  EXPECT_EQ(UnitAt(10, 10), 1);  // its object keeps them when it no longer waits
}

// ---- Going ----

TEST_F(MapUnitsTest, AUnitGoesWithAllThatHangsOverIt) {
  Config("ct_slg_map_building", "id,type,res_slg,npc_id\n601,1,light.ani,0\n2101,10,camp.ani,1\n2200,14,capital.ani,0");
  Config("ct_slg_config", "id,value\n426,7200\n430,3600");
  // This gives the friend's city its radar mark when it is shown below.
  AskForHelp(kFriend);
  const std::int64_t now = host::clocks.serverTime;
  const ServerTiming minute{now, 60};
  const auto own = City(1, kOwn, {10, 10});
  own->city->protecting = minute;
  // The pointer to a member picks the part that receives the building, so one helper serves flags,
  // camps and the capital.
  const auto build = [](std::string_view type, Ref<SLGBuilding> SLGUnitKinds::* part, const SLGBuilding& building) {
    const auto unit = Unit(1, type, {10, 10});
    (*unit).*part = MakeRef<SLGBuilding>(building);
    return unit;
  };
  const auto camp = [&](const SLGBuilding& building) {
    return build(SLGObjectType::capitalBuilding, &SLGUnitKinds::capitalBuilding, building);
  };
  const auto capital = [&](const SLGBuilding& building) {
    return build(SLGObjectType::capitalCenter, &SLGUnitKinds::capitalCenter, building);
  };
  // All of them are unit 1 on the same tile, so whatever one leaves behind would turn up with the
  // next. Together they have to bring up every kind of overlay except one, which the count after
  // the loop checks.
  const Ref<SLGUnitData> units[] = {
      own,
      City(1, kFriend, {10, 10}),
      Resource(1, {10, 10}, kFriend),
      build(SLGObjectType::kvkFlag, &SLGUnitKinds::kvkFlag,
            {.cfgId = 601, .occupier = SLGOccupier{.alliId = kCorps, .speed = 2}}),
      camp({.cfgId = 2101, .npcNum = 2}),
      camp({.cfgId = 2101,
            .occupier = SLGOccupier{.alliId = kCorps, .marchCount = 3, .abandon = minute},
            .markAllis = {{kCorps, {kCorps, now, 7, "Ours"}}}}),
      capital({.cfgId = 2200, .guard = minute}),
      capital({.cfgId = 2200, .occupiedTime = {{kCorps, 1'800'000}}}),
  };
  constexpr auto kCount = static_cast<int>(Overlay::kCount);
  std::set<Overlay> seen;
  for (const auto& unit : units) {
    // The distance from the start of the array is the index of the unit, which a failure then
    // names.
    SCOPED_TRACE(&unit - units);
    const MapObject* object = Show(unit);
    ASSERT_TRUE(object);
    // After Remove the object can't be found any more, so its node is kept separately to be
    // compared with the one that is handed out again.
    const Ref<Node> node = object->node;
    window->overlays.AddOneObjectFalg(MakeRef(SLGFlag{{.flag = 1}, 1, {10, 10}}));
    if (!unit->city) Attack(*unit);
    for (int kind = 0; kind < kCount; ++kind) {
      if (Find(static_cast<Overlay>(kind))) seen.insert(static_cast<Overlay>(kind));
    }
    // The labels are taken while they still hang over the unit, so that they can be watched after
    // it has gone.
    const auto labels = window->overlays.GetLabels(1);
    Remove(1);
    Remove(1);  // it has gone: nothing more to do

    for (int kind = 0; kind < kCount; ++kind) {
      // Only the alliance's mark outlives the unit; it goes by removeUnitFlag instead.
      EXPECT_EQ(static_cast<bool>(Find(static_cast<Overlay>(kind))), kind == static_cast<int>(Overlay::unitFlag))
          << kind;
    }
    EXPECT_FALSE(window->units.Find(1));
    EXPECT_FALSE(window->marches.FindBattleHead(1));
    // The first request gets the node back and the second gets another one. So the two calls of
    // Remove have stored it only once; stored twice, it would serve two objects at a time.
    EXPECT_EQ(window->stage.GetAnimByName(node->getFile()), node);
    EXPECT_NE(window->stage.GetAnimByName(node->getFile()), node);
    // A label that was still registered would get its text again when the timers run.
    for (const auto& label : labels) label->At("time_label")->setString("");
    window->overlays.UpdateMapTimers(now + 1000);
    for (const auto& label : labels) EXPECT_EQ(label->At("time_label")->getString(), "") << label->getFile();
    // The march is 70 + 1 from Attack; without this, its battle would last into the next round.
    window->marches.RemoveMarch({71}, true);
  }
  EXPECT_EQ(seen.size(), kCount - 1u);  // all but the own city's head, which shows from afar
}

// ---- Nodes that are used again ----

TEST_F(MapUnitsTest, ANodeComesBackUnderTheFileThatItShows) {
  const auto first = window->stage.GetAnimByName("a.ani"), second = window->stage.GetAnimByName("a.ani");
  const auto third = window->stage.GetAnimByName("a.ani");
  for (const auto& node : {first, second, third}) window->stage.GetMap()->addChild(node);
  second->setSkin("worn");
  second->moveTo({100, 100}, 1);
  // The node was made for a.ani but shows b.ani when it is given back, and that is the name under
  // which it is found.
  third->changeFile("b.ani");
  // The empty reference must do no harm. Of first and second, both a.ani, the one given back last
  // is handed out first.
  for (const auto& node : {first, second, third, Ref<Node>()}) window->stage.RemoveAnim(node);
  EXPECT_FALSE(second->getParent());
  EXPECT_EQ(window->stage.GetAnimByName("b.ani"), third);
  EXPECT_EQ(window->stage.GetAnimByName("a.ani"), second);
  // The skin isn't reset, so whoever takes a used node has to set the skin it needs.
  EXPECT_EQ(second->getSkin(), "worn");
  EXPECT_EQ(window->stage.GetAnimByName("a.ani", true), first);
  window->stage.GetMap()->addChild(second);
  // The move was to take one second. Two seconds later the node still lies at the origin, so
  // giving it back has stopped the move.
  Run(2);
  EXPECT_EQ(second->getPosition(), (Point{0, 0}));  // its way has ended with its first life
  window->stage.ClearAnimCache();
  EXPECT_NE(window->stage.GetAnimByName("a.ani"), second);
}

// ---- What hangs over objects ----

TEST_F(MapUnitsTest, OverlaysFollowTheViewOfTheirObject) {
  const auto city = City(1, kFriend, {10, 10});
  AskForHelp(kFriend);
  Show(city);
  const Ref<Node> plate = Find(Overlay::unitMapName), mark = Find(Overlay::radarUnitMark);
  ASSERT_TRUE(plate);
  ASSERT_TRUE(mark);
  // A plate is drawn at 12000 plus the y of its tile, here 10, so objects further down the map
  // cover those behind them.
  EXPECT_EQ(plate->getLocalZOrder(), 12010);
  // From this view the name plate goes, while the radar mark stays and even keeps its node.
  ZoomTo(window->stage, 2);
  Show(city);
  EXPECT_FALSE(Find(Overlay::unitMapName));
  EXPECT_EQ(Find(Overlay::radarUnitMark), mark);
  ZoomTo(window->stage, 1);
  Show(city);
  EXPECT_EQ(Find(Overlay::unitMapName), plate);  // used again
  ArdarClearData();                              // he has been helped
  Show(city);
  EXPECT_FALSE(Find(Overlay::radarUnitMark));
}

TEST_F(MapUnitsTest, ABubbleTellsWhoGathers) {
  struct Case {
    std::int64_t gatherer;
    const char* skin;
  };
  const auto field = Resource(1, {20, 20}, kOwn);
  // kFriend is in the player's alliance and kStranger is in another. Player 99 isn't in the
  // fixture's list at all and counts as a stranger.
  for (const auto& [gatherer, skin] : {Case{kOwn, "green"}, {kFriend, "blue"}, {kStranger, "red"}, {99, "red"}}) {
    // The same record is changed in place, so Show has to look at its contents again and can't
    // stop at an unchanged reference.
    field->resource->occupier->pid = gatherer;
    Show(field);
    const Ref<Node> bubble = Find(Overlay::resourceSign);
    EXPECT_EQ(bubble->getSkin(), skin) << gatherer;
    EXPECT_EQ(bubble->getLocalZOrder(), 20000);
  }
  ZoomTo(window->stage, 2);
  Show(field);
  EXPECT_FALSE(Find(Overlay::resourceSign));
  ZoomTo(window->stage, 1);
  Show(field);
  EXPECT_TRUE(Find(Overlay::resourceSign));
  // The view still allows a bubble here; it goes because nobody gathers any more.
  field->resource->occupier.reset();
  Show(field);
  EXPECT_FALSE(Find(Overlay::resourceSign));
}

// ---- Changing ----

TEST_F(MapUnitsTest, AUnitThatHasMovedTakesItsPlateAndLeavesItsTiles) {
  const auto before = City(1, kFriend, {10, 10}), after = City(1, kFriend, {14, 12});
  const Ref<Node> node = Show(before)->node, plate = Find(Overlay::unitMapName);
  // The old tiles are freed while the city still has its object, and city 2 was never shown.
  // Neither may disturb the move that follows.
  window->units.RemoveUnitsPosCache({before, City(2, kFriend, {30, 30})});
  Show(after);
  EXPECT_EQ(UnitAt(10, 10), 0);
  EXPECT_EQ(UnitAt(14, 12), 1);
  const Point place = window->stage.TileToMapPos(14, 12).position;
  // Both nodes were taken before the move, so equal positions show that they were moved and not
  // replaced.
  for (const auto& moved : {node, plate}) EXPECT_EQ(moved->getPosition(), place);
  // The order follows the new y: 10000 + 12 for the city and 12000 + 12 for its plate.
  EXPECT_EQ(node->getLocalZOrder(), 10012);
  EXPECT_EQ(plate->getLocalZOrder(), 12012);
}

TEST_F(MapUnitsTest, TheOwnCityLandsOnce) {
  const auto own = City(1, kOwn, {10, 10}), other = City(2, kFriend, {20, 10});
  // Both cities stand before the flag is set, so the calls below change objects that are already
  // there.
  Show(own);
  Show(other);
  gSLGData.isSelfMoveCity = true;
  // Another player's city must leave the flag for the own one, which then uses it up and clears
  // it, so that a later update doesn't make it land again.
  Show(other);
  EXPECT_TRUE(gSLGData.isSelfMoveCity);
  EXPECT_EQ(Show(own)->node->getCurrentAnimation(), "ui_build_down");
  EXPECT_FALSE(gSLGData.isSelfMoveCity);
}

TEST_F(MapUnitsTest, ABattleThatIsOverLeavesNoTrace) {
  // The fortress needs this node, because its explosion hangs there. A wolf carries the explosion
  // on its own body instead.
  Layout(R"({"fortress.ani": {"nodes": {"boom": {}}}})");
  const auto wolves = Unit(1, SLGObjectType::monster, {10, 10});
  wolves->monster = MakeRef(SLGMonster{.cfgId = 1});
  const auto fortress = Unit(2, SLGObjectType::assembleMonster, {20, 10});
  fortress->assembleMonster = MakeRef(SLGMonster{.cfgId = 1});
  const Ref<Node> wolf = Show(wolves)->node->At("npc_body")->getChildren().front();
  const Ref<Node> giant = Show(fortress)->node, boom = giant->At("boom");
  for (const auto& unit : {wolves, fortress}) Attack(*unit);
  EXPECT_TRUE(boom->getChildByName("bombEff"));
  EXPECT_EQ(giant->getCurrentAnimation(), "attack");

  // While the unit's battling is set, even to an empty value, an update keeps the explosion. Once
  // it is reset, the next update ends the fight. The fortress never had it set, so its first
  // update is enough.
  wolves->battling = SLGBattling{};
  Show(wolves);
  EXPECT_TRUE(wolf->getChildByName("bombEff"));
  wolves->battling.reset();
  Show(wolves);
  Show(fortress);
  EXPECT_FALSE(wolf->getChildByName("bombEff"));
  EXPECT_EQ(wolf->getSkin(), "F10");
  EXPECT_EQ(wolf->getCurrentAnimation(), "idle");
  EXPECT_FALSE(boom->getChildByName("bombEff"));
  EXPECT_EQ(giant->getCurrentAnimation(), "idle");
  // The battle head goes too, though nobody has removed the march.
  EXPECT_FALSE(window->marches.FindBattleHead(1));
}

// ---- The alliance's marks ----

TEST_F(MapFlagsTest, AMarkKeepsItsLookUntilItIsTakenAway) {
  // Unit 3 and its tile are the same in each call, so all calls concern one and the same mark.
  const auto add = [this](int flag, const char* msg, const char* content = "") {
    window->overlays.AddOneObjectFalg(MakeRef(SLGFlag{{flag, msg}, 3, {20, 30}, content}));
    return Find(Overlay::unitFlag, 3);
  };
  const auto flag = add(6, "Attack here");
  EXPECT_EQ(flag->At("symbol")->getSkin(), "square");
  EXPECT_EQ(flag->At("symbol_label")->getString(), "Attack here");
  EXPECT_EQ(flag->getLocalZOrder(), 30030);
  EXPECT_EQ(flag->getPosition(), window->stage.TileToMapPos(20, 30).position);
  // Adding a mark that stands already makes it visible again but doesn't read the new flag: it
  // stays a square although 3 would give a shield.
  flag->setVisible(false);
  EXPECT_EQ(add(3, "Defend"), flag);
  EXPECT_TRUE(flag->isVisible());
  EXPECT_EQ(flag->At("symbol")->getSkin(), "square");
  RemoveMark(3);
  // After its removal the mark is built anew from the data, in the same node. The third text is a
  // translation: it replaces the message, and the translation button shows that it is done.
  EXPECT_EQ(add(3, "Defend", "Verteidigen")->At("symbol")->getSkin(), "shield");
  EXPECT_EQ(flag->At("symbol_label")->getString(), "Verteidigen");
  EXPECT_EQ(flag->At("translate_anim")->getSkin(), "complete");
}

TEST_F(MapFlagsTest, TheCapitalsMarksLookDifferent) {
  // This puts a new window in place of the one that the fixture's constructor opened.
  OpenMap(SCENE_TYPE::SCENE_SLG_CAPITAL);
  window->overlays.AddOneObjectFalg(MakeRef(SLGFlag{{1, ""}, 3, {20, 30}}));
  EXPECT_EQ(Find(Overlay::unitFlag, 3)->getSkin(), "capital");
}

TEST_F(MapFlagsTest, AMarkIsTranslatedOnce) {
  // The answer contains the id it was asked about, so "Angriff 3" proves which mark was sent.
  server.On<TranslateParam>([](const TranslateParam& param) {
    TranslateReply reply;
    reply.slgMarkMsg.emplace();
    reply.slgMarkMsg->translated = "Angriff " + std::to_string(param.slgMarkMsg->objId);
    return reply;
  });
  const auto mark = MakeRef(SLGFlag{{1, "Attack"}, 3, {20, 30}});
  window->overlays.AddOneObjectFalg(mark);
  const auto flag = Find(Overlay::unitFlag, 3);
  const auto button = flag->At("translate_anim/fanyi_button");
  button->SetButton("fanyi");
  const auto press = [&] { flag->callbackButton(button, YXButtonEventClick); };
  // The second press comes before the answer and must not send another request.
  press();
  press();
  // While it waits for its answer, no other mark takes its node.
  RemoveMark(3);
  // This mark appears while the answer for mark 3 is still under way, so a node shared by both
  // would get the wrong text.
  window->overlays.AddOneObjectFalg(MakeRef(SLGFlag{{1, "Defend"}, 4, {40, 30}}));
  Settle();
  EXPECT_EQ(server.Sent<TranslateParam>().size(), 1u);
  EXPECT_EQ(server.Sent<TranslateParam>()[0].slgMarkMsg->alliId, kCorps);
  // The answer is kept in the mark itself, although its node has gone from the map.
  EXPECT_EQ(mark->content2, "Angriff 3");
  EXPECT_EQ(Find(Overlay::unitFlag, 4)->At("symbol_label")->getString(), "Defend");
  EXPECT_EQ(Find(Overlay::unitFlag, 4)->At("translate_anim")->getSkin(), "translate");
}

}  // namespace
