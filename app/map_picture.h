// The shared map as a person reads it: where the camera looks, and what is shown around there.
//
//   looking at 47,52, zoom 1.00; your city is 12 tiles away
//   48,51  city Anna, level 12, of your alliance, shielded for 01:02:03 | [S1]Anna  12
//   46,55  Wolf pack 12
//   march 7  Ben, marching
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/slg/windows/window_620_slg_union_map.h"

std::vector<std::string> PaintMap(const SLGUnionMapView& map,
                                  const std::function<std::string(const Ref<Node>& label)>& read);

std::string DescribeUnit(const SLGUnitData& unit);           // "city of Anna, level 12", "Wolf pack 12"
std::optional<TilePoint> ReadTile(const std::string& text);  // "47,52"

// The position on the screen of a tile ("47,52") or a march ("march 7"); empty when the text names neither, or there is
// no map. Refuses a position off the screen.
std::optional<Point> FindOnMap(const std::string& text);
