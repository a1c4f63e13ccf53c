// Window 351 presents a piece that was just made or forged, and closes by itself.
#pragma once

#include "host/ref.h"

struct HeroEquipRecord;

struct EquipGetParam {
  static constexpr int kWindow = 351;
  Ref<HeroEquipRecord> equip;
  Ref<HeroEquipRecord> oldEquipData;  // before it was forged; empty for a new piece
  bool isForge = false;
};
