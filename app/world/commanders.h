// The commanders of the sample player, as the server knows them. Heroes and commanders use requests of the same names:
// the handlers for heroes pass on those that are meant for commanders.
#pragma once

#include <cstdint>
#include <vector>

#include "game/commanders/commanders.h"
#include "game/items/items.h"

// When there is no such commander, or the items aren't in the bag, the first refuses, and the others return nothing.
Ref<CommanderRecord> RaiseSampleCommander(std::int64_t heroId, const std::vector<ItemRecord>& items);
Ref<CommanderRecord> RecruitSampleCommander(std::int64_t heroId);
Ref<CommanderRecord> PromoteSampleCommander(std::int64_t heroId);  // to his next stage
void StoreSampleGarrison(const CommanderGarrisonInfo& garrisonInfo);
