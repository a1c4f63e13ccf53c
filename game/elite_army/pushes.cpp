/*
 * Takes the elite armies' login push into the feature's data: UpdateEliteArmys gets the armies
 * first, then the garrison is replaced whole. Messages with a nonzero state are ignored.
 */
#include "game/common/push_rows.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/elite_messages.h"

namespace {

void Take(const EliteLoginPush& push) {
  UpdateEliteArmys(push.elites);
  gEliteArmyData.eliteGarrison = push.eliteGarrison;
}

}  // namespace

void EliteArmyPushHandler(int type, int, std::string_view data, int state) {
  if (state == 0) ReadPush(type, data, {On<EliteLoginPush>(Take)});
}
