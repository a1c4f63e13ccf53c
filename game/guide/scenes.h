// Which scene the player sees, and the ways to the main city and the campaign map.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "host/event.h"

class SceneGame;

int GetCurSceneType();        // of SCENE_TYPE; 0 at the login, where no scene stands
Ref<SceneGame> GetCurGame();  // the game that runs in the scene; empty without one

namespace Utils {
bool GetCurSceneIsCanShowTips();  // in the main city and on the campaign map
}

bool IsOnSLGMap();       // one of the shared strategy maps
bool IsInCityOrOnMap();  // a shared map, the main city or the campaign map: where the HUD is mirrored

// Whether the scene is uncovered, without a window that the player has opened.
bool IsSceneView();

// Both return at once; the scene changes in a later frame. The callback runs when the city is shown.
void EnterMainCityScene(std::function<void()> callback = {});
// The map shows the area on arrival, and opens the window of the rally point.
void EnterWorldMapScene(std::optional<std::int64_t> areaId = {}, std::optional<std::int64_t> gvePointId = {});

// For the next change of scene: reloads the player's data, because a battle has changed them.
void PushPlayerReload();

// For a change of scene: the callback runs once the new scene is there. That scene needs the HUD.
event_cache_script ThenInScene(std::function<void()> callback);

void PlayCityBgMusic();  // the music of the player's nation
