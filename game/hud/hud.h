// What the HUD, window 200, does for other features. It is open in the main city and on the shared maps.
#pragma once

#include <functional>
#include <string_view>

#include "host/ref.h"

class Node;

inline constexpr int kHudWindow = 200;
inline constexpr int kTaskPreviewWindow = 215, kLineUpEntranceWindow = 898;  // beside it; these take nothing

// Buttons in its layout at which guides point.
inline constexpr const char* kHudBattleHub = "arena_btn";
inline constexpr const char* kHudBuildingList = "build_button";

// Whether the mini-map shows, and with it nothing else at the edges of the screen.
bool IsMiniMapShown();

// The area in a layout that holds a part of that name, wherever it lies. Without one, the layout itself.
Ref<Node> FindArea(const Ref<Node>& root, std::string_view part);

// The payload of e_event_type_jump_scene_back: continues with something once another scene is shown.
//
//   event_cache_script cached;
//   cached.m_Event = EVENT_TYPE::e_event_type_jump_scene_back;
//   cached.tableAddress = GetAddressFromTable(JumpSceneBackParam{[=] { OpenOneBuildingMenuByBuildingId(id); }});
//   SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY, cached);
//
// The HUD of the new scene takes it and calls the function at once. It never runs in a scene without a HUD.
struct JumpSceneBackParam {
  std::function<void()> callback;
};

// The payload of the events with which a battle or a replay returns to the main city: the HUD opens the feature's
// window.
struct BattleBackParam {
  bool isReplayBack = false;         // to the list in which the replay was chosen
  bool isContinueChallenge = false;  // to the next rival
};
