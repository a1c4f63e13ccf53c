// On the large shared maps: the mini-map. It is visible while the camera is far away, and replaces everything else at
// the edges of the screen.
#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;
class WindowBase;
struct TilePoint;

class HudMiniMap {
 public:
  explicit HudMiniMap(WindowBase& hud) : hud_(hud) {}

  void InitUI();
  void UpdateSLGMimiMap();        // the player's city, and what the camera sees
  void UpdateSLGMimiMapMember();  // of his alliance
  void UpdateSLGMimiMapCamera();  // shows or hides it
  void ClickMiniMap(const Ref<Node>& button);
  bool IsShown() const { return miniMapShow; }
  void OnClose() const;  // what it has hidden shows again

 private:
  void Show(bool isShown);
  Point GetPoint(const TilePoint& tile) const;

  WindowBase& hud_;
  Ref<Node> mini_map_anim, map_;  // the map is the part with the button
  std::string kvkMinSkin;
  double kvkMiniDis = 0;  // its units a tile; 0: there is none
  bool miniMapShow = false;
  std::map<std::int64_t, Ref<Node>> miniMemberPos;  // by player
};
