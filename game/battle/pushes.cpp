/*
 * Ignores a push whose state isn't 0, applies a DefenceWarPush to the defence war, and then passes
 * type and data on to the season's handler.
 */
#include "game/battle/battle_messages.h"
#include "game/battle/data_battle.h"
#include "game/battle/defence_war.h"
#include "game/common/push_rows.h"
#include "game/season/data_season.h"

void BattlePushHandler(int type, int, std::string_view data, int state) {
  if (state != 0) return;
  ReadPush(type, data, {On<DefenceWarPush>([](const DefenceWarPush& push) { UpdateDefenceWar(push); })});
  SeasonPushHandler(type, data);
}
