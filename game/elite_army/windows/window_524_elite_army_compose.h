// Windows 524 to 526 are about the elite armies' components: what was composed, a slot's levels, and the choice of
// items for its research.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

struct EliteComposeResultParam {
  static constexpr int kWindow = 524;
  std::map<std::int64_t, std::int64_t> costItems, gainedItems;  // by item
};

struct EliteComponentPreviewParam {
  static constexpr int kWindow = 525;
  int componentPos = 1;
  int componentLevel = 0;  // that is fitted; 0: none
};

struct ResearchItem {
  std::int64_t itemId = 0, selectNum = 0;
};
struct EliteResearchMaterialsParam {
  static constexpr int kWindow = 526;
  int componentPos = 1;
  std::vector<ResearchItem> oldSelectItems;
  std::function<void(const std::vector<ResearchItem>&)> callback;  // the confirmed choice; may be empty
};
