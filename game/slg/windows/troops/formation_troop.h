// The troop that the formation window shows, and who stands in its places. Nothing has to be confirmed: each change
// goes to the server, and the troop that comes back repaints the window.
#pragma once

#include <map>

#include "game/slg/slg_records.h"

class FormationTroop {
 public:
  static constexpr int kSlots = 6;
  using Slots = std::map<int, SLGFormSlot>;

  int id = 1;  // the number of its tab

  Ref<SLGTroopData> GetData() const;  // null: it was never formed
  const Slots& GetSlots() const;      // those that are taken
  bool IsTaken(int slot) const { return GetSlots().contains(slot); }
  int GetFreeSlot() const;  // the lowest; 0: none
  int CountPlaced(bool heroes) const;

  bool IsCanChangeFormation(bool showTip) const;
  void PutOn(const SLGFormSlot& unit, int slot);  // replaces who stands there
  void TakeOff(int slot);
  void Swap(int from, int to);

 private:
  void RefreshFormation(const Slots& slots);
};
