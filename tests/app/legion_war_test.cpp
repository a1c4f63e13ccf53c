// The sample world's legion war, played from the preparation to the reward, and once more.
#include "app/world/calendar.h"
#include "app/world/corps.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/items/price.h"
#include "host/net/local_server.h"
#include "tests/app/sample_game.h"

namespace {

// Plays the legion war through the commands a player types, while Pass moves the clock from one
// stage to the next. Enter walks to the list of points; Look, March and Fight each build on the
// window that the step before left open, so their order matters. Lead has to run before Enter
// where the leader's rights are needed. One test sends requests directly, to count points and
// scores without the windows.
struct LegionWarPlayTest : SampleGameTest {
  void Lead() {
    // The alliance's record and the member's title both have to name him leader; the login then
    // brings the change to the layer.
    sampleCorps.alliances.at(kIronWolves).record->ownerId = server.player.id.value_or(0);
    FindOwnMember()->title = CORPS_JOB_TYPE::leader;
    Do("login");
  }
  void Enter() {
    Do("tap jingjichang");
    Do("tap qianwang @1");
    Do("tap beizhan");
  }
  // Looks at a point, by its row in the list. The camera needs a moment, then the menu stands at the point.
  void Look(int row) {
    Do("tap chakan @" + std::to_string(row));
    Do("wait 2");
  }
  std::string March(int row) {
    // The operation button belongs to the menu at the point, so the camera has to be there first.
    Look(row);
    Do("tap operation");
    return Do("tap queren");
  }
  void Fight(bool isWon) {
    Do("tap gongji @1");
    Do("tap kaishi");
    Do(isWon ? "battle win" : "battle lose");
    Do("tap queren");
  }
};

TEST_F(LegionWarPlayTest, EachWarHasItsOwnFieldAndReward) {
  // These are rows of the list of points, as Look expects them, and not ids of points.
  constexpr int kMill = 2, kTower = 17;
  Enter();
  March(kMill);
  // The way to the mill takes about ten seconds, so after eleven the troop has arrived.
  Do("wait 11");
  EXPECT_TRUE(Tells(Do("tap operation"), "Points: 4/10"));
  EXPECT_TRUE(Tells(Do("tap shuxing"), "War bonus II Active"));
  Do("tap guanbi");

  Pass(600);  // the battle begins
  Look(kMill);
  EXPECT_TRUE(Tells(Do("tap operation"), "It will go home soon."));  // the garrison is given up
  March(kTower);
  Do("wait 11");
  // One defeat and two victories clear the tower. Looking at it again after each fight brings back
  // the menu that the next step taps.
  for (const bool isWon : {false, true, true}) {
    Fight(isWon);
    Look(kTower);
  }
  EXPECT_TRUE(Tells(Do("tap operation"), "1. Alex"));  // he is the only defender
  const std::string fights = Do("tap zhanbao");
  EXPECT_TRUE(Tells(fights, "3. Tower"));
  EXPECT_TRUE(Tells(fights, "Attack lost"));
  EXPECT_TRUE(Tells(Do("tap tag_anim2"), "Alex has taken Tower."));
  Do("tap guanbi");
  Do("tap task @1");
  Do("tap \"Tap to go on\"");

  // The 900 seconds of battle and the 300 of frenzy; after them the result is there.
  Pass(900);
  Pass(300);
  const std::string result = Do("show 750");  // the way leads home by itself
  EXPECT_TRUE(Tells(result, "Victory"));
  EXPECT_TRUE(Tells(Do("tap box"), "You have received"));
  Do("tap \"Tap to go on\"");
  Try("tap guanbi");
  Pass(300);
  Pass(600);
  EXPECT_TRUE(IsRefused("tap beizhan")) << "one war a day";
  // The list is built before the loop starts, so the rest of the day is measured before any of it
  // has passed.
  for (const int stage : {static_cast<int>(GetSampleDayLeft()), 120, 60}) Pass(stage);
  const std::string next = Do("tap beizhan");
  // The first war counted 4 of 10 with the mill held. Now it is 3 again, so nothing of the old
  // field has been carried over.
  EXPECT_TRUE(Tells(next, "Points: 3/10"));
  EXPECT_TRUE(Tells(next, "Take part（0/1）"));
  EXPECT_TRUE(Tells(Do("tap zhanbao"), "Nothing has happened yet."));
}

TEST_F(LegionWarPlayTest, ATroopTurnsBackOnItsWayAndGoesHomeWhenItWaitsTooLong) {
  constexpr int kMill = 2;
  Enter();
  EXPECT_TRUE(Tells(March(kMill), "Headquarters (10, 10){arrow_left_green_10}Mill (10, 50)"));
  Do("wait 5");
  // Called back after five of about ten seconds, the troop needs five more to return. The arrow
  // turns at once, and the seven seconds below are enough.
  EXPECT_TRUE(Tells(Do("tap xingjun"), "Headquarters (10, 10){arrow_right_green_10}Mill (10, 50)"));
  EXPECT_TRUE(Tells(Do("wait 7"), "Defending"));
  March(kMill);
  EXPECT_TRUE(Tells(Do("wait 11"), "Waiting"));
  // Nobody has ordered it home: it has waited too long at the mill and defends the headquarters
  // again.
  EXPECT_TRUE(Tells(Do("wait 135"), "Defending"));
  EXPECT_EQ(gCorpsBattleData.stayPointId, gCorpsBattleData.selfHQId);
}

TEST_F(LegionWarPlayTest, ActionPointsArePaidBoughtAndComeBack) {
  constexpr int kTower = 18;  // the enemy's
  Pass(610);                  // until the battle begins
  Do("!scene 12");
  const double score = static_cast<double>(gCorpsBattleData.mineAlliance.score);
  RequestStartMarch(kTower);
  Pass(11);
  EXPECT_EQ(gCorpsBattleData.player.actValue, 9);
  for (const std::int64_t defender : {50'200, 50'201}) {
    RequestCorpsBattleStartFight(kTower, defender);
    host::Settle();
    Do("!tap kaishi");
    Do("!battle win");
    Do("!tap queren");
    EXPECT_EQ(gCorpsBattleData.stayPointId, kTower);
  }
  RequestPointOccupyOrGarrison(kTower, CorpsBattlePointAction::kOccupy);
  host::Settle();
  EXPECT_EQ(gCorpsBattleData.pointList.at(kTower)->occupier->alliId, gCorpsData.corpsId);
  // The same 9 as after the march: two fights and the occupation have left the count as it was.
  EXPECT_EQ(gCorpsBattleData.player.actValue, 9);
  RequestBuyMobility(2, 20, [] { Pay({.diamonds = 20}); });
  Do("!scene 2");
  Pass(910);  // the frenzy has begun
  Do("!scene 12");
  // Holding the tower has to bring more than 20 points a second over 900 seconds, that is 18,000.
  EXPECT_GT(gCorpsBattleData.mineAlliance.score, score + 900 * 20);
  EXPECT_EQ(gCorpsBattleData.player.actValue, 20);
  EXPECT_EQ(server.player.diamond, 500);  // 20 won and paid
  int marches = 0;
  // Runs 21 times, one more than the 20 points he has. If each march still cost a point, the last
  // one would fail.
  for (int i = 0; i <= 20; ++i) {
    RequestStartMarch(kTower, [&] { ++marches; });
    host::Settle();
  }
  EXPECT_EQ(marches, 21);  // nobody needs points now
}

TEST_F(LegionWarPlayTest, TheLeaderChoosesWhoDefendsAPoint) {
  constexpr int kOakHill = 1;
  Lead();
  Enter();
  Look(kOakHill);
  Do("tap Defenders");
  // The taps switch: 1 and 2 are added and 4 is taken out, which leaves the two defenders expected
  // below.
  for (const char* member : {"@1", "@2", "@4"}) Do(std::string("tap xuanze ") + member);  // the last one was there
  const std::string changed = Do("tap queren");
  EXPECT_TRUE(Tells(changed, "Oak Hill (10, 30)  Ours  [chakan]  Defenders: 2"));
  EXPECT_TRUE(Tells(changed, "1. Alex"));
}

TEST_F(LegionWarPlayTest, WhoWithdrawsHasNoWar) {
  Lead();
  for (const int stage : {600, 900, 300, 300}) Pass(stage);
  // Asked for only now, because the stages above have already used up part of the day.
  Pass(static_cast<int>(GetSampleDayLeft()));
  Try("tap guanbi");
  Do("tap jingjichang");
  EXPECT_TRUE(Tells(Do("tap qianwang @1"), "Members  10/10"));
  Do("tap baoming");
  EXPECT_TRUE(Tells(Do("tap baoming"), "Your alliance has withdrawn."));
  // The same 120 and 60 seconds that lead to the next war in the first test. Here they lead to
  // none.
  Pass(120);
  Pass(60);
  EXPECT_TRUE(Tells(Do("show 750"), "Your alliance isn't enrolled this time."));
  EXPECT_TRUE(IsRefused("tap beizhan"));
}

}  // namespace
