// The wars and rallies of the sample world, played to their ends: fights are won and lost, lead back to where they
// began, and the server remembers them.
#include "game/activity/activity_requests.h"
#include "game/activity/data_activity_server.h"
#include "game/battle/data_battle.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_card/data_corps_card.h"
#include "game/guide/scenes.h"
#include "game/gve/data_gve.h"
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

TEST_F(WarsTest, TheTableWarIsFoughtForScore) {
  Do("!scene 14");
  const CorpsCardTarget city{5, GetCorpsCardPlayers(GetCorpsCardOtherAlli().simple.alliId).at(5)->player->playerId};
  for (const bool isWon : {false, true}) {
    const int left = GetCorpsCardAtkCount();
    RequestCorpsCardBattle(city);
    host::Settle();
    Fight(isWon);
    EXPECT_EQ(GetCorpsCardAtkCount(), left - 1);
    EXPECT_EQ(GetCorpsCardPlayers(GetCorpsCardOtherAlli().simple.alliId).at(5)->currScore, isWon ? 0 : 1'000);
  }
  EXPECT_EQ(GetCorpsCardMineAlli().score, 2'200);
  // A result that is sent again counts once.
  Do("!tap build #16");
  Do("!tap Attack");
  Do("!tap kaishi");
  Do("server garble");
  Do("!battle win");
  Do("!tap confirm");
  Do("!tap fanhui");
  EXPECT_EQ(GetCorpsCardMineAlli().score, 3'200);
  EXPECT_EQ(GetCorpsCardAtkCount(), 2);
  Do("!tap build #15");
  Do("!tap Scout");
  EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_VISIT_CITY);
  Do("!tap fanhui");
  EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_CORPS_CARD);
}

TEST_F(WarsTest, AnInspectedCityLiesOnTheMapOfTheScrumWar) {
  Do("!scene 19");
  const ScrumWarInspection point{.pointId = 6};  // a camp of the enemy's
  RequestInspectCorps4Battle(point, [point](const auto& city) { gCorpsBattle4Data.RequestCheckCity(point, city); });
  host::Settle();
  EXPECT_EQ(gPlayerData.otherPlayerInfo->name, "Marshal Reed");
  EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_VISIT_CITY);
  Do("!tap fanhui");
  EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_CORPS_BATTLE4);
  gCorpsBattle4Data.RequestBattleStart({.pointId = 6, .targetId = 50'201});
  host::Settle();
  Fight(true);
  EXPECT_EQ(gCorpsBattle4Data.GetPointById(6)->occupier->alliId, gCorpsData.corpsId);
  EXPECT_EQ(gCorpsBattle4Data.GetTaskRed(), 1);
  const double diamonds = server.player.diamond.value_or(0);
  RequestCorpsBat4ReciveTaskReward(0);
  host::Settle();
  EXPECT_EQ(gCorpsBattle4Data.GetTaskRed(), 0);
  EXPECT_EQ(gCorpsBattle4Data.GetPlayerData().claimedTaskId.size(), 1u);  // not those that aren't done
  EXPECT_EQ(server.player.diamond.value_or(0), diamonds);
}

TEST_F(WarsTest, ATroopOfTheLegionWarStaysWhereItHasWon) {
  constexpr int kTower = 18;  // the enemy's
  Pass(610);                  // until the battle begins
  Do("!scene 12");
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
  RequestPointOccupyOrGarrison(kTower, CorpsBattlePointAction::kOccupy);
  host::Settle();
  EXPECT_EQ(gCorpsBattleData.pointList.at(kTower)->occupier->alliId, gCorpsData.corpsId);
  EXPECT_EQ(gCorpsBattleData.player.actValue, 9);
  RequestBuyMobility(2, 20);
  keepsBooks = false;
  Do("!scene 2");
  Pass(910);  // the frenzy has begun
  Do("!scene 12");
  EXPECT_GT(gCorpsBattleData.mineAlliance.score, score + 900 * 1.5);
  EXPECT_EQ(gCorpsBattleData.player.actValue, 20);
  EXPECT_EQ(server.player.diamond, 490);  // 10 won, 20 paid
}

TEST_F(WarsTest, ARallySetsOutAndDestroysAPlant) {
  RequestRallyList();
  host::Settle();
  const std::int64_t theirs = gGVEData.rallyList.at(0)->rallyId;
  RequestJoinRallyTeam(theirs);
  host::Settle();
  EXPECT_TRUE(GetIsJoinRally(theirs));
  RequestLeaveRallyTeam(theirs);
  host::Settle();
  EXPECT_FALSE(GetIsJoinRally(theirs));

  RequestSendRallyInvite(202, "Come along!");
  Pass(11);
  const std::int64_t own = GetMyJoinRallys().at(0);
  EXPECT_EQ(GetRallyMemberCount(own), 3);
  RequestStartRallyBattle(own, [=] { EnterCorpsRallyMap(own); });
  host::Settle();
  const auto mails = [] { return gMailData.mailDataCache[MailType::alliance].size(); };
  const std::size_t before = mails();
  for (const RallyMapPoint& building : std::vector(gGVEData.rallyMapData.point)) {
    if (building.level != gGVEData.rallyMapData.point.back().level) {
      RequestVipMop({.pveType = BattlePveType::GVE, .passId = building.level, .rallyId = own});
      continue;
    }
    host::Settle();
    RequestPveStartBattle(PveStartParam{.pveType = BattlePveType::GVE, .passId = building.level, .rallyId = own});
    host::Settle();
    Do("!battle win");
    Do("!tap queren");
  }
  EXPECT_EQ(mails(), before + 1);
  EXPECT_TRUE(GetMyJoinRallys().empty());
  EXPECT_NE(Do("tasks").find("Win 3 × rally, level: 2: 1/3"), std::string::npos);
  EXPECT_FALSE(WindowManager.GetCurrentWindowManager().IsWindowShow(735));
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
  win(1, refresh()->massOpponent.begin()->second.pid);
  Pass(610);
  EXPECT_EQ(refresh()->selfHighStage, "GROUP_QUARTER_FINAL");
  const std::int64_t rival = TopPvpGetBattleMatch(*refresh()).at(0).right.pid;
  for (const int team : {1, 2}) win(team, rival);
  Pass(610);
  EXPECT_EQ(refresh()->selfHighStage, "GROUP_SEMI_FINAL");
  Pass(610);  // he stays away
  EXPECT_EQ(refresh()->selfHighStage, "GROUP_SEMI_FINAL");
  EXPECT_EQ(refresh()->stage, "GROUP_LAST_FINAL");
  EXPECT_NE(refresh()->groupStage.at(1).last->left.pid, DataPlayer.GetPlayerID());
}

}  // namespace
