// What the overview's cards have in common, be it a camp's or a barracks': the time that work on the building takes,
// the wound of a hero, and the way to a building that is missing.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "game/slg/slg_records.h"

class Node;
struct TRBBuilding;

class FormationCards {
 public:
  // `repaint` shows the page anew when a work has ended, or a hero is well.
  explicit FormationCards(std::function<void()> repaint) : repaint_(std::move(repaint)) {}

  void Clear();  // before all cards are painted anew
  // The work on a building, which takes `seconds` in all. `code` is the number of its speed-up button: hero camps count
  // from 101 and barracks from 201, and the elite camp has 301.
  void ShowBuildTimer(const Ref<Node>& card, int code, const TRBBuilding& building, std::int64_t seconds);
  void GotoSpeedUp(int code) const;
  void ShowWound(const Ref<Node>& card, const std::optional<SLGTreatingHero>& wound);  // none: hides what heals it
  static void ShowHealth(const Ref<Node>& bar, double share);
  void OnUpdate();  // each frame: counts down

  // As GotoBuildNew of panels/formation_units.h does, but the server hears first that the player leaves the shared map.
  static void GotoBuildNew(std::int64_t modelId);

 private:
  struct BuildTimer {
    Ref<Node> label, bar;
    std::int64_t start = 0, total = 0, finish = 0;  // ms
    std::int64_t shown = -1;                        // the seconds left that the label tells
  };
  struct WoundTimer {
    Ref<Node> card;
    SLGTreatingHero hero;
    std::int64_t shown = -1;
  };

  std::function<void()> repaint_;
  std::map<int, std::int64_t> inWork_;  // buildings, by code
  std::vector<BuildTimer> buildTimers_;
  std::vector<WoundTimer> woundTimers_;
};
