// Window 1011 lists the buildings of the capital's map: those that the alliance holds, those that it may take, and the
// one on which it has declared war.
#pragma once

#include "game/activity/activity_requests.h"

struct CapitalWarHoldParam {
  static constexpr int kWindow = 1011;
  std::vector<Ref<CapitalStrongholdRecord>> buildingPoints1, buildingPoints2;  // held, and to be taken
  Ref<CapitalStrongholdRecord> markBuilding;                                   // on which it has declared war
  enum Tab { kHeld = 1, kToBeTaken = 2, kDeclared = 3 };
  int tabIndex = kHeld;
};
