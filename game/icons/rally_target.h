// The target of a rally.
#pragma once

#include "host/ref.h"

class Node;
struct SLGMilitaryData;

// Paints the picture into the head and writes the name.
void UpdateMilitaryTargetHead(const Ref<Node>& head, const Ref<Node>& nameLabel, const SLGMilitaryData& military);
