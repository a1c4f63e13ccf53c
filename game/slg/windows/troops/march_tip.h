// The tip beside a troop in the list: what its march costs and brings, and the button that sends it.
#pragma once

#include <cstdint>
#include <functional>
#include <utility>

#include "game/common/controls/count_slider.h"
#include "game/slg/windows/troops/march_tip_cards.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"

class WindowBase;
struct SLGMarchReply;

// What the goal requires of a troop.
struct SLGMarchGoal {
  std::int64_t cost = 0;  // energy for one attack
  double power = 1;
  bool canRepeat = false;  // one march may attack it several times
};

class MarchTip {
 public:
  MarchTip(WindowBase& window, std::function<void(int troopId)> changeTroop, std::function<void(int attackTimes)> send)
      : window_(window), changeTroop_(std::move(changeTroop)), send_(std::move(send)) {}

  // Empty where there is nobody to attack and nothing to gather.
  Ref<Node> Create(const SLGMarchOrder& order, const SLGTroopData& troop, const SLGMarchReply& trial);

 private:
  void ShowGather(double gatherRate);
  void ShowBox();
  void ShowSlider();
  void ShowAttackCount();
  void ShowEvaluation(const SLGTroopData& troop);
  void OnClick(const Ref<Node>& button);
  void Go();

  WindowBase& window_;
  const std::function<void(int troopId)> changeTroop_;
  const std::function<void(int attackTimes)> send_;

  Ref<Node> tip_;
  SLGMarchOrder order_;
  int troopId_ = 0;
  SLGMarchGoal goal_;
  int energy_ = 0, attackCount_ = 1, maxCount_ = 1;
  double gatherNum_ = 0;
  CountSlider slider_;
  MarchTipCards cards_;
};
