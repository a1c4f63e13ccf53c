// The tips about the chief's equipment: a piece, the sets that his pieces form, and the handbooks, which show
// everything available.
#pragma once

#include <optional>

#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;
struct ChiefEquipRecord;

struct ChiefEquipTipParam {
  Ref<Node> parent;                      // the tip stands beside it; nothing opens without one
  Ref<ChiefEquipRecord> chiefEquipData;  // only for ShowChiefEquipTips, which needs it
  int equipIdx = 1;                      // likewise: the position that its buttons lead to
  int idx = 1;                           // ShowChiefEquipResonanceTips: 1 sets of three, any other number sets of six
  bool isSelf = false;                   // likewise: the player's own pieces, or those of the player viewed last
  std::optional<Point> anchorPoint;      // of the tip's background
  Point offsetPos;                       // in the parent
};

void ShowChiefEquipTips(const ChiefEquipTipParam& param);
void ShowChiefEquipResonanceTips(const ChiefEquipTipParam& param);
void ShowChiefEquipHandbookTips(const ChiefEquipTipParam& param);
void ShowChiefEquipGemHandbookTips(const ChiefEquipTipParam& param);
