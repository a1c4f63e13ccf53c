// The treasure maze, which the members of an alliance clear together, layer by layer.
#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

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
