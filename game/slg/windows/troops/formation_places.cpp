/*
 * Paints the places of the troop and the list of heroes and elite armies, and turns taps and drags
 * into changes of the troop. InitUI has to run first, because it creates the list that
 * UpdateEmbattleHero refreshes. A tap on an entry goes to TapEntry; a drag starts with a pick,
 * from the list or from a place, and ends in Drop. The changes themselves are left to
 * FormationTroop, and the entries here stay as they are until the next UpdateEmbattleHero.
 */
#include "game/slg/windows/troops/formation_places.h"

#include <algorithm>
#include <tuple>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/warnings.h"
#include "game/elite_army/data_elite_army.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_stats.h"
#include "game/icons/hero_icons.h"
#include "game/icons/hero_parts.h"
#include "game/panels/army_cards.h"
#include "game/panels/formation_units.h"
#include "game/player/config_models.h"
#include "game/slg/data_slg.h"
#include "game/slg/windows/troops/formation_troop.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

// Whether a hero of the model is in any of the player's troops.
bool CapitalCheckIsFormationSameHero(std::int64_t modelId) {
  // Compares models and not hero ids, so a second hero of the same model is found too. Troops
  // without a formation and heroes without a record are passed over.
  return std::ranges::any_of(gSLGData.troop, [=](const auto& troop) {
    return troop.second->form && std::ranges::any_of(troop.second->form->heroOrElite, [=](const auto& slot) {
             const auto hero = slot.second.hero ? GetHeroDataByHeroId(slot.second.id) : Ref<HeroRecord>();
             return hero && hero->modelId == modelId;
           });
  });
}

void ShowUnit(const Ref<Node>& picture, const SLGFormSlot& unit) {
  // A hero without a record leaves the picture as it is, since he must not be drawn as an army.
  const auto hero = unit.hero ? GetHeroDataByHeroId(unit.id) : Ref<HeroRecord>();
  if (hero) UpdateHeroModelIcon(picture, hero, "rightTop");
  if (!unit.hero) refreshEliteArmyAnim(picture, unit.id, "F0");
}

}  // namespace

void FormationPlaces::InitUI() {
  const Ref<Node> area = window_.root->At("slider");
  // The callbacks look into the entries when they are called, so after a rebuild a refresh of the
  // list is enough.
  list_ = CreateList(
      area,
      {.count = [this] { return Count(entries_); },
       .file = "popup_hero_army_arraying_position_line.ani",
       .heights = {50},
       .columns = 2,
       .cell = "hero_anim",
       .show = [this](int i, const Ref<Node>& cell) { ShowEntry(entries_[i], cell); },
       .click =
           [this](int i, const Ref<Node>&) {
             // The release that ends a drag must not count as a tap as well.
             if (!drag_.WasDragged()) TapEntry(entries_[i]);
           },
       .press = [this](int i, const Ref<Node>&) { PickEntry(entries_[i]); }});
  // Otherwise the list would scroll along under the dragged picture.
  list_->callbackSliderCanScroll = [this] { return !drag_.IsDragged(); };
  drag_.Install(
      window_,
      {.list = area,
       .slots = FormationTroop::kSlots,
       .box = [this](int slot) { return ButtonAt(window_.root, "xiazhen", slot); },
       .begun =
           [this](int from) {
             const int free = troop_.GetFreeSlot();
             // Slot 0 means that the drag began in the list. With caps of 3 and 1 and four units
             // placed, the next free place is marked as forbidden. This is only a hint; Drop
             // decides through FindRefusal.
             const bool isFull = troop_.CountPlaced(true) + troop_.CountPlaced(false) >= heroCap_ + eliteCap_;
             if (from == 0 && isFull && free > 0) FaceAt(window_.root, "xiazhen", free)->setSkin("prohibit");
           },
       .dropped = [this](int from, int to, bool isOverList) { Drop(from, to, isOverList); },
       .ended =
           [this] {
             // Takes back the mark that the start of the drag may have set; with no free place
             // there is nothing to restore.
             if (const int free = troop_.GetFreeSlot()) FaceAt(window_.root, "xiazhen", free)->setSkin("activation");
           }});
}

// ---- What the page shows ----

void FormationPlaces::UpdateEmbattleHero(int heroCap, int eliteCap) {
  // The caps are stored first, because building the list reads the one for elites.
  heroCap_ = heroCap;
  eliteCap_ = eliteCap;
  GetTotalHeroOrEliteList();
  for (int slot = 1; slot <= FormationTroop::kSlots; ++slot) ShowSlot(slot);
  list_->refresh();
  window_.root->At("hero_label")
      ->setString(tr("loc_troops_setting_hero_num") + ToText(troop_.CountPlaced(true)) + "/" + ToText(heroCap_));
}

void FormationPlaces::GetTotalHeroOrEliteList() {
  // Heroes are looked up in all troops, but elite armies only in this one, so an army that stands
  // in another troop is listed as free.
  std::map<std::int64_t, std::pair<int, int>> places;  // troop and slot by hero
  std::map<std::int64_t, int> elites;                  // slot by elite army, in this troop
  for (const auto& [troopId, troop] : gSLGData.troop) {
    if (!troop->form) continue;
    for (const auto& [slot, unit] : troop->form->heroOrElite) {
      if (unit.hero) places[unit.id] = {troopId, slot};
      if (!unit.hero && troopId == troop_.id) elites[unit.id] = slot;
    }
  }
  entries_.clear();
  for (const auto& hero : gHeroData.heroes) {
    const auto row = GetHeroCfgById(hero->modelId);
    SlotListEntry entry{.unit = {hero->heroId, true}, .hero = hero, .fightPower = GetHeroFight(hero)};
    if (row) entry.quality = row->intValue("quality");
    if (const auto place = places.find(hero->heroId); place != places.end()) {
      std::tie(entry.troop, entry.atkPos) = place->second;
    }
    entries_.push_back(entry);
  }
  // Sorts upwards, so the values that should come high first are negated. The place comes first,
  // and 0 means none: a free hero with power 500 stands before a placed one with 900, but after a
  // free one with 700. This has to happen before armies join the list, since the key reads the
  // hero of each entry.
  std::ranges::stable_sort(entries_, {}, [](const SlotListEntry& entry) {
    const HeroRecord& hero = *entry.hero;
    return std::tuple(
        entry.atkPos, -entry.fightPower, -entry.quality, -hero.star, -hero.level, -hero.stage, hero.modelId);
  });
  // Without room for an elite army none is listed.
  if (eliteCap_ == 0) return;
  for (const std::int64_t eliteId : GetEliteArmyIds()) {
    if (!GetEliteArmyIsUnlock(eliteId).isUnlock) continue;
    SlotListEntry entry{.unit = {eliteId, false}};
    if (const auto place = elites.find(eliteId); place != elites.end()) {
      entry.troop = troop_.id;
      entry.atkPos = place->second;
    }
    // Each army goes to the very front, so armies stand before the heroes and in reverse order:
    // ids 1 and 2 end up as 2 and 1.
    entries_.insert(entries_.begin(), entry);
  }
}

void FormationPlaces::ShowSlot(int slot) {
  const Ref<Node> place = FaceAt(window_.root, "xiazhen", slot);
  const Ref<Node> icon = place->At("hero_icon"), bar = place->At("hp_hero");
  const SLGFormSlot unit = FindRecord(troop_.GetSlots(), slot);
  const auto hero = unit.hero ? GetHeroDataByHeroId(unit.id) : Ref<HeroRecord>();
  // A hero without a record and a unit with id 0 are both shown as an empty place.
  const bool isShown = hero || (!unit.hero && unit.id > 0);
  place->setSkin(isShown ? "ordinary" : "activation");
  place->At("name_label")->setString(tr("loc_troops_setting_wait_for_set"));
  if (!isShown) return;
  ShowUnit(icon, unit);
  if (hero) return UpdateHeroHpBar(bar, hero->modelId, hero);
  refreshEliteArmyHead(bar, unit.id);
}

void FormationPlaces::ShowEntry(const SlotListEntry& entry, const Ref<Node>& cell) const {
  // Being in any troop counts here, not just in this one.
  const bool isPlaced = entry.troop > 0;
  if (isPlaced) cell->At("state_label")->setString(tr("loc_troops_setting_already_set"));
  if (entry.hero) {
    cell->setSkin("hero");
    const Ref<Node> head = cell->At("head");
    ShowHeroHeadIcon(
        head, {.heroModelId = entry.hero->modelId,
               .star = entry.hero->star,
               .level = entry.hero->level,
               .skinName = isPlaced ? "into_battle" : "ordinary",
               .weaponLvl = entry.hero->weaponLvl});
    return;
  }
  cell->setSkin("army");
  const Ref<Node> army = cell->At("army");
  army->setSkin(isPlaced ? "into_battle1" : "ordinary");
  ShowArmyIcon(army->At("card_icon"), entry.unit.id, DataPlayer.GetNationType());
  army->At("number_label")->setString(ToText(GetEliteArmyCount(entry.unit.id)));
}

// ---- What the player does ----

const char* FormationPlaces::FindRefusal(const SlotListEntry& entry, bool needsRoom) const {
  // Looks through all troops, this one included, and comes before the question of room.
  if (entry.hero && CapitalCheckIsFormationSameHero(entry.hero->modelId)) return "loc_troops_setting_same_hero";
  if (!needsRoom) return nullptr;
  if (entry.hero) return troop_.CountPlaced(true) >= heroCap_ ? "loc_troops_setting_no_space" : nullptr;
  return troop_.CountPlaced(false) >= eliteCap_ ? "loc_slg_setting_elite_full" : nullptr;
}

void FormationPlaces::TapEntry(const SlotListEntry& entry) {
  // A tap on a unit that already stands in this troop takes it off again.
  if (entry.troop == troop_.id) return troop_.TakeOff(entry.atkPos);
  // A hero in another troop is refused here, because no two troops may have a hero of the same model.
  if (const char* refusal = FindRefusal(entry, true)) return WarnKey(refusal);
  // With no free place the slot is 0, which PutOn ignores.
  troop_.PutOn(entry.unit, troop_.GetFreeSlot());
}

void FormationPlaces::PickEntry(const SlotListEntry& entry) {
  // Units that are placed already cannot be dragged from the list; they are moved from their place
  // instead.
  if (drag_.IsPicked() || entry.troop > 0) return;
  // Drop is told only slot numbers, so the entry is kept for it, as a copy that outlasts a rebuild
  // of the list.
  picked_ = entry;
  Pick(0, entry.unit);
}

void FormationPlaces::PickSlot(int slot) {
  if (troop_.IsTaken(slot)) Pick(slot, troop_.GetSlots().at(slot));
}

void FormationPlaces::Pick(int from, const SLGFormSlot& unit) {
  // The unit is captured by value, so the picture does not depend on the caller's reference.
  drag_.Pick(from, [unit] {
    const Ref<Node> picture = Node::create();
    ShowUnit(picture, unit);
    return picture;
  });
}

void FormationPlaces::TapSlot(int slot) {
  if (!drag_.WasDragged() && troop_.IsTaken(slot)) troop_.TakeOff(slot);
}

void FormationPlaces::Drop(int from, int to, bool isOverList) {
  // Swap does not check the troop's state itself, so it is checked here, without a tip. A drag
  // that ends where it began changes nothing.
  if (!troop_.IsCanChangeFormation(false) || from == to) return;
  // From 2 to 3 swaps the two places. From 2 to no place takes the unit off if it was let go over
  // the list, and otherwise leaves it there. From 0 the unit comes from the list, and the target
  // is a real place, as 0 to 0 has returned above.
  if (from > 0 && to > 0) {
    troop_.Swap(from, to);
  } else if (from > 0) {
    if (isOverList) troop_.TakeOff(from);
  } else if (const char* refusal = FindRefusal(picked_, !troop_.IsTaken(to))) {
    WarnKey(refusal);
  } else {
    troop_.PutOn(picked_.unit, to);
  }
}
