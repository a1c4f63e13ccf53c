// The building menu's operations, taps on the city, and the answers to the dialogs that its orders open.
#include <algorithm>
#include <cmath>
#include <optional>
#include <string>

#include "host/call.h"
#include "host/city.h"
#include "host/city_costs.h"
#include "host/city_signs.h"
#include "host/commands.h"
#include "host/console.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/enums.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/scheduler.h"
#include "host/script_handler.h"
#include "host/ui/window.h"

namespace host {

using namespace EVENT_TYPE;

void Select(std::int64_t buildingId) {
  const auto scene = SceneManager.GetCurScene();
  if (!scene) return;
  const auto object = scene->GetGame()->GetBuildingByGid(1, buildingId);
  scene->GetGame()->SelectBuildingByObjId(object ? object->GetObjID() : -1);
}

namespace {

// Windows of the layer that the city opens itself.
constexpr int kSoldierCountWindow = 514, kCorpsShapeWindow = 716, kRallyCreateWindow = 731, kSoldierUpgradeWindow = 800;

void OpenWindow(int id, std::vector<NamedValue> values = {}) {
  auto& windows = WindowManager.GetCurrentWindowManager();
  if (values.empty()) {
    windows.OpenWindow(id);
  } else {
    windows.OpenWindow(id, std::move(values));
  }
}

// The game of a scene that shows the player's own buildings; empty elsewhere.
Ref<SceneGame> GetCity() {
  const auto scene = SceneManager.GetCurScene();
  if (scene && scene->GetSceneType() == SCENE_TYPE::SCENE_VISIT_CITY) return {};
  const auto game = scene ? scene->GetGame() : Ref<SceneGame>();
  const int type = game ? game->GetGameType() : 0;
  const bool isCity = type == ENUM_GAME_DEF::GAME_CITY || type == ENUM_GAME_DEF::GAME_CITY_LAYOUT ||
                      type == ENUM_GAME_DEF::GAME_RESOURCE_POINT;
  return isCity ? game : Ref<SceneGame>();
}

double Distance(const Point& a, const Point& b) { return std::hypot(a.x - b.x, a.y - b.y); }

// Free ground for a new building, as near to the middle of the screen as possible.
Point FindFreePlace() {
  constexpr double kRoom = 50;
  constexpr int kRings = 20;
  const auto game = GetCity();
  if (!game) return {};
  const Point middle = game->GetCameraCentre();
  const auto objects = game->GetObjectList(1);
  const auto isFree = [&objects](const Point& point) {
    return std::ranges::none_of(objects, [&](const auto& object) {
      return Distance(object->GetOrigin(), point) < kRoom;
    });
  };
  for (int ring = 0; ring < kRings; ++ring) {
    for (int x = -ring; x <= ring; ++x) {
      for (int y = -ring; y <= ring; ++y) {
        const Point point{middle.x + x * kRoom, middle.y + y * kRoom};
        if (std::max(std::abs(x), std::abs(y)) == ring && isFree(point)) return point;
      }
    }
  }
  return middle;
}

// The building that a tap on the ground moves: the one being placed or, in the layout editor, the selected one.
bool MoveSelected(const Ref<SceneGame>& game, const Point& to) {
  const auto object = game->GetObjectByObjID(game->selected);
  if (!object) return false;
  const TRBBuilding* building = FindBuilding(object->GetBuildingId());
  if (building && IsBeingPlaced(*building)) {
    TRBBuilding placed = *building;
    placed.x = to.x;
    placed.y = to.y;
    GameScriptDataCenter.UpdateBuilding(MessageCodec::Encode(placed));
    return true;
  }
  if (!object->IsCityLayoutObject() || !object->IsCanBeMove()) return false;
  object->SetOrigin(to);
  return true;
}

// Removing an obstacle is paid for like a building's next level.
void UpgradeOrClear(std::int64_t id, Shortfall shortfall) {
  const Ref<SceneGame> game = GetCity();
  const Ref<SceneObject> object = game ? game->GetBuildingByGid(1, id) : Ref<SceneObject>();
  if (object && object->GetObjectType() == ENUM_OBJECT_TYPE::OBJECT_OBSTACLE) return ClearObstacle(id, shortfall);
  Upgrade(id, shortfall);
}

void RunOperation(int operation, const Ref<SceneObject>& object) {
  using namespace BUILDING_MENU_OPERATION;
  if (!object || !GetCity()) return;
  const std::int64_t id = object->GetBuildingId();
  const TRBBuilding* held = FindBuilding(id);
  if (!held) return;
  const TRBBuilding building = *held;
  switch (operation) {
    case kBuildingOperation_confirmBuild: Build(id); break;
    case kBuildingOperation_cancelBuildWhenSelectPlace:
      if (!IsBeingPlaced(building)) break;
      RemoveBuilding(id);
      Select(0);
      break;
    case kBuildingOperation_cancelBuildWhenBuilding:
    case kBuildingOperation_cancelUpgrade:
    case kBuildingOperation_training_Cancel:
    case kBuildingOperation_soldierCenter_cancelUpgrade:
    case kBuildingOperation_superWeapon_cancelSwitch: Cancel(id); break;
    case kBuildingOperation_showInfo:
      DataBuilding.showBuildingInfoOrUpgradeUI(id, false, building.GetExtra("armyGroupBuildingShapeType").value_or(0));
      break;
    case kBuildingOperation_showUpgradeUI: Upgrade(id); break;
    case kBuildingOperation_ChangeNationUI: OpenWindow(WINDOW_TYPE::WINDOW_SELECTNATION_UI); break;
    case kBuildingOperation_modifyUnit:
      OpenWindow(kSoldierCountWindow,
                 {{"buildId", std::to_string(id)},
                  {"buildGroupID", std::to_string(building.modelId.value_or(0))},
                  {"buildLevel", std::to_string(building.level.value_or(0))}});
      break;
    case kBuildingOperation_switch_patrol_ai:
      city.patrolAI[id] =
          object->GetAIType() == PATROL_AI_TYPE::PATROL_AI_TYPE_STATION
              ? PATROL_AI_TYPE::PATROL_AI_TYPE_PATROL
              : PATROL_AI_TYPE::PATROL_AI_TYPE_STATION;
      Select(id);  // the menu shows what can be done next
      break;
    case kBuildingOperation_resource_gather: Gather(id); break;
    case kBuildingOperation_soldierCenter_showSoldierUI:
      OpenWindow(kSoldierUpgradeWindow, {{"buildId", std::to_string(id)}});
      break;
    case kBuildingOperation_superWeapon_speedUpSwitch: SpeedUpJob(id); break;
    case kBuildingOperation_remove: ClearObstacle(id); break;
    case kBuildingOperation_shape_change: OpenWindow(kCorpsShapeWindow); break;
    case kBuildingOperation_superWeapon_putBack:
      if (const auto game = GetCity()) game->stored.insert(id);
      Select(0);
      break;
    default: break;  // the layer's own
  }
}

// The position of the bubble over an object.
Point GetBubble(const SceneObject& object) {
  const Point origin = object.GetOrigin(), icon = object.GetAnimIconPoint();
  return {origin.x + icon.x, origin.y + icon.y};
}

// A tap on the scene selects the object under the finger, or none. A tap on the bubble over a job that can be ended for
// free ends the job; any other sign leads to its window.
void TapScene(const Point& screen) {
  constexpr double kReach = 25;
  const auto game = GetCity();
  if (!game) return;
  const Point at = game->WorldToRenderPosition(screen);
  const bool leadsOn = !GameScriptHandler.lockBuildingMenu;
  Ref<SceneObject> nearest;
  double distance = kReach;
  for (const auto& object : game->GetObjectList(1)) {
    if (Distance(GetBubble(*object), at) <= kReach) {
      if (object->GetIconState() == 1) return SpeedUpJob(object->GetBuildingId());
      if (const auto sign = leadsOn ? GetSign(*object) : std::nullopt) return sign->tap();
    }
    const double away = Distance(object->GetOrigin(), at);
    if (away > distance) continue;
    distance = away;
    nearest = object;
  }
  if (!nearest && MoveSelected(game, at)) return;
  if (nearest && leadsOn && EnterBuilding(*nearest)) return;
  game->SelectBuildingByObjId(nearest ? nearest->GetObjID() : -1);
}

// Brings a point to the middle of the screen. A speed of 0 means at once; a scale of 0 keeps the zoom.
void LookAt(const Point& point, double speed, double scale) {
  const auto game = GetCity();
  if (!game) return;
  const double distance = Distance(point, game->GetCameraCentre());
  game->SetCamera(
      point, scale > 0 ? std::optional(scale) : std::nullopt, speed > 0 ? std::min(1.0, distance / speed) : 0);
}

void LookAtAndSelect(const Ref<SceneObject>& object, double speed, double scale) {
  if (!object) return;
  LookAt(object->GetOrigin(), speed, scale);
  Select(object->GetBuildingId());
}

// Work has begun or ended somewhere: the menu now offers what the selected building can do. One that was only being
// placed may have gone with what the server doesn't know.
void RefreshMenu() {
  const auto game = GetCity();
  if (game && game->selected != 0)
    game->SelectBuildingByObjId(game->GetObjectByObjID(game->selected) ? game->selected : 0);
}

void FlyResource(const event_fly_resource_item& fly) {
  const auto end = GlobleFunc.flyEnds.find(fly.m_resourceType);
  if (end == GlobleFunc.flyEnds.end() || end->second.expired()) return;
  timers.Once(1, [type = fly.m_resourceType] {
    event_fly_resource_item_move_end arrived;
    arrived.m_resourceType = type;
    EventManager.PushEvent_Immiditly(arrived.Make());
  });
}

// The arrow left by a task's go-to disappears when the player has done what it pointed at.
void EndUnforcedGuide() { Tell("end of the guide", GameScriptHandler.callbackOnClearUnforceGuide); }

// Calls a function with the fields of a command, when the event carries them.
template <class Command, class Function> void On(Function function) {
  EventManager.Listen(Command::kEvent, [function](const Event& event) {
    if (const Command* command = event.As<Command>()) function(*command);
  });
}

}  // namespace

void PlaceBuilding(std::int64_t group, int nation, int level) {
  std::int64_t id = -100'000;  // and below: buildings that the server doesn't know yet
  auto& buildings = GameScriptDataCenter.buildings;
  std::erase_if(buildings, IsBeingPlaced);
  while (IsOrdered(id) || FindBuilding(id)) --id;
  const Point place = FindFreePlace();
  buildings.push_back(TRBBuilding{
      .id = id,
      .modelId = group,
      .level = level,
      .state = BUILDING_STATE::kBuildingState_Select_Place,
      .nation = nation,
      .x = place.x,
      .y = place.y});
  Select(id);
  EndUnforcedGuide();
}

void ConnectCity() {
  On<event_building_operation_back>([](const auto& chosen) {
    EndUnforcedGuide();
    RunOperation(chosen.m_iOperationId, chosen.m_pSender);
  });
  On<event_building_main_update_garrison_bubble>([](const auto& garrisons) {
    city.hasFreeGarrison = garrisons.m_bIsShowGarrisonBubble;
  });
  On<event_building_message_back>([](const auto& answer) {
    switch (answer.operationId) {
      case e_event_building_message_back_use_diamond_to_build: Build(answer.buildingId, Shortfall::kPayDiamonds); break;
      case e_event_building_message_use_item_back_to_build: Build(answer.buildingId); break;
      case e_event_building_message_back_use_diamond_to_upgrade:
        UpgradeOrClear(answer.buildingId, Shortfall::kPayDiamonds);
        break;
      case e_event_building_message_use_item_back_to_upgrade: UpgradeOrClear(answer.buildingId, Shortfall::kAsk); break;
      default: break;  // the host itself posted it, for the windows
    }
  });
  On<event_soldier_message_back>([](const auto& answer) {
    const auto train = [&](Shortfall shortfall) {
      Train(answer.buildingId, answer.soldierModelId,
            answer.trainNum > 0 ? std::optional(answer.trainNum) : std::nullopt, shortfall);
    };
    switch (answer.operationId) {
      case e_event_soldier_message_back_use_diamond_to_train: train(Shortfall::kPayDiamonds); break;
      case e_event_soldier_message_use_item_back_to_train: train(Shortfall::kAsk); break;
      case e_event_soldier_message_back_train_all: FillBarracks(Shortfall::kAsk); break;
      case e_event_soldier_message_back_buy_resource_to_train_all: FillBarracks(Shortfall::kPayDiamonds); break;
      case e_event_soldier_message_back_direct_to_apeedup_all: FillAndFinishBarracks(); break;
      default: break;
    }
  });
  On<event_army_technology_message_back>([](const auto& answer) {
    switch (answer.operationID) {
      case e_event_army_upgrade_message_back_use_diamond_buy_resource_to_upgrade:
        Research(answer.soldierID, Shortfall::kPayDiamonds);
        break;
      case e_event_technology_message_use_item_back_to_upgrade: Research(answer.soldierID); break;
      default: break;
    }
  });
  for (const int change : {e_event_building_update_progress_pipe, e_event_army_group_change_shape_success,
                           e_event_fetch_player_data_done}) {
    EventManager.Listen(change, [](const Event&) { RefreshMenu(); });
  }
  // Window 209 answers without a command, for all barracks.
  EventManager.Listen(e_event_soldier_message_back_train_all, [](const Event&) { FillBarracks(Shortfall::kAsk); });
  EventManager.Listen(e_event_soldier_message_back_buy_resource_to_train_all, [](const Event&) {
    FillBarracks(Shortfall::kPayDiamonds);
  });
  On<event_cancel_create_building>([](const auto& cancelled) {
    const TRBBuilding* placed = FindBuilding(cancelled.m_lBuildingId);
    if (!placed || !IsBeingPlaced(*placed)) return;
    RemoveBuilding(cancelled.m_lBuildingId);
    Select(0);
  });
  On<event_fly_resource_item>(FlyResource);
  On<event_scene_clicked>([](const auto& clicked) { TapScene(clicked.m_posClick); });
  // Where guides and jumps lead.
  On<event_trigger_action_move_and_select_building>([](const auto& move) {
    constexpr int kHighest = 1000;
    EndUnforcedGuide();  // this one leads to the building alone; an earlier one may not have been followed
    const auto game = GetCity();
    if (game)
      LookAtAndSelect(game->GetNearLevelObjectBuilding(move.m_buildingModelId, kHighest), move.m_speed, move.m_scale);
  });
  On<event_trigger_move_and_select_object>([](const auto& move) {
    const auto game = GetCity();
    if (game) LookAtAndSelect(game->GetObjectByObjID(move.m_objectId), move.m_speed, move.m_scale);
  });
  On<event_trigger_move_and_select_building_bubble>([](const auto& move) {
    const auto game = GetCity();
    const auto object = game ? game->GetObjectByObjID(move.m_objId) : Ref<SceneObject>();
    if (!object) return;
    LookAt(GetBubble(*object), move.m_speed, move.m_scale);
    Console("the guide points at the sign over building " + std::to_string(object->GetBuildingId()));
  });
  On<event_trigger_event_auto_open_gve_point_window>([](const auto& point) {
    OpenWindow(kRallyCreateWindow, {{"key", std::to_string(point.m_pointId)}});
  });
  EventManager.Listen(e_event_game_city_unselect_building, [](const Event&) { Select(0); });
}

}  // namespace host
