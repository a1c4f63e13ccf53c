// The largest shared map as a player sees it in a war: he enters it, looks around, and zooms in and out. Twice as much
// on it may cost twice as much.
#include <algorithm>
#include <cmath>
#include <random>
#include <string>
#include <vector>

#include "app/client.h"
#include "app/world/sample_map.h"
#include "bench/frames.h"
#include "bench/largest_layout.h"
#include "bench/limit.h"
#include "game/slg/enums.h"
#include "game/slg/windows/map/slg_map.h"
#include "game/startup/bootstrap.h"
#include "host/clock.h"
#include "host/host.h"

namespace {

// Fills a map with units, battles and marches, answers the client's requests from it, and measures
// frames while the client enters the map or moves its camera there. Settle builds the map;
// StartBesideMap starts the game and hands that map to the handler of view requests. Both
// benchmarks call StartBesideMap first and Leave last within each measured round. Fight pushes
// battle events frame by frame while the camera moves. The scale multiplies units, battles and
// marches, and the limits with them.
constexpr int kSide = kLargestSide, kMapId = 3, kBattles = 300;
// Fighting marches count from 10,001 and walking ones from 1, so their IDs stay apart as long as
// no more than 10,000 walk.
constexpr std::int64_t kFirstUnit = 300'000, kFirstFighter = 10'000;
constexpr TilePoint kMiddle{205, 205};
constexpr double kHp = 1000;

// 8,000 units, most of them cities that stand side by side, and 300 marches on their way. Another 300 fight around the
// middle.
Ref<SampleMap> Settle(int scale) {
  const auto map = MakeRef<SampleMap>(kMapId, "capital", kSide);
  // The fixed seed settles the same map in every run, so that times can be compared.
  std::mt19937 random(1);
  const auto roll = [&random](int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); };
  const auto rollTile = [&] { return TilePoint{roll(kSide), roll(kSide)}; };
  std::vector<TilePoint> places;
  // Places lie 3 tiles apart and off the edge. There must be more than 8000 * scale of them, or
  // places.at(i) below throws.
  for (int y = 1; y + 1 < kSide; y += 3) {
    for (int x = 1; x + 1 < kSide; x += 3) places.push_back({x, y});
  }
  // Without the shuffle, the units beyond the battles would fill the map row by row.
  std::ranges::shuffle(places, random);
  // Only the nearest 301 places (at scale 1) are put in order. The battles thus form a disc of
  // about 29 tiles' radius, 300 places of 9 tiles each. Place 0 is the middle itself, as 205 = 1 +
  // 3 * 68; units count from 1, so it stays empty.
  std::ranges::partial_sort(places, places.begin() + 1 + kBattles * scale, {}, [](const TilePoint& place) {
    return std::hypot(place.x - kMiddle.x, place.y - kMiddle.y);
  });
  for (int i = 0; i < 50; ++i) map->PutAlliance({.alliId = 501 + i, .name = "Alliance", .flagBack = 1, .flagFront = 1});
  for (int i = 1; i <= 8000 * scale; ++i) {
    SLGUnitData unit;
    unit.id = kFirstUnit + i;
    unit.point = places.at(i);
    if (i <= kBattles * scale) unit.battling = SLGBattling{.objId = kFirstFighter + i, .initHp = kHp, .maxHp = kHp};
    // Of eight units in a row, two are monsters, one is a resource and five are cities. A city's
    // player has the number i as his ID, and the marches below rely on that for their senders.
    if (i % 4 == 0) {
      unit.type = SLGObjectType::monster;
      unit.monster = MakeRef(SLGMonster{.cfgId = 201 + roll(24), .power = 4000});
    } else if (i % 8 == 1) {
      unit.type = SLGObjectType::resource;
      unit.resource = MakeRef(SLGDeposit{.cfgId = 101 + roll(4) * 100, .capacity = 1000});
    } else {
      unit.type = SLGObjectType::city;
      unit.city = MakeRef(SLGCity{.pid = i, .power = 50'000, .defense = 1000, .defendCount = 1});
      map->PutPlayer(
          {.playerId = i,
           .name = "Player " + std::to_string(i),
           .level = 9,
           .baseLevel = 1 + roll(20),
           .nation = 1 + roll(8),
           .power = 50'000,
           .serverId = 1,
           .alliId = 501 + roll(50)});
    }
    map->PutUnit(std::move(unit));
  }
  const auto makeMarch = [](std::int64_t id, std::int64_t sender, std::string_view state, std::vector<TilePoint> line) {
    SLGMarchData march;
    march.id = id;
    march.senderId = sender;
    march.player = MakeRef(PlayerSimpleRecord{.playerId = sender});
    march.action = SLGAtkType::attack;
    march.state = state;
    march.target = SLGObjectType::city;
    march.line = std::move(line);
    return march;
  };
  for (int i = 1; i <= kBattles * scale; ++i) {
    const Ref<const SLGUnitData> unit = map->FindUnit(kFirstUnit + i);
    const TilePoint &goal = unit->point, start{goal.x + 9, goal.y};
    // 3 + 8 * i leaves 3 when divided by 8, so the sender is a city's player: 11 in the first
    // battle, 2,403 in the 300th. The 2 + 8 * i of the walking marches picks other cities.
    SLGMarchData march = makeMarch(kFirstFighter + i, 3 + 8 * i, SLGTroopState::battling, {start, goal});
    march.target = unit->type;
    march.hero = {{.modelId = 3001}, {.modelId = 3002}, {.modelId = 3006}};
    // The unit's objId already names this march, and tgtId names the unit, so the two sides point
    // at each other.
    march.battling = SLGBattling{.tgtId = unit->id, .initHp = kHp, .maxHp = kHp};
    map->PutMarch(std::move(march));
  }
  for (int i = 1; i <= 300 * scale; ++i) {
    SLGMarchData march = makeMarch(i, 2 + 8 * i, SLGTroopState::marching, {rollTile(), rollTile()});
    constexpr int kUnitsOfATile = 500, kSeconds = 900;
    const TilePoint &from = march.line.front(), &to = march.line.back();
    // The speed that covers the whole line in 900 seconds: 90 tiles give 90 * 500 / 900 = 50, and
    // two equal tiles give 0. The benchmarks play for 20 seconds at most, far less than a walk
    // takes.
    march.walking = SLGWalking{.speed = std::hypot(to.x - from.x, to.y - from.y) * kUnitsOfATile / kSeconds,
                               .timing = {host::clocks.serverTime, kSeconds}};
    map->PutMarch(std::move(march));
  }
  return map;
}

// The sample player, who has been told that he is on the largest map.
void StartBesideMap(int scale) {
  if (const std::string problem = StartSampleGame(); !problem.empty()) throw std::runtime_error(problem);
  DefineLargestLayout(scale);
  const auto map = Settle(scale);
  Frames::Answer<SLGEnterRequest>([](const SLGEnterRequest&) {
    SLGEnterReply reply;
    reply.mapId = kMapId;
    reply.mapDesc = {{kMapId, {.type = "capital", .coord = TilePoint{205, 205}}}};
    return reply;
  });
  // The handler holds the Ref, so the map outlives this function and each view is taken from the
  // same one.
  Frames::Answer<SLGChangeViewRequest>([map](const SLGChangeViewRequest& request) { return map->Look(request.area); });
}

// The fighters strike once a second, each pair at its own moment.
void Fight(Frames& frames, int seconds, int scale) {
  constexpr int kFrames = 60;  // a second
  for (int frame = 0; frame < seconds * kFrames; ++frame) {
    // Frame 0 has the pairs 1, 61, 121, 181 and 241, frame 1 the ones after them. That makes 5
    // strikes a frame at scale 1 and 10 at scale 2.
    for (int i = 1 + frame % kFrames; i <= kBattles * scale; i += kFrames) {
      const std::int64_t unit = kFirstUnit + i, march = kFirstFighter + i;
      // The hp are the same in each strike, so they don't sink further the longer Fight runs.
      server.Push(SLGBattleEvent{.obj = {{.objId = march, .hp = 900, .xp = 300}, {.objId = unit, .hp = 800, .xp = 200}},
                                 .hurt = {{.objId = march, .atkHp = -60}, {.objId = unit, .atkHp = -125, .atkDef = -9}},
                                 .tgtUnitId = unit});
    }
    frames.Step();
  }
}

void Leave() {
  host::Reset();
  bootstrap::Exit();
}

// That the map shows; or only those in a battle.
double CountUnits(bool isBattling = false) {
  const auto isCounted = [=](const ShownMapObject& shown) {
    return shown.unit && (!isBattling || shown.unit->battling);
  };
  return static_cast<double>(std::ranges::count_if(GetSLGUnionMap()->GetShownObjects(), isCounted));
}

void EnterLargestMap(benchmark::State& state) {
  Limit(state, 3ms * state.range(0));
  Frames::Measure(state, [&](Frames& frames) {
    StartBesideMap(static_cast<int>(state.range(0)));
    EnterSLGMap();
    // The entry itself is measured, so these seconds run through frames; PlayOnLargestMap spends
    // them in host::Run instead.
    frames.Run(5);
    state.counters["units"] = CountUnits();
    Leave();
  });
}

// The values are benchmark arguments and also indices into kLimits, so a new one needs its place
// there, in the argument's name and in ArgsProduct.
enum Play { kRest, kPan, kLeave, kAfar, kZoom };

void PlayOnLargestMap(benchmark::State& state) {
  constexpr std::chrono::microseconds kLimits[] = {150us, 700us, 1500us, 1000us, 5000us};  // of each Play
  Limit(state, kLimits[state.range(0)] * state.range(1));
  Frames::Measure(state, [&](Frames& frames) {
    const int scale = static_cast<int>(state.range(1));
    StartBesideMap(scale);
    EnterSLGMap();
    host::Run(5);
    const auto map = RefCast<WindowSLGUnionMap>(GetSLGUnionMap());
    const auto look = [&](TilePoint tile, double seconds, double zoom) {
      map->MoveCameraToPos(tile.x, tile.y, seconds, zoom);
    };
    const auto play = static_cast<Play>(state.range(0));
    constexpr double kAway = 0.26, kNear = 0.4, kClose = 0.8;  // kNear is the widest view of whole objects
    const double zoom = play == kAfar ? kAway : kNear;
    look(kMiddle, 0, zoom);
    host::Run(5);
    state.counters["battles"] = CountUnits(true);
    for (int i = 0; i < 5; ++i) {
      const int side = i % 2 == 0 ? 1 : -1;
      // side goes 1, -1, 1, -1, 1, so the camera swings between x 215 and 195, inside the disc of
      // battles.
      if (play == kPan) look({kMiddle.x + side * 10, kMiddle.y}, 2, zoom);
      // Here x swings between 245 and 165, with the camera's centre outside the disc at scale 1,
      // while y climbs from 205 to 245.
      if (play == kLeave || play == kAfar) look({kMiddle.x + side * 40, kMiddle.y + i * 10}, 2, zoom);
      if (play == kZoom) look(kMiddle, 2, i % 2 == 0 ? kAway : kClose);
      // Fight lasts the same 2 seconds as a camera move, so its frames cover the whole move.
      Fight(frames, 2, scale);
    }
    state.counters["units"] = CountUnits();
    Leave();
  });
}

BENCHMARK(EnterLargestMap)->Apply(Frames::Configure)->ArgName("scale")->Arg(1)->Arg(2);
BENCHMARK(PlayOnLargestMap)
    ->Apply(Frames::Configure)
    ->ArgNames({"rest/pan/leave/afar/zoom", "scale"})
    ->ArgsProduct({{kRest, kPan, kLeave, kAfar, kZoom}, {1, 2}});

}  // namespace
