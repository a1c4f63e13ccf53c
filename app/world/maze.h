// The sample alliance's maze, as others speak of it.
#pragma once

struct MazeState;

MazeState DescribeSampleMaze();  // what the player has left to spend there
