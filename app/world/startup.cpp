// What the sample server does for developers.
#include "app/world.h"
#include "game/startup/debug_commands.h"

namespace {

const SampleWorldPart kDevelopers([] {
  server.On<GmLevelUpRequest>([](const GmLevelUpRequest&) {
    server.player.level = server.player.level.value_or(1) + 1;
    return GmLevelUpReply{server.player};
  });
});

}  // namespace
