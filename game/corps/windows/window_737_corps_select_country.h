// Window 737 shows the flags of all countries; the player chooses that of his alliance.
#pragma once

#include <cstdint>
#include <functional>

struct AllianceCountryParam {
  static constexpr int kWindow = 737;
  std::int64_t curCountryId = 0;  // row of ct_corps_nation
  std::function<void(std::int64_t countryId)> callback;
};
