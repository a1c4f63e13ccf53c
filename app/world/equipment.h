// The sample player's equipment.
#pragma once

#include <vector>

#include "host/ref.h"

struct ChiefEquipRecord;
struct HeroEquipRecord;

std::vector<Ref<HeroEquipRecord>> ListSampleEquips();
std::vector<Ref<ChiefEquipRecord>> ListSampleChiefEquips();
