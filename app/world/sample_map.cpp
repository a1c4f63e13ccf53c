/*
 * Keeps units, marches, players and alliances by ID and works out which of them a view of the map
 * has to send. Each stored change takes the next value of one shared counter, and Look compares
 * these stamps with the count at the last view and with the sets of what that view contained.
 * Units are also listed by chunk, so that a view searches only the chunks it touches. Marches
 * whose time is over are handled before a view is put together, by onArrival if it is set and
 * otherwise by turning them round.
 */
#include "app/world/sample_map.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <utility>

#include "app/world.h"
#include "game/slg/enums.h"
#include "game/slg/march_way.h"
#include "game/slg/slg_records.h"
#include "game/slg/tile_grid.h"
#include "host/clock.h"
#include "host/net/codec.h"

namespace {

// The screen's area is a diamond on the map, bounded by the sums and differences of the coordinates.
struct Diamond {
  // Left and right bound x - y, top and bottom bound x + y; all four limits are inclusive.
  int left, right, top, bottom;

  // Takes the extremes over all corners, so their order doesn't matter. Corners (20,10), (30,20),
  // (20,30) and (10,20) have differences from -10 to 10 and sums from 30 to 50; with the margin
  // that becomes -16 to 16 and 24 to 56.
  explicit Diamond(const SLGViewArea& area) {
    constexpr int kMargin = 6;  // so that large things at the edge are included
    const TilePoint corners[] = {area.p1, area.p2, area.p3, area.p4};
    left = top = INT_MAX;
    right = bottom = INT_MIN;
    for (const auto& [x, y] : corners) {
      left = std::min(left, x - y);
      right = std::max(right, x - y);
      top = std::min(top, x + y);
      bottom = std::max(bottom, x + y);
    }
    left -= kMargin;
    right += kMargin;
    top -= kMargin;
    bottom += kMargin;
  }
  bool Contains(const TilePoint& tile) const {
    const int across = tile.x - tile.y, down = tile.x + tile.y;
    return across >= left && across <= right && down >= top && down <= bottom;
  }
  // Whether a way between two places might pass through it.
  bool Meets(const TilePoint& a, const TilePoint& b) const {
    // The braces matter: they pick the overload that returns values. With two plain arguments,
    // minmax would return references to temporaries that are gone after this line.
    const auto [west, east] = std::minmax({a.x - a.y, b.x - b.y});
    const auto [north, south] = std::minmax({a.x + a.y, b.x + b.y});
    // Compares only the ranges that the two ends span. A straight way through the diamond is never
    // missed, but one that just passes a corner may be included.
    return east >= left && west <= right && south >= top && north <= bottom;
  }
};

}  // namespace

// The division drops a remainder: a side of 105 with chunks of 10 tiles gives 10 by 10 chunks, and
// ChunkOf puts the last five tiles into the edge chunks. The side must be at least one chunk long.
SampleMap::SampleMap(std::int64_t id, std::string kind, int side)
    : id_(id),
      kind_(std::move(kind)),
      side_(side),
      chunks_(static_cast<std::size_t>(side / kChunk) * (side / kChunk)) {}

std::vector<std::int64_t>& SampleMap::ChunkOf(const TilePoint& point) {
  // Chunks lie row by row, the same layout that Look reads. With a side of 100, point (37,52) is
  // in column 3 of row 5, which is index 53. Clamping puts points outside the map into an edge
  // chunk.
  const int last = side_ / kChunk - 1;
  const int x = std::clamp(point.x / kChunk, 0, last), y = std::clamp(point.y / kChunk, 0, last);
  return chunks_[y * (last + 1) + x];
}

void SampleMap::PutUnit(SLGUnitData unit) {
  // The old record has to go first, because its point tells which chunk lists the ID. Otherwise a
  // unit that moved would be listed in two chunks.
  RemoveUnit(unit.id);
  unit.mapId = id_;
  ChunkOf(unit.point).push_back(unit.id);
  const std::int64_t id = unit.id;
  // The counter is raised before it is stored, so stamps start at 1 and are above the 0 that
  // stands for nothing seen yet. A unit put again counts as changed even if it is the same.
  units_[id] = {MakeRef<SLGUnitData>(std::move(unit)), ++changes_};
}

void SampleMap::RemoveUnit(std::int64_t unitId) {
  const auto found = units_.find(unitId);
  if (found == units_.end()) return;
  // Must come before the erase below, since the point is read from the record. An ID that is still
  // in a chunk but not in units_ would make Look throw.
  std::erase(ChunkOf(found->second.record->point), unitId);
  units_.erase(found);
}

void SampleMap::PutMarch(SLGMarchData march) {
  march.mapId = id_;
  const std::int64_t id = march.id;
  marches_[id] = {MakeRef<SLGMarchData>(std::move(march)), ++changes_};
}

void SampleMap::RemoveMarch(std::int64_t marchId) { marches_.erase(marchId); }

template <class Record> void SampleMap::PutName(HeldById<Record>& names, std::int64_t id, Record record) {
  const auto held = names.find(id);
  // Compares the encoded forms. An equal record keeps its old stamp, so it isn't sent again.
  if (held != names.end() && MessageCodec::Encode(*held->second.record) == MessageCodec::Encode(record)) return;
  names[id] = {MakeRef<Record>(std::move(record)), ++changes_};
}
void SampleMap::PutPlayer(PlayerSimpleRecord player) { PutName(players_, player.playerId, std::move(player)); }
void SampleMap::PutAlliance(AllianceSimpleRecord alliance) {
  PutName(alliances_, alliance.alliId, std::move(alliance));
}

Ref<const SLGUnitData> SampleMap::FindUnit(std::int64_t unitId) const {
  const auto found = units_.find(unitId);
  return found == units_.end() ? Ref<const SLGUnitData>() : found->second.record;
}

Ref<const SLGUnitData> SampleMap::FindUnitAt(const TilePoint& point) const {
  // Goes through the units in order of ID, so the lowest ID wins if several stand on the same
  // point.
  for (const auto& [id, held] : units_) {
    if (held.record->point == point) return held.record;
  }
  return {};
}

Ref<const PlayerSimpleRecord> SampleMap::FindPlayer(std::int64_t playerId) const {
  const auto found = players_.find(playerId);
  return found == players_.end() ? Ref<const PlayerSimpleRecord>() : found->second.record;
}

Ref<const SLGMarchData> SampleMap::FindMarch(std::int64_t marchId) const {
  const auto found = marches_.find(marchId);
  return found == marches_.end() ? Ref<const SLGMarchData>() : found->second.record;
}

bool SampleMap::IsFree(const TilePoint& place) const {
  constexpr int kRoom = 4;  // tiles between two centres
  return std::ranges::none_of(units_, [&](const auto& entry) {
    const TilePoint& other = entry.second.record->point;
    // Both distances must be small for a unit to be in the way: one at (10,10) blocks (13,13) but
    // not (14,10).
    return std::abs(other.x - place.x) < kRoom && std::abs(other.y - place.y) < kRoom;
  });
}

// With the count at 0 and nothing marked as seen or told, the next Look sends everything in view
// again.
void SampleMap::Forget() {
  lookedAt_ = 0;
  seenUnits_.clear();
  seenMarches_.clear();
  toldPlayers_.clear();
  toldAlliances_.clear();
}

Ref<const SLGUnitData> SampleMap::FindNearest(const TilePoint& place,
                                              const std::function<bool(const SLGUnitData&)>& isWanted) const {
  Ref<const SLGUnitData> nearest;
  double distance = 0;
  for (const auto& [id, held] : units_) {
    const TilePoint& point = held.record->point;
    const double away = std::hypot(point.x - place.x, point.y - place.y);
    // The distance is tested first, so isWanted is asked only about units nearer than the best so
    // far. At equal distance the lower ID stays.
    if ((nearest && away >= distance) || !isWanted(*held.record)) continue;
    nearest = held.record;
    distance = away;
  }
  return nearest;
}

std::vector<Ref<const SLGUnitData>> SampleMap::FindUnits(
    const std::function<bool(const SLGUnitData&)>& isWanted) const {
  std::vector<Ref<const SLGUnitData>> found;
  for (const auto& [id, held] : units_) {
    if (isWanted(*held.record)) found.push_back(held.record);
  }
  return found;
}

std::vector<Ref<const SLGMarchData>> SampleMap::GetMarches() const {
  std::vector<Ref<const SLGMarchData>> marches;
  for (const auto& [id, held] : marches_) marches.push_back(held.record);
  return marches;
}

void SampleMap::TellAlliance(std::int64_t allianceId, SLGChangeViewReply& reply) {
  const auto held = alliances_.find(allianceId);
  if (held == alliances_.end()) return;
  // Stores the current stamp and compares the one it replaces. An alliance not told before starts
  // at 0, which no stamp equals, so a record goes out once for each change.
  if (std::exchange(toldAlliances_[allianceId], held->second.changed) == held->second.changed) return;
  reply.alliance.push_back(held->second.record);
}

void SampleMap::TellPlayer(std::int64_t playerId, SLGChangeViewReply& reply) {
  const auto held = players_.find(playerId);
  if (held == players_.end()) return;
  if (std::exchange(toldPlayers_[playerId], held->second.changed) == held->second.changed) return;
  reply.player.push_back(held->second.record);
  // Reached only when the player's own record is sent.
  TellAlliance(held->second.record->alliId, reply);
}

std::vector<Ref<AllianceSimpleRecord>> SampleMap::FindHolders(const SLGUnitData& unit) const {
  // A set, so an alliance with several roles at a building is returned once. IDs without a stored
  // record are left out below.
  std::set<std::int64_t> ids;
  if (unit.front) ids.insert(unit.alliId);
  if (unit.placementBoss) ids.insert(unit.placementBoss->alliId);
  if (const auto building = GetSLGKVKBuildingData(unit)) {
    ids.insert(building->alliId);
    if (building->owner) ids.insert(building->owner->alliId);
    if (building->occupier) ids.insert(building->occupier->alliId);
    for (const auto& [allianceId, mark] : building->markAllis) ids.insert(allianceId);
  }
  std::vector<Ref<AllianceSimpleRecord>> holders;
  for (const std::int64_t id : ids) {
    if (const auto held = alliances_.find(id); held != alliances_.end()) holders.push_back(held->second.record);
  }
  return holders;
}

SLGChangeViewReply SampleMap::Look(const SLGViewArea& area) {
  // Has to come first: arrivals may change units and marches, and the loops below hold references
  // into both maps.
  RunMarches();
  const Diamond view(area);
  SLGChangeViewReply reply;
  std::set<std::int64_t> units, marches;
  const int last = side_ / kChunk - 1;
  const auto chunkOf = [last](int tile) { return std::clamp(tile / kChunk, 0, last); };
  // The corners of the diamond are where its sides meet.
  const int fromX = chunkOf((view.left + view.top) / 2), toX = chunkOf((view.right + view.bottom) / 2);
  const int fromY = chunkOf((view.top - view.right) / 2), toY = chunkOf((view.bottom - view.left) / 2);
  for (int y = fromY; y <= toY; ++y) {
    for (int x = fromX; x <= toX; ++x) {
      for (const std::int64_t id : chunks_[y * (last + 1) + x]) {
        const Held<SLGUnitData>& held = units_.at(id);
        const SLGUnitData& unit = *held.record;
        // The chunks form a rectangle around the diamond, so they also hold units outside it.
        if (!view.Contains(unit.point)) continue;
        units.insert(id);
        TellPlayer(GetSLGUnitOwnerId(unit), reply);
        for (const auto& holder : FindHolders(unit)) TellAlliance(holder->alliId, reply);
        // The second condition sends a unit that hasn't changed but wasn't in the last view.
        if (held.changed > lookedAt_ || !seenUnits_.contains(id)) reply.unit.push_back(held.record);
      }
    }
  }
  for (const auto& [id, held] : marches_) {
    const SLGMarchData& march = *held.record;
    // A player sees his own troops wherever they are.
    const bool isOwn = march.senderId == server.player.id;
    // The check for an empty line must stay in front, since front() and back() need an element.
    if (march.line.empty() || (!isOwn && !view.Meets(march.line.front(), march.line.back()))) continue;
    marches.insert(id);
    TellPlayer(march.senderId, reply);
    if (held.changed > lookedAt_ || !seenMarches_.contains(id)) reply.march.push_back(held.record);
  }
  // Lists everything in view, including what wasn't sent again, so an ID that is missing here is
  // no longer seen.
  reply.unitId.assign(units.begin(), units.end());
  reply.marchId.assign(marches.begin(), marches.end());
  seenUnits_ = std::move(units);
  seenMarches_ = std::move(marches);
  lookedAt_ = changes_;
  return reply;
}

SLGWalking WalkAtSpeed(const SLGMarchData& march, double speed, double passed) {
  // A way of 100 with 40 passed at speed 3 takes 60 / 3 = 20 seconds. The time is at least one
  // second, because RunMarches never ends a march whose duration is 0.
  const double seconds = (GetMarchLength(march) - passed) / std::max(speed, 1.0);
  return {.passed = passed,
          .speed = speed,
          .timing = {host::clocks.serverTime, std::max<std::int64_t>(1, std::llround(seconds))}};
}

// The opposite of WalkAtSpeed: 60 left in 20 seconds gives speed 3. The seconds must not be 0, as
// they are the divisor.
SLGWalking WalkInTime(const SLGMarchData& march, std::int64_t seconds, double passed) {
  return {.passed = passed,
          .speed = (GetMarchLength(march) - passed) / static_cast<double>(seconds),
          .timing = {host::clocks.serverTime, seconds}};
}

void SampleMap::RunMarches() {
  // Loops over a copy, so a handler may add, replace or remove marches meanwhile.
  for (const auto& march : GetMarches()) {
    const ServerTiming* timing =
        march->walking       ? &march->walking->timing
        : march->assembling  ? &march->assembling->timing
        : march->garrisoning ? &march->garrisoning->timing
                             : nullptr;
    // A march without a timing, or with a duration of 0, stays as it is.
    const bool isOver = timing && timing->duration > 0 && timing->EndMillisecond() <= host::clocks.serverTime;
    if (!isOver || FindMarch(march->id) != march) continue;  // another march may have taken it meanwhile
    if (onArrival) {
      onArrival(*march);
    } else {
      PutMarch(TurnSampleMarch(*march));
    }
  }
}

SLGMarchData TurnSampleMarch(SLGMarchData march) {
  march.state = march.state == SLGTroopState::marching ? SLGTroopState::backing : SLGTroopState::marching;
  std::ranges::reverse(march.line);
  // Takes the speed of the walk that has ended, so the march must have one. The passed distance
  // starts at 0 again, for the whole way.
  march.walking = WalkAtSpeed(march, march.walking->speed);
  return march;
}
