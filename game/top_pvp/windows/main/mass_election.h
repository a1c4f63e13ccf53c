// The mass election: who takes part and, once its fights have begun, how they stand.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "game/top_pvp/windows/main/shown_tournament.h"

class GUIScrollSlider;
class Node;
class WindowBase;

class TopPvpMassElection {
 public:
  TopPvpMassElection(WindowBase& window, const ShownTournament& shown) : window_(window), shown_(shown) {}

  void UpdateList();
  void UpdateIntel();

 private:
  void ShowMassPanel(const Ref<Node>& view);

  WindowBase& window_;
  const ShownTournament& shown_;
  std::vector<std::pair<std::int64_t, TopPvpEntrant>> mass_;  // by player
  Ref<GUIScrollSlider> entrants_, ranking_;
};
