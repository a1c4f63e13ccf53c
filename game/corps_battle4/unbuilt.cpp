/*
 * Supplies a weak push handler that a strong definition replaces at link time.
 */
#include "game/common/unbuilt.h"

#include "game/corps_battle4/data_corps_battle4.h"

[[gnu::weak]] void CorpsBattle4PushHandler(int type, int msgId, std::string_view data, int state) {
  NotBuilt("CorpsBattle4PushHandler");
}
