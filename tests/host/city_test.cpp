/*
 * Checks the jobs of a city from order to end: upgrades, building, training, research and
 * gathering. The fixture holds two states, the test's server and the client's data centre; orders
 * change both, and LoadPlayerData fetches the server's state anew. Many tests let the two disagree
 * for a while, through late, repeated or partial answers, and check that costs, levels and storage
 * still count once. Time passes with Run, or is taken off a job with Shorten. Orders come in as
 * menu events or as direct calls into host.
 */
#include "host/city.h"

#include "game/common/enums.h"
#include "host/call.h"
#include "host/city_orders.h"
#include "host/commands.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/net/deed.h"
#include "host/net/local_city.h"
#include "host/script_handler.h"
#include "tests/fixture.h"

using namespace BUILDING_MENU_OPERATION;
using namespace EVENT_TYPE;

// Starts each test with one mill of level 1, 500 wood, 100 oil, 100 iron, 1000 gold and 40
// diamonds, and with room for 5000 of each resource.
class CityTest : public GameTest {
 protected:
  static constexpr std::int64_t kMill = 301, kBarracks = 103, kCentre = 115, kRifles = 501, kGunners = 502;

  CityTest() {
    // This table gives each kind of information the name of its column, so the tables below can
    // have column names of their own.
    Config("ct_info", "id,column\n" + Info(ENUM_INFOTIP_TYPE::INFOTIP_BUILD_PERHOUR_WOOD) + ",output\n" +
                          Info(ENUM_INFOTIP_TYPE::INFOTIP_RESOURCE_EXTEND_WOOD) + ",store\n" +
                          Info(ENUM_INFOTIP_TYPE::INFOTIP_UNIT_PERSONSIZE) + ",size\n" +
                          Info(ENUM_INFOTIP_TYPE::INFOTIP_UNIT_TRAINTIME) + ",train_time\n");
    // The last column leads to the row of level 1, and higher levels follow it: the mill's level 2
    // is row 30102. An upgrade is paid by the row of the level it leads to, with 400 wood and 50
    // steel, which the player has as iron.
    Config("ct_country_model",
           "id,type,usa_data_id\n301,2,30101\n103,2,10301\n115,2,11501\n501,1,50101\n502,1,50201\n");
    Config("ct_new_buildings",
           "id,namekey,levelup_time,cost_wood,cost_steel,output,store,population\n"
           "30101,Mill,60,100,0,60,1000,0\n"
           "30102,Mill,600,400,50,120,1500,0\n"
           "30103,Mill,900,800,90,180,2100,0\n"
           "10301,Barracks,60,0,0,0,0,20\n"
           "11501,Centre,60,0,0,0,0,0\n");
    // The second number in cost_train_res is the gold for one soldier: 25 for rifles of level 1
    // and 90 for gunners.
    Config("ct_new_army",
           "id,cost_train_res,levelup_time,cost_oil,size,train_time\n"
           "50101,\"1,25\",0,0,1,10\n50102,\"1,30\",120,70,1,12\n50201,\"1,90\",0,0,4,60\n"
           "50202,\"1,95\",60,30,4,60\n");
    // How much one diamond buys of a resource that is short, for example 50 wood or 10 iron. A
    // started portion costs a whole diamond.
    Config("ct_battle_config", "id,value\n222,100\n223,50\n224,20\n225,10");
    server.player = {.id = 1, .nation = 1, .gold = 1000, .wood = 500, .oil = 100, .iron = 100, .diamond = 40};
    server.player.maxGold = server.player.maxWood = server.player.maxOil = server.player.maxIron = 5000;
    server.buildings = {TRBBuilding{.id = 1, .modelId = kMill, .level = 1, .state = 0}};
    EnterScene();
    host::LoadPlayerData();
    // The host alone: without the layer's queues and bonuses.
    GameScriptHandler.callbackMaxBuildTask = GameScriptHandler.getBuildIdleQueue = nullptr;
    GameScriptHandler.getBuildOrArmyInfoBuff = nullptr;
    Forget();
  }

  static std::string Info(int kind) { return std::to_string(kind); }
  // Returns a copy, so it doesn't follow later changes; ask again after each step. The building
  // has to exist: where it may be gone, the tests use FindBuilding.
  static TRBBuilding Building(std::int64_t id) { return *host::FindBuilding(id); }
  // With items: the answer tells of the building.
  static void Shorten(std::int64_t id, double seconds) {
    // The server's record changes first and is then handed to the client like an answer. Without
    // the second step the client would go on with the old end.
    local_city::Shorten(id, seconds);
    GameScriptDataCenter.UpdateBuilding(MessageCodec::Encode(*local_city::Find(id)));
  }
  // The player taps an operation of a building's menu.
  static void Choose(std::int64_t buildingId, int operation) {
    event_building_operation_back chosen;
    // The chosen building is passed as its object in the scene, so it must stand there already,
    // even if it has just been placed.
    chosen.m_pSender = SceneManager.GetCurScene()->GetGame()->GetBuildingByGid(1, buildingId);
    chosen.m_iOperationId = operation;
    EventManager.PushEvent_Immiditly(chosen.Make());
  }
  // The operations that windows were told about.
  static std::vector<int> Told() {
    std::vector<int> told;
    for (const Event& event : EventManager.posted) {
      if (const auto* job = event.As<event_building_message_back>()) told.push_back(job->operationId);
      if (const auto* training = event.As<event_soldier_message_back>()) told.push_back(training->operationId);
      if (const auto* research = event.As<event_army_technology_message_back>()) told.push_back(research->operationID);
    }
    return told;
  }
};

TEST_F(CityTest, AnUpgradeCostsTakesItsTimeAndSurvivesANewLoad) {
  // The order begins the upgrade at once: 500 - 400 wood and 100 - 50 iron are left.
  Choose(1, kBuildingOperation_showUpgradeUI);
  EXPECT_EQ(Building(1).state, BUILDING_STATE::kBuildingState_Levelup);
  EXPECT_TRUE(DataPlayer.IsLevelUpSth());
  EXPECT_EQ(DataPlayer.wood, 100);
  EXPECT_EQ(DataPlayer.iron, 50);
  EXPECT_EQ(CountPosted(e_event_building_upgrade_start), 1);
  EXPECT_EQ(CountPosted(e_event_resource_wood_reduce), 1);
  EXPECT_FALSE(host::Upgrade(1));  // one job a building
  EXPECT_EQ(DataPlayer.wood, 100);

  // Loading everything in the middle of a job must neither give the cost back nor lose the end.
  // The job takes 600 seconds, so it still runs after 599 and is done 2 later.
  GameNetRequest.requestAllPlayerData();
  Run(599);
  EXPECT_EQ(DataPlayer.wood, 100);
  EXPECT_EQ(Building(1).level, 1);
  Run(2);
  EXPECT_EQ(Building(1).level, 2);
  EXPECT_EQ(Building(1).state, BUILDING_STATE::kBuildingState_Normal);
  // The mill stores 1000 at level 1 and 1500 at level 2, so the limit rises by the difference,
  // 500. The load below must not add it again.
  EXPECT_EQ(DataPlayer.maxWood, 5500);  // it stores more, too
  EXPECT_EQ(CountPosted(e_event_building_upgrade_complete), 1);
  host::LoadPlayerData();
  EXPECT_EQ(Building(1).level, 2);
  EXPECT_EQ(DataPlayer.maxWood, 5500);
}

TEST_F(CityTest, AJobChangesNothingElseInTheRecords) {
  host::Upgrade(1);
  // This answer has just the hero and no job. When the job ends, it must change the record as it
  // is then, not write back a copy from its beginning.
  GameScriptDataCenter.UpdateBuilding(
      MessageCodec::Encode(TRBBuilding{.id = 1, .garrisonHero = TRBGarrisonHero{.heroId = 7}}));
  Run(601);
  EXPECT_EQ(Building(1).level, 2);
  ASSERT_TRUE(Building(1).garrisonHero);
  EXPECT_EQ(Building(1).garrisonHero->heroId, 7);
}

TEST_F(CityTest, AJobThatALateAnswerBringsBackEndsAgain) {
  // The answer is taken while the job runs and arrives after its time is up. After a cancelled job
  // it must end without a new level; after a finished one it must end again at level 2 and not go
  // on to 3.
  for (const int level : {1, 2}) {  // first it is given up
    host::Upgrade(1);
    const std::string answer = MessageCodec::Encode(Building(1));
    if (level == 1) Choose(1, kBuildingOperation_cancelUpgrade);
    Run(601);
    GameScriptDataCenter.UpdateBuilding(answer);
    Run(0.1);
    EXPECT_EQ(Building(1).state, BUILDING_STATE::kBuildingState_Normal);
    EXPECT_EQ(Building(1).level, level);
  }
  EXPECT_EQ(DataPlayer.maxWood, 5500);  // it stores more only once
}

TEST_F(CityTest, WhatAServersRecordEndsIsToldOnce) {
  host::Upgrade(1);
  // The second record says the same as the first, and EndJob then finds nothing to end: one event
  // and one increase of 500 are left of the three.
  for (int i = 0; i < 2; ++i) {  // its state, 0, may be left out
    GameScriptDataCenter.UpdateBuilding(MessageCodec::Encode(TRBBuilding{.id = 1, .modelId = kMill, .level = 2}));
  }
  host::EndJob(1);
  EXPECT_EQ(CountPosted(e_event_building_upgrade_complete), 1);
  EXPECT_EQ(DataPlayer.maxWood, 5500);

  // An answer tells of the player first, who stores more already.
  GameScriptDataCenter.UpdateBuilding(
      MessageCodec::Encode(TRBBuilding{.id = 1, .state = BUILDING_STATE::kBuildingState_Levelup}));
  // Within Guarded both records belong to one answer. The player's 6100 already has the 600 that
  // level 3 adds to the store, so the building's record must not add them again and make it 6700.
  host::Guarded("answer", [] {
    GameScriptDataCenter.UpdatePlayer(MessageCodec::Encode(TRBGamePlayer{.maxWood = 6100}));
    GameScriptDataCenter.UpdateBuilding(MessageCodec::Encode(TRBBuilding{.id = 1, .modelId = kMill, .level = 3}));
  });
  EXPECT_EQ(CountPosted(e_event_building_upgrade_complete), 2);
  EXPECT_EQ(DataPlayer.maxWood, 6100);
  GameScriptDataCenter.UpdateBuilding(MessageCodec::Encode(
      TRBBuilding{.id = 1, .level = 2, .state = BUILDING_STATE::kBuildingState_Levelup}));  // it goes on after all
  // The building falls back from level 3 to 2, and the 600 are taken off again.
  EXPECT_EQ(DataPlayer.maxWood, 5500);

  server.buildings = {TRBBuilding{.id = 1, .modelId = kCentre, .level = 1, .state = 0}};
  host::LoadPlayerData();
  host::Research(kRifles);
  // The new level ends the research, which frees the centre. The record must replace the one under
  // way, not stand beside it.
  GameScriptDataCenter.UpdateTechnology(MessageCodec::Encode(TRBTechnology{.type = 1, .modelId = kRifles, .level = 2}));
  EXPECT_EQ(Building(1).state, BUILDING_STATE::kBuildingState_Normal);
  EXPECT_EQ(GameScriptDataCenter.technologies.size(), 1u);

  // A support weapon's upgrade may end while the centre itself is upgraded.
  GameScriptDataCenter.UpdateBuilding(
      MessageCodec::Encode(TRBBuilding{.id = 1, .state = BUILDING_STATE::kBuildingState_Levelup}));
  for (const std::int64_t end : {9, 0}) {
    // The end of a technology frees the centre only when research is what occupies it. Here its
    // own upgrade runs, and that state has to stay.
    GameScriptDataCenter.UpdateTechnology(MessageCodec::Encode(TRBTechnology{.modelId = kRifles, .completeTime = end}));
  }
  EXPECT_EQ(Building(1).state, BUILDING_STATE::kBuildingState_Levelup);
}

TEST_F(CityTest, AJobIsCancelledShortenedOrBoughtOut) {
  host::Upgrade(1);
  Choose(1, kBuildingOperation_cancelUpgrade);
  EXPECT_EQ(Building(1).state, BUILDING_STATE::kBuildingState_Normal);
  EXPECT_EQ(Building(1).level, 1);
  EXPECT_EQ(DataPlayer.wood, 500);  // as before

  // The last four minutes are free.
  DataPlayer.wood = DataPlayer.iron = 5000;
  host::Upgrade(1);
  // 600 seconds less the free 240 are 360, at one diamond a minute 6. After Shorten 299 are left,
  // of which 59 are to be paid: a started minute costs 1.
  EXPECT_EQ(DataBuilding.getBuildingOperationSpeedupDiamond(1), 6);
  Shorten(1, 301);
  EXPECT_EQ(DataBuilding.getBuildingOperationSpeedupDiamond(1), 1);
  DataPlayer.diamond = 0;
  DataBuilding.speedupUpgradeOperation(1);
  // Without diamonds the player is asked to buy the missing one, and the building stays as it is.
  EXPECT_EQ(DataPlayer.askedToBuyDiamond, 1);
  EXPECT_EQ(Building(1).level, 1);
  // Now 240 seconds are left, which are free, so the upgrade can be ended with no diamonds at all.
  Shorten(1, 59);
  DataBuilding.speedupUpgradeOperation(1);
  EXPECT_EQ(Building(1).level, 2);
  EXPECT_EQ(
      Told(),
      (std::vector<int>{e_event_building_message_back_cancel_upgrade, e_event_building_message_back_speedup_upgrade}));

  // Ended on the screen before the server has answered: one level, not two.
  host::Upgrade(1);
  // The client goes ahead to level 3 while the server is still at 2. When the server's job ends,
  // its answer finds the level already counted, and no further event is posted.
  DataBuilding.buildingUpdateEndClientHandle(1);
  EXPECT_EQ(Building(1).level, 3);
  EXPECT_EQ(server.buildings[0].level, 2);
  Shorten(1, 900);
  EXPECT_EQ(Building(1).level, 3);
  EXPECT_EQ(server.buildings[0].level, 3);
  EXPECT_EQ(CountPosted(e_event_building_upgrade_complete), 2);
  EXPECT_FALSE(host::Upgrade(1));  // the top level
}

TEST_F(CityTest, UntilAnOrderIsCarriedOutTheBuildingTakesNoOther) {
  // The queues change before the order counts as carried out.
  server.onJob = [](const TRBBuilding&) {
    host::SpeedUpJob(1);
    host::Cancel(1);
    EXPECT_FALSE(host::Upgrade(1));
  };
  host::Upgrade(1);
  EXPECT_EQ(Building(1).state, BUILDING_STATE::kBuildingState_Levelup);
  host::Cancel(1);
  EXPECT_EQ(Building(1).state, BUILDING_STATE::kBuildingState_Normal);
  EXPECT_EQ(DataPlayer.wood, 500);  // given back once
  EXPECT_EQ(DataPlayer.diamond, 40);
}

TEST_F(CityTest, WhatIsMissingIsBoughtOrBroughtWithItems) {
  event_message_box_resource_not_enough question;
  // Stands in for the window that asks, whatever its id. It copies its parameter into question
  // when it opens, so the test can read the costs and the numbers with which to answer.
  SceneManager.GetWindowFactory().callbackOnCreateWindow = [&](int) {
    struct Asks : WindowBase {
      explicit Asks(event_message_box_resource_not_enough& asked) : asked(asked) {}
      void OnOpenWindow(const WindowParam& param) override {
        asked = *ReadParam<event_message_box_resource_not_enough>(param);
      }
      event_message_box_resource_not_enough& asked;
    };
    return MakeRef<Asks>(question);
  };
  DataPlayer.wood = 290;
  DataPlayer.iron = 45;
  // Plays the window's reply. The operation is one of the two numbers from the question: one says
  // that items were used, the other that diamonds shall pay.
  const auto answer = [&](int operation) {
    event_building_message_back back;
    back.SetOperationId(operation);
    back.SetbuildingId(question.buildingId);
    EventManager.PushEvent_Immiditly(back.Make());
  };
  // 290 of 400 wood and 45 of 50 iron: the order waits, and nothing is taken before the player has
  // answered.
  EXPECT_FALSE(host::Upgrade(1));
  EXPECT_TRUE(IsOpen("resource_not_enough"));
  EXPECT_EQ(question.costWood, 400);
  EXPECT_EQ(question.costIron, 50);
  EXPECT_FALSE(question.costOil);
  EXPECT_EQ(DataPlayer.wood, 290);

  // The items didn't suffice; diamonds do: 110 wood are 3, 5 steel are 1.
  Close("resource_not_enough");
  answer(question.useItemEventId);
  EXPECT_TRUE(IsOpen("resource_not_enough"));
  answer(question.eventId);
  EXPECT_EQ(Building(1).state, BUILDING_STATE::kBuildingState_Levelup);
  EXPECT_EQ(DataPlayer.wood, 0);
  // The wood that was there is used up, and 3 + 1 diamonds cover the rest: 40 - 4.
  EXPECT_EQ(DataPlayer.diamond, 36);
  EXPECT_EQ(server.player.diamond, 36);

  // An obstacle is paid for in the same way.
  Config("ct_country_model", "id,type,object_type,usa_data_id\n1010,2,10,40101\n");
  Config("ct_new_buildings", "id,cost_oil\n40101,110\n");
  server.buildings = {TRBBuilding{.id = 2, .modelId = 1010, .level = 1, .state = 0}};
  host::LoadPlayerData();
  Choose(2, kBuildingOperation_remove);
  EXPECT_TRUE(host::FindBuilding(2));
  // Clearing costs 110 oil and the player has 100, so the 10 that are missing cost one diamond.
  // Until this answer the obstacle stays.
  answer(question.eventId);
  EXPECT_FALSE(host::FindBuilding(2));
  EXPECT_EQ(DataPlayer.diamond, 35);
}

TEST_F(CityTest, TheLayerSaysWhetherAQueueIsFree) {
  server.buildings.push_back(TRBBuilding{.id = 2, .modelId = kMill, .level = 1, .state = 0});
  host::LoadPlayerData();
  DataPlayer.wood = 5000;
  int usable = 0, idle = 1;
  std::vector<std::int64_t> offered;
  // usable is how many jobs may run side by side, and idle whether the layer has a queue left. A
  // refusal for want of usable places may be offered to the layer through callbackBuildTask.
  GameScriptHandler.callbackMaxBuildTask = [&] { return usable; };
  GameScriptHandler.getBuildIdleQueue = [&] { return idle; };
  GameScriptHandler.callbackBuildTask = [&](std::int64_t buildingId, int) { offered.push_back(buildingId); };
  EXPECT_FALSE(host::Upgrade(1));
  usable = 1;
  // An order that isn't answered takes up the one usable place like a job that runs. When it ends
  // without a job, the place is free again.
  const auto order = host::DeedsUnderWay::Begin(host::ListDeeds(host::Deed("builder", 1)));  // not answered yet
  EXPECT_FALSE(host::Upgrade(2));
  order->End();
  EXPECT_TRUE(host::Upgrade(1));
  EXPECT_FALSE(host::Upgrade(2));
  EXPECT_EQ(offered, (std::vector<std::int64_t>{1, 2}));
  usable = 2;
  // There is room by number, but the layer has no idle queue. The order is refused, and the layer
  // isn't offered anything.
  idle = 0;
  EXPECT_FALSE(host::Upgrade(2));
  EXPECT_EQ(offered.size(), 2u);
  idle = 1;
  const auto begun = host::DeedsUnderWay::Begin(host::ListDeeds(host::Deed("builder", 1)));  // before the answer came
  // Building 1 is at work and an order is under way as well. Counted one by one they would fill
  // both usable places, yet this upgrade has to go through.
  EXPECT_TRUE(host::Upgrade(2));
}

TEST_F(CityTest, ABuildingIsPlacedConfirmedAndBuilt) {
  const auto game = SceneManager.GetCurScene()->GetGame();
  DataBuilding.AddPlayerBuilding(kMill, 1, 1);
  const auto placed = game->GetObjectByObjID(game->selected);
  ASSERT_TRUE(placed);
  // Until the server gives it a number, a placed building has one of its own from -100'000
  // downwards, so it can't meet a real one. Its object in the scene still gets a positive id.
  EXPECT_LE(placed->GetBuildingId(), -100'000);
  EXPECT_GT(placed->GetObjID(), 0);
  EXPECT_EQ(server.buildings.size(), 1u);
  EXPECT_EQ(DataBuilding.GetBuildingNum(kMill), 1);  // it isn't his yet
  Choose(placed->GetBuildingId(), kBuildingOperation_cancelBuildWhenSelectPlace);
  EXPECT_FALSE(host::FindBuilding(-100'000));
  EXPECT_EQ(game->selected, 0);

  DataBuilding.AddPlayerBuilding(kMill, 1, 1);
  // The cancelled building has freed the number, so the next one has it again. Once confirmed, the
  // record under it disappears and the building goes on as the server's number 2.
  Choose(-100'000, kBuildingOperation_confirmBuild);
  EXPECT_EQ(Building(2).state, BUILDING_STATE::kBuildingState_Build);
  EXPECT_FALSE(host::FindBuilding(-100'000));
  EXPECT_EQ(DataBuilding.GetBuildingNum(kMill), 2);
  EXPECT_EQ(DataPlayer.wood, 400);
  EXPECT_EQ(CountPosted(e_event_building_build_start), 1);
  Run(61);
  EXPECT_EQ(Building(2).state, BUILDING_STATE::kBuildingState_Normal);
  EXPECT_EQ(Building(2).level, 1);
  // A new mill of level 1 adds its whole store, 1000. Its cost was that of row 30101, 100 wood.
  EXPECT_EQ(DataPlayer.maxWood, 6000);

  DataBuilding.AddPlayerBuilding(kMill, 1, 1);
  Choose(-100'000, kBuildingOperation_confirmBuild);
  Choose(3, kBuildingOperation_cancelBuildWhenBuilding);
  EXPECT_EQ(server.buildings.size(), 2u);
  EXPECT_EQ(Told(), std::vector<int>{e_event_building_message_back_remove_building});  // it can be built again

  // Under construction it may still have the number with which it was placed.
  SaveBuilding(
      {.id = -100'000, .modelId = kMill, .level = 1, .state = BUILDING_STATE::kBuildingState_Build, .nation = 1});
  // The number is taken this time, so the next placed building has to get another and must not
  // write over the one under construction.
  DataBuilding.AddPlayerBuilding(kMill, 1, 1);
  EXPECT_EQ(Building(-100'000).state, BUILDING_STATE::kBuildingState_Build);
}

TEST_F(CityTest, ABuildingOnOrderCountsButIsntThereYet) {
  DataBuilding.AddPlayerBuilding(kMill, 1, 1);
  const auto known = [](const std::string& list) {
    return MessageCodec::Decode<TRBBuildingList>(list)->allBuildings.size();
  };
  // While this deed is under way the building counts as ordered. It is in the number, so that no
  // more are built than allowed, but not in the lists of buildings that stand.
  const auto order = host::DeedsUnderWay::Begin(host::ListDeeds(host::Deed("order in the city", -100'000)));
  EXPECT_EQ(DataBuilding.GetBuildingNum(kMill), 2);
  EXPECT_EQ(known(GameScriptDataCenter.GetBuidlingsByModelID(kMill)), 1u);
  EXPECT_EQ(known(GameScriptDataCenter.GetAllBuildings()), 1u);
  // Must have no effect: the order can't be taken back while its answer is awaited. Placing the
  // barracks must not push the mill out either.
  Choose(-100'000, kBuildingOperation_cancelBuildWhenSelectPlace);
  DataBuilding.AddPlayerBuilding(kBarracks, 1, 1);  // another one is placed meanwhile
  EXPECT_TRUE(host::FindBuilding(-100'000));

  order->End();  // refused
  // The refused order no longer counts, and the building is in the player's hands again. The same
  // cancel as before now removes it.
  EXPECT_EQ(DataBuilding.GetBuildingNum(kMill), 1);
  Choose(-100'000, kBuildingOperation_cancelBuildWhenSelectPlace);
  EXPECT_FALSE(host::FindBuilding(-100'000));
}

TEST_F(CityTest, ABuildingStaysInThePlayersHandsUntilHeOrdersIt) {
  const auto reload = [this] {
    GameNetRequest.requestAllPlayerData();
    Settle();
  };
  const auto game = SceneManager.GetCurScene()->GetGame();
  DataBuilding.AddPlayerBuilding(kBarracks, 1, 1);
  reload();  // an earlier order was refused
  // The server knows nothing of the barracks, so a load would drop it. It is kept, with its
  // selection, because the player hasn't ordered it yet.
  EXPECT_EQ(game->selected, game->GetObjIdByBuildId(-100'000));
  Choose(-100'000, kBuildingOperation_confirmBuild);
  EXPECT_EQ(Building(2).modelId, kBarracks);

  DataBuilding.AddPlayerBuilding(kMill, 1, 1);
  // A startTime marks the building as ordered. After a load that doesn't bring it, it is gone, and
  // the mill and the barracks are left.
  GameScriptDataCenter.buildings.back().startTime = 1;  // ordered, and refused
  reload();
  EXPECT_EQ(GameScriptDataCenter.buildings.size(), 2u);
  EXPECT_EQ(game->selected, 0);  // no menu offers it any more

  DataBuilding.AddPlayerBuilding(kMill, 1, 1);
  // A login starts afresh: here even a building that hasn't been ordered is dropped.
  Login();
  EXPECT_EQ(GameScriptDataCenter.buildings.size(), 2u);
}

TEST_F(CityTest, BarracksTrainForGoldAndAreFilledAtOnce) {
  server.buildings = {TRBBuilding{.id = 1, .modelId = kBarracks, .level = 1, .state = 0},
                      TRBBuilding{.id = 2, .modelId = kBarracks, .level = 1, .state = 0}};
  host::LoadPlayerData();
  // 1 means empty, 2 training, and 3 that troops stand ready. With 0 the first barracks is asked;
  // without a number the empty second one decides.
  EXPECT_EQ(DataBuilding.GetAttackBarracksState(0), 1);
  EXPECT_TRUE(DataBuilding.trainSoldier(1, kRifles, 8));
  EXPECT_EQ(DataPlayer.gold, 800);
  EXPECT_EQ(DataBuilding.GetAttackBarracksState(0), 2);
  EXPECT_EQ(DataBuilding.GetAttackBarracksState(), 1);  // the other one is empty
  EXPECT_FALSE(DataBuilding.trainSoldier(1, kRifles));  // it is at work
  // 8 rifles at 10 seconds each take 80, and at 25 gold each they cost 200.
  Run(81);
  EXPECT_EQ(Building(1).armyCount, 8);
  // The question uses up its answer: it says yes once for a finished training and then no until
  // the next.
  EXPECT_TRUE(DataBuilding.checkTrainFinishAtWorldMap());
  EXPECT_FALSE(DataBuilding.checkTrainFinishAtWorldMap());
  EXPECT_EQ(DataBuilding.GetAttackBarracksState(0), 3);

  // Another type takes their place when none are out, and the time that they took counts.
  GameScriptDataCenter.buildings[0].outArmyCount = 1;
  EXPECT_FALSE(DataBuilding.trainSoldier(1, kGunners, 2));
  GameScriptDataCenter.buildings[0].outArmyCount = 0;
  EXPECT_TRUE(DataBuilding.trainSoldier(1, kGunners, 2));
  // Two gunners take 120 seconds. The 8 rifles that they replace had taken 80, so 40 remain.
  EXPECT_EQ(*Building(1).completeTime - *Building(1).startTime, 40'000);
  EXPECT_EQ(DataBuilding.getShowSoldierNumAtBusyModeByBuildingId(1), 0);
  Run(41);
  EXPECT_EQ(Building(1).armyCount, 2);
  EXPECT_EQ(Building(1).armyModelId, kGunners);
  EXPECT_TRUE(DataBuilding.checkTrainFinishAtWorldMap());
  EXPECT_TRUE(DataBuilding.trainSoldier(1, kGunners, 1));
  // Gives the 90 gold back, so 620 are there again. A cancelled training isn't a finished one, and
  // the world map must hear nothing of it.
  host::Cancel(1);
  EXPECT_FALSE(DataBuilding.checkTrainFinishAtWorldMap());
  EXPECT_EQ(Building(1).armyModelId, kGunners);  // only a cancelled change of the type brings the old troops back

  // Room for three more gunners; the empty barracks has no type to fill up with.
  const auto supply = DataBuilding.GetBuildingArmySupplyCount();
  ASSERT_EQ(supply.size(), 1u);
  // The barracks holds 20 and a gunner takes 4, so 5 fit in, and 2 are there.
  EXPECT_EQ(supply[0].count, 3);
  EXPECT_EQ(DataBuilding.GetAttackBarracksSupplementGoldCost(), 270);
  // 270 gold at 100 a diamond are 3, and 3 gunners at 60 seconds are 180 seconds, another 3. Both
  // parts are paid in diamonds, so the gold stays at 620 below.
  EXPECT_EQ(DataBuilding.getTrainSpeedupDirectCostDiamond(), 3 + 3);
  event_soldier_message_back all;
  all.SetOperationId(e_event_soldier_message_back_direct_to_apeedup_all);
  EventManager.PushEvent_Immiditly(all.Make());
  EXPECT_EQ(Building(1).armyCount, 5);
  EXPECT_EQ(DataPlayer.diamond, 34);
  EXPECT_EQ(DataPlayer.gold, 620);
}

TEST_F(CityTest, ResearchRunsInTheCentre) {
  server.buildings = {TRBBuilding{.id = 1, .modelId = kCentre, .level = 1, .state = 0}};
  host::LoadPlayerData();
  // Goes past the costs and the checks of host::Upgrade: the job is given its 60 seconds directly.
  host::orders::Upgrade(1, 60, {}, [] {});
  EXPECT_FALSE(host::Research(kRifles));  // it would take the upgrade's place
  Run(61);
  EXPECT_EQ(Building(1).level, 2);
  EXPECT_TRUE(host::Research(kRifles));
  EXPECT_EQ(DataPlayer.oil, 30);
  EXPECT_EQ(Building(1).state, BUILDING_STATE::kBuildingState_Build_Busy);
  EXPECT_FALSE(host::Research(kRifles));
  // 120 seconds make 2 diamonds. Unlike an upgrade, research has no free minutes, or it would cost
  // nothing here.
  EXPECT_EQ(DataBuilding.getBuildingOperationSpeedupDiamond(1), 2);
  Run(121);
  EXPECT_EQ(DataArmyTechnology.getTechnologyLevelByGroupID(kRifles), 2);
  EXPECT_EQ(Building(1).state, BUILDING_STATE::kBuildingState_Normal);
  EXPECT_FALSE(host::Research(kRifles));  // nothing above
  host::SpeedUpResearch();                // and nothing to end
  // One for the upgrade and one for the research. The refused order and the speed-up with nothing
  // to end add none.
  EXPECT_EQ(CountPosted(e_event_type_queue_red_point), 2);
}

TEST_F(CityTest, ResearchBeginsWhereItemsHaveJustEndedAnother) {
  server.buildings = {TRBBuilding{.id = 1, .modelId = kCentre, .level = 1, .state = 0}};
  host::LoadPlayerData();
  EXPECT_TRUE(host::Research(kRifles));
  // The client counts the rifles as done, but the server still has them under way. The next
  // research must begin all the same, and both levels must reach the server.
  DataArmyTechnology.technologyUpLevel(kRifles);  // the server hasn't answered yet
  EXPECT_TRUE(host::Research(kGunners));
  EXPECT_EQ(Building(1).state, BUILDING_STATE::kBuildingState_Build_Busy);
  // Far more than the 60 seconds that the research takes. It still goes on, because time meant for
  // an upgrade of the building must not be taken off a research in it.
  local_city::Shorten(1, 3600);  // items for an upgrade of the centre, which come late, don't end it
  EXPECT_EQ(server.buildings[0].state, BUILDING_STATE::kBuildingState_Build_Busy);
  Run(61);
  host::LoadPlayerData();  // the server has both, too
  for (const std::int64_t group : {kRifles, kGunners}) {
    EXPECT_EQ(DataArmyTechnology.getTechnologyLevelByGroupID(group), 2);
  }
  EXPECT_EQ(Building(1).state, BUILDING_STATE::kBuildingState_Normal);
}

TEST_F(CityTest, OutputIsGatheredAsFarAsThereIsRoom) {
  // Gathered wood flies to this node, and the event counted below tells its arrival.
  const auto node = Node::create();
  GlobleFunc.RegisterResouceInfo(resourceFlyItemType::kResourceFlyItemType_Wood, node);
  host::city.gatheredAt[1] = host::clocks.serverTime;
  EXPECT_EQ(DataBuilding.getResourceBuildingOutputType(kMill), ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_WOOD);
  EXPECT_EQ(DataBuilding.getResourceBuildingOutputState(1), 1);
  host::clocks.serverTime += 3'600'000 * 2;
  EXPECT_EQ(DataBuilding.getResourceBuildingOutputState(1), 2);
  // Two hours at 60 make 120, but with 500 in store there is room for 80. Those are taken on both
  // sides, and 40 stay in the mill.
  DataPlayer.maxWood = 580;
  Choose(1, kBuildingOperation_resource_gather);
  EXPECT_EQ(DataPlayer.wood, 580);
  EXPECT_EQ(server.player.wood, 580);
  EXPECT_EQ(host::GetOutput(1).amount, 40);  // the rest waits
  Run(1.1);
  EXPECT_EQ(CountPosted(e_event_fly_resource_item_move_end), 1);
  host::clocks.serverTime += 3'600'000 * 20;
  EXPECT_EQ(DataBuilding.getResourceBuildingOutputState(1), 3);
  // 20 more hours would make 1200, but the mill stops at 600, ten hours of its output, and state 3
  // tells that it is full.
  EXPECT_EQ(host::GetOutput(1).amount, 600);

  // Player 1 has just emptied his mill. Player 2 has a building with the same number and must not
  // take over that time: with none of his own, his mill counts as full.
  host::city.gatheredAt[1] = host::clocks.serverTime;
  server.player.id = 2;  // the buildings of another player have the same numbers
  Login();
  EXPECT_EQ(host::GetOutput(1).amount, 600);
}
