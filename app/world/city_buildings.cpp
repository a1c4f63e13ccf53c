// What the sample player does with his city's buildings: he has heroes guard them, rearranges them, and upgrades the
// research institute's chips.
#include <map>
#include <set>

#include "app/world.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/tasks.h"
#include "game/building/building_messages.h"
#include "game/common/stringutils.h"
#include "game/player/player_pushes.h"
#include "host/config_table.h"
#include "host/net/local_city.h"

namespace {

// A position with no entry has no chip. RaiseChip only raises levels and never adds a position, so
// a new player's map stays empty.
std::map<int, int> chips;                     // levels by position
std::map<int, CityLayoutRecord> cityLayouts;  // by ID

// ---- Garrisons ----

TRBGarrisonHero Describe(const HeroRecord& hero) {
  const auto model = TD.getTable("ct_hero").row(hero.modelId);
  const auto awake = hero.awakes.find(kAwakeSkill);
  return {.heroId = hero.heroId,
          .star = hero.star,
          .quality = model ? model->int32Value("quality") : 0,
          .awake = awake != hero.awakes.end() && awake->second > 0};
}

// The column garrison_on holds the first level at which a building takes a hero. With 5 there,
// level 4 is refused and level 5 accepted; with 0, or without a row for the model, no level is
// enough.
bool TakesHeroes(const TRBBuilding& building) {
  const auto model = TD.getTable("ct_country_model").row(building.modelId.value_or(0));
  const std::int64_t firstLevel = model ? model->intValue("garrison_on") : 0;
  return firstLevel > 0 && building.level.value_or(0) >= firstLevel;
}

// The two sets gather IDs, and the records are read only at the end. A building or hero that
// several entries touch is thus reported once, in its final state.
GarrisonReply ChangeGarrisons(const GarrisonRequest& request) {
  std::set<std::int64_t> buildings, heroes;  // that have changed
  // Frees both sides of the link, the building's garrisonHero and the hero's bid. The ID must be
  // passed by value: one call passes hero->bid, which this sets to 0 before it uses the ID again.
  const auto empty = [&](std::int64_t buildingId) {
    TRBBuilding* building = local_city::Find(buildingId);
    if (!building || !building->garrisonHero) return;
    if (const auto hero = FindSampleHero(building->garrisonHero->heroId)) {
      hero->bid = 0;
      heroes.insert(hero->heroId);
    }
    building->garrisonHero = TRBGarrisonHero();
    buildings.insert(buildingId);
  };
  for (const auto& [buildingId, heroId] : request.details) {
    const auto hero = FindSampleHero(heroId);
    TRBBuilding* building = local_city::Find(buildingId);
    if (!hero || !building) continue;
    if (request.type == GarrisonRequest::kPlace && !TakesHeroes(*building)) continue;
    empty(buildingId);
    if (request.type != GarrisonRequest::kPlace) continue;
    // The hero leaves his former post before he takes the new one, so he never guards two
    // buildings. If he moves from building 3 to 5, then 5 loses its old guard, 3 is emptied, which
    // sets his bid to 0, and only then does his bid become 5.
    empty(hero->bid);
    building->garrisonHero = Describe(*hero);
    hero->bid = buildingId;
    buildings.insert(buildingId);
    heroes.insert(heroId);
  }
  CountSampleTasks();
  GarrisonReply reply;
  for (const std::int64_t id : buildings) reply.buildings.push_back(*local_city::Find(id));
  for (const std::int64_t id : heroes) reply.heroes.push_back(FindSampleHero(id));
  return reply;
}

// ---- Layouts ----

void UseLayout(int layoutId) {
  // Without this check, the [] below would create an empty layout for an unknown ID. Buildings
  // that the layout doesn't mention stay where they are.
  if (!cityLayouts.contains(layoutId)) return;
  for (auto& [id, layout] : cityLayouts) layout.isUse = id == layoutId;
  for (const auto& [buildingId, position] : cityLayouts[layoutId].detail) {
    if (TRBBuilding* building = local_city::Find(buildingId)) {
      building->x = position.x;
      building->y = position.y;
    }
  }
}

// ---- Chips ----

// Empty when the bag can't pay, or the chip is at its highest level.
EquipChipUpReply RaiseChip(int pos) {
  const auto chip = chips.find(pos);
  if (chip == chips.end()) return {};
  const auto find = [pos](int level) { return TD.getTable("ct_equip_chip").row(pos * 1000 + level); };
  const auto row = find(chip->second);
  // A chip at position 2 and level 3 pays the price in row 2003, and row 2004 must exist. The
  // highest level has no row after it, which ends the upgrades before anything is paid.
  if (!row || !find(chip->second + 1)) return {};
  const auto cost = SplitItemRewards(row->strValue("cost_item"));
  if (!TakeSampleItems(cost)) return {};
  ItemsPush paid;
  for (const ItemCount& item : cost) {
    const std::int64_t id = item.id.value_or(0);
    // The push carries what is left in the bag, not what was paid, so it has to come after
    // TakeSampleItems.
    paid.items.push_back(MakeRef(ItemRecord{.itemId = id, .count = sampleItems[id]}));
  }
  server.Push(paid);
  return {TechEquipRecord{pos, ++chip->second}};
}

const SampleWorldPart kCityBuildings([] {
  cityLayouts.clear();
  chips.clear();
  if (!isSamplePlayerNew) chips = {{1, 4}, {2, 3}, {3, 3}, {4, 2}, {5, 1}, {6, 1}};

  InLoginPush<ChipLoginPush>([] {
    ChipLoginPush push;
    for (const auto& [pos, level] : chips) push.techEquipList.push_back({pos, level});
    return push;
  });
  server.On<EquipChipUpRequest>([](const EquipChipUpRequest& request) { return RaiseChip(request.pos); });
  server.On<GarrisonRequest>(ChangeGarrisons);

  server.On<CityLayoutsRequest>([](const CityLayoutsRequest&) { return CityLayoutsReply{cityLayouts}; });
  server.On<SaveCityLayoutRequest>([](const SaveCityLayoutRequest& request) {
    // The first save under an ID creates the layout. Saving moves nothing, even for the layout in
    // use; the buildings move in UseLayout.
    cityLayouts[request.layoutId].detail = request.detail;
  });
  server.On<UseCityLayoutRequest>([](const UseCityLayoutRequest& request) { UseLayout(request.layoutId); });
});

}  // namespace
