// The records in which the host and the server speak of the player, buildings and research. The layer gets them as
// encoded bytes and decodes them with MessageCodec.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "host/net/codec.h"

struct EmptyReply {};  // for replies whose fields nobody reads

struct TRBBuilding {
  static constexpr auto kMessage = "TRBBuilding";
  std::optional<std::int64_t> id, modelId;
  std::optional<int> level, state;
  std::optional<std::int64_t> completeTime;  // ms
  UnknownFields unknown;
};

struct TRBBuildingList {
  static constexpr auto kMessage = "TRBBuildingList";
  std::vector<TRBBuilding> allBuildings;
};

struct TRBTechnology {
  static constexpr auto kMessage = "TRBTechnology";
  std::optional<std::int64_t> type, modelId;
  std::optional<int> level;
  std::optional<std::int64_t> completeTime;  // ms
  UnknownFields unknown;
};

struct TRBGamePlayer {
  static constexpr auto kMessage = "TRBGamePlayer";
  std::optional<std::int64_t> id;
  std::optional<std::string> name;
  std::optional<int> level, nation, changeNationNum, guideValue;
  std::optional<double> gold, wood, oil, iron, diamond, badge;
  std::optional<double> maxGold, maxWood, maxOil, maxIron, maxBadge;
  std::vector<int> unlockedResources;
  UnknownFields unknown;
};
