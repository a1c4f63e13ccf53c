/*
 * Keeps the elite armies of the sample player and answers the requests that post them, raise them
 * and improve their equipment and components. The state is sampleElites, which other code can
 * reach, and the garrison, which stays in here. Requests look up a record by army or position, and
 * the lookup adds the record if it is lacking. Upgrades take their cost from the player's goods
 * before they raise a level. The setup clears both states first, then fills them and registers the
 * handlers. WoundSampleElite is the way in from outside, and depends on which army the garrison
 * request has posted to attack.
 */
#include "app/world/elite_army.h"

#include <algorithm>

#include "app/world.h"
#include "app/world/items.h"
#include "app/world/tasks.h"
#include "game/common/stringutils.h"
#include "game/elite_army/elite_components.h"
#include "game/elite_army/elite_messages.h"
#include "game/heroes/hero_messages.h"
#include "game/player/config_models.h"
#include "host/clock.h"
#include "host/config_table.h"

EliteArmysRecord sampleElites;

namespace {

EliteArmyGarrison garrison;

// Looks for the record whose member id equals value, and adds one if there is none, so the result
// isn't null. It refers to the record in the list: callers change the player's state through it.
template <class Record, class Id, class Value>
Ref<Record> Find(std::vector<Ref<Record>>& records, Id Record::* id, const Value& value) {
  for (const auto& record : records) {
    if ((*record).*id == value) return record;
  }
  records.push_back(MakeRef<Record>());
  (*records.back()).*id = value;
  return records.back();
}

Ref<EliteComponentRecord> FindComponent(int pos) {
  return Find(sampleElites.components, &EliteComponentRecord::pos, pos);
}

std::vector<ItemCount> GetCost(const Ref<ConfigRow>& row) {
  return row ? SplitItemRewards(row->strValue("cost_item")) : std::vector<ItemCount>();
}

// The best component that fits and that the player has.
std::optional<EliteComponentReply> Fit(int pos) {
  // Items leave the bag after the loop, so trying several rows costs one item at most.
  const auto component = FindComponent(pos);
  EliteComponentReply reply{.component = component};
  for (const auto& row : GetComponentCfgs(pos)) {
    const std::int64_t itemId = row->intValue("item_id");
    const int level = row->int32Value("level");
    // The level compared here rises during the loop. With a component at level 2 and items for
    // levels 3 and 5 in the bag, the row of level 3 is taken first and then replaced by that of
    // level 5.
    if (level > component->level && sampleItems[itemId] > 0) {
      // This replaces the earlier choice instead of adding to it. The count is what will be left
      // in the bag.
      reply.updateItems = {{itemId, sampleItems[itemId] - 1}};
      *component = {.pos = pos, .level = level};
    }
    // The row of this type has itself been tried by now; those behind it are not.
    if (row->intValue("type") == 2) break;
  }
  if (reply.updateItems.empty()) return {};
  for (const auto& [itemId, count] : reply.updateItems) sampleItems[itemId] = count;
  return reply;
}

// Levels of research can't be paid for.
std::optional<EliteComponentReply> Raise(int pos) {
  const auto component = FindComponent(pos);
  const auto row = GetComponentCfg(pos, component->level);
  if (!row || IsResearchLevel(*row)) return {};
  const auto cost = GetCost(row);
  // Payment is the last condition, so nothing is taken if the cost can't be read. The first item
  // must have an ID because the reply names it, with the count that is left.
  if (cost.empty() || !cost[0].id || !TakeSampleItems(cost)) return {};
  ++component->level;
  return EliteComponentReply{component, {{*cost[0].id, sampleItems[*cost[0].id]}}};
}

// Three lower ones make the next higher one.
std::optional<EliteComposeReply> Compose(int pos) {
  for (const auto& row : GetComponentCfgs(pos)) {
    const std::int64_t itemId = row->intValue("item_id");
    // The first row with three items in the bag is used. The component made is taken to be the
    // item with the next ID, so the IDs of successive levels must follow each other.
    if (!TakeSampleItems({{itemId, 3}})) continue;
    GiveSampleAward({.items = {{itemId + 1, 1}}});
    return EliteComposeReply{{{itemId, 3}}, {{itemId + 1, 1}}};
  }
  return {};
}

// Items that the player can't pay are skipped, while the others still count.
EliteComponentReply Study(const EliteComponentResearchRequest& request) {
  const auto component = FindComponent(request.pos);
  for (const auto& [itemId, count] : request.costItems) {
    if (!TakeSampleItems({{itemId, count}})) continue;
    component->exp += count * TD.getTable("ct_item").row(itemId)->intValue("item_para1");
  }
  // Here cost_item is an amount of experience, not a list of items as in GetCost. With 120
  // experience and two levels ahead that need 50 each, the component rises by both and keeps 20.
  // The number of rows is the highest level.
  while (component->level < std::ssize(GetComponentCfgs(request.pos))) {
    const std::int64_t needed = GetComponentCfg(request.pos, component->level)->intValue("cost_item");
    if (component->exp < needed) break;
    component->exp -= needed;
    ++component->level;
  }
  return {component, {}};
}

void OwnArmies() {
  garrison = {.atkEliteId = 510};
  sampleElites.troops = {MakeRef(EliteTroopRecord{510, 6}), MakeRef(EliteTroopRecord{511, 2})};
  sampleElites.equipments = {MakeRef(EliteEquipRecord{1, 3})};
  // This army starts out wounded, from now on and for 1'800 seconds.
  sampleElites.wounded = {MakeRef(WoundedEliteRecord{511, host::clocks.serverTime / 1000, 1'800})};
  sampleElites.components = {MakeRef(EliteComponentRecord{1, 2}), MakeRef(EliteComponentRecord{2, 6, 120})};
}

const SampleWorldPart kEliteArmy([] {
  sampleElites = {};
  garrison = {};
  if (!isSamplePlayerNew) OwnArmies();
  // Gives positions 1 to 6 a record; those that OwnArmies has filled stay as they are.
  for (int pos = 1; pos <= 6; ++pos) FindComponent(pos);

  InLoginPush<EliteLoginPush>([] { return EliteLoginPush{MakeRef<EliteArmysRecord>(sampleElites), garrison}; });
  // Type 1 posts the defending army, other types the attacking one.
  server.On<EliteGarrisonRequest>([](const EliteGarrisonRequest& request) {
    (request.type == 1 ? garrison.defEliteId : garrison.atkEliteId) = request.eliteId;
  });
  server.On<EliteUpgradeRequest>([](const EliteUpgradeRequest& request) {
    const auto troop = Find(sampleElites.troops, &EliteTroopRecord::eliteId, request.eliteId);
    // At the highest level there is no next row, and the request is refused without payment.
    const auto next = GetEntityDataModel(request.eliteId, server.player.nation.value_or(1), troop->level + 1);
    const bool isPaid =
        next && TakeSampleResources(SplitItemRewards(next->strValue("cost_res")), request.useDiamondForRes != 0);
    if (!isPaid) throw LocalServer::Refused();
    ++troop->level;
    return EliteUpgradeReply{troop};
  });
  server.On<EliteEquipUpgradeRequest>([](const EliteEquipUpgradeRequest& request) {
    const auto equip = Find(sampleElites.equipments, &EliteEquipRecord::pos, request.pos);
    // A record that was just added may lie below level 1, and the row below is counted from level
    // 1: level 3 pays by the row at first + 2.
    equip->level = std::max(equip->level, 1);
    const auto first = GetEliteArmyEquipIdByIdx(request.pos);
    const bool isPaid = first && TakeSampleItems(GetCost(TD.getTable("ct_equip_elite").row(*first + equip->level - 1)));
    if (!isPaid) throw LocalServer::Refused();
    ++equip->level;
    NoteSampleDeed(SampleDeed::raiseEliteEquip);
    return EliteEquipUpgradeReply{equip};
  });
  server.On<EliteComponentWearRequest>([](const EliteComponentWearRequest& request) {
    // Where nothing fits, the client gets an empty reply and not a refusal.
    return Fit(request.pos).value_or(EliteComponentReply{});
  });
  server.On<EliteComponentUpgradeRequest>([](const EliteComponentUpgradeRequest& request) {
    return Raise(request.pos).value_or(EliteComponentReply{});
  });
  server.On<EliteComposeRequest>([](const EliteComposeRequest& request) {
    return Compose(request.pos).value_or(EliteComposeReply{});
  });
  server.On<EliteComponentResearchRequest>(Study);
});

}  // namespace

void WoundSampleElite(std::int64_t seconds) {
  constexpr int kElites = 2;
  const std::int64_t id = garrison.atkEliteId;
  if (id == 0) return;
  // The old entry goes first, so that an army is listed once and its time starts afresh.
  std::erase_if(sampleElites.wounded, [id](const auto& held) { return held->id == id; });
  sampleElites.wounded.push_back(MakeRef(WoundedEliteRecord{id, host::clocks.serverTime / 1000, seconds}));
  server.Push(EliteWoundPush{kElites, sampleElites.wounded});
}
