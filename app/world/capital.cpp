// The capital's titles in the sample world.
#include "app/world.h"
#include "app/world/corps.h"
#include "game/capital/capital_messages.h"
#include "game/corps/data_corps.h"
#include "host/clock.h"

namespace {

CapitalJobReply titles;

Ref<TitleHolderRecord> MakeHolder(std::int64_t playerId, const std::string& name) {
  const auto holder = MakeRef<TitleHolderRecord>();
  holder->player =
      MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = playerId, .name = name, .level = 20, .power = 90'000});
  const auto own = sampleCorps.alliances.find(sampleCorps.own);
  if (own != sampleCorps.alliances.end()) holder->alliance = GetSimpleAlliance(*own->second.record);
  holder->startTime = host::clocks.serverTime;
  return holder;
}

const SampleWorldPart kCapital([](LocalServer& server) {
  titles = {.notice = "Keep the peace until Monday."};
  titles.positions = {{1, MakeHolder(server.player.id.value_or(0), server.player.name.value_or(""))},
                      {2, MakeHolder(50'102, "Commander 50102")}};
  server.On<CapitalJobRequest>([](const CapitalJobRequest&) { return titles; });
  server.On<CapitalJobManageRequest>([](const CapitalJobManageRequest& request) {
    constexpr int kDismiss = 1;
    if (request.operate == kDismiss) {
      titles.positions.erase(request.order);
    } else {
      titles.positions[request.order] = MakeHolder(request.playerId, "Commander " + std::to_string(request.playerId));
    }
    return titles;
  });
  server.On<CapitalJobHistoryRequest>([](const CapitalJobHistoryRequest& request) {
    CapitalJobHistoryReply reply;
    if (const auto holder = titles.positions.find(request.order); holder != titles.positions.end()) {
      reply.positionHistory = {holder->second};
    }
    return reply;
  });
  server.On<CapitalNoticeRequest>([](const CapitalNoticeRequest& request) {
    titles.notice = request.notice;
    return EmptyReply{};
  });
});

}  // namespace
