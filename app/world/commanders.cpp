/*
 * Keeps the sample player's commanders and their garrison in memory, and applies the changes that
 * other handlers pass on. Each change is paid from the bag before a record is touched, so a failed
 * payment leaves the commander as he was. Callers get a new record made from the stored one, not
 * the stored one itself. At login the whole list is handed straight to the game's own functions,
 * after the waiting pushes are gone.
 */
#include "app/world/commanders.h"

#include <algorithm>

#include "app/world.h"
#include "app/world/items.h"
#include "game/commanders/garrison.h"
#include "game/common/stringutils.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/net/connection.h"
#include "host/scheduler.h"

namespace {

std::vector<CommanderRecord> commanders;
CommanderGarrisonInfo garrison;

// The pointer leads into the vector, so it is good only until RecruitSampleCommander adds an
// entry.
CommanderRecord* Find(std::int64_t heroId) {
  const auto found = std::ranges::find(commanders, heroId, &CommanderRecord::heroId);
  return found == commanders.end() ? nullptr : &*found;
}

// A stage without a row can't be bought, which also ends promotions after the last one. The row is
// checked first, so nothing is taken in that case.
bool PayStage(std::int64_t heroId, int stage) {
  const auto row = TD.getTable("ct_commander_stage").row(heroId, stage);
  return row && TakeSampleItems({{row->intValue("item_id"), row->intValue("item_num")}});
}

void OwnCommanders() {
  commanders = {{.heroId = 8101, .level = 4, .stage = 1, .exp = 150},
                {.heroId = 8102, .level = 9, .stage = 2},
                {.heroId = 8103, .level = 2},
                {.heroId = 8104, .level = 6, .stage = 3, .exp = 40}};
  garrison = {.attackGroup = {{1, 8102}}};
}

// No message brings them: the caller that has them passes them on, once the login push has told whose they are.
void HandOver() {
  // While pushes are waiting, it puts itself back on the timer and looks again later.
  if (host::HasPushes()) {
    host::timers.Once(0, HandOver);
    return;
  }
  std::vector<Ref<CommanderRecord>> list;
  for (const CommanderRecord& commander : commanders) list.push_back(MakeRef<CommanderRecord>(commander));
  UpdatePlayerHeroes(std::move(list));
  UpdatePlayerGarrisonInfo(garrison);
  UpdateGarrisonRedPointToBuildingMain();
}

const SampleWorldPart kCommanders([] {
  commanders.clear();
  garrison = {};
  if (!isSamplePlayerNew) OwnCommanders();
  AtSampleLogin([] { host::timers.Once(0, HandOver); });
});

}  // namespace

Ref<CommanderRecord> RaiseSampleCommander(std::int64_t heroId, const std::vector<ItemRecord>& items) {
  CommanderRecord* found = Find(heroId);
  if (!found) throw LocalServer::Refused();
  std::vector<ItemCount> cost;
  std::int64_t exp = 0;
  // This loop only adds up cost and experience. One wrong item refuses the whole request while the
  // bag and the commander are still untouched.
  for (const ItemRecord& item : items) {
    const auto row = GetItemById(item.itemId);
    if (!row || row->strValue("item_type") != "hero_exp" || item.count < 0) throw LocalServer::Refused();
    cost.push_back({item.itemId, item.count});
    exp += row->intValue("item_para1") * item.count;
  }
  if (!TakeSampleItems(cost)) throw LocalServer::Refused();
  found->exp += exp;
  const std::int64_t top = TD.getTable("ct_new_commander").row(heroId)->intValue("level");
  // The exp field counts from the start of the current level, so each step takes off what that
  // level needed. If level 4 needs 400 and level 5 needs 300, a commander at level 4 with 650
  // rises to 5 and keeps 250. At the top level the rest stays in exp.
  while (found->level < top) {
    const std::int64_t needed = TD.getTable("ct_commander_level").row(heroId, found->level)->intValue("levelup_exp");
    if (found->exp < needed) break;
    found->exp -= needed;
    ++found->level;
  }
  return MakeRef<CommanderRecord>(*found);
}

Ref<CommanderRecord> RecruitSampleCommander(std::int64_t heroId) {
  // Recruiting costs the price of stage 0. The search comes first, so a commander he already has
  // isn't paid for twice.
  if (Find(heroId) || !PayStage(heroId, 0)) return {};
  commanders.push_back({.heroId = heroId, .level = 1});
  return MakeRef<CommanderRecord>(commanders.back());
}

Ref<CommanderRecord> PromoteSampleCommander(std::int64_t heroId) {
  CommanderRecord* found = Find(heroId);
  // The price is that of the stage to be reached: a commander at stage 2 pays what the row for
  // stage 3 says.
  if (!found || !PayStage(heroId, found->stage + 1)) return {};
  ++found->stage;
  return MakeRef<CommanderRecord>(*found);
}

void StoreSampleGarrison(const CommanderGarrisonInfo& garrisonInfo) { garrison = garrisonInfo; }
