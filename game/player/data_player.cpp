/*
 * Holds the one global player table and resets it in two depths: a login clears only the
 * PlayerCache base, a change of account the rest as well.
 */
#include "game/player/data_player.h"

#include <utility>

#include "game/corps/data_corps.h"
#include "game/guide/guide.h"
#include "game/shop/data_shop.h"

PlayerData gPlayerData;

void ClearPlayerCache() {
  static_cast<PlayerCache&>(gPlayerData) = {};
  CorpsPushTime();
}

void ForgetOtherAccount(std::int64_t newPlayerId) {
  // Before the first login push lastPlayerId is empty, so value_or yields the new ID and nothing
  // is dropped.
  if (gPlayerData.lastPlayerId.value_or(newPlayerId) != newPlayerId) {
    // What has been set since the clear belongs to the new player.
    PlayerData fresh;
    fresh.openCrossRank = gPlayerData.openCrossRank;
    static_cast<PlayerCache&>(fresh) = std::move(static_cast<PlayerCache&>(gPlayerData));
    gPlayerData = std::move(fresh);
    gShopData.adFuncId = gShopData.adGoodId = 0;  // a video that still runs
    gTriggerNextPageIdx.reset();
    gTriggerBuildingId.reset();
  }
  gPlayerData.lastPlayerId = newPlayerId;
}

bool FunctionIsHasReminder(int reminderType) { return gPlayerData.functionReminderMap.contains(reminderType); }
void SetFunctionHasReminder(int reminderType) { gPlayerData.functionReminderMap[reminderType] = true; }
