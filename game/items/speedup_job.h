// What the speed-up window shortens, and the items that fit it.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/items/items.h"
#include "host/net/records.h"

class ConfigRow;
struct SpeedupWindowParam;

namespace SPEEDUP_TYPE {
inline constexpr int BUILD = 1;
inline constexpr int UPGRADE = 2;
inline constexpr int TRAIN = 3;
inline constexpr int RESEARCH = 4;
inline constexpr int SYMBIOSIS = 5;  // the cool-down of an empty slot
}  // namespace SPEEDUP_TYPE

struct SpeedupJob {
  int type = 0;                                // of SPEEDUP_TYPE
  TRBBuilding building;                        // where it runs, unless it is a slot's
  TRBTechnology tech;                          // what is researched
  std::int64_t startTime = 0, finishTime = 0;  // ms; the start is finishTime - totalTime, so saved time counts as done
  std::int64_t totalTime = 0;                  // ms, before anything shortened it
  bool IsOfBuilding() const { return type <= SPEEDUP_TYPE::UPGRADE; }
};
// Empty when the building does research and none is running.
std::optional<SpeedupJob> GetSpeedupJob(const SpeedupWindowParam& param);

struct SpeedupItem {
  Ref<ItemRecord> item;  // of the bag
  Ref<ConfigRow> row;
  std::int64_t costItemCount = 0;  // how many the one-key choice spends
};
// The ones in the bag: first those only for this type of work.
std::vector<SpeedupItem> GetSpeedupItems(int type);
// Marks the pieces of one kind that fill the seconds best without exceeding them. When every item is too long, marks
// one of the shortest.
void ChooseSpeedupItems(std::vector<SpeedupItem>& items, int type, std::int64_t seconds);

std::int64_t GetSpeedupSeconds(std::int64_t itemId);  // of one piece; 0 when config doesn't tell
// Limits a count to what one request takes.
std::int64_t LimitSpeedupCount(std::int64_t itemId, std::int64_t count);
