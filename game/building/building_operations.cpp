/*
 * Decides which operations a building offers and how their buttons look. GetBuildingOperations
 * chooses by the type of game; in the city, the list starts from the building's state, is changed
 * by the kind of object and may end with a garrison entry. Some of these steps insert by position
 * or replace the whole list, so their order matters. GetButtonSkin then turns a single operation
 * into a skin and a label, and a few of those follow the current work.
 */
#include "game/building/building_operations.h"

#include <map>

#include "game/building/data_building.h"
#include "game/building/garrison_heroes.h"
#include "game/building/speedup_advert.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/corps/data_corps.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/scene.h"

namespace {

using namespace BUILDING_MENU_OPERATION;
using namespace BUILDING_STATE;
using namespace ENUM_BUILDING_MODEL_ID;
using namespace ENUM_OBJECT_TYPE;

using Operations = std::vector<int>;

void Append(Operations& list, const Operations& more) { list.insert(list.end(), more.begin(), more.end()); }

void AppendAdvert(Operations& list) {
  if (GetSpeedupAdvert()) list.push_back(kBuildingOperation_advertismentSpeedUp);
}

// ---- In the city ----

bool CanChangeNation(const TRBBuilding& building) {
  constexpr int kNeededLevel = 4;
  constexpr auto kChannelWithout = "fxnplor";
  // All three conditions must hold. An unset modelId compares unequal to the base, so such a
  // building never offers the change.
  return building.modelId == BUILDING_MODEL_ID_Base && DataBuilding.GetPlayerHQLevel() >= kNeededLevel &&
         ClientVersion.getChannelName() != kChannelWithout;
}

// A missing level or model counts as 0. Models whose level follows a technology are refused even
// below their maximum level.
bool CanUpgrade(const TRBBuilding& building) {
  const std::int64_t model = building.modelId.value_or(0);
  return building.level.value_or(0) < DataBuilding.getBuildingMaxLevel(model) &&
         !DataBuilding.isBuildingLevelByTechLevel(model);
}

// Gives the starting list from the state alone. A state without a case, such as
// kBuildingState_Build_Busy, gives an empty list, which ChangeByKind fills for the kinds that have
// something to offer while at work.
Operations GetOperationsByState(const TRBBuilding& building) {
  Operations list;
  switch (GetBuildingState(building)) {
    case kBuildingState_Select_Place:
      return {kBuildingOperation_cancelBuildWhenSelectPlace, kBuildingOperation_confirmBuild};
    case kBuildingState_Build:
      list = {kBuildingOperation_cancelBuildWhenBuilding, kBuildingOperation_speedUpItem};
      AppendAdvert(list);
      break;
    case kBuildingState_Normal:
      list = {kBuildingOperation_showInfo};
      if (CanUpgrade(building)) list.push_back(kBuildingOperation_showUpgradeUI);
      if (CanChangeNation(building)) list.push_back(kBuildingOperation_ChangeNationUI);
      break;
    case kBuildingState_Levelup:
      list = {kBuildingOperation_cancelUpgrade};
      if (CanChangeNation(building)) list.push_back(kBuildingOperation_ChangeNationUI);
      list.push_back(kBuildingOperation_speedUpItem);
      AppendAdvert(list);
      break;
    default: break;
  }
  return list;
}

void ChangeForArmyGroup(Operations& list, int state, int armyGroupState) {
  switch (state) {
    // Position 1 lies between cancel and speed-up: {cancel, speed-up, advert} becomes {cancel,
    // army group, speed-up, advert}. The list must not be empty here, and GetOperationsByState
    // sees to that for the build state.
    case kBuildingState_Build: list.insert(list.begin() + 1, kBuildingOperation_open_army_group); break;
    case kBuildingState_Normal:
      // The list is replaced rather than extended, so the entries chosen by GetOperationsByState,
      // with its CanUpgrade test, no longer count.
      list = {kBuildingOperation_showInfo, kBuildingOperation_showUpgradeUI, kBuildingOperation_open_army_group};
      if (armyGroupState == kHeadquartersWithTurret) list.push_back(kBuildingOperation_shape_change);
      break;
    case kBuildingState_Levelup:
      list = {kBuildingOperation_cancelUpgrade, kBuildingOperation_open_army_group, kBuildingOperation_speedUpItem};
      // The new list has dropped the advert entry added for the state, so it is added again.
      AppendAdvert(list);
      break;
    default: break;
  }
}

// Research replaces the list with its own cancel and speed-up. A centre that is being upgraded
// keeps the list of its state, busy or not, and only gains the soldier entry, so cancel there
// still means the upgrade. One under construction keeps its list unchanged.
void ChangeForResearchCentre(Operations& list, int state, bool isBusy) {
  // A centre that is still being built is busy as well, but isn't researching anything.
  if (isBusy && state != kBuildingState_Levelup && state != kBuildingState_Build) {
    list = {kBuildingOperation_soldierCenter_cancelUpgrade, kBuildingOperation_soldierCenter_showSoldierUI,
            kBuildingOperation_speedUpItem};
  } else if (state == kBuildingState_Levelup || state == kBuildingState_Normal) {
    list.push_back(kBuildingOperation_soldierCenter_showSoldierUI);
  }
}

// An obstacle on a resource point stays while the player holds a point of a running battle.
bool IsObstacleHeld(const SceneObject& object) {
  // A point ID above 0 in either kind of battle is enough. An obstacle that isn't on a resource
  // point is never held.
  return object.IsPlayerResourcePointObject() &&
         (DataPlayerResourcePoint.GetUnionBattlePointId() > 0 || DataPlayerResourcePoint.GetTeamPvpBattlePointId() > 0);
}

// The operations that depend on the kind of building, not only on its state.
void ChangeByKind(Operations& list, SceneGame& game, const SceneObject& object, int state) {
  const bool isNormal = state == kBuildingState_Normal, isAtWork = state == kBuildingState_Build_Busy;
  // The research centre is recognised by its model, not its object type, and returns before the
  // switch, so no entry for an object type is added to it.
  if (object.GetModelID() == BUILDING_MODEL_ID_SoldierCenter) {
    return ChangeForResearchCentre(list, state, object.isBusy());
  }
  switch (object.GetObjectType()) {
    case OBJECT_BUILDING_ARMYGROUP:
      // Other army group states keep the list of the building's state. A ruin gets this far only
      // as a city layout object, since GetCityOperations answers for the rest.
      if (const int armyGroupState = object.GetCurArmyGroupState();
          armyGroupState == kPlainHeadquarters || armyGroupState == kHeadquartersWithTurret) {
        ChangeForArmyGroup(list, state, armyGroupState);
      }
      break;
    case OBJECT_BUILDING_COMMANDER_CENTER:
      if (isNormal) list.push_back(kBuildingOperation_commander_center);
      break;
    case OBJECT_ATTACK_BARRACKS:
      if (isNormal) list.push_back(kBuildingOperation_modifyUnit);
      if (isAtWork) list = {kBuildingOperation_training_Cancel, kBuildingOperation_speedUpItem};
      break;
    case OBJECT_PATROL_CAMP:
      // With a single patrol the switch isn't offered; it takes at least two.
      if (isNormal && game.GetPatrolNum() > 1) list.push_back(kBuildingOperation_switch_patrol_ai);
      break;
    case OBJECT_BUILDING_RESOURCE:
      if (isNormal) list.push_back(kBuildingOperation_resource_gather);
      break;
    case OBJECT_BUILDING_SUPER_WEAPON:
      if (isNormal) list.push_back(kBuildingOperation_superWeapon_switch);
      if (isAtWork) list = {kBuildingOperation_superWeapon_cancelSwitch, kBuildingOperation_superWeapon_speedUpSwitch};
      break;
    case OBJECT_OBSTACLE:
      // Nothing from the state is kept for an obstacle, neither info nor upgrade. While it is
      // held, the list stays empty here.
      list.clear();
      if (!IsObstacleHeld(object)) list.push_back(kBuildingOperation_remove);
      break;
    // The hero camp and the two kinds below don't ask for the state, so their entries are there
    // during construction or an upgrade as well.
    case OBJECT_HERO_CAMP: list.push_back(kBuildingOperation_heroCamp); break;
    case OBJECT_ELITE_ARMY: list.push_back(kBuildingOperation_eliteArmy); break;
    case OBJECT_BUILDING_EQUIP: Append(list, {kBuildingOperation_equipMake, kBuildingOperation_equipDevelop}); break;
    default: break;
  }
}

// The base has an entry for all garrisons instead of its own, and that one doesn't depend on its
// state. Other buildings show an entry only in the normal state and only if their model has an
// opening level above 0. With an opening level of 5, a building of level 4 gets the locked entry
// and one of level 5 the usable one.
void AppendGarrison(Operations& list, const TRBBuilding& building) {
  if (building.modelId == BUILDING_MODEL_ID_Base) {
    if (GetIsShowGarrisonTotal()) list.push_back(kBuildingOperation_buildingGarrisonTotal);
    return;
  }
  const std::int64_t needed = GetGarrisonOpenLevel(building.modelId.value_or(0));
  if (needed <= 0 || GetBuildingState(building) != kBuildingState_Normal) return;
  list.push_back(building.level.value_or(0) >= needed ? kBuildingOperation_buildingGarrison
                                                      : kBuildingOperation_buildingGarrisonLock);
}

bool IsRuin(const SceneObject& object) {
  return object.GetObjectType() == OBJECT_BUILDING_ARMYGROUP && object.GetCurArmyGroupState() == kRuinedHeadquarters;
}

// AppendGarrison comes last because ChangeByKind may replace the list and would drop its entry. A
// ruin offers rebuilding and nothing else, unless it is a city layout object, which takes the
// ordinary path.
Operations GetCityOperations(SceneGame& game, const SceneObject& object, const TRBBuilding& building) {
  if (IsRuin(object) && !object.IsCityLayoutObject()) return {kBuildingOperation_rebuilding};
  Operations list = GetOperationsByState(building);
  ChangeByKind(list, game, object, GetBuildingState(building));
  AppendGarrison(list, building);
  return list;
}

// ---- Buttons ----

struct Face {
  // label stays null for a button without text; GetButtonSkin tests for that before it calls tr.
  const char *skin, *label = nullptr;
};

// The faces that don't depend on the object. An operation missing here needs a case of its own, as
// kBuildingOperation_switch_patrol_ai has in GetFace and kBuildingOperation_resource_gather in
// GetButtonSkin; otherwise its skin is empty.
const std::map<int, Face> kFaces = {
    {kBuildingOperation_confirmBuild, {"queren"}},
    {kBuildingOperation_cancelBuildWhenSelectPlace, {"guanbida"}},
    {kBuildingOperation_cancelBuildWhenBuilding, {"guanbi"}},
    {kBuildingOperation_speedUpItem, {"speed"}},
    {kBuildingOperation_advertismentSpeedUp, {"speed_ad"}},
    {kBuildingOperation_showInfo, {"info", "loc_pop_button_info"}},
    {kBuildingOperation_showUpgradeUI, {"jianzhushengji", "loc_pop_button_upgrade"}},
    {kBuildingOperation_cancelUpgrade, {"guanbi", "loc_pop_button_cancel"}},
    {kBuildingOperation_soldierCenter_cancelUpgrade, {"guanbi", "loc_pop_button_cancel"}},
    {kBuildingOperation_superWeapon_cancelSwitch, {"guanbi", "loc_pop_button_cancel"}},
    {kBuildingOperation_training_Cancel, {"guanbi", "loc_pop_button_cancel"}},
    {kBuildingOperation_superWeapon_speedUpSwitch, {"zuanshigoumai", "loc_pop_button_accelerate"}},
    {kBuildingOperation_modifyUnit, {"zaobing", "loc_pop_button_train"}},
    {kBuildingOperation_commander_center, {"yuanshuai", "loc_pop_button_collect"}},
    {kBuildingOperation_rebuilding, {"juntuanchongjian", "loc_pop_button_collect"}},
    {kBuildingOperation_open_army_group, {"juntuan", "loc_pop_button_collect"}},
    {kBuildingOperation_shape_change, {"juntuanqiehuan", "loc_pop_button_collect"}},
    {kBuildingOperation_soldierCenter_showSoldierUI, {"jinrushangdian", "loc_pop_button_armory"}},
    {kBuildingOperation_remove, {"chanzi", "loc_pop_button_clean"}},
    {kBuildingOperation_ChangeNationUI, {"xuanzeguojia", "loc_pop_button_treason"}},
    {kBuildingOperation_superWeapon_switch, {"juntuanqiehuan"}},
    {kBuildingOperation_heroCamp, {"hero_shangzhen"}},
    {kBuildingOperation_eliteArmy, {"hero_shangzhen"}},
    {kBuildingOperation_equipMake, {"equip_develop"}},
    {kBuildingOperation_equipDevelop, {"equip_upgrade"}},
    {kBuildingOperation_superWeapon_putBack, {"remove"}},
    {kBuildingOperation_not_putBack, {"removehui"}},
    {kBuildingOperation_buildingGarrison, {"hud_arraying"}},
    {kBuildingOperation_buildingGarrisonTotal, {"hud_arraying"}},
    {kBuildingOperation_buildingGarrisonLock, {"hud_arrayinghui"}},
};

// Some faces change with the current work.
Face GetFace(int operation, const SceneObject& object) {
  switch (operation) {
    case kBuildingOperation_switch_patrol_ai:
      return object.GetAIType() == PATROL_AI_TYPE::PATROL_AI_TYPE_STATION
                 ? Face{"xunluo", "loc_pop_patrol"}
                 : Face{"jingjie", "loc_pop_alert"};
    case kBuildingOperation_rebuilding:
      // Only the refusal returns a face here. When rebuilding is possible, the break leads on to
      // the usual face in kFaces, and the change of nation below works the same way.
      if (!CorpsBuildingIsCanRebuild().first) return {"juntuanchongjianhui", "loc_pop_button_collect"};
      break;
    case kBuildingOperation_ChangeNationUI:
      if (DataPlayer.IsLevelUpSth()) return {"xuanzeguojia_hui", "loc_pop_button_treason"};
      break;
    default: break;
  }
  const auto found = kFaces.find(operation);
  // An unknown operation gives an empty skin without a label, so callers get a value for any
  // number.
  return found == kFaces.end() ? Face{""} : found->second;
}

}  // namespace

// Outside a peace game nothing is offered, whatever the type. In the city the list is put together
// step by step, while a resource point gives exactly one entry. In a city layout, obstacles give
// none, and other objects give one that depends on whether they are ruins.
std::vector<int> GetBuildingOperations(SceneGame& game, const SceneObject& object, const TRBBuilding& building) {
  const bool isObstacle = object.GetObjectType() == OBJECT_OBSTACLE;
  if (!game.IsPeaceGame()) return {};
  switch (game.GetGameType()) {
    case ENUM_GAME_DEF::GAME_CITY: return GetCityOperations(game, object, building);
    case ENUM_GAME_DEF::GAME_RESOURCE_POINT:
      return {isObstacle ? kBuildingOperation_remove : kBuildingOperation_showInfo};
    case ENUM_GAME_DEF::GAME_CITY_LAYOUT:
      if (isObstacle) return {};
      return {IsRuin(object) ? kBuildingOperation_not_putBack : kBuildingOperation_superWeapon_putBack};
    default: return {};
  }
}

OperationButton GetButtonSkin(int operation, const SceneObject& object) {
  // Gathering is answered first because its skin depends on the resource and output state of the
  // object, which kFaces can't express.
  if (operation == kBuildingOperation_resource_gather) return {GetResourceGatherButtonSkin(object), ""};
  const Face face = GetFace(operation, object);
  return {face.skin, face.label ? tr(face.label) : ""};
}

// Joins a name for the resource with a digit for the output state. An iron building gives
// "gangtie1" in state 1, "gangtie2" in state 3 and plain "gangtie" in any other.
std::string GetResourceGatherButtonSkin(const SceneObject& object) {
  using namespace ENUM_RSOURCE_PROP_TYPE;
  std::string skin;
  switch (DataBuilding.getResourceBuildingOutputType(object.GetModelID())) {
    case RESOURCE_PROP_TYPE_GOLD: skin = "jinbi"; break;
    case RESOURCE_PROP_TYPE_WOOD: skin = "mucai"; break;
    case RESOURCE_PROP_TYPE_OIL: skin = "youtong"; break;
    case RESOURCE_PROP_TYPE_IRON: skin = "gangtie"; break;
    default: break;
  }
  // The digit is part of the skin's name and not the state itself: state 3 takes the "2".
  switch (DataBuilding.getResourceBuildingOutputState(object.GetBuildingId())) {
    case 1: return skin + "1";
    case 3: return skin + "2";
    default: return skin;
  }
}
