/*
 * Gives the windows of an assembly area their common calculations and displays. Sizes, times and
 * prices are looked up at the level the player has researched for the troop type, so callers pass
 * only the type and a count. The area itself is read from the window's parameter, and its soldiers
 * come from the building's record.
 */
#include "game/elite_army/windows/assembly_area.h"

#include "game/common/localization.h"
#include "game/common/rounding.h"
#include "game/common/stringutils.h"
#include "game/elite_army/windows/window_511_assembly_area_army_list.h"
#include "game/guide/focus.h"
#include "game/guide/scenes.h"
#include "game/heroes/data_embattle.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "game/slg/data_slg.h"
#include "game/tips/simple_tips.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/scheduler.h"

namespace {

double GetSoldierInfo(std::int64_t army, int info) {
  return DataArmy.getArmyDataByInfoIndex(army, DataArmyTechnology.getTechnologyLevelByGroupID(army), info);
}

}  // namespace

AssemblyAreaParam ReadAssemblyArea(const WindowParam& param) {
  if (const auto* area = param.command.As<event_soldier_info>()) {
    // The command carries only these three values; the other fields keep their defaults.
    return {.buildId = area->buildId, .buildGroupID = area->buildGroupID, .buildLevel = area->buildLevel};
  }
  // Without the command, the parameter must hold an AssemblyAreaParam.
  return *ReadParam<AssemblyAreaParam>(param);
}

double GetSoldierSize(std::int64_t army) { return GetSoldierInfo(army, ENUM_INFOTIP_TYPE::INFOTIP_UNIT_PERSONSIZE); }

double GetTrainSeconds(std::int64_t army, double count) {
  return GetSoldierInfo(army, ENUM_INFOTIP_TYPE::INFOTIP_UNIT_TRAINTIME) * count;
}

double GetTrainGold(std::int64_t army, double count) {
  const auto row = DataArmy.GetSelfArmyDataByGroupID(army, DataArmyTechnology.getTechnologyLevelByGroupID(army));
  if (!row) return 0;
  const auto& prices = row->Parsed("cost_train_res", SplitNumberArray);
  // The price is the second number of the list, so a shorter list costs nothing. Rounding comes
  // last: 15 gold at a sale value of 0.9 for 3 soldiers is 40.5 before RoundDown, whereas rounding
  // each soldier's price would lose more.
  return prices.size() > 1 ? RoundDown(prices[1] * DataLibrary.GetSoldierSaleValue(army) * count) : 0;
}

void ShowTrainGold(const Ref<Node>& label, double gold) {
  constexpr std::uint32_t kEnough = 0xffffffff, kShort = 0xff201aff;
  label->setString(ToText(gold));
  label->setTextColor(GetPlayerResource(RESOURCE_CODE::GOLD) >= gold ? kEnough : kShort);
}

void ShowSoldierIcon(const Ref<Node>& icon, std::int64_t army) {
  const auto row = GetArmyCountryConfig(GetEntityDataArmyCountryId(army, DataPlayer.GetNationType()));
  icon->setSkin("ordinary");
  icon->At("unhicon")->changeTextureName(row ? row->strValue("icon") + ".png" : "");
  icon->At("lv_label")->setString("Lv." + ToText(DataArmyTechnology.getTechnologyLevelByGroupID(army)));
  // An area without a troop type passes 0 and shows no level.
  icon->At("lv_label")->setVisible(army > 0);
  icon->At("number_label")->setVisible(false);
}

void ShowSoldierTips(const Ref<Node>& parent, std::int64_t buildId) {
  const TRBBuilding area = GetAssemblyArea(buildId);
  const std::int64_t army = area.armyModelId.value_or(0);
  // An area with no troop type has nothing to tell.
  if (army <= 0) return;
  // Soldiers outside are part of the count: 50 in all with 20 outside leave 30 to use.
  const int count = area.armyCount.value_or(0), out = area.outArmyCount.value_or(0);
  ShowArmyTips(
      {.parent = parent,
       .name = tr("loc_hero_level", {DataArmyTechnology.getTechnologyLevelByGroupID(army)}) + " " + GetArmyName(army),
       .armyCount = count,
       .outArmyCount = out,
       .canUseCount = count - out,
       .offsetPos = {8, -8}});
}

void GoToTraining(std::int64_t buildId) {
  // The building's ID is copied, since the menu may open after this function has returned.
  const auto openMenu = [buildId] { OpenOneBuildingMenuByBuildingId(buildId); };
  if (GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY) return openMenu();
  // The map is left before the scene is replaced. In the city itself neither step is needed, and
  // the menu opens at once.
  if (IsOnSLGMap()) RequestSLGLeaveMap();
  constexpr double kSettled = 0.01;  // the city has just come up
  SceneManager.ReplaceScene(
      SCENE_TYPE::SCENE_MAIN_CITY, ThenInScene([openMenu] { host::timers.Once(kSettled, openMenu); }));
}
