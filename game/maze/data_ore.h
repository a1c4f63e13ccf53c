// The mine war: every player holds at most one mine, and may lose it to another one.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string_view>

// What was taken from the player's mine.
struct MinePlunderedRecord {
  int mineType = 0;
  std::int64_t loseNum = 0;
};

struct OreData {
  std::map<std::int64_t, std::int64_t> attackList;  // hero by camp building; 0: nobody

  // What the HUD reminds of, once.
  std::optional<MinePlunderedRecord> beAttackedReminder;
  bool isHasDoubleReminder = false;
};
extern OreData gOreData;

void ClearOreData();
void OrePushHandler(int type, int msgId, std::string_view data, int state);

// The war's state, its tasks and the formations.
void RequestOreMainData(std::function<void()> callback = {});
// Opens the war, or one kind of mine. The callback runs when its window is open.
void OpenOreMainWindow(std::function<void()> callback = {}, int oreType = 0, int seniorPage = 1);
