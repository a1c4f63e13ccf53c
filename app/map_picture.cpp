/*
 * Turns the shared map into lines of text, and a place named in text back into a position on the
 * screen. PaintMap writes a heading from gSLGData and the camera, then a line for each shown
 * object up to a limit, marches and units being worded by separate helpers. FindOnMap goes the
 * other way, from the same shown objects or plain coordinates. Both use one test for what is in
 * sight.
 */
#include "app/map_picture.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/command.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/corps/data_corps.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/enums.h"
#include "game/slg/unit_kinds.h"
#include "host/config_table.h"
#include "host/scene.h"

namespace {

// Objects listed before the rest become a count: 34 of them give 30 lines and "... and 4 more".
constexpr std::size_t kMost = 30;

std::string TellTimeLeft(const ServerTiming& timing) {
  // Empty once the end is reached or past, and callers then leave out the time altogether.
  const std::int64_t left = timing.EndSecond() - ServerSeconds();
  return left > 0 ? timeutils::FormatTimePeriod(left).text : "";
}

std::string TellOwner(std::int64_t playerId) {
  const auto player = GetSLGPlayerById(playerId);
  // GetTargetState must return 1 to 3 here, as it picks the relation by position: 1 is the player
  // himself, 2 his alliance, 3 anybody else.
  constexpr const char* kRelations[] = {" (you)", " (of your alliance)", ""};
  return player ? player->name + kRelations[GetTargetState(player) - 1] : "somebody";
}

std::string Describe(const SLGMarchData& march) {
  // A march that isn't walking has no time to tell. Of the states only `backing` gets another
  // word; the others appear as they are.
  const std::string left = march.walking ? TellTimeLeft(march.walking->timing) : "";
  const std::string state = march.state == SLGTroopState::backing ? "returning" : march.state;
  return "march " + ToText(march.id) + "  " + (march.player ? TellOwner(march.senderId) : "enemies") + ", " + state +
         (left.empty() ? "" : " for " + left);
}

// Positions exactly on the edge of the screen count as in sight.
bool IsInSight(const SLGUnionMapView& map, const Point& tile) {
  const Point point = map.TileToScreen(tile);
  const auto [width, height] = map.GetScreenSize();
  return point.x >= 0 && point.y >= 0 && point.x <= width && point.y <= height;
}

}  // namespace

std::string DescribeUnit(const SLGUnitData& unit) {
  // A real city comes before a shadow. When its owner isn't known, TellOwner says "somebody" and
  // the level is left out.
  if (const auto city = unit.city ? unit.city : unit.shadowCity) {
    const auto owner = GetSLGPlayerById(city->pid);
    std::string text = unit.city ? "city of " : "shadow of the city of ";
    text += TellOwner(city->pid);
    if (owner) text += ", level " + ToText(owner->baseLevel);
    if (!city->protecting) return text;
    // Must come before the time is worked out, as an endless shield is told without one. One that
    // has run out yields an empty time and isn't mentioned.
    if (city->protecting->IsEndless()) return text + ", shielded";
    const std::string left = TellTimeLeft(*city->protecting);
    return text + (left.empty() ? "" : ", shielded for " + left);
  }
  const auto row = DataSLGCreateUnit::GetUnitCfg(unit);
  // Without a row in the table the bare type stands in for the name.
  std::string text = row ? tr(row->strValue("name"), {row->intValue("level")}) : unit.type;
  // The names of all others that have a level tell it.
  if (row && GetSLGUnitKind(unit).monster && !GetRallyBoss(unit)) text += " " + ToText(row->intValue("level"));
  if (unit.resource && unit.resource->occupier)
    text += ", " + TellOwner(unit.resource->occupier->pid) + " gathers there";
  return text;
}

std::optional<TilePoint> ReadTile(const std::string& text) {
  // Without a comma, find returns npos; both cuts are held to the length of the text, because
  // substr throws beyond it. "47,52" has its comma at 2 and splits into "47" and "52"; "47" leaves
  // the second half empty.
  const std::size_t comma = std::min(text.find(','), text.size());
  const auto x = ReadWhole(text.substr(0, comma)), y = ReadWhole(text.substr(std::min(comma + 1, text.size())));
  return x && y ? std::optional(TilePoint{*x, *y}) : std::nullopt;
}

std::vector<std::string> PaintMap(const SLGUnionMapView& map,
                                  const std::function<std::string(const Ref<Node>& label)>& read) {
  const TilePoint middle = gSLGData.centerTile.value_or(TilePoint{});
  const double zoom = SceneManager.GetCurScene()->GetGame()->GetCameraScale();
  std::vector<std::string> lines{fmt::format("looking at {},{}, zoom {:.2f}", middle.x, middle.y, zoom)};
  if (!gSLGData.selfCityIsInScreen) lines[0] += fmt::format("; your city is {} tiles away", gSLGData.selfCityDistance);
  const auto shown = map.GetShownObjects();
  for (std::size_t i = 0; i < std::min(shown.size(), kMost); ++i) {
    const ShownMapObject& object = shown[i];
    lines.push_back(
        object.march
            ? Describe(*object.march)
            : fmt::format("{},{}  {}", object.unit->point.x, object.unit->point.y, DescribeUnit(*object.unit)));
    for (const Ref<Node>& label : object.labels) {
      // Labels for which `read` returns nothing leave no empty " | " behind.
      if (const std::string text = read(label); !text.empty()) lines.back() += " | " + text;
    }
  }
  if (shown.size() > kMost) lines.push_back(fmt::format("... and {} more", shown.size() - kMost));
  // Added after the limit, so a crowded map can't push the rally point out of the list.
  if (const auto rally = gSLGData.rallyPoint; rally && IsHasCorps()) {
    const auto& [x, y] = rally->point;
    const Point tile{static_cast<double>(x), static_cast<double>(y)};
    if (IsInSight(map, tile)) lines.push_back(fmt::format("{},{}  {}", x, y, tr("loc_corps_rally_point")));
  }
  return lines;
}

std::optional<Point> FindOnMap(const std::string& text) {
  const auto map = GetSLGUnionMap();
  if (!map) return {};
  std::optional<Point> tile;
  if (const auto named = ReadTile(text)) {
    tile = Point{static_cast<double>(named->x), static_cast<double>(named->y)};
  } else if (constexpr std::string_view kMarch = "march "; text.starts_with(kMarch)) {
    // With an unreadable number `id` is empty and equals no march, so the result is empty; a
    // readable one that isn't shown is refused.
    const auto id = ReadWhole(text.substr(kMarch.size()));
    for (const ShownMapObject& object : map->GetShownObjects()) {
      if (object.march && object.march->id == id) tile = object.tile;
    }
    if (id && !tile) throw Refusal("the map shows no such march");
  }
  if (!tile) return {};
  // Holds for marches as well as tiles. The refusal names the whole tile to go to, as coordinates
  // are doubles here.
  if (!IsInSight(*map, *tile)) {
    throw Refusal(fmt::format("that is beyond the screen; see: go {:.0f},{:.0f}", tile->x, tile->y));
  }
  return map->TileToScreen(*tile);
}
