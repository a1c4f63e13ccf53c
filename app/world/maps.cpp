#include "app/world/maps.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>
#include <random>
#include <string_view>

#include "app/world.h"
#include "app/world/troops.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/radar/data_radar.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "game/slg/tile_grid.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/enums.h"

// ---- What the server keeps ----

namespace {

constexpr int kChunk = 10;

// An area of the screen is a diamond on the map: it is bounded by the sums and the differences of the coordinates.
struct Diamond {
  int left, right, top, bottom;

  explicit Diamond(const SLGViewArea& area) {
    constexpr int kMargin = 6;  // large things reach into the screen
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
  // Whether a way between two places may pass through it.
  bool Meets(const TilePoint& a, const TilePoint& b) const {
    const auto [west, east] = std::minmax({a.x - a.y, b.x - b.y});
    const auto [north, south] = std::minmax({a.x + a.y, b.x + b.y});
    return east >= left && west <= right && south >= top && north <= bottom;
  }
};

}  // namespace

SampleMap::SampleMap(std::int64_t id, std::string kind, int side)
    : id_(id),
      kind_(std::move(kind)),
      side_(side),
      chunks_(static_cast<std::size_t>(side / kChunk) * (side / kChunk)) {}

std::vector<std::int64_t>& SampleMap::ChunkOf(const TilePoint& point) {
  const int last = side_ / kChunk - 1;
  const int x = std::clamp(point.x / kChunk, 0, last), y = std::clamp(point.y / kChunk, 0, last);
  return chunks_[static_cast<std::size_t>(y) * (last + 1) + x];
}

void SampleMap::PutUnit(SLGUnitData unit) {
  RemoveUnit(unit.id);
  unit.mapId = id_;
  ChunkOf(unit.point).push_back(unit.id);
  const std::int64_t id = unit.id;
  units_[id] = {MakeRef<SLGUnitData>(std::move(unit)), ++changes_};
}

void SampleMap::RemoveUnit(std::int64_t unitId) {
  const auto found = units_.find(unitId);
  if (found == units_.end()) return;
  std::erase(ChunkOf(found->second.record->point), unitId);
  units_.erase(found);
}

void SampleMap::PutMarch(SLGMarchData march) {
  march.mapId = id_;
  const std::int64_t id = march.id;
  marches_[id] = {MakeRef<SLGMarchData>(std::move(march)), ++changes_};
}

void SampleMap::RemoveMarch(std::int64_t marchId) { marches_.erase(marchId); }

void SampleMap::PutPlayer(PlayerSimpleRecord player) {
  const std::int64_t id = player.playerId;
  players_[id] = {MakeRef<PlayerSimpleRecord>(std::move(player)), ++changes_};
}

void SampleMap::PutAlliance(AllianceSimpleRecord alliance) {
  const std::int64_t id = alliance.alliId;
  alliances_[id] = {MakeRef<AllianceSimpleRecord>(std::move(alliance)), ++changes_};
}

Ref<const SLGUnitData> SampleMap::FindUnit(std::int64_t unitId) const {
  const auto found = units_.find(unitId);
  return found == units_.end() ? Ref<const SLGUnitData>() : found->second.record;
}

Ref<const SLGUnitData> SampleMap::FindUnitAt(const TilePoint& point) const {
  for (const auto& [id, held] : units_) {
    if (held.record->point == point) return held.record;
  }
  return {};
}

Ref<const SLGMarchData> SampleMap::FindMarch(std::int64_t marchId) const {
  const auto found = marches_.find(marchId);
  return found == marches_.end() ? Ref<const SLGMarchData>() : found->second.record;
}

bool SampleMap::IsFree(const TilePoint& place) const {
  constexpr int kRoom = 4;  // tiles between two middles
  return std::ranges::none_of(units_, [&](const auto& entry) {
    const TilePoint& other = entry.second.record->point;
    return std::abs(other.x - place.x) < kRoom && std::abs(other.y - place.y) < kRoom;
  });
}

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
    if ((nearest && away >= distance) || !isWanted(*held.record)) continue;
    nearest = held.record;
    distance = away;
  }
  return nearest;
}

void SampleMap::TellAlliance(std::int64_t allianceId, SLGChangeViewReply& reply) {
  const auto held = alliances_.find(allianceId);
  if (held == alliances_.end()) return;
  if (std::exchange(toldAlliances_[allianceId], held->second.changed) == held->second.changed) return;
  reply.alliance.push_back(held->second.record);
}

void SampleMap::TellPlayer(std::int64_t playerId, SLGChangeViewReply& reply) {
  const auto held = players_.find(playerId);
  if (held == players_.end()) return;
  if (std::exchange(toldPlayers_[playerId], held->second.changed) == held->second.changed) return;
  reply.player.push_back(held->second.record);
  TellAlliance(held->second.record->alliId, reply);
}

SLGChangeViewReply SampleMap::Look(const SLGViewArea& area) {
  TurnMarches();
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
      for (const std::int64_t id : chunks_[static_cast<std::size_t>(y) * (last + 1) + x]) {
        const Held<SLGUnitData>& held = units_.at(id);
        const SLGUnitData& unit = *held.record;
        if (!view.Contains(unit.point)) continue;
        units.insert(id);
        TellPlayer(GetSLGUnitOwnerId(unit), reply);
        if (held.changed > lookedAt_ || !seenUnits_.contains(id)) reply.unit.push_back(held.record);
      }
    }
  }
  for (const auto& [id, held] : marches_) {
    const SLGMarchData& march = *held.record;
    if (march.line.empty() || !view.Meets(march.line.front(), march.line.back())) continue;
    marches.insert(id);
    TellPlayer(march.senderId, reply);
    if (held.changed > lookedAt_ || !seenMarches_.contains(id)) reply.march.push_back(held.record);
  }
  reply.unitId.assign(units.begin(), units.end());
  reply.marchId.assign(marches.begin(), marches.end());
  seenUnits_ = std::move(units);
  seenMarches_ = std::move(marches);
  lookedAt_ = changes_;
  return reply;
}

double GetSampleMarchWay(const SLGMarchData& march) {
  constexpr double kUnitsOfATile = 500;
  double way = 0;
  for (std::size_t i = 1; i < march.line.size(); ++i) {
    way += std::hypot(march.line[i].x - march.line[i - 1].x, march.line[i].y - march.line[i - 1].y) * kUnitsOfATile;
  }
  return way;
}

void SampleMap::TurnMarches() {
  const std::int64_t now = host::clocks.serverTime;
  for (const auto& [id, held] : std::map(marches_)) {
    const auto& walking = held.record->walking;
    if (!walking || walking->timing.startTime + walking->timing.duration * 1000 > now) continue;
    if (BeginSampleBattle(*held.record)) continue;
    SLGMarchData march = *held.record;
    march.state = march.state == SLGTroopState::marching ? SLGTroopState::backing : SLGTroopState::marching;
    std::ranges::reverse(march.line);
    const double way = GetSampleMarchWay(march);
    march.walking =
        SLGWalking{.speed = march.walking->speed,
                   .timing = {now, std::max<std::int64_t>(1, std::llround(way / std::max(march.walking->speed, 1.0)))}};
    PutMarch(std::move(march));
    TellSampleMarch(id);
  }
}

// ---- What stands on the sample maps ----

namespace {

constexpr std::int64_t kOwnAlliance = 501;

struct Kind {
  const char* name;
  int scene;
  std::int64_t mapId;
  int side;
  const char* layout;  // the table of its chunks
  TilePoint city;      // the sample player's
  int monsters;        // the ID of those of the first level
};
constexpr Kind kKinds[] = {{"union", SCENE_TYPE::SCENE_SLG_UNION, 1, 110, "ct_slg_map_3", {47, 52}, 1},
                           {"kvk", SCENE_TYPE::SCENE_SLG_KVK, 2, 350, "ct_slg_map_new_kvk", {62, 55}, 101},
                           {"capital", SCENE_TYPE::SCENE_SLG_CAPITAL, 3, 410, "ct_slg_map_new_kvk_2", {12, 29}, 201}};

class Settler {
 public:
  Settler(const Kind& kind, const TRBGamePlayer& own)
      : kind_(kind),
        map_(MakeRef<SampleMap>(kind.mapId, kind.name, kind.side)),
        taken_(kind.side, 1),
        random_(static_cast<std::uint32_t>(kind.mapId)) {
    ReadLayout();
    for (int i = 0; i < 6; ++i) {
      constexpr const char* kAlliances[] = {"Iron Guard", "Northern Lights", "Red Harbour",
                                            "Old Foxes",  "Storm",           "Dawn"};
      map_->PutAlliance({.alliId = kOwnAlliance + i,
                         .name = kAlliances[i],
                         .leaderName = "",
                         .flagBack = 1 + i,
                         .flagFront = 1 + i,
                         .zoneId = 1 + i % 3});
    }
    PutCity(kind.city, {.playerId = own.id.value_or(0),
                        .name = own.name.value_or(""),
                        .level = own.level.value_or(1),
                        .baseLevel = 8,
                        .nation = own.nation.value_or(1),
                        .power = 125'000,
                        .serverId = 1,
                        .alliId = kOwnAlliance});
  }

  Ref<SampleMap> Settle() {
    const int area = kind_.side * kind_.side;
    for (int i = 0; i < area / 300; ++i) PutStranger();
    for (int i = 0; i < area / 120; ++i) PutMonster();
    for (int i = 0; i < area / 180; ++i) PutResource();
    for (int i = 0; i < area / 2000; ++i) PutFortress();
    for (int i = 0; i < area / 1500; ++i) SendMarch();
    SendOwnMarch();
    SendInvasion();
    if (kind_.mapId == 3) PutCapital();
    PutLandmarks();
    return map_;
  }

 private:
  int Roll(int count) { return static_cast<int>(random_() % static_cast<std::uint32_t>(count)); }

  // Where nothing may stand: zones below 0, and what decorations block.
  void ReadLayout() {
    const ConfigTable& decorations = TD.getTable("ct_slg_map_decoration");
    for (const auto& row : TD.getTable(kind_.layout).m_rows) {
      const auto start = split(row->strValue("start"), "|");
      const int x = static_cast<int>(ToNumber(start.at(0)).value_or(0));
      const int y = static_cast<int>(ToNumber(start.at(1)).value_or(0));
      if (row->intValue("level") >= 0) Mark({x, y, kChunk, kChunk}, 0);
      for (const std::string& plant : split(row->strValue("plants"), "|")) {
        const auto parts = split(plant, ",");
        if (parts.size() != 3) continue;
        const auto decoration = decorations.row(static_cast<std::int64_t>(ToNumber(parts[2]).value_or(0)));
        if (!decoration || decoration->strValue("block_param").empty()) continue;
        const auto size = split(decoration->strValue("size"), ",");
        Mark(
            {x + static_cast<int>(ToNumber(parts[0]).value_or(0)), y + static_cast<int>(ToNumber(parts[1]).value_or(0)),
             static_cast<int>(ToNumber(size.at(0)).value_or(1)), static_cast<int>(ToNumber(size.at(1)).value_or(1))},
            1);
      }
    }
  }
  void Mark(const TileRect& rect, int taken) {
    rect.ForEach([&](int x, int y) { taken_.Set(x, y, taken); });
  }

  // A free place for something that many tiles wide around it. Gives up where it is crowded.
  std::optional<TilePoint> FindPlace(int width) {
    return FindPlace(width, [this] { return TilePoint{Roll(kind_.side), Roll(kind_.side)}; });
  }
  template <class Pick> std::optional<TilePoint> FindPlace(int width, Pick pick) {
    for (int tries = 0; tries < 20; ++tries) {
      const TilePoint place = pick();
      const TileRect rect{place.x - width / 2, place.y - width / 2, width, width};
      bool isFree = true;
      rect.ForEach([&](int x, int y) { isFree = isFree && taken_.At(x, y) == 0; });
      if (!isFree) continue;
      Mark(rect, 1);
      return place;
    }
    return {};
  }

  SLGUnitData MakeUnit(std::string_view type, const TilePoint& point) {
    SLGUnitData unit;
    unit.id = kind_.mapId * 100'000 + ++units_;
    unit.type = type;
    unit.point = point;
    return unit;
  }

  void PutCity(const TilePoint& place, PlayerSimpleRecord owner) {
    Mark({place.x - 1, place.y - 1, 3, 3}, 1);
    SLGUnitData unit = MakeUnit(SLGObjectType::city, place);
    unit.city = MakeRef<SLGCity>(
        SLGCity{.pid = owner.playerId, .power = static_cast<double>(owner.power), .defense = 1000, .defendCount = 1});
    if (Roll(6) == 0) unit.city->protecting = ServerTiming{host::clocks.serverTime, 3600 * (1 + Roll(8))};
    cities_.emplace_back(owner.playerId, place);
    map_->PutPlayer(std::move(owner));
    map_->PutUnit(std::move(unit));
  }

  void PutStranger() {
    constexpr const char* kNames[] = {"Anna",  "Ben",   "Clara", "David", "Emma", "Felix", "Greta", "Hugo",
                                      "Irene", "Jonas", "Karla", "Leo",   "Mia",  "Nils",  "Olga",  "Paul"};
    const auto place = FindPlace(3);
    if (!place) return;
    const int number = static_cast<int>(cities_.size()), level = 3 + Roll(22);
    PutCity(*place, {.playerId = kind_.mapId * 10'000 + number,
                     .name = kNames[number % std::size(kNames)] + (number < 16 ? "" : ToText(number / 16 + 1)),
                     .level = level,
                     .baseLevel = level,
                     .nation = 1 + Roll(8),
                     .power = level * 15'000,
                     .serverId = 1 + Roll(3),
                     .alliId = Roll(4) == 0 ? 0 : kOwnAlliance + Roll(6)});
  }

  void PutMonster() {
    if (const auto place = FindPlace(1)) PutMonster(*place, Roll(24));
  }
  void PutMonster(const TilePoint& place, int level) {
    SLGUnitData unit = MakeUnit(SLGObjectType::monster, place);
    unit.monster = MakeRef<SLGMonster>(SLGMonster{.cfgId = kind_.monsters + level, .power = 4000.0 * (level + 1)});
    map_->PutUnit(std::move(unit));
  }

  void PutResource() {
    const auto place = FindPlace(4);
    if (!place) return;
    constexpr int kResources[] = {1, 2, 3, 4, 11};
    SLGUnitData unit = MakeUnit(SLGObjectType::resource, *place);
    const std::int64_t cfgId = kResources[Roll(5)] * 100 + 1 + Roll(6);
    const auto row = TD.getTable("ct_slg_resource").row(cfgId);
    unit.resource =
        MakeRef<SLGDeposit>(SLGDeposit{.cfgId = cfgId, .capacity = row ? row->doubleValue("resource_num") : 0});
    if (Roll(5) == 0) {
      const auto& gatherer = cities_[Roll(static_cast<int>(cities_.size()))];
      unit.resource->occupier = MakeHolder(gatherer.first, 3600);
    }
    map_->PutUnit(std::move(unit));
  }

  static SLGOccupier MakeHolder(std::int64_t playerId, std::int64_t seconds) {
    const std::int64_t now = host::clocks.serverTime;
    return {.pid = playerId,
            .marchId = playerId % 100 + 1,
            .power = 30'000,
            .speed = 5,
            .settledAt = now,
            .refreshedAt = now,
            .timing = ServerTiming{now, seconds}};
  }

  void PutFortress() {
    const auto place = FindPlace(6);
    if (!place) return;
    SLGUnitData unit = MakeUnit(SLGObjectType::assembleMonster, *place);
    const int level = 1 + Roll(10);
    unit.assembleMonster = MakeRef<SLGMonster>(SLGMonster{.cfgId = level, .power = 20'000.0 * level});
    map_->PutUnit(std::move(unit));
  }

  // Half of them are held, one by the player's alliance; on the others somebody has declared war.
  static SLGBuilding MakeCapitalBuilding(std::int64_t cfgId, bool isCenter) {
    const std::int64_t now = host::clocks.serverTime;
    SLGBuilding building{.cfgId = cfgId, .npcNum = 3, .hp = 800, .npcPower = 200'000};
    if (isCenter) {
      building.owner = SLGOwner{.alliId = kOwnAlliance + 1};
      building.occupiedTime = {{kOwnAlliance, 900'000}, {kOwnAlliance + 1, 600'000}};
    }
    if (isCenter || cfgId % 2 == 1) {
      building.occupier =
          SLGOccupier{.alliId = kOwnAlliance + cfgId % 5, .marchCount = 2, .power = 84'000, .occupiedAt = now};
      if (cfgId == 2105) building.occupier->abandon = ServerTiming{now, 1800};
    } else {
      building.markAllis = {{kOwnAlliance + 1, {kOwnAlliance + 1, now, 40, "It will be ours"}},
                            {kOwnAlliance + 2, {kOwnAlliance + 2, now + 60'000, 10, "Forward"}}};
    }
    if (cfgId % 3 == 0) building.guard = ServerTiming{now, 3600};
    return building;
  }

  // Each building stands where the layout says; the ground there is nobody else's.
  void PutCapital() {
    constexpr std::int64_t kCenter = 2200;
    for (const auto& row : TD.getTable(kind_.layout).m_rows) {
      const auto parts = split(row->strValue("building"), ",");
      if (parts.size() != 3) continue;
      const auto start = split(row->strValue("start"), "|");
      const std::int64_t cfgId = static_cast<std::int64_t>(ToNumber(parts[2]).value_or(0));
      constexpr int kMiddle = 4;
      const TilePoint point{
          static_cast<int>(ToNumber(start.at(0)).value_or(0) + ToNumber(parts[0]).value_or(0)) + kMiddle,
          static_cast<int>(ToNumber(start.at(1)).value_or(0) + ToNumber(parts[1]).value_or(0)) + kMiddle};
      SLGUnitData unit =
          MakeUnit(cfgId == kCenter ? SLGObjectType::capitalCenter : SLGObjectType::capitalBuilding, point);
      SLGBuilding building = MakeCapitalBuilding(cfgId, cfgId == kCenter);
      (cfgId == kCenter ? unit.capitalCenter : unit.capitalBuilding) = MakeRef<SLGBuilding>(std::move(building));
      map_->PutUnit(std::move(unit));
    }
  }

  // One of each kind that is rare, not far from the player's city.
  void PutLandmarks() {
    const auto put = [this](std::string_view type, int width, const std::function<void(SLGUnitData&)>& fill) {
      constexpr int kReach = 25;
      const auto place = FindPlace(width, [this] {
        return TilePoint{kind_.city.x + Roll(2 * kReach) - kReach, kind_.city.y + Roll(2 * kReach) - kReach};
      });
      if (!place) return;
      SLGUnitData unit = MakeUnit(type, *place);
      fill(unit);
      map_->PutUnit(std::move(unit));
    };
    const auto building = [](std::int64_t cfgId, std::int64_t owner) {
      SLGBuilding built{.cfgId = cfgId, .alliId = owner};
      if (owner != 0) built.owner = SLGOwner{.alliId = owner, .owned = true, .currHp = 800, .maxHp = 1000};
      return MakeRef<SLGBuilding>(std::move(built));
    };
    const std::int64_t own = cities_.front().first;
    const ServerTiming life{host::clocks.serverTime, 86'400};
    const std::int64_t other = cities_[2].first;
    for (const std::int64_t holder : {std::int64_t{0}, own, other}) {
      put(SLGObjectType::box, 2, [&](SLGUnitData& unit) {
        unit.box = MakeRef<SLGDeposit>(SLGDeposit{.cfgId = 1});
        if (holder != 0) unit.box->occupier = MakeHolder(holder, 600);
      });
    }
    put(SLGObjectType::resource, 4, [&](SLGUnitData& unit) {
      unit.resource =
          MakeRef<SLGDeposit>(SLGDeposit{.cfgId = 101, .capacity = 20'000, .occupier = MakeHolder(own, 1'800)});
    });
    for (const auto& [cfgId, owner] : {std::pair(101, own), {102, other}, {103, own}}) {
      put(SLGObjectType::placementBoss, 5, [&, cfgId = cfgId, owner = owner](SLGUnitData& unit) {
        const std::int64_t alliance = kOwnAlliance + (owner == own ? 0 : 1);
        unit.placementBoss = MakeRef<SLGMonster>(
            SLGMonster{.cfgId = cfgId, .pid = owner, .alliId = alliance, .power = 150'000, .lifetime = life});
      });
    }
    put(SLGObjectType::rebelsBoss, 5, [&](SLGUnitData& unit) {
      unit.rebelsBoss =
          MakeRef<SLGMonster>(SLGMonster{.cfgId = 901, .power = 400'000, .curHp = 70, .maxHp = 100, .lifetime = life});
    });
    if (kind_.mapId == 1) {
      // One beside the war, and three of it: nobody's, the alliance's, and one that is taken.
      constexpr std::int64_t kWar = 2701;
      const std::int64_t since = host::clocks.serverTime / 1000 - 300;
      const std::pair<std::int64_t, SLGFront> fronts[] = {
          {0, {.cfgId = 401, .power = 50'000}},
          {0, {.cfgId = 402, .activityId = kWar, .power = 50'000}},
          {kOwnAlliance, {.cfgId = 401, .activityId = kWar, .occupiedStartAt = since, .power = 70'000}},
          {kOwnAlliance + 1, {.cfgId = 401, .activityId = kWar, .occupied = true, .power = 90'000}}};
      for (const auto& [holder, front] : fronts) {
        put(SLGObjectType::front, 5, [holder = holder, &front = front](SLGUnitData& unit) {
          unit.alliId = holder;
          unit.front = MakeRef<SLGFront>(front);
        });
      }
      put(SLGObjectType::alliFront, 5,
          [](SLGUnitData& unit) { unit.alliFront = MakeRef<SLGFront>(SLGFront{.cfgId = 411, .power = 90'000}); });
    } else if (kind_.mapId == 2) {
      put(SLGObjectType::kvkAlliBase, 7, [&](SLGUnitData& unit) { unit.kvkAlliBase = building(501, kOwnAlliance); });
      put(SLGObjectType::kvkFlag, 5, [&](SLGUnitData& unit) { unit.kvkFlag = building(601, kOwnAlliance); });
      const auto worked = [&](std::int64_t cfgId, std::int64_t owner, std::int64_t worker, bool destroy) {
        const auto built = building(cfgId, owner);
        built->occupier =
            SLGOccupier{.alliId = worker, .speed = 0.5, .destroy = destroy, .refreshedAt = host::clocks.serverTime};
        return built;
      };
      put(SLGObjectType::kvkFlag, 5,
          [&](SLGUnitData& unit) { unit.kvkFlag = worked(601, kOwnAlliance, kOwnAlliance, false); });
      put(SLGObjectType::kvkFlag, 5,
          [&](SLGUnitData& unit) { unit.kvkFlag = worked(601, kOwnAlliance, kOwnAlliance + 1, true); });
      put(SLGObjectType::kvkFlag, 5, [&](SLGUnitData& unit) { unit.kvkFlag = building(602, 0); });
      put(SLGObjectType::kvkDoor, 5, [&](SLGUnitData& unit) {
        unit.kvkDoor = building(551, 0);
        unit.kvkDoor->openStartAt = host::clocks.serverTime;
      });
      put(SLGObjectType::kvkFront, 7, [&](SLGUnitData& unit) { unit.kvkFront = building(651, kOwnAlliance + 2); });
      put(SLGObjectType::kvkThrone, 11, [&](SLGUnitData& unit) { unit.kvkThrone = building(661, 0); });
    }
  }

  void SendMarch() {
    const auto& from = cities_[Roll(static_cast<int>(cities_.size()))];
    const auto& to = cities_[Roll(static_cast<int>(cities_.size()))];
    if (from == to) return;
    constexpr double kUnitsOfATile = 500;
    const double length = std::hypot(to.second.x - from.second.x, to.second.y - from.second.y) * kUnitsOfATile;
    const std::int64_t seconds = 60 + Roll(600);
    SLGMarchData march;
    march.id = kind_.mapId * 1000 + ++marches_;
    march.senderId = from.first;
    march.player = MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = from.first});
    march.action = SLGAtkType::attack;
    march.state = SLGTroopState::marching;
    march.target = SLGObjectType::city;
    march.city = SLGTarget{.pid = to.first};
    march.line = {from.second, to.second};
    march.walking =
        SLGWalking{.speed = length / static_cast<double>(seconds), .timing = {host::clocks.serverTime, seconds}};
    march.power = 30'000;
    map_->PutMarch(std::move(march));
  }

  // The player's own troop comes and goes, and so does somebody who is after his city.
  void SendOwnMarch() {
    const auto goal = FindPlace(1, [this] {
      return TilePoint{kind_.city.x + 3 + Roll(6), kind_.city.y + 2 + Roll(6)};
    });
    if (!goal) return;
    PutMonster(*goal, 0);
    const std::int64_t own = server.player.id.value_or(0);
    SLGMarchData march = MakeMarch({kind_.city, *goal}, 240);
    march.senderId = own;
    march.player = MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = own});
    march.action = SLGAtkType::attack;
    march.target = SLGObjectType::monster;
    march.monster = SLGTarget{.cfgId = kind_.monsters};
    march.hero = {{.heroId = 1, .modelId = 3006, .level = 20, .star = 2},
                  {.heroId = 2, .modelId = 3007, .level = 15, .star = 1}};
    march.power = 42'000;
    map_->PutMarch(std::move(march));
  }
  void SendInvasion() {
    SLGMarchData march = MakeMarch({{kind_.city.x + 7, kind_.city.y - 5}, kind_.city}, 600);
    march.senderId = 1;  // the wave
    march.action = SLGAtkType::attack;
    march.target = SLGObjectType::city;
    march.city = SLGTarget{.pid = server.player.id.value_or(0)};
    map_->PutMarch(std::move(march));
  }
  SLGMarchData MakeMarch(std::vector<TilePoint> line, std::int64_t seconds) {
    SLGMarchData march;
    march.id = kind_.mapId * 1000 + ++marches_;
    march.state = SLGTroopState::marching;
    march.line = std::move(line);
    march.walking = SLGWalking{.speed = GetSampleMarchWay(march) / static_cast<double>(seconds),
                               .timing = {host::clocks.serverTime, seconds}};
    return march;
  }

  const Kind& kind_;
  Ref<SampleMap> map_;
  TileGrid<char> taken_;
  std::mt19937 random_;
  std::vector<std::pair<std::int64_t, TilePoint>> cities_;  // with their players
  int units_ = 0, marches_ = 0;
};

const Kind& FindKind(const std::string& name) {
  const auto found = std::ranges::find(kKinds, std::string_view(name), &Kind::name);
  return found == std::end(kKinds) ? kKinds[0] : *found;
}

Ref<SampleMap> sampleMap;       // made when it is asked for
bool isFreeMoveOffered = true;  // on the map of several servers, where his alliance has just arrived

std::int64_t GetOwnCityId(const SampleMap& map) { return map.GetId() * 100'000 + 1; }  // the first unit

SLGPointReply MoveForFree(const SLGFreeMoveRequest& request) {
  if (!std::exchange(isFreeMoveOffered, false) || !request.choose) return {};
  return {MoveSampleCity()};
}

SLGMoveCityReply MoveCity(LocalServer& server, const SLGMoveCityRequest& request) {
  SampleMap& map = GetSampleMap();
  std::optional<TilePoint> place = request.position;
  if (request.mapCapitalMigrateCfgId != 0 && std::exchange(sampleFreePlace, 0) != 0) {
    const auto building = map.FindNearest({}, [&](const SLGUnitData& unit) {
      return unit.capitalBuilding && unit.capitalBuilding->cfgId == request.mapCapitalMigrateCfgId;
    });
    if (building) place = MoveSampleCity(building->point);
    server.Push(SLGOutcomePush{.capitalFreeMigrate = SLGFreeMigrate{}});
  }
  const auto city = map.FindUnit(GetOwnCityId(map));
  if (!city || !place) return {};
  SLGUnitData moved = *city;
  moved.point = *place;
  map.PutUnit(moved);
  server.Push(SLGUnitsPush{.unit = {MakeRef<SLGUnitData>(moved)}});
  return {.position = moved.point};
}

SLGEnterReply MakeSnapshot() {
  SampleMap& map = GetSampleMap();
  map.Forget();
  SLGEnterReply reply;
  reply.mapId = map.GetId();
  const Kind& kind = FindKind(map.GetKind());
  reply.mapDesc = {{kind.mapId, {.type = kind.name, .coord = kind.city}}};
  reply.freeMigrate = map.GetKind() == "kvk" && isFreeMoveOffered;
  if (const auto unit = map.FindUnit(GetOwnCityId(map))) {
    reply.mapDesc->at(kind.mapId).coord = unit->point;
    reply.selfCity = MakeRef<SLGUnitData>(*unit);
  }
  reply.flags = GetSampleMarks(reply.mapDesc->at(kind.mapId).coord);
  if (map.GetKind() == "kvk") reply.kvkAlliInfo = GetSampleTerritories(kind.city);
  if (map.GetKind() == "capital") {
    reply.capitalAlliInfo = GetSampleTerritories(kind.city);
    reply.capitalAlliance = GetSampleCapitalStanding();
    reply.mapCapitalFreeMigrateCfgId = sampleFreePlace;
  }
  if (map.GetKind() == "kvk") reply.task = GetSampleMapTasks();
  reply.troop = ListSampleTroops();
  reply.energy = SLGEnergy{.value = sampleEnergy, .maxValue = 100, .recoverAt = host::clocks.serverTime + 60'000};
  return reply;
}

const SampleWorldPart kMaps([](LocalServer& server) {
  sampleMap = nullptr;
  isFreeMoveOffered = true;
  sampleEnergy = 80;
  host::clocks.processorTick = 50;  // what a map does in a frame is the same on every machine
  server.On<SLGEnterRequest>([](const SLGEnterRequest&) { return MakeSnapshot(); });
  server.On<SLGChangeViewRequest>(
      [](const SLGChangeViewRequest& request) { return GetSampleMap().Look(request.area); });
  server.On<SLGLeaveRequest>([](const SLGLeaveRequest&) { return EmptyReply(); });
  server.On<SLGFreeMoveRequest>(MoveForFree);
  server.On<SLGMoveCityRequest>([&server](const SLGMoveCityRequest& request) { return MoveCity(server, request); });
});

}  // namespace

SampleMap& GetSampleMap() {
  if (!sampleMap) ChangeSampleMap("union");
  return *sampleMap;
}

void ChangeSampleMap(const std::string& kind) { sampleMap = Settler(FindKind(kind), server.player).Settle(); }

bool VisitSampleMap(int sceneType) {
  const auto kind = std::ranges::find(kKinds, sceneType, &Kind::scene);
  if (kind == std::end(kKinds)) return false;
  if (GetSampleMap().GetKind() != kind->name) ChangeSampleMap(kind->name);
  if (GetSLGUnionMap() && gSLGData.mapId != kind->mapId) {
    server.Push(SLGMapPush{kind->mapId});
  } else {
    EnterSLGMap();
  }
  return true;
}

int sampleEnergy = 0;

TilePoint GetSampleCityPoint() {
  const auto city = GetSampleMap().FindUnit(GetOwnCityId(GetSampleMap()));
  return city ? city->point : TilePoint();
}

std::optional<TilePoint> MoveSampleCity(std::optional<TilePoint> from) {
  SampleMap& map = GetSampleMap();
  const auto city = map.FindUnit(GetOwnCityId(map));
  if (!city) return {};
  SLGUnitData moved = *city;
  const TilePoint start = from.value_or(city->point);
  for (int distance = 10; distance < 60; ++distance) {
    moved.point = {start.x + distance, start.y + distance / 2};
    if (!map.IsFree(moved.point)) continue;
    map.PutUnit(moved);
    return moved.point;
  }
  return {};
}

void ProtectSampleCity(LocalServer& server, std::int64_t seconds) {
  SampleMap& map = GetSampleMap();
  const auto city = map.FindUnit(GetOwnCityId(map));
  if (!city) return;
  SLGUnitData shielded = *city;
  shielded.city = MakeRef<SLGCity>(*city->city);
  shielded.city->protecting = ServerTiming{host::clocks.serverTime, seconds};
  map.PutUnit(shielded);
  server.Push(SLGUnitsPush{.unit = {MakeRef<SLGUnitData>(shielded)}});
}
