// The pop-up in which the player chooses among rewards and heroes, five in a row. Holding a cell for a moment shows
// more about its content.
//
//   grid_.Install(*this, {.titleKey = ..., .isChosen = ..., .click = ..., .confirm = ...});
//   grid_.Show(entries, howManyMayBeChosen);
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/activity/reward_choice.h"
#include "host/ui/window.h"

class GUIScrollSlider;

// The functions run while the window is open and may capture it. Entries count from 0.
struct ChoiceGridParam {
  std::string titleKey;
  std::string heroSkin = "ordinary";  // of a hero who isn't chosen
  std::function<bool(int index)> isChosen;
  std::function<void(int index)> click;  // the cells are drawn anew afterwards
  std::function<void()> confirm;
};

class ChoiceGrid {
 public:
  void Install(WindowBase& window, ChoiceGridParam param);
  void Show(std::vector<RewardChoiceEntry> entries, int maxNum);

 private:
  void ShowCell(int index, const Ref<Node>& cell);
  void OnCell(int index, const Ref<Node>& cell, YXButtonEvent event);

  ChoiceGridParam param_;
  std::vector<RewardChoiceEntry> entries_;
  bool isPressed_ = false;
  Ref<Node> root_, area_;
  Ref<GUIScrollSlider> list_;
};
