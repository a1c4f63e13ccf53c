// The target of a rally.
#pragma once

#include "host/ref.h"

class Node;
class ConfigRow;
struct SLGMilitaryData;

// Paints the picture into the head and writes the name.
void UpdateMilitaryTargetHead(const Ref<Node>& head, const Ref<Node>& nameLabel, const SLGMilitaryData& military);

// The row of the building on the map that a rally goes for; empty when it goes for something else.
Ref<ConfigRow> GetTargetBuilding(const SLGMilitaryData& military);
