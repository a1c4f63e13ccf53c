// The commanders of the sample player, as the server knows them. Heroes and commanders ask under the same names: what
// answers the heroes hands on what is meant for these.
#pragma once

#include <cstdint>
#include <vector>

#include "game/items/items.h"
#include "game/player/commanders.h"

// They give nothing when there is no such commander or the bag lacks the items.
Ref<CommanderRecord> RaiseSampleCommander(std::int64_t heroId, const std::vector<ItemRecord>& items);
Ref<CommanderRecord> RecruitSampleCommander(std::int64_t heroId);
Ref<CommanderRecord> PromoteSampleCommander(std::int64_t heroId);  // to his next stage
void StoreSampleGarrison(const CommanderGarrisonInfo& garrisonInfo);
