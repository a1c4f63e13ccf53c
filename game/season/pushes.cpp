/*
 * Turns the season's two pushes into values and flags in gBattleData, which the opening functions
 * in data_season.cpp take up later.
 */
#include "game/battle/data_battle.h"
#include "game/common/push_rows.h"
#include "game/season/data_season.h"
#include "game/season/season_messages.h"

namespace {

void Take(const PvpAttackedPush& push) {
  gBattleData.pvpAttackedList = push.record;
  if (!push.record.empty()) gBattleData.showPvpAttackedListUI = true;
}

void Take(const PvpTierPush& push) {
  // Needs both IDs, and different ones. A change of season comes before one of tier, so a push
  // with both raises only the season's flag.
  const bool isSeason = push.fromSeasonId && push.toSeasonId && push.fromSeasonId != push.toSeasonId;
  if (isSeason) {
    gBattleData.pvpSeasonResult = true;
    gBattleData.pvpFromSeasonId = *push.fromSeasonId;
    gBattleData.pvpToSeasonId = *push.toSeasonId;
  } else if (push.fromTier.value_or(0) != push.toTier) {
    gBattleData.pvpIsTier = true;
  } else {
    return;
  }
  gBattleData.pvpFromTier = push.fromTier;
  gBattleData.pvpToTier = push.toTier;
}

}  // namespace

void SeasonPushHandler(int type, std::string_view data) {
  ReadPush(type, data, {On<PvpAttackedPush>(Take), On<PvpTierPush>(Take)});
}
