/*
 * Turns config tables into one SLGMapLayout, answers questions about it, and derives pictures and
 * footprints for units. InitDecorationData picks a chunk table by the flags in gSLGData and has
 * LayoutBuilder read it: decoration kinds first, then chunks with their zones and plants, and last
 * the home zones. The result stays in gSLGData.mapLayout until ClearDecorationData, so a change of
 * those flags takes effect only after a clear. For looks, GetLookType reduces a radar unit to the
 * kind of its goal, GetUnitCfg finds the row for that kind, and the size in that row gives the
 * tiles covered.
 */
#include "game/slg/data_slg_create_unit.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "game/common/level_bound.h"
#include "game/common/stringutils.h"
#include "game/player/config_models.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/unit_kinds.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/ui/node.h"

namespace {

using DataSLGCreateUnit::ReadPlaced, DataSLGCreateUnit::ReadTile;

constexpr int kMostTiles = 1000;

// Empty fields are passed on too, so that positions keep their meaning: "a,,b" makes three calls,
// "a," two, and an empty text one. The views point into the text and must not outlive it.
template <class Function> void ForEachField(std::string_view text, char separator, Function function) {
  for (std::size_t start = 0; start <= text.size();) {
    std::size_t end = start;  // a plain loop, because the fields are too short for find() to pay
    while (end < text.size() && text[end] != separator) ++end;
    function(text.substr(start, end - start));
    start = end + 1;
  }
}

// A number of tiles. A single wrong one in a map's table would cost minutes, or all of the memory.
int ReadTiles(std::string_view field, const std::string& cell, int least) {
  return field.empty() ? 0 : static_cast<int>(BoundCell(ToWholeNumber(field), least, kMostTiles, cell));
}

// One kind of decoration, as read from its row.
struct DecorationKind {
  std::string_view skin;
  bool isBlock = false;
  TilePoint size;
  std::vector<TilePoint> blockOffsets;  // the tiles that it blocks, from its first
};
// The flags in block_param run row by row through the rectangle given by size. With a width of 3,
// flag number 4 (from 0) stands for the offset (1, 1). The skin is a view into the row's text, so
// the row has to stay alive.
DecorationKind ReadKind(const ConfigRow& cfg) {
  const std::string& blocks = cfg.strValue("block_param");
  DecorationKind kind{cfg.strValue("skin"), !blocks.empty(), ReadTile(cfg.strValue("size")), {}};
  int i = 0;
  // The width is the divisor below, so a kind without one gets no blocked tiles.
  if (kind.size.x <= 0) return kind;
  ForEachField(blocks, ',', [&](std::string_view flag) {
    if (ToNumber(flag) == 1) kind.blockOffsets.push_back({i % kind.size.x, i / kind.size.x});
    ++i;
  });
  return kind;
}

// Serves for a single build: Build() moves the layout out, and the builder is of no use
// afterwards.
class LayoutBuilder {
 public:
  // The grids are square and need their size before anything is written to them, hence this first
  // pass over the chunks. Ends are inclusive and tiles count from 0: with the furthest end at
  // "19,9", the side is 20.
  explicit LayoutBuilder(const ConfigTable& chunks) : chunks_(chunks) {
    int side = 0;
    for (const auto& row : chunks.m_rows) {
      const TilePoint end = ReadTile(row->strValue("end"));
      side = std::max({side, end.x + 1, end.y + 1});
    }
    layout_.mapPosCfg = TileGrid<std::int16_t>(side, SLGMapLayout::kNoZone);
    layout_.decorationAt = TileGrid<std::int32_t>(side, SLGMapLayout::kNoDecoration);
  }

  // The kinds must be complete before the first chunk is read, because AddChunk skips plants whose
  // kind it can't find. Keeping the rows in decorationCfgMap also keeps alive the text that the
  // decorations' anim views point to.
  SLGMapLayout Build() {
    for (const auto& row : TD.getTable("ct_slg_map_decoration").m_rows) {
      layout_.decorationCfgMap[row->intValue("id")] = row;
      kinds_[row->intValue("id")] = ReadKind(*row);
    }
    for (const auto& row : chunks_.m_rows) AddChunk(*row);
    AddHomeZones();
    return std::move(layout_);
  }

 private:
  void AddChunk(const ConfigRow& row) {
    const std::int64_t id = row.intValue("id");
    const int zone = row.int32Value("level");
    const TilePoint start = ReadTile(row.strValue("start")), end = ReadTile(row.strValue("end"));
    layout_.tileData[id] = {id, zone, start.x, start.y};
    for (const SLGPlaced& plant : ReadPlaced(row.strValue("plants"))) {
      const auto kind = kinds_.find(plant.cfgId);
      if (kind == kinds_.end()) continue;
      AddDecoration(plant.cfgId, kind->second, {start.x + plant.offset.x, start.y + plant.offset.y});
    }
    // The end tile belongs to the chunk, hence the + 1: from 10 to 19 makes 10 tiles. Where chunks
    // overlap, the later row's zone stays.
    TileRect{start.x, start.y, end.x - start.x + 1, end.y - start.y + 1}.ForEach([&](int x, int y) {
      layout_.mapPosCfg.Set(x, y, static_cast<std::int16_t>(zone));
    });
    if (gSLGData.isCapital) AddBuilding(row, start);
  }

  void AddBuilding(const ConfigRow& row, const TilePoint& start) {
    constexpr int kMiddle = 4;  // from its first tile
    for (const SLGPlaced& building : ReadPlaced(row.strValue("building"))) {
      // The position is stored even if the building has no config row; only the zone needs one.
      // With a chunk starting at 10 and an offset of 2, the middle is at 16.
      layout_.capitalBuildingPosMap[building.cfgId] = {
          start.x + building.offset.x + kMiddle, start.y + building.offset.y + kMiddle};
      const auto cfg = GetSLGBuildingCfgById(building.cfgId);
      if (cfg) layout_.capitalBuildingZoneMap[cfg->int32Value("building_zone")] = building.cfgId;
    }
  }

  // Marks the decoration's tiles with its index in decorationData. Where two decorations share a
  // tile, the one added later holds it.
  void AddDecoration(std::int64_t id, const DecorationKind& kind, const TilePoint& point) {
    const TilePoint& size = kind.size;
    SLGDecorationData decoration{
        .id = id, .point = point, .width = size.x, .height = size.y, .anim = kind.skin, .isBlock = kind.isBlock};
    decoration.blockTiles.reserve(kind.blockOffsets.size());
    for (const TilePoint& offset : kind.blockOffsets) {
      decoration.blockTiles.push_back({point.x + offset.x, point.y + offset.y});
    }
    // Taken before the push_back at the end, when the size is still the index that the new entry
    // will get.
    const auto index = static_cast<std::int32_t>(layout_.decorationData.size());
    const auto put = [&](int x, int y) { layout_.decorationAt.Set(x, y, index); };
    constexpr int kLarge = 4;  // tiles on its longer side
    put(point.x, point.y);
    for (const TilePoint& tile : decoration.blockTiles) put(tile.x, tile.y);
    // A decoration of 4 by 2 tiles that blocks none is entered on all 8, while one of 3 by 3 is
    // entered on its first tile only.
    if (decoration.blockTiles.empty() && std::max(size.x, size.y) >= kLarge) {
      TileRect{point.x, point.y, size.x, size.y}.ForEach(put);
    }
    layout_.decorationData.push_back(std::move(decoration));
  }

  // On the map of several servers, the alliances live around the middle of a three-by-three grid; on the capital's map,
  // clockwise along the edge of a five-by-five one.
  void AddHomeZones() {
    constexpr int kFirstZone = 21;
    constexpr TilePoint kAround[] = {{0, 0}, {1, 0}, {2, 0}, {0, 1}, {2, 1}, {0, 2}, {1, 2}, {2, 2}};
    constexpr TilePoint kEdge[] = {{0, 0}, {1, 0}, {2, 0}, {3, 0}, {4, 0}, {4, 1}, {4, 2}, {4, 3},
                                   {4, 4}, {3, 4}, {2, 4}, {1, 4}, {0, 4}, {0, 3}, {0, 2}, {0, 1}};
    // Zones are numbered from 21 in the order of the places, so reordering a list moves alliances.
    // The first list gives 21 to 28: zone 25 is {2, 1} and begins at (360, 180). The second gives
    // 21 to 36: zone 26 is {4, 1} and begins at (520, 130). On other maps alliStartPosMap stays
    // empty.
    const auto add = [&](const auto& places, int step) {
      int zone = kFirstZone;
      for (const TilePoint& place : places) layout_.alliStartPosMap[zone++] = {place.x * step, place.y * step};
    };
    if (gSLGData.isKVk) {
      add(kAround, 180);
    } else if (gSLGData.isCapital) {
      add(kEdge, 130);
    }
  }

  // Only a reference, so the table must outlive the builder; BuildLayout finishes with it in one
  // expression.
  const ConfigTable& chunks_;
  std::unordered_map<std::int64_t, DecorationKind> kinds_;  // by ID
  SLGMapLayout layout_;
};

Ref<const SLGMapLayout> BuildLayout(const ConfigTable& chunks) {
  return MakeRef<SLGMapLayout>(LayoutBuilder(chunks).Build());
}

// Returns a copy, which stays valid after the layout is cleared.
template <class Key, class Value> std::optional<Value> Find(const std::map<Key, Value>& map, Key key) {
  const auto found = map.find(key);
  return found == map.end() ? std::nullopt : std::optional(found->second);
}

TileRect Around(const TilePoint& middle) { return {middle.x - 1, middle.y - 1, 3, 3}; }

// "base_3": the part after the nation's; "x" is the first look.
std::string ReadLookLevel(const std::string& outfitRule) {
  const auto parts = split(outfitRule, "_");
  return parts.size() != 2 || parts[1] == "x" ? "1" : parts[1];
}

}  // namespace

namespace DataSLGCreateUnit {

// ---- What the tables tell ----

TilePoint ReadTile(const std::string& text) {
  int numbers[2] = {}, count = 0;
  ForEachField(text, text.find('|') == std::string::npos ? ',' : '|', [&](std::string_view field) {
    if (count < 2) numbers[count++] = ReadTiles(field, text, 0);
  });
  return {numbers[0], numbers[1]};
}

std::vector<SLGPlaced> ReadPlaced(const std::string& text) {
  std::vector<SLGPlaced> placed;
  ForEachField(text, '|', [&](std::string_view entry) {
    std::string_view fields[3];
    int count = 0;
    // The three fields are x, y and the ID. Offsets may be negative, since a thing may begin
    // before its chunk's first tile.
    ForEachField(entry, ',', [&](std::string_view field) {
      if (count < 3) fields[count++] = field;
    });
    const auto cfgId = ToWholeNumber(fields[2]);
    // Leaves out just this entry, not the rest of the text. The ID is tested first, so the offsets
    // of such an entry are never read.
    if (!cfgId) return;
    const auto read = [&](int i) { return ReadTiles(fields[i], text, -kMostTiles); };
    placed.push_back({{read(0), read(1)}, *cfgId});
  });
  return placed;
}

// ---- The layout ----

Ref<const SLGMapLayout> InitDecorationData() {
  if (!gSLGData.mapLayout) {
    const char* table =
        gSLGData.isKVk       ? "ct_slg_map_new_kvk"
        : gSLGData.isCapital ? "ct_slg_map_new_kvk_2"
                             : "ct_slg_map_3";
    gSLGData.mapLayout = TD.getTable(table).Derived(BuildLayout);  // cached with the table
  }
  return gSLGData.mapLayout;
}

void ClearDecorationData() { gSLGData.mapLayout = nullptr; }
Ref<const SLGMapLayout> GetLayout() { return gSLGData.mapLayout; }

// Zones below 0 are real values and are returned; only kNoZone turns into an empty result.
std::optional<int> GetMapTileLevelByPos(const TilePoint& pos) {
  const int zone = InitDecorationData()->mapPosCfg.At(pos.x, pos.y);
  return zone == SLGMapLayout::kNoZone ? std::nullopt : std::optional(zone);
}

// Unlike the zone lookups, this doesn't build the layout: before InitDecorationData the result is
// empty.
std::optional<TilePoint> GetCapitalBuildingPos(std::int64_t cfgId) {
  return gSLGData.mapLayout ? Find(gSLGData.mapLayout->capitalBuildingPosMap, cfgId) : std::nullopt;
}

std::optional<TilePoint> GetAlliStartPosByZone(int zone) { return Find(InitDecorationData()->alliStartPosMap, zone); }

// Only the first building of the row counts. Halves are rounded down: in zone 22 of the map of
// several servers, a start of 40, an offset of 3 and a size of 3 give x = 180 + 40 + 3 + 1 = 224.
// An unknown zone counts as the origin (0, 0), and a building without a config row as size 0.
std::optional<TilePoint> GetHomeBuildingPos(std::int64_t rowId, std::optional<int> zone) {
  const auto row = TD.getTable("ct_slg_map_3").row(rowId);
  const auto placed = row ? row->Parsed("building", ReadPlaced) : std::vector<SLGPlaced>();
  if (placed.empty()) return {};
  const TilePoint start = row->Parsed("start", ReadTile), offset = placed[0].offset;
  const TilePoint origin = zone ? GetAlliStartPosByZone(*zone).value_or(TilePoint{}) : TilePoint{};
  const auto building = GetSLGBuildingCfgById(placed[0].cfgId);
  const TilePoint size = building ? building->Parsed("size", ReadTile) : TilePoint{};
  return TilePoint{origin.x + start.x + offset.x + size.x / 2, origin.y + start.y + offset.y + size.y / 2};
}

// ---- Looks ----

void ShowCityLook(const Ref<Node>& picture, const Ref<PlayerSimpleRecord>& owner, bool orNation) {
  const std::int64_t skinId = owner ? owner->curSkins.Get(SKIN_TYPE::CASTLE).cfgId : kDefaultSkin;
  if (skinId != kDefaultSkin) {
    const auto skin = TD.getTable("ct_skin_castle").row(skinId);
    const std::string file = skin ? skin->strValue("res_slg") : "";
    if (!file.empty()) picture->changeFile(file);
    // Goes on to the nation's city only if the skin has no picture and the caller asked for the
    // fallback.
    if (!file.empty() || !orNation) return;
  }
  const int nation = owner && owner->nation > 0 ? owner->nation : 1;
  const int level = owner ? std::max(1, owner->baseLevel) : 1;
  const auto model = GetBuildingEntityDataModel(
      GetEntityDataModelId(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base, nation, level).id);
  const std::string look = model ? ReadLookLevel(model->strValue("outfit_rule")) : "1";
  const std::string nationName = GetNationName(nation);
  picture->changeFile("slg_map_city_" + nationName + look + ".ani");
  const Ref<Node> flag = picture->Find("qizi");
  // Without an owner the flag is left as the city's file has it.
  if (!flag || !owner) return;
  flag->changeFile("bu_flag_" + nationName + ".ani");
  flag->setSkin(nationName);
}

std::string_view GetLookType(const SLGUnitData& unit) {
  if (unit.type != SLGObjectType::radarUnit) return unit.type;
  const auto task = unit.radarUnit ? RadarGetTaskCfg(unit.radarUnit->cfgId) : Ref<ConfigRow>();
  switch (task ? task->intValue("type") : 0) {
    case RadarTaskType::resource: return SLGObjectType::resource;
    case RadarTaskType::box:
    case RadarTaskType::otherBox: return SLGObjectType::box;
    case RadarTaskType::monster: return SLGObjectType::monster;
    default: return {};
  }
}

// A radar unit also needs the matching record, monster or resource, for its goal; without it the
// result is empty, and so is the footprint derived from it.
Ref<ConfigRow> GetUnitCfg(const SLGUnitData& unit) {
  if (!unit.radarUnit) return GetSLGUnitKind(unit).FindCfg();
  const SLGRadarUnit& goal = *unit.radarUnit;
  const std::string_view look = GetLookType(unit);
  if (look == SLGObjectType::monster && goal.monster) return GetMonsterById(goal.monster->cfgId);
  if (look == SLGObjectType::resource && goal.resource) return GetSLGResourceCfgById(goal.resource->cfgId);
  // For a radar unit, the look can only be a box if GetLookType has found the task's row.
  if (look == SLGObjectType::box) return RadarGetBoxCfg(RadarGetTaskCfg(goal.cfgId)->intValue("task_building"));
  return {};
}

void UpdateCitySkin(const Ref<Node>& city, const SLGUnitData& unit) {
  const std::int64_t ownerId = unit.city ? unit.city->pid : unit.shadowCity ? unit.shadowCity->pid : 0;
  ShowCityLook(city->At("body"), GetSLGPlayerById(ownerId));

  // An ID of 0 means no owner and must not pass for the player's own.
  const bool isOwn = ownerId != 0 && ownerId == DataPlayer.GetPlayerID();
  // The first own city drawn after a move uses up the flag, a shadow city included; later calls
  // play the loop.
  if (isOwn && gSLGData.isSelfMoveCity) {  // it lands, once
    city->playAnimation(unit.shadowCity ? "placeholder" : "ui_build_down");
    gSLGData.isSelfMoveCity = false;
  } else {
    city->playLoop(unit.shadowCity ? "placeholder" : "ui_build_yuandi");
  }
  city->At("body_btn")->setVisible(false);
}

std::string GetSLGCurMarchSkin(const SLGMarchData& march) {
  if (march.monster && RadarIsUnitDetails(march.monster->cfgId) == RadarUnitDetails::kTransport) {
    return "slg_map_common_unh_doomplane.ani";
  }
  return "slg_map_common_unh_" + GetNationName(DataPlayer.GetNationType()) + ".ani";
}

// ---- Footprints ----

TileRect GetObjAllTilePos(const SLGUnitData& unit) {
  if (unit.type == SLGObjectType::city || unit.type == SLGObjectType::shadowCity) return Around(unit.point);
  return GetObjTilesBySize2(unit.point, GetUnitCfg(unit));
}

// The width alone picks the case. Widths 1 and 2 start at the point, 3 is centred on it and
// ignores the height, and even widths from 4 up have the point just before their middle. The rest,
// such as 0 or 5, cover nothing.
TileRect GetObjTilesBySize2(const TilePoint& point, const Ref<ConfigRow>& cfg) {
  if (!cfg) return {};
  const TilePoint size = cfg->Parsed("size", ReadTile);
  const auto [width, height] = size;
  if (width == 1 || width == 2) return {point.x, point.y, width, height};
  if (width == 3) return Around(point);
  if (width < 4 || width % 2 != 0) return {};
  // For a point at 10, a length of 4 begins at 9 and covers 9 to 12. An odd height needs floor(),
  // as a cast alone rounds negative values up: a height of 5 at 0 begins at -2, not -1.
  const auto begin = [](int middle, int length) { return static_cast<int>(std::floor(middle - length / 2.0 + 1)); };
  return {begin(point.x, width), begin(point.y, height), width, height};
}

}  // namespace DataSLGCreateUnit
