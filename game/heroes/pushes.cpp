/*
 * Routes the server's pushes about symbiosis, wounded heroes and wounded elites to the hero data,
 * and drops a push whose state is not 0.
 */
#include "game/common/push_rows.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_symbiosis.h"

namespace {

// One message is about both.
enum Wounded { kHeroes = 1, kElites = 2 };

void Take(const HeroWoundPush& push) {
  if (push.type == kHeroes) UpdateWoundHeroList(push.wounded);
}
// The wound message has a reader for either record, so the type decides which list is replaced.
void Take(const EliteWoundPush& push) {
  if (push.type == kElites) UpdateWoundedEliteArmy(push.wounded);
}

}  // namespace

void HeroPushHandler(int type, int, std::string_view data, int state) {
  if (state != 0) return;
  ReadPush(type, data, {On<SymbiosisPush>(MergeSymbiosisPush), On<HeroWoundPush>(Take), On<EliteWoundPush>(Take)});
}
