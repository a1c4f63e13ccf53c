/*
 * Hangs the check for forces on the line-up window's start button: it runs at the press, not at
 * the opening, and the first force found starts the fight.
 */
#include "game/battle/formation_start.h"

#include <utility>

#include "game/common/warnings.h"
#include "game/elite_army/data_elite_army.h"
#include "host/data/building.h"
#include "host/ui/window.h"

void OpenFormationToFight(EmbattleWindowParam param, std::function<bool()> hasHero, std::function<void()> fight,
                          bool checkWound) {
  param.callback = [=] {
    if (hasHero() || DataBuilding.hasArmyAvailableAttack() || CheckEliteArmyAttackFormation(checkWound)) return fight();
    WarnKey("loc_no_army");
  };
  OpenWindow(std::move(param));
}
