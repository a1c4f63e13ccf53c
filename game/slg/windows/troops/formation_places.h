// The troop's places, and the list of heroes and elite armies that can be put there by tap or drag.
#pragma once

#include <cstdint>
#include <vector>

#include "game/common/controls/slot_drag.h"
#include "game/slg/slg_records.h"
#include "host/ui/scroll_slider.h"

class FormationTroop;
struct HeroRecord;

class FormationPlaces {
 public:
  FormationPlaces(WindowBase& window, FormationTroop& troop) : window_(window), troop_(troop) {}

  void InitUI();
  void UpdateEmbattleHero(int heroCap, int eliteCap);  // how many may fight
  void PickSlot(int slot);                             // at the touch-down
  void TapSlot(int slot);

 private:
  // What may stand in a place: a hero, or an elite army.
  struct SlotListEntry {
    SLGFormSlot unit;
    Ref<HeroRecord> hero;                      // null for an army
    std::int64_t fightPower = 0, quality = 0;  // of the hero
    int troop = 0, atkPos = 0;                 // where it stands; 0: nowhere
  };

  void GetTotalHeroOrEliteList();
  void ShowSlot(int slot);
  void ShowEntry(const SlotListEntry& entry, const Ref<Node>& cell) const;
  void PickEntry(const SlotListEntry& entry);
  void Pick(int from, const SLGFormSlot& unit);
  void TapEntry(const SlotListEntry& entry);
  void Drop(int from, int to, bool isOverList);
  const char* FindRefusal(const SlotListEntry& entry, bool needsRoom) const;  // a text; null when it may stand there

  WindowBase& window_;
  FormationTroop& troop_;
  int heroCap_ = 0, eliteCap_ = 0;
  std::vector<SlotListEntry> entries_;
  Ref<GUIScrollSlider> list_;
  SlotDrag drag_;
  SlotListEntry picked_;
};
