/*
 * Checks the rules of the tournament: which phase a stage is in at a given second, what odds a
 * stake pays, when a tab gets its red point, which match is the player's and what requests leave
 * behind. Plain functions get a record made on the spot. Tests of requests set the server's reply,
 * make the call and let Settle() bring the answer before they look at data, messages or windows.
 * Expected times rest on the fixture's stage table, so both must change together.
 */
#include "game/top_pvp/data_top_pvp.h"

#include "game/activity/activity_messages.h"
#include "game/activity/data_activity.h"
#include "game/battle/game_battle.h"
#include "game/common/enums.h"
#include "game/common/server_timing.h"
#include "game/heroes/data_hero.h"
#include "game/top_pvp/top_pvp_messages.h"
#include "game/top_pvp/windows/window_1220_top_pvp_main.h"
#include "game/top_pvp/windows/window_1233_top_pvp_win_or_fail.h"
#include "host/bytes.h"
#include "host/clock.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/resources.h"
#include "tests/fixture.h"

namespace {

// Holds two tournaments, one of heroes and one of sieges, which differ in their activity type and
// in the stage rows they use. The player's id is set before Login(), and the activities are added
// after it.
struct TournamentTest : GameTest {
  static constexpr std::int64_t kHero = 4401, kSiege = 4402, kMe = 77;

  TournamentTest() {
    // The last column picks the stage rows by their type: 100 for the heroes, 200 for the sieges.
    Config("ct_activity", "activity_id,module_id,type,param1\n4401,44,32,100\n4402,44,33,200");
    std::string stages = "id,type,team_time,paly_time,over_time\n";
    // Rows 1 to 9 belong to the heroes, 10 to 18 to the sieges. Teams are open for 100 seconds
    // times the row number, then locked for 50, then fights run for 10.
    for (int row = 1; row <= 18; ++row) {
      stages += std::to_string(row) + (row <= 9 ? ",100," : ",200,") + std::to_string(row * 100) + ",50,10\n";
    }
    Config("ct_toparena_stage", stages);
    Config("ct_activity_config", "id,para\n71,5");
    server.player.id = kMe;
    Login();
    for (const std::int64_t id : {kHero, kSiege}) {
      const auto activity = MakeRef<ActivityRecord>();
      activity->activityId = id;
      // In milliseconds, so the tournaments start at second 1,000, the first term of the stage
      // times expected below.
      activity->startAt = 1'000'000;
      activity->duration = -1;
      activity->topArena = MakeRef<TopArenaRecord>();
      gActivityData.activities[id] = activity;
    }
  }

  // Gives a record whose stage began that many seconds ago. The start is stored in milliseconds,
  // hence the factor. The highest stage reached equals the current one, so the player is still in
  // the tournament.
  static TopArenaRecord At(const std::string& stage, std::int64_t secondsAgo) {
    return {.stage = stage,
            .selfHighStage = stage,
            .matched = true,
            .timing = {(ServerSeconds() - secondsAgo) * 1000, 500}};
  }
};

TEST_F(TournamentTest, TheClockChangesAtTheBoundarySeconds) {
  // The mass election uses row 2: teams up to second 199, locked from 200, fights from 250, over
  // from 260. The stage on view goes up as soon as the teams are locked, not when the fights
  // begin.
  const struct {
    std::int64_t secondsAgo;
    int phase, view;
  } cases[] = {{199, 1, 1}, {200, 2, 2}, {249, 2, 2}, {250, 3, 2}, {259, 3, 2}, {260, 0, 2}};
  for (const auto& [secondsAgo, phase, view] : cases) {
    const TopPvpClock clock = GetTopPvpClock(At("MASS_ELECTION", secondsAgo), true);
    EXPECT_EQ(clock.stateNum, phase) << secondsAgo;
    EXPECT_EQ(clock.maxStage, view) << secondsAgo;
  }
  EXPECT_EQ(GetTopPvpClock(At("FINISHED", 0), true).maxStage, 8);
  EXPECT_EQ(GetTopPvpStageCfg("GROUPING", true)->intValue("id"), 8);
  // Siege rows are those of the heroes moved by nine, so row 2 becomes 11 and row 9 becomes 18.
  EXPECT_EQ(GetTopPvpStageCfg("MASS_ELECTION", false)->intValue("id"), 11);
  EXPECT_EQ(GetTopPvpStageCfg("FINISHED", false)->intValue("id"), 18);
  // The last term is the length of the first row: 100 + 50 + 10 = 160 for the heroes, 1,000 + 50 +
  // 10 = 1,060 for the sieges. An unknown activity has no time at all.
  EXPECT_EQ(GetTopPvpStageToTime(kHero, 2), 1'000 + 10 + 160);
  EXPECT_EQ(GetTopPvpStageToTime(kSiege, 2), 1'000 + 10 + 1'060);
  EXPECT_FALSE(GetTopPvpStageToTime(9, 2));
}

TEST_F(TournamentTest, OddsFollowCoinsAndPower) {
  // Fewer coins on a side raise its odds, from 1.51 at 800 of 1,000 to 1.93 at 200, and so does
  // lower power. Two powers of 0 count as equal ones, and without stakes the text has one decimal.
  const struct {
    double total, num, power1, power2;
    const char* odds;
  } cases[] = {{0, 0, 1, 1, "1.1"},           {1000, 500, 2e5, 2e5, "1.70"}, {1000, 800, 2e5, 2e5, "1.51"},
               {1000, 200, 2e5, 2e5, "1.93"}, {1000, 100, 1e5, 3e5, "8.50"}, {1000, 1000, 3e5, 1e5, "1.10"},
               {1000, 500, 0, 0, "1.70"}};
  for (const auto& [total, num, power1, power2, odds] : cases) {
    EXPECT_EQ(TopPvpCheerOdds(total, num, power1, power2), odds) << num;
  }
}

TEST_F(TournamentTest, RedPointsAskForTeamsAndFights) {
  // Works the clock out from the same record, so moving the record's start changes the phase as
  // well.
  const auto red = [](const TopArenaRecord& arena, bool isHero) {
    return TopPvpGetTabRed(arena, GetTopPvpClock(arena, isHero), isHero);
  };
  TopArenaRecord arena = At("MASS_ELECTION", 0);
  EXPECT_TRUE(red(arena, true));
  // One hero in the first team is enough for the heroes' tab. Sieges also want a defending team,
  // whose numbers start at 11.
  arena.form[1].hero = {{1, 5}};
  EXPECT_FALSE(red(arena, true));
  EXPECT_TRUE(red(arena, false));  // the defenders are missing
  arena.form[11].hero = {{1, 5}};
  EXPECT_FALSE(red(arena, false));
  arena.timing.startTime -= 250'000;  // fights of heroes: seven of five seconds
  EXPECT_TRUE(red(arena, true));
  // Now 259 seconds in, the last second in which the fights still run.
  arena.timing.startTime -= 9'000;
  EXPECT_TRUE(red(arena, true));
  arena.matched = false;
  EXPECT_FALSE(red(arena, true));

  // A siege's quarter final uses row 15, with 1,500 seconds for teams and 50 locked. Second 1,555
  // is therefore within the fights.
  TopArenaRecord siege = At("QUARTER_FINAL", 1'555);
  TopPvpMatch match{.left = {.pid = 8}, .right = {.pid = kMe}};
  // An entry for team 1 with a result counts as fought, so nothing is left to do until a second
  // team without a result is added.
  match.left.form[1] = {};
  match.right.form[1].win = false;
  siege.groupFinal.quarter = {match};
  EXPECT_FALSE(red(siege, false));
  siege.groupFinal.quarter[0].right.form[2] = {};  // not fought yet
  EXPECT_TRUE(red(siege, false));
  // Whoever was knocked out earlier gets no red point, even if a match still carries his id.
  siege.selfHighStage = "GROUP_LAST_FINAL";
  EXPECT_FALSE(red(siege, false));
}

TEST_F(TournamentTest, WhoLostTheSemiFinalPlaysForTheThirdPlace) {
  TopArenaRecord arena = At("LAST_FINAL", 0);
  arena.groupFinal.last = TopPvpMatch{.left = {.pid = 1}, .right = {.pid = 2}};
  arena.groupFinal.last2 = TopPvpMatch{.left = {.pid = kMe}, .right = {.pid = 4}};
  ASSERT_EQ(TopPvpGetBattleMatch(arena).size(), 1u);
  EXPECT_EQ(TopPvpGetBattleMatch(arena)[0].right.pid, 4);
  // Now the player is in both matches, and the final goes before the one for the third place.
  arena.groupFinal.last->right.pid = kMe;
  EXPECT_EQ(TopPvpGetBattleMatch(arena)[0].left.pid, 1);
  // With a lower highest stage neither match counts, although his id stands in both.
  arena.selfHighStage = "GROUP_SEMI_FINAL";
  EXPECT_TRUE(TopPvpGetBattleMatch(arena).empty());
}

TEST_F(TournamentTest, EachStagesResultIsToldOnceASeason) {
  TopArenaRecord arena = At("GROUP_QUARTER_FINAL", 0);
  int calls = 0;
  // The callback runs at once when there is nothing to tell. When a window opens instead, the
  // count stays as it is.
  const auto tell = [&](int maxStage) { TopPvpOpenWinOrFail(arena, maxStage, [&] { ++calls; }); };
  tell(3);
  EXPECT_EQ(calls, 1);  // no season is known
  TopPvpOpenSetPopState(6);
  tell(4);
  EXPECT_EQ(calls, 1);
  EXPECT_TRUE(IsOpen("topPvp_win_or_fail"));
  // Stage 4 has been told in season 6, so stage 3 of that season is passed over and the callback
  // runs. Season 7 begins anew: stage 3 is told again and the count stays at 2.
  TopPvpOpenSetPopState(6);
  tell(3);
  EXPECT_EQ(calls, 2);
  TopPvpOpenSetPopState(7);
  tell(3);
  EXPECT_EQ(calls, 2);
}

TEST_F(TournamentTest, TheMainWindowOpensOnceTheSeasonHasBegun) {
  // Replaces the server's details and then opens the window, which therefore works with the stage
  // just fetched and not with the one held before.
  const auto refresh = [&](const std::string& stage) {
    ActivityDetailReply reply;
    const auto details = MakeRef<ActivityRecord>();
    details->activityId = kSiege;
    details->topArena = MakeRef(TopArenaRecord{.stage = stage, .periodId = 3, .gid = 900, .groupIndex = {{900, 2}}});
    reply.activities = details;
    server.Reply<ActivityDetailRequest>(reply);
    OpenTopPvpMainView(FUNC_UNLOCK_TYPE::topPvpCity);
    Settle();
  };
  refresh("GROUPING");
  EXPECT_EQ(server.CountSent<TopPvpHistoryRequest>(), 0);
  refresh("MASS_ELECTION");
  const auto asked = server.Sent<TopPvpHistoryRequest>();
  ASSERT_EQ(asked.size(), 1u);
  // The index comes from the table of zones, under the record's own zone 900.
  EXPECT_EQ(asked[0].groupIndex, 2);
  EXPECT_TRUE(IsOpen("topPvp_main"));
  EXPECT_EQ(gTopPvpData.backFuncType, FUNC_UNLOCK_TYPE::topPvpCity);
}

TEST_F(TournamentTest, AnOpponentsCityIsAttackedUnlessHeHasNoTeam) {
  // A direct win has no battle: a message is shown, the details are fetched again and the views
  // are told to refresh.
  server.Reply<TopPvpStartRequest>({.winDirect = true});
  RequestTopPvpStartBattle({kSiege, 1, 55});
  Settle();
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_toparena_battle_tips2"});
  EXPECT_EQ(server.Sent<ActivityDetailRequest>().size(), 1u);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_top_arena_update_view), 1);
  EXPECT_FALSE(host::GetBattle());

  // The battle's data is loaded from this address and compared with its checksum, so path, content
  // and checksum in the reply below must agree.
  ResourceManager.web[DataLibrary.getCDNServer() + "/bin/7.bd"] = "data";
  TopPvpStartReply reply{.battleId = 31, .actId = kSiege};
  reply.enemyPlayer = MakeRef(PlayerSimpleRecord{.nation = 3});
  reply.startBattle = MakeRef<BattleStartReply>();
  reply.startBattle->battleJson = {.text = "{}", .battleBinPath = "bin/7.bd", .battleBinMd5 = host::Md5("data")};
  server.Reply<TopPvpStartRequest>(reply);
  RequestTopPvpStartBattle({kSiege, 1, 55});
  Settle();
  const auto battle = RefCast<GameBattle>(host::GetBattle());
  ASSERT_TRUE(battle);
  // The level's name ends with the opponent's nation, 3 here, not with the player's.
  EXPECT_EQ(battle->initConfig->levelName, "zhucheng_pvp_3");
  // Ending the battle sends its result under the id from the start reply, and then opens the
  // result window. The event of the return is posted once that window is closed.
  battle->End({.starNum = 2});
  Settle();
  const auto told = server.Sent<TopPvpResultRequest>();
  ASSERT_EQ(told.size(), 1u);
  EXPECT_EQ(told[0].battleId, 31);
  ASSERT_TRUE(IsOpen("hero_arena_battle_result"));
  EXPECT_EQ(LabelOf(Window("hero_arena_battle_result"), "win_label"), "loc_commander_battle_atk_win");
  EXPECT_FALSE(Window("hero_arena_battle_result")->root->At("integral_label")->isVisible());
  Tap("fanhui");
  Settle();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_top_pvp_battle_back), 1);
}

TEST_F(TournamentTest, ASavedTeamIsHeldAndItsHeroesAreTaken) {
  const auto hero = MakeRef<HeroRecord>();
  // The team stores hero ids, while the question below is about models. The cached record is what
  // leads from 501 to 4007.
  hero->heroId = 501;
  hero->modelId = 4007;
  gHeroData.heroesCache[501] = hero;
  RequestTopPvpTeam(kSiege, 3, {.hero = {{21, 501}}});  // the last of the attacking teams
  Settle();
  EXPECT_EQ(GetTopArena(kSiege)->form.at(3).hero.size(), 1u);
  EXPECT_TRUE(TopPvpcheckJoinHero(kSiege, 1, 4007));
  // Teams of attack and defence are looked at apart, so a hero used in one is still free for the
  // other.
  EXPECT_FALSE(TopPvpcheckJoinHero(kSiege, 2, 4007));
}

}  // namespace
