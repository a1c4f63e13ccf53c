// The capital war: alliances declare war on the buildings of the capital's map, and the winner's king gives titles.
#pragma once

struct CapitalData {
  bool hasShowBuildingRemind = false, hasShowCapitalFreeMoveCity = false;  // reminders that were shown since the login
};
extern CapitalData gCapitalData;

void ClearCapitalData();
