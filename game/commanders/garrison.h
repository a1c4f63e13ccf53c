// Where commanders are garrisoned: the slots of the commander garrison, what opens them, and the red points that ask
// for a commander who stands idle.
//
// A slot is a row of ct_commander_garrison. It takes commanders of its own type only: 1 attack, 2 defence, 3
// production. Who is in which slot is part of the player's data (game/commanders/commanders.h). Nothing is stored here:
// all answers are computed anew.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "host/ref.h"

class ConfigRow;

inline constexpr int kGarrisonTypes = 3;

// Whether the Commander Center has reached the level that opens the garrison.
bool IsUnlockGarrison();

struct GarrisonSlotState {
  bool isUnlocked = false;
  std::string condition;  // also of a slot that is open
};
GarrisonSlotState IsGarrisonUnlock(const ConfigRow& slot);
const std::vector<Ref<ConfigRow>>& GetGarrisonSlots(int type);

int GetCanGarrisonIdxNum(int type);  // free and open slots

// ---- Red points ----

bool IsShowCommonderGarrisonRedPoint(std::optional<std::int64_t> heroId);  // he stands idle while a slot is free
int GetGarrisonTypeRedPointNum(int type);                                  // how many more could be garrisoned
bool IsShowGarrisonRedPoint();
void UpdateGarrisonRedPointToBuildingMain();  // tells the host whether a bubble hangs over the headquarters
