// The legion war: two alliances fight over a map of points, in a weekly cycle of seven stages.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string_view>
#include <vector>

#include "host/net/codec.h"
#include "host/ref.h"

struct TaskRecord;

// What the HUD reminds of at the start of a stage. Only its window reads it.
struct CorpsBattleReminder {
  UnknownFields unknown;
};

// The player's own part in the war.
struct CorpsBattlePlayerRecord {
  std::int64_t playerId = 0;
  int pointId = 0;                       // the point that the player holds
  std::optional<std::int64_t> actValue;  // action points
  std::int64_t actBought = 0;            // of them, bought in this stage
  std::int64_t actRecoverAt = 0;         // server time in seconds since which the next one recovers; 0: none does
  double defendValue = 0;
};

struct CorpsBattleData {
  int stage = 1;  // 1 truce, 2 enrolment, 3 matching, 4 preparation, 5 and 6 battle, 7 settlement
  bool isCombatant = false;
  int occupyPointNum = 0;          // points that the alliance held in the preparation
  CorpsBattlePlayerRecord player;  // without an ID until the player enters the map

  std::map<std::int64_t, std::int64_t> attackList;  // hero by camp building; 0: nobody

  bool isHasReadyStageReminder = false;
  std::optional<CorpsBattleReminder> fightStageReminderData, matchEndReminderData;
};
extern CorpsBattleData gCorpsBattleData;

void ClearCorpsBattleData();
void CorpsBattlePushHandler(int type, int msgId, std::string_view data, int state);

void RequestCorpsBattleData(std::function<void()> callback = {});
// Stores the war's tasks, beside the held ones or in their place.
void UpdateCorpsBattleTask(const std::vector<Ref<TaskRecord>>& tasks, bool isClear = false);

// True from the preparation to the end of the battle, for a player who takes part.
bool CheckIsCorpsBattleing();
// The level of the bonus for the points that the alliance held; 0 outside the war.
int GetBenefitsLevel();
