// The tip of the bonus that an alliance earns in the legion war with the points it holds.
#pragma once

#include "host/geometry.h"
#include "host/ref.h"

class Node;

struct BenefitsTipParam {
  Ref<Node> parent;  // nothing opens without one
  Point offsetPos;
};
void ShowBenefitsTips(const BenefitsTipParam& param);
