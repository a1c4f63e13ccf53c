/*
 * Gives the linker a weak RankPushHandler, which yields to the normal one in pushes.cpp.
 */
#include "game/common/unbuilt.h"

#include "game/rank/data_rank.h"

[[gnu::weak]] void RankPushHandler(int type, int msgId, std::string_view data, int state) {
  NotBuilt("RankPushHandler");
}
