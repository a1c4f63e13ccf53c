// The tip of the bonuses that strongholds on the capital's map give the alliance that holds them.
#pragma once

#include <vector>

#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;
struct CapitalStrongholdRecord;

struct CapitalBuildBuffParam {
  Ref<Node> parent;                                    // nothing opens without one
  std::vector<Ref<CapitalStrongholdRecord>> holdData;  // those that are held
  Point offsetPos{0, 22};
};
void ShowCapitalBuildBuff(const CapitalBuildBuffParam& param);
