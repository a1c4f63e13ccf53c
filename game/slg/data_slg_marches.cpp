// What moves on the map, and the player's own troops.
#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "host/data/player.h"

namespace {

// Stops at the first match, which GetKVKGarrisonMarch relies on. Troops whose march isn't known
// are passed over. The list holds no null troops, because UpdateOneSLGTroop refuses them.
template <class Test> bool HasTroopWithMarch(Test test) {
  return std::ranges::any_of(gSLGData.troopList, [&](const Ref<SLGTroopData>& troop) {
    const Ref<SLGMarchData> march = GetSLGMarchById(troop->marchId);
    return march && test(*troop, *march);
  });
}

}  // namespace

// ---- Marches ----

void UpdateSLGMarch(const std::vector<Ref<SLGMarchData>>& marches, bool notUpdate) {
  std::map<std::int64_t, Ref<SLGMarchData>> batch;
  for (const Ref<SLGMarchData>& march : marches) {
    if (march) batch[march->id] = march;
  }
  if (batch.empty()) return;
  for (const auto& [id, march] : batch) gSLGData.march[id] = march;
  // Marches that have come back no longer have to be taken off the map.
  std::erase_if(gSLGData.marchRemoved, [&](std::int64_t id) { return batch.contains(id); });
  // Has to come last, since the move empties the batch that the steps above read.
  if (!notUpdate) gSLGData.updateMarchMap = std::move(batch);
}

// Drops the marches that aren't in marchIds, own ones included. An ID dropped here stays in
// marchRemoved until the next call: if 7 leaves the view, this call lists it and the next one
// strikes it off.
void UpdateSLGMarchCompare(const std::vector<std::int64_t>& marchIds) {
  const boost::unordered_flat_set<std::int64_t> inView(marchIds.begin(), marchIds.end(), marchIds.size());
  const auto before = std::exchange(gSLGData.marchesOutOfView, {});
  gSLGData.marchesOutOfView.reserve(before.size());
  // Must come before the new IDs are added. A march that came back and now leaves again is in both
  // sets, and would otherwise be struck off at once.
  std::erase_if(gSLGData.marchRemoved, [&](std::int64_t id) { return before.contains(id); });
  boost::unordered::erase_if(gSLGData.march, [&](const auto& entry) {
    if (inView.contains(entry.first)) return false;
    gSLGData.marchRemoved.push_back(entry.first);
    gSLGData.marchesOutOfView.insert(entry.first);
    return true;
  });
}

void UpdateSLGMarchRemoved(std::vector<std::int64_t> marchIds, bool excludeSelf) {
  for (const std::int64_t id : marchIds) {
    const Ref<SLGMarchData> march = GetSLGMarchById(id);
    if (march && !(excludeSelf && IsOwnMarch(*march))) gSLGData.march.erase(id);
  }
  gSLGData.marchRemoved = std::move(marchIds);
  // These IDs belonged to the list just replaced. If kept, the next UpdateSLGMarchCompare would
  // strike them from the new one.
  gSLGData.marchesOutOfView.clear();
}

Ref<SLGMarchData> GetSLGMarchById(std::int64_t marchId) { return FindRecord(gSLGData.march, marchId); }
bool IsOwnMarch(const SLGMarchData& march) { return march.senderId == DataPlayer.GetPlayerID(); }

bool IsHasKVKMarchByPoint(const TilePoint& point) {
  return HasTroopWithMarch([&](const SLGTroopData& troop, const SLGMarchData& march) {
    // The last point of the line is taken as the destination; the test for an empty line has to
    // precede back().
    return (march.action == SLGAtkType::reinforce || march.action == SLGAtkType::attack) &&
           troop.state == SLGTroopState::marching && march.walking && IsWarBuilding(march) && !march.line.empty() &&
           march.line.back() == point;
  });
}

// Uses HasTroopWithMarch as a search and picks up the ID on the way. 0 stands for none, and
// IsHasKVKGarrisoningByPoint depends on that.
std::int64_t GetKVKGarrisonMarch(const TilePoint& point) {
  std::int64_t id = 0;
  HasTroopWithMarch([&](const SLGTroopData& troop, const SLGMarchData& march) {
    const bool isThere = march.action == SLGAtkType::reinforce && troop.state == SLGTroopState::garrisoning &&
                         march.garrisoning && march.garrisoning->pos == point;
    if (isThere) id = march.id;
    return isThere;
  });
  return id;
}

bool IsHasKVKGarrisoningByPoint(const TilePoint& point) { return GetKVKGarrisonMarch(point) != 0; }

// ---- Troops ----

void UpdateSLGTroop(const std::vector<Ref<SLGTroopData>>& troops) {
  gSLGData.troop.clear();
  gSLGData.troopList.clear();
  for (const Ref<SLGTroopData>& troop : troops) {
    // With true, the hero set and the event wait until all troops are in, so both come once for
    // the whole list.
    if (troop && troop->troopId > 0) UpdateOneSLGTroop(troop, true);
  }
  std::ranges::stable_sort(gSLGData.troopList, {}, [](const Ref<SLGTroopData>& troop) { return troop->troopId; });
  UpdateSLGTroopHeroIdMap();
  PostEvent(EVENT_TYPE::e_event_type_slg_update_hud_team_state);
}

// A known troop is replaced in its place, so the order of the list holds; a new one goes to the
// end, and only UpdateSLGTroop sorts.
void UpdateOneSLGTroop(const Ref<SLGTroopData>& troop, bool isNotUpdate) {
  if (!troop) return;
  auto& list = gSLGData.troopList;
  const auto held = std::ranges::find(list, troop->troopId, [](const Ref<SLGTroopData>& one) { return one->troopId; });
  if (held == list.end()) {
    list.push_back(troop);
  } else {
    *held = troop;
  }
  // Stored quietly, so that a troop's march doesn't displace the batch in updateMarchMap.
  if (troop->march) UpdateSLGMarch({troop->march}, true);
  gSLGData.troop[troop->troopId] = troop;
  if (isNotUpdate) return;
  UpdateSLGTroopHeroIdMap();
  PostEvent(EVENT_TYPE::e_event_type_slg_update_hud_team_state);
}

// Built anew each time, so heroes who left a formation drop out. Elites are skipped, as their IDs
// aren't those of heroes.
void UpdateSLGTroopHeroIdMap() {
  gSLGData.troopHeroIdMap.clear();
  for (const auto& [troopId, troop] : gSLGData.troop) {
    if (!troop->form) continue;
    for (const auto& [slot, member] : troop->form->heroOrElite) {
      if (member.hero) gSLGData.troopHeroIdMap.insert(member.id);
    }
  }
}

Ref<SLGTroopData> GetSLGTroopById(int troopId) { return FindRecord(gSLGData.troop, troopId); }

bool HeroIsInSLGTroop(std::int64_t heroId) { return gSLGData.troopHeroIdMap.contains(heroId); }

// ---- Wounds ----

std::optional<SLGTreatingHero> CheckSLGIsWoundHero(int troopId, int slot) {
  const Ref<SLGTroopData> troop = GetSLGTroopById(troopId);
  if (!troop || !troop->treating) return {};
  const auto hero = troop->treating->heroes.find(slot);
  if (hero == troop->treating->heroes.end()) return {};
  // Heroes wounded outside aren't being healed yet.
  const bool isWounded =
      hero->second.startAt > 0 ? hero->second.GetHealing().EndSecond() > ServerSeconds() : hero->second.remain < 1;
  return isWounded ? std::optional(hero->second) : std::nullopt;
}

// Returns the first hero found whose healing still runs, without looking at startAt or remain.
std::optional<SLGTreatingHero> CheckSLGFormIsWoundHero(int troopId) {
  const Ref<SLGTroopData> troop = GetSLGTroopById(troopId);
  if (!troop || !troop->treating) return {};
  for (const auto& [slot, hero] : troop->treating->heroes) {
    if (hero.GetHealing().EndSecond() > ServerSeconds()) return hero;
  }
  return {};
}

bool CheckSLGIsWoundHeroForForm() {
  return std::ranges::any_of(gSLGData.troop, [](const auto& entry) {
    return CheckSLGFormIsWoundHero(entry.first).has_value();
  });
}

// Works on a copy and leaves the troop as it is. One hero whose healing is over is enough for
// idling, but the loop goes on, because isBadly takes in every hero. With an end at second 100,
// the state changes at 101.
SLGTroopCondition GetSLGTroopState(const SLGTroopData& troop) {
  SLGTroopCondition condition{troop.state};
  if (troop.state != SLGTroopState::treating || !troop.treating) return condition;
  for (const auto& [slot, hero] : troop.treating->heroes) {
    if (hero.GetHealing().EndSecond() < ServerSeconds()) condition.state = SLGTroopState::idling;
    condition.isBadly = condition.isBadly || hero.isBadly;
  }
  return condition;
}

// Elites plus heroes: 500 with heroes of 200 and 300 gives 1000. An unknown troop, or one without
// props, counts as 0.
double GetSLGFormTotalFight(int troopId) {
  const Ref<SLGTroopData> troop = GetSLGTroopById(troopId);
  if (!troop || !troop->props) return 0;
  double total = troop->props->elitePower;
  for (const auto& [slot, power] : troop->props->heroPowers) total += power;
  return total;
}
