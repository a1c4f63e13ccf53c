/*
 * Applies the table war's pushes to gCorpsCard and tells the windows by event. A board push
 * replaces alliance and point records, while a state push only posts its event.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/push_rows.h"
#include "game/corps/data_corps.h"
#include "game/corps_card/corps_card_messages.h"
#include "game/corps_card/data_corps_card.h"

namespace {

void Take(const CorpsCardBoardPush& push) {
  for (const CorpsCardAllianceRecord& alliance : push.alliance) {
    const bool isMine = alliance.simple.alliId == gCorpsData.corpsId;
    (isMine ? gCorpsCard.mineAlliance : gCorpsCard.otherAlliance) = alliance;
  }
  for (const auto& point : push.player) {
    // Points are filed by the holder's alliance, then by pointId, so one without a player has no
    // place here and is passed over.
    if (point->player) gCorpsCard.allPlayer[point->player->alliId][point->pointId] = point;
  }
  // Posted last, so listeners that redraw find the new records.
  PostEvent(EVENT_TYPE::e_event_type_corps_card_update_map);
}

}  // namespace

void CorpsCardPushHandler(int type, int, std::string_view data, int) {
  ReadPush(type, data, {On<CorpsCardBoardPush>(Take), On<CorpsCardStatePush>([] {
                          PostEvent(EVENT_TYPE::e_event_type_corps_card_update_state);
                        })});
}
