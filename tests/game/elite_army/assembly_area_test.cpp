// The windows of an assembly area: which soldiers stand there, how many train, and how many march.
#include "game/building/building_messages.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/elite_army/windows/window_511_assembly_area_army_list.h"
#include "game/elite_army/windows/window_515_assembly_area_change_army_new2.h"
#include "game/expedition/data_expedition.h"
#include "game/guide/focus.h"
#include "game/heroes/camp_messages.h"
#include "game/heroes/data_embattle.h"
#include "game/player/data_player.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "host/commands.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/deed.h"
#include "host/place.h"
#include "host/platform.h"
#include "host/ui/focus_layer.h"
#include "tests/fixture.h"

namespace {

using namespace EVENT_TYPE;

// Both soldiers carry unlock_level 1 in the tables below, so either can be trained from the start,
// and their different sizes, 2 and 3 people, make a change of type alter the head count.
constexpr std::int64_t kArea = 5, kGroup = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;
constexpr std::int64_t kRifles = 301, kGunners = 302;

// Sets up small game tables, a player and one assembly area, then drives the windows by taps and
// drags. The constructor fills the tables and the server's player; a test calls Enter to put
// troops into the area and log in, acts through Tap, TapCard or Drag, and reads back labels,
// Area() and the requests the server received. Gold, guide mode and the expedition's form live in
// globals, which the tests change directly after Enter.
class AssemblyAreaTest : public GameTest {
 protected:
  AssemblyAreaTest() {
    // Rows 305 to 307 exist to be left out of the list: 305 leads to a negative sequence, 306 to
    // an elite row, and 307 has another soldier_type. A further row that passes these tests would
    // shift the card indexes used with TapCard.
    Config("ct_country_model",
           "id,type,soldier_type,usa_data_id,usa_army_country_id\n"
           "101,2,,10101,\n103,2,,10301,\n301,1,1,30101,31\n302,1,1,30201,32\n303,1,1,30301,33\n304,1,1,30401,34\n"
           "305,1,1,30501,31\n306,1,1,30601,31\n307,1,2,30701,31\n");
    // A soldier takes up his size in people, and divisions drop the rest. In row 10301 a single
    // order is bound by 100, the whole area by 150, and an expedition counts with 120. For rifles
    // of size 2 that makes 50, 75 and 60; for gunners of size 3 an order is 33 and an expedition
    // 40.
    Config("ct_new_buildings",
           "id,namekey,population,train_population,max_population,slg_population\n"
           "10101,,,,,\n10301,area,120,100,150,40\n10302,area,3000000,,,\n");
    // Cards follow the sequence column, so gunners (1) stand before rifles (2). The size of 200 in
    // row 30401 exceeds all three populations of row 10301, which yields a card with 0X.
    Config("ct_new_army",
           "id,sequence,is_elite,unlock_level,cost_train_res,size,train_time,atk,gather_burden\n"
           "30101,2,0,1,\"1,10\",2,10,3,1.5\n30201,1,0,1,\"0,1,25\",3,20,4,2\n30301,3,0,10,\"1,90\",3,60,5,3\n"
           "30401,4,0,1,\"1,90\",200,60,5,3\n30501,-1,0,1,,1,1,1,1\n30601,6,1,1,,1,1,1,1\n30701,7,0,1,,1,1,1,1\n");
    Config("ct_new_army_country", "id,namekey,model_icon,icon\n31,rifles,r,ri\n32,gunners,g,gi\n33,t,t,t\n34,s,s,s\n");
    Config("ct_info", "id,column\n11,atk\n28,size\n29,train_time\n");
    Config("ct_battle_config", "id,value\n222,100\n223,100\n224,100\n225,100\n");
    Text("loc_hero_level", "Lv. {0}");
    Text("loc_plevel_need_01", "needs {0}");
    Text("loc_plevel_need_04", "first {0}");
    Text("loc_train_all_info", "costs {0}");
    server.player = {.id = 1, .nation = 1, .gold = 1000, .diamond = 500};
    server.player.maxGold = 5000;
    server.buildings = {{.id = 1, .modelId = 101, .level = 9, .state = 0}};
    // Halves the price of gunners: 33 of them at 25 gold come to 412.5, shown as 412. Rifles have
    // no entry here and cost their full 10.
    DataLibrary.soldierSaleValues[kGunners] = 0.5;
  }

  // Builds a new record each time, so an order left over from an earlier case is gone after the
  // call. The count includes those outside: 50 with 20 out leaves 30 at home.
  static void House(std::int64_t army, int count, int out = 0) {
    TRBBuilding area{.id = kArea, .modelId = kGroup, .level = 1, .state = 0};
    area.armyModelId = army;
    area.armyCount = count;
    area.outArmyCount = out;
    SaveBuilding(area);
  }
  // Forget comes last, so that messages and events counted by a test are those after the login.
  void Enter(std::int64_t army, int count, int out = 0) {
    House(army, count, out);
    Login();
    Forget();
  }
  // Gives a reference into the live data, so tests can both read and alter the area through it.
  // The result of the search is not checked: House or Enter must have run before.
  static TRBBuilding& Area() { return *std::ranges::find(GameScriptDataCenter.buildings, kArea, &TRBBuilding::id); }
  // The plain way to open a window, without isResetArmy or isSupplementArmy. Tests of those modes
  // copy this and set the flag.
  static AssemblyAreaParam Param() { return {.buildId = kArea, .buildGroupID = kGroup, .buildLevel = 1}; }

  // The cards of the list as lines.
  std::vector<std::string> Cards() const {
    // A card becomes its skin followed by the labels that hold text, joined by bars. Empty labels
    // leave no gap, so a locked card shows its hint where a free one shows gold and time.
    const auto list = ListIn(Window("assembly_area_army_list")->root->At("slider"));
    std::vector<std::string> cards;
    for (int i = 0; i < list->GetRowCount(); ++i) {
      const Ref<Node> card = list->ShowRow(i)->At("item_anim");
      std::string text = card->getSkin();
      for (const char* label : {"name_label", "number_label", "up_level_tip", "gold_label", "time_label"}) {
        if (!card->At(label)->getString().empty()) text += "|" + card->At(label)->getString();
      }
      cards.push_back(text);
    }
    return cards;
  }
  void TapCard(int index, const char* button = "item_button") {
    Tap(ListIn(Window("assembly_area_army_list")->root->At("slider"))->ShowRow(index)->At(button));
  }
  // Both x values are in the coordinates of the knob's parent, and the caller must name the place
  // where the knob stands now. Just the start is converted to the screen; the distance is added as
  // it is, which holds as long as the parent is not scaled.
  void Drag(WindowKey window, double from, double to) {
    const Ref<Node> knob = Window(window)->root->At("slider_anim");
    const Point start = knob->getParent()->convertToWorldSpace({from, knob->getPosition().y});
    host::Drag(start, {start.x + to - from, start.y});
  }
};

using Lines = std::vector<std::string>;

TEST_F(AssemblyAreaTest, ANewTroopTypeTakesTheRoomOfTheOldOne) {
  Enter(kRifles, 25);
  event_soldier_info area;  // the city's own menu may open it with a command
  area.buildId = kArea;
  area.buildGroupID = kGroup;
  area.buildLevel = 1;
  OpenWindow(WindowKey("assembly_area_change_army").id, area);
  Tap("genghuan");
  EXPECT_EQ(Window("assembly_area_army_list")->root->At("title")->getSkin(), "big_res_btn");
  // The 25 rifles take up 50 people, and that room is what a new type gets: 50 / 3 = 16 gunners,
  // 50 / 200 = 0 of the last. The price is 16 × 25 × 0.5 = 200. The time is 16 × 20 = 320 seconds
  // less the 250 of the rifles, which leaves 70.
  EXPECT_EQ(Cards(), (Lines{"pingshi|Lv. 1 gunners|16X|200|00:01:10", "huise|Lv. 1 rifles|25X|loc_currenttroops",
                            "huise|Lv. 1 t|16X|needs 10", "upgrade|Lv. 1 s|0X|loc_population_not_enough"}));
  // Each refused card gives its own reason, in the order of the taps: already the current troop,
  // level too low, no room for even one.
  for (int i = 1; i < 4; ++i) TapCard(i);
  // During the guide the same locked card stays silent, which is why three messages are expected
  // after four taps.
  DataPlayer.inGuide = true;
  TapCard(2);
  DataPlayer.inGuide = false;
  EXPECT_EQ(Messages(), (Lines{"loc_plevel_need_05", "first 10", "loc_plevel_need_02"}));
  TapCard(0, "info_button");
  EXPECT_TRUE(IsOpen("assembly_area_army_info"));
  Tap("fanhui");
  Forget();
  Area().armyCount = 1;  // two people, and a gunner takes the room of three
  TapCard(0);
  EXPECT_EQ(Messages(), Lines{"loc_plevel_need_02"});
  Area().armyCount = 25;
  TapCard(0);
  // A successful order closes the list and also the window it was opened from.
  EXPECT_FALSE(IsOpen("assembly_area_army_list"));
  EXPECT_FALSE(IsOpen("assembly_area_change_army"));
  EXPECT_EQ(Area().armyModelId, kGunners);
  EXPECT_EQ(Area().trainingArmyCount, 16);
  EXPECT_EQ(DataPlayer.gold, 800);
}

TEST_F(AssemblyAreaTest, AnAreaMayHoldMillions) {
  Enter(kRifles, 0);
  // Level 2 reads row 10302, whose 3000000 people divided by a rifle's 2 give the result. The
  // count has to survive values far beyond those of the other tests.
  EXPECT_EQ(GetBarrackRoom(GetAssemblyArea(kArea, 2), kRifles), 1'500'000);
}

TEST_F(AssemblyAreaTest, GoldThatLacksIsCoveredFirst) {
  Enter(0, 0);
  DataPlayer.gold = 300;
  const auto list = ListIn(Open("assembly_area_army_list", Param())->root->At("slider"));
  // An empty area has no old troop to set the room, so the bound of one order applies: 100 / 3 =
  // 33.
  EXPECT_EQ(Cards()[0], "pingshi|Lv. 1 gunners|33X|412|00:11:00");
  // The label must not stay plain white, since 300 gold do not cover 412.
  EXPECT_NE(list->ShowRow(0)->At("item_anim/gold_label")->getTextColor(), 0xffffffffu);
  TapCard(0);
  EXPECT_TRUE(IsOpen("assembly_area_army_list"));
  ASSERT_TRUE(IsOpen("resource_not_enough"));
  // Stands in for the answer of the resource window. The event names area, soldier and number
  // itself, and the list then places the order and closes.
  event_soldier_message_back paid;
  paid.SetOperationId(e_event_soldier_message_back_use_diamond_to_train);
  paid.SetbuildingId(kArea);
  paid.SetsoldierModelId(kGunners);
  paid.SettrainNum(33);
  PostEvent(paid.Make());
  EXPECT_EQ(Area().trainingArmyCount, 33);
  EXPECT_FALSE(IsOpen("assembly_area_army_list"));
}

TEST_F(AssemblyAreaTest, AChoiceForTheExpeditionTrainsNobody) {
  Enter(kRifles, 10);
  AssemblyAreaParam param = Param();
  param.isResetArmy = true;
  // Bans the very troop that stands in the area, so its card shows the ban instead of the
  // current-troops hint.
  param.armyLimitList = {kRifles};
  gExpeditionData.formData.soldier.soldier.clear();
  Open("assembly_area_army_list", param);
  // The room is now the 120 of the population column, whatever the area holds: 40 gunners or 60
  // rifles. The last card has a price of 0 instead of the refusal seen when training.
  EXPECT_EQ(Cards(),
            (Lines{"expedition|Lv. 1 gunners|40X|500|00:16:40", "huise|Lv. 1 rifles|60X|loc_expedition_limt_ban_battle",
                   "huise|Lv. 1 t|40X|needs 10", "expedition|Lv. 1 s|0X|0|00:00:00"}));
  TapCard(1);
  TapCard(2);
  EXPECT_TRUE(IsOpen("assembly_area_army_list"));
  // In this mode banned and locked cards ignore a tap without a word.
  EXPECT_TRUE(Messages().empty());
  TapCard(0);
  EXPECT_FALSE(IsOpen("assembly_area_army_list"));
  const BarrackTroopRecord& chosen = gExpeditionData.formData.soldier.soldier.at(kArea);
  EXPECT_EQ(chosen.modelId, kGunners);
  EXPECT_EQ(chosen.count, 40);
  // The choice went into the expedition's form alone; the area keeps its rifles.
  EXPECT_EQ(Area().armyModelId, kRifles);
  EXPECT_EQ(CountPosted(e_event_type_expedition_elite_formaiton_refresh), 1);
  param.armyLimitList.clear();
  Open("assembly_area_army_list", param);
  EXPECT_EQ(Cards()[0], "huise|Lv. 1 gunners|40X|loc_currenttroops");
  // 60 rifles cost 600, and 10 gunners at half price 125, which leaves 475.
  EXPECT_EQ(Cards()[1], "expedition|Lv. 1 rifles|60X|475|00:12:30");  // less what the ten at home would cost as gunners
}

TEST_F(AssemblyAreaTest, TheTutorialWaitsForTheSoldierItPointsAt) {
  Enter(0, 0);
  // The index in the event counts from 1: the card that answers to 1 below is row 0.
  const auto point = [](int index) {
    event_trigger_action_focus_soldier_in_soldier_list focus;
    focus.m_soldierIndex = index;
    PostEvent(focus.Make());
  };
  Open("assembly_area_army_list", Param());
  // The event that tells the tutorial of the list is expected within a second of opening, so time
  // has to pass before it is counted.
  Run(1);
  EXPECT_EQ(CountPosted(e_event_trigger_event_enter_soldier_train_list), 1);
  // Four cards are listed, so there is no ninth to point at and no focus is set.
  point(9);
  EXPECT_EQ(CountPosted(event_trigger_layer_focus_button::kEvent), 0);
  point(1);
  for (const char* type : {"fanhui", "guanbi"}) Tap(type);
  TapCard(0, "info_button");
  TapOutside();
  // A message without an operation must not close the list either.
  PostEvent(e_event_soldier_message_back);
  EXPECT_TRUE(IsOpen("assembly_area_army_list"));
  EXPECT_FALSE(IsOpen("assembly_area_army_info"));
  DataPlayer.gold = 300;
  TapCard(0);
  Tap("zuanshi");
  EXPECT_EQ(Area().trainingArmyCount, 33);
  // While the tutorial points at a card, paying with diamonds places the order but leaves the list
  // open. It takes one more tap on that card to close it and to release the focus.
  EXPECT_TRUE(IsOpen("assembly_area_army_list"));
  TapCard(0);
  EXPECT_FALSE(IsOpen("assembly_area_army_list"));
  EXPECT_TRUE(Messages().empty());
  EXPECT_FALSE(RefCast<FocusLayer>(Window(FocusLayer::kWindowId))->getFocusButtonNode());
}

TEST_F(AssemblyAreaTest, AllAreasAreFilledAtOnce) {
  Enter(kRifles, 10);  // 50 more fit
  DataPlayer.gold = 500;
  Open("playerInfo_embattle");
  Tap("buchong");
  const auto window = Window("assembly_area_army_supply");
  EXPECT_EQ(LabelOf(window, "consume_label"), "costs 500");
  EXPECT_EQ(LabelOf(window, "confirm_btn/btn_label"), "loc_train_all_res_enough");
  EXPECT_EQ(window->root->At("slider")->getChildren()[0]->getPosition().x, 100);
  DataPlayer.gold = 400;
  Tap("jinbi");
  EXPECT_TRUE(IsOpen("resource_not_enough"));
  // Nothing may be ordered before the gold is there. The supply window stays open beneath, because
  // it is the one that carries on afterwards.
  EXPECT_EQ(Area().trainingArmyCount.value_or(0), 0);
  Close("resource_not_enough");
  EXPECT_TRUE(IsOpen("assembly_area_army_supply"));
  DataPlayer.gold = 500;
  // This event resumes the interrupted order. By now the gold is back at 500, which the 50 rifles
  // use up entirely.
  PostEvent(e_event_type_use_item_continue_onekey_supply_soldier);
  EXPECT_FALSE(IsOpen("assembly_area_army_supply"));
  EXPECT_EQ(Area().trainingArmyCount, 50);
  EXPECT_EQ(DataPlayer.gold, 0);
  Forget();
  // The one area is training, so neither filling nor the list of areas has anything to offer, and
  // both buttons say so.
  for (const char* button : {"buchong", "xunlian"}) Tap(button);
  EXPECT_EQ(Messages(), (Lines{"loc_troops_training", "loc_troops_training"}));
}

TEST_F(AssemblyAreaTest, DiamondsBuyTheGoldThatLacks) {
  // The first three windows order 50 rifles for 500 gold. The list orders gunners instead: the 10
  // rifles leave room for 20 / 3 = 6, at a price of 75. With 20 gold each order falls short.
  const struct {
    int window;
    const char* button;
    int training;
  } cases[] = {{513, "jinbi", 50}, {510, "buchong", 50}, {514, "buchong", 50}, {511, "", 6}};
  Enter(kRifles, 10);
  for (const auto& [window, button, training] : cases) {
    SCOPED_TRACE(window);
    DataPlayer.gold = 20;
    Open(window, Param());
    if (window == 511) {
      TapCard(0);
    } else {
      Tap(button);
    }
    EXPECT_TRUE(IsOpen(window));
    ASSERT_TRUE(IsOpen("resource_not_enough"));
    Tap("zuanshi");
    EXPECT_FALSE(IsOpen("resource_not_enough"));
    EXPECT_FALSE(IsOpen(window));
    EXPECT_EQ(Area().trainingArmyCount, training);
    // The 20 gold at hand are spent as well; diamonds pay for the difference.
    EXPECT_EQ(DataPlayer.gold, 0);
    // Puts the area back to 10 rifles with no order, or the next window would find it training.
    House(kRifles, 10);
  }
}

TEST_F(AssemblyAreaTest, OnceAnOrderIsAnsweredNoMoreDiamondsAreTakenThanTheWindowTells) {
  Text("loc_train_all_diamond_enough", "{1} diamonds");
  Enter(kRifles, 10);
  // With an order for the area still unanswered, the window leaves that area out and therefore
  // asks for 0 diamonds.
  const auto order = host::DeedsUnderWay::Begin(host::ListDeeds(host::Deed("order in the city", kArea)));
  const auto window = Open("assembly_area_army_supply");
  EXPECT_EQ(LabelOf(window, "diamond_btn/btn_label"), "0 diamonds");
  order->End();
  DataBuilding.trainSoldier(kArea, kRifles);
  // The price has changed since the window showed it. This first tap takes nothing and brings the
  // label up to date; the second one pays the 9 now shown.
  Tap("zuanshi");
  EXPECT_EQ(DataPlayer.diamond, 500);
  EXPECT_EQ(LabelOf(window, "diamond_btn/btn_label"), "9 diamonds");
  Tap("zuanshi");
  EXPECT_EQ(DataPlayer.diamond, 491);
}

TEST_F(AssemblyAreaTest, DiamondsFillAndFinish) {
  const struct {
    int event;  // 0: the button
    int count, training;
  } cases[] = {{0, 60, 0}, {e_event_type_use_diamond_continue_onekey_supply_soldier, 10, 50}};
  Enter(kRifles, 10);
  for (const auto& [event, count, training] : cases) {
    House(kRifles, 10);
    DataPlayer.gold = 0;
    Open("assembly_area_army_supply");
    if (event == 0) {
      Tap("zuanshi");
    } else {
      PostEvent(event);
    }
    EXPECT_FALSE(IsOpen("assembly_area_army_supply"));
    EXPECT_EQ(Area().armyCount, count);
    EXPECT_EQ(Area().trainingArmyCount.value_or(0), training);
  }
}

TEST_F(AssemblyAreaTest, TheWayToAnAreaLeadsThroughTheCity) {
  Enter(kRifles, 10);
  // The start in the world map covers the harder way, where the scene has to change before the
  // building can be selected.
  for (const int scene : {SCENE_TYPE::SCENE_MAIN_CITY, SCENE_TYPE::SCENE_WORLD_MAP}) {
    EnterScene(scene);
    Settle();
    Open("playerInfo_embattle");
    Tap("xunlian");
    const auto window = Window("assembly_area_train_list");
    const Ref<Node> row = ListIn(window->root->At("slider"))->ShowRow(0);
    EXPECT_EQ(row->At("name_label")->getString(), "loc_staging_area1");
    EXPECT_EQ(row->At("army_anim/unhicon")->getTextureName(), "ri.png");
    Tap(row->At("confirm_anim/queren_button"));
    EXPECT_FALSE(IsOpen("assembly_area_train_list"));
    EXPECT_FALSE(IsOpen("playerInfo_embattle"));
    Settle();
    // The selection is read from the scene that is current after the change, and is given a moment
    // to be made.
    Run(0.1);
    const auto game = SceneManager.GetCurScene()->GetGame();
    EXPECT_EQ(game->GetObjectByObjID(game->selected)->GetBuildingId(), kArea);
  }
}

TEST_F(AssemblyAreaTest, TheSliderSaysHowManyTrain) {
  Enter(kRifles, 55);
  const auto window = Open("assembly_area_change_army_new", Param());
  const auto shown = [&] {
    return LabelOf(window, "number_label") + " " + LabelOf(window, "time_label") + " " + LabelOf(window, "gold_label");
  };
  EXPECT_EQ(window->root->getSkin(), "skin1");
  // 150 / 2 = 75 rifles less the 55 present leaves 20, which is below the 50 of one order. The
  // slider starts at the most that can be trained.
  EXPECT_EQ(shown(), "20 00:03:20 200");  // 75 have room
  // The track is 140 wide, so 70 stands for half of the 20.
  Drag("assembly_area_change_army_new", 140, 70);
  EXPECT_EQ(shown(), "10 00:01:40 100");
  // Far past the left end the number stops at 1, since an order for nobody makes no sense here.
  // The minus button below stops there too.
  Drag("assembly_area_change_army_new", 70, -300);
  EXPECT_EQ(shown(), "1 00:00:10 10");
  Tap("jian");
  Tap("jia");
  EXPECT_EQ(shown(), "2 00:00:20 20");
  DataPlayer.inGuide = true;
  // Two of 20 puts the knob at 14. In the guide it cannot be dragged, and the plus button jumps to
  // the full number instead of adding one.
  Drag("assembly_area_change_army_new", 14, 50);
  EXPECT_EQ(LabelOf(window, "number_label"), "2");
  Tap("jia");
  EXPECT_EQ(LabelOf(window, "number_label"), "20");
  DataPlayer.inGuide = false;
  Tap("buchong");
  EXPECT_FALSE(IsOpen("assembly_area_change_army_new"));
  EXPECT_EQ(Area().trainingArmyCount, 20);

  const auto training = Open("assembly_area_change_army_new", Param());
  EXPECT_EQ(training->root->getSkin(), "skin3");
  EXPECT_EQ(LabelOf(training, "desc_label"), "loc_assembly_area_desc320");
  // Twenty rifles at 10 seconds each take 200 seconds, so half the time is left.
  Run(100);
  EXPECT_EQ(LabelOf(training, "time_label"), "00:01:40");
  Tap("buchong");
  EXPECT_TRUE(IsOpen("item_speedup"));
  Close("item_speedup");
  // It ends earlier than it was to: the window goes on with what the area can do now.
  Area().trainingArmyCount = 0;
  Area().armyCount = 60;
  Step();
  EXPECT_EQ(training->root->getSkin(), "skin1");
  EXPECT_EQ(LabelOf(training, "number_label"), "15");
  Area().armyCount = 75;
  Tap("buchong");
  EXPECT_EQ(Messages(), Lines{"loc_assembly_area_tips_full"});

  Area().trainingArmyCount = 5;
  // An order whose end has already passed leaves the window nothing to count down, and it does not
  // stay open.
  Area().completeTime = host::clocks.serverTime - 1;
  Close("assembly_area_change_army_new");
  Open("assembly_area_change_army_new", Param());
  EXPECT_FALSE(IsOpen("assembly_area_change_army_new"));
}

TEST_F(AssemblyAreaTest, TheServerHearsOfAChangeFirst) {
  Enter(kRifles, 10);
  // The change waits for the server's consent: after a refusal the window stays as it was.
  server.Refuse<TrainingSpeedupRequest>();
  Open("assembly_area_change_army_new", Param());
  Tap("genghuan");
  Settle();
  EXPECT_TRUE(IsOpen("assembly_area_change_army_new"));
  server.Reply<TrainingSpeedupRequest>({});
  Tap("genghuan");
  // The window is closed while the answer is on its way. The late answer must not bring up the
  // list for a window that is gone.
  Close("assembly_area_change_army_new");
  Settle();
  EXPECT_FALSE(IsOpen("assembly_area_army_list"));
  Open("assembly_area_change_army_new", Param());
  Tap("genghuan");
  {
    // Another window opened by the player's tap has the same effect: the answer arrives, but the
    // list does not push itself in front.
    const host::TapScope tap;
    Open("custom_rule");
  }
  Settle();
  EXPECT_TRUE(IsOpen("assembly_area_change_army_new"));
  EXPECT_FALSE(IsOpen("assembly_area_army_list"));
  Close("custom_rule");
  Tap("genghuan");
  Settle();
  EXPECT_TRUE(IsOpen("assembly_area_army_list"));
  EXPECT_FALSE(IsOpen("assembly_area_change_army_new"));
  // One request for each tap on the button: refused, closed, covered and carried out.
  ASSERT_EQ(server.Sent<TrainingSpeedupRequest>().size(), 4u);
  EXPECT_EQ(server.Sent<TrainingSpeedupRequest>()[0].id, kArea);
  EXPECT_EQ(server.Sent<TrainingSpeedupRequest>()[0].optType, 11);
}

TEST_F(AssemblyAreaTest, TheLineUpTakesThoseAtHome) {
  // Fifty soldiers with 20 outside leave 30 for the line-up.
  Enter(kRifles, 50, 20);
  gPlayerData.dispatchTroops = {{kArea, 40}};
  // Sends the requested number back, so the value stored at the end is the one chosen in the
  // window.
  server.On<AttackBarracksRequest>([](const AttackBarracksRequest& request) {
    return AttackBarracksReply{{{request.bid, request.armyCount}}};
  });
  AssemblyAreaParam param = Param();
  param.isSupplementArmy = true;
  const auto window = Open("assembly_area_change_army_new", param);
  Run(1);
  EXPECT_EQ(CountPosted(e_event_trigger_event_enter_supply_army_ui), 1);
  EXPECT_EQ(window->root->getSkin(), "skin2");
  EXPECT_EQ(LabelOf(window, "number_label"), "40");  // since then some have left
  // 40 of 30 would overrun the track; the bar is held to its 140.
  EXPECT_EQ(window->root->At("exp_progress")->getContentSize().width, 140);
  // The plus button brings the outdated 40 down to the 30 who are there.
  Tap("jia");
  EXPECT_EQ(LabelOf(window, "number_label"), "30");
  Drag("assembly_area_change_army_new", 140, -20);
  // Unlike a training order, a line-up may be emptied, so the slider reaches 0.
  EXPECT_EQ(LabelOf(window, "number_label"), "0");
  Tap("buchong");
  Settle();
  EXPECT_FALSE(IsOpen("assembly_area_change_army_new"));
  EXPECT_EQ(gPlayerData.dispatchTroops.at(kArea), 0);
  EXPECT_EQ(CountPosted(e_event_trigger_event_close_supply_army_ui), 1);
  Open("playerInfo_embattle");
  Open("assembly_area_change_army_new", param);
  Tap("genghuan");
  // Changing the troop from here also closes the line-up window beneath, and the tutorial hears of
  // the closing as it does after a confirmation.
  EXPECT_FALSE(IsOpen("playerInfo_embattle"));
  EXPECT_EQ(CountPosted(e_event_trigger_event_close_supply_army_ui), 2);
}

TEST_F(AssemblyAreaTest, TheSliderDropsThoseWhoHaveLeft) {
  // All fifty are outside, so the slider has a maximum of 0 and its share must not be worked out
  // by dividing by it.
  Enter(kRifles, 50, 50);
  gPlayerData.dispatchTroops = {{kArea, 40}};
  AssemblyAreaParam param = Param();
  param.isSupplementArmy = true;
  const AssemblyAreaSLGArmyParam marching{
      .buildId = kArea, .buildLevel = 1, .armyModelId = kRifles, .modelId = kGroup, .armyNum = 3, .curSelectTab = 2};
  for (const int id : {514, 515}) {
    const auto window = id == 514 ? Open(id, param) : Open(id, marching);
    EXPECT_EQ(window->root->At("exp_progress")->getContentSize().width, 140);
    Drag(id, 140, 100);
    EXPECT_EQ(LabelOf(window, "number_label"), "0");
    // The bar starts full from the outdated numbers, 40 and 3, and falls to nothing with the first
    // drag.
    EXPECT_EQ(window->root->At("exp_progress")->getContentSize().width, 0);
    WindowManager.CloseWindow(id);
  }
}

TEST_F(AssemblyAreaTest, TheGuideLeadsToAButton) {
  Enter(kRifles, 10);
  DataPlayer.inGuide = true;
  const auto window = Open("assembly_area_change_army_new", Param());
  // From here the window ignores closing, the minus button and taps outside; the button pointed at
  // still works.
  PostEvent(e_event_trigger_action_focus_supply_army_add_button);
  Tap("guanbi");
  Tap("jian");
  TapOutside();
  EXPECT_TRUE(IsOpen("assembly_area_change_army_new"));
  EXPECT_EQ(LabelOf(window, "number_label"), "50");
  Tap("jia");
  EXPECT_EQ(CountPosted(e_event_trigger_event_click_supply_army_ui_add_button), 1);
  PostEvent(e_event_trigger_action_focus_supply_army_supply_button);
  Tap("buchong");
  EXPECT_FALSE(IsOpen("assembly_area_change_army_new"));
  EXPECT_EQ(Area().trainingArmyCount, 50);
  Open("assembly_area_change_army_new", Param());
  PostEvent(e_event_trigger_action_focus_supply_army_add_button);
  // Moving the focus to a node outside the window lifts the lock, so closing works again.
  FocusOneButton2(Node::create());  // it goes on elsewhere
  Tap("guanbi");
  EXPECT_FALSE(IsOpen("assembly_area_change_army_new"));
}

TEST_F(AssemblyAreaTest, TheOlderWindowFillsTheFreeSpace) {
  Enter(kRifles, 10);
  const auto window = Open("assembly_area_change_army", Param());
  const auto shown = [&] {
    return window->root->getSkin() + " " + LabelOf(window, "curren_army_icon_anim/number_label") + " " +
           LabelOf(window, "recruit_army_icon_anim/number_label") + " " + LabelOf(window, "time_label");
  };
  EXPECT_EQ(shown(), "replenish X10 X50 00:08:20");
  EXPECT_EQ(LabelOf(window, "gold_label"), "500");
  Tap("buchong");
  EXPECT_FALSE(IsOpen("assembly_area_change_army"));
  const auto training = Open("assembly_area_change_army", Param());
  Run(95);
  // In 95 seconds nine rifles are finished at 10 seconds each, and 50 - 9 = 41 remain.
  EXPECT_EQ(LabelOf(training, "recruit_army_icon_anim/number_label"), "X41");
  // Together 505 seconds have passed, more than the 500 of the order. The window turns to the
  // plain view by itself and counts 10 + 50.
  Run(410);
  EXPECT_EQ(training->root->getSkin(), "curren");
  EXPECT_EQ(LabelOf(training, "curren_army_icon_anim/number_label"), "X60");
  EXPECT_FALSE(training->root->At("recruit_army_icon_anim")->isVisible());
}

TEST_F(AssemblyAreaTest, ATroopOfTheMapsTakesItsSoldiersWithTheAnswer) {
  // With 45 of 50 outside, 5 are left to join the troop.
  Enter(kRifles, 50, 45);
  const auto store = [](int count) {
    SLGTroopForm form{.armies = {{kArea, {.bid = kArea, .modelId = kRifles, .count = count}}}};
    UpdateOneSLGTroop(MakeRef(SLGTroopData{.troopId = 2, .state = "idling", .form = form}));
  };
  const auto count = [] { return GetSLGTroopById(2)->form->armies.at(kArea).count; };
  store(3);
  const AssemblyAreaSLGArmyParam param{
      .buildId = kArea, .buildLevel = 1, .armyModelId = kRifles, .modelId = kGroup, .armyNum = 3, .curSelectTab = 2};
  const auto window = Open(param);
  const Ref<Node> load = window->root->At("res_anim3");
  EXPECT_EQ(load->getSkin(), "collect");
  // Three rifles carry 1.5 each. The bar shows the share of the 5 available, 3 / 5 = 0.6 of its
  // 92.
  EXPECT_EQ(load->At("number_label")->getString(), "4.5");
  EXPECT_EQ(load->At("progress_bar")->getContentSize().width, 92 * 0.6);
  for (int i = 0; i < 4; ++i) Tap("jia");
  EXPECT_EQ(LabelOf(window, "number_label"), "5");  // the others are outside
  Drag("assembly_area_change_army_new2", 140, -100);
  // The drag ends at 1 here, while the minus button goes on to 0 and so takes the soldiers out of
  // the troop.
  EXPECT_EQ(LabelOf(window, "number_label"), "1");
  Tap("jian");
  EXPECT_EQ(LabelOf(window, "number_label"), "0");
  EXPECT_EQ(load->At("progress_bar")->getContentSize().width, 0);
  // The stored troop may change only with the answer: a refusal leaves 3 in it and the window
  // open.
  server.Refuse<SLGCreateTeamRequest>();
  Tap("queren");
  Settle();
  EXPECT_TRUE(IsOpen("assembly_area_change_army_new2"));
  EXPECT_EQ(count(), 3);
  // Returns the form of the request as the new troop, which shows that the 0 chosen in the window
  // was really sent.
  server.On<SLGCreateTeamRequest>([](const SLGCreateTeamRequest& request) {
    return SLGTroopReply{MakeRef(SLGTroopData{.troopId = request.troopId, .state = "idling", .form = request.form})};
  });
  Tap("queren");
  Settle();
  EXPECT_FALSE(IsOpen("assembly_area_change_army_new2"));
  EXPECT_EQ(count(), 0);
}

}  // namespace
