// Window 629: several things lie under the finger on a shared map, and the player chooses one.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/slg/map_tips.h"

struct SLGClickCandidate {
  std::string objectType;  // of SLGObjectType; empty for what a radar task collects
  // A march, as it was when it was tapped, and the player who has sent it.
  std::int64_t marchId = 0;
  Ref<SLGMarchData> march;
  Ref<PlayerSimpleRecord> playerData;
  SLGMapTipData data;  // of anything else
};

struct SLGSelectTipParam {
  static constexpr int kWindow = 629;
  std::vector<SLGClickCandidate> tipsList;
  Point worldPos;  // of the tapped tile on the screen
};

// Opens the chosen thing. Also called at once when only one lies under the finger.
void OpenSLGClickCandidate(const SLGClickCandidate& candidate, const Point& worldPos);
// Describes a thing on the map, for a tip beside that point of the screen; empty when it has no tip.
std::optional<SLGClickCandidate> DescribeSLGUnit(const Ref<SLGUnitData>& unit, const Point& worldPos);
