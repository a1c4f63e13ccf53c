// Window 638 searches the map for monsters and resources, and 639 chooses the level of one kind.
#pragma once

#include <optional>

#include "host/ui/geometry.h"

struct SLGSearchParam {
  std::optional<int> searchType;  // of SLGSearchType
};

struct SLGSearchDetailParam {
  int searchType = 0;
  Point pos;  // of the kind's button, on the screen
};
