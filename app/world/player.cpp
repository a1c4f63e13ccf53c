// The sample player.
#include "app/world.h"

namespace {

const SampleWorldPart kPlayer([](LocalServer& server) {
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
  server.player.maxGold = 500'000;
  server.player.maxWood = 500'000;
  server.player.maxOil = 200'000;
  server.player.maxIron = 200'000;
  server.player.unlockedResources = {1, 2, 3, 4};
  if (!isSamplePlayerNew) return;
  server.player.level = 1;
  server.player.gold = server.player.wood = 5'000;
  server.player.oil = server.player.iron = 1'000;
  server.player.diamond = 100;
  server.player.badge = 0;
});

}  // namespace

std::string NameSamplePlayer(std::int64_t id) {
  constexpr std::int64_t kFirst = 2001;
  constexpr const char* kNames[] = {"Ben", "Cleo", "Dana", "Emil", "Fay", "Gus"};
  const std::int64_t place = id - kFirst;
  return place >= 0 && place < std::ssize(kNames) ? kNames[place] : "Commander " + std::to_string(id);
}

std::int64_t GetSamplePower() { return isSamplePlayerNew ? 1'200 : 48'200; }
