#include "game/player/data_player.h"

#include "game/corps/data_corps.h"

PlayerData gPlayerData;

void ClearPlayerCache() {
  static_cast<PlayerCache&>(gPlayerData) = {};
  CorpsPushTime();
}

void ForgetOtherAccount(std::int64_t newPlayerId) {
  const bool isOther = gPlayerData.lastPlayerId.value_or(newPlayerId) != newPlayerId;
  gPlayerData.lastPlayerId = newPlayerId;
  if (!isOther) return;
  gPlayerData.customerChatMsg.clear();
  gPlayerData.garrisonList.clear();
  gPlayerData.garrisonListCache.clear();
  gPlayerData.campDataList.clear();
}

bool FunctionIsHasReminder(int reminderType) { return gPlayerData.functionReminderMap.contains(reminderType); }
void SetFunctionHasReminder(int reminderType) { gPlayerData.functionReminderMap[reminderType] = true; }
