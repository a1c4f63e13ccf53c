// Window 638 searches the map for monsters and resources, and 639 chooses the level of one kind.
#pragma once

#include <optional>

#include "game/slg/enums.h"
#include "host/ui/geometry.h"

// The resource code of a kind that is gathered.
constexpr int GetSearchedResource(int searchType) { return searchType - SLGSearchType::Gold + 1; }

struct SLGSearchParam {
  static constexpr int kWindow = 638;
  std::optional<int> searchType;  // of SLGSearchType
};

struct SLGSearchDetailParam {
  static constexpr int kWindow = 639;
  int searchType = SLGSearchType::AssembleMonster;
  Point pos;  // of the kind's button, on the screen
};
