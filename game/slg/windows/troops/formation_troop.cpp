/*
 * Reads and changes the formation of one troop, which is looked up by its id on each call rather
 * than kept here. PutOn, TakeOff and Swap each edit a copy of the slots and hand it to
 * RefreshFormation, which sends the whole formation to the server.
 */
#include "game/slg/windows/troops/formation_troop.h"

#include <algorithm>
#include <string_view>

#include "game/building/data_building.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/warnings.h"
#include "game/heroes/data_hero.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_requests.h"
#include "game/slg/troop_strength.h"
#include "host/data/building.h"
#include "host/enums.h"
#include "host/platform.h"

Ref<SLGTroopData> FormationTroop::GetData() const { return GetSLGTroopById(id); }

const FormationTroop::Slots& FormationTroop::GetSlots() const {
  // Lives on after the call, so that a reference can be returned even without a troop or
  // formation.
  static const Slots kNone;
  const auto troop = GetData();
  return troop && troop->form ? troop->form->heroOrElite : kNone;
}

int FormationTroop::GetFreeSlot() const {
  // Slots count from 1, which leaves 0 free to mean that all are taken.
  for (int slot = 1; slot <= kSlots; ++slot) {
    if (!IsTaken(slot)) return slot;
  }
  return 0;
}

int FormationTroop::CountPlaced(bool heroes) const {
  return static_cast<int>(std::ranges::count_if(GetSlots(), [=](const auto& slot) {
    // A hero counts only if his record is found; armies count without such a check.
    return slot.second.hero == heroes && (!heroes || GetHeroDataByHeroId(slot.second.id));
  }));
}

// ---- Changes ----

bool FormationTroop::IsCanChangeFormation(bool showTip) const {
  constexpr std::string_view kAway[] = {SLGTroopState::marching, SLGTroopState::battling, SLGTroopState::garrisoning,
                                        SLGTroopState::backing, SLGTroopState::assembling};
  const auto troop = GetData();
  // A troop without data yet may be changed.
  if (!troop || !Holds(kAway, troop->state)) return true;
  if (showTip) WarnKey("loc_troop_in_march");
  return false;
}

void FormationTroop::PutOn(const SLGFormSlot& unit, int slot) {
  if (!IsCanChangeFormation(true) || slot == 0) return;
  Slots slots = GetSlots();
  // Replaces whoever stood there.
  slots[slot] = unit;
  RefreshFormation(slots);
}

void FormationTroop::TakeOff(int slot) {
  if (!IsCanChangeFormation(true)) return;
  Slots slots = GetSlots();
  const auto taken = slots.find(slot);
  if (taken == slots.end()) return;
  // The last hero has to stay, to lead the troop.
  if (taken->second.hero && GetHeroDataByHeroId(taken->second.id) && CountPlaced(true) <= 1) {
    return WarnKey("loc_troops_setting_no_hero");
  }
  slots.erase(taken);
  RefreshFormation(slots);
}

void FormationTroop::Swap(int from, int to) {
  Slots slots = GetSlots();
  // Both places are emptied before they are filled again, so a move to an empty place leaves the
  // old one empty: a hero in 1 swapped with an empty 3 ends up in 3 alone.
  const Slots before = slots;
  slots.erase(from);
  slots.erase(to);
  if (const auto unit = before.find(from); unit != before.end()) slots[to] = unit->second;
  if (const auto unit = before.find(to); unit != before.end()) slots[from] = unit->second;
  RefreshFormation(slots);
}

void FormationTroop::RefreshFormation(const Slots& slots) {
  SLGTroopForm form{.heroOrElite = slots};
  // The request carries the soldiers too, so their numbers are gathered from each barracks even
  // when only a hero has moved.
  for (const TRBBuilding& barrack : GetBuildingsOfModel(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy)) {
    const std::int64_t barrackId = barrack.id.value_or(0);
    form.armies[barrackId] = {
        .bid = barrackId, .modelId = barrack.armyModelId.value_or(0), .count = CapitalGetTeamArmyNum(id, barrack)};
  }
  RequestSLGCreateTeam(id, form, false, [](const Ref<SLGTroopData>& troop) {
    // Without a troop in the answer no message is shown here.
    if (troop) GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_slg_map_formation_tips_5"));
  });
}
