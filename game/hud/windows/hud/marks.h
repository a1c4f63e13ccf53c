// What the HUD's fixed buttons tell of what lies behind them: red points, numbers and bubbles. Each function works it
// out anew from the data of its feature.
#pragma once

#include "host/ref.h"

class Node;
class WindowBase;
enum class SLGWarning;

class HudMarks {
 public:
  explicit HudMarks(WindowBase& hud) : hud_(hud) {}

  void UpdateHeroRecruitPoint() const;
  void UpdateBag() const;
  void UpdateCorpsRedPoint() const;
  void UpdateRadarRedPoint() const;
  void UpdateQueueRedPoint() const;
  void UpdateCommanderRedPoint() const;
  void UpdateWorldNotify() const;
  void UpdateBuildNotify() const;
  void UpdateArenaState() const;
  void UpdateUnitDetails() const;  // the radar's latest find
  void PlayUnlockStartEff();       // an effect flies to what was unlocked
  void HideUnlockEff() const;

  // On the shared maps
  void UpdateSLGRedPoint() const;
  void UpdateSLGKVKTaskRedPoint() const;
  void UpdateSLGCapitalBubble() const;
  void ShowSLGWarning(SLGWarning warning) const;

 private:
  Ref<Node> At(const char* path) const;
  Ref<Node> ButtonAt(const char* type) const;

  WindowBase& hud_;
  Ref<Node> funcUnlockEff;  // flies to what was unlocked
};
