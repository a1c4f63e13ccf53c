/*
 * Opens the tip of a building on the capital's map, checks what it shows and which actions it
 * offers, and then taps them. Building and Capital make a state and Unit wraps it for the map;
 * Show opens a new tip with it, while Update sends it to the open one by an event. Troops, titles
 * and what the alliance is doing are global data, which the tests set before opening or between
 * taps. Slots and Refusal turn the outcome into texts that can be compared.
 */
#include "game/capital/capital_messages.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/map_tips.h"
#include "game/slg/slg_requests.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kOurs = 9, kTheirs = 4, kUnit = 50, kMarch = 31;
constexpr std::int64_t kValidity = 7'200'000;  // of a declaration, in ms
// Unit and Station share it: a troop counts as standing in the building when its march stays at
// the building's point.
constexpr TilePoint kPlace{20, 30};

// Who has declared war.
enum Declared { kNobody, kOthers, kWe };

class CapitalTipTest : public GameTest {
 protected:
  CapitalTipTest() {
    // 2102 has 2101 for its neighbour, which matters when war is declared on it. Of the buff
    // "3,5,1" the 3 ends up in the key of the name and the 5 in "+5%".
    Config("ct_slg_map_building",
           "id,type,building_level,name,reward,npc_num,hp,recommend_power,buff,adjacent\n"
           "2101,10,2,fort,\"11,5|11,6|11,7\",4,1000,25000,\"3,5,1\",\n"
           "2102,11,1,keep,\"11,5\",0,0,0,\"4,200,2\",2101\n"
           "2200,14,5,capital,\"11,5\",0,0,0,\"3,5,1\",");
    Config("ct_slg_config", "id,value\n419,4\n420,4\n424,\"0,0\"\n425,3\n426,7200");
    // Title 1 has all three rights, title 2 has none.
    Config("ct_corps_authority", "id,kvkMark,capitalDeclareWar,capitalAbandonBuilding\n1,1,1,1\n2,0,0,0");
    Config("ct_item", "id\n11");
    Text("loc_hero_level", "Lv. {0}");
    Text("loc_kvk_2_countdown", "war ");
    Text("loc_kvk_2_protect_time", "peace ");
    Login();
    gCorpsData.corpsId = kOurs;
    gCorpsData.selfTitle = 1;
    gSLGData.alliance[kOurs] = MakeRef(AllianceSimpleRecord{.alliId = kOurs, .name = "We"});
    gSLGData.alliance[kTheirs] = MakeRef(AllianceSimpleRecord{.alliId = kTheirs, .name = "They", .leaderName = "Otto"});
  }

  // Where we have declared war, they have too: kWe meets both conditions below and so makes two
  // marks, with equal scores.
  static SLGBuilding Building(std::int64_t occupier, Declared declared = kNobody, bool claimed = false) {
    SLGBuilding building{.cfgId = 2101, .npcNum = 2, .firstClaimed = claimed, .hp = 250};
    if (occupier > 0) building.occupier = SLGOccupier{.alliId = occupier, .marchCount = 3, .power = 2'500};
    if (declared != kNobody)
      building.markAllis[kTheirs] = {.alliId = kTheirs, .markTime = ServerMilliseconds(), .score = 1'200};
    if (declared == kWe)
      building.markAllis[kOurs] = {.alliId = kOurs, .markTime = ServerMilliseconds(), .score = 1'200};
    return building;
  }
  static SLGBuilding Capital(std::int64_t occupier, std::int64_t owner, bool isProtected = false) {
    SLGBuilding building = Building(occupier);
    building.cfgId = 2200;
    if (owner > 0) building.owner = SLGOwner{.alliId = owner};
    // It began a second ago and lasts an hour, so it is running when the tip opens.
    if (isProtected) building.guard = ServerTiming{ServerMilliseconds() - 1'000, 3'600};
    return building;
  }

  static Ref<SLGUnitData> Unit(const SLGBuilding& building) {
    SLGUnitData unit;
    unit.id = kUnit;
    unit.mapId = 3;
    unit.point = kPlace;
    // The cfgId decides both the type and the field that is filled: 2200 is the centre, and all
    // else goes into capitalBuilding.
    const bool isCenter = building.cfgId == 2200;
    unit.type = isCenter ? SLGObjectType::capitalCenter : SLGObjectType::capitalBuilding;
    (isCenter ? unit.capitalCenter : unit.capitalBuilding) = MakeRef<SLGBuilding>(building);
    return MakeRef<SLGUnitData>(unit);
  }
  Ref<WindowBase> Show(const SLGBuilding& building) {
    Close("slg_capital_building_tip");
    const auto unit = Unit(building);
    SLGMapTipData data{.tilePos = kPlace, .worldPos = {300, 200}, .unit = unit, .viewType = unit->type};
    data.cfgId = building.cfgId;
    return Open("slg_capital_building_tip", SLGMapTipParam{unit->type, data});
  }
  static void Update(const SLGBuilding& building) {
    gSLGData.updateUnits = {Unit(building)};
    PostEvent(EVENT_TYPE::e_event_type_slg_update_part_units);
  }
  // The player's troop helps there, or is at home.
  static void Station(bool isThere) {
    // The march is recorded in both cases; the troop that names it makes the difference. The empty
    // list takes away the troop of an earlier call.
    SLGMarchData march{
        .id = kMarch, .action = std::string(SLGAtkType::reinforce), .garrisoning = SLGStay{.pos = kPlace}};
    UpdateSLGMarch({MakeRef<SLGMarchData>(march)});
    SLGTroopData troop{.troopId = 1, .marchId = kMarch, .state = std::string(SLGTroopState::garrisoning)};
    UpdateSLGTroop(isThere ? std::vector{MakeRef<SLGTroopData>(troop)} : std::vector<Ref<SLGTroopData>>());
  }

  // The slots that are offered, with the ends of their texts: "1attack 4assemble".
  static std::string Slots(const Ref<WindowBase>& tip) {
    std::string text;
    for (int slot = 1; slot <= 4; ++slot) {
      const auto button = tip->root->At("building_btn_anim" + std::to_string(slot));
      if (!button->isVisible()) continue;
      const std::string label = button->At("btn_label")->getString();
      // What follows the last underscore is kept, so a text ending in "_attack" in slot 1 gives
      // "1attack". Without an underscore rfind gives npos, and npos + 1 is 0, which keeps the
      // whole text.
      text += (text.empty() ? "" : " ") + std::to_string(slot) + label.substr(label.rfind('_') + 1);
    }
    return text;
  }
  void TapSlot(int slot) {
    Tap(ButtonAt(Window("slg_capital_building_tip")->root->At("building_btn_anim" + std::to_string(slot)), "building"));
  }
  // What the player is told at a tap on a slot.
  std::vector<std::string> Refusal(int slot) {
    // Messages of earlier taps are dropped first, and nothing is waited for afterwards, so a
    // refusal has to come at once.
    Forget();
    TapSlot(slot);
    return Messages();
  }
};

using Texts = std::vector<std::string>;

TEST_F(CapitalTipTest, EachStateHasItsPictureAndItsActions) {
  constexpr auto kHold = "2garriosn 3recall", kFight = "1attack 4assemble", kDeclare = "1declarewar";
  struct Case {
    SLGBuilding building;
    bool isStationed, isPointsView;
    std::string animation, slots;
  };
  // In the capital the guard comes first: while it lasts there are no slots, even for the holder.
  // Otherwise the occupier decides: we get kHold when it is us and kFight when it isn't, without a
  // declaration. For the other buildings kFight needs a declaration of our own; one by others
  // changes the picture but leaves kDeclare. firstClaimed changes the picture alone, as from
  // building1 to building12.
  const Case cases[] = {
      {Capital(kOurs, kTheirs, true), true, false, "fortrees2", ""},
      {Capital(kOurs, 0, true), true, false, "fortrees1", ""},
      {Capital(kOurs, kTheirs), true, false, "fortrees22", kHold},
      {Capital(kOurs, 0), true, false, "fortrees20", kHold},
      {Capital(kOurs, kTheirs), false, false, "fortrees27", kHold},
      {Capital(kOurs, 0), false, false, "fortrees26", kHold},
      {Capital(kTheirs, kOurs), true, false, "fortrees21", kFight},
      {Capital(0, 0), false, false, "fortrees19", kFight},

      {Building(kOurs), true, true, "building3", kHold},
      {Building(kOurs), false, true, "fortrees23", kHold},
      {Building(kOurs, kOthers), true, false, "building10", kHold},
      {Building(kOurs, kOthers), false, false, "fortrees24", kHold},
      {Building(kOurs, kOthers), true, true, "building11", kHold},
      {Building(kOurs, kOthers), false, true, "fortrees25", kHold},

      {Building(kTheirs), false, true, "building2", kDeclare},
      {Building(kTheirs, kOthers), false, false, "building17", kDeclare},
      {Building(kTheirs, kOthers), false, true, "building18", kDeclare},
      {Building(kTheirs, kWe), false, false, "building8", kFight},
      {Building(kTheirs, kWe), false, true, "building9", kFight},

      {Building(0), false, true, "building1", kDeclare},
      {Building(0, kOthers), false, false, "building4", kDeclare},
      {Building(0, kOthers), false, true, "building5", kDeclare},
      {Building(0, kNobody, true), false, true, "building12", kDeclare},
      {Building(0, kOthers, true), false, false, "building13", kDeclare},
      {Building(0, kOthers, true), false, true, "building14", kDeclare},
      {Building(0, kWe), false, false, "building6", kFight},
      {Building(0, kWe), false, true, "building7", kFight},
      {Building(0, kWe, true), false, false, "building15", kFight},
      {Building(0, kWe, true), false, true, "building16", kFight},
  };
  for (const Case& test : cases) {
    SCOPED_TRACE(test.animation);
    // The troop is settled before the tip opens, since the picture depends on it: building3 with
    // one, fortrees23 without.
    Station(test.isStationed);
    const auto tip = Show(test.building);
    if (test.isPointsView) Tap("switch");
    EXPECT_EQ(tip->root->getCurrentAnimation(), test.animation);
    EXPECT_EQ(Slots(tip), test.slots);
    const bool isOurs =
        test.building.cfgId == 2101 && test.building.occupier && test.building.occupier->alliId == kOurs;
    EXPECT_EQ(tip->root->At("delete_amin")->isVisible(), isOurs);
    EXPECT_EQ(tip->root->At("recommended_fighting")->isVisible(), test.building.cfgId == 2101 && !isOurs);
  }
}

TEST_F(CapitalTipTest, TheTipTellsWhatABuildingIsWorth) {
  SLGBuilding building = Building(kTheirs, kWe);
  building.markAllis[kOurs].markTime -= 5;  // as many points, but earlier
  building.markAllis[3] = {.alliId = 3, .markTime = ServerMilliseconds(), .score = 9'000};
  const auto tip = Show(building);
  EXPECT_EQ(LabelOf(tip, "name_label"), "Lv. 2 fort");
  EXPECT_EQ(LabelOf(tip, "add_num_label"), "+5%");
  EXPECT_EQ(LabelOf(tip, "add_name_label"), "loc_slg_building_buff_3");
  EXPECT_EQ(LabelOf(tip, "corps_label1"), "They");
  EXPECT_EQ(LabelOf(tip, "fighting_label2"), "{T=rich/icon_fighting_capacity_12.png}2,500");
  EXPECT_EQ(LabelOf(tip, "npc_label"), "2/4");
  EXPECT_DOUBLE_EQ(tip->root->At("npc_bar")->getContentSize().width, 95);
  EXPECT_EQ(LabelOf(tip, "shield_label"), "250/1000");
  // The highest score comes first, and of equal ones the earlier mark: 9'000, then ours, which is
  // at least five milliseconds older than theirs.
  const auto scores = ListIn(tip->root->At("slider_integral"));
  ASSERT_EQ(scores->GetRowCount(), 3);
  EXPECT_EQ(scores->ShowRow(0)->At("corps_label")->getString(), "loc_guild_none");  // the map knows nothing of it
  EXPECT_EQ(scores->ShowRow(0)->At("integral_label")->getString(), "9,000");
  EXPECT_EQ(scores->ShowRow(1)->At("corps_label")->getString(), "We");
  const auto rewards = ListIn(tip->root->At("slider_reward"));
  EXPECT_DOUBLE_EQ(rewards->getPosition().x, 37);
  EXPECT_FALSE(rewards->isScrollEnabled());

  // More guards than the npc_num of 4. The text tells the number as it is, but the bar stops at
  // 190, twice the 95 of "2/4".
  building.npcNum = 9;
  building.firstClaimed = true;
  Update(building);
  EXPECT_EQ(LabelOf(tip, "npc_label"), "9/4");
  EXPECT_DOUBLE_EQ(tip->root->At("npc_bar")->getContentSize().width, 190);
  EXPECT_FALSE(tip->root->At("slider_reward")->isVisible());
}

TEST_F(CapitalTipTest, TheCapitalNamesItsOwner) {
  // The names are the owner's, though it is we who stand there; "x3" counts the occupier's
  // marches. An unknown owner and no owner at all have different texts.
  const auto tip = Show(Capital(kOurs, kTheirs));
  EXPECT_EQ(LabelOf(tip, "occupy_label"), "They");
  EXPECT_EQ(LabelOf(tip, "hero_job_label"), "Otto");
  EXPECT_EQ(LabelOf(tip, "queue_label"), "x3");
  Update(Capital(0, 77));  // of whom the map knows nothing
  EXPECT_EQ(LabelOf(tip, "hero_corps_label"), "loc_guild_none");
  EXPECT_EQ(LabelOf(tip, "hero_job_label"), "");
  Update(Capital(0, 0));
  EXPECT_EQ(LabelOf(tip, "occupy_label"), "loc_kvk_2_occupy");
  EXPECT_EQ(LabelOf(tip, "job_empty_label"), "loc_kvk_2_none");
}

TEST_F(CapitalTipTest, AWarEndsWhileItIsLookedAt) {
  SLGBuilding building = Building(kTheirs, kWe);
  building.guard = ServerTiming{ServerMilliseconds(), 3'600};
  // 10.5 of the 7200 seconds are left, shown as 10. After 10.2 there are 0.3 to go: the text is at
  // zero, but the war is still on and so are its slots. A second later it is over.
  building.markAllis[kOurs].markTime = ServerMilliseconds() - kValidity + 10'500;
  const auto tip = Show(building);
  EXPECT_EQ(LabelOf(tip, "time_label"), "war 00:00:10");
  Run(10.2);
  EXPECT_EQ(LabelOf(tip, "time_label"), "war 00:00:00");
  EXPECT_EQ(Slots(tip), "1attack 4assemble");
  Run(1);
  EXPECT_EQ(Slots(tip), "1declarewar");
  // The guard has been running behind the war, whose time goes first. 3600 - 11.2 leaves about
  // 59:48; the seconds are left out of the comparison, as they hang on how the clock was moved.
  EXPECT_EQ(LabelOf(tip, "time_label").substr(0, 11), "peace 00:59");
  host::clocks.serverTime += 3'600'000;
  Run(1);
  EXPECT_EQ(LabelOf(tip, "time_label"), "");
  building.guard->duration = -1;  // for ever
  Update(building);
  EXPECT_EQ(LabelOf(tip, "time_label"), "");

  building = Building(kTheirs, kWe);
  // A mark that lies ahead isn't a war yet: it brings neither the slots for fighting nor a
  // countdown.
  building.markAllis[kOurs].markTime = ServerMilliseconds() + 60'000;  // its protection isn't over
  Update(building);
  EXPECT_EQ(Slots(tip), "1declarewar");
  EXPECT_EQ(LabelOf(tip, "time_label"), "");
}

TEST_F(CapitalTipTest, TheDescriptionGivesWayToTheState) {
  const auto tip = Show(Building(kTheirs, kWe));
  // This comes first so that the way back can be told: building9 is the points view, while
  // building8 would be the view a tip opens with.
  Tap("switch");
  Tap("info");
  EXPECT_EQ(tip->root->getCurrentAnimation(), "building_info");
  EXPECT_EQ(Slots(tip), "");
  Tap("fanhui");
  EXPECT_EQ(tip->root->getCurrentAnimation(), "building9");
  EXPECT_EQ(Slots(tip), "1attack 4assemble");
}

// ---- What the player does ----

TEST_F(CapitalTipTest, OnlyTheLeadersDeclareOneWarAtATime) {
  Show(Building(kTheirs));
  // Both hindrances are there at once, and the missing right is the one that is told. With title 1
  // the mark on unit 7 remains; a markUnitId of 0 means there is none.
  gCorpsData.selfTitle = 2;
  gCapitalData.capitalInfo.markUnitId = 7;
  EXPECT_EQ(Refusal(1), Texts{"loc_kvk_2_tips6"});
  gCorpsData.selfTitle = 1;
  EXPECT_EQ(Refusal(1), Texts{"loc_kvk_2_tips10"});
  EXPECT_TRUE(IsOpen("slg_capital_building_tip"));
  gCapitalData.capitalInfo.markUnitId = 0;
  TapSlot(1);
  EXPECT_TRUE(IsOpen("slg_capital_declare_war"));
  EXPECT_FALSE(IsOpen("slg_capital_building_tip"));

  SLGBuilding keep = Building(kTheirs);
  keep.cfgId = 2102;  // whose neighbour we don't hold
  Show(keep);
  // This refusal has a window of its own and closes the tip, unlike the two above, which leave it
  // open with a message.
  TapSlot(1);
  EXPECT_TRUE(IsOpen("slg_capital_declare_war_fail"));
  EXPECT_FALSE(IsOpen("slg_capital_building_tip"));
}

TEST_F(CapitalTipTest, TroopsComeAndGo) {
  Show(Building(kOurs));
  EXPECT_EQ(Refusal(3), Texts{"loc_kvk_2_tips9"});
  gCapitalData.capitalInfo.abandonUnitId = {kUnit};
  EXPECT_EQ(Refusal(2), Texts{"loc_kvk2_discard_building_garrison"});
  // The building is still being given up, but a troop of ours that is already there is told of
  // first.
  Station(true);
  EXPECT_EQ(Refusal(2), Texts{"loc_kvk_2_tips8"});
  EXPECT_TRUE(IsOpen("slg_capital_building_tip"));
  EXPECT_FALSE(IsOpen("slg_team_list"));

  server.Reply<SLGRetreatRequest>({});
  TapSlot(3);
  // Cancelling sends nothing: the slot is tapped twice, and one request is counted below.
  Tap("quxiao");
  EXPECT_TRUE(IsOpen("slg_capital_building_tip"));
  TapSlot(3);
  Tap("confirm");
  Settle();
  ASSERT_EQ(server.Sent<SLGRetreatRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<SLGRetreatRequest>()[0].marchId, kMarch);
  EXPECT_FALSE(IsOpen("slg_capital_building_tip"));

  // A time left over from before must not be kept: tapping the slot for gathering sets it to 300.
  gSLGData.assembleTime = 1'800;
  Show(Building(kTheirs, kWe));
  TapSlot(4);
  Settle();
  EXPECT_EQ(gSLGData.assembleTime, 300);
  EXPECT_TRUE(IsOpen("slg_team_list"));
  EXPECT_FALSE(IsOpen("slg_capital_building_tip"));
}

TEST_F(CapitalTipTest, ABuildingIsGivenUpOnce) {
  Show(Building(kOurs));
  server.Reply<CapitalGiveUpRequest>({});
  Tap("shanchu");
  Tap("confirm");
  Settle();
  ASSERT_EQ(server.Sent<CapitalGiveUpRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<CapitalGiveUpRequest>()[0].unitId, kUnit);
  EXPECT_TRUE(IsOpen("slg_capital_building_tip"));
  // The test itself records the building as being given up. From then on the tap ends in a
  // message, before the dialog that asks.
  gCapitalData.capitalInfo.abandonUnitId = {kUnit};
  Forget();
  Tap("shanchu");
  EXPECT_EQ(Messages(), Texts{"loc_kvk2_discard_building_tips"});
  EXPECT_FALSE(IsOpen("confirm_dialog"));
}

TEST_F(CapitalTipTest, AMarkIsSetAndTaken) {
  const auto tip = Show(Building(kTheirs));
  EXPECT_EQ(LabelOf(tip, "btn_symbol_anim/name_label"), "loc_corps_war_point_mark");
  Tap("symbol");
  EXPECT_TRUE(IsOpen("slg_seting_unit_flag"));
  // An empty entry under the unit's id is enough to turn setting a mark into taking it away. The
  // tip is opened anew to show it.
  gSLGData.unitFlag[kUnit] = {};
  server.Reply<SLGPointFlagRequest>({});
  EXPECT_EQ(Show(Building(kTheirs))->root->At("btn_symbol_anim")->getSkin(), "cancel");
  Tap("symbol");
  Settle();
  ASSERT_EQ(server.Sent<SLGPointFlagRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<SLGPointFlagRequest>()[0].cancel, true);
  EXPECT_FALSE(IsOpen("slg_capital_building_tip"));
}

}  // namespace
