// Shortening the work in the city: building and upgrading, training, research. The server says by how much, and the
// callback runs once the host has been updated. It doesn't run for a refused request.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "game/items/items.h"

struct TRBBuilding;

namespace SPEEDUP_OPT_TYPE {
inline constexpr int ITEMS = 11;
inline constexpr int ADVERT = 12;
}  // namespace SPEEDUP_OPT_TYPE

double GetBuildingJobSeconds(const TRBBuilding& building);  // what building or upgrading it takes as a whole

// Items, which the caller books, shorten all three kinds of work; adverts only shorten building and upgrading.
void RequestBuildingSpeedup(std::int64_t buildingId, int optType, std::vector<ItemRecord> items,
                            std::function<void()> callback = {});
void RequestAdvertSpeedup(std::int64_t buildingId, std::function<void()> callback);
void RequestTrainingSpeedup(std::int64_t buildingId, std::int64_t buildingModelId, std::vector<ItemRecord> items,
                            std::function<void()> callback = {});
void RequestResearchSpeedup(std::int64_t buildingId, std::int64_t researchModelId, std::vector<ItemRecord> items,
                            std::function<void()> callback = {});
