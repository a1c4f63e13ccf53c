/*
 * Keeps the player's elite army records in one global store, answers lookups from it and sends the
 * requests that change it. Records from the server pass through the Update functions, which bound
 * levels and times before they file anything. Troops, equipment and wounds are kept both in lists
 * and in maps over the same records, and the lookups read the maps. When a reply arrives, the
 * store is changed first; the caller's callback and the events come after it, so they meet the new
 * state. Two lists drawn from config are built on first use and last until the store is cleared.
 */
#include "game/elite_army/data_elite_army.h"

#include <algorithm>
#include <utility>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/level_bound.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/elite_army/elite_messages.h"
#include "game/items/items.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/player.h"
#include "host/net/network.h"

EliteArmyData gEliteArmyData;

namespace {

constexpr int kEquipPositions = 6;

// Rebuilds an index from nothing, so a record that is absent from the new list disappears from the
// map as well. The map refers to the same records as the list, and of two records with the same
// key the later one wins. The list must not contain empty references.
template <class Record, class Index, class Id>
void FillIndex(Index& index, Id Record::* id, const std::vector<Ref<Record>>& records) {
  index.clear();
  for (const auto& record : records) index[(*record).*id] = record;
}

// The reply to fitting and upgrading a component says what the bag now holds.
void OnComponentChanged(const EliteComponentReply& reply) {
  UpdateOneEliteComponentData(reply.component);
  for (const auto& [itemId, count] : reply.updateItems) {
    const Ref<ItemRecord> held = GetItemData(itemId);
    // A held record is copied before its count changes, so whoever still has the old one sees no
    // sudden change. The count is a total and not a difference: with 7 held, a reply of 5 puts 5
    // into the record, not 12.
    const auto record = held ? MakeRef<ItemRecord>(*held) : MakeRef(ItemRecord{.itemId = itemId});
    record->count = count;
    UpdateOneItem(record);
  }
}

// Fitting and upgrading differ only in their request type, as both send a slot and get the same
// kind of reply. The reply is booked before the event and the callback, which may be empty.
template <class Request> void ChangeComponent(int pos, std::function<void()> callback) {
  SendRequest(Request{pos}, [callback = std::move(callback)](const EliteComponentReply& reply) {
    OnComponentChanged(reply);
    PostEvent(EVENT_TYPE::e_event_type_refresh_elite_army_comment_bubble);
    if (callback) callback();
  });
}

}  // namespace

// This also drops the two lists from config, and with them the reference that GetEliteArmyIds
// handed out. The list of elite armies depends on the player's nation, so it has to be built anew
// for another player.
void ClearEliteArmyData() { gEliteArmyData = {}; }

// ---- Looking up ----

Ref<EliteTroopRecord> GetEliteArmyDataById(std::int64_t eliteId) {
  return FindRecord(gEliteArmyData.eliteArmysCache, eliteId);
}

int GetEliteArmyLevel(std::int64_t eliteId) {
  const auto troop = GetEliteArmyDataById(eliteId);
  return troop ? troop->level : 1;
}

Ref<EliteEquipRecord> GetEliteArmyEquipDataByIdx(int pos) {
  return FindRecord(gEliteArmyData.eliteArmysEquipCache, pos);
}

Ref<EliteComponentRecord> GetEliteArmyComponentDataByIdx(int pos) { return FindRecord(gEliteArmyData.components, pos); }

std::optional<std::int64_t> GetEliteArmyEquipIdByIdx(int pos) {
  auto& ids = gEliteArmyData.eliteArmyEquipIds;
  // An empty optional means not built yet, whereas an empty map means that config had nothing to
  // offer. The table is therefore searched just once for each filling of the store.
  if (!ids) {
    ids.emplace();
    for (int position = 1; position <= kEquipPositions; ++position) {
      const auto& rows = TD.getTable("ct_equip_elite").rowsInt("position", position);
      const auto first = std::ranges::find(rows, 1, [](const auto& row) { return row->intValue("level"); });
      // A position without a row of level 1 gets no entry, and asking for it yields nothing.
      if (first != rows.end()) (*ids)[position] = (*first)->intValue("id");
    }
  }
  const auto found = ids->find(pos);
  return found == ids->end() ? std::nullopt : std::optional(found->second);
}

const std::vector<std::int64_t>& GetEliteArmyIds() {
  auto& ids = gEliteArmyData.eliteArmyIds;
  if (ids) return *ids;
  ids = DataNation.GetGroupDataIDsByType(ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_ELITE_ARMY);
  // A group stays only if it exists, is of the normal soldier type and has a model for the
  // player's nation. The nation is read once, while the list is built, and later calls return the
  // stored result.
  std::erase_if(*ids, [nation = DataPlayer.GetNationType()](std::int64_t id) {
    const auto group = DataNation.GetGroupDataByGroupID(id);
    const bool isNormal =
        group && group->intValue("soldier_type") == ENUM_COUNTRY_MODEL_ARMY_TYPE::kCountryModelArmyType_Normal;
    return !isNormal || !GetEntityDataModel(id, nation);
  });
  std::ranges::sort(*ids);
  return *ids;
}

// An elite army without a rule is unlocked, as the defaults of EliteUnlock say, and so is one
// whose rule lacks an ID or a count. With a rule of "510,10" for 511, a 510 at level 9 gives
// {false, 510, 10}, and at level 10 the first member turns true.
EliteUnlock GetEliteArmyIsUnlock(std::int64_t eliteId) {
  // Rows of ct_battle_config: "elite army,level".
  static const std::map<std::int64_t, std::int64_t> rules = {{511, 256}, {512, 257}};
  const auto rule = rules.find(eliteId);
  if (rule == rules.end()) return {};
  const auto front = SplitItemRewards(GetBattelCfgValueById(rule->second));
  if (front.empty() || !front[0].id || !front[0].count) return {};
  const int level = static_cast<int>(*front[0].count);
  // This asks for the record and not for GetEliteArmyLevel, which would give an army that isn't
  // owned level 1 and so let it meet a rule of level 1.
  const auto troop = GetEliteArmyDataById(*front[0].id);
  return {troop && troop->level >= level, front[0].id, level};
}

int GetEliteArmyTotalLevel() {
  int total = 0;
  for (const std::int64_t id : GetEliteArmyIds()) {
    // An unlocked army without a record adds 1: levels 5 and 3 and one such army make 9.
    if (GetEliteArmyIsUnlock(id).isUnlock) total += GetEliteArmyLevel(id);
  }
  return total;
}

Ref<WoundedEliteRecord> GetEliteArmyWoundedDataById(std::int64_t eliteId) {
  const auto wound = FindRecord(gEliteArmyData.eliteArmysWoundedCache, eliteId);
  // A wound that has run out may still be in the store, so the time decides. One that starts at
  // second 1000 and takes 60 counts until just before second 1060.
  const bool lasts = wound && ServerMilliseconds() < ToMilliseconds(wound->startAt + wound->duration);
  return lasts ? wound : Ref<WoundedEliteRecord>();
}

bool CheckEliteArmyAttackFormation(bool checkWound) {
  return gEliteArmyData.eliteGarrison.atkEliteId > 0 && !(checkWound && CheckEliteArmyAttackIsWound());
}

bool CheckEliteArmyAttackIsWound() {
  const std::int64_t eliteId = gEliteArmyData.eliteGarrison.atkEliteId;
  return eliteId > 0 && GetEliteArmyWoundedDataById(eliteId);
}

// ---- Storing what the server sends ----

namespace {

// Changes the record itself, so every holder of this reference sees the bounded level. The
// reference must not be empty.
template <class Record> void BoundLevelOf(const Ref<Record>& record) { record->level = BoundLevel(record->level); }

// The server may say anything, but the sum has to remain a valid time.
void LimitTimes(const std::vector<Ref<WoundedEliteRecord>>& wounded) {
  for (const auto& wound : wounded) {
    wound->startAt = ToWholeSeconds(wound->startAt);
    wound->duration = ToWholeSeconds(wound->duration);
  }
}

}  // namespace

void UpdateEliteArmys(const Ref<EliteArmysRecord>& elites) {
  if (!elites) return;
  // Limits come before filing, so that no lookup can meet a raw time or level.
  LimitTimes(elites->wounded);
  for (const auto& troop : elites->troops) BoundLevelOf(troop);
  for (const auto& equip : elites->equipments) BoundLevelOf(equip);
  for (const auto& component : elites->components) BoundLevelOf(component);
  auto& data = gEliteArmyData;
  // Copies the lists of references, not the records behind them, so the lists and the maps below
  // share each record. The garrison and the lists from config are left as they are.
  data.eliteArmyData = *elites;
  FillIndex(data.eliteArmysCache, &EliteTroopRecord::eliteId, elites->troops);
  FillIndex(data.eliteArmysEquipCache, &EliteEquipRecord::pos, elites->equipments);
  FillIndex(data.eliteArmysWoundedCache, &WoundedEliteRecord::id, elites->wounded);
  FillIndex(data.components, &EliteComponentRecord::pos, elites->components);
}

void UpdateOneEliteArmy(const Ref<EliteTroopRecord>& troop) {
  if (!troop) return;
  BoundLevelOf(troop);
  // The list and its map are passed together because a change to one alone would leave them at
  // odds.
  StoreRecord(gEliteArmyData.eliteArmyData.troops, gEliteArmyData.eliteArmysCache, &EliteTroopRecord::eliteId, troop);
}

void UpdateOneEliteArmyEquip(const Ref<EliteEquipRecord>& equip) {
  if (!equip) return;
  BoundLevelOf(equip);
  StoreRecord(gEliteArmyData.eliteArmyData.equipments, gEliteArmyData.eliteArmysEquipCache, &EliteEquipRecord::pos,
              equip);
}

void UpdateOneEliteComponentData(const Ref<EliteComponentRecord>& component) {
  if (!component) return;
  BoundLevelOf(component);
  // Only the map is written, since the list of components stays as it was at login.
  gEliteArmyData.components[component->pos] = component;
}

void UpdateWoundedEliteArmy(std::vector<Ref<WoundedEliteRecord>> woundedList) {
  LimitTimes(woundedList);
  StoreRecords(gEliteArmyData.eliteArmyData.wounded, gEliteArmyData.eliteArmysWoundedCache, &WoundedEliteRecord::id,
               std::move(woundedList));
  // Sent for an empty list, too.
  PostEvent(EVENT_TYPE::e_event_type_elite_army_wound_refresh);
}

void DelWoundedEliteArmyById(std::int64_t eliteId) {
  DropRecord(gEliteArmyData.eliteArmyData.wounded, gEliteArmyData.eliteArmysWoundedCache, &WoundedEliteRecord::id,
             eliteId);
}

// ---- Requests ----

void RequestEliteArmyGarrison(std::int64_t buildId, int garrisonType, std::int64_t eliteId,
                              std::function<void()> callback) {
  SendRequestQuietly(EliteGarrisonRequest{buildId, garrisonType, eliteId}, [=] {
    constexpr int kDefence = 1;
    auto& garrison = gEliteArmyData.eliteGarrison;
    (garrisonType == kDefence ? garrison.defEliteId : garrison.atkEliteId) = eliteId;
    if (callback) callback();
    PostEvent(EVENT_TYPE::e_event_type_sync_elite_data_to_c);
    // Attack ends here. A defender belongs to a building, so a command with the building, the
    // elite army and its level follows.
    if (garrisonType != kDefence) return;
    event_change_elite_army command;
    command.buildId = buildId;
    command.garrisonType = garrisonType;
    command.m_eliteArmyData = {.eliteArmyId = eliteId, .level = GetEliteArmyLevel(eliteId)};
    PostEvent(command.Make());
  });
}

void RequestEliteArmyUpgrade(std::int64_t eliteId, bool isUseDiamond, std::function<void()> callback) {
  SendRequestQuietly(EliteUpgradeRequest{eliteId, isUseDiamond ? 1 : 0},
                     [callback = std::move(callback)](const EliteUpgradeReply* reply) {
                       if (!reply || !reply->elite) return;  // nothing has risen, nothing is paid
                       // The callback runs only after a reply with a record has been stored, so a
                       // caller can book the cost there without paying for a failed upgrade.
                       UpdateOneEliteArmy(reply->elite);
                       if (callback) callback();
                       PostEvent(EVENT_TYPE::e_event_type_elite_army_upgrade_success);
                     });
}

void RequestEliteArmyEquipUpgrade(int pos, std::function<void()> callback) {
  SendRequestQuietly(
      EliteEquipUpgradeRequest{pos}, [callback = std::move(callback)](const EliteEquipUpgradeReply* reply) {
        if (!reply || !reply->equipment) return;
        UpdateOneEliteArmyEquip(reply->equipment);
        if (callback) callback();
      });
}

void RequestEliteComponentWear(int pos, std::function<void()> callback) {
  ChangeComponent<EliteComponentWearRequest>(pos, std::move(callback));
}

void RequestEliteComponentUpgrade(int pos, std::function<void()> callback) {
  ChangeComponent<EliteComponentUpgradeRequest>(pos, std::move(callback));
}

void RequestEliteComponentCompose(
    int pos, std::function<void(const ItemCounts& costItems, const ItemCounts& gainedItems)> callback) {
  SendRequest(EliteComposeRequest{pos}, [callback = std::move(callback)](const EliteComposeReply& reply) {
    // Cost and gain are both taken from the reply, and no component record changes. The event
    // waits until both are booked.
    Pay(Price().Add(reply.costItems));
    for (const auto& [itemId, count] : reply.gainedItems) ModifyItemNum(itemId, count);
    PostEvent(EVENT_TYPE::e_event_type_refresh_elite_army_comment_bubble);
    if (callback) callback(reply.costItems, reply.gainedItems);
  });
}

void RequestEliteComponentResearch(int pos, const ItemCounts& costItems, std::function<void()> callback) {
  SendRequest(EliteComponentResearchRequest{pos, costItems},
              [costItems, callback = std::move(callback)](const EliteComponentReply* reply) {
                if (!reply || !reply->component) return;  // nothing has risen, nothing is paid
                UpdateOneEliteComponentData(reply->component);
                // Unlike fitting and upgrading, research doesn't read updateItems from the reply
                // but deducts the items that were sent.
                Pay(Price().Add(costItems));
                PostEvent(EVENT_TYPE::e_event_type_refresh_elite_army_comment_bubble);
                if (callback) callback();
              });
}
