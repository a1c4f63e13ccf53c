// The treasure maze, which the members of an alliance clear together, layer by layer.
//
// A layer is a board of 10 columns and 6 rows, covered by slabs. `gDataMaze` holds what the server has sent; a cell
// without a record is still covered. Replies to the player's own requests only contain the energies: changes on the
// board are pushed to every member, together with the player who made them.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/common/log_entry.h"
#include "game/common/server_timing.h"
#include "game/task/war_tasks.h"
#include "host/ref.h"

class ConfigRow;
class ConfigTable;
struct Award;
struct PlayerSimpleRecord;
struct RankReply;

// Windows that take nothing.
inline constexpr int kMazeWindow = 1090, kMazeTasksWindow = 1093, kMazeRankWindow = 1094;
inline constexpr int kMazeBoxWindow = 1096, kMazeReminderWindow = 1097;

inline constexpr std::int64_t kMazeEnergyPrice = 100;    // diamonds, for a move or an attack
inline constexpr std::int64_t kHighestMazeLevel = 1000;  // a score above it is the time that the whole maze took, in ms

// What lies in a cell, a row of ct_maze. The last three are items, which the alliance holds once they are picked up.
namespace MazeCellType {
inline constexpr int enter = 1;
inline constexpr int exit = 2;
inline constexpr int monster1 = 3;
inline constexpr int monster2 = 4;
inline constexpr int monster3 = 5;  // the boss
inline constexpr int rock = 6;
inline constexpr int kongdi = 7;  // nothing
inline constexpr int block1 = 8;  // a slab
inline constexpr int block2 = 9;  // a slab that is seen through
inline constexpr int shovel = 10;
inline constexpr int detector = 11;
inline constexpr int map = 12;
}  // namespace MazeCellType

// ---- Records ----

struct MazeCellRecord {
  std::int64_t dataId = 0;        // its row in the layer's table
  std::int64_t cellRemainHp = 0;  // of a monster or a rock; 0: nothing blocks the cell
  bool block = false;             // still under its slab: only the boss, whose strength shows beforehand
  bool clear = false;             // what lay there is gone
};

// The player's own state.
struct MazeMemberRecord {
  std::int64_t moveValue = 0, attackValue = 0;
  std::int64_t moveLastCd = 0, attackCd = 0;  // since when the next unit is recovering, in seconds
  std::vector<std::int64_t> rewardIds;        // the levels whose reward was claimed
};

// A change that the board has yet to play.
struct MazeUpdateCellEntry {
  std::int64_t dataId = 0;
  bool isOpen = false;             // it was covered before
  std::int64_t diffHp = 0;         // the damage
  Ref<PlayerSimpleRecord> player;  // who did it
};

struct MazeRandomBoxRecord {
  std::int64_t id = 0;          // row of ct_maze_drop_box; 0: no box waits
  std::vector<int> improveNum;  // for each attempt to improve it: 0 when it failed
};

struct MazeStatEntry {
  Ref<PlayerSimpleRecord> playerInfo;
  std::int64_t moveValue = 0, attackValue = 0, consumeStat = 0;
};
struct MazeLogReply {
  std::vector<LogEntryRecord> logs;
  std::vector<MazeStatEntry> stats;
};

// ---- The store ----

struct MazeData {
  std::int64_t levelId = 0;   // the layer, a row of ct_maze_map; 0 until the maze is loaded
  std::int64_t mapId = 0;     // how the layer is laid out, a row of ct_maze_map_cell
  std::int64_t passTime = 0;  // how long the alliance took, in seconds; 0: the maze isn't cleared
  std::map<std::int64_t, Ref<MazeCellRecord>> cells;
  std::vector<MazeUpdateCellEntry> updateCells;
  std::map<std::int64_t, std::string> cellSkins;  // of what blocks the cells
  std::vector<int> itemId;                        // held by the alliance, in the order of finding
  MazeMemberRecord mineData;
  std::map<int, Ref<RankReply>> rankData;  // 1 of the zone, 2 of the world
  ServerTiming settleTiming;
  MazeRandomBoxRecord randomBox;

  // Boards by layer and layout, on first use: cells by column and row.
  std::map<std::pair<std::int64_t, std::int64_t>, std::map<std::pair<int, int>, Ref<ConfigRow>>> mazeMapCfg;
};
extern MazeData gDataMaze;

void ClearDataMaze();
void MazePushHandler(int type, int msgId, std::string_view data, int state);

// ---- Storing what the server sends ----

struct MazeReply;
void UpdateMazeData(const MazeReply& reply);  // an absent ID or record keeps the held one
void UpdateMazeCell(const Ref<MazeCellRecord>& cell, const Ref<PlayerSimpleRecord>& player);
void UpdateMazeMine(const std::optional<MazeMemberRecord>& record);
void UpdateMazeItem(int kind);
void UpdateMazeTaskReward(std::int64_t id);  // claimed; 0: all up to the present level
void UpdateMazeRank(int rankType, const Ref<RankReply>& reply);
void ClearMazeUpdateCell();

// ---- Config ----

Ref<ConfigRow> GetMazeMapLevelCfgById(std::int64_t levelId);
Ref<ConfigRow> GetMazeMapCellCfgById(std::int64_t mapId);
ConfigTable& GetMazeMapLevelCfg();  // the present layer's cells
const std::map<std::pair<int, int>, Ref<ConfigRow>>& GetMazeMapCfgById(std::int64_t mapId);  // by column and row
Ref<ConfigRow> GetMazeCellTypeCfgById(int kind);
std::vector<Ref<ConfigRow>> GetMazeRankCfgs(int rankRange);  // 1 of the zone, 2 of the world
Ref<ConfigRow> GetMazeRankCfg(int rankRange, int rank);      // empty for a place without a reward

// ---- The board ----

Ref<MazeCellRecord> GetMazeCellDataById(std::int64_t dataId);  // empty while the cell is covered
bool MazeHaveItemById(int kind);

struct MazeCellState {
  std::int64_t progressCurNum = 0, progressMaxNum = 0;  // of what blocks the cell
  std::string obstacleSkin;
  std::string anim;  // "slabstone", "detector" (seen through its slab) or "open_obstacle"
  bool isClear = false;
};
MazeCellState GetMazeCellStateById(const Ref<ConfigRow>& cellRow);
// "green": the slab can be opened; "red": a monster or a rock beside it has to go first; "ordinary": out of reach.
std::string GetMazeCellUnlockSkin(std::int64_t dataId);

inline constexpr int kAttackEnergy = 2;  // the "cost_type" of cells that cost attacks, not moves

struct MazeTaskEntry {
  Ref<ConfigRow> cfg;  // of ct_maze_map
  int progress = 0;    // the level's number, from 1
  ClaimState state = ClaimState::Unreached;
};
std::vector<MazeTaskEntry> GetMazeTaskData();  // claimable ones first

struct MazePhase {
  enum State { kSettling = 1, kCleared = 2, kInPlay = 3 };
  int state = kInPlay;
  std::int64_t endTime = 0;  // seconds, of the settling
};
MazePhase IsMazePass();

// ---- Requests ----

void RequestMazeData(std::function<void()> callback = {});
void RequestOpenCell(std::int64_t dataId, std::function<void()> callback = {});
// costValue: units of energy to spend; absent at the exit.
void RequestOperateCell(std::int64_t dataId, std::optional<int> costValue = {}, std::function<void()> callback = {});
void RequestMazeLog(std::function<void(const MazeLogReply& reply)> callback);
void RequestMazeGetReward(std::int64_t id, std::function<void()> callback = {});  // 0: all that can be claimed
void RequestMazeRank(bool isZone, std::function<void()> callback = {});
// Without a callback the reply isn't used: the caller books what the energy costs.
void RequestBuyMazeEnergy(int mode, int count, std::function<void(const MazeMemberRecord& member)> callback = {});
struct MazeBoxReply;
void RequestMazeRandomBox(std::function<void(const MazeBoxReply& reply)> callback = {});

// ---- The way in (maze_entry.cpp) ----

// The callback runs when the maze is open. Without an alliance the player may join one instead.
void OpenMazeView(std::function<void()> callback = {});
void OpenBuyEnergyWindow(int mode);  // of RecoverTimeType, less 1
// Whether the player has that much energy; if not, he is told.
bool IsMazeMoveValue(std::int64_t value);
bool IsMazeAttValue(std::int64_t value);
bool MazeUpdateTaskRed();  // a level's reward can be claimed
bool IsShowMazeRedPoint();

// The guides, in their order: where the rewards are, what they are.
void ShowFirstOpenMazeGuide1();
void ShowMazeRewardGuide();

// ---- Given by the game's interfaces; nothing here calls them yet ----

void ShowMazeUnlockGuide();  // the first of the guides: how to get to the maze
