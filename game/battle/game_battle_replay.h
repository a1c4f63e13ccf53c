// The world of a replay: it doesn't respond to events, because everything in it was recorded.
#pragma once

#include <cstdint>
#include <nlohmann/json_fwd.hpp>
#include <string>

#include "game/battle/game_battle.h"

namespace GameBattleReplay {
struct Param {
  const nlohmann::json& json;  // the battle's configuration, as it was stored
  const nlohmann::json& op;    // the frames of operations
  std::string bin_filepath;    // where the battle data lie
  std::int64_t battle_id = 0;
  std::string playbackPath;
};
Ref<GameBattle> createGame(const Param& param);
}  // namespace GameBattleReplay
