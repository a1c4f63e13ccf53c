/*
 * Reads the war's pushes and hands each to the Take for its type, which passes the changes to the
 * store's update functions. A new stage is only announced by an event, not stored. Pushes with a
 * state other than 0 are dropped.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/push_rows.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/corps_battle/data_corps_battle.h"

namespace {

void Take(const CorpsBattleFieldPush& push) {
  // Marches go first, because UpdatePlayerList checks for the player's march before it moves his
  // troop.
  if (push.march) UpdatePlayerMarchData(*push.march);
  if (push.marchDeleted) DeletePlayerMarchData(*push.marchDeleted);
  UpdateAllianceList(push.alliance);
  UpdatePlayerList(push.player);
  UpdatePointList(push.point);
}

void Take(const CorpsBattleMarksPush& push) {
  UpdatePointFlag(push.updated);
  DeletePointFlag(push.removed);
}

void Take(const CorpsBattleNewStagePush& push) {
  if (push.stage > 0) {
    PostEvent(EVENT_TYPE::e_event_type_corps_battle_stage_refresh, CorpsBattleStageEvent{push.stage});
  }
}

}  // namespace

void CorpsBattlePushHandler(int type, int, std::string_view data, int state) {
  if (state != 0) return;
  ReadPush(type, data,
           {On<CorpsBattleFieldPush>(Take), On<CorpsBattleMarksPush>(Take), On<CorpsBattleNewStagePush>(Take)});
}
