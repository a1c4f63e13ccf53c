// What the map's objects look like at each detail level.
#include <set>
#include <string>

#include "game/corps/data_corps.h"
#include "game/player/data_player.h"
#include "game/player/player_records.h"
#include "game/slg/enums.h"
#include "host/data/player.h"
#include "tests/game/slg/map_window_fixture.h"
#include "tests/game/slg/union_map_fixture.h"

namespace {

// Each name becomes a column of the level table, and its thumbnail file is the name plus ".ani".
// An expected file such as "res_gold.ani" therefore tells which column the map has read. A new
// column only needs its name here.
constexpr const char* kColumns[] = {
    "castle_self",
    "castle_corps",
    "castle_other",
    "castle_self_shadow",
    "castle_corps_shadow",
    "monster",
    "res_gold",
    "res_diamond",
    "boss_type_1",
    "boss_type_3",
    "lighthouse_lv1_broken",
    "lighthouse_lv1_self",
    "lighthouse_lv2_other",
    "door",
    "smallcastle",
    "bigcastle",
    "named"};

// Near, with everything; then thumbnails named after their columns; then nothing.
std::string MakeLevels() {
  // Builds one header and three rows side by side. For "monster" the loop adds "default" to row 1,
  // "monster.ani" to row 2 and "hide" to row 3. "named" goes without ".ani", because capital
  // buildings append a digit and the ending themselves, as in "named0.ani".
  std::string csv = "ID,vision_min,vision_max", near = "\n1,6000,30000", far = "\n2,3000,5999", last = "\n3,0,2999";
  for (const std::string column : kColumns) {
    csv += "," + column;
    near += ",default";
    far += "," + column + (column == "named" ? "" : ".ani");
    last += ",hide";
  }
  return csv + near + far + last;
}

// Config belongs to the fixtures, so it comes in as a callback. That lets two fixtures without a
// common table setup share these rows.
void DefineUnits(const std::function<void(const std::string&, const std::string&)>& config) {
  config("ct_slg_hv_setting", MakeLevels());
  // The formation lists one "x,y" place for each soldier, parted by "|": three wolves, but one
  // bear.
  config("ct_slg_monster",
         "id,size,level,model,formation\n1,\"1,1\",7,wolf.ani,\"0,0|30,12|-30,12\"\n"
         "2,\"1,1\",9,bear.ani,\"5,5\"");
  config("ct_slg_monster_assemble", "id,size,level,model,type\n1,\"2,2\",4,fortress.ani,1\n2,\"2,2\",5,colossus.ani,3");
  // Row 3 has resource type 77, for which the level table has no column. It stands for objects
  // that the levels don't know.
  config("ct_slg_resource",
         "id,size,level,resource,model\n1,\"1,1\",3,1,gold.ani\n2,\"1,1\",3,11,diamond.ani\n"
         "3,\"1,1\",3,77,salt.ani");
  config("ct_slg_box", "id,size,ani\n1,\"1,1\",box.ani");
  // The type of the task picks what a radar unit looks like. Tasks 3 and 7 also name a
  // task_building, and the cases expect box.ani for them.
  config("ct_radar_task", "id,type,task_building\n1,1,0\n2,2,0\n3,3,1\n6,6,0\n7,7,1");
  // Only 401 and 2101 fill hv_name, which points them to the column "named". The other rows leave
  // it empty.
  config(
      "ct_slg_map_building",
      "id,size,building_level,res_slg,hv_name\n401,\"2,2\",1,front.ani,named\n501,\"2,2\",1,base.ani,\n"
      "601,\"2,2\",1,light1.ani,\n602,\"2,2\",1,light2.ani,\n650,\"2,2\",1,castle.ani,\n2101,\"2,2\",6,camp.ani,named");
}

class MapObjectsTest : public MapWindowTest {
 protected:
  // The tables are in place before the map opens, so that it starts with these levels.
  MapObjectsTest() {
    DefineUnits([this](const std::string& table, const std::string& csv) { Config(table, csv); });
    Text("loc_hero_level", "Lv. {0}");
    OpenMap();
  }
  // The level follows from the zoom times 10000: 1.0 gives 10000 and row 1, 0.5 gives 5000 and row
  // 2, 0.2 gives 2000 and row 3. Level 4 is for the test that adds a row around 100000.
  // CheckMapViewIdx is called by hand so that the level holds before the next object is shown.
  void SetLevel(int level) {
    SceneManager.GetCurScene()->GetGame()->SetCamera({}, std::array{1.0, 0.5, 0.2, 10.0}.at(level - 1), 0);
    window->stage.CheckMapViewIdx();
  }
  // Without an owner the building has neither owner nor occupier, as if nobody had ever taken it.
  // With one, the same alliance holds it at full health and also stands in it.
  static Ref<SLGUnitData> Building(std::string_view type, std::int64_t cfgId, std::int64_t owner = 0) {
    const auto unit = Unit(1, type, {10, 10});
    const auto building = MakeRef(SLGBuilding{.cfgId = cfgId});
    if (owner != 0) {
      building->owner = SLGOwner{.alliId = owner, .owned = true, .currHp = 5, .maxHp = 5};
      building->occupier = SLGOccupier{.alliId = owner};
    }
    // Pairs each type name with the member that carries the data for it. The type string and the
    // filled member have to agree, and a type that is not in this list would leave the unit
    // without a building.
    for (const auto& [name, part] :
         {std::pair{SLGObjectType::kvkAlliBase, &SLGUnitData::kvkAlliBase},
          {SLGObjectType::kvkFlag, &SLGUnitData::kvkFlag},
          {SLGObjectType::kvkDoor, &SLGUnitData::kvkDoor},
          {SLGObjectType::kvkFront, &SLGUnitData::kvkFront},
          {SLGObjectType::kvkThrone, &SLGUnitData::kvkThrone},
          {SLGObjectType::capitalBuilding, &SLGUnitData::capitalBuilding},
          {SLGObjectType::capitalCenter, &SLGUnitData::capitalCenter}}) {
      if (name == type) (*unit).*part = building;
    }
    return unit;
  }
  static Ref<SLGUnitData> Monster(std::string_view type, std::int64_t cfgId) {
    const auto unit = Unit(1, type, {10, 10});
    // The placement boss is the fallback: a type that none of the checks below knows lands there
    // too.
    auto part = &SLGUnitData::placementBoss;
    if (type == SLGObjectType::monster) part = &SLGUnitData::monster;
    if (type == SLGObjectType::rebelsBoss) part = &SLGUnitData::rebelsBoss;
    if (type == SLGObjectType::assembleMonster) part = &SLGUnitData::assembleMonster;
    (*unit).*part = MakeRef(SLGMonster{.cfgId = cfgId});
    return unit;
  }
  // The id is 1, as with the other builders here. A test that shows it beside another unit has to
  // change the id first.
  static Ref<SLGUnitData> Shadow(std::int64_t owner) {
    const auto unit = Unit(1, SLGObjectType::shadowCity, {10, 10});
    unit->shadowCity = MakeRef(SLGCity{.pid = owner});
    return unit;
  }
  static Ref<SLGUnitData> Field(std::int64_t cfgId) {
    const auto unit = Resource(1, {10, 10});
    unit->resource->cfgId = cfgId;
    return unit;
  }
  // Anything but a plain front is stored as an alliance front. Both use row 401, so a difference
  // in the picture comes from the type alone.
  static Ref<SLGUnitData> Front(std::string_view type) {
    const auto unit = Unit(1, type, {10, 10});
    (type == SLGObjectType::front ? unit->front : unit->alliFront) = MakeRef(SLGFront{.cfgId = 401});
    return unit;
  }
  static Ref<SLGUnitData> Box() {
    const auto unit = Unit(1, SLGObjectType::box, {10, 10});
    unit->box = MakeRef(SLGDeposit{.cfgId = 1});
    return unit;
  }
  // Carries a monster and a resource at once, so that only the type of the task can decide which
  // of them is drawn.
  static Ref<SLGUnitData> Radar(std::int64_t task) {
    const auto unit = Unit(1, SLGObjectType::radarUnit, {10, 10});
    unit->radarUnit = MakeRef(SLGRadarUnit{.cfgId = task, .pid = kOwn});
    unit->radarUnit->monster = MakeRef(SLGMonster{.cfgId = 1});
    unit->radarUnit->resource = MakeRef(SLGDeposit{.cfgId = 1});
    return unit;
  }
};

// Takes one unit of each kind through levels 1 to 3 and compares file, scale, place and order with
// the table.
TEST_F(MapObjectsTest, EachKindHasItsFilesAndItsPlace) {
  constexpr const char *kCity = "slg_map_city.ani", *kNpc = "slg_map_npc.ani";
  // An empty near file means that the unit is never drawn. The scales belong to level 1 and to the
  // levels above it. The default farScale of 2 is 1 / 0.5, the zoom of level 2, for thumbnails
  // that keep their size on the screen; 1 is for objects that shrink with the land.
  struct Case {
    Ref<SLGUnitData> unit;
    std::string near, far;  // files
    bool staysWhenHidden = false;
    double scale = 1, farScale = 2;
  };
  // Player 99 is unknown and counts as a stranger. A stranger's shadow city has no thumbnail of
  // its own and takes castle_other. The door, the front and the throne keep their near file at
  // level 2 but are still hidden at level 3. The colossus has scale 2 at both levels.
  const Case cases[] = {
      {City(1, kOwn, {10, 10}), kCity, "castle_self.ani"},
      {City(1, kFriend, {10, 10}), kCity, "castle_corps.ani"},
      {City(1, kStranger, {10, 10}), kCity, "castle_other.ani"},
      {City(1, 99, {10, 10}), kCity, "castle_other.ani"},
      {Shadow(kOwn), kCity, "castle_self_shadow.ani"},
      {Shadow(kFriend), kCity, "castle_corps_shadow.ani"},
      {Shadow(kStranger), kCity, "castle_other.ani"},
      {Monster(SLGObjectType::monster, 1), kNpc, "monster.ani"},
      {Monster(SLGObjectType::rebelsBoss, 1), kNpc, "monster.ani", false, 1, 1},
      {Monster(SLGObjectType::assembleMonster, 1), "fortress.ani", "boss_type_1.ani"},
      {Monster(SLGObjectType::placementBoss, 2), "colossus.ani", "boss_type_3.ani", false, 2, 2},
      {Field(1), "gold.ani", "res_gold.ani"},
      {Field(2), "diamond.ani", "res_diamond.ani"},
      {Field(3), "salt.ani", "salt.ani", true, 1, 1},  // the levels don't know it
      {Radar(2), "gold.ani", "res_gold.ani"},
      {Radar(3), "box.ani", "box.ani", true, 1, 1},
      {Radar(6), kNpc, "monster.ani"},
      {Radar(7), "box.ani", "box.ani", true, 1, 1},
      {Radar(1), "", ""},
      {Box(), "box.ani", "box.ani", true, 1, 1},
      {Front(SLGObjectType::front), "front.ani", "front.ani", true, 1, 1},
      {Front(SLGObjectType::alliFront), "front.ani", "named", false, 1, 1},
      {Building(SLGObjectType::kvkAlliBase, 501), "base.ani", "base.ani", true, 1, 1},
      {Building(SLGObjectType::kvkFlag, 601), "light1.ani", "lighthouse_lv1_broken.ani", false, 1, 1},
      {Building(SLGObjectType::kvkFlag, 601, kCorps), "light1.ani", "lighthouse_lv1_self.ani", false, 1, 1},
      {Building(SLGObjectType::kvkFlag, 602, 6), "light2.ani", "lighthouse_lv2_other.ani", false, 1, 1},
      {Building(SLGObjectType::kvkDoor, 650), "castle.ani", "castle.ani", false, 1, 1},
      {Building(SLGObjectType::kvkFront, 650), "castle.ani", "castle.ani", false, 1, 1},
      {Building(SLGObjectType::kvkThrone, 650), "castle.ani", "castle.ani", false, 1, 1},
      {Building(SLGObjectType::capitalBuilding, 2101), "camp.ani", "named0.ani"},
      {Building(SLGObjectType::capitalBuilding, 2101, kCorps), "camp.ani", "named1.ani"},
      {Building(SLGObjectType::capitalCenter, 2101, 6), "camp.ani", "named2.ani"},
  };
  // The last loop wants a case for each name in kChoice, so a newly added kind fails here until it
  // gets one. "type" is put in by hand, since no case has a unit of that type.
  std::set<std::string> kinds{"type"};
  for (const auto& [unit, near, far, staysWhenHidden, scale, farScale] : cases) {
    SCOPED_TRACE(unit->type + " " + far);
    kinds.insert(unit->type);
    // The unit is not removed between levels, so this also covers an object that changes its look
    // or vanishes while it stays in view.
    for (int level = 1; level <= 3; ++level) {
      SetLevel(level);
      const MapObject* object = Show(unit);
      // At level 3 only the objects that the levels don't manage are left.
      const bool isShown = !near.empty() && (level < 3 || staysWhenHidden);
      ASSERT_EQ(object != nullptr, isShown) << level;
      if (!isShown) continue;
      EXPECT_EQ(object->node->getFile(), level == 1 ? near : far);
      EXPECT_EQ(object->node->getScaleX(), level == 1 ? scale : farScale);
      const auto [place, block] = window->stage.TileToMapPos(10, 10);
      EXPECT_EQ(object->node->getPosition().x, place.x);
      EXPECT_NEAR(object->node->getPosition().y, place.y, block.height / 20);  // some stand half a tile lower
      EXPECT_EQ(object->node->getLocalZOrder(), 10'010);
      EXPECT_EQ(UnitAt(10, 10), 1);
    }
    // All the cases share id 1 and tile (10, 10), so each has to clear the place for the next.
    Remove(1);
    EXPECT_EQ(UnitAt(10, 10), 0);
  }
  for (const char* kind : SLGUnitData::kChoice) EXPECT_TRUE(kinds.contains(kind)) << kind;
}

// The layouts give the thumbnails a label. The level of a city comes from its player's record,
// that of the others from the level cell of their config row, such as 7 for the wolves.
TEST_F(MapObjectsTest, ThumbnailsTellLevels) {
  Layout(R"({"castle_corps.ani": {"nodes": {"lv_label": {}}}, "castle_other.ani": {"nodes": {"lv_label": {}}},
             "monster.ani": {"nodes": {"lv_label": {}}}, "res_gold.ani": {"nodes": {"lv_label": {}}},
             "boss_type_1.ani": {"nodes": {"lv_label": {}}}, "named0.ani": {"nodes": {"lv_label": {}}}})");
  gSLGData.player[kFriend]->baseLevel = 8;
  gSLGData.player[kStranger]->baseLevel = 12;
  SetLevel(2);
  const std::pair<Ref<SLGUnitData>, const char*> cases[] = {
      {City(1, kFriend, {10, 10}), "Lv. 8"},
      {City(1, kStranger, {10, 10}), "Lv. 12"},
      {City(1, 99, {10, 10}), ""},  // in the node that told of the stranger's
      {Monster(SLGObjectType::monster, 1), "Lv. 7"},
      {Monster(SLGObjectType::assembleMonster, 1), "Lv. 4"},
      {Field(1), "Lv. 3"},
      {Building(SLGObjectType::capitalBuilding, 2101), "Lv. 6"},
  };
  // Removing the unit each time lets the next one take over a used node, so an old text would show
  // up here.
  for (const auto& [unit, text] : cases) {
    EXPECT_EQ(Show(unit)->node->At("lv_label")->getString(), text) << unit->type;
    Remove(1);
  }
}

TEST_F(MapObjectsTest, ASquadTakesTheSoldiersOfTheOneBefore) {
  // Returns the list by value, so the test can still compare the soldiers after their unit has
  // left the map.
  const auto soldiers = [this](const Ref<SLGUnitData>& unit) {
    return Show(unit)->node->At("npc_body")->getChildren();
  };
  const auto wolves = soldiers(Monster(SLGObjectType::monster, 1));
  ASSERT_EQ(wolves.size(), 3u);
  EXPECT_EQ(wolves[1]->getFile(), "wolf.ani");
  EXPECT_EQ(wolves[1]->getPosition(), (Point{30, 12}));
  EXPECT_EQ(wolves[1]->getSkin(), "F10");
  EXPECT_EQ(wolves[1]->getCurrentAnimation(), "idle");
  wolves[2]->At("bombEff");  // a battle is on when it leaves the view
  Remove(1);
  // One bear follows three wolves, so the squad has to shrink as well as change its file.
  const auto bears = soldiers(Monster(SLGObjectType::monster, 2));
  ASSERT_EQ(bears.size(), 1u);
  EXPECT_EQ(bears[0]->getFile(), "bear.ani");
  Remove(1);
  const auto others = soldiers(Monster(SLGObjectType::monster, 1));
  ASSERT_EQ(others.size(), 3u);
  // The soldier that left with the effect comes back as the first of the new squad. This is what
  // makes the check after it meaningful: a new node would have no effect anyway.
  EXPECT_EQ(others[0], wolves[2]);
  EXPECT_FALSE(others[0]->getChildByName("bombEff"));
}

TEST_F(MapObjectsTest, ALevelChangesOnlyWhatItShowsInAnotherWay) {
  // Adds a fourth row to the levels already defined. For castle_corps it says "default", just as
  // row 1 does, so going from level 1 to 4 should change nothing.
  Config("ct_slg_hv_setting", "ID,vision_min,vision_max,castle_corps\n4,90000,110000,default");
  const auto city = City(1, kFriend, {10, 10});
  const Ref<Node> near = Show(city)->node;
  // The skin serves as a mark. If the node were built or dressed anew, "worn" would be gone.
  near->setSkin("worn");
  SetLevel(4);
  EXPECT_EQ(Show(city)->node, near);
  EXPECT_EQ(near->getSkin(), "worn");
  SetLevel(2);
  // The near node leaves the tree but is kept, and so is the thumbnail later on. Going back to a
  // level brings back the same node each time.
  const Ref<Node> thumbnail = Show(city)->node;
  EXPECT_FALSE(near->getParent());
  SetLevel(1);
  EXPECT_EQ(Show(city)->node, near);
  SetLevel(2);
  EXPECT_EQ(Show(city)->node, thumbnail);
  // The player leaves his alliance: those are a stranger's now.
  gCorpsData.corpsId = 0;
  EXPECT_EQ(Show(city)->node->getFile(), "castle_other.ani");
}

// The same id is shown three times without being removed, so the change of owner alone must swap
// the file. The digit is 0 for no owner, 1 for the player's alliance and 2 for another one.
TEST_F(MapObjectsTest, ACapturedBuildingIsSeenFromAfar) {
  SetLevel(2);
  EXPECT_EQ(Show(Building(SLGObjectType::capitalBuilding, 2101))->node->getFile(), "named0.ani");
  EXPECT_EQ(Show(Building(SLGObjectType::capitalBuilding, 2101, 6))->node->getFile(), "named2.ani");
  EXPECT_EQ(Show(Building(SLGObjectType::capitalBuilding, 2101, kCorps))->node->getFile(), "named1.ani");
}

// Work in progress comes first: with a speed above 0, destroying gives skin3 and building gives
// skin2. At speed 0 or with nobody there, an owned lighthouse at full health shows skin4 and any
// other skin1. Alliance 0 at work changes nothing on an unowned lighthouse, but still gives skin3
// on an owned one.
TEST_F(MapObjectsTest, ALighthouseShowsWhatBecomesOfIt) {
  struct Case {
    bool owned;
    double hp;
    std::int64_t alliId;  // of those who work on it; -1: nobody is there
    double speed;
    bool destroy;
    const char* skin;
  };
  const Case cases[] = {
      {false, 5, -1, 0, false, "skin1"}, {false, 5, 0, 2, true, "skin1"}, {false, 5, 6, 2, true, "skin3"},
      {false, 5, 6, 2, false, "skin2"},  {false, 5, 6, 0, true, "skin1"}, {true, 5, -1, 0, false, "skin4"},
      {true, 4, -1, 0, false, "skin1"},  {true, 5, 6, 0, true, "skin4"},  {true, 5, 0, 1, true, "skin3"},
      {true, 4, 6, 1, false, "skin2"}};
  for (const auto& [owned, hp, alliId, speed, destroy, skin] : cases) {
    const auto unit = Building(SLGObjectType::kvkFlag, 601);
    unit->kvkFlag->owner = SLGOwner{.alliId = 6, .owned = owned, .currHp = hp, .maxHp = 5};
    // A negative id leaves the occupier unset, which is not the same case as an occupier of
    // alliance 0.
    if (alliId >= 0) unit->kvkFlag->occupier = SLGOccupier{.alliId = alliId, .speed = speed, .destroy = destroy};
    EXPECT_EQ(Show(unit)->node->getSkin(), skin) << owned << hp << alliId << speed << destroy;
  }
}

// ---- The player's own ----

TEST_F(MapObjectsTest, TheOwnCityBearsAHeadFromAfar) {
  const auto city = City(1, kOwn, {10, 10});
  Show(city);
  EXPECT_FALSE(window->overlays.FindOverlay(Overlay::selfPlayerHead, 1));
  SetLevel(2);
  Show(city);
  const Ref<Node> head = window->overlays.FindOverlay(Overlay::selfPlayerHead, 1);
  ASSERT_TRUE(head);
  EXPECT_TRUE(head->isVisible());
  EXPECT_EQ(head->getPosition(), window->stage.TileToMapPos(10, 10).position);
  EXPECT_EQ(head->getLocalZOrder(), 16'010);
  // The overlay gets its scale in a separate pass: 1 / 0.5 = 2 at the zoom of level 2.
  window->overlays.UpdateScale();
  EXPECT_EQ(head->getScaleX(), 2);
  SetLevel(1);
  Show(city);
  // Going near only hides the head. The overlay stays and is used again below, also when the city
  // has moved.
  EXPECT_FALSE(head->isVisible());
  SetLevel(2);
  Show(City(1, kOwn, {20, 10}));
  EXPECT_EQ(window->overlays.FindOverlay(Overlay::selfPlayerHead, 1), head);
  EXPECT_EQ(head->getPosition(), window->stage.TileToMapPos(20, 10).position);
  // The head outlives its unit, so the player still sees where his city is once it has dropped out
  // of view.
  Remove(1);
  EXPECT_TRUE(head->isVisible());
}

TEST_F(MapObjectsTest, TheOwnSkinsAreChangedAtOnce) {
  Config("ct_skin_castle", "id,res_slg\n20,ice.ani");
  Config("ct_skin_name_board", "id,res\n10000,plain.ani\n30,gold_frame.ani\n31,");
  const auto city = City(1, kOwn, {10, 10}), shadow = Shadow(kOwn);
  // Both builders give id 1. With the same id the shadow would take the place of the city.
  shadow->id = 2;
  Show(city);
  Show(shadow);
  Ref<Node> plates[] = {
      window->overlays.FindOverlay(Overlay::unitMapName, 1), window->overlays.FindOverlay(Overlay::unitMapName, 2)};
  gPlayerData.useCastleSkin.cfgId = 20;
  gPlayerData.useNameBoardSkin.cfgId = 30;
  const auto update = [this] {
    window->units.UpdateSelfCastleSkin();
    window->overlays.UpdateSelfNameBoardSkin();
  };
  const auto body = [this](std::int64_t id) { return window->units.Find(id)->node->At("body")->getFile(); };
  // The owner's id in the city is not enough here. The update goes by selfUnitId and
  // selfShadowUnitId, which are not set yet.
  update();
  EXPECT_NE(body(1), "ice.ani");  // nobody knows yet which city is his
  gSLGData.selfUnitId = 1;
  gSLGData.selfShadowUnitId = 2;
  update();
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(body(i + 1), "ice.ani");
    EXPECT_EQ(plates[i]->At("name_frame_anim")->getFile(), "gold_frame.ani");
  }
  // Skin 31 has no file and 77 has no row, so both keep the frame that is there. Skin 0 means the
  // default, row 10000. The order matters: "plain.ani" has to come last for the first two to prove
  // anything.
  for (const auto& [skin, file] : {std::pair{31, "gold_frame.ani"}, {77, "gold_frame.ani"}, {0, "plain.ani"}}) {
    gPlayerData.useNameBoardSkin.cfgId = skin;
    update();
    EXPECT_EQ(plates[0]->At("name_frame_anim")->getFile(), file) << skin;
  }
  SetLevel(2);
  Show(city);
  window->units.UpdateSelfCastleSkin();
  EXPECT_FALSE(window->units.Find(1)->node->Find("body"));  // a thumbnail wears none
}

TEST_F(MapObjectsTest, NothingIsMadeForAPlayerWhoLeaves) {
  window->stage.BeginToLeave();
  EXPECT_FALSE(Show(City(1, kOwn, {10, 10})));
}

// ---- The levels ----

class DetailLevelsTest : public UnionMapTest {
 protected:
  // Sets the zoom alone. The level then follows through CheckMapViewIdx or while the map runs, and
  // the tests differ in just that.
  static void Zoom(double zoom) { SceneManager.GetCurScene()->GetGame()->SetCamera({}, zoom, 0); }
};

TEST_F(DetailLevelsTest, TheZoomChoosesTheLevel) {
  // Rows 1 and 2 share the bound 6000, and rows 2 and 3 leave a gap between 2999 and 3000.
  Config("ct_slg_hv_setting", "ID,vision_min,vision_max\n1,6000,9000\n2,3000,6000\n3,59,2999\n4,30,58");
  Enter("union", {50, 50});
  // At 0.6 both rows fit and the nearer one wins. 0.29995 (2999.5) and 0.00585 (58.5) fall between
  // two rows and end on the level of the case before. 2 and 0.001 lie beyond the table and get its
  // first and last row. Keep the order, since each case starts from the level of the former.
  const std::pair<double, int> cases[] = {{0.6, 1}, {0.5999, 2}, {2, 1},       {0.3, 2},    {0.29995, 2}, {0.2999, 3},
                                          {0.3, 2}, {0.0058, 4}, {0.00585, 4}, {0.0059, 3}, {0.001, 4}};
  for (const auto& [zoom, level] : cases) {
    Zoom(zoom);
    // Read before the check, which moves the level and returns whether it did.
    const int before = window->stage.GetLevel();
    EXPECT_EQ(window->stage.CheckMapViewIdx(), level != before) << zoom;
    EXPECT_EQ(window->stage.GetLevel(), level) << zoom;
    EXPECT_EQ(window->stage.GetLevelRow()->intValue("ID"), level) << zoom;
  }
}

TEST_F(DetailLevelsTest, WhatAFarLevelHidesComesBack) {
  DefineUnits([this](const std::string& table, const std::string& csv) { Config(table, csv); });
  std::vector<Ref<SLGUnitData>> all;
  for (int id = 1; id <= 2; ++id) {
    // The units stand on (50, 50) and (52, 50). The monster has a column in the levels, while the
    // front has none and therefore stays at level 3.
    const auto unit = Unit(id, id == 1 ? SLGObjectType::monster : SLGObjectType::front, {48 + 2 * id, 50});
    if (id == 1) unit->monster = MakeRef(SLGMonster{.cfgId = 1});
    if (id == 2) unit->front = MakeRef(SLGFront{.cfgId = 401});
    all.push_back(unit);
  }
  Enter("union", {50, 50});
  int views = 0;
  // Only the first reply has the units themselves; later ones just list ids. To show the monster
  // again, the map has to keep its data while the object is hidden.
  const auto answer = [&](const SLGChangeViewRequest&) {
    SLGChangeViewReply reply;
    if (views++ == 0) reply.unit = all;  // what the player knows isn't told again
    reply.unitId = {1, 2};
    return reply;
  };
  server.On<SLGChangeViewRequest>(answer);
  // Tells whether the monster has an object after the new view has been handled and a little time
  // has passed.
  const auto look = [&](double zoom) {
    Zoom(zoom);
    StepReply();
    Run(0.2);
    return window->units.Find(1) != nullptr;
  };
  EXPECT_TRUE(look(1));
  EXPECT_TRUE(look(0.4));
  const Ref<Node> monster = window->units.Find(1)->node;
  EXPECT_EQ(monster->getFile(), "monster.ani");
  EXPECT_DOUBLE_EQ(monster->getScaleX(), 1 / 0.4);
  // One frame is enough for the scale, with no view reply in between: 1 / 0.5 = 2.
  Zoom(0.5);
  Step();
  EXPECT_EQ(monster->getScaleX(), 2);  // it keeps its size on the screen
  EXPECT_FALSE(look(0.1));
  EXPECT_TRUE(window->units.Find(2));
  EXPECT_TRUE(look(1));

  server.Refuse<SLGChangeViewRequest>();  // no view tells that the level has changed
  Zoom(0.1);
  Run(1);
  // With views refused, a pushed unit is the first thing to meet the new level. It must be judged
  // by that level, and so disappear, not by the one of the last view.
  window->units.UpdatePartUnits({all[0]});
  Run(0.2);
  EXPECT_FALSE(window->units.Find(1));
  server.On<SLGChangeViewRequest>(answer);
  EXPECT_TRUE(look(1));
}

TEST_F(DetailLevelsTest, ARefusedViewDoesntLeaveTheOldLevelBehind) {
  // Zoom 1 gives gear 0 and the full tree, zoom 0.5 gives 5000, which is row 2 with gear 1 and the
  // thumbnail.
  Config("ct_slg_hv_setting", "ID,vision_min,vision_max,resolution_gear\n1,6000,30000,0\n2,0,5999,1");
  Config("ct_slg_map_decoration", "id,size,block_param,skin,dec_type,dtype,resolution\n1,\"1,1\",,tree,1,1,1");
  Config("ct_slg_map_3", "id,level,start,end,plants\n1,1,50|50,59|59,\"1,1,1\"");
  Enter("union", {50, 50});
  Run(1);
  EXPECT_TRUE(FindOnMap("tree.ani"));
  server.Refuse<SLGChangeViewRequest>();
  Zoom(0.5);
  Run(1);
  EXPECT_TRUE(FindOnMap("tree.ani"));
  // The zoom doesn't change any more. A move by one tile asks for a new view, and its answer,
  // though empty, has to bring the scenery up to the new level.
  server.Reply<SLGChangeViewRequest>({});
  window->MoveCameraToPos(51, 50);
  Run(1);
  EXPECT_FALSE(FindOnMap("tree.ani"));
  EXPECT_TRUE(FindOnMap("tree_hv_thumbnail1.ani"));
}

TEST_F(DetailLevelsTest, WhatAppearsWhileTheCameraRestsHasItsSize) {
  DefineUnits([this](const std::string& table, const std::string& csv) { Config(table, csv); });
  // The player's id is set before the map opens, so the cities of player 7 count as his own.
  DataPlayer.id = gPlayerData.playerInfo.playerId = 7;
  Enter("union", {50, 50});
  Run(1);
  const auto addMark = [this](std::int64_t id) {
    window->overlays.AddOneObjectFalg(MakeRef(SLGFlag{{1, ""}, id, {50, 50}}));
    return window->overlays.FindOverlay(Overlay::unitFlag, id);
  };
  // This mark exists before both the zoom and its city, so it must take on the size when the city
  // appears.
  const Ref<Node> early = addMark(1);
  Zoom(0.5);
  Run(1);
  // The camera has come to rest, so no change of zoom will correct the sizes of what is added from
  // here on.
  for (const std::int64_t id : {1, 2}) {
    const auto city = Unit(id, SLGObjectType::city, {50, 50});
    city->city = MakeRef(SLGCity{.pid = 7});
    window->units.UpdatePartUnits({city});
  }
  Step();
  EXPECT_EQ(early->getScaleX(), 2);
  EXPECT_EQ(window->overlays.FindOverlay(Overlay::selfPlayerHead, 1)->getScaleX(), 2);
  EXPECT_EQ(addMark(2)->getScaleX(), 2);
  // Mark 2 gives its node back with scale 2. Mark 3 has no object to follow and must start again
  // from 1.
  UpdateSLGKVKFlag({}, {2});
  EXPECT_EQ(addMark(3)->getScaleX(), 1);  // of something that isn't shown, in the node of the one before
}

TEST_F(DetailLevelsTest, MarksAndMarchesKeepTheirSizeWithTheirObjects) {
  // One level covers the whole range, so the zoom changes sizes but no files. "default" objects
  // shrink with the land, and those with a.ani keep their size on the screen.
  Config("ct_slg_hv_setting",
         "ID,vision_min,vision_max,castle_self,castle_other,boss_type_1,gather_other\n"
         "1,0,30000,default,a.ani,default,a.ani");
  Config("ct_slg_monster_assemble", "id,size,type,model\n1,\"2,2\",1,boss.ani");
  DataPlayer.id = gPlayerData.playerInfo.playerId = 7;
  gCorpsData.corpsId = 5;
  Enter("union", {50, 50});
  Run(1);
  const auto own = Unit(1, SLGObjectType::city, {50, 50}), other = Unit(2, SLGObjectType::city, {50, 50});
  own->city = MakeRef(SLGCity{.pid = 7});
  other->city = MakeRef(SLGCity{.pid = 8});
  const auto boss = Unit(3, SLGObjectType::placementBoss, {50, 50});  // twice as large as its file
  boss->placementBoss = MakeRef(SLGMonster{.cfgId = 1});
  window->units.UpdatePartUnits({own, other, boss});
  ShowMarch(7, {50, 50});
  ShowMarch(8, {50, 50}, {.tramcar = SLGTarget{}});
  std::map<std::int64_t, Ref<SLGFlag>> marks{{-1, MakeRef(SLGFlag{{}, -1, {50, 50}})}};  // the rally point
  for (const std::int64_t id : {1, 2, 4}) marks[id] = MakeRef(SLGFlag{{1, ""}, id, {50, 50}});
  UpdateSLGKVKFlag(marks);
  Zoom(0.5);
  Step();
  const auto mark = [this](std::int64_t id) { return window->overlays.FindOverlay(Overlay::unitFlag, id); };
  // A mark follows its object: 1 on the own city, 2 on the other one, and 1 for id 4, which has no
  // object. The boss has 2 because of its own size and not because of the zoom.
  const std::pair<Ref<Node>, double> cases[] = {
      {window->units.Find(1)->node, 1},
      {window->units.Find(2)->node, 2},
      {window->units.Find(3)->node, 2},
      {mark(1), 1},
      {mark(2), 2},
      {mark(4), 1},
      {window->marches.Find({7})->anim, 1},
      {window->marches.Find({8})->anim, 2},
      {FindOnMap("slg_map_city_assembly_point_bubble_symbol.ani"), 2}};
  for (int i = 0; i < std::ssize(cases); ++i) EXPECT_EQ(cases[i].first->getScaleX(), cases[i].second) << i;
}

}  // namespace
