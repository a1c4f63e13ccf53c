/*
 * Tests the client's state of the alliance war in gCorpsBattle4Data, from entering the map and
 * following pushes to inspecting a point, fighting for it and returning from the result. The tests
 * play the server: they queue a reply or send a push, call the code under test, and let Settle()
 * deliver what is under way before they check. The order matters, since a reply has to be queued
 * before the request that wants it, and a check made before Settle() sees the state ahead of the
 * answer.
 */
#include "game/corps_battle4/data_corps_battle4.h"

#include "game/activity/data_activity.h"
#include "game/battle/data_battle.h"
#include "game/battle/game_battle.h"
#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle4/corps_battle4_messages.h"
#include "host/bytes.h"
#include "host/clock.h"
#include "host/resources.h"
#include "tests/fixture.h"
#include "tests/game/states.h"

namespace {

struct ScrumWarTest : GameTest {
  static constexpr std::int64_t kOwn = 10;

  ScrumWarTest() {
    // Point 2 has level 3, whose row is named mill, and a fight there must load that level. Point
    // 1 leads to hq, yet the last test expects zhucheng_pvp_ with a nation's number for it, so the
    // level's name isn't taken from this table for both types.
    Config("ct_activity_corps_scrum_map", "id,type,point_level\n1,4,1\n2,2,3");
    Config("ct_activity_corps_scrum_level", "id,name,power\n1,hq,9\n3,mill,5");
    Config("ct_activity", "activity_id,module_id\n9," + std::to_string(ActivityType::corpsBattle4));
    Login();
    gCorpsData.corpsId = kOwn;
  }

  static Ref<ScrumWarAllianceRecord> Alliance(std::int64_t id, std::vector<int> attacks = {}) {
    return MakeRef(ScrumWarAllianceRecord{.alliance = {.alliId = id}, .score = 100, .attackCount = std::move(attacks)});
  }
  // An alliId of 0 still makes an occupier, so the tests can read occupier->alliId of a point that
  // nobody holds.
  static Ref<ScrumWarPointRecord> Point(int id, std::int64_t alliId) {
    return MakeRef(ScrumWarPointRecord{.id = id, .occupier = ScrumWarOccupier{alliId}});
  }
  // The callback has to run exactly once; both a lost and a doubled call fail here.
  void Enter(ScrumWarMapReply reply) {
    server.Reply<ScrumWarMapRequest>(std::move(reply));
    int entered = 0;
    gCorpsBattle4Data.EnterCorpBattle4Map(7, [&] { ++entered; });
    Settle();
    EXPECT_EQ(entered, 1);
    Forget();
  }
};

TEST_F(ScrumWarTest, TheMapIsEnteredAndKeptCurrentByPushes) {
  // Without an alliance the second callback runs before the call returns, as no Settle() comes in
  // between, and no request leaves.
  gCorpsData.corpsId = 0;
  int refused = 0;
  gCorpsBattle4Data.EnterCorpBattle4Map(7, {}, [&] { ++refused; });
  EXPECT_EQ(refused, 1);
  EXPECT_EQ(server.Sent<ScrumWarMapRequest>().size(), 0u);
  gCorpsData.corpsId = kOwn;

  // Stands for a leftover of an earlier visit. The reply brings no player, so entering must set it
  // back to 0.
  gCorpsBattle4Data.selfPlayerPoint = 5;
  Enter({.alliance = {Alliance(kOwn)}, .point = {Point(1, kOwn), Point(2, 0)}});
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_CORPS_BATTLE4);
  EXPECT_EQ(gCorpsBattle4Data.selfPlayerPoint, 0);
  // The points of the reply are the starting state and don't count as changes waiting to be
  // painted.
  EXPECT_TRUE(gCorpsBattle4Data.updatePoint.empty());

  Close("corps_battle4_map");  // it takes what waits to be painted
  ScrumWarFieldPush push;
  push.point = {Point(2, 20)};
  // With 1 as its second argument the push must leave the state alone: point 2 keeps occupier 0.
  server.Push(push, 1);
  Settle();
  EXPECT_EQ(gCorpsBattle4Data.GetPointById(2)->occupier->alliId, 0);
  // The same change told twice leaves one entry, because updatePoint is a set of point ids.
  server.Push(push);
  server.Push(push);
  Settle();
  EXPECT_EQ(gCorpsBattle4Data.GetPointById(2)->occupier->alliId, 20);
  EXPECT_EQ(gCorpsBattle4Data.updatePoint, std::set<int>{2});
  server.Push(ScrumWarFieldPush{{.player = ScrumWarPlayerRecord()}});  // nothing stands in it
  Settle();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_corps_battle4_update_player), 0);
}

TEST_F(ScrumWarTest, NoRemovedMarkIsForgotten) {
  // The four pushes arrive before anything reads the marks, so their effects must add up. Mark 1
  // is set and removed, and so is 3, which leaves both in removeFlag. Mark 2 is removed and set
  // again: it must leave removeFlag and stand in updateUnitFlag with the text of the last push.
  server.Push(ScrumWarMarksPush{.updated = {{1, {2, "go"}}, {2, {3, "stay"}}, {3, {1, ""}}}});
  server.Push(ScrumWarMarksPush{.removed = {1}});
  server.Push(ScrumWarMarksPush{.removed = {2}});
  server.Push(ScrumWarMarksPush{.updated = {{2, {4, "back"}}}, .removed = {3}});
  Settle();
  EXPECT_EQ(gCorpsBattle4Data.removeFlag, (std::set<int>{1, 3}));
  EXPECT_EQ(gCorpsBattle4Data.updateUnitFlag, std::set<int>{2});
  EXPECT_EQ(gCorpsBattle4Data.unitFlag.at(2).msg, "back");
}

TEST_F(ScrumWarTest, ARefusedTeamIsTakenBack) {
  const FormationAhead::Heroes before{{1, 501}}, wanted{{1, 502}};
  // Take() gives the list the state to which a refusal has to lead back.
  gCorpsBattle4Data.attackList.Take(before);
  server.Refuse<ScrumWarTeamRequest>();
  gCorpsBattle4Data.UpdateTeamData(CorpsBattle4Data::kAttackTeam, wanted);
  // The wanted heroes show before the server has answered; the refusal that Settle() delivers
  // restores hero 501.
  EXPECT_EQ(gCorpsBattle4Data.attackList, wanted);
  Settle();
  EXPECT_EQ(gCorpsBattle4Data.attackList, before);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_corps_card_update_hero), 1);  // the editor shows them again
}

TEST_F(ScrumWarTest, EnergyAndScoreGrowWithTime) {
  const std::int64_t now = host::clocks.serverTime / 1000;
  gCorpsBattle4Data.playerData = {};
  EXPECT_EQ(gCorpsBattle4Data.GetEnergy(), 0);
  // Energy grows by the minute: 90 seconds at 2 a minute add 3 to the stored 5, which makes 8.
  gCorpsBattle4Data.playerData.energy = {5, now - 90, 2};
  EXPECT_EQ(gCorpsBattle4Data.GetEnergy(), 8);
  // A start time of 0 means that nothing grows. Counted from 0, the energy would be enormous
  // instead of 5.
  gCorpsBattle4Data.playerData.energy = {5, 0, 2};
  EXPECT_EQ(gCorpsBattle4Data.GetEnergy(), 5);
  // The score grows by the second: 100 + 20 + 10 * 1.5 = 135.
  const ScrumWarAllianceRecord alliance{.score = 100, .timedScore = {20, now - 10, 1.5}};
  EXPECT_EQ(alliance.GetTotalScore(), 135);
}

TEST_F(ScrumWarTest, TasksAreCountedFromTheAlliancesMembers) {
  // Type 81 counts members with at least para1 attacks and wants para2 of them. Of 5, 3, 2 and 0
  // attacks, three reach 2, so task 4 is claimable, but only two reach 3, so task 5 isn't. Type 79
  // looks at the player's own 4 attacks, which satisfy both task 2 and task 9.
  Config("ct_activity_corps_scrum_task",
         "id,task_type,para1,para2\n4,81,2,3\n5,81,3,3\n2,79,0,4\n3,80,0,1\n9,79,0,1\n6,82,2,1");
  EXPECT_TRUE(gCorpsBattle4Data.GetCorpsCardTask().empty());
  ScrumWarPlayerRecord player{.attackCount = 4};
  player.claimedTaskId = {3};
  Enter({.alliance = {Alliance(kOwn, {5, 3, 2, 0})}, .player = player});
  // Claimable tasks lead, then unreached, then claimed ones, by id within each group. The short
  // list drops the claimed one of the six, and the red mark counts the three claimable.
  EXPECT_EQ(Describe(gCorpsBattle4Data.GetCorpsCardTask()),
            "2:claimable 4:claimable 9:claimable 5:unreached 6:unreached 3:claimed");
  EXPECT_EQ(gCorpsBattle4Data.GetTaskShow().size(), 5u);
  EXPECT_EQ(gCorpsBattle4Data.GetTaskRed(), 3);
}

TEST_F(ScrumWarTest, APointIsInspectedAndFoughtFor) {
  ResourceManager.web[DataLibrary.getCDNServer() + "/bin/7.bd"] = "data";
  Enter({.alliance = {Alliance(kOwn)}, .player = ScrumWarPlayerRecord{.heroForm = FormationsReply{{{21, 4001}}, {}}}});
  OtherPlayerInfoRecord city;
  city.nation = 4;
  // A building is dead with no health left of a known maximum: 31 has 0 of 500. For 32 the maximum
  // is 0 and for 33 it is absent, so neither counts as dead. Number 99 isn't among the buildings
  // and does.
  city.enemyBuildings = {{.id = 31, .buildingHP = 0}, {.id = 32, .buildingHP = 0}, {.id = 33}};
  city.buildingMaxHp = {{31, 500}, {32, 0}};
  server.Reply<ScrumWarInspectRequest>(city);
  const ScrumWarInspection inspection{.pointId = 1, .regionId = 7};
  gAttributeBuff.otherVipLv = 9;  // of somebody whom the player has visited
  RequestInspectCorps4Battle(inspection, [=](const auto& found) {
    gCorpsBattle4Data.RequestCheckCity(inspection, found);
  });
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_VISIT_CITY);
  EXPECT_EQ(gAttributeBuff.otherVipLv, 0);
  EXPECT_EQ(gBattleData.pointId, 1);
  EXPECT_EQ(gBattleData.levelName, "zhucheng_pvp_4");
  EXPECT_TRUE(gCorpsBattle4Data.UpdateBuildIsDead(31));
  EXPECT_FALSE(gCorpsBattle4Data.UpdateBuildIsDead(32));
  EXPECT_FALSE(gCorpsBattle4Data.UpdateBuildIsDead(33));
  EXPECT_TRUE(gCorpsBattle4Data.UpdateBuildIsDead(99));

  ScrumWarStartReply start;
  // The checksum has to match the bytes put under the CDN path at the top of this test.
  start.battleJson = {.text = "{}", .battleBinPath = "bin/7.bd", .battleBinMd5 = host::Md5("data")};
  start.nation = 2;
  server.Reply<ScrumWarStartRequest>(start);
  const auto fight = [&](const ScrumWarTarget& target) {
    gCorpsBattle4Data.RequestBattleStart(target);
    Tap("kaishi");
    Settle();
    return RefCast<GameBattle>(host::GetBattle());
  };
  // The name now follows the nation in the start reply, 2, and no longer the inspected city's 4.
  EXPECT_EQ(fight({1, 55})->initConfig->levelName, "zhucheng_pvp_2");
  EnterScene();
  const auto battle = fight({.pointId = 2});
  ASSERT_TRUE(battle);
  EXPECT_EQ(battle->initConfig->levelName, "mill");
  EXPECT_EQ(gBattleData.pointId, 2);
  EXPECT_EQ(gBattleData.levelName, "mill");
  const auto sent = server.Sent<ScrumWarStartRequest>();
  // The heroes come from the first formation of the player record with which the map was entered.
  EXPECT_EQ(sent[0].hero, (std::map<std::int64_t, std::int64_t>{{21, 4001}}));
  EXPECT_FALSE(sent[1].targetId);

  ScrumWarOverReply over{.score = 70};
  // Only troop 1101 gets an entry in the result: 1102 lost nothing, and the elite with modelId 0
  // names no army despite its count of 3.
  over.response.mineTroops = {{1101, 4}, {1102, 0}};
  over.response.mineElite = {.modelId = 0, .lostCount = 3};
  server.Reply<ScrumWarOverRequest>(over);
  battle->End({.starNum = 3});
  Settle();
  EXPECT_EQ(server.Sent<ScrumWarOverRequest>()[0].request.starNum, 3);
  const auto result = Window("corps_card4_battle_result");
  ASSERT_TRUE(result);
  EXPECT_EQ(result->root->getCurrentAnimation(), "win_star3");
  EXPECT_EQ(LabelOf(result, "completeness_label"), "70");
  ASSERT_EQ(result->root->At("army_area")->getChildren().size(), 1u);
  EXPECT_FALSE(result->root->At("goodgame_label")->isVisible());
  // The back key must not close the result; the way out is its own button.
  EXPECT_FALSE(WindowManager.GetCurrentWindowManager().PressBack());
  gActivityData.activities[9] = MakeRef(ActivityRecord{.activityId = 9, .duration = -1, .endTime = -1});
  Tap("fanhui");
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_CORPS_BATTLE4);
}

}  // namespace
