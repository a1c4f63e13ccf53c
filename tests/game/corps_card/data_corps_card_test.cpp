/*
 * Tests the data behind the table war: the order of its tasks, the boards kept for each alliance,
 * entering the scene and a fight up to its result. Replies and pushes fill the shared state, and
 * the getters are then asked what they make of it. Boards are merged city by city and not
 * replaced, so the order of pushes within a test matters.
 */
#include "game/battle/game_battle.h"
#include "game/corps/data_corps.h"
#include "game/corps_card/corps_card_messages.h"
#include "game/task/data_task.h"
#include "host/bytes.h"
#include "host/resources.h"
#include "tests/fixture.h"

namespace {

struct TableWarTest : GameTest {
  TableWarTest() {
    Config("ct_corps_table_task", "id,para2\n2,5\n3,6\n4,7\n9,8");
    Login();
    gCorpsData.corpsId = 10;
  }
  static Ref<TaskRecord> Task(std::int64_t id, int state) { return MakeRef(TaskRecord{id, state, 1}); }
  static Ref<CorpsCardPointRecord> Point(std::int64_t alliId, int pointId, std::int64_t score) {
    const auto player = MakeRef(PlayerSimpleRecord{.alliId = alliId});
    return MakeRef(CorpsCardPointRecord{pointId, player, score});
  }
};

TEST_F(TableWarTest, ClaimableTasksComeFirst) {
  // The states are 0 for unfinished, 1 for claimable and 2 for claimed. Shown in the order 1, 0, 2
  // and by id within each, they give 2, 9, 3, 4. Task 99 has no row in the table, so it is left
  // out and doesn't raise the red count to 3 either.
  server.Reply<CorpsCardMapRequest>({.tasks = {Task(4, 2), Task(3, 0), Task(9, 1), Task(2, 1), Task(99, 1)}});
  RequestCorpsCardMap();
  Settle();
  const auto ids = [](const std::vector<WarTaskView>& views) {
    std::vector<std::int64_t> ids;
    for (const auto& view : views) ids.push_back(view.cfg->intValue("id"));
    return ids;
  };
  EXPECT_EQ(ids(GetCorpsCardTask()), (std::vector<std::int64_t>{2, 9, 3, 4}));
  EXPECT_EQ(ids(GetCorpsCardTaskShow()), (std::vector<std::int64_t>{2, 9, 3}));
  EXPECT_EQ(GetCorpsCardTaskRed(), 2);
  // Id 0 claims whatever can be claimed: 2 and 9 leave the short list together, and the unfinished
  // 3 stays.
  RequestTaskReward(0);
  Settle();
  EXPECT_EQ(GetCorpsCardTaskRed(), 0);
  EXPECT_EQ(ids(GetCorpsCardTaskShow()), std::vector<std::int64_t>{3});
}

TEST_F(TableWarTest, TheBoardsGrowByPush) {
  const auto push = [&](std::vector<Ref<CorpsCardPointRecord>> points, int defeated) {
    server.Push(
        CorpsCardBoardPush{{{.simple = {.alliId = 10}}, {.simple = {.alliId = 20}, .defeated = defeated}}, points});
    Settle();
  };
  // Cities are kept by alliance and point: city 3 of alliance 10 is another one than city 3 of
  // alliance 20.
  push({Point(20, 3, 100), Point(20, 7, 100), Point(10, 3, 50)}, 0);
  // Only city 3 is named, so city 7 must keep its 100.
  push({Point(20, 3, 0)}, 2);
  EXPECT_EQ(GetCorpsCardPlayers(20).at(3)->currScore, 0);
  EXPECT_EQ(GetCorpsCardPlayers(20).at(7)->currScore, 100);
  EXPECT_EQ(GetCorpsCardPlayers(10).size(), 1u);
  EXPECT_TRUE(GetCorpsCardPlayers(30).empty());
  EXPECT_EQ(GetCorpsCardMineAlli().simple.alliId, 10);

  // The notice opens once. The second call must stay silent even though the window has been closed
  // in between.
  OpenClearWarTip();
  EXPECT_TRUE(IsOpen("corps_card_Clear"));
  Close("corps_card_Clear");
  OpenClearWarTip();
  EXPECT_FALSE(IsOpen("corps_card_Clear"));

  // Cities that aren't told of stay, also when a new war begins.
  push({Point(20, 3, 100)}, 0);
  EXPECT_EQ(GetCorpsCardPlayers(20).size(), 2u);
  // Neither an empty list of points nor a map reply without any clears the two known cities.
  push({}, 2);
  server.Reply<CorpsCardMapRequest>({.other = CorpsCardAllianceRecord{.simple = {.alliId = 20}}});
  RequestCorpsCardMap();
  Settle();
  EXPECT_EQ(GetCorpsCardPlayers(20).size(), 2u);
}

TEST_F(TableWarTest, TheWarIsEnteredWithItsLatestState) {
  Open("activity_main");
  server.Reply<CorpsCardMapRequest>({.player = CorpsCardPlayerState{3}, .upHeroId = {4007}});
  // The scene must not be judged before Settle(): the attacks left and the heroes already used
  // come with the map reply.
  OpenCorpsCardScene();
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_CORPS_CARD);
  EXPECT_EQ(GetCorpsCardAtkCount(), 3);
  EXPECT_TRUE(checkCorpsCardJoinHero(4007));
  EXPECT_FALSE(checkCorpsCardJoinHero(4001));
}

TEST_F(TableWarTest, AMemberIsFoughtWithAFreshLineUp) {
  ResourceManager.web[DataLibrary.getCDNServer() + "/bin/7.bd"] = "data";
  BattleStartReply start;
  start.battleJson = {.text = "{}", .battleBinPath = "bin/7.bd", .battleBinMd5 = host::Md5("data")};
  server.Reply<CorpsCardStartRequest>(start);
  gCorpsCard.joinHeroes = {{21, 4001}};
  RequestCorpsCardBattle({3, 55});
  // The line-up is read when the button is tapped. Hero 4001 is turned down with a message, and
  // after the change to 4002 the same open window starts the fight.
  Tap("kaishi");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_no_army"});
  gCorpsCard.joinHeroes = {{21, 4002}};
  Tap("kaishi");
  Settle();
  const auto battle = RefCast<GameBattle>(host::GetBattle());
  ASSERT_TRUE(battle);
  EXPECT_EQ(battle->initConfig->levelName, "zhucheng_pvp_1");
  CorpsCardFinishResult result;
  result.mineTroops = {{1101, 4}};
  result.score = 30;
  server.Reply<CorpsCardFinishRequest>(result);
  // In double arithmetic 0.29 * 100 falls just short of 29, so cutting off the fraction would
  // print 28%. No stars make it a defeat, yet the score of 30 is still shown.
  battle->End({.starNum = 0, .buildDestoryRate = 0.29});
  Settle();
  ASSERT_TRUE(IsOpen("corps_card_battle_result"));
  EXPECT_EQ(Window("corps_card_battle_result")->root->getCurrentAnimation(), "fail");
  EXPECT_EQ(LabelOf(Window("corps_card_battle_result"), "completeness_label"), "loc_battle_destruction_rate{S=18}29%");
  EXPECT_EQ(LabelOf(Window("corps_card_battle_result"), "cup_label"), "30");
  Tap("fanhui");
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_CORPS_CARD);
}

}  // namespace
