// Window 717 recommends an alliance to a player without one.
#pragma once

#include "host/ref.h"

struct AllianceRecord;

struct CorpsRecommendParam {
  static constexpr int kWindow = 717;
  Ref<AllianceRecord> alliance;
};
