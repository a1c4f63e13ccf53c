// What the player does with his buildings besides building them: queues, guards, chips and layouts.
#include "app/command.h"
#include "game/building/data_attribute_buff.h"
#include "game/building/data_build_task.h"
#include "game/building/data_building.h"
#include "game/building/data_city_layout.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/heroes/data_hero.h"
#include "host/city.h"
#include "host/clock.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/enums.h"

namespace {

std::string PrintQueues() {
  static constexpr const char* kNames[] = {"none", "free", "diamond", "charge"};
  std::string text;
  for (const auto& [queue, task] : gBuildTasks.buildTasks) {
    // Keeps the index inside kNames; its entry 0 is there only so that queue numbers can be used
    // as they are.
    if (queue < 1 || queue > 3) continue;
    text += std::string("  queue ") + kNames[queue] + ": " +
            (task.bid == 0 ? "idle" : "works on building " + ToText(task.bid));
    // Whole seconds, rounded down: 1500 ms give 1, and anything under a second gives 0, which is
    // printed as closed. A queue whose expireTime is 0 gets neither text, as it has no end.
    const std::int64_t left = MillisecondsUntil(task.expireTime) / 1000;
    if (task.expireTime > 0) text += left > 0 ? ", for " + Local::FormatRestTime(left) : ", closed until you buy it";
    text += "\n";
  }
  return text;
}

// Its hit points, and who guards it. Nothing for a building without a row.
std::string PrintBuilding(const TRBBuilding& building) {
  const std::int64_t id = building.id.value_or(0), model = building.modelId.value_or(0);
  // The row depends on both kind and level; a missing level is looked up as 0.
  const auto row = DataBuilding.GetSelfBuildingDataByGroupID(model, building.level.value_or(0));
  if (!row) return {};
  constexpr int kHitPoints = ENUM_INFOTIP_TYPE::INFOTIP_BUILD_HP, kBuilding = 1;
  const auto base = getBuildOrArmyInfoBase(row, kHitPoints, kBuilding, false, id, model);
  // Without a garrison this looks for hero 0, and a hero that isn't found just leaves the guard
  // out of the line.
  const auto hero = GetHeroDataByHeroId(building.garrisonHero ? building.garrisonHero->heroId : 0);
  // The bonus is worked out from the base value and printed beside it, not added to it.
  return "  " + ToText(id) + " " + DataBuilding.GetBuildingName(model) + ": " + ToText(base) + " hit points, +" +
         ToText(getBuildOrArmyInfoBuff(static_cast<double>(base), kHitPoints, kBuilding)) +
         (hero ? ", guarded by " + Local::GetCommanderName(hero->modelId) : "") + "\n";
}

std::string PrintChips() {
  std::string text = "  chips:";
  for (int pos = 1; pos <= 6; ++pos) text += " " + ToText(GetTechEquipLevelByPos(pos));
  return text + "\n";
}

std::string PrintBuildings() {
  std::string text = PrintQueues();
  for (const TRBBuilding& building : GameScriptDataCenter.buildings) {
    if (host::IsKnownToServer(building)) text += PrintBuilding(building);
  }
  return text + PrintChips();
}

// Serves both "guard" and "leave". For guard the hero comes from the command; for leave it is
// whoever stands there now, so that the request names a hero in both cases.
std::string ChangeGuard(const CommandLine& line, bool isPlaced) {
  const std::int64_t id = line.Whole(2, "which building? See: buildings");
  const TRBBuilding* building = host::FindBuilding(id);
  if (!building) throw Refusal("there is no building " + line.words[2] + "; see: buildings");
  // 0 stands for nobody, here and in the test below.
  const std::int64_t present = building->garrisonHero ? building->garrisonHero->heroId : 0;
  if (!isPlaced && present == 0) throw Refusal("nobody guards it");
  const std::int64_t hero = isPlaced ? line.Whole(3, "which hero? See: heroes") : present;
  if (!GetHeroDataByHeroId(hero)) throw Refusal("there is no hero " + ToText(hero) + "; see: heroes");
  // Keeps the number and looks the building up anew each time: the request may change the list of
  // buildings, and a pointer into it might not outlive that.
  const auto list = [id] {
    const TRBBuilding* held = host::FindBuilding(id);
    return held ? PrintBuilding(*held) : "";
  };
  // The request's first argument is 0 to place a hero and 1 to take him away.
  return DoAndList([&] { RequestBuildingGarrison(isPlaced ? 0 : 1, {{id, hero}}); }, list,
                   "no hero can guard it at its level, or he does so already");
}

std::string ChangeLayout(const CommandLine& line) {
  const std::string& action = line.Word(2, "save or use a layout?");
  const int layout = line.Whole(3, "which layout, from 1?");
  if (layout < 1) throw Refusal("layouts are numbered from 1");
  if (action != "save" && action != "use") throw Refusal("a layout can only be saved or used");
  // Only "use" needs a layout that exists; "save" may take a number that has none yet.
  if (action == "use" && !gCityLayoyutData.mapData.contains(layout)) throw Refusal("there is no such layout");
  // Neither saving nor using takes a number, so both depend on this being set first. It comes
  // after all refusals, so that a refused command leaves the current layout alone.
  gCityLayoyutData.curCityLayoutId = layout;
  if (action == "save") {
    // The positions are brought up to date before the request to save them goes out.
    updateSceneObjectPos();
    RequestSaveCityLayout();
  } else {
    UseAndRefreshCityLayout();
  }
  LetGameAnswer();
  return "  layout " + ToText(layout) + ": " + ToText(getCityLayoutById(layout).detail.size()) + " buildings\n";
}

std::string RunBuildings(const CommandLine& line) {
  if (line.words.size() < 2) return PrintBuildings();
  const std::string& action = line.words[1];
  if (action == "guard" || action == "leave") return ChangeGuard(line, action == "guard");
  if (action == "layout") return ChangeLayout(line);
  if (action == "chip") {
    // Only chips need this function unlocked; guards, layouts and queues work without it.
    RequireFunction(FUNC_UNLOCK_TYPE::equipChip);
    const int pos = line.Whole(2, "which chip, from 1 to 6?");
    if (pos < 1 || pos > 6) throw Refusal("there are only chips 1 to 6");
    return DoAndList(
        [pos] {
          RequestEquipChipUp({.pos = pos});
          // Fetched after the request, so that the possessions can already reflect what the chip
          // cost.
          FetchPossessions();
        },
        PrintChips, "you can't pay for it, or it is at its highest level");
  }
  if (action == "queue") {
    const int queue = line.Whole(2, "which queue? 2 is sold for diamonds, 3 comes with recharges");
    return DoAndList(
        [queue] {
          // The list printed for this action is that of the queues alone, where a bought one shows
          // by its time.
          RequestBuyBuildTask({.queue = queue});
          FetchPossessions();
        },
        PrintQueues, "it isn't for sale, or you don't have enough diamonds");
  }
  throw Refusal("\"" + action + "\" isn't something you can do with buildings; see: help buildings");
}

std::string DoAnythingWithBuildings(Dice& dice) {
  // The numbers aren't matched against the city here; RunBuildings refuses those that fit nothing.
  const std::string id = std::to_string(dice.Roll(14));
  switch (dice.Roll(6)) {
    case 0: return "buildings guard " + id + " 4007";
    case 1: return "buildings leave " + id;
    case 2: return "buildings chip " + std::to_string(dice.Roll(7));
    case 3: return "buildings queue " + std::to_string(dice.Roll(4));
    case 4: return "buildings layout save " + std::to_string(1 + dice.Roll(3));
    default: return "buildings layout use " + std::to_string(1 + dice.Roll(3));
  }
}

const RegisterCommand kBuildings({
    .usage = "buildings [ACTION WHAT]",
    .purpose = "queues, guards and chips; guard ID HERO, leave ID, chip POSITION, queue KIND, layout save ID,\n"
               "layout use ID",
    .run = RunBuildings,
    .any = DoAnythingWithBuildings,
});

}  // namespace
