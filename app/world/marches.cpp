// Marches on the sample maps that the player calls back or speeds up.
#include <algorithm>
#include <cmath>

#include "app/world.h"
#include "app/world/items.h"
#include "app/world/maps.h"
#include "game/common/stringutils.h"
#include "game/player/config_models.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

constexpr int kDiamonds = 11;
constexpr std::int64_t kRecallItem = 180140007;

bool Pay(LocalServer& server, std::int64_t itemId, bool useDiamond) {
  if (!useDiamond) return TakeSampleItems({{itemId, 1}});
  return TakeSampleResource(server, kDiamonds, GetItemById(itemId)->doubleValue("item_price"));
}

// How far it has come.
double GetCovered(const SLGMarchData& march) {
  const SLGWalking& walking = *march.walking;
  const double seconds = static_cast<double>(host::clocks.serverTime - walking.timing.startTime) / 1000;
  return std::min(walking.passed + walking.speed * seconds, GetSampleMarchWay(march));
}

void Send(LocalServer& server, SLGMarchData march) {
  GetSampleMap().PutMarch(march);
  march.mapId = GetSampleMap().GetId();
  server.Push(SLGMarchesPush{.march = {MakeRef<SLGMarchData>(std::move(march))}});
}

const SampleWorldPart kMarches([](LocalServer& server) {
  server.On<SLGRetreatRequest>([&server](const SLGRetreatRequest& request) {
    const auto held = GetSampleMap().FindMarch(request.marchId);
    if (!held || !held->walking || held->state != SLGTroopState::marching) return EmptyReply();
    if (!TakeSampleItems({{kRecallItem, 1}})) {
      TakeSampleResource(server, kDiamonds, GetItemById(kRecallItem)->doubleValue("item_price"));
    }
    SLGMarchData march = *held;
    const double left = GetCovered(march);
    march.state = SLGTroopState::backing;
    std::ranges::reverse(march.line);
    march.walking->passed = GetSampleMarchWay(march) - left;
    march.walking->timing = {host::clocks.serverTime,
                             std::max<std::int64_t>(1, std::llround(left / march.walking->speed))};
    Send(server, std::move(march));
    return EmptyReply();
  });
  server.On<SLGSpeedRequest>([&server](const SLGSpeedRequest& request) {
    const auto held = GetSampleMap().FindMarch(request.marchId);
    const auto item = GetItemById(request.itemId);
    if (!held || !held->walking || !item || !Pay(server, request.itemId, request.useDiamond)) return SLGSpeedReply{};
    SLGMarchData march = *held;
    const double covered = GetCovered(march), left = GetSampleMarchWay(march) - covered;
    const double seconds = left / march.walking->speed * (1 - item->doubleValue("item_para1") / 100);
    march.walking->passed = covered;
    march.walking->timing = {host::clocks.serverTime, std::max<std::int64_t>(1, std::llround(seconds))};
    march.walking->speed = left / static_cast<double>(march.walking->timing.duration);
    Send(server, std::move(march));
    return SLGSpeedReply{.success = true};
  });
});

}  // namespace
