/*
 * Follows the hero arena's shared data, gHeroArenaData, from the server's replies and pushes to
 * what the game shows and sends. Each test first lays down the reply, then makes the request and
 * lets things settle, since the answers come in later. The tests cover ranks and the red point,
 * claimed rewards, pushes, the sale of tickets, and one challenge from the list of rivals to the
 * result window.
 */
#include "game/arena/data_hero_arena.h"

#include "game/arena/hero_arena_messages.h"
#include "game/battle/data_battle.h"
#include "game/battle/game_battle.h"
#include "game/common/enums.h"
#include "game/items/award.h"
#include "game/shop/windows/window_216_buy_special_item.h"
#include "host/bytes.h"
#include "host/data/player.h"
#include "host/resources.h"
#include "tests/fixture.h"

namespace {

// Stands in for the window that asks how many.
struct TicketWindow : WindowBase {
  // Keeps the parameter and does nothing else, so a test can read the offer and call its callback
  // in place of the player.
  void OnOpenWindow(const WindowParam& given) override { param = ReadParam<BuySpecialItemParam>(given); }
  Ref<BuySpecialItemParam> param;
};

struct HeroArenaTest : GameTest {
  HeroArenaTest() {
    Config("ct_function_unlock", "ID,open,unlock,unlock_para\n16,1,1,10");
    // The scores are out of order on purpose: reward 3 needs 40 and reward 2 needs 60, so a search
    // that stops at the first score out of reach would miss reward 3.
    Config("ct_wrestle_score_reward", "id,score\n1,20\n2,60\n3,40");
    DataPlayer.level = 10;
    EnterScene();
    Forget();
  }

  static Ref<HeroArenaEntry> Entry(std::int64_t id, std::int64_t power) {
    HeroArenaEntry entry;
    entry.player = MakeRef(PlayerSimpleRecord{.playerId = id, .power = power});
    return MakeRef<HeroArenaEntry>(entry);
  }
  // Servers 8 and 9 are in the group with 50 and 30 points, and reward 1 is already claimed. The
  // caller picks the player's score and his server.
  static HeroArenaReply Arena(std::int64_t rewardScore, std::int64_t server) {
    HeroArenaReply reply{.hasLast = true, .selfRank = 4};
    reply.group.server = {{.serverId = 8, .score = 50}, {.serverId = 9, .score = 30}};
    reply.player = {.player = MakeRef(PlayerSimpleRecord{.serverId = server}),
                    .rewardScore = rewardScore,
                    .rewardClaimed = {1},
                    .challengeBought = 2};
    return reply;
  }
  void Fetch(const HeroArenaReply& reply) {
    server.Reply<HeroArenaRequest>(reply);
    RequestHeroArenaData();
    Settle();
  }
};

TEST_F(HeroArenaTest, TheArenaShowsThePlayersPlace) {
  Fetch(Arena(39, 9));
  // A reference, so the checks after the second Fetch read the new values through it.
  const HeroArenaSelf& self = gHeroArenaData.selfInfo;
  EXPECT_EQ(self.selfRank, 4);
  EXPECT_EQ(self.serverRank, 2);
  EXPECT_EQ(self.serverScore, 30);
  // With 39 points reward 1 is claimed and the next needs 40, so there is nothing to collect.
  EXPECT_FALSE(IsShowHeroArenaRedPoint());
  Fetch(Arena(40, 7));
  // Server 7 isn't in the group, and rank 0 stands for that. The old rank 2 must not stay.
  EXPECT_EQ(self.serverRank, 0);
  EXPECT_TRUE(IsShowHeroArenaRedPoint());  // a reward far down the table counts
  DataPlayer.level = 9;
  EXPECT_FALSE(IsShowHeroArenaRedPoint());
}

TEST_F(HeroArenaTest, AClaimedScoreRewardIsGoneEvenIfItIsEmpty) {
  Fetch(Arena(40, 9));
  server.Reply<HeroArenaScoreRewardRequest>({MakeRef<Award>()});
  RequestHeroArenaDrawScoreReward(3);
  Settle();
  // Rewards 1 and 3 are claimed and 60 points aren't reached. The empty award still counts as a
  // claim but opens no reward window.
  EXPECT_FALSE(gHeroArenaData.isHasScoreReward);
  EXPECT_FALSE(IsOpen("custom_reward"));
}

TEST_F(HeroArenaTest, PushesKeepTheRedPoint) {
  // With 1 as its second argument the push must leave the data as it was, while the same challenge
  // count without it is taken.
  server.Push(HeroArenaStatePush{.challenge = 2}, 1);
  Settle();
  EXPECT_EQ(gHeroArenaData.challengeFree, 0);
  server.Push(HeroArenaStatePush{.challenge = 2, .report = 3});
  Settle();
  EXPECT_TRUE(IsShowHeroArenaRedPoint());

  int seen = 0;
  // The callback still sees the 3 unread reports, and the counter is cleared after it. A window
  // can thus mark the new ones.
  RequestHeroArenaReportList([&] { seen = gHeroArenaData.notReadDefendReport; });
  Settle();
  EXPECT_EQ(seen, 3);
  EXPECT_EQ(gHeroArenaData.notReadDefendReport, 0);

  server.Reply<HeroArenaRequest>(Arena(0, 9));
  // The push makes the game ask for the arena, and the reply goes to newGroupInfo, not to
  // groupInfo.
  server.Push(HeroArenaNewGroupPush{});
  Settle();
  ASSERT_TRUE(gHeroArenaData.newGroupInfo);
  EXPECT_EQ(gHeroArenaData.newGroupInfo->selfServerId, 9);
  EXPECT_TRUE(gHeroArenaData.groupInfo.server.empty());
  DataPlayer.level = 1;
  server.Push(HeroArenaNewGroupPush{});
  Settle();
  // Still the one request from before: below level 10 a push asks for nothing.
  EXPECT_EQ(server.Sent<HeroArenaRequest>().size(), 1u);
}

TEST_F(HeroArenaTest, TicketsAreSoldAtRisingPrices) {
  Config("ct_wrestle_config", "id,value\n2,10\n3,\"0,20,40\"");
  Config("ct_item", "ID,item_quality\n160240001,4");
  Fetch(Arena(0, 9));
  DataPlayer.diamond = 100;
  auto& createWindow = SceneManager.GetWindowFactory().callbackOnCreateWindow;
  // The factory is swapped for this one window and put back right after, because the reward window
  // at the end has to be created in the usual way.
  const auto usual = std::exchange(createWindow, [](int) { return Ref<WindowBase>(MakeRef<TicketWindow>()); });
  OpenBuyChallengeWindow();
  createWindow = usual;
  ASSERT_TRUE(IsOpen("buy_special_item"));
  const auto param = RefCast<TicketWindow>(Window("buy_special_item"))->param;
  EXPECT_EQ(param->hasBuyNum, 2);
  EXPECT_EQ(param->maxBuyNum, 10);
  EXPECT_EQ(param->buyCostRes, (std::vector<std::int64_t>{0, 20, 40}));
  // The callback takes the number and the whole cost: 2 + 2 tickets bought makes 4, and 100 - 60
  // diamonds leaves 40.
  param->callback(2, 60);
  Settle();
  EXPECT_EQ(gHeroArenaData.selfInfo.challengeBought, 4);
  EXPECT_EQ(GetItemNum(Hero_Arena_ItemId), 2);
  EXPECT_EQ(DataPlayer.diamond, 40);
  EXPECT_TRUE(IsOpen("custom_reward"));
}

TEST_F(HeroArenaTest, AChallengeFromTheRivalsToTheResult) {
  server.Reply<HeroArenaRivalsRequest>({{Entry(1, 100), Entry(2, 200)}});
  RequestHeroArenaRefreshRival();
  Settle();
  Forget();
  gHeroArenaData.challengeFree = 1;
  server.Reply<HeroArenaChallengeRequest>({{.power = 250, .heroes = {{4, {.modelId = 3006}}}}});
  // The first round uses up the free challenge. The second must neither take the count below 0 nor
  // post the event again.
  for (int i = 0; i < 2; ++i) {
    RequestHeroArenaChallengeRival(2, gHeroArenaData.rivalInfo[1]);
    Settle();
  }
  EXPECT_EQ(gHeroArenaData.challengeFree, 0);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_hero_arena_free_challenge_times_update), 1);
  EXPECT_EQ(gHeroArenaData.rivalInfo[1]->player->power, 250);  // he is the one on the list
  EXPECT_EQ(gHeroArenaData.rivalData.heroes.at(4).modelId, 3006);

  RequestHeroArenaEndFight(true);
  EXPECT_TRUE(server.Sent<HeroArenaFinishRequest>().empty());  // nothing was fought yet

  constexpr char kData[] = "battle data";
  // The battle file is served under the path that the start reply names, and the reply's md5 is
  // made from the same text.
  ResourceManager.web[DataLibrary.getCDNServer() + "/bin/7.bd"] = kData;
  HeroArenaStartReply start;
  start.battleJson = {.text = "{}", .battleBinPath = "bin/7.bd", .battleBinMd5 = host::Md5(kData)};
  start.battleId = 55;
  server.Reply<HeroArenaStartRequest>(start);
  bool isAnnounced = false;
  // Run while the versus window is already open, which the flag records, as the battle replaces
  // that moment later.
  RequestHeroArenaStartFight(2, [&] { isAnnounced = IsOpen("hero_arena_vs"); });
  Settle();
  EXPECT_TRUE(isAnnounced);
  const auto battle = RefCast<GameBattle>(host::GetBattle());
  ASSERT_TRUE(battle);
  EXPECT_EQ(battle->initConfig->levelName, "hero_arena");
  EXPECT_EQ(gBattleData.battleType, BattlePvpType::Arena);
  EXPECT_TRUE(IsOpen("hero_arena_battle_hud"));

  Config("ct_item", "ID,item_quality\n1001,1");
  server.Reply<HeroArenaFinishRequest>({MakeRef(Award{.items = {{1001, 4}}, .exp = 15})});
  battle->End({.starNum = 1});
  Settle();
  const auto finished = server.Sent<HeroArenaFinishRequest>();
  ASSERT_EQ(finished.size(), 1u);
  EXPECT_EQ(finished[0].battleId, 55);
  // The star sent is 3 although the battle ended with starNum 1, so it isn't simply passed on.
  EXPECT_EQ(finished[0].star, 3);
  EXPECT_TRUE(gHeroArenaData.battleResult);
  EXPECT_EQ(gHeroArenaData.battleAward->exp, 15);
  EXPECT_EQ(GetItemNum(1001), 4);
  EXPECT_TRUE(IsOpen("hero_arena_battle_result"));
}

}  // namespace
