// The sample player's equipment.
#pragma once

#include <cstdint>
#include <vector>

#include "host/ref.h"

struct ChiefEquipRecord;
struct HeroEquipRecord;

std::vector<Ref<HeroEquipRecord>> ListSampleEquips();
void FreeSampleEquips(std::int64_t heroId);  // their wearer has gone
std::vector<Ref<ChiefEquipRecord>> ListSampleChiefEquips();
