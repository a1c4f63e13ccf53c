// Window 662 declares war on a building of the capital's map. Whoever opens it has seen that the alliance may.
#pragma once

#include "host/ref.h"

struct SLGUnitData;

struct CapitalDeclareWarParam {
  static constexpr int kWindow = 662;
  Ref<SLGUnitData> unit;
};
