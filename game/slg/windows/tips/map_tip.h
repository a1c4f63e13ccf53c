// What the tips of the shared maps' objects have in common: a board beside the tapped place. A touch elsewhere closes
// the tip and goes on to the map.
#pragma once

#include <string>

#include "host/ui/window.h"

class MapTip : public WindowBase {
 public:
  bool OnTouchBegan(const Touch& touch) override;
  virtual void OnTouchedOutside() {}  // and closed by it

 protected:
  // The board takes touches once it has opened, on this share of its size from its lower left corner.
  void InitTip(const std::string& file, double touchShare = 1);
  void PlaceBoard(const Point& worldPos, bool isHeldOnScreen = true);
  // The map's description of a building in an area that scrolls.
  static void ShowBuildingText(const Ref<Node>& area, const std::string& file, const std::string& label,
                               std::int64_t cfgId);
};
