// Window 707 shows one alliance, and lets a player without one join it.
#pragma once

#include "host/ref.h"

struct AllianceRecord;

struct AllianceInfoParam {
  Ref<AllianceRecord> otherCorpsInfo;
};
