// The maze's messages (game/maze/data_maze.h).
#pragma once

#include "game/maze/data_maze.h"
#include "game/rank/data_rank.h"
#include "host/net/deed.h"

struct MazeReply {
  std::optional<std::int64_t> id, mapId;
  std::int64_t passTime = 0;
  std::map<std::int64_t, Ref<MazeCellRecord>> cells;
  std::map<std::int64_t, std::string> cellSkins;
  std::vector<int> itemId;
  std::optional<MazeMemberRecord> mineData;
  std::optional<ServerTiming> settleTiming;
  // TakeBox ignores it unless its id is positive, and the stored box then stays.
  std::optional<MazeRandomBoxRecord> box;
};
struct MazeRequest {
  static constexpr auto kMessage = "Protocol4401";
  using Reply = MazeReply;
};

struct MazeOperateReply {
  std::optional<MazeMemberRecord> mineData;
  std::optional<MazeRandomBoxRecord> box;
};
struct MazeOpenCellRequest {
  static constexpr auto kMessage = "Protocol4402";
  using Reply = MazeOperateReply;
  std::int64_t dataId = 0;

  // The deed has the same name and ID as in MazeOperateCellRequest, so opening cell 12 and
  // operating it count as one and the same deed.
  host::Deed Once() const { return host::Deed("maze cell", dataId); }
};
struct MazeOperateCellRequest {
  static constexpr auto kMessage = "Protocol4403";
  using Reply = MazeOperateReply;
  std::int64_t dataId = 0;
  // Being optional, it lets a request without a cost differ from one with a cost of 0.
  std::optional<int> costValue;

  // The cost isn't part of the deed: operating cell 12 for 1 and for 3 gives the same one.
  host::Deed Once() const { return host::Deed("maze cell", dataId); }
};

struct MazeLogRequest {
  static constexpr auto kMessage = "Protocol4404";
  using Reply = MazeLogReply;
};

struct MazeRewardReply {
  Ref<Award> award;
};
struct MazeRewardRequest {
  static constexpr auto kMessage = "Protocol4405";
  using Reply = MazeRewardReply;
  // The reply doesn't repeat this ID, so RequestMazeGetReward has to remember it.
  std::int64_t id = 0;
};

struct MazeRankRequest {
  static constexpr auto kMessage = "Protocol4406";
  using Reply = RankReply;
  // True asks for the list stored under 1, false for the one under 2.
  bool isZone = false;
};

struct MazeEnergyReply {
  std::optional<MazeMemberRecord> member;
};
struct MazeEnergyRequest {
  static constexpr auto kMessage = "Protocol4407";
  using Reply = MazeEnergyReply;
  int mode = 0, count = 0;

  // The count is left out, so two purchases of one mode are the same deed whatever their size.
  // OpenBuyEnergyWindow relies on this when it asks with the mode alone.
  host::Deed Once() const { return host::Deed("maze energy", mode); }
};

struct MazeBoxReply {
  std::optional<MazeRandomBoxRecord> box;  // absent when it was opened
  Ref<Award> reward;
};
struct MazeBoxRequest {
  static constexpr auto kMessage = "Protocol4408";
  using Reply = MazeBoxReply;
};

// There is no Reply type, as the server sends this unasked.
struct MazeCellsPush {
  static constexpr auto kMessage = "Protocol24401";
  std::vector<Ref<MazeCellRecord>> cells;
  Ref<PlayerSimpleRecord> player;
  std::vector<int> itemId;
};
struct MazeNextLayerPush {
  // It has no fields: its arrival is the whole message.
  static constexpr auto kMessage = "Protocol24402";
};
