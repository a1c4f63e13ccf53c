/*
 * Helpers for placing nodes, showing tips and reading values, independent of one another and
 * without state of their own.
 */
#include "game/common/utils.h"

#include <algorithm>

#include "game/common/layout_parts.h"
#include "game/common/stringutils.h"
#include "host/config_table.h"
#include "host/platform.h"

void AdjustNodePos(const Ref<Node>& anchor, const Ref<Node>& follower, double gap) {
  if (!anchor || !follower) return;
  // The face is moved by default. If the anchor lies inside it, that would shift the anchor too,
  // so the loop up the parents switches to the whole follower.
  Ref<Node> moved = GetButtonFace(follower);
  for (Ref<Node> part = anchor; part; part = part->getParent()) {
    if (part == moved) moved = follower;  // they lie in the same part
  }
  Point end{anchor->getPosition().x + anchor->getContentSize().width + gap, anchor->getPosition().y};
  const Ref<Node> from = anchor->getParent(), to = moved->getParent();
  // Positions count within the parent, so different parents need a detour through world space.
  // Only x is applied; y just completes the point.
  if (from && to && from != to) end = to->convertToNodeSpace(from->convertToWorldSpace(end));
  moved->setPositionX(end.x);
}

void ShowInfoTips(const Ref<Node>& node, int infoId, int sheetId) {
  if (sheetId <= 0) return;
  for (const auto& row : TD.getTable("ct_tips").rowsInt("sheet_id", sheetId)) {
    // The first row that matches both numbers is shown, and without a match nothing is.
    if (row->intValue("model_id") != infoId) continue;
    GlobleFunc.AddGameTip(row->intValue("id"), node, 0);
    return;
  }
}

double GetShare(double part, double whole, double ifNoWhole) {
  // 15 of 10 gives 1. A whole of 0 or less gives the fallback, which isn't clamped.
  return whole > 0 ? std::clamp(part / whole, 0.0, 1.0) : ifNoWhole;
}

std::optional<double> FormatThousandToNumber(const std::string& text) {
  std::string digits = text;
  std::erase(digits, ',');
  return ToNumber(digits);
}

bool CheckUpVersion(int version) {
  const std::vector<int> numbers = DataLibrary.getClientVersionNumber();
  // An equal number gives false, as does a version with fewer than two parts.
  return numbers.size() >= 2 && numbers[1] > version;
}

std::string BooleanToString(bool value) { return value ? "是" : "否"; }
