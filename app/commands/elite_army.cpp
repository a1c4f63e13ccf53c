#include "app/command.h"
#include "game/common/localization.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/elite_components.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

std::string PrintEliteArmies() {
  std::string text;
  for (const std::int64_t id : GetEliteArmyIds()) {
    const int level = GetEliteArmyLevel(id);
    const auto [isUnlock, frontId, frontLevel] = GetEliteArmyIsUnlock(id);
    const auto row = GetEntityDataModel(id, DataPlayer.GetNationType(), level);
    text += ToText(id) + " " + tr(row->strValue("namekey")) + ", level " + ToText(level) + ", power " +
            ToText(GetEliteArmyFight(id, level));
    if (!isUnlock) text += ", opens with " + ToText(*frontId) + " at level " + ToText(*frontLevel);
    if (GetEliteArmyWoundedDataById(id)) text += ", wounded";
    if (id == gEliteArmyData.eliteGarrison.atkEliteId) text += ", attacks";
    if (id == gEliteArmyData.eliteGarrison.defEliteId) text += ", defends";
    text += "\n";
  }
  constexpr const char* kOffers[] = {"", ", can be researched", ", can be composed", ", can be upgraded",
                                     ", can be replaced"};
  for (int pos = 1; pos <= kEliteComponents; ++pos) {
    const auto component = GetEliteArmyComponentDataByIdx(pos);
    if (!component) continue;
    text += "component " + ToText(pos) + ", level " + ToText(component->level) + ", research " +
            ToText(GetComponentProgress(*component)) + "%, power " + ToText(GetOneComponentFight(*component, true)) +
            kOffers[IsShowOneEliteComponentRedPoint(pos)] + "\n";
  }
  return text;
}

std::string RunElite(const CommandLine& line) {
  if (line.words.size() < 2) return PrintEliteArmies();
  const std::string& action = line.words[1];
  const int which = line.Whole(2, action + " which?");
  if (action == "upgrade") {
    RequestEliteArmyUpgrade(which, false);
  } else if (action == "attack" || action == "defend") {
    RequestEliteArmyGarrison(0, action == "defend" ? 1 : 0, which);
  } else if (action == "fit") {
    RequestEliteComponentWear(which);
  } else if (action == "raise") {
    RequestEliteComponentUpgrade(which);
  } else if (action == "compose") {
    RequestEliteComponentCompose(which);
  } else {
    throw Refusal("\"" + action + "\" is nothing that elite armies do; see: help");
  }
  LetGameAnswer();
  return PrintEliteArmies();
}

const RegisterCommand kElite({
    .usage = "elite [ACTION WHICH]",
    .purpose = "the elite armies; upgrade, attack or defend ARMY; fit, raise or compose COMPONENT",
    .run = RunElite,
    .any =
        [](Dice& dice) {
          if (dice.OneIn(3))
            return std::string("elite ") + dice.Pick({"fit ", "raise ", "compose "}) + dice.Pick({"1", "2", "6"});
          return std::string("elite ") + dice.Pick({"upgrade ", "attack ", "defend "}) +
                 dice.Pick({"510", "511", "512"});
        },
});

}  // namespace
