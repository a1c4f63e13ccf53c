// The worlds of the battles that the server describes, which answer the triggers of their level: attacks on a city
// (GameBattlePVP), levels (GameBattlePVE) and battles of heroes alone (GameBattleArena).
#pragma once

#include <cstdint>
#include <string>

#include "game/battle/game_battle.h"

struct BattleStartReply;

// Where the kinds of battles answer the triggers differently.
struct BattleTriggerRules {
  bool focusesAreas = false;  // of the battle's layout
  bool showsGrid = true;      // on which the army is placed
  bool hasOneWeapon = false;  // whatever weapon a trigger names
};

class GameBattleLive : public GameBattle {
 public:
  explicit GameBattleLive(const BattleTriggerRules& rules);

  bool OnDoEvent(const Event& event) override;
  // Brings the ground point to the middle of the screen; a scale above 0 zooms, too. The first argument means nothing.
  void MoveCamera(std::int64_t gid, double x, double y, double scale, double speed);

  bool allowPlaceArmy = true;       // as the level's latest trigger says
  bool isDelayResult = false;       // a trigger wants the result to wait
  int cameraMoveEndTriggerID = -1;  // the trigger that waits for the camera; -1: none

 private:
  BattleTriggerRules rules_;
};

// Every world runs as fast as ct_battle_config says.
void LoadWorldConfig(GameBattle& world, const std::string& config);

// The reply's bin_filepath has to be set. The caller keeps the world alive until the host releases it.
namespace GameBattlePVP {
Ref<GameBattle> createGame(int pvpType, const std::string& levelName, const Ref<BattleStartReply>& reply);
}
namespace GameBattlePVE {
Ref<GameBattle> createGame(int pveType, const std::string& levelName, const Ref<BattleStartReply>& reply);
}
namespace GameBattleArena {
Ref<GameBattle> createGame(const std::string& levelName, const Ref<BattleStartReply>& reply);
}
