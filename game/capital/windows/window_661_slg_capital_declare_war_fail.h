// Window 661 explains why the alliance can't declare war on a building of the capital's map.
#pragma once

#include <vector>

#include "game/capital/data_capital.h"

struct CapitalDeclareWarFailParam {
  static constexpr int kWindow = 661;
  std::vector<DeclareWarCondition> declareWarCondData;
};
