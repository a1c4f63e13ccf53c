// What the host asks about the main city and the visited one, and the taps on buildings that it hands back. All answers
// come directly from the features' data; absent data count as 0 or empty.
#include <algorithm>

#include "game/air_command/data_air_command.h"
#include "game/battle/battle_units.h"
#include "game/battle/data_battle.h"
#include "game/battle/replays.h"
#include "game/battle/warlord.h"
#include "game/building/data_attribute_buff.h"
#include "game/building/data_city_layout.h"
#include "game/building/windows/window_800_soldier_upgrade_list.h"
#include "game/common/cache.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/rounding.h"
#include "game/common/stringutils.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/elite_components.h"
#include "game/elite_army/windows/window_520_elite_army_list.h"
#include "game/equip/data_equip.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/windows/window_430_hero_garrison_list.h"
#include "game/icons/hero_icons.h"
#include "game/items/items.h"
#include "game/items/windows/window_225_resource_limited.h"
#include "game/mail/data_mail.h"
#include "game/maze/data_maze.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/player/resources.h"
#include "game/shop/data_shop.h"
#include "game/startup/gameinit.h"
#include "game/startup/login_offers.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/event.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/script_handler.h"

namespace {

// ---- The player's own city ----

// In the order of the camps' buildings.
std::vector<CampEntry> GetGarrisonHeroes() {
  std::vector<CampEntry> camps;
  for (const auto& [buildId, camp] : gPlayerData.garrisonListCache) {
    // An id of 0 or less means that the place is empty. One filled place is enough, so an entry
    // may come with only an attacker or only a defender.
    if (!camp || (camp->attackHeroId <= 0 && camp->defenseHeroId <= 0)) continue;
    camps.push_back({camp->bid, camp->attackHeroData, camp->defenseHeroData});
  }
  return camps;
}

// Id 0 is an empty place and has level 0. An id for which no army data are found counts as level
// 1, so that a model can still be looked up for it.
int GetEliteLevel(std::int64_t eliteId) {
  if (eliteId == 0) return 0;
  const auto elite = GetEliteArmyDataById(eliteId);
  return elite ? elite->level : 1;
}

// How many units of an elite army its building holds.
double CountEliteUnits(std::int64_t eliteId, int level) {
  if (eliteId == 0) return 0;
  const int nation = DataPlayer.GetNationType();
  const auto building =
      DataBuilding.GetBuildingDataByGroupID(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ELITE_ARMY, nation);
  const auto unit = GetEliteArmyEntityDataModel(GetEntityDataModelId(eliteId, nation, level).id);
  // A missing model gives size 0, which the check below turns into 0 units instead of dividing by
  // it. With a building population of 100 and units of 30 each, the result is 3.
  const double size = unit ? unit->doubleValue("population") : 0;
  return building && size > 0 ? RoundDown(building->doubleValue("population") / size) : 0;
}

std::vector<EliteGarrisonRecord> GetEliteGarrison() {
  const auto& [attacker, defender] = gEliteArmyData.eliteGarrison;
  // The defender's level is needed twice, for the record and for the unit count. The list has one
  // record even when both places are empty, and only the defender gets a count.
  const int level = GetEliteLevel(defender);
  return {{.attackEliteArmyData = {attacker, GetEliteLevel(attacker)},
           .defenseEliteArmyData = {defender, level, CountEliteUnits(defender, level)}}};
}

bool CheckResourceMaxLimit(std::optional<double> gold, std::optional<double> wood, std::optional<double> oil,
                           std::optional<double> iron) {
  // Collects every resource whose cost is above the player's maximum and opens one window for all
  // of them. The result is true when nothing is above it, and then no window opens.
  ResourcesLimitedParam limited;
  int code = 0;
  // The position in this list gives the resource code: gold 1, wood 2, oil 3, iron 4. Changing the
  // order would compare a cost with the limit of another resource.
  for (const auto& cost : {gold, wood, oil, iron}) {
    ++code;
    // An absent cost compares as less than 0 and is skipped. A wood cost of 500 against a maximum
    // of 400 adds code 2; a cost of exactly 400 passes.
    if (cost > 0 && cost > GetPlayerMaxResource(code)) limited.resTypeList.push_back(code);
  }
  if (limited.resTypeList.empty()) return true;
  OpenWindow(limited);
  return false;
}

// 1 a part can be built, 2 it can be refuelled, 3 a reward waits, 0 nothing. What can be built comes first.
int GetAirCommandIcon() {
  constexpr int kParts = 5;
  const AirCommandRecord& held = gAirCommandData;
  if (held.chapterId == 0 || held.isPass) return 0;
  // Parts count from 1 but tasks from 0. A part beyond the end of the list has state 0, as if
  // nothing had been done for it.
  const auto stateOf = [&](int part) {
    return part <= static_cast<int>(held.tasks.size()) ? held.tasks[part - 1].state : 0;
  };
  bool isRewardWaiting = false;
  for (int part = 1; part <= kParts; ++part) {
    // A waiting reward is only noted, because a later part that can be paid for takes precedence
    // over it.
    if (stateOf(part) == 1) isRewardWaiting = true;
    // Only a part in state 0 whose predecessor has left state 0 can be next; part 1 has no
    // predecessor. With states 2, 1, 0 the reward of part 2 is noted and part 3 is examined. If
    // its cost can't be paid, parts 4 and 5 are skipped, as the part before each is still in state
    // 0, and the result is 3.
    if (stateOf(part) != 0 || (part > 1 && stateOf(part - 1) == 0)) continue;
    const auto row = TD.getTable("ct_air_command").row(held.chapterId, part);
    if (!row) continue;
    const auto& costs = row->Parsed("item_cost", SplitItemRewards);
    // The first entry of the cost decides. The checks for an empty list and for a missing id or
    // count must come before the values are read.
    if (costs.empty() || !costs[0].id || !costs[0].count || GetItemNum(*costs[0].id) < *costs[0].count) continue;
    return costs[0].id == Air_Command_Oil_ItemId ? 2 : 1;
  }
  return isRewardWaiting ? 3 : 0;
}

bool HasArenaHud() {
  return gBattleData.battleMode == BattleMode::PVP &&
         (gBattleData.battleType == BattlePvpType::Arena || gBattleData.battleType == BattlePvpType::Expedition_Hero);
}

void OnCityInit() {
  gLoginOffers = {};  // what isn't due yet may be by the next time; each offer knows whether it has shown
  UpdateAllHeroCampList();
  PostEvent(EVENT_TYPE::e_event_type_sync_elite_data_to_c);
  if (DataLibrary.GetIsAuditVersion()) OpenMazeView();
  GoBackMainSceneCity();
  GoOnWithLoginOffers();
}

// ---- The visited city ----

// The place of a camp's defender in the list, from 1. It is the heroBaseIndex of GetVisitHeroes once that was asked.
int GetVisitCampIndex(std::int64_t buildId) {
  // Places start at 1 so that 0 can say that there is no visited city or that no defender stands
  // in this building. A defender at the front of the list gives 1.
  if (!gPlayerData.otherPlayerInfo) return 0;
  const auto& defense = gPlayerData.otherPlayerInfo->defense;
  const auto found = std::ranges::find(defense, buildId, &DefenseHeroRecord::bid);
  return found == defense.end() ? 0 : static_cast<int>(found - defense.begin()) + 1;
}

// Sorts the held list too, for GetVisitCampIndex.
std::vector<CampHeroRecord> GetVisitHeroes() {
  std::vector<CampHeroRecord> heroes;
  if (!gPlayerData.otherPlayerInfo) return heroes;
  auto& defense = gPlayerData.otherPlayerInfo->defense;
  // The sort works on the held list itself, through the reference. Being stable, it keeps
  // defenders with the same bid in their order, so asking again gives each the same heroBaseIndex
  // while the list is unchanged.
  std::ranges::stable_sort(defense, {}, &DefenseHeroRecord::bid);
  for (const DefenseHeroRecord& defender : defense) {
    // The new entry is in the list already, so the size below is its place counted from 1, as in
    // GetVisitCampIndex. The reference holds only until the next entry is added, which may move
    // the list.
    CampHeroRecord& hero = heroes.emplace_back();
    hero.heroBaseIndex = static_cast<int>(heroes.size());
    hero.heroId = defender.heroId;
    hero.buildId = defender.bid;
    hero.heroDataId = defender.modelId;
    hero.heroLv = defender.level;
    hero.heroStage = defender.stage;
    hero.heroStar = defender.star;
    hero.heroHP = defender.hp;
    hero.heroAttack = defender.attack;
    if (const auto skin = GetHeroSkinCfgById(GetHeroCurSkinId(defender.skinId, defender.modelId))) {
      const std::string& file = skin->strValue("model_name");
      // Cuts the file name at its first point: "tank.ani" becomes "tank". Without a point, find
      // returns npos and substr keeps the whole name. When no skin row is found, skinModelName
      // keeps its default.
      hero.skinModelName = file.substr(0, file.find('.'));
    }
  }
  return heroes;
}

std::vector<EliteArmyEntry> GetVisitEliteArmy() {
  const auto& visited = gPlayerData.otherPlayerInfo;
  // The inner braces make one default entry, so the host gets a list of one even without an army.
  if (!visited || !visited->elite) return {{}};
  const BattleEliteRecord& elite = *visited->elite;
  // The server includes the fallen ones only for a city that the computer runs.
  const std::int64_t lost = visited->robot ? elite.lostCount : 0;
  // With a fightCount of 50 and a lostCount of 8, a city run by the computer shows 42 units and a
  // player's city 50.
  return {{elite.modelId, elite.level, static_cast<double>(elite.fightCount - lost)}};
}

std::string GetVisitAirCommandLook() {
  const auto& visited = gPlayerData.otherPlayerInfo;
  // Works on a copy, so the chapter set below doesn't change the held data. A city without data,
  // or with chapter 0, looks like one in chapter 1.
  AirCommandRecord look;
  if (visited && visited->airCmd) look = *visited->airCmd;
  if (look.chapterId == 0) look.chapterId = 1;
  return GetAirCommandBuildingAnimFileName(look);
}

// The host finds the city's scene object by its type. The city loads no resources of its own through the layer.
void MakeCityScene() {
  const auto scene = ScriptScene::create();
  scene->callbackGetSceneType = [] { return SCENE_TYPE::SCENE_MAIN_CITY; };
  scene->callbackLoadCustomResource = [] {};
  // The local reference ends with this function; addref keeps the scene alive beyond it.
  addref(scene);
}

}  // namespace

// Functions that already take what the host passes are assigned directly. Lambdas are used where
// arguments have to be packed into a window's parameters or a global has to be read.
void InstallCityCallbacks() {
  MakeCityScene();
  auto& handler = GameScriptHandler;

  handler.callbackGetPlayerGarrisonHeroDatas = GetGarrisonHeroes;
  handler.callbackGetEliteArmyGrrrisonData = GetEliteGarrison;
  handler.callbackGetFunctionIsUnlock = [](int funcId) { return IsFuncOpen(funcId); };
  handler.callbackHeroCampGarrisonState = CheckHeroCampGarrisonState;
  handler.callbackOnGetMailIconIsShow = CheckMailIconShow;
  handler.callbackOnGetInstanceIconIsShow = CheckIconShowByWarLord;
  handler.callbackOnGetShopIconState = CheckShopRedState;
  handler.callbackOnGetEquipBuildingIconState = GetEquipUpgradeStatus;
  handler.callbackOnGetEliteArmyEquipState = GetEliteComponentBubbleState;
  handler.callbackOnGetSoldierEquipState = GetTechEquipBubbleState;
  handler.checkResourceMaxLimit = CheckResourceMaxLimit;
  // The global is read at each call and not when this is installed, so the answer follows later
  // changes of the data.
  handler.callbackOnAirCommandIsMax = [] { return gAirCommandData.isPass; };
  handler.callbackOnGetAirCommandAnimFileName = [] { return GetAirCommandBuildingAnimFileName(gAirCommandData); };
  handler.callbackOnGetAirCommandIconState = GetAirCommandIcon;
  handler.callbackIsArenaBattle = HasArenaHud;
  handler.callbackOnGetPlayerCastleSkinId = [] {
    // A cfgId of 0 means that no skin is in use, and the host gets kDefaultSkin in its place.
    const std::int64_t skin = gPlayerData.useCastleSkin.cfgId;
    return skin != 0 ? skin : kDefaultSkin;
  };

  handler.callbackHeroCampHeroIndex = GetVisitCampIndex;
  handler.callbackGetVisitHeroList = GetVisitHeroes;
  handler.callbackGetVisitEliteArmyList = GetVisitEliteArmy;
  handler.callbackOnGetVisitAirCommandAnimFileName = GetVisitAirCommandLook;
  handler.callbackOnGetVisitCastleSkinId = [] {
    const auto& visited = gPlayerData.otherPlayerInfo;
    return visited ? visited->curSkins.Get(SKIN_TYPE::CASTLE).cfgId : kDefaultSkin;
  };

  handler.callbackOnGameCityInit = OnCityInit;
  // The server's push about a finished hero camp may come before the host has finished it.
  EventManager.Listen(EVENT_TYPE::e_event_trigger_event_building_up_to_level, [](const Event& event) {
    const auto* risen = event.As<event_trigger_event_building_up_to_level>();
    // The event tells of every kind of building, but only this group changes the list of hero
    // camps.
    if (risen && risen->m_buildingGroupId == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_MarshalCenter) {
      UpdateAllHeroCampList();
    }
  });
  handler.callbackOpenHeroCampWindow = [](std::int64_t buildId) {
    OpenWindow(HeroGarrisonListParam{.buildId = buildId, .onlyShowDefend = true});
  };
  handler.callbackOpenEliteArmyWindow = [](std::int64_t buildId, int pageType, int componentIdx) {
    OpenWindow(EliteArmyListParam{
        .buildId = buildId, .onlyShowDefend = true, .pageType = pageType, .componentIdx = componentIdx});
  };
  handler.callbackOpenSoldierEquipWindow = [](std::int64_t buildId, int tabIndex, int equipPos) {
    OpenWindow(SoldierUpgradeListParam{.buildId = buildId, .tabIndex = tabIndex, .equipPos = equipPos});
  };
  handler.callbackOnOpenInstanceList = [] { OpenInstanceList(); };
  handler.callbackOnReplayEnd = LeaveReplay;
  handler.callbackOnOpenShopList = [] { OpenShopList(); };
  handler.callbackOnADWatched = [](int) { OnAdvertWatched(); };
  handler.callbackUpdateHeroHead = [](const Ref<Node>& head, std::int64_t heroModelId, int star, int level,
                                      bool isAwake, const std::string& skinName) {
    HeroIconParam icon{.heroModelId = heroModelId, .star = star, .level = level, .isAwake = isAwake};
    // An empty name leaves the parameter's own default in place instead of overwriting it with an
    // empty text.
    if (!skinName.empty()) icon.skinName = skinName;
    ShowHeroHeadIcon(head, icon);
  };
}
