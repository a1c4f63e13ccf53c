/*
 * Checks the menu over a selected building: which operations it offers, how it looks and where it
 * stands, and what its buttons set off. Offer asks for the list of operations directly, while
 * host::Select brings up the window, so the choice and the buttons are tested apart. Build saves a
 * building, Record gives access to the stored one, and Heard collects the operations reported to
 * the host from the posted events. Those events pile up until Forget, which therefore comes before
 * a tap whose effects are compared as a whole.
 */
#include <algorithm>

#include "game/building/building_messages.h"
#include "game/building/building_operations.h"
#include "game/building/speedup_advert.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/corps/corps_messages.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/heroes/data_hero.h"
#include "game/player/resources.h"
#include "game/shop/data_shop.h"
#include "game/shop/shop_messages.h"
#include "host/city_orders.h"
#include "host/clock.h"
#include "host/commands.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/scene.h"
#include "host/script_handler.h"
#include "host/ui/focus_layer.h"
#include "tests/fixture.h"

namespace {

using namespace BUILDING_MENU_OPERATION;
using namespace BUILDING_STATE;
using namespace ENUM_BUILDING_MODEL_ID;
using namespace EVENT_TYPE;

constexpr int kMenu = 33;
constexpr int kBase = BUILDING_MODEL_ID_Base, kCorps = BUILDING_MODEL_ID_ArmyGroup;
constexpr int kMine = 1001, kPatrol = 1027, kWeapon = 1020, kWorkshop = 1038, kBoulder = 1010, kPlain = 1030;
constexpr auto kRuin = R"({"armyGroupBuildingState": 1})", kTurret = R"({"armyGroupBuildingState": 3})";

class BuildingMenuTest : public GameTest {
 protected:
  BuildingMenuTest() {
    // Four levels each, the headquarters five; the commander centre and the workshop take a hero from level 3 on.
    Config("ct_country_model",
           "id,type,object_type,garrison_on,usa_data_id\n101,2,,,10\n103,2,,,20\n104,2,,3,20\n111,2,,,20\n115,2,,3,20\n"
           "1001,2,,,30\n1010,2,,,40\n1020,2,6,,30\n1027,2,,,20\n1030,2,,,20\n1038,2,,3,20\n1039,2,,3,20\n"
           "1046,2,,,20\n");
    // usa_data_id names the row of level 1 and the rows after it are the next levels. The
    // headquarters start at 10 and end with 14, so level 5 is their top; the mine has rows 30 and
    // 31, so it offers no upgrade at level 2.
    Config("ct_new_buildings",
           "id,namekey,sub_type,levelup_time,hq_level,gold_hour\n10,base,,60,,\n11,base,,,,\n12,base,,,,\n13,base,,,,\n"
           "14,base,,,,\n20,house,,3600,,\n21,house,,12000,,\n22,house,,36000,,\n23,house,,36000,,\n30,mine,,,,100\n"
           "31,mine,,,,200\n40,boulder,2,,7,");
    Config("ct_garrison", "model_id,star\n104,6");
    Config("ct_info", "id,column\n5,gold_hour");
    Config("ct_advertisment_config", "id,unlock,unlock_para,daily_limited\n10003,3,2,2");
    // Value 1 is the gold it costs to rebuild the alliance's ruin, value 2 the headquarters level
    // that this needs. The tests of the ruin count on 500 and 4.
    Config("ct_corps_config", "id,value\n1,500\n2,4");
    DataPlayer.nation = 1;
    DataPlayer.maxGold = 10'000;
    Build({.id = 1, .modelId = kBase, .level = 4});
    EnterScene();
    Forget();
  }

  // Fills in what a case leaves out: the normal state, and a place that follows from the id, so
  // that building 3 stands at 300, 200. When x is given, y is kept as given too.
  static void Build(TRBBuilding building) {
    if (!building.state) building.state = kBuildingState_Normal;
    if (!building.x) building.x = 100.0 * static_cast<double>(*building.id), building.y = 200;
    SaveBuilding(building);
  }
  static Ref<SceneGame> Game() { return SceneManager.GetCurScene()->GetGame(); }
  // Hands out the stored building itself, so a write takes effect without SaveBuilding. The id
  // must exist, since the result of the search is used unchecked.
  static TRBBuilding& Record(std::int64_t id) {
    return *std::ranges::find(GameScriptDataCenter.buildings, id, &TRBBuilding::id);
  }

  // The building comes from the given game but its record from the city's data, so both must know
  // the id. Passing another game shows what the same building offers there.
  std::vector<int> Offer(std::int64_t id, const Ref<SceneGame>& game = Game()) {
    return GetBuildingOperations(*game, *game->GetBuildingByGid(1, id), Record(id));
  }
  Ref<Node> Menu() { return Window(kMenu)->root->getChildren().at(0); }
  // Slots count from 1. This hides the fixture's own Tap, which is why buttons outside the menu
  // are tapped with GameTest::Tap.
  void Tap(int slot) { GameTest::Tap("operation", std::to_string(slot)); }
  // The operations that were reported to the host.
  static std::vector<int> Heard() {
    std::vector<int> operations;
    for (const Event& event : EventManager.posted) {
      if (const auto* chosen = event.As<event_building_operation_back>()) operations.push_back(chosen->m_iOperationId);
    }
    return operations;
  }
};

TEST_F(BuildingMenuTest, OffersWhatFitsTheKindAndItsState) {
  // The lists are compared with their order, because an operation's place is the number of its
  // button. The commander centre's third and fourth entries, for instance, are what slots 3 and 4
  // open further down. A hero's place opens at level 3: the alliance's headquarters offer
  // buildingGarrison at level 4 and buildingGarrisonLock at level 2.
  const struct {
    const char* what;
    TRBBuilding building;
    std::vector<int> operations;
  } cases[] = {
      {"headquarters",
       {.modelId = kBase, .level = 4},
       {kBuildingOperation_showInfo, kBuildingOperation_showUpgradeUI, kBuildingOperation_ChangeNationUI}},
      {"headquarters at their top level",
       {.modelId = kBase, .level = 5},
       {kBuildingOperation_showInfo, kBuildingOperation_ChangeNationUI}},
      {"headquarters growing",
       {.modelId = kBase, .level = 4, .state = kBuildingState_Levelup},
       {kBuildingOperation_cancelUpgrade, kBuildingOperation_ChangeNationUI, kBuildingOperation_speedUpItem,
        kBuildingOperation_advertismentSpeedUp}},
      {"a house being placed",
       {.modelId = kPlain, .level = 1, .state = kBuildingState_Select_Place},
       {kBuildingOperation_cancelBuildWhenSelectPlace, kBuildingOperation_confirmBuild}},
      {"a house being built",
       {.modelId = kPlain, .level = 1, .state = kBuildingState_Build},
       {kBuildingOperation_cancelBuildWhenBuilding, kBuildingOperation_speedUpItem,
        kBuildingOperation_advertismentSpeedUp}},
      {"a ruin", {.modelId = kCorps, .level = 3, .jsonExtData = kRuin}, {kBuildingOperation_rebuilding}},
      {"an alliance's headquarters",
       {.modelId = kCorps, .level = 4},
       {kBuildingOperation_showInfo, kBuildingOperation_showUpgradeUI, kBuildingOperation_open_army_group,
        kBuildingOperation_buildingGarrison}},
      {"the same with a turret",
       {.modelId = kCorps, .level = 2, .jsonExtData = kTurret},
       {kBuildingOperation_showInfo, kBuildingOperation_showUpgradeUI, kBuildingOperation_open_army_group,
        kBuildingOperation_shape_change, kBuildingOperation_buildingGarrisonLock}},
      {"the same being built",
       {.modelId = kCorps, .level = 1, .state = kBuildingState_Build},
       {kBuildingOperation_cancelBuildWhenBuilding, kBuildingOperation_open_army_group, kBuildingOperation_speedUpItem,
        kBuildingOperation_advertismentSpeedUp}},
      {"the same growing",
       {.modelId = kCorps, .level = 1, .state = kBuildingState_Levelup},
       {kBuildingOperation_cancelUpgrade, kBuildingOperation_open_army_group, kBuildingOperation_speedUpItem,
        kBuildingOperation_advertismentSpeedUp}},
      {"a commander centre",
       {.modelId = BUILDING_MODEL_ID_Commander_Center, .level = 3},
       {kBuildingOperation_showInfo, kBuildingOperation_showUpgradeUI, kBuildingOperation_commander_center,
        kBuildingOperation_buildingGarrison}},
      {"barracks that train",
       {.modelId = BUILDING_MODEL_ID_AttackArmy, .level = 1, .state = kBuildingState_Build_Busy},
       {kBuildingOperation_training_Cancel, kBuildingOperation_speedUpItem}},
      {"the only patrol camp",
       {.modelId = kPatrol, .level = 1},
       {kBuildingOperation_showInfo, kBuildingOperation_showUpgradeUI}},
      {"a refinery at its top level",
       {.modelId = kMine, .level = 2},
       {kBuildingOperation_showInfo, kBuildingOperation_resource_gather}},
      {"a research centre",
       {.modelId = BUILDING_MODEL_ID_SoldierCenter, .level = 1},
       {kBuildingOperation_showInfo, kBuildingOperation_showUpgradeUI, kBuildingOperation_soldierCenter_showSoldierUI,
        kBuildingOperation_buildingGarrisonLock}},
      {"a research centre at work",
       {.modelId = BUILDING_MODEL_ID_SoldierCenter, .level = 1, .state = kBuildingState_Build_Busy},
       {kBuildingOperation_soldierCenter_cancelUpgrade, kBuildingOperation_soldierCenter_showSoldierUI,
        kBuildingOperation_speedUpItem}},
      {"a research centre that is still being built",
       {.modelId = BUILDING_MODEL_ID_SoldierCenter,
        .level = 1,
        .state = kBuildingState_Build,
        .completeTime = std::int64_t{1} << 50},
       {kBuildingOperation_cancelBuildWhenBuilding, kBuildingOperation_speedUpItem,
        kBuildingOperation_advertismentSpeedUp}},
      {"a weapon that is switched",
       {.modelId = kWeapon, .level = 1, .state = kBuildingState_Build_Busy},
       {kBuildingOperation_superWeapon_cancelSwitch, kBuildingOperation_superWeapon_speedUpSwitch}},
      {"a boulder", {.modelId = kBoulder, .level = 1}, {kBuildingOperation_remove}},
      {"a growing workshop",
       {.modelId = kWorkshop, .level = 3, .state = kBuildingState_Levelup},
       {kBuildingOperation_cancelUpgrade, kBuildingOperation_speedUpItem, kBuildingOperation_advertismentSpeedUp,
        kBuildingOperation_equipMake, kBuildingOperation_equipDevelop}},
  };
  for (const auto& [what, building, operations] : cases) {
    // A case about the headquarters replaces building 1, so that there aren't two of them; every
    // other kind becomes building 2.
    const std::int64_t id = building.modelId == kBase ? 1 : 2;
    TRBBuilding placed = building;
    placed.id = id;
    Build(placed);
    EXPECT_EQ(Offer(id), operations) << what;
    host::RemoveBuilding(2);
    // Undoes a case that changed the level or state of the headquarters, since the later cases are
    // asked with a headquarters of level 4 in place.
    Build({.id = 1, .modelId = kBase, .level = 4});
  }
}

TEST_F(BuildingMenuTest, OffersMoreAsThePlayerGetsOn) {
  // Asks for exactly one, so an operation that is listed twice counts as a failure too.
  const auto offers = [this](std::int64_t id, int operation) { return std::ranges::count(Offer(id), operation) == 1; };
  Record(1).level = 3;
  EXPECT_FALSE(offers(1, kBuildingOperation_ChangeNationUI));
  EXPECT_FALSE(offers(1, kBuildingOperation_buildingGarrisonTotal));
  Build({.id = 2, .modelId = BUILDING_MODEL_ID_Commander_Center, .level = 3});
  EXPECT_TRUE(offers(1, kBuildingOperation_buildingGarrisonTotal));
  // The switch needs a second camp: the table above has a single one, which offers only
  // information and upgrade.
  Build({.id = 3, .modelId = kPatrol, .level = 1});
  Build({.id = 4, .modelId = kPatrol, .level = 1});
  EXPECT_TRUE(offers(3, kBuildingOperation_switch_patrol_ai));
  Record(2).state = kBuildingState_Levelup;
  EXPECT_TRUE(offers(2, kBuildingOperation_advertismentSpeedUp));
  // The configuration allows two adverts a day. With both claimed the building is still growing,
  // but the button for it is gone.
  gShopData.funcAdvertismentInfo[kSpeedupAdvert] = {.watched = 2, .claimed = 2};
  EXPECT_FALSE(offers(2, kBuildingOperation_advertismentSpeedUp));
}

TEST_F(BuildingMenuTest, OtherGamesOfferOneThing) {
  Build({.id = 2, .modelId = kCorps, .level = 1, .jsonExtData = kRuin});
  Build({.id = 3, .modelId = kBoulder, .level = 1});
  // The kind of game outweighs the kind of building here. In the layout game the headquarters can
  // be put back, the ruin can't, and the boulder offers nothing at all; on a resource point the
  // boulder can be removed as in the city.
  const auto layout = MakeRef<SceneGame>(ENUM_GAME_DEF::GAME_CITY_LAYOUT);
  EXPECT_EQ(Offer(1, layout), std::vector{kBuildingOperation_superWeapon_putBack});
  EXPECT_EQ(Offer(2, layout), std::vector{kBuildingOperation_not_putBack});
  EXPECT_EQ(Offer(3, layout), std::vector<int>());
  const auto point = MakeRef<SceneGame>(ENUM_GAME_DEF::GAME_RESOURCE_POINT);
  EXPECT_EQ(Offer(1, point), std::vector{kBuildingOperation_showInfo});
  EXPECT_EQ(Offer(3, point), std::vector{kBuildingOperation_remove});
  // A building on a resource point stays while a battle for such a point runs.
  DataPlayerResourcePoint.buildings = {Record(3)};
  EXPECT_EQ(Offer(3), std::vector{kBuildingOperation_remove});
  // Standing on the resource point isn't enough to keep the boulder, as the check before shows. It
  // takes a battle point as well.
  DataPlayerResourcePoint.teamPvpBattlePointId = 5;
  EXPECT_EQ(Offer(3), std::vector<int>());
}

TEST_F(BuildingMenuTest, ShowsTheSelectedBuilding) {
  Text("loc_level_num", "level {0}");
  Text("loc_clean_level_info", "from {0}");
  Text("boulder", "Rock");
  Text("house", "A house with quite a long name for such a small plate");
  Build({.id = 2, .modelId = BUILDING_MODEL_ID_Commander_Center, .level = 3, .garrisonHero = TRBGarrisonHero{7}});
  Build({.id = 3, .modelId = kBoulder, .level = 1});
  const Ref<Node> menu = Menu();
  EXPECT_FALSE(menu->isVisible());
  host::Select(2);
  EXPECT_TRUE(menu->isVisible());
  // The animation is named after the number of buttons. At level 3 the centre offers information,
  // upgrade, its own window and the garrison, which makes four.
  EXPECT_EQ(menu->getCurrentAnimation(), "4");
  EXPECT_EQ(menu->At("info/lv_label")->getString(), "level 3");
  EXPECT_DOUBLE_EQ(
      menu->At("info/name_frame")->getContentSize().width, menu->At("info/name_label")->getContentSize().width + 80);
  EXPECT_EQ(menu->At("info")->getPosition(), (Point{0, 72}));  // over the building, whose foot is the menu's place
  EXPECT_FALSE(menu->At("info/hero_card")->isVisible());       // nobody knows him
  Config("ct_hero", "id,quality\n50,4");
  // The building holds no more than the hero's id, 7. The card can show once there is a record
  // with that id, whose model 50 has its row in ct_hero.
  UpdateOneHeroData(MakeRef(HeroRecord{.heroId = 7, .modelId = 50, .level = 3}), true);
  host::Select(2);
  EXPECT_TRUE(menu->At("info/hero_card")->isVisible());
  // Building 2 was selected twice before this run, yet the event is expected once.
  Run(1);
  EXPECT_EQ(CountPosted(event_trigger_event_building_operation_show::kEvent), 1);

  host::Select(3);
  EXPECT_EQ(menu->At("info/name_label")->getString(), "Rock");
  // A boulder has no level to show. The line gives the hq_level of its row instead, from which it
  // can be cleared.
  EXPECT_EQ(menu->At("info/lv_label")->getString(), "from 7");
  EXPECT_EQ(menu->At("info/name_frame")->getContentSize().width, 140);  // a short name gets the plate as it was
  EXPECT_FALSE(menu->At("info/hero_card")->isVisible());
  host::Select(0);
  EXPECT_FALSE(menu->isVisible());
  // Deselecting hides the menu but keeps the last building in gBuildTasks. Only leaving the
  // window, at the end of this test, empties it.
  EXPECT_EQ(gBuildTasks.buildingData->id, 3);

  // A hero can't move into a camp that isn't placed yet.
  DataBuilding.AddPlayerBuilding(BUILDING_MODEL_ID_MarshalCenter, 1, 1);
  // A building that is being placed has an animation of its own for its two buttons, cancel and
  // confirm. The third button must not take touches.
  EXPECT_EQ(menu->getCurrentAnimation(), "new2");
  EXPECT_TRUE(menu->At("event2")->isVisible());
  EXPECT_FALSE(menu->At("event3")->isVisible());
  Window(kMenu)->GoBack();
  EXPECT_FALSE(gBuildTasks.buildingData);
}

TEST_F(BuildingMenuTest, StaysOnTheScreenWhateverTheZoom) {
  Record(1).x = 300;
  Record(1).y = 60;
  host::Select(1);
  EXPECT_EQ(Menu()->getPosition(), (Point{300, 95}));  // its lower end would lie at -47
  // The menu shrinks as the camera's scale grows, but much less than in proportion: 2 gives 0.85
  // and 0.5 gives 1.3. A scale of 0 has to give 0 and not the 1.3 of a small one.
  const auto zoom = [this](double scale) {
    event_scene_do_change_camera camera;
    camera.m_fCurScale = scale;
    PostEvent(camera.Make());
    return Window(kMenu)->getScaleX();
  };
  EXPECT_DOUBLE_EQ(zoom(2), 0.85);
  EXPECT_DOUBLE_EQ(zoom(0.5), 1.3);
  EXPECT_DOUBLE_EQ(Menu()->getScaleX(), 1.3);
  EXPECT_EQ(zoom(0), 0);
  // At half the scale the menu reaches 47.5 below its place instead of 95. The place it would take
  // by itself is 48, so the lower end now lies at 0.5, on the screen, and the menu needn't be
  // raised to 95 any more.
  Window(kMenu)->setScale(0.5);
  Step();
  EXPECT_EQ(Menu()->getPosition(), (Point{300, 48}));
}

TEST_F(BuildingMenuTest, ButtonsFollowWhatGoesOn) {
  Text("loc_pop_alert", "guard");
  Text("loc_pop_patrol", "walk");
  Build({.id = 2, .modelId = kMine, .level = 1});
  // Two camps are built because one alone isn't offered the switch, and slot 3 would be missing.
  Build({.id = 3, .modelId = kPatrol, .level = 1});
  Build({.id = 4, .modelId = kPatrol, .level = 1});
  host::Select(2);
  EXPECT_EQ(Menu()->At("button3")->getSkin(), "jinbi2");  // full
  Tap(3);
  Step();
  EXPECT_EQ(Menu()->At("button3")->getSkin(), "jinbi1");
  // The server's clock counts milliseconds, so this is one hour. The mine's gold_hour is 100 at
  // level 1, which gives it something to gather again without filling it: the skin is neither the
  // full nor the empty one.
  host::clocks.serverTime += 3'600'000;
  Step();
  EXPECT_EQ(Menu()->At("button3")->getSkin(), "jinbi");

  host::Select(3);
  EXPECT_EQ(Menu()->At("button3/label")->getString(), "guard");
  Tap(3);
  Step();
  EXPECT_EQ(Menu()->At("button3")->getSkin(), "xunluo");
  EXPECT_EQ(Menu()->At("button3/label")->getString(), "walk");

  // Work that begins or ends changes what can be done.
  host::Select(1);
  EXPECT_EQ(Menu()->getCurrentAnimation(), "3");
  // The menu isn't selected again after the order. It has to exchange its three buttons by itself
  // for those of growing headquarters, where cancelling comes first and the change of nation
  // second.
  host::orders::Upgrade(1, 100, {}, [] { DataBuilding.updateBuildingProgressPipe(); });
  EXPECT_EQ(Menu()->At("button1")->getSkin(), "guanbi");
  EXPECT_EQ(Menu()->At("button2")->getSkin(), "xuanzeguojia_hui");
  Forget();
  // The change of nation is still listed but greyed out while the headquarters grow. Its tap gives
  // a message and must not reach the host as an operation.
  Tap(2);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_change_nation_limited"});
  EXPECT_EQ(Heard(), std::vector<int>());
}

TEST_F(BuildingMenuTest, ButtonsOpenTheirWindows) {
  Build({.id = 2, .modelId = BUILDING_MODEL_ID_Commander_Center, .level = 3});
  Build({.id = 3, .modelId = kWorkshop, .level = 1});
  Build({.id = 4, .modelId = BUILDING_MODEL_ID_MarshalCenter, .level = 1});
  Build({.id = 5, .modelId = BUILDING_MODEL_ID_ELITE_ARMY, .level = 1});
  Build({.id = 6, .modelId = kCorps, .level = 1});
  // The list at the end of a case holds what the host hears besides the window being opened; it is
  // empty for window 402, which opens without a report. The headquarters have a fourth button only
  // because the commander centre is at level 3.
  const struct {
    std::int64_t building;
    int slot, window;
    std::vector<int> heard;
  } cases[] = {
      {1, 4, 332, {kBuildingOperation_buildingGarrisonTotal}},
      {2, 3, 402, {}},
      {2, 4, 331, {kBuildingOperation_buildingGarrison}},
      {3, 3, 350, {kBuildingOperation_equipMake}},
      {4, 3, 430, {kBuildingOperation_heroCamp}},
      {5, 3, 520, {kBuildingOperation_eliteArmy}},
      {6, 3, 700, {kBuildingOperation_open_army_group}},
  };
  for (const auto& [building, slot, window, heard] : cases) {
    host::Select(building);
    Forget();
    Tap(slot);
    EXPECT_TRUE(IsOpen(window)) << window;
    EXPECT_EQ(Heard(), heard) << window;
    if (const auto opened = Window(window)) WindowManager.CloseWindow(window);
  }
  // A workshop of level 1 has the locked garrison in its fifth place. Unlike the greyed change of
  // nation, this tap is reported to the host as well as answered with a message.
  host::Select(3);
  Forget();
  Tap(5);  // locked until level 3
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_building_garrison_unlock"});
  EXPECT_EQ(Heard(), std::vector{kBuildingOperation_buildingGarrisonLock});
}

// ---- Adverts ----

TEST_F(BuildingMenuTest, AnAdvertSavesATenthOfTheTime) {
  // A tenth of the time, but at least 10 and at most 30 minutes. 3600 seconds are 60 minutes,
  // whose tenth is 6 and becomes 10; 12,000 seconds give 20. A fraction is cut off, so 17,999
  // seconds give 29, and 36,000 would give 60 but stop at 30.
  const struct {
    double seconds;
    int minutes;
  } cases[] = {{60, 10}, {3600, 10}, {12'000, 20}, {17'999, 29}, {36'000, 30}};
  for (const auto& [seconds, minutes] : cases) EXPECT_EQ(GetSpeedupAdvertMinutes(seconds), minutes) << seconds;
}

TEST_F(BuildingMenuTest, TheLastAdvertOfTheDayTakesItsButton) {
  Build({.id = 2, .modelId = kPlain, .level = 1, .state = kBuildingState_Levelup});
  host::Select(2);
  // Both adverts have been watched in either round, so it is the claimed ones that decide. With
  // one claimed the other can still be spent; with two the button goes as soon as the event
  // arrives, without a new selection.
  for (const int claimed : {1, 2}) {  // of two
    gShopData.funcAdvertismentInfo[kSpeedupAdvert] = {.watched = 2, .claimed = claimed};
    PostEvent(e_event_type_update_func_advertisment);
    EXPECT_EQ(Menu()->At("button3")->isVisible(), claimed == 1);
  }
}

TEST_F(BuildingMenuTest, AnAdvertIsWatchedThenSpent) {
  // The answer finishes the work of whichever building was asked for: level 2 and the normal
  // state. Its gold of 77 shows later that the player's data in the reply was taken over, too.
  server.On<BuildingSpeedupRequest>([](const BuildingSpeedupRequest& request) {
    BuildingSpeedupReply reply;
    reply.playerInfo.emplace().gold = 77;
    reply.building.emplace(TRBBuilding{.id = request.id, .level = 2, .state = kBuildingState_Normal});
    return reply;
  });
  server.Reply<AdvertWatchedRequest>({{{{kSpeedupAdvert, {.watched = 1}}}}});
  // Puts everything back before each part: the building at level 1 and growing, no adverts watched
  // or claimed, and no requests or events left over from the part before.
  const auto select = [this] {
    Build({.id = 2, .modelId = kPlain, .level = 1, .state = kBuildingState_Levelup});
    host::Select(2);
    gShopData.funcAdvertismentInfo.clear();
    Forget();
  };
  select();
  Tap(3);
  EXPECT_TRUE(IsOpen("advertisment"));  // which plays the video; its end:
  Close("advertisment");
  // The watched advert belongs to the window noted here. As 301 isn't this menu, the menu must not
  // spend it, though it is told about it like the others.
  gShopData.advertismentWindowId = 301;
  RequestWatchFuncAdvertisment(kSpeedupAdvert);
  Settle();
  EXPECT_EQ(server.CountSent<BuildingSpeedupRequest>(), 0);  // another window has asked for it

  // One advert is watched and none claimed, so this tap goes straight to the speedup without
  // another video.
  Tap(3);  // that advert hasn't been spent yet
  Settle();
  ASSERT_EQ(server.Sent<BuildingSpeedupRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<BuildingSpeedupRequest>()[0].id, 2);
  EXPECT_EQ(server.Sent<BuildingSpeedupRequest>()[0].optType, 12);
  EXPECT_EQ(GetPlayerResource(RESOURCE_CODE::GOLD), 77);
  EXPECT_EQ(Menu()->At("button1")->getSkin(), "info");  // the work is done
  EXPECT_EQ(CountPosted(e_event_gm_auto_build_success), 1);

  // No video window opens for him, but the server is still told of a watched advert before the
  // time is taken off, so both requests are expected.
  gShopData.adFree = true;  // he needn't watch any
  select();
  Tap(3);
  Settle();
  EXPECT_FALSE(IsOpen("advertisment"));
  EXPECT_EQ(server.CountSent<AdvertWatchedRequest>(), 1);
  EXPECT_EQ(server.CountSent<BuildingSpeedupRequest>(), 1);

  select();
  // The reply is held back until the window has gone. Select has set the building back to level 1,
  // so the level 2 at the end can only come from this reply.
  server.Hold<BuildingSpeedupRequest>();
  Tap(3);
  Step(30);
  Window(kMenu)->GoBack();
  server.Release<BuildingSpeedupRequest>();
  Settle();
  EXPECT_EQ(Record(2).level, 2);  // the answer counts without the menu, too
}

// ---- The alliance's ruin ----

TEST_F(BuildingMenuTest, ARuinIsRebuiltForGold) {
  Build({.id = 2, .modelId = kCorps, .level = 1, .jsonExtData = kRuin});
  // A state of 2 is no longer a ruin, which is 1. That is why the first button turns from
  // rebuilding into information after the reply.
  server.Reply<CorpsRebuildRequest>({TRBBuilding{.id = 2, .jsonExtData = R"({"armyGroupBuildingState": 2})"}});
  Record(1).level = 3;
  host::Select(2);
  EXPECT_EQ(Menu()->At("button1")->getSkin(), "juntuanchongjianhui");
  Tap(1);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_guild_create_tip_level_not_enough"});
  EXPECT_FALSE(IsOpen("confirm_dialog"));

  // Level 4 is just enough, and of the 600 gold the price of 500 leaves 100.
  Record(1).level = 4;
  DataPlayer.gold = 600;
  Tap(1);
  GameTest::Tap("confirm");
  Settle();
  EXPECT_EQ(DataPlayer.gold, 100);
  EXPECT_EQ(Menu()->At("button1")->getSkin(), "info");
}

TEST_F(BuildingMenuTest, WhatLacksForTheRuinIsBoughtOnce) {
  Build({.id = 2, .modelId = kCorps, .level = 1, .jsonExtData = kRuin});
  Config("ct_battle_config", "id,value\n222,100");
  DataPlayer.gold = 100;
  DataPlayer.diamond = 50;
  // The same rebuilding can be started by an event, without the menu being open on the ruin. With
  // 100 gold of the 500 the confirmation leads to the offer to buy the rest, and nothing is sent
  // yet.
  PostEvent(e_event_click_repair_army_group_icon);
  GameTest::Tap("confirm");
  EXPECT_TRUE(IsOpen("resource_not_enough"));
  EXPECT_EQ(server.CountSent<CorpsRebuildRequest>(), 0);
  // Items didn't cover it: the question comes again.
  Close("resource_not_enough");
  PostEvent(e_event_type_use_item_continue_rebuild_corps_building);
  EXPECT_TRUE(IsOpen("resource_not_enough"));
  EXPECT_EQ(server.CountSent<CorpsRebuildRequest>(), 0);
  DataPlayer.gold = 200;  // they covered a part
  // What lacks is counted anew after the items were used: 500 less 200 leaves 300. The price must
  // be the one for 300 and lower than the one for the 400 that lacked at first.
  const auto price = static_cast<double>(CalcResourceCostDiamond(RESOURCE_CODE::GOLD, 300, 500));
  EXPECT_GT(price, 0);
  EXPECT_LT(price, CalcResourceCostDiamond(RESOURCE_CODE::GOLD, 400, 500));
  // The diamonds buy the 300 gold that lacks, which the rebuilding takes together with the 200 at
  // hand. So the gold ends at 0 and the diamonds go down by the price, once.
  PostEvent(e_event_type_use_diamond_continue_rebuild_corps_building);
  Settle();
  EXPECT_EQ(server.CountSent<CorpsRebuildRequest>(), 1);
  EXPECT_EQ(DataPlayer.gold, 0);
  EXPECT_EQ(DataPlayer.diamond, 50 - price);
}

// ---- Guides ----

TEST_F(BuildingMenuTest, TheTutorialLetsOneButtonThrough) {
  host::Select(1);
  // In the tutorial the buttons are dead until one of them gets the focus, so this tap is not
  // reported.
  DataPlayer.inGuide = true;
  Tap(1);
  EXPECT_EQ(Heard(), std::vector<int>());
  event_trigger_action_focus_building_operation_button focus;
  focus.m_buttonId = 9;  // there is none: the player isn't locked in
  PostEvent(focus.Make());
  EXPECT_FALSE(GameScriptHandler.lockBuildingMenu);
  // Button numbers count from 1, and the focus goes to the node that takes the touches, event2.
  // From here on the menu is locked, and the taps on 1 and 3 must pass without effect.
  focus.m_buttonId = 2;
  PostEvent(focus.Make());
  EXPECT_TRUE(GameScriptHandler.lockBuildingMenu);
  const auto layer = RefCast<FocusLayer>(Window(FocusLayer::kWindowId));
  EXPECT_EQ(layer->getFocusButtonNode(), Menu()->At("event2"));
  Tap(1);
  Tap(3);
  EXPECT_EQ(Heard(), std::vector<int>());
  // The right tap ends the lock and clears the focus, but the layer keeps the screen locked so
  // that nothing else can be tapped before the tutorial's next step.
  Tap(2);
  EXPECT_EQ(Heard(), std::vector{kBuildingOperation_showUpgradeUI});
  EXPECT_FALSE(GameScriptHandler.lockBuildingMenu);
  EXPECT_TRUE(layer->isScreenLocked);
  EXPECT_FALSE(layer->getFocusButtonNode());

  PostEvent(focus.Make());
  // The menu isn't told that the focus has moved to another node. It has to notice this in its
  // next step and give up its lock.
  FocusOneButton2(Node::create());  // it goes on elsewhere
  Step();
  EXPECT_FALSE(GameScriptHandler.lockBuildingMenu);

  // The scene goes while the tutorial waits: the next one answers taps.
  PostEvent(focus.Make());
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  EXPECT_FALSE(GameScriptHandler.lockBuildingMenu);
}

TEST_F(BuildingMenuTest, GuidesPointAtAnOperation) {
  SetIsTriggerGuide(true);
  SetTriggerGuideBuildingObjId(1);
  SetTriggerGuideBuildingOperationType(kBuildingOperation_showUpgradeUI);
  SetIsUnforcedGuide(true);
  SetUnforcedGuideBuildingObjId(1);
  SetUnforcedGuideBuildingOperationType(kBuildingOperation_ChangeNationUI);
  host::Select(1);
  // Both guides want a button of the same building. The unforced one gets its way: the focus is on
  // the third button, the change of nation, and the arrow for the upgrade stays away.
  const auto layer = RefCast<FocusLayer>(Window(FocusLayer::kWindowId));
  EXPECT_EQ(layer->getFocusButtonNode(), Menu()->At("button3"));
  EXPECT_FALSE(IsOpen("guide_arrow"));
  // The headquarters can't be removed, so the unforced guide finds no button and the other one
  // gets its turn. The building is deselected and selected again to have the menu look for both
  // anew.
  SetUnforcedGuideBuildingOperationType(kBuildingOperation_remove);  // not offered here
  host::Select(0);
  host::Select(1);
  EXPECT_TRUE(IsOpen("guide_arrow"));
  Tap(2);  // under the ring
  EXPECT_FALSE(IsOpen("guide_arrow"));
  EXPECT_EQ(Heard(), std::vector{kBuildingOperation_showUpgradeUI});
}

}  // namespace
