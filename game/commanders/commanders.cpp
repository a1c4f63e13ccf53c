/*
 * Keeps the player's commanders and their garrison in gPlayerData and answers questions about
 * them. Commander records pass through BoundLevels before they are stored. The garrison is
 * replaced as a whole, and two lookups are rebuilt from it, on which the checks for garrisoned
 * commanders rely.
 */
#include "game/commanders/commanders.h"

#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/level_bound.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/player/data_player.h"
#include "host/config_table.h"

namespace {

void BoundLevels(CommanderRecord& commander) {
  for (int* level : {&commander.level, &commander.stage}) *level = BoundLevel(*level);
}

}  // namespace

// The levels are bounded in the given records themselves. Unlike UpdateHeroData, this posts no
// event.
void UpdatePlayerHeroes(std::vector<Ref<CommanderRecord>> list) {
  for (const auto& record : list) BoundLevels(*record);
  StoreRecords(gPlayerData.heroes, gPlayerData.heroesCache, &CommanderRecord::heroId, std::move(list));
}

Ref<CommanderRecord> GetHeroData(std::int64_t heroId) { return FindRecord(gPlayerData.heroesCache, heroId); }

void UpdateHeroData(const Ref<CommanderRecord>& record) {
  BoundLevels(*record);
  StoreRecord(gPlayerData.heroes, gPlayerData.heroesCache, &CommanderRecord::heroId, record);
  // Posted after the storing, so that a listener who calls GetHeroData finds the new record.
  PostEvent(EVENT_TYPE::e_event_type_commander_data_update);
}

int GetHudCommanderRedPoint() {
  const ConfigTable& stages = TD.getTable("ct_commander_stage");
  const auto& commanders = TD.getTable("ct_new_commander").m_rows;
  return static_cast<int>(std::count_if(commanders.begin(), commanders.end(), [&](const auto& commander) {
    const std::int64_t id = commander->intValue("commander_id");
    if (gPlayerData.heroesCache.contains(id)) return false;
    // The row for stage 0 holds the price of recruiting. With a price of 10, a player with 10 of
    // the item is counted and one with 9 is not; a commander without such a row is left out.
    const Ref<ConfigRow> recruitment = stages.row(id, 0);
    return recruitment && GetItemNum(recruitment->intValue("item_id")) >= recruitment->intValue("item_num");
  }));
}

// ---- The garrison ----

void UpdatePlayerGarrisonInfo(const CommanderGarrisonInfo& garrisonInfo) {
  constexpr int kLastGroup = 3;
  gPlayerData.garrisonInfo = garrisonInfo;
  // Without the clearing, commanders who have left would still count as garrisoned. A group with
  // nobody in it gets no entry in garrisonIdxCache, so readers must allow for a missing type.
  gPlayerData.garrisonHerocache.clear();
  gPlayerData.garrisonIdxCache.clear();
  for (int type = 1; type <= kLastGroup; ++type) {
    for (const GarrisonSlotEntry& entry : gPlayerData.garrisonInfo.GetGroup(type)) {
      if (entry.heroId == 0) continue;  // a slot that was emptied
      gPlayerData.garrisonHerocache[entry.heroId] = true;
      gPlayerData.garrisonIdxCache[type][entry.index] = entry.heroId;
    }
  }
}

bool IsGarrisonByHeroId(std::int64_t heroId) { return gPlayerData.garrisonHerocache.contains(heroId); }

bool IsFriendShipActive(std::int64_t heroId) {
  const Ref<ConfigRow> commander = TD.getTable("ct_new_commander").row(heroId);
  if (!commander) return false;
  const auto friends = split(commander->strValue("friendship_member"), ",");
  return std::all_of(friends.begin(), friends.end(), [](const std::string& text) {
    // A text that is no whole number counts as a friend who is not garrisoned.
    const auto id = ToWholeNumber(text);
    return id && IsGarrisonByHeroId(*id);
  });
}
