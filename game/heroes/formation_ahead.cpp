#include "game/heroes/formation_ahead.h"

#include <utility>

namespace {

std::int64_t At(const std::map<std::int64_t, std::int64_t>& heroes, std::int64_t camp) {
  const auto found = heroes.find(camp);
  return found == heroes.end() ? 0 : found->second;
}

}  // namespace

std::function<void()> ShowFormationAhead(std::map<std::int64_t, std::int64_t>& shown,
                                         const std::map<std::int64_t, std::int64_t>& heroes) {
  return [&shown, heroes, before = std::exchange(shown, heroes)] {
    auto camps = before;
    camps.insert(heroes.begin(), heroes.end());
    for (const auto& [camp, hero] : camps) {
      const std::int64_t old = At(before, camp);
      if (old == At(heroes, camp) || At(shown, camp) != At(heroes, camp)) continue;
      if (old == 0) {
        shown.erase(camp);
      } else {
        shown[camp] = old;
      }
    }
  };
}
