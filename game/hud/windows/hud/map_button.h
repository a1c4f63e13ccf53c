// The button that leads to the shared map. On a map it leads home, and points at the player's own city.
#pragma once

#include "host/ref.h"

class Node;
class WindowBase;

class HudMapButton {
 public:
  explicit HudMapButton(WindowBase& hud) : hud_(hud) {}

  void InitUI();
  void Click() const;

  // While the camera moves, in each frame
  void UpdateSLGBtnState();
  void FlipX() const;

 private:
  WindowBase& hud_;
  Ref<Node> slg_anim, slg_move_back_anim;  // the latter leads to the city's shadow, and never shows
  Ref<Node> nameLabel1, numberLabel2;      // on the maps: the caption, and the distance home
};
