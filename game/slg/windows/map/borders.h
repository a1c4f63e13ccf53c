// Territories: their borders are drawn a chunk at a time.
#pragma once

#include <array>
#include <cstdint>
#include <map>

#include "game/slg/data_slg_create_unit.h"
#include "game/slg/windows/map/stage.h"

class MapBorders {
 public:
  explicit MapBorders(const MapStage& stage) : stage(stage) {}
  void Open(const Ref<const SLGMapLayout>& mapLayout);
  void UpdatePartKVKAlliOccupyLine();  // what the server has changed

 private:
  void UpdateKVKAlliOccupyLine(const std::map<std::int64_t, std::int64_t>& chunkMap);  // from chunk to owner
  void UpdateOneTileOccupyLine(std::int64_t tileId, std::int64_t alliId);

  const MapStage& stage;
  Ref<const SLGMapLayout> layout;
  Ref<Node> kvkAlliLineNode;
  std::map<std::int64_t, std::array<Ref<Node>, 12>> borderPieces;  // by chunk, in the order of the table in borders.cpp
};
