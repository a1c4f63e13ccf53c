/*
 * Weak fallbacks for two expedition requests: the linker prefers an ordinary definition, otherwise
 * calls reach NotBuilt.
 */
#include "game/common/unbuilt.h"

#include "game/expedition/data_expedition.h"

[[gnu::weak]] void RequestExpeditionData(std::function<void()> callback) {
  NotBuilt("RequestExpeditionData", callback);
}
[[gnu::weak]] void RequestOpenExpedition(std::function<void()> callback) {
  NotBuilt("RequestOpenExpedition", callback);
}
