// The hero camps and the elite camp on the overview. Each built one lets a hero or an elite army fight in the troop.
#pragma once

#include <array>
#include <functional>
#include <utility>

#include "game/heroes/data_embattle.h"
#include "host/ref.h"

class FormationCards;
class FormationTroop;
class Node;
class WindowBase;
struct TRBBuilding;

class FormationCamps {
 public:
  // `showPlaces` opens the other page, where the player chooses who fights.
  FormationCamps(const WindowBase& window, const FormationTroop& troop, FormationCards& cards,
                 std::function<void()> showPlaces)
      : window_(window), troop_(troop), cards_(cards), showPlaces_(std::move(showPlaces)) {}

  void UpdateCampHero();
  void UpdateEliteArmy();
  // How many may fight in the troop, as the cards have shown it last.
  int GetHeroCap() const;
  int GetEliteCap() const { return elite_ >= kBuilt ? 1 : 0; }

  void GotoCampView(int camp) const;
  void GotoEliteArmy() const;
  void GotoHealView(int slot) const;  // 0: all wounded heroes

 private:
  enum CardState { kLocked, kUnbuilt, kInBuild, kBuilt, kManned, kWounded };

  void ShowCamp(int camp, const TRBBuilding* building, bool isOwned, int slot);
  void ShowState(const Ref<Node>& card, CardState state, int code, const TRBBuilding* building);

  const WindowBase& window_;
  const FormationTroop& troop_;
  FormationCards& cards_;
  std::function<void()> showPlaces_;
  std::array<CardState, kLineUpCamps> camps_{};
  CardState elite_ = kLocked;
};
