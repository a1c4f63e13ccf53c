// What the tips of the shared maps' objects have in common: a board beside the tapped place. A touch elsewhere closes
// the tip and goes on to the map.
#pragma once

#include <string>

#include "host/ui/window.h"

class MapTip : public WindowBase {
 public:
  bool OnTouchBegan(const Touch& touch) override;
  virtual void OnTouchedOutside() {}  // after that touch has closed the tip

 protected:
  // Once the board has opened, it takes touches. touchShare: on which part of its width and height, from its lower left
  // corner.
  void InitTip(const std::string& file, double touchShare = 1);
  void PlaceBoard(const Point& worldPos, bool isHeldOnScreen = true);
  // The animation selects what shows. With isReturn, a tip that is redrawn shows its end at once.
  void Play(const std::string& animation, bool isReturn);
  // The map's description of a building in an area that scrolls.
  static void ShowBuildingText(const Ref<Node>& area, const std::string& file, std::int64_t cfgId);

 private:
  void UpdateClickBoundBox();

  double touchShare_ = 1;
};
