// On the shared maps: the panel of the troops that are away.
#pragma once

#include <cstdint>
#include <map>

#include "host/ref.h"

class Node;
class WindowBase;
struct SLGTroopData;

class HudTroops {
 public:
  explicit HudTroops(WindowBase& hud) : hud_(hud) {}

  void InitUI();
  void UpdateSLGTeamState();
  void Toggle();                    // folds or unfolds it
  void OnUpdate(std::int64_t now);  // each frame: counts down

 private:
  struct Timing {
    Ref<Node> bar, label;
    double endTime = 0, duration = 0;  // seconds
  };

  void ShowTroop(const Ref<Node>& slot, const SLGTroopData& troop);

  WindowBase& hud_;
  Ref<Node> panel_;
  std::map<const Node*, Timing> slgTroopMarch;  // by label
};
