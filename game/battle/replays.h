// Finished battles: watching them again, and the comments that players leave on them.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

struct ReplayOptions {
  int returnEvent = 0;                         // with which it returns to the city, unless it began on a war's map
  std::function<void(bool started)> callback;  // always called; only close open windows if it started
  bool skipCheck = false;                      // plays what another version of the engine has recorded, too
};

// Changes to the replay. This also leaves a shared map; don't leave the map separately before, because that would
// discard the replay.
void RequestBattleReplayByID(std::int64_t battleId, ReplayOptions options = {});
void LeaveReplay();  // at its end, or before
// The address of the replay's file; empty without one.
void RequestBattleReplayByID2(std::int64_t battleId, std::function<void(const std::string& url)> callback);

// ---- Comments on reports; pvpType: of BattlePvpType ----

void RequestBattleLeaveMessage(int pvpType, std::int64_t reportId, const std::string& content,
                               std::function<void()> callback = {});
void RequestReadBattleLeaveMessage(int pvpType, std::int64_t reportId);
void RequestReportBattleLeaveMessage(int pvpType, std::int64_t reportId);

// ---- Given by the game's interfaces; nothing here calls them yet ----

void RequestPlayerBattleHistory(std::function<void()> callback = {});
void RequestSubmitBattleIssue(std::int64_t battleId, const std::string& reason, std::function<void()> callback = {});
