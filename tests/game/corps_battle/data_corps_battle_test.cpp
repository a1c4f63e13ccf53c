/*
 * Plays the alliance war against a fake server and reads the results from the global
 * gCorpsBattleData, the posted events and the windows. Enter queues the stage and enter replies,
 * requests the data and opens the map. March tests then feed field pushes through PushMarches and
 * ask Told which points were announced. Replies and pushes are followed by Settle before anything
 * is checked, and Forget separates the events of one step from those of the next. Tests that need
 * no map write into gCorpsBattleData themselves.
 */
#include "game/corps_battle/data_corps_battle.h"

#include <limits>

#include "game/battle/battle_loading.h"
#include "game/battle/game_battle.h"
#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "host/bytes.h"
#include "host/data/player.h"
#include "host/resources.h"
#include "tests/fixture.h"

namespace {

using namespace TRBAvaMarchState;

struct LegionWarTest : GameTest {
  static constexpr std::int64_t kOwnAlliance = 10, kEnemy = 20;

  LegionWarTest() {
    // The march tests count on these rows: a march is free in stage 4, costs one action point in
    // stages 5 and 6, and three points can be bought there.
    Config("ct_corps_war_stage", "id,cost_act,buy_limited\n4,0,0\n5,1,3\n6,1,3");
    server.player.id = me_;
    Login();
  }

  void Enter(int stage, int base = 1) {
    // The bases always add up to 26, so base 1 on our side faces base 25 on the other.
    CorpsBattleStageReply reply{.stage = stage, .isCombatant = true};
    reply.prepareStage = {.mine = CorpsBattleSideRecord{.baseId = base},
                          .other = CorpsBattleSideRecord{.baseId = 26 - base},
                          .matchResult = true};
    server.Reply<CorpsBattleStageRequest>(reply);
    // Our troop is garrisoned in point 3 with 5 action points. Points 3 and 7 are the ones the
    // reply knows, which is why GetPointData(4) comes back empty later.
    server.Reply<CorpsBattleEnterRequest>(
        {.player = {.playerId = me_, .pointId = 3, .actValue = 5},
         .mineAlliance = {.simple = {.alliId = kOwnAlliance}, .preparedPoints = 4},
         .otherAlliance = {.simple = {.alliId = kEnemy}},
         .points = {Point(3, kOwnAlliance), Point(7, kEnemy)}});
    RequestCorpsBattleData();
    Settle();
    OpenCorpsBattleMap();
    Settle();
    // Drops what was posted while entering, so that Told starts from an empty list.
    Forget();
  }
  static Ref<CorpsBattlePointRecord> Point(int id, std::int64_t alliId) {
    return MakeRef(CorpsBattlePointRecord{.id = id, .occupier = CorpsBattleOccupier{alliId, "alliance"}});
  }
  // The points are the path in order. The first is where the troop sets out, the last is its
  // target and, for a battling march, the place of the fight.
  static Ref<CorpsBattleMarchRecord> March(int state, std::vector<int> points, std::int64_t alliId = kOwnAlliance) {
    CorpsBattleMarchRecord march{.state = state, .player = {.alliId = alliId}};
    for (const int point : points) march.point.push_back({point, 1});
    return MakeRef<CorpsBattleMarchRecord>(march);
  }
  void PushMarches(std::map<std::int64_t, Ref<CorpsBattleMarchRecord>> marches,
                   std::optional<std::vector<std::int64_t>> deleted = {}) {
    // Updates and deletions travel in one push, so a test can send both for the same player at
    // once.
    server.Push(CorpsBattleFieldPush{.march = std::move(marches), .marchDeleted = std::move(deleted)});
    Settle();
  }
  // The points that were told of since the last Forget.
  static std::vector<int> Told(int event) {
    // Order and repeats are kept, so a point announced twice shows up twice, as in {7, 7}.
    std::vector<int> points;
    for (const Event& posted : EventManager.posted) {
      if (posted.GetEvent() == event) points.push_back(posted.As<CorpsBattlePointEvent>()->pointId);
    }
    return points;
  }

  const std::int64_t me_ = 77;
};

TEST_F(LegionWarTest, TheRedPointFollowsTheStages) {
  Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::CorpsBattle) + ",1,1");
  gCorpsData.corpsId = kOwnAlliance;
  CorpsBattleData& war = gCorpsBattleData;
  war = {};
  EXPECT_FALSE(IsShowCorpsBattleRedPoint());
  // The apply red point starts out switched on, so reaching stage 2 is enough to show it.
  war.stage = 2;
  EXPECT_TRUE(IsShowCorpsBattleRedPoint());
  war.isShowApplyRedPoint = false;  // seen
  EXPECT_FALSE(IsShowCorpsBattleRedPoint());
  gCorpsData.corpsInfo->ownerId = me_;  // who leads has to enrol
  EXPECT_TRUE(IsShowCorpsBattleRedPoint());
  RequestApplyCorpsBattle(1);
  Settle();
  EXPECT_FALSE(IsShowCorpsBattleRedPoint());
  server.Reply<CorpsBattleStageRequest>({.stage = 3, .matchStage = {.isApply = true}});
  RequestCorpsBattleData();
  Settle();
  EXPECT_TRUE(war.isApply);  // it stays enrolled while the enemies are matched
  // Being matched isn't enough in stage 5: the red point waits until the player is a combatant
  // too.
  war.stage = 5;
  war.isMatch = true;
  EXPECT_FALSE(IsShowCorpsBattleRedPoint());
  war.isCombatant = true;
  EXPECT_TRUE(IsShowCorpsBattleRedPoint());
  // In stage 7 the red point stands for the final reward, which doesn't depend on being a
  // combatant.
  war.stage = 7;
  war.isCombatant = false;
  EXPECT_TRUE(IsShowCorpsBattleRedPoint());
  RequestCorpsBattleFinalReward();  // answered without an award
  Settle();
  EXPECT_FALSE(IsShowCorpsBattleRedPoint());
}

TEST_F(LegionWarTest, ThePreparationHidesTheFarSide) {
  const auto open = [](int stage, bool left, int point) {
    gCorpsBattleData.stage = stage;
    gCorpsBattleData.leftSide = left;
    return CheckPointCanClick(point);
  };
  // The borders mirror each other like the bases, through 26 - point: the left side reaches 11 and
  // the right side 15, while 12 and 14 are closed to them.
  EXPECT_TRUE(open(4, true, 11));
  EXPECT_FALSE(open(4, true, 12));
  EXPECT_FALSE(open(4, false, 14));
  EXPECT_TRUE(open(4, false, 15));
  EXPECT_TRUE(open(5, true, 25));

  gCorpsBattleData.mineAlliance.simple.alliId = kOwnAlliance;
  // Two fights of different alliances and one resting troop. In stage 4 the enemy's fight at 8 is
  // kept from the player and our own at 9 is shown; from stage 5 both count. The resting troop at
  // 6 is no fight.
  gCorpsBattleData.playerMarchMap = {
      {1, March(march_battling, {2, 8}, kEnemy)}, {2, March(march_battling, {2, 9})}, {3, March(march_staying, {6})}};
  gCorpsBattleData.stage = 4;
  EXPECT_FALSE(CheckPointHaveBattleing(8));
  EXPECT_TRUE(CheckPointHaveBattleing(9));
  gCorpsBattleData.stage = 5;
  EXPECT_TRUE(CheckPointHaveBattleing(8));
  EXPECT_FALSE(CheckPointHaveBattleing(6));
}

TEST_F(LegionWarTest, ThePlayersTroopMarches) {
  Enter(5);
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_CORPS_BATTLE);
  // No march has been pushed yet, so the troop still counts as garrisoned.
  EXPECT_TRUE(CheckPointIsGarrsionState(3));
  EXPECT_EQ(GetPointData(7)->state, kPointEnemy);
  EXPECT_EQ(GetPointData(3)->state, kPointOwn);
  EXPECT_FALSE(GetPointData(4));
  EXPECT_FALSE(CheckShowPointMenu(25));

  const int point = EVENT_TYPE::e_event_type_corps_battle_point_refresh;
  // While the troop walks, its stay point remains the start of the path, and the last point
  // becomes the target. CheckStayInPoint denies it even at the start.
  PushMarches({{me_, March(march_walking, {3, 5, 7})}});
  EXPECT_EQ(Told(point), std::vector<int>{3});
  EXPECT_EQ(gCorpsBattleData.stayPointId, 3);
  EXPECT_EQ(gCorpsBattleData.moveTargetPointId, 7);
  EXPECT_FALSE(CheckStayInPoint(3));
  Forget();
  // The same path with the staying state puts the troop at its end, point 7.
  PushMarches({{me_, March(march_staying, {3, 5, 7})}});
  EXPECT_EQ(Told(EVENT_TYPE::e_event_type_corps_battle_point_data_refresh), std::vector<int>{7});
  EXPECT_EQ(Told(point), (std::vector<int>{7, 7}));
  EXPECT_TRUE(CheckStayInPoint(7));
  // The garrison changes, the troop stays out; once beaten it is back there.
  server.Push(CorpsBattleFieldPush{.player = {{me_, {.playerId = me_, .pointId = 4}}}});
  Settle();
  // A march on the map outranks the garrison, so the new garrison 4 doesn't move the stay point
  // yet.
  EXPECT_EQ(gCorpsBattleData.stayPointId, 7);
  PushMarches({{me_, March(march_staying, {7})}}, {{me_}});  // both at once: it goes
  // With the march gone the stay point falls back to the garrison, which the earlier push had
  // moved to 4.
  EXPECT_EQ(gCorpsBattleData.stayPointId, 4);
  EXPECT_TRUE(gCorpsBattleData.playerMarchMap.empty());
  // One that comes back to its garrison stands there, though nobody has marched since.
  PushMarches({{me_, March(march_walking, {7, 4})}});
  server.Push(CorpsBattleFieldPush{.marchDeleted = std::vector{me_}});
  Settle();
  EXPECT_TRUE(CheckStayInPoint(4));
}

TEST_F(LegionWarTest, ALateLookAtTheStageLeavesTheTroopInTheField) {
  Enter(5);
  // Holding the stage reply back lets the enter reply arrive first, so the stage reply is handled
  // last. It must not wipe the garrison and stay point that entering has set.
  server.Hold<CorpsBattleStageRequest>();
  RequestCorpsBattleData();
  RequestEnterCorpsBattle();
  Run(1);
  server.Release<CorpsBattleStageRequest>();
  Settle();
  EXPECT_EQ(gCorpsBattleData.garrisonPointId, 3);
  EXPECT_EQ(gCorpsBattleData.stayPointId, 3);
}

TEST_F(LegionWarTest, APointWhereAFightHasEndedIsDrawnAnew) {
  Enter(5);
  constexpr std::int64_t kOther = 8;
  const int point = EVENT_TYPE::e_event_type_corps_battle_point_refresh;
  PushMarches({{kOther, March(march_battling, {3, 5})}});
  Forget();
  // The fight was at 5, the end of the old path. The same player walking on means that it is over,
  // so 5 has to be drawn again.
  PushMarches({{kOther, March(march_walking, {5, 7})}});
  EXPECT_EQ(Told(point), std::vector<int>{5});
  PushMarches({{kOther, March(march_battling, {5, 7})}});
  Forget();
  // A deleted march ends its fight as well, this time at 7, without any new march to replace it.
  PushMarches({}, {{kOther}});
  EXPECT_EQ(Told(point), std::vector<int>{7});
}

TEST_F(LegionWarTest, MarchesCostActionPointsThatCanBeBought) {
  // The first point bought costs 10 and the second 20.
  Config("ct_corps_config", "id,value\n52,\"10,20\"");
  Enter(5);
  DataPlayer.diamond = 100;
  RequestStartMarch(7);
  Settle();
  // One march in stage 5 costs one point: 5 - 1 = 4.
  EXPECT_EQ(gCorpsBattleData.player.actValue, 4);
  gCorpsBattleData.player.actBought = 0;
  OpenBuyMarchWindow();
  Tap("jia");
  Tap("jia");
  Tap("jia");  // only three can be bought
  EXPECT_EQ(LabelOf(Window("corps_battle_buy_mobility"), "count_label"), "3");
  Tap("goumai");
  // Asked for again before the purchase has settled. The limit of three is used up by it, so no
  // window may be left open.
  OpenBuyMarchWindow();
  Settle();
  EXPECT_FALSE(IsOpen("corps_battle_buy_mobility"));
  const auto bought = server.Sent<CorpsBattleBuyRequest>();
  ASSERT_EQ(bought.size(), 1u);
  // Three points cost 10 + 20 + 20 = 50, which leaves 50 of the 100 diamonds and raises the action
  // points from 4 to 7.
  EXPECT_EQ(bought[0].diamond, 50);  // what is beyond the list costs its last price
  EXPECT_EQ(gCorpsBattleData.player.actValue, 7);
  EXPECT_EQ(DataPlayer.diamond, 50);
  // Subtracting this value from the limit of 3 would overflow. The window still has to offer
  // exactly 3 of 3.
  gCorpsBattleData.player.actBought = std::numeric_limits<std::int64_t>::min();
  OpenBuyMarchWindow();
  EXPECT_EQ(LabelOf(Window("corps_battle_buy_mobility"), "remain_label"), "3/3");
  gCorpsBattleData.stage = 4;
  RequestStartMarch(7);
  Settle();
  EXPECT_EQ(gCorpsBattleData.player.actValue, 7) << "the preparation's marches are free";
}

TEST_F(LegionWarTest, MarksAreCountedUpToTheirCap) {
  CorpsBattleMarksPush marks;
  // Points 2 to 12 make eleven marks, one above the cap. The list keeps all eleven while flagNum
  // stops at 10.
  for (int point = 2; point < 13; ++point) marks.updated[point] = {1, "here"};
  server.Push(marks);
  Settle();
  EXPECT_EQ(gCorpsBattleData.flagNum, 10);
  EXPECT_EQ(gCorpsBattleData.flagList.size(), 11u);
  CorpsBattleMarksPush gone;
  for (int point = 2; point < 13; ++point) gone.removed.push_back(point);
  server.Push(gone, 1);  // an unusual state: not for this handler
  Settle();
  EXPECT_EQ(gCorpsBattleData.flagNum, 10);
  server.Push(gone);
  Settle();
  // Eleven removals from a count of 10 must end at 0, not at -1.
  EXPECT_EQ(gCorpsBattleData.flagNum, 0);
  EXPECT_TRUE(gCorpsBattleData.flagList.empty());
}

TEST_F(LegionWarTest, ADefenderIsFoughtAndTheMapShowsAgain) {
  gCorpsData.corpsId = 7;
  Enter(5);
  ResourceManager.web[DataLibrary.getCDNServer() + "/bin/7.bd"] = "data";
  BattleStartReply start;
  // The checksum is taken from the same bytes that the web entry serves, so the downloaded battle
  // file matches it.
  start.battleJson = {.text = "{}", .battleBinPath = "bin/7.bd", .battleBinMd5 = host::Md5("data")};
  // The enemy's nation picks the level: nation 3 gives zhucheng_pvp_3.
  start.enemyPlayer = MakeRef(PlayerSimpleRecord{.nation = 3});
  server.Reply<CorpsBattleStartRequest>(start);
  RequestCorpsBattleStartFight(7, 55);
  Settle();
  // With an empty attackList the start button only brings up a message; one entry is enough to go
  // on.
  Tap("kaishi");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_no_army"});
  gCorpsBattleData.attackList = {{21, 4001}};
  Tap("kaishi");
  Settle();
  const auto battle = RefCast<GameBattle>(host::GetBattle());
  ASSERT_TRUE(battle);
  EXPECT_EQ(battle->initConfig->levelName, "zhucheng_pvp_3");
  EXPECT_EQ(server.Sent<CorpsBattleStartRequest>()[0].targetId, 55);
  // The battle is ended by hand. The result window comes next, and confirming it has to lead back
  // to the war map, not to the city.
  battle->End({.starNum = 2, .buildDestoryRate = 0.5});
  Settle();
  ASSERT_TRUE(IsOpen("battle_result"));
  Tap("queren");
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_CORPS_BATTLE);
}

}  // namespace

TEST_F(GameTest, LegionWarBonusStopsAtTheFirstLevelOutOfReach) {
  // The needs are deliberately out of order, 3, 8, 6, so that stopping at the first unmet level
  // differs from taking the highest one met.
  Config("ct_corps_war_addition", "id,pos_need,addition\n1,3,5\n2,8,10\n3,6,15");
  const auto levelFor = [](int stage, bool isCombatant, int points) {
    // Every case starts from cleared data, so nothing carries over from the one before.
    ClearCorpsBattleData();
    gCorpsBattleData.stage = stage;
    gCorpsBattleData.isCombatant = isCombatant;
    gCorpsBattleData.occupyPointNum = points;
    return GetBenefitsLevel();
  };
  EXPECT_EQ(levelFor(4, true, 2), 0);
  EXPECT_EQ(levelFor(4, true, 3), 1);
  // With 7 points level 1 is met and level 2 needs 8, so the search ends there, although level 3
  // needs just 6.
  EXPECT_EQ(levelFor(5, true, 7), 1);  // level 3 would be in reach
  EXPECT_EQ(levelFor(6, true, 8), 3);
  // Stages 3 and 7 lie outside the fighting and give no bonus, and neither does a player who isn't
  // a combatant.
  EXPECT_EQ(levelFor(3, true, 8), 0);
  EXPECT_EQ(levelFor(7, true, 8), 0);
  EXPECT_EQ(levelFor(5, false, 8), 0);
}
