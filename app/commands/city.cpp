// The city: what stands in it, and what the player has it do.
#include "host/city.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <optional>

#include "app/command.h"
#include "game/building/buildable.h"
#include "game/building/data_build_task.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/guide/guide.h"
#include "game/heroes/data_embattle.h"
#include "game/items/resource_check.h"
#include "host/city_signs.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/host.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/script_handler.h"
#include "host/ui/window.h"

namespace {

constexpr int kBuildings = ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_BUILDING;
constexpr int kTroops = ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_ARMY;

std::string NameOf(std::int64_t group) {
  // Troops and research share their group numbers, so everything that isn't a building is looked
  // up in the table of the player's nation. Without a row there the number itself is shown, as in
  // "troops 12".
  if (DataNation.GetTypeByGroupID(group) == kBuildings) return DataBuilding.GetBuildingName(group);
  const auto row = DataNation.GetConuntryDataByGroupId(group, DataPlayer.GetNationType());
  return row ? GameScriptHandler.translate(row->strValue("namekey")) : fmt::format("troops {}", group);
}

// Rounds up to whole seconds, so that work still going on never shows 0: 1 ms gives (1 + 999) /
// 1000 = 1, and 1001 ms give 2.
std::string TimeUntil(std::int64_t end) { return StringFunc.formateRestTime((MillisecondsUntil(end) + 999) / 1000); }

std::string Describe(const TRBBuilding& building) {
  // A building has a single completeTime. The state, or the number of troops in training, says
  // what it belongs to.
  const std::int64_t id = building.id.value_or(0), end = building.completeTime.value_or(0);
  const int state = building.state.value_or(0);
  std::string text =
      fmt::format("  {}  {}, level {}", id, NameOf(building.modelId.value_or(0)), building.level.value_or(0));
  if (building.armyModelId.value_or(0) > 0) {
    text += fmt::format(", {} {}", building.armyCount.value_or(0), NameOf(*building.armyModelId));
  }
  if (state == BUILDING_STATE::kBuildingState_Select_Place) text += ", to be placed";
  if (state == BUILDING_STATE::kBuildingState_Build) text += ", being built: " + TimeUntil(end);
  if (state == BUILDING_STATE::kBuildingState_Levelup) text += ", being upgraded: " + TimeUntil(end);
  if (building.trainingArmyCount.value_or(0) > 0) {
    text += fmt::format(", training {}: {}", *building.trainingArmyCount, TimeUntil(end));
  }
  // A limit of 0 marks a building that yields nothing, and the text is left out.
  if (const host::Output output = host::GetOutput(id); output.limit > 0) {
    text += fmt::format(", {:.0f} of {:.0f} to gather", output.amount, output.limit);
  }
  return text + "\n";
}

std::string PrintCity() {
  std::string text;
  for (const TRBBuilding& building : GameScriptDataCenter.buildings) text += Describe(building);
  for (const TRBTechnology& technology : GameScriptDataCenter.technologies) {
    // A technology without a level counts as level 1, whereas a building without one is shown as
    // 0.
    text +=
        fmt::format("  {}: research level {}", NameOf(technology.modelId.value_or(0)), technology.level.value_or(1));
    if (technology.completeTime.value_or(0) > 0) text += ", being raised: " + TimeUntil(*technology.completeTime);
    text += "\n";
  }
  return text;
}

std::string ListTroops() {
  std::string names;
  for (const std::int64_t group : DataNation.GetGroupDataIDsByType(kTroops)) {
    names += (names.empty() ? "" : ", ") + NameOf(group);
  }
  return names;
}

// A kind of building or troop, by its number, its name or part of that: a shop comes before a workshop.
std::int64_t FindKind(const std::string& word, const std::string& question, int type) {
  if (word.empty()) throw Refusal("city " + question);
  const auto lower = [](std::string text) {
    // The cast to unsigned char is needed: std::tolower is undefined for negative values, which
    // bytes outside ASCII can have as plain char.
    for (char& c : text) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return text;
  };
  std::int64_t found = 0;
  for (const std::int64_t group : DataNation.GetGroupDataIDsByType(type)) {
    const std::string name = lower(NameOf(group));
    // A full match ends the search at once, while a partial one is only remembered. With
    // "Workshop" listed before "Shop", the word "shop" first sets found to the workshop and then
    // still returns the shop.
    if (word == std::to_string(group) || name == lower(word)) return group;
    if (found == 0 && name.find(lower(word)) != std::string::npos) found = group;
  }
  // 0 means that nothing matched. The question is repeated in the refusal because it lists what
  // could be named.
  if (found == 0) throw Refusal("there is no \"" + word + "\": city " + question);
  return found;
}

// The host has buildings on every map, and the enemy's in battles.
Ref<SceneGame> GetGame() {
  const auto scene = SceneManager.GetCurScene();
  // 0 stands for no scene. It has to differ from both types below, or the null scene would be used
  // further down.
  const int type = scene ? scene->GetSceneType() : 0;
  if (type != SCENE_TYPE::SCENE_MAIN_CITY && type != SCENE_TYPE::SCENE_CITY_LAYOUT) {
    throw Refusal("you aren't in your city; \"home\" leads there");
  }
  return scene->GetGame();
}

// Brings the bubble over a building into view and touches it.
void TouchSign(std::int64_t buildingId) {
  const auto game = GetGame();
  const auto building = game->GetBuildingByGid(1, buildingId);
  // The sign may be the building's own icon, shown in state 1, or one that the host keeps; either
  // will do.
  if (!building || (building->GetIconState() != 1 && !host::GetSign(*building))) throw Refusal("it has no sign");
  const Point origin = building->GetOrigin(), icon = building->GetAnimIconPoint();
  // The icon's point is relative to the building, so the sum is its place on the map. With the
  // camera there the bubble lies in the middle of the screen, which is exactly where the touch
  // goes: 640, 360 on a screen of 1280 by 720.
  game->SetCamera(Point{origin.x + icon.x, origin.y + icon.y}, {}, 0);
  if (host::TouchPoint({host::screen.size.width / 2, host::screen.size.height / 2}) != 0) {
    throw Refusal("a window covers the city");
  }
}

// Refuses when no builder is free. One whose time is over is idle, too, but can't be used.
void NeedBuilder() {
  const auto busy =
      std::ranges::count_if(gBuildTasks.buildTasks, [](const auto& task) { return task.second.bid != 0; });
  // With two builders and one task that has a building, 2 > 1 and the command may go on; with two
  // such tasks it is refused.
  if (GameScriptHandler.callbackMaxBuildTask() > busy) return;
  std::string text;
  for (const TRBBuilding& building : GameScriptDataCenter.buildings) {
    if (GetBuildIsWorking(building.id.value_or(0))) text += Describe(building);
  }
  // Drops the last line break. With no lines at all, size() - 1 wraps round to the largest value,
  // and substr still returns the empty text.
  throw Refusal("no builder is free:\n" + text.substr(0, text.size() - 1));
}

// What the building list currently offers.
std::string ListBuildable() {
  std::string names;
  for (const BuildableKind& kind : GetBuildableKinds()) {
    // Kinds whose limit is reached are left out here; BuildInCity explains them if they are named
    // all the same.
    if (kind.CountBuildable() > 0) names += (names.empty() ? "" : ", ") + NameOf(kind.modelGroupId);
  }
  return names;
}

std::string BuildInCity(const CommandLine& line) {
  const auto game = GetGame();
  // Taken before the word is looked up, because it is part of the question that FindKind puts when
  // the word is missing or unknown.
  const std::string buildable = ListBuildable();
  if (buildable.empty()) throw Refusal("nothing more can be built with these headquarters");
  // Searches all kinds of buildings and not just those on offer, so that a known but unavailable
  // one gets its own refusal below.
  const std::int64_t group = FindKind(line.Phrase(2), "build what? " + buildable, kBuildings);
  const auto kinds = GetBuildableKinds();
  const auto kind = std::ranges::find(kinds, group, &BuildableKind::modelGroupId);
  if (kind == kinds.end()) throw Refusal("that can't be built: " + NameOf(group));
  // With 2 of 2 built and a limit of 4, 2 < 4 adds that better headquarters are needed; with a
  // limit of 2 nothing is added, as no headquarters would help.
  if (kind->CountBuildable() == 0) {
    throw Refusal(fmt::format("you have {} of {}{}", kind->num, kind->maxNum,
                              kind->num < kind->limit ? ", and the next needs better headquarters" : ""));
  }
  // Must come before the building is added, or a refusal would leave one in the city that waits to
  // be placed.
  NeedBuilder();
  DataBuilding.AddPlayerBuilding(group, DataPlayer.GetNationType(), 1);
  // The new object is reached through the selection, so nothing may select another between these
  // two lines.
  const auto placed = game->GetObjectByObjID(game->selected);
  if (!placed) return {};
  const std::int64_t id = placed->GetBuildingId();
  const bool isBegun = host::Build(id);
  LetGameAnswer();
  // When resources are short a window asks the player what to do. The building has to stay for as
  // long as that question is open.
  const bool isAsked = WindowManager.GetCurrentWindowManager().IsWindowShow(kResourcesShortWindow);
  if (!isBegun && !isAsked) host::RemoveBuilding(id);  // nobody is left to place it
  return isBegun ? PrintCity() : "";
}

// Tells who had to make room.
std::string Train(CommandLine line, const TRBBuilding& building) {
  std::optional<int> wanted;
  // The count is optional and a kind may be given by number, so the number of words decides: in
  // "city train 5 12" the 12 names the troops, in "city train 5 12 30" the 30 is the count.
  if (line.words.size() > 4 && ReadNumber(line.words.back())) {
    wanted = line.Whole(line.words.size() - 1, "train how many?");
    // The line was passed by value, so this shortens only the copy; Phrase(3) then holds nothing
    // but the troops' name.
    line.words.pop_back();
  }
  const std::int64_t group = FindKind(line.Phrase(3), "train whom? " + ListTroops(), kTroops);
  const std::int64_t model = building.modelId.value_or(0);
  const auto row = DataBuilding.GetSelfBuildingDataByGroupID(model, building.level.value_or(0));
  if (!row || row->doubleValue("population") <= 0) throw Refusal("no troops are trained there: " + NameOf(model));
  // Troops of another kind count as 0, because the new ones take their place rather than join
  // them.
  const std::int64_t present = building.armyModelId == group ? building.armyCount.value_or(0) : 0;
  // Two limits apply, one for a single training and one for the whole barracks less those present.
  // With 20, 50 and 40 present this is min(20, 50 - 40) = 10.
  const int most = static_cast<int>(std::min(GetBarrackRoom(building, group, "train_population"),
                                             GetBarrackRoom(building, group, "max_population") - present));
  // Without a count as many as fit are trained. The lower bound of 1 leads a full barracks to the
  // right refusal: with most at 0, count is 1, and 1 > 0 says there is room for 0.
  const int count = wanted.value_or(std::max(most, 1));
  if (count < 1) throw Refusal("train at least one");
  if (count > most) throw Refusal("there is room to train " + ToText(std::max(most, 0)));
  // A copy, because training may change the very row that the reference points to, and the
  // comparison below needs the old troops.
  const TRBBuilding before = building;
  DataBuilding.trainSoldier(*before.id, group, count);
  const TRBBuilding* trained = host::FindBuilding(*before.id);
  // Replaced means that the kind has changed and that somebody was there before; filling an empty
  // barracks isn't worth a word.
  const bool isReplaced = trained && trained->armyModelId != before.armyModelId && before.armyCount.value_or(0) > 0;
  if (!isReplaced) return "";
  return fmt::format("they take the place of {} {}\n", *before.armyCount, NameOf(*before.armyModelId));
}

std::string RunCity(const CommandLine& line) {
  if (line.words.size() < 2) return PrintCity();
  // Looking at the city works without a nation; every action needs one.
  RequireNation();
  const std::string& action = line.words[1];
  // As a tap in a building's menu does.
  if (action == "upgrade" || action == "train" || action == "research") ClearUnforcedGuideData();
  // Build and research name a kind and not a building, so they are dealt with before an ID is
  // read.
  if (action == "build") return BuildInCity(line);
  if (action == "research") {
    const std::int64_t group = FindKind(line.Phrase(2), "research which troops? " + ListTroops(), kTroops);
    if (!GameScriptDataCenter.GetCurrentTechnology().empty()) throw Refusal("something is already being researched");
    host::Research(group);
    LetGameAnswer();
    return PrintCity();
  }

  constexpr const char* kActions[] = {"select", "gather", "sign", "finish", "cancel", "upgrade", "train"};
  // Checked before the ID is read, so that a misspelt action is reported as such and not answered
  // with a question about the building.
  if (std::ranges::find(kActions, action) == std::end(kActions)) {
    throw Refusal("\"" + action + "\" isn't something a city can do; see: help city");
  }
  const std::string question = action + " which building? See: city";
  // Only train has more words after the ID, so only there it can't be asked for as the last one.
  const std::int64_t id = action == "train" ? line.Whole(2, question) : line.LastWhole(2, question);
  const TRBBuilding* building = host::FindBuilding(id);
  if (!building) throw Refusal("there is no building " + line.words[2] + "; see: city");
  std::string told;
  const int state = building->state.value_or(0);
  // Any state but the normal one counts as work. Finish and cancel need it, upgrade and train
  // refuse it, and the others ignore it.
  const bool works = state != BUILDING_STATE::kBuildingState_Normal;
  // Past this point a building that isn't placed can only be selected, so it never counts as work
  // to finish or cancel.
  if (state == BUILDING_STATE::kBuildingState_Select_Place && action != "select") {
    throw Refusal("it isn't placed yet: select it, and tap Build here or Give up");
  }
  if (action == "select") {
    const auto game = GetGame();
    const auto object = game->GetBuildingByGid(1, id);
    if (object) game->SetCamera(object->GetOrigin(), {}, 0);  // in the middle no window covers its menu
    // Selecting by number is the fallback, both when the map has no such object and when the host
    // doesn't enter it.
    if (!object || !host::EnterBuilding(*object)) game->SelectBuildingByObjId(game->GetObjIdByBuildId(id));
  } else if (action == "gather") {
    // Only the server knows what the alliance's headquarters hold.
    const bool isAlliances = building->modelId == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ArmyGroup;
    if (!isAlliances && host::GetOutput(id).amount < 1) throw Refusal("there is nothing to gather yet");
    host::Gather(id);
  } else if (action == "sign") {
    TouchSign(id);
  } else if (action == "finish" || action == "cancel") {
    if (!works) throw Refusal("nothing is going on there");
    if (action == "cancel") {
      host::Cancel(id);
    } else {
      DataBuilding.speedupUpgradeOperation(id);
    }
  } else {
    if (works) throw Refusal("it is busy");
    if (action == "train") {
      told = Train(line, *building);
    } else if (building->level == DataBuilding.getBuildingMaxLevel(building->modelId.value_or(0))) {
      // Told before a builder is looked for, so that a finished building isn't blamed on busy
      // builders.
      throw Refusal("it is at its highest level");
    } else {
      // Upgrades take a builder, training doesn't.
      NeedBuilder();
      host::Upgrade(id);
    }
  }
  LetGameAnswer();
  // Looked up again because the action may have changed the list, and cancelling may have removed
  // the building; then nothing is printed.
  building = host::FindBuilding(id);
  return building ? Describe(*building) + told : "";
}

std::string DoAnythingInCity(Dice& dice) {
  // The same number serves as a building's ID and as a kind to build, and RunCity refuses it where
  // it fits neither.
  const std::string id = std::to_string(dice.Roll(16));
  switch (dice.Roll(8)) {
    case 0: return "city";
    case 1: return "city build " + id;
    case 2: return "city research rifle";
    case 3: return "city train " + id + " rifle";
    default:
      return "city " + std::string(dice.Pick({"select", "upgrade", "cancel", "finish", "gather", "sign"})) + " " + id;
  }
}

const RegisterCommand kCity({
    .usage = "city [ACTION] [WHAT ...]",
    .purpose =
        "what stands in the city; upgrade, cancel, finish, gather or select ID; sign ID taps what hangs over it;\n"
        "train ID TROOPS [COUNT]; build KIND; research TROOPS",
    .run = RunCity,
    .any = DoAnythingInCity,
    .often = 6,
});

}  // namespace
