// What the tips of buildings have in common that alliances take and hold: they follow the map's news, and offer the
// same things to the player.
#pragma once

#include <string>
#include <string_view>

#include "game/slg/map_tips.h"
#include "game/slg/windows/tips/map_tip.h"

class BuildingTip : public MapTip {
 protected:
  // What the tip is opened for; false, and the tip closes, when it is no unit.
  bool TakeUnit(const SLGMapTipParam& opened);
  // Takes the unit's newest record from the map's news; false when they tell nothing of it.
  bool TakeNews(const Event& event);

  // The animation tells what shows; a view that is drawn anew is there at once.
  void Play(const std::string& animation, bool isReturn);
  void ShowFirstReward(const std::string& reward, const char* heading);  // of the first who takes the building
  void ShowMarkButton();

  void March(std::string_view attackType);  // closes the tip once the troop list is open
  void Recall();                            // asks first
  void ToggleMark();
  void OpenGarrison();
  void Share();

  std::string viewType;  // of SLGMapTipType
  SLGMapTipData data;
};
