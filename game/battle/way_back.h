// The way out of a battle or a replay. It always works: a player who can't return to a war's map, because the war is
// over or the server refuses or doesn't answer, gets to the main city.
#pragma once

#include <functional>

#include "game/hud/hud.h"
#include "host/enums.h"

struct WayBack {
  int scene = SCENE_TYPE::SCENE_MAIN_CITY;  // or the campaign map, or a war's
  int event = 0;  // with which the HUD goes on in the city: GoOn in game/hud/windows/hud/events.cpp; 0: none
};

WayBack BackToWar(int scene);       // without its map, to the war's window in the city
WayBack BackToHere(int event = 0);  // to the war's map on which the player is; from elsewhere to the city

// Leaves the running battle or replay by its way back.
void LeaveBattle(const BattleBackParam& param = {});

// ---- For the battle ----

// Requests what the scene needs. Without that there is no callback.
void AskForWayBack(int scene, std::function<void()> enter);
void TakeWayBack(const WayBack& back, const BattleBackParam& param);  // the player's data are loaded anew
