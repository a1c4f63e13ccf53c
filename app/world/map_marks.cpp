// What the alliances have on the shared maps: the marks and rally point of the player's alliance, and each one's
// territory.
#include <algorithm>
#include <utility>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/maps.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "game/slg/tile_grid.h"

namespace {

using Marks = std::map<std::int64_t, Ref<SLGFlag>>;               // by unit
// A unit carries at most one mark for each alliance and map, because a new mark under the same
// unit id replaces the old one. Marks kept for another alliance or map stay here untouched until
// the world part clears them.
std::map<std::pair<std::int64_t, std::int64_t>, Marks> allMarks;  // by alliance and map

// The brackets create an empty entry for a pair not seen before. From then on GetSampleMarks takes
// that map as already begun and puts no starting marks there.
Marks& OpenMarks() { return allMarks[{GetSampleAllianceId(), GetSampleMap().GetId()}]; }

void PutMark(SLGFlag mark) {
  // The id is copied first because the right side of an assignment is evaluated before the left,
  // so the brackets would otherwise read a mark already moved from.
  const std::int64_t unitId = mark.objId;
  OpenMarks()[unitId] = MakeRef<SLGFlag>(std::move(mark));
}

// Reports the state after a change, so it must run after PutMark or the erase. A mark that is
// found goes out as updated, a missing one as removed, even if the request changed nothing.
void Tell(std::int64_t unitId) {
  const Marks& there = OpenMarks();
  const auto mark = there.find(unitId);
  server.Push(mark == there.end() ? SLGFlagsPush{.removed = {unitId}} : SLGFlagsPush{.updated = {*mark}});
}

const SampleWorldPart kMarks([] {
  allMarks.clear();
  server.On<SLGPointFlagRequest>([](const SLGPointFlagRequest& request) {
    if (GetSampleAllianceId() == 0) throw LocalServer::Refused();
    const auto unit = GetSampleMap().FindUnit(request.objId);
    // The mark copies the unit's point at this moment, so a unit that isn't on the current map
    // can't be marked.
    if (request.mark && unit) {
      PutMark({*request.mark, request.objId, unit->point});
    } else if (request.cancel) {
      OpenMarks().erase(request.objId);
    }
    Tell(request.objId);
  });
  server.On<SLGRallyPointRequest>([](const SLGRallyPointRequest& request) {
    if (GetSampleAllianceId() == 0) throw LocalServer::Refused();
    // The rally point lies among the marks under its own id, so a new one replaces the last.
    PutMark({{}, kRallyPoint, request.point});
    Tell(kRallyPoint);
    return SLGPointReply{request.point};
  });
});

}  // namespace

std::map<std::int64_t, Ref<SLGFlag>> GetSampleMarks(const TilePoint& city) {
  const std::int64_t mapId = GetSampleMap().GetId(), own = GetSampleAllianceId();
  if (own == kIronWolves && !allMarks.contains({own, mapId})) {
    PutMark({{}, kRallyPoint, {city.x + 4, city.y - 4}});
    // This is the id of the player's city, the first unit its Settler makes: 200001 on map 2.
    PutMark({{3, "We hold this place"}, mapId * 100'000 + 1, city});
  }
  return OpenMarks();
}

std::map<std::int64_t, SLGMapAlliance> GetSampleTerritories(const TilePoint& city) {
  constexpr int kSide = 3, kApart = 4;  // a square each, in a row that begins at the city
  const int inRow = GetSampleMap().GetSide() / kChunk;
  std::map<std::int64_t, SLGMapAlliance> territories;
  for (int number = 0; number < kSampleAlliances; ++number) {
    SLGMapAlliance& alliance = territories[kIronWolves + number];
    alliance.zone = 21 + number;
    alliance.baseCfgId = 501 + number;
    alliance.firstCfgId = 2101 + number;
    // The row begins one chunk before the city, but not below 0. Squares of 3 chunks stand 4
    // apart, which leaves one free chunk between neighbours.
    const int left = std::max(0, city.x / kChunk - 1) + number * kApart, top = std::max(0, city.y / kChunk - 1);
    for (int i = 0; i < kSide * kSide; ++i) {
      // Chunks are numbered from 1, row by row. With 20 in a row, left 4 and top 2, the square
      // begins at 1 + 4 + 40 = 45, and its middle chunk (i = 4) is 1 + 5 + 60 = 66.
      alliance.chunkId.push_back(1 + left + i % kSide + (top + i / kSide) * static_cast<std::int64_t>(inRow));
    }
  }
  return territories;
}
