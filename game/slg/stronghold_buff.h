// What a stronghold on the capital's map brings the alliance that holds it.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

struct StrongholdBuff {
  std::string buffId;
  double amount = 0;
  bool isPercent = false;

  std::string GetName() const;
  std::string GetAmount() const;  // "+5%"
};
// Of a row of ct_slg_map_building; nothing for those that bring none.
std::optional<StrongholdBuff> GetStrongholdBuff(std::int64_t cfgId);
