// What the player orders on the shared maps besides his marches: who may join his rallies, and bosses to fight.
#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/maps.h"
#include "game/slg/enums.h"
#include "game/slg/slg_requests.h"
#include "host/clock.h"

namespace {

// By the request's type, so a later request for the same type replaces the earlier rule.
std::map<int, SLGAssemblePower> rallyRules;
// Counts over all maps together and starts again at 0 with the world part.
std::int64_t called = 0;  // bosses

void CallBoss(const SLGPlaceBossRequest& request) {
  constexpr std::int64_t kFirstCalled = 95'000;
  const SampleMap& map = GetSampleMap();
  SLGUnitData unit;
  // Called bosses get ids far above those the Settler counts up from 1, so the two don't meet: the
  // first one on map 2 is 200000 + 95000 + 1 = 295001. The map's range has room for 4,999 of them.
  unit.id = map.GetId() * 100'000 + kFirstCalled + ++called;
  unit.mapId = map.GetId();
  unit.type = SLGObjectType::placementBoss;
  unit.point = request.point;
  // The boss belongs to the player, whose id must be known by now, and stays for a day from the
  // current server time.
  unit.placementBoss = MakeRef(SLGMonster{
      .cfgId = request.cfgId,
      .pid = *server.player.id,
      .alliId = GetSampleAllianceId(),
      .power = 150'000,
      .lifetime = ServerTiming{host::clocks.serverTime, 86'400}});
  SetSampleUnit(std::move(unit));
}

const SampleWorldPart kMapOrders([] {
  rallyRules.clear();
  called = 0;
  server.On<SLGAssemblePowerRequest>([](const SLGAssemblePowerRequest& request) {
    rallyRules[request.type] = {request.power, request.open};
  });
  server.On<SLGPlaceBossRequest>(CallBoss);
});

}  // namespace

const std::map<int, SLGAssemblePower>& GetSampleRallyRules() { return rallyRules; }
