// The treasure maze, which the members of an alliance clear together, layer by layer.
#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

// The cells of the alliance treasure maze.
namespace MazeCellType {
inline constexpr int enter = 1;
inline constexpr int exit = 2;
inline constexpr int monster1 = 3;
inline constexpr int monster2 = 4;
inline constexpr int monster3 = 5;
inline constexpr int rock = 6;
inline constexpr int kongdi = 7;
inline constexpr int block1 = 8;
inline constexpr int block2 = 9;
inline constexpr int shovel = 10;
inline constexpr int detector = 11;
inline constexpr int map = 12;
}  // namespace MazeCellType

struct MazeData {
  std::int64_t levelId = 0;  // the layer, a row of ct_maze_map; 0 until the maze is loaded
  std::int64_t mapId = 0;    // how the layer is laid out
};
extern MazeData gDataMaze;

void ClearDataMaze();
void MazePushHandler(int type, int msgId, std::string_view data, int state);

void RequestMazeData(std::function<void()> callback = {});
// The callback runs when the maze is open. Without an alliance the player may join one instead.
void OpenMazeView(std::function<void()> callback = {});
