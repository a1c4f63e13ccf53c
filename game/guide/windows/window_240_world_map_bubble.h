// Windows 240 to 243 float over the host's campaign map, which opens, moves and closes them: the rewards of two areas
// (240, 241), the reward of a point (242), and the way to the radar for a locked area (243).
#pragma once

#include <cstdint>

struct WorldMapBubbleParam {
  std::int64_t areaId = 0;   // area_id in ct_worldmap_area
  std::int64_t pointId = 0;  // row of ct_worldmap_point; for 242
};
