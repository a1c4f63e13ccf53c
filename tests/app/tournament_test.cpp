// The sample world's tournaments, played from the first team to the reward, and once more.
#include "app/world/calendar.h"
#include "game/activity/data_activity_server.h"
#include "game/top_pvp/data_top_pvp.h"
#include "host/data/player.h"
#include "tests/app/sample_game.h"

namespace {

constexpr int kStage = 600, kFights = 365;  // seconds: a stage, and when its fights have begun

struct TournamentPlayTest : SampleGameTest {
  // Needs the editor to be open. The names are those of its buttons, and the last tap closes it,
  // so a test that wants another team has to open it again.
  void Choose(std::initializer_list<const char*> heroes) {
    for (const char* hero : heroes) Do(std::string("tap ") + hero);
    Do("tap guanbi");
  }
  // Jumps one stage at a time instead of all at once, so the game gets to run and settle in each
  // of them.
  void PassStages(int count) {
    for (int i = 0; i < count; ++i) Pass(kStage);
    Try("tap guanbi");  // something may have come up meanwhile
  }
};

TEST_F(TournamentPlayTest, HeroesFightOneSeasonAfterTheOther) {
  Do("tap huodong 15");  // the editor opens by itself, on the first team without heroes
  Choose({"hero 1 @1", "hero 2 @1", "hero 1 @2", "hero 2 @2"});
  Do("tap tag #2");
  // 425 seconds into the first stage; together with the 175 passed below this makes exactly one
  // stage of 600.
  Pass(kFights + 60);
  EXPECT_TRUE(Tells(Do("tap btn #1"), "1. Alex  "));
  Do("tap guanbi");
  Do("tap back");
  Pass(kStage - kFights - 60);
  Try("tap guanbi");
  EXPECT_TRUE(Tells(Do("tap huodong 15"), "You have advanced!"));
  Do("tap guanbi");
  EXPECT_TRUE(Tells(Do("tap Team 1"), "Team 1  (select)"));
  Do("tap Team 2");
  Choose({"hero 1 @3", "hero 2 @3", "hero 1 @4", "hero 1 @6"});
  Do("tap tag #2");
  Pass(kFights);
  Do("tap zhandou");
  // Frames are played here rather than time skipped, because the score has to change while the
  // window is open. It is then 365 + 57 = 422 seconds into the stage.
  EXPECT_TRUE(Tells(Do("wait 57"), "1:0"));  // as soon as its time is up
  Do("tap guanbi");
  // 180 seconds after the fights began, and 545 into the stage, so the match is decided but the
  // stage still runs.
  Pass(123);
  EXPECT_TRUE(Tells(Do("tap zhandou"), "\n2:1\n"));  // the third team is empty
  Do("tap guanbi");
  Do("tap back");

  PassStages(6);
  EXPECT_TRUE(Tells(Do("tap huodong 15"), "\nAlex\n"));  // in the hall of fame
  EXPECT_TRUE(Tells(Do("tap paihyang"), "1. Alex"));
  Do("tap guanbi");
  Do("tap back");
  EXPECT_TRUE(Tells(Do("mail"), "Tournament: your rank and reward (new), with a reward"));
  // Read before the claim. At least 500 more are expected, not exactly 500, as the claim takes
  // whatever the mails hold.
  const double diamonds = DataPlayer.GetDiamond();
  Do("mail claim");
  EXPECT_GE(DataPlayer.GetDiamond(), diamonds + 500);
  Do("tap \"Tap to go on\"");

  // The next season begins with the next day, without a fight, but with the teams.
  PassStages(1);
  EXPECT_TRUE(Tells(Do("tap huodong 15"), "Season 2"));
  Do("tap back");
  // The seasons change with the day: what was Season 2 a moment ago is Season 3 once the rest of
  // the day has passed.
  Pass(static_cast<int>(GetSampleDayLeft()));
  Try("tap guanbi");
  EXPECT_TRUE(Tells(Do("tap huodong 15"), "Season 3"));
  Do("tap tag #2");
  EXPECT_TRUE(Tells(Do("tap btn #1"), "Nothing here yet."));
  Do("tap guanbi");
  Do("tap back");
  // Nobody chooses heroes in this season; the teams of the last one play on and still earn a mail.
  PassStages(7);
  EXPECT_TRUE(Tells(Do("mail"), "Tournament: your rank and reward (new), with a reward"));
}

TEST_F(TournamentPlayTest, TeamsAndCheersCanComeTooLate) {
  Do("tap huodong 15");
  Pass(kFights);
  // The tap itself succeeds, as Do demands; the refusal stands in the text of its answer.
  EXPECT_TRUE(Tells(Do("tap hero 1 @1"), "(refused")) << "everybody sees the teams";
  for (const char* line : {"tap guanbi", "tap back"}) Do(line);
  Pass(kStage - kFights);
  Try("tap guanbi");
  // Opens the window for cheering while it is still allowed and leaves it open, so that the fights
  // begin before the confirmation.
  for (const char* line : {"tap huodong 15", "tap guanbi", "back", "tap tag #2", "tap chakan 3", "tap cheer_btn"}) {
    Do(line);
  }
  Pass(kFights);
  EXPECT_TRUE(Tells(Do("tap confirm_btn"), "(refused")) << "coins for another stage's winner would be lost";
}

TEST_F(TournamentPlayTest, SiegesAreWonByFighting) {
  // Starts from the tournament's page and returns to it, so fights can follow one another. The
  // number picks one of several buttons with the same name.
  const auto fight = [this](int number, const std::string& button) {
    Do("tap zhandou");
    Do("tap " + button + " @" + std::to_string(number));
    Do("battle win");
    Do("tap fanhui");
  };
  // Choose closes the list of cards; the second "guanbi" closes the window that the list was
  // opened from.
  const auto choose = [this](const char* card) {
    Do("tap hero #1");
    Choose({card});
    Do("tap guanbi");
  };
  Do("tap huodong 16");
  choose("card #1");
  Do("tap tag #2");
  Pass(kFights);
  fight(3, "zhandou");
  Do("tap back");
  Pass(kStage - kFights);
  Try("tap guanbi");
  Do("tap huodong 16");
  Do("tap guanbi");
  // Adds the second hero, since both teams have to fight in each of the following stages.
  choose("card #2");
  Do("tap back");
  // Six rounds of 365 and 235 seconds: each begins when the fights do and ends at the start of the
  // next stage.
  for (int stage = 1; stage < 7; ++stage) {
    Pass(kFights);
    Do("tap huodong 16");
    Try("tap guanbi");  // it tells how far he has come
    Do("tap tag #2");
    for (const int team : {1, 2}) fight(team, "fight_btn");
    Do("tap back");
    Pass(kStage - kFights);
  }
  EXPECT_FALSE(GetActivityByActId(4402)->showRed) << "it is over";
  EXPECT_TRUE(Tells(Do("tap huodong 16"), "\nAlex\n"));
}

TEST_F(TournamentPlayTest, ASiegeTournamentIsForThoseWhoFight) {
  constexpr std::int64_t kSiege = 4402;
  // What was fetched before goes stale when time passes or a fight ends, so the checks call this
  // again rather than keep its result.
  const auto refresh = [] {
    RequestActivityById(kSiege);
    host::Settle();
    return GetTopArena(kSiege);
  };
  const auto win = [this](int team, std::int64_t rival) {
    RequestTopPvpStartBattle({.actId = kSiege, .formId = team, .targetPid = rival});
    host::Settle();
    Do("!battle win");
    Do("!tap fanhui");
  };
  const auto isRed = [] { return GetActivityByActId(kSiege)->showRed; };
  EXPECT_TRUE(isRed()) << "he has no team";
  // Fills a team on each side of kBeforeDefenders, one to attack and one to defend; after that the
  // red mark has to go.
  for (const int team : {1, 1 + kBeforeDefenders}) RequestTopPvpTeam(kSiege, team, {.hero = {{1, 3006}}});
  refresh();
  EXPECT_FALSE(isRed());
  Pass(kFights);
  EXPECT_TRUE(isRed()) << "the fights have begun";
  win(1, refresh()->massOpponent.begin()->second.pid);
  // With the 365 seconds already passed this makes 610, ten more than a stage, so the next one has
  // surely begun.
  Pass(610 - kFights);
  EXPECT_EQ(refresh()->selfHighStage, "GROUP_QUARTER_FINAL");
  const std::int64_t rival = TopPvpGetBattleMatch(*refresh()).at(0).right.pid;
  for (const int team : {1, 2}) win(team, rival);
  Pass(610);
  EXPECT_EQ(refresh()->selfHighStage, "GROUP_SEMI_FINAL");
  // A stage without a fight: the tournament moves on to its last final, while the highest stage he
  // has reached remains the semi-final.
  Pass(610);  // he stays away
  EXPECT_EQ(refresh()->selfHighStage, "GROUP_SEMI_FINAL");
  EXPECT_EQ(refresh()->stage, "GROUP_LAST_FINAL");
  EXPECT_NE(refresh()->groupStage.at(1).last->left.pid, DataPlayer.GetPlayerID());
  Pass(610);
  EXPECT_FALSE(isRed()) << "nothing is left for him to do";
}

}  // namespace
