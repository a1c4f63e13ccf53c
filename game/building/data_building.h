// Heroes that guard buildings, and how a building looks in a window. The building records are the host's.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "host/ref.h"

class Node;
struct TRBBuilding;

void ClearBuildingData();
void BuildingPushHandler(int type, int msgId, std::string_view data, int state);

// Dresses a node as the building of that model, nation and level. The army group takes its shape from the building's
// record unless one is given, so it needs the record.
void ChangeBuildingAnim(const Ref<Node>& buildAnim, std::int64_t modelId, const TRBBuilding* buildingData,
                        int playerNation, int buildingLevel, std::optional<int> armyGroupShape = {});
