/*
 * Sends the server's pushes to the player's handlers and checks what they leave in gPlayerData,
 * DataPlayer, the building list, the windows and the messages. Push() delivers one and lets it
 * settle, so that each check sees a finished state. Many tests send several in a row, because the
 * handlers depend on what came before, such as a login that must precede the power display. The
 * last test sends damaged forms of the pushes and then a whole login, to prove that the handlers
 * still work.
 */
#include "game/player/pushes.h"

#include "game/common/enums.h"
#include "game/guide/guide.h"
#include "game/items/item_messages.h"
#include "game/player/cosmetics.h"
#include "game/player/data_player.h"
#include "game/player/player_pushes.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "tests/fixture.h"
#include "tests/push_mutations.h"

namespace {

class PushesTest : public GameTest {
 protected:
  PushesTest() {
    DataPlayer.id = 1;
    DataPlayer.level = 20;
    DataPlayer.nation = 1;
    EnterScene();
    // Entering the scene may already have posted events and messages; they are dropped so that the
    // tests count only their own.
    Forget();
  }

  void Push(const auto& push) {
    server.Push(push);
    Settle();
  }
};

// A login for player 1, the id the fixture uses. It brings a castle and a march skin but no name
// board, so that the default for an absent skin can be checked too.
PlayerLoginPush MakeLogin() {
  PlayerLoginPush login;
  login.playerInfo.playerId = 1;
  login.playerInfo.name = "Alex";
  login.playerInfo.level = 12;
  login.playerInfo.power = 500;
  login.playerInfo.maxPower = 600;
  login.playerInfo.zoneDay = 3;
  login.playerInfo.headIcon = {102, 5};
  login.playerInfo.curSkins.skins = {{SKIN_TYPE::CASTLE, {20001, 9}}, {SKIN_TYPE::MARCH, {40001, 0}}};
  login.dispatchTroops = {{5, 100}, {6, 200}};
  return login;
}

TEST_F(PushesTest, TheLoginFillsThePlayersData) {
  Push(MakeLogin());
  EXPECT_EQ(gPlayerData.playerInfo.name, "Alex");
  EXPECT_EQ(gPlayerData.oldLevel, 12);
  EXPECT_EQ(gPlayerData.power, 500);
  EXPECT_EQ(gPlayerData.useHead.cfgId, 102);
  EXPECT_EQ(gPlayerData.useCastleSkin.cfgId, 20001);
  EXPECT_EQ(gPlayerData.useMarchSkin.cfgId, 40001);
  EXPECT_EQ(gPlayerData.useNameBoardSkin.cfgId, kDefaultSkin);

  // Another account finds nothing of this one's private talks.
  gPlayerData.customerChatMsg = {{.content = "I lost my tank"}};
  // The same player id keeps the talks with customer service; only the login of player 2 removes
  // them.
  Push(MakeLogin());
  EXPECT_EQ(gPlayerData.customerChatMsg.size(), 1u);
  auto other = MakeLogin();
  other.playerInfo.playerId = 2;
  Push(other);
  EXPECT_TRUE(gPlayerData.customerChatMsg.empty());

  // What a later login leaves out is at its default again.
  Push(PlayerLoginPush{});
  EXPECT_EQ(gPlayerData.oldLevel, 1);
  EXPECT_EQ(gPlayerData.useHead.cfgId, kDefaultHead);
  EXPECT_EQ(gPlayerData.useHead.expireAt, 0);
  EXPECT_EQ(gPlayerData.useFrame.cfgId, kDefaultSkin);
  EXPECT_EQ(gPlayerData.useCastleSkin.cfgId, kDefaultSkin);
  EXPECT_TRUE(gPlayerData.dispatchTroops.empty());

  // The second argument makes this something other than a plain push. It must be ignored, so the
  // level stays 1 and does not become 12.
  server.Push(MakeLogin(), 1);  // no ordinary push
  Settle();
  EXPECT_EQ(gPlayerData.oldLevel, 1);
}

TEST_F(PushesTest, FunctionsThatHaveOpenedAreQueuedOnceALogin) {
  // The maze opens with the day that the login itself brings; the mine war stays closed.
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n23,1,2,3\n9,1,1,1\n25,1,1,99\n7,1,1,1\n20,0,1,1");
  // The zone day 3 comes with this login, so it has to be stored before the conditions are tested,
  // or the function that opens on day 3 would not be queued.
  auto login = MakeLogin();
  // The corps battle is recorded as already dealt with, so it is not queued again.
  login.triggerGuides = {{TRIGGER_GUIDE::Corps_Battle_Unlock, 1}};
  const auto queued = [] {
    std::vector<std::int64_t> ids;
    for (const auto& row : gPlayerData.funcUnlockNew) ids.push_back(row->intValue("ID"));
    return ids;
  };
  const std::vector<std::int64_t> expected = {FUNC_UNLOCK_TYPE::eliteComponent, FUNC_UNLOCK_TYPE::maze};
  Push(login);
  EXPECT_EQ(queued(), expected);
  EXPECT_EQ(GetTriggerGuideValue(TRIGGER_GUIDE::Elite_Component_Unlock), 1);
  // Queuing the elite components sets their guide value, but the maze's stays unset or 0.
  EXPECT_EQ(GetTriggerGuideValue(TRIGGER_GUIDE::Maze_Unlock).value_or(0), 0);

  // The same login again, with and without clearing the cache first, must give the same two
  // entries: neither doubled nor lost.
  Push(login);
  EXPECT_EQ(queued(), expected);
  ClearPlayerCache();
  Push(login);
  EXPECT_EQ(queued(), expected);
}

TEST_F(PushesTest, PowerChangesAreShownFromTheLoginOn) {
  // Before the first login push the value is stored and announced by an event, but no window
  // opens.
  Push(PowerPush{300});
  EXPECT_EQ(gPlayerData.power, 300);
  EXPECT_FALSE(IsOpen("update_player_fight"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_combat_update_push), 1);

  Push(MakeLogin());
  // Zero is a real value and is stored, while the highest power stays at the 600 from the login.
  // Only the 700 that follows raises it.
  Push(PowerPush{0});
  EXPECT_TRUE(IsOpen("update_player_fight"));
  EXPECT_EQ(gPlayerData.power, 0);
  EXPECT_EQ(gPlayerData.maxPower, 600);
  Push(PowerPush{700});
  EXPECT_EQ(gPlayerData.maxPower, 700);
  // A push without a value differs from one with 0: it changes nothing, so the power stays 700.
  Push(PowerPush{});
  EXPECT_EQ(gPlayerData.power, 700);
}

TEST_F(PushesTest, ResourcesAndPurchasesReachTheHost) {
  Push(ResourcePush{TRBResourceType::GOLD, 900});
  Push(ResourcePush{TRBResourceType::DIAMOND, 50});
  Push(ResourcePush{13, 7});                              // token coins have one number everywhere
  Push(ResourcePush{TRBResourceType::CONTRIBUTE, 3000});  // the shops keep it
  EXPECT_EQ(DataPlayer.gold, 900);
  EXPECT_EQ(DataPlayer.diamond, 50);
  EXPECT_EQ(gPlayerData.tokenCoin, 7);

  // Sets the waiting state that a purchase leaves on the screen, so that the check below can tell
  // that the push ends it.
  GlobleFunc.AddWindowLoding();
  const auto award = MakeRef<Award>();
  // Only the diamonds of a purchase are booked here: 50 and 60 make 110, while the gold stays 900.
  award->resources = {{TRBResourceType::DIAMOND, 60}, {TRBResourceType::GOLD, 1}};
  Push(PurchasePush{award});
  EXPECT_EQ(DataPlayer.diamond, 110);
  EXPECT_EQ(DataPlayer.gold, 900);
  EXPECT_FALSE(host::IsBusy());
  // A purchase push without an award must be survived and books nothing.
  Push(PurchasePush{});
  EXPECT_EQ(DataPlayer.diamond, 110);
}

TEST_F(PushesTest, AwardsAreBookedAndShown) {
  Config("ct_item", "id,item_para4\n1001,0\n1002,0");
  Text("loc_collect_item_get_tips", "{0} x {1}");
  Text("loc_item_name_1001", "Steel");
  Text("loc_item_name_1002", "Oil");
  ModifyItemNum(1001, 1);
  const auto award = MakeRef<Award>();
  // Experience alone is no reason to open the reward window; it opens once the award holds items.
  award->exp = 5;
  Push(AwardPush{award});
  EXPECT_FALSE(IsOpen("custom_reward"));
  award->items = {{1001, 3}};
  Push(AwardPush{award});
  EXPECT_TRUE(IsOpen("custom_reward"));
  // One piece was held and three are added, which makes 4. The collected items below add another
  // four.
  EXPECT_EQ(GetItemNum(1001), 4);

  ItemsCollectedPush collected;
  collected.items = {{1002, 2}, {1001, 4}};
  Push(collected);
  EXPECT_EQ(GetItemNum(1001), 8);
  // Collected items are told one message each, in the order of the push, with the count put before
  // the name.
  EXPECT_EQ(Messages(), (std::vector<std::string>{"2 x Oil", "4 x Steel"}));
}

TEST_F(PushesTest, AFullMarqueeDropsWhatMayBeDropped) {
  Config("ct_broadcast", "id,type\n1,1\n2,2\n3,3\n11,1");
  Close("task_preview");  // nobody shows the news
  // Fills the queue to one below its limit of 100 with notices of type 1, which must all be kept.
  for (int i = 0; i < 99; ++i) Push(MarqueePush{1, {"winner"}});
  Push(MarqueePush{3});
  Push(MarqueePush{2});
  const auto& queue = gPlayerData.hoserRaceLamp;
  ASSERT_EQ(queue.size(), 100u);
  // Of the notices of type 3 and type 2 sent last, the one of type 2 stands at the end right after
  // the winners, so the one of type 3 had to give way.
  EXPECT_EQ(queue[98].param.at(0), "winner");
  EXPECT_EQ(queue[99].broadId, 2);
  Push(MarqueePush{11});
  EXPECT_EQ(queue.size(), 100u);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_activity_reward_update), 1);
  // A notice of type 1 is taken even when the queue is full and nothing can make room, so the
  // limit of 100 is not a hard one.
  Push(MarqueePush{1});
  EXPECT_EQ(queue.size(), 101u);

  Push(MarqueePush{4711});  // of a newer version: nobody could show it
  EXPECT_EQ(queue.size(), 101u);
}

TEST_F(PushesTest, ResearchBooksTheItemsOfSupportWeapons) {
  constexpr std::int64_t kWeapon = 301, kVoucher = 1001;
  Config("ct_item", "id,item_para4\n1001,0");
  Config("ct_country_model", "id,type,usa_data_id\n301,3,9001");
  // The row for a level is the base id 9001 plus the level minus one, and cost_item is what
  // reaching that level costs: nothing for level 1, five vouchers for level 2 and eight for level
  // 3.
  Config("ct_new_weapon", "id,cost_item\n9001,\n9002,\"1001,5\"\n9003,\"1001,8\"");
  ModifyItemNum(kVoucher, 20);
  TRBTechnology weapon;
  weapon.type = 3;
  weapon.modelId = kWeapon;
  weapon.level = 1;
  const auto push = [&](int optType, int level) {
    weapon.level = level;
    Push(ResearchPush{weapon, optType});
    return GetItemNum(kVoucher);
  };
  // When research starts, the push still carries the old level, so level 1 is charged by row 9002:
  // 20 - 5 = 15. Cancelling finds the same row and gives the five back.
  EXPECT_EQ(push(TechnologyOptType::TECHNOLOGY_LEVEL_UP_START, 1), 15);
  EXPECT_EQ(push(TechnologyOptType::TECHNOLOGY_LEVEL_UP_CANCEL, 1), 20);
  // Finishing at once brings the level already reached, so level 3 is charged by row 9003 itself
  // and not by the one after it: 20 - 8 = 12.
  EXPECT_EQ(push(TechnologyOptType::TECHNOLOGY_LEVEL_UP_IMMEDIATELY, 3), 12);
  // From level 0 the row is 9001, whose cost is empty. From level 3 it would be 9004, which does
  // not exist; both must leave the stock at 12.
  EXPECT_EQ(push(TechnologyOptType::TECHNOLOGY_LEVEL_UP_START, 0), 12);  // costs no item
  EXPECT_EQ(push(TechnologyOptType::TECHNOLOGY_LEVEL_UP_START, 3), 12);  // there is no fourth level
}

TEST_F(PushesTest, BuildingsAndBarracksFollowTheServer) {
  const auto building = [](std::int64_t id, std::int64_t modelId, int level) {
    TRBBuilding made;
    made.id = id;
    made.modelId = modelId;
    made.level = level;
    return made;
  };
  constexpr auto kLandmine = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Landmine;
  GameScriptDataCenter.buildings = {building(1, kLandmine, 1), building(2, kLandmine, 1), building(3, 101, 1)};
  TRBTechnology landmine;
  landmine.modelId = kLandmine;
  landmine.level = 4;
  // Land mines have one level for all of them: the research sets both buildings of that model to 4
  // and leaves the building of model 101 alone.
  Push(ResearchPush{landmine, TechnologyOptType::TECHNOLOGY_LEVEL_UP_IMMEDIATELY});
  EXPECT_EQ(GameScriptDataCenter.buildings[0].level, 4);
  EXPECT_EQ(GameScriptDataCenter.buildings[1].level, 4);
  EXPECT_EQ(GameScriptDataCenter.buildings[2].level, 1);

  gPlayerData.dispatchTroops = {{5, 100}, {6, 200}};
  // The troop list holds only what has changed. Type 6 goes from 200 to 250 as a new total, not as
  // an addition, and type 5 keeps its 100.
  Push(SoldiersTrainedPush{{building(3, 101, 2)}, {{6, 250}}});
  Run(0.1);
  EXPECT_EQ(GameScriptDataCenter.buildings[2].level, 2);
  EXPECT_EQ(gPlayerData.dispatchTroops, (std::map<std::int64_t, std::int64_t>{{5, 100}, {6, 250}}));
}

TEST_F(PushesTest, RefusedRequestsAreAnnounced) {
  // This error has an event of its own, so the general one is not posted and errorMsgType stays 0.
  PlayerResponseErrorHandler(13501, 3);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_hero_recruit_error), 1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_request_msg_error), 0);
  EXPECT_EQ(gPlayerData.errorMsgType, 0);

  SetIsTriggerGuide(true);
  // The same error ends a triggered guide only if it leads to the maze; a guide to the ore goes
  // on.
  SetTriggerGuideFunctionId(FUNC_UNLOCK_TYPE::ore);
  PlayerResponseErrorHandler(14401, 3);
  EXPECT_TRUE(GetIsTriggerGuide());
  SetTriggerGuideFunctionId(FUNC_UNLOCK_TYPE::maze);
  PlayerResponseErrorHandler(14401, 3);
  EXPECT_FALSE(GetIsTriggerGuide());
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_request_msg_error), 0);

  // The general event is posted for this error and once more for the refused request that follows,
  // which makes two. errorMsgType then holds the type of that last request.
  PlayerResponseErrorHandler(13448, 3);
  server.Refuse<CosmeticListRequest>(3);
  RequestHeadAndFrameList();
  Settle();
  EXPECT_EQ(gPlayerData.errorMsgType, 11115);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_request_msg_error), 2);
}

TEST_F(PushesTest, DamagedPushesDoNoHarm) {
  // The tables hold rows for the ids used below, so that the handlers get past their lookups and
  // work on the damaged values instead of stopping early.
  Config("ct_item", "id,item_para4\n1001,0\n1002,4");
  Config("ct_broadcast", "id,type\n1,1\n2,2");
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n23,1,2,3\n9,1,1,1");
  Config("ct_country_model", "id,type,usa_data_id\n301,3,9001");
  Config("ct_new_weapon", "id,cost_item\n9001,\"1001,5\"\n9002,\"1001,5\"");
  TRBBuilding building;
  building.id = 1;
  building.modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_MarshalCenter;
  building.level = 2;
  TRBTechnology weapon;
  weapon.type = 3;
  weapon.modelId = 301;
  weapon.level = 1;
  const auto award = MakeRef<Award>();
  award->items = {{1001, 3}, {1002, 1}};
  award->resources = {{TRBResourceType::DIAMOND, 60}, {TRBResourceType::GOLD, 1}};
  auto login = MakeLogin();
  login.triggerGuides = {{TRIGGER_GUIDE::Maze_Unlock, 1}};
  login.garrisonList = {MakeRef(HeroCampRecord{1, 20, 21})};
  ItemsCollectedPush collected;
  // Assigns only the Award part of the push, so its items and resources come from the award above
  // while its other fields keep their defaults.
  static_cast<Award&>(collected) = *award;

  SendMutations(login);
  SendMutations(PlayerSettingsPush{true});
  SendMutations(PowerPush{12'345});
  SendMutations(BuildingStartedPush{building});
  SendMutations(SoldiersTrainedPush{{building}, {{1, 50}}});
  SendMutations(ResearchPush{weapon, TechnologyOptType::TECHNOLOGY_LEVEL_UP_IMMEDIATELY});
  SendMutations(SupportWeaponPush{weapon});
  SendMutations(HeroExpPeriodPush{1'767'225'600'000});
  SendMutations(AwardPush{award});
  SendMutations(PurchasePush{award});
  SendMutations(PayRebatePush{30, true});
  SendMutations(AddictionPush{true});
  SendMutations(ResourcePush{TRBResourceType::DIAMOND, 60});
  SendMutations(FunctionReminderPush{1, MinePlunderedRecord{2, 300}});
  SendMutations(FunctionsUnlockedPush{{FUNC_UNLOCK_TYPE::radae, FUNC_UNLOCK_TYPE::maze}});
  SendMutations(MarqueePush{2, {"loc_a", "b"}});
  SendMutations(CorpsItemPush{MakeRef(CorpsItemRecord{1, 1002, 1, 0, 99})});
  // The same item comes twice, the second time with a count of 0, so adding and running out are
  // both met within one push.
  SendMutations(ItemsPush{{MakeRef(ItemRecord{1001, 5}), MakeRef(ItemRecord{1001, 0})}});
  SendMutations(collected);

  // The handlers are as good as before.
  Push(MakeLogin());
  EXPECT_EQ(gPlayerData.power, 500);
}

}  // namespace
