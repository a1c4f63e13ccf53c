/*
 * Weak definition of CorpsCardPushHandler, which yields to a strong one at linking.
 */
#include "game/common/unbuilt.h"

#include "game/corps_card/data_corps_card.h"

[[gnu::weak]] void CorpsCardPushHandler(int type, int msgId, std::string_view data, int state) {
  NotBuilt("CorpsCardPushHandler");
}
