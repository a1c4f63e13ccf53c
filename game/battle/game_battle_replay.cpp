/*
 * Rebuilds a recorded battle by adding the operations and replay settings to a copy of its stored
 * configuration, which goes through the level loader into a plain GameBattle and is then read into
 * initConfig for the HUDs.
 */
#include "game/battle/game_battle_replay.h"

#include <nlohmann/json.hpp>

#include "game/battle/battle_json.h"
#include "game/battle/game_battle_live.h"

using nlohmann::json;

Ref<GameBattle> GameBattleReplay::createGame(const Param& param) {
  json config = param.json;
  // at() throws when the key is missing, before anything is loaded.
  const std::string level = config.at("levelName").get<std::string>();
  config["replay_frames"] = param.op;
  config["replay_mode"] = true;
  config["replay_skip_frames"] = 0;
  config["battle_bin"] = param.bin_filepath;
  config["record_id"] = param.battle_id;
  config["playbackPath"] = param.playbackPath;
  config["level_name"] = level;
  const auto world = MakeRef<GameBattle>();
  LoadWorldConfig(*world, LevelLoader.loadGame(level, [&](const std::string&, const std::string&) {
    return WriteBattleJson(config);
  }));
  world->initConfig = ReadBattleConfig(config);
  return world;
}
