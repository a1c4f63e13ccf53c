// What depends on a unit's kind wherever it is asked for. Looks and tips stand where they are shown.
#pragma once

#include <cstdint>

#include "game/slg/slg_records.h"
#include "host/ref.h"

class ConfigRow;

struct SLGUnitKind {
  std::int64_t cfgId = 0;
  Ref<ConfigRow> (*findCfg)(std::int64_t cfgId) = nullptr;  // null: config doesn't describe it
  Ref<SLGMonster> monster;                                  // if it is one

  Ref<ConfigRow> FindCfg() const { return findCfg ? findCfg(cfgId) : nullptr; }
};
SLGUnitKind GetSLGUnitKind(const SLGUnitKinds& unit);  // the goal of a radar task is what stands there

Ref<SLGMonster> GetRallyBoss(const SLGUnitKinds& unit);  // a monster that only rallies fight; empty for all else
