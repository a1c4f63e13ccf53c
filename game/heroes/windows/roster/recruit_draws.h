// The draws that a pool offers: window 402 has them, and window 404 offers them again.
#pragma once

#include <cstdint>
#include <string>

#include "host/ref.h"

class ConfigRow;
class Node;
struct RecruitPoolRecord;

namespace RecruitType {
inline constexpr int single = 0;
inline constexpr int ten = 1;
inline constexpr int advert = 2;  // one, for a watched advert
}  // namespace RecruitType

inline int CountDraws(int recruitType) { return recruitType == RecruitType::ten ? 10 : 1; }

struct RecruitCost {
  std::int64_t itemId = 0;
  std::int64_t requireNum = 0;
  bool sufficient = false;  // the bag holds enough
};
RecruitCost GetRecruitCost(const ConfigRow& pool, int recruitType);  // pool: a row of ct_hero_recruit
std::string GetRecruitCostText(const RecruitCost& cost);             // rich text

// Whether there is room for that many new heroes. If not, the player is told why.
bool HasRoomForHeroes(int draws);

// The time until a pool's next free draw, and the label that tells it.
class FreeDrawTimer {
 public:
  explicit FreeDrawTimer(Ref<Node> label) : label_(std::move(label)) {}

  void Start(const RecruitPoolRecord& pool);
  bool HasEnded();  // true once, when the time is over; updates the label until then
  // A free draw is available as soon as its time has come, even before the server has counted it.
  bool IsFree(const ConfigRow& pool) const;

 private:
  Ref<Node> label_;
  std::int64_t freeTime_ = 0;  // ms; 0: it doesn't run
};
