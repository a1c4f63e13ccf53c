// Window 1112, the tip beside a point of the table war's board.
#pragma once

#include "game/corps_card/data_corps_card.h"

class Node;

struct CorpsCardTipParam {
  static constexpr int kWindow = 1112;
  Ref<Node> parent;                      // the button that was tapped
  Ref<CorpsCardPointRecord> palyerData;  // the point
  CorpsCardAllianceRecord alliData;      // whose it is
};
