// Window 662 declares war on a building of the capital's map. The opener has checked that the alliance may do so.
#pragma once

#include "host/ref.h"

struct SLGUnitData;

struct CapitalDeclareWarParam {
  static constexpr int kWindow = 662;
  Ref<SLGUnitData> unit;
};
