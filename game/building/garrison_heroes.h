// Which heroes can guard a building, and what they add: for the windows that place heroes.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "host/ref.h"

struct HeroRecord;
struct TRBBuilding;

struct GarrisonCandidate {
  Ref<HeroRecord> hero;
  int quality = 0;
  double bonus = 0;  // to hit points, in percent
  std::int64_t fight = 0;
};
// The player's heroes with at least six stars and quality A. Those who add most to buildings of the model come first.
std::vector<GarrisonCandidate> GetGarrisonCandidates(std::int64_t modelId);

std::int64_t GetGarrisonOpenLevel(std::int64_t modelId);  // the building's level from which it takes a hero; 0: never
Ref<HeroRecord> GetGarrisonHero(const TRBBuilding& building);  // empty without one

std::string GetGarrisonBonusText(double percent);  // "+12.50%"
// The same for a building's hero: kHitPointBonus or kDamageBonus.
std::string GetGarrisonBonusText(const TRBBuilding& building, int attrIdx);

std::string GetBuildingGroupName(std::int64_t modelId);  // by the player's nation
