// What the tutorial does to the HUD: it shows its parts one after the other, points at its buttons, and can be skipped
// when a step takes long.
#pragma once

#include <cstdint>
#include <map>
#include <optional>

#include "host/ref.h"

class Event;
class FocusLayer;
class Node;
class WindowBase;

class HudGuide {
 public:
  explicit HudGuide(WindowBase& hud) : hud_(hud) {}

  void OnOpenWindow();  // from the beginning
  void OnDoEvent(const Event& event);
  void OnUpdate() const;  // each frame: offers to skip the step

  bool Allows(const Ref<Node>& button);  // to respond to a tap
  // The player has followed the guide to this button: it goes on when the screen is free again.
  void Follow(const Ref<Node>& button, std::optional<int> step = {});

 private:
  void ShowPart(int part, bool isShown) const;
  void FocusOn(const char* buttonType);
  void BeginStep();

  WindowBase& hud_;
  bool enableBuildButton = true, enableWorldButton = true, enableHeroRecruitButton = true;
  Ref<FocusLayer> focusLayer;  // while it points at a button of the HUD, the others don't respond

  std::map<int, double> showSkipTimeMap;  // from the tutorial's step to the seconds until it can be skipped
  bool isStartSkipGuide = false;          // a step was reported
  std::int64_t startSkipGuideTime = 0;    // when
  double showSkipTime = -1;               // for that step; -1: it can't be skipped
  bool hasSkipGuide = false;              // the player has skipped it
};
