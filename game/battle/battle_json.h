// The configuration of a battle world: a JSON text between the server and the host's battle. The layer reads what its
// HUDs need, and passes on everything else unchanged.
#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

#include "game/battle/game_battle.h"

// Throws when the text isn't JSON, or is nested too deeply to be processed.
nlohmann::json ParseBattleJson(const std::string& text);

// The text for the host, which wants every empty table as an empty list.
std::string WriteBattleJson(const nlohmann::json& config);

// What the HUDs read. A value of an unexpected type counts as absent.
Ref<const BattleWorldConfig> ReadBattleConfig(const nlohmann::json& config);
