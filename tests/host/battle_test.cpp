/*
 * Runs scripted battles, scene loading, level configs, downloads and byte packing through the host
 * and compares what comes out. The battle tests share a fixture whose callbacks append words to
 * one string, so a single comparison checks both which events came and their order. A battle
 * reaches its scene through a loading command: the command hands it to the loading scene, and the
 * steps that follow carry it on. Time moves by explicit steps, so the step counts must fit the
 * ticks in the configs.
 */
#include "host/battle.h"

#include "host/bytes.h"
#include "host/commands.h"
#include "host/enums.h"
#include "host/files.h"
#include "host/resources.h"
#include "tests/fixture.h"

namespace {

// The wall's hp is a string, "900D", which must still read as the number 900. Script ticks count
// from the start of the preparation, not of the battle: the event at tick 12 comes within 12
// steps, though 6 ticks go by before the battle starts.
constexpr char kConfig[] = R"({
  "buildings": [{"entity_id": "wall", "vars": {"build_id": 7, "hp": "900D", "absurd": 1e300}}], "defender_heroes": [],
  "attacker_heroes": [{"vars": {"model_id": 1}}, {"vars": {"model_id": 2}}],
  "prepare_ticks": 6, "battle_ticks": 30, "script": [
    {"tick": 12, "entity": 1, "event": "on_hp_changed", "vars": {"cur_hp": 450, "damage": 450}},
    {"tick": 18, "post": 2112}]})";

class BattleTest : public GameTest {
 protected:
  // A battle that notes down what it is told.
  Ref<ScriptGameBattle> MakeBattle(const std::string& config) {
    const auto battle = MakeRef<ScriptGameBattle>();
    battle->LoadConfig(config);
    // The step counts in the tests rest on this multiplier.
    battle->GetWorld()->setUpdateMultiplier(1);
    battle->callbackOnInitialize = [this] { told += "init "; };
    battle->callbackOnRelease = [this] { told += "release "; };
    // The battle keeps this callback, so it captures a plain pointer; a Ref here would make the
    // battle hold itself and never be released.
    battle->callbackOnEntityConnect =
        [this, game = battle.get()](BattleEntity entity, const Ref<Node>&, const BattleContext&) {
          told += "connect" + std::to_string(entity) + " ";
          // Attached during the connecting itself, so the entity's on_create is heard too.
          game->GetWorld()->attachListenerEntity(entity, [this](const std::string& event, const BattleContext& values) {
            told += event + " ";
            // The event's values are laid over the entity's own: cur_hp 450 comes from the script
            // and max_hp 900 from the wall, which gives 0.5.
            hp = values.getVarFloat("cur_hp") / values.getVarFloat("max_hp");
          });
        };
    battle->callbackDoEvent = [game = battle.get()](const Event& event) {
      if (event.GetEvent() == EVENT_TYPE::e_event_trigger_event_enter_battle) game->Pause(false);
      return true;
    };
    battle->GetWorld()->attachListenerBattle([this](const std::string& event, const BattleContext&) {
      told += event + " ";
    });
    return battle;
  }
  void EnterBattle(const Ref<ScriptGameBattle>& battle, int scene = SCENE_TYPE::SCENE_BATTLE) {
    // The command must be pushed before the scene is replaced, and it asks for the loading scene
    // only when it runs.
    SceneManager.PushLoadingCommand(25, "", -1, [battle] {
      event_create_battle_scene command;
      command.game_battle = battle;
      SceneManager.GetLoadingScene()->SetSaveParam(command.Make());
    });
    SceneManager.ReplaceScene(scene);
    Step(2);
  }

  // Grows until a test clears it, so a comparison covers all that was told since the last clear.
  std::string told;
  double hp = 0;
};

TEST_F(BattleTest, ItConnectsItsEntitiesPlaysItsScriptAndEndsOnce) {
  EnterBattle(MakeBattle(kConfig));
  EXPECT_EQ(told, "init connect1 on_create connect2 on_create connect3 on_create ");
  EXPECT_TRUE(IsOpen(WINDOW_TYPE::WINDOW_BATTLE_HUD));
  const auto world = host::GetBattle()->GetWorld();
  // Before the battle starts this already reads the full battle_ticks, so it is no count up from
  // zero.
  EXPECT_EQ(world->elapsed_battle_phase(), 30);
  told.clear();

  Step(12);
  EXPECT_EQ(told, "on_battle_start on_hp_changed ");
  EXPECT_EQ(hp, 0.5);
  world->getEntityEvaluator(1, [](const BattleContext& wall) {
    EXPECT_EQ(wall.getVarInt("cur_hp"), 450);  // the wall's own value has changed for good
    EXPECT_FALSE(wall.hasVar("damage"));       // this one belonged to the event
    EXPECT_EQ(wall.getVarIntDef("build_id", 0), 7);
    // 1e300 fits no 64-bit integer and a plain cast of it would be undefined, so the value is
    // capped at 10^18.
    EXPECT_EQ(wall.getVarInt("absurd"), 1'000'000'000'000'000'000);
  });
  // With the 12 steps before, this makes 19, enough to pass the script's entry at tick 18.
  Step(7);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_action_do_battle_end), 1);
  told.clear();

  // Slot 1 works and slot 2 fails with two attacking heroes, which fits slots counted from 0.
  // Neither call tells the listeners anything at once; the skill's event comes with a later step.
  EXPECT_EQ(world->triggerHeroSlot(false, 1, {}), GAME_INPUT_RETURN_STATUS::GAME_INPUT_SUCCEED);
  EXPECT_EQ(world->triggerHeroSlot(false, 2, {}), GAME_INPUT_RETURN_STATUS::GAME_INPUT_ERROR_HERO_SKILL_USE_FAILED);
  EXPECT_EQ(told, "");
  // Preparation and battle last 6 + 30 = 36 ticks, so 60 more steps run well past the time limit,
  // and running out of time is a loss.
  Step(60);
  EXPECT_EQ(told, "on_use_primary_skill on_battle_time_out on_lose_battle ");
  // The result stands once the battle has ended: a later call neither turns the loss into a win
  // nor tells the listeners again.
  world->End(true);
  EXPECT_EQ(told, "on_use_primary_skill on_battle_time_out on_lose_battle ");

  told.clear();
  // Numbers go on after the wall and the two heroes, so the newcomer is entity 4.
  host::GetBattle()->LoadConfig(R"({"attacker_squads": [{}]})");  // joins them
  Step();
  EXPECT_EQ(told, "connect4 on_create ");

  told.clear();
  EnterScene();
  EXPECT_EQ(told, "release ");
}

TEST_F(BattleTest, AReplayRunsUnaskedAndTellsItsEnd) {
  int ends = 0;
  GameScriptHandler.callbackOnReplayEnd = [&] { ++ends; };
  // This config has no entities, so the events after "init" all come through the battle's own
  // listener.
  EnterBattle(MakeBattle(R"({"replay_mode": true, "script": [{"tick": 3, "event": "win"}]})"),
              SCENE_TYPE::SCENE_REPLAY);
  EXPECT_FALSE(IsOpen(WINDOW_TYPE::WINDOW_BATTLE_HUD));
  Step(5);
  EXPECT_EQ(told, "init on_battle_start on_win_battle on_battle_win ");
  EXPECT_EQ(ends, 1);

  // The player has left before the host tells the end.
  EnterBattle(MakeBattle(R"({"replay_mode": true})"), SCENE_TYPE::SCENE_REPLAY);
  // Fetched before the scene changes, because the host no longer gives this battle afterwards.
  const auto left = host::GetBattle()->GetWorld();
  EnterScene();
  left->End(false);
  EXPECT_EQ(ends, 1) << "it would lead him out of the next battle";
}

TEST_F(BattleTest, ALaterSceneDropsTheWorldAndWhatWasToLoad) {
  EnterScene();
  bool ran = false;
  SceneManager.PushLoadingCommand(5, "", -1, [&] {
    event_create_battle_scene command;
    // Made inside the command, so the test keeps no reference of its own that could delay the
    // release.
    command.game_battle = MakeBattle(kConfig);
    SceneManager.GetLoadingScene()->SetSaveParam(command.Make());
  });
  // The third argument names an event that must come before loading goes on, while -1 waits for
  // nothing. The event never comes here, so loading stops at this label and the next command
  // doesn't run.
  SceneManager.PushLoadingCommand(10, "waits", EVENT_TYPE::e_event_resouce_download_success, [] {});
  SceneManager.PushLoadingCommand(15, "", -1, [&] { ran = true; });
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_BATTLE);
  Step(2);
  EXPECT_EQ(SceneManager.GetLoadingLabel(), "waits");
  // Replacing the scene again during loading releases the saved battle at once, without a step,
  // and drops the commands still queued. The new loading therefore has no battle to enter.
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_BATTLE);
  EXPECT_EQ(told, "release ");
  Step(2);
  EXPECT_FALSE(ran);
  EXPECT_FALSE(host::GetBattle());
}

TEST_F(BattleTest, AFailedCommandLeavesThePlayerWhereHeIs) {
  EnterScene();
  const auto window = Open("mail");
  SceneManager.PushLoadingCommand(5, "", -1, [] { throw std::runtime_error("no such level"); });
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_BATTLE);
  EXPECT_FALSE(WindowManager.PressBack());  // the picture lies over all windows
  EXPECT_EQ(host::TouchPoint({1, 1}), host::kBusyOverlay);
  Step(2);
  ExpectFailure("no such level");
  EXPECT_FALSE(SceneManager.IsSwitching());
  // The old scene and its windows must outlive the loading, since a command that throws brings the
  // player back to them.
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  EXPECT_TRUE(IsOpen("mail"));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_loading_failed"});
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_loading_window_close), 1);
}

TEST_F(BattleTest, LevelsComeWithTheirMapAndAScript) {
  LevelLoader.levels["hill"] =
      R"({"map": {"mapOriginX": 3, "mapWidth": 40.5}, "script": [{"tick": 1, "event": "win"}], "battle_ticks": 9})";
  std::string mapBytes;
  // The config's own battle_ticks, 5, wins over the level's 9, while the script, which the config
  // lacks, is added. The map goes to the callback as bytes and stays out of the result, whose keys
  // come out sorted.
  const std::string config = LevelLoader.loadGame("hill", [&](const std::string&, const std::string& map) {
    mapBytes = map;
    return R"({"battle_ticks": 5})";
  });
  EXPECT_FALSE(mapBytes.empty());
  EXPECT_EQ(config, R"({"battle_ticks":5,"script":[{"event":"win","tick":1}]})");
  // A level that isn't known leaves the config as it is, but a name that leads out of the folder
  // throws.
  EXPECT_EQ(LevelLoader.loadGame("unknown", [](const auto&, const auto&) { return "{}"; }), "{}");
  EXPECT_THROW(LevelLoader.loadGame("../hill", [](const auto&, const auto&) { return "{}"; }), std::runtime_error);
}

TEST_F(BattleTest, DownloadsAreFetchedWhenMissingOrOfAnotherChecksum) {
  const std::string folder = ResourceManager.getDownloadPath("replays/");
  // A file left from an earlier run could count as present and make the first check below fail.
  std::filesystem::remove_all(folder);
  const std::string url = "http://cdn//bin/7.bd";  // the base ends in a slash
  ResourceManager.web[url] = "battle";
  ResourceManager.outdated = {"hill.ld", "maps/hill.png"};
  // The checksum is in capitals while host::Md5 writes small letters, so the comparison must
  // ignore case.
  EXPECT_TRUE(ResourceManager.updateUrlCachedFile(url, "A5101E70E5A075ABAB1C08C7A6C39612", folder));
  EXPECT_TRUE(ResourceManager.updateOptionalAsset("hill.ld"));
  EXPECT_TRUE(ResourceManager.updateOptionalAsset("maps/hill.png"));
  ResourceManager.downloadResourceFiles();
  // Success is posted with the next step, not from within the call.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_resouce_download_success), 0);
  Step();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_resouce_download_success), 1);
  EXPECT_EQ(host::ReadFile(host::DownloadedFile(folder, url)), "battle");
  EXPECT_FALSE(ResourceManager.updateOptionalAsset("hill.ld"));
  EXPECT_FALSE(ResourceManager.updateUrlCachedFile(url, host::Md5("battle"), folder));
  // With an empty checksum, a file that is there is good enough.
  EXPECT_FALSE(ResourceManager.updateUrlCachedFile(url, "", folder));

  // The server names a checksum that the file in the web doesn't have.
  EXPECT_TRUE(ResourceManager.updateUrlCachedFile(url, host::Md5("another"), folder));
  ResourceManager.downloadResourceFiles();
  Step();
  // Still the one success from before: a wrong checksum ends in a message instead.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_resouce_download_success), 1);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_download_failed"});

  // "a/../x" is refused although its last part is harmless, and "a/" because it names no file.
  for (const char* path : {"", "../x", "a/../x", "http://cdn/..", "a/"}) {
    EXPECT_THROW(host::DownloadedFile(folder, path), std::runtime_error) << path;
    EXPECT_THROW(ResourceManager.updateOptionalAsset(path), std::runtime_error) << path;
  }
  EXPECT_THROW(ResourceManager.updateOptionalAsset("/etc/passwd"), std::runtime_error);
  // Only the last part of the path is kept, so an absolute one still lands in the folder.
  EXPECT_EQ(host::DownloadedFile(folder, "/etc/passwd"), folder + "passwd");
}

TEST(BytesTest, ChecksumsPackingAndBase64) {
  EXPECT_EQ(host::Md5(""), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(host::Md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
  // 16 bytes are five groups of three and one byte over, hence two padding signs.
  EXPECT_EQ(host::EncodeBase64("any carnal pleas"), "YW55IGNhcm5hbCBwbGVhcw==");
  for (const char* text : {"", "a", "ab", "abc"}) EXPECT_EQ(host::DecodeBase64(host::EncodeBase64(text)), text);
  EXPECT_THROW(host::DecodeBase64("a$b="), std::runtime_error);

  const std::string large(100'000, 'x');
  const std::string packed = host::Deflate(large);
  EXPECT_EQ(host::Inflate(packed), large);
  // The second argument limits the unpacked size: 100,000 bytes against 1000 must throw, not come
  // back cut short. Half a stream must throw as well.
  EXPECT_THROW(host::Inflate(packed, 1000), std::runtime_error);
  EXPECT_THROW(host::Inflate(packed.substr(0, packed.size() / 2)), std::runtime_error);
  EXPECT_THROW(host::Inflate("plain"), std::runtime_error);
}

}  // namespace
