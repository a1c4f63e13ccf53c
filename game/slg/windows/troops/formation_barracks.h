// The barracks on the overview: the soldiers that they send with the troop.
#pragma once

#include <array>
#include <vector>

#include "game/heroes/data_embattle.h"
#include "game/panels/formation_units.h"
#include "host/net/records.h"

class FormationCards;
class FormationTroop;
class WindowBase;

class FormationBarracks {
 public:
  FormationBarracks(const WindowBase& window, const FormationTroop& troop, FormationCards& cards)
      : window_(window), troop_(troop), cards_(cards) {}

  void UpdateSoldierArmy();
  void OneKeySupplyArmy();  // fills all of them as far as there are soldiers
  void GotoArmyView(int number) const;

 private:
  void ShowBarrack(int number);
  void ShowSpeedUpBtn() const;
  bool ShowOneKeySupplyArmy() const;

  const WindowBase& window_;
  const FormationTroop& troop_;
  FormationCards& cards_;
  std::array<BarrackState, kLineUpBarracks> states_{};
  std::vector<TRBBuilding> barracks_;
};
