// The wars and rallies of the sample world, played to their ends: fights are won and lost, lead back to where they
// began, and the server remembers them.
#include "game/activity/activity_requests.h"
#include "game/activity/data_activity_server.h"
#include "game/battle/data_battle.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/guide/scenes.h"
#include "game/mail/data_mail.h"
#include "game/player/data_player.h"
#include "game/player/profile.h"
#include "game/top_pvp/data_top_pvp.h"
#include "host/clock.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/local_server.h"
#include "host/scene.h"
#include "host/ui/window.h"
#include "tests/app/sample_game.h"

namespace {

struct WarsTest : SampleGameTest {
  // From the line-up through the battle and its result.
  void Fight(bool isWon) {
    Do("!tap kaishi");
    Do(isWon ? "!battle win" : "!battle lose");
    Do("!tap fanhui");
  }
};

TEST_F(WarsTest, ATroopOfTheLegionWarStaysWhereItHasWon) {
  constexpr int kTower = 18;  // the enemy's
  Pass(610);                  // until the battle begins
  Do("!scene 12");
  // Read on entering the scene, before any tower is held, as the base for the gain checked at the
  // end.
  const double score = static_cast<double>(gCorpsBattleData.mineAlliance.score);
  RequestStartMarch(kTower);
  Pass(11);
  EXPECT_EQ(gCorpsBattleData.player.actValue, 9);
  RequestCorpsBattleStartFight(kTower, 50'201);
  host::Settle();
  Do("!tap kaishi");
  Do("!battle win");
  Do("!tap queren");
  EXPECT_EQ(gCorpsBattleData.stayPointId, kTower);
  // Winning the fight leaves his troop at the tower, but the tower belongs to his alliance only
  // after this separate request.
  RequestPointOccupyOrGarrison(kTower, CorpsBattlePointAction::kOccupy);
  host::Settle();
  EXPECT_EQ(gCorpsBattleData.pointList.at(kTower)->occupier->alliId, gCorpsData.corpsId);
  // Still 9, as after the march: neither the fight nor the occupation has used up any more.
  EXPECT_EQ(gCorpsBattleData.player.actValue, 9);
  RequestBuyMobility(2, 20);
  // The purchase above was sent without the window that books its cost, so the comparison of the
  // books at the end has to be left out.
  keepsBooks = false;
  // He leaves the scene while time passes; the tower has to bring in points all the same, and they
  // are read after his return.
  Do("!scene 2");
  Pass(910);  // the frenzy has begun
  Do("!scene 12");
  // More than 900 × 1.5 = 1350 points must have been added in those 910 seconds.
  EXPECT_GT(gCorpsBattleData.mineAlliance.score, score + 900 * 1.5);
  EXPECT_EQ(gCorpsBattleData.player.actValue, 20);
  // This fits a start with 500: 500 + 10 - 20 = 490.
  EXPECT_EQ(server.player.diamond, 490);  // 10 won, 20 paid
}

TEST_F(WarsTest, ASiegeTournamentIsForThoseWhoFight) {
  constexpr std::int64_t kSiege = 4402;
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
  // No team is sent and no time passes first; he fights at once with what the sample world gives
  // him.
  win(1, refresh()->massOpponent.begin()->second.pid);
  Pass(610);
  EXPECT_EQ(refresh()->selfHighStage, "GROUP_QUARTER_FINAL");
  // Taken from the match of the new stage, so it has to be read after the time has passed, and
  // both teams then fight this rival.
  const std::int64_t rival = TopPvpGetBattleMatch(*refresh()).at(0).right.pid;
  for (const int team : {1, 2}) win(team, rival);
  Pass(610);
  EXPECT_EQ(refresh()->selfHighStage, "GROUP_SEMI_FINAL");
  Pass(610);  // he stays away
  EXPECT_EQ(refresh()->selfHighStage, "GROUP_SEMI_FINAL");
  EXPECT_EQ(refresh()->stage, "GROUP_LAST_FINAL");
  // Having missed the semi-final, he may not appear on the left of the group's last match.
  EXPECT_NE(refresh()->groupStage.at(1).last->left.pid, DataPlayer.GetPlayerID());
}

}  // namespace
