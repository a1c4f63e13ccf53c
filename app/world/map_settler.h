// What stands on a sample map when the player first gets there: cities, monsters, yards, and one of each rare kind.
#pragma once

#include <cstdint>

#include "app/world/sample_map.h"
#include "host/enums.h"

struct SampleMapKind {
  const char* name;
  int scene;
  std::int64_t mapId;
  int side;
  const char* layout;  // the table of its chunks
  TilePoint city;      // the sample player's
  int monsters;        // the ID of those of the first level
};
constexpr SampleMapKind kSampleMapKinds[] = {
    {"union", SCENE_TYPE::SCENE_SLG_UNION, 1, 110, "ct_slg_map_3", {47, 52}, 1},
    {"kvk", SCENE_TYPE::SCENE_SLG_KVK, 2, 350, "ct_slg_map_new_kvk", {62, 55}, 101},
    {"capital", SCENE_TYPE::SCENE_SLG_CAPITAL, 3, 410, "ct_slg_map_new_kvk_2", {12, 29}, 201}};

Ref<SampleMap> SettleSampleMap(const SampleMapKind& kind);
