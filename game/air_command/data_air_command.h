// The air command: an aircraft that is repaired and refuelled part by part, in chapters of five parts.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "host/ref.h"

struct Award;

// Its parts, and the news that every chapter is done. Both take nothing.
inline constexpr int kAirCommandWindow = 450, kAirCommandFinishedWindow = 451;

inline constexpr int kLastAirChapter = 19, kAirParts = 5;  // parts of a chapter

struct AirCommandTask {
  enum State { kNotBuilt = 0, kBuilt = 1, kClaimed = 2 };  // once built, its reward waits
  std::int64_t taskId = 0;
  int state = kNotBuilt;
};

struct AirCommandRecord {
  int chapterId = 0;                  // from 1; 0: not loaded yet
  bool isPass = false;                // every chapter is done
  std::vector<AirCommandTask> tasks;  // of parts 1 to 5; a missing one isn't built
};

extern AirCommandRecord gAirCommandData;

void ClearAirCommandData();

// RequestAirCommandInfo fetches everything. After building a part, the caller books the cost; after claiming, it has to
// fetch again, because only the server moves on to the next chapter.
void RequestAirCommandInfo(std::function<void()> callback = {});
void RequestBuildAirPart(std::int64_t taskId, std::function<void()> callback = {});
using AirAwardCallback = std::function<void(const Ref<Award>& award)>;
void RequestDrawAirPartReward(std::int64_t taskId, AirAwardCallback callback = {});
// Builds and claims what the player can pay for, and books the cost and the rewards.
void RequestAirQuickReward(AirAwardCallback callback = {});

// The look of the building in the city, for the player's own record or a visited player's.
std::string GetAirCommandBuildingAnimFileName(const AirCommandRecord& airCommandData);

// ---- Given by the game's interfaces; nothing here calls them yet ----

bool IsRepairAirCommand();  // all parts of the first chapter are built
