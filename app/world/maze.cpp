// The treasure maze of the sample player's alliance.
#include <algorithm>

#include "app/world.h"
#include "game/items/award.h"
#include "game/maze/maze_messages.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

struct SampleMaze {
  std::int64_t level = 1, passTime = 0;
  std::map<std::int64_t, Ref<MazeCellRecord>> cells;
  std::vector<int> items;
  MazeMemberRecord member;
  std::vector<LogEntryRecord> logs;
  std::int64_t openedCells = 0;
};
SampleMaze maze;

ConfigTable& Cells() { return TD.getTable("ct_maze_data" + std::to_string(maze.level)); }

int KindOf(std::int64_t cellId) {
  const auto row = Cells().row(cellId);
  return row ? static_cast<int>(row->intValue("npc_id")) : MazeCellType::kongdi;
}

std::int64_t StrengthOf(int kind) {
  if (kind == MazeCellType::monster3) return TD.getTable("ct_maze_map").row(maze.level)->intValue("bosshp");
  return TD.getTable("ct_maze").row(kind)->intValue("hp");
}

void EnterLevel(std::int64_t level) {
  maze.level = level;
  maze.cells.clear();
  for (const auto& row : Cells().m_rows) {
    const std::int64_t id = row->intValue("id");
    const int kind = static_cast<int>(row->intValue("npc_id"));
    if (kind == MazeCellType::enter) maze.cells[id] = MakeRef<MazeCellRecord>(MazeCellRecord{.dataId = id});
    if (kind == MazeCellType::monster3) {  // its strength shows from the start
      maze.cells[id] =
          MakeRef<MazeCellRecord>(MazeCellRecord{.dataId = id, .cellRemainHp = StrengthOf(kind), .block = true});
    }
  }
}

MazeReply Describe() {
  MazeReply reply{.id = maze.level, .mapId = maze.level, .passTime = maze.passTime};
  reply.cells = maze.cells;
  reply.itemId = maze.items;
  reply.mineData = maze.member;
  return reply;
}

// Everybody hears what one does.
void Tell(LocalServer& server, const Ref<MazeCellRecord>& cell, const std::string& logKey, std::int64_t damage = 0) {
  const std::string name = server.player.name.value_or("");
  const auto player =
      MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = server.player.id.value_or(0), .name = name});
  maze.cells[cell->dataId] = cell;
  maze.logs.insert(maze.logs.begin(),
                   {.time = host::clocks.serverTime,
                    .logKey = logKey,
                    .logArgs = {name, std::to_string(damage), std::to_string(KindOf(cell->dataId))}});
  server.Push(MazeCellsPush{{cell}, player, maze.items});
}

MazeOperateReply Open(LocalServer& server, std::int64_t id) {
  if (maze.member.moveValue > 0 && Cells().row(id)) {
    --maze.member.moveValue;
    ++maze.openedCells;
    const auto cell = MakeRef<MazeCellRecord>(MazeCellRecord{.dataId = id, .cellRemainHp = StrengthOf(KindOf(id))});
    Tell(server, cell, "loc_maze_log_open");
  }
  return {.mineData = maze.member};
}

MazeOperateReply Operate(LocalServer& server, const MazeOperateCellRequest& request) {
  const auto held = maze.cells.find(request.dataId);
  if (held == maze.cells.end()) return {.mineData = maze.member};
  const int kind = KindOf(request.dataId);
  if (kind == MazeCellType::exit) {
    if (maze.level < std::ssize(TD.getTable("ct_maze_map").m_rows)) {
      EnterLevel(maze.level + 1);
      server.Push(MazeNextLayerPush{});
    } else {
      maze.passTime = 86'400;
    }
    return {.mineData = maze.member};
  }
  const auto cell = MakeRef<MazeCellRecord>(*held->second);
  if (kind >= MazeCellType::shovel) {
    if (std::ranges::find(maze.items, kind) == maze.items.end()) maze.items.push_back(kind);
    cell->clear = true;
    Tell(server, cell, "loc_maze_log_open");
    return {.mineData = maze.member};
  }
  std::int64_t& energy = kind == MazeCellType::rock ? maze.member.moveValue : maze.member.attackValue;
  const std::int64_t spent = std::min<std::int64_t>(energy, request.costValue.value_or(1));
  constexpr std::int64_t kDamage = 10;  // for a unit of energy
  energy -= spent;
  const std::int64_t damage = std::min(cell->cellRemainHp, spent * kDamage);
  cell->cellRemainHp -= damage;
  cell->clear = cell->cellRemainHp == 0;
  Tell(server, cell, "loc_maze_log_attack", damage);
  MazeOperateReply reply{.mineData = maze.member};
  if (kind == MazeCellType::monster2 && cell->clear) reply.box = MazeRandomBoxRecord{.id = 1};
  return reply;
}

const SampleWorldPart kMaze([](LocalServer& server) {
  const std::int64_t now = host::clocks.serverTime / 1000;
  maze = {.member = {.moveValue = 60, .attackValue = 12, .moveLastCd = now, .attackCd = now}};
  EnterLevel(1);
  server.On<MazeRequest>([](const MazeRequest&) { return Describe(); });
  server.On<MazeOpenCellRequest>(
      [&server](const MazeOpenCellRequest& request) { return Open(server, request.dataId); });
  server.On<MazeOperateCellRequest>(
      [&server](const MazeOperateCellRequest& request) { return Operate(server, request); });
  server.On<MazeLogRequest>([](const MazeLogRequest&) {
    MazeLogReply reply{.logs = maze.logs};
    reply.stats.push_back(
        {.moveValue = maze.member.moveValue, .attackValue = maze.member.attackValue, .consumeStat = maze.openedCells});
    return reply;
  });
  server.On<MazeRewardRequest>([](const MazeRewardRequest& request) {
    constexpr int kDiamonds = 4;
    auto& claimed = maze.member.rewardIds;
    std::int64_t diamonds = 0;
    for (std::int64_t level = 1; level < maze.level; ++level) {
      if ((request.id != 0 && request.id != level) || std::ranges::find(claimed, level) != claimed.end()) continue;
      claimed.push_back(level);
      diamonds += 20 * level;
    }
    if (diamonds == 0) return MazeRewardReply{};
    return MazeRewardReply{MakeRef<Award>(Award{.resources = {{kDiamonds, diamonds}}})};
  });
  server.On<MazeEnergyRequest>([](const MazeEnergyRequest& request) {
    maze.member.moveValue += request.count;
    return MazeEnergyReply{maze.member};
  });
  server.On<MazeBoxRequest>([](const MazeBoxRequest&) {
    constexpr int kGold = 0;
    return MazeBoxReply{{}, MakeRef<Award>(Award{.resources = {{kGold, 5'000}}})};
  });
});

}  // namespace
