// The rewards for ranks in an activity. Each kind of activity has its own table for that.
#pragma once

#include <cstdint>

#include "game/activity/config/config_activity_model.h"

// The rewards of one ranking: range 1 is the player's server, 2 all servers. None for kinds without such a ranking.
ConfigRows GetActCommonRankReward(std::int64_t activityId, std::int64_t rankRange);
// The same for activities that rank players (type 1) and alliances (type 2). The war for the capital has only one
// ranking, whatever is requested.
ConfigRows GetActCommonRankReward2(std::int64_t activityId, std::int64_t rankRange, std::int64_t rankType);

// The reward of a rank, or nothing. The first two look for the band of ranks that holds it, the third for a row of just
// this rank.
Ref<ConfigRow> GetActRankCfg(std::int64_t activityId, std::int64_t rankRange, std::int64_t rank);
Ref<ConfigRow> GetActRankCfg2(std::int64_t activityId, std::int64_t rankRange, std::int64_t rankType,
                              std::int64_t rank);
Ref<ConfigRow> GetActRankCfg3(std::int64_t activityId, std::int64_t rankRange, std::int64_t rankType,
                              std::int64_t rank);
