/*
 * Follows the load of player data after a login from the first request to the event that reports
 * it done. The fake server holds, refuses or garbles single kinds of request, and the tests then
 * count what was sent and posted. The load has to end once, with the busy overlay gone, through
 * refusals, lost answers, new sessions and overlapping calls. The last test takes the counter of
 * open requests by itself.
 */
#include "game/startup/login_load.h"

#include "game/chat/chat_messages.h"
#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/embattle_messages.h"
#include "game/heroes/recruit.h"
#include "game/items/item_messages.h"
#include "game/player/service_messages.h"
#include "game/startup/async_requests.h"
#include "game/startup/game_loading.h"
#include "game/startup/login_messages.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "tests/fixture.h"

namespace {

class LoginLoadTest : public GameTest {};

TEST_F(LoginLoadTest, ItEndsWhateverBecomesOfTheRequests) {
  const struct {
    const char* what;
    std::function<void()> prepare;
  } cases[] = {
      {"answered", [] {}},
      {"refused", [] { server.Refuse<HeroesRequest>(17); }},
      {"unreadable", [] { server.Garble<BackpackRequest>(); }},
  };
  for (const auto& [what, prepare] : cases) {
    SCOPED_TRACE(what);
    prepare();
    // Starts the counts afresh, so that the exact numbers below hold for each case.
    Forget();
    Login();
    Settle();
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_login_load_done), 1);
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_login_msg_act_back), 1);  // the offered gifts
    EXPECT_EQ(server.CountSent<BackpackRequest>(), 1);
    EXPECT_FALSE(host::IsBusy());
  }
  // After three logins the cursor stands at 4, not at a multiple of it: a new load doesn't add to
  // the last one's position.
  EXPECT_EQ(gGameLoading.cursor, 4u);
}

TEST_F(LoginLoadTest, WhatGetsLostIsAskedForAgain) {
  const struct {
    double seconds;  // for which one kind of request stays unanswered
    // After 65 seconds the held request has gone out three times and the backpack's once. After 95
    // seconds it is four and two: by then requests that had been answered are sent again as well.
    int asked, askedInAll;
  } cases[] = {{65, 3, 1}, {95, 4, 2}};  // the second time the whole load begins anew
  for (const auto& [seconds, asked, askedInAll] : cases) {
    SCOPED_TRACE(seconds);
    Forget();
    server.Hold<RecruitStateRequest>();
    host::Login();
    Run(seconds);
    EXPECT_FALSE(host::IsInGame());
    server.Release<RecruitStateRequest>();
    Settle();
    EXPECT_TRUE(host::IsInGame());
    EXPECT_EQ(server.CountSent<RecruitStateRequest>(), asked);
    EXPECT_EQ(server.CountSent<BackpackRequest>(), askedInAll);
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_login_load_done), 1);
    EXPECT_FALSE(host::IsBusy());
  }
}

// As when the connection breaks during a login: nobody will ever answer what it has asked.
TEST_F(LoginLoadTest, ANewSessionDoesntWaitForTheLoadOfTheLastOne) {
  server.Hold<HeroesRequest>();
  host::Login();
  Run(1);
  host::Relogin();
  Run(1);
  // The new login sends its own request at once instead of waiting for the one still held. After
  // the release the count stays at 2 and the end is reported once, so the old load neither goes on
  // nor reports.
  EXPECT_EQ(server.CountSent<HeroesRequest>(), 2);
  server.Release<HeroesRequest>();
  Settle();
  EXPECT_TRUE(host::IsInGame());
  EXPECT_EQ(server.CountSent<HeroesRequest>(), 2);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_login_load_done), 1);
  EXPECT_FALSE(host::IsBusy());
}

TEST_F(LoginLoadTest, ALoginThatHasntBegunToLoadLoadsNothingLater) {
  // No step runs between the two logins, so the first has sent nothing yet. Its load must be
  // dropped, or the heroes would be asked for twice.
  host::Login();
  host::Relogin();
  Settle();
  EXPECT_TRUE(host::IsInGame());
  EXPECT_EQ(server.CountSent<HeroesRequest>(), 1);
}

// As when the host has asked twice, and the first answer was only late.
TEST_F(LoginLoadTest, AnAnswerThatComesTwiceCountsOnce) {
  int counted = 0;
  const auto count = [&] { ++counted; };
  // Each wrapped callback works once and only in the session it was made in. The second call of
  // first is ignored, and late is ignored because a login has come in between.
  const auto first = host::InThisSession(count), late = host::InThisSession(count);
  first();
  first();
  Login();
  late();
  EXPECT_EQ(counted, 1);
}

TEST_F(LoginLoadTest, ASecondCallGetsItsLoadAfterTheFirst) {
  server.Hold<HeroesRequest>();
  LoadLoginData();
  Step(5);
  LoadLoginData();
  Step(5);
  // The second call waits: while the first load hangs on the heroes, no second request for them
  // goes out. It follows after the release, and the event comes only when both loads are through.
  EXPECT_EQ(server.CountSent<HeroesRequest>(), 1);
  EXPECT_TRUE(host::IsBusy());
  server.Release<HeroesRequest>();
  Settle();
  Step(5);
  EXPECT_EQ(server.CountSent<HeroesRequest>(), 2);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_login_load_done), 1);  // the host may go on when nothing is left
  EXPECT_FALSE(host::IsBusy());
}

TEST_F(LoginLoadTest, ClosedFunctionsAskNothing) {
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n3,1,1,10");  // the pre-registration reward, from level 10
  for (const int level : {9, 10}) {
    DataPlayer.level = level;
    Forget();
    LoadLoginData();
    Run(1);
    // The comparison turns the bool into 0 or 1: no request at level 9, one at level 10.
    EXPECT_EQ(server.CountSent<AppointMentStateRequest>(), level == 10);
  }
}

TEST_F(LoginLoadTest, TheArenasLineUpMayComeBeforeItsHeroes) {
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n16,1,1,1");  // the arena
  Config("ct_hero", "id,hero_id,quality,hp,hp_para\n10,10,1,100,1");
  DataPlayer.level = 1;
  server.Reply<HeroesRequest>({.heroes = {MakeRef(HeroRecord{.heroId = 5, .modelId = 10})}});
  server.Reply<ArenaFormationsRequest>({.attack = {{1, 5}}});
  // Holding the heroes makes the line-up arrive first. Hero 5 is unknown then and the strength is
  // 0. Once the heroes are there it must be worked out again: hero 5 has model 10 with 100 hp,
  // which gives 100.
  server.Hold<HeroesRequest>();
  LoadLoginData();
  Run(1);
  EXPECT_EQ(gEmbattleData.heroArenaAttackFight, 0);
  server.Release<HeroesRequest>();
  Settle();
  EXPECT_EQ(gEmbattleData.heroArenaAttackFight, 100);
}

TEST_F(LoginLoadTest, BlockedPlayersStayBlocked) {
  server.Reply<ShieldListRequest>({.banAt = {{50, 1'000}}});
  Login();
  EXPECT_TRUE(GetShieldDataByPlayerId(50));
}

TEST_F(LoginLoadTest, OverseasBuildsReportTheirPackageAndTheLatency) {
  LoadLoginData();
  Run(1);
  EXPECT_EQ(server.CountSent<PackageNameRequest>(), 0);

  ClientVersion.isOverSeas = true;
  PlatformHelper.packageName = "some.game";
  server.Hold<PackageNameRequest>();
  host::clocks.deviceTime += 0.0006;
  LoadLoginData();
  // The answer takes 250.6 milliseconds and is reported as 250: the fraction is cut off, not
  // rounded.
  host::clocks.deviceTime += 0.2506;
  server.Release<PackageNameRequest>();
  host::Step(0);
  ASSERT_EQ(server.Sent<PackageNameRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<PackageNameRequest>()[0].bundle_id, "some.game");
  ASSERT_EQ(DataLibrary.actions.size(), 1u);
  EXPECT_EQ(DataLibrary.actions[0].name, "test_latency_protocol_1170");
  EXPECT_EQ(DataLibrary.actions[0].number, 250);
}

TEST_F(LoginLoadTest, CountedRequestsWaitForWhatTheyStart) {
  int finished = 0;
  std::vector<std::function<void()>> open;
  // Stores the callback instead of calling it, so the test decides when this request ends.
  const auto keep = [&](std::function<void()> done) { open.push_back(std::move(done)); };
  const auto requests = std::make_shared<AsyncRequests>([&] { ++finished; });
  requests->doAsyncRequest(keep);
  requests->doAsyncRequest([](const auto& done) { done(); });  // at once
  // The callback is destroyed without having been called. That has to count as an end, and so does
  // the exception below; otherwise the whole would never finish.
  requests->doAsyncRequest([](const auto&) {});                // its owner never calls back
  requests->doAsyncRequest([](const auto&) { throw std::runtime_error("broken"); });
  ExpectFailure("broken");
  Step(3);
  EXPECT_EQ(finished, 0);
  // A request added while another is open prolongs the wait: ending the first one no longer
  // finishes the whole.
  requests->doAsyncRequest(keep);
  open[0]();
  // If this second call counted, it would stand in for open[1] and report the end too early.
  open[0]();  // counts once
  EXPECT_EQ(finished, 0);
  EXPECT_TRUE(host::IsBusy());
  open[1]();
  EXPECT_EQ(finished, 1);
  EXPECT_FALSE(host::IsBusy());
}

}  // namespace
