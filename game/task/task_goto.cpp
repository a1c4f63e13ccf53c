// The way to where a task is done: a jump, or a guide that leads there by the task's kind.
#include <algorithm>

#include "game/building/data_building.h"
#include "game/building/windows/window_800_soldier_upgrade_list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/stringutils.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/guide/jump_func.h"
#include "game/guide/scenes.h"
#include "game/gve/data_gve.h"
#include "game/heroes/hero_camp.h"
#include "game/items/items.h"
#include "game/player/func_unlock.h"
#include "game/task/data_task.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "host/net/codec.h"
#include "host/scene.h"

namespace {

using namespace ENUM_BUILDING_MODEL_ID;

// The values of jump_type that lead somewhere. TaskGoToFunction2 does nothing for others, such as
// the -1 of a task without a go-to.
enum JumpType { kJump = 1, kGuided = 2 };

constexpr int kHighest = 1000;  // above all levels of buildings

// Text that isn't a whole number counts as 0, so it never asks for a further building.
std::int64_t ToCount(const std::string& text) { return ToWholeNumber(text).value_or(0); }

// Object data that can't be decoded is treated as an empty record, so callers always get a state.
int GetBuildingState(const SceneObject& object) {
  return GetBuildingState(MessageCodec::Decode<TRBBuilding>(object.GetObjectData()).value_or(TRBBuilding()));
}

// ---- The city. A false answer: there is nothing to lead to, or something has to come first ----

// Ends the work on a building: for free, with an item, or as its menu offers.
void GuideToFinishing(const SceneObject& building) {
  constexpr int kFree = 1;
  // The free finish comes first, so no item is suggested while ending the work costs nothing.
  if (building.GetIconState() == kFree) {
    FocusOneBuildingBubble(building.GetObjID());
  } else if (IsHasBuildingSpeedItem()) {
    GuideInBuildingMenu(building.GetObjID(), BUILDING_MENU_OPERATION::kBuildingOperation_speedUpItem);
  } else {
    OpenOneBuildingMenu(building.GetObjID());
  }
}

// With a count of 3 and 2 buildings held it leads to a new one. With 3 held, it leads to finishing
// the found one if that is still being built; otherwise there is nothing to show, and the way
// still counts as done.
bool GoToBuild(std::int64_t model, std::int64_t count) {
  if (DataBuilding.GetBuildingNum(model) < count) {
    GuideToNewBuilding(model);
    return true;
  }
  const Ref<SceneObject> building = GetCurGame()->GetNearLevelObjectBuilding(model, kHighest);
  if (!building) return false;
  if (GetBuildingState(*building) == BUILDING_STATE::kBuildingState_Build) GuideToFinishing(*building);
  return true;
}

// For "3,10", fewer than 3 buildings lead to a new one; from 3 on, the building is looked up with
// level 10. Without a second number the level is 0.
bool GoToUpgrade(std::int64_t model, const std::string& countAndLevel) {
  const std::vector<std::string> numbers = split(countAndLevel, ",");
  if (DataBuilding.GetBuildingNum(model) < ToCount(numbers[0])) {
    GuideToNewBuilding(model);
    return true;
  }
  const int level = numbers.size() > 1 ? static_cast<int>(ToCount(numbers[1])) : 0;
  const Ref<SceneObject> building = GetCurGame()->GetNearLevelObjectBuilding(model, level);
  if (!building) return false;
  switch (GetBuildingState(*building)) {
    case BUILDING_STATE::kBuildingState_Normal:
      GuideInBuildingMenu(building->GetObjID(), BUILDING_MENU_OPERATION::kBuildingOperation_showUpgradeUI);
      break;
    // Work in progress has to end before the next upgrade, so it leads there and not to the
    // upgrade window.
    case BUILDING_STATE::kBuildingState_Build:
    case BUILDING_STATE::kBuildingState_Levelup: GuideToFinishing(*building); break;
    default: break;
  }
  return true;
}

// The barracks that need soldiers most: the first without any, else the first that isn't full.
std::optional<std::int64_t> FindBarracksToFill() {
  constexpr int kEmpty = 1, kShort = 3;
  std::optional<std::int64_t> chosen;
  for (const TRBBuilding& barracks : GetBuildingsOfModel(BUILDING_MODEL_ID_AttackArmy)) {
    const std::int64_t id = barracks.id.value_or(0);
    if (barracks.armyCount.value_or(0) <= 0) return id;
    const int state = DataBuilding.GetAttackBarracksState(DataBuilding.GetAttackBarracksIndexByUID(id));
    if (!chosen && (state == kEmpty || state == kShort)) chosen = id;
  }
  return chosen;
}

void GoToTraining() {
  const auto barracks = FindBarracksToFill();
  // None needs soldiers, or there are no barracks at all: only the building model is focused,
  // without a menu.
  if (!barracks) return FocusOneBuilding(BUILDING_MODEL_ID_AttackArmy);
  OpenOneBuildingMenuByBuildingId(*barracks);
  // The menu is opened before this event is posted, because the focus names a node inside that
  // window.
  event_trigger_action_focus_ui_node focus;
  focus.m_windowId = WINDOW_TYPE::LAYER_CITY_BUILDING_MENU;
  focus.m_nodePathName = "button3";
  PostEvent(focus.Make());
}

void GoToProducer(std::int64_t resource) {
  const Ref<ConfigRow> row = TD.getTable("ct_prop").row(resource);
  if (!row) return;
  // The resource's row names the type of building that it comes from.
  const std::int64_t producer = row->intValue("from");
  if (DataBuilding.IsHaveBuildingByTypeID(producer)) {
    FocusOneBuilding(producer);
  } else {
    GuideToNewBuilding(producer);
  }
}

bool GoToResearch(std::int64_t army) {
  const std::vector<TRBBuilding> centres = GetBuildingsOfModel(BUILDING_MODEL_ID_SoldierCenter);
  if (centres.empty()) {
    GuideToNewBuilding(BUILDING_MODEL_ID_SoldierCenter);
    return true;
  }
  const Ref<SceneObject> centre = GetCurGame()->GetNearLevelObjectBuilding(BUILDING_MODEL_ID_SoldierCenter, kHighest);
  if (!centre) return false;
  if (centre->isBusy()) {
    GuideInBuildingMenu(centre->GetObjID(), BUILDING_MENU_OPERATION::kBuildingOperation_speedUpItem);
  } else {
    OpenWindow(SoldierUpgradeListParam{.buildId = centres.front().id.value_or(0), .sliderId = army});
  }
  return true;
}

// From another scene this only enters the map; no point is selected by this call.
void GoToCampaign() {
  if (GetCurSceneType() == SCENE_TYPE::SCENE_WORLD_MAP) {
    WorldSelectPoint();
  } else {
    EnterWorldMapScene();
  }
}

void GoToFormation() {
  // Set before the event, so that a listener already finds the guide marked as unforced.
  SetIsUnforcedGuide(true);
  PostEvent(EVENT_TYPE::e_event_type_task_focus_arraying_button);
}

void GoToHeroCamps() {
  if (CheckGarrisonAttackIsFree().free) {
    GoToFormation();
  } else {
    GuideToNewBuilding(BUILDING_MODEL_ID_MarshalCenter);
  }
}

// ---- The alliance ----

enum CorpsTask { kJoin = 17, kDonate = 18, kHelp = 21, kRally = 36, kRallyOnMap = 39 };

// The alliance window opens at once and stays alone if rallies are still locked. The list follows
// only when the reply has come, and the unread marks are cleared just before it shows.
void OpenRallies() {
  OpenWindow(kAllianceWindow);
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::corpsAssemble)) return;
  RequestRallyList(WhileInCorps([] {
    ClearNotReadRallyIdList();
    OpenWindow(kRallyListWindow);
  }));
}

void OpenCorpsWindows(int taskType) {
  // Makes the callback for a request. The window's number is captured by value, since the reply
  // can come after this function has returned.
  const auto openWith = [](int window) {
    return WhileInCorps([window] {
      OpenWindow(kAllianceWindow);
      OpenWindow(window);
    });
  };
  switch (taskType) {
    case kDonate: return RequestCorpsDonate(openWith(kCorpsDonateWindow));
    case kHelp: return RequestCorpsHelp(openWith(kCorpsHelpWindow));
    case kRally:
    case kRallyOnMap: return OpenRallies();
    default: return;  // he has joined one
  }
}

// The checks run in order: level, headquarters, its ruins, membership. Rebuilding and joining do
// lead somewhere but return false, as the task's own place isn't reached yet, so TaskGoToSpecial
// keeps a waiting jump. True means that the request was sent, not that a window is open.
bool GoToCorps(int taskType) {
  if (!CheckCorpsLevel()) return false;
  const Ref<SceneObject> building = GetCurGame()->GetObjectByObjType(ENUM_OBJECT_TYPE::OBJECT_BUILDING_ARMYGROUP);
  if (!building) return false;
  if (building->GetCurArmyGroupState() == kRuinedHeadquarters && !building->IsCityLayoutObject()) {
    GuideInBuildingMenu(building->GetObjID(), BUILDING_MENU_OPERATION::kBuildingOperation_rebuilding);
    return false;
  }
  if (!IsHasCorps()) {
    OpenWindow(kJoinAllianceWindow);
    return false;
  }
  RequestCorpsInfo(gCorpsData.corpsId, [taskType](const Ref<AllianceRecord>&) {
    // Checked again, because membership can end while the request is under way.
    if (IsHasCorps()) OpenCorpsWindows(taskType);
  });
  return true;
}

bool GoToCarrierPlane() {
  constexpr int kLanded = 4;
  const Ref<SceneObject> plane = GetCurGame()->GetObjectByObjType(ENUM_OBJECT_TYPE::OBJECT_CARRIER_PLANE);
  if (!plane || plane->GetState() != kLanded) return false;
  TriggerMoveToObject(plane->GetObjID());
  return true;
}

// These numbers must match the cases of Guide that call GoToCampaign. One missing here would make
// TaskGoToSpecial enter the main city first.
bool IsCampaignTask(int taskType) { return taskType == 7 || taskType == 8 || taskType == 25; }

// False when the way ends before its place is reached.
bool Guide(const TaskJumpRecord& task) {
  switch (task.task_type) {
    case 1: return GoToBuild(task.para1, ToCount(task.para2));
    case 2: return GoToUpgrade(task.para1, task.para2);
    case 6:
    case 33: return GoToResearch(task.para1);
    case kJoin:
    case kDonate:
    case kHelp:
    case kRally:
    case kRallyOnMap: return GoToCorps(task.task_type);
    case 19: return GoToCarrierPlane();
    case 3:
    case 32: GoToTraining(); break;
    case 4:
    case 5: GoToProducer(task.para1); break;
    case 7:
    case 8:
    case 25: GoToCampaign(); break;
    case 16: GoToHeroCamps(); break;
    case 93:
      SetJumpTaskType93(true);
      GoToFormation();
      break;
    default: break;
  }
  return true;
}

// ---- The campaign map ----

bool CanAttack(const WorldMapLevel& point) {
  constexpr int kArea = 12;
  if (point.isOccupied) return false;
  switch (point.type) {
    case 1:
    case 2:
    case 6: return DataWorldMap.checkPointCanAttack(point.areaId, point.ctCloudId);
    // An area is judged by its own ID alone, the other types by area and cloud together.
    case kArea: return DataWorldMap.checkAreaCanAttack(point.areaId);
    default: return false;
  }
}

// The area that one of the next two levels of the radar will open.
std::optional<std::int64_t> FindNextArea() {
  const int level = DataBuilding.GetRadarLevel();
  // At radar level 5 with a maximum of 20, levels 6 and 7 are searched; with a maximum of 6, only
  // 6. At the maximum the loop doesn't run and the result is empty.
  const int highest = std::min(level + 2, DataBuilding.getBuildingMaxLevel(BUILDING_MODEL_ID_Radar));
  for (int next = level + 1; next <= highest; ++next) {
    for (const Ref<ConfigRow>& area : TD.getTable("ct_worldmap_area").rowsInt("radar_level", next)) {
      const std::int64_t id = area->intValue("area_id");
      if (DataWorldMap.checkAreaCanAttack(id)) return id;
    }
  }
  return {};
}

}  // namespace

bool TaskIsShowGoToFunction(const Ref<ConfigRow>& cfg) { return cfg->intValue("jump_type") != -1; }

void TaskGoToFunction(const Ref<ConfigRow>& cfg) {
  TaskGoToFunction2(
      {.jump_type = cfg->int32Value("jump_type"),
       .jump_para = cfg->strValue("jump_para"),
       .task_type = cfg->int32Value("task_type"),
       .para1 = cfg->intValue("para1"),
       .para2 = cfg->strValue("para2")});
}

void TaskGoToFunction2(const TaskJumpRecord& jumpData) {
  if (jumpData.jump_type == kJump) {
    // Text that isn't a whole number leads nowhere.
    if (const auto jumpId = ToWholeNumber(jumpData.jump_para)) JumpToManager(*jumpId);
  } else if (jumpData.jump_type == kGuided) {
    TaskGoToSpecial(jumpData);
  }
}

void TaskGoToSpecial(const TaskJumpRecord& jumpData) {
  if (GetCurSceneType() != SCENE_TYPE::SCENE_MAIN_CITY && !IsCampaignTask(jumpData.task_type)) {
    gTaskData.taskJumpData = jumpData;
    // The callback goes through TaskGoToFunction2, which chooses by jump_type. Callers may have
    // filled in only the fields for the task, and with 0 there the jump would be lost on arrival.
    gTaskData.taskJumpData->jump_type = kGuided;
    EnterMainCityScene([] {
      // Reads the store on arrival, so a later jump replaces an earlier one. It works on a copy,
      // because TaskGoToSpecial may reset the stored record meanwhile.
      if (const auto waiting = gTaskData.taskJumpData) TaskGoToFunction2(*waiting);
    });
    return;
  }
  // A false answer leaves the store untouched, including a jump that still waits.
  if (Guide(jumpData)) gTaskData.taskJumpData.reset();
}

void WorldSelectPoint() {
  if (DataPlayer.IsInGuideStatus()) return;
  const auto& points = DataWorldMap.m_pLevel_Data;
  // Searches from the end: if the points at 3 and 7 can be attacked, 7 is chosen.
  const auto last = std::find_if(points.rbegin(), points.rend(), CanAttack);
  if (last != points.rend()) {
    // The key is set before the event, so that the map finds the new selection when it moves.
    DataWorldMap.SetSelectLevelKey(last->ctCloudId);
    PostEvent(event_map_move_level{}.Make());
  } else if (const auto area = FindNextArea()) {
    event_trigger_action_move_world_map_to_point_by_levelId move;
    move.m_levelId = *area;
    PostEvent(move.Make());
  }
}
