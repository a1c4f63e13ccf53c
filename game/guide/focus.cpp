#include "game/guide/focus.h"

#include "game/building/data_building.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/guide/guide.h"
#include "game/guide/scenes.h"
#include "game/items/items.h"
#include "game/player/data_player.h"
#include "host/commands.h"
#include "host/data/center.h"
#include "host/enums.h"
#include "host/net/codec.h"
#include "host/scene.h"
#include "host/ui/focus_layer.h"

namespace {

constexpr int kBuildings = 1;  // the group of objects in a city's game

// Pointing at nothing would leave a screen on which no button responds.
void PostButton(const Ref<Node>& button, bool isCheckFlipX) {
  if (!button) return;
  event_trigger_layer_focus_button command;
  command.m_pButtonNode = button;
  if (isCheckFlipX) command.m_bCheckFlipX = true;
  PostEvent(command.Make());
}

Ref<SceneObject> FindBuilding(std::int64_t buildingId) {
  const auto game = GetCurGame();
  return game ? game->GetBuildingByGid(kBuildings, buildingId) : Ref<SceneObject>();
}

// When the work on a building ends, in ms. A research centre that works shows its research.
std::int64_t GetFinishTime(const TRBBuilding& building) {
  const bool isResearching =
      building.state == BUILDING_STATE::kBuildingState_Build_Busy &&
      building.modelId == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_SoldierCenter;
  if (!isResearching) return building.completeTime.value_or(0);
  const auto research = MessageCodec::Decode<TRBTechnology>(GameScriptDataCenter.GetCurrentTechnology());
  return research ? research->completeTime.value_or(0) : 0;
}

}  // namespace

// ---- The arrow ----

void SetFocusArrow(int arrowType, const Point& offset) {
  event_trigger_layer_set_focus_arrow command;
  command.m_arrowType = arrowType;
  command.m_offset = offset;
  PostEvent(command.Make());
}

void FocusOneButton(const Ref<Node>& button, int arrowType, const Point& offset, bool isCheckFlipX) {
  if (!button) return;
  SetFocusArrow(arrowType, offset);
  PostButton(button, isCheckFlipX);
}

void FocusOneButton2(const Ref<Node>& button) { PostButton(button, false); }

void FocusOneBuilding(std::int64_t buildingModelId) {
  SetFocusArrow(0);
  event_trigger_action_move_and_select_building command;
  command.m_buildingModelId = buildingModelId;
  command.m_speed = 100;
  PostEvent(command.Make());
}

void FocusOneBuildingBubble(std::int64_t objId) {
  SetFocusArrow(0);
  event_trigger_move_and_select_building_bubble command;
  command.m_objId = objId;
  PostEvent(command.Make());
}

void FocusWindowNode(const WindowNodeFocus& focus) {
  gPlayerData.focusWindowId = focus.windowId;
  gPlayerData.focusNodePath = focus.nodePath;
  gPlayerData.focusArrowDirection = focus.arrowDirection;
  gPlayerData.focusArrowText = focus.arrowText;
  gPlayerData.isForceArrow = focus.isForce;
  gPlayerData.focusArrowCheckFlipX = focus.isCheckFlipX;
  PostEvent(EVENT_TYPE::e_event_focus_ui_node);
}

Ref<FocusLayer> HoldFocus(const Ref<Node>& button, bool isCheckFlipX) {
  if (!button) return {};
  PostButton(button, isCheckFlipX);
  return RefCast<FocusLayer>(WindowManager.GetCurrentWindowManager().GetWindowByID(FocusLayer::kWindowId));
}

bool IsFocused(const Ref<FocusLayer>& layer, const Ref<Node>& button) {
  const Ref<Node> focused = layer ? layer->getFocusButtonNode() : Ref<Node>();
  return focused && (focused == button || focused == button->getParent());
}

bool IsFocusHere(Ref<FocusLayer>& layer, const Ref<Node>& root) {
  Ref<Node> node = layer ? layer->getFocusButtonNode() : Ref<Node>();
  while (node && node != root) node = node->getParent();
  if (!node) layer.reset();
  return static_cast<bool>(layer);
}

bool FollowFocus(Ref<FocusLayer>& layer, const Ref<Node>& button, bool isScreenLocked) {
  if (!IsFocused(layer, button)) return false;
  layer->cleanFocusState();
  if (isScreenLocked) layer->setLockScreen(true);
  layer.reset();
  return true;
}

void FocusOneWorldMapHistoryBattle(std::int64_t areaId, std::optional<std::int64_t> gvePointId) {
  event_trigger_action_move_world_map_to_point_by_levelId move;
  move.m_levelId = areaId;
  PostEvent(move.Make());
  if (gvePointId) {
    event_trigger_event_auto_open_gve_point_window open;
    open.m_pointId = *gvePointId;
    PostEvent(open.Make());
  } else {
    SetFocusArrow(0, {0, 14.5});
    event_trigger_focus_world_map_history_battle focus;
    focus.m_mapPointId = areaId;
    PostEvent(focus.Make());
  }
}

// ---- The non-forced guide ----

void GuideToNewBuilding(std::int64_t buildingModelId) {
  SetIsUnforcedGuide(true);
  SetUnforcedGuideBuildingModelId(buildingModelId);
  PostEvent(EVENT_TYPE::e_event_type_task_focus_building_list_button);
}

void GuideInBuildingMenu(std::int64_t objId, int operation) {
  SetIsUnforcedGuide(true);
  SetUnforcedGuideBuildingObjId(objId);
  SetUnforcedGuideBuildingOperationType(operation);
  OpenOneBuildingMenu(objId);
}

// ---- The city's camera and the menus of its buildings ----

void TriggerMoveToObject(std::int64_t objId, const MoveToObjectParam& param) {
  event_trigger_move_and_select_object command;
  command.m_objectId = objId;
  command.m_speed = param.speed;
  command.m_scale = param.scale;
  command.m_bShowArrow = param.showArrow;
  PostEvent(command.Make());
}

void TryFocusOneObjectByBuildingId(std::int64_t buildingId, const MoveToObjectParam& param) {
  if (GetCurSceneType() != SCENE_TYPE::SCENE_MAIN_CITY) return;
  if (const auto building = FindBuilding(buildingId)) TriggerMoveToObject(building->GetObjID(), param);
}

void OpenOneBuildingMenu(std::int64_t objId) {
  TriggerMoveToObject(objId);
  if (const auto game = GetCurGame()) game->SelectBuildingByObjId(objId);
}

void OpenOneBuildingMenuByBuildingId(std::int64_t buildingId) {
  if (const auto building = FindBuilding(buildingId)) OpenOneBuildingMenu(building->GetObjID());
}

void CheckSpeedUpGuide(std::optional<std::int64_t> buildingId) {
  constexpr std::int64_t kLongWork = 300;  // seconds
  if (!buildingId || IsHasCorps()) return;
  if (MillisecondsUntil(GetFinishTime(GetBuildingById(*buildingId))) / 1000 <= kLongWork) return;
  const auto object = FindBuilding(*buildingId);
  if (!object) return;
  if (IsHasBuildingSpeedItem()) {
    GuideInBuildingMenu(object->GetObjID(), BUILDING_MENU_OPERATION::kBuildingOperation_speedUpItem);
  } else {
    OpenOneBuildingMenu(object->GetObjID());
  }
}

bool IsCanOpenHeroRecruit(bool, bool) { return true; }
