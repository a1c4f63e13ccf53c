// Window 642 lists the reinforcements in a city or a building, and 655 those in a building of several servers' maps.
#pragma once

#include "host/ref.h"

struct SLGSupportData;
struct SLGUnitData;

// The owner of the place, which decides who may send whom home.
namespace SLGSupportState {
inline constexpr int building = 1;  // of the player's side
inline constexpr int ownCity = 2;
inline constexpr int allyCity = 3;
inline constexpr int enemyCity = 4;
}  // namespace SLGSupportState

inline constexpr int kSLGSupportWindow = 642, kSLGKVKSupportWindow = 655;

struct SLGSupportParam {
  Ref<SLGSupportData> supportData;
  Ref<SLGUnitData> unit;
  int supportState = SLGSupportState::building;
};
