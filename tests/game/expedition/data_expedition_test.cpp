/*
 * Checks the expedition's rules against small tables and a fake server: which star reward comes
 * next, on which weekdays a trial opens, when the red point lights, and how a fight runs from the
 * start request to its booked award. The first fixture sets the clock to a Sunday, and Fetch fills
 * in the trials. The second adds a battle that can be downloaded, and its Start returns the
 * running one. A reply is queued before the call that asks for it, and Settle lets the answer
 * arrive.
 */
#include "game/expedition/data_expedition.h"

#include "game/battle/data_battle.h"
#include "game/battle/game_battle.h"
#include "game/common/enums.h"
#include "game/common/server_timing.h"
#include "game/expedition/expedition_messages.h"
#include "game/items/award.h"
#include "host/bytes.h"
#include "host/data/player.h"
#include "host/resources.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kSunday = 3 * kDay * kMs;  // 4 January 1970

struct ExpeditionTest : GameTest {
  ExpeditionTest() {
    Config("ct_function_unlock", "ID,open,unlock,unlock_para\n11,1,1,10");
    Config("ct_expedition", "id,open_time\n1,\"1,7\"\n2,\"1,2,3,4,5,6\"\n3,7");
    // The star numbers of trial 1 stand out of order, 15, 5, 10, so a search that relied on the
    // order of rows would find the wrong reward.
    Config("ct_expedition_star_reward", "id,type,star\n1,1,15\n2,1,5\n3,1,10\n4,2,5");
    Config("ct_expedition_information", "id,type,name\n1001,1,unused\n2001,2,fort");
    DataPlayer.level = 10;
    EnterScene();
    host::clocks.serverTime = kSunday;
    Forget();
  }

  void Fetch(std::vector<ExpeditionPassRecord> trials, std::optional<ExpeditionFormRecord> form = {}) {
    ExpeditionReply reply{.form = std::move(form)};
    for (const auto& trial : trials) reply.level.push_back(MakeRef<ExpeditionPassRecord>(trial));
    server.Reply<ExpeditionRequest>(reply);
    RequestExpeditionData();
    Settle();
  }
  static std::pair<std::int64_t, std::int64_t> NearlyReward() {
    const auto stars = [](const Ref<ConfigRow>& row) { return row ? row->intValue("star") : 0; };
    const NearlyStarReward found = GetNearlyStarRewardByType(1);
    return {stars(found.next), stars(found.claimable)};
  }
};

TEST_F(ExpeditionTest, StarsLeadToRewards) {
  using Pair = std::pair<std::int64_t, std::int64_t>;
  EXPECT_EQ(NearlyReward(), (Pair{5, 0}));
  // Trial 1 has 3 + 0 + 3 + 3 + 1 = 10 stars, and the level with 0 stars doesn't count as passed,
  // which leaves 4. The claimed list holds star numbers, not row ids: 5 is taken, so 10 is
  // claimable and 15 comes next.
  Fetch({{.type = 1, .star = {{1, 3}, {2, 0}, {3, 3}, {4, 3}, {5, 1}}, .claimed = {5}}, {.type = 2, .star = {{9, 1}}}});
  EXPECT_EQ(GetExpeditiontPassNumByType(1), 4);
  EXPECT_EQ(GetExpeditiontStarNumByType(1), 10);
  EXPECT_EQ(NearlyReward(), (Pair{15, 10}));

  server.Reply<ExpeditionStarRewardRequest>({MakeRef<Award>()});
  RequestExpeditionStarReward(1, 0);
  Settle();
  EXPECT_EQ(GetExpeditiontPassDataByType(1)->claimed, (std::vector<std::int64_t>{5, 10}));
  EXPECT_EQ(NearlyReward(), (Pair{15, 0}));

  // A fetch replaces the trial, so its claims are gone too. With 15 stars and nothing claimed, the
  // lowest reward, 5, is offered first, and the next one stays at 15 although it is reached.
  Fetch({{.type = 1, .star = {{1, 15}}}});
  EXPECT_EQ(NearlyReward(), (Pair{15, 5}));
  EXPECT_EQ(GetExpeditiontPassNumByType(2), 0);  // a trial that the server leaves out has no progress
}

TEST_F(ExpeditionTest, TrialsOpenByTheServersWeekday) {
  // POSIX writes zones east of Greenwich with a minus, so the player's clock runs nine hours
  // ahead. One millisecond before Sunday in UTC it is already Sunday morning there, and the trials
  // must still follow Saturday.
  host::SetTimeZone("UTC-9");
  const auto open = [] {
    return std::vector<bool>{
        ExpeditionTypeIsOpen(1).isOpen, ExpeditionTypeIsOpen(2).isOpen, ExpeditionTypeIsOpen(4).isOpen};
  };
  // Trial 4 has no row in ct_expedition and counts as closed.
  EXPECT_EQ(open(), (std::vector<bool>{true, false, false}));
  host::clocks.serverTime = kSunday - 1;
  EXPECT_EQ(open(), (std::vector<bool>{false, true, false}));
  host::clocks.serverTime = kSunday + kDay * kMs;
  EXPECT_EQ(open(), (std::vector<bool>{true, true, false}));
  EXPECT_EQ(ExpeditionTypeIsOpen(1).days, "loc_weekday_1,loc_weekday_7");
}

TEST_F(ExpeditionTest, SweepsLightTheRedPoint) {
  Fetch({{.type = 1, .sweep = 2}, {.type = 2, .sweep = 1}, {.type = 3, .sweep = 1}});
  EXPECT_TRUE(IsShowExpeditionRedPoint());
  EXPECT_FALSE(IsShowExpeditionRedPointByType(2));  // closed today
  // Trial 3 is open on Sundays and has a sweep left, so neither the day nor the count keeps it
  // dark.
  EXPECT_FALSE(IsShowExpeditionRedPointByType(3));
  int swept = 0;
  // An answer without an award doesn't run the callback, which is why swept ends at 2 after three
  // requests.
  RequestExpeditionSweep(1, [&](const auto&) { ++swept; });  // without an award
  Settle();
  EXPECT_TRUE(IsShowExpeditionRedPoint());
  server.Reply<ExpeditionSweepRequest>({MakeRef<Award>()});
  // Both requests go out before an answer is handled, and the one queued reply serves both. They
  // use up the 2 sweeps, so the point goes out.
  for (int tap = 0; tap < 2; ++tap) RequestExpeditionSweep(1, [&](const auto&) { ++swept; });
  Settle();
  EXPECT_EQ(swept, 2) << "two taps are two sweeps";
  EXPECT_FALSE(IsShowExpeditionRedPoint());

  // A fresh unlock lights the point with no sweeps left, but not below the level that the function
  // needs.
  gExpeditionData.isFirstUnlock = true;
  EXPECT_TRUE(IsShowExpeditionRedPoint());
  DataPlayer.level = 9;
  EXPECT_FALSE(IsShowExpeditionRedPoint());
  RequestOpenExpedition();
  EXPECT_EQ(Messages().size(), 1u);
  DataPlayer.level = 10;
  RequestOpenExpedition();
  Settle();
  EXPECT_TRUE(IsOpen("expedition_main"));
  EXPECT_FALSE(gExpeditionData.isFirstUnlock);
}

struct ExpeditionFightTest : ExpeditionTest {
  ExpeditionFightTest() {
    constexpr char kData[] = "battle data";
    ResourceManager.web[DataLibrary.getCDNServer() + "/bin/7.bd"] = kData;
    BattleStartReply start;
    // The hash is taken from the same bytes that lie under the CDN address, so that a check of the
    // download agrees.
    start.battleJson = {.text = "{}", .battleBinPath = "bin/7.bd", .battleBinMd5 = host::Md5(kData)};
    start.enemyPlayer = MakeRef(PlayerSimpleRecord{.name = "Ben"});
    server.Reply<ExpeditionStartRequest>(start);
    Config("ct_item", "ID,item_quality\n1001,1");
  }
  // Returns null if no battle came about. The trial type is set first, because the request is
  // given just the level id.
  Ref<GameBattle> Start(int type, std::int64_t levelId) {
    gExpeditionData.curExpeditionType = type;
    RequestExpeditionStartBattle(levelId);
    Settle();
    return RefCast<GameBattle>(host::GetBattle());
  }
};

TEST_F(ExpeditionFightTest, AHeroTrialIsWonAndLeadsBackToItsLevels) {
  ExpeditionFormRecord form{.hero = {{1, 4007}}};
  form.soldier.soldier = {{-1, {.count = 3}}, {21, {.bid = 21, .modelId = 1101, .count = 12}}};
  form.soldier.unknown.bytes = "\xf8\x07\x05";  // a field that only the server knows
  Fetch({{.type = 1}}, form);
  const auto battle = Start(ExpeditionType::hero, 1001);
  ASSERT_TRUE(battle);
  // A hero trial plays in hero_arena, not in the level that its row names, which here is "unused".
  EXPECT_EQ(battle->initConfig->levelName, "hero_arena");
  EXPECT_EQ(gBattleData.battleType, BattlePvpType::Expedition_Hero);
  EXPECT_EQ(gExpeditionData.battleData->enemyPlayer->name, "Ben");
  EXPECT_TRUE(IsOpen("hero_arena_battle_hud"));
  const auto sent = server.Sent<ExpeditionStartRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].cfgId, 1001);
  EXPECT_EQ(sent[0].form.hero, form.hero);
  EXPECT_EQ(sent[0].form.soldier.soldier.size(), 1u);
  EXPECT_EQ(sent[0].form.soldier.unknown, form.soldier.unknown);

  const auto award = MakeRef(Award{.items = {{1001, 4}}});
  server.Reply<ExpeditionFinishRequest>({MakeRef(BattleResultReply{award})});
  battle->End({.starNum = 2});
  Settle();
  EXPECT_EQ(server.Sent<ExpeditionFinishRequest>()[0].req.battleStar, 2);
  ASSERT_TRUE(IsOpen("battle_result"));
  EXPECT_EQ(GetItemNum(1001), 4);
  Tap("queren");
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_expedition_main_window), 1);
}

TEST_F(ExpeditionFightTest, ASoldierTrialHasALevelOfItsOwn) {
  EXPECT_FALSE(Start(ExpeditionType::soldier, 2009));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_loading_failed"});
  const auto battle = Start(ExpeditionType::soldier, 2001);
  ASSERT_TRUE(battle);
  EXPECT_EQ(battle->initConfig->levelName, "fort");
  EXPECT_EQ(gBattleData.battleType, BattlePvpType::Expedition_Soldier);
  EXPECT_TRUE(IsOpen("battle_hud"));

  const auto award = MakeRef(Award{.items = {{1001, 4}}});
  // Neither the refusal nor the later reply without a result may book this old award, so the item
  // count has to stay 0.
  gExpeditionData.battleResultData = MakeRef(BattleResultReply{award});  // of the fight before
  server.Refuse<ExpeditionFinishRequest>();
  battle->End({.starNum = 2});
  Settle();
  EXPECT_FALSE(IsOpen("expedition_battle_result"));
  ASSERT_TRUE(IsOpen(223));
  server.Reply<ExpeditionFinishRequest>({});  // without a result
  Tap("confirm");
  Settle();
  EXPECT_TRUE(IsOpen("expedition_battle_result"));
  EXPECT_EQ(GetItemNum(1001), 0);
}

TEST_F(ExpeditionFightTest, TheRewardOfATrialIsBookedAfterItWasLeft) {
  server.Reply<ExpeditionFinishRequest>({MakeRef(BattleResultReply{MakeRef(Award{.items = {{1001, 4}}})})});
  // The defeat goes first, since the items of a victory would stay and spoil its check. Two stars
  // give 2 * 2 = 4, the size of the award.
  for (const int stars : {0, 2}) {  // a defeat brings nothing
    const auto battle = Start(ExpeditionType::soldier, 2001);
    ASSERT_TRUE(battle);
    battle->End({.starNum = stars});
    // The scene changes before the answer is handled, so the award has to be booked without the
    // battle scene.
    EnterScene();
    Settle();
    EXPECT_EQ(GetItemNum(1001), stars * 2);
  }
}

}  // namespace
