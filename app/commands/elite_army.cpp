/*
 * Registers the "elite" command, which lists the elite armies and their components or carries out
 * one action on one of them. RunElite finds the action in kActions, checks the number against the
 * armies or the component positions, and hands the action to DoAndList together with
 * PrintEliteArmies and the reason why it may fail. Upgrade also checks the price before it sends
 * its request, and books the payment in the answer's callback.
 */
#include <algorithm>
#include <string_view>

#include "app/command.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/elite_components.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

// An empty result means that the army is open, and callers test for that. The two optionals are
// dereferenced only for a locked army. The text fits both a list entry and a refusal: "it opens
// with 510 at level 5".
std::string DescribeLock(std::int64_t id) {
  const auto [isUnlock, frontId, frontLevel] = GetEliteArmyIsUnlock(id);
  return isUnlock ? "" : "opens with " + ToText(*frontId) + " at level " + ToText(*frontLevel);
}

std::string PrintEliteArmies() {
  std::string text;
  for (const std::int64_t id : GetEliteArmyIds()) {
    const int level = GetEliteArmyLevel(id);
    const auto row = GetEntityDataModel(id, DataPlayer.GetNationType(), level);
    text += ToText(id) + " " + (row ? tr(row->strValue("namekey")) : "?") + ", level " + ToText(level) + ", power " +
            ToText(GetEliteArmyFight(id, level));
    if (const std::string lock = DescribeLock(id); !lock.empty()) text += ", " + lock;
    // A wound's record can outlast the wound, so its end is compared with the server's time: one
    // that starts at 1000 and lasts 300 counts until 1299.
    if (const auto wound = GetEliteArmyWoundedDataById(id);
        wound && wound->startAt + wound->duration > ServerSeconds()) {
      text += ", wounded";
    }
    // Two separate tests, since one army may both attack and defend.
    if (id == gEliteArmyData.eliteGarrison.atkEliteId) text += ", attacks";
    if (id == gEliteArmyData.eliteGarrison.defEliteId) text += ", defends";
    text += "\n";
  }
  // Indexed by the result of IsShowOneEliteComponentRedPoint, so the order matters, and a result
  // above 4 would need another entry. While components are locked, index 0 adds nothing.
  constexpr const char* kOffers[] = {
      "", ", can be researched (see: open 520)", ", can be composed", ", can be upgraded", ", a better one fits"};
  const bool areOpen = IsFuncOpen(FUNC_UNLOCK_TYPE::eliteComponent);
  // Positions count from 1, and one without a component is left out.
  for (int pos = 1; pos <= kEliteComponents; ++pos) {
    const auto component = GetEliteArmyComponentDataByIdx(pos);
    if (!component) continue;
    text += "component " + ToText(pos) + ", level " + ToText(component->level) + ", research " +
            ToText(GetComponentProgress(*component)) + "%, power " + ToText(GetOneComponentFight(*component, true)) +
            kOffers[areOpen ? IsShowOneEliteComponentRedPoint(pos) : 0] + "\n";
  }
  return text;
}

void Upgrade(int army) {
  // The price stands in the row of the level to be reached: at level 4, the row of level 5 is
  // read. At the top there is no such row, and nothing is sent.
  const auto next = GetEntityDataModel(army, DataPlayer.GetNationType(), GetEliteArmyLevel(army) + 1);
  if (!next) return;
  const auto& cost = next->Parsed("cost_res", SplitItemRewards);
  RequireToPay(cost);
  // The payment is captured by value, because the locals of this function are gone when the answer
  // comes. It is booked only if the callback runs.
  RequestEliteArmyUpgrade(army, false, [payment = Payment(Price().Add(cost))] { payment.Book(); });
}

struct Action {
  std::string_view name;
  bool isForArmy;  // otherwise for a component
  void (*run)(int which);
};
// Lambdas without captures turn into plain function pointers, which lets the table be constexpr.
// Attack and defend send the same request and differ in its second argument, 0 or 1.
constexpr Action kActions[] = {
    {"upgrade", true, Upgrade},
    {"attack", true, [](int army) { RequestEliteArmyGarrison(0, 0, army); }},
    {"defend", true, [](int army) { RequestEliteArmyGarrison(0, 1, army); }},
    {"fit", false, [](int part) { RequestEliteComponentWear(part); }},
    {"raise", false, [](int part) { RequestEliteComponentUpgrade(part); }},
    {"compose", false, [](int part) { RequestEliteComponentCompose(part); }}};

std::string RunElite(const CommandLine& line) {
  if (line.words.size() < 2) return PrintEliteArmies();
  const std::string& action = line.words[1];
  const auto known = std::ranges::find(kActions, action, &Action::name);
  if (known == std::end(kActions)) {
    throw Refusal("\"" + action + "\" isn't something you can do with elite armies; see: help elite");
  }
  // The action is known by now, so a missing number can be asked for by the action's name.
  const int which = line.LastWhole(2, action + " which? See: elite");
  if (known->isForArmy) {
    const auto ids = GetEliteArmyIds();
    // Membership is checked before the lock, so an unknown number gets its own refusal.
    if (std::ranges::find(ids, which) == ids.end()) throw Refusal("there is no army " + ToText(which) + "; see: elite");
    if (const std::string lock = DescribeLock(which); !lock.empty()) throw Refusal("it " + lock);
  } else {
    RequireFunction(FUNC_UNLOCK_TYPE::eliteComponent);
    if (!GetEliteArmyComponentDataByIdx(which)) {
      throw Refusal("there is no component " + ToText(which) + "; see: elite");
    }
  }
  const auto act = [&] { known->run(which); };
  return DoAndList(act, PrintEliteArmies, "it can't be done now, or you can't pay for it");
}

const RegisterCommand kElite({
    .usage = "elite [ACTION WHICH]",
    .purpose = "the elite armies; upgrade, attack or defend ARMY; fit, raise or compose COMPONENT",
    .run = RunElite,
    .any =
        [](Dice& dice) {
          // A third of the picks are for components, the others for armies.
          if (dice.OneIn(3))
            return std::string("elite ") + dice.Pick({"fit ", "raise ", "compose "}) + dice.Pick({"1", "2", "6"});
          return std::string("elite ") + dice.Pick({"upgrade ", "attack ", "defend "}) +
                 dice.Pick({"510", "511", "512"});
        },
});

}  // namespace
