// What the server tells about a place on the shared maps, beyond what everybody sees: who holds it, and with which
// troops.
#include <algorithm>
#include <cmath>
#include <utility>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/maps.h"
#include "app/world/marches.h"
#include "game/common/stringutils.h"
#include "game/corps/alliance_records.h"
#include "game/player/player_pushes.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/troops/window_638_slg_search.h"
#include "host/config_table.h"

namespace {

// Some buildings were taken before the war began: there was no march for those troops.
void ListFirstHolders(SLGUnitData place, SLGSupportData& support) {
  const auto building = OpenSampleBuilding(place);
  if (!building || !building->occupier) return;
  const SLGOccupier& holder = *building->occupier;
  // Troops already in the list count towards the occupier's marches, so the garrison must be
  // listed before this call and the troops still on their way after it.
  const int missing = holder.marchCount - static_cast<int>(support.march.size());
  double power = holder.power;
  // What the listed troops don't account for is shared equally by the missing ones. With 84,000
  // for 2 marches and nobody listed, each gets 42,000; with one of 24,000 listed, the other gets
  // 60,000.
  for (const auto& march : support.march) power -= march->power;
  // The invented troops come from members of the holding alliance who have a city on this map, but
  // not from the player, who knows what he has sent.
  const auto cities = GetSampleMap().FindUnits([&](const SLGUnitData& unit) {
    const auto owner = unit.city ? GetSampleMap().FindPlayer(unit.city->pid) : nullptr;
    return owner && owner->alliId == holder.alliId && unit.city->pid != server.player.id;
  });
  // With nothing missing the loop doesn't run, so the division below can't meet a 0. With too few
  // cities the list stays shorter than marchCount.
  for (int i = 0; i < std::min(missing, static_cast<int>(cities.size())); ++i) {
    SLGMarchData march;
    // Negative ids keep these apart from the marches the Settler makes, whose ids are positive.
    march.id = -1 - i;
    march.mapId = place.mapId;
    march.senderId = cities[i]->city->pid;
    march.power = power / missing;
    march.hero = {{.heroId = 1, .modelId = 3006, .level = 20, .star = 2}};
    IntroduceSamplePlayer(support, march.senderId);
    march.player = support.player[march.senderId];
    support.march.push_back(MakeRef<SLGMarchData>(std::move(march)));
  }
}

// The troops at a place, and what they consist of.
SLGSupportData ListSupport(const SLGSupportRequest& request) {
  SLGSupportData support;
  const auto place = GetSampleMap().FindUnit(request.objId);
  if (!place) return support;
  const auto add = [&](const Ref<const SLGMarchData>& march) {
    // The reply gets its own copy of the march, not the map's object.
    support.march.push_back(MakeRef<SLGMarchData>(*march));
    IntroduceSamplePlayer(support, march->senderId);
  };
  // Troops that stand here come first, matched by the point where they stay, since a march doesn't
  // name the unit's id.
  for (const auto& march : GetSampleMap().GetMarches()) {
    if (march->garrisoning && march->garrisoning->pos == place->point) add(march);
  }
  ListFirstHolders(*place, support);
  for (const auto& march : GetSampleMap().GetMarches()) {
    // Reinforcements still walking are found by the last point of their line. They come after the
    // first holders so that they don't lower the number of missing ones.
    const bool isComing = march->action == SLGAtkType::reinforce && march->state == SLGTroopState::marching;
    if (isComing && march->line.back() == place->point) add(march);
  }
  return support;
}

// The answer is the same for every place: an hour and a half for one alliance, three and a half
// hours for the other.
SLGOccupyTimeReply TellHolders() {
  const auto row = [](std::int64_t id, std::int64_t seconds) {
    return SLGOccupyTime{MakeRef<AllianceSimpleRecord>(NameSampleAlliance(id)), seconds};
  };
  return {{row(kIronWolves, 5'400), row(kNorthernGuard, 12'600)}};
}

// ---- The search ----

bool IsWanted(const SLGUnitData& unit, const SLGSearchRequest& request) {
  // A cfgId without a row in its table matches no level.
  const auto hasLevel = [&](const Ref<ConfigRow>& row) { return row && row->intValue("level") == request.level; };
  switch (request.type) {
    case SLGSearchType::Monster: return unit.monster && hasLevel(GetMonsterById(unit.monster->cfgId));
    case SLGSearchType::AssembleMonster:
      return unit.assembleMonster && hasLevel(GetAssembleMonsterById(unit.assembleMonster->cfgId));
  }
  // Every other type means a resource, and one that somebody already gathers from is no use to the
  // searcher.
  if (!unit.resource || unit.resource->occupier) return false;
  const auto row = GetSLGResourceCfgById(unit.resource->cfgId);
  // The level is asked first because hasLevel also makes sure that there is a row to read.
  return hasLevel(row) && row->intValue("resource") == GetSearchedResource(request.type);
}

SLGPosReply Search(const SLGSearchRequest& request) {
  const auto found = GetSampleMap().FindNearest(GetSampleCityPoint(), [&](const SLGUnitData& unit) {
    return IsWanted(unit, request);
  });
  // A reply without a point says that nothing fits.
  return {found ? std::optional(found->point) : std::nullopt};
}

const SampleWorldPart kPlaces([] {
  server.On<SLGSupportRequest>(ListSupport);
  server.On<SLGOccupyTimeRequest>([](const SLGOccupyTimeRequest&) { return TellHolders(); });
  server.On<SLGRemoveSupportRequest>([](const SLGRemoveSupportRequest& request) {
    RecallSampleMarch(request.marchId);
  });
  server.On<SLGSearchRequest>(Search);
  server.On<SLGReinforceRequest>([](const SLGReinforceRequest& request) {
    const std::int64_t order = request.destroy ? 180460003 : 180460002;
    const auto held = GetSampleMap().FindUnit(request.objId);
    // An unknown id gives an empty unit, so that there is something to open a building from.
    SLGUnitData unit = held ? *held : SLGUnitData();
    const auto building = OpenSampleBuilding(unit);
    // The order of the two conditions matters: the item is spent after a building has been found,
    // not before.
    if (building && TakeSampleItems({{order, 1}})) {
      server.Push(ItemsPush{{MakeRef(ItemRecord{order, sampleItems[order]})}});
      // The strength doesn't fall below 0, so destroying at 0 leaves it at 0 and still spends the
      // order.
      building->strengthen = std::max(0, building->strengthen + (request.destroy ? -1 : 1));
      // This moves the unit away, so the building must have its new strength by then.
      SetSampleUnit(std::move(unit));
    }
  });
});

}  // namespace
