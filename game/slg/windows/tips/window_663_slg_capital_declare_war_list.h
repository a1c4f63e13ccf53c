// Window 663 lists who has declared war on a building of the capital's map, beside the button that opens it.
#pragma once

#include <vector>

#include "game/slg/slg_records.h"
#include "host/ui/geometry.h"

struct CapitalDeclareWarListParam {
  static constexpr int kWindow = 663;
  std::vector<DeclarationRecord> declareWarList;
  Point worldPos;  // of the button
};
