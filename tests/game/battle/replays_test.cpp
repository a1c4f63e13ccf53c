/*
 * Runs battle replays from the request to the way back: a test server answers with a record, a
 * test web holds the two files it leads to, and the tests look at the scene the player ends up in.
 * Record sets up the download and the reply together, so that checksum and version agree, and Play
 * asks for the replay, waits and returns what the callback said. A test that needs a bad replay
 * calls Record with other text or replaces the reply afterwards.
 */
#include "game/battle/replays.h"

#include "game/battle/battle_messages.h"
#include "game/battle/game_battle.h"
#include "game/common/enums.h"
#include "game/slg/map_messages.h"
#include "host/bytes.h"
#include "host/resources.h"
#include "host/script_handler.h"
#include "tests/fixture.h"

namespace {

struct ReplayTest : GameTest {
  ReplayTest() {
    EnterScene();
    ResourceManager.web[DataLibrary.getCDNServer() + "/bin/7.bd"] = "data";
    Record(R"({"levelName": "hill", "battle_bin": "old", "battle_ticks": 20, "terrain_type": 3})");
  }
  // The configuration is deflated and put in base64 inside a JSON file, beside the path and
  // checksum of the battle binary. The reply carries the checksum of that whole file, so file_
  // must be complete before the record is built.
  void Record(const std::string& config) {
    const std::string packed = host::EncodeBase64(host::Deflate(config));
    file_ =
        R"({"bin": {"path": "bin/7.bd", "md5": ")" + host::Md5("data") + R"("}, "op": [], "json": ")" + packed + "\"}";
    ResourceManager.web["replays.example/1.rp"] = file_;
    ReplayReply reply{.playbackUrlPrefix = "replays.example"};
    reply.replayData = ReplayRecord{8, "1.rp", host::Md5(file_), GameScriptHandler.getBattleVersion().value_or(0)};
    server.Reply<ReplayRequest>(reply);
  }
  // Whether it has started; empty when the callback hasn't run.
  std::optional<bool> Play(ReplayOptions options = {}) {
    std::optional<bool> started;
    options.callback = [&](bool is) { started = is; };
    options.returnEvent = EVENT_TYPE::e_event_type_show_season_window;
    RequestBattleReplayByID(8, options);
    Settle();
    return started;
  }
  std::string file_;
};

TEST_F(ReplayTest, ARecordedBattlePlaysAndLeadsBack) {
  EXPECT_EQ(Play(), true);
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_REPLAY);
  const auto battle = RefCast<GameBattle>(host::GetBattle());
  ASSERT_TRUE(battle);
  EXPECT_EQ(battle->initConfig->levelName, "hill");
  // Nothing is tapped here: the replay's 20 ticks run out and it leaves by itself.
  Run(5);
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_show_season_window), 1);
}

TEST_F(ReplayTest, ItCanBeLeftBeforeItsEnd) {
  for (const bool byKey : {false, true}) {
    EXPECT_EQ(Play(), true);
    ASSERT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_REPLAY);
    if (byKey) {
      EXPECT_TRUE(WindowManager.PressBack());
    } else {
      Tap("chetui");
    }
    Settle();
    EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  }
}

// The server is told when the map is left, not when the player would like to leave it.
TEST_F(ReplayTest, ASharedMapIsLeftWithTheFilesAtHand) {
  const std::string config = R"({"levelName": "hill", "battle_ticks": 600})";
  // The 100,000 open brackets fail on their depth, the first text on its syntax. Only the third
  // can be played, so the leave requests counted are 0, 0 and 1.
  for (const std::string& played : {std::string("not a configuration"), std::string(100'000, '['), config}) {
    EnterScene(SCENE_TYPE::SCENE_SLG_UNION);
    Record(played);
    Play();
    const bool isWhole = played == config;
    if (!isWhole) ExpectFailure(played[0] == '[' ? "nested too deeply" : "parse");
    EXPECT_EQ(server.CountSent<SLGLeaveRequest>(), isWhole ? 1 : 0);
    EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(),
              isWhole ? SCENE_TYPE::SCENE_REPLAY : SCENE_TYPE::SCENE_SLG_UNION);
  }
}

TEST_F(ReplayTest, WhatCantBePlayedLeavesThePlayerWhereHeIs) {
  const auto isAtHome = [] {
    return !SceneManager.IsSwitching() && SceneManager.GetCurScene()->GetSceneType() == SCENE_TYPE::SCENE_MAIN_CITY;
  };
  ReplayReply reply;
  server.Reply<ReplayRequest>(reply);  // there is none
  EXPECT_EQ(Play(), false);
  // The checksum is right and only the version differs from the one Record takes from the script
  // handler.
  reply.replayData = ReplayRecord{8, "1.rp", host::Md5(file_), 5};
  server.Reply<ReplayRequest>(reply);
  EXPECT_EQ(Play(), false);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_battle_version_tips"});
  EXPECT_TRUE(isAtHome());

  Record("not a configuration");
  // A true from the callback doesn't mean that the battle ran: the configuration fails to parse
  // all the same.
  EXPECT_EQ(Play(), true);
  ExpectFailure("parse");
  EXPECT_TRUE(isAtHome());

  Record(R"({"levelName": "hill"})");
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  RequestBattleReplayByID(8);
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY);  // before the answer comes
  Settle();
  EXPECT_TRUE(isAtHome());
}

}  // namespace
