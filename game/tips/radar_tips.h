// What the radar can do at its level, and what the next one brings.
#pragma once

#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;
struct RadarRecord;

struct RadarLevelTipParam {
  Ref<Node> parent;  // nothing opens without one
  Point offsetPos;
};
void RadarOpenLevelInfo(const RadarLevelTipParam& param, const RadarRecord& radar);
