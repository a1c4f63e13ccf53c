/*
 * Fills a map with cities, monsters, deposits, marches and landmarks, each at a place drawn at
 * random from the free tiles. A grid of taken tiles begins full, the layout table frees the usable
 * chunks, and whatever finds a place through the grid takes its tiles there. The random numbers
 * are seeded with the map's id and drawn in a fixed order, so one more draw anywhere moves
 * everything after it. Cities come first because marches, holders and owners are picked from their
 * list, whose first entry is the player. The finished map is handed out by reference and the
 * settler is dropped.
 */
#include "app/world/map_settler.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <functional>
#include <optional>
#include <random>
#include <string_view>
#include <utility>

#include "app/world/activities.h"
#include "app/world/corps.h"
#include "app/world/people.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/tile_grid.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

using DataSLGCreateUnit::ReadPlaced, DataSLGCreateUnit::ReadTile;

class Settler {
 public:
  // The grid starts with every tile taken, so what the layout doesn't mention stays closed.
  explicit Settler(const SampleMapKind& kind)
      : kind_(kind),
        map_(MakeRef<SampleMap>(kind.mapId, kind.name, kind.side)),
        taken_(kind.side, 1),
        random_(static_cast<std::uint32_t>(kind.mapId)) {
    // The layout must be read before the city is put, since freeing its chunk afterwards would
    // open the city's tiles to others.
    ReadLayout();
    PutCity(kind.city, server.player.id.value_or(0));
  }

  Ref<SampleMap> Settle() {
    // The numbers of things grow with the area. A side of 300 gives 90,000 tiles and so up to 300
    // strangers, 750 monsters, 500 resources, 45 fortresses and 60 marches; crowded places make it
    // fewer.
    const int area = kind_.side * kind_.side;
    // The room for the throne is taken while the map is still nearly empty. The unit itself
    // follows in PutLandmarks.
    if (kind_.mapId == 2) throne_ = FindMiddle();
    for (int i = 0; i < area / 300; ++i) PutStranger();
    // The steps below rely on these three cities: FindAlly falls back to the second and
    // PutLandmarks uses the third without asking.
    if (cities_.size() < 3) return map_;  // a map without its table has no room
    for (int i = 0; i < area / 120; ++i) PutMonster();
    for (int i = 0; i < area / 180; ++i) PutResource();
    for (int i = 0; i < area / 2000; ++i) PutFortress();
    for (int i = 0; i < area / 1500; ++i) SendMarch();
    PutGame();
    SendSupport();
    if (kind_.mapId == 3) PutCapital();
    PutLandmarks();
    return map_;
  }

 private:
  // Gives 0 to count - 1, and count must be above 0. A plain remainder gives the same result with
  // every standard library, which std::uniform_int_distribution doesn't promise.
  int Roll(int count) { return static_cast<int>(random_() % static_cast<std::uint32_t>(count)); }

  // The tiles where nothing may stand: zones below 0, and tiles that decorations block.
  void ReadLayout() {
    const ConfigTable& decorations = TD.getTable("ct_slg_map_decoration");
    for (const auto& row : TD.getTable(kind_.layout).m_rows) {
      const auto [x, y] = row->Parsed("start", ReadTile);
      // The whole chunk is freed before its own decorations block some of it again.
      if (row->intValue("level") >= 0) Mark({x, y, kChunk, kChunk}, 0);
      for (const auto& [place, cfgId] : row->Parsed("plants", ReadPlaced)) {
        const auto decoration = decorations.row(cfgId);
        // Both a missing row and an empty block_param leave the tiles as they are.
        if (!decoration || decoration->strValue("block_param").empty()) continue;
        const TilePoint size = decoration->Parsed("size", ReadTile);
        Mark({x + place.x, y + place.y, size.x, size.y}, 1);
      }
    }
  }
  void Mark(const TileRect& rect, char taken) {
    rect.ForEach([&](int x, int y) { taken_.Set(x, y, taken); });
  }

  // A free place near the given one, for something of the given width in tiles. Gives up where it is crowded.
  std::optional<TilePoint> FindPlace(int width) {
    // Braces evaluate their members from left to right, so x is drawn before y and the map comes
    // out the same everywhere.
    return FindPlace(width, [this] { return TilePoint{Roll(kind_.side), Roll(kind_.side)}; });
  }
  template <class Pick> std::optional<TilePoint> FindPlace(int width, Pick pick) {
    for (int tries = 0; tries < 20; ++tries) {
      const TilePoint place = pick();
      // An even width reaches one tile farther towards 0: width 4 at 10 covers 8 to 11, width 3
      // covers 9 to 11.
      const TileRect rect{place.x - width / 2, place.y - width / 2, width, width};
      bool isFree = true;
      rect.ForEach([&](int x, int y) { isFree = isFree && taken_.At(x, y) == 0; });
      if (!isFree) continue;
      // The tiles are taken at once, so a caller who gets a place must put something there or it
      // stays blocked and empty.
      Mark(rect, 1);
      return place;
    }
    return {};
  }

  // For what needs a lot of room, before anything else settles.
  std::optional<TilePoint> FindMiddle() {
    constexpr int kWidth = 11;
    return FindPlace(kWidth, [this, turn = 0]() mutable {
      // The tries wind outwards in a spiral. The first is the exact middle, the second lies 6
      // tiles away at 2.4 radians, which is 4 left and 4 up in y, and the twentieth about 26 tiles
      // away. The angle is close to the golden one, so the tries don't line up. The turn is raised
      // after the distance has used it.
      const double far = 6 * std::sqrt(turn), angle = 2.4 * turn++;
      return TilePoint{kind_.side / 2 + static_cast<int>(far * std::cos(angle)),
                       kind_.side / 2 + static_cast<int>(far * std::sin(angle))};
    });
  }

  SLGUnitData MakeUnit(std::string_view type, const TilePoint& point) {
    SLGUnitData unit;
    // Counts up from 1 within the map's own hundred thousand: the first unit of map 3 is 300001.
    // The player's city must remain the first unit, since GetSampleMarks works out its id.
    unit.id = kind_.mapId * 100'000 + ++units_;
    unit.type = type;
    unit.point = point;
    return unit;
  }

  void PutCity(const TilePoint& place, std::int64_t playerId) {
    // Takes the tiles itself because the player's city comes from the map's kind and not from
    // FindPlace. For strangers it repeats what is already marked.
    Mark({place.x - 1, place.y - 1, 3, 3}, 1);
    SLGUnitData unit = MakeUnit(SLGObjectType::city, place);
    PlayerSimpleRecord owner = DescribeSamplePerson(playerId);
    unit.city = MakeRef(SLGCity{.pid = owner.playerId, .power = static_cast<double>(owner.power), .defense = 1000});
    // About one city in six is protected, for 1 to 8 hours. The hours are drawn just for those.
    if (Roll(6) == 0) unit.city->protecting = ServerTiming{host::clocks.serverTime, 3600 * (1 + Roll(8))};
    // Must come before the record is moved into the map, and in this order, since the
    // constructor's call makes the player entry 0.
    cities_.emplace_back(owner.playerId, place);
    map_->PutPlayer(std::move(owner));
    map_->PutUnit(std::move(unit));
  }

  void PutStranger() {
    const auto place = FindPlace(3);
    if (!place) return;
    const std::int64_t number = std::ssize(cities_);
    random_.discard(3);  // so that everything after it stays where players know it
    // About a quarter have no alliance; the others are spread evenly over the sample alliances.
    const std::int64_t alliance = Roll(4) == 0 ? 0 : kIronWolves + Roll(kSampleAlliances);
    // When the alliance has nobody left, a new id is made from the number of cities: the eighth
    // city on map 2 belongs to 20007. The list grows with each city, so no number comes twice.
    PutCity(*place, FindHomeless(alliance).value_or(kind_.mapId * 10'000 + number));
  }
  // A member of the alliance who doesn't have a city here yet.
  std::optional<std::int64_t> FindHomeless(std::int64_t allianceId) const {
    const SampleAlliance* alliance = FindSampleAlliance(allianceId);
    if (!alliance) return {};
    for (const auto& member : alliance->members) {
      // PutCity adds player and city together, so a player unknown to the map has no city here.
      // The first such member in the alliance's order is taken.
      if (!map_->FindPlayer(member->memberId)) return member->memberId;
    }
    return {};
  }

  void PutMonster() {
    // The level is drawn after a place was found, so a failed search costs no draw for it.
    if (const auto place = FindPlace(1)) PutMonster(*place, Roll(24));
  }
  void PutMonster(const TilePoint& place, int level) {
    SLGUnitData unit = MakeUnit(SLGObjectType::monster, place);
    // The level counts from 0 and is an offset into the map's monsters. Level 0 has a power of
    // 4,000, level 23 has 96,000.
    unit.monster = MakeRef(SLGMonster{.cfgId = kind_.monsters + level, .power = 4000.0 * (level + 1)});
    map_->PutUnit(std::move(unit));
  }

  void PutResource() {
    const auto place = FindPlace(4);
    if (!place) return;
    constexpr int kResources[] = {1, 2, 3, 4, 11};
    SLGUnitData unit = MakeUnit(SLGObjectType::resource, *place);
    // The kind makes the hundreds and the level 1 to 6 the rest: kind 3 with a roll of 1 gives
    // 302, and the highest is 1106.
    const std::int64_t cfgId = kResources[Roll(5)] * 100 + 1 + Roll(6);
    const auto row = TD.getTable("ct_slg_resource").row(cfgId);
    unit.resource = MakeRef(SLGDeposit{.cfgId = cfgId, .capacity = row ? row->doubleValue("resource_num") : 0});
    if (Roll(5) == 0) {
      // The player himself has no troop out yet.
      const auto& gatherer = cities_[std::max(1, Roll(static_cast<int>(cities_.size())))];
      unit.resource->occupier = MakeHolder(gatherer.first, 3600);
    }
    map_->PutUnit(std::move(unit));
  }

  // Describes a holder without putting a march on the map. The march id is made from the player's,
  // so 20007 gets 8.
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
    // The level is also the config id, and the power follows from it: level 7 has 140,000.
    unit.assembleMonster = MakeRef(SLGMonster{.cfgId = level, .power = 20'000.0 * level});
    map_->PutUnit(std::move(unit));
  }

  // Half of them are held, one by the player's alliance; on the others somebody has declared war.
  static SLGBuilding MakeCapitalBuilding(std::int64_t cfgId, bool isCenter) {
    const std::int64_t now = host::clocks.serverTime;
    SLGBuilding building{.cfgId = cfgId, .npcNum = 3, .hp = 800, .npcPower = 200'000};
    if (isCenter) {
      building.owner = SLGOwner{.alliId = kIronWolves};
      building.occupiedTime = {{kIronWolves, 900'000}, {kNorthernGuard, 600'000}};
    }
    // Odd ids are held. The center's id is even, so it has to be named here to be held as well.
    if (isCenter || cfgId % 2 == 1) {
      building.firstClaimed = !isCenter;  // that one's war is yet to be won
      building.occupier =
          SLGOccupier{.alliId = kIronWolves + cfgId % 5, .marchCount = 2, .power = 84'000, .occupiedAt = now};
      if (cfgId == 2107) building.occupier->abandon = ServerTiming{now, 1800};
    } else {
      building.markAllis = {{kNorthernGuard, {kNorthernGuard, now, 40, "It will be ours"}},
                            {kDesertEagles, {kDesertEagles, now + 60'000, 10, "Forward"}}};
    }
    // Independent of who holds it: 2103 is held and guarded, 2106 is contested and guarded.
    if (cfgId % 3 == 0) building.guard = ServerTiming{now, 3600};
    return building;
  }

  // Each building stands where the layout says, and nothing else may settle there.
  void PutCapital() {
    constexpr std::int64_t kCenter = 2200;
    for (const auto& row : TD.getTable(kind_.layout).m_rows) {
      const auto& placed = row->Parsed("building", ReadPlaced);
      if (placed.empty()) continue;
      // A chunk has one building at most; further entries in its row are ignored.
      const auto& [place, cfgId] = placed[0];
      constexpr int kMiddle = 4;
      const TilePoint& start = row->Parsed("start", ReadTile);
      // The layout gives a corner relative to the chunk, while units stand at their middle. A
      // chunk at 40, 60 with a building at 2, 3 puts it at 46, 67. The grid isn't asked.
      const TilePoint point{start.x + place.x + kMiddle, start.y + place.y + kMiddle};
      SLGUnitData unit =
          MakeUnit(cfgId == kCenter ? SLGObjectType::capitalCenter : SLGObjectType::capitalBuilding, point);
      // The type and the field that is filled must agree, so both are chosen by the same
      // comparison with the center's id.
      SLGBuilding building = MakeCapitalBuilding(cfgId, cfgId == kCenter);
      (cfgId == kCenter ? unit.capitalCenter : unit.capitalBuilding) = MakeRef<SLGBuilding>(std::move(building));
      map_->PutUnit(std::move(unit));
    }
  }

  std::int64_t FindAlly() const {
    // Begins after the player's own city. Each entry has a player on the map, since PutCity adds
    // both, so the result needs no check.
    const auto ally = std::ranges::find_if(cities_.begin() + 1, cities_.end(), [this](const auto& city) {
      const auto player = map_->FindPlayer(city.first);
      // Without the test for 0, two players who have no alliance would count as allies.
      return player->alliId != 0 && player->alliId == GetSampleAllianceId();
    });
    // Falls back to the first stranger, so the caller gets somebody with a city but not
    // necessarily an ally.
    return ally == cities_.end() ? cities_[1].first : ally->first;
  }

  // One of each kind that is rare, not far from the player's city.
  void PutLandmarks() {
    const auto put = [this](std::string_view type, int width, const std::function<void(SLGUnitData&)>& fill) {
      std::optional<TilePoint> place;
      // Each reach gets 20 tries and then doubles. On a map with a side of 300 that means 25, 50,
      // 100 and 200, so 80 tries before the landmark is left out.
      for (int reach = 25; !place && reach < kind_.side; reach *= 2) {  // wide ones find room farther away
        place = FindPlace(width, [this, reach] {
          // A reach of 25 gives offsets from -25 to 24 in both directions.
          return TilePoint{kind_.city.x + Roll(2 * reach) - reach, kind_.city.y + Roll(2 * reach) - reach};
        });
      }
      if (!place) return;
      SLGUnitData unit = MakeUnit(type, *place);
      fill(unit);
      map_->PutUnit(std::move(unit));
    };
    const auto building = [](std::int64_t cfgId, std::int64_t owner, double hp = 1000) {
      // An owner of 0 means that nobody has claimed the building, so it gets no owner record and
      // its hp is ignored.
      SLGBuilding built{.cfgId = cfgId, .alliId = owner, .firstClaimed = owner != 0};
      if (owner != 0) built.owner = SLGOwner{.alliId = owner, .owned = true, .currHp = hp, .maxHp = 1000};
      return MakeRef<SLGBuilding>(std::move(built));
    };
    const std::int64_t own = cities_.front().first;
    const ServerTiming life{host::clocks.serverTime, 86'400};
    const std::int64_t other = cities_[2].first;
    // One box is free, one is being opened by an ally if there is one, and one by the second
    // stranger.
    for (const std::int64_t holder : {std::int64_t{0}, FindAlly(), other}) {
      put(SLGObjectType::box, 2, [&](SLGUnitData& unit) {
        unit.box = MakeRef(SLGDeposit{.cfgId = 1});
        if (holder != 0) unit.box->occupier = MakeHolder(holder, 600);
      });
    }
    put(SLGObjectType::resource, 4, [&](SLGUnitData& unit) {
      unit.resource = MakeRef(SLGDeposit{.cfgId = 101, .capacity = 20'000, .occupier = MakeHolder(FindAlly(), 1'800)});
    });
    for (const auto& [cfgId, owner] : {std::pair(101, own), {102, other}, {103, own}}) {
      put(SLGObjectType::placementBoss, 5, [&, cfgId = cfgId, owner = owner](SLGUnitData& unit) {
        // The owners come from the list of cities, so the map knows them and their alliance can be
        // read directly.
        unit.placementBoss = MakeRef(SLGMonster{
            .cfgId = cfgId,
            .pid = owner,
            .alliId = map_->FindPlayer(owner)->alliId,
            .power = 150'000,
            .lifetime = life});
      });
    }
    put(SLGObjectType::rebelsBoss, 5, [&](SLGUnitData& unit) {
      unit.rebelsBoss =
          MakeRef(SLGMonster{.cfgId = 901, .power = 280'000, .curHp = 70, .maxHp = 100, .lifetime = life});
    });
    if (kind_.mapId == 1) {
      // One outside the war and three in it: a free one, the alliance's, and one that another alliance holds.
      const std::int64_t since = host::clocks.serverTime / 1000 - 300;
      const std::pair<std::int64_t, SLGFront> fronts[] = {
          {0, {.cfgId = 401, .power = 50'000}},
          {0, {.cfgId = 402, .activityId = SampleActivity::kFronts, .power = 50'000}},
          {kIronWolves,
           {.cfgId = 401, .activityId = SampleActivity::kFronts, .occupiedStartAt = since, .power = 70'000}},
          {kNorthernGuard,
           {.cfgId = 401,
            .activityId = SampleActivity::kFronts,
            .occupiedStartAt = since,
            .occupied = true,
            .power = 90'000}}};
      for (const auto& [holder, front] : fronts) {
        put(SLGObjectType::front, 5, [holder = holder, &front = front](SLGUnitData& unit) {
          unit.alliId = holder;
          unit.front = MakeRef<SLGFront>(front);
        });
      }
      put(SLGObjectType::alliFront, 5,
          [](SLGUnitData& unit) { unit.alliFront = MakeRef(SLGFront{.cfgId = 411, .power = 90'000}); });
    } else if (kind_.mapId == 2) {
      put(SLGObjectType::kvkAlliBase, 7, [&](SLGUnitData& unit) { unit.kvkAlliBase = building(501, kIronWolves); });
      put(SLGObjectType::kvkFlag, 5, [&](SLGUnitData& unit) { unit.kvkFlag = building(601, kIronWolves); });
      // A building at 800 of 1000 hp with a troop at work on it. The flag destroy says in which
      // direction: below, the owner's own troop restores one flag and another alliance's tears one
      // down.
      const auto worked = [&](std::int64_t cfgId, std::int64_t owner, std::int64_t worker, bool destroy) {
        const auto built = building(cfgId, owner, 800);
        built->occupier = SLGOccupier{
            .alliId = worker,
            .marchCount = 1,
            .power = 9'000,
            .speed = 0.5,
            .destroy = destroy,
            .refreshedAt = host::clocks.serverTime};
        return built;
      };
      put(SLGObjectType::kvkFlag, 5,
          [&](SLGUnitData& unit) { unit.kvkFlag = worked(601, kIronWolves, kIronWolves, false); });
      put(SLGObjectType::kvkFlag, 5,
          [&](SLGUnitData& unit) { unit.kvkFlag = worked(601, kIronWolves, kNorthernGuard, true); });
      put(SLGObjectType::kvkFlag, 5, [&](SLGUnitData& unit) { unit.kvkFlag = building(602, 0); });
      put(SLGObjectType::kvkDoor, 5, [&](SLGUnitData& unit) {
        unit.kvkDoor = building(551, 0);
        unit.kvkDoor->openStartAt = host::clocks.serverTime;
      });
      put(SLGObjectType::kvkFront, 7, [&](SLGUnitData& unit) {
        unit.kvkFront = building(651, kDesertEagles);
        unit.kvkFront->strengthen = 2;
      });
      // Its place was found and marked at the start, so it doesn't go through put, which would
      // look for another. Without room in the middle there is no throne.
      if (throne_) {
        SLGUnitData unit = MakeUnit(SLGObjectType::kvkThrone, *throne_);
        unit.kvkThrone = building(661, 0);
        map_->PutUnit(std::move(unit));
      }
    }
  }

  void SendMarch() {
    // At least 2 here, because Settle stops when there are fewer than three cities.
    const int others = static_cast<int>(cities_.size()) - 1;  // the first one is the player's
    const auto& from = cities_[1 + Roll(others)];
    const auto& to = cities_[1 + Roll(others)];
    // Both draws may hit the same city; then this march is left out, not drawn again.
    if (from == to) return;
    SLGMarchData march = MakeMarch({from.second, to.second}, 60 + Roll(600));
    march.senderId = from.first;
    march.player = MakeRef<PlayerSimpleRecord>(DescribeSamplePerson(from.first));
    march.action = SLGAtkType::attack;
    march.target = SLGObjectType::city;
    march.city = SLGTarget{.pid = to.first};
    march.power = 30'000;
    map_->PutMarch(std::move(march));
  }

  // A weak pack near the city: the first prey.
  void PutGame() {
    // Starts 3 tiles to the right of the city and 2 along y, just past its 3 by 3 tiles, and
    // reaches 5 tiles farther in each direction.
    const auto place =
        FindPlace(1, [this] { return TilePoint{kind_.city.x + 3 + Roll(6), kind_.city.y + 2 + Roll(6)}; });
    if (place) PutMonster(*place, 0);
  }
  // An ally's troop stands in the player's city.
  void SendSupport() {
    // The search can't miss, since FindAlly returns a player from this same list.
    const auto ally = std::ranges::find(cities_, FindAlly(), &std::pair<std::int64_t, TilePoint>::first);
    const std::int64_t alliance = GetSampleAllianceId();
    // FindAlly may have fallen back to a stranger, who wouldn't send troops here.
    if (alliance == 0 || map_->FindPlayer(ally->first)->alliId != alliance) return;
    SLGMarchData march = MakeMarch({ally->second, kind_.city}, 1);
    march.senderId = ally->first;
    march.player = MakeRef<PlayerSimpleRecord>(*map_->FindPlayer(ally->first));
    march.action = SLGAtkType::reinforce;
    // MakeMarch returns a march on its way. To have it stand in the city, the state changes, the
    // walk is dropped and the stay is set; ListSupport finds it by the point of that stay.
    march.state = SLGTroopState::garrisoning;
    march.walking.reset();
    march.garrisoning = SLGStay{kind_.city, {host::clocks.serverTime}};
    march.hero = {{.heroId = 1, .modelId = 3006, .level = 20, .star = 2}};
    march.power = 24'000;
    map_->PutMarch(std::move(march));
    // Keeps the city's count in step with the one troop just put there. The constructor has put
    // the city, so it is found.
    map_->FindUnitAt(kind_.city)->city->defendCount = 1;
  }
  SLGMarchData MakeMarch(std::vector<TilePoint> line, std::int64_t seconds) {
    SLGMarchData march;
    // Counts up from 1 in the map's own thousand: the first march on map 2 is 2001.
    march.id = kind_.mapId * 1000 + ++marches_;
    march.state = SLGTroopState::marching;
    march.line = std::move(line);
    // The line must be set by now, because WalkInTime gets the march and works from it.
    march.walking = WalkInTime(march, seconds);
    return march;
  }

  // Held by reference, so the kind must outlive the settler.
  const SampleMapKind& kind_;
  Ref<SampleMap> map_;
  // 1 is taken and 0 is free.
  TileGrid<char> taken_;
  std::mt19937 random_;
  // Entry 0 is the player's own city. Entries are added and not removed, so an index stays valid
  // while the map is being settled.
  std::vector<std::pair<std::int64_t, TilePoint>> cities_;  // with their players
  std::optional<TilePoint> throne_;                         // of the war of the servers
  int units_ = 0, marches_ = 0;
};

}  // namespace

// The settler lives for this one expression, so its reference to the kind can't outlast the
// argument, while the map lives on through the returned reference.
Ref<SampleMap> SettleSampleMap(const SampleMapKind& kind) { return Settler(kind).Settle(); }
