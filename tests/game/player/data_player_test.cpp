/*
 * Checks what player data survives a login. Clearing the cache resets what the server sends again
 * but keeps the rest, and ForgetOtherAccount then drops private data only if the player id differs
 * from that of the login before. Both work on the global gPlayerData, gShopData and the guide
 * state, so the tests fill these first and compare them afterwards.
 */
#include "game/player/data_player.h"

#include "game/common/enums.h"
#include "game/common/server_timing.h"
#include "game/guide/guide.h"
#include "game/shop/data_shop.h"
#include "tests/fixture.h"

namespace {

struct PlayerDataTest : GameTest {};

// Everything is first set to something other than its default, so that a reset can be told from a
// value that was never touched. The first group must return to its defaults, the second must come
// through unchanged.
TEST_F(PlayerDataTest, ALoginClearsWhatTheServerTellsAnew) {
  const auto item = MakeRef(ItemRecord{.itemId = 1001, .count = 3});
  gPlayerData.items = {item};
  gPlayerData.itemsCache = {{1001, item}};
  gPlayerData.defaultVote = "refuse";
  // Both flags are true by default, so they are set to false here to make the reset visible.
  gPlayerData.openFaceView = gPlayerData.payRebateIsOpen = false;
  gPlayerData.oldLevel = 30;
  gPlayerData.useMarchSkin.cfgId = 10001;
  SetIsTriggerGuide(true);
  SetTriggerGuideFunctionId(5);
  SetFunctionHasReminder(FUNCTION_REMINDER_TYPE::Ore_Double);
  EXPECT_TRUE(FunctionIsHasReminder(FUNCTION_REMINDER_TYPE::Ore_Double));
  EXPECT_FALSE(FunctionIsHasReminder(FUNCTION_REMINDER_TYPE::Maze));

  // From here on come the values that the clearing must leave alone. The unforced guide is among
  // them, although the triggered guide set above is ended.
  gPlayerData.corpsItems = {MakeRef<CorpsItemRecord>()};
  gPlayerData.garrisonList = {MakeRef<HeroCampRecord>()};
  gPlayerData.heroes = {MakeRef<CommanderRecord>()};
  gPlayerData.power = 9000;
  gPlayerData.zoneId = 4;
  gPlayerData.guideValue = 37;
  gPlayerData.useHead.cfgId = 102;
  gPlayerData.customerChatMsg = {{.content = "Hello"}};
  SetIsUnforcedGuide(true);
  gShopData.adFree = true;

  GameScriptHandler.callbackOnClearData();
  EXPECT_TRUE(gPlayerData.items.empty());
  EXPECT_TRUE(gPlayerData.itemsCache.empty());
  EXPECT_EQ(gPlayerData.defaultVote, "accept");
  EXPECT_TRUE(gPlayerData.openFaceView);
  EXPECT_TRUE(gPlayerData.payRebateIsOpen);
  EXPECT_EQ(gPlayerData.oldLevel, 1);
  EXPECT_EQ(gPlayerData.useMarchSkin.cfgId, 0);
  EXPECT_FALSE(GetIsTriggerGuide());
  EXPECT_FALSE(GetTriggerGuideFunctionId());
  EXPECT_FALSE(FunctionIsHasReminder(FUNCTION_REMINDER_TYPE::Ore_Double));
  // The push time is not zeroed but set to the current server second.
  EXPECT_EQ(gPlayerData.corpsPushTime, ServerSeconds());
  EXPECT_FALSE(gShopData.adFree);

  EXPECT_EQ(gPlayerData.corpsItems.size(), 1u);
  EXPECT_EQ(gPlayerData.garrisonList.size(), 1u);
  EXPECT_EQ(gPlayerData.heroes.size(), 1u);
  EXPECT_EQ(gPlayerData.power, 9000);
  EXPECT_EQ(gPlayerData.zoneId, 4);
  EXPECT_EQ(gPlayerData.guideValue, 37);
  EXPECT_EQ(gPlayerData.useHead.cfgId, 102);
  EXPECT_EQ(gPlayerData.customerChatMsg.size(), 1u);
  EXPECT_TRUE(GetIsInUnforcedGuide());
}

TEST_F(PlayerDataTest, AnotherPlayerStartsWithoutWhatTheLastOneHad) {
  // Repeats the order of a real login: the cache is cleared, some pushes arrive, and only then is
  // the player id known. What those early pushes set already belongs to the new player, so
  // ForgetOtherAccount must not wipe it.
  const auto login = [](std::int64_t playerId) {
    ClearPlayerCache();
    gPlayerData.openCrossRank = true;  // told before the login push
    gPlayerData.firstReciveMsg12601 = true;
    ForgetOtherAccount(playerId);
  };
  login(1001);
  gPlayerData.customerChatMsg = {{.content = "Where are my diamonds?"}};
  // Despite its name this call takes the list and stores it, filling both garrisonList and
  // garrisonListCache.
  GetPlayerGarrisonHeroList({MakeRef(HeroCampRecord{.bid = 7, .attackHeroId = 501})});
  UpdatePlayerItems({}, {MakeRef(CorpsItemRecord{.id = 3})});
  UpdatePlayerHeroes({MakeRef(CommanderRecord{.heroId = 5})});
  // Hero 5 counts as garrisoned through this attack group; the camp record above names hero 501.
  UpdatePlayerGarrisonInfo({.attackGroup = {{1, 5}}});  // saved as a whole with the next change
  SetIsUnforcedGuide(true);
  gPlayerData.zoneList = {{.id = 4}};
  gShopData.adFuncId = 10003;  // the video runs

  // The same player logs in again, so the running video, the chat and the garrison all stay.
  login(1001);
  EXPECT_EQ(gShopData.adFuncId, 10003);
  EXPECT_EQ(gPlayerData.customerChatMsg.size(), 1u);
  EXPECT_EQ(gPlayerData.garrisonListCache.size(), 1u);
  EXPECT_TRUE(IsGarrisonByHeroId(5));

  // With another id the lists, their caches and the lookup by hero id must all go together; a
  // cache left behind would still answer for the heroes of player 1001.
  login(1002);
  EXPECT_TRUE(gPlayerData.customerChatMsg.empty());
  EXPECT_TRUE(gPlayerData.garrisonList.empty());
  EXPECT_TRUE(gPlayerData.garrisonListCache.empty());
  EXPECT_TRUE(gPlayerData.corpsItems.empty());
  EXPECT_FALSE(GetHeroData(5));
  EXPECT_FALSE(IsGarrisonByHeroId(5));
  EXPECT_TRUE(gPlayerData.garrisonInfo.attackGroup.empty());
  EXPECT_FALSE(GetIsInUnforcedGuide());
  EXPECT_TRUE(gPlayerData.zoneList.empty());
  EXPECT_EQ(gShopData.adFuncId, 0);
  // Both flags were set by the login lambda before the id was known, and they are still true for
  // the new player.
  EXPECT_TRUE(gPlayerData.openCrossRank);
  EXPECT_TRUE(gPlayerData.firstReciveMsg12601);
}

}  // namespace
