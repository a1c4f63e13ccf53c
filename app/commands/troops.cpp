// The player's troops on the shared maps.
#include "app/command.h"
#include "game/common/localization.h"
#include "game/heroes/data_hero.h"
#include "game/slg/data_slg.h"
#include "game/slg/windows/troops/window_1019_slg_heroheal.h"
#include "game/slg/windows/troops/window_624_slg_select_hero.h"
#include "game/slg/windows/troops/window_626_slg_healing.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// The hero in a troop who is being healed, with the window's price for finishing at once.
std::string HealHero(const CommandLine&) {
  // Stops at the first troop with a wounded hero, so further wounded troops need the command
  // again. Running out of troops leads to the refusal below.
  for (const auto& [troopId, troop] : gSLGData.troop) {
    const auto wound = CheckSLGFormIsWoundHero(troopId);
    if (!wound || !troop->form) continue;
    SLGHealEntry entry{*wound};
    // The wound's bid is the hero's place in the troop's form, which is why a troop without a form
    // is skipped above.
    entry.id = troop->form->heroOrElite[wound->bid].id;
    OpenWindow(SLGHeroHealParam{.treatingHeroes = {entry}, .troopId = troopId});
    LetGameAnswer();
    return {};
  }
  throw Refusal("the heroes of your troops are well");
}

const RegisterCommand kHeal({
    .usage = "heal",
    .purpose = "heal the wounded hero of a troop at once, for a price",
    .run = HealHero,
    .any = [](Dice&) -> std::string { return CheckSLGIsWoundHeroForForm() ? "heal" : ""; },
});

std::string HealTroop(const CommandLine&) {
  for (const auto& [troopId, troop] : gSLGData.troop) {
    if (!CheckSLGFormIsWoundHero(troopId)) continue;
    // Hands over the whole troop instead of one entry, so no form is needed here.
    OpenWindow(SLGTroopHealParam{troop});
    LetGameAnswer();
    return {};
  }
  throw Refusal("the heroes of your troops are well");
}

const RegisterCommand kHealTroop({
    .usage = "healtroop",
    .purpose = "heal all wounded heroes of a troop at once, for a price",
    .run = HealTroop,
    .any = [](Dice&) -> std::string { return CheckSLGIsWoundHeroForForm() ? "healtroop" : ""; },
});

std::string ChooseHeroes(const CommandLine& line) {
  const int count = line.words.size() > 1 ? line.Whole(1, "how many?") : 1;
  if (count < 1) throw Refusal("choose at least one");
  // The callback captures nothing, so it can still run after this command has returned. "choose"
  // alone asks for one hero and sets isMainHero; "choose 3" asks for three and doesn't.
  OpenWindow(SLGHeroPickParam{
      .callback =
          [](const std::vector<std::int64_t>& heroIds) {
            std::string names;
            for (const std::int64_t id : heroIds) {
              const auto hero = GetHeroDataByHeroId(id);
              // A hero without data is left out. The comma depends on the names so far, so a
              // skipped first hero leaves no stray one.
              if (hero) names += (names.empty() ? "" : ", ") + Local::GetCommanderName(hero->modelId);
            }
            GlobleFunc.ShowNormalMessageOnMessageLayer("Chosen: " + names);
          },
      .isMainHero = count == 1,
      .selectHeroNum = count});
  LetGameAnswer();
  return {};
}

// Roll(3) gives 0 to 2, so the line asks for 1 to 3 heroes.
const RegisterCommand kChoose({
    .usage = "choose [COUNT]",
    .purpose = "choose among your best heroes",
    .run = ChooseHeroes,
    .any = [](Dice& dice) { return "choose " + std::to_string(dice.Roll(3) + 1); },
});

}  // namespace
