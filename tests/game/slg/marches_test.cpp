// Marches on the map: where they are, what they look like, and what shows that they fight.
#include "game/common/enums.h"
#include "game/common/points.h"
#include "game/corps/data_corps.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/slg/enums.h"
#include "game/slg/slg_pushes.h"
#include "host/clock.h"
#include "host/data/player.h"
#include "tests/game/slg/union_map_fixture.h"

namespace {

// Puts marches on an open union map and reads back the nodes that the map made of them. Tests
// change records first and then post the event or call the update that a running game would get,
// as the events themselves carry no data.
class MarchTest : public UnionMapTest {
 protected:
  static constexpr char kPanel[] = "slg_march_name_btn.ani";
  // Own player and friend are in alliance 5, the stranger is in 6. Sender ids below kOwn stand for
  // waves of an invasion, so player ids have to stay above the waves in the config.
  static constexpr std::int64_t kOwn = 7, kFriend = 8, kStranger = 9;

  void SetUp() override {
    // The first detail level shows everything. The second hides the troops of strangers, replaces
    // gatherers by another file, and turns off lines, damage numbers and heads.
    Config("ct_slg_hv_setting",
           "ID,vision_min,vision_max,troop_self,troop_corps,troop_other,gather_self,gather_corps,gather_other,"
           "troop_line,harm_show,head_show\n"
           "1,6000,30000,default,default,default,default,default,default,1,1,1\n"
           "2,0,5999,default,default,hide,far.ani,far.ani,hide,0,0,0");
    // Monster 1 covers one tile and monster 2 a square of two by two, whose middle lies between
    // tiles.
    Config("ct_slg_monster", "id,size\n1,\"1,1\"\n2,\"2,2\"");
    // Monster 3 has two models, the airplane and the troops that land from it; monster 4 has just
    // one. Waves 1 and 2 lead to them, in this order.
    Config("ct_slg_monster_assemble", "id,type,level,model\n3,5,12,\"plane.ani,troops.ani\"\n4,1,3,camp.ani");
    Config("ct_slg_invasion_wave", "id,monster_id,score\n1,3,50\n2,4,50");
    Config("ct_slg_resource", "id,resource\n1,1\n2,2\n3,3\n4,4");
    Config("ct_skin_march", "id,res\n10000,\n10001,skin.ani");
    // Lengths in seconds. The tests wait a little longer than these for a mark or a number to
    // vanish.
    Layout(R"({"slg_battle_settle_accounts.ani": {"animations": {"win": 1, "fail": 1}},
               "slg_battle_word_damage.ani": {"animations": {"Animation": 0.5}}})");
    DataPlayer.id = kOwn;
    gCorpsData.corpsId = 5;
    Enter("union", {50, 50});
    UpdateSLGPlayer({MakePlayer(kOwn, "Me", 5), MakePlayer(kFriend, "Anna", 5), MakePlayer(kStranger, "Ben", 6)});
  }

  static Ref<PlayerSimpleRecord> MakePlayer(std::int64_t id, const char* name, std::int64_t alliance) {
    return MakeRef(PlayerSimpleRecord{.playerId = id, .name = name, .alliId = alliance});
  }
  // Makes a march that has just set out with two heroes. The default walk covers 3000 units in 300
  // seconds, so a march barely moves while a test looks at it.
  static Ref<SLGMarchData> MakeMarch(std::int64_t id, std::int64_t sender, std::vector<TilePoint> line,
                                     std::string_view state = SLGTroopState::marching) {
    const auto march = MakeRef<SLGMarchData>();
    march->id = id;
    march->senderId = sender;
    // A wave has no player record, and that is what sets an invasion apart from the march of a
    // player here.
    if (sender >= kOwn) march->player = MakeRef(PlayerSimpleRecord{.playerId = sender});
    march->state = state;
    march->line = std::move(line);
    march->hero = {{.heroId = 1, .modelId = 1}, {.heroId = 2, .modelId = 2}};
    march->walking = SLGWalking{.speed = 10, .timing = {host::clocks.serverTime, 300}};
    return march;
  }
  // Delivers a march as an update from the server would. The store has to hold it before the event
  // goes out, because listeners get no march with the event.
  void Tell(const Ref<SLGMarchData>& march) {
    marches = {march};
    UpdateSLGMarch({march}, false);
    PostEvent(EVENT_TYPE::e_event_type_slg_update_march);
  }
  // The zoom alone doesn't redraw marches at once, so both updates are called by hand.
  void ShowLevel(int level) {
    ZoomTo(window->stage, level);
    window->marches.UpdateMarchAnims();
    window->marches.UpdateMarchLines();
  }
  // Gives an empty march when there is none, so that tests can ask for its nodes without a check.
  // A missing march and one without nodes look alike here; tests that must tell them apart use
  // Find.
  const MarchObject& Get(std::int64_t id, MarchRole role = MarchRole::March) const {
    static const MarchObject kNone;
    const MarchObject* march = window->marches.Find({id, role});
    return march ? *march : kNone;
  }
  // Looks only at direct children of the map and skips hidden ones, as a panel may be hidden and
  // not removed.
  Ref<Node> Shown(std::string_view file) const {
    for (const Ref<Node>& node : window->stage.GetMap()->getChildren()) {
      if (node->getFile() == file && node->isVisible()) return node;
    }
    return {};
  }
  Point PlaceOf(int x, int y) const { return window->stage.TileToMapPos(TilePoint{x, y}).position; }
  // A monster or a city that march 1 attacks. The map has yet to show it.
  static Ref<SLGUnitData> MakeTarget(std::string_view type) {
    // The target stands on the tile where most routes of these tests end. Its record names march 1
    // as its opponent, with 600 of 1000 points left.
    const auto unit = Unit(500, type, {44, 50});
    unit->battling = SLGBattling{.objId = 1, .initHp = 1000, .maxHp = 600};
    if (type == SLGObjectType::monster) unit->monster = MakeRef(SLGMonster{.cfgId = 1});
    if (type == SLGObjectType::city) unit->city = MakeRef(SLGCity{.pid = kStranger});
    gSLGData.unitMapCache[unit->id] = unit;
    return unit;
  }
  void Show(const Ref<SLGUnitData>& unit) {
    // Units are put into a queue first; showing the pending ones right away spares the tests from
    // waiting for it.
    window->units.UpdatePartUnits({unit});
    window->units.ShowPendingUnits();
  }
  static void Remove(const SLGUnitData& unit) {
    gSLGData.removedUnitIds = {unit.id};
    PostEvent(EVENT_TYPE::e_event_type_slg_update_remove_units);
  }
  // The reach applies to each axis on its own. Callers widen it where the halt short of the target
  // shifts the expected place.
  static void ExpectNear(const Point& place, const Point& expected, double reach = 1) {
    EXPECT_NEAR(place.x, expected.x, reach);
    EXPECT_NEAR(place.y, expected.y, reach);
  }
};

TEST(MarchSkinTest, TheNearestDirectionWins) {
  // Eight directions lie 45 degrees apart. 67.4 is just under one and a half steps and gives F1,
  // 67.5 rounds up to F2. An angle of 10 is nearer to zero but still gives F1; F0 is for exactly
  // 0, and a full turn ends at F8.
  const std::pair<double, const char*> cases[] = {
      {0, "F0"}, {10, "F1"}, {22.4, "F1"}, {67.4, "F1"}, {67.5, "F2"}, {350, "F8"}, {360, "F8"}};
  for (const auto& [angle, skin] : cases) EXPECT_EQ(GetSkinNameByAngle(angle, 8), skin) << angle;
}

// ---- Opening ----

TEST_F(MarchTest, AMapShowsWhatCameInSeveralBatchesWhileItWasLoading) {
  // One march comes with the data for entering the map. The map is left and entered again because
  // the one the fixture opened has had its data already.
  snapshot.march = {MakeMarch(1, kFriend, {{40, 50}, {44, 50}})};
  QuitSLGMap();
  Settle();
  EnterSLGMap();
  while (!SceneManager.IsSwitching()) Step();
  // This one arrives while the scene is still switching, when there is no finished map to draw it.
  // Neither batch may replace the other.
  server.Push(SLGMarchesPush{.march = {MakeMarch(2, kStranger, {{40, 52}, {44, 52}})}});
  Settle();
  // Entering again made a new window, so the one held by the fixture is out of date.
  window = RefCast<WindowSLGUnionMap>(GetSLGUnionMap());
  EXPECT_TRUE(Get(1).anim);
  EXPECT_TRUE(Get(2).anim);
}

// ---- Motion ----

TEST_F(MarchTest, AMarchIsWhereTheServerHasItAndStopsShortOfItsTarget) {
  const auto march = MakeMarch(1, kOwn, {{40, 50}, {44, 50}});  // 2000 units of way
  // 100 units a second for 20 seconds make the 2000 units. Ten seconds have passed, so the march
  // has to appear halfway at once.
  march->walking = SLGWalking{.speed = 100, .timing = {host::clocks.serverTime - 10'000, 20}};
  Tell(march);
  const Point from = PlaceOf(40, 50), to = PlaceOf(44, 50);
  // A march halts 40 points of the map before its target. Half the time therefore means half of
  // this shortened way, not half of the distance between the tiles.
  const double length = GetTwoPointDistance(from, to), share = (length - 40) / length;
  ExpectNear(Get(1).anim->getPosition(), {from.x + (to.x - from.x) * share / 2, from.y + (to.y - from.y) * share / 2});
  ExpectNear(Get(1).tip->getPosition(), Get(1).anim->getPosition(), 0.1);
  // One second more than is left of the walk: the march has to stay at its halt and not run past
  // it.
  Run(11);
  ExpectNear(Get(1).anim->getPosition(), {from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share});

  window->marches.RemoveMarch({1}, true);
  const auto next = MakeMarch(1, kOwn, {{40, 50}, {44, 50}});
  next->walking = SLGWalking{.speed = 100, .timing = {host::clocks.serverTime, 20}};
  Tell(next);
  // One single frame of ten seconds, unlike Run, which takes many. The march has to catch up the
  // whole time in it.
  host::Step(10);  // the app has slept
  ExpectNear(Get(1).anim->getPosition(), {from.x + (to.x - from.x) * share / 2, from.y + (to.y - from.y) * share / 2});
  // The server is now 15 seconds into the walk while the map has played 10. The update corrects
  // this, so 5 more seconds reach the end instead of 10.
  host::clocks.serverTime += 5'000;
  window->marches.UpdateMarchAnims();
  Run(5);
  ExpectNear(Get(1).anim->getPosition(), {from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share});
}

// Covers a return whose first half passed while the app slept, with a fight known before the
// sleep, told after it, or not at all. Each of these leaves the march in another state from which
// it must find its way.
TEST_F(MarchTest, AMarchThatHasTurnedBackIsOnItsWayHomeWhenTheDeviceWakes) {
  const std::vector<TilePoint> there = {{34, 50}, {44, 50}}, home = {{44, 50}, {34, 50}};  // 5000 units
  const Point from = PlaceOf(44, 50), to = PlaceOf(34, 50);
  for (const auto& [fightsBefore, fightsAfter] : {std::pair(false, false), {false, true}, {true, false}}) {
    const auto fight = MakeMarch(1, kOwn, there, SLGTroopState::battling);
    fight->walking.reset();
    Tell(fightsBefore ? fight : MakeMarch(1, kOwn, there));
    host::Step(200);
    if (fightsAfter) Tell(fight);
    const auto back = MakeMarch(1, kOwn, home, SLGTroopState::backing);
    // 25 units a second for 200 seconds are the 5000 units of the way home. It began 100 seconds
    // ago, so half of it is done.
    back->walking = SLGWalking{.speed = 25, .timing = {host::clocks.serverTime - 100'000, 200}};
    Tell(back);
    // The way is 40 points shorter than the distance, so its half lies 20 points off the middle
    // between the tiles. A reach of 25 allows for that.
    ExpectNear(Get(1).anim->getPosition(), {(from.x + to.x) / 2, (from.y + to.y) / 2}, 25);
    window->marches.RemoveMarch({1}, true);
  }
}

TEST_F(MarchTest, AMarchIsPastItsCornerWhenTheDeviceWakes) {
  const auto march = MakeMarch(1, kOwn, {{40, 50}, {43, 54}, {43, 60}});  // 2500 and 3000 units
  // 20 units a second for 275 seconds cover both legs, 5500 units.
  march->walking = SLGWalking{.speed = 20, .timing = {host::clocks.serverTime, 275}};
  Tell(march);
  // In one frame the march covers 4000 units: the first leg of 2500 and 1500 of the second, which
  // is half of it. Both the troops and their tip have to skip the corner.
  host::Step(200);
  const Point from = PlaceOf(43, 54), to = PlaceOf(43, 60);
  for (const Ref<Node>& node : {Get(1).anim, Get(1).tip}) {
    ExpectNear(node->getPosition(), {(from.x + to.x) / 2, (from.y + to.y) / 2}, 25);
  }
}

TEST_F(MarchTest, AMarchTurnsAtTheCornersOfItsRoute) {
  const auto march = MakeMarch(1, kOwn, {{40, 50}, {43, 54}, {43, 60}});  // 2500 and 3000 units
  march->walking->timing.duration = 10;
  // The default walk is too slow to reach the corner in a short test. 550 a second for 10 seconds
  // cover both legs.
  march->walking->speed = 550;
  Tell(march);
  // There is one line for each leg.
  EXPECT_EQ(Get(1).line.size(), 2u);
  EXPECT_FALSE(Get(1).isOnLastLeg);
  // 9 seconds at 550 are 4950 units, well beyond the corner at 2500.
  Run(9);
  EXPECT_TRUE(Get(1).isOnLastLeg);
  march->walking->passed = 3000;  // 500 into the second leg
  march->walking->timing.startTime = host::clocks.serverTime;
  // Without the removal the march would continue from where it was. Made anew, it has to find its
  // leg from the way covered alone.
  window->marches.RemoveMarch({1}, true);
  Tell(march);
  EXPECT_TRUE(Get(1).isOnLastLeg);
  const Point from = PlaceOf(43, 54), to = PlaceOf(43, 60);
  // 500 of the 3000 units are a sixth of the second leg, again taken from the leg shortened by the
  // halt of 40.
  const double share = (GetTwoPointDistance(from, to) - 40) / GetTwoPointDistance(from, to) / 6;
  ExpectNear(Get(1).anim->getPosition(), {from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share});
}

TEST_F(MarchTest, AWalkShowsFromShortlyBeforeItsStartUntilItsEnd) {
  struct Case {
    std::int64_t start, seconds;
    bool isShown;
  };
  // The start is given in seconds from now. A walk that starts in 3 seconds is not shown yet, one
  // that starts in 1 second is; a walk of 10 seconds that began 10 seconds ago is over.
  for (const auto& [start, seconds, isShown] : {Case{3, 10, false}, {1, 10, true}, {-5, 10, true}, {-10, 10, false}}) {
    const auto march = MakeMarch(1, kOwn, {{40, 50}, {44, 50}});
    march->walking->timing = {host::clocks.serverTime + start * 1000, seconds};
    Tell(march);
    EXPECT_EQ(static_cast<bool>(Get(1).anim), isShown) << start;
    window->marches.RemoveMarch({1}, true);
  }
}

TEST_F(MarchTest, ATargetOfEvenSizeIsReachedInItsMiddle) {
  // The middle of a monster of two by two tiles lies half a tile further along both axes, hence
  // half the way to the diagonal neighbour.
  for (const auto& [monster, offset] : {std::pair{1, 0.0}, {2, 0.5}}) {
    // On the way back the route begins at the target, so the first line starts where the
    // correction applies.
    const auto march = MakeMarch(1, kOwn, {{44, 50}, {40, 50}}, SLGTroopState::backing);
    march->monster = SLGTarget{.cfgId = monster};
    Tell(march);
    const Point place = PlaceOf(44, 50), next = PlaceOf(45, 51);
    ExpectNear(Get(1).line.front()->getPosition(),
               {place.x + (next.x - place.x) * offset, place.y + (next.y - place.y) * offset}, 0.01);
    window->marches.RemoveMarch({1}, true);
  }
}

TEST_F(MarchTest, RoutesWithoutAWayAreNoTrouble) {
  // No tile, one tile, and the same tile twice. Such a route has no length to divide by and no
  // direction to turn to. A march with at least one tile still gets its troops, in each state.
  for (const std::vector<TilePoint>& line : {std::vector<TilePoint>{}, {{40, 50}}, {{40, 50}, {40, 50}}}) {
    for (const auto state : {SLGTroopState::marching, SLGTroopState::battling, SLGTroopState::backing}) {
      Tell(MakeMarch(1, kOwn, line, state));
      EXPECT_EQ(static_cast<bool>(Get(1).anim), !line.empty());
      // Lets some frames pass, as the motion must cope with these routes too and not just the
      // first drawing.
      Run(1);
      window->marches.RemoveMarch({1}, true);
    }
  }
}

TEST_F(MarchTest, AStayTakesAMarchOffTheMapAndARemovalForgetsIt) {
  Tell(MakeMarch(1, kOwn, {{40, 50}, {44, 50}}));
  // The panel hangs on the selection, so it has to vanish together with the troops.
  window->UpdateMarchSelect(1);
  EXPECT_TRUE(Shown(kPanel));
  Tell(MakeMarch(1, kOwn, {{40, 50}, {44, 50}}, SLGTroopState::garrisoning));
  EXPECT_FALSE(Shown(kPanel));
  // The record stays, only its nodes are gone, so the map still knows the march until the server
  // removes it.
  EXPECT_TRUE(Get(1).march);
  EXPECT_FALSE(Get(1).anim);
  EXPECT_FALSE(Get(1).tip);
  EXPECT_TRUE(Get(1).line.empty());
  gSLGData.marchRemoved = {1};
  PostEvent(EVENT_TYPE::e_event_type_slg_remove_march);
  EXPECT_FALSE(window->marches.Find({1}));
}

// Somebody may hold a part of the map for longer, as the guide does with what it points at.
TEST_F(MarchTest, WhatIsHeldOfAMapThatHasGoneStandsStill) {
  const auto monster = MakeTarget(SLGObjectType::monster);
  Show(monster);
  const auto fighter = MakeMarch(1, kOwn, {{40, 50}, {44, 50}}, SLGTroopState::battling);
  fighter->battling = SLGBattling{.tgtId = monster->id, .initHp = 1000, .maxHp = 600};
  Tell(fighter);
  // Leaves damage numbers under way when the map closes, besides a walk with a corner ahead. Both
  // have something scheduled that would touch the nodes later.
  gSLGData.battleHurt = {{.objId = 1, .atkHp = 120}};
  window->marches.UpdateBattleEvents();
  const auto walker = MakeMarch(2, kFriend, {{40, 50}, {42, 50}, {44, 50}});
  walker->walking = SLGWalking{.speed = 100, .timing = {host::clocks.serverTime, 10}};
  Tell(walker);
  // These references keep the nodes alive beyond their window.
  const Ref<Node> map = window->stage.GetMap(), anim = Get(2).anim;
  Step();
  const std::weak_ptr<Node> closed = window->weak_from_this();
  // The fixture holds the window too. It has to let go, or the window would survive being closed
  // and the test would prove nothing.
  window = nullptr;
  WindowManager.GetCurrentWindowManager().CloseAll();
  Step();
  ASSERT_TRUE(closed.expired());
  const Point place = anim->getPosition();
  const std::size_t nodes = map->getChildren().size();
  // Longer than the walk and the damage numbers would have taken. No position changes, and no node
  // is added or taken away.
  Run(20);
  EXPECT_EQ(anim->getPosition(), place);
  EXPECT_EQ(map->getChildren().size(), nodes);
}

// ---- Invasions ----

TEST_F(MarchTest, TheAirplaneOfAnInvasionFliesOnWhenItsTroopsHaveLanded) {
  // Sender 1 is the wave that leads to monster 3, the one with two models. While it is on its way
  // the march itself has no troops; the airplane is kept under a role of its own, and the tip
  // stays with the march.
  const auto march = MakeMarch(1, 1, {{40, 50}, {44, 50}});
  march->walking->timing.duration = 10;
  Tell(march);
  EXPECT_FALSE(Get(1).anim);
  EXPECT_EQ(Get(1, MarchRole::Invade).anim->getFile(), "plane.ani");
  EXPECT_EQ(Get(1).tip->At("lv_label")->getString(), "12");
  const auto landed = MakeRef<SLGMarchData>(*march);
  landed->state = SLGTroopState::battling;
  Tell(landed);
  EXPECT_EQ(Get(1).anim->getFile(), "troops.ani");
  // The landing plays first, and the attack follows once it has ended.
  EXPECT_EQ(Get(1).anim->getCurrentAnimation(), "kaisan");
  EXPECT_EQ(Get(1, MarchRole::Invade).anim->getFile(), "plane.ani");
  Run(2);
  EXPECT_EQ(Get(1).anim->getCurrentAnimation(), "attack");
  Run(70);  // a minute longer than to its target
  EXPECT_FALSE(window->marches.Find({1, MarchRole::Invade}));
  EXPECT_TRUE(Get(1).anim);

  gSLGData.battleResult = SLGBattleResult{.marchId = 1, .result = "loser"};
  PostEvent(EVENT_TYPE::e_event_type_slg_battle_result);
  // An invasion that loses is taken off the map. It isn't the player's defeat, so the warning of a
  // lost battle must not open.
  EXPECT_FALSE(window->marches.Find({1}));
  EXPECT_FALSE(IsOpen("slg_fail_mask"));
}

TEST_F(MarchTest, AnAirplaneThatHasDoneItsWorkGoesOutOfSight) {
  for (const std::vector<TilePoint>& line : {std::vector<TilePoint>{{40, 50}, {44, 50}}, {{40, 50}}}) {
    Tell(MakeMarch(1, 1, line));
    const auto landed = MakeMarch(1, 1, line, SLGTroopState::battling);
    Tell(landed);
    // Only a route with some length lets the airplane fly on after the landing; with a single tile
    // it goes at once.
    EXPECT_EQ(window->marches.Find({1, MarchRole::Invade}) != nullptr, line.size() > 1);
    // The second level hides the airplane. Back at the first, the troops are there again, but an
    // airplane whose troops have landed isn't made anew.
    ShowLevel(2);
    ShowLevel(1);
    EXPECT_FALSE(window->marches.Find({1, MarchRole::Invade}));
    EXPECT_TRUE(Get(1).anim);
    window->marches.RemoveMarch({1}, true);
  }

  // Its flight was over before the app woke up.
  const std::vector<TilePoint> line = {{40, 50}, {44, 50}};
  Tell(MakeMarch(1, 1, line));
  const auto landed = MakeRef<SLGMarchData>(*marches.front());
  landed->state = SLGTroopState::battling;
  landed->walking.reset();
  // The walk took 300 seconds and the airplane flies a minute longer, so after 400 it is gone. The
  // march arrives with no walk any more, and must not bring the airplane back for its landing.
  host::clocks.serverTime += 400'000;
  Tell(landed);
  EXPECT_FALSE(window->marches.Find({1, MarchRole::Invade}));
  EXPECT_TRUE(Get(1).anim);
}

// ---- Looks ----

TEST_F(MarchTest, EachMarchHasItsLook) {
  struct Case {
    const char* what;
    std::int64_t sender;
    bool isEasy, hasSkin;
    const char* file;
    int units;
    bool hasTip;
  };
  constexpr char kFormation[] = "slg_march_hero_position.ani";
  // The columns after the sender are the simple mode, a march skin, the expected file, the number
  // of heroes to be seen, and whether there is a tip. In simple mode the player's own march keeps
  // one hero, others become a plain sign, and a skin exempts a stranger from that.
  const Case cases[] = {
      {"own", kOwn, false, false, kFormation, 2, true},
      {"own, simple", kOwn, true, false, kFormation, 1, true},
      {"friend, simple", kFriend, true, false, "slg_map_simplify_unh_1.ani", 0, false},
      {"stranger, simple", kStranger, true, false, "slg_map_simplify_unh_2.ani", 0, false},
      {"stranger with a skin, simple", kStranger, true, true, kFormation, 1, true},
      {"stranger", kStranger, false, false, kFormation, 2, true}};
  for (const Case& look : cases) {
    SCOPED_TRACE(look.what);
    gSLGData.easyMode = look.isEasy;
    const auto sender = MakePlayer(look.sender, "Ben", look.sender == kStranger ? 6 : 5);
    // Refers to the row of the march skins in the config that has a file of its own.
    if (look.hasSkin) sender->curSkins.skins[4].cfgId = 10001;
    UpdateSLGPlayer({sender});
    Tell(MakeMarch(1, look.sender, {{40, 50}, {44, 50}}));
    const Ref<Node> anim = Get(1).anim;
    EXPECT_EQ(anim->getFile(), look.file);
    // Counts the slots from 1 up to the first one without a hero, so a gap ends the count.
    int units = 0;
    while (anim->Find("hero_" + std::to_string(units + 1) + "/heroAnim" + std::to_string(units + 1))) ++units;
    EXPECT_EQ(units, look.units);
    EXPECT_EQ(static_cast<bool>(Get(1).tip), look.hasTip);
    window->marches.RemoveMarch({1}, true);
  }
}

TEST_F(MarchTest, ATroopTakesThePlaceOfWhatItsFormationShows) {
  // The layout puts a sample model into the first slot, which has to be gone once a real hero
  // stands there.
  Layout(R"({"slg_march_hero_position.ani": {"nodes": {"hero_1/model": {}}}})");
  Tell(MakeMarch(1, kOwn, {{40, 50}, {44, 50}}));
  const Ref<Node> slot = Get(1).anim->At("hero_1");
  EXPECT_TRUE(slot->getChildByName("heroAnim1"));
  EXPECT_FALSE(slot->getChildByName("model"));
}

TEST_F(MarchTest, AChangeOfAllianceChangesTheLooksOfMarches) {
  gSLGData.easyMode = true;
  Tell(MakeMarch(1, kFriend, {{40, 50}, {44, 50}}));
  EXPECT_EQ(Get(1).anim->getFile(), "slg_map_simplify_unh_1.ani");
  // The friend is still in alliance 5 but the player is not, so the same march turns from a
  // friend's sign into a stranger's. No new record of the march comes; the check of the map alone
  // has to notice.
  gCorpsData.corpsId = 9;
  window->units.CheckCurUnits();
  window->marches.UpdateMarchAnims();
  EXPECT_EQ(Get(1).anim->getFile(), "slg_map_simplify_unh_2.ani");
}

TEST_F(MarchTest, ACartShowsWhatItBringsHome) {
  // In the order of the resource ids. The last two are swapped: resource 3 has the fourth cart and
  // resource 4 the third.
  const char* files[] = {
      "slg_map_collect_car1.ani", "slg_map_collect_car2.ani", "slg_map_collect_car4.ani", "slg_map_collect_car3.ani"};
  for (int resource = 1; resource <= 4; ++resource) {
    for (const bool isBacking : {false, true}) {
      const auto march =
          MakeMarch(1, kOwn, {{40, 50}, {44, 50}}, isBacking ? SLGTroopState::backing : SLGTroopState::marching);
      march->tramcar = SLGTarget{.cfgId = resource};
      Tell(march);
      // On the way out the cart is empty and looks the same for each resource.
      EXPECT_EQ(Get(1).anim->getFile(), isBacking ? files[resource - 1] : "slg_map_collect_car0.ani");
      window->marches.RemoveMarch({1}, true);
    }
  }
}

TEST_F(MarchTest, WhatADetailLevelHidesComesBackWithTheNextOne) {
  Tell(MakeMarch(1, kStranger, {{40, 50}, {44, 50}}));
  ShowLevel(2);
  // The troops are dropped and made anew later, whereas line and tip are kept and only hidden.
  EXPECT_FALSE(Get(1).anim);
  EXPECT_FALSE(Get(1).line.front()->IsShown());
  EXPECT_FALSE(Get(1).tip->isVisible());
  ShowLevel(1);
  EXPECT_TRUE(Get(1).anim);
  EXPECT_TRUE(Get(1).line.front()->IsShown());
  EXPECT_TRUE(Get(1).tip->isVisible());
}

TEST_F(MarchTest, TheRadarsAirplaneFliesThereAndBack) {
  RadarTaskRecord task;
  task.taskId = 3;
  task.isBind = true;
  task.point = TilePoint{55, 50};
  const auto get = [&]() -> const MarchObject& { return Get(3, MarchRole::Radar); };
  // A start that lies ahead shows the line but no airplane yet.
  task.marchTiming = ServerTiming{host::clocks.serverTime + 5000, 12};
  window->marches.virtualMarchLine(task);
  EXPECT_FALSE(get().anim);
  EXPECT_EQ(get().line.size(), 1u);
  // By this time the flight of 12 seconds would long be over. It is played in full from now all
  // the same: 6 seconds there and 6 back.
  task.marchTiming->startTime = host::clocks.serverTime - 30'000;
  window->marches.virtualMarchLine(task);
  Run(6);
  ExpectNear(get().anim->getPosition(), PlaceOf(55, 50));
  ExpectNear(get().tip->getPosition(), PlaceOf(55, 50));
  // 13 seconds in all, one more than the flight takes.
  Run(7);
  EXPECT_FALSE(window->marches.Find({3, MarchRole::Radar}));
}

// ---- Selection ----

TEST_F(MarchTest, TheSelectedMarchShowsWhatThePlayerCanDo) {
  struct Case {
    std::int64_t sender;
    std::string_view state, action;
    const char *panel, *button, *circle;
  };
  // The skins that panel, button and circle must have. An empty button means that the row doesn't
  // check it. State and action decide on the panel for an own march, while for others it only
  // shows the time and the circle tells friend from stranger.
  const Case cases[] = {
      {kOwn, SLGTroopState::battling, "", "callback", "callback", "green"},
      {kOwn, SLGTroopState::marching, SLGAtkType::rally, "muster", "", "green"},
      {kOwn, SLGTroopState::marching, SLGAtkType::attack, "common", "btn2", "green"},
      {kOwn, SLGTroopState::backing, "", "common", "speed", "green"},
      {kFriend, SLGTroopState::marching, "", "time", "", "blue"},
      {kStranger, SLGTroopState::marching, "", "time", "", "red"}};
  for (const Case& expected : cases) {
    const auto march = MakeMarch(1, expected.sender, {{40, 50}, {44, 50}}, expected.state);
    march->action = expected.action;
    Tell(march);
    window->UpdateMarchSelect(1);
    EXPECT_EQ(Shown(kPanel)->getSkin(), expected.panel);
    EXPECT_EQ(Shown("slg_march_bottom_circle.ani")->getSkin(), expected.circle);
    if (*expected.button) EXPECT_EQ(Shown(kPanel)->At("btn")->getSkin(), expected.button);
    // Takes the selection away with the march, so the next row starts without either.
    window->marches.RemoveMarch({1}, true);
  }
}

// ---- Battles ----

TEST_F(MarchTest, FightersHaveBarsUntilTheMarchTurnsBack) {
  const auto monster = MakeTarget(SLGObjectType::monster);
  const auto march = MakeMarch(1, kOwn, {{40, 50}, {44, 50}}, SLGTroopState::battling);
  march->battling = SLGBattling{.tgtId = 500, .initHp = 1000, .maxHp = 600};
  Tell(march);
  // The target isn't on the map yet, so there is no place for the bars of either fighter.
  EXPECT_FALSE(window->marches.FindBattleHead(1));
  EXPECT_FALSE(window->marches.FindBattleHead(500));
  Show(monster);  // later than who attacks it
  const auto width = [&](std::int64_t id, const char* bar) {
    return window->marches.FindBattleHead(id)->At(bar)->getContentSize().width;
  };
  // A full bar is 46 wide. The record has 600 of 1000 points, which gives 27.6, cut to 27.
  EXPECT_EQ(width(1, "army_hpbar/hp_bar"), 27);
  EXPECT_EQ(width(1, "army_hpbar/energy_bar"), 0);
  Show(monster);  // its plate is drawn anew, and gives way to the bars again
  EXPECT_FALSE(window->overlays.FindOverlay(Overlay::unitMapName, monster->id)->isVisible());
  // The second entry is about an object that the map doesn't know. It has no bar to change, but it
  // must not stay in the list either.
  gSLGData.battleObj = {{.objId = 1, .hp = 300, .xp = 1200}, {.objId = 77, .hp = 1}};
  PostEvent(EVENT_TYPE::e_event_type_slg_battle_events);
  // A blow is measured against the 600 points with which the fight began on this map, not against
  // the first 1000: 300 of 600 are half of 46.
  EXPECT_EQ(width(1, "army_hpbar/hp_bar"), 23);
  EXPECT_EQ(width(1, "army_hpbar/energy_bar"), 46);
  EXPECT_TRUE(gSLGData.battleObj.empty());
  Tell(MakeMarch(1, kOwn, {{44, 50}, {40, 50}}, SLGTroopState::backing));
  EXPECT_FALSE(window->marches.FindBattleHead(1));
}

// Looks at the same fight again and again, as a player does who moves and zooms the map. Nodes
// must be kept rather than replaced, and the bars must not forget the blows.
TEST_F(MarchTest, AFightGoesOnWithEachViewUntilItsMarchHasGone) {
  for (const std::string_view type : {SLGObjectType::monster, SLGObjectType::city}) {
    const bool isMonster = type == SLGObjectType::monster;
    const auto unit = MakeTarget(type);
    Show(unit);
    const auto march = MakeMarch(1, kOwn, {{40, 50}, {44, 50}}, SLGTroopState::battling);
    march->walking.reset();
    march->target = type;
    march->battling = SLGBattling{.tgtId = unit->id, .initHp = 1000, .maxHp = 600};
    const auto look = [&] {
      // Only units listed here are checked, so the target has to be entered before each look.
      gSLGData.checkCurUnitIdMap = {unit->id};
      window->units.CheckCurUnits();
      window->marches.UpdateMarchAnims();
    };
    look();
    Tell(march);
    look();
    const Point place = PlaceOf(44, 50);
    // The march has no walk, so it counts as arrived, and its bars hang 60 above the tile of its
    // target.
    ExpectNear(window->marches.FindBattleHead(1)->getPosition(), {place.x, place.y + 60});
    // Held to compare with later: the same nodes have to be there after each look, not just
    // similar ones.
    const Ref<Node> plate = window->overlays.FindOverlay(Overlay::unitMapName, unit->id), soldiers = Get(1).anim;
    const Ref<Node> bar = window->marches.FindBattleHead(1)->At("army_hpbar/hp_bar");
    gSLGData.battleObj = {{.objId = 1, .hp = 300}};
    window->marches.UpdateBattleEvents();
    const double left = bar->getContentSize().width;
    for (const int level : {1, 2, 1}) {  // the player's own march looks the same at each
      ShowLevel(level);
      look();
      EXPECT_EQ(Get(1).anim, soldiers) << type << level;
      EXPECT_EQ(bar->getContentSize().width, left) << type << level;  // not what the records said when it began
      EXPECT_EQ(plate->isVisible(), !isMonster) << type << level;     // a monster's gives way to the bars
    }
    window->marches.RemoveMarch({1}, true);
    look();
    // The plate of a monster gave way to the bars and has to return once nobody fights there any
    // more.
    EXPECT_TRUE(plate->isVisible()) << type;
    Remove(*unit);
  }
}

// Much lets a unit be drawn anew while it fights. What its record told is older than the latest blow.
TEST_F(MarchTest, ABarFallsBackOnlyWhenARecordTellsSoAnew) {
  // Each of these makes the map draw the city anew without a newer record of the fight. The last
  // one deletes the player's own record for good, so it comes at the end.
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"the march is selected", [this] { window->UpdateMarchSelect(1); }},
      {"the owner is sent anew", [] { UpdateSLGPlayer({MakePlayer(kStranger, "Ben", 6)}); }},
      {"the player himself isn't sent",
       [] {
         gSLGData.unitMapCache[500]->city->pid = kOwn;
         gSLGData.player.erase(kOwn);
       }},
  };
  const auto look = [&] {
    gSLGData.checkCurUnitIdMap = {500};
    window->units.CheckCurUnits();
    window->marches.UpdateMarchAnims();
  };
  const auto getWidth = [&] {
    return window->marches.FindBattleHead(1)->At("army_hpbar/hp_bar")->getContentSize().width;
  };
  for (const auto& [name, change] : changes) {
    SCOPED_TRACE(name);
    const auto city = MakeTarget(SLGObjectType::city);
    Show(city);
    const auto march = MakeMarch(1, kStranger, {{40, 50}, {44, 50}}, SLGTroopState::battling);
    march->battling = SLGBattling{.tgtId = city->id, .initHp = 1000, .maxHp = 600};
    Tell(march);
    EXPECT_EQ(getWidth(), 27);
    gSLGData.battleObj = {{.objId = 1, .hp = 300}};
    window->marches.UpdateBattleEvents();
    EXPECT_EQ(getWidth(), 23);
    change();
    look();
    // The record still says 600, which would be 27 again. Since it has not changed, the bar keeps
    // what the blow left.
    EXPECT_EQ(getWidth(), 23);
    // Now the record itself differs, so it is newer than the blow and wins: 200 of 1000 give 9.2,
    // cut to 9.
    city->battling->maxHp = 200;
    Show(city);
    EXPECT_EQ(getWidth(), 9);
    window->marches.RemoveMarch({1}, true);
    Remove(*city);
  }
}

TEST_F(MarchTest, AllWhoAttackATargetFightThoughItsRecordNamesOne) {
  for (const std::string_view type : {SLGObjectType::monster, SLGObjectType::city}) {
    SCOPED_TRACE(type);
    const bool isMonster = type == SLGObjectType::monster;
    const auto unit = MakeTarget(type);
    // The record of the target has room for one opponent and names march 1. March 2 is tied to the
    // fight only by the target in its own record.
    for (const auto& [id, sender] : {std::pair{1, kOwn}, {2, kStranger}}) {
      const auto march = MakeMarch(id, sender, {{40, 50}, {44, 50}}, SLGTroopState::battling);
      march->walking.reset();
      march->target = type;
      march->battling = SLGBattling{.tgtId = unit->id, .initHp = 1000, .maxHp = 600};
      Tell(march);
    }
    const auto lookAgain = [&] {
      Show(unit);
      window->marches.UpdateMarchAnims();
    };
    const auto expectFight = [&] {
      for (const int id : {1, 2}) {
        EXPECT_TRUE(window->marches.FindBattleHead(id)) << id;
        EXPECT_EQ(Get(id).anim->At("hero_1/heroAnim1")->getCurrentAnimation(), "attack") << id;
      }
    };
    lookAgain();  // the target appears later than they
    expectFight();
    // The stranger's troops are hidden at this level, and the next line makes the record name just
    // that hidden march. The player's own march goes on fighting, so the plate of a monster must
    // stay out of sight.
    ShowLevel(2);  // without the second march
    unit->battling->objId = 2;
    lookAgain();
    EXPECT_EQ(window->overlays.FindOverlay(Overlay::unitMapName, unit->id)->isVisible(), !isMonster);
    unit->battling->objId = 1;
    // The target leaves and comes back while both marches stay, and the bars have to be found
    // again for both.
    Remove(*unit);
    ShowLevel(1);
    lookAgain();
    expectFight();
    for (const int id : {1, 2}) window->marches.RemoveMarch({id}, true);
    Remove(*unit);
  }
}

TEST_F(MarchTest, AUsedNodeShowsNothingOfTheMarchBefore) {
  // Hero 1 has a row and hero 99 has none, so the second round has no portrait to show.
  Config("ct_hero", "id,hero_id,quality\n1,1,3");
  const auto monster = MakeTarget(SLGObjectType::monster);
  Show(monster);
  Tell(MakeMarch(1, 2, {{40, 50}, {44, 50}}));  // an invasion's, which turns as a whole
  const Ref<Node> formation = Get(1).anim;
  // The skin holds the direction of the whole node. The march of a player turns its heroes instead
  // and needs it empty.
  EXPECT_NE(formation->getSkin(), "");
  window->marches.RemoveMarch({1}, true);
  Ref<Node> head;
  for (const int hero : {1, 99}) {  // nobody knows the second one
    const auto march = MakeMarch(1, kOwn, {{40, 50}, {44, 50}}, SLGTroopState::battling);
    march->hero = {{.heroId = hero, .modelId = hero}};
    march->battling = SLGBattling{.tgtId = monster->id, .initHp = 1000, .maxHp = 600};
    Tell(march);
    // The very node of the removed invasion is used again; without that the test couldn't show
    // that anything was cleared.
    EXPECT_EQ(Get(1).anim, formation);
    EXPECT_EQ(formation->getSkin(), "");
    if (head) EXPECT_EQ(window->marches.FindBattleHead(1), head);
    head = window->marches.FindBattleHead(1);
    // The bars are reused as well. For the unknown hero the portrait has to be emptied, or that of
    // hero 1 would stay.
    EXPECT_EQ(head->At("army_hpbar/army_head/head_card_icon")->getTextureName().empty(), hero == 99);
    window->marches.RemoveMarch({1}, true);
  }
}

TEST_F(MarchTest, DamageWaitsUntilItCanBeSeen) {
  Tell(MakeMarch(1, kOwn, {{40, 50}, {44, 50}}));
  const auto countNumbers = [&] {
    return std::ranges::count_if(window->stage.GetMap()->getChildren(), [](const Ref<Node>& node) {
      return node->getFile() == "slg_battle_word_damage.ani";
    });
  };
  // This level shows no damage, so the blows have to remain in the list until the map is near
  // enough again.
  ZoomTo(window->stage, 2);
  gSLGData.battleHurt = {{.objId = 1, .atkHp = 120, .atkDef = 35}, {.objId = 77, .atkHp = 5}};
  window->marches.UpdateBattleEvents();
  EXPECT_EQ(gSLGData.battleHurt.size(), 2u);
  ZoomTo(window->stage, 1);
  window->marches.UpdateBattleEvents();
  // The entry for the unknown object 77 is used up with the others, though it brings no number.
  EXPECT_TRUE(gSLGData.battleHurt.empty());
  // The two values of one blow appear one after the other: after 0.15 seconds only the first is
  // there, after 0.25 both. Each lasts half a second.
  Run(0.15);
  EXPECT_EQ(countNumbers(), 1);
  Run(0.1);
  EXPECT_EQ(countNumbers(), 2);
  Run(1);
  EXPECT_EQ(countNumbers(), 0);
}

TEST_F(MarchTest, ABattleEndsWithAMark) {
  // A retreat leaves no mark at all. Only a defeat opens the warning besides the mark.
  for (const auto& [result, text, isWarned] :
       {std::tuple{"loser", "fail_label", true}, {"win", "win_label", false}, {"retreat", "", false}}) {
    Tell(MakeMarch(1, kOwn, {{40, 50}, {44, 50}}));
    gSLGData.battleResult = SLGBattleResult{.marchId = 1, .result = result};
    PostEvent(EVENT_TYPE::e_event_type_slg_battle_result);
    const Ref<Node> mark = Get(1).anim->getChildByName(kBattleResultMark);
    EXPECT_EQ(static_cast<bool>(mark), *text != 0) << result;
    if (mark) EXPECT_NE(mark->At(text)->getString(), "");
    EXPECT_EQ(IsOpen("slg_fail_mask"), isWarned) << result;
    // The mark lasts one second by the layout, so both it and the warning have to be gone before
    // the next result.
    Run(2);
    EXPECT_FALSE(Get(1).anim->getChildByName(kBattleResultMark));
    EXPECT_FALSE(IsOpen("slg_fail_mask"));
  }
}

}  // namespace
