#include "app/world/troops.h"

#include <map>

#include "app/world.h"
#include "app/world/items.h"
#include "game/common/stringutils.h"
#include "game/slg/enums.h"
#include "game/slg/heal_cost.h"
#include "game/slg/slg_requests.h"
#include "host/clock.h"

namespace {

SLGTroopData first;
std::map<int, SLGTroopData> others;  // that the player has set up

const SampleWorldPart kTroops([](LocalServer& server) {
  constexpr std::int64_t kMarshalOrlov = 3007;
  const SLGTreatingHero wound{.bid = 1, .startAt = host::clocks.serverTime, .duration = 3000, .remain = 0.4};
  first = {.troopId = 1,
           .state = std::string(SLGTroopState::idling),
           .form = SLGTroopForm{.heroOrElite = {{1, {kMarshalOrlov, true}}}},
           .treating = SLGTreating{{{1, wound}}}};
  others.clear();
  server.On<SLGCreateTeamRequest>([](const SLGCreateTeamRequest& request) {
    SLGTroopData troop = request.troopId == first.troopId ? first : others[request.troopId];
    troop.troopId = request.troopId;
    if (troop.state.empty()) troop.state = SLGTroopState::idling;
    troop.form = request.form;
    if (!request.dry) (request.troopId == first.troopId ? first : others[request.troopId]) = troop;
    return SLGTroopReply{MakeRef<SLGTroopData>(troop)};
  });
  // Heals whom it has been paid for.
  server.On<SLGTreatmentRequest>([&server](const SLGTreatmentRequest& request) {
    constexpr int kDiamonds = 11;
    const bool isPaid = request.diamond ? TakeSampleResource(server, kDiamonds, static_cast<double>(request.count))
                                        : TakeSampleItems({{kMedicalKit, request.count}});
    if (isPaid) first.treating.reset();
    return SLGTroopReply{MakeRef<SLGTroopData>(first)};
  });
});

}  // namespace

std::vector<Ref<SLGTroopData>> ListSampleTroops() {
  std::vector<Ref<SLGTroopData>> troops{MakeRef<SLGTroopData>(first)};
  for (const auto& [id, troop] : others) {
    if (troop.form) troops.push_back(MakeRef<SLGTroopData>(troop));
  }
  return troops;
}
