/*
 * Shortens building, training and research work and the cooling of hero slots through the speed-up
 * window, with items, diamonds or an advert, and checks both the player's data and the requests.
 * For buildings, costs and results are booked at once and taken back if the server refuses. For a
 * slot, the diamonds go when the answer comes, and until then a further request waits or is
 * dropped. GetSpeedupJob finds the work and its times, GetSpeedupItems the items that fit it, and
 * ChooseSpeedupItems how many to use. Clock values are milliseconds, while the tables and helpers
 * take seconds.
 */
#include "game/building/building_messages.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_symbiosis.h"
#include "game/items/speedup_job.h"
#include "game/items/windows/window_301_item_speedup.h"
#include "game/player/service_messages.h"
#include "game/shop/data_shop.h"
#include "host/city.h"
#include "host/commands.h"
#include "host/data/army.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "tests/fixture.h"

namespace {

using namespace BUILDING_STATE;
using namespace ENUM_BUILDING_MODEL_ID;

constexpr std::int64_t kNow = 1'000'000'000;  // ms
constexpr std::int64_t kHouse = 1, kBarracks = 2, kCentre = 3, kRifles = 501;

// Items: 1 and 2 for buildings, 3 for training, 11 to 13 for any work.
class ItemSpeedupTest : public GameTest {
 protected:
  ItemSpeedupTest() {
    host::clocks.serverTime = kNow;
    // item_para3 is the number of seconds an item takes off, so item 13 helps nobody and must not
    // be chosen. batch_limited lets one request take 10 of item 2 at most. Item 11 alone names
    // places where more can be had.
    Config("ct_item",
           "ID,item_type,item_rank,item_para3,batch_limited,access,apear_level,recommend\n"
           "1,build_speedup,5,300,99\n2,build_speedup,6,60,10\n3,train_speedup,9,300,99\n"
           "11,all_speedup,1,300,99,7|8,1|50,1|0\n12,all_speedup,2,3600,99\n13,all_speedup,3,0,99");
    Config("ct_country_model", "id,type,usa_data_id\n103,2,20\n104,2,20\n115,2,20\n501,1,30");
    // The row is the data id plus the level: at level 1, an upgrade uses row 21 with 3000 seconds,
    // and the research of rifles uses row 31 of the next table with 1000.
    Config("ct_new_buildings", "id,levelup_time\n20,7200\n21,3000\n22,36000");
    Config("ct_new_army", "id,levelup_time\n30,0\n31,1000");
    Config("ct_advertisment_config", "id,unlock,unlock_para,daily_limited\n10003,3,0,2");
    Config("ct_jump", "id,function_id,activity_id,scene_id,ui_id,name\n7,-1,-1,2,340,shop");
    Config("ct_hero_config", "id,value\n4,480");
    DataPlayer.nation = 1;
    DataPlayer.diamond = 1000;
    EnterScene();
  }

  static void Own(const std::map<std::int64_t, std::int64_t>& items) {
    std::vector<Ref<ItemRecord>> records;
    for (const auto& [id, count] : items) records.push_back(MakeRef(ItemRecord{id, count}));
    UpdatePlayerItems(records);
  }
  // A job with this many seconds left.
  static TRBBuilding Job(std::int64_t id, std::int64_t modelId, int state, std::int64_t rest) {
    // Started 500 seconds ago and first due in 500, so the whole work takes 1000. rest moves
    // completeTime alone, as if some time had already been saved.
    return {.id = id,
            .modelId = modelId,
            .level = 1,
            .state = state,
            .startTime = kNow - 500'000,
            .completeTime = kNow + rest * 1000,
            .origCompleteTime = kNow + 500'000};
  }
  static void Upgrade(std::int64_t rest) {
    SaveBuilding(Job(kHouse, BUILDING_MODEL_ID_AttackArmy + 1, kBuildingState_Levelup, rest));
  }
  static void Train(std::int64_t rest) {
    SaveBuilding(Job(kBarracks, BUILDING_MODEL_ID_AttackArmy, kBuildingState_Build_Busy, rest));
  }
  static void Research(std::int64_t rest) {
    // The building's own end is set to now, so the time left has to come from the technology
    // record.
    SaveBuilding(Job(kCentre, BUILDING_MODEL_ID_SoldierCenter, kBuildingState_Build_Busy, 0));
    GameScriptDataCenter.technologies = {{.modelId = kRifles, .level = 1, .completeTime = kNow + rest * 1000}};
  }
  // The second symbiosis slot, which cools for this many seconds.
  static Ref<SymbiosisSlotRecord> Slot(std::int64_t rest) {
    return MakeRef(SymbiosisSlotRecord{.slot = 2, .endTime = kNow + rest * 1000});
  }
  void CoolSlot() {
    server.Reply<SymbiosisInfoRequest>({.slots = {Slot(3600)}});
    RequestHeroSymbiosisInfo();
    Settle();
  }
  Ref<WindowBase> OpenFor(std::int64_t buildingId) { return Open(SpeedupWindowParam{.id = buildingId}); }
  std::string Listed() {
    std::string text;
    for (const SpeedupItem& item : GetSpeedupItems(GetSpeedupJob({.id = last_})->type)) {
      text += std::to_string(item.item->itemId) + " ";
    }
    return text;
  }
  void TapItem(int number) {
    Tap(ListIn(Window("item_speedup")->root->At("slider_prop"))->ShowRow(0)->At("item" + std::to_string(number)));
  }
  template <class Request> std::string SentItems() {
    std::string text;
    for (const Request& request : server.Sent<Request>()) {
      for (const ItemRecord& item : request.items) {
        text += std::to_string(item.itemId) + "x" + std::to_string(item.count) + " ";
      }
    }
    return text;
  }

  std::int64_t last_ = kHouse;
};

TEST_F(ItemSpeedupTest, EachWorkHasItsItemsAndItsTimes) {
  Own({{1, 1}, {2, 1}, {3, 1}, {11, 1}, {12, 1}, {13, 1}});
  Upgrade(1200);
  Train(250);
  Research(400);
  const struct {
    std::int64_t building;
    int type;
    const char* items;
    std::int64_t total, done;  // seconds
  } cases[] = {{kHouse, SPEEDUP_TYPE::UPGRADE, "1 2 11 12 13 ", 3000, 1800},
               {kBarracks, SPEEDUP_TYPE::TRAIN, "3 11 12 13 ", 1000, 750},  // the saved time counts as done
               {kCentre, SPEEDUP_TYPE::RESEARCH, "11 12 13 ", 1000, 600}};
  // The time done is the total less the rest, not the time since the stored start. Training began
  // 500 seconds ago, but with 250 of 1000 left, 750 count as done, and the job's startTime lies
  // that far back.
  for (const auto& [building, type, items, total, done] : cases) {
    const auto job = GetSpeedupJob({.id = building});
    ASSERT_TRUE(job);
    EXPECT_EQ(job->type, type);
    EXPECT_EQ(job->totalTime, total * 1000);
    EXPECT_EQ(kNow - job->startTime, done * 1000);
    last_ = building;
    EXPECT_EQ(Listed(), items);
    const auto window = OpenFor(building);
    // The bar is 5 wide when empty and gains 332 when full: 1800 of 3000 seconds give 5 + 199.2.
    EXPECT_NEAR(window->root->At("exp_progress")->getContentSize().width,
                5 + 332.0 * static_cast<double>(done) / static_cast<double>(total), 0.1);
    EXPECT_EQ(window->root->getSkin(), type == SPEEDUP_TYPE::UPGRADE ? "ad" : "prop");
  }
}

TEST_F(ItemSpeedupTest, TheBestItemsAreChosen) {
  // Where items fit into the rest, as many whole ones are taken as waste nothing: 760 / 300 gives
  // 2. For 900 seconds 15 of item 2 would fit, but its batch ends at 10. If a single item is
  // already too long, as 3600 seconds are for 100, one is chosen all the same. With item 13 alone,
  // nothing is chosen.
  const struct {
    int type;
    std::map<std::int64_t, std::int64_t> owned;
    std::int64_t seconds, item, count;
  } cases[] = {
      {SPEEDUP_TYPE::UPGRADE, {{1, 5}, {2, 20}}, 760, 1, 2},
      {SPEEDUP_TYPE::UPGRADE, {{1, 5}, {2, 20}}, 300, 1, 1},    // to the second
      {SPEEDUP_TYPE::UPGRADE, {{1, 1}, {2, 20}}, 900, 1, 1},    // one kind alone
      {SPEEDUP_TYPE::UPGRADE, {{2, 20}, {12, 3}}, 900, 2, 10},  // as many as one request takes
      {SPEEDUP_TYPE::TRAIN, {{3, 1}, {11, 9}}, 600, 3, 1},      // its own before general ones
      {SPEEDUP_TYPE::RESEARCH, {{12, 4}}, 100, 12, 1},
      {SPEEDUP_TYPE::RESEARCH, {{11, 4}, {12, 4}, {13, 4}}, 100, 11, 1},  // the shortest that helps
      {SPEEDUP_TYPE::RESEARCH, {{13, 4}}, 100, 0, 0}};
  for (const auto& [type, owned, seconds, chosen, count] : cases) {
    Own(owned);
    auto items = GetSpeedupItems(type);
    ChooseSpeedupItems(items, type, seconds);
    for (const SpeedupItem& item : items) {
      EXPECT_EQ(item.costItemCount, item.item->itemId == chosen ? count : 0) << item.item->itemId << " for " << seconds;
    }
  }
}

TEST_F(ItemSpeedupTest, ItemsShortenAJobAndComeBackWhenRefused) {
  Upgrade(1000);
  Own({{1, 5}, {2, 20}});
  // The bag's record is set to 3 directly. Two are booked out before the answer, which leaves 1,
  // and the refusal must bring back just those two.
  GetItemData(1)->count = 3;
  server.Refuse<BuildingSpeedupRequest>();
  OpenFor(kHouse);
  Tap("shiyong");
  EXPECT_EQ(SentItems<BuildingSpeedupRequest>(), "1x2 ");  // the last minutes are free
  EXPECT_EQ(GetItemNum(1), 1);
  Settle();
  EXPECT_EQ(GetItemNum(1), 3);
  EXPECT_EQ(GetItemData(1)->status, 0);  // not new

  server.On<BuildingSpeedupRequest>([](const BuildingSpeedupRequest&) {
    return BuildingSpeedupReply{.building = Job(kHouse, 104, kBuildingState_Levelup, 400)};
  });
  Tap("shiyong");
  Settle();
  EXPECT_EQ(GetItemNum(1), 1);
  EXPECT_EQ(LabelOf(Window("item_speedup"), "exp_label"), "00:06:39");
  EXPECT_EQ(LabelOf(Window("item_speedup"), "zuanshi_button/btn_label"),
            "{T=rich/btn_consume_11_diamond.png}{C=#FFFFFF}3");
}

TEST_F(ItemSpeedupTest, SeveralOfATappedItemAreOffered) {
  Research(1801);
  Own({{11, 10}});
  OpenFor(kCentre);
  TapItem(1);
  // One item is used at the tap, and the bubble offers more of it: 1801 - 300 leaves 1501 seconds,
  // which take 5 whole items. With 600 seconds, the first item leaves room for a single further
  // one, and no bubble opens.
  ASSERT_TRUE(IsOpen("floating_window"));
  Settle();
  Tap("num");
  EXPECT_EQ(SentItems<ResearchSpeedupRequest>(), "11x1 11x5 ");
  EXPECT_EQ(GetItemNum(11), 4);
  Settle();
  Research(600);
  OpenFor(kCentre);
  TapItem(1);
  EXPECT_FALSE(IsOpen("floating_window"));
}

TEST_F(ItemSpeedupTest, TheWasteOfMuchTimeIsAskedAbout) {
  Text("loc_over_time_tips_content", "{0} too much");
  Own({{11, 1}, {12, 1}});
  Train(1);
  OpenFor(kBarracks);
  TapItem(1);  // 299 seconds too much
  EXPECT_FALSE(IsOpen("confirm_dialog"));
  EXPECT_EQ(host::FindBuilding(kBarracks)->state, kBuildingState_Normal);  // before the answer
  EXPECT_EQ(CountPosted(event_training_new_unit::kEvent), 1);
  Settle();
  EXPECT_FALSE(IsOpen("item_speedup"));

  Research(100);
  OpenFor(kCentre);
  // Item 12 takes off 3600 seconds where 100 are left. The 3500 too many make 58 whole minutes and
  // are worth a question, unlike the 299 seconds above.
  Tap("shiyong");
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  EXPECT_EQ(LabelOf(Window("confirm_dialog"), "replace_label"), "58loc_minute too much");
  Tap("quxiao");
  EXPECT_EQ(GetItemNum(12), 1);
  Tap("shiyong");
  // The work ends while the question is open. Agreeing now would spend an item on nothing, so both
  // windows have to go.
  host::clocks.serverTime += 101'000;
  Step();
  EXPECT_FALSE(IsOpen("confirm_dialog"));  // the time has run out
  EXPECT_FALSE(IsOpen("item_speedup"));
  EXPECT_EQ(server.CountSent<ResearchSpeedupRequest>(), 0);
}

TEST_F(ItemSpeedupTest, WithoutAReadableAnswerItemsMayBeSpent) {
  // A lost or unreadable answer doesn't tell whether the server has taken the items, so they
  // aren't given back as after a refusal. The building's shortened time is fetched from the server
  // instead and shows in the window.
  const std::function<void()> answers[] = {
      [] { server.Lose<BuildingSpeedupRequest>(); }, [] { server.Garble<BuildingSpeedupRequest>(); }};
  for (const auto& answer : answers) {
    Upgrade(1000);
    Own({{1, 2}});
    answer();
    OpenFor(kHouse);
    server.Refuse<ResearchSpeedupRequest>();
    SendRequestQuietly(ResearchSpeedupRequest());  // its refusal says nothing about the items
    Tap("shiyong");
    server.buildings.front().completeTime = host::clocks.serverTime + 400'000;  // shortened
    Run(host::kRequestTimeout + 1);
    EXPECT_EQ(GetItemNum(1), 0);
    EXPECT_EQ(LabelOf(Window("item_speedup"), "exp_label").substr(0, 5), "00:06");
    Close("item_speedup");
  }
}

TEST_F(ItemSpeedupTest, ARefusedEndIsTakenBack) {
  Upgrade(1000);
  Own({{12, 1}});
  server.Refuse<BuildingSpeedupRequest>();
  host::Select(kHouse);
  OpenFor(kHouse);
  TapItem(1);
  // Item 12 has 2600 seconds too many for this job, hence the question. The upgrade then counts as
  // done before the answer, so the refusal has to undo the level, the state, the item and the copy
  // that the menu holds.
  Tap("confirm");
  EXPECT_EQ(host::FindBuilding(kHouse)->level, 2);
  Settle();
  EXPECT_EQ(host::FindBuilding(kHouse)->level, 1);
  ASSERT_TRUE(gBuildTasks.buildingData);
  EXPECT_EQ(gBuildTasks.buildingData->level, 1);  // in the menu over it
  EXPECT_EQ(host::FindBuilding(kHouse)->state, kBuildingState_Levelup);
  EXPECT_EQ(GetItemNum(12), 1);
  TapItem(1);
  EXPECT_TRUE(IsOpen("confirm_dialog"));
}

TEST_F(ItemSpeedupTest, ABagMayHoldMoreThanCanBeReckoned) {
  // Multiplying such a count by an item's seconds, or adding two of them, overflows a signed
  // 64-bit number, which is undefined in C++. The total has to be limited on the way and still
  // count as enough.
  Own({{1, std::numeric_limits<std::int64_t>::max()}, {2, std::numeric_limits<std::int64_t>::max()}});
  Upgrade(1200);
  OpenFor(kHouse);
  for (const ShownUIRequest& shown : server.Sent<ShownUIRequest>()) EXPECT_FALSE(shown.uiParam);  // nothing is lacking
}

TEST_F(ItemSpeedupTest, WithoutItemsItSaysWhereToGetThem) {
  Research(400);
  const auto window = OpenFor(kCentre);
  EXPECT_EQ(window->root->getSkin(), "jump");
  EXPECT_EQ(ListIn(window->root->At("slider_jump"))->GetRowCount(), 1);  // the other one comes later
  Tap("qianwang");
  EXPECT_TRUE(IsOpen("skin_addition_total"));
  EXPECT_FALSE(IsOpen("item_speedup"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_resource_not_enough_close), 1);
}

TEST_F(ItemSpeedupTest, DiamondsEndAJob) {
  Upgrade(1000);
  OpenFor(kHouse);
  // Ending the job costs 13, as the fall from 30 to 17 shows, so 3 aren't enough and the job goes
  // on. That is less than the 17 minutes begun in 1000 seconds, because the last ones are free.
  DataPlayer.diamond = 3;
  Tap("zuanshi");
  EXPECT_EQ(DataPlayer.askedToBuyDiamond, 1);
  EXPECT_TRUE(IsOpen("item_speedup"));
  DataPlayer.diamond = 30;
  Tap("zuanshi");
  EXPECT_FALSE(IsOpen("item_speedup"));
  EXPECT_EQ(host::FindBuilding(kHouse)->level, 2);
  EXPECT_EQ(DataPlayer.diamond, 17);

  // The last minutes cost nothing.
  Upgrade(200);
  Own({{1, 5}});
  const auto window = OpenFor(kHouse);
  EXPECT_EQ(LabelOf(window, "zuanshi_button/btn_label"), "loc_free");
  Tap("shiyong");
  EXPECT_FALSE(IsOpen("item_speedup"));
  EXPECT_EQ(DataPlayer.diamond, 17);
  EXPECT_EQ(GetItemNum(1), 5);
}

TEST_F(ItemSpeedupTest, ResearchIsShortenedEndedAndCancelled) {
  Config("ct_new_army", "id,levelup_time,cost_gold\n32,1000,80");  // the third level
  server.buildings = {{.id = kCentre, .modelId = BUILDING_MODEL_ID_SoldierCenter, .level = 1}};
  host::LoadPlayerData();
  DataPlayer.diamond = 1000;
  DataPlayer.gold = 100;
  Own({{11, 2}});
  // Answers from the server's own record, shortened by what was sent: 2 x 300 off 1000 leaves 400.
  // Research has no free minutes, so the rest costs 7 diamonds, one for each minute begun.
  server.On<ResearchSpeedupRequest>([](const ResearchSpeedupRequest& request) {
    TRBTechnology& research = server.technologies.at(0);
    *research.completeTime -= 300'000 * request.items.at(0).count;
    return ResearchSpeedupReply{.techObject = research};
  });
  const auto getLevel = [] { return DataArmyTechnology.getTechnologyLevelByGroupID(kRifles); };
  ASSERT_TRUE(host::Research(kRifles));
  OpenFor(kCentre);
  Tap("shiyong");
  Settle();
  EXPECT_EQ(LabelOf(Window("item_speedup"), "exp_label"), "00:06:39");
  Tap("zuanshi");
  EXPECT_EQ(DataPlayer.diamond, 993);
  EXPECT_EQ(getLevel(), 2);
  EXPECT_FALSE(IsOpen("item_speedup"));

  ASSERT_TRUE(host::Research(kRifles));
  EXPECT_EQ(DataPlayer.gold, 20);
  host::Cancel(kCentre);
  EXPECT_EQ(DataPlayer.gold, 100);
  // Runs past the 1000 seconds that the cancelled research would have taken; if its end were still
  // awaited, the level would rise to 3.
  Run(1001);
  EXPECT_EQ(getLevel(), 2);
}

TEST_F(ItemSpeedupTest, TheRestOfASymbiosisSlotIsShortened) {
  CoolSlot();
  Own({{1, 5}, {11, 2}});
  // A slot belongs to no building, so id is -1, and the type and the slot say what is meant. Item
  // 1 is for buildings and doesn't fit, so the two general items are used.
  const auto window = Open(SpeedupWindowParam{.id = -1, .speedupType = 5, .symbiosisSlot = 2});
  EXPECT_EQ(window->root->getSkin(), "prop");  // no advert
  server.Reply<SymbiosisSpeedRequest>({Slot(3000)});
  Tap("shiyong");
  Tap("shiyong");  // in vain: the first hasn't been answered, and nothing lies over the window
  EXPECT_EQ(SentItems<SymbiosisSpeedRequest>(), "11x2 ");
  Settle();
  EXPECT_EQ(LabelOf(window, "exp_label"), "00:49:59");
  Tap("zuanshi");
  // Diamonds for a slot are taken when the answer comes, unlike those for a building. 3000 seconds
  // cost 50.
  EXPECT_EQ(DataPlayer.diamond, 1000);
  Settle();
  EXPECT_EQ(DataPlayer.diamond, 950);
  EXPECT_FALSE(IsOpen("item_speedup"));
}

TEST_F(ItemSpeedupTest, ASlotIsPaidOnceAndTheBubblesItemsFollow) {
  CoolSlot();
  Own({{11, 20}});
  const SpeedupWindowParam param{.id = -1, .speedupType = 5, .symbiosisSlot = 2};
  Open(param);
  server.Reply<SymbiosisSpeedRequest>({Slot(3300)});
  TapItem(1);
  // Tapped before the first item is answered, so these ten wait and are sent after the reply: 20 -
  // 1 - 10 leaves 9.
  Tap("num");
  EXPECT_EQ(SentItems<SymbiosisSpeedRequest>(), "11x1 ");
  Step(2);
  EXPECT_EQ(SentItems<SymbiosisSpeedRequest>(), "11x1 11x10 ");
  Settle();
  EXPECT_EQ(GetItemNum(11), 9);

  // Closing the window or opening it again doesn't let the player pay twice; a refusal does.
  Forget();
  server.Refuse<SymbiosisSpeedRequest>();
  // The pending payment is tied to the slot and not to the window, so the second round sends
  // nothing. The refusal frees the slot for another try.
  for (int i = 0; i < 2; ++i) {
    Open(param);
    Tap("zuanshi");
    Close("item_speedup");
  }
  EXPECT_EQ(server.Sent<SymbiosisSpeedRequest>().size(), 1u);
  Settle();
  Open(param);
  Tap("zuanshi");
  EXPECT_EQ(server.Sent<SymbiosisSpeedRequest>().size(), 2u);
}

TEST_F(ItemSpeedupTest, WhatWaitedForARefusedSpeedUpIsForgotten) {
  const auto other = MakeRef(SymbiosisSlotRecord{.slot = 3, .endTime = kNow + 1000});
  server.Reply<SymbiosisInfoRequest>({.slots = {Slot(3600), other}});
  RequestHeroSymbiosisInfo();
  Settle();
  Own({{11, 20}});
  const SpeedupWindowParam param{.id = -1, .speedupType = 5, .symbiosisSlot = 2};
  for (const bool isOpenedAgain : {false, true}) {
    Forget();
    Open(param);
    server.Refuse<SymbiosisSpeedRequest>();
    TapItem(1);
    if (isOpenedAgain) {
      Close("item_speedup");
      Open(param);
      TapItem(1);
    }
    Tap("num");
    Settle();
    // An accepted speed-up of slot 3 would set off the items still waiting for slot 2, had the
    // refusal not removed them. In the second round the wait begins in a window that was opened
    // after the request.
    server.Reply<SymbiosisSpeedRequest>({other});
    RequestHeroSymbiosisSlotSpeed(3, true, {});
    Settle();
    EXPECT_EQ(SentItems<SymbiosisSpeedRequest>(), "11x1 ");
    EXPECT_EQ(GetItemNum(11), 20);
  }
}

TEST_F(ItemSpeedupTest, ItemsThatComeBackShowInTheWindowThatIsOpenByThen) {
  CoolSlot();
  Own({{11, 2}});
  const SpeedupWindowParam param{.id = -1, .speedupType = 5, .symbiosisSlot = 2};
  server.Refuse<SymbiosisSpeedRequest>();
  Open(param);
  Tap("shiyong");
  Close("item_speedup");
  const auto window = Open(param);
  // Both items are booked out while the answer is pending, so the new window has none to offer. It
  // must redraw itself when the refusal brings them back.
  EXPECT_EQ(window->root->getSkin(), "jump");
  Settle();
  EXPECT_EQ(window->root->getSkin(), "prop");
}

TEST_F(ItemSpeedupTest, AnAdvertShortensBuilding) {
  Upgrade(2000);
  const auto window = OpenFor(kHouse);
  Tap("ad");
  EXPECT_TRUE(IsOpen("advertisment"));  // which plays the video; its end:
  Close("advertisment");
  gShopData.funcAdvertismentInfo[10003].watched = 1;
  gShopData.watchedFuncId = 10003;
  // The event doesn't say which window the advert was for; advertismentWindowId does. The check at
  // the start of the second round proves that 33 sent nothing, while 301 sends the request.
  for (const int asking : {33, 301}) {
    EXPECT_EQ(server.CountSent<BuildingSpeedupRequest>(), 0);
    gShopData.advertismentWindowId = asking;
    PostEvent(EVENT_TYPE::e_event_type_watched_func_advertisment);
  }
  EXPECT_EQ(server.Sent<BuildingSpeedupRequest>().at(0).optType, 12);
  Settle();
  EXPECT_TRUE(IsOpen("item_speedup"));
  EXPECT_EQ(window->root->getSkin(), "jump2");
  // watched reaches daily_limited, 2, so the advert is no longer offered, neither in the open
  // window nor when it is opened again.
  gShopData.funcAdvertismentInfo[10003] = {.watched = 2, .claimed = 2};
  PostEvent(EVENT_TYPE::e_event_type_update_func_advertisment);
  EXPECT_EQ(window->root->getSkin(), "jump") << "that was today's last one";
  OpenFor(kHouse);
  EXPECT_EQ(window->root->getSkin(), "jump");
}

TEST_F(ItemSpeedupTest, ItFollowsTheHelpOfAllies) {
  Own({{11, 5}});
  Upgrade(2000);
  const auto window = OpenFor(kHouse);
  // Job counts from kNow, so after a second of the 990 the label shows 16 minutes. With 4, the end
  // falls within the next run, and the window closes by itself.
  Upgrade(990);
  Run(1);
  EXPECT_EQ(window->root->At("exp_label")->getString().substr(0, 5), "00:16");
  Upgrade(4);
  Run(4);
  EXPECT_FALSE(IsOpen("item_speedup"));
  Upgrade(900);
  OpenFor(kHouse);
  SaveBuilding({.id = kHouse, .state = kBuildingState_Normal});  // they have ended it
  Run(1);
  EXPECT_FALSE(IsOpen("item_speedup"));
}

TEST_F(ItemSpeedupTest, ItStaysOpenUntilTheAnswerThatEndsTheJob) {
  Own({{11, 5}});
  Upgrade(290);
  server.Hold<BuildingSpeedupRequest>();
  OpenFor(kHouse);
  // The item's 300 seconds cover the 290 that are left, so there is nothing more to count down. A
  // refusal could still undo that end, so the window stays until the held answer is released.
  TapItem(1);
  SaveBuilding({.id = kHouse, .state = kBuildingState_Normal, .completeTime = kNow});  // a host may keep the end
  Run(2);
  EXPECT_TRUE(IsOpen("item_speedup"));
  server.Release<BuildingSpeedupRequest>();
  Settle();
  EXPECT_FALSE(IsOpen("item_speedup"));
}

TEST_F(ItemSpeedupTest, ItClosesWhenThereIsNothingToShorten) {
  // Covers three ways of having no work: a centre without research, a building id that doesn't
  // exist, and a cancel message that arrives while the window is open.
  Research(1000);
  GameScriptDataCenter.technologies.clear();
  OpenFor(kCentre);
  EXPECT_FALSE(IsOpen("item_speedup"));
  OpenFor(77);  // no such building
  EXPECT_FALSE(IsOpen("item_speedup"));
  Upgrade(1000);
  OpenFor(kHouse);
  event_soldier_message_back cancelled;
  cancelled.SetOperationId(EVENT_TYPE::e_event_soldier_message_back_cancel_train);
  PostEvent(cancelled.Make());
  EXPECT_FALSE(IsOpen("item_speedup"));
}

}  // namespace
