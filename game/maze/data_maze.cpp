#include "game/maze/data_maze.h"

MazeData gDataMaze;

void ClearDataMaze() { gDataMaze = MazeData(); }
