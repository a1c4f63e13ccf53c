// What the tips of buildings that alliances can hold have in common: they follow the map's news, and offer the player
// the same actions.
#pragma once

#include <string>
#include <string_view>

#include "game/slg/map_tips.h"
#include "game/slg/windows/tips/map_tip.h"

class BuildingTip : public MapTip {
 protected:
  // Sets the unit that the tip is for. Without a unit, returns false and closes the tip.
  bool TakeUnit(const SLGMapTipParam& opened);
  // Takes the unit's newest record from the map's news; false when they don't contain it.
  bool TakeNews(const Event& event);

  void ShowFirstReward(const std::string& reward, const char* heading);  // for the first alliance to take the building
  void ShowMarkButton();

  void March(std::string_view attackType);  // closes the tip once the troop list is open
  void Recall();                            // asks first
  void ToggleMark();
  void OpenGarrison();
  void Share();

  std::string viewType;  // of SLGMapTipType
  SLGMapTipData data;
};
