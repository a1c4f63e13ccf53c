// The map asks for a view every 0.8 seconds, and merges what comes within a frame.
#include <benchmark/benchmark.h>

#include "bench/limit.h"
#include "game/player/player_records.h"
#include "game/slg/enums.h"
#include "game/slg/map_messages.h"
#include "host/net/codec.h"

namespace {

// Builds a view of the map as a reply, then times two things done with it: merging it into the
// shared SLG data, and decoding it from bytes. MakeView yields the same content for the same
// number of units. MergeView clears the shared data before and after its loop, so that its units
// don't stay behind.
SLGChangeViewReply MakeView(int units) {
  SLGChangeViewReply reply;
  for (int i = 0; i < units; ++i) {
    SLGUnitData unit;
    unit.id = 100'000 + i;
    unit.mapId = 1;
    unit.type = SLGObjectType::city;
    // Rows of 400 tiles, so no two units share one: the last of 2,000 stands at {399, 4}.
    unit.point = {i % 400, i / 400};
    unit.city = MakeRef(SLGCity{.pid = 1000 + i, .power = 50'000, .defendCount = 1});
    reply.unit.push_back(MakeRef<SLGUnitData>(unit));
    reply.player.push_back(
        MakeRef(PlayerSimpleRecord{.playerId = 1000 + i, .name = "Player", .baseLevel = 9, .nation = 1, .alliId = 5}));
    reply.unitId.push_back(unit.id);
  }
  for (int i = 0; i < 300; ++i) {
    SLGMarchData march;
    march.id = i + 1;
    march.line = {{1, 1}, {i, i}};
    reply.march.push_back(MakeRef<SLGMarchData>(march));
    reply.marchId.push_back(march.id);
  }
  return reply;
}

void MergeView(benchmark::State& state) {
  Limit(state, 150us);
  ClearSLGData();
  const SLGChangeViewReply reply = MakeView(static_cast<int>(state.range(0)));
  for (auto _ : state) {
    // The same reply is merged each time, so from the second round on its units, players and
    // marches have been merged before. Its list of alliances is empty.
    UpdateSLGAlliance(reply.alliance);
    UpdatePartSLGUnit(reply.unit);
    UpdateSLGPlayer(reply.player);
    UpdateSLGMarch(reply.march);
    UpdateSLGMarchCompare(reply.marchId);
  }
  ClearSLGData();
}
BENCHMARK(MergeView)->ArgName("units")->Arg(200)->Arg(2000)->Unit(benchmark::kMicrosecond);

void DecodeView(benchmark::State& state) {
  Limit(state, 1ms);
  const std::string bytes = MessageCodec::Encode(MakeView(static_cast<int>(state.range(0))));
  // The time includes destroying the decoded reply, a temporary that ends with each iteration.
  for (auto _ : state) benchmark::DoNotOptimize(MessageCodec::Decode<SLGChangeViewReply>(bytes));
}
BENCHMARK(DecodeView)->ArgName("units")->Arg(2000)->Unit(benchmark::kMicrosecond);

}  // namespace
