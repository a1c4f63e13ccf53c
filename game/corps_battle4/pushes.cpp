/*
 * Merges pushes that arrive with state 0 into the store, alliances before the points that refer to
 * them, without resetting what is already there.
 */
#include "game/common/push_rows.h"
#include "game/corps_battle4/corps_battle4_messages.h"
#include "game/corps_battle4/data_corps_battle4.h"

namespace {

void Take(const ScrumWarFieldPush& push) {
  gCorpsBattle4Data.UpdateAllianceData(push.alliance, false);
  gCorpsBattle4Data.UpdatePointData(push.point, false);
  gCorpsBattle4Data.UpdatePlayerData(push.player);
}

void Take(const ScrumWarMarksPush& push) {
  gCorpsBattle4Data.UpdateFlag(push.updated);
  // Removals come second, so a point named in both lists ends without a mark.
  gCorpsBattle4Data.RemoveFlag(push.removed);
}

}  // namespace

void CorpsBattle4PushHandler(int type, int, std::string_view data, int state) {
  if (state == 0) ReadPush(type, data, {On<ScrumWarFieldPush>(Take), On<ScrumWarMarksPush>(Take)});
}
