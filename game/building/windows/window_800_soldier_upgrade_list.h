// Window 800, the research institute: its troops and the soldiers' equipment.
#pragma once

#include <cstdint>
#include <optional>

struct SoldierUpgradeListParam {
  static constexpr int kWindow = 800;
  std::int64_t buildId = 0;  // the institute
  std::optional<int> tabIndex;
  std::optional<int> equipPos;           // equipment position 1 to 6
  std::optional<std::int64_t> sliderId;  // the troop that a task leads to
};
