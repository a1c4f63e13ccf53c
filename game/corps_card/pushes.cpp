#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/push_rows.h"
#include "game/corps/data_corps.h"
#include "game/corps_card/corps_card_messages.h"
#include "game/corps_card/data_corps_card.h"

namespace {

// Both numbers only grow during a war.
bool IsInNewWar(const CorpsCardAllianceRecord& held, const CorpsCardAllianceRecord& now) {
  return held.simple.alliId == now.simple.alliId && (now.score < held.score || now.defeated < held.defeated);
}

void Take(const CorpsCardBoardPush& push) {
  for (const CorpsCardAllianceRecord& alliance : push.alliance) {
    const std::int64_t id = alliance.simple.alliId;
    CorpsCardAllianceRecord& held = id == gCorpsData.corpsId ? gCorpsCard.mineAlliance : gCorpsCard.otherAlliance;
    const auto isItsCity = [id](const auto& point) { return point->player && point->player->alliId == id; };
    // It may have fewer cities than in the last one.
    if (IsInNewWar(held, alliance) && std::ranges::any_of(push.player, isItsCity)) gCorpsCard.allPlayer.erase(id);
    held = alliance;
  }
  for (const auto& point : push.player) {
    if (point->player) gCorpsCard.allPlayer[point->player->alliId][point->pointId] = point;
  }
  PostEvent(EVENT_TYPE::e_event_type_corps_card_update_map);
}

}  // namespace

void CorpsCardPushHandler(int type, int, std::string_view data, int) {
  ReadPush(type, data, {On<CorpsCardBoardPush>(Take), On<CorpsCardStatePush>([] {
                          PostEvent(EVENT_TYPE::e_event_type_corps_card_update_state);
                        })});
}
