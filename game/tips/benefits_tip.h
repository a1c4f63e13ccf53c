// The tip of the bonus that an alliance gets in the legion war for the points it holds.
#pragma once

#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;

struct BenefitsTipParam {
  Ref<Node> parent;  // nothing opens without one
  Point offsetPos;
};
void ShowBenefitsTips(const BenefitsTipParam& param);
