/*
 * Hands the callback to NotBuilt unless a strong definition is linked.
 */
#include "game/common/unbuilt.h"

#include "game/air_command/data_air_command.h"

[[gnu::weak]] void RequestAirCommandInfo(std::function<void()> callback) {
  NotBuilt("RequestAirCommandInfo", callback);
}
