// What hangs over the buildings that alliances fight for.
#include "game/corps/alliance_records.h"
#include "game/corps/data_corps.h"
#include "game/slg/enums.h"
#include "host/clock.h"
#include "tests/game/slg/map_window_fixture.h"

namespace {

// The second alliance of these tests. It has to differ from kCorps, whose buildings get the
// friendly looks.
constexpr std::int64_t kOther = 6;

// The helpers put one building on the map as unit 1 and look its overlays up under that id. A test
// that goes over to another kind of unit calls Remove(1) first.
class BuildingOverlaysTest : public MapWindowTest {
 protected:
  BuildingOverlaysTest() {
    Config("ct_slg_map_building",
           "id,name,type,building_level,res_slg,npc_id,garrison_limited,hv_name\n551,gate,1,1,a.ani,0,0,\n"
           "601,lighthouse,1,1,a.ani,0,0,\n2101,barracks,10,3,a.ani,5,10,\n2200,capital,14,5,a.ani,0,20,");
    Config("ct_slg_monster", "id,icon\n5,guard.png");
    // Both values are in seconds: a declaration of war holds for 7200, and 3600 of holding the
    // capital make 100%.
    Config("ct_slg_config", "id,value\n426,7200\n430,3600");
    // The one door has two rows, and the level decides which of them counts: 60 seconds for 101,
    // 90 for 23. The index below lets a row be found by door and level.
    Config("ct_slg_kvk_door", "id,door_id,level,open_time\n1,551,101,60\n2,551,23,90");
    TD.addSubIdIndex("ct_slg_kvk_door", "door_id", "level");
    Text("loc_corps_war_point_protect_time", "Protected: {0}");
    Text("loc_kvk2_discard_building_time", "Given up in {0}");
    Text("loc_guild_none", "no alliance");
    UpdateSLGAlliance({MakeRef(AllianceSimpleRecord{.alliId = kCorps, .name = "Iron Guard"}),
                       MakeRef(AllianceSimpleRecord{.alliId = kOther, .name = "Storm"})});
    OpenMap();
    // now_ is a member with an initialiser, so it is set before this body runs. The tests give
    // their times as distances from it.
    host::clocks.serverTime = now_;
  }
  // The member pointer picks the field to fill, so it has to match the type. The building is
  // copied: a change to the caller's own does nothing on the map until it is passed in again.
  void Update(std::string_view type, Ref<SLGBuilding> SLGUnitKinds::* part, const SLGBuilding& building) {
    const auto unit = Unit(1, type, {10, 10});
    (*unit).*part = MakeRef<SLGBuilding>(building);
    Show(unit);
  }
  void UpdateLighthouse(const SLGBuilding& building) {
    Update(SLGObjectType::kvkFlag, &SLGUnitKinds::kvkFlag, building);
  }
  void UpdateBarracks(const SLGBuilding& building) {
    Update(SLGObjectType::capitalBuilding, &SLGUnitKinds::capitalBuilding, building);
  }
  void UpdateCapital(const SLGBuilding& building) {
    Update(SLGObjectType::capitalCenter, &SLGUnitKinds::capitalCenter, building);
  }
  Ref<Node> Find(Overlay kind) const { return window->overlays.FindOverlay(kind, 1); }
  // "-" stands for a missing overlay, which keeps it apart from one that is there with an empty
  // text.
  std::string TextOf(Overlay kind, const char* label) const {
    return Find(kind) ? Find(kind)->At(label)->getString() : "-";
  }
  // Seconds count from now_, not from the last tick. Just the timers run: the building isn't
  // redrawn, and an overlay whose time is up stays until the next update.
  void TickAt(double seconds) {
    host::clocks.serverTime = now_ + static_cast<std::int64_t>(seconds * 1000);
    window->overlays.UpdateMapTimers(host::clocks.serverTime);
  }

  const std::int64_t now_ = 1'800'000'000'000;
};

// ---- The map of several servers ----

TEST_F(BuildingOverlaysTest, APlateTellsTheStateOfALighthouse) {
  struct Case {
    std::int64_t owner;  // -1: nobody
    bool owned;
    double hp;
    std::int64_t worker;  // -1: nobody
    double speed;
    bool destroy;
    const char *animation, *skin, *state;  // without an animation the plate stays
  };
  // The rows run in order on the same unit. Of 9 points, 9 is whole and 8 is damaged. A worker of
  // 0 still makes an occupier, with 0 for its alliance, while -1 makes none. The last two rows
  // must keep the look that the row above them left: "state3", "white" and status 5.
  const Case cases[] = {
      {-1, false, 0, -1, 0, false, "state1", "white", "loc_kvk_building_status_2"},
      {kCorps, false, 1, -1, 0, false, "state3", "green", "loc_kvk_building_status_3"},
      {kOther, false, 1, 0, 0, false, "state2", "white", ""},
      {-1, false, 0, kCorps, 2, false, "state3", "red", "loc_kvk_building_status_4"},
      {kOther, false, 1, kCorps, 2, true, "state3", "red", "loc_kvk_building_status_5"},
      {kCorps, true, 9, kOther, 0, false, "state2", "green", ""},
      {kOther, true, 9, -1, 0, false, "state3", "white", "loc_kvk_building_status_6"},
      {kCorps, true, 8, -1, 0, false, "state3", "green", "loc_kvk_building_status_3"},
      {kOther, true, 8, 0, 0, false, "state2", "white", ""},
      {kCorps, true, 8, kOther, 2, false, "state3", "green", "loc_kvk_building_status_4"},
      {kOther, true, 8, kOther, 2, true, "state3", "white", "loc_kvk_building_status_5"},
      {-1, false, 0, kOther, 0, false},
      {kOther, false, 1, 0, 2, false},
  };
  constexpr std::uint32_t kPlain = 0x112233ff, kWhite = 0xffffffff;
  Layout(R"({"slg_map_kvk_building_corps_name.ani": {
               "animations": {"state1": 0, "state2": 0, "state3": 0}, "nodes": {"state_label": {}}}})");
  const auto& label = host::FindLayout("slg_map_kvk_building_corps_name.ani")->nodes[0].second;
  // The label gets a colour of its own before the first plate is made, so that the loop can tell
  // whether it comes back after the white of status 6.
  const_cast<host::NodeFacts&>(label).dress = [](Node& node) { node.setTextColor(kPlain); };
  UpdateLighthouse({.cfgId = 601});
  std::string before;
  for (const auto& [owner, owned, hp, worker, speed, destroy, animation, skin, state] : cases) {
    SCOPED_TRACE(&owner - &cases[0].owner);
    SLGBuilding building{.cfgId = 601};
    if (owner >= 0) building.owner = SLGOwner{.alliId = owner, .owned = owned, .currHp = hp, .maxHp = 9};
    if (worker >= 0) building.occupier = SLGOccupier{.alliId = worker, .speed = speed, .destroy = destroy};
    UpdateLighthouse(building);
    const Ref<Node> plate = Find(Overlay::unitMapName);
    const std::string look = plate->getCurrentAnimation() + plate->getSkin() + plate->At("state_label")->getString();
    EXPECT_EQ(look, animation ? std::string(animation) + skin + state : before);
    if (animation) {
      const bool isWhole = std::string_view(state).ends_with("6");
      EXPECT_EQ(plate->At("state_label")->getTextColor(), isWhole ? kWhite : kPlain);
    }
    if (animation && owner > 0) {
      EXPECT_EQ(plate->At("corps_name")->getString(), owner == kCorps ? "Iron Guard" : "Storm");
    }
    before = look;
  }
  // A skin may colour the text, too.
  constexpr std::uint32_t kOfSkin = 0x00ff00ff;
  const Ref<Node> state = Find(Overlay::unitMapName)->At("state_label");
  // The label isn't white from status 6 now, so the update has nothing to undo. Putting kPlain
  // back at every update would fail here.
  state->setTextColor(kOfSkin);
  UpdateLighthouse({.cfgId = 601, .owner = SLGOwner{.alliId = kCorps}});
  EXPECT_EQ(state->getTextColor(), kOfSkin);
}

TEST_F(BuildingOverlaysTest, AGateTellsWhenItOpens) {
  const SLGBuilding gate{.cfgId = 551, .openStartAt = now_};
  const auto update = [&] { Update(SLGObjectType::kvkDoor, &SLGUnitKinds::kvkDoor, gate); };
  update();
  EXPECT_EQ(Find(Overlay::unitMapName)->getCurrentAnimation(), "state1");
  EXPECT_EQ(TextOf(Overlay::unitMapName, "state_label"), "loc_kvk_building_status_1");
  EXPECT_EQ(TextOf(Overlay::unitTimeStateMap, "time_label"), "00:01:00");
  const Ref<Node> bubble = Find(Overlay::unitTimeStateMap);
  EXPECT_EQ(bubble->getSkin(), "white");
  EXPECT_FALSE(bubble->At("icon_mask")->isVisible());
  EXPECT_EQ(bubble->getPosition().y, window->units.Find(1)->node->getPosition().y + 40);
  gSLGData.kvkAlliInfo[kCorps].zone = 23;  // it opens later for them
  update();
  // The row for 23 counts now: 90 - 60.5 leaves 29.5, and the fraction is dropped. By the row for
  // 101 the time would have run out already.
  TickAt(60.5);
  EXPECT_EQ(TextOf(Overlay::unitTimeStateMap, "time_label"), "00:00:29");
  TickAt(95);
  EXPECT_EQ(TextOf(Overlay::unitTimeStateMap, "time_label"), "00:00:00");
  update();
  EXPECT_FALSE(Find(Overlay::unitTimeStateMap));
  EXPECT_EQ(TextOf(Overlay::unitMapName, "state_label"), "loc_kvk_building_status_2");
}

TEST_F(BuildingOverlaysTest, WorkOnABuildingIsSeenByThoseWhomItConcerns) {
  struct Case {
    std::int64_t owner, worker;
    double hp, speed;
    bool destroy;
    double passed;
    const char *skin, *time;
    double ring;
  };
  // Repairing 1000 points: 600 + 2 * 50 = 700 leaves 300, which take 150 seconds, and the ring
  // shows the missing 30%. Tearing down goes towards zero: 800 - 4 * 25.5 = 698 lasts 174.5
  // seconds, shown as 00:02:55, and the ring shows what still stands, 69.8 as 70. The fourth and
  // fifth rows would overshoot and stop at 1000 and 0. The last concerns others alone, so the
  // bubble of the row before must be gone.
  const Case cases[] = {
      {kCorps, kCorps, 600, 2, false, 50, "green", "00:02:30", 30},
      {kCorps, kOther, 800, 4, true, 25.5, "red", "00:02:55", 70},
      {kOther, kCorps, 290, 1, true, 0, "red", "00:04:50", 29},
      {kCorps, kCorps, 990, 2, false, 50, "green", "00:00:00", 0},
      {kCorps, kOther, 10, 4, true, 50, "red", "00:00:00", 0},
      {kOther, kOther, 600, 2, false, 50, nullptr, "", 0}};
  for (const auto& [owner, worker, hp, speed, destroy, passed, skin, time, ring] : cases) {
    SCOPED_TRACE(time);
    // The tick of the last row moved the clock. It has to go back, since the work is counted from
    // refreshedAt, which is now_.
    host::clocks.serverTime = now_;
    UpdateLighthouse(
        {.cfgId = 601,
         .owner = SLGOwner{.alliId = owner, .owned = true, .currHp = hp, .maxHp = 1000},
         .occupier = SLGOccupier{.alliId = worker, .speed = speed, .destroy = destroy, .refreshedAt = now_}});
    const Ref<Node> bubble = Find(Overlay::unitTimeStateMap);
    ASSERT_EQ(static_cast<bool>(bubble), skin != nullptr);
    if (!bubble) continue;
    TickAt(passed);
    EXPECT_EQ(bubble->getSkin(), skin);
    EXPECT_EQ(bubble->At("time_label")->getString(), time);
    EXPECT_EQ(RefCast<RadialFill>(bubble->At("icon_mask"))->getPercentage(), ring);
    EXPECT_EQ(bubble->getChildren().size(), 3u);  // one ring, however often it is drawn
  }
}

// ---- The capital's map ----

TEST_F(BuildingOverlaysTest, ACapitalBuildingBearsTheNameOfItsHolder) {
  // skin1 is for a building without a holder, skin2 for ours and skin3 for another's. Once an
  // alliance takes the first plate, the building's own name moves to the second.
  const auto look = [this] {
    const Ref<Node> plate = Find(Overlay::unitMapName);
    return plate->getSkin() + " " + plate->At("name_label")->getString() + " " + plate->At("lv_label")->getString() +
           " " + TextOf(Overlay::unitMapSecondName, "name_label");
  };
  UpdateBarracks({.cfgId = 2101});
  EXPECT_EQ(look(), "skin1 barracks 3 -");
  UpdateBarracks({.cfgId = 2101, .occupier = SLGOccupier{.alliId = kCorps}});
  EXPECT_EQ(look(), "skin2 Iron Guard 3 barracks");
  UpdateBarracks({.cfgId = 2101, .occupier = SLGOccupier{.alliId = kOther}});
  EXPECT_EQ(look(), "skin3 Storm 3 barracks");
  Remove(1);
  // The barracks go by their occupier, the capital by its owner: Storm standing in it changes
  // neither skin nor name.
  UpdateCapital({.cfgId = 2200, .occupier = SLGOccupier{.alliId = kOther}});  // it isn't theirs yet
  EXPECT_EQ(look(), "skin1 capital 5 -");
  UpdateCapital({.cfgId = 2200, .owner = SLGOwner{.alliId = kCorps}});
  EXPECT_EQ(look(), "skin2 Iron Guard 5 capital");
}

TEST_F(BuildingOverlaysTest, WhoStandsInACapitalBuilding) {
  const auto head = [this] { return Find(Overlay::unitMapCapitalBuildingNPC); };
  const auto troops = [this] { return TextOf(Overlay::unitMapCapitalBuildingGarrsionNum, "num_label"); };
  UpdateBarracks({.cfgId = 2101, .npcNum = 2});
  EXPECT_EQ(head()->At("npc_head")->getTextureName(), "guard.png");
  EXPECT_EQ(head()->getLocalZOrder(), 30'011);
  EXPECT_EQ(troops(), "-");
  // There are still 2 guards, but an occupier takes the place of their head. The number of troops
  // is for our own alliance: Storm's 3 below give "-".
  UpdateBarracks({.cfgId = 2101, .occupier = SLGOccupier{.alliId = kCorps, .marchCount = 3}, .npcNum = 2});
  EXPECT_FALSE(head());
  EXPECT_EQ(troops(), "3/10");
  UpdateBarracks({.cfgId = 2101, .occupier = SLGOccupier{.alliId = kOther, .marchCount = 3}});
  EXPECT_EQ(troops(), "-");
  UpdateBarracks({.cfgId = 2101, .npcNum = 0});
  EXPECT_FALSE(head());

  const auto given = [this] { return TextOf(Overlay::unitMapCapitalBuildingAbandonTime, "time_label"); };
  SLGOccupier leaving{.alliId = kCorps};
  // ServerTiming holds a start in milliseconds and a length in seconds: begun 10 seconds ago and
  // 60 long, it has 50 left.
  leaving.abandon = ServerTiming{now_ - 10'000, 60};
  UpdateBarracks({.cfgId = 2101, .occupier = leaving});
  EXPECT_EQ(given(), "Given up in 00:00:50");
  TickAt(70);
  EXPECT_EQ(given(), "Given up in 00:00:00");
  UpdateBarracks({.cfgId = 2101, .occupier = leaving});
  EXPECT_EQ(given(), "-");
}

TEST_F(BuildingOverlaysTest, AProtectedCapitalShowsNoRace) {
  // The times of holding are filled in so that the race would have something to show; it is the
  // guard that keeps its plate away.
  SLGBuilding capital{
      .cfgId = 2200,
      .owner = SLGOwner{.alliId = kCorps},
      .guard = ServerTiming{now_, 60},
      .occupiedTime = {{kCorps, 1'800'000}, {kOther, 0}}};
  UpdateCapital(capital);
  EXPECT_EQ(TextOf(Overlay::unitMapCapitalBuildingProtectTime, "time_label"), "Protected: 00:01:00");
  EXPECT_EQ(Find(Overlay::unitMapCapitalBuildingProtectTime)->getSkin(), "skin2");
  EXPECT_EQ(Find(Overlay::unitMapCapitalBuildingShieldEff)->getSkin(), "castle");
  EXPECT_FALSE(Find(Overlay::unitMapCapitalBuildingOccupiedTime));
  TickAt(61);
  EXPECT_EQ(TextOf(Overlay::unitMapCapitalBuildingProtectTime, "time_label"), "Protected: 00:00:00");
  // The guard ran out a second ago, but the tick merely stopped the text at zero. This update
  // takes the shield away and lets the race appear.
  UpdateCapital(capital);
  EXPECT_FALSE(Find(Overlay::unitMapCapitalBuildingProtectTime));
  EXPECT_FALSE(Find(Overlay::unitMapCapitalBuildingShieldEff));
  EXPECT_TRUE(Find(Overlay::unitMapCapitalBuildingOccupiedTime));
  capital.guard->duration = -1;  // for ever
  UpdateCapital(capital);
  EXPECT_FALSE(Find(Overlay::unitMapCapitalBuildingProtectTime));
  EXPECT_TRUE(Find(Overlay::unitMapCapitalBuildingShieldEff));
}

TEST_F(BuildingOverlaysTest, AShieldServesACityAndThenTheCapital) {
  const auto city = City(1, kFriend, {10, 10});
  city->city->protecting = ServerTiming{now_, 60};
  Show(city);
  const Ref<Node> shield = Find(Overlay::unitMapCityCover);
  // The same node is used again for the capital, so whoever takes it must make it visible, or the
  // shield would be there unseen.
  shield->setVisible(false);
  Remove(1);
  UpdateCapital({.cfgId = 2200, .guard = ServerTiming{now_, 60}});
  EXPECT_EQ(Find(Overlay::unitMapCapitalBuildingShieldEff), shield);
  EXPECT_TRUE(shield->isVisible());
}

TEST_F(BuildingOverlaysTest, TheCapitalShowsWhoHasHeldItLongest) {
  const auto look = [this] {
    const Ref<Node> plate = Find(Overlay::unitMapCapitalBuildingOccupiedTime);
    return plate->At("name_label")->getString() + " " + plate->At("number_label")->getString();
  };
  SLGBuilding capital{.cfgId = 2200, .occupiedTime = {{kCorps, 1'800'000}, {kOther, 900'000}}};
  UpdateCapital(capital);
  EXPECT_EQ(look(), "Iron Guard 50.00%");
  const Ref<Node> plate = Find(Overlay::unitMapCapitalBuildingOccupiedTime);
  EXPECT_EQ(plate->At("progress_bar")->getContentSize().width, 60);
  EXPECT_EQ(plate->At("name_label")->getTextColor(), 0x5bb2eaffu);
  capital.occupier = SLGOccupier{.alliId = kOther, .occupiedAt = now_};  // they stand there now
  UpdateCapital(capital);
  // The time since occupiedAt is added to Storm's 900 seconds: 900 + 899 = 1799 is one short of
  // Iron Guard's 1800. At 1080 it is 1980 of 3600, or 55%, and at 9000 the share stops at 100.
  TickAt(899);
  EXPECT_EQ(look(), "Iron Guard 50.00%");
  TickAt(1080);
  EXPECT_EQ(look(), "Storm 55.00%");
  EXPECT_EQ(plate->At("name_label")->getTextColor(), 0xff0000ffu);
  TickAt(9000);
  EXPECT_EQ(look(), "Storm 100.00%");
}

TEST_F(BuildingOverlaysTest, DeclarationsOfWarAreListed) {
  SLGBuilding barracks{.cfgId = 2101, .markAllis = {{kOther, {kOther, now_ + 60'000, 5, "Forward"}}}};
  UpdateBarracks(barracks);
  EXPECT_TRUE(Find(Overlay::unitMapCapitalBuildingDeclareWarIcon));  // it is yet to begin
  EXPECT_FALSE(Find(Overlay::unitMapCapitalBuildingDeclareWarWord));
  barracks.markAllis[kCorps] = {kCorps, now_, 7, "It will be {ours}"};
  UpdateBarracks(barracks);
  // The word joiner after the brace is invisible; it keeps what a player typed from reading as a
  // tag such as {T=...}.
  EXPECT_EQ(TextOf(Overlay::unitMapCapitalBuildingDeclareWarWord, "word_label"), "It will be {\u2060ours}");
  const Ref<Node> icon = Find(Overlay::unitMapCapitalBuildingDeclareWarIcon), button = icon->At("list_btn");
  button->SetButton("list");
  icon->callbackButton(button, YXButtonEventClick);
  EXPECT_TRUE(IsOpen("slg_capital_declare_war_list"));
  // Ours began at now_ and ended at 7200 seconds. Storm's began 60 later and lasts until 7260,
  // hence the second tick to 7261.
  TickAt(7201);  // the one's is over
  UpdateBarracks(barracks);
  EXPECT_TRUE(Find(Overlay::unitMapCapitalBuildingDeclareWarIcon));
  EXPECT_FALSE(Find(Overlay::unitMapCapitalBuildingDeclareWarWord));
  TickAt(7261);
  UpdateBarracks(barracks);
  EXPECT_FALSE(Find(Overlay::unitMapCapitalBuildingDeclareWarIcon));
}

}  // namespace
