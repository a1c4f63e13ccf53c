// The cards in a march's tip: what each building behind a troop contributes.
#pragma once

#include <array>

#include "host/ref.h"

class Node;
struct SLGTroopData;

class MarchTipCards {
 public:
  void Show(const Ref<Node>& tip, const SLGTroopData& troop);
  bool LacksSomething(const Node& button) const;  // the card of that button

 private:
  void UpdateCampHero(const Ref<Node>& tip, const SLGTroopData& troop);
  void UpdateEliteArmy(const Ref<Node>& tip, const SLGTroopData& troop);
  void UpdateSoldierArmy(const Ref<Node>& tip, const SLGTroopData& troop);

  std::array<bool, 5> isHeroIn_{}, isArmyIn_{};  // the complete cards; the elite army is the first of its row
};
