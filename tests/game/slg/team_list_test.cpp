/*
 * Checks the list from which a troop is sent to a goal on the map. Opening the list or tapping a
 * card first sends a trial, an SLGMarchRequest with calcDuration set, and its answer opens a
 * floating tip with the cost, the power and the time. The button "go" in that tip sends the
 * request again as a real order, and an accepted order closes both windows. Hence the counts of
 * sent requests include the trial. Troops, buildings and energy are global data, and changes to a
 * troop repaint the open list, which must keep its choice.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/heroes/data_hero.h"
#include "game/player/data_player.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

using namespace BUILDING_STATE;
using namespace ENUM_BUILDING_MODEL_ID;

class TeamListTest : public GameTest {
 protected:
  TeamListTest() {
    // Base levels for the three troops: with the base at 10, two are open and the third is not.
    Config("ct_slg_config", "id,value\n301,\"0,10,15\"");
    Config("ct_slg_monster", "id,energy\n1,10");
    // A load of 2 means that one unit of this resource takes up 2 of what the soldiers can carry.
    Config("ct_slg_resource", "id,resource,load,speed\n1,4,2,5");
    Config("ct_slg_monster_assemble", "id,type,energy\n1,4,15");
    Config("ct_info", "id,column\n28,size");
    Config("ct_slg_box", "id,during_time\n1,60");
    Config("ct_vip_level", "id,vip,order,buff\n1,2,1,\"1111,1\"");
    Config("ct_country_model", "id,type,usa_data_id\n111,2,1\n1046,2,2\n103,2,3\n201,1,20101\n77,1,20102");
    // The elite camp, row 2, has a population of 40 and waits for day 7. Rows 1 and 3 list the
    // base levels for camps and armies.
    Config("ct_new_buildings",
           "id,unlock_level,unlock,unlock_para,population,slg_population\n"
           "1,1|1|1|10|20,0,0,0,0\n2,5,2,7,40,0\n3,1|1|10|20,0,0,0,100");
    Config("ct_new_army", "id,size,population,gather_burden\n20101,1,1,10\n20102,1,12,0");
    host::clocks.serverTime = 1'000'000;
    DataPlayer.nation = 1;
    GameScriptDataCenter.buildings = {{.id = 1, .modelId = BUILDING_MODEL_ID_Base, .level = 10}};
    gHeroData.heroesCache[501] = MakeRef(HeroRecord{.heroId = 501, .modelId = 3001, .level = 12});
    EnterScene();
    // The 90 seconds come back as 00:01:30 on the button.
    server.On<SLGMarchRequest>([](const SLGMarchRequest&) { return SLGMarchReply{.duration = 90}; });
    gSLGData.energyData = SLGEnergy{.value = 35, .maxValue = 100};
    Store(1, "idling");
  }
  // Replaces the troop with one led by hero 501 in slot 1. His power of 13000 is what the goal's
  // power is compared with.
  static void Store(int troopId, const std::string& state, std::optional<SLGTreating> treating = {}) {
    UpdateOneSLGTroop(MakeRef(SLGTroopData{
        .troopId = troopId,
        .state = state,
        .form = SLGTroopForm{.heroOrElite = {{1, {501, true}}}},
        .props = SLGTroopProps{.heroPowers = {{1, 13000}}},
        .treating = treating}));
  }
  // The treatment begins at the fixture's server time, so the time a test runs is the time healed.
  static SLGTreating Wound(bool isBadly, std::int64_t seconds, double remain = 0.5) {
    const SLGTreatingHero hero{
        .bid = 1, .startAt = 1'000'000, .duration = seconds, .remain = remain, .isBadly = isBadly};
    return {{{1, hero}}};
  }
  static Ref<SLGUnitData> Unit(const std::string& type) {
    const auto unit = MakeRef<SLGUnitData>();
    unit->id = 77;
    unit->type = type;
    unit->point = {3, 4};
    return unit;
  }
  static Ref<SLGUnitData> Monster(double power = 10'000) {
    const auto unit = Unit("monster");
    unit->monster = MakeRef(SLGMonster{.cfgId = 1, .power = power});
    return unit;
  }
  // The trial goes out some steps after the window has opened, so time has to run before Settle
  // can bring in its answer.
  void OpenFor(const SLGMarchOrder& order) {
    Open(order);
    Run(0.5);
    Settle();
  }
  // Row 0 is the title, so a troop's row has the number of the troop. A row scrolled out of view
  // gives null.
  Ref<Node> Row(int row) const {
    return ListIn(Window("slg_team_list")->root->At("right_center/slider"))->GetItem(row);
  }
  void TapRow(int row) {
    Tap(ButtonAt(Row(row), "card"));
    Settle();
  }
  std::string Tip(const std::string& path) const { return LabelOf(Window("floating_window"), path); }
  std::vector<SLGMarchRequest> Sent() { return server.Sent<SLGMarchRequest>(); }
};

TEST_F(TeamListTest, ATrialOpensTheTipAndGoSendsTheTroop) {
  OpenFor({.unit = Monster(), .attackType = "attack"});
  ASSERT_EQ(Sent().size(), 1u);
  EXPECT_TRUE(Sent()[0].calcDuration);
  // A trial asks for no attacks; the real order below asks for one.
  EXPECT_EQ(Sent()[0].monster->count, 0);
  ASSERT_TRUE(IsOpen("floating_window"));
  EXPECT_EQ(Tip("evaluation_label"), "loc_slg_monster_evaluation_3");  // 1.3 times as strong
  EXPECT_EQ(GetButtonLabel(ButtonAt(Window("floating_window")->root, "go"))->getString(),
            "loc_slg_map_button_go{N}00:01:30");
  EXPECT_TRUE(Row(1)->At("arrowhead")->isVisible());
  EXPECT_FALSE(Row(0)->Find("arrowhead"));  // the title has none
  Store(1, "idling");                       // the list is painted anew
  EXPECT_TRUE(Row(1)->At("arrowhead")->isVisible());
  const Rect board = Window("floating_window")->root->At("tips_bg")->GetWorldBoundingBox();
  // A touch on the board of the tip itself must not count as a touch outside, which would close
  // it.
  host::TouchPoint({board.x + 5, board.y + 5});
  EXPECT_TRUE(IsOpen("floating_window"));
  Tap("go");
  Settle();
  ASSERT_EQ(Sent().size(), 2u);
  EXPECT_FALSE(Sent()[1].calcDuration);
  EXPECT_EQ(Sent()[1].targetId, 77);
  EXPECT_EQ(Sent()[1].troopId, 1);
  EXPECT_EQ(Sent()[1].monster->count, 1);
  EXPECT_FALSE(IsOpen("floating_window"));
  EXPECT_FALSE(IsOpen("slg_team_list"));
}

TEST_F(TeamListTest, EachGoalHasItsCostItsPowerAndItsOrders) {
  const auto city = Unit("city");
  city->city = MakeRef<SLGCity>();
  const auto boss = Unit("assembleMonster");
  boss->assembleMonster = MakeRef(SLGMonster{.cfgId = 1, .power = 5000});
  const auto throne = Unit("kvkThrone"), capital = Unit("capitalBuilding");
  throne->kvkThrone = MakeRef(SLGBuilding{.occupier = SLGOccupier{.alliId = 3, .power = 400}});
  // The throne has an occupier with an alliance, so his 400 counts. The capital's occupier has
  // none, so npcPower, 700, is shown and not his 1.
  capital->capitalBuilding = MakeRef(SLGBuilding{.occupier = SLGOccupier{.power = 1}, .npcPower = 700});
  const auto box = Unit("box"), rebels = Unit("rebelsBoss");
  box->box = MakeRef(SLGDeposit{.cfgId = 1});
  rebels->rebelsBoss = MakeRef(SLGMonster{.cfgId = 1, .power = 30'000});
  // The power asked of those who join is kept by monster type. The boss is of type 4, so his rally
  // has to carry the 900 and the open flag; the city's rally gets 0 and false.
  SetAssemblePower(4, 900);
  SetAssemblePowerIsOpen(4, true);
  const struct {
    SLGMarchOrder order;
    std::string cost, power;
    bool hasCount = false, hasRally = false;
  } cases[] = {
      {{city, "attack"}, "0", "0"},
      {{city, "rally"}, "0", "0", false, true},
      {{throne, "attack"}, "0", "400"},
      {{capital, "attack"}, "0", "700"},
      {{box, "attack"}, "0", "1"},
      {{rebels, "attack"}, "10", "30,000", true},
      {{boss, "rally", 3}, "15", "5,000", false, true},
      {{Unit("front"), "reinforce"}, "0", "1"},
      {{Unit(""), "join", {}, 8}, "0", "1"}};
  Text("loc_player_ce", "{0}");
  for (const auto& [order, cost, power, hasCount, hasRally] : cases) {
    SCOPED_TRACE(order.unit->type + " " + order.attackType);
    OpenFor(order);
    ASSERT_TRUE(IsOpen("floating_window"));
    EXPECT_EQ(Tip("brawn_label"), cost);
    EXPECT_EQ(Tip("fighting_label2"), power);
    // This is the trial. It already carries the parts of the real order, so they can be checked
    // without tapping "go".
    const SLGMarchRequest sent = Sent().back();
    EXPECT_EQ(sent.monster.has_value(), hasCount);
    EXPECT_EQ(sent.assemble.has_value(), hasRally);
    EXPECT_EQ(sent.joinRally ? sent.joinRally->marchId : 0, order.marchId);
    if (!hasRally) continue;
    // The rally time offered first is 300 seconds.
    EXPECT_EQ(sent.assemble->duration, 300);
    EXPECT_EQ(sent.assemble->rallyCount, order.rallyCount);
    EXPECT_EQ(sent.assemble->power, order.unit == boss ? 900 : 0);
    EXPECT_EQ(sent.assemble->openPower, order.unit == boss);
  }
}

TEST_F(TeamListTest, WithoutEnergyThePlayerIsAsked) {
  // The monster costs 10, so 5 is not enough and "go" has to ask before it sends.
  gSLGData.energyData->value = 5;
  for (const bool buys : {true, false}) {
    Forget();
    OpenFor({.unit = Monster(), .attackType = "attack"});
    Tap("go");
    Settle();
    ASSERT_TRUE(IsOpen("confirm_dialog"));
    EXPECT_EQ(Sent().size(), 1u);
    Tap(buys ? "confirm" : "quxiao");
    Settle();
    EXPECT_EQ(IsOpen("slg_power_buy"), buys);
    // One request is the trial. Confirming opens the purchase and holds the order back; declining
    // sends the march all the same and closes the list.
    EXPECT_EQ(Sent().size(), buys ? 1u : 2u);
    EXPECT_EQ(IsOpen("slg_team_list"), buys);
    Close("slg_power_buy");
  }
}

TEST_F(TeamListTest, AVipAttacksMonstersSeveralTimes) {
  gPlayerData.vipLv = 2;
  Text("loc_slg_monster_vip", "{0}/{1}");
  OpenFor({.unit = Monster(), .attackType = "attack"});
  EXPECT_EQ(Tip("number_label"), "1/3");
  const Ref<Node> knob = ButtonAt(Window("floating_window")->root, "tuodong");
  // One of three attacks puts the knob at a third of the 220.
  EXPECT_NEAR(knob->getPosition().x, 220.0 / 3, 0.01);
  host::TouchDown({100, 100}, knob);
  // Pulls the knob 300 to the right, past the end of its way, so the count has to stop at 3.
  host::TouchMove({400, 100});
  host::TouchUp();
  EXPECT_EQ(Tip("number_label"), "3/3");
  // Three attacks at 10 each, within the 35 energy there is.
  EXPECT_EQ(Tip("brawn_label"), "30");
  Tap("go");
  Settle();
  EXPECT_EQ(Sent().back().monster->count, 3);
}

TEST_F(TeamListTest, ATroopGathersWhatItCanCarry) {
  GameScriptDataCenter.buildings.push_back(
      {.id = 4, .modelId = BUILDING_MODEL_ID_AttackArmy, .level = 1, .armyModelId = 201, .armyCount = 50});
  const auto unit = Unit("resource");
  // 1100 less the 1000 already claimed leaves 100 to gather.
  unit->resource = MakeRef(SLGDeposit{.cfgId = 1, .capacity = 1100, .claimed = 1000});
  server.Reply<SLGMarchRequest>({.duration = 90, .gatherRate = 1});
  OpenFor({.unit = unit, .attackType = "gather"});
  EXPECT_EQ(Tip("collect_label2"), "0/100");
  // Without soldiers the troop can carry nothing, so "go" gives a message, and the tip stays open.
  Tap("go");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_slg_gather_tips"});
  EXPECT_TRUE(IsOpen("floating_window"));
  const struct {
    int soldiers;
    const char *amount, *time;
  } cases[] = {{7, "35/100", "00:00:03"}, {50, "100/100", "00:00:10"}};
  for (const auto& [soldiers, amount, time] : cases) {
    GetSLGTroopById(1)->form->armies[4] = {.bid = 4, .modelId = 201, .count = soldiers};
    TapRow(1);
    EXPECT_EQ(Tip("collect_label2"), amount);
    EXPECT_EQ(Tip("time_label2"), time);
  }
  EXPECT_EQ(Window("floating_window")->root->At("collect_icon")->getSkin(), "iron");
}

TEST_F(TeamListTest, ABadlyWoundedTroopIsHealedAndThenReady) {
  Store(1, "treating", Wound(true, 5));
  OpenFor({.unit = Monster(), .attackType = "attack"});
  EXPECT_TRUE(Sent().empty());  // the tip of the empty troop is open
  EXPECT_EQ(Row(1)->getSkin(), "card_state");
  // A tap on a badly wounded troop leads to the healing and sends no trial.
  TapRow(1);
  EXPECT_TRUE(IsOpen("slg_healing"));
  Close("slg_healing");
  // Longer than the 5 seconds of the treatment: the card has to become ready by itself, and the
  // next tap sends a trial.
  Run(7);
  EXPECT_EQ(Row(1)->getSkin(), "card");
  TapRow(1);
  EXPECT_EQ(Sent().size(), 1u);
}

TEST_F(TeamListTest, TapsOnOtherTroopsSayWhatTheyLack) {
  Store(1, "marching");
  // Troop 2 has an elite army in slot 3 and no hero.
  UpdateOneSLGTroop(
      MakeRef(SLGTroopData{.troopId = 2, .state = "idling", .form = SLGTroopForm{.heroOrElite = {{3, {77, false}}}}}));
  OpenFor({.unit = Monster(), .attackType = "attack"});
  EXPECT_EQ(Row(1)->At("state_anim")->getSkin(), "move");
  TapRow(1);
  EXPECT_FALSE(IsOpen("floating_window"));
  TapRow(3);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_upgradehq_unlock"});
  TapRow(2);  // an elite army alone is no troop
  EXPECT_TRUE(Sent().empty());
  Tap("chuangjian");
  // Closes the tip, while the list and the window for setting up the troop have to stay.
  TapOutside();
  EXPECT_TRUE(IsOpen("slg_team_list"));
  EXPECT_TRUE(IsOpen("slg_team_formation"));
  EXPECT_FALSE(IsOpen("floating_window"));
  // The troop gets its hero while the other window is open. On the way back the list sends the
  // trial for it without another tap.
  Store(2, "idling");
  Window("slg_team_formation")->GoBack();
  Settle();
  ASSERT_EQ(Sent().size(), 1u);
  EXPECT_EQ(Sent()[0].troopId, 2);
  EXPECT_TRUE(IsOpen("floating_window"));
}

TEST_F(TeamListTest, ACardTellsWhatItsTroopDoesThere) {
  OpenFor({.unit = Monster(), .attackType = "attack"});
  const auto troop = MakeRef<SLGTroopData>(*GetSLGTroopById(1));
  // The state garrisoning does not tell what the troop does. The card finds the march by marchId 9
  // and takes "collect" from its action, so troop and march come in one push.
  troop->state = SLGTroopState::garrisoning;
  troop->marchId = 9;
  troop->form->heroOrElite[5] = {.id = 777, .hero = true};
  const auto march = MakeRef<SLGMarchData>();
  march->id = 9;
  march->action = SLGAtkType::gather;
  server.Push(SLGTroopsPush{.troop = {troop}, .march = {march}});
  Settle();
  EXPECT_EQ(Row(1)->At("state_anim")->getSkin(), "collect");
  EXPECT_TRUE(HeroIsInSLGTroop(777));  // and can't be spent
}

TEST_F(TeamListTest, AnEditedTroopGetsItsTipBackFromTheEndOfTheList) {
  Store(2, "idling");
  OpenFor({.unit = Monster(), .attackType = "attack"});
  const auto list = ListIn(Window("slg_team_list")->root->At("right_center/slider"));
  // Makes the list so low that row 2 has no node until it is scrolled to.
  list->setContentSize({80, 60});
  list->ShowRow(2);
  TapRow(2);
  Tap("shezhi");
  Store(2, "idling");  // the list is painted anew, from its top
  // The repaint went back to the top, so row 2 is gone. The return from the other window must find
  // the troop by its number and scroll to it again.
  EXPECT_FALSE(list->GetItem(2));
  Window("slg_team_formation")->GoBack();
  Settle();
  EXPECT_TRUE(IsOpen("floating_window"));
  EXPECT_EQ(Sent().back().troopId, 2);
  EXPECT_TRUE(Row(2)->At("arrowhead")->isVisible());
}

TEST_F(TeamListTest, OnlyTheLastTapOpensATip) {
  Store(2, "idling");
  OpenFor({.unit = Monster(), .attackType = "attack"});
  // Two answers are on their way.
  server.Hold<SLGMarchRequest>();
  const Ref<Node> list = Window("slg_team_list")->root->At("right_center/slider");
  // The clicks are sent directly because TapRow would settle in between, and both trials have to
  // be waiting together.
  for (const int row : {2, 1}) ButtonAt(Row(row), "card")->SendButtonEvent(YXButtonEventClick);
  PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
  server.Release<SLGMarchRequest>();
  Settle();
  // Both answers arrive, but the one for troop 1, tapped last, decides the tip, the arrow and the
  // troop that "go" sends.
  EXPECT_TRUE(Row(1)->At("arrowhead")->isVisible());
  EXPECT_FALSE(Row(2)->At("arrowhead")->isVisible());
  Tap("go");
  Settle();
  EXPECT_EQ(Sent().back().troopId, 1);
}

TEST_F(TeamListTest, ARefusedOrderLeavesTheListOpen) {
  OpenFor({.unit = Monster(), .attackType = "attack"});
  server.Refuse<SLGMarchRequest>();
  Tap("go");
  Settle();
  EXPECT_TRUE(IsOpen("slg_team_list"));
  // The trial is refused as well, so no tip opens; the list stays usable for the accepted try
  // below.
  TapRow(1);
  EXPECT_FALSE(IsOpen("floating_window"));
  server.Reply<SLGMarchRequest>({.duration = 5});
  TapRow(1);
  Tap("go");
  Settle();
  EXPECT_FALSE(IsOpen("slg_team_list"));
}

TEST_F(TeamListTest, ALateAnswerFindsTheListClosed) {
  Open(SLGMarchOrder{.unit = Monster(), .attackType = "attack"});
  // Steps until the trial is out but not yet answered. The limit of 100 lets the test fail, not
  // hang, if nothing is sent.
  for (int i = 0; i < 100 && Sent().empty(); ++i) Step();
  ASSERT_FALSE(Sent().empty());
  Close("slg_team_list");
  Settle();
  EXPECT_FALSE(IsOpen("floating_window"));
}

TEST_F(TeamListTest, TheCardsTellWhatStandsInTheTroop) {
  const auto build = [](std::int64_t id, int model, int state, std::int64_t army = 0) {
    GameScriptDataCenter.buildings.push_back(
        {.id = id, .modelId = model, .level = 1, .state = state, .armyModelId = army, .armyCount = 50});
  };
  // Added out of order to show that the cards go by id: camp 10 holds the hero, 11 is empty and 12
  // is being built.
  build(12, BUILDING_MODEL_ID_MarshalCenter, kBuildingState_Build);
  build(11, BUILDING_MODEL_ID_MarshalCenter, kBuildingState_Normal);
  build(10, BUILDING_MODEL_ID_MarshalCenter, kBuildingState_Normal);
  build(30, BUILDING_MODEL_ID_AttackArmy, kBuildingState_Normal, 201);
  build(31, BUILDING_MODEL_ID_AttackArmy, kBuildingState_Normal, 0);
  Store(1, "treating", Wound(false, 600));
  GetSLGTroopById(1)->form->heroOrElite[5] = {77, false};
  // Army 31 is listed in the form with 8 soldiers, but its building has no army model, so its card
  // has to look empty.
  GetSLGTroopById(1)->form->armies = {
      {30, {.bid = 30, .modelId = 201, .count = 8}}, {31, {.bid = 31, .modelId = 201, .count = 8}}};
  // 96 of the 600 seconds have passed, so 0.16 of the missing half is healed: 0.5 + 0.5 * 0.16 =
  // 0.58, the 58% below.
  host::clocks.serverTime += 96'000;
  const auto skins = [this](const std::string& row) {
    std::string text;
    for (const char number : {'1', '2', '3', '4', '5'}) {
      text += Window("floating_window")->root->At(row + "_anim" + number)->getSkin() + " ";
    }
    return text;
  };
  OpenFor({.unit = Monster(), .attackType = "attack"});
  // Here "unlocked" means open and empty. The fourth camp may be built at base level 10, and the
  // fifth needs 20.
  EXPECT_EQ(skins("hero"), "card unlocked build build lock ");
  EXPECT_EQ(Tip("hero_anim1/head_anim/number_label"), "58%");
  EXPECT_NEAR(Window("floating_window")->root->At("hero_anim1/head_anim/progress_bar")->getContentSize().width, 26.7,
              0.1);
  EXPECT_EQ(skins("army"), "lock ordinary unlocked build lock ");  // the elite camp comes on the seventh day
  EXPECT_EQ(Tip("army_anim2/number_label"), "8");
  gPlayerData.zoneDay = 7;
  TapRow(1);
  EXPECT_EQ(skins("army"), "build ordinary unlocked build lock ");
  // With the day set back, a built elite camp must still be shown: the day limits building it, not
  // using it.
  gPlayerData.zoneDay = 0;
  build(40, BUILDING_MODEL_ID_ELITE_ARMY, kBuildingState_Normal);
  TapRow(1);
  EXPECT_EQ(skins("army"), "ordinary ordinary unlocked build lock ");
  // A population of 40 holds three elite soldiers at 12 each.
  EXPECT_EQ(Tip("army_anim1/number_label"), "3");
  // Cards that are filled leave the troop alone; the empty one after them opens the window where
  // it can be filled.
  for (const auto& [type, id] : {std::pair("hero", "1"), {"army", "1"}, {"army", "2"}}) Tap(type, id);
  EXPECT_FALSE(IsOpen("slg_team_formation"));
  Tap("army", "3");
  EXPECT_TRUE(IsOpen("slg_team_formation"));
}

}  // namespace
