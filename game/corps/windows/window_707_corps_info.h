// Window 707 shows one alliance, and lets a player without one join it.
#pragma once

#include "host/ref.h"

struct AllianceRecord;

struct AllianceInfoParam {
  static constexpr int kWindow = 707;
  Ref<AllianceRecord> otherCorpsInfo;
};
