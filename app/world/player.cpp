// The sample player.
#include "app/world.h"
#include "app/world/people.h"
#include "game/startup/debug_commands.h"

// Fills the server's player record with an established player of level 12 and then, if
// isSamplePlayerNew is set, overwrites his level, resources and badges with those of a beginner.
// Name, nation, storage limits and unlocked resources are the same for both.
void BeginSamplePlayer() {
  server.player.id = 1001;
  server.player.name = "Alex";
  server.player.level = 12;
  server.player.nation = 1;
  server.player.gold = 120'000;
  server.player.wood = 80'000;
  server.player.oil = 30'000;
  server.player.iron = 15'000;
  server.player.diamond = 500;
  server.player.badge = 1'250;
  server.player.maxBadge = server.player.badge;
  server.player.maxGold = 500'000;
  server.player.maxWood = 500'000;
  server.player.maxOil = 200'000;
  server.player.maxIron = 200'000;
  server.player.unlockedResources = {1, 2, 3, 4};
  server.On<GmLevelUpRequest>([](const GmLevelUpRequest&) {  // for developers
    // A record without a level counts as level 1, so the first step from there leads to 2.
    server.player.level = server.player.level.value_or(1) + 1;
    return GmLevelUpReply{server.player};
  });
  // This comes after the handler above, so that both kinds of player can use it.
  if (!isSamplePlayerNew) return;
  server.player.level = 1;
  server.player.gold = server.player.wood = 5'000;
  server.player.oil = server.player.iron = 1'000;
  server.player.diamond = 100;
  server.player.badge = server.player.maxBadge = 0;
}
