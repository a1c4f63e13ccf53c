/*
 * Keeps the maze's state in one global store and works out from it, together with the config
 * tables, what the board, the tasks and the phase look like. The update functions write what
 * arrives; changes of single cells are also queued in updateCells until ClearMazeUpdateCell
 * empties it. Board queries join a config row with the cell record of the same ID, and a missing
 * record means that the cell is covered. The layer's table is chosen by levelId, so that has to be
 * stored before cells are looked up.
 */
#include "game/maze/data_maze.h"

#include <algorithm>
#include <utility>

#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/maze/maze_messages.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/wrapping_sum.h"

MazeData gDataMaze;

namespace {

// An absent value keeps the held one, whereas a given zero or empty value replaces it.
template <class Value> void Take(Value& held, const std::optional<Value>& given) {
  if (given) held = *given;
}

// An item under a slab is always seen.
bool IsSeenThrough(int kind) {
  // The first three tests are about the cell's own content; the last makes all kinds visible once
  // the detector is held.
  return kind == MazeCellType::shovel || kind == MazeCellType::map || kind == MazeCellType::detector ||
         MazeHaveItemById(MazeCellType::detector);
}

}  // namespace

// The cached boards go as well, so a reference from GetMazeMapCfgById must not be kept across this
// call.
void ClearDataMaze() { gDataMaze = MazeData(); }

// ---- Storing what the server sends ----

void UpdateMazeData(const MazeReply& reply) {
  auto& maze = gDataMaze;
  if (reply.id) maze.levelId = std::max<std::int64_t>(*reply.id, 0);
  Take(maze.mapId, reply.mapId);
  // A new maze comes without any of these, and nothing of the last one may stay. A reply without a layer only tells of
  // some of them.
  const bool isWhole = reply.id.has_value();
  // In a whole reply an empty container clears the held one; in a partial reply it means that
  // nothing was said. What does arrive replaces the held container and isn't merged into it.
  if (isWhole || !reply.cells.empty()) maze.cells = reply.cells;
  if (isWhole || !reply.cellSkins.empty()) maze.cellSkins = reply.cellSkins;
  if (isWhole || !reply.itemId.empty()) maze.itemId = reply.itemId;
  if (isWhole || reply.passTime != 0) maze.passTime = reply.passTime;
  Take(maze.mineData, reply.mineData);
  Take(maze.settleTiming, reply.settleTiming);
  // Changes still waiting belong to the board before this reply, so they are dropped.
  ClearMazeUpdateCell();
}

void UpdateMazeCell(const Ref<MazeCellRecord>& cell, const Ref<PlayerSimpleRecord>& player) {
  if (!cell) return;
  // Creates an empty entry for an unknown cell. As this refers to the slot itself, the old record
  // has to be compared before the last line overwrites it.
  Ref<MazeCellRecord>& held = gDataMaze.cells[cell->dataId];
  const bool isOpen = !held || (held->block && !cell->block);  // the boss has a record under his slab
  gDataMaze.updateCells.push_back(
      {.dataId = cell->dataId,
       .isOpen = isOpen,
       .diffHp = isOpen ? 0 : WrappingSum(held->cellRemainHp, WrappingSum(~cell->cellRemainHp, 1)),
       .player = player});
  held = cell;
}

void UpdateMazeMine(const std::optional<MazeMemberRecord>& record) { Take(gDataMaze.mineData, record); }

void UpdateMazeItem(int kind) {
  // Keeps each kind once and in the order of finding, even if it is reported again.
  if (!MazeHaveItemById(kind)) gDataMaze.itemId.push_back(kind);
}

void UpdateMazeTaskReward(std::int64_t id) {
  auto& claimed = gDataMaze.mineData.rewardIds;
  if (id != 0) return claimed.push_back(id);
  // For ID 0 the loop ends at the present layer or at the first number without a row. Levels
  // claimed earlier are added a second time, which makes no difference to Holds.
  for (std::int64_t level = 1; level <= gDataMaze.levelId && GetMazeMapLevelCfgById(level); ++level)
    claimed.push_back(level);
}

void UpdateMazeRank(int rankType, const Ref<RankReply>& reply) { gDataMaze.rankData[rankType] = reply; }

void ClearMazeUpdateCell() { gDataMaze.updateCells.clear(); }

// ---- Config ----

Ref<ConfigRow> GetMazeMapLevelCfgById(std::int64_t levelId) { return TD.getTable("ct_maze_map").row(levelId); }
Ref<ConfigRow> GetMazeMapCellCfgById(std::int64_t mapId) { return TD.getTable("ct_maze_map_cell").row(mapId); }
Ref<ConfigRow> GetMazeCellTypeCfgById(int kind) { return TD.getTable("ct_maze").row(kind); }

// Each layer has its own table: on layer 3 this is "ct_maze_data3".
ConfigTable& GetMazeMapLevelCfg() { return TD.getTable("ct_maze_data" + std::to_string(gDataMaze.levelId)); }

// Builds the board on first use and returns the stored one afterwards; an unknown layout stays
// stored as an empty board. Adding other boards doesn't move this one, because map elements keep
// their place.
const std::map<std::pair<int, int>, Ref<ConfigRow>>& GetMazeMapCfgById(std::int64_t mapId) {
  // The same layout may come again on another layer, with other cells.
  const auto [found, isNew] = gDataMaze.mazeMapCfg.try_emplace({gDataMaze.levelId, mapId});
  const auto layout = isNew ? GetMazeMapCellCfgById(mapId) : Ref<ConfigRow>();
  if (!layout) return found->second;
  for (const std::int64_t id : layout->Parsed("cell_id", SplitIds)) {
    if (const auto cell = GetMazeMapLevelCfg().row(id)) {
      const auto column = cell->int32Value("pos_x"), row = cell->int32Value("pos_y");
      found->second[{column, row}] = cell;
    }
  }
  return found->second;
}

std::vector<Ref<ConfigRow>> GetMazeRankCfgs(int rankRange) {
  return SortRows(TD.getTable("ct_maze_rank_reward").rowsInt("rank_range", rankRange), "id");
}

Ref<ConfigRow> GetMazeRankCfg(int rankRange, int rank) {
  for (const auto& row : GetMazeRankCfgs(rankRange)) {
    const auto& band = row->Parsed("rank", SplitIds);
    // The first and last numbers bound the band, both included: 4 and 10 cover the places 4 to 10,
    // and a single 1 covers just the first place.
    if (!band.empty() && band.front() <= rank && rank <= band.back()) return row;
  }
  return {};
}

// ---- The board ----

Ref<MazeCellRecord> GetMazeCellDataById(std::int64_t dataId) { return FindRecord(gDataMaze.cells, dataId); }

bool MazeHaveItemById(int kind) { return Holds(gDataMaze.itemId, kind); }

MazeCellState GetMazeCellStateById(const Ref<ConfigRow>& cellRow) {
  const std::int64_t id = cellRow->intValue("id");
  const int kind = cellRow->int32Value("npc_id");
  const bool isBoss = kind == MazeCellType::monster3;
  // The boss's strength depends on the layer and stands in its "bosshp"; other kinds have a fixed
  // "hp" in ct_maze. Without a record the cell is reported at full strength.
  const auto strength = isBoss ? GetMazeMapLevelCfgById(gDataMaze.levelId) : GetMazeCellTypeCfgById(kind);
  MazeCellState state;
  state.progressMaxNum = strength ? strength->intValue(isBoss ? "bosshp" : "hp") : 0;
  state.progressCurNum = state.progressMaxNum;
  if (const auto skin = gDataMaze.cellSkins.find(id); skin != gDataMaze.cellSkins.end()) {
    state.obstacleSkin = skin->second;
  }
  const auto cell = GetMazeCellDataById(id);
  if (cell) {
    state.progressCurNum = cell->cellRemainHp;
    state.isClear = cell->clear;
  }
  // A boss may have a record while still under his slab, so for him the record alone doesn't mean
  // open.
  const bool isCovered = !cell || (isBoss && cell->block);
  state.anim = !isCovered ? "open_obstacle" : IsSeenThrough(kind) ? "detector" : "slabstone";
  return state;
}

// Looks at the cells around the given one. With (3,2) open and empty, (4,2) is "green"; if (4,1)
// is open with 30 strength left, it turns "red". Without an empty neighbour it stays "ordinary",
// even beside a monster.
std::string GetMazeCellUnlockSkin(std::int64_t dataId) {
  const auto cell = GetMazeMapLevelCfg().row(dataId);
  if (!cell) return "ordinary";
  const int column = cell->int32Value("pos_x"), row = cell->int32Value("pos_y");
  const auto& board = GetMazeMapCfgById(gDataMaze.mapId);
  const bool hasShovel = MazeHaveItemById(MazeCellType::shovel);
  bool hasOpening = false, isLocked = false;
  for (int dx = -1; dx <= 1; ++dx) {
    for (int dy = -1; dy <= 1; ++dy) {
      const bool isDiagonal = dx != 0 && dy != 0;
      // Diagonal neighbours count only while the shovel is held, and even then they can open the
      // way but not lock it.
      if ((dx == 0 && dy == 0) || (isDiagonal && !hasShovel)) continue;
      const auto place = board.find({column + dx, row + dy});
      if (place == board.end()) continue;
      const auto neighbour = GetMazeCellDataById(place->second->intValue("id"));
      // A neighbour still under its slab neither opens nor locks.
      if (!neighbour || neighbour->block) continue;
      if (neighbour->cellRemainHp <= 0) {
        hasOpening = true;
      } else if (!isDiagonal) {
        isLocked = true;
      }
    }
  }
  if (!hasOpening) return "ordinary";
  return isLocked ? "red" : "green";
}

std::vector<MazeTaskEntry> GetMazeTaskData() {
  const auto& claimed = gDataMaze.mineData.rewardIds;
  std::vector<MazeTaskEntry> tasks;
  for (const auto& row : TD.getTable("ct_maze_map").m_rows) {
    // The level is the row's place in the table, so the rows must be in the order of the levels
    // for the comparison with the claimed ones to fit.
    const int level = static_cast<int>(tasks.size()) + 1;
    // On layer 4 the levels 1 to 3 are reached; once the maze is cleared, all are.
    const bool isReached = gDataMaze.passTime > 0 || gDataMaze.levelId > level;
    tasks.push_back({row, level, GetReachedState(isReached, Holds(claimed, level))});
  }
  // Sorts by the numeric order of ClaimState first, then by ID, so reordering that enum would
  // reorder the tasks.
  std::ranges::stable_sort(tasks, {}, [](const MazeTaskEntry& task) {
    return std::pair(task.state, task.cfg->intValue("id"));
  });
  return tasks;
}

MazePhase IsMazePass() {
  const ServerTiming& settling = gDataMaze.settleTiming;
  const double now = ExactServerSeconds();
  // Settling is tested before passTime and so outranks a cleared maze. The start is in
  // milliseconds and is divided by 1000.0 to keep its fraction; both ends are excluded, and a
  // start of 0 means no settling.
  if (settling.startTime > 0 && settling.startTime / 1000.0 < now && now < settling.EndTime()) {
    return {MazePhase::kSettling, settling.EndSecond()};
  }
  return {gDataMaze.passTime > 0 ? MazePhase::kCleared : MazePhase::kInPlay};
}
