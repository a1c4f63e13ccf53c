/*
 * Decides what a building in the city shows and opens: a sign to tap, a window to enter, and its
 * look, heroes and troops. Nearly all of it is asked of the script layer through Ask, which also
 * takes a value to fall back on. The table kSigns ties a kind of building to its question,
 * pictures and tap. GetSign reads the state through it and returns a picture with a ready action,
 * while EnterBuilding uses the same taps without asking for a state. GetBuildingView doesn't use
 * the table and also serves visited cities.
 */
#include "host/city_signs.h"

#include <algorithm>
#include <array>

#include "host/call.h"
#include "host/city.h"
#include "host/enums.h"
#include "host/script_handler.h"
#include "host/ui/window.h"

namespace host {

namespace {

using namespace ENUM_OBJECT_TYPE;
using namespace ENUM_BUILDING_MODEL_ID;

// Stands for no special look: GetLook turns it into an empty name, and falls back on it when
// asking for the skin.
constexpr std::int64_t kUsualSkin = 10000;

void OpenAirCommand() {
  constexpr int kCommand = 450, kFinished = 451;
  OpenWindow(Ask("air command", GameScriptHandler.callbackOnAirCommandIsMax, false) ? kFinished : kCommand);
}

// ---- Signs ----

BubbleState State(int state) { return {.state = state}; }

// State 1 shows pictures[0], and 0 shows nothing. Yes-or-no answers fit in as well, since true
// becomes state 1. The position that `tap` gets is 1 unless the layer itself returns a
// BubbleState.
struct SignRule {
  int type = 0;            // of the object; 0: the model counts
  std::int64_t model = 0;  // 0: any
  int function = 0;        // the FUNC_UNLOCK_TYPE that has to be open; 0: none
  BubbleState (*ask)(std::int64_t buildingId);
  std::array<const char*, 4> pictures;  // by state, from 1
  void (*tap)(std::int64_t buildingId, int position);
};

// FindRule takes the first row that fits. Pictures left out are null and the camp's first is
// empty, and GetSign shows no sign for either.
constexpr SignRule kSigns[] = {
    {.type = OBJECT_HERO_CAMP,
     .ask = [](std::int64_t id) { return State(Ask("camp", GameScriptHandler.callbackHeroCampGarrisonState, 0, id)); },
     .pictures = {"", "nobody defends it"},
     .tap = [](std::int64_t id, int) { Tell("camp", GameScriptHandler.callbackOpenHeroCampWindow, id); }},
    {.type = OBJECT_ELITE_ARMY,
     .function = FUNC_UNLOCK_TYPE::eliteComponent,
     .ask = [](std::int64_t) { return Ask("components", GameScriptHandler.callbackOnGetEliteArmyEquipState, {}); },
     .pictures = {"a component to research", "a component to combine", "a component to upgrade", "a better component"},
     .tap =
         [](std::int64_t id, int position) {
           // The position from `ask` is passed on, so that the window learns which part the sign
           // was about.
           constexpr int kComponents = 2;
           Tell("components", GameScriptHandler.callbackOpenEliteArmyWindow, id, kComponents, position);
         }},
    {.model = BUILDING_MODEL_ID_SoldierCenter,
     .function = FUNC_UNLOCK_TYPE::equipChip,
     .ask = [](std::int64_t) { return Ask("chips", GameScriptHandler.callbackOnGetSoldierEquipState, {}); },
     .pictures = {"a chip to upgrade", "a chip to advance"},
     .tap =
         [](std::int64_t id, int position) {
           constexpr int kEquipment = 2;
           Tell("chips", GameScriptHandler.callbackOpenSoldierEquipWindow, id, kEquipment, position);
         }},
    {.type = OBJECT_BUILDING_EQUIP,
     .function = FUNC_UNLOCK_TYPE::heroEquip,
     .ask =
         [](std::int64_t) { return State(Ask("workshop", GameScriptHandler.callbackOnGetEquipBuildingIconState, 0)); },
     .pictures = {"a piece to make", "a free slot", "a finished piece"},
     .tap = [](std::int64_t id, int) { Select(id); }},
    {.model = BUILDING_MODEL_ID_Base,
     .ask = [](std::int64_t) { return State(city.hasFreeGarrison); },
     .pictures = {"a garrison without a commander"},
     .tap =
         [](std::int64_t, int) {
           constexpr int kCommanderGarrison = 401;
           OpenWindow(kCommanderGarrison);
         }},
    {.type = OBJECT_BUILDING_SHOP,
     .ask = [](std::int64_t) { return State(Ask("shop", GameScriptHandler.callbackOnGetShopIconState, 0)); },
     .pictures = {"free goods"},
     .tap = [](std::int64_t, int) { Tell("shop", GameScriptHandler.callbackOnOpenShopList); }},
    {.type = OBJECT_BUILDING_MAIL,
     .ask = [](std::int64_t) { return State(Ask("mail", GameScriptHandler.callbackOnGetMailIconIsShow, false)); },
     .pictures = {"mail"},
     .tap = [](std::int64_t, int) { OpenWindow(WINDOW_TYPE::WINDOW_MAIL_UI); }},
    {.type = OBJECT_BUILDING_INSTANCE,
     .function = FUNC_UNLOCK_TYPE::instanceBuild,
     .ask =
         [](std::int64_t) { return State(Ask("instance", GameScriptHandler.callbackOnGetInstanceIconIsShow, false)); },
     .pictures = {"attacks left today"},
     .tap = [](std::int64_t, int) { Tell("instance", GameScriptHandler.callbackOnOpenInstanceList); }},
    {.type = OBJECT_BUILDING_AIR_COMMAND,
     .ask =
         [](std::int64_t) { return State(Ask("air command", GameScriptHandler.callbackOnGetAirCommandIconState, 0)); },
     .pictures = {"a part to build", "a part to refuel", "a reward"},
     .tap = [](std::int64_t, int) { OpenAirCommand(); }},
};

bool IsInOwnCity() {
  const auto scene = SceneManager.GetCurScene();
  return scene && scene->GetSceneType() == SCENE_TYPE::SCENE_MAIN_CITY;
}

// A building being placed or built for the first time doesn't count. One being upgraded does, so
// it keeps its sign, heroes and troops.
bool IsStanding(const SceneObject& building) {
  return building.GetState() != BUILDING_STATE::kBuildingState_Select_Place &&
         building.GetState() != BUILDING_STATE::kBuildingState_Build;
}

const SignRule* FindRule(const SceneObject& building) {
  const int type = building.GetObjectType();
  const std::int64_t model = building.GetModelID();
  // A row with a type is matched by type alone, and a row without one by model alone.
  const auto found = std::ranges::find_if(kSigns, [&](const SignRule& rule) {
    return rule.type != 0 ? rule.type == type : rule.model == model;
  });
  return found == std::end(kSigns) ? nullptr : found;
}

// ---- Views ----

std::string GetLook(const SceneObject& building, bool isVisited) {
  auto& layer = GameScriptHandler;
  if (building.GetModelID() == BUILDING_MODEL_ID_Base) {
    const auto& ask = isVisited ? layer.callbackOnGetVisitCastleSkinId : layer.callbackOnGetPlayerCastleSkinId;
    const std::int64_t skin = Ask("castle skin", ask, kUsualSkin);
    // Skin 10003 gives "castle 10003", while 10000 gives the empty name that ordinary buildings
    // have.
    return skin == kUsualSkin ? "" : "castle " + std::to_string(skin);
  }
  if (building.GetObjectType() != OBJECT_BUILDING_AIR_COMMAND) return "";
  return Ask("air command",
             isVisited ? layer.callbackOnGetVisitAirCommandAnimFileName : layer.callbackOnGetAirCommandAnimFileName,
             "");
}

std::vector<CampHeroRecord> GetHeroes(std::int64_t buildingId, bool isVisited) {
  auto& layer = GameScriptHandler;
  std::vector<CampHeroRecord> heroes;
  if (isVisited) {
    // The index refers to the order in which the list was returned.
    const auto defenders = Ask("visited heroes", layer.callbackGetVisitHeroList, {});
    // The index counts from 1: with 5 defenders, 3 takes defenders[2], while 0 or 6 leaves the
    // camp empty.
    const int index = Ask("visited camp", layer.callbackHeroCampHeroIndex, 0, buildingId);
    if (index > 0 && index <= std::ssize(defenders)) heroes.push_back(defenders[index - 1]);
    return heroes;
  }
  for (const CampEntry& camp : Ask("camps", layer.callbackGetPlayerGarrisonHeroDatas, {})) {
    // This assigns and doesn't append, so if a camp is listed twice, the last entry counts.
    if (camp.buildId == buildingId) heroes = {camp.attackHeroData, camp.defenseHeroData};
  }
  // Without this, a camp with only a defender would return two heroes, one of them blank.
  std::erase_if(heroes, [](const CampHeroRecord& hero) { return hero.heroId == 0; });
  return heroes;
}

// Takes no building ID: the troops of all garrisons are returned together.
std::vector<EliteArmyEntry> GetTroops(bool isVisited) {
  std::vector<EliteArmyEntry> troops;
  if (isVisited) {
    troops = Ask("visited elite army", GameScriptHandler.callbackGetVisitEliteArmyList, {});
  } else {
    for (const EliteGarrisonRecord& garrison :
         Ask("elite garrison", GameScriptHandler.callbackGetEliteArmyGrrrisonData, {})) {
      const auto& [attacker, defender] = garrison;
      // Attacker 3 and defender 3 give one entry, 3 and 4 give two. With 3 and 0 both are added,
      // and the empty one is removed below.
      if (attacker.eliteArmyId != defender.eliteArmyId) troops.push_back(attacker);  // who does both stands there once
      troops.push_back(defender);
    }
  }
  std::erase_if(troops, [](const EliteArmyEntry& troop) { return troop.eliteArmyId == 0; });
  return troops;
}

}  // namespace

std::optional<BuildingSign> GetSign(const SceneObject& building) {
  const SignRule* rule = IsInOwnCity() && IsStanding(building) ? FindRule(building) : nullptr;
  if (!rule) return {};
  // Asked before the state, so a locked function shows no sign. The fallback is true, which counts
  // the function as open.
  if (rule->function != 0 && !Ask("function", GameScriptHandler.callbackGetFunctionIsUnlock, true, rule->function)) {
    return {};
  }
  const std::int64_t id = building.GetBuildingId();
  const BubbleState sign = rule->ask(id);
  // State 2 takes pictures[1]. The bounds keep 0 and states above 4 from reading outside the
  // array.
  const char* picture =
      sign.state > 0 && sign.state <= std::ssize(rule->pictures) ? rule->pictures[sign.state - 1] : nullptr;
  if (!picture || !*picture) return {};
  // The pointer to the rule stays valid because kSigns lives as long as the program. ID and
  // position are copied, so the tap doesn't need the SceneObject.
  return BuildingSign{picture, [rule, id, position = sign.position] { rule->tap(id, position); }};
}

bool EnterBuilding(const SceneObject& building) {
  if (!IsInOwnCity() || !IsStanding(building)) return false;
  switch (building.GetObjectType()) {
    case OBJECT_BUILDING_SHOP:
    case OBJECT_BUILDING_MAIL:
    case OBJECT_BUILDING_INSTANCE:
    // FindRule can't return null here, as each of these four types has a row in kSigns. A type
    // added to these cases needs one too. No state is asked for, so the position is simply 1.
    case OBJECT_BUILDING_AIR_COMMAND: FindRule(building)->tap(building.GetBuildingId(), 1); return true;
    default: return false;
  }
}

BuildingView GetBuildingView(const SceneObject& building) {
  const auto scene = SceneManager.GetCurScene();
  const int type = scene ? scene->GetSceneType() : 0;
  const bool isVisited = type == SCENE_TYPE::SCENE_VISIT_CITY;
  if (!isVisited && type != SCENE_TYPE::SCENE_MAIN_CITY) return {};
  // The look is set before the check for standing, so a building under construction already has
  // it, while heroes and troops wait until it stands.
  BuildingView view{.look = GetLook(building, isVisited)};
  if (!IsStanding(building)) return view;
  if (building.GetObjectType() == OBJECT_HERO_CAMP) view.heroes = GetHeroes(building.GetBuildingId(), isVisited);
  if (building.GetObjectType() == OBJECT_ELITE_ARMY) view.troops = GetTroops(isVisited);
  return view;
}

}  // namespace host
