// Directs the player's attention: the guide's arrow, the city's camera and the menus of buildings. The host moves the
// camera and draws the arrow; these functions ask it to.
//
// A building has three numbers: the ID of its model, its ID on the server (buildingId), and that of the object that
// stands in the scene (objId).
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "host/ref.h"
#include "host/ui/geometry.h"

class FocusLayer;
class Node;

// ---- The arrow. Its kinds, 0 to 3, are the host's ----

void SetFocusArrow(int arrowType, const Point& offset = {});  // for the focus that follows
// isCheckFlipX: the button's window is laid out from right to left.
void FocusOneButton(const Ref<Node>& button, int arrowType = 0, const Point& offset = {}, bool isCheckFlipX = false);
void FocusOneButton2(const Ref<Node>& button);  // the arrow stays as it was set
void FocusOneBuilding(std::int64_t buildingModelId);
void FocusOneBuildingBubble(std::int64_t objId);
// Lays the guide's ring over a node of an open window.
struct WindowNodeFocus {
  int windowId = 0;
  std::string nodePath;  // inside the window's layout
  int arrowDirection = 0;
  std::string arrowText;
  bool isForce = false;       // the player has to tap the node
  bool isCheckFlipX = false;  // the arrow is mirrored in right-to-left layout
};
void FocusWindowNode(const WindowNodeFocus& focus);

// Points the guide at a button of a window, which then holds the layer.
Ref<FocusLayer> HoldFocus(const Ref<Node>& button, bool isCheckFlipX = false);
// Whether a tapped button is the node that the guide points at, or lies in it. While a window holds the layer, its
// other buttons don't respond.
bool IsFocused(const Ref<FocusLayer>& layer, const Ref<Node>& button);
// Whether the window that holds the layer still has to. The guide may point at another window meanwhile, or have been
// followed there: then this one lets go, and its buttons respond again.
bool IsFocusHere(Ref<FocusLayer>& layer, const Ref<Node>& root);
// The player has followed the guide: the focus ends, and the window lets go of the layer. The screen is locked until
// the guide goes on, unless its next step is the window's own. False for another button.
bool FollowFocus(Ref<FocusLayer>& layer, const Ref<Node>& button, bool isScreenLocked = true);

// The camera of the campaign map goes to an area. The arrow points at its battle, or the rally point's window opens.
void FocusOneWorldMapHistoryBattle(std::int64_t areaId, std::optional<std::int64_t> gvePointId = {});

// ---- The non-forced guide: an arrow that the player may ignore ----

// Leads to the building list, and there to the model.
void GuideToNewBuilding(std::int64_t buildingModelId);
// Opens a building's menu and points at an operation (of BUILDING_MENU_OPERATION).
void GuideInBuildingMenu(std::int64_t objId, int operation);

// ---- The city's camera and the menus of its buildings ----

struct MoveToObjectParam {
  double speed = 0, scale = 0;
  bool showArrow = false;
};

void TriggerMoveToObject(std::int64_t objId, const MoveToObjectParam& param = {});
void TryFocusOneObjectByBuildingId(std::int64_t buildingId, const MoveToObjectParam& param = {});  // in the main city

void OpenOneBuildingMenu(std::int64_t objId);
void OpenOneBuildingMenuByBuildingId(std::int64_t buildingId);

// Work on a building has begun. When it will take longer than five minutes and no alliance can help, the building's
// menu opens, and the arrow points at the speed-up by items if the player has such items.
void CheckSpeedUpGuide(std::optional<std::int64_t> buildingId);

bool IsCanOpenHeroRecruit(bool isShowTips = false, bool isShowGuide = false);  // always true
