/*
 * Weak fallbacks: a strong definition of the same name wins at link time, otherwise NotBuilt is
 * called.
 */
#include "game/common/unbuilt.h"

#include "game/arena/data_hero_arena.h"

[[gnu::weak]] void HeroArenaPushHandler(int type, int msgId, std::string_view data, int state) {
  NotBuilt("HeroArenaPushHandler");
}
[[gnu::weak]] void RequestOpenHeroArenaWindow(std::function<void()> callback) {
  NotBuilt("RequestOpenHeroArenaWindow", callback);
}
